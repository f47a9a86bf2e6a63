/*
 * Draws small scenes through a Snapshot and reads single pixels of the result. Each test changes
 * the panel or adds nodes to the fixture's scene, takes a picture and looks at chosen places.
 * White and blue both have full blue, so the red channel alone tells how much of the white content
 * covers the field behind it. The last test follows the pictures of a hidden window over many
 * frames.
 */
#include "engine/ahead.h"
#include "engine/game.h"
#include "engine/panel.h"
#include "view/display.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

namespace {

// A blue field with a panel of 200 × 200 px in its middle, whose white content covers all of it.
class SceneViewTest : public testing::Test {
protected:
	// The blue square is 720 px wide and centred on 360, 640, so it fills the width and the rows
	// from 280 to 1000. The white content is twice as wide as the panel, so what ends it is the
	// clipping and not its own edge.
	SceneViewTest() {
		interface->layer = Layers::interface;
		interface->Add<ScreenRoot>();
		Add(interface, 720, {0, 0, 1, 1});
		panel = interface->AddChild("panel")->Add<Panel>();
		panel->depth = 1;
		panel->clipping = Clipping::Rectangle;
		panel->region = {-100, -100, 200, 200};
		Add(panel->GetNode(), 400, {1, 1, 1, 1});
	}

	static Widget* Add(Node* parent, float size, Color color) {
		Widget* widget = parent->AddChild("field")->Add<Widget>();
		widget->frame = "white";
		widget->color = color;
		widget->SetSize(size, size);
		return widget;
	}

	// How white it is so many px right of and below the middle.
	int White(int x, int y) const { return picture.At(360 + x, 640 + y).r; }

	Game game;
	Snapshot snapshot;
	// Needs the game, so it must be declared after it.
	Node* interface = game.Root()->AddChild("UI Root");
	Panel* panel = nullptr;
	Image picture;
};

} // namespace

TEST_F(SceneViewTest, APanelWithSoftEdgesFadesIntoWhatLiesBehindIt) {
	panel->softness = 20;
	picture = snapshot.Take();
	// The edge fades over 20 px, from 80 to 100, so about half of the white is left at 90. Counted
	// in pixels, -90 and 89 are equally far from the middle.
	for (const auto& [x, y] : {std::pair(-90, 0), {89, 0}, {0, -90}, {0, 89}}) {
		EXPECT_NEAR(White(x, y), 128, 12) << x << " " << y;
		EXPECT_GE(picture.At(360 + x, 640 + y).b, 250);
	}
	// In a corner both fades multiply, and half of a half is about 64.
	EXPECT_NEAR(White(-90, -90), 64, 12);
	EXPECT_EQ(White(75, 75), 255);
	EXPECT_EQ(White(101, 0), 0);
}

TEST_F(SceneViewTest, SoftEdgesHoldForThePanelsWithin) {
	panel->softness = 20;
	Panel* inner = panel->GetNode()->AddChild("inner")->Add<Panel>();
	inner->depth = 2;
	inner->clipping = Clipping::Rectangle;
	// As wide as the outer panel and without softness of its own, so the fade at -90 can only come
	// from the outer one.
	inner->region = {-100, -50, 200, 100};
	Add(inner->GetNode(), 400, {1, 0, 0, 1});
	picture = snapshot.Take();
	EXPECT_EQ(picture.At(360, 640), (Pixel{255, 0, 0, 255}));
	EXPECT_NEAR(White(-90, 0), 128, 12);
	EXPECT_EQ(picture.At(360, 580), (Pixel{255, 255, 255, 255})) << "beyond the inner one";
}

TEST_F(SceneViewTest, APictureIsAMask) {
	panel->clipping = Clipping::Picture;
	panel->mask = "icon_gem1";
	picture = snapshot.Take();
	EXPECT_EQ(White(0, 0), 255);
	EXPECT_EQ(White(-97, -97), 0);
	EXPECT_EQ(White(97, 97), 0);
	// The same corner now shows, so it was the picture and not the region that hid it.
	panel->mask = "white";
	picture = snapshot.Take();
	EXPECT_EQ(White(-97, -97), 255);
}

TEST_F(SceneViewTest, WoodFillsAWiderWindowBesideTheScreen) {
	Snapshot wide(1000, 1280);
	picture = wide.Take();
	// 1000 - 720 leaves 140 px on each side, and wood is told from the field by having more red
	// than blue. At 145 the screen has begun.
	for (const int x : {0, 60, 120, 880, 940, 999})
		EXPECT_GT(picture.At(x, 300).r, picture.At(x, 300).b + 10) << x;
	EXPECT_EQ(picture.At(145, 300), (Pixel{0, 0, 255, 255})) << "the screen itself";
}

TEST_F(SceneViewTest, WhatWasMadeAheadIsThereAtOnce) {
	const auto open = [&](float size, bool ahead) {
		Widget& window = *Add(interface, size, {1, 1, 1, 1});
		window.frame = "window";
		window.GetNode()->SetActive(false);
		// Drawn before the patience is lowered. In the second call it is 0 here, so the window
		// opened before is painted in full and only the new one can be missing later.
		snapshot.Draw();
		const Image before = snapshot.Take();
		snapshot.Pictures().SetPatience(0.001f);
		if (ahead)
			game.Slot<Ahead>().hidden = window.GetNode();
		// The first round runs in any case, since Complete can only speak of frames that were
		// drawn.
		for (int frame = 0; frame == 0 || (frame < 2000 && !snapshot.Pictures().Complete()); frame++) {
			EXPECT_EQ(snapshot.Take(), before) << "nobody sees it";
			std::this_thread::sleep_for(std::chrono::milliseconds(5));
		}
		window.GetNode()->SetActive(true);
		snapshot.Draw();
		const bool complete = snapshot.Pictures().Complete();
		snapshot.Pictures().SetPatience(0);
		return complete;
	};
	EXPECT_FALSE(open(600, false));
	// Another size than before, so that no picture of the first window can serve this one.
	EXPECT_TRUE(open(620, true));
}
