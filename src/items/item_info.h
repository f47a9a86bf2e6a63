#pragma once

#include "data/item_kinds.h"
#include "data/stats.h"
#include "data/unit_kinds.h"
#include "engine/ref.h"
#include "items/item_id.h"
#include "items/item_record.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

enum class eTalismanColorType : int32_t;

// What all items of one kind have in common: a row of the item table.
struct ItemRow {
	struct StatLine {
		constexpr StatLine(eStatType stat = eStatType::Max, eStatValueCalcType calc = eStatValueCalcType::Value)
		    : statType(stat), statValueCalcType(calc) {}
		eStatType statType;
		eStatValueCalcType statValueCalcType;
	};

	eItemID itemID = eItemID::None;
	eItemType itemType = eItemType::Equipment;
	eEquipmentType equipmentType = eEquipmentType::None;
	eWeaponType weaponType = eWeaponType::None;
	eArmorType armorType = eArmorType::None;
	eConsumeType consumeType = eConsumeType::Portion;
	eLootWhere lootWhere = eLootWhere::All;
	// The qualities that exist of it. From the lowest one promotion leads up to S.
	eItemQuality upgradeRange = eItemQuality::C;
	eItemQuality highestQuality = eItemQuality::S;
	eItemID upperItemID = eItemID::None; // the rune that promotion makes of this one
	bool canDrop = true;                 // from the enemies of a stage
	int32_t maxStackCount = 1;           // more than one piece of it shares a place in the bag
	std::array<StatLine, 4> statLines{}; // a quality above C has one more than the one below
	// The description, and a note on a line of its own.
	const char* tooltip = "";
	const char* tooltipNote = "";

	constexpr bool CanStack() const { return maxStackCount > 1; }
	constexpr bool Exists(eItemQuality quality) const { return quality >= upgradeRange && quality <= highestQuality; }
};

// A line of an item's stats, before levels count. Which of the two values matters depends on the stat.
struct StatAddInfo {
	int64_t statLongValue = 0;
	float statFloatValue = 0;
	eStatType statType = eStatType::Max;
	eStatValueCalcType statValueCalcType = eStatValueCalcType::Value; // `Percentage`: of the item's own other lines
};

class ItemInfo;

// Who wears items: a hero, as far as items ask of it.
class ItemWearer {
public:
	virtual ~ItemWearer() = default;
	// Nothing in an empty slot.
	virtual ItemInfo* GetItem(eEquipSlotType slot) const = 0;
	virtual bool CanEquipmentItem(const ItemInfo& item) const = 0;
	virtual bool CanEquipmentTalismanItem(const ItemInfo& item) const = 0;
	// The levels that count on top of those of the item in this slot.
	virtual int32_t GetPlusReinforceLevel(eEquipSlotType slot) const = 0;
};

// An item as a player has it, or a stack of them: in the bag, on a hero, in a socket or a rune slot. It is a value; a
// copy owns everything that it has. Whoever changes its quality, seeds or special ability calls `SetData`.
class ItemInfo : public Object {
public:
	// A new piece, in the lowest quality that there is or in any other. Throws when there is no such kind.
	explicit ItemInfo(eItemID itemID);
	ItemInfo(eItemID itemID, eItemQuality quality);
	// Throws also when the numbers make no sense. A gem of that sort is left out.
	explicit ItemInfo(const ItemInfoClass& record);

	const ItemRow* row;   // there always is one
	int32_t uniqueID = 0; // of this one item, as long as it stays in the bag

	eItemQuality itemQuality = eItemQuality::C;
	int32_t reinforceLevel = 0;
	int32_t itemCount = 1;
	bool itemLock = false;                         // by the player, against selling and dismantling
	bool isBinded = false;                         // to the player, who cannot trade it any more
	int32_t socketCount = 0;                       // 0 or 1
	eItemAbility itemAbility = eItemAbility::None; // that a magic scroll gave to a weapon

	// What chance gave it. The seeds of a gem rebuild its stats. A talisman has the value of its ability and the level
	// that it was made at; a raid item has the per cent that its attack and stamina gain, and the value of its ability.
	eItemSpecialAbility itemSpecialAbility = eItemSpecialAbility::None;
	int32_t randomSeed = 0;
	int32_t randomSeed2 = 0;

	Ref<ItemWearer> equippedHero;

	ItemInfoClass ToRecord() const;
	// Changes with everything that is saved.
	int32_t GetHashCode() const;

	// -- What sort of thing it is

	bool IsRune() const { return row->itemType == eItemType::Rune; }
	bool IsJewel() const { return row->itemType == eItemType::Jewel; }
	bool IsTalisman() const { return row->itemType == eItemType::Talisman; }
	bool IsMaterial() const { return row->itemType == eItemType::Material; }
	bool IsHeroEquipmentItem() const { return row->equipmentType != eEquipmentType::None; }
	// Everything with stats.
	bool IsEquipmentItem() const { return IsHeroEquipmentItem() || IsRune() || IsJewel() || IsTalisman(); }
	bool IsWeapon() const { return row->equipmentType == eEquipmentType::Weapon; }
	bool IsArmor() const;
	bool IsAccessory() const { return row->equipmentType >= eEquipmentType::Necklace; }
	eEquipmentCategoryType GetEquipmentCategoryType() const;
	bool CanEquipItemOnSlot(eEquipSlotType slot) const;
	bool IsRaidItem() const { return row->lootWhere == eLootWhere::Raid; }
	// The jewels of the six regions, which reinforce the best equipment.
	bool IsStageJewel() const { return row->itemID >= eItemID::CrimsonJewel && row->itemID <= eItemID::FrostJewel; }
	bool CanAddToStack() const { return row->CanStack() && itemCount < row->maxStackCount; }
	// Groups the kinds of equipment when items are sorted.
	int32_t GetItemTypeLevel() const;
	eItemTypeForAuction GetItemTypeForAuction() const;

	std::string GetTooltip() const;

	// -- Wearing. It binds the item to the player for good.

	void SetEquippedHero(ItemWearer* hero);
	bool IsEquipped() const { return bool(equippedHero); }
	// For these a window asks first.
	bool IsBindsWhenEquipped() const { return IsTalisman() || (IsJewel() && itemQuality == eItemQuality::S); }

	// -- The gem in the socket of a weapon, helmet, armour or trousers

	bool CanHasSocket() const;
	void DoMakeSocket() { socketCount = CanHasSocket() ? 1 : socketCount; }
	bool HasSocket() const { return CanHasSocket() && socketCount != 0; }
	void SetSocketItem(const ItemInfo& gem);
	void SetEmptySocketItem() { socketItem.clear(); }
	// Nothing when there is none.
	const ItemInfo* GetSocketItem() const { return socketItem.empty() ? nullptr : &socketItem[0]; }
	ItemInfo* GetSocketItem() { return socketItem.empty() ? nullptr : &socketItem[0]; }
	bool HasSocketItem() const { return CanHasSocket() && !socketItem.empty() && socketItem[0].IsJewel(); }

	// -- Stats

	// Works out the lines anew.
	void SetData();
	std::span<const StatAddInfo> GetStatAddList() const& { return {lines.data(), size_t(lineCount)}; }
	void GetStatAddList() const&& = delete; // the lines would be gone with the item
	bool IsExistStat(eStatType stat, eStatValueCalcType calc) const;
	// A gem that fits no armour.
	bool IsJewelForWeapon() const;

	// With levels. Rates are in per cent; of a whole number there can also be a percentage, of what the item's own
	// plain line gives.
	int64_t GetStatLongValue(eStatType stat, eStatValueCalcType calc) const;
	// Both together.
	int64_t GetTotalStatLongValue(eStatType stat) const;
	float GetStatFloatValue(eStatType stat) const;
	// Worked out again only when something changed, since every hero asks it of every item in the bag.
	int64_t GetItemBattlePower() const;

	// The level that counts for whole numbers or for rates: with what the wearing hero adds, up to a cap.
	int32_t GetTotalReinforceLevel(bool isLongStat) const;
	int32_t GetPlusReinforceLevel() const;
	int32_t GetReinforceMaxLevelForUpgrade() const { return GetReinforceMaxLevelForUpgrade(itemQuality); }
	int32_t GetReinforceMaxLevelForUpgrade(eItemQuality quality) const;

	// How well a gem's stat was rolled, from 0 to 10.
	std::string GetStatRatingString(eStatType stat) const;
	// One for each line; empty when the player does not want to see them.
	std::string GetStatAllRatingString() const;

	// -- Special abilities of raid items and talismans

	int32_t GetItemSpecialAbilityValue() const { return IsTalisman() ? randomSeed : randomSeed2; }
	// 0 unless it is the item's own ability.
	int32_t GetItemSpecialAbilityValuePercentage(eItemSpecialAbility ability) const;
	float GetItemSpecialAbilityValueRate(eItemSpecialAbility ability) const {
		return float(GetItemSpecialAbilityValuePercentage(ability)) * 0.01f;
	}
	// Chance has not decided yet what it can do.
	bool IsUnsetRaidItem() const { return IsRaidItem() && randomSeed == 0; }
	void SetUnsetRaidItem();

	eTalismanColorType GetTalismanColor() const;
	// A rate, which is stored in tenths of a per cent: in whole per cent, and as a fraction.
	int32_t GetTalismanPercentageValue() const { return randomSeed / 10; }
	float GetTalismanFloatValue() const { return float(randomSeed) * 0.1f * 0.01f; }

private:
	std::vector<ItemInfo> socketItem; // at most one
	std::array<StatAddInfo, 4> lines;
	int32_t lineCount = 0;
	mutable int32_t powerLevel = -1; // that the power was worked out for; -1: for none
	mutable int64_t battlePower = 0;
};
