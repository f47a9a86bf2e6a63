/*
 * Pauses the fight while the player is asked, then either resumes it, counts it as lost or leaves
 * the mode.
 */
#include "battle/screens/give_up.h"

#include "battle/battle_state.h"
#include "battle/screens/mode_road.h"
#include "data/game_flow.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "ui/doors/dialogs.h"

void GiveUp::Ask() {
	GameFlow::Current().control->SetPause(true);
	Open::SimpleConfirm(&Instance(), Locale::Text("전투를 포기하고 나갈까요?"));
}

void GiveUp::OnResult(eMessageBoxType, eMessageBoxResult answer, Node*) {
	GameFlow& flow = GameFlow::Current();
	// The mode may have ended while the question was open. Back in the stages the answer no longer
	// matters, and the pause is left alone.
	if (GameState::Current().InStages())
		return;
	flow.control->SetPause(false);
	if (answer != eMessageBoxResult::Confirm)
		return;
	// A battle that is already finished is not lost a second time; the mode is simply left.
	const ModeRoad* const road = ModeRoad::Find(GameState::Current().gameType);
	BattleState& battle = BattleState::Current();
	// Before the first blow there is nothing to lose.
	if (road && road->finished && !battle.finishedBattle)
		battle.FinishBattle(eBattleResult::Lose);
	else
		flow.modes->Leave();
}
