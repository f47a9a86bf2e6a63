#pragma once

#include "data/soul_item_record.h"
#include "data/stats.h"
#include "data/unit_kinds.h"

#include <array>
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

// The sums of what the soul items on a hero give, by `eStatType`. Rates are in per cent.
struct SoulItemStats {
	std::array<int64_t, 14> longValue{};
	std::array<float, 14> floatValue{};

	// Adds one item, whose stats depend on the slot that it sits in. The rules of soul items set this.
	static inline void (*add)(SoulItemStats& sums, const SoulItemInfoClass& item,
	                          eSoulItemEquipSlotType slot) = nullptr;
};
