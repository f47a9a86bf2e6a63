/*
 * Checks the dungeons' levels, drops, saving and the return of the raid's tickets. The tests work
 * on the DungeonInfo objects held by the player's DungeonData, changing their fields directly or
 * through its methods. Loaded has to run before saving or tickets are looked at, as it completes a
 * new player's data.
 */
#include "modes/dungeon_data.h"

#include "tests/data/test_player.h"

using enum eDungeonType;

namespace {

struct DungeonTest : PlayerTest {
	DungeonData& dungeons = player.Get<DungeonData>();
};

} // namespace

TEST_F(DungeonTest, AClearedLevelOpensTheNext) {
	DungeonInfo& swamp = dungeons.GetDungeon(Swamp);
	// With 7 as the highest level, clearing 5 changes nothing and clearing 7 opens 8.
	swamp.mcl = 7;
	swamp.IncreaseClearDungeonLevel(5, true);
	EXPECT_EQ(swamp.GetMaxClearedLevel(), 7);
	swamp.IncreaseClearDungeonLevel(7, true);
	EXPECT_EQ(swamp.GetMaxClearedLevel(), 8);
}

TEST_F(DungeonTest, Drops) {
	// The S rate follows 0.0015 a level: 0.15 at 100, while 400 would give 0.6 and is held to 0.5.
	// The A rate stops at 0.7. Counts are never below 1 in these rows, and at 400 they are a fifth
	// of the level for A and half for B.
	const struct {
		int32_t level;
		float s, a;
		int32_t countS, countA, countB;
	} cases[] = {{1, 0.0015f, 0.02f, 1, 1, 1}, {100, 0.15f, 0.7f, 3, 20, 50}, {400, 0.5f, 0.7f, 12, 80, 200}};
	for (const auto& [level, s, a, countS, countA, countB] : cases) {
		EXPECT_FLOAT_EQ(DungeonInfo::GetDropRate(eItemQuality::S, level), s);
		EXPECT_FLOAT_EQ(DungeonInfo::GetDropRate(eItemQuality::A, level), a);
		EXPECT_EQ(DungeonInfo::GetDropCount(eItemQuality::S, level), countS);
		EXPECT_EQ(DungeonInfo::GetDropCount(eItemQuality::A, level), countA);
		EXPECT_EQ(DungeonInfo::GetDropCount(eItemQuality::B, level), countB);
	}
	for (const DungeonInfo* dungeon : dungeons.GetDungeonList())
		for (const eItemQuality quality : {eItemQuality::B, eItemQuality::A, eItemQuality::S})
			EXPECT_TRUE(dungeon->GetDropItem(quality)) << dungeon->GetName();
	EXPECT_EQ(int32_t(dungeons.GetDungeon(Hell).GetDropItemID(eItemQuality::S, 1)), 4191);
	EXPECT_EQ(dungeons.GetDungeon(GuildRaid).GetDropItemID(eItemQuality::S), eItemID::None);
	EXPECT_EQ(dungeons.GetDungeon(Swamp).GetBossIcon(), "seaserpentboss");
}

TEST_F(DungeonTest, OnlyWhatChangedIsSaved) {
	player.Get<DungeonData>().Loaded();
	EXPECT_NE(dungeons.ToJson(1).find(R"({"0":4,"1":{"o":"1"})"), std::string::npos) << "a new player's are all sent";
	dungeons.SetSavedData(1);
	EXPECT_EQ(dungeons.ToJson(2), "");
	// After a confirmed save only the dungeon touched here may appear in the next text.
	dungeons.GetDungeon(Hell).IncreaseClearDungeonLevel(1, false);
	EXPECT_EQ(dungeons.ToJson(3), R"([{"0":2,"1":{"o":"2"},"2":{"o":"0"},"3":"","4":""}])");

	Log::SetPrinting(false);
	UserData again;
	DungeonData& loaded = again.Get<DungeonData>();
	// A stored level 9 is taken over, the unknown number 77 and the level -3 must not upset the
	// rest, and Hell, which has no entry, starts at 1.
	loaded.SetData(R"([{"0":4,"1":{"o":"9"},"2":{"o":"0"},"3":"kept","4":""},{"0":77,"1":{"o":"9"}},)"
	               R"({"0":0,"1":{"o":"-3"},"2":{"o":"0"},"3":"","4":""}])");
	loaded.SetLoadedData();
	loaded.Loaded();
	Log::SetPrinting(true);
	EXPECT_EQ(loaded.GetDungeon(GoldDungeon).mcl, 9);
	EXPECT_EQ(loaded.GetDungeon(Swamp).mcl, 1);
	EXPECT_EQ(loaded.GetDungeon(Hell).mcl, 1);
}

TEST_F(DungeonTest, TheRaidsTicketsComeBackAtMidnight) {
	DungeonInfo& raid = dungeons.GetDungeon(GuildRaid);
	dungeons.Loaded();
	EXPECT_EQ(raid.tc, 3);
	EXPECT_EQ(raid.td, "2030-01-03 00:00:00");
	raid.tc = 1;
	Run(1.1f);
	EXPECT_EQ(raid.tc, 1);
	// The moment stored in td already counts, so the tickets are back at midnight itself.
	SetTime("2030-01-03 00:00:00");
	Run(1.1f);
	EXPECT_EQ(raid.tc, 3);
	raid.tc = 0;
	// With an earlier date td moves to the midnight after it and no tickets are given. Otherwise
	// the raid would wait for a day in 2030.
	SetTime("2029-06-01 12:00:00");
	Run(1.1f);
	EXPECT_EQ(raid.tc, 0);
	EXPECT_EQ(raid.td, "2029-06-02 00:00:00") << "the clock was set back";
}
