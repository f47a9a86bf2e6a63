#include "battle/screens/mode_road.h"
#include "data/game_flow.h"

static void Leave(eBattleResult) {
	GameFlow::Current().modes->Leave();
}

static const bool testMatch =
    ModeRoad::Add({.type = eGameType::TestMatch, .returnsTo = eMainManu::DefaultUI, .finished = &Leave});
