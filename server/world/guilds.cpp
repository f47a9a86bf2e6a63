/*
 * Keeps the world's guilds, of which most can be worked out at any time from seeds, while those in
 * `stored` have a life in the database. Constructing Guilds loads the stored ones, lives through
 * the time since they were last kept, decides on due applications and writes back what changed. A
 * guild from 1 to `madeUp` is computed by MadeUpGuild until Store makes it a stored one, and from
 * then on the stored one goes first everywhere. `texts` holds what the database has of each stored
 * guild, and Keep compares with it to see what must be written.
 */
#include "server/world/guilds.h"

#include "engine/random.h"
#include "guild/guild_membership.h"
#include "guild/user_guild_info.h"
#include "server/goods.h"
#include "server/main_servers.h"
#include "server/saved_parts.h"
#include "server/world/contests.h"
#include "server/world/mails.h"
#include "server/world/profiles.h"
#include "server/world/rules_turn.h"
#include "server/world/texts.h"
#include "social/chat_requests.h"

#include <algorithm>
#include <cmath>
#include <tuple>

using namespace CommonDefinition;

namespace {

constexpr int64_t longestPast = 30 * day;
constexpr int64_t pastOfJoined = 2 * day; // that a guild has when its first player comes
// A player who leads and was not seen for seven days loses the lead, if there is a member who came
// in the last three.
constexpr int64_t masterAway = 7 * day, heirSeen = 3 * day;

// Dealt guilds are meant to have at least so many, and nobody leaves of his own accord when so few
// are left.
constexpr int32_t fewestMembers = 5;
constexpr int32_t roomy = 10; // free places up to which newcomers come as they like
constexpr int64_t settling = 7 * day;
constexpr int32_t leavingOf = 40; // one of so many members, each day
constexpr int32_t leastShare = 3; // of what the weakest member reached: a newcomer has one of so many parts at least
// Each purpose has its own range of seeds, so that draws for one do not repeat in another. The
// gaps have to stay wider than the day numbers and season numbers added to them.
constexpr uint64_t aboutGuild = 6'000'000, aboutGuildDay = 7'000'000, aboutScore = 8'000'000, aboutMark = 9'000'000;

struct GuildTextsClass {
	std::vector<std::string> first;
	std::vector<std::string> second;
	std::vector<std::string> welcomes;
	std::vector<std::string> messages;
	FIELDS(GuildTextsClass, KeysByName(), first, second, welcomes, messages)
};

// Read once, at the first use. The references given out stay good afterwards.
const InBothLanguages<GuildTextsClass>& Texts() {
	static const auto texts = ReadTexts<InBothLanguages<GuildTextsClass>>("guilds.json");
	return texts;
}

// Counts through all pairs, the second part fastest: with 3 first and 4 second parts, index 5
// gives first[1] and second[1], and 0 to 11 give each pair once.
std::string NameAt(const GuildTextsClass& texts, uint64_t index) {
	return texts.first[index / texts.second.size() % texts.first.size()] + texts.second[index % texts.second.size()];
}

const std::string& AnyOf(Random& random, const std::vector<std::string>& texts) {
	return texts[size_t(random.Range(0, int32_t(texts.size())))];
}

// Who is in which guild that the server made up. Members have come about equally far.
struct Dealing {
	// Guilds are numbered from 1, so entry 0 stays empty.
	std::vector<std::vector<int32_t>> members; // by the guild's number
	std::vector<int32_t> ranks;                // the same; the strongest guild has the highest
	std::map<int32_t, int32_t> guilds;         // by the member's number
};

const Dealing& Deal(const Request& request) {
	const RulesTurn turn(request);
	Dealing& dealing = Game::Current().Slot<Dealing>();
	// Dealt once and then kept in the slot.
	if (!dealing.members.empty())
		return dealing;
	// A fixed time instead of the present one, so that the dealing does not depend on when it is
	// done.
	const Population population(request, DateTime());
	Random random(population.SeedOf(0, aboutGuild));
	std::vector<std::pair<float, int32_t>> people;
	for (const int32_t server : MainServers())
		for (int32_t i = 0; i < population.Count(); i++) {
			// Up to 0.7 on the logarithm is a factor of about 2: somebody at stage 100 can be
			// sorted like one at 200. That mixes neighbours without putting beginners among the
			// strongest.
			const int32_t number = Population::FirstNumber(server) + i, stage = population.StageOf(number);
			if (stage >= CAN_JOIN_GUILD_CLEAR_STAGE)
				people.emplace_back(std::log(float(stage)) + random.Range(0.0f, 0.7f), number);
		}
	std::ranges::sort(people);

	dealing.members.resize(Guilds::madeUp + 1);
	dealing.ranks.resize(Guilds::madeUp + 1);
	for (int32_t number = 1; number <= Guilds::madeUp; number++)
		dealing.ranks[size_t(number)] = number - 1;
	// A shuffle of entries 1 to `madeUp`, so that a guild's number says nothing about its
	// strength.
	for (size_t i = Guilds::madeUp; i > 1; i--)
		std::swap(dealing.ranks[i], dealing.ranks[size_t(random.Range(1, int32_t(i) + 1))]);
	for (size_t number = 1; number <= Guilds::madeUp; number++) {
		// Each rank begins at its own even share of the sorted people: of 5000 people for 100
		// guilds, rank 3 begins at 150. Shares must not be smaller than a guild, or the same
		// person would be dealt twice.
		const size_t first = size_t(dealing.ranks[number]) * people.size() / Guilds::madeUp;
		// One place is left free even in the largest.
		const int32_t count =
		    std::min(random.Range(fewestMembers, MAXIMUM_GUILD_MEMBER_COUNT + 1), MAXIMUM_GUILD_MEMBER_COUNT - 1);
		for (size_t i = first; i < std::min(first + size_t(count), people.size()); i++) {
			dealing.members[number].push_back(people[i].second);
			dealing.guilds[people[i].second] = int32_t(number);
		}
	}
	return dealing;
}

// What a guild that nobody knows yet reaches in a day, by attendance and research.
float PointsOfDay(size_t members) {
	// Ten members give 120 + 20 + 30 = 170, four give 48.
	return float(members) * 12 + (members >= 5 ? 20 : 0) + (members >= 10 ? 30 : 0);
}

// The same for all times, without anybody having to remember it.
struct MadeUpGuild {
	MadeUpGuild(const Request& request, int32_t number, DateTime time)
	    : population(request, time), number(number), time(time), members(Deal(request).members[size_t(number)]),
	      rank(float(Deal(request).ranks[size_t(number)]) / Guilds::madeUp) {}

	// Rank 0.5 with ten members on day 100 gives 300 + about 15,910 + 17,000. The power of 2.5
	// keeps most guilds low and lets a few stand out.
	int64_t Experience() const {
		return int64_t(300 + 90'000 * std::pow(rank, 2.5f) +
		               float(population.DaysSinceStart()) * PointsOfDay(members.size()));
	}

	int32_t Score(eGuildBattleType type, const Season& season) const {
		if (type == eGuildBattleType::Normal)
			return int32_t(Experience());
		// Season and type are in the seed, so luck stays the same through a season and the score
		// moves evenly from day to day.
		Random random(population.SeedOf(number, aboutScore + uint64_t(season.number) * 4 + uint64_t(type)));
		const float luck = random.Range(0.8f, 1.2f);
		const float days = float((time - season.start).count()) / float(day);
		if (type == eGuildBattleType::GuildExperience)
			return int32_t(PointsOfDay(members.size()) * days * luck);
		// Ratings rise above rank 0.3 and fall below it: ten members after ten days with a luck of
		// 1 gain 150 at rank 0.5 and lose 150 at rank 0.1.
		return firstRating + int32_t(float(members.size()) * 1.5f * days * (5 * rank - 1.5f) * luck);
	}

	// Two of five. The generator starts afresh at each call, so the answer for a guild does not
	// change.
	bool IsKorean() const { return Random(population.SeedOf(number, aboutGuild)).Range(0, 5) < 2; }
	const GuildTextsClass& OwnTexts() const { return Texts().In(IsKorean()); }
	// Name and mark need no members or scores, so they can be had without making the whole guild.
	GuildBadge Badge() const {
		return {number, NameAt(OwnTexts(), uint64_t(number) * 7 + population.SeedOf(0) % Guilds::madeUp),
		        Random(population.SeedOf(number, aboutMark)).Range(1, GuildMembership::marks + 1)};
	}

	Guild Make() const {
		// All draws below share this generator. A draw added or moved changes what follows it for
		// every guild.
		Random random(population.SeedOf(number, aboutGuild));
		const GuildTextsClass& texts = OwnTexts();
		Guild guild;
		guild.number = number;
		guild.name = Badge().name;
		guild.mark = Badge().mark;
		guild.language = IsKorean() ? eSupportLanguage::Korean : eSupportLanguage::English;
		guild.welcome = AnyOf(random, texts.welcomes);
		guild.message = AnyOf(random, texts.messages);
		guild.manualJoin = random.Range(0, 10) < 3;
		const int64_t now = time.time_since_epoch().count();
		for (size_t i = 0; i < members.size(); i++) {
			// Nine days apart, the oldest first as `members` demands: of ten, the first joined 90
			// days ago and the last 9. All are past `settling`.
			GuildMember& member = guild.Join(members[i], now - int64_t(members.size() - i) * 9 * day);
			// Join leaves it at 0 for those who are not players.
			member.lastSeen = population.LastPlayed(member.number).time_since_epoch().count();
			const std::chrono::year_month_day date(std::chrono::floor<std::chrono::days>(time));
			member.month = MonthOf(now);
			// Grows with the day of the month, since the hours count for this month: about 20 to
			// 90 on the tenth.
			member.hours = int32_t(float(unsigned(date.day())) * random.Range(2.0f, 9.0f));
		}
		guild.master = members.front();
		guild.experience = Experience();
		// Given as if earned so far, and spent at once, so that the levels suit the experience.
		guild.points = int32_t(guild.experience / 12);
		guild.SpendPoints();
		int64_t rest = guild.experience * 2;
		// Asked again for each type, because what was given to the earlier ones can open the next.
		for (size_t type = 0; type < guild.userExperience.size() && guild.Researches().user[type]->CanResearch();
		     type++) {
			// Two fifths of what is left, in whole researches: of 20,000 the first gets 8,000 and
			// the second 4,800, before rounding down.
			const int32_t part = int32_t(rest * 2 / 5) / UserGuildUserResearchInfo::expOfOne;
			guild.userExperience[type] = part * UserGuildUserResearchInfo::expOfOne;
			rest -= guild.userExperience[type];
		}
		const int32_t fights = (100 + population.DaysSinceStart()) * int32_t(members.size());
		// From 30 percent won at the lowest rank to nearly 70 at the highest.
		guild.wins = int32_t(float(fights) * (0.3f + 0.4f * rank));
		guild.losses = fights - guild.wins;
		for (const auto type : {eGuildBattleType::RepresentativeHero, eGuildBattleType::GuildExperience}) {
			const Season season = GuildContest::Of(type).SeasonAt(time);
			guild.scores.push_back({type, season.number, Score(type, season)});
		}
		// Advance goes on from here.
		guild.until = now;
		return guild;
	}

	const Population population;
	const int32_t number;
	const DateTime time;
	const std::vector<int32_t>& members;
	const float rank; // from 0 to 1
};

// Has to be defined before `openActs`, which keeps a pointer into it.
const std::string forgetGuild =
    "DELETE FROM saved WHERE account = ?1 AND part = " + std::to_string(SavedParts::record) + " AND key IN ('" +
    SavedParts::Key(&UserSaveDataOrgClass::guildNo) + "', '" + SavedParts::Key(&UserSaveDataOrgClass::guildName) +
    "', '" + SavedParts::Key(&UserSaveDataOrgClass::guildMark) +
    "') AND EXISTS (SELECT * FROM guild WHERE founder = ?1 AND request BETWEEN ?2 AND ?3)";

// The save record comes before the guild, because its condition looks for the guild's row.
const OpenActs openActs{
    {.takeBack = forgetGuild.c_str()}, // the founder's save record names it
    {.settle = "UPDATE guild SET request = 0 WHERE founder = ? AND request BETWEEN ? AND ?",
     .takeBack = "DELETE FROM guild WHERE founder = ? AND request BETWEEN ? AND ?"},
};

} // namespace

// -- reading and writing

Guilds::Guilds(const Request& request) : request(request), now(request.Seconds()) {
	// The order matters: applicants are judged by guilds that have reached the present, and Keep
	// writes the result of it all.
	Load();
	CatchUp();
	DecideOnApplicants();
	Keep();
}

void Guilds::Load() {
	Rows rows = request.database.Read("SELECT number, text FROM guild");
	while (rows.Next()) {
		const auto number = int32_t(rows.Number(0));
		texts[number] = rows.Text(1);
		Guild& guild = stored[number] = Util::Deserialize<Guild>(texts[number]).value();
		// Accounts can have been deleted.
		const std::vector<GuildMember> members = guild.members;
		// Goes through a copy, since Leave erases from the guild's own list. The text read stays
		// in `texts`, so that Keep notices who is gone.
		for (const GuildMember& member : members)
			if (member.IsPlayer() &&
			    request.database.ReadNumber("SELECT COUNT(*) FROM guild_member WHERE member = ?", member.number) == 0)
				guild.Leave(member.number);
	}
}

void Guilds::Keep() {
	Database& database = request.database;
	// A guild without members ends, and with it go its applications and its chat.
	std::erase_if(stored, [&](const auto& entry) {
		const Guild& guild = entry.second;
		const bool ends = guild.members.empty();
		if (ends) {
			database.Do("DELETE FROM guild WHERE number = ?", guild.number);
			database.Do("DELETE FROM guild_application WHERE guild = ?", guild.number);
			database.Do("DELETE FROM chat WHERE type = ? AND server = ?", eChatType::Guild, guild.number);
			database.Do("DELETE FROM chat_channel WHERE type = ? AND server = ?", eChatType::Guild, guild.number);
		}
		return ends;
	});
	for (auto& [number, guild] : stored) {
		// Empty for a guild that was just stored or founded, and after Advance made something
		// happen. Then it is written in any case.
		std::string& text = texts[number];
		// That time passed is no news.
		const int64_t until = std::exchange(guild.until, text.empty() ? 0 : Util::Deserialize<Guild>(text)->until);
		// Compared with the old `until`. If nothing else changed, the database keeps the old time,
		// and the next load goes through the same uneventful hours again.
		const bool isSame = Util::Serialize(guild) == text;
		guild.until = until;
		if (isSame)
			continue;
		text = Util::Serialize(guild);
		// The earliest moment at which something falls due: the end of a season not yet paid, or
		// of a player's research. Scores must belong to contests whose seasons end.
		int64_t next = std::numeric_limits<int64_t>::max();
		for (const GuildScore& score : guild.scores)
			if (!score.paid)
				next = std::min(
				    next, GuildContest::Of(score.type).SeasonWithNumber(score.season).end->time_since_epoch().count());
		database.Do("DELETE FROM guild_member WHERE guild = ?", number);
		for (const GuildMember& member : guild.members) {
			// The third value stays NULL for those who are not players.
			database.Do("INSERT INTO guild_member VALUES (?1, ?2, CASE WHEN ?3 THEN ?1 END, ?4, ?5)", member.number,
			            number, member.IsPlayer(), member.lastSeen, member.researchEnd);
			if (!member.IsPlayer())
				continue;
			if (member.research != GuildMember::noResearch)
				next = std::min(next, member.researchEnd);
			// A player's save record names his guild too and has to follow its name and mark.
			SavedParts parts(database, member.number);
			parts.SetMember(&UserSaveDataOrgClass::guildNo, Util::Serialize(number));
			parts.SetMember(&UserSaveDataOrgClass::guildName, Util::Serialize(guild.name));
			parts.SetMember(&UserSaveDataOrgClass::guildMark, Util::Serialize(guild.mark));
		}
		database.Do("UPDATE guild SET next = ?, text = ? WHERE number = ?", next, text, number);
	}
}

// Null for a number that is neither stored nor made up. A guild made here is kept for further
// calls, but does not become a stored one.
const Guild* Guilds::Find(int32_t number) {
	if (const auto found = stored.find(number); found != stored.end())
		return &found->second;
	if (number < 1 || number > madeUp)
		return nullptr;
	const auto [found, isNew] = made.try_emplace(number);
	if (isNew)
		found->second = MadeUpGuild(request, number, request.now).Make();
	return &found->second;
}

// Its last days are lived through, so that it has something to tell.
Guild& Guilds::Store(int32_t number) {
	if (const auto found = stored.find(number); found != stored.end())
		return found->second;
	// The empty text is filled by Keep.
	request.database.Do("INSERT INTO guild (number, name, next, text) VALUES (?, ?, 0, '')", number,
	                    NameKey(Find(number)->name));
	Guild& guild = stored[number] = MadeUpGuild(request, number, TimeAt(now - pastOfJoined)).Make();
	// After the world was made anew, people of other guilds can be among them.
	for (const GuildMember& member : std::vector(guild.members))
		if (std::ranges::any_of(stored,
		                        [&](const auto& one) { return one.first != number && one.second.Find(member.number); }))
			guild.Leave(member.number);
	// Advance draws the events of a single day, so the steps end at midnight: from day 1.25 to day
	// 2.5 they go to 2 and then to 2.5.
	for (int64_t time = guild.until; time < now; time = std::min(time + day - time % day, now))
		Advance(guild, std::min(time + day - time % day, now));
	return guild;
}

Guild& Guilds::Found(const std::string& name) {
	request.database.Do("INSERT INTO guild (name, next, founder, request, text) VALUES (?, 0, ?, ?, '')", NameKey(name),
	                    request.account.number, request.number);
	// Read directly after the insert, as another one would replace it.
	const auto number = int32_t(request.database.ReadNumber("SELECT last_insert_rowid()"));
	Guild& guild = stored[number];
	guild.number = number;
	guild.name = name;
	// He leads it but is not yet in it. He has to join before the next Keep, which ends guilds
	// without members.
	guild.master = request.account.number;
	guild.until = now;
	return guild;
}

Guild* Guilds::Joined() {
	// Asks the table, in which somebody who joined appears with the next Keep. Without a guild the
	// number is 0, which finds nothing.
	const auto number = int32_t(
	    request.database.ReadNumber("SELECT guild FROM guild_member WHERE account = ?", request.account.number));
	const auto found = stored.find(number);
	return found == stored.end() ? nullptr : &found->second;
}

Guild& Guilds::Own() {
	Guild* const guild = Joined();
	if (!guild)
		throw Refusal{Refusal::forbidden};
	return *guild;
}

Guild& Guilds::AsMaster() {
	Guild& guild = Own();
	if (guild.master != request.account.number)
		throw Refusal{Refusal::forbidden};
	return guild;
}

std::vector<int32_t> Guilds::Numbers() const {
	std::vector<int32_t> numbers;
	// Made-up ones are listed whether stored or not, and below only the founded ones are added, so
	// that no number comes twice.
	for (int32_t number = 1; number <= madeUp; number++)
		numbers.push_back(number);
	for (const auto& [number, guild] : stored)
		if (number > madeUp)
			numbers.push_back(number);
	return numbers;
}

bool Guilds::IsNameTaken(const std::string& name) const {
	const std::string key = NameKey(name);
	// Made-up guilds have no row until they are stored, so each name they could bear counts as
	// taken, in both languages.
	for (const GuildTextsClass* texts : {&Texts().Korean, &Texts().English})
		for (uint64_t i = 0; i < texts->first.size() * texts->second.size(); i++)
			if (NameKey(NameAt(*texts, i)) == key)
				return true;
	return request.database.ReadNumber("SELECT COUNT(*) FROM guild WHERE name = ?", key) > 0;
}

// -- members

int64_t Guilds::LastChange() {
	constexpr int64_t never = 946'684'800; // the year 2000
	if (const Guild* const guild = Joined())
		return guild->Find(request.account.number)->joined;
	// For somebody who never left a guild the date lies so far back that no delay holds him up.
	return std::max(
	    never, request.database.ReadNumber("SELECT guildLeft FROM account WHERE number = ?", request.account.number));
}

// By what they are just now, not as they were stored.
bool Guilds::IsMember(int32_t number) const {
	return std::ranges::any_of(stored, [&](const auto& one) { return one.second.Find(number); });
}

bool Guilds::MayJoin() {
	return !Joined() && now - LastChange() >= GUILD_REJOIN_DELAY_HOUR * hour;
}

bool Guilds::Takes(const Guild& guild, int32_t stage) const {
	// A guild of players takes anybody. Otherwise one member is enough: if the weakest is at stage
	// 300, stage 100 will do.
	const Population population(request);
	return guild.HasPlayers() || std::ranges::any_of(guild.members, [&](const GuildMember& member) {
		       return population.StageOf(member.number) / leastShare <= stage;
	       });
}

GuildMember& Guilds::Join(Guild& guild, int32_t member, int64_t time) {
	// Whoever joins gives up his applications to other guilds as well. Whether there is room must
	// be checked before.
	request.database.Do("DELETE FROM guild_application WHERE applicant = ?", member);
	return guild.Join(member, time);
}

void Guilds::Leave(Guild& guild, int32_t member, int64_t time) {
	guild.Leave(member);
	// Taken out at once, while those who join are written by Keep.
	request.database.Do("DELETE FROM guild_member WHERE member = ?", member);
	if (!Population::IsPlayersNumber(member))
		return;
	// From this time MayJoin reckons the delay.
	request.database.Do("UPDATE account SET guildLeft = ? WHERE number = ?", time, member);
	SavedParts parts(request.database, member);
	// The values are in serialised form, hence the quotes for an empty name.
	parts.SetMember(&UserSaveDataOrgClass::guildNo, "0");
	parts.SetMember(&UserSaveDataOrgClass::guildName, "\"\"");
	parts.SetMember(&UserSaveDataOrgClass::guildMark, "0");
}

// Players take their time. Other masters have decided when an application is due, and one who follows a player does so
// within a day.
void Guilds::DecideOnApplicants() {
	struct Application {
		int32_t guild;
		int32_t applicant;
		int64_t due;
	};
	// Collected first, because each decision writes to the same table.
	std::vector<Application> open;
	{
		Rows rows = request.database.Read(
		    "SELECT guild, applicant, due FROM guild_application WHERE due <= ? ORDER BY due", now);
		while (rows.Next())
			open.push_back({int32_t(rows.Number(0)), int32_t(rows.Number(1)), rows.Number(2)});
	}
	for (const auto& [number, applicant, due] : open) {
		const Guild* const guild = Find(number);
		const bool isPlayers = guild && Population::IsPlayersNumber(guild->master);
		// 0 means that the application waits for a player who leads.
		if (isPlayers && due == 0)
			continue;
		if (guild && (isPlayers || due == 0)) {
			// The lead has changed hands: under a player it waits with 0, under another master it
			// falls due between one second and a day from now.
			request.database.Do("UPDATE guild_application SET due = ? WHERE guild = ? AND applicant = ?",
			                    isPlayers ? 0 : now + 1 + int64_t(request.server.chance()) % day, number, applicant);
			continue;
		}
		// It is gone whatever comes of it, also when there is no room.
		request.database.Do("DELETE FROM guild_application WHERE guild = ? AND applicant = ?", number, applicant);
		const bool isPlayer = Population::IsPlayersNumber(applicant);
		// Players may take the last place that FreePlaces keeps for them. IsMember also catches a
		// second application of somebody who was taken in earlier in this loop.
		if (!guild || (isPlayer ? guild->IsFull() : guild->FreePlaces() == 0) || IsMember(applicant))
			continue;
		Join(Store(number), applicant, now);
		if (isPlayer)
			SendMail(request, applicant, "길드 가입이 완료되었습니다.", request.now, {});
	}
}

// Somebody who plays at that time, is in no guild, and came about as far as the master.
std::optional<int32_t> Guilds::DrawNewcomer(const Guild& guild, int64_t time, uint64_t seed) const {
	const Population population(request, TimeAt(time));
	const Dealing& dealing = Deal(request);
	Random random(seed);
	const std::optional<Person> master = FindAnybody(request, guild.master);
	// On the logarithm ratios count: next to a master at 100, stages 50 and 200 are equally far.
	const float wanted = std::log(float(std::max(master ? master->stage : 0, CAN_JOIN_GUILD_CLEAR_STAGE)));
	std::optional<int32_t> found;
	float distance = 0;
	// The nearest of up to 500 draws, or nobody if none fits.
	for (int tries = 0; tries < 500; tries++) {
		const auto server = MainServers()[size_t(random.Range(0, int32_t(MainServers().size())))];
		const int32_t number = Population::FirstNumber(server) + random.Range(0, population.Count());
		// Members of made-up guilds that are not stored are known from the dealing alone. For
		// stored ones IsMember below has the truth, as people may have left.
		const auto dealt = dealing.guilds.find(number);
		if (population.LastPlayed(number) != TimeAt(time) ||
		    (dealt != dealing.guilds.end() && !stored.contains(dealt->second)))
			continue;
		const int32_t stage = population.StageOf(number);
		const float from = std::abs(std::log(float(std::max(stage, 1))) - wanted);
		if (stage >= CAN_JOIN_GUILD_CLEAR_STAGE && (!found || from < distance) && !IsMember(number)) {
			found = number;
			distance = from;
		}
	}
	return found;
}

// -- their life

struct Guilds::Event {
	enum Kind { Seen, Fights, Attacked, Newcomer, Leaves, Spends, MasterIsAway };

	int64_t time = 0;
	Kind kind{};
	int32_t member = 0;
	// Drawn when the event is listed, so that what happens in one does not shift the draws of the
	// others.
	uint64_t seed = 0;
};

// Day by day and all together, since they compete.
void Guilds::CatchUp() {
	int64_t time = now;
	for (auto& [number, guild] : stored) {
		// What lies further back than `longestPast` is skipped.
		guild.until = std::max(guild.until, now - longestPast);
		time = std::min(time, guild.until);
	}
	while (time < now) {
		// To the next midnight at most. Guilds that are further ahead are left alone by Advance
		// until the time reaches them.
		time = std::min(time + day - time % day, now);
		for (auto& [number, guild] : stored)
			Advance(guild, time);
		// After all have come to the same moment, because the ladder compares them.
		PaySeasons(time);
	}
}

// At most to the end of the day.
void Guilds::Advance(Guild& guild, int64_t to) {
	const int64_t from = guild.until, today = from - from % day;
	if (from >= to)
		return;
	const Population population(request, TimeAt(to));
	std::vector<Event> events;
	const auto add = [&](int64_t time, Event::Kind kind, int32_t member, Random& random) {
		events.push_back({time, kind, member, uint64_t(random.Range(0, std::numeric_limits<int32_t>::max()))});
	};
	// The whole day is drawn each time, and further down only what falls between `from` and `to`
	// happens. A day lived in several parts thus has the same events as one lived at once.
	for (const GuildMember& member : guild.members) {
		const auto comes = member.IsPlayer() ? std::nullopt : population.FirstPlayed(member.number, TimeAt(today));
		if (!comes)
			continue;
		// Each has his own generator for the day, so that others who join or leave do not change
		// what he does.
		Random random(population.SeedOf(member.number, aboutGuildDay + uint64_t(today / day)));
		const int64_t begin = comes->time_since_epoch().count() + 1;
		add(begin, Event::Seen, member.number, random);
		// Up to the day's number of battles, 700 seconds apart.
		for (int32_t fight = random.Range(0, GUILD_BATTLE_COUNT_PER_DAY + 1); fight > 0; fight--)
			add(begin + fight * 700, Event::Fights, member.number, random);
		if (random.Range(0, leavingOf) == 0)
			add(begin + 300, Event::Leaves, member.number, random);
	}
	Random random(population.SeedOf(guild.number, aboutGuildDay + uint64_t(today / day)));
	for (int32_t attack = random.Range(1, 5); attack > 0; attack--)
		add(today + random.RangeLong(1, day), Event::Attacked, 0, random);
	for (int32_t newcomer = random.Range(1, 3); newcomer > 0; newcomer--)
		add(today + random.RangeLong(1, day), Event::Newcomer, 0, random);
	// A second after midnight, because an event at `from` itself no longer counts.
	add(today + 1, Event::MasterIsAway, 0, random);
	add(today + 20 * hour, Event::Spends, 0, random);
	// Two more may come 150 and 420 seconds after the founding while fewer than three are in it.
	// On later days these times lie before `from`.
	if (const GuildMember* const founder = guild.number > madeUp ? guild.Find(guild.master) : nullptr)
		for (const int64_t after : {150, 420}) // a new guild is noticed
			if (guild.members.size() < 3)
				add(founder->joined + after, Event::Newcomer, 0, random);

	// Stable, so that events of the same second keep their order every time.
	std::ranges::stable_sort(events, {}, &Event::time);
	for (const Event& event : events)
		if (event.time > from && event.time <= to) {
			// Before the event, so that a member whose research has just ended is free to start
			// the next.
			FinishResearches(guild, event.time);
			Happen(guild, event);
			texts[guild.number].clear(); // it must not happen again, also when the guild is the same after it
		}
	FinishResearches(guild, to);
	guild.until = to;
}

void Guilds::Happen(Guild& guild, const Event& event) {
	Random random(event.seed);
	// Null when he has left since the day's events were listed.
	GuildMember* const member = guild.Find(event.member);
	const auto fight = [&](bool isAttacked) {
		const Dealing& dealing = Deal(request);
		const int32_t opponent = random.Range(1, madeUp + 1);
		if (opponent == guild.number)
			return;
		// The first dealt to the opponent, who is also its master when it is made up.
		const auto attacker = isAttacked ? dealing.members[size_t(opponent)][0] : event.member;
		// The weakest win one of five, as their ratings tell, and the strongest lose one.
		const double own = PowerOf(guild.number), both = own + PowerOf(opponent);
		// Equal guilds win half: 0.2 + 0.6 * 0.5. One three times as strong wins 65 of a hundred.
		const bool won = random.Range(0.0f, 1.0f) < 0.2f + 0.6f * float(own / both);
		// Being attacked is told in the log but costs or brings no rating.
		const int32_t change = isAttacked ? 0 : guild.Fight(attacker, won, event.time);
		request.database.Do("INSERT INTO guild_fight (guild, attacked, attacker, opponent, time, result, change) "
		                    "VALUES (?, ?, ?, ?, ?, ?, ?)",
		                    guild.number, isAttacked, attacker, opponent, event.time, won ? 1 : 2, change);
	};
	switch (event.kind) {
	case Event::Seen:
		if (!member)
			return;
		guild.Attend(*member, event.time);
		// The later ones open with the earlier ones.
		for (int32_t type = random.Range(0, int32_t(guild.userExperience.size())); type >= 0; type--)
			if (guild.StartResearch(*member, eUserResearchType(type), event.time) > 0)
				return;
		return;
	case Event::Fights:
		if (member && guild.CanFight())
			fight(false);
		return;
	case Event::Attacked:
		if (guild.CanFight())
			fight(true);
		return;
	case Event::Newcomer: {
		// The more room, the likelier: with 3 free places three of ten come, with ten or more each
		// one, if somebody suitable is found.
		const auto newcomer =
		    random.Range(0, roomy) < guild.FreePlaces() ? DrawNewcomer(guild, event.time, event.seed) : std::nullopt;
		if (!newcomer)
			return;
		// He only applies, and the player who leads decides.
		if (guild.manualJoin && Population::IsPlayersNumber(guild.master)) {
			request.database.Do("INSERT OR IGNORE INTO guild_application VALUES (?, ?, NULL, 0)", guild.number,
			                    *newcomer);
			return;
		}
		GuildMember& joined = Join(guild, *newcomer, event.time);
		// Counts as his first visit, since Join left `lastSeen` at 0.
		guild.Attend(joined, event.time);
		(void)guild.StartResearch(joined, eUserResearchType::StageDefence, event.time);
		return;
	}
	case Event::Leaves:
		if (member && member->number != guild.master && event.time - member->joined >= settling &&
		    guild.members.size() > fewestMembers)
			Leave(guild, member->number, event.time);
		return;
	case Event::Spends:
		// A player decides himself what his points are for.
		if (!Population::IsPlayersNumber(guild.master))
			guild.SpendPoints();
		return;
	case Event::MasterIsAway: {
		const GuildMember* const master = guild.Find(guild.master);
		if (!master || !master->IsPlayer() || event.time - master->lastSeen < masterAway)
			return;
		guild.awayMaster = *master;
		guild.masterChange = event.time;
		// The first found is the oldest, as the members are in the order of joining.
		const auto heir = std::ranges::find_if(guild.members, [&](const GuildMember& one) {
			return one.number != guild.master && event.time - one.lastSeen <= heirSeen;
		});
		if (heir == guild.members.end())
			return;
		// The number is copied and the lead handed over before Leave, which erases from the list
		// and would otherwise give the lead to the oldest, seen or not.
		const int32_t next = heir->number, before = std::exchange(guild.master, next);
		SendMail(request, before, "길드 마스터가 변경되었습니다.", TimeAt(event.time), {});
		Leave(guild, before, event.time);
		SendMail(request, before, lostPlace, TimeAt(event.time), {});
	}
	}
}

void Guilds::FinishResearches(Guild& guild, int64_t to) {
	for (GuildMember& member : guild.members) {
		if (member.research == GuildMember::noResearch || member.researchEnd > to)
			continue;
		const int64_t hours = (member.researchEnd - member.researchStart) / hour;
		guild.FinishResearch(member);
		// A player keeps `researchEnd` until he has seen it; for the others it is cleared at once.
		// The mail bears the time of the end, not of the catching up.
		if (member.IsPlayer())
			SendMail(request, member.number, "길드 연구", TimeAt(member.researchEnd),
			         {{eAssetType::Gold, hours * GUILD_RESEARCH_COMPLETED_REWARD_GOLD_PER_HOUR}});
		else
			member.researchEnd = 0;
	}
}

void Guilds::PaySeasons(int64_t time) {
	for (auto& [number, guild] : stored)
		for (GuildScore& score : guild.scores) {
			const GuildContest& contest = GuildContest::Of(score.type);
			const Season season = contest.SeasonWithNumber(score.season);
			if (score.paid || season.end > TimeAt(time))
				continue;
			// Paying changes no score, so it does not matter which guild comes first.
			const std::vector<Place> ladder = LadderOf(score.type, score.season);
			// The guild is in this ladder because it has a score for that season. Index 0 is place
			// 1.
			const auto place = std::ranges::find(ladder, guild.number, &Place::number) - ladder.begin();
			const GuildBattleRewardAsset reward = contest.RewardOf(GuildContest::TierOf(int32_t(place) + 1));
			score.paid = true;
			guild.points += reward.guildPointAmount;
			// The points go to the guild, the mail to players who were in it before the season
			// ended.
			for (const GuildMember& member : guild.members)
				if (member.IsPlayer() && TimeAt(member.joined) < *season.end)
					SendMail(request, member.number, "길드전 보상", *season.end, {{reward.asset[0], reward.amount[0]}});
		}
}

// -- ladders

std::vector<Guilds::Place> Guilds::LadderOf(eGuildBattleType type, int32_t number) {
	const GuildContest& contest = GuildContest::Of(type);
	const Season season = contest.SeasonWithNumber(number);
	// For a past season its last second, so that made-up guilds show what they had reached at the
	// end.
	const DateTime time = season.Latest(request.now);
	const bool isCurrent = season.number == contest.SeasonAt(request.now).number;
	std::vector<Place> places;
	for (const int32_t one : Numbers()) {
		// Stored guilds count with what they really have. A made-up one that was stored later has
		// no score of older seasons and gets a computed one. In the current season a stored guild
		// without a score is left out.
		const auto found = stored.find(one);
		if (found != stored.end() && type == eGuildBattleType::Normal)
			places.push_back({int32_t(found->second.experience), one});
		else if (const GuildScore* const score = found == stored.end() ? nullptr : found->second.ScoreOf(type, number))
			places.push_back({score->score, one});
		else if (one <= madeUp && (found == stored.end() || !isCurrent))
			places.push_back({MadeUpGuild(request, one, time).Score(type, season), one});
	}
	// The highest score first, and among equals the lower number.
	std::ranges::sort(places, {}, [](const Place& place) { return std::tuple(-place.score, place.number); });
	return places;
}

eRankGrade Guilds::GradeOf(eGuildBattleType type, int32_t score) {
	// Points for each grade, in the order of `eGuildBattleType`. With steps of 100, a score 250
	// above the start gives grade 2; below the start it stays 0.
	constexpr int32_t steps[] = {12'000, 100, 300};
	const int32_t first = type == eGuildBattleType::RepresentativeHero ? firstRating : 0;
	return eRankGrade(std::clamp((score - first) / steps[size_t(type)], 0, int32_t(eRankGrade::Challenger)));
}

double Guilds::PowerOf(int32_t guild) const {
	std::vector<int32_t> members;
	// A guild that is not stored must be a made-up one, as its number is an index into the
	// dealing.
	if (const auto found = stored.find(guild); found == stored.end())
		members = Deal(request).members[size_t(guild)];
	else
		for (const GuildMember& member : found->second.members)
			members.push_back(member.number);
	const Population population(request);
	double power = 0;
	for (const int32_t member : members) {
		// A player's stage comes from his account, everybody else's from the population of the
		// present.
		const auto player =
		    Population::IsPlayersNumber(member) ? FindAnybody(request, member) : std::optional<Person>();
		power += double(PowerAtStage(request, player ? player->stage : population.StageOf(member)));
	}
	return power;
}

// Works without Guilds and so without catching up: it tells what was last kept.
GuildBadge GuildBadgeOf(const Request& request, int32_t member) {
	Database& database = request.database;
	if (const int64_t number = database.ReadNumber("SELECT guild FROM guild_member WHERE member = ?", member)) {
		const Guild guild =
		    Util::Deserialize<Guild>(*database.ReadText("SELECT text FROM guild WHERE number = ?", number)).value();
		return {guild.number, guild.name, guild.mark};
	}
	// Once players know a guild, everybody in it is stored.
	const auto dealt = Deal(request).guilds.find(member);
	// If the guild he was dealt to is stored and the table does not have him, he has left it and
	// bears no badge.
	if (dealt == Deal(request).guilds.end() ||
	    database.ReadNumber("SELECT COUNT(*) FROM guild WHERE number = ?", dealt->second) > 0)
		return {};
	return MadeUpGuild(request, dealt->second, request.now).Badge();
}
