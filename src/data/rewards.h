#pragma once

#include "data/asset_record.h"

#include <cstdint>
#include <string_view>
#include <vector>

class UserData;

// Lets the feature that keeps a kind of reward give it. One line in its source does it:
//
//     static const RegisterGrant artifacts(eAssetType::Artifact, &GiveArtifact);
//
// Currencies and boosts need none. What nobody registered for cannot be given, and waits in the mailbox.
struct RegisterGrant {
	// Gives what fits and returns the amount that does not; all of it when there is no such thing.
	using Give = int64_t (*)(UserData& player, const AssetInfoClass& reward);

	RegisterGrant(eAssetType type, Give give);
	~RegisterGrant();
	RegisterGrant(const RegisterGrant&) = delete;

	const eAssetType type;
	const Give give;
};

namespace Util {

// Gives one reward of any kind. When not all of it fits, the reward keeps the rest and the answer is no: for a caller
// who holds on to it, as the mailbox does.
[[nodiscard]] bool AddItem(UserData& player, AssetInfoClass& reward, std::string_view from);

// Gives rewards, and what does not fit goes to the mailbox.
void GiveRewards(UserData& player, std::vector<AssetInfoClass> rewards, std::string_view from);

// Throws when rewards from outside are of no known kind, or would take something away.
void CheckRewards(const std::vector<AssetInfoClass>& rewards);

} // namespace Util

namespace ExtensionMethods {

// An item without an amount counts as one piece.
void SetAmount(std::vector<AssetInfoClass>& rewards);

} // namespace ExtensionMethods
