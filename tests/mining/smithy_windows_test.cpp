/*
 * Plays the smithy's windows with a hero and a smithy behind them: forging sets, choosing between
 * a worn and a new item, and selling by a tap. A window opens through the manager of message
 * boxes, gets half a second to appear, and is then worked through its components or its nodes by
 * name; the outcome is read from the smithy or from what the window shows.
 */
#include "engine/folders.h"
#include "engine/input.h"
#include "engine/panel.h"
#include "engine/styles.h"
#include "heroes/selected_hero.h"
#include "heroes/user_character_data.h"
#include "mining/screens/item_choice.h"
#include "mining/screens/product_one_set.h"
#include "mining/screens/set_choice.h"
#include "mining/soul_smithy.h"
#include "tests/mining/test_village.h"
#include "ui/doors/mining.h"

#include <cmath>

namespace {

using Type = eMessageBoxType;

struct SmithyWindows : VillageTest {
	SmithyWindows() {
		Node* const root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		root->AddChild("Windows")->Add<MessageBoxManager>();
		smithy.Init();
		SelectedHero::Current().Select(&hero);
	}

	static MessageBoxManager& windows() { return MessageBoxManager::Instance(); }
	// The choice between these and a sword of level 10 that the hero wears.
	Node& Choose(const ForgedItems& made) {
		const auto slot = eSoulItemEquipSlotType::Weapon;
		hero.EquipSoulItem(SoulItemInfo(slot, eVillageItemQuality::C, 10).ToRecord(), slot);
		Open::SelectItemForEquip(nullptr, made);
		game.Run(0.5f);
		return *windows().GetCurrentMessageBoxObject();
	}
	Node& ChooseLevel(int32_t level) {
		const auto slot = eSoulItemEquipSlotType::Weapon;
		return Choose({hero.unitID, {{slot, SoulItemInfo(slot, eVillageItemQuality::C, level).ToRecord()}}});
	}

	UserCharacterInfo& hero = *player.Get<UserCharacterData>().GetAllocatedCharacterList(-1).at(0);
	SoulSmithy& smithy = player.Get<SoulSmithy>();
};

// As the eye sees it.
float Brightness(const Color& color) {
	// The power 2.2 approximates how a screen turns values into light. The weights add up to 1, so
	// white gives 1 and black 0.
	const auto linear = [](float part) { return std::pow(part, 2.2f); };
	return 0.2126f * linear(color.r) + 0.7152f * linear(color.g) + 0.0722f * linear(color.b);
}

} // namespace

TEST_F(SmithyWindows, TheWindowOfSetsClosesAfterTheLastFreeOne) {
	// 280 of the 300 free items are gone, which leaves two free sets: after the first the window
	// of sets comes back, after the second none does.
	village.IncreaseTotalProductCount(280);
	windows().Show(nullptr, Type::ProductOneSet);
	for (const Type after : {Type::ProductOneSet, Type::None}) {
		windows().GetCurrentMessageBoxObject()->Get<ProductOneSet>()->OnClick_Product();
		ASSERT_TRUE(windows().IsShowMessageBox(Type::SelectMultiItemForEquipResult));
		game.Run(0.5f);
		windows().GetCurrentMessageBoxObject()->Get<SelectMultiItemForEquipResult>()->OnClick_Ok();
		if (windows().IsShowMessageBox(Type::SimpleConfirm)) // asked once
			windows().CloseMessageBox(eMessageBoxResult::Confirm);
		game.Run(0.5f);
		EXPECT_EQ(windows().GetCurrentMessageBoxType(), after);
	}
	EXPECT_TRUE(smithy.GetOpenItems().empty());
}

TEST_F(SmithyWindows, TheBetterItemIsLarger) {
	const auto size = [](const Node& window, const char* item) { return window.FindBelow(item)->Scale().x; };
	for (const int32_t level : {9, 10, 11}) {
		const Node& window = ChooseLevel(level);
		const float difference = size(window, "newItem") - size(window, "equippedItem");
		// Takes the sign of the difference: a new item of level 9 is drawn smaller (-1), one of 10
		// equal (0), one of 11 larger (1).
		EXPECT_EQ((difference > 0) - (difference < 0), level - 10);
		windows().CloseAll();
	}
}

TEST_F(SmithyWindows, ATapOnThePriceSells) {
	ASSERT_TRUE(smithy.ForgeOne(hero)); // of the first level
	game.input.Tap(*Choose(smithy.GetOpenItems()[0]).FindBelow("assetAmounts"));
	game.Run(0.1f);
	EXPECT_TRUE(smithy.GetOpenItems().empty());
}

TEST_F(SmithyWindows, WhatAWorseItemGivesCanBeRead) {
	Styles styles;
	styles.Load(Folders::Assets() / "styles");
	const std::string text = ChooseLevel(1).FindBelow("newItemInfo")->Get<Label>()->Text();
	// Searches back from the arrow to the bracket of the colour tag before it; the six hexadecimal
	// digits behind that bracket are the key of the ink.
	const size_t tag = text.rfind('[', text.find("[b]▼") - 1);
	ASSERT_LT(tag, text.size());
	const Color& paper = styles.Frame("paper")->fill.bottom;
	const Color& ink = styles.Text("reading")->inks.at(uint32_t(std::stoul(text.substr(tag + 1, 6), nullptr, 16)));
	// The usual contrast ratio, lighter over darker; it assumes light paper and dark ink.
	EXPECT_GT((Brightness(paper) + 0.05f) / (Brightness(ink) + 0.05f), 3);
}
