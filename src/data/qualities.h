#pragma once

#include "data/item_kinds.h"
#include "data/unit_kinds.h"

#include <cstdint>
#include <string>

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

std::string GetStarPrefab(int32_t grade);
int32_t GetStarCount(int32_t grade);

// How wide a star's place is and how large the star: in the hero's own windows, and on cards.
constexpr int32_t GetStarGridWidthType1(int32_t) {
	return 28;
}
constexpr float GetStarPrefabScaleType1(int32_t) {
	return 1.5f;
}
constexpr int32_t GetStarGridWidthType2(int32_t grade) {
	return grade < 4 ? 24 : grade == 4 ? 22 : 20;
}
constexpr float GetStarPrefabScaleType2(int32_t grade) {
	return grade < 4 ? 1.2f : 1.1f;
}

} // namespace Util
