/*
 * Checks that a canvas which reuses its last picture looks exactly like one that draws everything
 * afresh, and that room for small pictures is reused. A random scene is drawn on a lasting canvas
 * and on a new one, and their pixels are compared after each change. The shelves that hand out
 * places in a square are also tested alone. Fixed random seeds make a failure repeatable.
 */
#include "view/canvas.h"

#include "engine/random.h"
#include "view/shelves.h"

#include <gtest/gtest.h>

#include <functional>

namespace {

// Red is random while green and blue follow x and y, so a shifted or swapped picture shows. They
// wrap round at 256, which x = 32 reaches. Alpha is at least 1, so no pixel is fully invisible.
Image Noise(Random& random, int width, int height) {
	Image image(width, height);
	for (int y = 0; y < height; y++)
		for (int x = 0; x < width; x++)
			image.At(x, y) = {uint8_t(random.Range(0, 256)), uint8_t(x * 8), uint8_t(y * 8),
			                  uint8_t(random.Range(1, 256))};
	return image;
}

// A hundred things, of which some move, change or go in each picture.
class Scene {
public:
	// The images have to come first, since MakeThing() picks an index among them.
	Scene() {
		for (int i = 0; i < 8; i++)
			images.push_back(Noise(random, random.Range(4, 40), random.Range(4, 40)));
		for (int i = 0; i < 100; i++)
			things.push_back(MakeThing());
	}
	// Replaces up to three of the hundred things; the same one may be hit twice. The rest keep
	// their closures and so repeat the same calls in the next picture.
	void Change() {
		for (int i = 0; i < 3; i++)
			things[size_t(random.Range(0, int(things.size())))] = MakeThing();
	}
	void Draw(Canvas& canvas, const std::vector<Picture>& pictures) const {
		canvas.Clear({0, 0, 0.5f, 1});
		for (const auto& thing : things)
			thing(canvas, pictures);
		canvas.Present();
	}

	Random random{7};
	std::vector<Image> images;

private:
	using Thing = std::function<void(Canvas&, const std::vector<Picture>&)>;

	// Fixes all random choices now and captures them by value, so a thing draws the same in each
	// picture. It keeps an index and not a picture, because each canvas has uploads of its own.
	Thing MakeThing() {
		// Places start at -20 and run up close to the right and bottom edges, so some things are
		// cut off by the canvas.
		const int x = random.Range(-20, 300), y = random.Range(-20, 300);
		const size_t picture = size_t(random.Range(0, int(images.size())));
		const Area area{x, y, random.Range(1, 60), random.Range(1, 60)};
		const Color tint{1, random.Range(0.0f, 1.0f), 1, random.Range(0.1f, 1.0f)};
		switch (random.Range(0, 7)) {
		case 0:
			return [=](Canvas& canvas, const auto& pictures) { canvas.Draw(pictures[picture], area, tint); };
		case 1:
			return [=](Canvas& canvas, const auto& pictures) { canvas.Add(pictures[picture], x, y, tint); };
		case 2:
			return [=](Canvas& canvas, const auto& pictures) { canvas.DrawRound(pictures[picture], area, tint, 0.7f); };
		case 3:
			return [=](Canvas& canvas, const auto& pictures) {
				canvas.SetTurn(float(x), float(x + 10), float(y + 30));
				canvas.Draw(pictures[picture], x, y);
				// The turn stays set on the canvas, so without this the things that follow would
				// be turned as well.
				canvas.SetTurn(0);
			};
		case 4:
			return [=](Canvas& canvas, const auto& pictures) {
				canvas.PushClip(area);
				canvas.Draw(pictures[picture], x - 3, y - 3);
				canvas.PopClip();
			};
		case 5:
			return [=](Canvas& canvas, const auto&) { canvas.Fill(area, tint); };
		default:
			return [=](Canvas& canvas, const auto&) {
				canvas.FillTriangles(
				    {{float(x), float(y), tint}, {float(x + 30), float(y), {}}, {float(x), float(y + 50), tint}});
			};
		}
	}

	std::vector<Thing> things;
};

// Keeps the order of the images, as the things find their picture by index.
std::vector<Picture> UploadAll(Canvas& canvas, const std::vector<Image>& images) {
	std::vector<Picture> pictures;
	for (const Image& image : images)
		pictures.push_back(canvas.UploadSmall(image));
	return pictures;
}

} // namespace

TEST(Canvas, WhatStaysIsNotDrawnAgainAndLooksTheSame) {
	Scene scene;
	Canvas canvas(320, 300);
	const std::vector<Picture> pictures = UploadAll(canvas, scene.images);
	for (int i = 0; i < 60; i++) {
		scene.Draw(canvas, pictures);
		// A new canvas has no earlier picture to build on, so it gives the expected result.
		Canvas fresh(320, 300);
		scene.Draw(fresh, UploadAll(fresh, scene.images));
		ASSERT_EQ(canvas.Read(), fresh.Read()) << "picture " << i;
		scene.Change();
	}
}

// Letters and pictures come and go all day.
TEST(Canvas, ThePlaceOfAForgottenPictureIsFree) {
	Random random(3);
	Canvas canvas(64, 64);
	std::vector<Picture> pictures;
	std::set<SDL_Texture*> textures;
	for (int i = 0; i < 20'000; i++) {
		const Picture picture = canvas.UploadSmall(Noise(random, random.Range(4, 60), random.Range(4, 60)));
		textures.insert(picture.texture.get());
		if (pictures.size() < 1000)
			pictures.push_back(picture);
		else
			pictures[size_t(random.Range(0, 1000))] = picture;
	}
	EXPECT_LE(textures.size(), 2u);
}

TEST(Shelves, PlacesNeverOverlap) {
	Random random(5);
	Shelves shelves(256);
	std::vector<Area> places;
	for (int i = 0; i < 5000; i++) {
		// Getting no place is allowed, as the square may be full; the test just goes on.
		if (const std::optional<Area> place = shelves.Take(random.Range(1, 70), random.Range(1, 70))) {
			// A place that equals its common part with the square lies wholly inside it.
			ASSERT_EQ(place->Common({0, 0, 256, 256}), *place);
			for (const Area& other : places)
				ASSERT_TRUE(place->Common(other).Empty());
			places.push_back(*place);
		}
		while (places.size() > size_t(random.Range(5, 60))) {
			// Swapping with the last entry lets a random place go without moving the others.
			std::swap(places[size_t(random.Range(0, int(places.size())))], places.back());
			shelves.GiveBack(places.back());
			places.pop_back();
		}
	}
	for (const Area& place : places)
		shelves.GiveBack(place);
	// The whole square can be taken only if the places given back have joined up again. After
	// that, not even a single pixel is left.
	EXPECT_TRUE(shelves.Take(256, 256)) << "all is free again";
	EXPECT_FALSE(shelves.Take(1, 1));
}
