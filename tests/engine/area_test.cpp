/*
 * Checks which bodies a circle or a turned box finds, by layer mask, scale and active state. Depth
 * plays no part: the z values differ on purpose.
 */
#include "engine/area.h"
#include "engine/game.h"

#include <gtest/gtest.h>

TEST(AreaTest, FindsBodiesInCirclesAndTurnedBoxes) {
	Game game;
	const auto add = [&](Vector3 place, float scale = 1) {
		Node* node = game.Root()->AddChild();
		node->layer = 8;
		node->SetPosition(place);
		node->SetScale(scale);
		return node->Add<CircleArea>();
	};
	CircleArea* near = add({1, 0, 5});
	CircleArea* far = add({0, 3});
	CircleArea* large = add({0, -3}, 4);
	// The large body lies 3 away, as the far one does, but its scale of 4 makes it reach the
	// circle.
	EXPECT_EQ(CircleArea::InCircle({0, 0}, 2, 1u << 8), (std::vector{near, large}));
	EXPECT_TRUE(CircleArea::InCircle({0, 0}, 2, 1u << 5).empty());
	EXPECT_TRUE(far->Contains({0, 2.3f, 9}, 0.5f));
	EXPECT_FALSE(far->Contains({0, 2.3f}));

	Node* shot = game.Root()->AddChild();
	BoxArea* box = shot->Add<BoxArea>();
	box->size = {7, 1.2f};
	box->center = {3.5f, 0};
	EXPECT_EQ(box->Touched(1u << 8), std::vector{near});
	// The box reaches from 0 to 7 along x; turned by 90 degrees it points up, to the far body at
	// (0, 3).
	shot->SetAngles({0, 0, 90});
	EXPECT_EQ(box->Touched(1u << 8), std::vector{far});
	EXPECT_TRUE(box->Contains({0.5f, 6}));

	far->SetActive(false);
	EXPECT_TRUE(box->Touched(1u << 8).empty());
}
