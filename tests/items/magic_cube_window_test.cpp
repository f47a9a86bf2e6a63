/*
 * Works the magic cube window through its click handlers, against a server link whose answers the
 * tests give out by hand. A run goes from filling the places, to the request, to an answer that
 * arrives or is lost, and game.Run lets time pass in between. The checks look at the scene nodes
 * and at the inventory, so they cover both what the player sees and what he owns. The fixture
 * opens the window with three A jewels already in the bag.
 */
#include "engine/panel.h"
#include "items/random_items.h"
#include "items/screens/cube_item_select.h"
#include "items/screens/magic_cube.h"
#include "items/user_inventory_data.h"
#include "tests/data/test_link.h"
#include "tests/data/test_player.h"

#include <algorithm>

namespace {

using Type = eMessageBoxType;
using Fate = TestLink::Fate;

struct CubeWindow : PlayerTest {
	CubeWindow() {
		Node* const root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		// The manager must be in the scene before Show, since windows() reaches it through
		// Instance().
		root->AddChild("Windows")->Add<MessageBoxManager>();
		Asset(eAssetType::Gold) = Asset(eAssetType::Jewel) = 1'000'000;
		for (int i = 0; i < 3; i++)
			items.AddItem(ItemData::GetRandomJewel(game.random, eItemQuality::A));
		windows().Show(nullptr, Type::MagicCube);
	}

	MessageBoxManager& windows() { return MessageBoxManager::Instance(); }
	MagicCube& Cube() { return *windows().GetPopupObject(Type::MagicCube)->Get<MagicCube>(); }
	bool CanRun() { return Cube().GetNode()->FindBelow("runButton")->Get<Button>()->IsEnabled(); }
	// Compares the angle before and after 0.05 seconds, so each call also moves the game's time
	// on.
	bool CubeTrembles() {
		const Node& cube = *Cube().GetNode()->FindBelow("cube");
		const float angle = cube.Angles().z;
		game.Run(0.05f);
		return cube.Active() && cube.Angles().z != angle;
	}
	// The places that can be seen, and how many of them are filled.
	std::vector<MagicCubeProductMaterialItem*> Places() {
		std::vector<MagicCubeProductMaterialItem*> places =
		    Cube().GetNode()->GetAllInChildren<MagicCubeProductMaterialItem>();
		// Indexes such as Places()[1] count only the visible places, so they depend on the recipe
		// that is selected.
		std::erase_if(places, [](const auto* place) { return !place->Active(); });
		return places;
	}
	int64_t Filled() {
		return std::ranges::count_if(Places(),
		                             [](const auto* place) { return place->GetNode()->FindBelow("item")->Active(); });
	}

	TestLink link;
	UserInventoryData& items = player.Get<UserInventoryData>();
};

} // namespace

TEST_F(CubeWindow, TurnsOnceForEachAnswer) {
	Cube().OnClick_AutoSelectMaterial();
	EXPECT_EQ(Filled(), 3);
	Cube().OnClick_Run();
	EXPECT_FALSE(CanRun());
	game.Run(2);
	// Two seconds without an answer neither close the window nor give the button back.
	EXPECT_TRUE(windows().IsShowMessageBox(Type::MagicCube)) << "it waits";
	link.Answer(Fate::Lost);
	game.Run(0.2f);
	EXPECT_TRUE(CanRun());
	// A lost answer leaves the materials in their places, so the same run can be started again at
	// once.
	EXPECT_EQ(Filled(), 3);

	Cube().OnClick_Run();
	link.Answer();
	// Three jewels go in and one item comes out: 3 - 3 + 1 = 1. The bag changes with the answer,
	// before the animation has run.
	EXPECT_EQ(items.inventoryItemList.size(), 1u);
	game.Run(1.5f);
	EXPECT_TRUE(windows().IsShowMessageBox(Type::RandomBoxOpen));
	EXPECT_EQ(Filled(), 0);
	EXPECT_TRUE(CanRun());
}

TEST_F(CubeWindow, WhoLeavesEarlyStillSeesWhatCameOut) {
	Cube().OnClick_AutoSelectMaterial();
	Cube().OnClick_Run();
	windows().CloseMessageBox();
	link.Answer();
	// No time passes between the answer and this check: with the cube window closed, the result
	// opens without waiting for an animation.
	EXPECT_TRUE(windows().IsShowMessageBox(Type::RandomBoxOpen));
	windows().CloseAll();
	windows().Show(nullptr, Type::MagicCube);
	EXPECT_TRUE(CanRun());
}

TEST_F(CubeWindow, TheSecondPlaceFollowsTheFirst) {
	ItemInfo& source = items.AddItem(ItemInfo(eItemID::Sword, eItemQuality::S));
	// The text of this recipe names level 10 for the item whose enhancement moves.
	source.reinforceLevel = 10;
	items.AddItem(ItemInfo(eItemID::Bow, eItemQuality::S));
	Cube().SetSelected(GetMagicCubeList()[3]);
	Places()[1]->OnClick_Item();
	EXPECT_TRUE(windows().IsShowMessageBox(Type::MagicCube)) << "the source comes first";
	// The places are fetched anew for each click, and the source must be chosen before the target.
	for (const size_t place : {0, 1}) {
		Places()[place]->OnClick_Item();
		ASSERT_TRUE(windows().IsShowMessageBox(Type::CubeItemSelect));
		Node* const picker = windows().GetCurrentMessageBoxObject();
		picker->GetAllInChildren<SelectItemListViewCell>().at(0)->OnClick_SelectItem();
		EXPECT_TRUE(windows().IsShowMessageBox(Type::MagicCube));
	}
	EXPECT_EQ(Filled(), 3) << "and the result";
	Cube().OnClick_Run();
	for (int second = 0; second < 3; second++) {
		game.Run(1);
		EXPECT_TRUE(CubeTrembles()) << "as long as the server is silent";
	}
	link.Answer(Fate::Lost);
	game.Run(0.2f);
	EXPECT_FALSE(Cube().GetNode()->FindBelow("cube")->Active());
	// Taking out the source clears the target and the result with it, so the count falls from 3 to
	// 0.
	Places()[0]->removed(*Places()[0]);
	EXPECT_EQ(Filled(), 0);
}
