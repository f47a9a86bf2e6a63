/*
 * Plays whole sessions against a local server, to check what an absence brings and what a new day
 * or week renews. Each session starts a fresh game, signs in as a guest and passes the missions.
 * Between two sessions the game is closed, which sends the last save, and the server's clock is
 * moved. What the next session sees must therefore come from that save and the new time.
 */
#include "battle/unit_manager.h"
#include "data/my_player.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "flow/scenes.h"
#include "foundation/game_state.h"
#include "foundation/time.h"
#include "guide/daily_quest_data.h"
#include "guide/mission_data.h"
#include "mining/user_village_data.h"
#include "modes/offline_battle_manager.h"
#include "net/server_address.h"
#include "shop/attendance_manager.h"
#include "shop/special_shop_manager.h"
#include "tools/server_control.h"
#include "tools/taps.h"

#include <gtest/gtest.h>

namespace {

using enum eSpecialShopItemID;

constexpr int64_t hour = 3600;

// A player who closes the whole game and opens it again later. The server's control page moves the time.
class ReturnTest : public testing::Test {
protected:
	void SetUp() override {
		// A fixed morning: ten hours later it is still the same day, and the return after that
		// falls on the next.
		Open([] { ServerControl::Do("clock", R"({"time": "2030-01-02 08:00:00"})"); });
	}
	void TearDown() override { Close(); }

	void ReturnAfter(int64_t seconds) {
		Close();
		Open([seconds] { ServerControl::MoveClock(seconds); });
	}

	// Both lists must begin with the same kind of goal, since the test compares their counts with
	// each other.
	static DailyQuestInfo& Goal(DailyQuestList& list) { return list.goals.front(); }
	static bool CanBuy(eSpecialShopItemID id) { return Mine<SpecialShopManager>().CanClaimed(id); }

private:
	void Open(const std::function<void()>& setTime) {
		game.emplace();
		game->clock.MoveByHand(Clock().UtcSeconds());
		// A fixed seed makes each session draw the same random numbers.
		game->random.Seed(3);
		ServerAddress& address = ServerAddress::Current();
		address.UseLocalServer(Folders::Data() / "server", true);
		while (!address.IsReady()) {
		}
		// The clock is set through the server, so the server must be ready. It has to happen
		// before the scenes start, or the game would begin with the old time.
		setTime();
		Scenes::Start();
		Taps::TapAll("guest,touchToStartContainer");
		WaitFor([] { return GameState::Current().allInited; });
		Mine<MissionData>().PassAllMission();
		// The reward of an absence comes a little later.
		game->Run(10);
	}
	// As a player does: the last save goes out.
	void Close() {
		game->Quit();
		WaitFor([this] { return game->Ended(); });
		// The units go while the game still exists; only then is the game itself destroyed.
		UnitManager::Instance().DestroyAll();
		game.reset();
	}
	template<class Condition>
	void WaitFor(Condition condition) {
		// Gives the condition up to 120 runs of 1 and then fails instead of hanging.
		for (int i = 0; i < 120 && !condition(); i++)
			game->Run(1);
		ASSERT_TRUE(condition());
	}

	std::optional<Game> game;
};

} // namespace

TEST_F(ReturnTest, TenHoursADayAndAWeekBringWhatTheyShould) {
	// Everything that a day and a week offer is used up.
	int64_t& skips = MyPlayer().userSaveData.asset[size_t(eAssetType::AdSkipTicket)];
	// A new player starts with 5. With 1 left, a refill can be told from a return on the same day,
	// which must leave the 1.
	EXPECT_EQ(skips, 5);
	skips = 1;
	EXPECT_TRUE(Mine<AttendanceManager>().SetCliamed());
	MyPlayer().IncreaseAsset(eAssetType::Jewel, 100'000);
	for (const eSpecialShopItemID id : {BeginnerDailyGold, DailyFreeJewel, WeeklyGold})
		EXPECT_EQ(Mine<SpecialShopManager>().Purchase(id), eOutcome::Done);
	// Battles may already have counted something, so later checks compare with this start and not
	// with zero.
	const int32_t kills = Goal(Mine<DailyQuestData>().weeklyQuestList).count;
	Goal(Mine<DailyQuestData>().dailyQuestList).IncreaseCount(7);
	Goal(Mine<DailyQuestData>().weeklyQuestList).IncreaseCount(7);
	const auto refine = [](eMineOreID ore) {
		// Adds batches until one is refused, so the refinery has as much to do as it takes.
		while (Mine<UserVillageData>().RefineOre(ore) == eOutcome::Done) {
		}
	};
	refine(eMineOreID::Ore1);
	refine(eMineOreID::Ore2);
	const int32_t ingots = Mine<UserVillageData>().GetItemCount(eMineOreID::RefinedOre1);
	EXPECT_FALSE(Mine<UserVillageData>().GetRefineItemList().empty());

	ReturnAfter(10 * hour + 600); // the longest that is paid, and what the start takes
	const OfflineBattleManager& rewards = Mine<OfflineBattleManager>();
	// The absence was 36,600 seconds, or 610 minutes, but no more than 600 are paid.
	EXPECT_EQ(rewards.GetOfflineRewardInfo().lastOfflineMinutes, 600);
	EXPECT_EQ(rewards.GetOfflineRewardInfo().assets[0], 1000);
	EXPECT_TRUE(Mine<UserVillageData>().IsAllEmptyRefiningSlots());
	EXPECT_TRUE(Mine<UserVillageData>().GetRefineItemList().empty());
	EXPECT_GT(Mine<UserVillageData>().GetItemCount(eMineOreID::RefinedOre1), ingots);
	EXPECT_GE(Goal(Mine<DailyQuestData>().dailyQuestList).count, kills + 7);
	EXPECT_FALSE(Mine<AttendanceManager>().IsGiftDue());
	EXPECT_FALSE(CanBuy(BeginnerDailyGold));
	EXPECT_TRUE(CanBuy(DailyFreeJewel)) << "every two hours";
	EXPECT_EQ(MyPlayer().GetAssetAmount(eAssetType::AdSkipTicket), 1);

	ReturnAfter(24 * hour);
	// The count began again with the new day. It need not be 0, because fights since the start may
	// have added to it.
	EXPECT_LT(Goal(Mine<DailyQuestData>().dailyQuestList).count, 7);
	EXPECT_GE(Goal(Mine<DailyQuestData>().weeklyQuestList).count, kills + 7);
	EXPECT_TRUE(Mine<AttendanceManager>().IsGiftDue());
	// One gift was claimed on the first day, so the second is due now.
	EXPECT_EQ(Mine<AttendanceManager>().GetAttendanceInfo().day, 2);
	EXPECT_TRUE(CanBuy(BeginnerDailyGold));
	EXPECT_FALSE(CanBuy(WeeklyGold));
	EXPECT_EQ(MyPlayer().GetAssetAmount(eAssetType::AdSkipTicket), 5);

	// Seven more days surely cross the end of the week, whatever day it began on.
	ReturnAfter(7 * 24 * hour);
	EXPECT_LT(Goal(Mine<DailyQuestData>().weeklyQuestList).count, 7);
	EXPECT_TRUE(CanBuy(WeeklyGold));
}
