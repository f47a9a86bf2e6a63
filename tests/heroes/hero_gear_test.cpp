/*
 * Checks what a hero may wear, what comes back when gear changes, and how worn items, talismans
 * and soul items add to stats and abilities. EquipItem returns the item that does not stay on the
 * hero, either the one pushed out or the one refused, and an empty result means that nothing came
 * back. Talismans answer with a plain yes or no and depend on the colour of a slot and on the
 * hero's grade. The fixture collects stamina signals, so that a test can compare their order and
 * values with the hero's own stats.
 */
#include "heroes/stat_texts.h"
#include "items/item_abilities.h"
#include "tests/heroes/test_heroes.h"

using enum eUnitID;
using enum eItemID;

namespace {

struct HeroGearTest : HeroTest {
	HeroGearTest() {
		PlayerSignals::Current().heroStaminaChanged.Connect(
		    &listener, [this](const StaminaChange& change) { changes.push_back(change); });
	}

	Object listener;
	std::vector<StaminaChange> changes;
};

ItemInfo Talisman(eItemID id, eItemSpecialAbility ability, int32_t value) {
	ItemInfo item(id);
	item.itemSpecialAbility = ability;
	item.randomSeed = value;
	// Comes after the fields are set, so that it works from the ability and the value just given.
	item.SetData();
	return item;
}

} // namespace

TEST_F(HeroGearTest, AJobWearsItsArmourAndWeapon) {
	// A job wears its own weight of armour and lighter: the tank takes plate and cloth, the
	// berserker stops at chain, the healer at cloth. A tank's necklace fits a healer, while
	// weapons go by job, and talismans and metals are no equipment here.
	const std::tuple<eUnitID, eItemID, bool> cases[] = {
	    {NewTanker1, PlateHat, true},    {NewTanker1, ClothHat, true},      {NewBerserk1, PlateGlove, false},
	    {NewBerserk1, ChainGlove, true}, {NewHealer1, LeatherHat, false},   {NewHealer1, ClothHat, true},
	    {NewBuffer1, LeatherHat, true},  {NewGunner1, ChainPants, false},   {NewHealer1, NecklaceTanker, true},
	    {NewTanker1, Sword, true},       {NewTanker1, Dagger, false},       {NewAssasin1, Dagger, true},
	    {NewBard1, Harp, true},          {NewBuffer1, Staff, true},         {NewGunner1, Gun, true},
	    {NewArcher1, Gun, false},        {NewArcher1, TalisMan1Red, false}, {NewArcher1, Metal, false},
	};
	for (const auto& [unit, item, fits] : cases)
		EXPECT_EQ(Hero(unit).CanEquipmentItem(ItemInfo(item)), fits) << EnumName(unit) << " " << EnumName(item);
}

TEST_F(HeroGearTest, WhatIsPutOnPushesOutWhatWasThere) {
	UserCharacterInfo& hero = Hero(NewTanker1);
	const ItemInfo first(RingMage), second(RingTanker), third(RingHunter);
	EXPECT_EQ(hero.GetEquipmentSlotType(first), eEquipSlotType::Ring1);
	EXPECT_FALSE(hero.EquipItem(first, eEquipSlotType::Ring1));
	EXPECT_EQ(hero.GetEquipmentSlotType(second), eEquipSlotType::Ring2);
	EXPECT_FALSE(hero.EquipItem(second, eEquipSlotType::Ring2));
	// With both ring slots taken the choice falls back to Ring1, so the first ring is pushed out
	// and not the second.
	EXPECT_EQ(hero.GetEquipmentSlotType(third), eEquipSlotType::Ring1);
	const std::optional<ItemInfo> out = hero.EquipItem(third, eEquipSlotType::Ring1);
	ASSERT_TRUE(out);
	EXPECT_EQ(out->row->itemID, RingMage);
	EXPECT_TRUE(out->isBinded);
	EXPECT_FALSE(out->IsEquipped());
	EXPECT_TRUE(hero.GetItem(eEquipSlotType::Ring1)->IsEquipped());

	// What does not fit comes back.
	EXPECT_EQ(hero.EquipItem(ItemInfo(Dagger), eEquipSlotType::Weapon)->row->itemID, Dagger);
	// The tank may use a sword, but the slot has to match as well as the job.
	EXPECT_EQ(hero.EquipItem(ItemInfo(Sword), eEquipSlotType::Helmet)->row->itemID, Sword);
	EXPECT_EQ(hero.UnEquipItem(eEquipSlotType::Ring2)->row->itemID, RingTanker);
	EXPECT_FALSE(hero.UnEquipItem(eEquipSlotType::Ring2));
}

TEST_F(HeroGearTest, AFightingUnitHearsOfNewStamina) {
	UserCharacterInfo& hero = Hero(NewTanker1);
	const int64_t naked = hero.GetTotalStatLongValue(eStatType::Stamina);
	EXPECT_FALSE(hero.EquipItem(ItemInfo(PlateHat, eItemQuality::S), eEquipSlotType::Helmet));
	const int64_t dressed = hero.GetTotalStatLongValue(eStatType::Stamina);
	EXPECT_GT(dressed, naked);
	// The second set of gear is empty, so the switch brings the stamina back to the naked value
	// and sends a signal of its own. The three levels after it send a single signal together.
	hero.SetActiveSlotIndex(1);
	hero.DoLevelUp(3);
	ASSERT_EQ(changes.size(), 3u);
	EXPECT_EQ(changes[0].hero, NewTanker1);
	EXPECT_EQ(changes[0].reason, eStaminaChange::Gear);
	EXPECT_EQ(changes[0].before, naked);
	EXPECT_EQ(changes[0].now, dressed);
	EXPECT_EQ(changes[1].now, naked);
	EXPECT_EQ(changes[2].reason, eStaminaChange::Level);
	EXPECT_GT(changes[2].now, naked);
}

TEST_F(HeroGearTest, TalismansNeedAnOpenSlotOfTheirColour) {
	UserCharacterInfo& hero = Hero(NewTanker1);
	using enum eTalismanColorType;
	// Only the fourth slot is red and it opens at grade 15, so a red talisman finds no room at
	// grade 14, nor once that slot is taken.
	hero.talismanSlots[0] = {Aqua, Green, Purple, Red, Green, Aqua};
	const ItemInfo red = Talisman(TalisMan1Red, eItemSpecialAbility::PlusHP, 1000);
	hero.grade = 14;
	EXPECT_FALSE(hero.EquipTalismanItem(red)) << "its slot is the fourth";
	hero.grade = 15;
	EXPECT_TRUE(hero.EquipTalismanItem(red));
	EXPECT_FALSE(hero.EquipTalismanItem(red)) << "taken";
	EXPECT_EQ(hero.GetEquipItemStatLongValue(eStatType::Stamina), 1000);
	// Going back to grade 14 shuts the slot without emptying it: the 1000 stamina no longer
	// counts, yet the talisman can still be taken out by its index, 3.
	hero.grade = 14;
	EXPECT_EQ(hero.GetEquipItemStatLongValue(eStatType::Stamina), 0) << "only open slots count";
	EXPECT_EQ(hero.UnEquipTalisman(3)->row->itemID, TalisMan1Red);

	const eItemSpecialAbility ofArchers = Util::GetJobSkillAbility(eUnitJob::Archer, 1);
	EXPECT_FALSE(hero.CanEquipmentTalismanItem(Talisman(TalisMan1Aqua, ofArchers, 1)));
	hero.grade = 25;
	EXPECT_EQ(hero.GetTalismanSlotList().size(), 6u);
	hero.ResetTalismanSlots();
	for (const eTalismanColorType color : {Aqua, Green, Purple, Red})
		EXPECT_NE(std::ranges::count(hero.GetTalismanSlotList(), color), 0);
}

TEST_F(HeroGearTest, AbilitiesOfWhatIsWornAddUp) {
	UserCharacterInfo& hero = Hero(NewTanker1);
	using enum eItemSpecialAbility;
	hero.talismanSlots[0] = {eTalismanColorType::Red, eTalismanColorType::Red};
	EXPECT_TRUE(hero.EquipTalismanItem(Talisman(TalisMan1Red, ReinforceAll, 2)));
	EXPECT_TRUE(hero.EquipTalismanItem(Talisman(TalisMan1Red, ReinforceHelmet, 5)));
	// ReinforceAll gives 2 to each slot asked for here, and ReinforceHelmet adds 5 to the helmet
	// alone: 2 + 5 = 7.
	EXPECT_EQ(hero.GetPlusReinforceLevel(eEquipSlotType::Helmet), 7);
	EXPECT_EQ(hero.GetPlusReinforceLevel(eEquipSlotType::Armor), 2);
	EXPECT_EQ(hero.GetPlusReinforceLevel(eEquipSlotType::Ring1), 2);

	for (const auto& [id, slot] :
	     {std::pair(RaidPlateHat, eEquipSlotType::Helmet), std::pair(RaidPlateArmor, eEquipSlotType::Armor),
	      std::pair(RaidPlatePants, eEquipSlotType::Pants), std::pair(RaidPlateShoes, eEquipSlotType::Boots)}) {
		ItemInfo item(id, eItemQuality::S);
		item.itemSpecialAbility = HPRecoveryWhenDamaged;
		item.randomSeed = 10;
		item.randomSeed2 = 4;
		EXPECT_FALSE(hero.EquipItem(item, slot));
		if (slot == eEquipSlotType::Helmet) {
			EXPECT_FLOAT_EQ(hero.GetTotalItemRestoreHealAbilityValueRate(), 0.03f);
		}
	}
	// The healing is no plain sum: the helmet alone gives 0.03, all four pieces 0.1 and not 0.12.
	// The chance is one, as four pieces with 4 each make 16%.
	EXPECT_FLOAT_EQ(hero.GetTotalItemRestoreHealAbilityValueRate(), 0.1f);
	EXPECT_EQ(hero.GetItemSpecialAbilityPercentage(HPRecoveryWhenDamaged), 16);
	EXPECT_FLOAT_EQ(hero.GetItemSpecialAbilityRate(HPRecoveryWhenDamaged), 0.16f);
	EXPECT_FLOAT_EQ(heroes.GetItemSpecialAbilityRate(HPRecoveryWhenDamaged, 0), 0.16f);
	EXPECT_EQ(Util::GetEffectInfo(hero, eApplyEffectTypeForHero::HPRecoveryWhenDamaged).title,
	          "피해를 입을 시 [00FF00]16%[-] 확률로 내 남은 생명력의 [00FF00]+10%[-] 회복");

	// The first two red slots are taken, so a third is needed for one more talisman.
	hero.talismanSlots[0][2] = eTalismanColorType::Red;
	EXPECT_TRUE(hero.EquipTalismanItem(Talisman(TalisMan1Red, AllSkillLevel, 3)));
	const EffectValueInfo levels = Util::GetEffectInfo(hero, eApplyEffectTypeForHero::AllSkillLevelIncrease);
	EXPECT_EQ(levels.title, "모든 스킬 레벨 증가: [00FF00]+3 레벨[-]");
	EXPECT_EQ(levels.detailInfoList, std::vector<std::string>{"모든 스킬 레벨 증가(부적 효과): [00FF00]+3 레벨[-]"});
}

TEST_F(HeroGearTest, GoodSoulItemsRaiseWhatIsForgedNext) {
	UserCharacterInfo& hero = Hero(NewTanker1);
	const auto item = [](int32_t level) {
		return SoulItemInfoClass{{{int32_t(eSoulItemID::Helmet), int32_t(eVillageItemQuality::A), level}}};
	};
	const eSoulItemEquipSlotType slot = eSoulItemEquipSlotType::Helmet;
	const auto ceiling = [&] { return hero.GetEquippedSoulItemSlotMaxLevel(slot, eVillageItemQuality::A); };
	std::vector<int32_t> raised;
	PlayerSignals::Current().soulCeilingRaised.Connect(
	    &listener, [&](eUnitID, int32_t where, int32_t) { raised.push_back(where); });
	hero.EquipSoulItem(item(1), slot);
	EXPECT_EQ(ceiling(), 2);
	// The ceiling is already 2 and an item of level 1 lies below it, so nothing rises and no
	// second signal is sent.
	hero.EquipSoulItem(item(1), slot);
	EXPECT_EQ(ceiling(), 2);
	EXPECT_EQ(raised, std::vector{int32_t(slot)});

	// A sale does it one time in 2 to 3, 6 to 11, or 4 to 6.
	const std::tuple<eWhereRequestToSell, double> odds[] = {
	    {eWhereRequestToSell::ManualSell, (1 / 2.0 + 1 / 3.0) / 2},
	    {eWhereRequestToSell::AutoSell, (1 / 6.0 + 1 / 7.0 + 1 / 8.0 + 1 / 9.0 + 1 / 10.0 + 1 / 11.0) / 6},
	    {eWhereRequestToSell::MultiSell, (1 / 4.0 + 1 / 5.0 + 1 / 6.0) / 3},
	};
	for (const auto& [where, chance] : odds) {
		const int32_t before = ceiling();
		// An item of level 100,000 stays above the ceiling through all 12,000 tries, so chance
		// alone decides. For ManualSell that is (0.5 + 0.333) / 2 = 0.417, or about 1,667 raises
		// in 4,000 tries.
		for (int i = 0; i < 4000; i++)
			hero.UpdateMaxItemLevel(item(100'000), slot, where);
		// The tolerance leaves room for luck: over 4,000 tries the standard deviation of the
		// ManualSell rate is about 0.008.
		EXPECT_NEAR((ceiling() - before) / 4000.0, chance, 0.03) << EnumName(where);
	}
}
