/*
 * Checks how often a player is asked the macro question, what right and wrong answers change, and
 * when equal touch points set a mark. The tests act on one player and move time with Wait, so
 * answers and waits add up within a test and its steps can't be reordered.
 */
#include "data/macro_check.h"

#include "engine/preferences.h"
#include "tests/data/test_player.h"

namespace {

struct MacroCheckTest : PlayerTest {
	// Of so many rebirths.
	int32_t CountAsked(int32_t times = 400) {
		int32_t asked = 0;
		for (int32_t i = 0; i < times; i++)
			asked += Util::IsMacroCheckNeeded(player);
		return asked;
	}
	static int32_t Mistakes() { return ServerPrefabData::GetInt("MacroMismatchCount"); }

	int32_t& stages = Record(eStageMode::Forest);
};

} // namespace

TEST_F(MacroCheckTest, AsksNowAndThen) {
	stages = 200;
	EXPECT_EQ(CountAsked(), 0);
	stages = 201;
	// From 201 stages on the chance is about one in four: 400 tries give 100 on average, and 30
	// leaves room for luck.
	EXPECT_NEAR(CountAsked(), 100, 30);
	Util::TakeRightMacroAnswer();
	Wait(31 * 60 - 1);
	EXPECT_EQ(CountAsked(), 0);
	Util::TakeWrongMacroAnswer();
	EXPECT_EQ(CountAsked(), 400);
	Wait(180 * 60 - 1);
	EXPECT_EQ(CountAsked(), 400);
	Wait(1);
	EXPECT_NEAR(CountAsked(), 100, 30);
}

TEST_F(MacroCheckTest, WhoFailsAgainAndAgainWaits) {
	for (int i = 0; i < 3; i++)
		Util::TakeWrongMacroAnswer();
	EXPECT_EQ(Util::GetMacroDelay(), 0);
	// The wrong answers add up: three cost nothing, the 4th brings 30, the 9th 90 and the 49th
	// 270.
	Util::TakeWrongMacroAnswer();
	EXPECT_EQ(Util::GetMacroDelay(), 30);
	for (int i = 0; i < 5; i++)
		Util::TakeWrongMacroAnswer();
	EXPECT_EQ(Util::GetMacroDelay(), 90);
	for (int i = 0; i < 40; i++)
		Util::TakeWrongMacroAnswer();
	EXPECT_EQ(Util::GetMacroDelay(), 270);

	Util::TakeRightMacroAnswer();
	EXPECT_EQ(Mistakes(), 49) << "not before the day is over";
	Wait(24 * 3600);
	EXPECT_EQ(Util::GetMacroDelay(), 0);
	Util::TakeRightMacroAnswer();
	EXPECT_EQ(Mistakes(), 48);
	// This takes the count from 48 back to 49, and the right answer straight after it no longer
	// lowers it.
	Util::TakeWrongMacroAnswer();
	Util::TakeRightMacroAnswer();
	EXPECT_EQ(Mistakes(), 49) << "not within five hours";
}

TEST_F(MacroCheckTest, MarksWhoAlwaysTouchesTheSamePoint) {
	bool& marked = player.userSaveData.needToCheckMacroByDetector;
	for (int i = 0; i < 3; i++)
		Util::SetRebirthPos(player, {100, 200});
	Util::SetRebirthPos(player, {});
	EXPECT_FALSE(marked);
	// The fourth equal point marks the player, so the empty one before it has not broken the row.
	Util::SetRebirthPos(player, {100, 200});
	EXPECT_TRUE(marked);
	Util::SetRebirthPos(player, {101, 200});
	EXPECT_TRUE(marked);
	Wait(12 * 3600 + 1);
	Util::SetRebirthPos(player, {102, 200});
	EXPECT_FALSE(marked);
}
