/*
 * Turns asset types, card qualities and counts into the atlas names, sizes and text that the
 * interface shows.
 */
#include "ui/icons.h"

#include "data/asset_names.h"
#include "data/qualities.h"
#include "engine/game.h"
#include "engine/sprite.h"
#include "foundation/amount_text.h"

#include <algorithm>
#include <cmath>

void Util::SetAssetIcon(eAssetType asset, Sprite& sprite) {
	sprite.Set(GetAssetAtlas(asset), GetAssetSprite(asset));
}

void Util::SetQualityFrame(Sprite& frame, eCardQuality quality) {
	frame.Set("newUI", GetItemQualityFrame(quality));
}

void Util::SetCountQualityFrame(Sprite& frame, eCardQuality quality) {
	frame.Set("newUI", GetCountQualityFrame(quality));
}

void Util::SetSheetPortrait(bool isAlly, Sprite& portrait, std::string atlas, std::string name, float size) {
	portrait.Set(std::move(atlas), std::move(name));
	portrait.mirrored = !isAlly;
	const Vector2 own = Game::Current().pictures->SizeOf(portrait.Atlas(), portrait.Name());
	const float longer = std::max(own.x, own.y);
	// Without a known size the picture is still set and mirrored, but the layout keeps its old
	// width and height.
	if (longer <= 0)
		return;
	// With a size of 60, a 200 by 101 picture becomes 60 by floor(60 / 200 * 101) = 30. The longer
	// side takes the size itself, so that rounding can't leave it a pixel short.
	const auto shrunk = [&](float side) {
		return longer <= size ? side : side == longer ? size : std::floor(size / longer * side);
	};
	portrait.layout.width = shrunk(own.x);
	portrait.layout.height = shrunk(own.y);
	portrait.SetSize(portrait.layout.width, portrait.layout.height);
	portrait.Invalidate();
}

std::string Util::GetCountText(int64_t count) {
	// 99,999 is still written in full, and 100,000 is the first count to be abbreviated.
	constexpr int64_t fits = 99'999;
	return count <= fits ? std::to_string(count) : ExtensionMethods::ToAbbFormat(count);
}
