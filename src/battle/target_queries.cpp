// Who stands where. Skills and shots rely on exactly these borders and orders.
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "engine/game.h"

#include <algorithm>

using Units = UnitManager::Units;

namespace {

// Answers who is nearest, weakest, in front or within a circle, for one team at a time. The public
// methods pick a team list, relative to a searcher or by name, and hand it to a few helpers that
// scan, filter, shuffle or cut it. Results are plain pointers into the unit lists and own nothing.
// Ties fall to the earlier unit in the list, because scans compare strictly and sorts are stable.
// Random choices draw from the game's shared generator, so even an extra draw changes later
// results.
float Distance(Vector2 a, Vector2 b) {
	return Length(a - b);
}

// The one that `better` prefers to all others; of equals the earlier one.
template<class Condition, class Better>
Unit* FindBest(const std::vector<Ref<Unit>>& units, const Condition& counts, const Better& better) {
	// Stays null when no living unit passes, so callers must expect nullptr.
	Unit* best = nullptr;
	for (const Ref<Unit>& unit : units)
		if (unit->IsAlive() && counts(*unit) && (!best || better(*unit, *best)))
			best = unit.Get();
	return best;
}

Unit* FindNearest(const std::vector<Ref<Unit>>& units, const Unit& searcher, float searchRange) {
	// A searchRange of 0 means no limit of its own, though units at 999 or beyond are still not
	// found. Both borders are exclusive: with a range of 5, a unit at exactly 5 is missed.
	constexpr float farthest = 999;
	const Vector2 place = searcher.GetCurPos();
	Unit* nearest = nullptr;
	float best = farthest;
	for (const Ref<Unit>& unit : units) {
		// The searcher must be skipped because GetNearestUnit looks through its own team, where it
		// would be nearest at distance 0.
		if (unit == &searcher || unit->IsDead())
			continue;
		const float distance = Distance(unit->GetCurPos(), place);
		if (distance < best && (searchRange == 0 || distance < searchRange)) {
			best = distance;
			nearest = unit.Get();
		}
	}
	return nearest;
}

// Keeps the order of the list and doesn't check for life; a condition that wants living units must
// say so.
template<class Condition>
Units Collect(const std::vector<Ref<Unit>>& units, const Condition& counts) {
	Units found;
	for (const Ref<Unit>& unit : units)
		if (counts(*unit))
			found.push_back(unit.Get());
	return found;
}

Units CollectAlive(const std::vector<Ref<Unit>>& units, const Unit* without = nullptr) {
	return Collect(units, [&](const Unit& unit) { return unit.IsAlive() && &unit != without; });
}

void Shuffle(Units& units) {
	// Fills the places from the back, each with a random unit from those not yet placed. Range has
	// to leave out its upper end for the index to stay inside. Lists of one or none draw nothing.
	for (size_t count = units.size(); count > 1; count--)
		std::swap(units[count - 1], units[size_t(Game::Current().random.Range(0, int32_t(count)))]);
}

Units First(Units units, int32_t count) {
	// A count above the size gives all units. A negative one is raised to 0 before the cast, as it
	// would otherwise become huge and let everyone through.
	units.resize(std::min(units.size(), size_t(std::max(count, 0))));
	return units;
}

} // namespace

// -- One unit

Unit* UnitManager::GetNearestEnemy(const Unit& searcher, float searchRange) const {
	return FindNearest(GetTeam(searcher.GetEnemyTeam()), searcher, searchRange);
}

Unit* UnitManager::GetNearestUnit(const Unit& searcher, float searchRange) const {
	return FindNearest(GetTeam(searcher.unitTeam), searcher, searchRange);
}

Unit* UnitManager::GetRandomEnemy(const Unit& searcher) const {
	const Units enemies = GetEnemies(searcher);
	return enemies.empty() ? nullptr : enemies[size_t(Game::Current().random.Range(0, int32_t(enemies.size())))];
}

// Picks a living enemy with a chance in proportion to its height on the field; a y below 0 weighs
// nothing. With heights 1 and 3 the total is 4: a draw of 0.5 takes the first, a draw of 2.5 the
// second.
Unit* UnitManager::GetRandomEnemyForBoss(const Unit& searcher) const {
	const auto& enemies = GetTeam(searcher.GetEnemyTeam());
	const auto weightOf = [](const Unit& unit) { return std::max(unit.GetCurPos().y, 0.0f); };
	float total = 0;
	for (const Ref<Unit>& unit : enemies)
		if (unit->IsAlive())
			total += weightOf(*unit);
	const float draw = Game::Current().random.Range(0.0f, total);
	Unit* last = nullptr;
	float sum = 0;
	for (const Ref<Unit>& unit : enemies) {
		if (unit->IsDead())
			continue;
		// Remembered before the test, so that a sum falling just short of the draw through
		// rounding still yields the last living unit. If all weights are 0, the first living one
		// is taken.
		last = unit.Get();
		sum += weightOf(*unit);
		if (sum >= draw)
			break;
	}
	return last;
}

Unit* UnitManager::GetLowHPRatioEnemy(const Unit& searcher) const {
	return FindBest(
	    GetTeam(searcher.GetEnemyTeam()), [](const Unit&) { return true; },
	    [](const Unit& a, const Unit& b) { return a.GetHPRatio() < b.GetHPRatio(); });
}

// Goes by the size of the health pool, not by what is left of it.
Unit* UnitManager::GetLowMaxHPEnemy(const Unit& searcher) const {
	return FindBest(
	    GetTeam(searcher.GetEnemyTeam()), [](const Unit&) { return true; },
	    [](const Unit& a, const Unit& b) { return a.maxHP < b.maxHP; });
}

// -- Several

Units UnitManager::GetEnemies(const Unit& searcher) const {
	return CollectAlive(GetTeam(searcher.GetEnemyTeam()));
}

Units UnitManager::GetNearestEnemies(const Unit& searcher, int32_t count) const {
	const Vector2 place = searcher.GetCurPos();
	Units enemies = GetEnemies(searcher);
	std::stable_sort(enemies.begin(), enemies.end(), [&](const Unit* a, const Unit* b) {
		return Distance(a->GetCurPos(), place) < Distance(b->GetCurPos(), place);
	});
	return First(std::move(enemies), count);
}

Units UnitManager::GetRandomEnemies(const Unit& searcher, int32_t count) const {
	Units enemies = GetEnemies(searcher);
	// Shuffled only when somebody has to be left out; otherwise all come in list order and no
	// random number is used.
	if (size_t(std::max(count, 0)) < enemies.size())
		Shuffle(enemies);
	return First(std::move(enemies), count);
}

Units UnitManager::GetHighMaxHPEnemyList(const Unit& searcher) const {
	Units enemies = GetEnemies(searcher);
	std::stable_sort(enemies.begin(), enemies.end(), [](const Unit* a, const Unit* b) { return a->maxHP > b->maxHP; });
	return enemies;
}

Units UnitManager::GetRandomAlly(const Unit& searcher, int32_t count) const {
	// The searcher is left out here, while the overload for a team counts everybody alive.
	Units allies = CollectAlive(GetTeam(searcher.unitTeam), &searcher);
	Shuffle(allies);
	return First(std::move(allies), count);
}

Units UnitManager::GetRandomAlly(eUnitTeam team, int32_t count) const {
	Units allies = CollectAlive(GetTeam(team));
	Shuffle(allies);
	return First(std::move(allies), count);
}

Units UnitManager::GetFrontLineTeamUnitList(eUnitTeam team, int32_t count) const {
	Units units = CollectAlive(GetTeam(team));
	// Turns the comparison round for the allies, whose front is at the largest x: homes at -1 and
	// -3 compare as 1 and 3, so -1 comes first. Homes are used, so walking about doesn't change
	// the line.
	const float side = team == eUnitTeam::Ally ? -1 : 1;
	std::stable_sort(units.begin(), units.end(),
	                 [&](const Unit* a, const Unit* b) { return side * a->initPos.x < side * b->initPos.x; });
	return First(std::move(units), count);
}

Units UnitManager::GetSortyMinHPSameTeamUnitList(eUnitTeam team, int32_t count) const {
	Units units = CollectAlive(GetTeam(team));
	// With fewer units than asked for, all are returned in list order, not by health.
	if (int32_t(units.size()) < count)
		return units;
	std::stable_sort(units.begin(), units.end(),
	                 [](const Unit* a, const Unit* b) { return a->GetHPRatio() < b->GetHPRatio(); });
	// Without a wound anywhere, the dead included, a single heal goes to anybody.
	const auto& everybody = GetTeam(team);
	// When nobody is hurt all ratios are equal, and the sort would give the single heal to the
	// first in the list each time.
	const bool unhurt =
	    std::all_of(everybody.begin(), everybody.end(), [](const Ref<Unit>& unit) { return unit->IsMaxHp(); });
	if (unhurt && count == 1 && !units.empty())
		return {units[size_t(Game::Current().random.Range(0, int32_t(units.size())))]};
	return First(std::move(units), count);
}

// -- Around a place

Units UnitManager::GetInRangeEnemyTeamUnit(const Unit& searcher, Vector2 pivot, float range,
                                           const Unit* without) const {
	return Collect(GetTeam(searcher.GetEnemyTeam()), [&](const Unit& unit) {
		// A unit exactly on the border counts here, unlike in the same-team searches below, which
		// compare with a strict less-than.
		return unit.IsAlive() && &unit != without && Distance(unit.GetHitPos(), pivot) <= range;
	});
}

Units UnitManager::GetInRangeSameTeamUnit(eUnitTeam team, Vector2 pivot, float range) const {
	return Collect(GetTeam(team),
	               [&](const Unit& unit) { return unit.IsAlive() && Distance(unit.GetHitPos(), pivot) < range; });
}

Units UnitManager::GetInRangeSameTeamUnit(const Unit& pivotUnit, float range) const {
	const Vector2 pivot = pivotUnit.GetHitPos();
	return Collect(GetTeam(pivotUnit.unitTeam), [&](const Unit& unit) {
		// The unit at the centre is left out; the overload with a free pivot has nobody to leave
		// out.
		return unit.IsAlive() && &unit != &pivotUnit && Distance(unit.GetHitPos(), pivot) < range;
	});
}

Units UnitManager::GetRangeInUnit(Vector2 pivot, float range, eUnitTeam team) const {
	// Takes the dead as well, and measures to where units stand rather than to their hit position.
	return Collect(GetTeam(team), [&](const Unit& unit) { return Distance(unit.GetCurPos(), pivot) <= range; });
}
