#pragma once

#include "data/item_kinds.h"
#include "data/stats.h"

#include <cstdint>
#include <string>

class ItemInfo;

// Which share of a hero's stat shows.
ENUM(eCharacterStatType, All, HeroAbility, Equipment, Etc)

// A hero or a unit in battle, as far as its stats are shown.
class StatOwner {
public:
	virtual ~StatOwner() = default;
	virtual int64_t GetStatLongValue(eStatType stat, eCharacterStatType share) const = 0;
	// In per cent.
	virtual float GetStatFloatValue(eStatType stat, eCharacterStatType share) const = 0;
	// What the ranking of its player adds to a cap (`GetTopRankerPlusMaxFloatValue`).
	virtual float GetStatCapBonus(eStatType stat) const = 0;
};

// Turns stat values into the texts of every window that lists them: decimals, cap, colour and unit.
namespace StatData {

std::string GetStatString(eStatType stat, const StatOwner& hero, eCharacterStatType share, bool applyColor, bool abb);
std::string GetStatString(eStatType stat, const StatOwner& unit, bool applyColor);
// Of a raid item that has not been rolled yet it shows what the roll can give.
std::string GetStatString(eStatType stat, const ItemInfo& item, eStatValueCalcType calc, bool applyColor, bool detail);

// A whole number; `abb` shortens it above 10,000.
std::string GetStatValueToString(eStatType stat, int64_t value, bool applyColor, bool abb);
// A percentage; without an owner the caps are those of the player on this device. Of `Haste` the coloured text shows
// the percentage, with `detail` also the seconds that it saves, and the plain text the seconds between two attacks.
std::string GetStatValueToString(eStatType stat, float value, bool applyColor, bool detail,
                                 const StatOwner* owner = nullptr);
// The percentage within its caps; of `Haste` the seconds between two attacks.
float GetStatValue(eStatType stat, float value, const StatOwner* owner = nullptr);

} // namespace StatData
