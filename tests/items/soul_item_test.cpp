/*
 * Checks what a soul item derives from its slot, quality and level: stats, selling price, name and
 * picture. It also covers how a hero sums the items he wears and how two items are compared, both
 * as results and as coloured text. An item is built from those three values or from a stored
 * record, and the record does not hold the slot, so the caller must supply it. The exact numbers
 * hold the formulas in place.
 */
#include "items/soul_item_info.h"

#include "data/user_data.h"
#include "engine/art.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "foundation/locale.h"
#include "heroes/user_character_data.h"

#include <gtest/gtest.h>

using Slot = eSoulItemEquipSlotType;
using enum eVillageItemQuality;

namespace {

std::string Stats(const SoulItemInfo& item) {
	std::string text;
	// The lines are joined in the order the item gives them, so the expected texts fix that order
	// too.
	for (const StatAddInfo& line : item.GetStatAddList()) {
		char value[40];
		if (Util::IsLongValueType(line.statType))
			std::snprintf(value, sizeof value, " %lld ", static_cast<long long>(line.statLongValue));
		else
			std::snprintf(value, sizeof value, " %.4f ", double(line.statFloatValue));
		text += std::string(EnumName(line.statType)) + value;
	}
	return text;
}

struct SoulItems : testing::Test {
	Game game;
};

} // namespace

TEST_F(SoulItems, StatsFollowFromSlotGradeAndLevel) {
	struct Row {
		Slot slot;
		eVillageItemQuality quality;
		int32_t level;
		const char* stats;
	};
	// Higher qualities add lines: C and B have Attack alone, A and E add Hit, and L adds Critical.
	// At level 7 Hit is 0.6838 for both A and E, so there only Attack grows with the quality.
	const Row rows[] = {
	    {Slot::Weapon, C, 1, "Attack 507 "},
	    {Slot::Weapon, C, 7, "Attack 3915 "},
	    {Slot::Weapon, B, 7, "Attack 10331 "},
	    {Slot::Weapon, A, 7, "Attack 18225 Hit 0.6838 "},
	    {Slot::Weapon, E, 7, "Attack 53785 Hit 0.6838 "},
	    {Slot::Weapon, L, 50, "Attack 1687018 Hit 5.0000 Critical 0.8918 "},
	    {Slot::Necklace, M, 2, "Defence 1094792 Stamina 1231641 MagicDefence 547396 "},
	    {Slot::Glove, G, 3, "Defence 2201640 MagicDefence 1651230 Haste 0.1509 MagicDamageReduce 0.3019 "},
	};
	for (const auto& [slot, quality, level, stats] : rows)
		EXPECT_EQ(Stats({slot, quality, level}), stats);
	// What fits both ring slots gives something else in each.
	const SoulItemInfoClass ring = SoulItemInfo(Slot::Ring1, L, 3).ToRecord();
	// The same record is read twice, and only the slot given beside it differs.
	EXPECT_NE(Stats({Slot::Ring1, ring}), Stats({Slot::Ring2, ring}));

	const auto price = [](eVillageItemQuality quality, int32_t level) {
		return SoulItemInfo(Slot::Boots, quality, level).GetGoldPriceForSelling();
	};
	EXPECT_EQ(price(C, 1), 45);
	// Level 10 sells for 451, not 450, so the price is not the whole-number price of level 1 times
	// the level.
	EXPECT_EQ(price(C, 10), 451);
	EXPECT_EQ(price(M, 100), 6000);
	// Next to triples that start with 1, these have one number out of range: the first is 0 or 10,
	// the second 7 or -1, the third 0. The constructor must throw and not build an item from them.
	for (const std::array<int32_t, 3> numbers : {std::array{0, 0, 1}, {10, 0, 1}, {1, 7, 1}, {1, -1, 1}, {1, 0, 0}})
		EXPECT_THROW(SoulItemInfo(Slot::Weapon, SoulItemInfoClass{{numbers}}), std::runtime_error);
}

TEST_F(SoulItems, HeroesGainFromAllTheirSlots) {
	UserData player;
	UserCharacterInfo& hero = player.Get<UserCharacterData>().characterList[0];
	const SoulItemInfo ring(Slot::Ring1, L, 3), otherRing(Slot::Ring2, L, 3);
	hero.EquipSoulItem(ring.ToRecord(), Slot::Ring1);
	hero.EquipSoulItem(otherRing.ToRecord(), Slot::Ring2);
	EXPECT_EQ(hero.GetSoulItemStatLongValue(eStatType::Stamina),
	          ring.GetStatLongValue(eStatType::Stamina) + otherRing.GetStatLongValue(eStatType::Stamina));
	// Hit comes from the first ring alone. The second has the same quality and level but adds none
	// of it, while Stamina above is the sum of both.
	EXPECT_EQ(hero.GetSoulItemStatFloatValue(eStatType::Hit), ring.GetStatFloatValue(eStatType::Hit));
}

TEST_F(SoulItems, TwoItemsCompareStatByStat) {
	using enum eItemStatCompareResultType;
	const SoulItemInfo worn(Slot::Weapon, A, 10), better(Slot::Weapon, A, 11), weaker(Slot::Weapon, C, 20);
	EXPECT_EQ(better.GetCompareStatResult(worn), std::vector({Upper, Upper}));
	EXPECT_EQ(worn.GetCompareStatResult(worn), std::vector({Same, Same}));
	// The result has one entry for each stat of the item asked, not of the other: the C weapon has
	// only Attack, so the Hit of the worn one is left out.
	EXPECT_EQ(weaker.GetCompareStatResult(worn), std::vector({Lower}));

	Locale::SetLanguage("ko");
	EXPECT_EQ(worn.GetItemNameBBCode() + worn.GetItemQualityNameBBCode(), "[0054FF]영혼의 검[-][0054FF]마법[-]");
	EXPECT_EQ(worn.GetStatInfo(), "공격력(주문력): [00FF00]26,505[-]\r\n적중율: [00FF00]+1.01%[-]");
	// An arrow marks a stat that is higher than the other item's, within the same green.
	EXPECT_EQ(better.GetCompareStatInfo(&worn),
	          "공격력(주문력): [00FF00]29,294\u00A0[b]▲[/b][-][-]\r\n적중율: [00FF00]+1.12%\u00A0[b]▲[/b][-][-]");
	// The C weapon has no Hit to compare with, so that line keeps its colour but gets no arrow.
	EXPECT_EQ(worn.GetCompareStatInfo(&weaker),
	          "공격력(주문력): [00FF00]26,505\u00A0[b]▲[/b][-][-]\r\n적중율: [00FF00]+1.01%[-]");
	// A lower stat turns grey and its arrow points down.
	EXPECT_EQ(weaker.GetCompareStatInfo(&worn), "공격력(주문력): [CACACA]11,788\u00A0[b]▼[/b][-][-]");
	// Without an item to compare with, the value stands plain, with neither colour nor arrow.
	EXPECT_EQ(weaker.GetCompareStatInfo(nullptr), "공격력(주문력): 11,788");
}

TEST_F(SoulItems, EveryOneHasANameAndAPicture) {
	Art art;
	art.Load(Folders::Assets() / "art");
	for (int32_t slot = 0; slot < int32_t(Slot::Max); slot++)
		for (int32_t quality = 0; quality < int32_t(Max); quality++)
			for (const int32_t level : {1, 7, 20, 21, 100, 5000}) {
				const SoulItemInfo item(Slot(slot), eVillageItemQuality(quality), level);
				EXPECT_FALSE(item.GetItemName().empty());
				// Art remembers the names it does not know, so one check after the loops covers
				// each combination. Level 5000 makes sure that the picture's number stops growing
				// at some point.
				art.Picture(item.GetAtlas(), item.GetIcon());
			}
	EXPECT_EQ(art.Unknown(), std::vector<std::string>());
	EXPECT_EQ(SoulItemInfo(Slot::Weapon, C, 5).GetIcon(), "sword_002");
	EXPECT_EQ(SoulItemInfo(Slot::Boots, G, 100).GetIcon(), "shoes_070");
	EXPECT_EQ(SoulItemInfo(Slot::Ring1, A, 4).GetIcon(), SoulItemInfo(Slot::Ring2, A, 4).GetIcon());
}
