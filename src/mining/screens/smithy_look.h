#pragma once

#include <cstdint>
#include <string>

class SoulItemInfo;
class Sprite;
enum class eVillageItemQuality : int32_t;

namespace Util {

// Ground, rays and glow in the colour of a grade, behind what has it.
void SetGradeLight(Sprite& stage, Sprite& rays, Sprite& glow, eVillageItemQuality quality);
// Name, level and grade of a soul item above its stats.
std::string GetSoulItemText(const SoulItemInfo& item, const std::string& stats);

// An amount of soul.
std::string GetLitres(int64_t soul);

} // namespace Util
