/*
 * Checks the caps of the stats, the floor under a small haste and the experience from guild log
 * entries, also for numbers outside the enums.
 */
#include "data/common_definition.h"
#include "data/stats.h"

#include <gtest/gtest.h>

TEST(Stats, CapsGrowWithTheRankingBonus) {
	EXPECT_FLOAT_EQ(Util::GetLimitSkillValue(eStatType::Cooltime), 0.8f);
	// The bonus is added to the cap: 0.8 + 0.05 = 0.85.
	EXPECT_FLOAT_EQ(Util::GetLimitSkillValue(eStatType::Cooltime, 0.05f), 0.85f);
	EXPECT_FLOAT_EQ(Util::GetLimitSkillValuePercent(eStatType::Evade), 170);
	// A stat without a cap gives 0 here.
	EXPECT_EQ(Util::GetLimitSkillValue(eStatType::Attack), 0);
	EXPECT_EQ(Util::GetLimitValue(eStatType::Attack), 0);
	EXPECT_FALSE(Util::IsLongValueType(eStatType(-1)));
}

TEST(Stats, HasteSavesAtLeastAHundredth) {
	EXPECT_FLOAT_EQ(Util::GetDecreasedHaste(0.5f), 1.5f);
	// So small an input ends at the floor of 0.01.
	EXPECT_FLOAT_EQ(Util::GetDecreasedHaste(0.001f), 0.01f);
}

TEST(CommonDefinition, UnknownGuildLogEntriesBringNothing) {
	EXPECT_EQ(CommonDefinition::GetGuildIncreaseExpAmount(eGuildExperienceLogType::MemberAttendance20), 50);
	EXPECT_EQ(CommonDefinition::GetGuildIncreaseExpAmount(eGuildExperienceLogType(6)), 0);
}
