/*
 * Shows the player's runes in a line of slots and offers one more slot for jewels. ShowRunes reads
 * everything anew from the rune data, when the component is shown and when the runes change while
 * it is active. Buying starts at the button, goes through a question, and ends in OnResult, which
 * adds the slot after a yes.
 */
#include "items/screens/rune_inventory_manager.h"

#include "data/data_manager.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "data/signals.h"
#include "foundation/locale.h"
#include "items/screens/inventory_ui.h"
#include "items/user_rune_inventory_data.h"
#include "ui/doors/dialogs.h"
#include "ui/one_by_one.h"
#include "ui/outcomes.h"
#include "ui/toast.h"

void RuneInventoryManager::Made() {
	PlayerSignals::Current().runesChanged.Connect(this, [this] {
		// A change while inactive can be skipped, since Shown calls ShowRunes again.
		if (Active())
			ShowRunes();
	});
	for (const Ref<Item>& slot : slots)
		slot->clicked.Connect(this, [](Item& tapped) {
			if (ItemInfo* const rune = tapped.GetItem())
				InventoryUI::Instance().ShowItemInfo(*rune);
		});
}

void RuneInventoryManager::ShowRunes() {
	if (!DataManager::Instance().userData)
		return;
	const auto runes = Mine<UserRuneInventoryData>().GetItemList();
	std::vector<Ref<Node>> turned;
	for (size_t i = 0; i < slots.size(); i++) {
		slots[i]->SetActive(int32_t(i) < Mine<UserRuneInventoryData>().GetTotalColCount());
		// Emptied first, because there may be fewer runes than slots, and a slot would otherwise
		// keep the rune it showed before.
		slots[i]->SetEmpty();
		if (i < runes.size())
			slots[i]->SetItem(*runes[i]);
		turned.emplace_back(slots[i]->GetNode());
	}
	expandRuneButton->SetActive(Mine<UserRuneInventoryData>().CanExpand());
	// CanExpand adds one place for the button, which shares the line with the slots and gets their
	// size.
	FitSlots(Mine<UserRuneInventoryData>().GetTotalColCount() + Mine<UserRuneInventoryData>().CanExpand());
	amountForAddRuneSlot->SetText(std::to_string(MyPlayer().GetAmountForExpandRuneSlot()));
	// The exchange stores the new set and hands back the old one, so the slots turn one by one
	// just when the set differs from the one last shown, not after a change within it.
	if (const int32_t set = Mine<UserRuneInventoryData>().GetActiveRuneSlot(); std::exchange(shownSet, set) != set)
		OneByOne::Play(*GetNode(), turned, 0.05f);
}

// All of them are seen at once, and the price of the next one.
void RuneInventoryManager::FitSlots(int32_t count) {
	constexpr float largest = 64, gap = 5;
	// The squares and the gaps between them must fill the width, and the last square has no gap
	// after it, hence the one added to the width. For a width of 395 and 8 places this gives 400 /
	// 8 - 5 = 45. With 4 places it would be 95, which is cut to 64.
	const float size = std::min((Get<Widget>()->Width() + gap) / float(count) - gap, largest);
	const auto fit = [size](Widget& widget) {
		widget.layout.width = widget.layout.height = size;
		widget.Invalidate();
	};
	for (const Ref<Item>& slot : slots)
		fit(*slot->Get<Widget>());
	fit(*expandRuneButton->Get<Widget>());
}

void RuneInventoryManager::OnClick_RuneInventoryColExpand() {
	// The question opens only if TellOutcome returns true for the outcome picked here.
	if (Util::TellOutcome(GuideState::Current().completedAllMission ? eOutcome::Done : eOutcome::AllMissionsFirst,
	                      eToastType::CenterMessage))
		Open::NeedAssetQuestion(this, eAssetType::Jewel, MyPlayer().GetAmountForExpandRuneSlot(),
		                        Locale::Text("룬 슬롯 확장"), Locale::Text("룬 슬롯을 확장할까요?"),
		                        Locale::Text("취소"), Locale::Text("슬롯 확장"));
}

void RuneInventoryManager::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	if (type == eMessageBoxType::NeedAssetQuestion && result == eMessageBoxResult::Confirm)
		Mine<UserRuneInventoryData>().AddCol();
}
