/*
 * Shows a forged set against what the hero wears, lets the player mark each item to wear or to
 * sell, and settles them together. Show gives each row the whole set and its place in it, and Init
 * compares the item and makes a first choice. Each choice raises the row's changed signal, which
 * Made has tied to UpdateGoldAmount. OnClick_Ok asks for consent unless it was given before, then
 * DoApply hands the choices to SoulSmithy.
 */
#include "mining/screens/set_choice.h"

#include "data/my_player.h"
#include "data/qualities.h"
#include "engine/curve.h"
#include "engine/preferences.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/user_character_data.h"
#include "items/item_tooltip.h"
#include "items/soul_slots.h"
#include "mining/screens/hero_soul_item_slot.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/mining.h"
#include "ui/getting_asset.h"
#include "ui/open_box_effect.h"
#include "ui/sound_manager.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

#include <algorithm>

namespace {

constexpr const char* accepted = "SelectMultiItemForEquipResult"; // the question was answered once

// Better and worse ones, and two for empty slots.
void ShowSample() {
	const UserCharacterInfo& hero = *Mine<UserCharacterData>().GetAllocatedCharacterList(-1).at(0);
	ForgedItems set{hero.unitID, {}};
	for (int32_t i = 0; i < int32_t(ForgedItems::itemsOfASet); i++) {
		const auto slot = eSoulItemEquipSlotType(i);
		// The factors scatter the values: item 3 gets quality 21 % 5 = 1 and level 90 + 39 = 129,
		// item 4 gets quality 3 and level 90 + 52 % 40 = 102.
		set.items.push_back({slot, SoulItemInfo(slot, eVillageItemQuality(i * 7 % 5), 90 + i * 13 % 40).ToRecord()});
	}
	Open::SelectMultiItemForEquipResult(nullptr, set);
}

const auto result = WindowOf<SelectMultiItemForEquipResult>(Open::SelectMultiItemForEquipResult)
                        .Manners({.backKey = BackKey::Waits})
                        .Sample(&ShowSample);

} // namespace

// -- one item

void SelectMultiItemForEquipSlot::Init(const ForgedItems& set, size_t newPlace) {
	// Indexed by the comparison's result, so the order must match the values of
	// eItemStatCompareResultType.
	constexpr const char* marks[] = {"[00FF00]▲[-]", "[FFFFFF]=[-]", "[CACACA]▼[-]"};
	// The set and the place come first, because GetItem reads both.
	forged = set;
	place = newPlace;
	const SoulItemInfo item = GetItem().GetItem();
	equipmentTypeIcon->SetName(Util::GetEquipmentSlotTypeIcon(item.toEquipSlotType));
	itemIcon->Set(item.GetAtlas(), item.GetIcon());
	itemIcon->GetNode()->SetScale(item.GetScale());
	itemQualityBorder->SetName(Util::GetItemQualityFrame(item.itemQuality));
	itemLevel->SetText(Format("{0} Lv", item.level));
	itemName->SetText(item.GetItemName());
	// No verdict means there is nothing to compare with, and the item counts as new.
	const std::optional<eItemStatCompareResultType> verdict = Mine<SoulSmithy>().Compare(forged, GetItem());
	isNew = !verdict;
	comparedInfo->SetText(isNew ? "[00FF00]New[-]" : marks[size_t(*verdict)]);
	// New and better items start as worn, equal and worse ones as sold.
	SetToggle(isNew || verdict == eItemStatCompareResultType::Upper);
}

void SelectMultiItemForEquipSlot::SetToggle(bool isOn) {
	isWear = isOn;
	equipContainer->SetActive(isWear);
	sellContainer->SetActive(!isWear);
	changed();
}

void SelectMultiItemForEquipSlot::OnClick_ToggleOn() {
	// A new item cannot be switched to selling, so the tap only explains why.
	if (isNew)
		Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("신규 아이템으로 착용만 가능합니다."));
	else
		SetToggle(false);
}

void SelectMultiItemForEquipSlot::OnClick_ItemType() {
	const eSoulItemEquipSlotType slot = GetItem().slot;
	ToolTip::Instance().Show(equipmentTypeIcon->GetNode(),
	                         "[b]" + Util::GetEquipmentTypeString(slot) + "[/b]" +
	                             HeroSoulItemSlot::GetMaxLevels(*Mine<SoulSmithy>().GetHero(forged), slot));
}

void SelectMultiItemForEquipSlot::OnClick_Item() {
	if (isNew)
		ToolTip::Instance().Show(itemIcon->GetNode(), Util::GetItemToolTip(GetItem().GetItem()));
	else
		Open::SelectItemForEquip(this, *this);
}

// -- all ten

void SelectMultiItemForEquipResult::Made() {
	for (const Ref<SelectMultiItemForEquipSlot>& row : selectMultiItemForEquipSlots)
		row->changed.Connect(this, &SelectMultiItemForEquipResult::UpdateGoldAmount);
}

void SelectMultiItemForEquipResult::Show(const ForgedItems& set) {
	OpenBoxEffect::Instance().ShowEffect(eOpenBoxEffectType::Effect1);
	SoundManager::Play("Fantasy_Game_UI_Magic_Confirm_A");
	// Set before the rows are filled, because each Init raises changed and UpdateGoldAmount then
	// already reckons with this set.
	forged = set;
	for (size_t i = 0; i < selectMultiItemForEquipSlots.size(); i++)
		selectMultiItemForEquipSlots[i]->Init(forged, i);
	UpdateGoldAmount();
	coming = ComeIn();
}

// One after the other.
Task<> SelectMultiItemForEquipResult::ComeIn() {
	constexpr float length = 0.2f, between = 0.03f;
	// Ten rows take 0.2 + 0.03 * 10 = 0.5 seconds. The last one starts at 0.27 and is complete at
	// 0.47; at 0.1 seconds row 2 has come (0.1 - 0.06) / 0.2 = 0.2 of its way.
	const float end = length + between * float(selectMultiItemForEquipSlots.size());
	for (float time = 0; time < end; time += FrameTime()) {
		for (size_t i = 0; i < selectMultiItemForEquipSlots.size(); i++)
			selectMultiItemForEquipSlots[i]->GetNode()->SetScale(
			    Curve::Pop().At(std::clamp((time - between * float(i)) / length, 0.0f, 1.0f)));
		co_await NextFrame();
	}
	// A long frame can end the loop before the last rows have reached their full size.
	for (const Ref<SelectMultiItemForEquipSlot>& row : selectMultiItemForEquipSlots)
		row->GetNode()->SetScale(1);
}

// The flags follow the order of the rows, which is also the order of the set's items, since row i
// was given place i.
std::vector<bool> SelectMultiItemForEquipResult::GetWorn() const {
	std::vector<bool> worn;
	for (const Ref<SelectMultiItemForEquipSlot>& row : selectMultiItemForEquipSlots)
		worn.push_back(row->IsWear());
	return worn;
}

void SelectMultiItemForEquipResult::UpdateGoldAmount() {
	const int64_t gold = Mine<SoulSmithy>().GetGold(forged, GetWorn());
	// Without gold the label reads a plain 0, with no plus sign.
	assetAmount->SetText(gold < 1 ? "0" : "+" + ExtensionMethods::ToAbbFormat(gold));
}

void SelectMultiItemForEquipResult::OnClick_Ok() {
	if (Preferences::GetInt(accepted) != 0)
		DoApply();
	else
		Open::SimpleConfirm(this,
		                    Format("{0}\r\n\r\n{1}", Locale::Text("선택을 완료하면 되돌릴 수 없습니다."),
		                           Locale::Text("그래도 이대로 적용 할까요?")),
		                    Locale::Text("적용"));
}

void SelectMultiItemForEquipResult::OnResult(eMessageBoxType type, eMessageBoxResult answer, Node*) {
	// Only a confirmed question sets the flag, so after a refusal it is asked again at the next
	// press.
	if (type != eMessageBoxType::SimpleConfirm || answer != eMessageBoxResult::Confirm)
		return;
	Preferences::SetInt(accepted, 1);
	DoApply();
}

// The smithy pays the gold, the popup only shows it.
void SelectMultiItemForEquipResult::DoApply() {
	// The sum is taken before Decide settles the set, from the same choices.
	const int64_t gold = Mine<SoulSmithy>().GetGold(forged, GetWorn());
	const bool done = bool(Mine<SoulSmithy>().Decide(forged, GetWorn()));
	// The window closes whether Decide succeeded or not; sound and flying gold follow only a
	// success, and the gold only if there is some.
	OnClick_Confirm();
	if (!done)
		return;
	SoundManager::Play("Fantasy_Game_Crafting_Inventory_Material_Pick_Up_2");
	if (gold > 0)
		GettingAsset::Instance().Show("SelectMultiItemForEquipResult", false,
		                              {{.assetType = eAssetType::Gold, .amount = gold}});
}
