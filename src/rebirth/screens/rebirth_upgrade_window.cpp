/*
 * Runs the two upgrade windows, blessing and shoes, with one shared body. What differs between
 * them lies in two UpgradeLook tables: texts, how to reach the upgrade in the player's data, and
 * how to word its effect. Each derived constructor points look at its table, and Show and LevelUp
 * work through that pointer. A successful level-up flashes the region that grew and then runs Show
 * again, which refills the labels, regions and materials from the player's data.
 */
#include "rebirth/screens/rebirth_upgrade_window.h"

#include "data/my_player.h"
#include "data/place_names.h"
#include "data/signals.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "items/item_names.h"
#include "ui/doors/items.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"
#include "ui/ui_effects.h"

#include <cmath>

using ExtensionMethods::ToNumberFormat;

// What the two upgrades have of their own.
struct UpgradeLook {
	const char* name;
	const char* inRegion;  // what the present level does there
	const char* withLevel; // what the next one will do
	RebirthUpgrade& (*get)(const UserData& player);
	// With next set, it words the value after one more level instead of the present one.
	std::string (*effect)(const UserData& player, eStageMode region, bool next);
};

namespace {

constexpr UpgradeLook blessing = {
    "천사의 축복",
    "{0}에서 환생 시 환생 포인트 {1}를 획득할 수 있습니다.",
    "천사의 축복 레벨업 시 환생 포인트 {0}를 획득할 수 있습니다.",
    [](const UserData& player) -> RebirthUpgrade& { return player.Get<RebirthGodManager>(); },
    [](const UserData& player, eStageMode region, bool next) {
	    // The preview adds a fixed 0.1 for the next level, so it has to agree with what a level
	    // really gives. A bonus of 0.3 reads +30% now and +40% next. Rounding matters, as a float
	    // product may land just below the whole number.
	    const float bonus = player.Get<RebirthGodManager>().GetRebirhPointBonus(region) + (next ? 0.1f : 0);
	    return Format("[00FF00]+{0}%[-]", int32_t(std::lround(bonus * 100)));
    },
};
constexpr UpgradeLook shoes = {
    "쾌속의 장화",
    "{0}에서 환생 시 {1} 스테이지를 건너 뛸 수 있습니다.",
    "쾌속의 장화 레벨업 시 {0} 스테이지를 건너 뛸 수 있습니다.",
    [](const UserData& player) -> RebirthUpgrade& { return player.Get<ShoesManager>(); },
    [](const UserData& player, eStageMode region, bool next) {
	    // Here the preview counts a level as two more stages: a skip of 10 is followed by 12.
	    return Format("[00FF00]+{0}[-]", player.Get<ShoesManager>().GetStageSkipCount(region) + (next ? 2 : 0));
    },
};

const auto blessingWindow = WindowOf<RebirthGodLevelUp>(eMessageBoxType::RebirthGodLevelUp);
const auto shoesWindow = WindowOf<ShoesLevelUp>(eMessageBoxType::ShoesLevelUp);

} // namespace

RebirthGodLevelUp::RebirthGodLevelUp() {
	look = &blessing;
}

ShoesLevelUp::ShoesLevelUp() {
	look = &shoes;
}

// -- a region

void ShoesLevelUpEffectItem::Show(eStageMode region, const UpgradeLook& look, const RebirthUpgrade& upgrade) {
	// One letter for each region, in the order of eStageMode. Region 2 takes the sprite row_m. A
	// new region needs a letter here.
	constexpr char colors[] = "bgmlsc";
	// At the maximum level no region grows, so each frame stays dim and no next value is shown.
	const bool grows = upgrade.GetLevelUpStageMode() == region && !upgrade.IsMaxLevel();
	const std::string now = look.effect(MyPlayer(), region, false), next = look.effect(MyPlayer(), region, true);
	land->SetName(std::string("row_") + colors[size_t(region)]);
	frame->color.a = grows ? 1 : 0.33f;
	title->SetText(Util::GetStageModeTitle(region));
	value->SetText(grows ? Format("{0}  ➜  {1}", now, next) : now);
	// Prepared here and kept, so that a tap needs neither the look nor the upgrade again.
	info = Format(Locale::Text(look.inRegion), Util::GetStageModeTitle(region), now);
	if (grows)
		info += Format("({0}{1})", Util::GetNonBreakSpecialChar("*"), Format(Locale::Text(look.withLevel), next));
}

void ShoesLevelUpEffectItem::Flash() {
	UIEffectManager::Instance().ShowEffect(*frame, "LevelUpBurst");
}

void ShoesLevelUpEffectItem::OnClick_Item() {
	Toast::Instance().Show(eToastType::CenterMessage, info);
}

// -- a material

void ShoesLevelUpMaterialItem::Init(const ItemCost& cost) {
	// The other methods read this optional without a check, so Init has to come before them.
	material = cost;
	icon->Set(Util::GetAtlas(cost.kind), Util::GetSprite(cost.kind));
	itemName->SetText(Util::GetItemNameBBCode(cost.kind));
	needAmountLabel->SetText("x" + ToNumberFormat(cost.count));
	UpdateInfo();
}

void ShoesLevelUpMaterialItem::UpdateInfo() {
	const int64_t held = Mine<InventoryManager>().GetItemCount(material->kind);
	haveAmountLabel->SetText(std::to_string(held));
	// Holding exactly the needed count is enough. Of 50 needed, 49 takes the first colour and 50
	// the second.
	haveAmountLabel->SetColor(Color::FromHex(held < material->count ? "FF8A70" : "F3E6CC"));
}

void ShoesLevelUpMaterialItem::OnClick_ItemInfo() {
	ToolTip::Instance().Show(icon->GetNode(), Format("{0}(x{1})\r\n{2}", Util::GetItemName(material->kind),
	                                                 ToNumberFormat(material->count), material->kind.GetTooltip()));
}

void ShoesLevelUpMaterialItem::OnClick_Plus() {
	const int64_t held = Mine<InventoryManager>().GetItemCount(material->kind);
	// Passes the shop the amount still missing. With 50 needed and 20 held that is 30, and with 60
	// held it is 0 rather than -10.
	Open::ItemShop(nullptr, material->kind, std::max<int64_t>(material->count - held, 0));
}

// -- the window

void RebirthUpgradeWindow::Made() {
	PlayerSignals::Current().itemAmountChanged.Connect(this, [this](const ItemAmountChange&) {
		// A closed window can skip this, because Show fills the materials anew.
		if (Active())
			for (const Ref<ShoesLevelUpMaterialItem>& item : levelUpMaterialItems)
				item->UpdateInfo();
	});
}

void RebirthUpgradeWindow::Show() {
	const RebirthUpgrade& upgrade = look->get(MyPlayer());
	itemName->SetText(
	    Format("{0} {1}", Locale::Text(look->name), Format(Locale::Text("{0} 레벨"), upgrade.GetLevel())));
	const std::string mark = Util::GetNonBreakSpecialChar("*");
	materialTitle->SetText(mark + Locale::Text("레벨업 재료"));
	maxLevelContainer->SetActive(upgrade.IsMaxLevel());
	maxLevelInfo->SetText(Format("{0}\r\n{1}{2}", Locale::Text("최대 레벨에 도달했습니다."), mark,
	                             Locale::Text("차후 최대 레벨이 상향될 예정입니다.")));
	needJewelAmount->SetText(ToNumberFormat(upgrade.GetJewelAmountForLevelUp()));
	needHonorAmount->SetText(ToNumberFormat(upgrade.GetHonorAmountForLevelUp()));
	// The place in the list is the region's number, so the effect items must be bound in the order
	// of eStageMode.
	for (size_t i = 0; i < levelUpEffectItems.size(); i++)
		levelUpEffectItems[i]->Show(eStageMode(i), *look, upgrade);
	const std::vector<ItemCost> materials = upgrade.GetMaterials();
	// There must be at least as many materials as bound items, since at() throws when the list is
	// shorter.
	for (size_t i = 0; i < levelUpMaterialItems.size(); i++)
		levelUpMaterialItems[i]->Init(materials.at(i));
}

void RebirthUpgradeWindow::LevelUp(eAssetType currency) {
	RebirthUpgrade& upgrade = look->get(MyPlayer());
	// Read before the level-up, because afterwards the upgrade may already name another region as
	// the next to grow.
	const size_t grown = size_t(upgrade.GetLevelUpStageMode());
	// A refused level-up leaves the window as it is, without a flash.
	if (!Util::TellOutcome(upgrade.DoLevelUp(currency)))
		return;
	levelUpEffectItems.at(grown)->Flash();
	Show();
}
