/*
 * Works out made-up inhabitants from their number, a stored world seed and the days since the
 * world began. The constructor reads seed and start, or stores them the first time, and sets the
 * day count that other methods build on. SeedOf feeds a fresh Random for each question, so answers
 * do not depend on the order of calls. Find gathers them into a Person, and Draw picks a number
 * and hands it to Find.
 */
#include "server/world/population.h"

#include "engine/random.h"
#include "server/world/names.h"

#include <algorithm>
#include <cmath>

namespace {

// Server 3 has the numbers from 300'001, and its players those above 350'000. Names::count holds
// people at 45'000, below the players.
constexpr int32_t numbersOfServer = 100'000, numbersBeforePlayers = 50'000;
constexpr int32_t peopleAtStart = 2'500, newPeopleADay = 5;
constexpr int32_t portraits = 52;
constexpr uint64_t aboutSkill = 1, aboutHours = 2, aboutLength = 3, aboutDaysOff = 11'000'000;

// Which share of the people came less far than a stage.
struct Reach {
	float share;
	float stage;
};
constexpr Reach reaches[] = {{0, 1}, {0.3f, 100}, {0.55f, 500}, {0.8f, 5'000}, {0.95f, 20'000}, {1, 30'000}};
constexpr float farthestReach = std::end(reaches)[-1].stage;

// Interpolates on a logarithmic scale: a share of 0.4 lies 0.4 of the way from 0.3 to 0.55, so the
// stage is 100 * 5^0.4, about 190. The entry with share 0 ensures that there is one before next.
float StageAt(float share) {
	const Reach* const next = std::ranges::upper_bound(reaches, share, {}, &Reach::share);
	if (next == std::end(reaches))
		return next[-1].stage;
	return next[-1].stage *
	       std::pow(next->stage / next[-1].stage, (share - next[-1].share) / (next->share - next[-1].share));
}

// Of a value that comes closer and closer to its end: how much of the way is done.
float Approach(int32_t days, float time) {
	return 1 - std::exp(-float(days) / time);
}

// What follows from the seed alone.
struct Life {
	explicit Life(uint64_t seed) : Life(Random(seed)) {}

	// The members draw from one Random in the order of their declaration, so moving one gives
	// everybody another life.
	const int32_t portrait;
	const size_t country;
	const float reach; // the stage that he reaches in time, or had reached when the world was made
	const float pace;
	const int32_t second; // of the day on which he began
	const float zeal;     // from 0 for one who had enough then to 1 for one who goes on to the end

private:
	explicit Life(Random random)
	    : portrait(random.Range(1, portraits + 1)), country(size_t(random.Range(0, int32_t(Countries().size())))),
	      reach(StageAt(random.Range(0.0f, 1.0f))), pace(random.Range(0.5f, 1.5f)), second(random.Range(0, 86'400)),
	      zeal(std::pow(random.Range(0.0f, 1.0f), 3.0f)) {}
};

} // namespace

Population::Population(const Request& request, DateTime time) : request(request), time(time) {
	Database& database = request.database;
	const auto read = [&](const char* name) {
		return database.ReadText("SELECT value FROM setting WHERE name = ?", name);
	};
	auto storedSeed = read("worldSeed"), storedStart = read("worldStart");
	if (!storedSeed)
		database.Do("INSERT INTO setting VALUES ('worldSeed', ?)",
		            *(storedSeed = std::to_string(request.server.chance())));
	if (!storedStart)
		database.Do("INSERT INTO setting VALUES ('worldStart', ?)", *(storedStart = request.Now()));
	seed = uint32_t(std::stoul(*storedSeed));
	// Cut to midnight, so that the day count changes at midnight too. A time before the start
	// counts as day 0.
	start = std::chrono::floor<std::chrono::days>(Util::TryDateTimeParse(*storedStart).value_or(request.now));
	days = std::max(int32_t(std::chrono::floor<std::chrono::days>(time - start).count()), 0);
}

uint64_t Population::SeedOf(int32_t number, uint64_t about) const {
	// The factor is odd, so different topics give different offsets even when the product wraps
	// around. Topic 0 is the seed of a Life.
	return (uint64_t(seed) << 32 | uint32_t(number)) + about * 0xD1B54A32D192ED03;
}

int32_t Population::Count() const {
	return std::min(peopleAtStart + days * newPeopleADay, Names::count);
}

int32_t Population::FirstNumber(int32_t server) {
	return server * numbersOfServer + 1;
}

int32_t Population::ServerOf(int32_t number) {
	return number / numbersOfServer;
}

bool Population::IsPlayersNumber(int32_t number) {
	return number % numbersOfServer > numbersBeforePlayers;
}

int32_t Population::StageOf(int32_t number) const {
	const Life life(SeedOf(number));
	// How far somebody came is the logarithm of his stage. More than half of the way takes days, and the rest months.
	constexpr float quickly = 0.6f;
	const float months = 60 / life.pace;
	if (number % numbersOfServer > peopleAtStart) {
		// The age is 0 on the day of joining, hence the 1. With reach 1'000 and pace 1 the
		// exponent is then about 0.46, which gives stage 24.
		const int32_t played = AgeOf(number) + 1;
		return int32_t(
		    std::pow(life.reach, quickly * Approach(played, 0.7f) + (1 - quickly) * Approach(played, months)));
	}
	// On day 0 these people stand at their reach. With zeal 1 they approach the farthest one, and
	// the last factor adds up to a third of pace on top, so stages can pass 30'000.
	const float ahead = std::pow(farthestReach / life.reach, life.zeal * Approach(days, months));
	return int32_t(life.reach * ahead * (1 + life.pace / 3 * Approach(days, 300)));
}

int32_t Population::DayOfJoining(int32_t number) const {
	const int32_t index = number % numbersOfServer - 1;
	// Has to agree with Count: on day 1 there are 2'505 people, and the indexes 2'500 to 2'504
	// give day 1.
	if (index >= peopleAtStart)
		return (index - peopleAtStart) / newPeopleADay + 1;
	// Of those who were there when the world was made, who came far had played long.
	const Life life(SeedOf(number));
	// Falls before day 0 for everybody: a reach of 1 gives -1, and 30'000 with pace 1 gives -601.
	return -1 - int32_t(600 * life.pace * std::pow(std::log(life.reach) / std::log(farthestReach), 2.5f));
}

int32_t Population::AgeOf(int32_t number) const {
	return days - DayOfJoining(number);
}

float Population::SkillOf(int32_t number) const {
	return Random(SeedOf(number, aboutSkill)).Range(0.0f, 1.0f);
}

// They can last beyond midnight.
struct Population::Hours {
	Hours(const Population& population, int32_t number)
	    : population(population), number(number), begin(Random(population.SeedOf(number, aboutHours)).Range(0, 86'400)),
	      length(Random(population.SeedOf(number, aboutLength)).Range(3'600, 6 * 3'600)) {}

	bool IsOff(std::chrono::sys_days day) const {
		// The date goes into the seed, so each day has its own draw, with one chance in ten of a
		// day off.
		return Random(population.SeedOf(number, aboutDaysOff + uint64_t(day.time_since_epoch().count())))
		           .Range(0, 10) == 0;
	}

	const Population& population;
	const int32_t number;
	const std::chrono::seconds begin;
	const std::chrono::seconds length;
};

DateTime Population::LastPlayed(int32_t number) const {
	const Hours hours(*this, number);
	// Subtracting begin finds the day whose hours started last. With hours from 23:00 to 2:00,
	// 1:00 still belongs to the day before. The result equals time exactly while he plays, which
	// Draw tests.
	auto day = std::chrono::floor<std::chrono::days>(time - hours.begin);
	while (hours.IsOff(day))
		day -= std::chrono::days(1);
	return std::min(time, day + hours.begin + hours.length);
}

std::optional<DateTime> Population::FirstPlayed(int32_t number, DateTime midnight) const {
	const Hours hours(*this, number);
	const auto today = std::chrono::floor<std::chrono::days>(midnight), before = today - std::chrono::days(1);
	// Hours that run over from the day before make him play from midnight on, even when today is a
	// day off.
	if (before + hours.begin + hours.length > today && !hours.IsOff(before))
		return today;
	return hours.IsOff(today) ? std::nullopt : std::optional<DateTime>(today + hours.begin);
}

std::optional<Person> Population::Find(int32_t server, int32_t number) const {
	const int32_t first = FirstNumber(server);
	if (number < first || number >= first + Count())
		return std::nullopt;
	const int32_t index = number - first;
	const Life life(SeedOf(number));
	Person person{server, number};
	person.portrait = life.portrait;
	person.country = Countries()[life.country];
	person.nickname = (person.country == "kr" ? Names::Korean() : Names::English()).Get(index, seed + uint32_t(server));
	if (Accounts(request.database).HasNickname(server, person.nickname))
		person.nickname = Names::Other(person.nickname);
	person.stage = StageOf(number);
	person.created =
	    Util::ToTimeText(start + std::chrono::days(DayOfJoining(number)) + std::chrono::seconds(life.second));
	return person;
}

Person Population::Draw(Random& random, int32_t server) const {
	int32_t number = 0;
	// After 20 tries the last number stays, whether he plays or not. Each lies within Count, so
	// Find has somebody to return.
	for (int tries = 0; tries < 20 && (number == 0 || LastPlayed(number) != time); tries++)
		number = FirstNumber(server) + random.Range(0, Count());
	return *Find(server, number);
}
