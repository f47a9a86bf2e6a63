/*
 * Checks the gear that is made up for a simulated player from a seed and a stage. Make prepares a
 * player who owns the heroes of quality C and has them dressed; the tests then hold worn items,
 * gems, talismans, runes and artifacts against the limits that the heroes and items report
 * themselves. Other tests look at whole simulated teams, at repeatability for one seed, and at
 * power that grows with the stage.
 */
#include "heroes/simulated_gear.h"

#include "data/user_data.h"
#include "engine/game.h"
#include "heroes/user_character_data.h"
#include "items/item_data.h"
#include "items/user_artifact_data.h"
#include "items/user_rune_inventory_data.h"

#include <gtest/gtest.h>

namespace {

// Every job, in the open slots of a player who came far.
struct SimulatedGear : testing::Test {
	static std::unique_ptr<UserData> Make(uint64_t seed, int32_t stage) {
		auto player = std::make_unique<UserData>();
		for (UserCharacterInfo& hero : player->Get<UserCharacterData>().characterList)
			if (hero.quality == eCardQuality::C) {
				hero.SetPurchased(true);
				// Stage 1000 itself still gives grade 1; only later stages give 25.
				hero.grade = stage > 1000 ? 25 : 1;
			}
		Util::DressSimulatedPlayer(*player, seed, stage);
		return player;
	}

	// Joins the records of heroes and runes with the names and levels of the artifacts, so that
	// two players can be compared as one string.
	static std::string TextOf(UserData& player) {
		std::string text;
		for (UserCharacterInfo* hero : player.Get<UserCharacterData>().GetPurchasedCharacterList())
			text += Util::Serialize(hero->ToRecord());
		for (const auto& rune : player.Get<UserRuneInventoryData>().GetItemList())
			text += Util::Serialize(rune->ToRecord());
		for (const UserArtifactInfo* artifact : player.Get<UserArtifactData>().GetAllocatedArtifactList())
			text += artifact->GetFullNameWithLevel(false);
		return text;
	}

	static void ExpectSound(const ItemInfo& item) {
		EXPECT_TRUE(item.row->Exists(item.itemQuality));
		EXPECT_LE(item.reinforceLevel, item.GetReinforceMaxLevelForUpgrade());
		EXPECT_FALSE(item.IsUnsetRaidItem());
	}

	// The last test reseeds this game's generator to show that the gear does not depend on it.
	Game game;
};

} // namespace

TEST_F(SimulatedGear, IsWearableAndOfItsStage) {
	// The stages lie on both sides of the limits tested below: 1 and 30 around 20, 99 and 150
	// around 100, 150 and 700 around 200.
	for (const int32_t stage : {1, 30, 99, 150, 700, 3000, 100'000})
		for (uint64_t seed = 0; seed < 20; seed++) {
			SCOPED_TRACE("stage " + std::to_string(stage) + ", seed " + std::to_string(seed));
			const auto player = Make(seed, stage);
			for (UserCharacterInfo* hero : player->Get<UserCharacterData>().GetPurchasedCharacterList()) {
				EXPECT_TRUE(hero->GetItem(eEquipSlotType::Weapon));
				for (int32_t slot = 0; slot < 10; slot++) {
					const ItemInfo* const item = hero->GetItem(eEquipSlotType(slot));
					if (!item)
						continue;
					ExpectSound(*item);
					EXPECT_TRUE(hero->CanEquipmentItem(*item) && item->CanEquipItemOnSlot(eEquipSlotType(slot)));
					// Loot that is found everywhere passes at once. Other loot needs stage 100, or
					// 200 for a raid item, so at stage 99 none of it may appear.
					EXPECT_TRUE(item->row->lootWhere == eLootWhere::All || stage >= (item->IsRaidItem() ? 200 : 100));
					if (item->HasSocketItem()) {
						ExpectSound(*item->GetSocketItem());
						// A gem for weapons may sit only in a weapon, but a weapon may hold either
						// kind.
						EXPECT_TRUE(item->IsWeapon() || !item->GetSocketItem()->IsJewelForWeapon());
					}
				}
				const auto talismans = hero->GetActiveSlotTalismanItemList();
				for (size_t slot = 0; slot < talismans.size(); slot++)
					if (talismans[slot]) {
						EXPECT_GE(stage, 100);
						// This has to stop the test, because the next line would otherwise read
						// past the end of the slot colours.
						ASSERT_LT(slot, hero->GetTalismanSlotList().size());
						EXPECT_EQ(talismans[slot]->GetTalismanColor(), hero->GetTalismanSlotList()[slot]);
					}
			}
			const UserRuneInventoryData& runes = player->Get<UserRuneInventoryData>();
			EXPECT_GE(runes.GetEmptySlotCount(), 0);
			for (const auto& rune : runes.GetItemList())
				ExpectSound(*rune);
			UserArtifactData& artifacts = player->Get<UserArtifactData>();
			EXPECT_LE(int32_t(artifacts.GetAllocatedArtifactList().size()), artifacts.GetTotalSlot());
			for (const UserArtifactInfo* artifact : artifacts.GetAllocatedArtifactList())
				EXPECT_TRUE(!artifact->row->IsExploration() || stage >= 20);
		}
}

TEST_F(SimulatedGear, IsForHeroesThatPlayersCanGet) {
	constexpr int32_t lastSilverStep = 80, lastReinforceStep = 320;
	// However far the stage goes, the limits of the heroes must not pass the last steps above.
	for (const int32_t stage : {14'000, 15'000, 27'000, 100'000}) {
		UserData player;
		Util::MakeSimulatedTeam(player, 5, stage);
		for (const UserCharacterInfo* hero : player.Get<UserCharacterData>().GetAllocatedCharacterList(0)) {
			EXPECT_EQ(hero->quality, eCardQuality::L) << stage;
			EXPECT_LE(hero->silverMaxLevel, lastSilverStep) << stage;
			EXPECT_LE(hero->reinforceMaxLevel, lastReinforceStep) << stage;
		}
	}
}

TEST_F(SimulatedGear, FollowsFromTheSeed) {
	const std::string first = TextOf(*Make(5, 800));
	game.random.Seed(99);
	EXPECT_EQ(TextOf(*Make(5, 800)), first);
	EXPECT_NE(TextOf(*Make(6, 800)), first);

	// Starting at 0 makes stage 1 show some power too; after that each stage has to beat the one
	// before it, not just equal it.
	int64_t power = 0;
	for (const int32_t stage : {1, 100, 300, 1000, 3000}) {
		const auto player = Make(5, stage);
		const int64_t now = player->Get<UserCharacterData>().GetHero(eUnitID::NewTanker1)->GetTotalBattlePower();
		EXPECT_GT(now, power) << "stage " << stage;
		power = now;
	}
}
