/*
 * Plays through what can be done with a single item: its detail page, the gear and rune slots,
 * sockets, reinforcing, the shop, converting and dismantling. The fixture empties the bag first,
 * so that item counts are exact and the last entry is the one just added. Most tests open an item,
 * press a button of the detail page and then follow the chain of windows until the bag shows
 * again. Two tests send real touches through the input instead, because there the path of the
 * finger matters.
 */
#include "data/guide_state.h"
#include "data/my_player.h"
#include "engine/camera.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/preferences.h"
#include "heroes/open_gear.h"
#include "heroes/user_character_data.h"
#include "heroes/workbench.h"
#include "items/item_filters.h"
#include "items/random_items.h"
#include "items/screens/detail_item_info.h"
#include "items/screens/inventory_ui.h"
#include "items/screens/item_convert.h"
#include "items/screens/item_reinforce.h"
#include "items/screens/item_sell.h"
#include "items/screens/item_shop.h"
#include "items/screens/socket_item_select.h"
#include "items/user_inventory_data.h"
#include "items/user_rune_inventory_data.h"
#include "tests/game/open_bag.h"
#include "ui/doors/items.h"
#include "ui/toast.h"

#include <gtest/gtest.h>

namespace {

using Type = eMessageBoxType;
using eItemQuality::S;

struct ItemPageTest : OpenBag {
	ItemPageTest() {
		while (!bag.GetItemDataList().empty())
			bag.RemoveItem(bag.GetItemDataList().back().get());
	}

	ItemInfo& Put(ItemInfo item, int32_t level = 0) {
		// The parameter replaces the level that the item brings along, so an item that is to keep
		// its level needs it passed here too.
		item.reinforceLevel = level;
		bag.AddItem(item);
		// This relies on the new item standing last in the list. The reference leads into the bag
		// and ends with the item.
		return *bag.GetItemDataList().back();
	}
	// The tests also write Open::ItemShop and the like. Before a double colon the language looks
	// only for scopes, so this method does not get in the way.
	ItemInfo& Open(ItemInfo item, int32_t level = 0) {
		ItemInfo& shown = Put(std::move(item), level);
		InventoryUI::Instance().ShowItemInfo(shown);
		return shown;
	}
	// Calls the click directly, without a place on the screen. Whether a finger would reach the
	// button is not checked.
	void Tap(const char* button) { page.GetNode()->FindBelow(button)->Get<Button>()->Click(); }
	bool Offers(const char* button) {
		const Node* const node = page.GetNode()->FindBelow(button);
		// A button that is visible but greyed out counts as not offered.
		return node->Active() && node->Get<Button>()->IsEnabled();
	}
	bool ShowsBag() { return InventoryUI::Instance().GetNode()->FindBelow("main")->Active(); }
	template<class W>
	W& Window() {
		// Takes the topmost window, which therefore has to be the one that carries W.
		return *windows.GetCurrentMessageBoxObject()->Get<W>();
	}

	UserData& player = MyPlayer();
	InventoryManager& bag = player.Get<InventoryManager>();
	DetailItemInfo& page = DetailItemInfo::Instance();
	MessageBoxManager& windows = MessageBoxManager::Instance();
};

} // namespace

TEST_F(ItemPageTest, OffersWhatSuitsTheItem) {
	const char* const buttons[] = {"itemReinforceButton",
	                               "itemPromotionButton",
	                               "itemSocketCreateButton",
	                               "itemSocketEquipButton",
	                               "auctionLogContainer",
	                               "button1",
	                               "button3",
	                               "buttonUpgradeFrame"};
	const auto offered = [&](ItemInfo item, int32_t level = 0) {
		Open(std::move(item), level);
		std::string text;
		// Each sign stands for the button at the same place in the list above. "x...xx.x" means
		// that the first, fifth, sixth and eighth are offered and the others are not.
		for (const char* const button : buttons)
			text += Offers(button) ? 'x' : '.';
		return text;
	};
	EXPECT_EQ(offered(ItemInfo(eItemID::Sword), 3), "xxx..xxx");
	// At level 10 there is nothing left to reinforce, so the first place is a dot, while promotion
	// in the second stays.
	EXPECT_EQ(offered(ItemInfo(eItemID::PlateGlove), 10), ".x...x.x");
	EXPECT_EQ(offered(ItemInfo(eItemID::RingMage, S)), "x....x.x");
	// The two jewels differ in their quality alone, and so does the answer in one place: S has an
	// auction log and A does not.
	EXPECT_EQ(offered(ItemData::GetRandomJewel(game.random, S)), "x...xx.x");
	EXPECT_EQ(offered(ItemData::GetRandomJewel(game.random, eItemQuality::A)), "x....x.x");
	EXPECT_EQ(offered(ItemData::GetNewTalismanItem(game.random, 5)), "....xx..");
	EXPECT_EQ(offered(ItemInfo(eItemID::DragonTeeth)), "........");
}

// Dismantling goes on by itself behind the windows.
TEST_F(ItemPageTest, NothingIsPaidForAnItemThatIsGone) {
	Open(ItemInfo(eItemID::Sword));
	EXPECT_FALSE(ShowsBag());
	// The emptied bag cannot pay for the socket, so a question comes up and stays open while the
	// sword is dismantled.
	Tap("itemSocketCreateButton");
	EXPECT_TRUE(windows.IsShowMessageBox(Type::NeedAssetQuestion));
	bag.AutoSell(DismantleFilter::OfPlayer());
	// No time runs after AutoSell, so the question and the detail page have to close as part of
	// the sale and not in some later frame.
	EXPECT_FALSE(windows.IsActiveMessageBox());
	EXPECT_FALSE(page.IsShow());
	EXPECT_TRUE(ShowsBag());
}

TEST_F(ItemPageTest, TheHeroBesideItPutsTheItemOn) {
	Open(ItemInfo(eItemID::RingMage, S));
	Tap("button2");
	ASSERT_TRUE(ShowsBag());
	const UserCharacterInfo& hero = *OpenGear::Current().hero;
	ItemInfo* worn = nullptr;
	// Either ring slot may have taken it, so both are searched. The test needs the worn ring
	// itself, to open the detail page for it.
	for (const eEquipSlotType slot : {eEquipSlotType::Ring1, eEquipSlotType::Ring2})
		if (ItemInfo* const ring = hero.GetItem(slot); ring && ring->row->itemID == eItemID::RingMage)
			worn = ring;
	ASSERT_TRUE(worn);
	InventoryUI::Instance().ShowItemInfo(*worn);
	EXPECT_FALSE(Offers("button1")) << "what is worn is not dismantled";
	Tap("button2");
	EXPECT_TRUE(ShowsBag());
	// Putting the ring on may have sent another one to the bag, so the kind of the last entry is
	// compared and not the number of items.
	EXPECT_EQ(bag.GetItemDataList().back()->row->itemID, eItemID::RingMage);
}

TEST_F(ItemPageTest, TellsWhyNobodyPutsItOn) {
	Open(ItemInfo(eItemID::Harp));
	EXPECT_FALSE(Offers("button2")) << "a paladin has no use for it";
	game.Run(0.5f);
	// Tapped through the input, as a finger does it, because the button is disabled: it must still
	// give its reason in a toast and leave the harp in the bag.
	game.input.Tap(*page.GetNode()->FindBelow("button2"));
	game.Run(0.2f);
	EXPECT_TRUE(Toast::Instance().IsShow());
	EXPECT_EQ(bag.GetItemDataList().size(), 1u);
}

TEST_F(ItemPageTest, ARuneGoesIntoItsSlotAndBack) {
	UserRuneInventoryData& runes = player.Get<UserRuneInventoryData>();
	// Runes that are in their slots have an inventory of their own, which the fixture does not
	// empty. Without this the count of 1 below would depend on the sample player.
	while (!runes.GetItemList().empty())
		(void)runes.RemoveItem(*runes.GetItemList()[0]);
	Open(ItemData::GetRandomRune(game.random, S));
	Tap("button2");
	EXPECT_TRUE(ShowsBag());
	ASSERT_EQ(runes.GetItemList().size(), 1u);
	const auto slots = InventoryUI::Instance().GetNode()->FindBelow("RuneInventoryManager")->GetAllInChildren<Item>();
	slots.at(0)->OnClick_Item();
	EXPECT_TRUE(page.IsShow());
	// The same button works both ways: it put the rune into the slot before and takes it out now.
	Tap("button2");
	EXPECT_TRUE(runes.GetItemList().empty());
	EXPECT_TRUE(ShowsBag());
	EXPECT_TRUE(slots[0]->IsEmpty());
}

TEST_F(ItemPageTest, AGemIsChosenOnceAndGoesIntoTheSocket) {
	ItemInfo& sword = Put(ItemInfo(eItemID::Sword, S));
	// The socket has to be there before the detail page opens, as that page offers a gem only to
	// an item with a socket.
	sword.DoMakeSocket();
	ItemInfo gem = ItemData::GetRandomJewel(game.random, S);
	gem.reinforceLevel = 30; // the first among its like
	Put(gem, 30);
	InventoryUI::Instance().ShowItemInfo(sword);
	Tap("itemSocketEquipButton");
	SocketItemSelect& picker = Window<SocketItemSelect>();
	const auto rows = picker.GetNode()->GetAllInChildren<SelectItemListViewListItem>();
	ASSERT_FALSE(rows.empty());
	rows[0]->OnClick_SelectItem();
	EXPECT_TRUE(windows.IsShowMessageBox(Type::SimpleConfirm)) << "it binds the gem";
	// Cancelling closes just the question. The picker has to stay beneath it, with the same row
	// ready to be tapped again.
	windows.CloseMessageBox(eMessageBoxResult::Cancel);
	EXPECT_TRUE(windows.IsShowMessageBox(Type::SocketItemSelect));
	rows[0]->OnClick_SelectItem();
	windows.CloseMessageBox(eMessageBoxResult::Confirm);
	EXPECT_FALSE(windows.IsActiveMessageBox());
	ASSERT_TRUE(sword.HasSocketItem());
	EXPECT_EQ(sword.GetSocketItem()->reinforceLevel, 30);
	// The picker is closed by now, but its row can still be called. A late tap must not open a
	// second question.
	rows[0]->OnClick_SelectItem(); // by a second finger
	EXPECT_FALSE(windows.IsActiveMessageBox());
}

TEST_F(ItemPageTest, ReinforcingEndsAtTheHighestLevel) {
	ItemInfo& hat = Open(ItemInfo(eItemID::PlateHat, eItemQuality::B), 8);
	for (int i = 0; i < 2; i++) {
		// The cost is asked for in each round, as it may change with the level. Twice the need is
		// put in the bag, so that the end at level 10 comes from the limit and not from a lack of
		// essences.
		for (const auto& [kind, count] : Workbench::GetReinforceCost(hat, Workbench::Way::Essences))
			bag.AddItem(kind, 2 * count);
		// The window stays open after the step from 8 to 9, so the second round goes on in it.
		// After the step to 10 it closes by itself.
		if (i == 0)
			Tap("itemReinforceButton");
		Window<ItemReinforce>().OnClick_Reinforce();
	}
	EXPECT_EQ(hat.reinforceLevel, 10);
	EXPECT_FALSE(windows.IsActiveMessageBox());
	EXPECT_FALSE(Offers("itemReinforceButton"));
	EXPECT_TRUE(page.IsShow());
}

TEST_F(ItemPageTest, TheShopOffersWhatIsLacking) {
	// Looked up at each use, because the shop is opened several times in this test.
	const auto first = [&] { return Window<ItemShop>().GetNode()->GetAllInChildren<ItemShopItem>().at(0); };
	const auto amount = [&] { return first()->GetNode()->FindBelow("amountLabel")->Get<Label>()->Text(); };
	const ItemInfo metal(eItemID::Metal, eItemQuality::B);
	Open::ItemShop(nullptr, metal, 37);
	EXPECT_EQ(amount(), "x37");
	const int64_t held = bag.GetItemCount(metal);
	first()->OnClick_Purchase();
	EXPECT_EQ(bag.GetItemCount(metal), held + 37);
	// A pack holds 20. The 37 asked for can be bought as they are, but a tap on plus goes over to
	// whole packs and shows 2 * 20 = 40, not 37 + 20 = 57.
	first()->OnClick_Plus();
	EXPECT_EQ(amount(), "x40") << "two packs, whatever was lacking";
	// From 2 packs to the limit of 100 it takes 98 taps. The other 102 must change nothing, and
	// the way down stops at one pack in the same manner.
	for (int i = 0; i < 200; i++)
		first()->OnClick_Plus();
	EXPECT_EQ(amount(), "x2000");
	Open::ItemShop(nullptr, metal);
	EXPECT_EQ(amount(), "x2000") << "the player's choice stays";
	for (int i = 0; i < 200; i++)
		first()->OnClick_Minus();
	EXPECT_EQ(amount(), "x20");

	// The first three times he is asked before jewels go.
	const ItemInfo tooth(eItemID::OblivionBead);
	for (int i = 0; i < 5; i++) {
		Open::ItemShop(nullptr, tooth, 1);
		const int64_t before = bag.GetItemCount(tooth);
		first()->OnClick_Purchase();
		// Rounds 0, 1 and 2 ask first, rounds 3 and 4 buy at once. One more bead arrives either
		// way. The metal bought above came without a question and did not use up any of the three.
		EXPECT_EQ(windows.IsShowMessageBox(Type::SimpleConfirm), i < 3);
		if (i < 3)
			windows.CloseMessageBox(eMessageBoxResult::Confirm);
		EXPECT_EQ(bag.GetItemCount(tooth), before + 1);
	}
}

TEST_F(ItemPageTest, AHeldButtonConvertsFasterAndFaster) {
	const ItemInfo powder(eItemID::Powder);
	// Ten of one quality make one of the next: 405 give 40 and leave 5, too few for another.
	bag.AddItem(powder, 405);
	Open::ItemConvert(nullptr, powder);
	game.Run(0.2f);
	Node* const row = Window<ItemConvert>().GetNode()->GetAllInChildren<ConvertItem>().at(4)->GetNode();
	TouchArea* const touch = row->FindBelow("button")->Get<TouchArea>();
	const ItemInfo better(eItemID::Powder, eItemQuality::B);
	const int64_t before = bag.GetItemCount(better);
	touch->pressed();
	game.Run(1);
	const int64_t slow = bag.GetItemCount(better) - before;
	EXPECT_GE(slow, 1);
	EXPECT_LE(slow, 3);
	// The first second brings 3 at most. At that pace five seconds would give 15, so reaching 40
	// proves that the button speeds up.
	game.Run(4);
	EXPECT_EQ(bag.GetItemCount(better) - before, 40) << "until nothing is left";
	EXPECT_EQ(bag.GetItemCount(powder), 5);
	touch->released();
}

TEST_F(ItemPageTest, ACalmTapConvertsOnce) {
	const ItemInfo powder(eItemID::Powder), better(eItemID::Powder, eItemQuality::B);
	bag.AddItem(powder, 400);
	Open::ItemConvert(nullptr, powder);
	game.Run(1);
	const Node& row = *Window<ItemConvert>().GetNode()->GetAllInChildren<ConvertItem>().at(4)->GetNode();
	const Button& button = *row.FindBelow("button")->Get<Button>();
	const std::array<Vector3, 4> corners = button.Corners();
	// The centre lies halfway between opposite corners. It is worked out once, after a second in
	// which the window could come to rest, since every touch below uses the same point.
	const Vector2 middle = Camera::Of(Layers::Of(*button.GetNode())).ToScreen((corners[0] + corners[2]) * 0.5f);
	// Besides the short taps there is one of 0.8 seconds, which must not yet count as holding.
	// Seven conversions use 70 of the 400, so powder cannot run out and hide a fault.
	for (const float seconds : {0.2f, 0.2f, 0.2f, 0.2f, 0.2f, 0.2f, 0.8f}) {
		const int64_t before = bag.GetItemCount(better);
		game.input.Press(middle);
		game.Run(seconds);
		game.input.Release(middle);
		game.Run(0.4f);
		EXPECT_EQ(bag.GetItemCount(better) - before, 1) << seconds;
	}
}

TEST_F(ItemPageTest, OneItemBecomesEssences) {
	Open(ItemInfo(eItemID::Sword, S), 4);
	::Open::SingleItemSell(nullptr, &*bag.GetItemDataList().back());
	// The button is looked up for each press, so the second press goes to whatever window is on
	// top by then.
	const auto press = [&] { windows.GetCurrentMessageBoxObject()->FindBelow("sellButton")->Get<Button>()->Click(); };
	press();
	press();
	game.Run(1);
	EXPECT_FALSE(windows.IsActiveMessageBox());
	EXPECT_FALSE(page.IsShow());
	// The sword is gone and a single pile has taken its place: 15 essences, of the same quality as
	// the sword.
	ASSERT_EQ(bag.GetItemDataList().size(), 1u);
	EXPECT_EQ(bag.GetItemDataList().back()->row->itemID, eItemID::Essence);
	EXPECT_EQ(bag.GetItemDataList().back()->itemQuality, S);
	EXPECT_EQ(bag.GetItemDataList().back()->itemCount, 15);
}

TEST_F(ItemPageTest, ExcludedKindsChangeSides) {
	windows.Show(nullptr, Type::ExcludeItemSetting);
	game.Run(0.2f);
	Node& window = *windows.GetCurrentMessageBoxObject();
	const auto tap = [&](const char* button) {
		// Several buttons share a name, so the first visible one is taken. The failure below is
		// reached only if there is none.
		for (Button* const each : window.GetAllInChildren<Button>())
			if (each->GetNode()->name == button && each->GetNode()->Active())
				return each->Click();
		ADD_FAILURE() << "there is no " << button;
	};
	tap("add");
	// The kind added first has changed sides, so this tap meets the next one and the list grows to
	// two.
	tap("add");
	EXPECT_EQ(Util::ExcludeItemList().size(), 2u);
	EXPECT_FALSE(window.FindBelow("nothing")->Active());
	tap("sub");
	tap("sub");
	EXPECT_TRUE(Util::ExcludeItemList().empty());
	EXPECT_TRUE(window.FindBelow("nothing")->Active());
}

TEST_F(ItemPageTest, WhatIsExemptedAtTheLastMomentStays) {
	Put(ItemInfo(eItemID::Sword));
	Put(ItemInfo(eItemID::PlateGlove));
	windows.Show(nullptr, Type::ItemSell);
	Node& list = *windows.GetCurrentMessageBoxObject();
	list.Get<ItemSell>()->OnClick_SetupFilter();
	// The exemption is added while the filter window lies over the list of things to dismantle.
	// Closing that window has to renew the list, or the sword would still be in it when the button
	// is pressed.
	Util::ExcludeItemList().push_back({int32_t(eItemID::Sword), int32_t(eItemQuality::C)});
	windows.CloseMessageBox(eMessageBoxResult::Close);
	list.FindBelow("sellButton")->Get<Button>()->Click();
	game.Run(1);
	const auto isSword = [](const auto& item) { return item->row->itemID == eItemID::Sword; };
	EXPECT_TRUE(std::ranges::any_of(bag.GetItemDataList(), isSword));
	// Two items went in. The glove leaves, its essences come, and the sword stays, which makes two
	// again.
	EXPECT_EQ(bag.GetItemDataList().size(), 2u) << "the sword, and the essences of the glove";
}

TEST_F(ItemPageTest, GearThatTheTeamNeedsIsNotDismantledByItself) {
	// With no weapon on anybody, a plain sword is better than nothing, and so the team needs it.
	for (UserCharacterInfo* const hero : player.Get<UserCharacterData>().GetAllocatedCharacterList(-1))
		EXPECT_TRUE(hero->UnEquipItem(eEquipSlotType::Weapon));
	Put(ItemInfo(eItemID::Sword));
	const auto offers = [&] {
		// The window is opened anew for each question, so its button reflects the mission of that
		// moment. Between the two answers nothing but the mission changes.
		windows.Show(nullptr, Type::ItemSell);
		const bool any = windows.GetCurrentMessageBoxObject()->FindBelow("sellButton")->Get<Button>()->IsEnabled();
		windows.CloseMessageBox(eMessageBoxResult::Close);
		return any;
	};
	EXPECT_FALSE(offers());
	GuideState::Current().currentMission = eMissionID::ItemExtract;
	EXPECT_TRUE(offers()) << "else the beginner's quest could not go on";
}
