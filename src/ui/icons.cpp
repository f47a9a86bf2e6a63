#include "ui/icons.h"

#include "data/asset_names.h"
#include "data/qualities.h"
#include "engine/sprite.h"

void Util::SetAssetIcon(eAssetType asset, Sprite& sprite) {
	sprite.Set(GetAssetAtlas(asset), GetAssetSprite(asset));
}

void Util::SetQualityFrame(Sprite& frame, eCardQuality quality) {
	frame.Set("newUI", GetItemQualityFrame(quality));
}

void Util::SetCountQualityFrame(Sprite& frame, eCardQuality quality) {
	frame.Set("newUI", GetCountQualityFrame(quality));
}
