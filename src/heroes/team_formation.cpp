/*
 * Lets a team be put together on a copy of its nine places and writes it back when it is applied.
 * SetPosition loads the stored team and has to come first, since it also chooses the formation
 * that the other methods work on. Place and SetAutoPosition change only the copy. Apply then
 * stores it, settles the head hero, sends the signal and saves, in this order.
 */
#include "heroes/team_formation.h"

#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "engine/random.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"

#include <algorithm>
#include <tuple>

namespace {

using enum eUnitJob;

constexpr int32_t island = int32_t(eFormation::Island);

// Who goes together, from the front to the back.
constexpr eUnitJob plans[][9] = {
    {Paladin, Tank, Berserker, Assassin, Archer, Gunner, Buffer, Bard, WhiteMage},
    {Paladin, Tank, Berserker, Assassin, Archer, Buffer, DarkMage, Bard, WhiteMage},
    {Paladin, Tank, Berserker, Buffer, Archer, Gunner, Bard, DarkMage, WhiteMage},
    {Paladin, Tank, Berserker, Archer, Gunner, Assassin, Buffer, Healer, DarkMage},
    {Paladin, Tank, Berserker, Assassin, Archer, Healer, DarkMage, Bard, Buffer},
};

// The places of none, one, two heroes and so on.
constexpr std::string_view placesOf[] = {"",      "5",      "28",      "246",      "2468",
                                         "24679", "246789", "2456789", "13456789", "123456789"};

// A high tier helps nobody before it has levels and gear.
auto StrengthOf(const UserCharacterInfo& hero) {
	// Tuples compare from left to right, so battle power decides and the rest only breaks ties.
	return std::tuple(hero.GetTotalBattlePower(), hero.quality, hero.grade, hero.reinforceLevel, hero.silverLevel);
}

} // namespace

void TeamFormation::SetPosition(int32_t newFormation) {
	formation = newFormation;
	places = {};
	// If two heroes are stored at one place, the first of the list keeps it. The other isn't in
	// the copy and loses his place when the team is stored.
	for (UserCharacterInfo* hero : heroes.GetAllocatedCharacterList(formation))
		if (Ref<UserCharacterInfo>& place = places[Slot(hero->GetUnitPosition(formation))]; !place)
			place = hero;
}

bool TeamFormation::IsHeroInPosition(const UserCharacterInfo& hero) const {
	return std::any_of(places.begin(), places.end(), [&](const auto& place) { return place.Get() == &hero; });
}

TeamFormation::HeroList TeamFormation::GetAllocatedHeroList() const {
	HeroList list;
	for (const Ref<UserCharacterInfo>& place : places)
		if (place)
			list.push_back(place.Get());
	return list;
}

int64_t TeamFormation::GetBattlePower() const {
	int64_t power = 0;
	for (const UserCharacterInfo* hero : GetAllocatedHeroList())
		power = Util::SaturatedAdd(power, hero->GetTotalBattlePower());
	return power;
}

void TeamFormation::Place(UserCharacterInfo& hero, eUnitPosition position) {
	// The old place is cleared before the new one is taken; the other way round a hero put where
	// he already stands would vanish.
	for (Ref<UserCharacterInfo>& place : places)
		if (place.Get() == &hero)
			place = {};
	places[Slot(position)] = &hero;
}

void TeamFormation::FollowPlan(int32_t plan, const HeroList& candidates) {
	HeroList team;
	// A job without a hero is skipped, and those behind move up. No plan names a job twice, so
	// nobody gets two places.
	for (const eUnitJob job : plans[plan]) {
		UserCharacterInfo* best = nullptr;
		for (UserCharacterInfo* hero : candidates)
			if (hero->unitJob == job && (!best || StrengthOf(*hero) > StrengthOf(*best)))
				best = hero;
		if (best)
			team.push_back(best);
	}
	// The number of heroes picks the pattern, whose digits count from 1. Three heroes take "246",
	// which are the indices 1, 3 and 5.
	places = {};
	for (size_t i = 0; i < team.size(); i++)
		places[size_t(placesOf[team.size()][i] - '1')] = team[i];
}

void TeamFormation::SetAutoPosition(Random& random) {
	constexpr auto count = int32_t(std::size(plans));
	const HeroList candidates = heroes.GetPurchasedCharacterList(false, formation);
	const int32_t drawn = random.Range(0, count);
	// FollowPlan writes into the places themselves because GetBattlePower reads them, so the best
	// team is kept aside and put back at the end.
	auto best = places;
	// A team that stands there already gives way to no weaker one.
	const bool isFree = std::ranges::all_of(GetAllocatedHeroList(), [&](const UserCharacterInfo* hero) {
		return std::ranges::count(candidates, hero) > 0;
	});
	// One less lets a plan of equal power win: against 1000 a plan of 1000 is taken and one of 999
	// is not. If somebody in the team isn't a candidate, any plan beats -1, even an empty one.
	int64_t most = isFree ? GetBattlePower() - 1 : -1;
	// The drawn one comes first, and wins among equal ones.
	for (int32_t next = 0; next < count; next++) {
		// With 3 drawn out of five, the order is 3, 4, 0, 1, 2.
		FollowPlan((drawn + next) % count, candidates);
		if (const int64_t power = GetBattlePower(); power > most) {
			most = power;
			best = places;
		}
	}
	places = best;
}

// A hero fights either on the island or in the team that the player uses.
void TeamFormation::Store() {
	UserSaveData& save = heroes.owner.userSaveData;
	if (formation != island)
		save.teamFormatinoIndex = formation;
	// Everybody leaves first, or those taken out of the copy would keep their old place. The list
	// is made beforehand, so clearing places doesn't disturb the loop.
	for (UserCharacterInfo* hero : heroes.GetAllocatedCharacterList(formation))
		hero->position[size_t(formation)] = eUnitPosition::None;
	for (size_t i = 0; i < places.size(); i++) {
		if (!places[i])
			continue;
		UserCharacterInfo& hero = *places[i];
		// Whoever goes to the island gives up his places in the teams not in use: with team 1 in
		// use, those in 0 and 2.
		if (formation == island)
			for (int32_t other = 0; other < island; other++)
				if (other != save.teamFormatinoIndex)
					hero.position[size_t(other)] = eUnitPosition::None;
		hero.position[size_t(formation)] = eUnitPosition(int32_t(eUnitPosition::A) + int32_t(i));
	}
}

// Whoever stands for the player has to be in the team. If nobody does, the strongest takes over.
void TeamFormation::UpdateHeadHero() {
	// Reads the stored places, so Store has to run before, and the team must not be empty.
	const HeroList team = heroes.GetAllocatedCharacterList(formation);
	const int32_t headHero = heroes.owner.userSaveData.representationHeroID;
	auto head = std::find_if(team.begin(), team.end(),
	                         [&](const UserCharacterInfo* hero) { return int32_t(hero->unitID) == headHero; });
	if (head == team.end())
		head = std::max_element(team.begin(), team.end(), [](const UserCharacterInfo* a, const UserCharacterInfo* b) {
			return std::tie(a->reinforceLevel, a->grade) < std::tie(b->reinforceLevel, b->grade);
		});
	// Also needed when the head hero stays, because his place may have changed.
	heroes.SetHeadHero(**head);
}

Outcome TeamFormation::Apply() {
	if (!CanApply())
		return {eOutcome::NotNow, Locale::Text("한 명이상 배치를 해야합니다.")};
	Store();
	UserData& owner = heroes.owner;
	if (formation != island)
		UpdateHeadHero();
	owner.Tell(&PlayerSignals::teamApplied, formation);
	if (formation != island && owner.IsMyData()) {
		if (StageControl* control = GameFlow::Current().control)
			control->RestartStage(false);
		GuideState::Current().taskDone(eMissionID::PlacingHero);
	}
	// Comes last, so that the save has the new places and the head hero.
	owner.Save();
	return eOutcome::Done;
}
