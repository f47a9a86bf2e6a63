/*
 * Drives a frame of the battle and answers questions about its speed, bonuses and end.
 * BattleUpdate advances the clock, then units, shots and timer in that order; these take their
 * step from GetDeltaTime or ask the mode through this state. The state and its signals live in
 * slots of the current game.
 */
#include "battle/battle_state.h"

#include "battle/battle_signals.h"
#include "battle/battle_timer.h"
#include "battle/bullet_manager.h"
#include "battle/unit_manager.h"
#include "data/game_mode.h"
#include "engine/game.h"
#include "foundation/game_state.h"

#include <algorithm>
#include <cmath>

BattleState& BattleState::Current() {
	return Game::Current().Slot<BattleState>();
}

BattleSignals& BattleSignals::Current() {
	return Game::Current().Slot<BattleSignals>();
}

float BattleState::GetGameSpeed() const {
	// A mode with a speed above 0 overrides the player's choice.
	const float speed = GameMode::Current().speed;
	return speed > 0 ? speed : userSpeed;
}

float BattleState::GetDeltaTime(bool applyGameSpeed) const {
	if (const GameState& game = GameState::Current(); game.IsPause() || game.systemPopupShown)
		return 0;
	const float frame = std::max(FrameTime(), limitedFrame);
	// While the frame rate is limited the speed counts in any case.
	const bool speedCounts = applyGameSpeed || limitedFrame > 0;
	// The cap keeps a long frame from making units and shots jump: 0.15 s at speed 2 would be 0.3
	// and becomes 0.2.
	return std::clamp(speedCounts ? GetGameSpeed() * frame : frame, 0.0f, 0.2f);
}

bool BattleState::IsWalkMode() const {
	return GameMode::Current().walks;
}

bool BattleState::IsVersusMode() const {
	return GameMode::Current().versus;
}

float BattleState::GetAllHeroAttackBuffRate() const {
	if (!GameMode::Current().attackGrows || battleTime < 60)
		return 0;
	// Steps of 0.1 for each begun half minute after the first minute: 61 s gives 0.1, 95 s gives
	// 0.2.
	return std::ceil((battleTime - 60) / 30) * 0.1f;
}

int32_t BattleState::GetAliveCountPenaltyPercentage() const {
	const int32_t allies = UnitManager::Instance().GetAliveUnitCount(eUnitTeam::Ally);
	return allies > 15 ? 0 : allies > 10 ? 20 : allies > 5 ? 40 : allies > 2 ? 50 : 60;
}

int32_t BattleState::GetEnemyHeroStatBuffPercentage() const {
	const int32_t stage = GameState::Current().stage;
	// Stages 0 and 1 give -70, stage 2 gives -65 and stage 14 gives -5; from 15 the table takes
	// over, and 19 and later stay at 20.
	if (stage < 15)
		return stage < 2 ? -70 : -65 + 5 * (stage - 2);
	constexpr int32_t late[] = {2, 4, 8, 10, 20};
	return late[std::min(stage - 15, 4)];
}

void BattleState::BattleUpdate() {
	const GameState& game = GameState::Current();
	if (game.IsPause())
		return;
	battleTime += GetGameSpeed() * FrameTime();
	if (game.stopBattle)
		return;
	UnitManager::Instance().BattleUpdate();
	BulletManager::Instance().BattleUpdate();
	BattleTimer::Current().BattleUpdate();
}

void BattleState::FinishBattle(eBattleResult result) {
	if (finishedBattle)
		return;
	// Set before the listeners run, so that a second call from one of them returns at once.
	finishedBattle = true;
	UnitManager::Instance().DoStopSpecialSkill();
	finished(result);
}

bool Util::IsGoldDungeon() {
	const eOpponents opponents = GameMode::Current().opponents;
	return opponents == eOpponents::Goblin ||
	       (opponents == eOpponents::Dungeon && BattleState::Current().dungeonID == 4);
}
