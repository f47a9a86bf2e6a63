#pragma once

#include "data/unit_kinds.h"

#include <string>

// What jobs, and the weapons and armour that they wear, are called and look like.
namespace Util {

std::string GetJobName(eUnitJob job);
std::string GetJobIcon(eUnitJob job);

std::string GetWeaponString(eWeaponType type);
std::string GetWeaponIcon(eUnitJob job);
std::string GetAbilityWeaponIcon(eUnitJob job);
std::string GetArmorTypeString(eArmorType type);

inline std::string GetWeaponString(eUnitJob job) {
	return GetWeaponString(GetWeaponType(job));
}
inline std::string GetArmorString(eUnitJob job) {
	return GetArmorTypeString(GetArmorType(job));
}

// The tooltip of a hero's job: its name, main weapon and armour.
std::string GetClassInfo(eUnitJob job);

} // namespace Util
