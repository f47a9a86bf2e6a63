#include "foundation/scene_helpers.h"

#include "engine/camera.h"
#include "engine/game.h"
#include "engine/log.h"

#include <gtest/gtest.h>

TEST(SceneHelpers, AWidgetStandsOverAPointOfTheBattle) {
	Game game;
	Camera* battle = game.Root()->AddChild("battle")->Add<Camera>();
	battle->layers = 1 << 8;
	battle->size = 5;
	battle->GetNode()->SetPosition({0, -1, 0});
	// The screen is 2 high for widgets and 10 for the battle.
	const Vector2 point = ExtensionMethods::ToUIPosFromWorldPos({2.5f, -1});
	EXPECT_FLOAT_EQ(point.x, 0.5f);
	EXPECT_FLOAT_EQ(point.y, 0);
}

TEST(SceneHelpers, TagsHaveColours) {
	EXPECT_EQ(ExtensionMethods::HexToColor("[FF8000]", 255), (Color{1, 128 / 255.0f, 0, 1}));
	EXPECT_FLOAT_EQ(ExtensionMethods::HexToColor("000000", 51).a, 0.2f);
	Log::SetPrinting(false);
	for (const char* text : {"", "FF800", "FF8000FF", "[GG8000]", "#FF800"})
		EXPECT_EQ(ExtensionMethods::HexToColor(text, 0), Color()) << text;
	Log::SetPrinting(true);
}
