/*
 * Loads large pictures on demand, lets a caller wait until pictures are ready, and picks the asset
 * label of a fight's background. The LoadToTexture functions lead to one loader, which waits for
 * the asset and then shows the texture.
 */
#include "ui/texture_loading.h"

#include "data/game_mode.h"
#include "engine/assets.h"
#include "foundation/game_state.h"
#include "foundation/singleton.h"

namespace {

class TextureLoader : public Singleton<TextureLoader> {
public:
	Task<bool> Load(Ref<Texture> texture) {
		// No texture, or one that is not marked as empty, has nothing to wait for and counts as
		// success.
		if (!texture || !texture->ClearTextureOnBuild)
			co_return true;
		const std::shared_ptr<const AssetLoad> load = Assets::Load(texture->addressableTextureKey);
		co_await Until([&load] { return load->done; });
		// The texture is tested again, since it may have gone during the wait. The result depends
		// on the load alone.
		if (!load->failed && texture)
			texture->Show();
		co_return !load->failed;
	}
};

} // namespace

bool Util::PicturesMade::operator()() {
	Pictures& pictures = *Game::Current().pictures;
	// The first call never ends the wait, even with no time left: a frame has to be drawn before
	// Complete is asked.
	if (drawn && (left <= 0 || pictures.Complete()))
		return true;
	drawn = true;
	left -= FrameTime();
	pictures.Hurry();
	return false;
}

Task<bool> Util::LoadToTextureAsync(Texture* texture) {
	return TextureLoader::Instance().Load(texture);
}

void Util::LoadToTexture(Texture* texture) {
	LoadToTextureAsync(texture);
}

void Util::LoadToTexture(const std::vector<Ref<Texture>>& textures) {
	for (const Ref<Texture>& texture : textures)
		LoadToTextureAsync(texture.Get());
}

eAddressableLabel Util::GetAddressableLabel(eGameType gameType, int32_t bgType) {
	using enum eAddressableLabel;
	// Counts on from the first label, so the labels of a group must follow each other in the enum.
	// Exploration 6 gives index 1, the label after AdventureBG1; an index outside the group gives
	// StageForest.
	const auto among = [](eAddressableLabel first, int32_t index, int32_t count) {
		return index >= 0 && index < count ? eAddressableLabel(int32_t(first) + index) : StageForest;
	};
	switch (GameMode::Of(gameType).land) {
	case eLand::Region:
		return among(StageForest, int32_t(GameState::Current().stageMode), 6);
	case eLand::Arena:
		return PvP;
	case eLand::Dungeon:
		return bgType == 4 ? GoldDungeon : among(DungeonSwamp, bgType, 3);
	case eLand::Exploration:
		return among(AdventureBG1, bgType - 5, 5);
	default:
		return StageForest;
	}
}
