#pragma once

#include "data/stats.h"
#include "data/unit_kinds.h"

#include <cstdint>

// What heroes ask of other parts of their player. The part that keeps a thing implements its interface; a player
// without it has none:
//
//     if (const HeroCards* cards = player.Find<HeroCards>())

// A hero of whom the player holds a card is owned, and cards raise the caps of levels.
class HeroCards {
public:
	virtual int32_t GetHaveCardCount(eUnitID hero) const = 0;
	virtual void ConsumeCard(eUnitID hero, int32_t count) = 0;

protected:
	~HeroCards() = default;
};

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
