/*
 * Builds clip and portrait names by replacing the last character of the unit's enum name with a
 * look number.
 */
#include "data/unit_names.h"

#include <algorithm>

namespace {

std::string NameOfLook(eUnitID unitID, eCardQuality quality, int looks) {
	constexpr int lookOfTier[] = {1, 1, 2, 3, 5, 6, 7};
	std::string name(EnumName(unitID));
	if (name.empty())
		return name;
	int tier = int(quality);
	if (quality == eCardQuality::Max)
		tier = name.back() - '1';
	// Tier M, index 5, has look 6, which becomes 5 for clips and 4 for portraits.
	name.back() = char('0' + std::min(tier >= 0 && tier < 7 ? lookOfTier[tier] : 1, looks));
	return name;
}

} // namespace

std::string Util::GetAniName(eUnitID unitID, eCardQuality quality) {
	return NameOfLook(unitID, quality, 5);
}

std::string Util::GetPortraitName(eUnitID unitID, eCardQuality quality) {
	return NameOfLook(unitID, quality, 4);
}
