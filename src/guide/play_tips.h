#pragma once

#include <string>
#include <vector>

struct PlayTip {
	std::string headline;
	std::string detail; // begins with the headline
};

namespace Util {

// In the language of the game.
std::vector<PlayTip> GetPlayTips();

} // namespace Util
