/*
 * Plays a player's fights against those on the ladders. `Search` finds an opponent and stores an
 * open fight along with a rating; `Win` or, after too long, the constructor closes it through
 * `Finish`, which moves the rating and the totals. `Standing` turns ratings into places and grades
 * and keeps them in the saved game. Fights that others start against the player are made up when
 * `Log` is asked for them. Once a season has ended, `TakePvPRewards` turns each rating that still
 * waits into a mail, by the place on that season's ladder.
 */
#include "server/world/matches.h"

#include "data/common_definition.h"
#include "engine/random.h"
#include "server/goods.h"
#include "server/saved_parts.h"
#include "server/world/ladders.h"

#include <algorithm>
#include <cmath>

using namespace CommonDefinition;

namespace {

constexpr ptrdiff_t nearbyPlaces = 30;
constexpr int32_t rememberedOpponents = 5;
constexpr int32_t easyMatches = 5;
// Shares of the beginner's own power: with 1,000 he meets a team from 600 to 900 if one is at
// hand.
constexpr double easiest = 0.6, hardestOfEasy = 0.9;
constexpr size_t triedOpponents = 8;

constexpr int32_t mostAttacksADay = 4;
constexpr int64_t longestPast = 30 * day;
constexpr uint64_t aboutAttacks = 5'000'000;

constexpr std::chrono::days mailStays{7};

// Between powers, or between stages.
float Distance(double one, double other) {
	// The logarithm makes ratios count, not differences: 50 and 200 are equally far from 100,
	// about 0.69. Raising both to at least 1 keeps zero out of it.
	return float(std::abs(std::log(std::max(one, 1.0) / std::max(other, 1.0))));
}

int32_t AccountDays(const Request& request, const Person& player) {
	// A creation date that cannot be read gives 0 days.
	return int32_t((request.now - Util::TryDateTimeParse(player.created).value_or(request.now)) / std::chrono::days(1));
}

// Who never saw the opponent of his first match has not taken part in the season.
const std::string dropNewRating =
    "DELETE FROM rating WHERE account = ?1 AND rating = " + std::to_string(firstRating) +
    " AND (type, season) IN (SELECT type, season FROM fight WHERE account = ?1 AND attacked = 0 GROUP BY type, season "
    "HAVING COUNT(*) = 1 AND MAX(result) = 0 AND MAX(request) BETWEEN ?2 AND ?3)";

// The rating has to go before the fight, because `dropNewRating` looks that fight up. A reward is
// 0 while it waits, the number of the request once taken, and -1 when that is settled.
const OpenActs openActs{
    {.settle = "UPDATE rating SET reward = -1 WHERE account = ? AND reward BETWEEN ? AND ?",
     .takeBack = "UPDATE rating SET reward = 0 WHERE account = ? AND reward BETWEEN ? AND ?"},
    {.takeBackMissed = dropNewRating.c_str()},
    {.takeBackMissed = "DELETE FROM fight WHERE account = ? AND result = 0 AND request BETWEEN ? AND ?"},
};

} // namespace

Matches::Matches(const Request& request)
    : request(request), now(request.Seconds()), player(FindAnybody(request, request.account.number).value()) {
	const std::string kept = SavedParts(request.database, player.number).Member(&UserSaveDataOrgClass::myPvPInfo);
	record = Util::Deserialize<MyPvPInfoClass>(kept).value_or(MyPvPInfoClass());

	// Fights open for longer than `shortestFight` count as lost. They are collected first, since
	// `Finish` changes the very rows that this query selects. A late report can still turn them
	// through `Win`.
	std::vector<Fight> forgotten;
	Rows rows = request.database.Read("SELECT id, type, season, time FROM fight WHERE account = ? AND attacked = 0 "
	                                  "AND result = 0 AND time < ?",
	                                  player.number, now - shortestFight);
	while (rows.Next())
		forgotten.push_back(
		    {int32_t(rows.Number(0)), ePvPType(rows.Number(1)), int32_t(rows.Number(2)), rows.Number(3)});
	for (const Fight& fight : forgotten)
		Finish(fight, lost);
}

// Takes back what the match was before. The places of a season that has ended stay.
void Matches::Finish(const Fight& fight, int32_t result) {
	int32_t change = 0;
	if (PvPContest::Of(fight.type).SeasonAt(request.now).number == fight.season) {
		const auto read = [&] {
			return int32_t(
			    request.database.ReadNumber("SELECT rating FROM rating WHERE account = ? AND type = ? AND season = ?",
			                                player.number, fight.type, fight.season));
		};
		// Undoes the earlier result first. Say a loss took 10 from 1,000: the rating is 990 and
		// the change -10, so a win that is reported later starts from 1,000 again.
		const int32_t before = read() - fight.change;
		const int32_t rating = std::max(before + (result == won ? PVP_WIN_RATING : -PVP_LOSE_RATING), 0);
		request.database.Do("UPDATE rating SET rating = ? WHERE account = ? AND type = ? AND season = ?", rating,
		                    player.number, fight.type, fight.season);
		// The real difference, not the nominal one: if a loss brings a rating of 3 down to 0, the
		// change is -3, and taking it back gives 3 again.
		change = rating - before;
	}
	// A fight that was put down as lost is in the totals already and must leave them before the
	// win is counted.
	if (fight.result == lost)
		record.totalBattleLose--;
	(result == won ? record.totalBattleWin : record.totalBattleLose)++;
	request.database.Do("UPDATE fight SET result = ?, change = ? WHERE id = ?", result, change, fight.id);
	SavedParts(request.database, player.number).SetMember(&UserSaveDataOrgClass::myPvPInfo, Util::Serialize(record));
}

void Matches::Win(int32_t match) {
	Fight fight;
	{
		Rows rows = request.database.Read("SELECT id, type, season, time, result, change FROM fight "
		                                  "WHERE id = ? AND account = ? AND attacked = 0",
		                                  match, player.number);
		if (!rows.Next())
			throw Refusal{Refusal::forbidden};
		fight = {int32_t(rows.Number(0)), ePvPType(rows.Number(1)), int32_t(rows.Number(2)),
		         rows.Number(3),          int32_t(rows.Number(4)),  int32_t(rows.Number(5))};
	}
	// A win that is reported twice or too late changes nothing and raises no error.
	if (fight.result != won && fight.time >= now - latestReport)
		Finish(fight, won);
}

MyPvPInfoClass Matches::Standing() {
	const Population population(request);
	record.worldSeasonPvPserverGroup = 0;
	for (size_t i = 0; i < record.rating.size(); i++) {
		const auto type = ePvPType(i);
		// Set before the checks, so that a contest left out by `continue` shows no place instead
		// of an old one.
		record.rating[i] = firstRating;
		record.ranking[i] = MyPvPInfoClass::notRanked;
		record.grade[i] = {};
		const PvPContest& contest = PvPContest::Of(type);
		const int32_t season = contest.SeasonAt(request.now).number;
		// These two ladders need no rating row; in the others a player without one has not taken
		// part in the season.
		const bool isOfStages = type == ePvPType::WorldStage || type == ePvPType::Max;
		if (contest.scope == PvPContest::NotOffered ||
		    (!isOfStages &&
		     request.database.ReadNumber("SELECT COUNT(*) FROM rating WHERE account = ? AND type = ? AND season = ?",
		                                 player.number, type, season) == 0))
			continue;
		const Ladder ladder(request, {type});
		const std::optional<size_t> index = ladder.Find(player.number);
		if (!index)
			continue;
		record.rating[i] = ladder.At(*index).score;
		record.ranking[i] = int32_t(*index) + 1;
		record.grade[i] = GradeOf(type, record.rating[i]);
		if (type == ePvPType::WorldSeasonPvP)
			record.worldSeasonPvPserverGroup = WorldGroupOf(population, player.number, season);
	}
	SavedParts parts(request.database, player.number);
	parts.SetMember(&UserSaveDataOrgClass::myPvPInfo, Util::Serialize(record));
	// The badge only rises: a worse grade in a later season leaves the better one.
	const auto grade = int32_t(record.grade[size_t(ePvPType::Season)]);
	if (grade > Util::Deserialize<int32_t>(parts.Member(&UserSaveDataOrgClass::badgeLevel)).value_or(0))
		parts.SetMember(&UserSaveDataOrgClass::badgeLevel, std::to_string(grade));
	return record;
}

void Matches::RefreshStanding() {
	Database& database = request.database;
	const int64_t hour = now / 3'600;
	// Works out the places once per clock hour, or earlier when the stage no longer fits the
	// stored one.
	if (record.rating[size_t(ePvPType::WorldStage)] == player.stage &&
	    database.ReadNumber("SELECT time / 3600 FROM worked_out WHERE account = ? AND what = 'standing'",
	                        player.number) == hour)
		return;
	Standing();
	database.Do("INSERT OR REPLACE INTO worked_out VALUES (?, 'standing', ?)", player.number, now);
}

// The game can be some stages ahead of its last save.
bool Matches::MayTakePart(ePvPType type) const {
	const PvPContest& contest = PvPContest::Of(type);
	if (contest.scope == PvPContest::NotOffered || type == ePvPType::WorldStage || type == ePvPType::Max)
		throw Refusal{Refusal::unreadable};
	constexpr int32_t brackets[] = {BEGINNER_MAX_STAGE, INTERMEDIATE_MAX_STAGE, EXPERT_MAX_STAGE, MASTER_MAX_STAGE};
	// Finds the first limit above the stage. The contest is also open if it would be at that
	// limit, which leaves room for progress not saved yet; beyond the last limit only the saved
	// stage counts.
	const int32_t* const next = std::ranges::upper_bound(brackets, player.stage);
	const int32_t days = AccountDays(request, player);
	return contest.IsOpenTo(player.stage, days) || (next != std::end(brackets) && contest.IsOpenTo(*next, days));
}

int32_t Matches::ChooseOpponent(ePvPType type) const {
	const Ladder ladder(request, {type});
	const Population population(request);
	const bool isEasy = request.database.ReadNumber("SELECT COUNT(*) FROM fight WHERE account = ? AND attacked = 0",
	                                                player.number) < easyMatches;
	// Who has a weak team stored can fight with a strong one a moment later. A beginner may not know his strongest yet.
	const int64_t ownPower = isEasy ? PowerOf(request, player.number) : BestPowerOf(request, player.number);

	std::vector<int32_t> last;
	Rows rows =
	    request.database.Read("SELECT opponent FROM fight WHERE account = ? AND attacked = 0 ORDER BY id DESC LIMIT ?",
	                          player.number, rememberedOpponents);
	while (rows.Next())
		last.push_back(int32_t(rows.Number(0)));

	struct Candidate {
		int32_t number;
		float distance;
	};
	std::vector<Candidate> candidates;
	// For a beginner the middle of the range, 0.75 of his own power.
	const double wantedPower = isEasy ? double(ownPower) * (easiest + hardestOfEasy) / 2 : double(ownPower);
	const int32_t wantedStage = StageWithPower(request, int64_t(wantedPower));
	const auto add = [&](const Ladder::Place& place) {
		if (place.number == player.number || std::ranges::find(last, place.number) != last.end())
			return;
		const auto stage =
		    place.isPlayer ? FindAnybody(request, place.number).value().stage : population.StageOf(place.number);
		candidates.push_back({place.number, Distance(stage, wantedStage)});
	};
	if (isEasy) {
		for (const Ladder::Place& place : ladder.People())
			add(place);
	} else {
		// `isBetter` suits a falling order: for a player not on the ladder the search yields the
		// place behind all people who have `firstRating` or more.
		const auto isBetter = [](const Ladder::Place& place, int32_t rating) { return place.score >= rating; };
		const auto& people = ladder.People();
		const auto own = ladder.Find(player.number);
		const ptrdiff_t place =
		    own ? ptrdiff_t(*own)
		        : std::lower_bound(people.begin(), people.end(), firstRating, isBetter) - people.begin();
		const auto size = ptrdiff_t(ladder.Size());
		// A window of 31 places around his own, pushed back inside at the ends. Of 100 places,
		// index 5 gives 0 to 30 and index 95 gives 69 to 99; a shorter ladder is taken whole.
		const ptrdiff_t first =
		    std::clamp<ptrdiff_t>(place - nearbyPlaces / 2, 0, std::max(size - nearbyPlaces - 1, ptrdiff_t(0)));
		for (ptrdiff_t index = first; index < std::min(first + nearbyPlaces + 1, size); index++)
			add(ladder.At(size_t(index)));
	}
	if (candidates.empty())
		throw Refusal{Refusal::notFound};

	// Teams of one stage are not all alike.
	const size_t tried = std::min(triedOpponents, candidates.size());
	// Powers are worked out for eight candidates at most: those nearest by stage, which
	// `StageWithPower` makes comparable with the wanted power.
	std::ranges::partial_sort(candidates, candidates.begin() + ptrdiff_t(tried), {}, &Candidate::distance);
	candidates.resize(tried);
	for (Candidate& candidate : candidates) {
		const auto power = double(PowerOf(request, candidate.number));
		// From here `distance` is between powers. Somebody without power gets the greatest
		// distance and is taken only if nobody else is left.
		candidate.distance = power > 0 ? Distance(power, wantedPower) : std::numeric_limits<float>::max();
		// The candidates are in order of stage, so a beginner gets the nearest one whose power
		// fits.
		if (isEasy && power >= easiest * double(ownPower) && power <= hardestOfEasy * double(ownPower))
			return candidate.number;
	}
	return std::ranges::min(candidates, {}, &Candidate::distance).number;
}

std::optional<SearchPvPResultClass> Matches::Search(ePvPType type) {
	if (!MayTakePart(type))
		return std::nullopt;
	const int32_t opponent = ChooseOpponent(type);
	SearchPvPResultClass found;
	found.opponent = ProfileOf(request, opponent).value();
	const int32_t season = PvPContest::Of(type).SeasonAt(request.now).number;
	request.database.Do("INSERT INTO fight (account, attacked, type, season, time, opponent, result, request) "
	                    "VALUES (?, 0, ?, ?, ?, ?, ?, ?)",
	                    player.number, type, season, now, opponent, open, request.number);
	// Must be read before the next insert, which could replace the row id of the fight.
	found.pvpNo = int32_t(request.database.ReadNumber("SELECT last_insert_rowid()"));
	// From now on he takes part in the season, whatever becomes of the match.
	request.database.Do("INSERT OR IGNORE INTO rating (account, type, season, rating) VALUES (?, ?, ?, ?)",
	                    player.number, type, season, firstRating);
	return found;
}

// A few people a day try the player's team, and their powers decide.
void Matches::WorkOutAttacks() {
	Database& database = request.database;
	const DateTime created = Util::TryDateTimeParse(player.created).value_or(request.now);
	int64_t last = created.time_since_epoch().count();
	if (const auto seen =
	        database.ReadText("SELECT time FROM worked_out WHERE account = ? AND what = 'attacks'", player.number))
		last = std::stoll(*seen);
	if (last >= now)
		return;
	last = std::max(last, now - longestPast);
	const Population population(request);
	// The present power decides all attacks made up here, even those of past days.
	const int64_t ownPower = PowerOf(request, player.number);
	const int32_t ownStage = StageWithPower(request, ownPower);
	// Starts again at the beginning of the day that was last worked out. The seed of player and
	// day draws the same times again: with attacks at 9 and 15 o'clock, a look at noon stores the
	// first and one in the evening only the second.
	for (int64_t begin = last - last % day; begin <= now; begin += day) {
		Random random(population.SeedOf(player.number, aboutAttacks + uint64_t(begin / day)));
		std::vector<int64_t> times(size_t(random.Range(1, mostAttacksADay + 1)));
		for (int64_t& time : times)
			time = begin + random.RangeLong(0, day);
		// `Log` sorts by id, so the rows must go in by time.
		std::ranges::sort(times);
		for (const int64_t time : times) {
			// Who tries it thinks that he can win.
			std::array<int32_t, 8> others;
			for (int32_t& other : others)
				other = Population::FirstNumber(player.server) + random.Range(0, population.Count());
			const int32_t attacker = std::ranges::min(
			    others, {}, [&](int32_t other) { return Distance(population.StageOf(other), ownStage); });
			const auto type = random.Range(0, 2) == 0 ? ePvPType::Normal : ePvPType::Season;
			// Tested only after the draws, so that an attack left out uses up the same random
			// numbers as one that is stored.
			if (time > last && time <= now)
				database.Do("INSERT INTO fight (account, attacked, type, season, time, opponent, result) "
				            "VALUES (?, 1, ?, 0, ?, ?, ?)",
				            player.number, type, time, attacker,
				            ownPower >= PowerAtStage(request, population.StageOf(attacker)) ? won : lost);
		}
	}
	database.Do("INSERT OR REPLACE INTO worked_out VALUES (?, 'attacks', ?)", player.number, now);
}

SafeList<BattleLogInfoClass> Matches::Log(eBattleLogType type) {
	if (type == eBattleLogType::Defence)
		WorkOutAttacks();
	SafeList<BattleLogInfoClass> log;
	// `attacked` is compared with the log type itself, and `result <> 0` leaves out open fights.
	Rows rows = request.database.Read("SELECT type, opponent, result, time FROM fight WHERE account = ? AND "
	                                  "attacked = ? AND result <> 0 ORDER BY id DESC",
	                                  player.number, type);
	while (rows.Next()) {
		const auto opponent = FindAnybody(request, int32_t(rows.Number(1)));
		if (!opponent)
			continue;
		log.push_back({ePvPType(rows.Number(0)), opponent->server, opponent->number, opponent->nickname,
		               opponent->portrait, int32_t(rows.Number(2)), TimeText(rows.Number(3))});
	}
	return log;
}

static std::vector<std::pair<ePvPType, Season>> WaitingRewards(const Request& request) {
	std::vector<std::pair<ePvPType, Season>> waiting;
	Rows rows =
	    request.database.Read("SELECT type, season FROM rating WHERE account = ? AND reward = 0 ORDER BY season, type",
	                          request.account.number);
	while (rows.Next()) {
		const auto type = ePvPType(rows.Number(0));
		const PvPContest& contest = PvPContest::Of(type);
		const Season season = contest.SeasonWithNumber(int32_t(rows.Number(1)));
		// Seasons still running are passed over; their rows keep waiting.
		if (contest.HasReward() && season.end <= request.now)
			waiting.emplace_back(type, season);
	}
	return waiting;
}

bool HasPvPReward(const Request& request) {
	return !WaitingRewards(request).empty();
}

SafeList<MailInfoClass> TakePvPRewards(const Request& request) {
	SafeList<MailInfoClass> mails;
	for (const auto& [type, season] : WaitingRewards(request)) {
		const Ladder ladder(request, {type, season.number});
		const auto index = ladder.Find(request.account.number);
		// Somebody who is not on the ladder gets the tier of `notRanked`.
		const PvPRewardAsset reward =
		    PvPContest::Of(type).RewardOf(PvPContest::TierOf(index ? int32_t(*index) + 1 : MyPvPInfoClass::notRanked));
		MailInfoClass& mail = mails.emplace_back();
		mail.title = "PvP 보상";
		mail.date = season.EndText();
		mail.remainTime = Util::ToTimeText(request.now + mailStays);
		for (size_t i = 0; i < reward.asset.size(); i++) {
			AssetInfoClass& asset = mail.assetList.emplace_back();
			asset.assetType = reward.asset[i];
			asset.amount = reward.amount[i];
		}
		// Without a request number it is -1 at once, as 0 would hand the reward out again.
		request.database.Do("UPDATE rating SET reward = ? WHERE account = ? AND type = ? AND season = ?",
		                    request.number > 0 ? request.number : -1, request.account.number, type, season.number);
	}
	return mails;
}
