/*
 * Checks the rounding of win rates and the lines that tell what brought a guild its experience.
 */
#include "guild/guild_log.h"

#include "guild/guild_requests.h"
#include "tests/data/test_player.h"

using GuildLogTest = PlayerTest;

TEST_F(GuildLogTest, HalvesOfAWinRateGoToTheEvenNeighbour) {
	// Without a single fight the rate is 0 rather than a division by zero.
	EXPECT_EQ(Util::GetWinRate(0, 0), 0);
	EXPECT_EQ(Util::GetWinRate(1, 1), 50);
	EXPECT_EQ(Util::GetWinRate(1, 2), 33);
	EXPECT_EQ(Util::GetWinRate(2, 1), 67);
	// One win in eight is 12.5 and becomes 12; three in eight is 37.5 and becomes 38.
	EXPECT_EQ(Util::GetWinRate(1, 7), 12);
	EXPECT_EQ(Util::GetWinRate(3, 5), 38);
}

TEST_F(GuildLogTest, ALineTellsWhatBroughtTheExperience) {
	GuildExperienceLogClass log{1, 2, "[b]Aldric[/b]", eGuildExperienceLogType::ResearchCompleted, {}, 24};
	const std::string research = Util::GetGuildLogLine(log, "now", log.researchHours);
	EXPECT_TRUE(research.ends_with("+24")) << research;
	EXPECT_EQ(research.find("[b]"), std::string::npos) << "a name is no markup";
	log.guildExpLogType = eGuildExperienceLogType::MemberAttendance;
	log.logTime = Util::Now();
	EXPECT_TRUE(Util::GetGuildLogLine(log).ends_with("+5"));
	// An unknown type gives an empty line instead of a wrong one.
	log.guildExpLogType = eGuildExperienceLogType(77);
	EXPECT_EQ(Util::GetGuildLogLine(log), "");
}
