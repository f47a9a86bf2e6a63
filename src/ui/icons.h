#pragma once

#include "data/asset_record.h"
#include "data/unit_kinds.h"

#include <string>

class Sprite;

// Shows a value on a sprite by its icon or frame.
namespace Util {

void SetAssetIcon(eAssetType asset, Sprite& sprite);

// The frame of a hero's or miner's card, and the one round its number.
void SetQualityFrame(Sprite& frame, eCardQuality quality);
void SetCountQualityFrame(Sprite& frame, eCardQuality quality);

// A unit's face in a log: enemies look the other way. It shrinks to the size, and never grows to it.
void SetSheetPortrait(bool isAlly, Sprite& portrait, std::string atlas, std::string name, float size);

// How many there are, on an icon: in full as long as that fits.
std::string GetCountText(int64_t count);

} // namespace Util
