/*
 * Buys extra slots through the real buttons and price questions until a button is gone, disabled
 * or too dear. Each case sets the jewels to a chosen amount and compares the number of purchases,
 * the jewels left and the new slot count. The constructor resets the expansions of bag, runes and
 * artifacts, so those prices start from their first step.
 */
#include "data/guide_state.h"
#include "data/my_player.h"
#include "engine/controls.h"
#include "engine/game.h"
#include "items/inventory_manager.h"
#include "items/user_artifact_data.h"
#include "items/user_rune_inventory_data.h"
#include "modes/offline_battle_manager.h"
#include "tools/sample_game.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"

#include <gtest/gtest.h>

namespace {

struct MoreSlotsTest : testing::Test {
	MoreSlotsTest() {
		SampleGame::Build();
		UserSaveData& save = MyPlayer().userSaveData;
		save.expandedInventoryRow = save.expandedRuneInventoryCol = save.expandedArtifactRow = 0;
		GuideState::Current().completedAllMission = true;
	}

	// Presses the button and agrees to the price, until it is gone or too dear. Answers how often that was.
	int Buy(const char* name, int64_t jewels) {
		// Adding the difference sets the jewels to exactly the wanted amount, also when the player
		// has more and the difference is negative.
		MyPlayer().IncreaseAsset(eAssetType::Jewel, jewels - MyPlayer().GetAssetAmount(eAssetType::Jewel));
		MessageBoxManager& windows = MessageBoxManager::Instance();
		for (int bought = 0;; bought++) {
			game.Run(0.5f);
			const Node& button = *game.Root()->FindBelow(name);
			if (!button.Active() || !button.Get<Button>()->IsEnabled())
				return bought;
			button.Get<Button>()->Click();
			// GoogleTest's ASSERT macros work only in functions returning void, so a missing
			// question is reported by an exception.
			if (!windows.IsShowMessageBox(eMessageBoxType::NeedAssetQuestion))
				throw std::logic_error(std::string(name) + " does not tell its price");
			Button& agree = *windows.GetCurrentMessageBoxObject()->FindBelow("buttonOK")->Get<Button>();
			if (!agree.IsEnabled()) {
				// The unanswered question is closed so that it does not lie over the next
				// purchase.
				windows.CloseMessageBox();
				return bought;
			}
			agree.Click();
		}
	}
	int64_t Jewels() { return MyPlayer().GetAssetAmount(eAssetType::Jewel); }

	Game game;
};

} // namespace

TEST_F(MoreSlotsTest, CostJewelsUpToTheLast) {
	MainMenu::Instance().ShowMenu(eMainManu::Inventory, true, false);
	const InventoryManager& bag = Mine<InventoryManager>();
	const int32_t places = bag.GetAllSlotCount();
	EXPECT_EQ(Buy("expandInventoryButton", 350), 2);
	// Two purchases cost 300 together, and the 50 left do not pay for a third.
	EXPECT_EQ(Jewels(), 50);
	EXPECT_EQ(bag.GetAllSlotCount(), places + 14);

	EXPECT_EQ(Buy("expandRuneButton", 2100), 4) << "all that there are";
	// The four prices add up to 2000, so it was not a lack of jewels alone that ended the buying.
	EXPECT_EQ(Jewels(), 100) << "200, 400, 600 and 800";
	EXPECT_EQ(Mine<UserRuneInventoryData>().GetTotalColCount(), 6);

	MainMenu::Instance().ShowMenu(eMainManu::Artifact, true, false);
	EXPECT_EQ(Buy("expandButton", 150), 1);
	EXPECT_EQ(Jewels(), 50);
	EXPECT_EQ(Mine<UserArtifactData>().GetTotalSlot(), 7);

	OfflineBattleManager& rewards = Mine<OfflineBattleManager>();
	rewards.Init();
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::AutoBattleResult);
	EXPECT_EQ(Buy("expandSlot", 2199), 6) << "all that there are";
	// The six prices add up to 2100, which leaves 99 of the 2199.
	EXPECT_EQ(Jewels(), 99) << "100, 200 and on to 600";
	EXPECT_EQ(rewards.GetMaxStackItemCount(), 50);
}
