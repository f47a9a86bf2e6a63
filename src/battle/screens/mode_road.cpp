/*
 * Keeps one road for each battle mode, as the modes add them, and looks them up by type.
 */
#include "battle/screens/mode_road.h"

#include <map>
#include <stdexcept>

// The map is made on first use, so modes can add themselves during static initialization, in
// whatever order the source files run.
static std::map<eGameType, ModeRoad>& Roads() {
	static std::map<eGameType, ModeRoad> roads;
	return roads;
}

bool ModeRoad::Add(const ModeRoad& road) {
	if (!Roads().emplace(road.type, road).second)
		throw std::logic_error("two features lead into " + std::string(EnumName(road.type)));
	return true;
}

const ModeRoad* ModeRoad::Find(eGameType type) {
	const auto found = Roads().find(type);
	return found == Roads().end() ? nullptr : &found->second;
}
