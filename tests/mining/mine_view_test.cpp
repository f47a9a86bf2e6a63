/*
 * Opens the menu of mines on a built screen, reports a delivery for six mines in turn and counts
 * the icons that appear. The fixture sets up the windows and runs a first frame; the test then
 * compares the counts before and after a scroll to the last floors.
 */
#include "engine/camera.h"
#include "engine/panel.h"
#include "tests/mining/test_village.h"
#include "ui/default_ui_manager.h"
#include "ui/getting_items.h"
#include "ui/message_box_manager.h"
#include "ui/ui_manager.h"

namespace {

struct MineView : VillageTest {
	MineView() {
		Node* const root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		root->layer = Layers::interface;
		root->AddChild("Windows")->Add<MessageBoxManager>();
		Record(eStageMode::Forest) = 5000;
		UIManager::Instance().Init();
		DefaultUIManager::Instance().Init();
		DefaultUIManager::Instance().defaultUIMenu->ShowMenu(eDefaultUIMenu::Mine);
		game.Run(0.1f);
	}

	// How many icons rise after a delivery on each floor, the first floor first.
	std::string Rising() {
		std::string text;
		Node& page = *game.Root()->FindBelow("MineMenu");
		for (int mine = 0; mine < 6; mine++) {
			// Icons of earlier floors are still there, as no frame runs in between, so the
			// difference is what counts.
			const size_t before = page.GetAllInChildren<GettingItem>().size();
			MiningSignals::Current().loadDelivered(eMineType(mine), MineItemInfo{eMineOreID::Ore1, 5});
			text += std::to_string(page.GetAllInChildren<GettingItem>().size() - before);
		}
		return text;
	}
};

} // namespace

TEST_F(MineView, OreRisesOnlyWhereItsFloorIsSeen) {
	EXPECT_EQ(Rising(), "110000");
	ScrollView& floors = *game.Root()->FindBelow("MineMenu")->FindBelow("scrollView")->Get<ScrollView>();
	floors.ToRow(5);
	game.Run(0.1f);
	EXPECT_EQ(Rising(), "000011");
}
