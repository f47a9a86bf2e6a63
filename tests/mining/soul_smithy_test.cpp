/*
 * Tests the forging of soul items from payment to choice. A forged item or set stays open until it
 * is worn or sold, even over a restart, and until then another forging is refused. The first 300
 * items cost nothing, so tests about prices raise the count first. Later tests let the smithy work
 * by itself in steps of time, where it stops for a choice, a lack or a lost network, and the last
 * one plays it through the habits of long runs.
 */
#include "data/habit.h"
#include "data/server_prefab_data.h"
#include "engine/http.h"
#include "engine/preferences.h"
#include "foundation/preference_keys.h"
#include "heroes/user_character_data.h"
#include "mining/black_smith_manager.h"
#include "mining/soul_smithy.h"
#include "tests/mining/test_village.h"

#include <algorithm>

using enum eMineOreID;
using enum eOutcome;
using enum eVillageItemQuality;

namespace {

constexpr int32_t slots = int32_t(eSoulItemEquipSlotType::Max);

struct SoulSmithyTest : VillageTest {
	SoulSmithyTest() { smithy.Init(); }

	void EndBeginnersTime() { village.IncreaseTotalProductCount(300); }
	// Enough for so many items at the first level.
	void Stock(int32_t items) {
		// One item takes 50 soul, 4 of the first ingot and 2 of the second. The ingots are emptied
		// first and then set; soul is added to what is there.
		village.IncreaseSoulCount(items * 50);
		for (const eMineOreID id : {RefinedOre1, RefinedOre2})
			village.ConsumeItem(id, 9999);
		village.AddItem(RefinedOre1, items * 4);
		village.AddItem(RefinedOre2, items * 2);
	}
	std::string Stores() {
		return Format("{0} {1} {2} {3} {4}", village.GetSoulCount(), village.GetItemCount(RefinedOre1),
		              village.GetItemCount(RefinedOre2), Asset(eAssetType::Gold), Asset(eAssetType::Jewel));
	}
	void Fill(eVillageItemQuality quality, int32_t level) {
		for (int32_t i = 0; i < slots; i++)
			hero.EquipSoulItem(SoulItemInfo(eSoulItemEquipSlotType(i), quality, level).ToRecord(),
			                   eSoulItemEquipSlotType(i));
	}
	// As after a start of the game.
	void Restart() {
		player.ToBundle(1);
		smithy.Init();
	}
	void Work(float seconds, bool isDisturbed = false) {
		for (int i = 0; i < int(seconds * 10); i++)
			last = smithy.Work(0.1f, isDisturbed);
	}

	UserCharacterInfo& hero = *player.Get<UserCharacterData>().GetAllocatedCharacterList(-1).at(0);
	SoulSmithy& smithy = player.Get<SoulSmithy>();
	Outcome last = Done;
};

TEST_F(SoulSmithyTest, AForgeTakesEverythingOrNothing) {
	Stock(1);
	const std::string full = Stores();
	ASSERT_EQ(smithy.ForgeOne(hero), Done);
	EXPECT_EQ(Stores(), full) << "beginners forge for free";
	EXPECT_EQ(smithy.ForgeOne(hero), NotNow) << "the first item waits for its choice";
	ASSERT_TRUE(smithy.Wear(smithy.GetOpenItems()[0]));

	// 1 + 298 makes 299, so the next item is the 300th, the last free one. The one after it has to
	// be paid.
	village.IncreaseTotalProductCount(298);
	ASSERT_EQ(smithy.ForgeOne(hero), Done);
	EXPECT_EQ(Stores(), full) << "the 300th is free, too";
	ASSERT_TRUE(smithy.Wear(smithy.GetOpenItems()[0]));
	village.ConsumeItem(RefinedOre2, 1);
	const std::string lacking = Stores();
	const Outcome refused = smithy.ForgeOne(hero);
	EXPECT_EQ(refused, NotEnoughMaterial);
	EXPECT_NE(refused.notice.find(MineItemInfo{RefinedOre2}.GetName()), std::string::npos) << refused.notice;
	EXPECT_EQ(Stores(), lacking);
	village.AddItem(RefinedOre2, 1);
	EXPECT_EQ(smithy.ForgeOne(hero), Done);
	EXPECT_EQ(Stores(), "0 0 0 0 0");
	ASSERT_TRUE(smithy.Wear(smithy.GetOpenItems()[0]));
	EXPECT_NE(smithy.ForgeOne(hero).notice.find(village.GetSoulName()), std::string::npos);
}

TEST_F(SoulSmithyTest, ASetHasAnItemForEverySlot) {
	EndBeginnersTime();
	Asset(eAssetType::Jewel) = 1'000;
	// Starting at ten different slots shows that the order within a set doesn't depend on where it
	// starts. A set costs 10 jewels besides the stock: ten of them leave 900 of 1,000.
	for (int32_t first = 0; first < slots; first++) {
		Stock(10);
		ASSERT_EQ(smithy.ForgeSet(hero), Done);
		const ForgedItems set = smithy.GetOpenItems().at(0);
		ASSERT_TRUE(set.IsSet());
		for (int32_t i = 0; i < slots; i++)
			EXPECT_EQ(int32_t(set.items[size_t(i)].slot), i) << "begun with slot " << first;
		// True stands for wearing, false for selling. The decision closes the set, so the same one
		// is refused a second time.
		ASSERT_TRUE(smithy.Decide(set, std::vector<bool>(10, true)));
		EXPECT_EQ(smithy.Decide(set, std::vector<bool>(10, true)), NotNow);
		player.Get<BlackSmithManager>().DoProductItem(hero, 1); // the next set begins one slot later
	}
	EXPECT_EQ(village.GetSoulCount(), 0);
	EXPECT_EQ(Asset(eAssetType::Jewel), 900);
	EXPECT_EQ(hero.getSoulItemCount, 100);
	EXPECT_EQ(village.GetSmithyExp(), 100);
}

TEST_F(SoulSmithyTest, ASetIsRefusedBeforeAnythingIsTaken) {
	// A set is free as a whole or not at all: 9 of its 10 items would be free, and that is refused
	// rather than charged in part.
	village.IncreaseTotalProductCount(291);
	EXPECT_EQ(smithy.ForgeSet(hero), NotNow) << "nine free items make no free set";
	village.IncreaseTotalProductCount(9);
	Stock(10);
	std::string before = Stores();
	const Outcome outcome = smithy.ForgeSet(hero);
	EXPECT_EQ(outcome.missing.amount, 10);
	EXPECT_EQ(Stores(), before);
	Asset(eAssetType::Jewel) = 10;
	// With the jewels there and 5 of the 500 soul gone, the soul is the reason. It is still
	// lacking further down, where the missions are named instead, so they are checked first.
	village.ConsumeSoulCount(5);
	before = Stores();
	EXPECT_EQ(smithy.ForgeSet(hero), NotEnoughMaterial);
	EXPECT_EQ(Stores(), before);
	GuideState::Current().completedAllMission = false;
	EXPECT_EQ(smithy.ForgeSet(hero), AllMissionsFirst);
	EXPECT_TRUE(smithy.GetOpenItems().empty());
}

TEST_F(SoulSmithyTest, WhatASetLacksIsSoldForGold) {
	EXPECT_TRUE(smithy.GetMissingForSet().empty()) << "it is free";
	EndBeginnersTime();
	Stock(10);
	// Soul costs 100 gold apiece, 5 x 100 = 500. One gold short of the whole sum buys nothing, not
	// even a part.
	village.ConsumeSoulCount(5);
	ASSERT_EQ(smithy.GetMissingForSet().size(), 1u);
	EXPECT_EQ(smithy.GetGoldForMissing(), 500);
	village.ConsumeItem(RefinedOre1, 3);
	const int64_t gold = 500 + 3 * MineItemInfo{RefinedOre1}.GetGoldAMountForPurchase();
	Asset(eAssetType::Gold) = gold - 1;
	const std::string before = Stores();
	EXPECT_EQ(smithy.BuyMissingForSet(), NotEnoughAsset);
	EXPECT_EQ(Stores(), before);
	Asset(eAssetType::Gold) = gold;
	EXPECT_EQ(smithy.BuyMissingForSet(), Done);
	EXPECT_EQ(Stores(), "500 40 20 0 0");
	EXPECT_EQ(smithy.BuyMissingForSet(), NotOffered);
}

TEST_F(SoulSmithyTest, AnItemIsDecidedOnceAlsoAfterARestart) {
	Fill(C, 5);
	ASSERT_EQ(smithy.ForgeOne(hero), Done);
	const ForgedItems first = smithy.GetOpenItems().at(0);
	Restart();
	ASSERT_EQ(smithy.GetOpenItems(), std::vector{first});
	ASSERT_TRUE(smithy.GetDueItems()) << "at once";
	EXPECT_EQ(smithy.ForgeOne(hero), NotNow);

	const int64_t price = first.items[0].GetItem().GetGoldPriceForSelling();
	// The sale closes the item, so wearing it afterwards is refused: the gold comes once and the
	// old item stays on.
	EXPECT_EQ(smithy.Sell(first, eWhereRequestToSell::ManualSell), Done);
	EXPECT_EQ(smithy.Wear(first), NotNow) << "a quick second tap";
	EXPECT_EQ(Asset(eAssetType::Gold), price);
	EXPECT_EQ(hero.GetSoulItem(first.items[0].slot)->i2.a[2], 5);

	ASSERT_EQ(smithy.ForgeOne(hero), Done);
	const ForgedItems second = smithy.GetOpenItems().at(0);
	// Worked out beforehand for the same slot, because wearing the new item sells the old one for
	// this price.
	const int64_t old = SoulItemInfo(second.items[0].slot, C, 5).GetGoldPriceForSelling();
	EXPECT_EQ(smithy.Wear(second), Done);
	EXPECT_EQ(Asset(eAssetType::Gold), price + old);
	EXPECT_EQ(hero.GetSoulItem(second.items[0].slot)->i2.a, second.items[0].item.i2.a);
	EXPECT_EQ(village.GetSmithyExp(), 2);
	Restart();
	EXPECT_TRUE(smithy.GetOpenItems().empty());
}

TEST_F(SoulSmithyTest, DamagedOpenItemsAreDropped) {
	const auto open = [this](const std::string& entry) {
		ServerPrefabData::SetString("SoulSmithyForged", "{\"0\":[" + entry + "]}", false);
		smithy.Init();
		return smithy.GetOpenItems().size();
	};
	ASSERT_EQ(smithy.ForgeOne(hero), Done);
	std::string entry = Util::Serialize(smithy.GetOpenItems()[0]);
	EXPECT_EQ(open(entry), 1u);
	EXPECT_EQ(open(R"({"0":99999,)" + entry.substr(entry.find("\"1\""))), 0u) << "for nobody";
	// 12 lies beyond the ten slots 0 to 9; the entry is dropped whole instead of leading outside
	// the hero's list.
	entry.replace(entry.find(R"("0":0)"), 5, R"("0":12)");
	EXPECT_EQ(open(entry), 0u) << "for a slot that nobody has";
}

TEST_F(SoulSmithyTest, InASetAnEmptySlotIsAlwaysFilled) {
	ASSERT_EQ(smithy.ForgeSet(hero), Done);
	const ForgedItems set = smithy.GetOpenItems()[0];
	// Everything is marked for sale, but the hero's slots are empty: the items are put on and
	// bring no gold.
	const std::vector<bool> sold(10, false);
	EXPECT_EQ(smithy.GetGold(set, sold), 0);
	EXPECT_TRUE(smithy.Decide(set, sold));
	for (const ForgedItem& one : set.items)
		EXPECT_TRUE(hero.GetSoulItem(one.slot));
}

TEST_F(SoulSmithyTest, ByItselfItForgesUntilTheSoulEnds) {
	// The slots are filled because an item for an empty slot would be shown, even below the chosen
	// quality, and the work would wait for the choice.
	Fill(C, 5);
	EndBeginnersTime();
	Stock(3);
	smithy.SetLowestShownQuality(M); // the first level forges nothing as good
	smithy.SetAutoHero(&hero);
	ASSERT_TRUE(smithy.StartAutoMode());
	Work(5, true);
	EXPECT_EQ(village.GetTotalProductCount(), 300) << "a window is open";
	// The three items are forged and dealt with, yet the mode is still on; it ends later, when the
	// next one finds the stock used up.
	Work(6.5f);
	EXPECT_EQ(village.GetTotalProductCount(), 303);
	EXPECT_EQ(village.GetSmithyExp(), 3);
	EXPECT_TRUE(smithy.IsAutoMode());
	Outcome end = Done;
	while (smithy.IsAutoMode())
		end = smithy.Work(0.1f, false);
	EXPECT_EQ(end, NotEnoughMaterial);
	EXPECT_TRUE(smithy.GetOpenItems().empty());
}

TEST_F(SoulSmithyTest, ByItselfItShowsWhatIsGoodEnough) {
	smithy.SetLowestShownQuality(M);
	smithy.SetAutoHero(&hero);
	ASSERT_TRUE(smithy.StartAutoMode());
	Work(10);
	ASSERT_TRUE(smithy.GetDueItems()) << "the slot is empty";
	EXPECT_EQ(village.GetTotalProductCount(), 1) << "and it waits for the choice";
	ASSERT_TRUE(smithy.Wear(*smithy.GetDueItems()));
	Fill(C, 5);
	smithy.SetLowestShownQuality(C);
	Work(10);
	EXPECT_TRUE(smithy.GetDueItems());
	EXPECT_EQ(village.GetTotalProductCount(), 2);
	// A stored value beyond the known qualities is read as M.
	Preferences::SetInt(Util::GetServerUniqueKey("SettingAutoProductItem"), 99);
	EXPECT_EQ(smithy.GetLowestShownQuality(), M);
}

TEST_F(SoulSmithyTest, ByItselfItStopsWithoutTheHeroOrTheNetwork) {
	smithy.SetAutoHero(player.Get<UserCharacterData>().GetHero(eUnitID::NewTanker4));
	ASSERT_TRUE(smithy.StartAutoMode());
	Work(3);
	EXPECT_FALSE(smithy.IsAutoMode());
	smithy.SetAutoHero(&hero);
	ASSERT_TRUE(smithy.StartAutoMode());
	Http::SetNetworkReachable(false);
	const Outcome end = smithy.Work(2, false);
	// The network is set back before the checks, as this state belongs to the whole program and
	// not to the test.
	Http::SetNetworkReachable(true);
	EXPECT_EQ(end, NoNetwork);
	EXPECT_FALSE(smithy.IsAutoMode());
	EXPECT_EQ(village.GetTotalProductCount(), 0);
}

TEST_F(SoulSmithyTest, ThePlayerOfLongRunsForgesOnAndRaisesTheSmithy) {
	const auto habits = Habit::MakeAll();
	const auto play = [&](std::string_view tells) {
		// The first habit whose words begin like this plays, and the search ends; if none does,
		// the test fails and names the words.
		for (const auto& habit : habits)
			if (habit->Tell(player).starts_with(tells))
				return habit->Play(player);
		ADD_FAILURE() << "nobody tells " << tells;
	};
	village.IncreaseTotalProductCount(282);
	// From 282 a set leads to 292; with 8 free items left there is no free set, so the other eight
	// rounds forge one each.
	for (int i = 0; i < 9; i++)
		play("forged");
	EXPECT_EQ(village.GetTotalProductCount(), 300) << "a set, then eight single ones";
	Stock(10);
	Asset(eAssetType::Jewel) = 10;
	play("forged");
	EXPECT_EQ(village.GetTotalProductCount(), 310);

	Record(eStageMode::Forest) = 50;
	village.IncreaseSmithyExp(1000);
	for (int minute = 0; minute < 100; minute++) {
		Asset(eAssetType::Jewel) = 100; // others spend all that they find
		// Set anew rather than added to, so leftovers of one round don't help the next.
		Asset(eAssetType::Gold) = 30'000;
		play("refinery");
	}
	EXPECT_EQ(village.GetSmithyLevel(), 2);
}

} // namespace
