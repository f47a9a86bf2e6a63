/*
 * Checks items as data: that one survives the trip through its saved record, that broken records
 * are refused, and that the item tables answer lookups, lists and tooltips as expected. The table
 * tests compare against fixed counts and texts, so they need to change together with the item
 * data.
 */
#include "engine/game.h"
#include "foundation/locale.h"
#include "items/item_data.h"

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

	// Built from the record alone, so an equal battle power shows that derived values are worked
	// out again and not just the stored numbers copied.
	const ItemInfo back(sword.ToRecord());
	EXPECT_EQ(back.ToRecord(), sword.ToRecord());
	EXPECT_EQ(back.GetHashCode(), sword.GetHashCode());
	EXPECT_EQ(back.GetItemBattlePower(), sword.GetItemBattlePower());
	EXPECT_EQ(back.GetSocketItem()->GetItemBattlePower(), gem.GetItemBattlePower());

	// The gem is part of the hash code: one more level on it makes the two swords differ.
	sword.GetSocketItem()->reinforceLevel++;
	EXPECT_NE(back.GetHashCode(), sword.GetHashCode());
}

TEST(ItemInfo, RecordsThatMakeNoSenseAreRefused) {
	const ItemInfoClass good = ItemInfo(eItemID::Sword, eItemQuality::A).ToRecord();
	// The place among the numbers, and what stands there.
	for (const auto& [place, value] : {std::pair(0, 0), {0, 999}, {0, -1}, {0, 2012}, {1, -1}, {1, 4}, {2, -1}}) {
		// Places 0, 1 and 2 hold the ID, the quality and the level. No item has the IDs 0, 999, -1
		// or 2012, quality ends at 3, which is S, and a level cannot be negative.
		ItemInfoClass bad = good;
		bad.i1.a[size_t(place)] = value;
		EXPECT_THROW(ItemInfo{bad}, std::runtime_error) << place << ": " << value;

		ItemInfoClass withGem = good;
		withGem.i1.b = {4000, 3, 0, 1, 0, 71, 72, 1};
		ASSERT_TRUE(ItemInfo(withGem).GetSocketItem());
		// A broken gem is dropped and the sword is kept, whereas a broken item throws. The check
		// before this line shows that the gem was good until one number changed.
		withGem.i1.b[size_t(place)] = value;
		EXPECT_FALSE(ItemInfo(withGem).GetSocketItem()) << place << ": " << value;
	}
	// Older saves do not tell whether the gem is bound.
	const auto old =
	    Util::Deserialize<ItemInfoClass>(R"({"0":{"0":5,"1":[4,2,0,1,0,0,0,1,0,0,0],"2":[4000,3,9,1,0,71,72]}})");
	// The gem has seven numbers here instead of eight; the absent last one is read as not bound.
	ASSERT_TRUE(old && ItemInfo(*old).GetSocketItem());
	EXPECT_EQ(ItemInfo(*old).GetSocketItem()->reinforceLevel, 9);
	EXPECT_FALSE(ItemInfo(*old).GetSocketItem()->isBinded);

	ItemInfoClass bead = ItemInfo(eItemID::OblivionBead).ToRecord();
	// A wrong quality is mended here instead of refused: the bead is read as A.
	bead.i1.a[1] = 9;
	EXPECT_EQ(ItemInfo(bead).itemQuality, eItemQuality::A);
}

TEST(ItemData, HoldsEveryItem) {
	std::map<eItemType, int> counts;
	for (const ItemInfo& item : ItemData::GetItemList()) {
		const int32_t id = int32_t(item.row->itemID);
		counts[item.row->itemType]++;
		EXPECT_EQ(ItemData::GetItem(item.row->itemID, item.itemQuality)->GetHashCode(), item.GetHashCode()) << id;
		// Gems have stats too, so IsEquipmentItem must be true for them; talismans are the
		// exception that has none.
		EXPECT_EQ(item.IsEquipmentItem() && !item.IsTalisman(), !item.GetStatAddList().empty()) << id;
		if (item.row->upperItemID != eItemID::None) {
			const ItemInfo upper(item.row->upperItemID);
			EXPECT_EQ(int32_t(upper.itemQuality), int32_t(item.itemQuality) + 1) << id;
			EXPECT_EQ(upper.GetStatAddList()[0].statType, item.GetStatAddList()[0].statType) << id;
		}
	}
	const std::map<eItemType, int> expected = {{eItemType::Rune, 468},    {eItemType::Equipment, 192},
	                                           {eItemType::Material, 43}, {eItemType::Consumeable, 5},
	                                           {eItemType::Jewel, 182},   {eItemType::Talisman, 17}};
	EXPECT_EQ(counts, expected);
}

TEST(ItemData, FindsTheLowestQualityOrNone) {
	const auto quality = [](int32_t id) {
		const auto item = ItemData::GetItem(eItemID(id));
		return item ? std::string(EnumName(item->itemQuality)) : "none";
	};
	// 255 exists from C to S and gives C, while 67 has nothing below S. Numbers without an item,
	// also negative ones, give nothing.
	for (const auto& [id, expected] : {std::pair(255, "C"),
	                                   {201, "B"},
	                                   {67, "S"},
	                                   {251, "none"},
	                                   {2012, "none"},
	                                   {2567, "S"},
	                                   {2568, "none"},
	                                   {4168, "S"},
	                                   {4198, "none"},
	                                   {11017, "none"},
	                                   {-1, "none"}})
		EXPECT_EQ(quality(id), expected) << id;
	// A quality that the item does not have gives nothing, with no fallback to another one.
	EXPECT_FALSE(ItemData::GetItem(eItemID::PromotionStone, eItemQuality::S));
}

TEST(ItemData, GemsDiffer) {
	const auto stats = [](int32_t id) {
		const ItemInfo item{eItemID(id)};
		std::string names;
		for (const StatAddInfo& line : item.GetStatAddList())
			names.append(EnumName(line.statType)).append(" ");
		return names;
	};
	EXPECT_EQ(stats(3012), "DamageReduce ");
	EXPECT_EQ(stats(4000), "Attack Stamina ");
	EXPECT_EQ(stats(4001), "Attack Stamina ");
	EXPECT_EQ(stats(4168), "DamageReduce MagicDamageReduce ");
	EXPECT_EQ(stats(2013), "MagicDamageReduce ");
	EXPECT_EQ(stats(2413), "MagicDamageReduce Attack Stamina ");
}

TEST(ItemData, ListsForWindows) {
	const auto ids = [](const std::vector<const ItemInfo*>& items) {
		std::string text;
		for (const ItemInfo* item : items)
			text += std::to_string(int32_t(item->row->itemID)) + std::string(EnumName(item->itemQuality)) + ' ';
		return text;
	};
	// The order goes by quality first and by ID within it, apart from 260, which stands at the end
	// and runs from C to A.
	EXPECT_EQ(ids(ItemData::GetAllStageDropMaterialList()),
	          "255C 256C 257C 258C 259C 255B 256B 257B 258B 259B 255A 256A 257A 258A 259A 255S 256S 257S 258S 259S "
	          "260C 260B 260A ");
	EXPECT_TRUE(ids(ItemData::GetRaidDropItemList()).starts_with("3S 6S 9S 12S 15S 18S 87S 88S "));
	EXPECT_EQ(ItemData::GetRaidDropItemList().size(), 26u);
	EXPECT_EQ(
	    ids(ItemData::GetSellExcludeAllItem(eItemType::Equipment, eEquipmentCategoryType::Accessory, eItemQuality::B)),
	    "201B 204B 203B 202B 205B 208B 207B 206B 209B 212B 211B 210B ");
	// For materials the category makes no difference: the 43 of them come although weapons are
	// asked for.
	EXPECT_EQ(ItemData::GetSellExcludeAllItem(eItemType::Material, eEquipmentCategoryType::Weapon).size(), 43u);
	EXPECT_EQ(ItemData::GetEquipmentItem(eItemQuality::S).size(), 20u + 40 + 18 + 12);
}

TEST(ItemInfo, IsDescribedInTheLanguageOfNow) {
	Game game;
	EXPECT_EQ(ItemInfo(eItemID::Sword).GetTooltip(), "");
	EXPECT_EQ(ItemInfo(eItemID::MagicFish).GetTooltip(),
	          "유물 아이템 강화 재료로 사용됩니다.\r\n*\u00A0던전에서 획득 가능");
	EXPECT_EQ(ItemInfo(eItemID(3000)).GetTooltip(), "*\u00A0무기류 소켓에만 장착 할 수 있습니다.");
	EXPECT_EQ(ItemInfo(eItemID(3001)).GetTooltip(), "*\u00A0무기, 방어구 소켓에 장착 할 수 있습니다.");
	// Texts are looked up when asked for, so a change of language shows in the next tooltip.
	Locale::SetLanguage("en");
	EXPECT_NE(ItemInfo(eItemID::ReinforceTransferTicket).GetTooltip().find(".\r\n\r\n*"), std::string::npos);
}
