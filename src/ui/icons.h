#pragma once

#include "data/asset_record.h"
#include "data/unit_kinds.h"

class Sprite;

// Shows a value on a sprite by its icon or frame.
namespace Util {

void SetAssetIcon(eAssetType asset, Sprite& sprite);

// The frame of a hero's or miner's card, and the one round its number.
void SetQualityFrame(Sprite& frame, eCardQuality quality);
void SetCountQualityFrame(Sprite& frame, eCardQuality quality);

} // namespace Util
