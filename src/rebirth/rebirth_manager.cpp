/*
 * Ends a run and starts the next, and works out the points it brings and the region that has the
 * bonus. `DoRebirth` checks, takes the payment, reckons the points from the old run, resets the
 * player and saves. `coFinishRebirth` then loads the land and restarts the stages while the caller
 * already has its outcome. `running` spans both parts and bars a second rebirth.
 */
#include "rebirth/rebirth_manager.h"

#include "battle/battle_sources.h"
#include "data/event_record.h"
#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/place_names.h"
#include "data/signals.h"
#include "data/stages.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "foundation/seeded_random.h"
#include "foundation/time.h"
#include "guide/quest_data.h"
#include "heroes/auto_leveling.h"
#include "heroes/selected_hero.h"
#include "heroes/user_character_data.h"
#include "net/link.h"
#include "net/shared_requests.h"
#include "rebirth/rebirth_upgrades.h"

#include <chrono>

namespace {

const RegisterPart<RebirthManager> part;

constexpr int32_t rebirthAD = 75; // the advert's number in the log
constexpr std::chrono::hours bonusPeriod{2};
constexpr float bonusOfRegion = 0.5f;

// The factors stand in the order of `eRebirthPayment`: 1 for free, 1.2 for an advert, 2 for
// jewels.
float FactorOf(eRebirthPayment payment) {
	constexpr float factors[] = {1, 1.2f, 2};
	return factors[size_t(payment)];
}

// The even hour in which the bonus region was drawn.
DateTime GetBonusBegin() {
	const DateTime now = Util::GetNowDateTime();
	const DateTime today = std::chrono::floor<std::chrono::days>(now);
	// The division drops the rest: at 15:40 it gives 7, and 7 times two hours is 14:00.
	return today + (now - today) / bonusPeriod * bonusPeriod;
}

} // namespace

// -- the bonus region

// The date and the hour, written side by side, are the seed: so nobody has to tell the players.
eStageMode RebirthManager::GetBonusStage() {
	// The seed comes from the begin of the period, not from now, so the region holds for the full
	// two hours.
	const DateTime begin = GetBonusBegin();
	const auto today = std::chrono::floor<std::chrono::days>(begin);
	const std::chrono::year_month_day date(today);
	// Nothing is padded with zeros: 5 March 2024 at 14:00 gives 20243514. Even ten digits such as
	// 2024123122 fit the 32-bit seed.
	const std::string text = std::to_string(int(date.year())) + std::to_string(unsigned(date.month())) +
	                         std::to_string(unsigned(date.day())) +
	                         std::to_string(std::chrono::floor<std::chrono::hours>(begin - today).count());
	return eStageMode(Util::GetRandom(int32_t(std::stoll(text)), 0, 6));
}

int64_t RebirthManager::GetRemainSec() {
	return Util::GetDiffSec(GetBonusBegin() + bonusPeriod, Util::GetNowDateTime());
}

float RebirthManager::GetRemainTimeProgress() {
	// With 1800 seconds left this is 1800 / -7200 + 1 = 0.75, so it grows towards 1. The 7200 is
	// `bonusPeriod` in seconds and must change with it.
	return float(GetRemainSec()) / -7200 + 1;
}

std::string RebirthManager::GetRemainTimeInfo() {
	return Util::GetRemainTimeInfoText(GetRemainSec());
}

// -- points. They are 32-bit floats in just this order.

RebirthFactors RebirthManager::GetFactors(const UserData& player) {
	const eStageMode region = player.userSaveData.currentStageMode;
	// A player without this part gets 0 from the guild.
	const GuildGains* const guild = player.Find<GuildGains>();
	return {
	    .region = Util::GetRebirthPointFactor(region),
	    .blessing = RebirthGodManager::GetRebirhPointBonus(player.userSaveData.adVipLevel, region),
	    .bonus = GetBonusStage() == region ? bonusOfRegion : 0,
	    .guild = guild ? guild->GetRebirthPointGain() : 0,
	};
}

// The payment factor comes first and is brought to a whole number, then the sum of the region's
// factors applies. A base of 1000 with factor 2 gives 2000; a sum of 1 + 0.5 + 0.5 + 0 makes it
// 4000. Floats hold whole numbers exactly up to about 16.7 million, so another order or type can
// change the points.
int64_t RebirthManager::GetRebirthAmount(int32_t stage, float factor) const {
	const int64_t base = owner.GetAmountRebirthPoint(stage, 1);
	const int64_t points = Util::ToLong(float(base) * factor);
	return Util::ToLong(GetFactors().Sum() * float(points));
}

int64_t RebirthManager::GetRebirthAmount() const {
	return GetRebirthAmount(owner.GetCurrentMaxStage(owner.userSaveData.currentStageMode), 1);
}

// -- the rebirth

Outcome RebirthManager::Check(eRebirthPayment payment, eStageMode nextRegion) const {
	const GameState& game = GameState::Current();
	const GuideState& guide = GuideState::Current();
	if (running || !GameFlow::Current().control || !game.allInited || !game.InStages())
		return eOutcome::NotNow;
	if (!Util::CanEnterStageMode(owner, nextRegion))
		return {eOutcome::StageLocked, Format(Locale::Text("{0} {1} 스테이지를 클리어해야 합니다."),
		                                      Util::GetStageModeTitle(eStageMode(int(nextRegion) - 1)),
		                                      Util::GetRequireStageToEnter(nextRegion))};
	// Only the free way waits for the guide; an advert or jewels may come earlier.
	if (payment == eRebirthPayment::Free && guide.currentMissionInAll < eMissionID::Rebirth)
		return eOutcome::MissionsFirst;
	if (payment == eRebirthPayment::Jewel && !owner.HasNetwork())
		return eOutcome::NoNetwork;
	return eOutcome::Done;
}

Outcome RebirthManager::DoRebirth(eRebirthPayment payment, eStageMode nextRegion) {
	if (const Outcome outcome = Check(payment, nextRegion); !outcome)
		return outcome;
	// The other payments cost 0 jewels, so all three take the same path.
	const int64_t jewels = payment == eRebirthPayment::Jewel ? owner.GetAmountJewelForDoubleRebirthPoint() : 0;
	// The last step that can refuse. Nothing of the run has been touched up to here.
	if (!owner.ConsumeAsset(eAssetType::Jewel, jewels))
		return NotEnough(eAssetType::Jewel, jewels);
	if (payment == eRebirthPayment::AD)
		Requests::Send(ADLogInfoClass{rebirthAD});

	// Set before the signal, so that its listeners already find `IsRunning` true.
	running = true;
	begun();
	StageControl& control = *GameFlow::Current().control;
	// A stage that was just won would count for the next run.
	control.StopStage();
	// Region, stage and points are taken before `BeginAnew` resets the highest stage and before
	// the region changes, because `GetFactors` reads the current region.
	const eStageMode region = owner.userSaveData.currentStageMode;
	const int32_t stage = owner.GetCurrentMaxStage(region);
	const RebirthResult result{GetRebirthAmount(stage, FactorOf(payment)), stage, region};
	BeginAnew(result);
	control.SetCurrentStageMode(nextRegion, true);
	// Saved before the wait in `coFinishRebirth`, so the new state does not hang on that coroutine
	// reaching its end.
	owner.Save(SaveNeed::High);
	coFinishRebirth(result);
	return eOutcome::Done;
}

void RebirthManager::BeginAnew(const RebirthResult& result) {
	owner.IncreaseAsset(eAssetType::Silver, -owner.GetAssetAmount(eAssetType::Silver));
	owner.IncreaseAsset(eAssetType::RebirthPoint, result.points);
	owner.ResetMaxStageLevel();
	owner.Get<QuestData>().ResetQuest();
	// Those of the island keep their levels.
	for (UserCharacterInfo* const hero : owner.Get<UserCharacterData>().GetPurchasedCharacterList(false, -1))
		hero->ResetLevel();
	owner.Tell(&PlayerSignals::questCounted, eQuestID::Rebirth, 1);
	owner.Tell(&PlayerSignals::missionCounted, eRepectMission::Rebirth, 1);
}

// The result comes by value: `DoRebirth` returns, and its own copy ends, while this one is still
// waiting.
Task<> RebirthManager::coFinishRebirth(RebirthResult result) {
	co_await Seconds(1);
	const GameFlow& flow = GameFlow::Current();
	try {
		// The control may go away during a wait, so it is looked at again after each one.
		if (flow.control)
			co_await flow.control->LoadBG();
	} catch (const std::exception& error) {
		Log::Exception(error.what(), "the loading of the land after a rebirth");
	}
	// Cleared even after a failed loading or without a control; otherwise every later rebirth
	// would be answered with `NotNow`.
	running = false;
	if (!flow.control)
		co_return;
	flow.control->RestartStage(true);
	// The next mission is about him.
	if (const auto team = owner.Get<UserCharacterData>().GetAllocatedCharacterList(-1);
	    GuideState::Current().currentMission == eMissionID::Rebirth && !team.empty())
		SelectedHero::Current().Select(team[0]);
	// Told after the selection above, which has to see the mission as it was.
	GuideState::Current().taskDone(eMissionID::Rebirth);
	owner.Get<AutoLeveling>().Reset();
	finished(result);
	// A run without points is finished like others but sends no event.
	if (result.points <= 0)
		co_return;
	RequestSendEventInfo event;
	event.eventType = eEventType::Rebirth;
	event.eventValue = result.stage;
	event.stageLevel = int32_t(result.region);
	Util::SendEvent(event);
}
