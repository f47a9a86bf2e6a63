#include "battle/battle_timer.h"

#include "battle/battle_sources.h"
#include "battle/battle_state.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "items/artifact_data.h"

#include <algorithm>

BattleTimer& BattleTimer::Current() {
	return Game::Current().Slot<BattleTimer>();
}

void BattleTimer::Start() {
	running = true;
	setTimeSec = GameState::Current().gameType == eGameType::PersonalRaid ? 300 : 180;
	const float bonus = Util::IsGoldDungeon() ? 0 : Util::GetArtifactAbility(eArtifactAbilityType::DeadOrb);
	remainTimeSec = bonus * float(setTimeSec) + float(setTimeSec);
}

void BattleTimer::BattleUpdate() {
	BattleState& battle = BattleState::Current();
	if (!running || battle.finishedBattle)
		return;
	if (remainTimeSec > 0)
		remainTimeSec = std::clamp(remainTimeSec - battle.GetDeltaTime(), 0.0f, 9999.0f);
	else
		battle.FinishBattle(eBattleResult::Lose);
}

float BattleTimer::GetUsedShare() const {
	return std::clamp(1 - remainTimeSec / float(setTimeSec), 0.0f, 1.0f);
}
