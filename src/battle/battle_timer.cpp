/*
 * Counts down the time of a battle and reports a loss when it is used up. Start must run first, as
 * it sets both the full and the remaining time.
 */
#include "battle/battle_timer.h"

#include "battle/battle_sources.h"
#include "battle/battle_state.h"
#include "data/game_mode.h"
#include "engine/game.h"
#include "items/artifact_data.h"

#include <algorithm>

BattleTimer& BattleTimer::Current() {
	return Game::Current().Slot<BattleTimer>();
}

void BattleTimer::Start() {
	running = true;
	setTimeSec = GameMode::Current().timeLimit;
	// The bonus is a fraction: 0.1 turns 180 s into 198.
	const float bonus = Util::IsGoldDungeon() ? 0 : Util::GetArtifactAbility(eArtifactAbilityType::DeadOrb);
	remainTimeSec = bonus * float(setTimeSec) + float(setTimeSec);
}

void BattleTimer::BattleUpdate() {
	BattleState& battle = BattleState::Current();
	if (!running || battle.finishedBattle)
		return;
	// Reaching 0 ends this frame; the loss is told on the next update.
	if (remainTimeSec > 0)
		remainTimeSec = std::clamp(remainTimeSec - battle.GetDeltaTime(), 0.0f, 9999.0f);
	else
		battle.FinishBattle(eBattleResult::Lose);
}

float BattleTimer::GetUsedShare() const {
	// With added time the quotient exceeds 1, so the clamp holds the share at 0 until the extra is
	// spent.
	return std::clamp(1 - remainTimeSec / float(setTimeSec), 0.0f, 1.0f);
}
