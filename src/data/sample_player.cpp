/*
 * Fills a sample player by running each registered part on him, and adds the part with the
 * currencies itself.
 */
#include "data/sample_player.h"

#include "data/user_data.h"
#include "foundation/registry.h"

static Registry<void (*)(UserData&)>& Parts() {
	// Inside the function, so that it exists whenever another source registers its part.
	static Registry<void (*)(UserData&)> parts;
	return parts;
}

bool SamplePlayer::Add(std::string_view name, void (*give)(UserData& player)) {
	return Parts().Add(name, give);
}

void SamplePlayer::Fill(UserData& player) {
	for (const auto& [name, give] : Parts())
		give(player);
}

// The amounts are added and not set, so filling the same player twice gives them twice.
static const bool hasAssets = SamplePlayer::Add("Assets", [](UserData& player) {
	player.IncreaseAsset(eAssetType::Jewel, 12'480);
	player.IncreaseAsset(eAssetType::Gold, 48'215'300);
	player.IncreaseAsset(eAssetType::Silver, 3'652'000);
	player.IncreaseAsset(eAssetType::RebirthPoint, 820);
	player.IncreaseAsset(eAssetType::HonorPoint, 1'500);
});
