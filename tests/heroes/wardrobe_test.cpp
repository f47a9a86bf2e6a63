/*
 * Checks how items move between the bag and a hero: putting on, taking off, doing so all at once,
 * talismans, and the choice of spare items. Put adds an item and returns its address, by which
 * Wardrobe is then told what to wear. Order and Worn write the bag and the active set as text, so
 * a test can see that an item is in the one place where the outcome says it should be.
 */
#include "heroes/wardrobe.h"

#include "data/guide_state.h"
#include "items/user_inventory_data.h"
#include "tests/heroes/test_heroes.h"

using enum eUnitID;
using enum eItemID;
using enum eOutcome;

namespace {

struct WardrobeTest : HeroTest {
	ItemInfo* Put(ItemInfo item) { return &items.AddItem(std::move(item)); }
	void Fill() {
		while (!bag.IsFullInventory())
			Put(ItemInfo(Harp));
	}
	std::string Order() {
		std::string text;
		for (const auto& item : bag.GetItemDataList())
			text += std::string(EnumName(item->row->itemID)) + ' ';
		return text;
	}
	std::string Worn() {
		// Empty slots are null and are skipped, so the text shows only what is worn, in slot
		// order.
		std::string text;
		for (const auto& item : hero.GetCharacterItemList())
			if (item)
				text += std::string(EnumName(item->row->itemID)) + ' ';
		return text;
	}

	UserCharacterInfo& hero = Hero(NewTanker1);
	UserInventoryData& items = player.Get<UserInventoryData>();
	InventoryManager& bag = player.Get<InventoryManager>();
};

ItemInfo Talisman(eItemID id, int32_t value = 10) {
	ItemInfo item(id);
	item.itemSpecialAbility = eItemSpecialAbility::PlusHP;
	// The seed doubles as a mark by which the tests tell otherwise equal talismans apart.
	item.randomSeed = value;
	item.SetData();
	return item;
}

} // namespace

TEST_F(WardrobeTest, WhatWasWornTakesThePlaceInTheBag) {
	ItemInfo* const first = Put(ItemInfo(Sword));
	EXPECT_EQ(Wardrobe::Equip(hero, first), Done);
	EXPECT_EQ(Order(), "");
	hero.GetItem(eEquipSlotType::Weapon)->itemLock = true;
	hero.GetItem(eEquipSlotType::Weapon)->reinforceLevel = 7;

	// The bow takes index 0 and the better sword index 1, so index 1 is where the old sword has to
	// turn up.
	Put(ItemInfo(Bow));
	ItemInfo* const second = Put(ItemInfo(Sword, eItemQuality::A));
	Fill();
	const size_t count = items.inventoryItemList.size();
	EXPECT_EQ(Wardrobe::Equip(hero, second), Done) << "a full bag is no hindrance";
	EXPECT_EQ(items.inventoryItemList.size(), count);
	const ItemInfo& old = *items.inventoryItemList[1];
	EXPECT_EQ(old.itemQuality, eItemQuality::C);
	// The level and the lock were set while the sword was worn and come back with it.
	EXPECT_EQ(old.reinforceLevel, 7);
	EXPECT_TRUE(old.itemLock && old.isBinded && !old.IsEquipped());
	EXPECT_EQ(hero.GetItem(eEquipSlotType::Weapon)->itemQuality, eItemQuality::A);

	// The other set is empty, and keeps what it gets.
	hero.SetActiveSlotIndex(1);
	EXPECT_EQ(Worn(), "");
	EXPECT_EQ(Wardrobe::Equip(hero, &old), Done);
	// Dressing the second set must not have touched the first, which still holds the sword of
	// quality A.
	hero.SetActiveSlotIndex(0);
	EXPECT_EQ(hero.GetItem(eEquipSlotType::Weapon)->itemQuality, eItemQuality::A);
}

TEST_F(WardrobeTest, WhatIsRefusedStaysWhereItIs) {
	// A wearable sword, but not one from the bag, so its address is refused.
	const ItemInfo elsewhere(Sword);
	const ItemInfo* const refused[] = {nullptr, Put(ItemInfo(Dagger)), Put(ItemInfo(Metal)),
	                                   Put(Talisman(TalisMan1Red)), &elsewhere};
	hero.talismanSlots[0] = {};
	const std::string before = Order();
	for (const ItemInfo* const item : refused)
		EXPECT_EQ(Wardrobe::Equip(hero, item), NotOffered);
	EXPECT_EQ(Wardrobe::UnEquip(hero, nullptr), NotOffered);
	// The dagger lies in the bag and is not worn, so there is nothing to take off.
	EXPECT_EQ(Wardrobe::UnEquip(hero, refused[1]), NotOffered);
	EXPECT_EQ(Order(), before);
	EXPECT_EQ(Worn(), "");
}

TEST_F(WardrobeTest, AllAtOnce) {
	std::vector<eMissionID> tasks;
	GuideState::Current().taskDone.Connect(&player, [&](eMissionID task) { tasks.push_back(task); });
	for (const eItemID id : {Sword, PlateHat, RingTanker, RingMage, Bow})
		Put(ItemInfo(id));
	std::vector<SelectItemInfo> proposals = bag.GetEquipAbleItemInfoList(hero);
	// The sword, the hat and both rings are proposed; the bow is not.
	ASSERT_EQ(proposals.size(), 4u);
	EXPECT_TRUE(bag.RemoveItem(proposals[0].item.Get())); // taken apart while the window was open
	EXPECT_EQ(Wardrobe::Equip(hero, proposals), Done);
	EXPECT_EQ(Order(), "Bow ");
	EXPECT_EQ(tasks, std::vector{eMissionID::AutoEquipItem});
	EXPECT_EQ(Wardrobe::Equip(hero, proposals), NotOffered) << "they are gone";

	Fill();
	// One free place lets one item come off. NoRoom does not undo that, and the two rings stay on.
	items.RemoveItem(0);
	EXPECT_EQ(Wardrobe::UnEquipAll(hero), NoRoom);
	EXPECT_EQ(Worn(), "RingTanker RingMage ") << "one found room";
	items.inventoryItemList.clear();
	EXPECT_EQ(Wardrobe::UnEquipAll(hero), Done);
	EXPECT_EQ(Worn(), "");
}

TEST_F(WardrobeTest, TalismansGoIntoTheTappedSlotForGood) {
	using enum eTalismanColorType;
	hero.grade = 25;
	// Red slots are 0, 2 and 5, which decides where the three red talismans may go.
	hero.talismanSlots[0] = {Red, Aqua, Red, Green, Purple, Red};
	const auto value = [&](int32_t slot) {
		const auto& item = hero.GetActiveSlotTalismanItemList()[size_t(slot)];
		// An empty slot reads as 0, which is why the talismans below are numbered from 1.
		return item ? item->randomSeed : 0;
	};
	EXPECT_EQ(Wardrobe::EquipTalisman(hero, Put(Talisman(TalisMan1Red, 1)), 2), Done);
	EXPECT_EQ(Wardrobe::EquipTalisman(hero, Put(Talisman(TalisMan1Red, 2)), 0), Done);
	ItemInfo* const third = Put(Talisman(TalisMan1Red, 3));
	// Slots -1 and 6 lie outside the six, 1 has another colour, and 0 and 2 are already taken.
	for (const int32_t slot : {-1, 0, 1, 2, 6})
		EXPECT_EQ(Wardrobe::EquipTalisman(hero, third, slot), NotOffered) << slot;
	// With no slot named, the talisman goes to the only red one still free, slot 5.
	EXPECT_EQ(Wardrobe::Equip(hero, third), Done);
	EXPECT_EQ(value(5), 3);
	// Deleting empties just this slot; the others do not move up, and a second try finds nothing
	// to delete.
	EXPECT_EQ(Wardrobe::DeleteTalisman(hero, 2), Done);
	EXPECT_EQ(Wardrobe::DeleteTalisman(hero, 2), NotOffered);
	EXPECT_EQ(value(0), 2);
	EXPECT_EQ(value(2), 0);
	EXPECT_EQ(value(5), 3);
	EXPECT_EQ(Order(), "") << "none comes back";

	const auto otherSet = hero.talismanSlots[1];
	EXPECT_EQ(Wardrobe::ResetTalismans(hero), Done);
	EXPECT_EQ(value(0) + value(5), 0);
	EXPECT_EQ(hero.talismanSlots[1], otherSet);
}

TEST_F(WardrobeTest, WhatTheTeamNeedsIsNotSpare) {
	DismantleFilter all;
	// The filter lets all kinds and these qualities through, so what is missing from the result
	// was held back for the team.
	all.kinds.fill(true);
	all.qualities.fill({true, true, true, true});
	ItemInfo* const better = Put(ItemInfo(Sword, eItemQuality::A));
	ItemInfo* const plain = Put(ItemInfo(Sword));
	EXPECT_EQ(Wardrobe::GetSpareItems(player, all), (std::vector{plain}));
	ASSERT_EQ(Wardrobe::Equip(hero, better), Done);
	EXPECT_EQ(Wardrobe::GetSpareItems(player, all), (std::vector{plain}));

	ItemInfo* hat = nullptr;
	// The loop runs once more than the team has heroes, seven times for six starters, and hat ends
	// up as the last one added: the spare.
	for (size_t i = 0; i <= heroes.GetAllocatedCharacterList(-1).size(); i++)
		hat = Put(ItemInfo(ClothHat));
	EXPECT_EQ(Wardrobe::GetSpareItems(player, all), (std::vector{hat, plain})) << "each head gets one";
}
