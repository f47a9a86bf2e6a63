/*
 * Answers whether an item can be reinforced, promoted or sold, and works out what that costs or
 * yields from its kind, quality and level. Promote is the one function that changes the item; the
 * rest read it and return amounts, leaving it to the caller to take or give them. CanReinforce and
 * CanItemPromotion split at the same maximum level, so a piece of equipment is ready for one or
 * the other, and Promote sets the level back to 0 so that reinforcing starts over.
 */
#include "items/item_upgrades.h"

#include "items/item_data.h"

#include <array>
#include <stdexcept>

using enum eItemID;

namespace {

bool IsWeaponOrArmor(const ItemInfo& item) {
	return item.IsWeapon() || item.IsArmor();
}

// The value for the quality C, B, A or S.
template<class T>
T OfQuality(eItemQuality quality, const std::array<T, 4>& values) {
	// The quality serves as the index, C being 0, and at throws std::out_of_range for a value past
	// S.
	return values.at(size_t(quality));
}

} // namespace

bool Util::CanReinforce(const ItemInfo& item) {
	return item.IsEquipmentItem() && item.reinforceLevel < item.GetReinforceMaxLevelForUpgrade();
}

eItemID Util::GetMaterialByArmorType(eArmorType type) {
	return type == eArmorType::Fabric || type == eArmorType::Leather ? Fabric : Panel;
}

eItemID Util::GetMaterialForReinforce(const ItemInfo& item) {
	if (item.IsWeapon())
		return Metal;
	if (item.IsArmor())
		return GetMaterialByArmorType(item.row->armorType);
	return item.IsJewel() ? JewelPiece : Powder;
}

int64_t Util::GetNeedMaterialCountForReinforce(const ItemInfo& item) {
	const int64_t factor = item.IsRune() ? 10 : item.IsWeapon() || item.IsAccessory() ? 7 : item.IsArmor() ? 3 : 1;
	// The count is for the next level, hence level + 1: armour at level 4 takes 4 * (3 * 5 + 1) =
	// 64.
	return 4 * (factor * (int64_t(item.reinforceLevel) + 1) + 1);
}

int64_t Util::GetNeedEssenceCountForReinforce(const ItemInfo& item) {
	const int64_t steps = (int64_t(item.reinforceLevel) + 1) * (item.itemQuality >= eItemQuality::A ? 2 : 1);
	if (!item.IsRune() && !item.IsWeapon())
		return 12 * 2 * (steps + 2);
	// Adding 1 before halving rounds up: a weapon of quality B at level 2 has 3 steps, which make
	// 5, and takes 16 * 2 * (5 + 2) = 224.
	const int64_t oneAndAHalf = (steps * 3 + 1) / 2;
	return (item.IsRune() ? 20 : 16) * 2 * (oneAndAHalf + 2);
}

std::vector<Util::NeededItem> Util::GetStageJewelsForReinforce(const ItemInfo& item) {
	if (!IsWeaponOrArmor(item) || item.itemQuality != eItemQuality::S)
		return {};
	const int64_t steps = int64_t(item.reinforceLevel) + 1;
	const int64_t more = item.reinforceLevel < 50 ? 1 : item.reinforceLevel < 60 ? 2 : 3;
	const int64_t oneAndAHalf = (steps * 3 + 1) / 2;
	std::vector<NeededItem> jewels;
	if (item.IsWeapon())
		jewels = {
		    {CrimsonJewel, steps * 6 * more}, {AbyssJewel, oneAndAHalf * 3 * more}, {LightJewel, steps * 2 * more}};
	else
		jewels = {{EmeraldJewel, steps * 2 * more}, {SolarJewel, oneAndAHalf * more}, {FrostJewel, steps * more}};
	// The list is cut from its end, so the order of the jewels above matters: a weapon at level 25
	// takes 156 crimson and 117 abyss, and the light ones go.
	jewels.resize(item.reinforceLevel < 20 ? 1 : item.reinforceLevel < 30 ? 2 : 3);
	return jewels;
}

bool Util::CanPromote(const ItemInfo& item) {
	return item.IsEquipmentItem() && !item.IsJewel() && item.itemQuality < eItemQuality::S;
}

bool Util::CanItemPromotion(const ItemInfo& item) {
	return item.reinforceLevel >= item.GetReinforceMaxLevelForUpgrade();
}

int64_t Util::GetNeedMaterialCountForPromotion(const ItemInfo& item) {
	return 4 * int32_t(item.itemQuality) + 4;
}

void Util::Promote(ItemInfo& item) {
	if (!CanPromote(item))
		throw std::logic_error("an item that has no next quality");
	// A rune changes its table row with its quality, the other kinds keep theirs. SetData comes
	// last, when row, quality and level are the new ones.
	if (item.IsRune())
		item.row = ItemData::FindRow(item.row->upperItemID);
	item.itemQuality = eItemQuality(int32_t(item.itemQuality) + 1);
	item.reinforceLevel = 0;
	item.SetData();
}

int64_t Util::GetMaterialAmountForConvert(eItemQuality quality) {
	return OfQuality<int64_t>(quality, {10, 10, 10, 0});
}

int64_t Util::GetGoldAmountForConvert(eItemQuality quality) {
	return OfQuality<int64_t>(quality, {5, 50, 500, 0});
}

bool Util::CanSellItem(const ItemInfo& item) {
	return item.IsEquipmentItem() || item.IsMaterial();
}

AssetInfoClass Util::GetAssetForSell(const ItemInfo& item) {
	// Five materials of quality A bring 5 * 4 = 20 gold.
	if (item.IsMaterial())
		return {.assetType = eAssetType::Gold,
		        .amount = item.itemCount * OfQuality<int64_t>(item.itemQuality, {1, 2, 4, 10})};
	return {.assetType = eAssetType::Item,
	        .amount = item.IsTalisman() ? 1 : 3 * (int64_t(item.reinforceLevel) + 1),
	        .itemID = int32_t(Essence),
	        .itemQuility = int32_t(item.itemQuality)};
}

Util::MaterialPack Util::GetMaterialPack(eItemID itemID, eItemQuality quality) {
	switch (itemID) {
	case Metal:
		return {20, eAssetType::Gold, OfQuality<int64_t>(quality, {1600, 16000, 48000, 320000})};
	case Essence:
	case Fabric:
	case Panel:
	case Powder:
	case JewelPiece:
		return {20, eAssetType::Gold, OfQuality<int64_t>(quality, {400, 4000, 12000, 80000})};
	case PromotionStone:
		return {10, eAssetType::Jewel, OfQuality<int64_t>(quality, {5, 50, 250, 0})};
	case StrangeEgg:
	case DragonTeeth:
	case EvilEssence:
		return {20, eAssetType::Gold, 2000};
	case MagicFlower:
	case DragonWing:
	case BlackBlood:
		return {1, eAssetType::Jewel, 25};
	case AncientStone:
	case DragonHeart:
	case SpritDead:
	case MagicFish:
	case DragonsEye:
	case GhostBead:
		return {1, eAssetType::Jewel, 50};
	case OblivionBead:
		return {1, eAssetType::Jewel, 100};
	default:
		// The defaults keep amount at 20, so GetPriceForSingle can still divide and gives 0.
		return {};
	}
}
