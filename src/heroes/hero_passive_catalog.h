#pragma once

#include "data/unit_kinds.h"

#include <map>
#include <string>
#include <string_view>

// Name, icon and texts of a job's passive, from the catalog.
struct HeroPassiveDefinition {
	std::string unitId; // the sprite of its icon, in the atlas "heroPassive"
	std::string passive;
	std::string effect;
	std::string bossEffect;

	std::string Name() const;
	std::string Description() const;
	std::string Boss() const;
};

namespace HeroPassives {

// Nothing for a job without one.
const HeroPassiveDefinition* Get(eUnitJob job);
// Entries that make no sense are reported and left out.
std::map<eUnitJob, HeroPassiveDefinition> ReadCatalog(std::string_view json);
std::string Details(eUnitJob job); // for the hero's window

} // namespace HeroPassives
