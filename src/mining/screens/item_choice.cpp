/*
 * Shows freshly forged items and carries out what the player decides about them. One window serves
 * an item with nothing to compare it to, the other sets it beside the worn one and lets the player
 * wear or sell it. Show keeps the forged items, and the buttons later hand them to SoulSmithy. In
 * the comparison the verdict found by Show steers the look, the result text and whether a
 * confirmation comes before Settle.
 */
#include "mining/screens/item_choice.h"

#include "data/my_player.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/user_character_data.h"
#include "mining/screens/set_choice.h"
#include "mining/screens/smithy_look.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/mining.h"
#include "ui/motifs.h"
#include "ui/sound_manager.h"

namespace {

// A new item for the first hero.
ForgedItems MakeSample(eSoulItemEquipSlotType slot, eVillageItemQuality quality = eVillageItemQuality::E) {
	// The hero list must not be empty here, as at(0) throws otherwise.
	const UserCharacterInfo& hero = *Mine<UserCharacterData>().GetAllocatedCharacterList(-1).at(0);
	return {hero.unitID, {{slot, SoulItemInfo(slot, quality, 142).ToRecord()}}};
}

const WindowManners waits{.backKey = BackKey::Waits};

const auto single = WindowOf<SingleItemForEquip>(Open::SingleItemForEquip).Manners(waits).Sample([] {
	Open::SingleItemForEquip(nullptr, MakeSample(eSoulItemEquipSlotType::Armor));
});
const auto choice = WindowOf<SelectItemForEquip>(Open::SelectItemForEquip).Manners(waits).Sample([] {
	Open::SelectItemForEquip(nullptr, MakeSample(eSoulItemEquipSlotType::Weapon));
});
const bool ofWorse = Motifs::Add("SelectItemForEquipWorse", [](int) {
	Open::SelectItemForEquip(nullptr, MakeSample(eSoulItemEquipSlotType::Weapon, eVillageItemQuality::C));
});

} // namespace

// -- for an empty slot

void SingleItemForEquip::Show(const ForgedItems& items) {
	forged = items;
	const SoulItemInfo item = forged.items.at(0).GetItem();
	Util::SetGradeLight(*stage, *rays, *glow, item.itemQuality);
	newItem->Init(item);
	newItem->FallIn();
	// Passing nullptr means that there is no worn item to compare with.
	newItemInfo->SetText(Util::GetSoulItemText(item, item.GetCompareStatInfo(nullptr)));
	newScrollView->ToStart();
	SoundManager::Play("Fantasy_Game_UI_Arcane_Confirm");
}

void SingleItemForEquip::OnClick_Equip() {
	// The sound depends on success, but the window is confirmed either way.
	if (Mine<SoulSmithy>().Wear(forged))
		SoundManager::Play("Fantasy_Game_Crafting_Inventory_Material_Pick_Up_2");
	OnClick_Confirm();
}

// -- for a filled one

void SelectItemForEquip::Show(const ForgedItems& items) {
	// Choose and the close button go by this pointer. A row left from an earlier showing would
	// receive a choice that is meant for the smithy.
	selectMultiItemForEquipSlot = nullptr;
	Show(items, items.items.at(0));
	newItem->FallIn();
	SoundManager::Play("Fantasy_Game_UI_Arcane_Confirm");
}

void SelectItemForEquip::Show(SelectMultiItemForEquipSlot& row) {
	// Set before the shared Show, which reads it to decide on the close button.
	selectMultiItemForEquipSlot = &row;
	Show(row.GetItems(), row.GetItem());
}

void SelectItemForEquip::Show(const ForgedItems& items, const ForgedItem& item) {
	// Both arrays are indexed by the verdict, so their order has to follow the values of
	// eItemStatCompareResultType.
	constexpr const char* results[] = {"장착 중인 아이템 보다 성능이 더 좋아 신규 아이템으로 교체를 추천합니다.",
	                                   "동일한 성능의 아이템 입니다.", "착용 중인 아이템 보다 성능이 낮습니다."};
	constexpr const char* colors[] = {"C8FF9A", "FFFFFF", "CACACA"};

	closeButton->SetActive(bool(selectMultiItemForEquipSlot));
	forged = items;
	const SoulItemInfo made = item.GetItem();
	const SoulItemInfoClass* const record = Mine<SoulSmithy>().GetHero(forged)->GetSoulItem(item.slot);
	// With nothing worn, a grade C item of the same slot fills the left side, so that the
	// comparison has two items.
	const SoulItemInfo worn =
	    record ? SoulItemInfo(item.slot, *record) : SoulItemInfo(item.slot, eVillageItemQuality::C);
	Util::SetGradeLight(*stage.at(0), *rays.at(0), *glow.at(0), worn.itemQuality);
	Util::SetGradeLight(*stage.at(1), *rays.at(1), *glow.at(1), made.itemQuality);
	equippedItem->Init(worn);
	newItem->Init(made);
	equippedItemInfo->SetText(Util::GetSoulItemText(worn, worn.GetStatInfo()));
	newItemInfo->SetText(Util::GetSoulItemText(made, made.GetCompareStatInfo(&worn)));
	equippedScrollView->ToStart();
	newScrollView->ToStart();
	// The verdict looks from the new item to the worn one: Upper means that the new one is better.
	// It has to be set before ShowBetterOne and the two lookups below.
	verdict = made.GetCompareStatResult(worn).at(0);
	ShowBetterOne();
	resultLabel->SetText(Locale::Text(results[size_t(verdict)]));
	resultLabel->SetColor(Color::FromHex(colors[size_t(verdict)]));
	// Index 0 is the price of the new item and index 1 that of the worn one, the reverse of the
	// order in stage, rays and glow.
	assetAmounts.at(0)->SetText("+" + ExtensionMethods::ToAbbFormat(made.GetGoldPriceForSelling()));
	assetAmounts.at(1)->SetText("+" + ExtensionMethods::ToAbbFormat(worn.GetGoldPriceForSelling()));
}

// Larger, and in more light.
void SelectItemForEquip::ShowBetterOne() {
	using enum eItemStatCompareResultType;
	// Only a worse side is made smaller and dimmer. With the verdict Same both sides get scale 1.5
	// and ray opacity 0.85.
	const auto show = [this](size_t side, HeroSoulItemInfo& item, bool isWorse) {
		item.GetNode()->SetScale(isWorse ? 1.2f : 1.5f);
		rays.at(side)->color.a = isWorse ? 0.25f : 0.85f;
	};
	show(0, *equippedItem, verdict == Upper);
	show(1, *newItem, verdict == Lower);
}

void SelectItemForEquip::OnClick_Sell() {
	Choose(false);
}

void SelectItemForEquip::OnClick_Equip() {
	Choose(true);
}

// Who gives the better item away is asked first.
void SelectItemForEquip::Choose(bool wear) {
	using enum eItemStatCompareResultType;
	// Stored because the answer to the confirmation arrives later, in OnResult, and Settle has to
	// know which button it was for.
	wears = wear;
	// For a row only its toggle changes; nothing is worn or sold from here.
	if (selectMultiItemForEquipSlot) {
		selectMultiItemForEquipSlot->SetToggle(wear);
		OnClick_Cancel();
	} else if (verdict == (wear ? Lower : Upper)) {
		// Reached for wearing a worse item or selling a better one. An equal item goes straight to
		// Settle with either button.
		Open::SimpleConfirm(this, Format("{0}\r\n\r\n{1}",
		                                 Locale::Text(wear ? "신규 아이템이 장착 중인 아이템보다 성능이 더 낮습니다."
		                                                   : "신규 아이템이 장착 중인 아이템보다 성능이 더 좋습니다."),
		                                 Locale::Text(wear ? "그래도 신규 아이템을 장착 할까요?"
		                                                   : "그래도 신규 아이템을 판매 할까요?")));
	} else {
		Settle();
	}
}

void SelectItemForEquip::Settle() {
	const Outcome done =
	    wears ? Mine<SoulSmithy>().Wear(forged) : Mine<SoulSmithy>().Sell(forged, eWhereRequestToSell::ManualSell);
	if (done && wears)
		SoundManager::Play("Fantasy_Game_Crafting_Inventory_Material_Pick_Up_2");
	OnClick_Confirm();
}

void SelectItemForEquip::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	// With another answer nothing is settled, and the player can still choose.
	if (type == eMessageBoxType::SimpleConfirm && result == eMessageBoxResult::Confirm)
		Settle();
}
