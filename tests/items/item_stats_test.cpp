/*
 * Pins the numbers behind items: battle power by level, the levels a wearer adds, stat texts, gem
 * ratings and the values of special abilities. Most items come from one helper that fills in the
 * seeds and the ability before the item works out its data. The seeds stand for the random roll,
 * so fixed seeds give fixed results. Tests that read texts or ratings create a Game first, while
 * those on plain numbers do without.
 */
#include "engine/game.h"
#include "foundation/game_option.h"
#include "items/item_abilities.h"
#include "items/item_data.h"
#include "items/stat_data.h"
#include "items/talisman_slots.h"

#include <gtest/gtest.h>

#include <array>

using enum eStatType;

namespace {

constexpr eStatValueCalcType Value = eStatValueCalcType::Value, Percentage = eStatValueCalcType::Percentage;

// What the seeds mean depends on the item. For a gem they roll its two stats; for raid armor the
// second one is the value of the ability; for a talisman that value is the first. SetData has to
// come after all three fields.
ItemInfo Rolled(int32_t id, eItemQuality quality, int32_t seed = 0, int32_t seed2 = 0,
                eItemSpecialAbility ability = eItemSpecialAbility::None) {
	ItemInfo item(eItemID(id), quality);
	item.randomSeed = seed;
	item.randomSeed2 = seed2;
	item.itemSpecialAbility = ability;
	item.SetData();
	return item;
}

// Nothing else is worn and everything may be equipped, so all that this wearer contributes is its
// extra levels. The weapon gets 5 and any other slot 1, which lets a test tell which slot was
// asked for.
struct Hero : Object, ItemWearer {
	ItemInfo* GetItem(eEquipSlotType) const override { return nullptr; }
	bool CanEquipmentItem(const ItemInfo&) const override { return true; }
	bool CanEquipmentTalismanItem(const ItemInfo&) const override { return true; }
	int32_t GetPlusReinforceLevel(eEquipSlotType slot) const override { return slot == eEquipSlotType::Weapon ? 5 : 1; }
};

} // namespace

// Worked out by a second program. Saved gems and raid items have to come out the same for ever.
TEST(ItemStats, BattlePowerAtEachLevel) {
	// The levels lie on both sides of the limits. Below S the power stands still after 10, and the
	// S rune and S gems after 30, while S weapons still grow past 65. Level 99 lies beyond every
	// limit and must give the power of the highest one.
	constexpr std::array levels = {0, 10, 30, 31, 65, 99};
	using enum eItemQuality;
	// Up to level 30 the power grows by its starting amount per level: 30180 becomes 331980 at 10,
	// eleven times as much, and 935580 at 30, thirty-one times. At 31 an S weapon is already above
	// that line, with 1025403 instead of 965760. In the first row 38 leads to 412 and not 418, so
	// the level doesn't multiply the rounded 38.
	const std::pair<ItemInfo, std::array<int64_t, 6>> rows[] = {
	    {Rolled(4, C), {38, 412, 412, 412, 412, 412}},
	    {Rolled(4, S), {30180, 331980, 935580, 1025403, 14233662, 18356740}},
	    {Rolled(6, S, 25, 3), {37607, 413669, 1165793, 1277011, 17783048, 22936904}},
	    {Rolled(54, B), {12772, 140498, 140498, 140498, 140498, 140498}},
	    {Rolled(103, S, 80, 3), {434228, 4776500, 13461044, 14738139, 205796095, 265465297}},
	    {Rolled(212, S), {51735, 569085, 1603785, 1605000, 1609894, 1609894}},
	    {Rolled(2400, S), {15600, 171600, 483600, 483600, 483600, 483600}},
	    {Rolled(2013, B), {13, 145, 145, 145, 145, 145}},
	    {Rolled(3001, A, 71, 72), {6398, 70372, 70372, 70372, 70372, 70372}},
	    {Rolled(4009, S, 71, 9999), {1527, 16797, 47337, 47337, 47337, 47337}},
	    {Rolled(4087, S, 5000, 1), {232, 2549, 7183, 7183, 7183, 7183}},
	};
	// The row is taken by value because the loop changes the level of its item.
	for (auto [item, powers] : rows)
		for (size_t i = 0; i < levels.size(); i++) {
			item.reinforceLevel = levels[i];
			EXPECT_EQ(item.GetItemBattlePower(), powers[i]) << int32_t(item.row->itemID) << " +" << levels[i];
		}
}

TEST(ItemStats, TheHeroAddsLevelsUpToTheCap) {
	// Declared before the items that are given its address, so it is destroyed after them.
	Hero hero;
	ItemInfo sword(eItemID::Sword, eItemQuality::S);
	sword.SetSocketItem(Rolled(4009, eItemQuality::S, 71, 72));
	sword.reinforceLevel = 58;
	sword.SetEquippedHero(&hero);
	// 58 and the hero's 5 make 63. With false the same sword ends at 60, so the flag has a say in
	// the limit.
	EXPECT_EQ(sword.GetTotalReinforceLevel(true), 63);
	EXPECT_EQ(sword.GetTotalReinforceLevel(false), 60);
	// The gem gets no level from the hero, although wearing the sword binds both of them.
	EXPECT_EQ(sword.GetSocketItem()->GetTotalReinforceLevel(true), 0);
	EXPECT_TRUE(sword.isBinded && sword.GetSocketItem()->isBinded);
	sword.reinforceLevel = 70;
	const int64_t highest = sword.GetItemBattlePower();
	// Adding the hero's 5 to this as an int32_t would overflow, so the level has to be limited
	// before the sum.
	sword.reinforceLevel = INT32_MAX; // as a record of another client can say
	EXPECT_EQ(sword.GetTotalReinforceLevel(true), 70);
	EXPECT_EQ(sword.GetItemBattlePower(), highest);

	ItemInfo ring(eItemID::RingMage, eItemQuality::S);
	ring.reinforceLevel = 30;
	ring.SetEquippedHero(&hero);
	// The ring's slot adds 1. With true it stays at 30, with false it reaches 31, and without the
	// hero the extra level is gone again.
	EXPECT_EQ(ring.GetTotalReinforceLevel(true), 30);
	EXPECT_EQ(ring.GetTotalReinforceLevel(false), 31);
	ring.SetEquippedHero(nullptr);
	EXPECT_EQ(ring.GetTotalReinforceLevel(false), 30);
}

TEST(ItemStats, TextsAsTheWindowsShowThem) {
	Game game;
	const auto text = [](eStatType stat, const ItemInfo& item, eStatValueCalcType calc = Value) {
		return StatData::GetStatString(stat, item, calc, false, true);
	};
	ItemInfo sword = Rolled(6, eItemQuality::S);
	// Seed 0 means not rolled yet, so the text gives the range. Seed 25 below gives 37,500, which
	// fits steps of 300 starting from 30,300 at seed 1.
	EXPECT_EQ(text(Attack, sword), "[00FF00]랜덤(30,300~45,000)[-]");
	EXPECT_EQ(text(Attack, sword, Percentage), "[00FF00]+2%[-]");
	// Showing the text must not roll the item.
	EXPECT_EQ(sword.randomSeed, 0);
	EXPECT_EQ(text(Attack, Rolled(6, eItemQuality::S, 25)), "37,500");
	EXPECT_EQ(text(Hit, Rolled(6, eItemQuality::S, 25)), "0.09%");
	EXPECT_EQ(text(Attack, Rolled(11000, eItemQuality::S, 2500, 7, eItemSpecialAbility::PlusAttack)), "2,500");
}

TEST(ItemStats, GemsAreRated) {
	Game game;
	const ItemInfo gem = Rolled(4009, eItemQuality::S, 71, 72);
	GameOption::SetOptionValue(eOptionType::ShowJewelRating, 1);
	// One line per stat. The seeds are only one apart but the ratings are 8.3 and 9.4, so a stat
	// is rated by its own range. The same gem answers differently once the option is off, so the
	// option is read at the time of the call.
	EXPECT_EQ(gem.GetStatAllRatingString(), "8.3\r\n9.4");
	GameOption::SetOptionValue(eOptionType::ShowJewelRating, 0);
	EXPECT_EQ(gem.GetStatAllRatingString(), "");
}

TEST(ItemAbilities, EachItemTellsItsOwn) {
	using enum eItemSpecialAbility;
	const ItemInfo armor = Rolled(91, eItemQuality::S, 7, 12, IgnoreTargetArmor);
	EXPECT_EQ(armor.GetItemSpecialAbilityValuePercentage(IgnoreTargetArmor), 12);
	// Asking for an ability that the item doesn't have gives 0. The next item has the ability set
	// and still gives 0, because its kind doesn't carry one.
	EXPECT_EQ(armor.GetItemSpecialAbilityValuePercentage(IncreaseGold), 0);
	EXPECT_EQ(Rolled(4, eItemQuality::S, 7, 12, IncreaseGold).GetItemSpecialAbilityValuePercentage(IncreaseGold), 0);
	const ItemInfo talisman = Rolled(11004, eItemQuality::S, 35, 12, IncreaseHaste);
	EXPECT_EQ(talisman.GetItemSpecialAbilityValuePercentage(IncreaseHaste), 35);
	// A talisman counts in tenths of a percent: 35 is 3.5%, cut to 3 as a whole number and 0.035
	// as a fraction.
	EXPECT_EQ(talisman.GetTalismanPercentageValue(), 3);
	EXPECT_FLOAT_EQ(talisman.GetTalismanFloatValue(), 0.035f);

	using enum eTalismanColorType;
	// The first pair is spelled out because the braces after it have no type from which the list
	// could be deduced.
	for (const auto& [id, color] :
	     {std::pair(11000, Aqua), {11004, Aqua}, {11013, Red}, {11014, Green}, {11015, Purple}, {11016, Aqua}})
		EXPECT_EQ(ItemInfo(eItemID(id)).GetTalismanColor(), color) << id;
}

TEST(ItemAbilities, TalismansOfAJob) {
	using enum eItemSpecialAbility;
	struct Row {
		eItemSpecialAbility ability;
		eUnitJob job;
		eSkillID skill;
		eTalismanStatType type;
	};
	// Max stands for no job and None for no single skill. KnightAllSkill has a job without a
	// skill, and GunnerSkillEnd has neither but still counts as Skill. An item without an ability
	// comes out as Reinforce, so the type alone doesn't prove that there is one.
	const Row rows[] = {
	    {WarriorTankerSkill1, eUnitJob::Tank, eSkillID::Blow, eTalismanStatType::Skill},
	    {KnightSkill5, eUnitJob::Knight, eSkillID::EarthQuake, eTalismanStatType::Skill},
	    {KnightAllSkill, eUnitJob::Knight, eSkillID::None, eTalismanStatType::Skill},
	    {MageSkill3, eUnitJob::WhiteMage, eSkillID::BigFireBall, eTalismanStatType::Skill},
	    {GunnerSkill5, eUnitJob::Gunner, eSkillID::GrenadeThrow, eTalismanStatType::Skill},
	    {GunnerSkillEnd, eUnitJob::Max, eSkillID::None, eTalismanStatType::Skill},
	    {AllSkillLevel, eUnitJob::Max, eSkillID::None, eTalismanStatType::Skill},
	    {ReinforceAll, eUnitJob::Max, eSkillID::None, eTalismanStatType::Reinforce},
	    {IncreaseTough, eUnitJob::Max, eSkillID::None, eTalismanStatType::NormalStat},
	    {None, eUnitJob::Max, eSkillID::None, eTalismanStatType::Reinforce},
	};
	for (const Row& row : rows) {
		EXPECT_EQ(Util::GetTalismanExclusiveJob(row.ability), row.job) << EnumName(row.ability);
		EXPECT_EQ(Util::GetSkillID(row.ability), row.skill) << EnumName(row.ability);
		EXPECT_EQ(Util::GetTalismanStatType(row.ability), row.type) << EnumName(row.ability);
	}
	EXPECT_EQ(Util::GetItemAbilityValuePercentage(Util::GetScrollAbility(eItemID::MagicScrollFrozen3)), 60);
}
