/*
 * Exercises a Gallery on the real styles and art: which pictures it makes, where it places them,
 * when it puts them off and when it gives them up. The fixture loads the assets, and the tests
 * then ask for sprites and figures frame by frame. A patience above 0 lets a picture wait for a
 * later frame, NextFrame ends the frame, and Complete then tells whether the one just ended had
 * all it asked for. Other tests set a limit in bytes and watch which textures remain.
 */
#include "view/gallery.h"

#include "engine/art.h"
#include "engine/folders.h"
#include "engine/screen_cover.h"
#include "engine/styles.h"
#include "view/typesetter.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

class GalleryTest : public testing::Test {
protected:
	// Members are built in the order of their declaration and before this body runs, so the
	// typesetter and the gallery are handed styles and art that are still empty and get filled
	// only here.
	GalleryTest() {
		styles.Load(Folders::Assets() / "styles");
		art.Load(Folders::Assets() / "art");
	}
	Game game;
	Styles styles;
	Art art;
	Canvas canvas{64, 64};
	Typesetter typesetter{styles};
	Gallery gallery{canvas, art, styles, typesetter};
};

TEST_F(GalleryTest, EveryNameHasAPictureOfTheWantedSize) {
	for (const std::string name : {"icon_gem1", "quality_g", "sword3", "new", "no such name", "dungeon_ticket"}) {
		const PlacedPicture& sprite = gallery.Sprite("uiIcon", name, 58, 58, 1);
		ASSERT_TRUE(sprite) << name;
		// The offset counts twice, for the blank above and below: a picture 30 high at a y of 3
		// just reaches 36.
		EXPECT_GE(sprite.picture.area.height + 2 * std::abs(sprite.y), 36) << name;
		// Comparing addresses shows that the second call returns the very same entry and not
		// merely an equal picture.
		EXPECT_EQ(&sprite, &gallery.Sprite("uiIcon", name, 58, 58, 1)) << "made once";
	}
	EXPECT_FALSE(gallery.Sprite("uiIcon", "", 58, 58, 1));
	EXPECT_EQ(gallery.SizeOf("uiIcon", "no such name"), Vector2());
	EXPECT_EQ(gallery.SizeOf("uiIcon", "icon_gem1"), Vector2(48, 48));
}

TEST_F(GalleryTest, AFigureStandsOnItsFeetInWhateverItDoes) {
	const ArtClip* attack = art.FindClip("", "NewArcher2AttackSE");
	const ArtClip* idle = art.FindClip("", "NewArcher2Idle");
	ASSERT_TRUE(attack && idle);
	const PlacedPicture& standing = gallery.Figure(idle->frames.front(), idle->standing, {});
	ASSERT_TRUE(standing);
	EXPECT_LT(standing.x, 0);
	// The origin lies at the feet, so y plus height is the lower edge, which may miss the ground
	// by 12 px at most.
	EXPECT_NEAR(standing.y + standing.picture.area.height, 0, 12);
	const PlacedPicture& striking = gallery.Figure(attack->At(0.6f), attack->standing, {});
	EXPECT_NEAR(striking.y + striking.picture.area.height, standing.y + standing.picture.area.height, 12);
	FigureLook left;
	left.mirrored = true;
	EXPECT_NE(&gallery.Figure(idle->frames.front(), idle->standing, left), &standing);
}

TEST_F(GalleryTest, ALargePictureIsPaintedBesideTheGame) {
	const auto draw = [&](bool waits) {
		Canvas shown(180, 300);
		Gallery one(shown, art, styles, typesetter);
		one.SetPatience(waits ? 0.001f : 0);
		const auto find = [&] { return one.Sprite("x", "Desert", 180, 300, 1, true); };
		EXPECT_NE(bool(find()), waits);
		one.NextFrame();
		EXPECT_NE(one.Complete(), waits);
		// At most 2000 rounds of 5 ms, about ten seconds, so a picture that never arrives fails
		// the check below instead of hanging the test.
		for (int frame = 0; frame < 2000 && !one.Complete(); frame++) {
			std::this_thread::sleep_for(std::chrono::milliseconds(5));
			find();
			one.NextFrame();
		}
		EXPECT_TRUE(one.Complete());
		shown.Clear({});
		shown.Draw(find().picture, find().x, find().y);
		return shown.Read();
	};
	EXPECT_EQ(draw(true), draw(false));
}

TEST_F(GalleryTest, NewPicturesWaitAndOldOnesLeave) {
	gallery.SetPatience(0.001f);
	gallery.NextFrame();
	EXPECT_TRUE(gallery.Sprite("x", "written", 72, 105, 1));
	EXPECT_FALSE(gallery.Sprite("x", "other", 72, 105, 1));
	gallery.NextFrame();
	EXPECT_FALSE(gallery.Complete());
	EXPECT_TRUE(gallery.Sprite("x", "other", 72, 105, 1));
	gallery.NextFrame();
	EXPECT_TRUE(gallery.Complete());

	// A battle that needs new pictures all the time leaves some for the window above it.
	for (int width = 10; width < 14; width++) {
		// Widths 10 to 13 ask for a new picture in each of four frames, yet by the last one both
		// window pictures must be there too.
		gallery.NextFrame();
		gallery.Sprite("x", "written", width, 10, 1);
		for (const int height : {20, 21})
			gallery.Sprite("x", "window", 20, height, 1);
	}
	gallery.NextFrame();
	EXPECT_TRUE(gallery.Complete());

	ScreenCover::Current().closed = true;
	for (const char* const name : {"window", "Forest"})
		EXPECT_TRUE(gallery.Sprite("x", name, 72, 105, 1)) << "nobody sees the frame";
	ScreenCover::Current().closed = false;

	gallery.SetPatience(0);
	gallery.SetLimit(100'000);
	// At four bytes a pixel 300 × 400 takes 480,000 bytes, well over the limit. The weak pointer
	// watches the texture without keeping it alive.
	const std::weak_ptr<SDL_Texture> first = gallery.Sprite("x", "Forest", 300, 400, 1).picture.texture;
	for (int frame = 0; frame < 8; frame++) {
		gallery.NextFrame();
		gallery.Sprite("x", "Desert", 300, 400, 1);
	}
	EXPECT_TRUE(first.expired());
	EXPECT_TRUE(gallery.Sprite("x", "Desert", 300, 400, 1));
}

// Also with what others keep on the same canvas, and with the room that forgotten pictures leave between small ones.
TEST_F(GalleryTest, AllTexturesTogetherKeepToTheLimit) {
	constexpr size_t limit = size_t(12) << 20;
	gallery.SetLimit(limit);
	// Holding these keeps 20 × 250 × 250 × 4 = 5,000,000 bytes in use throughout, which the
	// gallery has to leave out of its own share of the 12 MiB.
	std::vector<Picture> letters;
	for (int i = 0; i < 20; i++)
		letters.push_back(canvas.UploadSmall(Image(250, 250, {1, 2, 3, 255})));
	for (int i = 0; i < 60; i++) {
		gallery.Sprite("x", "Forest", 300 + i, 400, 1);
		gallery.Sprite("x", "Forest", 20 + i, 20 + i, 1);
		gallery.NextFrame();
		EXPECT_LE(canvas.TextureBytes(), limit);
	}
}
