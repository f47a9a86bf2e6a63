#pragma once

#include <cstdint>
#include <string>

enum class eAssetType : int32_t;
class UserData;

// What the player can ask about the reward of an absence.
namespace Util {

// The exact amount, and the artifacts that count in it.
std::string GetOfflineAmountInfo(const UserData& player, eAssetType asset, int64_t amount);
// What the amount follows, and where it ends.
std::string GetOfflineRuleInfo(const UserData& player, eAssetType asset);

} // namespace Util
