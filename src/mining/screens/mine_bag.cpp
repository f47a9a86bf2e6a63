/*
 * Shows the stacks of ore and ingots in a fixed grid and sends ore to be refined by tap or held
 * finger. UpdateItems hands each place its stack, and the place keeps a copy for later taps.
 * MineBag also runs a hint that fades in and out once, on the first Show.
 */
#include "mining/screens/mine_bag.h"

#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "mining/user_village_data.h"
#include "ui/held_buttons.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

#include <array>

// -- a place

void MineBagSlot::Made() {
	ButtonAutoPress* const repeat = GetNode()->GetOrAdd<ButtonAutoPress>();
	TouchArea* const touch = GetNode()->GetOrAdd<TouchArea>();
	// A drag ends the repeated presses, so that a moving finger does not go on refining.
	touch->dragStarted.Connect(repeat, &ButtonAutoPress::SetRelease);
	// Remembers the ore under the finger at the start, which OnClick_Item compares with what lies
	// there at each press.
	touch->pressed.Connect(this, [this] { touched = item ? item->id : eMineOreID(); });
}

void MineBagSlot::Show(const MineItemInfo* stack) {
	item.reset();
	itemContainer->SetActive(stack);
	ready->SetActive(stack && !stack->IsRefined() && stack->IsEnoughMinimumCountForRefine());
	if (!stack)
		return;
	// Copied, because the pointer leads into a vector that is gone once UpdateItems returns.
	item = *stack;
	itemIcon->Set(item->GetAtlas(), item->GetIcon());
	itemCount->SetText(std::to_string(item->count));
}

void MineBagSlot::OnClick_Item() {
	// The finger that emptied a place does not go on with what has moved up into it.
	if (!item || item->id != touched) {
		Get<ButtonAutoPress>()->SetRelease();
		return;
	}
	const eMineOreID ore = item->id;
	// A refusal ends the repetition too, or a held finger would bring up the same message again
	// and again.
	if (!Util::TellOutcome(Mine<UserVillageData>().RefineOre(ore), eToastType::BottomMessage))
		Get<ButtonAutoPress>()->SetRelease();
	else if (ore == eMineOreID::Ore1 && GuideState::Current().currentMission == eMissionID::RefiningOre)
		GuideState::Current().arrowAsked(nullptr);
}

void MineBagSlot::OnClick_Help() {
	ToolTip::Instance().Show(GetNode(), item->GetToolTip());
}

// -- all of them

void MineBag::Show() {
	UpdateItems();
	// Comes before ShowInfo, since it stops the running hint and would end a new one at once.
	OnClick_CloseInfo();
	if (!appearedInfo)
		showingInfo = ShowInfo();
	appearedInfo = true;
}

void MineBag::UpdateItems() {
	const std::vector<MineItemInfo> stacks = Mine<UserVillageData>().GetMineItemList();
	// Places without a stack stay null and are drawn empty: three stacks leave eleven such places.
	std::array<const MineItemInfo*, 14> places{}; // for all ores and ingots
	for (size_t i = 0; i < std::min(stacks.size(), places.size()); i++)
		places[i] = &stacks[i];
	slots.Show(grid.Get(), places, [](MineBagSlot& slot, const MineItemInfo* stack) { slot.Show(stack); });
}

void MineBag::ShowGuideArrow() const {
	const UserVillageData& village = Mine<UserVillageData>();
	// UpdateItems must have run before, as the arrow points to the cell in slots[0].
	if (GuideState::Current().currentMission == eMissionID::RefiningOre && village.IsAllEmptyRefiningSlots() &&
	    village.GetItemCount(eMineOreID::Ore1) > 0)
		GuideState::Current().arrowAsked(slots[0].GetNode());
}

Task<> MineBag::ShowInfo() {
	constexpr float appear = 1.5f, stay = 2, fade = 1;
	info->alpha = 0;
	info->SetActive(true);
	for (float time = 0; time < appear; time += FrameTime()) {
		info->alpha = time / appear;
		co_await NextFrame();
	}
	info->alpha = 1;
	co_await Seconds(stay);
	for (float time = 0; time < fade; time += FrameTime()) {
		info->alpha = 1 - time / fade;
		co_await NextFrame();
	}
	info->SetActive(false);
}

void MineBag::OnClick_CloseInfo() {
	showingInfo.Stop();
	info->SetActive(false);
}
