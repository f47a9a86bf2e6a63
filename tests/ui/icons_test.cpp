#include "ui/icons.h"

#include "engine/game.h"
#include "engine/sprite.h"

#include <gtest/gtest.h>

TEST(Icons, AreSetWithTheirAtlas) {
	Game game;
	Sprite& sprite = *game.Root()->Add<Sprite>();
	Util::SetAssetIcon(eAssetType::IslandTicket, sprite);
	EXPECT_EQ(sprite.Atlas() + '/' + sprite.Name(), "shopIcon/island_ticket");
	Util::SetQualityFrame(sprite, eCardQuality::E);
	EXPECT_EQ(sprite.Atlas() + '/' + sprite.Name(), "newUI/quality_s");
	Util::SetCountQualityFrame(sprite, eCardQuality::G);
	EXPECT_EQ(sprite.Name(), "itemNR_g");
}
