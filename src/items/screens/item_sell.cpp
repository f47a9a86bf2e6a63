/*
 * Lists the gear that the player's filter selects and the team can spare, and dismantles what is
 * left in the list on a tap. Show fills the cells from ChooseItems; an item leaves the list when
 * its cell is emptied, by the player, by a new exemption or because it has gone from the bag.
 * UpdateSellButton then hides the empty cells and decides whether there is anything to sell. Sell
 * reads the items back from the cells, so the cells are the only record of the choice.
 */
#include "items/screens/item_sell.h"

#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/signals.h"
#include "engine/preferences.h"
#include "foundation/preference_keys.h"
#include "heroes/wardrobe.h"
#include "items/inventory_manager.h"
#include "ui/sound_manager.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

#include <algorithm>

namespace {

const auto entry = WindowOf<ItemSell>(eMessageBoxType::ItemSell);

std::string SortKey() {
	return Util::GetServerKey("ItemSellSortOption");
}

} // namespace

void ItemSell::Made() {
	autoSort->changed.Connect(this, [](bool on) { Preferences::SetInt(SortKey(), on); });
	PlayerSignals::Current().itemRemoved.Connect(this, &ItemSell::OnRemoved);
	GuideState::Current().changed.Connect(this, &ItemSell::ShowQuestArrow);
}

// Gear that would make the team stronger is not spare. The guide asks for one piece all the same.
std::vector<ItemInfo*> ItemSell::ChooseItems() {
	const DismantleFilter filter = DismantleFilter::OfPlayer();
	std::vector<ItemInfo*> items = Wardrobe::GetSpareItems(MyPlayer(), filter);
	const std::vector<ItemInfo*> all = Mine<InventoryManager>().GetSellItemList(filter);
	// True if the filter does find gear, but the team has a use for all of it. The list is then
	// not empty, which min_element below needs before its result can be followed.
	const bool onlyNeeded = items.empty() && !all.empty();
	// The guide gets the piece with the lowest battle power, as the smallest loss.
	if (onlyNeeded && GuideState::Current().currentMission == eMissionID::ItemExtract)
		items.push_back(*std::ranges::min_element(all, {}, &ItemInfo::GetItemBattlePower));
	nothing->GetInChildren<Label>()->SetLayoutText(onlyNeeded ? "남은 장비는 팀의 영웅이 착용한 장비보다 좋습니다."
	                                                          : "필터에 맞는 아이템이 없습니다.");
	return items;
}

void ItemSell::Show() {
	// Sorting is on for a player who has never touched the toggle, since 1 is the default.
	autoSort->Set(Preferences::GetInt(SortKey(), 1) != 0);
	sellItemList.Show(grid.Get(), ChooseItems(), [this](ItemSellItem& cell, ItemInfo* item) {
		cell.Forget();
		cell.Init(*item);
		// UpdateSellButton may have hidden this cell when its last item was taken out.
		cell.SetActive(true);
		cell.GetItem().SetShowRemoveIcon(true);
		cell.GetItem().removed.Connect(this, [this](Item&) { UpdateSellButton(); });
	});
	UpdateSellButton();
	scrollView->ToStart();
	Call(this, 0.5f, &ItemSell::ShowQuestArrow);
}

void ItemSell::ShowQuestArrow() {
	if (Active() && GuideState::Current().currentMission == eMissionID::ItemExtract)
		GuideState::Current().arrowAsked(sellButton->GetNode());
}

// Something else has taken an item from the bag. What the button takes shows itself until it has burst.
void ItemSell::OnRemoved(const ItemInfo& item) {
	// Sell switches the button off before it dismantles, which is how its own removals are told
	// from those made elsewhere. With an empty list the button is off as well, and there is
	// nothing to look for.
	if (!Active() || !sellButton->IsEnabled())
		return;
	for (size_t i = 0; i < sellItemList.size(); i++)
		if (sellItemList[i].GetItem().GetItem() == &item)
			sellItemList[i].GetItem().OnClick_Empty();
}

void ItemSell::UpdateSellButton() {
	bool any = false;
	for (size_t i = 0; i < sellItemList.size(); i++) {
		// Emptied cells are hidden but stay in the list, so loops over it must expect cells
		// without an item.
		const bool stays = !sellItemList[i].GetItem().IsEmpty();
		sellItemList[i].SetActive(stays);
		any |= stays;
	}
	sellButton->SetInteractable(any);
	nothing->SetActive(!any);
}

void ItemSell::OnClick_SetupFilter() {
	MessageBoxManager::Instance().Show(this, eMessageBoxType::ItemSellFilter);
}

void ItemSell::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	if (type != eMessageBoxType::ItemSellFilter)
		return;
	// A changed filter calls for a new choice, so the list is built afresh and items left out by
	// hand can return.
	if (result == eMessageBoxResult::Confirm)
		return Show();
	// What the player has exempted there stays in the bag all the same.
	for (size_t i = 0; i < sellItemList.size(); i++)
		if (const ItemInfo* const item = sellItemList[i].GetItem().GetItem();
		    item && Util::IsExcludeItem(int32_t(item->row->itemID), int32_t(item->itemQuality)))
			sellItemList[i].GetItem().OnClick_Empty();
}

void ItemSell::OnClick_Sell() {
	// The task is kept in a member so that Hidden can stop it; otherwise it could confirm a window
	// that is already closed.
	selling = Sell();
}

// They are gone at once; the window closes when the player has seen them burst.
Task<> ItemSell::Sell() {
	// Seconds between one burst and the next. Ten items take 0.3 + 10 * 0.015 = 0.45 seconds in
	// all; from 25 on the time stays at 0.675, however many there are.
	constexpr float between = 0.015f;
	constexpr size_t visible = 25;
	// Must come before Dismantle: it prevents a second tap and keeps OnRemoved from emptying the
	// cells that are bursting.
	sellButton->SetInteractable(false);
	std::vector<ItemInfo*> items;
	for (size_t i = 0; i < sellItemList.size(); i++)
		if (ItemInfo* const item = sellItemList[i].GetItem().GetItem()) {
			sellItemList[i].GetItem().SetShowRemoveIcon(false);
			// The size is read before the item is added, so the first cell bursts without delay.
			// Items past the limit are dismantled too, but without a burst.
			if (items.size() < visible)
				sellItemList[i].BreakApart(between * float(items.size()));
			items.push_back(item);
		}
	// From here on only the number of items is used, since the pointers may lead to items that are
	// gone.
	const std::vector<AssetInfoClass> yields = Mine<InventoryManager>().Dismantle(items);
	if (autoSort->IsOn())
		Mine<InventoryManager>().Sort(Util::GetItemSortOption());
	SoundManager::Play("Fantasy_Game_Crafting_Inventory_Material_Pick_Up_2");
	Toast::Instance().Show(eToastType::BottomMessage, ItemSellItem::GetNotice(yields));
	const float length = 0.3f + between * float(std::min(items.size(), visible));
	co_await Seconds(length);
	OnClick_Confirm();
}
