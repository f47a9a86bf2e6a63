#pragma once

#include <string>

class SoulItemInfo;
class Sprite;
enum class eVillageItemQuality : int32_t;

namespace Util {

// Ground, rays and glow in the colour of a grade, behind what has it.
void SetGradeLight(Sprite& stage, Sprite& rays, Sprite& glow, eVillageItemQuality quality);
// Name, level and grade of a soul item above its stats.
std::string GetSoulItemText(const SoulItemInfo& item, const std::string& stats);

} // namespace Util
