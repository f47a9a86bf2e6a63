/*
 * Checks work on pixels at three levels: Image scales, crops, lifts and recolours in memory,
 * Canvas draws uploaded pictures and reads the result back, and Painter paints a framed box with
 * its shadow. The inputs are a few plain pixels, so each expected value can be worked out by hand.
 */
#include "view/image.h"

#include "engine/styles.h"
#include "view/canvas.h"
#include "view/painter.h"

#include <gtest/gtest.h>

constexpr Pixel red{255, 0, 0, 255};
constexpr Pixel clear{};

TEST(Image, ScalingDownTakesTheMeanAndKeepsColoursPure) {
	Image image(4, 4);
	for (int y = 0; y < 4; y++)
		for (int x = 0; x < 2; x++)
			image.At(x, y) = red;
	// The upper right block of four now holds one red pixel, so its mean alpha is 255 / 4, rounded
	// to 64. The colour stays 255 because clear pixels add nothing to it.
	image.At(2, 0) = red;
	const Image small = image.Scaled(2, 2);
	EXPECT_EQ(small.At(0, 0), red);
	EXPECT_EQ(small.At(1, 0), (Pixel{255, 0, 0, 64})) << "transparent neighbours must not darken an edge";
	EXPECT_EQ(small.At(1, 1), clear);
	EXPECT_EQ(Image(3, 5, red).Enlarged(2), Image(6, 10, red));
}

TEST(Image, CropReachesBeyondTheEdges) {
	Image image(2, 2, red);
	EXPECT_EQ(image.Padded(1).Solid(), (Area{1, 1, 2, 2}));
	EXPECT_TRUE(image.Crop({5, 5, 2, 2}).Solid().Empty());
	// The crop starts one column left of the image, so column 0 of the result is clear and the two
	// red columns land at 1 and 2.
	EXPECT_EQ(image.Crop({-1, 0, 3, 1}).Solid(), (Area{1, 0, 2, 1}));
	// The results are dropped: an image without pixels only has to come through being resized.
	Image().FitInto(3, 3);
	Image().Scaled(3, 3);
}

TEST(Image, LiftingTakesTheBlackRoundAThingAndNotWithinIt) {
	const Pixel black{0, 0, 0, 255};
	Image image(5, 5, black);
	// Draws a red ring round the black pixel at 2, 2. Black that is joined to the border goes,
	// while the enclosed pixel has no way out and stays.
	for (int i = 1; i < 4; i++)
		image.At(i, 1) = image.At(i, 3) = image.At(1, i) = image.At(3, i) = red;
	const Image lifted = image.Lifted(60);
	EXPECT_EQ(lifted.Solid(), (Area{1, 1, 3, 3}));
	EXPECT_EQ(lifted.At(1, 1), red);
	EXPECT_EQ(lifted.At(2, 2), black);
}

TEST(Image, TeamColoursReplaceOnlyTheirTones) {
	const std::vector<Pixel> tones = {{200, 100, 180, 255}, {100, 0, 60, 255}, {250, 200, 240, 255}};
	Image image(4, 1, {200, 100, 180, 255});
	// Its alpha differs from that of the tone, so tones are matched by colour alone and the alpha
	// is kept. The channels add up to 160 against 480 for the first tone, a third, and 85 is a
	// third of 255.
	image.At(1, 0) = {100, 0, 60, 128};
	image.At(2, 0) = {250, 200, 240, 255};
	// One step away from the first tone is enough to be left alone.
	image.At(3, 0) = {201, 100, 180, 255};
	image.Recolor(tones, {0, 0, 1, 1});
	EXPECT_EQ(image.At(0, 0), (Pixel{0, 0, 255, 255}));
	EXPECT_EQ(image.At(1, 0), (Pixel{0, 0, 85, 128})) << "darker tones lead to black";
	EXPECT_GT(image.At(2, 0).r, 100) << "lighter ones to white";
	EXPECT_EQ(image.At(3, 0), (Pixel{201, 100, 180, 255}));
}

TEST(Canvas, DrawsPicturesWhereTheyBelong) {
	Canvas canvas(20, 20);
	const Picture picture = canvas.UploadSmall(Image(4, 4, red));
	canvas.Clear({0, 0, 0, 1});
	canvas.PushClip({0, 0, 10, 10});
	// Clips intersect: together they leave x from 5 to 9 and y from 0 to 9. The picture at 8, 0
	// therefore shows only its columns 8 and 9, and the one at 3, 8 only what lies right of 4 and
	// above 10.
	canvas.PushClip({5, 0, 10, 20});
	canvas.Draw(picture, 8, 0);
	canvas.Draw(picture, 3, 8);
	canvas.PopClip();
	canvas.PopClip();
	// Both clips are gone by now. The picture is stretched to twice its size, and half of 255 is
	// added to black, which gives about 128.
	canvas.Add(picture, {12, 12, 8, 8}, {1, 1, 1, 0.5f});
	canvas.Fill({0, 19, 1, 1}, {0, 1, 0, 1});
	const Image image = canvas.Read();
	const Pixel black{0, 0, 0, 255};
	EXPECT_EQ(image.At(9, 0), red);
	EXPECT_EQ(image.At(10, 0), black);
	EXPECT_EQ(image.At(4, 8), black);
	EXPECT_EQ(image.At(5, 8), red);
	EXPECT_EQ(image.At(5, 10), black);
	EXPECT_NEAR(image.At(16, 16).r, 128, 1);
	EXPECT_EQ(image.At(0, 19), (Pixel{0, 255, 0, 255}));
}

TEST(Painter, ABoxHasSoftCornersAndAShadowBelow) {
	FrameStyle style;
	style.radius = 10;
	style.fill = {{1, 0, 0, 1}, {1, 0, 0, 1}};
	style.rings.push_back({.width = 2, .color = {{0, 0, 1, 1}, {0, 0, 1, 1}}});
	style.shadow = {.size = 6, .down = 3, .color = {0, 0, 0, 1}};
	const PaintedFrame frame = Painter::Frame(style, 60, 40);
	// The shadow reaches 6 px to each side but is moved down by 3, which leaves 6 - 3 = 3 px above
	// and 6 + 3 = 9 below: 60 + 12 = 72 wide and 40 + 12 = 52 high.
	EXPECT_EQ(frame.left, 6);
	EXPECT_EQ(frame.top, 3);
	EXPECT_EQ(frame.image.Width(), 72);
	EXPECT_EQ(frame.image.Height(), 52);
	const auto at = [&](int x, int y) { return frame.image.At(x + frame.left, y + frame.top); };
	EXPECT_EQ(at(30, 20), red);
	EXPECT_EQ(at(0, 20), (Pixel{0, 0, 255, 255}));
	EXPECT_EQ(at(30, 39), (Pixel{0, 0, 255, 255}));
	EXPECT_LT(at(0, 0).a, 255);
	EXPECT_GT(at(30, 41).a, at(30, 46).a);
	EXPECT_EQ(at(30, 20), Painter::Frame(style, 60, 40, 1).image.At(36, 23));
	// A box far smaller than its corner radius must still be painted without trouble, whereas one
	// without width gives an empty image.
	Painter::Frame(style, 1, 1);
	EXPECT_TRUE(Painter::Frame(style, 0, 10).image.Empty());
}
