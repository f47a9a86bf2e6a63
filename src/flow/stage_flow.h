#pragma once

#include "battle/battle_kinds.h"
#include "engine/task.h"
#include "foundation/game_kinds.h"
#include "foundation/singleton.h"

#include <cstdint>
#include <limits>

// The endless chain of stages, which goes on whenever no other mode runs: a win leads on and brings gold, a loss leads
// a few stages back.
class StageFlow : public SingletonMono_Destroyable<StageFlow> {
public:
	void Made() override;

	// The region, here and in the player's record. The background follows when asked to.
	void SetCurrentStageMode(eStageMode region, bool changeBackground);
	// Everything before it counts as cleared.
	void SetCurrentStage(int32_t stage);
	int32_t GetFirstStage() const; // of a new run of the game

	// With new teams on both sides, or only with the next enemies. The enemies come when the background stands.
	void StartStage(bool createAllUnits, bool finishedBackground);
	// Begins a few stages below the record, whatever went on before, and never above `highest`.
	void RestartStage(bool changeTheme, int32_t highest = std::numeric_limits<int32_t>::max());
	// Ends what is planned for the battle.
	void StopStartCoroutine();
	// Also the battle itself, without a result. It stands still until `RestartStage`.
	void StopStage();

private:
	void FinishStage(eBattleResult result);
	void ChooseMusic(bool dragon);
	void SetNextStage();
	void SetPrevStage();
	void DoRewardGold();
	Task<> RunStage(bool createAllUnits);
	Task<> ReturnHeroes();

	Task<> running;
	Task<> returning;
	Task<> scrolling;
	bool needToSetStageBG = true;
	int32_t curBgIndex = 0;
};
