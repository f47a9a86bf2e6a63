/*
 * Checks which art label a fight's type and background number lead to, and how a group of textures
 * gets its pictures by key. The loading test decides by a function which keys have a picture, and
 * takes that function away at the end.
 */
#include "engine/assets.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "ui/texture_loading.h"

#include <gtest/gtest.h>

TEST(TextureLoading, EachFightFindsItsBackground) {
	Game game;
	using enum eGameType;
	// Of the rows below, just the Stage one expects Heaven, so this mode must not affect the other
	// kinds of fight.
	GameState::Current().stageMode = eStageMode::Heaven;
	// Exploration 9 has a background of its own, while its neighbours 4 and 10 here give the
	// forest.
	const struct {
		eGameType gameType;
		int32_t bgType;
		eAddressableLabel label;
	} cases[] = {
	    {Stage, 3, eAddressableLabel::StageHeaven},
	    {Training, 0, eAddressableLabel::PvP},
	    {Dungeon, 0, eAddressableLabel::DungeonSwamp},
	    {Dungeon, 2, eAddressableLabel::DungeonHell},
	    {Dungeon, 3, eAddressableLabel::StageForest},
	    {Dungeon, 4, eAddressableLabel::GoldDungeon},
	    {ArtifactExploration, 4, eAddressableLabel::StageForest},
	    {ArtifactExploration, 9, eAddressableLabel::AdventureBG5},
	    {ArtifactExploration, 10, eAddressableLabel::StageForest},
	    {PersonalRaid, 0, eAddressableLabel::StageForest},
	};
	for (const auto& [gameType, bgType, label] : cases)
		EXPECT_EQ(Util::GetAddressableLabel(gameType, bgType), label) << EnumName(gameType) << " " << bgType;
}

TEST(TextureLoading, PicturesThatShareAKeyAllAppear) {
	Game game;
	Assets::AnswerWith([](std::string_view key) { return key == "there"; });
	std::vector<Ref<Texture>> textures;
	for (const char* key : {"there", "there", "lost", "there"}) {
		Texture* const texture = game.Root()->AddChild()->Add<Texture>();
		texture->ClearTextureOnBuild = true;
		texture->addressableTextureKey = key;
		textures.emplace_back(texture);
	}
	textures.back()->ClearTextureOnBuild = false; // has its picture from the start
	Util::LoadToTexture(textures);
	game.Run(0.1f);
	std::string shown;
	for (const Ref<Texture>& texture : textures)
		shown += texture->Name() + ",";
	// Both textures that share a key are filled. The third stays empty because its key has no
	// answer, and the fourth because a texture that isn't cleared on build is left alone.
	EXPECT_EQ(shown, "there,there,,,");
	Assets::AnswerWith(nullptr);
}
