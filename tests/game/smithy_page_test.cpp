/*
 * Checks that nothing forged in the smithy gets lost before the player has decided about it.
 * Single items are asked about by the page itself, a set in the window that ordered it. SoulSmithy
 * keeps what is undecided as open items, and the tests compare that list with the window on top.
 */
#include "data/my_player.h"
#include "data/user_data.h"
#include "engine/input.h"
#include "foundation/game_state.h"
#include "mining/screens/item_choice.h"
#include "mining/screens/set_choice.h"
#include "mining/screens/village_smithy.h"
#include "mining/soul_smithy.h"
#include "tests/running_game.h"
#include "tools/sample_game.h"
#include "ui/default_ui_manager.h"

#include <gtest/gtest.h>

namespace {

// The sample player's smithy, past the free forges. Its hero wears something in each slot.
class SmithyPageTest : public testing::Test {
protected:
	SmithyPageTest() {
		SampleGame::Build();
		SetGameRunning();
		GameState::Current().allInited = true;
		DefaultUIManager::Instance().SetShowDefaultUIMenu(eDefaultUIMenu::Smithy);
		game.Run(0.1f);
	}

	static eMessageBoxType OpenWindow() { return MessageBoxManager::Instance().GetCurrentMessageBoxType(); }
	VillageSmithy& Page() { return *game.Root()->FindBelow("VillageSmithy")->Get<VillageSmithy>(); }

	Game game;
};

} // namespace

TEST_F(SmithyPageTest, AnItemAsksUntilItIsDecided) {
	Page().OnClick_TouchHere();
	// The item is in the data at once, while its window comes later. That gap is what the next
	// lines measure.
	ASSERT_EQ(Mine<SoulSmithy>().GetOpenItems().size(), 1u);
	game.Run(0.5f);
	EXPECT_EQ(OpenWindow(), eMessageBoxType::None) << "it lies on the anvil first";
	game.Run(1);
	ASSERT_EQ(OpenWindow(), eMessageBoxType::SelectItemForEquip);
	// Closing is no decision: the item stays open, and the page has to bring the window back by
	// itself.
	MessageBoxManager::Instance().CloseAll();
	EXPECT_EQ(Mine<SoulSmithy>().GetOpenItems().size(), 1u);
	game.Run(0.2f);
	ASSERT_EQ(OpenWindow(), eMessageBoxType::SelectItemForEquip) << "again";

	auto& window = *MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<SelectItemForEquip>();
	window.OnClick_Sell();
	if (OpenWindow() == eMessageBoxType::SimpleConfirm) // the new one is better
		MessageBoxManager::Instance().OnClick_Confirm();
	EXPECT_TRUE(Mine<SoulSmithy>().GetOpenItems().empty());
	EXPECT_EQ(OpenWindow(), eMessageBoxType::None);
	// With the item sold, the anvil must be free for the next one.
	Page().OnClick_TouchHere();
	EXPECT_EQ(Mine<SoulSmithy>().GetOpenItems().size(), 1u);
}

TEST_F(SmithyPageTest, ASetIsDecidedAtOnce) {
	Page().OnClick_OneSet();
	ASSERT_EQ(OpenWindow(), eMessageBoxType::ProductOneSet);
	// Lets the window settle, because the button is tapped on the screen and not called directly.
	game.Run(0.5f);
	game.input.Tap(*game.Root()->FindBelow("productButton"));
	game.Run(1);
	ASSERT_EQ(OpenWindow(), eMessageBoxType::SelectMultiItemForEquipResult);
	Node& window = *MessageBoxManager::Instance().GetCurrentMessageBoxObject();
	window.Get<SelectMultiItemForEquipResult>()->OnClick_Ok();
	// Ok alone decides nothing yet. After the confirmation the ordering window is on top again,
	// ready for another set.
	ASSERT_EQ(OpenWindow(), eMessageBoxType::SimpleConfirm);
	MessageBoxManager::Instance().OnClick_Confirm();
	EXPECT_EQ(OpenWindow(), eMessageBoxType::ProductOneSet);
	EXPECT_TRUE(Mine<SoulSmithy>().GetOpenItems().empty());
}
