/*
 * Fills a board with item cells in many of the states they can show, so that they can be looked at
 * side by side. The motif "Item" calls ShowItems, which sets up the board first and then adds
 * cells through AddItem, or straight from the board where no item is wanted. One random generator
 * with a fixed start runs through it all, so moving or adding a draw changes the items drawn after
 * it.
 */
#include "engine/game.h"
#include "items/item_data.h"
#include "items/random_items.h"
#include "items/screens/item.h"
#include "ui/cell_board.h"
#include "ui/motifs.h"

namespace {

Item& AddItem(ItemInfo item) {
	Item& cell = CellBoard::Instance().Add<Item>("Item");
	cell.SetItem(std::move(item));
	return cell;
}

// Every grade, bare and with all that an item can have; then the places without an item.
void ShowItems(int) {
	CellBoard& board = CellBoard::Instance();
	board.Show(94, 94, 4);
	Random random(7);
	for (const eItemQuality quality : {eItemQuality::C, eItemQuality::B, eItemQuality::A, eItemQuality::S}) {
		AddItem(ItemData::GetRandomArmor(random, quality));
		ItemInfo weapon = ItemData::GetRandomWeapon(random, quality);
		weapon.reinforceLevel = 7 + 30 * int32_t(quality);
		weapon.itemLock = true;
		weapon.DoMakeSocket();
		// The weapon is passed by value, so it can go on to take a gem and be added a second time.
		AddItem(weapon);
		ItemInfo gem = ItemData::GetRandomJewel(random, std::max(quality, eItemQuality::A));
		gem.reinforceLevel = 12;
		weapon.SetSocketItem(gem);
		AddItem(weapon);
		AddItem(gem);
		AddItem(ItemData::GetNewTalismanItem(random, 5 + 8 * int32_t(quality)));
		// These begin with B.
		const eItemQuality better = std::max(quality, eItemQuality::B);
		AddItem(ItemData::GetRandomRune(random, better));
		AddItem(ItemData::GetRandomAccessory(random, better)).SetEnable(false);
	}
	ItemInfo talisman(eItemID::TalisMan1Red);
	talisman.itemSpecialAbility = eItemSpecialAbility::GunnerSkill2;
	talisman.reinforceLevel = 4;
	AddItem(talisman);
	for (const int64_t count : {1, 50, 999, 12'345, 1'234'567}) {
		ItemInfo material(eItemID::Fabric);
		material.itemCount = int32_t(count);
		AddItem(material);
	}
	// This count does not fit into the 32 bits of itemCount, so it goes to the cell and not into
	// the item.
	AddItem(ItemInfo(eItemID::Panel)).SetItemCount(9'876'543'210);
	AddItem(ItemData::GetRandomWeapon(random, eItemQuality::S)).SetShowRemoveIcon(true);
	board.Add<Item>("Item").SetEmpty();
	board.Add<Item>("Item").SetEmpty("icon_item_helmet1");
	board.Add<Item>("Item").SetAsset(eAssetType::Jewel);
}

static const bool items = Motifs::Add("Item", &ShowItems);

} // namespace
