#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/ranks.h"
#include "foundation/game_state.h"

// The ten best of the world's stage ranking find more gold in the stages, once the game runs.
static float GetGoldOfPlace() {
	return GameState::Current().allInited
	           ? Util::GetTopRankerGoldBuff(MyPlayer().userSaveData.GetRanking(ePvPType::WorldStage))
	           : 0;
}

static const bool joins =
    GameFlow::Add("TopRankerGold", [](GameFlow& flow) { flow.stageGold.Fill("TopRankerBuff", &GetGoldOfPlace); });
