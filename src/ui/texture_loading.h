#pragma once

#include "engine/ref.h"
#include "engine/sprite.h"
#include "engine/task.h"
#include "foundation/asset_loading.h"
#include "foundation/game_kinds.h"

#include <cstdint>
#include <vector>

namespace Util {

// Gives large pictures their image, those that are marked as empty until then. What cannot be loaded stays empty.
void LoadToTexture(Texture* texture);
void LoadToTexture(const std::vector<Ref<Texture>>& textures);
// The same, and tells whether the picture shows what it should.
Task<bool> LoadToTextureAsync(Texture* texture);

// For `Until`: all that shows is made, or the player has waited long enough. Meanwhile a frame may take longer.
class PicturesMade {
public:
	// The alpha of what nobody is to see until then: enough to be drawn.
	static constexpr float hardlyThere = 1.0f / 256;

	explicit PicturesMade(float longest) : left(longest) {}
	bool operator()();

private:
	float left; // seconds
	bool drawn = false;
};

// The assets of a fight's background; `bgType` counts among those of dungeons and explorations.
eAddressableLabel GetAddressableLabel(eGameType gameType, int32_t bgType);

} // namespace Util
