/*
 * Checks that an item with a gem in its socket survives the way into its record and back, and that
 * numbers out of range are refused. A bad number in the item itself throws, while one in the gem
 * costs only the gem.
 */
#include "data/item_data.h"

#include <gtest/gtest.h>

TEST(ItemInfo, ComesBackFromItsRecord) {
	ItemInfo sword(eItemID::SwordRaid, eItemQuality::S);
	sword.uniqueID = -7;
	sword.reinforceLevel = 60;
	sword.itemLock = sword.isBinded = true;
	sword.randomSeed = 25;
	sword.randomSeed2 = 3;
	sword.socketCount = 1;
	sword.itemAbility = eItemAbility::Frozen3;
	sword.itemSpecialAbility = eItemSpecialAbility::IncreaseGold;
	ItemInfo gem(eItemID(4001));
	gem.randomSeed = 71;
	gem.randomSeed2 = 72;
	gem.SetData();
	sword.SetSocketItem(gem);
	sword.SetData();

	const ItemInfo back(sword.ToRecord());
	EXPECT_EQ(back.ToRecord(), sword.ToRecord());
	EXPECT_EQ(back.GetHashCode(), sword.GetHashCode());
	EXPECT_EQ(back.GetItemBattlePower(), sword.GetItemBattlePower());
	EXPECT_EQ(back.GetSocketItem()->GetItemBattlePower(), gem.GetItemBattlePower());

	// The gem counts in the hash of its sword. The hashes can differ only if the restored sword
	// has a gem of its own and does not share this one.
	sword.GetSocketItem()->reinforceLevel++;
	EXPECT_NE(back.GetHashCode(), sword.GetHashCode());
}

TEST(ItemInfo, RecordsThatMakeNoSenseAreRefused) {
	const ItemInfoClass good = ItemInfo(eItemID::Sword, eItemQuality::A).ToRecord();
	// The place among the numbers, and what stands there.
	for (const auto& [place, value] : {std::pair(0, 0), {0, 999}, {0, -1}, {0, 2012}, {1, -1}, {1, 4}, {2, -1}}) {
		ItemInfoClass bad = good;
		bad.i1.a[size_t(place)] = value;
		EXPECT_THROW(ItemInfo{bad}, std::runtime_error) << place << ": " << value;

		ItemInfoClass withGem = good;
		withGem.i1.b = {4000, 3, 0, 1, 0, 71, 72, 1};
		// Makes sure that the gem is accepted first, so that its absence below comes from the
		// changed number.
		ASSERT_TRUE(ItemInfo(withGem).GetSocketItem());
		withGem.i1.b[size_t(place)] = value;
		EXPECT_FALSE(ItemInfo(withGem).GetSocketItem()) << place << ": " << value;
	}
	ItemInfoClass bead = ItemInfo(eItemID::OblivionBead).ToRecord();
	// Unlike the sword, which throws at quality 4, the bead takes a 9 and falls back to A.
	bead.i1.a[1] = 9;
	EXPECT_EQ(ItemInfo(bead).itemQuality, eItemQuality::A);
}
