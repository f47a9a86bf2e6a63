/*
 * Shows one talisman slot of a hero and lets the player fill or empty it. Init draws the slot and
 * remembers hero, slot and whether it may change, for the clicks and answers that come later. A
 * tap opens the selection, the remove mark opens a question, and both answers arrive in OnResult,
 * which tells them apart by the type of window and passes them to Wardrobe.
 */
#include "items/screens/talisman_slot.h"

#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/user_character_info.h"
#include "heroes/wardrobe.h"
#include "items/screens/select_talisman_item.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/items.h"
#include "ui/outcomes.h"
#include "ui/tool_tip.h"

void TalismanSlot::Made() {
	item->removed.Connect(this, &TalismanSlot::AskToDelete);
}

void TalismanSlot::Init(UserCharacterInfo& shown, int32_t shownSlot, bool canChange) {
	hero = &shown;
	slot = shownSlot;
	changes = canChange;
	// Slots count from 0: with a count of 2, slots 0 and 1 are open and slot 2 is locked. The
	// hero's lists are indexed for open slots only.
	const bool isOpen = slot < hero->GetTalismanSlotCount();
	ItemInfo* const talisman = isOpen ? hero->GetActiveSlotTalismanItemList()[size_t(slot)].get() : nullptr;
	frameBorder->color =
	    isOpen ? Util::GetTalismanFrameColor(hero->GetTalismanSlotList()[size_t(slot)]) : Color(1, 1, 1, 0.4f);
	addIcon->color = frameBorder->color;
	// The plus stands just where a tap can fill the slot: open, empty and changeable.
	addIcon->SetActive(isOpen && !talisman && changes);
	lockContainer->SetActive(!isOpen);
	lockGrade->SetText(std::to_string(Util::GetPromoteLevelToExpandTalisSlot(eTalismanSlotType(slot))));
	item->SetActive(talisman);
	if (!talisman)
		return;
	item->SetItem(*talisman);
	item->SetShowRemoveIcon(changes);
}

void TalismanSlot::OnClick_Slot() {
	if (!changes)
		return;
	if (slot < hero->GetTalismanSlotCount())
		Open::SelectTalismanItem(this, hero, hero->GetTalismanSlotList()[size_t(slot)]);
	else
		ToolTip::Instance().Show(lockContainer.Get(),
		                         Format(Locale::Text("영웅을 {0}성으로 승급하면 슬롯이 오픈됩니다."),
		                                Util::GetPromoteLevelToExpandTalisSlot(eTalismanSlotType(slot))));
}

// The mark has emptied the icon already, but the talisman stays until the player is sure.
void TalismanSlot::AskToDelete(Item&) {
	// Reads the hero again, which puts the talisman back into the icon.
	Init(*hero, slot, changes);
	Open::SimpleConfirm(this,
	                    Format("{0}\r\n\r\n{1}",
	                           Locale::Text("현재 부적 슬롯에 장착된 부적을 삭제하면 더 이상 복구 할 수 없습니다."),
	                           Locale::Text("그래도 삭제할까요?")));
}

void TalismanSlot::OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) {
	// Both actions below dereference the hero, so an empty reference ends here.
	if (result != eMessageBoxResult::Confirm || !hero)
		return;
	if (type == eMessageBoxType::SimpleConfirm)
		Util::TellOutcome(Wardrobe::DeleteTalisman(*hero, slot));
	else if (type == eMessageBoxType::SelectTalismanItem)
		Util::TellOutcome(Wardrobe::EquipTalisman(*hero, window->Get<SelectTalismanItem>()->GetSelectedItem(), slot));
}
