/*
 * Works the gear page of a hero through its click handlers and reads back what the page shows,
 * which hero is chosen and what lies in the bag. The chosen hero and the side with talismans are
 * shared through OpenGear, so the tests look there as well as at the nodes. The fixture starts
 * from OpenBag, with the bag open and the page beside it. Changes to the bag go through helpers
 * that let the game run for a moment before the page is read.
 */
#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/server_prefab_data.h"
#include "engine/game.h"
#include "foundation/game_option.h"
#include "heroes/open_gear.h"
#include "heroes/user_character_data.h"
#include "heroes/wardrobe.h"
#include "items/random_items.h"
#include "items/screens/auto_equip_item.h"
#include "items/screens/character_inventory_ui.h"
#include "items/user_inventory_data.h"
#include "tests/game/open_bag.h"
#include "ui/device_manager.h"
#include "ui/main_menu.h"
#include "ui/ui_manager.h"

#include <gtest/gtest.h>

namespace {

struct HeroGearPage : OpenBag {
	// Asked anew at each call, so a test that compares heroes has to keep the address. It needs a
	// chosen hero: once the bag is closed there is none to refer to.
	UserCharacterInfo& Hero() { return *OpenGear::Current().hero; }
	bool Shows(const char* name) { return page.GetNode()->FindBelow(name)->ActiveSelf(); }
	bool CanTap(const char* name) { return page.GetNode()->FindBelow(name)->Get<Button>()->IsEnabled(); }
	// Heroes with the mark that something better waits.
	int64_t Marks() {
		int64_t marks = 0;
		// ActiveSelf counts as 0 or 1, so the sum is a number of icons: three cells with two lit
		// icons give 2.
		for (const auto* const cell : page.GetNode()->GetAllInChildren<CharacterInventoryItem>())
			marks += cell->GetNode()->FindBelow("newIcon")->ActiveSelf();
		return marks;
	}
	void Put(ItemInfo item) {
		bag.AddItem(std::move(item));
		game.Run(0.1f);
	}
	void Empty() {
		// The list shrinks from its end, and its size is asked again in each round. What the
		// heroes wear is not touched here.
		while (!bag.GetItemDataList().empty())
			bag.RemoveItem(bag.GetItemDataList().back().get());
		game.Run(0.1f);
	}

	// Members are set up in the order in which they stand, and the bag is taken from the player,
	// so the player has to stay first.
	UserData& player = MyPlayer();
	InventoryManager& bag = player.Get<InventoryManager>();
	CharacterInventoryUI& page = CharacterInventoryUI::Instance();
};

} // namespace

TEST_F(HeroGearPage, ClosesTheMenuThatItCovers) {
	const Node& menu = *game.Root()->FindBelow("rightMenu");
	// Inside the loop this name hides the fixture's page and means an entry of the main menu.
	for (const eMainManu page : {eMainManu::Inventory, eMainManu::Hero}) {
		// Going back to the default page gives both rounds the same start. Without it the second
		// would begin with the bag still open.
		MainMenu::Instance().ShowMenu(eMainManu::DefaultUI, true, false);
		UIManager::Instance().OnClick_MoreInfo();
		game.Run(1);
		EXPECT_TRUE(menu.ActiveSelf());
		// No time runs between this call and the check, so the menu has to be gone by the time
		// ShowMenu returns.
		MainMenu::Instance().ShowMenu(page, true, false);
		EXPECT_FALSE(menu.ActiveSelf());
	}
}

TEST_F(HeroGearPage, ComesAndGoesWithTheBag) {
	EXPECT_TRUE(page.IsShow());
	EXPECT_TRUE(UIManager::Instance().characterInventoryShown);
	MainMenu::Instance().ShowMenu(eMainManu::DefaultUI, true, false);
	EXPECT_FALSE(page.IsShow());
	EXPECT_FALSE(OpenGear::Current().hero);
	// With 0 the bag opens without the page, which then has to be asked for through the signal.
	ServerPrefabData::SetInt("ShowHeroInventoryWhenOpenBag", 0);
	MainMenu::Instance().ShowMenu(eMainManu::Inventory, true, false);
	EXPECT_FALSE(page.IsShow());
	OpenGear::Current().asked(true);
	EXPECT_TRUE(page.IsShow());
	EXPECT_TRUE(Shows("talismanContainer"));
	// Hidden and shown again, the page forgets that it was on the side with the talismans.
	page.ShowOrHide();
	EXPECT_FALSE(page.IsShow());
	page.ShowOrHide();
	EXPECT_FALSE(Shows("talismanContainer")) << "it opens with the equipment";
}

TEST_F(HeroGearPage, ListsWhomThePlayerWantsToSee) {
	const auto count = [&] { return page.GetNode()->GetAllInChildren<CharacterInventoryItem>().size(); };
	const size_t team = count();
	const UserCharacterInfo* const first = &Hero();
	page.OnClick_Next();
	game.Run(0.1f);
	EXPECT_NE(&Hero(), first);
	// By now the second hero is chosen. The Put changes the bag and lets time run, after which the
	// list is longer and the choice is back at the first hero.
	ServerPrefabData::SetInt("ShowUnplacedHero", 1);
	Put(ItemInfo(eItemID::Sword));
	EXPECT_GT(count(), team);
	EXPECT_EQ(&Hero(), first);
}

TEST_F(HeroGearPage, SwipesAndArrowsTurnToTheNextHero) {
	const UserCharacterInfo* const first = &Hero();
	EXPECT_FALSE(CanTap("prev"));
	page.OnClick_Next();
	const UserCharacterInfo* const second = &Hero();
	EXPECT_NE(second, first);
	const auto wipe = [&](eSwipeDirection way, Vector2 from) {
		// The signal carries only the direction, so the place where the finger went down has to be
		// stored before it is sent.
		DeviceManager::Instance().lastTouchDownPos = from;
		DeviceSignals::Current().wiped(way);
	};
	// The direction and the starting point both count: up from the free place and left from the
	// list leave the hero as he is, while left from the free place turns the page.
	const Vector2 free{360, 300}, list{40, 1000};
	wipe(eSwipeDirection::Up, free);
	wipe(eSwipeDirection::Left, list);
	EXPECT_EQ(&Hero(), second);
	wipe(eSwipeDirection::Left, free);
	EXPECT_EQ(&Hero(), first);
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::AllHeroList);
	wipe(eSwipeDirection::Right, free);
	EXPECT_EQ(&Hero(), first) << "a window lies over it";
}

TEST_F(HeroGearPage, MarksTellWhatTheAlarmsLetThem) {
	Empty();
	EXPECT_EQ(Marks(), 0);
	EXPECT_FALSE(CanTap("autoEquip"));
	// Quality S and level 60 make the ring better than what is worn, and for more than one hero,
	// so that more than one mark appears.
	ItemInfo ring(eItemID::RingTanker, eItemQuality::S);
	ring.reinforceLevel = 60;
	Put(ring);
	EXPECT_GT(Marks(), 1) << "anybody could wear it";
	EXPECT_TRUE(CanTap("autoEquip"));
	EXPECT_FALSE(Shows("switchNewContainer")) << "it is on this side";
	page.SetInvenMode(true);
	EXPECT_TRUE(Shows("switchNewContainer"));
	// The option takes away the marks and the hint about the other side, but not the button that
	// puts gear on. Both are read after a change of side, so nothing is said here about an option
	// that changes while the page stays as it is.
	GameOption::SetOptionValue(eOptionType::AutoEquipEquipmentAlarm, 0);
	page.SetInvenMode(false);
	EXPECT_EQ(Marks(), 0);
	EXPECT_TRUE(CanTap("autoEquip"));
	page.SetInvenMode(true);
	EXPECT_FALSE(Shows("switchNewContainer"));
}

TEST_F(HeroGearPage, BeginnersHaveOneSetAndNoTalismans) {
	GuideState::Current().completedAllMission = false;
	page.OnClick_Slot2();
	page.OnClick_SwitchInven();
	EXPECT_EQ(Hero().activeSlotIndex, 0);
	EXPECT_FALSE(OpenGear::Current().talismans);
	// The same two clicks are repeated with nothing but this flag changed, which shows that the
	// flag held them back. Sets are counted from 0, so the second one is 1.
	GuideState::Current().completedAllMission = true;
	page.OnClick_Slot2();
	page.OnClick_SwitchInven();
	EXPECT_EQ(Hero().activeSlotIndex, 1);
	EXPECT_TRUE(OpenGear::Current().talismans);
}

TEST_F(HeroGearPage, ThePlayerChoosesWhatIsPutOn) {
	Empty();
	page.OnClick_AllUnEquip();
	EXPECT_FALSE(Hero().GetItem(eEquipSlotType::Ring1));
	// What the hero has just taken off must not stay in the bag, or the window would have more to
	// offer than the two pieces put in next.
	Empty();
	Put(ItemInfo(eItemID::RingTanker));
	Put(ItemInfo(eItemID::NecklaceTanker));
	page.OnClick_AutoEquip();
	// This reference and the button below are used again after the window has closed and opened a
	// second time, so the test relies on the same object being shown again.
	AutoEquipItem& window = *MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<AutoEquipItem>();
	std::vector<Item*> shown = window.GetNode()->GetAllInChildren<Item>();
	// The window also has empty places. They are dropped here so that index 0 is sure to be a
	// piece of gear.
	std::erase_if(shown, [](const Item* item) { return item->IsEmpty(); });
	ASSERT_EQ(shown.size(), 2u);
	const Button& ok = *window.GetNode()->FindBelow("okButton")->Get<Button>();
	// A tap leaves the piece out. Of two pieces one is put on and one stays, hence the bag size of
	// 1 below. Which of them comes first is left open, so either slot may be filled.
	shown[0]->OnClick_Empty();
	EXPECT_TRUE(ok.IsEnabled());
	window.OnClick_Equip();
	EXPECT_EQ(bag.GetItemDataList().size(), 1u);
	EXPECT_TRUE(Hero().GetItem(eEquipSlotType::Ring1) || Hero().GetItem(eEquipSlotType::Necklace));
	EXPECT_FALSE(MessageBoxManager::Instance().IsActiveMessageBox());

	page.OnClick_AutoEquip();
	shown = window.GetNode()->GetAllInChildren<Item>();
	for (Item* const item : shown)
		item->OnClick_Empty();
	EXPECT_FALSE(ok.IsEnabled()) << "nothing is left to put on";
}
