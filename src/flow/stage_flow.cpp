/*
 * Leads the player from stage to stage. The battle's finished signal enters FinishStage, which
 * reports the outcome and, after a pause, calls SetNextStage or SetPrevStage. These move the stage
 * number and the background and come back to StartStage, whose coroutine RunStage prepares the
 * units and then releases the battle. The flags stopBattle and finishedBattle are shared with the
 * battle, and the tasks running, returning and scrolling are kept so that a new start or StopStage
 * can end them.
 */
#include "flow/stage_flow.h"

#include "battle/battle_state.h"
#include "battle/bullet_manager.h"
#include "battle/screens/combat_text.h"
#include "battle/screens/timer_ui.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/signals.h"
#include "data/stages.h"
#include "flow/scenery.h"
#include "foundation/game_state.h"
#include "foundation/numbers.h"
#include "heroes/user_character_data.h"
#include "ui/fade_in_out.h"
#include "ui/sound_manager.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

// How far a restart leads back.
int32_t GetStepBack(int32_t stage) {
	if (stage < 100)
		return 5;
	// Five percent, rounded up: stage 250 gives 12.5 and so 13. At 100 this is 5, the same as
	// below it, and from 4000 on it stays at 200.
	return std::clamp(int32_t(std::ceil(float(stage) * 5 / 100)), 0, 200);
}

int64_t GetGoldAmountNewStage(int32_t stage) {
	// Grows with the logarithm: about 166 for stage 1 and about 419 for stage 100. The stage must
	// be at least 1, which SetCurrentStage ensures.
	return Util::ToLong(float(std::log(stage * 20.0) / std::log(double(1.2f))) * 10 + 2);
}

} // namespace

void StageFlow::Made() {
	// A battle that ends in another mode only leaves a note here, and the next start with all
	// units puts the stage background back.
	BattleState::Current().finished.Connect(this, [this](eBattleResult result) {
		if (GameState::Current().InStages())
			FinishStage(result);
		else
			needToSetStageBG = true;
	});
}

void StageFlow::SetCurrentStageMode(eStageMode region, bool changeBackground) {
	GameState::Current().stageMode = region;
	MyPlayer().userSaveData.currentStageMode = region;
	if (!changeBackground)
		return;
	curBgIndex = 0;
	// The old scroll is stopped first, so that two do not move the background at once.
	scrolling.Stop();
	scrolling = Scenery::Instance().coChangeBG(0, true);
}

void StageFlow::SetCurrentStage(int32_t stage) {
	GameState& state = GameState::Current();
	BattleState::Current().battleTime = 0;
	// Callers may subtract without a check: after a loss on stage 3, SetPrevStage asks for -1 and
	// gets stage 1, with 0 cleared.
	state.stage = std::max(stage, 1);
	MyPlayer().SetClearedStageLevel(state.stage - 1);
	ChooseMusic(Util::IsDragonBossStage(state.stage));
}

// Dragons have a track of their own; after them the rotation begins anew. Other music goes on.
void StageFlow::ChooseMusic(bool dragon) {
	static const std::string dragonTrack = "promotion_001";
	SoundManager& sound = SoundManager::Instance();
	if (sound.IsPlaying(dragonTrack) == dragon)
		return;
	sound.StopBGM();
	sound.PlayBGM(dragon ? dragonTrack : std::string());
}

int32_t StageFlow::GetFirstStage() const {
	// Starts four below the maximum: 12 gives 8. Should that be a dragon stage, it becomes 5, so
	// the player does not begin with a dragon.
	const int32_t stage = std::max(MyPlayer().GetCurrentMaxStage(GameState::Current().stageMode) - 4, 1);
	return Util::IsDragonBossStage(stage) ? stage - 3 : stage;
}

// -- one stage

void StageFlow::StartStage(bool createAllUnits, bool finishedBackground) {
	// With all units both teams are made anew; without, the heroes stay and only enemies are
	// created. The background flag is set just in the first case, and RunStage waits for it.
	if (createAllUnits) {
		Scenery::Instance().finishedChangeBG = finishedBackground;
		if (std::exchange(needToSetStageBG, false))
			BGLayerManager::Instance().SetBg(eBGMode::StageBattle, -1);
	}
	StopStartCoroutine();
	returning.Stop();
	// The way into another mode ends here, and so does its cover.
	if (FadeInOut::Exists()) {
		FadeInOut::Instance().Stop();
		FadeInOut::Instance().InitFade(eFadeType::FadeOut, eFadeEffectType::Screen);
	}
	running = RunStage(createAllUnits);
}

void StageFlow::StopStartCoroutine() {
	// Also drops a pending SetNextStage or SetPrevStage, so that the outcome of a stage that was
	// left cannot move the number later.
	CancelAll(this);
	running.Stop();
}

Task<> StageFlow::RunStage(bool createAllUnits) {
	GameState& state = GameState::Current();
	BattleState& battle = BattleState::Current();
	UnitManager& units = UnitManager::Instance();
	TimerUI::Instance().SetShow(false);
	co_await Seconds(0.05f);
	GameFlow::Current().SetCurrentGameType(eGameType::Stage);
	ChooseMusic(Util::IsDragonBossStage(state.stage)); // in the mode before, no stage is one
	if (!createAllUnits) {
		units.DestroyTeam(eUnitTeam::Enemy);
		units.ReviveHero();
		units.ResetAllUnitAttackSumTime();
		co_await Until([&] { return units.IsAllReadyToBattle(); });
		// Not awaited, so the heroes walk back while this coroutine goes on to wait for the
		// background.
		returning = ReturnHeroes();
	}
	co_await Until([] { return Scenery::Instance().finishedChangeBG; });
	// The battle is held while units are created and until they have stood for half a second.
	state.stopBattle = true;
	co_await Seconds(0.2f);
	if (createAllUnits) {
		CombatTextManager::Instance().DestroyAll();
		units.CreateTeams();
	} else {
		units.CreateStageEnemies();
	}
	co_await Seconds(0.5f);
	state.stopBattle = false;
	battle.finishedBattle = false;
	if (Util::IsDragonBossStage(state.stage))
		TimerUI::Instance().SetShow(true);
	GameFlow::Current().stageStarted(state.stage);
}

Task<> StageFlow::ReturnHeroes() {
	// Asks again in each frame until a pass finds no living hero away from his place. Dead heroes
	// are skipped, so a team without survivors does not block the way.
	for (bool allReturned = false; !allReturned;) {
		allReturned = true;
		for (const Ref<Unit>& hero : UnitManager::Instance().allyList) {
			if (hero->IsDead() || hero->IsInitPos())
				continue;
			hero->DoReturn();
			allReturned = false;
		}
		co_await NextFrame();
	}
	Scenery::Instance().readyToNextBattle = true;
}

// -- what follows

void StageFlow::FinishStage(eBattleResult result) {
	GameFlow& flow = GameFlow::Current();
	GameState& state = GameState::Current();
	const float pause = BattleState::Current().GetTime(2);
	ChooseMusic(false);
	if (result == eBattleResult::Win) {
		PlayerSignals::Current().questCounted(eQuestID::StageClear, 1);
		// Paid while state.stage is still the stage just won; SetNextStage changes it only after
		// the pause.
		DoRewardGold();
		flow.stageWon(state.stage);
		Call(this, pause, &StageFlow::SetNextStage);
	} else {
		state.stopBattle = true;
		flow.stageLost(state.stage);
		// No heroes are left after this, so both ways out of SetPrevStage start with all units.
		UnitManager::Instance().DestroyAll();
		Call(this, pause, &StageFlow::SetPrevStage);
	}
}

void StageFlow::SetNextStage() {
	GameState& state = GameState::Current();
	UnitManager::Instance().DoHealAliveHero();
	Scenery& scenery = Scenery::Instance();
	// ReturnHeroes sets it again once the heroes are back.
	scenery.readyToNextBattle = false;
	state.stopBattle = true;
	BulletManager::Instance().DestroyDebuffEffect();

	int32_t step = 1;
	// Negative counts are taken as 0. On stage 10, counts of 2 and -1 make a step of 3, to stage
	// 13.
	GameFlow::Current().skippedStages.ForEach([&](const auto& count) { step += std::max(count(), 0); });
	// The target may lie at most one above the record. With a record of 11, stage 13 is too far,
	// and the step falls back to 1, not to the longest that would fit.
	if (state.stage + step > MyPlayer().GetRealMaxStage(state.stageMode) + 1)
		step = 1;
	SetCurrentStage(state.stage + step);
	scrolling = scenery.coChangeBG(++curBgIndex, true);
	StartStage(false, false);
}

void StageFlow::SetPrevStage() {
	BulletManager::Instance().DestroyAll();
	// Read before the scroll begins and moves the position.
	const bool scrolls = BGLayerManager::Instance().GetCurPosX() != 0;
	scrolling = Scenery::Instance().coChangeBG(--curBgIndex, false);
	SetCurrentStage(GameState::Current().stage - 4);
	if (scrolls)
		StartStage(true, false);
	else // a team that has become weaker than its record would lose the same stage for ever
		RestartStage(false, GameState::Current().stage);
}

void StageFlow::StopStage() {
	BattleState::Current().finishedBattle = true;
	GameState::Current().stopBattle = true;
	StopStartCoroutine();
	returning.Stop();
	scrolling.Stop();
}

void StageFlow::RestartStage(bool changeTheme, int32_t highest) {
	const GameState& state = GameState::Current();
	// Everything is stopped before the units are destroyed, so ReturnHeroes no longer goes through
	// them.
	StopStage();
	CombatTextManager::Instance().DestroyAll();
	UnitManager::Instance().DestroyAll();
	if (changeTheme)
		BGLayerManager::Instance().SetBg(eBGMode::StageBattle, int32_t(state.stageMode));
	// The lower of two limits counts. With a maximum of 60 and stage 46, five back would be 55,
	// but SetPrevStage passes 46, so a lost stage never leads upwards.
	SetCurrentStage(std::min(MyPlayer().GetCurrentMaxStage(state.stageMode) - GetStepBack(state.stage), highest));
	// The scroll was stopped above, so the background is declared finished; otherwise RunStage
	// would wait for it.
	StartStage(true, true);
}

// -- gold

void StageFlow::DoRewardGold() {
	const GameState& state = GameState::Current();
	UserData& player = MyPlayer();
	// A stage above the record pays the amount for new stages, a repeated one that for cleared
	// stages.
	const bool isNew = player.GetRealMaxStage(state.stageMode) < state.stage;
	int64_t amount = isNew ? GetGoldAmountNewStage(state.stage) : Util::GetGoldAmountCleardStage(state.stage);
	// Factors multiply one after another, each result made whole again. A factor of 1 is left out,
	// which spares large amounts the loss of digits in a float.
	GameFlow::Current().stageGoldFactor.ForEach([&](const auto& boost) {
		if (const float factor = boost(); factor != 1)
			amount = Util::ToLong(factor * float(amount));
	});
	// Rates add up and apply to the amount after the factors: 400 gold at 0.1, 0.2 and 0.2 gives a
	// bonus of 200.
	float rate = 0;
	GameFlow::Current().stageGold.ForEach([&](const auto& bonus) { rate += std::max(bonus(), 0.0f); });
	rate += player.Get<UserCharacterData>().GetItemSpecialAbilityRate(eItemSpecialAbility::IncreaseGold, -1);
	const int64_t bonus = rate > 0 ? Util::ToLong(rate * float(amount)) : 0;
	// The bonus is contained in the total and also passed separately.
	player.IncreaseAsset(eAssetType::Gold, amount + bonus, {}, bonus);
}
