/*
 * Drives the mine page with simulated touches, clicks and frames, and reads the outcome from the
 * player's first mine floor, the miner data and the message boxes. The fixture builds the sample
 * screens and takes hold of the player and the floor before its constructor opens the page, so a
 * test begins with the page shown. Touch places are given in the floor's own coordinates and
 * turned into screen places. Outcomes that take time are checked after game.Run or game.Step has
 * moved the clock on.
 */
#include "data/guide_state.h"
#include "data/my_player.h"
#include "engine/camera.h"
#include "engine/input.h"
#include "engine/layouts.h"
#include "mining/mines.h"
#include "mining/screens/mine_menu.h"
#include "mining/screens/select_miner.h"
#include "mining/user_miner_data.h"
#include "tools/sample_game.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/mining.h"

#include <gtest/gtest.h>

namespace {

struct MinePageTest : testing::Test {
	// The members are initialised before this body runs, so the screens already exist when the
	// menu is opened.
	MinePageTest() {
		game.Run(0.2f);
		Pages().ShowMenu(eDefaultUIMenu::Mine);
		game.Run(0.2f);
	}

	static DefaultUIMenu& Pages() { return *DefaultUIManager::Instance().defaultUIMenu; }
	// A cast to a reference throws std::bad_cast if the page is of another type, so a wrong page
	// ends the test here.
	MineMenu& Page() { return dynamic_cast<MineMenu&>(*Pages().GetPage(eDefaultUIMenu::Mine)); }
	int Taken() {
		return int(std::ranges::count_if(floor.GetPieces(), [](const MinePiece& piece) { return piece.IsTaken(); }));
	}
	// Where a place of the first floor is on the screen.
	Vector2 OnScreen(Vector2 place) {
		// Going through the node's world place and the UI camera keeps the test independent of
		// where the layout puts the floor.
		const Node& ground = *Page().GetNode()->FindBelow("ground");
		return Flat(Camera::Of(int(eLayerType::UI)).ToScreen(ground.ToWorld(place)));
	}
	template<class W>
	W& Shown() {
		return *MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<W>();
	}

	UserData& BuildScreen() {
		SampleGame::Build();
		return MyPlayer();
	}

	Game game;
	// The order of these members matters: game comes first, this initialiser then builds the
	// screens in it, and floor is read from the finished player.
	UserData& player = BuildScreen();
	MineFloor& floor = *player.Get<Mines>().floors[0];
};

} // namespace

TEST_F(MinePageTest, AFingerCollectsWhatItPasses) {
	for (int i = 0; i < 100; i++)
		floor.DoDropAsset();
	// The check after the swipe counts an age below 1 as still leaping, so the wait goes a little
	// beyond that.
	game.Run(1.1f); // until they lie there
	ASSERT_FALSE(floor.GetPieces().empty());
	EXPECT_TRUE(Page().TakesSwipes());
	const int before = Taken();
	// Height 120 is above the pieces, and the swipe below runs at height 2, so the count must not
	// change here.
	game.input.Press(OnScreen({420, 120}));
	game.Step(0.02f);
	EXPECT_EQ(Taken(), before) << "above them";
	game.input.Release(OnScreen({420, 120}));
	game.Step(0.02f);
	// All lie between the rock and the wagon; so quick a finger is seen at two places only.
	game.input.Press(OnScreen({-20, 2}));
	game.Step(0.02f);
	// One step carries the finger from -20 to 400. Pieces between must be taken because the way
	// crosses them, not because the finger was seen on them.
	game.input.Move(OnScreen({400, 2}));
	game.Step(0.02f);
	for (const MinePiece& piece : floor.GetPieces())
		EXPECT_TRUE(piece.IsTaken() || piece.age < 1) << "only one that still leaps can be missed";
	game.input.Release(OnScreen({400, 2}));
	game.Step(0.02f);

	// Paid also when the player looks at something else.
	const int64_t silver = player.GetAssetAmount(eAssetType::Silver), gold = player.GetAssetAmount(eAssetType::Gold);
	Pages().ShowMenu(eDefaultUIMenu::Village);
	game.Run(1.6f);
	// A piece may pay in silver or gold, so the sum is compared. At least 35 must have come in
	// after the page was left.
	EXPECT_GT(player.GetAssetAmount(eAssetType::Silver) + player.GetAssetAmount(eAssetType::Gold), silver + gold + 34);
}

TEST_F(MinePageTest, AChosenMinerTakesThePlaceAndEndsTheMission) {
	std::vector<eMissionID> done;
	GuideState::Current().currentMission = GuideState::Current().currentMissionInAll = eMissionID::PlacingMiner;
	GuideState::Current().taskDone.Connect(&player, [&](eMissionID mission) { done.push_back(mission); });
	const UserMinerData& miners = player.Get<UserMinerData>();
	// Both miners are noted before the change. The first one on the allocatable list is expected
	// to be the one behind the first selectButton found.
	const UserMinerInfo* const before = miners.GetAllocatedMiner(eMineType::Mine1);
	const UserMinerInfo* const best = miners.GetAllocatableMiners(eMineType::Mine1).front();
	Page().GetNode()->FindBelow("settingIcon")->Get<Button>()->Click();
	ASSERT_TRUE(MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::SettingMine));
	MessageBoxManager::Instance().GetCurrentMessageBoxObject()->FindBelow("change")->Get<Button>()->Click();
	ASSERT_TRUE(MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::SelectMiner));
	Shown<SelectMiner>().GetNode()->FindBelow("selectButton")->Get<Button>()->Click();
	game.Run(0.3f);
	EXPECT_EQ(miners.GetAllocatedMiner(eMineType::Mine1), best);
	EXPECT_FALSE(before->IsAllocated());
	EXPECT_FALSE(MessageBoxManager::Instance().IsActiveMessageBox());
	// Comparing the whole list also shows that the mission was reported once, not repeatedly.
	EXPECT_EQ(done, std::vector{eMissionID::PlacingMiner});
}

TEST_F(MinePageTest, BeginnersGetThereStepByStep) {
	GuideState& guide = GuideState::Current();
	guide.completedAllMission = false;
	guide.currentMissionInAll = eMissionID::ProductSoulItem1;
	// Tells whether the click left a message box active, then closes all boxes so that one answer
	// cannot leak into the next call.
	const auto opens = [this](const char* button) {
		Page().GetNode()->FindBelow(button)->Get<Button>()->Click();
		const bool open = MessageBoxManager::Instance().IsActiveMessageBox();
		MessageBoxManager::Instance().CloseAll();
		return open;
	};
	EXPECT_FALSE(opens("settingIcon"));
	EXPECT_FALSE(opens("offlineRewardButton"));
	guide.currentMissionInAll = eMissionID::PlacingMiner;
	EXPECT_TRUE(opens("settingIcon"));
	EXPECT_FALSE(opens("offlineRewardButton"));
	// The current mission stays at PlacingMiner, so it is this flag alone that opens the offline
	// reward.
	guide.completedAllMission = true;
	EXPECT_TRUE(opens("offlineRewardButton"));
}
