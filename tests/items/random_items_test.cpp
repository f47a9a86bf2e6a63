/*
 * Pins down the random item generators by feeding them scripted draws, so that a row of numbers
 * must give one exact item. The three tests cover enemy drops, talismans and raid items. The order
 * of draws inside a generator is part of what they check: a draw added, dropped or moved there
 * shifts the meaning of all later numbers in a row. Draws that a row leaves out come from the
 * fallback of Scripted, the lowest or the highest possible.
 */
#include "items/random_items.h"

#include "data/user_data.h"
#include "engine/game.h"
#include "items/item_data.h"

#include <gtest/gtest.h>

namespace {

// A source that draws these numbers, then always the lowest or always the highest.
Random Scripted(std::vector<uint64_t> draws, bool highest = false) {
	Random random;
	// The lambda owns the list and its position, which is why it is mutable. The highest fallback
	// is count - 1, as draws start at 0. Scripted numbers are handed out as they are, without
	// being held below count.
	random.Script([draws = std::move(draws), highest, next = size_t(0)](uint64_t count) mutable {
		return next < draws.size() ? draws[next++] : highest ? count - 1 : 0;
	});
	return random;
}

// The draw that gives this fraction.
constexpr uint64_t Part(double fraction) {
	// Fractions are drawn in steps of 1/2^24, so Part(0.5) is 8388608. The cast cuts off the rest,
	// so the result never lies above the fraction asked for.
	return uint64_t(fraction * (1 << 24));
}

std::string Name(const ItemInfo& item) {
	// Runes and jewels are reduced to their kind, so the rows do not say which rune or jewel it
	// was.
	const std::string id = item.IsRune() ? "Rune" : item.IsJewel() ? "Jewel" : std::string(EnumName(item.row->itemID));
	return id + ' ' + std::string(EnumName(item.itemQuality));
}

} // namespace

// At this stage S comes below 0.0001, A below 0.001, B below 0.07, and a material up to 0.6.
TEST(RandomItems, EnemiesDropWhatTheDrawsSay) {
	// Each value lies well inside its band, away from the edges: 0.0005 is between 0.0001 and
	// 0.001 and gives A.
	constexpr uint64_t s = 0, a = Part(0.0005), b = Part(0.01), c = Part(0.08);
	constexpr uint64_t gear = Part(0.61), material = Part(0.59);
	// A row holds the draw for quality, the one for gear or material, the one for the kind, and
	// then what that kind still needs. The quality changes what the third draw means: 11 gives a
	// ring at B but a promotion stone at C. The item can also end with another quality than the
	// one drawn, as the metal does, which starts from S and comes out as A.
	const std::pair<std::vector<uint64_t>, const char*> rows[] = {
	    {{s, gear, 10, 5}, "Harp S"},
	    {{c, gear, 0, 1}, "Sword C"},
	    {{b, gear, 11, 2}, "RingMage B"},
	    {{b, gear, 20, 0, 3}, "NecklaceHunter B"},
	    {{c, gear, 11, 5}, "PromotionStone C"},
	    {{a, gear, 21}, "Rune A"},
	    {{a, gear, 30}, "Rune A"},
	    {{c, gear, 30}, "Essence C"},
	    {{s, gear, 31, 0}, "Jewel S"},
	    {{s, gear, 50, 1, 1}, "Metal A"},
	    {{b, gear, 31, 3, 0}, "PlateHat B"},
	    {{s, gear, 51, 0, 4}, "ClothGlove S"},
	    {{s, material, 34}, "Jewel S"},
	    {{a, material, 35, 5}, "PromotionStone A"},
	    {{s, material, 35, 4}, "Powder S"},
	    {{b, material, 2}, "Jewel A"},
	    {{b, material, 3}, "Essence B"},
	    {{c, material, 3}, "Panel C"},
	};
	Game game;
	const UserData player;
	for (const auto& [draws, name] : rows) {
		// Each row gets a fresh source, so draws left over from one row cannot reach the next.
		Random random = Scripted(draws);
		const ItemInfo item = ItemData::GetRandomItem(random, player, 1024);
		EXPECT_EQ(Name(item), name);
		// Past the script each draw is 0, and with that a jewel carries seed 1 and other items 0.
		EXPECT_EQ(item.randomSeed, item.IsJewel() ? 1 : 0);
	}
}

TEST(RandomItems, TalismansGrowWithTheBoss) {
	// From the lowest to the highest value.
	const auto range = [](const std::vector<uint64_t>& ability, int32_t level) {
		// The leading 0 is a draw made before the ability is chosen; the rows leave it out.
		std::vector<uint64_t> draws = {0};
		draws.insert(draws.end(), ability.begin(), ability.end());
		Random lowest = Scripted(draws), highest = Scripted(draws, true);
		const ItemInfo low = ItemData::GetNewTalismanItem(lowest, level);
		const ItemInfo high = ItemData::GetNewTalismanItem(highest, level);
		// The level is held to 1..30, so the rows' level 0 counts as 1 and their level 40 as 30.
		EXPECT_EQ(low.randomSeed2, std::clamp(level, 1, 30));
		return std::string(EnumName(low.itemSpecialAbility)) + ' ' + std::to_string(low.randomSeed) + ".." +
		       std::to_string(high.randomSeed);
	};
	struct Row {
		std::vector<uint64_t> ability;
		const char* first;
		const char* last;
	};
	// The first number picks the group, and the rows stand on its edges: 3999 still gives a rate,
	// 4000 a flat amount, 7001 a hero's skill, 9921 the level of all skills. In the last group the
	// second number chooses between one piece of gear, at 90, and all of them, at 91.
	const Row rows[] = {
	    {{0, 0}, "IncreaseAttack 3..6", "IncreaseAttack 6..29"},
	    {{3999, 1}, "IncreaseHP 5..9", "IncreaseHP 8..43"},
	    {{3999, 13}, "IncreaseMDamageReduce 2..2", "IncreaseMDamageReduce 7..34"},
	    {{4000, 0}, "PlusAttack 200..1999", "PlusAttack 4688..9293"},
	    {{7000, 1}, "PlusHP 400..3999", "PlusHP 9376..18587"},
	    {{7001, 0, 400}, "WarriorTankerSkill1 2..9", "WarriorTankerSkill1 8..90"},
	    {{9920, 1, 610}, "WarriorDelaerSkill3 2..9", "WarriorDelaerSkill3 8..90"},
	    {{9920, 10, 671}, "GunnerAllSkill 1..4", "GunnerAllSkill 5..42"},
	    {{9921}, "AllSkillLevel 1..4", "AllSkillLevel 5..42"},
	    {{9961, 90, 0}, "ReinforceWeapon 1..1", "ReinforceWeapon 1..3"},
	    {{9999, 0, 5}, "ReinforceGlove 1..1", "ReinforceGlove 1..3"},
	    {{9999, 91}, "ReinforceAll 1..1", "ReinforceAll 1..2"},
	};
	for (const Row& row : rows) {
		EXPECT_EQ(range(row.ability, 0), row.first);
		EXPECT_EQ(range(row.ability, 40), row.last);
	}
}

TEST(RandomItems, RaidItemsKeepTheirAbilityWhenRolledAnew) {
	const auto roll = [](const ItemInfo& item) {
		return std::string(EnumName(item.itemSpecialAbility)) + ' ' + std::to_string(item.randomSeed) + ' ' +
		       std::to_string(item.randomSeed2);
	};
	// Eligible abilities, one of them, ceiling, gain, value.
	const std::pair<std::vector<uint64_t>, const char*> weapons[] = {
	    {{199, 0, 10, 49, 40}, "AttackRateIncrease 50 50"},
	    {{200, 0, 11, 29, 28}, "AllSkillLevelIncrease 30 30"},
	    {{800, 1, 31, 9, 0}, "HPRecoveryWhenAttack 10 2"},
	    {{801, 1, 30, 0, 9}, "IncreaseGold 1 10"},
	};
	// The gain is stored one above its draw, so 49 becomes 50. The lowest value depends on the
	// ability: a draw of 0 gives 2 for HPRecoveryWhenAttack, while 9 gives 10 for IncreaseGold.
	for (const auto& [draws, expected] : weapons) {
		Random random = Scripted(draws);
		EXPECT_EQ(roll(ItemData::GetNewRaidItem(random, eItemID::SwordRaid)), expected);
	}

	ItemInfo hat(eItemID::RaidClothHat);
	Random random = Scripted({0, 0, 79, 4});
	ItemData::SetRaidItemRandomValue(random, hat);
	EXPECT_EQ(roll(hat), "IncreaseGold 80 5");
	EXPECT_GT(hat.GetItemBattlePower(), ItemInfo(eItemID::RaidClothHat).GetItemBattlePower());
	// Only three numbers this time: the hat keeps its ability, so the draw that would choose one
	// falls away.
	random = Scripted({31, 29, 1});
	ItemData::SetRaidItemRandomValue(random, hat);
	EXPECT_EQ(roll(hat), "IncreaseGold 30 2");
	// This ability is not kept on a hat. A new one is drawn, which takes a fourth number again.
	hat.itemSpecialAbility = eItemSpecialAbility::IgnoreTargetArmor;
	random = Scripted({0, 11, 0, 0});
	ItemData::SetRaidItemRandomValue(random, hat);
	EXPECT_EQ(roll(hat), "MagicDamageReduceRateIncrease 1 2");
}
