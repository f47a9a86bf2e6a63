// The refinery: batches, machines, the queue before them, and what the player buys for it.
#include "data/guide_state.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"
#include "mining/mining_signals.h"
#include "mining/refinery_boosts.h"
#include "mining/user_village_data.h"
#include "net/shared_requests.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int64_t framesOfPass = 60;
constexpr int32_t expOfBatch = 5;
constexpr int32_t secondsOfBeginner = 5;
constexpr int32_t numberOfAD = 76; // in the server's count of adverts

// 0 when the time makes no sense: then the batch is done.
int64_t GetSecondsUntil(const std::string& time) {
	const DateTime now = Util::GetNowDateTime();
	return Util::GetDiffSec(Util::TryDateTimeParse(time).value_or(now), now);
}

// As after a change of the clock.
void PullBack(std::string& end, int32_t longest) {
	// The ends are stored as clock times, so a clock set back would make a batch last far too
	// long. One second of grace is given: with a longest time of 60, an end 61 seconds away stays,
	// and one 62 seconds away becomes 60 from now.
	if (GetSecondsUntil(end) - 1 > longest)
		end = Util::GetAddTime(longest);
}

// Both ends are kept with the batch and the choice falls anew at each reading. So a boost that
// starts or runs out moves the end of a batch already at work; one past half its time is done as
// soon as the boost is on.
const std::string& GetEnd(const RefiningItemInfo& working) {
	return Util::IsEnabledSpeedUpRefinener() ? working.speedUpTimeToFinishForRefine : working.timeToFinishForRefine;
}

// The beginner does not wait for the first batch.
int32_t GetSecondsOfBatch(const MineItemInfo& batch) {
	// Asking has an effect: the first call during this mission uses up the short time for this
	// server, so call it only when a batch really starts.
	if (GuideState::Current().currentMission != eMissionID::RefiningOre)
		return batch.GetNeedSecToRefine();
	const std::string key = Util::GetServerUniqueKey("RefiningOre");
	if (Preferences::GetInt(key) == 1)
		return batch.GetNeedSecToRefine();
	Preferences::SetInt(key, 1);
	return secondsOfBeginner;
}

} // namespace

// -- machines and queue

int64_t UserVillageData::GetNeedAmountJewelForPurchaseRefinery(int32_t machine) {
	return machine == 1 ? 300 : machine == 2 ? 500 : 1000;
}

// Gives the number of opened machines when none of them is empty. That is no valid place, so ask
// IsEmptyRefiningItem before using the result.
size_t UserVillageData::FindEmptyMachine() const {
	const auto opened = GetRefiningItems().first(size_t(GetOpenedRefineryCount()));
	return size_t(std::ranges::find_if(opened, [](const auto& working) { return !working; }) - opened.begin());
}

bool UserVillageData::IsEmptyRefiningItem() const {
	return FindEmptyMachine() < size_t(GetOpenedRefineryCount());
}

bool UserVillageData::IsAllEmptyRefiningSlots() const {
	return std::ranges::none_of(refiningItems, [](const auto& working) { return working.has_value(); });
}

// Counts the queue alone; an empty machine makes no difference here.
bool UserVillageData::IsExistSlotForRefine() const {
	return int32_t(queueToRefineryItemList.size()) < GetOpenedPendingSlotCount();
}

std::string UserVillageData::GetTimeToFinishForRefine(int32_t machine) const {
	const std::optional<RefiningItemInfo>& working = refiningItems[size_t(machine)];
	return working ? GetEnd(*working) : std::string();
}

int64_t UserVillageData::GetRemainSecsToRefine(int32_t machine) const {
	return refiningItems[size_t(machine)] ? std::max<int64_t>(GetSecondsUntil(GetTimeToFinishForRefine(machine)), 0)
	                                      : 0;
}

// The machine must hold a batch, for the optional is read without a check. Parts of an ingot are
// rounded up: 25 ore at a combined rate of 0.5 give 12.5, and so 13 ingots.
MineItemInfo UserVillageData::GetRefinedItem(int32_t machine) const {
	const MineItemInfo& ore = refiningItems[size_t(machine)]->item;
	MineItemInfo ingots = MineItemData::GetRefinedItem(ore.id);
	ingots.SetCount(Util::ToWhole(std::ceil(GetRefiningRate(0) * float(ore.count) * ore.GetRefineRate())));
	return ingots;
}

// Callers check room and least amount beforehand. What exceeds the size of one batch stays in the
// bag.
void UserVillageData::SendBatch(const MineItemInfo& ore) {
	// Copied before ConsumeItem, because DoAutoRefine passes a stack of the bag itself, which the
	// consuming may change.
	const MineItemInfo batch{ore.id, std::min(GetRefiningOreCount(0), ore.count)};
	ConsumeItem(batch.id, batch.count);
	if (IsEmptyRefiningItem())
		StartBatch(FindEmptyMachine(), batch);
	else
		queueToRefineryItemList.push_back(batch);
	owner.Tell(&MiningSignals::refineryChanged);
}

void UserVillageData::StartBatch(size_t machine, const MineItemInfo& batch) {
	const int32_t seconds = GetSecondsOfBatch(batch);
	// Whole seconds: the beginner's 5 become 2 with the boost.
	refiningItems[machine] = {batch, Util::GetAddTime(seconds), Util::GetAddTime(seconds / 2)};
}

// The queue must not be empty.
MineItemInfo UserVillageData::TakeFromQueue() {
	const MineItemInfo oldest = queueToRefineryItemList.front();
	queueToRefineryItemList.erase(queueToRefineryItemList.begin());
	return oldest;
}

void UserVillageData::FinishBatch(size_t machine) {
	// Worked out before the reset, since GetRefinedItem reads the batch in the machine.
	const MineItemInfo ingots = GetRefinedItem(int32_t(machine));
	refiningItems[machine].reset();
	IncreaseRefineryExp(expOfBatch);
	PutIntoBag(ingots.id, ingots.count);
	owner.Tell(&PlayerSignals::questCounted, eQuestID::VillageRefiningOre, 1);
	owner.Tell(&MiningSignals::batchRefined, ingots, int32_t(machine));
}

void UserVillageData::Update() {
	// Counted in frames, so an end is noticed somewhat late; UpdateMachine credits the delay to
	// the batches that wait.
	if (GameState::Current().inited && Game::Current().FrameNumber() % framesOfPass == 0)
		UpdateRefineInfo();
}

void UserVillageData::UpdateRefineInfo() {
	bool finished = false;
	for (size_t machine = 0; machine < refiningItems.size(); machine++)
		finished |= UpdateMachine(machine);
	if (!finished)
		return;
	// Sent once after the whole pass, however many batches ended in it, so that listeners find all
	// machines and the queue settled.
	owner.Tell(&MiningSignals::bagChanged);
	owner.Tell(&MiningSignals::refineryChanged);
	GuideState::Current().taskDone(eMissionID::RefiningOre);
	if (IsAllEmptyRefiningSlots() && queueToRefineryItemList.empty())
		owner.Tell(&MiningSignals::refineryDone);
}

// Returns whether a batch was done. Of the time since then, what exceeds one more batch counts for those that waited.
bool UserVillageData::UpdateMachine(size_t machine) {
	std::optional<RefiningItemInfo>& working = refiningItems[machine];
	if (!working)
		return false;
	const int32_t longest = working->item.GetNeedSecToRefine();
	PullBack(working->timeToFinishForRefine, longest);
	PullBack(working->speedUpTimeToFinishForRefine, longest / 2);
	int64_t carry = GetSecondsUntil(GetEnd(*working));
	if (carry > 0)
		return false;
	// Must come before FinishBatch, which empties the machine and with it the item read here.
	carry += working->item.GetNeedSecToRefineBySpeedUp();
	FinishBatch(machine);
	while (!queueToRefineryItemList.empty()) {
		const MineItemInfo batch = TakeFromQueue();
		// Put into the machine even if it is done already, because FinishBatch takes its batch
		// from there.
		StartBatch(machine, batch);
		if (carry + batch.GetNeedSecToRefineBySpeedUp() > 0) {
			const int64_t left = carry + batch.GetNeedSecToRefine();
			// From 0 upwards no time is left over for this batch, and it keeps the full time that
			// StartBatch gave it.
			if (carry < 0)
				working = {batch, Util::GetAddTime(left), Util::GetAddTime(left / 2)};
			break;
		}
		carry += batch.GetNeedSecToRefineBySpeedUp();
		FinishBatch(machine);
	}
	return true;
}

void UserVillageData::DoAutoRefine() {
	// Relies on the ores being numbered without gaps from 0 to Ore7.
	constexpr int32_t kinds = int32_t(eMineOreID::Ore7) + 1;
	if (!Util::IsAllEnabledAutoRefine()) {
		nextAutoOre = 0;
		return;
	}
	if (!IsExistSlotForRefine())
		return;
	// Sends one batch a call at most, and looks at each kind once. The place moves on before the
	// check, so kinds take turns: if it stands at 2, and only kind 3 has enough, 3 is sent and the
	// next call begins at 4.
	for (int32_t i = 0; i < kinds; i++) {
		const MineItemInfo* const ore = FindItem(eMineOreID(nextAutoOre));
		nextAutoOre = (nextAutoOre + 1) % kinds;
		if (ore && ore->IsEnoughMinimumCountForRefine())
			return SendBatch(*ore);
	}
}

// -- what the player presses

Outcome UserVillageData::RefineOre(eMineOreID id) {
	// The order of the checks decides which reason the player reads when several apply. Nothing is
	// changed before the last of them has passed.
	const MineItemInfo ore{id, GetItemCount(id)};
	if (ore.IsRefined())
		return {eOutcome::NotOffered, Locale::Text("이미 정제된 광석 입니다.")};
	if (Util::IsAllEnabledAutoRefine())
		return {eOutcome::NotNow, Locale::Text("자동 정제가 활성화 되어있어 수동으로 정제할 수 없습니다.")};
	if (!IsExistSlotForRefine())
		return {eOutcome::NoRoom, Locale::Text("정제 대기열이 풀 입니다.")};
	if (!ore.IsEnoughMinimumCountForRefine())
		return {eOutcome::NotEnoughMaterial,
		        Format(Locale::Text("정제에 사용할 광석량이 부족 합니다.(최소 {0}개 필요)"),
		               MineItemInfo::GetMinimumNeedCountForRefine())};
	if (GuideState::Current().currentMissionInAll < eMissionID::RefiningOre)
		return eOutcome::MissionsFirst;
	SendBatch(ore);
	owner.Save();
	return eOutcome::Done;
}

Outcome UserVillageData::TakeBack(size_t place, const MineItemInfo& batch) {
	if (Util::IsAllEnabledAutoRefine())
		return {eOutcome::NotNow, Locale::Text("자동 정제가 활성화 되어있어 정제 대기열에서 삭제할 수 없습니다.")};
	// The queue may have moved on since the player saw it, so the place must still hold the very
	// batch that he meant.
	if (place >= queueToRefineryItemList.size() || queueToRefineryItemList[place] != batch)
		return eOutcome::NotOffered;
	const MineItemInfo ore = batch; // which may be the one in the queue
	queueToRefineryItemList.erase(queueToRefineryItemList.begin() + ptrdiff_t(place));
	AddItem(ore.id, ore.count);
	owner.Tell(&MiningSignals::refineryChanged);
	owner.Save();
	return eOutcome::Done;
}

// Serves machines and queue places alike: bought is the saved counter to raise. Payment comes
// after the other checks, so a refusal costs nothing, and the counter rises only once it is paid.
Outcome UserVillageData::BuyPlace(int32_t& bought, int32_t most, int64_t jewels) {
	if (!GuideState::Current().completedAllMission)
		return eOutcome::AllMissionsFirst;
	if (bought >= most)
		return eOutcome::AtMaximum;
	if (const Outcome paid = Pay(jewels, 0); !paid)
		return paid;
	bought++;
	// A new machine takes the oldest waiting batch at once, as UpdateMachine draws from the queue
	// only after finishing a batch of its own.
	if (IsEmptyRefiningItem() && !queueToRefineryItemList.empty())
		StartBatch(FindEmptyMachine(), TakeFromQueue());
	owner.Tell(&MiningSignals::refineryChanged);
	owner.Save();
	return eOutcome::Done;
}

Outcome UserVillageData::BuyRefinery() {
	// Machines count from 0, so the number of opened ones is the index of the next: with one open,
	// the price is that of machine 1, 300 jewels. One machine is not bought, hence the limit of
	// one below the size.
	return BuyPlace(refineryAdditionalCount, int32_t(refiningItems.size()) - 1,
	                GetNeedAmountJewelForPurchaseRefinery(GetOpenedRefineryCount()));
}

Outcome UserVillageData::BuyPendingSlot() {
	return BuyPlace(pandingAdditionalSlotCount, maxPendingSlots, GetNeedAmountJewelForPurchasePendingSlot());
}

// The price is worked out by the caller before the steps are checked, but it is not charged unless
// they lie between 1 and maxBoostSteps.
Outcome UserVillageData::BuyBoost(int32_t steps, int64_t jewels, void (*add)(int32_t minutes)) {
	if (!GuideState::Current().completedAllMission)
		return eOutcome::AllMissionsFirst;
	if (steps < 1 || steps > maxBoostSteps)
		return eOutcome::NotOffered;
	if (const Outcome paid = Pay(jewels, 0); !paid)
		return paid;
	add(steps * minutesOfBoostStep);
	owner.Save();
	return eOutcome::Done;
}

Outcome UserVillageData::BuySpeedUp(int32_t steps) {
	return BuyBoost(steps, GetNeedAmountJewelForSpeedUp(steps), &Util::AddRefinerySpeedUp);
}

Outcome UserVillageData::BuyAutoRefine(int32_t steps) {
	Outcome bought = BuyBoost(steps, GetNeedAmountJewelForAutoRefine(steps), &Util::AddAutoRefine);
	// Bought time begins again with the first ore; after a refusal the turn stays where it was.
	if (bought)
		nextAutoOre = 0;
	return bought;
}

// Gives one step without any check; as in VillageHabit, the caller sees to the advert and its
// delay first.
void UserVillageData::SpeedUpForAD() {
	Util::AddRefinerySpeedUp(minutesOfBoostStep);
	Requests::Send(ADLogInfoClass{numberOfAD});
}

void UserVillageData::AutoRefineForAD() {
	Util::AddAutoRefine(minutesOfBoostStep);
	Requests::Send(ADLogInfoClass{numberOfAD});
}
