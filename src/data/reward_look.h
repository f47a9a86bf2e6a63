#pragma once

#include "data/asset_record.h"

#include <string>

// How a reward shows wherever it stands: in the currency bars, among gains, in popups and tooltips.
struct RewardLook {
	std::string atlas;
	std::string icon;
	std::string name;
	std::string amount; // beside others; alone it may say more
	std::string tooltip;
	std::string rating{}; // how well a gem was rolled
	int32_t stars = 0;
	// Of artifacts for one class, or for one that chance chooses.
	bool hasClass = false;
	std::string classIcon{};
	std::string classInfo{};
	std::string frame = "quality_g"; // in the colour of the grade
};

// Lets a feature whose rewards need more than a name and an icon show them. One line in its source does it:
//
//     static const RegisterLook artifacts(eAssetType::Artifact, &ShowArtifact);
struct RegisterLook {
	using Look = RewardLook (*)(const AssetInfoClass& reward);

	RegisterLook(eAssetType type, Look look);
};

namespace Util {

RewardLook GetRewardLook(const AssetInfoClass& reward);

} // namespace Util
