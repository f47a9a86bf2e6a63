/*
 * Fixes what it costs to reinforce and promote items, what dismantling returns and what the shop
 * asks. Items are built at a given level, then passed through the Util functions, which decide on
 * material, count and permission. Reinforcing runs up to a limit set by quality and kind, and
 * promotion then leads to the next quality at level 0. Results are mostly turned into short
 * strings, so a failure shows names and amounts together.
 */
#include "items/item_upgrades.h"

#include "items/item_data.h"

#include <gtest/gtest.h>

using enum eItemQuality;

namespace {

ItemInfo AtLevel(eItemID id, eItemQuality quality, int32_t level) {
	ItemInfo item(id, quality);
	item.reinforceLevel = level;
	return item;
}

// Comparing names instead of enum values makes a failure readable.
std::string Name(eItemID id) {
	return std::string(EnumName(id));
}

} // namespace

TEST(ItemUpgrades, ReinforcingTakesMaterialAndEssences) {
	struct Row {
		ItemInfo item;
		eItemID material;
		int64_t count, essences;
		int32_t maxLevel;
	};
	constexpr eItemID rune = eItemID(2000), jewel = eItemID(4000);
	// The columns are the material, its count, the essences and the highest level. Below S that
	// level is 10; at S it is 70 for weapons and armor but 30 for necklaces and gems. The sword at
	// 69 stands on its very last step.
	const Row rows[] = {
	    {AtLevel(eItemID::Sword, C, 0), eItemID::Metal, 32, 128, 10},
	    {AtLevel(eItemID::Sword, S, 69), eItemID::Metal, 1964, 6784, 70},
	    {AtLevel(eItemID::LeatherHat, C, 0), eItemID::Fabric, 16, 72, 10},
	    {AtLevel(eItemID::PlateGlove, S, 0), eItemID::Panel, 16, 96, 70},
	    {AtLevel(eItemID::RingMage, A, 5), eItemID::Powder, 172, 336, 10},
	    {AtLevel(eItemID::NecklaceMage, S, 0), eItemID::Powder, 32, 96, 30},
	    {AtLevel(rune, B, 0), eItemID::Powder, 44, 160, 10},
	    {AtLevel(jewel, S, 0), eItemID::JewelPiece, 8, 96, 30},
	};
	// A copy, because the level is changed below.
	for (Row row : rows) {
		EXPECT_EQ(Name(Util::GetMaterialForReinforce(row.item)), Name(row.material));
		EXPECT_EQ(Util::GetNeedMaterialCountForReinforce(row.item), row.count) << Name(row.item.row->itemID);
		EXPECT_EQ(Util::GetNeedEssenceCountForReinforce(row.item), row.essences) << Name(row.item.row->itemID);
		// One level below the limit the item can be reinforced and not promoted, and at the limit
		// it is the other way round. That holds for the S rows too, so CanItemPromotion goes by
		// the level and not by the quality.
		row.item.reinforceLevel = row.maxLevel - 1;
		EXPECT_TRUE(Util::CanReinforce(row.item) && !Util::CanItemPromotion(row.item));
		row.item.reinforceLevel = row.maxLevel;
		EXPECT_TRUE(!Util::CanReinforce(row.item) && Util::CanItemPromotion(row.item));
	}
}

TEST(ItemUpgrades, StageJewelsAreTheOtherWay) {
	const auto jewels = [](eItemID id, eItemQuality quality, int32_t level) {
		// The jewels are joined in the order returned, so their order is checked along with the
		// counts.
		std::string text;
		for (const auto& [jewel, count] : Util::GetStageJewelsForReinforce(AtLevel(id, quality, level)))
			text += Name(jewel) + ' ' + std::to_string(count) + ' ';
		return text;
	};
	EXPECT_EQ(jewels(eItemID::Sword, S, 55), "CrimsonJewel 672 AbyssJewel 504 LightJewel 224 ");
	EXPECT_EQ(jewels(eItemID::Sword, S, 0), "CrimsonJewel 6 ");
	EXPECT_EQ(jewels(eItemID::PlateHat, S, 19), "EmeraldJewel 40 ");
	// A second jewel joins at level 20 and a third at 30, while 19 still takes one. Weapons and
	// armor draw on different jewels.
	EXPECT_EQ(jewels(eItemID::PlateHat, S, 20), "EmeraldJewel 42 SolarJewel 32 ");
	EXPECT_EQ(jewels(eItemID::PlateHat, S, 30), "EmeraldJewel 62 SolarJewel 47 FrostJewel 31 ");
	EXPECT_EQ(jewels(eItemID::PlateHat, S, 60), "EmeraldJewel 366 SolarJewel 276 FrostJewel 183 ");
	// Below S, and for rings, no stage jewels are asked for. Both texts must be empty for the sum
	// to be.
	EXPECT_EQ(jewels(eItemID::Sword, A, 5) + jewels(eItemID::RingMage, S, 5), "");
}

TEST(ItemUpgrades, PromotionLeadsToTheNextQuality) {
	ItemInfo sword = AtLevel(eItemID::Sword, C, 10);
	sword.itemLock = true;
	// Three promotions lead from C to S. The ASSERT leaves the test before an item that can't be
	// promoted is passed on.
	for (const int64_t stones : {4, 8, 12}) {
		ASSERT_TRUE(Util::CanPromote(sword));
		EXPECT_EQ(Util::GetNeedMaterialCountForPromotion(sword), stones);
		Util::Promote(sword);
	}
	EXPECT_FALSE(Util::CanPromote(sword));
	EXPECT_TRUE(sword.itemLock);
	EXPECT_EQ(sword.reinforceLevel, 0);
	// A promoted sword must be worth as much as one made at S, so its data has to follow the new
	// quality.
	EXPECT_EQ(sword.GetItemBattlePower(), ItemInfo(eItemID::Sword, S).GetItemBattlePower());

	ItemInfo rune(eItemID(2013));
	Util::Promote(rune);
	Util::Promote(rune);
	// A rune's quality is part of its id: two promotions move it from 2013 to 2413.
	EXPECT_EQ(int32_t(rune.row->itemID), 2413);
	EXPECT_EQ(rune.GetItemBattlePower(), ItemInfo(eItemID(2413)).GetItemBattlePower());
	EXPECT_FALSE(Util::CanPromote(rune) || Util::CanPromote(ItemInfo(eItemID(3000))));
}

TEST(ItemUpgrades, DismantlingAndTheShop) {
	const auto yield = [](const ItemInfo& item) {
		const AssetInfoClass asset = Util::GetAssetForSell(item);
		return std::string(EnumName(asset.assetType)) + ' ' + std::to_string(asset.amount) + ' ' +
		       std::to_string(asset.itemID) + '/' + std::to_string(asset.itemQuility);
	};
	ItemInfo metal(eItemID::Metal, A);
	metal.itemCount = 9999;
	// The whole stack is sold at 4 gold apiece, and 9999 times 4 is 39996. With gold, the item id
	// and quality stay 0.
	EXPECT_EQ(yield(metal), "Gold 39996 0/0");
	// Gear turns into essences, id 255, of its own quality: 1 is B, and 3 for the talisman is S.
	EXPECT_EQ(yield(AtLevel(eItemID::Sword, B, 10)), "Item 33 255/1");
	EXPECT_EQ(yield(ItemInfo(eItemID::TalisMan1Red)), "Item 1 255/3");
	EXPECT_FALSE(Util::CanSellItem(ItemInfo(eItemID::OblivionBead)));

	const auto price = [](eItemID id, eItemQuality quality) {
		const Util::MaterialPack pack = Util::GetMaterialPack(id, quality);
		return std::to_string(pack.amount) + " for " + std::to_string(pack.price) + ' ' +
		       std::string(EnumName(pack.asset)) + ", " + std::to_string(pack.GetPriceForSingle());
	};
	// The last number is the price of the pack divided by its amount, here 1600 / 20 = 80.
	EXPECT_EQ(price(eItemID::Metal, C), "20 for 1600 Gold, 80");
	EXPECT_EQ(price(eItemID::Powder, A), "20 for 12000 Gold, 600");
	EXPECT_EQ(price(eItemID::PromotionStone, A), "10 for 250 Jewel, 25");
	EXPECT_EQ(price(eItemID::PromotionStone, S), "10 for 0 Jewel, 0");
	EXPECT_EQ(price(eItemID::StrangeEgg, B), "20 for 2000 Gold, 100");
}
