/*
 * Checks the refinery page by what its cells show while batches are worked off, taken back or
 * added. Time passes in two ways: Wait moves the server's clock and lets the village data catch
 * up, while game.Run lets frames, fingers and windows proceed. Shown turns a row of cells into a
 * short string, so that one comparison covers the whole row.
 */
#include "data/my_player.h"
#include "data/outcome.h"
#include "data/server_prefab_data.h"
#include "data/user_data.h"
#include "engine/camera.h"
#include "engine/input.h"
#include "foundation/time.h"
#include "mining/screens/refinery_message.h"
#include "mining/screens/village_refinery.h"
#include "mining/user_village_data.h"
#include "tests/running_game.h"
#include "tools/sample_game.h"
#include "ui/default_ui_manager.h"

#include <gtest/gtest.h>

namespace {

// The sample player's refinery: three machines work, eight batches wait.
class RefineryPageTest : public testing::Test {
protected:
	RefineryPageTest() {
		SampleGame::Build();
		SetGameRunning();
		Open(eDefaultUIMenu::Refinery);
	}

	void Open(eDefaultUIMenu page) {
		DefaultUIManager::Instance().SetShowDefaultUIMenu(page);
		game.Run(0.1f);
	}
	// As the rules do each second.
	static void Wait(int64_t seconds) {
		// No frame runs here, so the cells have to follow the change of the data by themselves.
		ServerClock::Current().Set(ServerClock::Current().Now() + std::chrono::seconds(seconds));
		Mine<UserVillageData>().UpdateRefineInfo();
	}
	template<class Cell>
	std::vector<Cell*> Cells() {
		return game.Root()->FindBelow("VillageRefinery")->GetAllInChildren<Cell>();
	}
	// The ores that the cells show, "-" for an empty place and "+" for a lock.
	template<class Cell>
	std::string Shown() {
		std::string text;
		for (const Cell* cell : Cells<Cell>()) {
			const Node& node = *cell->GetNode();
			const bool filled = node.FindBelow("itemContainer")->ActiveSelf();
			// The ore is the last character of the sprite's name. A filled cell shows it even
			// before the lock is looked at.
			text += filled ? node.FindBelow("itemIcon")->Get<Sprite>()->Name().back()
			        : node.FindBelow("lockContainer")->ActiveSelf() ? '+'
			                                                        : '-';
		}
		return text;
	}

	Game game;
};

} // namespace

TEST_F(RefineryPageTest, FollowsTheBatches) {
	EXPECT_EQ(Shown<RefineryItem>(), "125+");
	// Twelve places: two locks, two empty ones and eight batches. The 4 at the end is next, and
	// after 31 seconds it stands in the first machine, which has finished its 1.
	EXPECT_EQ(Shown<RefineryPendingItem>(), "++--21325134") << "the oldest at the bottom";
	Wait(31);
	EXPECT_EQ(Shown<RefineryItem>(), "425+");
	EXPECT_EQ(Shown<RefineryPendingItem>(), "++---2132513");
	// The last cell holds the oldest batch, here a 3. It leaves the queue only after the
	// confirmation.
	Cells<RefineryPendingItem>().back()->OnClick_Item();
	EXPECT_EQ(Shown<RefineryPendingItem>(), "++---2132513") << "the first time it asks";
	MessageBoxManager::Instance().OnClick_Confirm();
	EXPECT_EQ(Shown<RefineryPendingItem>(), "++----213251");
	Cells<RefineryPendingItem>().back()->OnClick_Item();
	EXPECT_EQ(Shown<RefineryPendingItem>(), "++-----21325") << "and then no more";
	Wait(1000);
	EXPECT_EQ(Shown<RefineryItem>(), "---+");
}

TEST_F(RefineryPageTest, TheFingerThatEmptiesAPlaceStopsThere) {
	Wait(31); // makes room in the queue
	UserVillageData& village = Mine<UserVillageData>();
	// Leaves exactly 100 of the first ore, so that the hold below uses it up.
	village.ConsumeItem(eMineOreID::Ore1, village.GetItemCount(eMineOreID::Ore1) - 100);
	const int32_t others = village.GetItemCount(eMineOreID::Ore2);
	const Node& first = *Cells<MineBagSlot>().front()->GetNode();
	game.Run(0.1f);
	// Input works in screen coordinates, so the slot's position goes through the camera of its own
	// layer.
	game.input.Press(Flat(Camera::Of(Layers::Of(first)).ToScreen(first.WorldPosition())));
	game.Run(2);
	EXPECT_EQ(village.GetItemCount(eMineOreID::Ore1), 0);
	// By now the second ore has moved into this slot. Neither the rest of the hold nor this
	// release may take from it; a new tap does, and costs 50.
	game.input.Release(game.input.Point());
	game.Run(0.1f);
	EXPECT_EQ(village.GetItemCount(eMineOreID::Ore2), others);
	game.input.Tap(first);
	game.Run(0.1f);
	EXPECT_EQ(village.GetItemCount(eMineOreID::Ore2), others - 50);
}

TEST_F(RefineryPageTest, ABannerTellsThatAllIsDone) {
	const auto isShown = [] { return MessageManager::Instance().IsShow(eBanner::Refinery); };
	Open(eDefaultUIMenu::Village);
	Wait(1000);
	EXPECT_FALSE(isShown()) << "it has to be switched on";
	ServerPrefabData::SetInt("RefineryAlarm", 1);
	ASSERT_TRUE(Mine<UserVillageData>().RefineOre(eMineOreID::Ore1));
	// Ten seconds are too short for the batch, so the banner must not come early.
	Wait(10);
	EXPECT_FALSE(isShown());
	Wait(1000);
	EXPECT_TRUE(isShown());
	RefineryMessage::Instance().OnClick_Item();
	EXPECT_FALSE(isShown());
	EXPECT_EQ(DefaultUIManager::Instance().defaultUIMenu->GetCurrentMenu(), eDefaultUIMenu::Refinery);

	// The tap on the banner has opened the refinery page, and there the same finished batch must
	// not raise the banner again.
	ASSERT_TRUE(Mine<UserVillageData>().RefineOre(eMineOreID::Ore1));
	Wait(1000);
	EXPECT_FALSE(isShown()) << "the player sees it on the page";
}
