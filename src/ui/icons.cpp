#include "ui/icons.h"

#include "data/asset_names.h"
#include "data/qualities.h"
#include "engine/sprite.h"
#include "foundation/amount_text.h"

void Util::SetAssetIcon(eAssetType asset, Sprite& sprite) {
	sprite.Set(GetAssetAtlas(asset), GetAssetSprite(asset));
}

void Util::SetQualityFrame(Sprite& frame, eCardQuality quality) {
	frame.Set("newUI", GetItemQualityFrame(quality));
}

void Util::SetCountQualityFrame(Sprite& frame, eCardQuality quality) {
	frame.Set("newUI", GetCountQualityFrame(quality));
}

std::string Util::GetCountText(int64_t count) {
	constexpr int64_t fits = 99'999;
	return count <= fits ? std::to_string(count) : ExtensionMethods::ToAbbFormat(count);
}
