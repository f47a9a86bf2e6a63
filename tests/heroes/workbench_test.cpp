/*
 * Checks the workbench, where items are levelled, promoted, socketed and enchanted, and where
 * materials are bought or converted and runes are worn. A test puts an item into the bag, hands
 * out materials or money, calls a Workbench function, and compares both the outcome and what the
 * player holds afterwards. Held writes gold, jewels and the goods that are not equipment as one
 * string, so that a refused call can be shown to have cost nothing. The fixture also records which
 * item was reported as changed and which missions were counted.
 */
#include "heroes/workbench.h"

#include "data/guide_state.h"
#include "items/random_items.h"
#include "items/user_rune_inventory_data.h"
#include "tests/heroes/test_heroes.h"

using enum eItemID;
using eItemQuality::B, eItemQuality::C, eItemQuality::S;
using Workbench::Way;

namespace {

struct WorkbenchTest : HeroTest {
	WorkbenchTest() {
		PlayerSignals& signals = PlayerSignals::Current();
		signals.itemChanged.Connect(&player, [this](const ItemInfo& item) { changed = &item; });
		signals.missionCounted.Connect(&player, [this](eRepectMission mission, int32_t) { missions += mission; });
	}

	ItemInfo& Put(ItemInfo item, int32_t level = 0) {
		// The argument overwrites the level the item came with, so leaving it out means level 0.
		item.reinforceLevel = level;
		return player.Get<UserInventoryData>().AddItem(std::move(item));
	}
	void Fill() {
		// Bows take the remaining places. Tests remove the last one again when they need exactly
		// one free place.
		while (!bag.IsFullInventory())
			Put(ItemInfo(Bow));
	}
	void Give(const std::vector<ItemCost>& costs) {
		for (const auto& [kind, count] : costs)
			EXPECT_EQ(bag.AddItem(kind, count), 0);
	}
	// All that the player has, but for the items themselves.
	std::string Held() {
		std::string text =
		    std::to_string(Asset(eAssetType::Gold)) + " gold, " + std::to_string(Asset(eAssetType::Jewel)) + " jewels";
		for (const auto& item : bag.GetItemDataList())
			if (!item->IsHeroEquipmentItem())
				text += ", " + std::to_string(item->itemCount) + ' ' + std::string(EnumName(item->row->itemID)) +
				        std::string(EnumName(item->itemQuality));
		return text;
	}

	InventoryManager& bag = player.Get<InventoryManager>();
	// The address of the item reported last; null means there was no report since it was reset.
	const ItemInfo* changed = nullptr;
	// Collects the names of counted missions in order, so a test sees both their kind and their
	// number.
	struct {
		std::string text;
		void operator+=(eRepectMission mission) { text += std::string(EnumName(mission)) + ' '; }
	} missions;
};

// The table has no scroll yet.
ItemInfo Scroll(eItemID id) {
	// The scrolls keep pointers to these rows, so the rows must outlive them. A map does not move
	// its elements when more are added, which keeps earlier pointers valid.
	static std::map<eItemID, ItemRow> rows;
	ItemRow& row = rows[id];
	row.itemID = id;
	row.itemType = eItemType::Consumeable;
	row.consumeType = eConsumeType::MagicScroll;
	row.maxStackCount = 50;
	ItemInfo scroll(ReturnTicket);
	scroll.row = &row;
	return scroll;
}

} // namespace

TEST_F(WorkbenchTest, ALevelTakesItsMaterialsOrNothing) {
	// One case: the item and its level, the way of paying, and the outcomes with only the first
	// material in the bag and with all of them.
	struct Row {
		ItemInfo item;
		int32_t level;
		Way way;
		eOutcome poor, rich;
	};
	// The sword of quality B can rise from 9 but not from 10. Stage jewels serve the sword at 30
	// and not the ring at 3, and an essence cannot be levelled at all.
	const Row rows[] = {
	    {ItemInfo(Sword, B), 9, Way::Essences, eOutcome::NotEnoughMaterial, eOutcome::Done},
	    {ItemInfo(Sword, B), 10, Way::Essences, eOutcome::AtMaximum, eOutcome::AtMaximum},
	    {ItemInfo(Sword, S), 30, Way::StageJewels, eOutcome::NotEnoughMaterial, eOutcome::Done},
	    {ItemInfo(RingMage, S), 3, Way::StageJewels, eOutcome::NotOffered, eOutcome::NotOffered},
	    {ItemInfo(RingMage, S), 29, Way::Essences, eOutcome::NotEnoughMaterial, eOutcome::Done},
	    {ItemInfo(Essence, S), 0, Way::Essences, eOutcome::AtMaximum, eOutcome::AtMaximum},
	};
	for (const Row& row : rows) {
		SCOPED_TRACE(std::string(EnumName(row.item.row->itemID)) + std::to_string(row.level));
		ItemInfo& item = Put(row.item, row.level);
		const std::vector<ItemCost> costs = Workbench::GetReinforceCost(item, row.way);
		// Handing out only the first material makes the first attempt fail halfway through the
		// list, where nothing may have been taken.
		if (!costs.empty())
			Give({costs[0]});
		const std::string before = Held();
		changed = nullptr;
		// Comparing names instead of values makes a failure readable.
		EXPECT_EQ(EnumName(Workbench::Reinforce(player, item, false, row.way).kind), EnumName(row.poor));
		EXPECT_EQ(Held(), before);
		EXPECT_EQ(changed, nullptr);
		// The condition counts as 1 or 0: it skips the material already given, or leaves an empty
		// range when there are no costs.
		Give({costs.begin() + !costs.empty(), costs.end()});
		EXPECT_EQ(EnumName(Workbench::Reinforce(player, item, false, row.way).kind), EnumName(row.rich));
		EXPECT_EQ(item.reinforceLevel, row.level + (row.rich == eOutcome::Done));
		EXPECT_EQ(changed, row.rich == eOutcome::Done ? &item : nullptr);
		// Empties the bag for the next row. The item itself goes too, so the reference to it must
		// not be used after this.
		while (!bag.GetItemDataList().empty())
			bag.RemoveItem(bag.GetItemDataList().back().get());
	}
	// Three of the six rows end in Done and count once each; refused attempts count nothing.
	EXPECT_EQ(missions.text, "EquipmentReinforce EquipmentReinforce EquipmentReinforce ");
}

TEST_F(WorkbenchTest, AWornItemStrengthensItsHeroAtOnce) {
	UserCharacterInfo& hero = Hero(eUnitID::NewTanker1);
	EXPECT_FALSE(hero.EquipItem(ItemInfo(PlateHat, C), eEquipSlotType::Helmet));
	// The hat is worked on where it is worn, not in the bag, so the hero's stamina has to follow
	// immediately.
	ItemInfo& hat = *hero.GetItem(eEquipSlotType::Helmet);
	int64_t heard = 0;
	PlayerSignals::Current().heroStaminaChanged.Connect(
	    &player, [&](const StaminaChange& change) { heard = change.now - change.before; });
	bool guided = false;
	GuideState::Current().taskDone.Connect(&player,
	                                       [&](eMissionID mission) { guided = mission == eMissionID::ItemReinforce; });
	// Taken before the level is added, so the difference in the signal can be compared with the
	// real rise of the hero's total.
	const int64_t before = hero.GetTotalStatLongValue(eStatType::Stamina);
	Give(Workbench::GetReinforceCost(hat, Way::Essences));
	ASSERT_TRUE(Workbench::Reinforce(player, hat, false, Way::Essences));
	EXPECT_GT(heard, 0);
	EXPECT_EQ(hero.GetTotalStatLongValue(eStatType::Stamina) - before, heard);
	EXPECT_TRUE(guided);
}

TEST_F(WorkbenchTest, GoldBuysExactlyWhatIsMissing) {
	ItemInfo& sword = Put(ItemInfo(Sword)); // 128 essences and 32 pieces of metal
	bag.AddItem(ItemInfo(Essence), 100);
	// 28 essences are missing at 20 gold each, and all 32 pieces of metal at 80: 560 + 2560 =
	// 3120.
	const int64_t price = 28 * 20 + 32 * 80;
	EXPECT_EQ(Workbench::GetPriceOfMaterials(player, sword), price);
	Asset(eAssetType::Gold) = price - 1;
	EXPECT_TRUE(Workbench::BuyMaterials(player, sword) == eOutcome::NotEnoughAsset);
	Asset(eAssetType::Gold) = price;
	Fill(); // the essences have a stack, the metal has no place
	EXPECT_TRUE(Workbench::BuyMaterials(player, sword) == eOutcome::NoRoom);
	// The purchase is all or nothing: neither the gold nor the essences, which would have fitted,
	// may have changed.
	EXPECT_EQ(Held(), std::to_string(price) + " gold, 0 jewels, 100 EssenceC");
	bag.RemoveItem(bag.GetItemDataList().back().get());
	EXPECT_TRUE(Workbench::BuyMaterials(player, sword));
	EXPECT_EQ(Held(), "0 gold, 0 jewels, 128 EssenceC, 32 MetalC");
	// Nothing is missing any more, so there is nothing to sell.
	EXPECT_TRUE(Workbench::BuyMaterials(player, sword) == eOutcome::NotOffered);
}

TEST_F(WorkbenchTest, PromotionNeedsTheHighestLevelAndStones) {
	ItemInfo& sword = Put(ItemInfo(Sword), 9);
	Give({{ItemInfo(PromotionStone), 3}});
	// The level is judged before the stones: three are too few as well, yet the answer is
	// NotReached.
	EXPECT_TRUE(Workbench::Promote(player, sword) == eOutcome::NotReached);
	sword.reinforceLevel = 10;
	EXPECT_TRUE(Workbench::Promote(player, sword) == eOutcome::NotEnoughMaterial);
	// Five stones in all with one left over means that this promotion costs four.
	Give({{ItemInfo(PromotionStone), 2}});
	EXPECT_TRUE(Workbench::Promote(player, sword));
	EXPECT_EQ(sword.itemQuality, B);
	// The better quality starts again from level 0.
	EXPECT_EQ(sword.reinforceLevel, 0);
	EXPECT_EQ(Held(), "0 gold, 0 jewels, 1 PromotionStoneC");
	// A sword of quality S cannot be promoted further, whatever its level.
	ItemInfo& best = Put(ItemInfo(Sword, S), 70);
	EXPECT_TRUE(Workbench::Promote(player, best) == eOutcome::AtMaximum);
	EXPECT_EQ(missions.text, "EquipmentPromote ");
}

TEST_F(WorkbenchTest, AGemGoesIntoTheSocketAndBack) {
	const auto gemFor = [&](bool weapon) {
		// The gem is random, so drawing goes on until one of the wanted kind turns up.
		ItemInfo gem = ItemData::GetRandomJewel(game.random, S);
		while (gem.IsJewelForWeapon() != weapon)
			gem = ItemData::GetRandomJewel(game.random, S);
		return gem;
	};
	ItemInfo& hat = Put(ItemInfo(PlateHat, S));
	const ItemInfo *const attack = &Put(gemFor(true)), *const health = &Put(gemFor(false));
	EXPECT_TRUE(Workbench::SetGem(player, hat, health) == eOutcome::NotOffered) << "no socket yet";
	EXPECT_TRUE(Workbench::MakeSocket(player, hat));
	EXPECT_TRUE(Workbench::MakeSocket(player, hat) == eOutcome::NotOffered);
	EXPECT_TRUE(Workbench::SetGem(player, hat, attack) == eOutcome::NotOffered) << "for weapons";
	EXPECT_TRUE(Workbench::SetGem(player, hat, nullptr) == eOutcome::NotOffered) << "gone meanwhile";
	EXPECT_TRUE(Workbench::SetGem(player, hat, health));
	// The hat and the attack gem remain; the other gem has moved from the bag into the socket.
	EXPECT_EQ(bag.GetItemDataList().size(), 2u);
	EXPECT_TRUE(hat.GetSocketItem()->isBinded);
	Give(Workbench::GetReinforceCost(*hat.GetSocketItem(), Way::Essences));
	// The argument true aims at the gem in the socket: its level rises to 1 and the hat stays at
	// 0.
	EXPECT_TRUE(Workbench::Reinforce(player, hat, true, Way::Essences));
	EXPECT_EQ(hat.GetSocketItem()->reinforceLevel, 1);
	EXPECT_EQ(hat.reinforceLevel, 0);

	Fill();
	EXPECT_TRUE(Workbench::TakeGem(player, hat) == eOutcome::NoRoom);
	EXPECT_TRUE(hat.HasSocketItem());
	bag.RemoveItem(bag.GetItemDataList().back().get());
	EXPECT_TRUE(Workbench::TakeGem(player, hat));
	EXPECT_FALSE(hat.HasSocketItem());
	// The gem comes back at the end of the bag and keeps the level it gained in the socket.
	EXPECT_EQ(bag.GetItemDataList().back()->reinforceLevel, 1);
}

TEST_F(WorkbenchTest, AScrollHasToBeStronger) {
	ItemInfo& sword = Put(ItemInfo(Sword, S));
	bag.AddItem(Scroll(MagicScrollSplash), 2);
	bag.AddItem(Scroll(MagicScrollSplash2), 2);
	bag.AddItem(Scroll(MagicScrollPiercing3), 1);
	const std::vector<ItemInfo*> scrolls = Workbench::GetMagicScrollItemList(player, sword);
	// A sword is offered the two splash scrolls but not the piercing one, while a gun gets all
	// three.
	ASSERT_EQ(scrolls.size(), 2u);
	EXPECT_EQ(Workbench::GetMagicScrollItemList(player, ItemInfo(Gun)).size(), 3u);
	EXPECT_TRUE(Workbench::GetMagicScrollItemList(player, ItemInfo(PlateHat)).empty());
	EXPECT_TRUE(Workbench::Enchant(player, sword, scrolls[0]));
	// The pointer is still good, because one scroll of the stack of two is left.
	EXPECT_TRUE(Workbench::Enchant(player, sword, scrolls[0]) == eOutcome::AtMaximum) << "as strong";
	EXPECT_TRUE(Workbench::Enchant(player, sword, scrolls[1]));
	EXPECT_TRUE(Workbench::Enchant(player, sword, scrolls[0]) == eOutcome::AtMaximum) << "weaker";
	EXPECT_EQ(sword.itemAbility, eItemAbility::Splash2);
	// Each splash stack went from 2 to 1, so the two refused attempts used up nothing.
	EXPECT_EQ(Held(), "0 gold, 0 jewels, 1 MagicScrollSplashS, 1 MagicScrollSplash2S, 1 MagicScrollPiercing3S");
}

TEST_F(WorkbenchTest, TenMaterialsBecomeABetterOne) {
	// It only names the kind and quality to convert; the stack in the bag is a separate item.
	const ItemInfo essence(Essence);
	bag.AddItem(essence, 25);
	EXPECT_EQ(Workbench::GetConvertCount(player, essence), 2);
	// Two conversions cost 10 gold, so 9 is one short, and 15 leaves 5 at the end.
	Asset(eAssetType::Gold) = 9;
	EXPECT_TRUE(Workbench::Convert(player, essence, 2) == eOutcome::NotEnoughAsset);
	Asset(eAssetType::Gold) = 15;
	// Three conversions would need 30 essences, and there are 25.
	EXPECT_TRUE(Workbench::Convert(player, essence, 3) == eOutcome::NotEnoughMaterial);
	EXPECT_TRUE(Workbench::Convert(player, ItemInfo(Essence, S)) == eOutcome::NotOffered);
	Fill();
	// The better essences need a place of their own, and the refusal leaves gold and essences
	// untouched.
	EXPECT_TRUE(Workbench::Convert(player, essence, 2) == eOutcome::NoRoom);
	bag.RemoveItem(bag.GetItemDataList().back().get());
	EXPECT_EQ(Held(), "15 gold, 0 jewels, 25 EssenceC");
	EXPECT_TRUE(Workbench::Convert(player, essence, 2));
	EXPECT_EQ(Held(), "5 gold, 0 jewels, 5 EssenceC, 2 EssenceB");
}

TEST_F(WorkbenchTest, TheShopKeepsWhatFindsNoRoom) {
	const ItemInfo bead(OblivionBead); // 50 share a place
	Asset(eAssetType::Jewel) = 10000;
	Fill();
	bag.RemoveItem(bag.GetItemDataList().back().get());
	// 51 beads would need two places and only one is free. No part of them is sold, so the next
	// purchase still finds the place and all 10000 jewels.
	EXPECT_TRUE(Workbench::BuyMaterial(player, bead, 51) == eOutcome::NoRoom);
	EXPECT_TRUE(Workbench::BuyMaterial(player, bead, 50));
	EXPECT_EQ(Held(), "0 gold, 5000 jewels, 50 OblivionBeadA");
	EXPECT_TRUE(Workbench::BuyMaterial(player, ItemInfo(PromotionStone, S), 10) == eOutcome::NotOffered);
	EXPECT_EQ(Workbench::GetMaterialPrice(ItemInfo(PromotionStone), 20), 10);
	// The price covers the whole count: 37 pieces at 800 come to 29600.
	EXPECT_EQ(Workbench::GetMaterialPrice(ItemInfo(Metal, B), 37), 37 * 800);
	EXPECT_TRUE(Workbench::BuyMaterial(player, ItemInfo(Metal, B), 0) == eOutcome::NotOffered);
}

TEST_F(WorkbenchTest, RunesGoIntoTheActiveSetAndBack) {
	UserRuneInventoryData& runes = player.Get<UserRuneInventoryData>();
	const auto putRune = [&] { return &Put(ItemData::GetRandomRune(game.random, S)); };
	EXPECT_TRUE(Workbench::EquipRune(player, putRune()));
	EXPECT_TRUE(Workbench::EquipRune(player, putRune()));
	// Both slots of the active set are taken, so the third rune stays in the bag, where the sword
	// joins it.
	EXPECT_TRUE(Workbench::EquipRune(player, putRune()) == eOutcome::NotNow) << "two slots";
	EXPECT_TRUE(Workbench::EquipRune(player, &Put(ItemInfo(Sword))) == eOutcome::NotOffered);
	EXPECT_EQ(bag.GetItemDataList().size(), 2u);
	runes.SetActiveRuneSlot(1);
	// The first item in the bag is the rune that was just refused.
	EXPECT_TRUE(Workbench::EquipRune(player, bag.GetItemDataList()[0].get())) << "the other set has slots of its own";
	runes.SetActiveRuneSlot(0);
	// Fetched after switching back, so that it points to a rune of set 0.
	const ItemInfo* const worn = runes.GetItemList()[0].get();
	Fill();
	EXPECT_TRUE(Workbench::UnequipRune(player, worn) == eOutcome::NoRoom);
	// Without room in the bag the rune stays in its slot and is not lost.
	EXPECT_EQ(runes.GetItemList().size(), 2u);
	bag.RemoveItem(bag.GetItemDataList().back().get());
	EXPECT_TRUE(Workbench::UnequipRune(player, worn));
	EXPECT_EQ(runes.GetItemList().size(), 1u);
	EXPECT_TRUE(bag.GetItemDataList().back()->IsRune());
}
