/*
 * Tests the smithy: how a draw becomes a quality, which slot and level an offer gets, and what
 * happens to damaged records. The village supplies the table of chances, while BlackSmithManager
 * keeps a turn of slots for each hero. Init comes before the first product, since it reads the
 * stored state.
 */
#include "data/server_prefab_data.h"
#include "heroes/user_character_data.h"
#include "mining/black_smith_manager.h"
#include "tests/mining/test_village.h"

using enum eVillageItemQuality;

namespace {

struct BlackSmithTest : VillageTest {
	UserCharacterInfo& hero = *player.Get<UserCharacterData>().GetHero(eUnitID::NewTanker1);
	BlackSmithManager& smith = player.Get<BlackSmithManager>();
};

TEST_F(BlackSmithTest, TheDrawDecidesTheQuality) {
	uint64_t draw = 0;
	// The script reads draw by reference, so at() can set the next number without a new script.
	game.random.Script([&](uint64_t) { return draw; });
	const auto at = [&](uint64_t drawn) {
		draw = drawn;
		return village.GetRandomItemQuality();
	};
	// The chances are parts of 100,000. In the first table C takes 0 to 89,999 and B the rest.
	EXPECT_EQ(at(89'999), C);
	EXPECT_EQ(at(90'000), B);
	EXPECT_EQ(at(99'999), B);
	// This record switches to a table that reaches L and M, while the lowest draws still give C.
	Load(village, R"({"4":{"o":"5"}})");
	EXPECT_EQ(at(0), C);
	EXPECT_EQ(at(99'499), L);
	EXPECT_EQ(at(99'999), M);
	for (int32_t level = 1; level <= 5; level++) {
		int32_t sum = 0;
		for (const ProductProbabilityInfo& info : UserVillageData::GetProbabilityListForInfo(level))
			sum += info.probability;
		// Each table must add up to exactly 100,000, or some draws would have no quality.
		EXPECT_EQ(sum, 100'000) << level;
	}
	const std::vector<ProductProbabilityInfo> first = UserVillageData::GetProbabilityListForInfo(1);
	// Qualities with no chance stay in the list and show as 0%.
	ASSERT_EQ(first.size(), 6u);
	EXPECT_EQ(first[0].GetProbabilityText(), "90.0%");
	EXPECT_EQ(first[5].GetProbabilityText(), "0%");
}

TEST_F(BlackSmithTest, AHeroesSlotsTakeTheirTurns) {
	int32_t counted = 0;
	PlayerSignals::Current().missionCounted.Connect(&player, [&](eRepectMission mission, int32_t count) {
		// Other missions may send the same signal, so they add 0.
		counted += mission == eRepectMission::SmithySoulItem ? count : 0;
	});
	smith.Init();
	for (int32_t i = 0; i < 21; i++) {
		const BlackSmithProductItemInfo offer = smith.DoProductItem(hero, 1);
		EXPECT_EQ(int32_t(offer.equipSlotType), i % 10);
		EXPECT_TRUE(offer.IsNew());
		EXPECT_EQ(offer.productItem.level, 1);
	}
	// 21 products are two rounds of ten slots and one more: the last was Weapon, so Shield is
	// next. The other hero has his own turn and still stands at the first slot.
	EXPECT_EQ(smith.GetCurrentProductSlot(hero.unitID), eSoulItemEquipSlotType::Shield);
	EXPECT_EQ(smith.GetCurrentProductSlot(eUnitID::NewTanker2), eSoulItemEquipSlotType::Weapon);
	EXPECT_EQ(counted, 21);
}

TEST_F(BlackSmithTest, TheLevelLiesNearTheCeilingOfTheSlot) {
	using enum eSoulItemEquipSlotType;
	smith.Init();
	hero.EquipSoulItem(SoulItemInfo(Weapon, C, 18).ToRecord(), Weapon);
	hero.soulItemList[0].maxLevel = {20, 20, 20, 20, 20, 20};
	std::set<int32_t> levels;
	// The draws are not scripted here, so it takes many rounds to meet each possible level.
	// Passing 10 brings the turn back to the weapon each time, which the check of the worn item
	// confirms.
	for (int i = 0; i < 5000; i++) {
		const BlackSmithProductItemInfo offer = smith.DoProductItem(hero, 10);
		ASSERT_EQ(offer.equippedItem->level, 18);
		if (offer.productItem.itemQuality == C)
			levels.insert(offer.productItem.level);
	}
	std::set<int32_t> expected;
	// With a ceiling of 20 the offers reach one level above it, 21, and go down to 7. Level 18 is
	// missing because the hero already wears that weapon in quality C.
	for (int32_t level = 7; level <= 21; level++)
		if (level != 18)
			expected.insert(level);
	EXPECT_EQ(levels, expected);
}

TEST_F(BlackSmithTest, ADamagedRecordStartsAnew) {
	Log::SetPrinting(false);
	// The text breaks off in the middle. Init must start from nothing, so the first product is a
	// weapon and the shield comes next.
	ServerPrefabData::SetString("BlackSmithDataClass", "{\"1\":", false);
	smith.Init();
	smith.DoProductItem(hero, 1);
	EXPECT_EQ(smith.GetCurrentProductSlot(hero.unitID), eSoulItemEquipSlotType::Shield);
	// This text can be read, but it holds a slot of -7, which must come back as the first slot.
	ServerPrefabData::SetString("BlackSmithDataClass", R"({"1":{"o":"1"},"2":[{"1":0,"2":{"o":"-7"}}],"3":[]})", false);
	smith.Init();
	EXPECT_EQ(smith.GetCurrentProductSlot(eUnitID{}), eSoulItemEquipSlotType::Weapon);
	Log::SetPrinting(true);
}

} // namespace
