/*
 * Changes one guild in memory: who belongs to it and what it has earned, researched and scored.
 * Attendance, battle wins and finished research run through Gain, which adds experience, writes
 * the log and, except for battle wins, passes the gain on to AddScore. The game's rules on
 * research are asked through objects that Researches builds from the stored levels, while changes
 * go into the stored arrays. Callers hand in the time at which something happened, which may lie
 * in the past, because it decides the season and the month.
 */
#include "server/world/guild.h"

#include "server/world/contests.h"
#include "server/world/population.h"

#include <algorithm>

namespace {

constexpr size_t keptLog = 50;
constexpr size_t keptScores = 20;

// Whoever checks in as one of so many brings something more.
constexpr std::pair<ptrdiff_t, eGuildExperienceLogType> crowds[] = {{5, eGuildExperienceLogType::MemberAttendance5},
                                                                    {10, eGuildExperienceLogType::MemberAttendance10},
                                                                    {20, eGuildExperienceLogType::MemberAttendance20}};

} // namespace

// Months are counted through, so that the same month of two years differs: December 2024 is 2024 *
// 12 + 12 = 24300, January 2025 is 24301.
int32_t MonthOf(int64_t time) {
	const std::chrono::year_month_day date(std::chrono::floor<std::chrono::days>(TimeAt(time)));
	return int32_t(date.year()) * 12 + int32_t(unsigned(date.month()));
}

bool GuildMember::IsPlayer() const {
	return Population::IsPlayersNumber(number);
}

// The pointer leads into `members` and must not be used after a Join or Leave.
GuildMember* Guild::Find(int32_t member) {
	const auto found = std::ranges::find(members, member, &GuildMember::number);
	return found == members.end() ? nullptr : &*found;
}

bool Guild::HasPlayers() const {
	return std::ranges::any_of(members, &GuildMember::IsPlayer);
}

// A fresh copy each time: what is changed in it is lost. Both lists need at least as many entries
// as the arrays have.
GuildResearches Guild::Researches() const {
	GuildResearches researches{MakeMasterResearches(), MakeUserResearches()};
	for (size_t i = 0; i < masterLevels.size(); i++)
		researches.master[i]->SetLevel(masterLevels[i]);
	for (size_t i = 0; i < userExperience.size(); i++)
		researches.user[i]->exp = userExperience[i];
	return researches;
}

GuildScore* Guild::ScoreOf(eGuildBattleType type, int32_t season) {
	const auto found = std::ranges::find_if(
	    scores, [&](const GuildScore& score) { return score.type == type && score.season == season; });
	return found == scores.end() ? nullptr : &*found;
}

int32_t Guild::FreePlaces() const {
	// One place short of the maximum and without a player this is 1 - 1 = 0.
	return std::max(CommonDefinition::MAXIMUM_GUILD_MEMBER_COUNT - int32_t(members.size()) - (HasPlayers() ? 0 : 1), 0);
}

// A player counts as here today from the start. Others get 0, so that an Attend right after it is
// their first of the day.
GuildMember& Guild::Join(int32_t member, int64_t now) {
	return members.emplace_back(
	    GuildMember{member, now, Population::IsPlayersNumber(member) ? now : 0, 0, 0, MonthOf(now)});
}

void Guild::Leave(int32_t member) {
	std::erase_if(members, [&](const GuildMember& one) { return one.number == member; });
	for (std::vector<int32_t>* const formation : {&defence, &attack}) {
		// A 0 in his place keeps the others where they stand.
		std::ranges::replace(*formation, member, 0);
		// So few cannot fight. Everybody does, until the master arranges them anew.
		if (std::ranges::count_if(*formation, [](int32_t one) { return one != 0; }) <
		    CommonDefinition::MINMUM_GUILD_MEMBER_COUNT_FOR_BATTLE)
			formation->clear();
	}
	// He is already erased, so the first is the oldest of those who stay.
	if (master == member && !members.empty())
		master = members.front().number;
}

// Gives what it changed. What is paid stays.
int32_t Guild::AddScore(eGuildBattleType type, int64_t time, int32_t score) {
	const Season season = GuildContest::Of(type).SeasonAt(TimeAt(time));
	GuildScore* reached = ScoreOf(type, season.number);
	if (!reached) {
		// Room is made before the new score is added, since erasing afterwards would move what
		// `reached` points to.
		if (scores.size() >= keptScores)
			scores.erase(scores.begin());
		reached = &scores.emplace_back(
		    GuildScore{type, season.number, type == eGuildBattleType::RepresentativeHero ? firstRating : 0});
	}
	// One that was paid early goes on: the clock was ahead then.
	if (reached->paid && season.end <= TimeAt(until))
		return 0;
	const int32_t before = reached->score;
	// A score does not fall below 0, so the change can be smaller than asked: 10 less 15 gives 0
	// and a change of -10.
	reached->score = std::max(before + score, 0);
	return reached->score - before;
}

void Guild::Gain(eGuildExperienceLogType type, int32_t member, int64_t time, int32_t hours) {
	// Research brings one for each hour, six hours bring 6. Everything else has a fixed amount.
	const int32_t gain = hours > 0 ? hours : CommonDefinition::GetGuildIncreaseExpAmount(type);
	experience += gain;
	if (type != eGuildExperienceLogType::MemberGuildBattleWin)
		AddScore(eGuildBattleType::GuildExperience, time, gain);
	log.push_back({type, member, time, hours});
	if (log.size() > keptLog)
		log.erase(log.begin());
}

void Guild::Attend(GuildMember& member, int64_t now) {
	// Asked before `lastSeen` moves, or nobody would be the first time here today.
	const bool isFirst = !member.WasHere(now);
	member.lastSeen = std::max(member.lastSeen, now);
	if (!isFirst)
		return;
	Gain(eGuildExperienceLogType::MemberAttendance, member.number, now);
	const auto here = std::ranges::count_if(members, [&](const GuildMember& one) { return one.WasHere(now); });
	// Only the exact count pays: the fifth to come brings more, the sixth does not.
	for (const auto& [count, type] : crowds)
		if (here == count)
			Gain(type, member.number, now);
}

int32_t Guild::Fight(int32_t attacker, bool won, int64_t time) {
	(won ? wins : losses)++;
	if (won)
		Gain(eGuildExperienceLogType::MemberGuildBattleWin, attacker, time);
	return AddScore(eGuildBattleType::RepresentativeHero, time,
	                won ? CommonDefinition::PVP_WIN_RATING : -CommonDefinition::PVP_LOSE_RATING);
}

void Guild::TakeBackLoss(int32_t change, int64_t time) {
	losses--;
	// `change` is what Fight gave, so -10 adds 10 again. The win itself is left to a following
	// Fight.
	AddScore(eGuildBattleType::RepresentativeHero, time, -change);
}

int64_t Guild::StartResearch(GuildMember& member, eUserResearchType type, int64_t now) {
	const GuildResearches researches = Researches();
	if (size_t(type) >= researches.user.size() || member.research != GuildMember::noResearch ||
	    !researches.user[size_t(type)]->CanResearch())
		return 0;
	member.research = int32_t(type);
	member.researchStart = now;
	member.researchEnd = now + int64_t(researches.user[size_t(type)]->GetBaseResearchHour()) * hour;
	return member.researchEnd;
}

// He must have a research, as its number is used as an index.
void Guild::FinishResearch(GuildMember& member) {
	const auto hours = int32_t((member.researchEnd - member.researchStart) / hour);
	userExperience[size_t(member.research)] += UserGuildUserResearchInfo::expOfOne;
	member.research = GuildMember::noResearch;
	// The month of the end counts: begun on the last of January and done in February, its hours
	// are February's first.
	if (const int32_t month = MonthOf(member.researchEnd); std::exchange(member.month, month) != month)
		member.hours = 0;
	member.hours += hours;
	Gain(eGuildExperienceLogType::ResearchCompleted, member.number, member.researchEnd, hours);
}

Guild::LevelUp Guild::RaiseMasterResearch(eMasterResearchType type) {
	const GuildResearches researches = Researches();
	if (size_t(type) >= researches.master.size())
		return LevelUp::Impossible;
	// Refers into `researches`, which has to live as long.
	const UserGuildMasterResearchInfo& research = *researches.master[size_t(type)];
	if (!research.CanOpen() || !research.CanLevelUp())
		return LevelUp::Impossible;
	const int32_t price = research.GetAmountForLevelUp();
	if (points < price)
		return LevelUp::TooFewPoints;
	points -= price;
	masterLevels[size_t(type)]++;
	return LevelUp::Done;
}

void Guild::SpendPoints() {
	while (true) {
		// Built anew in each round, because a raised level can change prices and what may be
		// opened.
		const GuildResearches researches = Researches();
		const UserGuildMasterResearchInfo* cheapest = nullptr;
		for (const auto& research : researches.master)
			if (research->CanOpen() && research->CanLevelUp() &&
			    (!cheapest || research->GetAmountForLevelUp() < cheapest->GetAmountForLevelUp()))
				cheapest = research.get();
		if (!cheapest || RaiseMasterResearch(cheapest->researchType) != LevelUp::Done)
			return;
	}
}
