#pragma once

#include "data/stats.h"
#include "data/unit_kinds.h"

#include <cstdint>

// What the player's runes and artifacts add to his heroes. The part that keeps them implements the interface; a player
// without it has none:
//
//     if (const RuneStats* runes = player.Find<RuneStats>())

// The runes that are worn, by all heroes alike. Rates are in per cent.
class RuneStats {
public:
	virtual int64_t GetStatLongValue(eStatType stat) const = 0;
	virtual float GetStatFloatValue(eStatType stat) const = 0;

protected:
	~RuneStats() = default;
};

// The placed artifacts. Rates are fractions, also those of whole numbers.
class ArtifactStats {
public:
	virtual float GetFloatStatValue(eStatType stat, eUnitJob job) const = 0;

protected:
	~ArtifactStats() = default;
};
