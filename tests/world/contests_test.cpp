/*
 * Checks that the places named in the reward texts of both contests fall into the tier they stand
 * for. Every number in a text is looked up, so of "4~\r\n8th" both 4 and 8 must give that tier.
 */
#include "data/ranks.h"
#include "engine/game.h"
#include "server/world/contests.h"

#include <gtest/gtest.h>

#include <regex>

// "4~\r\n8th" are the places from 4 to 8.
TEST(Contests, PayEachPlaceWhatTheirWindowsPromise) {
	Game game;
	for (int32_t tier = 1; tier <= Contest::tiers; tier++)
		for (const bool isGuilds : {false, true}) {
			const std::string text =
			    isGuilds ? Util::GetGuildBattleRewardTierString(tier) : Util::GetPvPRewardTierString(tier);
			const std::regex number("[0-9]+");
			for (std::sregex_iterator place(text.begin(), text.end(), number), end; place != end; ++place) {
				const int32_t at = std::stoi(place->str());
				EXPECT_EQ(isGuilds ? GuildContest::TierOf(at) : PvPContest::TierOf(at), tier) << text;
			}
		}
}
