#include "battle/screens/dungeon_info_ui.h"
#include "battle/screens/mode_road.h"

static void ShowResult(eBattleResult result) {
	DungeonInfoUI::Instance().Show(result);
}

static const bool testMatch =
    ModeRoad::Add({.type = eGameType::TestMatch, .returnsTo = eMainManu::DefaultUI, .finished = &ShowResult});
