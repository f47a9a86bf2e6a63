#include "items/screens/item_shop.h"

#include "data/my_player.h"
#include "data/outcome.h"
#include "data/qualities.h"
#include "engine/curve.h"
#include "engine/preferences.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "heroes/workbench.h"
#include "items/item_names.h"
#include "items/item_tooltip.h"
#include "items/item_upgrades.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/items.h"
#include "ui/icons.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

#include <algorithm>

using enum eItemID;

namespace {

constexpr const char* presets = "AutoSetCountForItemShop";
constexpr const char* jewelPurchases = "GetJewelItem"; // the first ones are asked about
constexpr int32_t asked = 3;
constexpr int32_t mostPacks = 99; // on top of the one

const auto shop =
    WindowOf<ItemShop>(Open::ItemShop).Sample([] { Open::ItemShop(nullptr, ItemInfo(Metal, eItemQuality::S), 37); });
const bool cheapest = Motifs::Add("ItemShopPlain", [](int) { Open::ItemShop(nullptr); });
const auto setting = WindowOf<ItemShopSetting>(eMessageBoxType::ItemShopSetting);

std::vector<eItemID> GetShelf(eItemQuality quality) {
	switch (quality) {
	case eItemQuality::C:
		return {Essence, Metal, Fabric, Panel, Powder, PromotionStone};
	case eItemQuality::B:
		return {Essence, Metal, Fabric, Panel, Powder, PromotionStone, StrangeEgg, DragonTeeth, EvilEssence};
	case eItemQuality::A:
		return {Essence,        Metal,       Fabric,     Panel,      Powder,      JewelPiece,
		        PromotionStone, MagicFlower, DragonWing, BlackBlood, OblivionBead};
	default:
		return {Essence,     Metal,        Fabric,    Panel,     Powder,     JewelPiece,
		        DragonHeart, AncientStone, SpritDead, MagicFish, DragonsEye, GhostBead};
	}
}

bool UsesPresets() {
	return Preferences::GetInt(Util::GetServerUniqueKey(presets), 1) != 0;
}

} // namespace

// -- a material

void ItemShopItem::Init(const ItemInfo& material, bool selected, int64_t amount) {
	item = material;
	needAmount = amount;
	rising.Stop();
	bought->SetActive(false);
	selectFrame->SetActive(selected);
	glow->SetName(Util::GetQualityPicture("glow", item->itemQuality));
	icon->Set(Util::GetAtlas(*item), Util::GetSprite(*item));
	icon->GetNode()->SetScale(1);
	Util::SetAssetIcon(Util::GetMaterialPack(item->row->itemID, item->itemQuality).asset, *assetIcon);
	amountContainer->SetActive(false);
	UpdateAmount();
}

std::string ItemShopItem::GetKey() const {
	return Util::GetServerUniqueKey(Format("{0}{1}", EnumName(item->row->itemID), int32_t(item->itemQuality)));
}

int32_t ItemShopItem::GetMorePacks() const {
	return std::clamp(Preferences::GetInt(GetKey()), 0, mostPacks);
}

int64_t ItemShopItem::GetAmount() const {
	const int64_t pack = Util::GetMaterialPack(item->row->itemID, item->itemQuality).amount;
	return needAmount > 0 ? needAmount : pack * (1 + GetMorePacks());
}

void ItemShopItem::UpdateAmount() {
	// Of the cheapest stones a single one has no price.
	if (Util::GetMaterialPack(item->row->itemID, item->itemQuality).GetPriceForSingle() == 0)
		needAmount = 0;
	amountFrame->frame = needAmount > 0 ? "choiceChosen" : "smallPlate";
	amountLabel->SetText(Format("x{0}", GetAmount()));
	assetAmountLabel->SetText(ExtensionMethods::ToNumberFormat(Workbench::GetMaterialPrice(*item, GetAmount())));
	minusButton->SetInteractable(GetMorePacks() > 0);
	plusButton->SetInteractable(GetMorePacks() < mostPacks);
}

void ItemShopItem::UpdateItemAmount(int32_t packs) {
	needAmount = 0;
	Preferences::SetInt(GetKey(), std::clamp(GetMorePacks() + packs, 0, mostPacks));
	sumTime = 0;
	UpdateAmount();
}

void ItemShopItem::ShowAmountButtons() {
	amountContainer->SetActive(true);
	sumTime = 0;
}

void ItemShopItem::Step() {
	constexpr float shown = 10;
	if (!amountContainer->ActiveSelf())
		return;
	sumTime += FrameTime();
	if (sumTime >= shown)
		amountContainer->SetActive(false);
}

void ItemShopItem::OnClick_ItemFrame() {
	ShowAmountButtons();
}

void ItemShopItem::OnClick_Item() {
	ToolTip::Instance().Show(icon->GetNode(), Util::GetItemToolTip(*item));
}

void ItemShopItem::OnClick_Purchase() {
	ShowAmountButtons();
	const Util::MaterialPack pack = Util::GetMaterialPack(item->row->itemID, item->itemQuality);
	const int64_t price = Workbench::GetMaterialPrice(*item, GetAmount());
	if (pack.asset == eAssetType::Jewel && Preferences::GetInt(jewelPurchases) < asked &&
	    MyPlayer().IsEnoughAsset(pack.asset, price))
		Open::SimpleConfirm(this, Format(Locale::Text("{0}을 구입할까요?"), Util::GetItemName(*item)));
	else
		DoPurchase();
}

void ItemShopItem::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	if (type == eMessageBoxType::SimpleConfirm && result == eMessageBoxResult::Confirm)
		DoPurchase();
}

void ItemShopItem::DoPurchase() {
	const int64_t amount = GetAmount();
	if (!Util::TellOutcome(Workbench::BuyMaterial(MyPlayer(), *item, amount), this))
		return;
	if (Util::GetMaterialPack(item->row->itemID, item->itemQuality).asset == eAssetType::Jewel)
		Preferences::SetInt(jewelPurchases, Preferences::GetInt(jewelPurchases) + 1);
	Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("아이템을 구매했습니다."));
	bought->SetText(Format("+{0}", amount));
	rising = Rise();
}

// The number leaves the icon, which has jumped.
Task<> ItemShopItem::Rise() {
	constexpr float length = 0.7f, jump = 0.25f, height = 70;
	bought->SetActive(true);
	for (float time = 0; time < length; time += FrameTime()) {
		const float share = time / length;
		bought->layout.top = 60 - height * Curve::Out().At(share);
		bought->Invalidate();
		bought->color.a = std::min(1.0f, 2 * (1 - share));
		icon->GetNode()->SetScale(1 + jump * std::max(0.0f, 1 - 3 * share));
		co_await NextFrame();
	}
	icon->GetNode()->SetScale(1);
	bought->SetActive(false);
}

// -- the shop

void ItemShop::Show() {
	selectedItem.reset();
	needAmount = 0;
	ShowTab(eItemQuality::C);
}

void ItemShop::Show(const ItemInfo& wanted, int64_t amount) {
	selectedItem = wanted;
	needAmount = UsesPresets() ? amount : 0;
	ShowTab(wanted.itemQuality);
}

void ItemShop::ShowTab(eItemQuality quality) {
	for (size_t i = 0; i < tabs.size(); i++)
		tabs[i]->SetSelect(i == size_t(quality));
	std::vector<eItemID> shelf = GetShelf(quality);
	if (selectedItem)
		std::ranges::stable_partition(shelf, [&](eItemID id) { return id == selectedItem->row->itemID; });
	itemShopItemList.Show(grid.Get(), shelf, [&](ItemShopItem& cell, eItemID id) {
		const bool selected = selectedItem && id == selectedItem->row->itemID && quality == selectedItem->itemQuality;
		cell.Init(ItemInfo(id, quality), selected, selected ? needAmount : 0);
	});
	scrollView->ToStart();
}

void ItemShop::OnClick_Setting() {
	MessageBoxManager::Instance().Show(this, eMessageBoxType::ItemShopSetting);
}

// -- its setting

void ItemShopSetting::Made() {
	toggle->changed.Connect(this, &ItemShopSetting::OnChange_Value);
}

void ItemShopSetting::Show() {
	toggle->Set(UsesPresets());
}

void ItemShopSetting::OnChange_Value(bool on) {
	Preferences::SetInt(Util::GetServerUniqueKey(presets), on);
	Toast::Instance().Show(eToastType::CenterMessage, Locale::Text(on ? "자동 수량 설정이 활성화 되었습니다."
	                                                                  : "자동 수량 설정이 비활성화 되었습니다."));
}
