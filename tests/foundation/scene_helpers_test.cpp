/*
 * Checks helpers for what is seen on screen: points of the battle turned into widget positions,
 * colours read from tags, measured texts and the path of projectiles. The tests with cameras and
 * labels need a running Game, and the others call plain functions. Expected positions are worked
 * out by hand from the sizes set in the test.
 */
#include "foundation/scene_helpers.h"

#include "engine/camera.h"
#include "engine/game.h"
#include "engine/label.h"
#include "engine/log.h"

#include <gtest/gtest.h>

TEST(SceneHelpers, AWidgetStandsOverAPointOfTheBattle) {
	Game game;
	Camera* battle = game.Root()->AddChild("battle")->Add<Camera>();
	battle->layers = 1 << 8;
	// A size of 5 is half the visible height. The point lies 2.5 right of the camera, half of
	// that, so on the widget screen with half height 1 it stands at 0.5.
	battle->size = 5;
	battle->GetNode()->SetPosition({0, -1, 0});
	// The screen is 2 high for widgets and 10 for the battle.
	const Vector2 point = ExtensionMethods::ToUIPosFromWorldPos({2.5f, -1});
	EXPECT_FLOAT_EQ(point.x, 0.5f);
	EXPECT_FLOAT_EQ(point.y, 0);
}

TEST(SceneHelpers, TagsHaveColours) {
	// The brackets may be left out, and the second argument is the opacity from 0 to 255: 51 / 255
	// = 0.2.
	EXPECT_EQ(ExtensionMethods::HexToColor("[FF8000]", 255), (Color{1, 128 / 255.0f, 0, 1}));
	EXPECT_FLOAT_EQ(ExtensionMethods::HexToColor("000000", 51).a, 0.2f);
	Log::SetPrinting(false);
	// A wrong length or a sign that is no hex digit gives the default colour.
	for (const char* text : {"", "FF800", "FF8000FF", "[GG8000]", "#FF800"})
		EXPECT_EQ(ExtensionMethods::HexToColor(text, 0), Color()) << text;
	Log::SetPrinting(true);
}

TEST(SceneHelpers, TextsAreMeasuredWithoutTheirRoom) {
	Game game;
	Label* label = game.Root()->AddChild("label")->Add<Label>();
	label->SetText("A long line of [00FF00]many[-] words");
	const Vector2 free = Util::GetTextSize(*label);
	EXPECT_EQ(free, label->PrintedSize());
	label->SetRoom(TextRoom::Down);
	// A third of the width forces the text onto several lines. GetTextSize must measure as if
	// there were no limit and then leave the label wrapped as before.
	label->SetWidth(free.x / 3);
	EXPECT_GT(label->PrintedHeight(), free.y);
	EXPECT_EQ(Util::GetTextSize(*label), free);
	EXPECT_GT(label->PrintedHeight(), free.y);

	// An unescaped [b] is taken as markup and prints nothing.
	label->SetText("[b]");
	EXPECT_EQ(Util::GetTextSize(*label).x, 0);
	label->SetText(Markup::Escape("[b]"));
	EXPECT_GT(Util::GetTextSize(*label).x, 0);
}

TEST(SceneHelpers, ProjectilesFlyInAnArc) {
	const Vector2 start = {1, 2}, end = {6.4f, 2};
	const auto expectNear = [](Vector2 point, Vector2 expected) {
		EXPECT_NEAR(point.x, expected.x, 1e-5f);
		EXPECT_NEAR(point.y, expected.y, 1e-5f);
	};
	// Times before 0 and after 1 are held to the ends of the path.
	expectNear(Util::Bezier(start, end, -1, 3), start);
	expectNear(Util::Bezier(start, end, 1.5f, 3), end);
	// Halfway the weights are 0.25, 0.5 and 0.25. The bend lies at x = 3 and at y = 2 + 3 = 5, so
	// y is 0.5 + 2.5 + 0.5 = 3.5.
	expectNear(Util::Bezier(start, end, 0.5f, 3), {0.25f * 1 + 0.5f * 3 + 0.25f * 6.4f, 3.5f});
	expectNear(Util::Bezier(start, end, 0.5f, 0), {3.35f, 2});
	expectNear(Util::Bezier(start, start, 0.5f, 0), start);
}
