/*
 * Exercises the player's bag: stacking, room checks, spending, sorting, dismantling, loading and
 * the lists offered to pickers. The fixture installs a fresh player and writes down the item
 * signals as short text, so one string shows both what happened and in which order. Tests put
 * items straight into the list, then call the manager and read back the stacks, the order or the
 * signals. Several give items an odd count just to recognise them in that text.
 */
#include "items/inventory_manager.h"
#include "items/item_rewards.h"

#include "data/common_definition.h"
#include "data/data_manager.h"
#include "data/mail_data.h"
#include "data/my_player.h"
#include "data/rewards.h"
#include "engine/game.h"
#include "heroes/user_character_data.h"
#include "items/item_data.h"

#include <gtest/gtest.h>

namespace {

using enum eItemID;
using eItemQuality::A, eItemQuality::B, eItemQuality::S;

// The bag of the player on this device, and what its signals tell.
struct Inventory : testing::Test {
	// Writes + for an added item, ~ for a changed one and - for a removed one, followed by its
	// count, and before>after for the amount of a kind. 40>160 thus means that 120 were added.
	Inventory() {
		game.clock.MoveByHand(1'800'000'000);
		PlayerSignals& signals = PlayerSignals::Current();
		signals.itemAdded.Connect(&listener, [this](const ItemInfo& item) { heard += "+" + Text(item); });
		signals.itemChanged.Connect(&listener, [this](const ItemInfo& item) { heard += "~" + Text(item); });
		signals.itemRemoved.Connect(&listener, [this](const ItemInfo& item) { heard += "-" + Text(item); });
		signals.itemAmountChanged.Connect(&listener, [this](const ItemAmountChange& change) {
			heard += std::to_string(change.before) + '>' + std::to_string(change.before + change.change) + ' ';
		});
	}

	static std::string Text(const ItemInfo& item) { return std::to_string(item.itemCount) + ' '; }

	// Goes past the manager: nothing is merged into a stack, the limit of the bag does not apply
	// and no signal is heard. Tests use this to build bags that AddItem would not allow.
	ItemInfo& Put(ItemInfo item, int32_t count = 1, int32_t level = 0) {
		item.itemCount = count;
		item.reinforceLevel = level;
		return items.AddItem(std::move(item));
	}
	void Fill() {
		while (!bag.IsFullInventory())
			Put(ItemInfo(Bow));
	}
	// The pieces of a kind, place by place.
	std::string Stacks(eItemID itemID) const {
		std::string text;
		for (const auto& item : bag.GetItemDataList())
			if (item->row->itemID == itemID)
				text += Text(*item);
		return text;
	}
	std::string Order() const {
		std::string text;
		for (const auto& item : bag.GetItemDataList())
			text += std::string(EnumName(item->row->itemID)) + std::string(EnumName(item->itemQuality)) + ' ';
		return text;
	}
	std::string Heard() { return std::exchange(heard, ""); }

	Game game;
	UserData& player = *(DataManager::Instance().userData = std::make_unique<UserData>());
	UserInventoryData& items = player.Get<UserInventoryData>();
	InventoryManager& bag = player.Get<InventoryManager>();
	Object listener;
	std::string heard;
};

} // namespace

TEST_F(Inventory, StacksFillBeforeNewPlaces) {
	Put(ItemInfo(ReturnTicket), 40);
	// A place holds 50 tickets. Of the 120, 10 complete the stack of 40, two new places take 50
	// each and the last 10 open a third. The return value is the number that did not fit.
	EXPECT_EQ(bag.AddItem(ItemInfo(ReturnTicket), 120), 0);
	EXPECT_EQ(Stacks(ReturnTicket), "50 50 50 10 ");
	EXPECT_EQ(Heard(), "~50 +50 +50 +10 40>160 ");
	EXPECT_EQ(bag.AddItem(ItemInfo(Sword), 2), 0);
	EXPECT_EQ(Stacks(Sword), "1 1 ") << "equipment never shares a place";

	Fill();
	// No place is free now, but the last stack of 10 can take 40 more; of 45, 5 are left over.
	EXPECT_EQ(bag.GetRoomFor(ItemInfo(ReturnTicket)), 40);
	EXPECT_EQ(bag.AddItem(ItemInfo(ReturnTicket), 45), 5);
	EXPECT_EQ(bag.AddItem(ItemInfo(Sword)), 1);
	EXPECT_EQ(bag.GetEmptySlotCount(), 0);
}

TEST_F(Inventory, TellsWhatFitsTogether) {
	const auto reward = [](eItemID itemID, int64_t amount, eItemQuality quality = S) {
		return AssetInfoClass{.assetType = eAssetType::Item,
		                      .amount = amount,
		                      .itemID = int32_t(itemID),
		                      .itemQuility = int32_t(quality)};
	};
	Fill();
	items.RemoveItem(0);
	items.RemoveItem(0);
	Put(ItemInfo(ReturnTicket), 45); // one place is free
	const auto fits = [&](std::vector<AssetInfoClass> rewards) { return bag.HasRoomFor(rewards); };
	// The stack of 45 takes 5 and the free place 50, which makes 55 the most that fits.
	EXPECT_TRUE(fits({reward(ReturnTicket, 55)}));
	EXPECT_FALSE(fits({reward(ReturnTicket, 56)}));
	EXPECT_TRUE(fits({reward(ReturnTicket, 5), reward(Sword, 1), {.assetType = eAssetType::Gold, .amount = 9}}));
	// Each reward would fit alone. Together the 6 tickets exceed the 5 left in the stack and need
	// the place that the sword needs too.
	EXPECT_FALSE(fits({reward(ReturnTicket, 3), reward(ReturnTicket, 3), reward(Sword, 1)}));
	EXPECT_FALSE(fits({reward(Metal, INT64_MAX)}));
	EXPECT_FALSE(fits({reward(eItemID(999), 1)}));
	Put(ItemInfo(Bow));
	Put(ItemInfo(Bow)); // more than there is room for, as a save can hold
	EXPECT_FALSE(fits({reward(Sword, 1)}));
	// The bag is over its limit, yet a reward that fits into the open stack needs no new place.
	EXPECT_TRUE(fits({reward(ReturnTicket, 5)}));
}

TEST_F(Inventory, SpendingTakesAllOrNothingFromTheEnd) {
	const ItemInfo metal(Metal, S), essence(Essence, S);
	Put(metal, 10);
	Put(essence, 5);
	Put(ItemInfo(Metal, A), 50);
	Put(metal, 2);
	const ItemCost tooMuch[] = {{metal, 3}, {essence, 6}};
	// There is enough metal, but one essence is missing, so the metal stays too and no signal is
	// sent.
	EXPECT_FALSE(bag.ConsumeItem(tooMuch));
	EXPECT_EQ(Stacks(Metal) + Stacks(Essence) + Heard(), "10 50 2 5 ");
	const ItemCost price[] = {{metal, 3}, {essence, 5}};
	EXPECT_TRUE(bag.ConsumeItem(price));
	EXPECT_EQ(Stacks(Metal) + Stacks(Essence), "9 50 ");
	// The bag is walked once from the end: the stack of 2 metals goes, then the 5 essences, then
	// the stack of 10 drops to 9. Removed pieces report a count of 0, and the totals follow at the
	// end, one for each kind in the price.
	EXPECT_EQ(Heard(), "-0 -0 ~9 12>9 5>0 ");

	Put(ItemInfo(Sword), 1, 3);
	// Counting ignores the level, but spending does not: the sword of level 3 cannot pay for one
	// of level 0.
	EXPECT_EQ(bag.GetItemCount(ItemInfo(Sword)), 1);
	EXPECT_FALSE(bag.ConsumeItem(ItemInfo(Sword))) << "another level";
	ItemInfo gem(eItemID(3000));
	gem.randomSeed = 7;
	Put(gem).isBinded = true;
	EXPECT_FALSE(bag.ConsumeItem(gem));
	gem.isBinded = true;
	EXPECT_TRUE(bag.ConsumeItem(gem));
}

TEST_F(Inventory, GrowsRowByRowUpToTheLast) {
	// The bag begins with 56 places, which are 8 rows of 7, and ends at 210, which are 30 rows.
	EXPECT_EQ(bag.GetEmptySlotCount(), 56);
	bag.AddRow();
	EXPECT_EQ(bag.GetEmptySlotCount(), 63);
	while (bag.CanExpand())
		bag.AddRow();
	EXPECT_EQ(bag.GetAllSlotCount(), 210);
	bag.AddRow();
	EXPECT_EQ(bag.GetAllSlotCount(), 210);
}

TEST_F(Inventory, SortsByTheFirstChosenKey) {
	const auto sorted = [&](Util::ItemSortOption option) {
		bag.Sort(option);
		return Order();
	};
	Put(ItemInfo(Metal, B));
	Put(ItemInfo(RingMage)).itemLock = true;
	Put(ItemInfo(Sword, A), 1, 5);
	Put(ItemInfo(Sword, S));
	Put(ItemInfo(OblivionBead));
	// The first two flags turn the order of the kinds around, while the better sword stays ahead
	// of the other in both.
	EXPECT_EQ(sorted({true, false, true}), "SwordS SwordA RingMageB OblivionBeadA MetalB ");
	EXPECT_EQ(sorted({false, true, true}), "MetalB OblivionBeadA RingMageB SwordS SwordA ");
	EXPECT_EQ(sorted({}), "MetalB OblivionBeadA RingMageB SwordS SwordA ");
	EXPECT_EQ(sorted({true, false, false, true}), "SwordS SwordA OblivionBeadA RingMageB MetalB ");
	// Level leads here, which lifts the sword of level 5, and in the next line the lock, which
	// lifts the ring.
	EXPECT_EQ(sorted({true, false, false, false, true}), "SwordA SwordS OblivionBeadA RingMageB MetalB ");
	EXPECT_EQ(sorted({true, false, false, false, false, true}), "RingMageB SwordS SwordA OblivionBeadA MetalB ");
}

TEST_F(Inventory, TheFilterDecidesWhatIsDismantled) {
	DismantleFilter filter;
	filter.kinds = {false, true, true, true, false, true};
	filter.qualities.fill({true, true});
	filter.excluded.push_back({int32_t(Metal), int32_t(B)});
	const ItemInfo& last = Put(ItemInfo(Sword));
	Put(ItemInfo(Sword, S));
	Put(ItemInfo(Sword)).itemLock = true;
	Put(ItemInfo(Sword)).itemAbility = eItemAbility::Frozen;
	ItemInfo& withGem = Put(ItemInfo(ClothHat));
	withGem.DoMakeSocket();
	withGem.SetSocketItem(ItemInfo(eItemID(3000)));
	Put(ItemInfo(RingMage));
	Put(ItemInfo(eItemID(2000)));
	Put(ItemInfo(TalisMan1Aqua));
	Put(ItemInfo(ReturnTicket));
	Put(ItemInfo(Metal, B), 7);
	const ItemInfo& first = Put(ItemInfo(Fabric, B), 7);
	// Just the plain sword and the fabric come through. The others are locked or frozen, hold a
	// gem, are excluded by ID and quality, or have a kind or quality that the filter spares. The
	// fabric comes first although it was put in last.
	EXPECT_EQ(bag.GetSellItemList(filter),
	          (std::vector<ItemInfo*>{const_cast<ItemInfo*>(&first), const_cast<ItemInfo*>(&last)}));

	// The player's own settings, as they are at first: weapons and armour of quality C.
	EXPECT_EQ(bag.GetSellItemList(DismantleFilter::OfPlayer()).size(), 1u);
	// The detailed qualities count once the simple settings are off. With the last flag of the
	// third entry alone, the sword of quality S is found.
	Util::SaveUseSimpleItemSellSettings(false);
	std::array<Util::ItemSellQualityOption, 6> qualities{};
	qualities[2] = {false, false, false, true};
	Util::SaveItemSellQualityOption(qualities);
	EXPECT_EQ(bag.GetSellItemList(DismantleFilter::OfPlayer())[0]->itemQuality, S);
}

TEST_F(Inventory, DismantlingLosesNothingInAFullBag) {
	Put(ItemInfo(Sword, A), 1, 4);
	Put(ItemInfo(Sword, A));
	Put(ItemInfo(Metal, B), 30);
	Fill();
	for (int i = 0; i < 3; i++)
		Put(ItemInfo(Bow)); // a loaded bag can hold more than there is room for
	ItemInfo* const all[] = {items.inventoryItemList[0].get(), items.inventoryItemList[1].get(),
	                         items.inventoryItemList[2].get(), items.inventoryItemList[0].get()};
	const std::vector<AssetInfoClass> yields = bag.Dismantle(all);
	ASSERT_EQ(yields.size(), 2u);
	EXPECT_EQ(yields[0].amount, 18);
	EXPECT_EQ(player.GetAssetAmount(eAssetType::Gold), 60);
	EXPECT_EQ(Stacks(Essence), "");
	// The bag held 56 + 3 pieces. Three have left it, so it is exactly full and the 18 essences
	// have no place; they come by mail. Gold needs no place and is credited directly.
	const std::vector<MailInfo*> mails = player.Get<MailData>().GetSortedMailList();
	ASSERT_EQ(mails.size(), 1u);
	EXPECT_EQ(mails[0]->assetList.at(0).amount, 18);

	ItemInfo* const one[] = {items.inventoryItemList[0].get()};
	// A bow goes and leaves one place free, so its 3 essences stay in the bag.
	bag.Dismantle(one);
	EXPECT_EQ(Stacks(Essence), "3 ");
}

TEST_F(Inventory, RewardsArriveRolledOrStay) {
	AssetInfoClass reward{.assetType = eAssetType::Item, .amount = 2, .itemID = int32_t(SwordRaid), .itemQuility = 3};
	EXPECT_TRUE(Util::AddItem(player, reward, "Test"));
	const ItemInfo& sword = *items.inventoryItemList.at(1);
	EXPECT_FALSE(sword.IsUnsetRaidItem());
	EXPECT_NE(sword.itemSpecialAbility, eItemSpecialAbility::None);

	// A reward made from a finished sword carries its seed, so the new sword gets the same roll.
	reward = Util::ToReward(sword);
	reward.reinforce = 4;
	EXPECT_TRUE(Util::AddItem(player, reward, "Test"));
	EXPECT_EQ(items.inventoryItemList.at(2)->randomSeed, sword.randomSeed);
	EXPECT_EQ(items.inventoryItemList.at(2)->reinforceLevel, 4);

	AssetInfoClass nothing{
	    .assetType = eAssetType::Item, .amount = 1, .itemID = int32_t(PromotionStone), .itemQuility = 3};
	EXPECT_FALSE(Util::AddItem(player, nothing, "Test")) << "there is none of this quality";
	EXPECT_EQ(items.inventoryItemList.size(), 3u);
}

TEST_F(Inventory, ALoadedBagIsPutInOrder) {
	std::vector<ItemInfoClass> records;
	const auto add = [&](ItemInfo item, int32_t count) {
		item.itemCount = count;
		item.uniqueID = int32_t(records.size()) + 1;
		records.push_back(item.ToRecord());
	};
	add(ItemInfo(ReturnTicket), 30);
	add(ItemInfo(ReturnTicket), 25);
	add(ItemInfo(SwordRaid), 1);
	for (int i = 0; i < 60; i++)
		add(ItemInfo(Bow), 1);
	// Two ticket stacks, the raid sword and 60 bows make 63 pieces for 56 places. Loading keeps
	// them, tops up the first ticket stack to 50, puts the raid sword in front and rolls the
	// values it came without.
	items.SetData(Util::Serialize(records));
	items.SetLoadedData();
	EXPECT_EQ(Stacks(ReturnTicket), "50 5 ");
	EXPECT_EQ(bag.GetEmptySlotCount(), 56 - 63) << "what is too much stays";
	EXPECT_EQ(bag.AddItem(ItemInfo(Bow)), 1);
	EXPECT_EQ(items.inventoryItemList[0]->row->itemID, SwordRaid);
	EXPECT_FALSE(items.inventoryItemList[0]->IsUnsetRaidItem());
	EXPECT_NE(items.ToJson(1), "") << "the roll is saved";
}

TEST_F(Inventory, ProposesWhatIsStronger) {
	UserCharacterInfo& hero = *player.Get<UserCharacterData>().GetHero(eUnitID::NewTanker1);
	const auto proposals = [&] {
		std::string text;
		for (const auto& [item, slot] : bag.GetEquipAbleItemInfoList(hero))
			text += std::string(EnumName(slot)) + Text(*item);
		return text;
	};
	// The count tells one from another here.
	Put(ItemInfo(Sword), 1);
	Put(ItemInfo(Sword, A), 2);
	Put(ItemInfo(Sword, A), 3);
	Put(ItemInfo(Dagger, S), 4);
	Put(ItemInfo(RingMage, A), 5);
	// A slot name is followed by the count, so Weapon2 is the sword of count 2 for the weapon slot
	// and Ring15 the ring of count 5 for Ring1.
	EXPECT_EQ(proposals(), "Weapon2 Ring15 ") << "the first of two equal ones, and a ring for one slot only";
	EXPECT_TRUE(bag.ExistAutoEquipEquipmentItem(hero));
	Put(ItemInfo(RingMage), 6);
	EXPECT_EQ(proposals(), "Weapon2 Ring15 Ring26 ");

	ASSERT_FALSE(hero.EquipItem(ItemInfo(Sword, A), eEquipSlotType::Weapon));
	ASSERT_FALSE(hero.EquipItem(ItemInfo(RingMage), eEquipSlotType::Ring1));
	hero.GetItem(eEquipSlotType::Ring1)->itemLock = true;
	// The locked ring keeps Ring1, so the better ring of count 5 goes to Ring2.
	EXPECT_EQ(proposals(), "Ring25 ") << "as strong is not stronger, and locked stays on";
	items.inventoryItemList[2]->reinforceLevel = 1;
	EXPECT_EQ(proposals(), "Weapon3 Ring25 ");

	EXPECT_FALSE(bag.IsExistAutoEquipTalismanItem(hero));
	ItemInfo talisman(TalisMan1Aqua);
	talisman.itemSpecialAbility = eItemSpecialAbility::PlusAttack;
	for (const int32_t color : {0, 1, 2, 3}) {
		talisman.row = ItemData::FindRow(eItemID(int32_t(TalisMan1Aqua) + color));
		Put(talisman);
	}
	EXPECT_TRUE(bag.IsExistAutoEquipTalismanItem(hero));
}

TEST_F(Inventory, PickersOfferWhatFits) {
	const auto numbers = [](const InventoryManager::ItemList& list) {
		std::string text;
		for (const ItemInfo* item : list)
			text += Text(*item);
		return text;
	};
	// Gems for attack and for health, talismans, and raid items; the count tells them apart.
	Put(ItemInfo(eItemID(3000)), 1);
	Put(ItemInfo(eItemID(3001)), 2, 5);
	Put(ItemInfo(eItemID(4014)), 3).isBinded = true;
	Put(ItemInfo(eItemID(4014)), 4);
	EXPECT_EQ(numbers(bag.GetJewelryItemList(ItemInfo(Sword))), "4 3 2 1 ");
	EXPECT_EQ(numbers(bag.GetJewelryItemList(ItemInfo(ClothHat))), "4 3 2 ");

	Put(ItemInfo(TalisMan1Red), 5).itemSpecialAbility = eItemSpecialAbility::KnightSkill1;
	Put(ItemInfo(TalisMan2Red), 6).itemLock = true;
	EXPECT_EQ(numbers(bag.GetTalismanItemList(eUnitJob::Knight, eTalismanColorType::Red)), "6 5 ");
	// Number 5 has a knight's skill and is not for the bard; number 6 has none and fits both.
	EXPECT_EQ(numbers(bag.GetTalismanItemList(eUnitJob::Bard, eTalismanColorType::Red)), "6 ");
	EXPECT_EQ(numbers(bag.GetAuctionItemListForCreateAuction()), "4 5 ");

	const ItemInfo& sword = Put(ItemInfo(SwordRaid), 7, 12);
	Put(ItemInfo(DaggerRaid), 8);
	Put(ItemInfo(SwordRaid), 9);
	// List A without a choice has all three raid items, and with a sword chosen just the other
	// sword; list B has the dagger as well. The chosen piece is not offered again.
	EXPECT_EQ(numbers(bag.GetRaidItemListA(nullptr)) + "| " + numbers(bag.GetRaidItemListA(&sword)) + "| " +
	              numbers(bag.GetRaidItemListB(&sword)),
	          "7 8 9 | 9 | 8 9 ");
	const ItemInfo* const chosen[] = {&sword};
	EXPECT_EQ(numbers(bag.GetConvertItemList({}, nullptr, 10)) + "| " +
	              numbers(bag.GetConvertItemList(chosen, &sword, 0)),
	          "7 | 8 9 ");
	EXPECT_EQ(numbers(bag.GetCubeMaterialItemList({}, eItemType::Jewel, A)), "1 2 ");
}
