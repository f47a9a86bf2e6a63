/*
 * Plays the modes beside the normal stages from the outside: explorations, training, defeats, the
 * flying chest, rewards for absence and tickets. The fixture starts a whole game with a new
 * player; the tests change his data, start battles or open windows, and let time pass with
 * game.Run so that scenes, windows and timers can move on. Touches and keys go in through
 * game.input, and results are read from GameState, the managers and the nodes on the screen. What
 * Instance, Current and Mine return is shared state, so a test sets what it needs before it acts.
 */
#include "battle/battle_state.h"
#include "battle/screens/dungeon_info_ui.h"
#include "battle/unit_manager.h"
#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/server_prefab_data.h"
#include "engine/camera.h"
#include "engine/controls.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/log.h"
#include "flow/scenes.h"
#include "foundation/game_state.h"
#include "foundation/templates.h"
#include "items/user_artifact_map_data.h"
#include "modes/artifact_explorations.h"
#include "modes/offline_battle_manager.h"
#include "modes/screens/offline_reward_icon.h"
#include "modes/screens/stage_info_ui.h"
#include "modes/screens/stage_treasure_box.h"
#include "modes/stage_treasure.h"
#include "modes/ticket_manager.h"
#include "modes/training_ground.h"
#include "shop/ad_vip.h"
#include "ui/asset_ui.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/modes.h"
#include "ui/getting_asset.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"

#include <gtest/gtest.h>

namespace {

// A new player in the running game.
struct AdventureTest : testing::Test {
	AdventureTest() {
		game.random.Seed(3);
		Scenes::StartWithNewPlayer();
		// Starting needs game time. After 60 seconds the wait is given up, and the test goes on
		// regardless.
		for (float waited = 0; !state().allInited && waited < 60; waited++)
			game.Run(1);
		Log::SetPrinting(false); // without a server nobody hears of him
	}
	~AdventureTest() override { Log::SetPrinting(true); }

	static const GameState& state() { return GameState::Current(); }

	Game game;
};

} // namespace

TEST_F(AdventureTest, AnExplorationLeadsBackToTheMap) {
	MyPlayer().userSaveData.rs[0] = 20;
	UserArtifactMapInfo* const spot = Mine<UserArtifactMapData>().GetArtifactMapInfo(1, 1);
	// The win comes first and is counted. The loss after it leaves clearedCount at 1, yet both
	// lead back to the stages and open the map again.
	for (const eBattleResult result : {eBattleResult::Win, eBattleResult::Lose}) {
		Mine<ArtifactExplorations>().Fight(spot);
		game.Run(4);
		ASSERT_EQ(state().gameType, eGameType::ArtifactExploration);
		EXPECT_EQ(UnitManager::Instance().enemyList.size(), 9u);
		BattleState::Current().FinishBattle(result);
		game.Run(15);
		EXPECT_TRUE(state().InStages());
		EXPECT_EQ(spot->clearedCount, 1);
		EXPECT_TRUE(MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::ArtifactMap));
	}
}

TEST_F(AdventureTest, ASweepIsReadBeforeTheNextOne) {
	MyPlayer().userSaveData.rs[0] = 20;
	UserArtifactMapInfo* const spot = Mine<UserArtifactMapData>().GetArtifactMapInfo(1, 1);
	spot->maxLevel = 8;
	const TicketManager& tickets = Mine<TicketManager>();
	Mine<TicketManager>().IncreaseTicket(eTicketType::Expolration, 5);
	const int32_t keys = tickets.GetTicketCount(eTicketType::Expolration);
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::ArtifactMap);
	Open::ArtifactExplore(nullptr, spot);
	game.Run(1);
	const Node& window = *MessageBoxManager::Instance().GetCurrentMessageBoxObject();
	game.input.Tap(*window.FindBelow("minusButton"));
	game.Run(0.1f);
	const std::string promise = window.FindBelow("itemDropAmountLabel")->Get<Label>()->Text();

	// Each draw now gives the highest of its possible results, so the sweep yields the top of the
	// range that the label promised.
	game.random.Script([](uint64_t results) { return results - 1; }); // as many as can come
	const Node& sweep = *window.FindBelow("buttonLabel");
	game.input.Tap(sweep);
	// Two taps in a row spend one key: the next sweep has to wait until the rewards have been
	// closed.
	game.input.Tap(sweep);
	game.Run(1);
	EXPECT_EQ(tickets.GetTicketCount(eTicketType::Expolration), keys - 1);
	int64_t copies = 0;
	for (const AssetInfoClass& reward : Mine<ArtifactExplorations>().GetRewards())
		copies += reward.assetType == eAssetType::Artifact ? reward.amount : 0;
	EXPECT_EQ(promise, "x6~" + std::to_string(copies));

	ASSERT_TRUE(DungeonInfoUI::Instance().IsShow());
	// Closing the rewards frees the button, and the next tap spends the second key.
	game.input.Tap(*DungeonInfoUI::Instance().GetNode()->FindBelow("buttonContainers"));
	game.Run(1);
	EXPECT_FALSE(DungeonInfoUI::Instance().IsShow());
	game.input.Tap(sweep);
	game.Run(0.1f);
	EXPECT_EQ(tickets.GetTicketCount(eTicketType::Expolration), keys - 2);
}

TEST_F(AdventureTest, TheTrainingTellsHowStrongItsDummiesAre) {
	MyPlayer().userSaveData.rs[0] = 60;
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::Training);
	game.Run(0.5f);
	TextField& field = *MessageBoxManager::Instance().GetCurrentMessageBoxObject()->GetInChildren<TextField>();
	// The typed number stays as it is until Return. Then 9999999 is cut to 1000000, while 0 and an
	// empty field both become 60.
	for (const auto& [typed, shown] : {std::pair("9999999", "1000000"), {"0", "60"}, {"", "60"}, {"7", "7"}}) {
		field.Focus();
		field.SetText("");
		game.input.Type(typed);
		game.Run(0.1f);
		EXPECT_EQ(field.Text(), typed) << "he is still typing";
		game.input.PressKey("Return");
		game.Run(0.1f);
		EXPECT_EQ(field.Text(), shown);
	}
}

TEST_F(AdventureTest, TrainingLeavesTheStagesAsTheyWere) {
	MyPlayer().userSaveData.ms[0] = MyPlayer().userSaveData.rs[0] = 60;
	GameFlow::Current().control->RestartStage(false);
	game.Run(2);
	// Read before the fight, because training puts its own 500 into state().stage.
	const int32_t stage = state().stage;
	TrainingPositionInfo places;
	// Two of the nine places are taken, hence two enemies below.
	places.position = {true, false, false, false, false, false, false, false, true};
	Mine<TrainingGround>().Fight(500, places);
	game.Run(4);
	ASSERT_EQ(state().gameType, eGameType::Training);
	EXPECT_EQ(state().stage, 500);
	EXPECT_EQ(UnitManager::Instance().enemyList.size(), 2u);
	GameFlow::Current().modes->AskToLeave();
	MessageBoxManager::Instance().CloseMessageBox(eMessageBoxResult::Confirm);
	game.Run(4);
	EXPECT_TRUE(state().InStages());
	// The player may come back up to ten stages earlier, but not further on than he was.
	EXPECT_LE(state().stage, stage);
	EXPECT_GE(state().stage, stage - 10);
	EXPECT_FALSE(state().IsPause());
}

TEST_F(AdventureTest, ADefeatShowsHowToGrow) {
	StageInfoUI& panel = StageInfoUI::Instance();
	const auto lose = [&] {
		// The flag is cleared first, so that a battle can be lost again within one test.
		BattleState::Current().finishedBattle = false;
		BattleState::Current().FinishBattle(eBattleResult::Lose);
		game.Run(1);
	};
	lose();
	EXPECT_TRUE(panel.IsShow());
	game.Run(15);
	EXPECT_FALSE(panel.IsShow()) << "by itself";
	lose();
	// A touch away from the panel does not keep it open, but the later one at (200, 1200) does: 60
	// seconds on it is still there, until the back key closes it.
	game.input.Press({360, 200});
	game.input.Release({360, 200});
	game.Run(16);
	EXPECT_FALSE(panel.IsShow()) << "whoever is busy elsewhere does not read it";
	lose();
	game.input.Press({200, 1200});
	game.input.Release({200, 1200});
	game.Run(60);
	EXPECT_TRUE(panel.IsShow()) << "the player reads";
	game.input.PressBack();
	game.Run(0.1f);
	EXPECT_FALSE(panel.IsShow());
}

TEST_F(AdventureTest, ADefeatFitsAboveEveryPage) {
	DefaultUIManager& screen = DefaultUIManager::Instance();
	StageInfoUI& panel = StageInfoUI::Instance();
	panel.Show();
	for (const auto& [width, height, notch] : {std::tuple(720, 1280, 0), {1080, 2520, 100}, {1536, 2048, 0}}) {
		game.screen.Resize(width, height);
		game.screen.safeArea = {0, float(notch), float(width), float(height - notch)};
		for (const eDefaultUIMenu page :
		     {eDefaultUIMenu::Village, eDefaultUIMenu::Mine, eDefaultUIMenu::Refinery, eDefaultUIMenu::Smithy}) {
			SCOPED_TRACE(std::to_string(width) + ", " + std::string(EnumName(page)));
			screen.defaultUIMenu->ShowMenu(page);
			game.Run(1);
			ASSERT_TRUE(panel.IsShow());
			const float currencies = AssetUI::Instance().bar->Get<Widget>()->Corners()[0].y;
			// Corners are measured in halves of the active height, so a length is divided by that
			// half: 320 at a height of 1280 becomes 0.5.
			const float heroes = screen.GetBattleBottom() / (game.screen.ActiveHeight() / 2);
			for (const char* const part : {"title", "stageInfoUIItems", "info", "buttonLabel"}) {
				// Corner 1 is an upper one and corner 0 a lower one: each part has to lie between
				// the currencies above and the heroes below.
				const auto corners = panel.GetNode()->FindBelow(part)->Get<Widget>()->Corners();
				EXPECT_LE(corners[1].y, currencies) << part;
				EXPECT_GE(corners[0].y, heroes) << part;
			}
		}
	}
	MainMenu::Instance().ShowMenu(eMainManu::ChatUI, false, false);
	game.Run(0.1f);
	EXPECT_FALSE(panel.GetNode()->FindBelow("dusk")->Active()) << "the chat leaves it no room";
	EXPECT_TRUE(panel.IsShow());
}

TEST_F(AdventureTest, AFingerCatchesTheChest) {
	StageTreasure& treasure = Mine<StageTreasure>();
	StageTreasureBox& box = StageTreasureBox::Instance();
	// Worked out anew for each touch, since the chest keeps moving.
	const auto placeOf = [&](Vector2 beside) {
		const Node& chest = *box.GetNode()->FindBelow("chest");
		return Camera::Of(int(eLayerType::UI)).ToScreen(chest.ToWorld({beside.x, beside.y}));
	};
	const auto tap = [&](Vector2 beside) {
		// A tap beside the chest waits until nothing else is under it. At the chest itself the
		// wait is left out, for there the chest is what would be found.
		while (beside != Vector2() && game.input.Find(placeOf(beside))) // a button there would take the finger
			game.Run(0.1f);
		game.input.Press(placeOf(beside));
		game.input.Release(placeOf(beside));
		game.Run(0.05f);
	};
	treasure.Send();
	game.Run(2);
	ASSERT_TRUE(box.IsShow());
	tap({-200, 0});
	// The tap before has missed, so this hit comes too early and is ignored; after 2.1 more
	// seconds the same tap catches the chest.
	tap({0, 0});
	EXPECT_TRUE(treasure.IsFlying()) << "who misses waits";
	game.Run(2.1f);
	tap({0, 0});
	EXPECT_FALSE(treasure.IsFlying());
	game.Run(1);
	EXPECT_FALSE(box.IsShow());
	EXPECT_TRUE(GettingAsset::Instance().IsShow());
}

TEST_F(AdventureTest, TheChestOfTheAbsencesIsSilentOnceItIsEmpty) {
	OfflineBattleManager& absences = Mine<OfflineBattleManager>();
	OfflineRewardInfo waiting;
	waiting.assets = {5, 100, 0, 0};
	ServerPrefabData::SetString("OfflineRewardInfo", Util::Serialize(waiting), false);
	absences.Init();
	absences.rewardAdded(10);
	game.Run(1.1f);
	const Node& sign = *OfflineRewardIcon::Instance().GetNode()->FindBelow("tooltipContainer");
	EXPECT_TRUE(sign.Active());
	game.input.Tap(sign);
	game.Run(0.1f);
	EXPECT_TRUE(MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::AutoBattleResult));
	// A second reward is announced just before the chest is emptied; the sign must not be left
	// standing for it.
	absences.rewardAdded(10);
	EXPECT_TRUE(absences.ClaimAssets().outcome);
	game.Run(1.1f);
	EXPECT_FALSE(sign.Active());
}

TEST_F(AdventureTest, LoyalWatchersOfAdvertsHoldMoreTickets) {
	const TicketManager& tickets = Mine<TicketManager>();
	EXPECT_EQ(tickets.GetPlusMaxTicket(eTicketType::PersonalBoss), 0);
	// One count of watched adverts raises the limit by a different amount for each of these ticket
	// types, and for raids not at all.
	Mine<ADVIP>().SetVIPData({.viewedCount = 11000});
	EXPECT_EQ(tickets.GetPlusMaxTicket(eTicketType::PersonalBoss), 2);
	EXPECT_EQ(tickets.GetPlusMaxTicket(eTicketType::Expolration), 1);
	EXPECT_EQ(tickets.GetPlusMaxTicket(eTicketType::Raid), 0);
}
