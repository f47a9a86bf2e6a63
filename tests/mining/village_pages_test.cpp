/*
 * Opens real menu pages over a player who has reached Forest 5000 and checks what they show. The
 * fixture builds the UI nodes first, then the managers, and selects a hero before the default UI
 * is set up. A test calls Show to get a page, causes an event through a signal, a tap or the
 * smithy, and reads the page's nodes.
 */
#include "engine/camera.h"
#include "engine/input.h"
#include "engine/panel.h"
#include "heroes/selected_hero.h"
#include "heroes/user_character_data.h"
#include "mining/soul_smithy.h"
#include "tests/mining/test_village.h"
#include "ui/default_ui_manager.h"
#include "ui/getting_items.h"
#include "ui/message_box_manager.h"
#include "ui/ui_manager.h"

namespace {

struct VillagePages : VillageTest {
	VillagePages() {
		Node* const root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		root->layer = Layers::interface;
		root->AddChild("Windows")->Add<MessageBoxManager>();
		Record(eStageMode::Forest) = 5000;
		UIManager::Instance().Init();
		player.Get<SoulSmithy>().Init();
		// The hero list must not be empty here, as at(0) throws on an empty one.
		SelectedHero::Current().Select(player.Get<UserCharacterData>().GetAllocatedCharacterList(-1).at(0));
		DefaultUIManager::Instance().Init();
	}

	Node& Show(eDefaultUIMenu menu, std::string_view page) {
		DefaultUIManager::Instance().defaultUIMenu->ShowMenu(menu);
		game.Run(0.1f);
		return *game.Root()->FindBelow(page);
	}

	// How many icons rise after a delivery on each floor, the first floor first.
	static std::string Rising(Node& page) {
		std::string text;
		for (int mine = 0; mine < 6; mine++) {
			// Counting before and after each signal isolates the icons of that one delivery,
			// because icons of earlier floors may still be on the page.
			const size_t before = page.GetAllInChildren<GettingItem>().size();
			MiningSignals::Current().loadDelivered(eMineType(mine), MineItemInfo{eMineOreID::Ore1, 5});
			text += std::to_string(page.GetAllInChildren<GettingItem>().size() - before);
		}
		return text;
	}
};

} // namespace

TEST_F(VillagePages, OreRisesOnlyWhereItsFloorIsSeen) {
	Node& page = Show(eDefaultUIMenu::Mine, "MineMenu");
	EXPECT_EQ(Rising(page), "110000");
	// The frame after the scroll lets the page settle before icons are counted.
	page.FindBelow("scrollView")->Get<ScrollView>()->ToRow(5);
	game.Run(0.1f);
	EXPECT_EQ(Rising(page), "000011");
}

TEST_F(VillagePages, TheHammerOverTheAnvilForgesWhenNobodyElseDoes) {
	SoulSmithy& smithy = player.Get<SoulSmithy>();
	const Node& hammer = *Show(eDefaultUIMenu::Smithy, "VillageSmithy").FindBelow("hammer");
	game.input.Tap(hammer);
	game.Run(0.1f);
	ASSERT_EQ(smithy.GetOpenItems().size(), 1u);
	EXPECT_FALSE(hammer.Active()) << "the new item lies there";
	// Wearing the only open item empties the anvil, which brings the hammer back without another
	// frame.
	EXPECT_TRUE(smithy.Wear(smithy.GetOpenItems()[0]));
	EXPECT_TRUE(hammer.Active());
	EXPECT_TRUE(smithy.StartAutoMode());
	EXPECT_FALSE(hammer.Active());
	smithy.StopAutoMode();
	EXPECT_TRUE(hammer.Active());
}
