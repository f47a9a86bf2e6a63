/*
 * Registers three motifs that put soul item views on screen with made-up items. Two of them fill
 * the cell board, one with the equipment slots of two heroes and one with item cards. The third
 * opens the smithy page and hands an item to its anvil.
 */
#include "heroes/user_character_data.h"
#include "items/soul_item_info.h"
#include "mining/screens/hero_soul_item_info.h"
#include "mining/screens/hero_soul_item_slot.h"
#include "mining/screens/village_smithy.h"
#include "ui/cell_board.h"
#include "ui/default_ui_manager.h"
#include "ui/motifs.h"

namespace {

constexpr int32_t slotCount = int32_t(eSoulItemEquipSlotType::Max);

// A hero without anything, and one with every grade.
void ShowSoulSlots(int) {
	CellBoard& board = CellBoard::Instance();
	UserCharacterData& heroes = board.Show(68, 64).Get<UserCharacterData>();
	for (UserCharacterInfo* const hero : {&heroes.characterList[0], &heroes.characterList[1]})
		for (int32_t i = 0; i < slotCount; i++) {
			const auto slot = eSoulItemEquipSlotType(i);
			// Only the second hero is equipped, and before his cell is set up, so that the cell
			// finds the item. Grades repeat after seven slots, and levels grow with the cube to
			// try short and long numbers: slots 0 to 3 get 1, 14, 105 and 352.
			if (hero == &heroes.characterList[1])
				hero->EquipSoulItem(SoulItemInfo(slot, eVillageItemQuality(i % 7), 1 + i * i * i * 13).ToRecord(),
				                    slot);
			HeroSoulItemSlot& cell = board.Add<HeroSoulItemSlot>("HeroSoulItemSlot");
			cell.Init(*hero, slot);
			// The fifth slot of either hero shows the active frame, so it is seen both empty and
			// filled.
			cell.SetShowActiveFrame(i == 4);
		}
}

void ShowSoulItems(int) {
	CellBoard& board = CellBoard::Instance();
	board.Show(150, 150);
	for (int32_t i = 0; i < slotCount; i++)
		board.Add<HeroSoulItemInfo>("HeroSoulItemInfo")
		    .Init(SoulItemInfo(eSoulItemEquipSlotType(i), eVillageItemQuality(i % 7), 1 + i * i * i * 13));
}

// The smithy with an item on the anvil.
void ShowForging(int) {
	// The smithy page is brought up before the anvil is looked for among the children of the
	// interface.
	DefaultUIManager::Instance().SetShowDefaultUIMenu(eDefaultUIMenu::Smithy);
	DefaultUIManager::Instance().GetNode()->GetInChildren<BlackSmithProductItem>()->ShowItem(
	    SoulItemInfo(eSoulItemEquipSlotType::Weapon, eVillageItemQuality::E, 142));
}

static const bool forging = Motifs::Add("SmithyForging", &ShowForging);
static const bool slots = Motifs::Add("HeroSoulItemSlot", &ShowSoulSlots);
static const bool items = Motifs::Add("HeroSoulItemInfo", &ShowSoulItems);

} // namespace
