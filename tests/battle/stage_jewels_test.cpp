/*
 * Checks when stage regions open, which jewel a roll brings, and how the jewels of a day are
 * counted and stored. Init reads the counts from the text in ServerPrefabData, DoIncreaseAmount
 * changes them in memory, and SaveData writes them back. The player's Update notices a new day by
 * the server clock, empties the counts and stores them. Tests imitate a restart by changing the
 * stored text and calling Init again.
 */
#include "battle/stage_jewels.h"

#include "data/server_prefab_data.h"
#include "data/stages.h"
#include "foundation/game_state.h"
#include "foundation/time.h"
#include "tests/battle/test_battle.h"

using enum eItemID;

TEST(StageRegionsTest, RegionsOpenOneAfterTheOther) {
	Game game;
	UserData player;
	const auto reached = [&player](eStageMode region, int32_t stage) {
		player.userSaveData.rs[size_t(region)] = stage;
	};
	EXPECT_TRUE(Util::CanEnterStageMode(player, eStageMode::Forest));
	// One stage short keeps the next region closed: the desert needs stage 100 of the forest, and
	// Hellfire needs stage 200 of the ice kingdom.
	reached(eStageMode::Forest, 99);
	EXPECT_FALSE(Util::CanEnterStageMode(player, eStageMode::Desert));
	reached(eStageMode::Forest, 100);
	EXPECT_TRUE(Util::CanEnterStageMode(player, eStageMode::Desert));
	reached(eStageMode::IceKingdom, 199);
	EXPECT_FALSE(Util::CanEnterStageMode(player, eStageMode::Hellfire));
	reached(eStageMode::IceKingdom, 200);
	EXPECT_TRUE(Util::CanEnterStageMode(player, eStageMode::Hellfire));
	// Values outside the known regions are refused, not used as an index.
	EXPECT_FALSE(Util::CanEnterStageMode(player, eStageMode(6)));
	EXPECT_FALSE(Util::CanEnterStageMode(player, eStageMode(-1)));
}

TEST(StageJewelsTest, ARollBringsTheStoneOfItsShare) {
	const struct {
		eStageMode region;
		// A stone's share runs from the roll after the previous stone's last one up to its own. In
		// the forest, emerald ends at 499 and solar at 506, so solar has the seven rolls from 500
		// to 506.
		int32_t last[StageJewelData::kinds]; // roll of each stone, in the order of the regions
	} rows[] = {
	    {eStageMode::Forest, {499, 506, 511, 514, 516, 517}},  {eStageMode::Desert, {9, 409, 414, 417, 419, 420}},
	    {eStageMode::IceKingdom, {9, 16, 316, 319, 321, 322}}, {eStageMode::Hellfire, {11, 21, 29, 279, 283, 285}},
	    {eStageMode::Dark, {13, 25, 35, 42, 242, 245}},        {eStageMode::Heaven, {17, 32, 44, 52, 58, 208}}};
	constexpr eItemID jewels[] = {EmeraldJewel, SolarJewel, FrostJewel, CrimsonJewel, AbyssJewel, LightJewel};
	for (const auto& row : rows) {
		for (size_t i = 0; i < std::size(jewels); i++) {
			EXPECT_EQ(Util::GetDroppedJewel(row.region, row.last[i]), jewels[i]) << EnumName(row.region) << i;
			// One roll further must no longer bring this stone, which pins the exact end of its
			// share.
			EXPECT_NE(Util::GetDroppedJewel(row.region, row.last[i] + 1), jewels[i]) << EnumName(row.region) << i;
		}
		EXPECT_EQ(Util::GetDroppedJewel(row.region, 9999), None);
	}
	// Roll 0 would bring a stone in a real region, so the unknown region alone is the reason for
	// None.
	EXPECT_EQ(Util::GetDroppedJewel(eStageMode(6), 0), None);
}

namespace {

struct StageJewelDayTest : testing::Test {
	// Two minutes before midnight, so that a test can step into the next day.
	StageJewelDayTest() { ServerClock::Current().Set(*Util::TryDateTimeParse("2025-03-01 23:58:00")); }

	// Of the game and of the player.
	void Run() {
		game.Run(1);
		player.Update();
	}

	Game game;
	// Members are initialized from top to bottom and each of these needs the one above it, so
	// their order must stay. DataManager owns the player; the rest are references into it.
	UserData& player = *(DataManager::Instance().userData = std::make_unique<UserData>());
	StageJewelManager& jewels = player.Get<StageJewelManager>();
	StageJewelData& today = jewels.GetStageJewelData();
};

} // namespace

TEST_F(StageJewelDayTest, CountsEndAtTheLimitOfTheirKind) {
	jewels.Init();
	// Emerald stops at 100: with 99 there is room for one more, with 100 there is none.
	jewels.DoIncreaseAmount(EmeraldJewel, 99);
	EXPECT_TRUE(today.CanGetItem(EmeraldJewel));
	jewels.DoIncreaseAmount(EmeraldJewel, 1);
	EXPECT_FALSE(today.CanGetItem(EmeraldJewel));
	EXPECT_TRUE(today.CanGetItem(SolarJewel));
	// Crimson has a lower limit, so 100 are cut to 80. Taking away 100 afterwards ends at 0, not
	// below.
	jewels.DoIncreaseAmount(CrimsonJewel, 100);
	EXPECT_EQ(today.GetAmount(eStageMode::Hellfire), 80);
	jewels.DoIncreaseAmount(CrimsonJewel, -100);
	EXPECT_EQ(today.GetAmount(CrimsonJewel), 0);
}

TEST_F(StageJewelDayTest, ANewDayBeginsAtMidnight) {
	jewels.Init();
	jewels.DoIncreaseAmount(EmeraldJewel, 7);
	Run();
	EXPECT_EQ(today.GetAmount(EmeraldJewel), 7);
	EXPECT_EQ(today.GetRemainTime(), "2분");

	// Midnight itself already belongs to the new day.
	ServerClock::Current().Set(*Util::TryDateTimeParse("2025-03-02 00:00:00"));
	GameState::Current().gameType = eGameType::Dungeon;
	Run();
	EXPECT_EQ(today.GetAmount(EmeraldJewel), 7) << "the day changes in the stages alone";
	GameState::Current().gameType = eGameType::Stage;
	Run();
	EXPECT_EQ(today.GetAmount(EmeraldJewel), 0);
	// The change of day stores the emptied counts by itself, without a call of SaveData.
	EXPECT_EQ(ServerPrefabData::GetString("StageJewelData"), today.ToJson());
	EXPECT_EQ(today.time, "2025-03-02 00:00:00");
}

TEST_F(StageJewelDayTest, TheCountsOfTheDaySurviveARestart) {
	const auto count = [this](const std::string& json, const std::string& marker) {
		// This empties the manager's own data, so the count returned can only come from what Init
		// loads.
		today = {};
		ServerPrefabData::SetString("StageJewelData", json, false);
		// With 0 here Init ignores the stored counts; with 2 it takes them.
		ServerPrefabData::SetInt("SJR", marker == "old" ? 0 : 2);
		jewels.Init();
		return today.GetAmount(SolarJewel);
	};
	jewels.Init();
	EXPECT_EQ(ServerPrefabData::GetString("StageJewelData"),
	          R"({"0":"2025-03-01 00:00:00","1":[{"o":"0"},{"o":"0"},{"o":"0"},{"o":"0"},{"o":"0"},{"o":"0"}]})");
	jewels.DoIncreaseAmount(SolarJewel, 5);
	// Taken before the next Init, which goes back to the stored text and so loses the five stones.
	const std::string stored = today.ToJson();
	jewels.Init();
	EXPECT_EQ(today.GetAmount(SolarJewel), 0) << "nothing was saved";
	EXPECT_EQ(count(stored, "new"), 5);
	EXPECT_EQ(count(stored, "old"), 0);
	// The text is well formed but belongs to the day before, so nothing of it counts.
	EXPECT_EQ(count(R"({"0":"2025-02-28 00:00:00","1":[{"o":"1"},{"o":"5"},{"o":"1"},{"o":"1"},{"o":"1"},{"o":"1"}]})",
	                "new"),
	          0);
	// Two counts instead of six make the text unusable, even though the solar count is there.
	EXPECT_EQ(count(R"({"0":"2025-03-01 00:00:00","1":[{"o":"1"},{"o":"5"}]})", "new"), 0);
	// The number does not fit into 32 bits; it has to end at the limit of 100 and not wrap around.
	EXPECT_EQ(count(R"({"0":"2025-03-01 00:00:00","1":[{"o":"1"},{"o":"99999999999"},{"o":"1"},{"o":"1"},{"o":"1"},)"
	                R"({"o":"1"}]})",
	                "new"),
	          100);
}

TEST_F(StageJewelDayTest, ADamagedTextStaysUntilTheNextStone) {
	const std::string damaged = R"({"0":"2025-03-01 00:)";
	jewels.Init();
	// Replaces the good text that the first Init has stored.
	ServerPrefabData::SetString("StageJewelData", damaged, false);
	today = {};
	jewels.Init();
	EXPECT_EQ(today.GetAmount(EmeraldJewel), 0);
	ServerClock::Current().Set(*Util::TryDateTimeParse("2025-03-02 00:00:10"));
	Run();
	// Neither loading nor the new day has overwritten the damaged text. Only a new stone followed
	// by a save does.
	EXPECT_EQ(ServerPrefabData::GetString("StageJewelData"), damaged);
	jewels.DoIncreaseAmount(EmeraldJewel, 1);
	jewels.SaveData(SaveNeed::Usual);
	EXPECT_EQ(ServerPrefabData::GetString("StageJewelData"), today.ToJson());
}
