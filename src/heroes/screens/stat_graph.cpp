/*
 * Draws eight stats as a polygon that grows while their values count up. Show loads the points,
 * copies them to values and starts Grow, which calls ShowShare with a rising share. Corners come
 * from points and texts from values, both indexed by the stat type, so ShowHero can replace the
 * amounts without moving a corner.
 */
#include "heroes/screens/stat_graph.h"

#include "engine/curve.h"
#include "engine/game.h"
#include "heroes/user_character_data.h"
#include "items/stat_names.h"

#include <algorithm>
#include <cmath>

namespace {

// As the layout lists them: down the left side, then down the right one. The corners run clockwise from the top.
struct ShownStat {
	eStatType type;
	size_t corner;
};
constexpr ShownStat shownStats[] = {
    {eStatType::MagicDefence, 0}, {eStatType::Stamina, 7},  {eStatType::Attack, 6}, {eStatType::Defence, 5},
    {eStatType::Cooltime, 1},     {eStatType::Critical, 2}, {eStatType::Tough, 3},  {eStatType::Haste, 4},
};

constexpr float pointsPerCorner = 5;
constexpr float growTime = 0.2f;

} // namespace

void StatGraph::Made() {
	SetReach(1.8f, 1);
}

void StatGraph::SetCompact() {
	// Five points of an amount now reach 5 / 10 = 0.5 instead of 1; percentages keep their scale.
	amountsPerCorner = 2 * pointsPerCorner;
	SetReach(1.4f, 1.28f);
}

void StatGraph::SetReach(float reach, float scale) {
	for (size_t i = 0; i < ring.size(); i++) {
		// Evenly spaced from the outside in: four rings with a reach of 1.8 lie at 1.8, 1.35, 0.9
		// and 0.45.
		std::ranges::fill(ring[i]->corners, reach * float(ring.size() - i) / float(ring.size()));
		ring[i]->GetNode()->SetScale(scale);
	}
	statPolygon->GetNode()->SetScale(scale);
}

void StatGraph::ShowPoints(eUnitJob job, eCardQuality tier, float delay) {
	Show(job, tier, delay);
}

void StatGraph::ShowHero(const UserCharacterInfo& hero, float delay) {
	Show(hero.GetJob(), hero.quality, delay);
	for (const ShownStat& stat : shownStats)
		if (Util::IsLongValueType(stat.type))
			values[size_t(stat.type)] = hero.GetDefaultStatLongValue(stat.type);
}

void StatGraph::Show(eUnitJob job, eCardQuality tier, float delay) {
	// The lookup counts tiers from 1, the enum value from 0.
	points = UserCharacterData::GetBaseStat(job, int32_t(tier) + 1);
	std::ranges::copy(points, values.begin());
	for (size_t i = 0; i < std::size(shownStats); i++)
		statType[i]->SetText(Util::GetStatName(shownStats[i].type, job));
	// Two growths at once would write to the same labels and corners. The zero share then clears
	// the graph for the time of the delay.
	growing.Stop();
	ShowShare(0);
	growing = Grow(delay);
}

Task<> StatGraph::Grow(float delay) {
	co_await Seconds(delay);
	for (float time = FrameTime(); time < growTime; time += FrameTime()) {
		ShowShare(Curve::Out().At(time / growTime));
		co_await NextFrame();
	}
	// The loop ends short of the full share, so the exact values need this last call.
	ShowShare(1);
}

void StatGraph::ShowShare(float share) {
	for (size_t i = 0; i < std::size(shownStats); i++) {
		const auto [type, corner] = shownStats[i];
		const bool isAmount = Util::IsLongValueType(type);
		const int64_t whole = values[size_t(type)];
		// At half share an amount of 5 shows 2 and a percentage of 5 shows 3%.
		const double part = double(whole) * double(share);
		// Only the whole value is exact beyond what a double holds.
		const int64_t value = share >= 1 ? whole : int64_t(isAmount ? std::floor(part) : std::ceil(part));
		statValue[i]->SetText(std::to_string(value) + (isAmount ? "" : "%"));
		statPolygon->corners[corner] =
		    share * float(points[size_t(type)]) / (isAmount ? amountsPerCorner : pointsPerCorner);
	}
}
