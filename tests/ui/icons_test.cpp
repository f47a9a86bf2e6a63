/*
 * Checks which atlas and picture the icon helpers choose, and how a portrait is scaled and
 * mirrored.
 */
#include "ui/icons.h"

#include "engine/game.h"
#include "engine/sprite.h"

#include <gtest/gtest.h>

TEST(Icons, AreSetWithTheirAtlas) {
	Game game;
	Sprite& sprite = *game.Root()->Add<Sprite>();
	Util::SetAssetIcon(eAssetType::IslandTicket, sprite);
	EXPECT_EQ(sprite.Atlas() + '/' + sprite.Name(), "shopIcon/island_ticket");
	// Quality E uses the picture ending in s, so picture names can't be derived from the enum's
	// names.
	Util::SetQualityFrame(sprite, eCardQuality::E);
	EXPECT_EQ(sprite.Atlas() + '/' + sprite.Name(), "newUI/quality_s");
	Util::SetCountQualityFrame(sprite, eCardQuality::G);
	EXPECT_EQ(sprite.Name(), "itemNR_g");
}

TEST(Icons, AFaceInALogShrinksAndLooksAtTheOtherSide) {
	struct Sizes : Pictures {
		// Gives pictures fixed sizes by name, so the test needs no image files.
		Vector2 SizeOf(const std::string&, const std::string& name) override {
			return name == "wide" ? Vector2{100, 30} : name == "high" ? Vector2{50, 100} : Vector2{40, 30};
		}
	};
	Game game;
	game.pictures = std::make_unique<Sizes>();
	Sprite& face = *game.Root()->Add<Sprite>();
	// The longer side is limited to 52. The 100 x 30 picture becomes 52 x 15, as 15.6 is cut; 40 x
	// 30 fits already and isn't enlarged.
	const std::tuple<const char*, float, float> shown[] = {{"wide", 52, 15}, {"high", 26, 52}, {"small", 40, 30}};
	for (const auto& [name, width, height] : shown) {
		Util::SetSheetPortrait(false, face, "heroIcon", name, 52);
		EXPECT_EQ(face.Width(), width) << name;
		EXPECT_EQ(face.Height(), height) << name;
		EXPECT_TRUE(face.mirrored);
	}
	Util::SetSheetPortrait(true, face, "heroIcon", "small", 52);
	EXPECT_FALSE(face.mirrored);
}
