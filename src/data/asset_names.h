#pragma once

#include "data/asset_record.h"

#include <cstdint>
#include <string>

ENUM(eAtlasType, None, UIIcon, ShopIcon, SpellIcon1, SpellIcon2, Island, ItemIcon)

// What currencies, tickets and boosts are called and look like, and how amounts of them read.
namespace Util {

std::string GetAssetString(eAssetType asset);
// The windows of a rebirth have another icon for its points; `newIcon` asks for it.
std::string GetAssetSprite(eAssetType asset, bool newIcon = false);
std::string GetAssetAtlas(eAssetType asset, bool newIcon = false);
// Where it comes from and what it is for.
std::string GetAssetDescString(eAssetType asset);
std::string GetAssetToolTipString(eAssetType asset);

// The atlas that a table names.
std::string GetAtlas(eAtlasType atlas);

// "1.2만", "60분", "20개": boosts count in seconds and show minutes.
std::string GetAssetAmountString(int64_t amount, eAssetType asset);
// The same with the name of what is mostly counted: "보석 20개", "1.2만 골드".
std::string GetAssetAmountStringEx(int64_t amount, eAssetType asset);

} // namespace Util
