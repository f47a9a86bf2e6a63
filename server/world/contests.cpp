/*
 * Works out when seasons of player and guild contests run, which tier a place belongs to and what
 * the tier earns. Seasons are not stored but counted from one fixed day, and the rules of each
 * contest come from tables indexed by its type.
 */
#include "server/world/contests.h"

#include "data/common_definition.h"

#include <algorithm>
#include <array>

using namespace CommonDefinition;

namespace {

constexpr DateTime firstDay = std::chrono::sys_days(std::chrono::year(2024) / 1 / 1); // a Monday
constexpr int32_t newcomerDays = 45;
constexpr int32_t anyStage = std::numeric_limits<int32_t>::max();

// In the order of ePvPType.
constexpr std::array<PvPContest, 13> pvpContests = {{
    {{}, PvPContest::MainServer},
    {{7, 50, 20}, PvPContest::MainServer},
    {{1, 10, 4}, PvPContest::MainServer, 0, BEGINNER_MAX_STAGE},
    {{1, 10, 4}, PvPContest::MainServer, INTERMEDIATE_MAX_STAGE, EXPERT_MAX_STAGE},
    {{1, 10, 4}, PvPContest::MainServer, BEGINNER_MAX_STAGE, INTERMEDIATE_MAX_STAGE},
    {{}, PvPContest::NotOffered},
    {{1, 10, 4}, PvPContest::MainServer, EXPERT_MAX_STAGE, MASTER_MAX_STAGE},
    {{1, 10, 4}, PvPContest::MainServer, MASTER_MAX_STAGE},
    {{1, 10, 4}, PvPContest::World, 0, anyStage, newcomerDays - 1},
    {{}, PvPContest::World},
    {{4, 50, 20}, PvPContest::World},
    {{}, PvPContest::World},
    {{}, PvPContest::MainServer},
}};

// In the order of eGuildBattleType.
constexpr std::array<GuildContest, 3> guildContests = {{{{}}, {{3, 20, 100}}, {{7, 20, 100}}}};

// Indexed by tier - 1, so tiers run from 1 to Contest::tiers.
constexpr float factors[Contest::tiers] = {20, 15, 10, 7, 5, 4, 3, 2, 1.5f, 1};

// The last place of each tier but the last, which has all others.
using LastPlaces = std::array<int32_t, Contest::tiers - 1>;
constexpr LastPlaces lastPlayers = {1, 3, 20, 50, 200, 500, 1'000, 1'500, 2'000};
constexpr LastPlaces lastGuilds = {1, 3, 8, 15, 25, 35, 50, 70, 100};

int32_t TierAt(int32_t place, const LastPlaces& lastPlaces) {
	// Finds the first last place that is not below the given one, so the lists must ascend. Among
	// players, place 3 is tier 2, place 4 is tier 3, and place 2001 lies beyond the list and gets
	// tier 10.
	return int32_t(std::ranges::lower_bound(lastPlaces, place) - lastPlaces.begin()) + 1;
}

} // namespace

Season Contest::SeasonAt(DateTime time) const {
	if (days == 0)
		return {};
	// With 7 days, January 10 has 9 days behind it, 9 / 7 = 1, so it is season 2. Times before the
	// first day fall into season 1.
	const int64_t passed = std::chrono::floor<std::chrono::days>(time - firstDay).count() / days;
	return SeasonWithNumber(int32_t(std::max<int64_t>(passed, 0)) + 1);
}

Season Contest::SeasonWithNumber(int32_t number) const {
	if (days == 0)
		return {};
	const DateTime start = firstDay + std::chrono::days((number - 1) * days);
	// The end is the start of the next season, so seasons leave no gap.
	return {number, start, start + std::chrono::days(days)};
}

int32_t Contest::AskedSeason(int32_t number, DateTime now) const {
	const int32_t current = SeasonAt(now).number;
	// Any number outside the remembered past seasons, including a future one, gives the current
	// season.
	return number >= std::max(current - seasonsBefore, 1) && number < current ? number : current;
}

int32_t Contest::AmountFor(int32_t tier, int32_t amount) {
	// Fractions are cut off: 5 in tier 9 gives 7.5 and so 7.
	return int32_t(float(amount) * factors[tier - 1]);
}

const PvPContest& PvPContest::Of(ePvPType type) {
	static constexpr PvPContest none;
	// The cast sends negative types to the fallback too.
	return size_t(type) < pvpContests.size() ? pvpContests[size_t(type)] : none;
}

int32_t PvPContest::TierOf(int32_t place) {
	return TierAt(place, lastPlayers);
}

PvPRewardAsset PvPContest::RewardOf(int32_t tier) const {
	// Kinds and amounts are matched by position, so keep both lists in the same order.
	return {tier, {eAssetType::Jewel, eAssetType::HonorPoint}, {AmountFor(tier, jewels), AmountFor(tier, points)}};
}

const GuildContest& GuildContest::Of(eGuildBattleType type) {
	// Unknown types get the first entry, which must remain the one without a contest.
	return size_t(type) < guildContests.size() ? guildContests[size_t(type)] : guildContests[0];
}

int32_t GuildContest::TierOf(int32_t place) {
	return TierAt(place, lastGuilds);
}

GuildBattleRewardAsset GuildContest::RewardOf(int32_t tier) const {
	return {tier, AmountFor(tier, points), {eAssetType::Jewel}, {AmountFor(tier, jewels)}};
}
