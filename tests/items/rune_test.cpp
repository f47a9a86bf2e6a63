/*
 * Follows the runes of a player through adding, removing, widening the inventory, switching
 * between two sets and saving. Only the active set gives stats to the heroes, while both sets go
 * into the saved text. Records that find no slot or cannot be used as runes are carried along, so
 * that a load followed by a save loses nothing.
 */
#include "items/user_rune_inventory_data.h"

#include "data/data_manager.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "engine/log.h"
#include "foundation/game_kinds.h"
#include "heroes/user_character_data.h"

#include <gtest/gtest.h>

namespace {

constexpr auto attackRune = eItemID(2000), staminaRune = eItemID(2001), criticalRune = eItemID(2006);

struct Runes : testing::Test {
	static std::string Record(int32_t id) { return Util::Serialize(ItemInfo(eItemID(id)).ToRecord()); }
	// The runes that count, by their kinds.
	std::string Active() const {
		std::string text;
		for (const auto& rune : runes.GetItemList())
			text += std::to_string(int32_t(rune->row->itemID)) + ' ';
		return text;
	}
	void Load(const std::string& text) {
		// Printing is off only for the load, which some tests feed with records that cannot be
		// used.
		Log::SetPrinting(false);
		runes.SetData(text);
		runes.SetLoadedData();
		Log::SetPrinting(true);
	}

	Game game;
	// Members are built in this order: the player must exist in DataManager before runes can refer
	// to a part of it.
	UserData& player = *(DataManager::Instance().userData = std::make_unique<UserData>());
	UserRuneInventoryData& runes = player.Get<UserRuneInventoryData>();
};

} // namespace

TEST_F(Runes, TheActiveSetStrengthensAllHeroes) {
	const auto attacks = [&] {
		std::string text;
		for (UserCharacterInfo* hero : player.Get<UserCharacterData>().GetPurchasedCharacterList())
			text += std::to_string(hero->GetRuneStatLongValue(eStatType::Attack)) + ' ';
		return text;
	};
	// The heroes' values without runes, to compare with once the empty second set is active.
	const std::string none = attacks();
	const int64_t attack = ItemInfo(attackRune).GetStatLongValue(eStatType::Attack, eStatValueCalcType::Value);
	EXPECT_TRUE(runes.AddItem(ItemInfo(attackRune)));
	EXPECT_TRUE(runes.AddItem(ItemInfo(attackRune)));
	EXPECT_GT(attack, 0);
	// Two runes of the same kind add up; the second is neither refused nor ignored.
	EXPECT_EQ(runes.GetStatLongValue(eStatType::Attack), 2 * attack);
	// Each hero gets the full sum of both runes, not a share of it.
	EXPECT_TRUE(attacks().starts_with(std::to_string(2 * attack) + ' ' + std::to_string(2 * attack)));

	runes.SetActiveRuneSlot(1);
	EXPECT_EQ(attacks(), none);
	EXPECT_TRUE(runes.AddItem(ItemInfo(criticalRune)));
	EXPECT_EQ(Active(), "2006 ");
	const float critical = ItemInfo(criticalRune).GetStatFloatValue(eStatType::Critical);
	EXPECT_GT(critical, 0);
	EXPECT_EQ(runes.GetStatFloatValue(eStatType::Critical), critical);
	runes.SetActiveRuneSlot(0);
	EXPECT_EQ(Active(), "2000 2000 ");
}

TEST_F(Runes, GoInAndOutAndNeedSlots) {
	int32_t changes = 0;
	// Counts the signals: the two runes that go in raise it to 2, while the refused sword and the
	// refused third rune send none.
	PlayerSignals::Current().runesChanged.Connect(&runes, [&] { changes++; });
	EXPECT_FALSE(runes.AddItem(ItemInfo(eItemID::Sword)));
	EXPECT_TRUE(runes.AddItem(ItemInfo(attackRune)) && runes.AddItem(ItemInfo(staminaRune)));
	// There are two slots at the start, so the third rune finds no room.
	EXPECT_FALSE(runes.AddItem(ItemInfo(attackRune)));
	EXPECT_EQ(changes, 2);

	const ItemInfo& first = *runes.GetItemList()[0];
	const auto removed = runes.RemoveItem(first);
	ASSERT_TRUE(removed);
	EXPECT_EQ(removed->row->itemID, attackRune);
	// What RemoveItem returned is no longer in the inventory, so a second removal finds nothing.
	EXPECT_FALSE(runes.RemoveItem(*removed));
	EXPECT_EQ(runes.GetEmptySlotCount(), 1);

	while (runes.CanExpand())
		runes.AddCol();
	// The inventory ends at six columns, and one rune is still in it: 6 - 1 = 5.
	EXPECT_EQ(runes.GetEmptySlotCount(), 5);
	// At the limit AddCol changes nothing.
	runes.AddCol();
	EXPECT_EQ(runes.GetTotalColCount(), 6);
}

TEST_F(Runes, BothSetsComeBackFromTheSave) {
	EXPECT_TRUE(runes.AddItem(ItemInfo(attackRune)));
	runes.SetActiveRuneSlot(1);
	EXPECT_TRUE(runes.AddItem(ItemInfo(staminaRune)));
	const std::string text = runes.ToJson(1);
	EXPECT_EQ(text, R"({"0":[)" + Record(2000) + R"(],"1":[)" + Record(2001) + "]}");
	// Confirming save 1 marks its content as stored, so the next save has nothing to write and
	// stays empty.
	runes.SetSavedData(1);
	EXPECT_EQ(runes.ToJson(2), "");

	SaveDataClass bundle;
	// The runes have their place at index 3 of the save bundle, and a new UserData reads them from
	// there.
	bundle.parts[3] = text;
	UserData other(bundle);
	EXPECT_GT(other.Get<UserRuneInventoryData>().GetStatLongValue(eStatType::Attack), 0);
	other.Get<UserRuneInventoryData>().SetActiveRuneSlot(1);
	EXPECT_EQ(other.Get<UserRuneInventoryData>().GetStatLongValue(eStatType::Attack), 0);
}

TEST_F(Runes, WhatHasNoSlotOrNoMeaningIsKept) {
	const std::string sword = Record(4), unknown = R"({"0":7})";
	std::string three = Record(2000) + ',' + Record(2001) + ',' + Record(2000);
	// A sword, which is no rune, then three runes for two slots, then a record that cannot be
	// read.
	Load(R"({"0":[)" + sword + ',' + three + ',' + unknown + "]}");
	EXPECT_EQ(Active(), "2000 2001 ");
	// The rune without a slot still counts: 2 slots - 3 runes = -1. Code that asks for empty slots
	// must expect a number below zero.
	EXPECT_EQ(runes.GetEmptySlotCount(), -1);
	EXPECT_FALSE(runes.AddItem(ItemInfo(attackRune)));
	// Setting records aside while loading is no change that needs saving.
	EXPECT_EQ(runes.ToJson(1), "");

	runes.SetActiveRuneSlot(1);
	EXPECT_TRUE(runes.AddItem(ItemInfo(attackRune)));
	// The runes come first, then the unreadable record, and the sword moves to the end.
	EXPECT_EQ(runes.ToJson(2), R"({"0":[)" + three + ',' + unknown + ',' + sword + R"(],"1":[)" + Record(2000) + "]}");
	runes.SetActiveRuneSlot(0);
	runes.AddCol();
	// The waiting rune takes the new slot by itself, without being added again.
	EXPECT_EQ(Active(), "2000 2001 2000 ");
}
