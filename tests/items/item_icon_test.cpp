/*
 * Loads the item icon from its layout and checks which marks it shows, what a tap does and how it
 * is emptied. An item passed by reference stays with its owner and is watched, while one that is
 * moved in is kept by the icon. After a change to a watched item, UpdateInfo must be called to
 * show it.
 */
#include "engine/layouts.h"
#include "items/random_items.h"
#include "items/screens/item.h"
#include "tests/data/test_player.h"
#include "ui/tool_tip.h"

namespace {

struct ItemIcon : PlayerTest {
	// The parts that an item has on its icon.
	std::string Marks() {
		std::string marks;
		for (const char* name : {"lockItem", "socketContainer", "socketIcon", "classContainer"})
			if (icon.GetNode()->FindBelow(name)->Active())
				marks += std::string(name) + ' ';
		// An empty label still adds its blank, so a plain item gives two blanks.
		for (const char* name : {"number", "socketReinforce"})
			marks += icon.GetNode()->FindBelow(name)->Get<Label>()->Text() + ' ';
		return marks;
	}

	Item& icon = *Layouts::Load("Item", game.Root())->Get<Item>();
};

TEST_F(ItemIcon, ShowsWhatAnItemHas) {
	ItemInfo sword(eItemID::Sword, eItemQuality::B);
	icon.SetItem(sword);
	EXPECT_EQ(Marks(), "  ");
	sword.reinforceLevel = 7;
	sword.itemLock = true;
	sword.DoMakeSocket();
	icon.UpdateInfo();
	EXPECT_EQ(Marks(), "lockItem socketContainer +7  ");
	ItemInfo gem = ItemData::GetRandomJewel(game.random, eItemQuality::A);
	gem.reinforceLevel = 3;
	sword.SetSocketItem(gem);
	icon.UpdateInfo();
	EXPECT_EQ(Marks(), "lockItem socketContainer socketIcon +7 +3 ");

	ItemInfo fabric(eItemID::Fabric);
	fabric.itemCount = 50;
	icon.SetItem(std::move(fabric));
	EXPECT_EQ(Marks(), "50  ");
	ItemInfo talisman(eItemID::TalisMan1Red);
	talisman.itemSpecialAbility = eItemSpecialAbility::GunnerSkill2;
	icon.SetItem(std::move(talisman));
	EXPECT_EQ(Marks(), "classContainer   ");
}

TEST_F(ItemIcon, ATapExplainsUnlessSomebodyListens) {
	icon.SetItem(ItemInfo(eItemID::Sword));
	icon.OnClick_Item();
	EXPECT_TRUE(ToolTip::Instance().IsShow());
	ToolTip::Instance().DoHide();
	int taps = 0;
	// With a listener the tap goes to it instead of the tooltip.
	icon.clicked.Connect(&icon, [&](Item&) { taps++; });
	icon.OnClick_Item();
	EXPECT_EQ(taps, 1);
	EXPECT_FALSE(ToolTip::Instance().IsShow());

	icon.SetEnable(false);
	icon.Forget();
	EXPECT_EQ(icon.GetNode()->FindBelow("icon")->Get<Sprite>()->color, Color()) << "the next list gets it as new";
	icon.OnClick_Item();
	EXPECT_FALSE(ToolTip::Instance().IsShow()) << "the place is empty";
	icon.SetAsset(eAssetType::Jewel);
	icon.OnClick_Item();
	EXPECT_TRUE(ToolTip::Instance().IsShow());
	// Still one: Forget has also dropped the listener, so the tap on the jewel opens the tooltip
	// again.
	EXPECT_EQ(taps, 1);
}

TEST_F(ItemIcon, AnItemThatIsGoneLeavesAnEmptyIcon) {
	auto sword = std::make_unique<ItemInfo>(eItemID::Sword);
	icon.SetItem(*sword);
	// The icon must notice that the item was deleted; updating and tapping it afterwards have to
	// work without it.
	sword = nullptr;
	EXPECT_TRUE(icon.IsEmpty());
	icon.UpdateInfo();
	icon.OnClick_Item();
	EXPECT_FALSE(ToolTip::Instance().IsShow());
}

TEST_F(ItemIcon, ThePlayerTakesItOut) {
	icon.SetItem(ItemInfo(eItemID::Sword));
	icon.SetShowRemoveIcon(true);
	int removed = 0;
	// Counts just when the icon is already empty as the signal is sent, since IsEmpty adds 0 or 1.
	icon.removed.Connect(&icon, [&](Item& from) { removed += from.IsEmpty(); });
	icon.GetNode()->FindBelow("removeIcon")->Get<Button>()->Click();
	EXPECT_EQ(removed, 1);
	EXPECT_FALSE(icon.GetNode()->FindBelow("removeIcon")->Active());
}

} // namespace
