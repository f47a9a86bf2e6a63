#pragma once

#include <algorithm>
#include <cstdint>

// Levels that follow from an experience: `need(level)` tells what leads from a level to the next. All of it counts in
// single precision.
namespace LevelCurve {

template<class Need>
int32_t LevelOf(float experience, int32_t maxLevel, Need need) {
	int32_t level = 1;
	while (level < maxLevel && (experience -= float(need(level))) >= 0)
		level++;
	return level;
}

// What of the experience belongs to the level.
template<class Need>
float Within(float experience, int32_t level, Need need) {
	for (int32_t passed = 1; passed < level; passed++)
		experience = std::max(experience - float(need(passed)), 0.0f);
	return experience;
}

} // namespace LevelCurve
