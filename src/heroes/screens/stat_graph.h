#pragma once

#include "data/stats.h"
#include "data/unit_kinds.h"
#include "engine/binding.h"
#include "engine/label.h"
#include "engine/sprite.h"
#include "engine/task.h"

#include <array>
#include <vector>

class UserCharacterInfo;

// The eight basic stats of a hero as a graph between their names and values. It grows from its middle while the values
// count up. Layouts use it as "parts/StatGraph".
class StatGraph : public Component {
public:
	// The points that a tier gives to its heroes of this job. After `delay` seconds it grows.
	void ShowPoints(eUnitJob job, eCardQuality tier, float delay = 0.25f);
	// The same corners, with what the hero's levels make of the points.
	void ShowHero(const UserCharacterInfo& hero, float delay = 0.25f);
	// Amounts count half, so that no corner leaves the graph, which is larger for it.
	void SetCompact();

	void Made() override;

private:
	// How far the corners go, and how large the graph is for that.
	void SetReach(float reach, float scale);
	void Show(eUnitJob job, eCardQuality tier, float delay);
	Task<> Grow(float delay);
	void ShowShare(float share);

	std::vector<Ref<Label>> statType;
	std::vector<Ref<Label>> statValue;
	std::vector<Ref<PolygonGraph>> ring; // from the outside in
	Ref<PolygonGraph> statPolygon;
	BIND(StatGraph, statType, statValue, ring, statPolygon)

	std::array<int32_t, 14> points{};
	std::array<int64_t, 14> values{};
	float amountsPerCorner = 5;
	Task<> growing;
};
