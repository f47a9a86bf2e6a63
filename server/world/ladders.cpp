/*
 * Builds ranked lists that mix generated people, whose scores are computed from seeded random
 * numbers, with players, whose scores are read from the database. The sorted people are kept for
 * an hour and shared between requests, while the players are read anew for each ladder and only
 * given the index they take in the merged order. Merged places are thus never stored: lookups work
 * them out from the two sorted lists, which holds only while both follow the same comparison.
 * Standings are read off such ladders, whereas badges recompute ratings directly, without a
 * ladder.
 */
#include "server/world/ladders.h"

#include "data/common_definition.h"
#include "engine/random.h"
#include "server/json_text.h"
#include "server/main_servers.h"
#include "server/saved_parts.h"
#include "server/world/population.h"
#include "server/world/rules_turn.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>

namespace {

using Place = Ladder::Place;

constexpr int32_t ratingOfGrade = 100;
constexpr int32_t gradeSteps[] = {20, 50, 100, 200, 500, 1'000, 2'000, 5'000, 10'000};
constexpr int32_t stageOfGoldDungeon = 100;
constexpr float farthestStage = 30'000;

// What somebody's luck is about, beside his number.
constexpr uint64_t aboutGroup = 1'000'000, aboutSeason = 2'000'000, aboutGold = 3'000'000, aboutHour = 4'000'000;

// For these types the score is the stage itself, not a rating, so reading, scoring and grading all
// branch on this.
bool IsOfStages(ePvPType type) {
	return type == ePvPType::WorldStage || type == ePvPType::Max;
}

// What is asked for until the hour ends.
struct Ladders {
	struct Key {
		int32_t type;
		int32_t server; // 0 for the world
		int32_t season;
		int32_t group;
		auto operator<=>(const Key&) const = default;
	};

	// Matches no real hour, so the first use always sets it.
	int64_t hour = -1;
	// Ladders point into these vectors. A map does not move its entries when others are added, but
	// replacing the whole struct at a new hour ends them, so a ladder must not be kept for later.
	std::map<Key, std::vector<Place>> people;
};

// Higher scores come first. On a tie generated people stand before players, then the lower number
// wins, so the order is the same however the input was arranged.
bool IsBetter(const Place& one, const Place& other) {
	return std::tuple(-one.score, one.isPlayer, one.number) < std::tuple(-other.score, other.isPlayer, other.number);
}

// Calls make only when the key has no list yet in this hour, then sorts the result, so make may
// add places in any order.
template<class Make>
const std::vector<Place>& PeopleOf(const Request& request, const Ladders::Key& key, Make make) {
	const RulesTurn turn(request);
	Ladders& ladders = Game::Current().Slot<Ladders>();
	const int64_t hour = request.Seconds() / 3'600;
	if (ladders.hour != hour)
		ladders = {hour, {}};
	const auto [found, isNew] = ladders.people.try_emplace(key);
	if (isNew) {
		make(found->second);
		std::ranges::sort(found->second, IsBetter);
	}
	return found->second;
}

// Server 0 visits the people of all main servers. The numbers of one server are consecutive from
// its first.
template<class Do>
void ForEach(const Population& population, int32_t mainServer, Do forPerson) {
	for (const int32_t server : MainServers())
		if (mainServer == 0 || server == mainServer)
			for (int32_t i = 0; i < population.Count(); i++)
				forPerson(Population::FirstNumber(server) + i);
}

// Who fights well and has a good team rises from day to day.
int32_t RatingOf(const Population& population, int32_t number, ePvPType type, const Season& season, DateTime time) {
	const int64_t hour = time.time_since_epoch().count() / 3'600;
	// The current hour counts as well, so a season's first hour gives 1/24 day instead of none.
	const float days = season.end ? float(hour - season.start.time_since_epoch().count() / 3'600 + 1) / 24
	                              : 20 + float(population.DaysSinceStart()) / 2;
	// Season times 16 plus type keeps the seeds apart as long as types stay below 16: season 1
	// with type 2 gives 18, season 2 gives 34.
	Random luck(population.SeedOf(number, aboutSeason + uint64_t(season.number) * 16 + uint64_t(type)));
	// Stage 0 has no logarithm, hence at least 1. Stage 30'000 gives a team of 1.
	const float team = std::log(float(std::max(population.StageOf(number), 1))) / std::log(farthestStage);
	const float skill = 0.25f * (population.SkillOf(number) + luck.Range(0.0f, 1.0f)) + 0.5f * team;
	// Seeded by the hour, so the small wobble stays the same for everyone who asks within it.
	Random drift(population.SeedOf(number, aboutHour + uint64_t(hour)));
	// The cube favours the strong: a skill of 0.5 gains 110 * 0.125 - 10 = 3.75 a day, a skill of
	// 1 gains 100, and below about 0.45 the rating falls.
	const float gain = (110 * skill * skill * skill - 10) * days;
	return std::max(firstRating + int32_t(gain) + drift.Range(-4, 5), 0);
}

} // namespace

// Seeded with number and season, so the group needs no storing and is drawn again for another
// season.
int32_t WorldGroupOf(const Population& population, int32_t number, int32_t season) {
	return 1 + Random(population.SeedOf(number, aboutGroup + uint64_t(season))).Range(0, PvPContest::worldGroups);
}

Ladder::Ladder(const Request& request, Which which) {
	const ePvPType type = which.type;
	const PvPContest& contest = PvPContest::Of(type);
	// Season 0 means the current one. The key below takes the resolved number, so both ways of
	// asking share one list.
	const Season season = which.season == 0 ? contest.SeasonAt(request.now) : contest.SeasonWithNumber(which.season);
	const int32_t server = contest.scope == PvPContest::World ? 0
	                       : which.server == 0                ? request.mainServer
	                                                          : which.server;
	int32_t group = which.group;
	const DateTime time = season.Latest(request.now);
	const Population population(request, time);
	// Only this type is split into groups. Others get 0, which below means no filter, and a group
	// out of range becomes that of the account asking.
	if (type != ePvPType::WorldSeasonPvP)
		group = 0;
	else if (group < 1 || group > PvPContest::worldGroups)
		group = WorldGroupOf(population, request.account.number, season.number);

	people = &PeopleOf(request, {int32_t(type), server, season.number, group}, [&](std::vector<Place>& places) {
		ForEach(population, server, [&](int32_t person) {
			if (IsOfStages(type))
				places.push_back({population.StageOf(person), person});
			else if (contest.IsOpenTo(population.StageOf(person), population.AgeOf(person)) &&
			         (group == 0 || WorldGroupOf(population, person, season.number) == group))
				places.push_back({RatingOf(population, person, type, season, time), person});
		});
	});

	std::vector<Place> places;
	// A server of 0 satisfies "? IN (server, 0)" for every row, which is how world ladders take in
	// all servers.
	Rows rows =
	    IsOfStages(type)
	        ? request.database.Read("SELECT number, text FROM account JOIN saved ON account = number AND part = ? "
	                                "AND key = ? WHERE userID <> '' AND ? IN (server, 0)",
	                                SavedParts::record, SavedParts::Key(&UserSaveDataOrgClass::rs), server)
	        : request.database.Read("SELECT number, rating FROM account JOIN rating ON account = number AND type = ? "
	                                "AND season = ? WHERE ? IN (server, 0)",
	                                type, season.number, server);
	while (rows.Next()) {
		const auto player = int32_t(rows.Number(0));
		if (group != 0 && WorldGroupOf(population, player, season.number) != group)
			continue;
		const std::string score = rows.Text(1);
		// The text may be an array or a plain number; of an array only the first element counts.
		// Clamping comes before the cast so that large values cannot wrap.
		const auto byRegion = JsonText::Elements(score);
		places.push_back({int32_t(std::clamp<int64_t>(JsonText::Number(byRegion.empty() ? score : byRegion[0]), 0,
		                                              std::numeric_limits<int32_t>::max())),
		                  player, true});
	}
	AddPlayers(std::move(places));
}

Ladder::Ladder(const Request& request, eRankingLogType logType) {
	// Negative keys keep these lists apart from those of contests in the same map: log type 0
	// becomes -1, 1 becomes -2.
	const int32_t server = request.mainServer, key = -1 - int32_t(logType);
	people = &PeopleOf(request, {key, server, 0, 0}, [&](std::vector<Place>& places) {
		const Population population(request);
		ForEach(population, server, [&](int32_t person) {
			const int32_t stage = population.StageOf(person);
			if (stage < stageOfGoldDungeon)
				return;
			Random random(population.SeedOf(person, aboutGold + uint64_t(logType)));
			// Stage 100 gives about 251 times 50 to 200, so roughly 12'560 to 50'240. The cap is
			// applied while still a double, before the cast.
			const double gold = std::pow(stage, 1.2) * random.Range(50.0f, 200.0f);
			places.push_back({int32_t(std::min<double>(gold, CommonDefinition::MAX_GOLD_DUNGEON_AMOUNT)), person});
		});
	});

	std::vector<Place> places;
	Rows rows =
	    request.database.Read("SELECT number, gold FROM account JOIN gold_record ON account = number WHERE type = ? "
	                          "AND server = ?",
	                          logType, server);
	while (rows.Next())
		places.push_back({int32_t(rows.Number(1)), int32_t(rows.Number(0)), true});
	AddPlayers(std::move(places));
}

// Sorting first matters twice: players.size() is then the number of better players, and the
// indexes rise, as At needs. With people at 90, 70, 50 and players at 80, 60, the players get 1 +
// 0 = 1 and 2 + 1 = 3.
void Ladder::AddPlayers(std::vector<Place> places) {
	std::ranges::sort(places, IsBetter);
	for (const Place& place : places) {
		const size_t before = size_t(std::ranges::lower_bound(*people, place, IsBetter) - people->begin());
		players.push_back({place, before + players.size()});
	}
}

// The index must be below the number of people and players together. If no player holds it, the
// players before it are subtracted: with players at 1 and 3, index 2 is people[1].
Place Ladder::At(size_t index) const {
	const auto next = std::ranges::lower_bound(players, index, {}, &Player::index);
	if (next != players.end() && next->index == index)
		return *next;
	return (*people)[index - size_t(next - players.begin())];
}

std::optional<size_t> Ladder::Find(int32_t number) const {
	if (const auto player = std::ranges::find(players, number, &Player::number); player != players.end())
		return player->index;
	const auto person = std::ranges::find(*people, number, &Place::number);
	if (person == people->end())
		return std::nullopt;
	// The reverse of the subtraction in At: a person moves down by one for each player who is
	// better.
	const auto before = std::ranges::count_if(players, [&](const Player& player) { return IsBetter(player, *person); });
	return size_t(person - people->begin() + before);
}

eRankGrade GradeOf(ePvPType type, int32_t score) {
	// Counts the steps reached: 19 gives 0, 20 gives 1, and 10'000 or more gives 9.
	if (IsOfStages(type))
		return eRankGrade(std::ranges::upper_bound(gradeSteps, score) - gradeSteps);
	// One grade per 100 points above the first rating; anything below it stays at 0.
	return eRankGrade(std::clamp((score - firstRating) / ratingOfGrade, 0, int32_t(eRankGrade::Challenger)));
}

MyPvPInfoClass StandingOf(const Request& request, const Person& person) {
	const Population population(request);
	MyPvPInfoClass standing;
	standing.ranking.fill(MyPvPInfoClass::notRanked);
	standing.worldSeasonPvPserverGroup =
	    WorldGroupOf(population, person.number, PvPContest::Of(ePvPType::WorldSeasonPvP).SeasonAt(request.now).number);
	for (size_t type = 0; type < standing.rating.size(); type++) {
		// Stays, together with notRanked, where the contest is not open to this person or the
		// ladder does not hold him.
		standing.rating[type] = firstRating;
		if (!PvPContest::Of(ePvPType(type)).IsOpenTo(person.stage, population.AgeOf(person.number)))
			continue;
		const Ladder ladder(request, {ePvPType(type), 0, standing.worldSeasonPvPserverGroup, person.server});
		const std::optional<size_t> index = ladder.Find(person.number);
		if (!index)
			continue;
		standing.rating[type] = ladder.At(*index).score;
		// Indexes start at 0, ranks at 1.
		standing.ranking[type] = int32_t(*index) + 1;
		standing.grade[type] = GradeOf(ePvPType(type), standing.rating[type]);
	}
	// Who is good has fought much.
	const float skill = population.SkillOf(person.number);
	// At age 20 and skill 0.5 that is 60 fights, 33 of them won. Losses are the remainder, so both
	// always add up.
	const int32_t fights = population.AgeOf(person.number) * 3;
	standing.totalBattleWin = int32_t(float(fights) * (0.3f + 0.5f * skill));
	standing.totalBattleLose = fights - standing.totalBattleWin;
	return standing;
}

eRankGrade BadgeOf(const Request& request, const Person& person) {
	const PvPContest& contest = PvPContest::Of(ePvPType::Season);
	const int32_t current = contest.SeasonAt(request.now).number;
	int32_t best = 0;
	// The current season and up to seasonsBefore earlier ones, but none before season 1. Each is
	// rated with the population as of its own time, and the best rating decides the badge.
	for (int32_t number = std::max(current - Contest::seasonsBefore, 1); number <= current; number++) {
		const Season season = contest.SeasonWithNumber(number);
		const DateTime time = season.Latest(request.now);
		best = std::max(best, RatingOf(Population(request, time), person.number, ePvPType::Season, season, time));
	}
	return GradeOf(ePvPType::Season, best);
}
