/*
 * Checks the exploration map: how its spots are linked, how wins clear them, what they drop, which
 * jewels they pay and how they are saved and loaded. Drops and rewards depend on the artifacts the
 * player has, so the map and the artifacts come from the same UserData. Chance is replaced by
 * scripted draws where amounts are compared.
 */
#include "items/user_artifact_map_data.h"

#include "data/user_data.h"
#include "engine/game.h"
#include "engine/log.h"
#include "engine/random.h"

#include <gtest/gtest.h>

using enum eArtifactAbilityType;

namespace {

struct Exploration : testing::Test {
	// The result is dereferenced unchecked, so use this only for spots that exist. Ask the map
	// itself where null is expected.
	UserArtifactMapInfo& Spot(int32_t area, int32_t spot) { return *map.GetArtifactMapInfo(area, spot); }
	// Writes the counts directly and leaves maxLevel alone, unlike a win through
	// IncreaseClearedCount.
	void Clear(int32_t area) {
		for (UserArtifactMapInfo& spot : map.list)
			if (spot.area == area)
				spot.clearedCount = spot.GetMaximumClearedCount();
	}
	// No job is given, so for an ability with one artifact per job this yields the Tank's, as the
	// claims further down rely on.
	UserArtifactInfo& Own(eArtifactAbilityType ability, eItemQuality quality) {
		UserArtifactInfo& artifact = *artifacts.GetArtifactInfo(ability, quality);
		artifact.DoIncreaseCount(1);
		return artifact;
	}

	Game game;
	UserData player;
	UserArtifactData& artifacts = player.Get<UserArtifactData>();
	UserArtifactMapData& map = player.Get<UserArtifactMapData>();
};

} // namespace

TEST_F(Exploration, TheMapHasASpotForEachAbility) {
	EXPECT_EQ(map.list.size(), 38u);
	std::string sizes;
	int32_t count = 0;
	for (const UserArtifactMapInfo& spot : map.list) {
		EXPECT_FALSE(spot.GetSpotName().empty() || spot.bg.empty());
		count++;
		// The count goes back to 0 at the last spot of each area, so the text lists the area
		// sizes, which add up to 38.
		if (spot.IsLastLevel())
			sizes += std::to_string(std::exchange(count, 0)) + ' ';
	}
	EXPECT_EQ(sizes, "6 6 5 5 6 5 5 ");
	EXPECT_EQ(Spot(1, 6).nextSpot, &Spot(2, 1));
	EXPECT_EQ(Spot(7, 5).nextSpot, nullptr);
	EXPECT_EQ(map.GetArtifactMapInfo(DeepSeaPearl), &Spot(3, 4));
	EXPECT_EQ(map.GetArtifactMapInfo(3, 6), nullptr);
}

TEST_F(Exploration, WinsClearSpotsAndOpenDifficulties) {
	UserArtifactMapInfo& first = Spot(1, 1);
	EXPECT_EQ(first.GetMaximumClearedCount(), 5);
	EXPECT_EQ(Spot(2, 6).GetMaximumClearedCount(), 20);
	EXPECT_EQ(Spot(7, 5).GetMaximumClearedCount(), 43);
	// The argument is the difficulty that was won. Seven wins fill the count only to its limit of
	// 5, while winning difficulty 7 opens 8. The later win at 3 does not lower that to 4.
	for (int32_t win = 1; win <= 7; win++)
		first.IncreaseClearedCount(win);
	first.IncreaseClearedCount(3);
	EXPECT_EQ(first.clearedCount, 5);
	EXPECT_EQ(first.maxLevel, 8);
	EXPECT_TRUE(first.IsCleared());

	EXPECT_EQ(map.GetClearedAreaLevel(), 0);
	// Area 2 stays open, yet the result is 3: the highest cleared area counts, not how many are
	// cleared or whether they follow one another.
	Clear(3);
	Clear(1);
	EXPECT_EQ(map.GetClearedAreaLevel(), 3);
	EXPECT_EQ(map.GetArtifactMapAreaClearedLevel(), 11);
}

TEST_F(Exploration, WinsBringCopiesOfUpToThreeArtifacts) {
	// How many copies of how many artifacts: always the fewest, or always the most.
	const auto drops = [&](const UserArtifactMapInfo& spot, int32_t difficulty) {
		std::string text;
		for (const bool most : {false, true}) {
			Random random;
			// Every draw from count values gives the first or the last of them, so the two rounds
			// show the lower and upper ends without a seed.
			random.Script([&](uint64_t count) { return most ? count - 1 : 0; });
			int64_t total = 0;
			const auto list = spot.GetRandomArtifactList(random, difficulty);
			for (const RandomArtifactInfo& drop : list) {
				EXPECT_EQ(drop.artifactInfo->row->abilityType, spot.artifactAbilityType);
				EXPECT_EQ(drop.artifactInfo->row->itemQuality, eItemQuality::B);
				EXPECT_NE(drop.artifactInfo->row->needJob, eUnitJob::Knight);
				total += drop.amount;
			}
			text += std::to_string(total) + " of " + std::to_string(list.size()) + (most ? "" : ", ");
		}
		return text;
	};
	EXPECT_EQ(drops(Spot(1, 1), 1), "3 of 1, 4 of 3");
	EXPECT_EQ(drops(Spot(1, 2), 10), "8 of 1, 13 of 1");
	// Difficulty 0 lets the spot go by its own maxLevel, so raising that raises both amounts.
	Spot(1, 2).maxLevel = 21;
	EXPECT_EQ(drops(Spot(1, 2), 0), "13 of 1, 24 of 1");

	UserArtifactInfo& compass = Own(TreasureHunterCompass, eItemQuality::B);
	// 58 raises from level 1 make level 59. The bonus also needs the compass in a slot: 0.3 of 3
	// is 0.9, rounded up to 1, which makes 4.
	for (int32_t level = 1; level < 59; level++)
		compass.IncreaseLevel();
	EXPECT_TRUE(artifacts.SetAllocated(compass));
	EXPECT_EQ(drops(Spot(1, 1), 1), "4 of 1, 6 of 3") << "0.3 of 3 and of 5, rounded up";
}

TEST_F(Exploration, EachArtifactOfAJobEarnsJewelsOnce) {
	UserArtifactMapInfo& badges = *map.GetArtifactMapInfo(TigerBadge);
	EXPECT_FALSE(badges.CanClaimed(eUnitJob::Tank));
	Own(TigerBadge, eItemQuality::B);
	Own(TigerBadge, eItemQuality::A);
	std::string jewels;
	// The amount has to be read before SetClaimed moves on to the next reward. Two owned artifacts
	// allow two rounds, 20 and 40.
	for (; badges.CanClaimed(eUnitJob::Tank); badges.SetClaimed(eUnitJob::Tank))
		jewels += std::to_string(badges.RewardAmount(eUnitJob::Tank)) + ' ';
	EXPECT_EQ(jewels, "20 40 ");
	EXPECT_EQ(badges.RewardAmount(eUnitJob::Tank), 60);
	EXPECT_FALSE(badges.CanClaimed(eUnitJob::Archer));

	UserArtifactMapInfo& pickaxes = *map.GetArtifactMapInfo(GoldenPickaxe);
	Own(GoldenPickaxe, eItemQuality::S);
	EXPECT_TRUE(pickaxes.CanClaimed(eUnitJob::Max));
	// A claim for an artifact of no single job is counted at index 0.
	pickaxes.SetClaimed(eUnitJob::Max);
	EXPECT_EQ(pickaxes.claimedCount[0], 1);
}

TEST_F(Exploration, SavesHoldTheChangedSpots) {
	const auto saved = [&](int64_t bundle) {
		const auto list = Util::Deserialize<std::vector<UserArtifactMapInfoClass>>(map.ToJson(bundle));
		return list ? list->size() : 0;
	};
	EXPECT_EQ(saved(1), 38u) << "the server has none yet";
	// This change falls between writing bundle 1 and its confirmation, so confirming bundle 1 must
	// not mark it as saved. A failed bundle puts its spots back in the next one.
	Spot(1, 1).IncreaseClearedCount(1);
	map.SetSavedData(1);
	EXPECT_EQ(saved(2), 1u);
	map.SetFailedData(2);
	EXPECT_EQ(saved(3), 1u);
	map.SetSavedData(3);
	EXPECT_EQ(saved(4), 0u);
}

TEST_F(Exploration, SavesAreReadWithCare) {
	const auto entry = [](int32_t area, int32_t spot, const char* wins, const char* difficulty, const char* claims) {
		const auto amount = [](const std::string& text) { return R"({"o":")" + text + R"("})"; };
		return R"({"0":)" + amount(std::to_string(area)) + R"(,"1":)" + amount(std::to_string(spot)) + R"(,"2":)" +
		       amount(wins) + R"(,"3":0,"4":)" + amount(difficulty) + R"(,"5":[)" + claims + "]}";
	};
	Log::SetPrinting(false);
	// Wins of 99 are cut to 5, negative numbers are raised to the lowest allowed value, and spot 6
	// of area 3 does not exist. Claims are read both as objects and as plain numbers.
	map.SetData('[' + entry(1, 1, "99", "-5", R"({"o":"2"},{"o":"-3"})") + ',' + entry(3, 6, "1", "1", "") + ',' +
	            entry(7, 5, "-1", "99999999999999", "0,0,0,0,0,0,0,0,0,0,0,7,0,8,9") + ']');
	map.SetLoadedData();
	Log::SetPrinting(true);
	EXPECT_EQ(Spot(1, 1).clearedCount, 5);
	EXPECT_EQ(Spot(1, 1).maxLevel, 1);
	EXPECT_EQ(Spot(1, 1).claimedCount[0], 2);
	EXPECT_EQ(Spot(1, 1).claimedCount[1], 0);
	EXPECT_EQ(Spot(7, 5).clearedCount, 0);
	EXPECT_EQ(Spot(7, 5).claimedCount[11], 7);
	Random random;
	// Drops still work after a difficulty too large for 32 bits was read.
	EXPECT_EQ(Spot(7, 5).GetRandomArtifactList(random, 0).size(), 1u);
}
