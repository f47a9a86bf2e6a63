/*
 * Checks how objects are made from a prefab type and a name, how a layer spreads down a tree of
 * nodes, and how a named asset is loaded for an owner. Each test builds its own Game first, and
 * its nodes hang below that game's root. A lambda decides whether an asset is there, and the
 * callbacks write a running story whose order and count are compared.
 */
#include "engine/assets.h"
#include "engine/game.h"
#include "engine/log.h"
#include "foundation/asset_loading.h"
#include "foundation/templates.h"

#include <gtest/gtest.h>

TEST(TemplatesTest, MakesEffectsByNameAndReportsTheRest) {
	Game game;
	Log::SetPrinting(false);
	std::string text;
	const int listener = Log::Listen([&](const Log::Line& line) { text = line.text; });
	EXPECT_NE(Util::CreateGameObject(eGamePrefabType::Effect, "FireballFlash"), nullptr);
	EXPECT_EQ(text, "");
	EXPECT_EQ(Util::CreateGameObject(eGamePrefabType::UI, "NoSuchCell"), nullptr);
	EXPECT_EQ(text, "Error CreateGameObject, path:Prefabs/UI/NoSuchCell, name:NoSuchCell");
	Log::Unlisten(listener);
	Log::SetPrinting(true);
}

TEST(TemplatesTest, LayersSpareWhatBelongsToGuilds) {
	Game game;
	Node* window = game.Root()->AddChild("window");
	Node* plain = window->AddChild("plain");
	Node* guild = window->AddChild("guild");
	guild->layer = int(eLayerType::GuildNameUI);
	Node* below = guild->AddChild("below");
	Node* info = window->AddChild("AssetInfo");
	Node* cell = info->AddChild("cell");

	// The guild layer shields a node and what is below it, while AssetInfo takes the new layer
	// itself and only its child is left out.
	Util::SetLayer(window, eLayerType::MessageBox);
	const int moved = int(eLayerType::MessageBox);
	EXPECT_EQ(window->layer, moved);
	EXPECT_EQ(plain->layer, moved);
	EXPECT_EQ(guild->layer, int(eLayerType::GuildNameUI));
	EXPECT_NE(below->layer, moved);
	EXPECT_EQ(info->layer, moved);
	EXPECT_NE(cell->layer, moved);

	// Even as the starting node a guild node is left alone; passing true as the third argument
	// overrides both exceptions.
	Util::SetLayer(guild, eLayerType::MessageBox);
	EXPECT_NE(guild->layer, moved);
	Util::SetLayer(window, eLayerType::MessageBox, true);
	EXPECT_EQ(guild->layer, moved);
	EXPECT_EQ(below->layer, moved);
	EXPECT_EQ(cell->layer, moved);
}

TEST(AssetLoadingTest, CallsBackOnceAndTriesAgainAfterAFailure) {
	Game game;
	Node* owner = game.Root()->AddChild("owner");
	bool there = false;
	Assets::AnswerWith([&](std::string_view) { return there; });
	std::string story;
	const auto note = [&](const Util::ResultWrapper& result) {
		story += result.isError ? "failed;" : result.res + ";";
	};

	Util::LoadAddressableResource("Forest", owner, note);
	// The same request twice before the game runs still gives one callback.
	Util::LoadAddressableResource("Forest", owner, note);
	const auto joined = Assets::Load("Forest");
	game.Run(0.1f);
	EXPECT_EQ(story, "failed;");
	EXPECT_TRUE(joined->done && joined->failed);

	there = true;
	Util::LoadAddressableResource("Forest", owner, note);
	game.Run(0.1f);
	// No Run follows: an asset that is already loaded is answered within the call.
	Util::LoadAddressableResource("Forest", owner, note);
	EXPECT_EQ(story, "failed;Forest;Forest;");
}
