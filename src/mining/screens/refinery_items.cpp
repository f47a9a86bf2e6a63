/*
 * Fills the cells for the refinery's machines and for its waiting queue, and turns taps on them
 * into tooltips, purchases or removals. Show stores the cell's index and works out from the opened
 * count whether the place is in use, for sale or locked. Both kinds of cell put the purchase
 * question through AskToBuy and get the answer in OnResult. While a machine has ore, Step moves
 * its metal between readings of the real remaining time.
 */
#include "mining/screens/refinery_items.h"

#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"
#include "mining/refinery_boosts.h"
#include "mining/user_village_data.h"
#include "ui/doors/dialogs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

#include <algorithm>

namespace {

void Tell(std::string text) {
	Toast::Instance().Show(eToastType::BottomMessage, std::move(text));
}

// A locked place: only the next one is for sale.
void AskToBuy(iMessageBox* caller, bool isNext, std::string_view question) {
	if (!isNext)
		Tell(Locale::Text("현재 잠겨 있습니다."));
	else if (GuideState::Current().completedAllMission)
		Open::SimpleConfirm(caller, Locale::Text(question), Locale::Text("예"), Locale::Text("아니오"));
	else
		Util::TellOutcome(eOutcome::AllMissionsFirst, eToastType::BottomMessage);
}

} // namespace

// -- a machine

void RefineryItem::Show(int32_t newMachine) {
	machine = newMachine;
	const int32_t opened = Mine<UserVillageData>().GetOpenedRefineryCount();
	// This lookup runs before the lock is considered, so the list needs an entry for a locked
	// machine too.
	const std::optional<RefiningItemInfo>& working = Mine<UserVillageData>().GetRefiningItems()[size_t(machine)];
	// With 2 machines opened, 0 and 1 have no lock, 2 shows the lock and its price, and 3 shows
	// the lock alone.
	lockContainer->SetActive(machine >= opened);
	purchaseContainer->SetActive(machine == opened);
	priceLabel->SetText(Format("x{0}", UserVillageData::GetNeedAmountJewelForPurchaseRefinery(machine)));
	itemContainer->SetActive(machine < opened && working);
	// A locked or idle machine stops here, because the lines below read the ore it works on.
	if (!itemContainer->ActiveSelf())
		return;
	const MineItemInfo& ore = working->item;
	itemIcon->Set(ore.GetAtlas(), ore.GetIcon());
	itemProgress->Set(ore.GetAtlas(), Format("molten{0}", int32_t(ore.id) + 1));
	itemCount->SetText(std::to_string(ore.count));
	UpdateTime();
}

// The fill is the finished share: with 200 seconds in whole and 50 left, rise is 0.005 and the
// fill 1 - 50 * 0.005 = 0.75. The machine must hold ore and its whole time must not be zero, as
// neither is checked here. The clamp keeps the fill in range if more time is left than the whole.
void RefineryItem::UpdateTime() {
	const int64_t left = Mine<UserVillageData>().GetRemainSecsToRefine(machine);
	const int32_t whole =
	    Mine<UserVillageData>().GetRefiningItems()[size_t(machine)]->item.GetNeedSecToRefineBySpeedUp();
	remainTime->SetText(Util::GetRemainTimeInfoShortText2(left, true));
	rise = 1 / float(whole);
	itemProgress->fill = std::clamp(1 - float(left) * rise, 0.0f, 1.0f);
}

void RefineryItem::Step() {
	if (!itemContainer->ActiveSelf())
		return;
	// The clock is read on every 60th frame, and in between the fill grows by rise for each second
	// passed. The ore is checked again because the container keeps the state Show gave it, even if
	// the machine has been emptied since, and UpdateTime needs ore.
	if (FrameNumber() % 60 == 0 && Mine<UserVillageData>().GetRefiningItems()[size_t(machine)])
		UpdateTime();
	else
		itemProgress->fill = std::min(itemProgress->fill + rise * FrameTime(), 1.0f);
}

std::string RefineryItem::GetToolTip() const {
	const std::optional<RefiningItemInfo>& working = Mine<UserVillageData>().GetRefiningItems()[size_t(machine)];
	if (!working)
		return Locale::Text("가방에서 광석을 터치하거나 정제 대기열에 광석이 있을 경우 정제 작업이 시작 됩니다.");
	const MineItemInfo& ore = working->item;
	const MineItemInfo ingots = Mine<UserVillageData>().GetRefinedItem(machine);
	const float rate = Mine<UserVillageData>().GetRefiningRate(0);
	const auto percent = [](float share) { return ExtensionMethods::ToPercent(share, 0); };
	const auto pieces = [](int32_t count) { return Format(Locale::Text("{0}개"), count); };
	// The first percentage is the product of the two in brackets: a refinery rate of 0.8 and an
	// ore rate of 0.5 give 40%, from 80% X 50%.
	return Format("{0}\r\n{1} {2}\r\n{3}: {4}%({5}: {6}% X {7}: {8}%)\r\n{9}: {10} {11}", Locale::Text("정제 작업 중"),
	              ore.GetName(), pieces(ore.count), Locale::Text("정제율"), percent(rate * ore.GetRefineRate()),
	              Locale::Text("정제소 정제율"), percent(rate), Locale::Text("광물 정제율"),
	              percent(ore.GetRefineRate()), Locale::Text("정제 후"), ingots.GetName(), pieces(ingots.count));
}

void RefineryItem::OnClick_Item() {
	const int32_t opened = Mine<UserVillageData>().GetOpenedRefineryCount();
	if (machine < opened)
		ToolTip::Instance().Show(itemIcon->GetNode(), GetToolTip());
	else
		AskToBuy(this, machine == opened, "새로운 광물 정제기를 구입할까요?");
}

// The type can be ignored, since buying the machine is the one question this cell asks.
void RefineryItem::OnResult(eMessageBoxType, eMessageBoxResult result, Node*) {
	if (result == eMessageBoxResult::Confirm)
		Util::TellOutcome(Mine<UserVillageData>().BuyRefinery(), eToastType::BottomMessage);
}

// -- a place in the queue

void RefineryPendingItem::Show(int32_t newSlot) {
	slot = newSlot;
	const int32_t opened = Mine<UserVillageData>().GetOpenedPendingSlotCount();
	const std::span<const MineItemInfo> queue = Mine<UserVillageData>().GetRefineItemList();
	// A place holds a batch only if it lies below both the opened count and the queue's length.
	// With 3 opened and 2 queued, slot 2 gets an empty item, which the count tests here and in
	// OnClick_Item rely on.
	item = slot < std::min(opened, int32_t(queue.size())) ? queue[size_t(slot)] : MineItemInfo();
	lockContainer->SetActive(slot >= opened);
	purchaseContainer->SetActive(slot == opened);
	priceLabel->SetText(Format("x{0}", UserVillageData::GetNeedAmountJewelForPurchasePendingSlot()));
	itemContainer->SetActive(item.count > 0);
	itemIcon->Set(item.GetAtlas(), item.GetIcon());
	itemCount->SetText(std::to_string(item.count));
	itemTime->SetText(item.GetNeedTimeForRefine());
}

void RefineryPendingItem::OnClick_Item() {
	const int32_t opened = Mine<UserVillageData>().GetOpenedPendingSlotCount();
	if (slot >= opened)
		return AskToBuy(this, slot == opened, "새로운 정제기 대기열 슬롯을 구입할까요?");
	if (item.count == 0)
		return Tell(Format("{0}{1}", Locale::Text("정제 대기열 슬롯"),
		                   Locale::Text("정제기가 가득차면 정제할 광물이 대기열에 추가 됩니다.")));
	// Kept apart from item, because another Show may change that while the question is open. The
	// removal then names the batch the player was asked about.
	toRemoveItem = item;
	const std::string asked = Util::GetServerUniqueKey("RefineryPendingItem");
	// The flag is set before the dialog opens, so later taps remove at once whatever the first
	// answer was.
	if (Preferences::GetInt(asked) != 0 || Util::IsAllEnabledAutoRefine())
		return DoRemoveItem();
	Preferences::SetInt(asked, 1);
	Open::SimpleConfirmToday(this,
	                         Format("{0}\r\n\r\n★\u00A0{1}", Locale::Text("정제 대기열에서 삭제할까요?"),
	                                Locale::Text("광물은 그대로 가방에 보관 됩니다.")),
	                         Locale::Text("확인"), "RefineryPendingItemToday");
}

void RefineryPendingItem::DoRemoveItem() const {
	Util::TellOutcome(Mine<UserVillageData>().TakeBack(size_t(slot), toRemoveItem), eToastType::BottomMessage);
}

void RefineryPendingItem::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	if (result != eMessageBoxResult::Confirm)
		return;
	// Two questions end here and the dialog's type tells them apart: the removal uses
	// SimpleConfirmToday, the purchase from AskToBuy does not.
	if (type == eMessageBoxType::SimpleConfirmToday)
		DoRemoveItem();
	else
		Util::TellOutcome(Mine<UserVillageData>().BuyPendingSlot(), eToastType::BottomMessage);
}
