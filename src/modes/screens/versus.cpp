/*
 * Registers three battle modes with ModeRoad during static initialization, each as a set of
 * callbacks. One callback shows the two contestants before the fight, another hands the result to
 * the result window, and the last hides the contestants again. The PvP match and the prediction
 * first pass the result to a part of the player's data and show what its Finish returns; the test
 * match shows the bare result.
 */
#include "battle/screens/dungeon_info_ui.h"
#include "battle/screens/mode_road.h"
#include "battle/screens/pvp_info_ui.h"
#include "data/data_manager.h"
#include "data/my_player.h"
#include "modes/pvp_matches.h"
#include "modes/victory_predictions.h"
#include "ui/doors/dialogs.h"

// The fights against one other player, whose model has been loaded: in a match, or to try one's strength.

static void ShowOpponent() {
	const DataManager& data = DataManager::Instance();
	PvPInfoUI::Instance().Show(*data.userData, *data.otherUserData);
}

static void HideOpponent() {
	PvPInfoUI::Instance().Hide();
}

static const bool match = ModeRoad::Add({
    .type = eGameType::PvP,
    .propsReturn = false,
    .prepare = &ShowOpponent,
    .begun = [] { Mine<PvPMatches>().Begin(); },
    .finished = [](eBattleResult result) { DungeonInfoUI::Instance().Show(result, Mine<PvPMatches>().Finish(result)); },
    .left = &HideOpponent,
});

static const bool testMatch = ModeRoad::Add({
    .type = eGameType::TestMatch,
    .returnsTo = eMainManu::Max,
    .prepare = &ShowOpponent,
    .finished = [](eBattleResult result) { DungeonInfoUI::Instance().Show(result); },
    .left = &HideOpponent,
});

// The player only watches here, so both sides come from the slots for other users, which must both
// be filled by then.
static void ShowBothPlayers() {
	const DataManager& data = DataManager::Instance();
	PvPInfoUI::Instance().Show(*data.otherUserData, *data.otherUserData2);
}

static const bool prediction = ModeRoad::Add({
    .type = eGameType::TopPlayerPvP,
    .propsReturn = false,
    .prepare = &ShowBothPlayers,
    .finished =
        [](eBattleResult result) {
	        PvPPredictions& predictions = Mine<PvPPredictions>();
	        DungeonInfoUI::Instance().Show(result, predictions.Finish(result));
        },
    .left = &HideOpponent,
});
