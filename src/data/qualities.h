#pragma once

#include "data/item_kinds.h"
#include "data/unit_kinds.h"

#include <cstdint>
#include <string>
#include <string_view>

class Bi;
enum class eVillageItemQuality : int32_t;

// What a quality looks like: its frame, colour and name, and a grade's stars. Items and artifacts have four qualities;
// heroes, miners and their cards have seven, as do soul items and the products of the village.
namespace Util {

std::string GetItemQualityFrame(eItemQuality quality);
std::string GetItemQualityFrame(eVillageItemQuality quality);
std::string GetItemQualityFrame(eCardQuality quality);
// The frame round the number of cards.
std::string GetCountQualityFrame(eCardQuality quality);
// The ground under an item's icon.
std::string GetItemGround(eItemQuality quality);
// Light, grounds and rims come in the colour of each tier: "glow" as "glow_s".
std::string GetQualityPicture(std::string_view picture, eCardQuality quality);
std::string GetQualityPicture(std::string_view picture, eItemQuality quality);

// A tag that colours the text after it, "[00FF00]".
std::string GetItemQualityColorCode(eItemQuality quality);
std::string GetItemQualityColorCode(eCardQuality quality);
std::string GetItemQualityColorCode(eVillageItemQuality quality);

std::string GetItemQualityName(eCardQuality quality);
std::string GetItemQualityName(eVillageItemQuality quality);
// "A 등급" in the colour of the quality, with a text behind it.
std::string GetItemQualityBBCode(eItemQuality itemQuality, const std::string& addString);

// Mine facilities count up through the grades 4 to 1 of each quality.
eItemQuality GetItemQualityByNo(const Bi& no);
int32_t GetItemGradeByNo(const Bi& no);

// -- The stars of a promotion grade: one to five of a kind, and a finer kind every five grades

int32_t GetStarKind(int32_t grade); // 1 to 7
std::string GetStarPrefab(int32_t grade);
int32_t GetStarCount(int32_t grade);

} // namespace Util
