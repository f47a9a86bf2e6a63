/*
 * Shows anybody by number: a player from his saved parts, and made-up people from a save built on
 * the spot out of Population, a simulated team, standing and guild. The guild view and the power
 * functions work on such a profile or on the same simulated team. Two caches live in slots of the
 * current game, head heroes for one day and powers by stage, and a RulesTurn is taken before
 * either is touched. A player's save that cannot be read makes his profile nothing and his power
 * 0.
 */
#include "server/world/profiles.h"

#include "data/common_definition.h"
#include "data/stages.h"
#include "data/user_data.h"
#include "engine/random.h"
#include "heroes/simulated_gear.h"
#include "heroes/team_formation.h"
#include "heroes/user_character_data.h"
#include "server/json_text.h"
#include "server/main_servers.h"
#include "server/saved_parts.h"
#include "server/world/guilds.h"
#include "server/world/ladders.h"
#include "server/world/rules_turn.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace {

constexpr float farthestStage = 30'000;
constexpr int32_t bestBlessing = 25;

// Grows with the logarithm: stage 1'000 with 25 levels gives 0.67 * 25, so 16. The clamp lifts
// stage 1 to level 1 and holds stages beyond farthestStage, which Population can give, at the top.
int32_t LevelOf(int32_t stage, int32_t most) {
	return std::clamp(int32_t(std::log(float(stage)) / std::log(farthestStage) * float(most)), 1, most);
}

// The hero at the head of the formation stands for the player in his guild.
void PutFirst(UserData& player, eUnitID hero) {
	const auto team = player.Get<UserCharacterData>().GetAllocatedCharacterList(-1);
	const auto head = std::ranges::find(team, hero, &UserCharacterInfo::unitID);
	// Also stops an empty team, for which front below would be invalid.
	if (head == team.begin() || head == team.end())
		return;
	const auto formation = size_t(player.userSaveData.teamFormatinoIndex);
	std::swap((*head)->position[formation], team.front()->position[formation]);
}

SaveDataClass ProfileOfPerson(const Request& request, const Person& person, std::optional<int32_t> head = {}) {
	const MyPvPInfoClass standing = StandingOf(request, person);
	const RulesTurn turn(request);
	UserData player{SaveDataClass()};
	UserSaveData& save = player.userSaveData;
	save.no = person.number;
	save.server = person.server;
	save.nickName = person.nickname;
	save.settingNickname = true;
	save.portraitIndex = person.portrait;
	save.location = person.country;
	save.createDate = person.created;
	save.rs[0] = person.stage;
	// Has to go upwards, since each region takes a third of the one before: 900 gives 300, then
	// 100.
	for (size_t region = 1; region < save.rs.size(); region++)
		if (Util::CanEnterStageMode(player, eStageMode(region)))
			save.rs[region] = std::max(save.rs[region - 1] / 3, 1);
	save.cs = save.ms = save.rs;
	save.vipLevel = LevelOf(person.stage, CommonDefinition::MAX_SHOES_LEVEL);
	save.adVipLevel = LevelOf(person.stage, bestBlessing);
	save.myPvPInfo = standing;
	const GuildBadge guild = GuildBadgeOf(request, person.number);
	save.guildNo = guild.number;
	save.guildName = guild.name;
	save.guildMark = guild.mark;
	save.badgeLevel = int32_t(BadgeOf(request, person));
	// HeadHeroOf and PowerOf build the team from the same seed and stage. If one of the three
	// changes alone, the profile no longer fits the hero or the power that they give.
	Util::MakeSimulatedTeam(player, Population(request).SeedOf(person.number), person.stage);
	if (head)
		PutFirst(player, eUnitID(*head));
	return player.ToBundle(1);
}

SaveDataClass ProfileOfPlayer(const Request& request, int32_t number) {
	const SavedParts parts(request.database, number);
	// The record goes out to others, so a new private field has to be cleared below as well. One
	// that does not parse throws from value, and ProfileOf turns that into nothing.
	auto record = Util::Deserialize<UserSaveDataOrgClass>(parts.Text(SavedParts::record)).value();
	record.userID.clear();
	record.useDeviceModel.clear();
	record.saveToken.clear();
	record.vendor.clear();
	record.nickName = parts.Nickname();
	SaveDataClass bundle;
	bundle.parts[SavedParts::record] = Util::Serialize(record);
	for (const int part : {SavedParts::heroes, SavedParts::runes, SavedParts::artifacts})
		bundle.parts[size_t(part)] = parts.Text(part);
	return bundle;
}

bool IsPlayer(const Request& request, int32_t number) {
	return request.database.ReadNumber("SELECT COUNT(*) FROM account WHERE number = ? AND userID <> ''", number) > 0;
}

// Of people, as long as the day lasts.
struct HeadHeroes {
	std::chrono::sys_days day;
	std::map<int32_t, int32_t> heroes;
};

// The powers at some stages, worked out where somebody asks for them. Teams grow in steps.
struct PowerCurve {
	static constexpr float pointsOfDouble = 8;
	static constexpr int32_t lastPoint = 120;
	static constexpr int32_t teams = 2; // of which none is like the other

	std::map<int32_t, int64_t> points;

	// Eight points make a doubling: point 80 is stage 1'024, and lastPoint is 32'768.
	static int32_t StageOf(int32_t point) { return int32_t(std::exp2(float(point) / pointsOfDouble)); }
	int64_t At(int32_t point) {
		// Only a new point runs the loop. Each team adds its power divided by the number of teams,
		// so the sum is their average.
		const auto [found, isNew] = points.try_emplace(point);
		for (int32_t seed = 0; isNew && seed < teams; seed++) {
			UserData player{SaveDataClass()};
			Util::MakeSimulatedTeam(player, uint64_t(seed), StageOf(point));
			found->second += player.Get<UserCharacterData>().GetTotalBattlePower(0) / teams;
		}
		return found->second;
	}
};

} // namespace

std::optional<Person> FindAnybody(const Request& request, int32_t number) {
	const int32_t server = Population::ServerOf(number);
	if (!IsMainServer(server))
		return std::nullopt;
	// A number from the players' range without an account goes to Find too, which has nobody
	// beyond Count.
	if (!IsPlayer(request, number))
		return Population(request).Find(server, number);
	const SavedParts parts(request.database, number);
	Person person{server, number, parts.Nickname()};
	person.portrait = int32_t(JsonText::Number(parts.Member(&UserSaveDataOrgClass::portraitIndex)));
	person.country = Util::Deserialize<std::string>(parts.Member(&UserSaveDataOrgClass::location)).value_or("");
	person.created = Accounts(request.database).WithNumber(number).created;
	const std::string stages = parts.Member(&UserSaveDataOrgClass::rs);
	// An empty list leaves stage 0, and a number beyond 32 bits is held at the limit.
	if (const auto byRegion = JsonText::Elements(stages); !byRegion.empty())
		person.stage = int32_t(std::clamp<int64_t>(JsonText::Number(byRegion[0]), 0, INT32_MAX));
	return person;
}

std::optional<SaveDataClass> ProfileOf(const Request& request, int32_t number) {
	if (IsPlayer(request, number)) {
		try {
			return ProfileOfPlayer(request, number);
		} catch (const std::exception&) {
			return std::nullopt;
		}
	}
	const std::optional<Person> person = FindAnybody(request, number);
	return person ? std::optional(ProfileOfPerson(request, *person)) : std::nullopt;
}

int32_t HeadHeroOf(const Request& request, int32_t number) {
	if (Population::IsPlayersNumber(number))
		return int32_t(
		    JsonText::Number(SavedParts(request.database, number).Member(&UserSaveDataOrgClass::representationHeroID)));
	const RulesTurn turn(request);
	HeadHeroes& known = Game::Current().Slot<HeadHeroes>();
	const auto today = std::chrono::floor<std::chrono::days>(request.now);
	// Population counts whole days, so the stages of people change at midnight and a hero worked
	// out once holds until then. A new day drops the whole map.
	if (known.day != today)
		known = {today, {}};
	const auto [found, isNew] = known.heroes.try_emplace(number);
	if (isNew) {
		const Population population(request);
		UserData player{SaveDataClass()};
		const uint64_t seed = population.SeedOf(number);
		Util::MakeSimulatedTeam(player, seed, population.StageOf(number));
		const auto team = player.Get<UserCharacterData>().GetAllocatedCharacterList(0);
		found->second = int32_t(team[seed % team.size()]->unitID); // each shows another one
	}
	return found->second;
}

std::optional<SaveDataClass> ProfileForGuild(const Request& request, int32_t number) {
	if (!Population::IsPlayersNumber(number)) {
		const std::optional<Person> person = FindAnybody(request, number);
		return person ? std::optional(ProfileOfPerson(request, *person, HeadHeroOf(request, number))) : std::nullopt;
	}
	const auto profile = ProfileOf(request, number);
	if (!profile)
		return profile;
	const int32_t head = HeadHeroOf(request, number);
	const RulesTurn turn(request);
	try {
		// Works on an unpacked copy, so the stored formation stays. A head hero who is not in the
		// team changes nothing.
		UserData player(*profile);
		PutFirst(player, eUnitID(head));
		return player.ToBundle(1);
	} catch (const std::exception&) {
		return std::nullopt;
	}
}

int64_t PowerOf(const Request& request, int32_t number) {
	const RulesTurn turn(request);
	try {
		// For a player without a profile value throws, and the catch below makes that 0. People
		// need no full profile, as their team follows from seed and stage.
		UserData player{Population::IsPlayersNumber(number) ? ProfileOf(request, number).value() : SaveDataClass()};
		if (!Population::IsPlayersNumber(number)) {
			const Population population(request);
			Util::MakeSimulatedTeam(player, population.SeedOf(number), population.StageOf(number));
		}
		return player.Get<UserCharacterData>().GetTotalBattlePower(player.userSaveData.teamFormatinoIndex);
	} catch (const std::exception&) {
		return 0;
	}
}

int64_t BestPowerOf(const Request& request, int32_t player) {
	const RulesTurn turn(request);
	try {
		UserData model(ProfileOf(request, player).value());
		TeamFormation team(model.Get<UserCharacterData>());
		team.SetPosition(model.userSaveData.teamFormatinoIndex);
		// The seed is fixed, so asking again about the same save brings in no new chance.
		Random anyPlan(0);
		team.SetAutoPosition(anyPlan);
		return team.GetBattlePower();
	} catch (const std::exception&) {
		return 0;
	}
}

int64_t PowerAtStage(const Request& request, int32_t stage) {
	const RulesTurn turn(request);
	// The max keeps the logarithm defined for stage 0. Stage 1'000 gives 79.7, rounded to point
	// 80, so the answer is the power at stage 1'024.
	return Game::Current().Slot<PowerCurve>().At(
	    int32_t(std::lround(std::log2(float(std::max(stage, 1))) * PowerCurve::pointsOfDouble)));
}

// Searches for the first point with at least this power, which relies on powers that do not fall
// as stages rise; a power above them all ends at lastPoint. Between points of 100 and 400 the
// border is the geometric mean, 200: a power of 150 steps back to the lower point, and 250 stays
// at the upper. Doubles keep these products from overflowing.
int32_t StageWithPower(const Request& request, int64_t power) {
	const RulesTurn turn(request);
	PowerCurve& curve = Game::Current().Slot<PowerCurve>();
	int32_t from = 0, to = PowerCurve::lastPoint;
	while (from < to) {
		const int32_t middle = (from + to) / 2;
		if (curve.At(middle) < power)
			from = middle + 1;
		else
			to = middle;
	}
	// Where teams take a step, the nearer end of it.
	if (from > 0 && double(power) * double(power) < double(curve.At(from - 1)) * double(curve.At(from)))
		from--;
	return PowerCurve::StageOf(from);
}
