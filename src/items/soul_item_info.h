#pragma once

#include "items/item_info.h"
#include "items/soul_item_record.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

// A soul item in one of a hero's slots, or forged for it. All that it can do follows from the slot, the id, the grade
// and the level, so that nothing else is ever saved. These never change: another level makes another item.
class SoulItemInfo {
public:
	// As the smithy forges it, for a level from 1 up.
	SoulItemInfo(eSoulItemEquipSlotType slot, eVillageItemQuality quality, int32_t level = 1);
	// Throws when the record makes no sense: another client or a damaged save can make one up.
	SoulItemInfo(eSoulItemEquipSlotType slot, const SoulItemInfoClass& record);
	static bool MakesSense(const SoulItemInfoClass& record);

	SoulItemInfoClass ToRecord() const { return {{{int32_t(itemID), int32_t(itemQuality), level}}}; }

	eSoulItemEquipSlotType toEquipSlotType;
	eSoulItemID itemID;
	eVillageItemQuality itemQuality;
	int32_t level;

	eSoulItemEquipmentType GetEquipmentType() const;
	int64_t GetGoldPriceForSelling() const;

	// -- Stats: whole numbers, and rates in per cent

	std::span<const StatAddInfo> GetStatAddList() const& { return {lines.data(), size_t(lineCount)}; }
	void GetStatAddList() const&& = delete; // the lines would be gone with the item
	int64_t GetStatLongValue(eStatType stat) const;
	float GetStatFloatValue(eStatType stat) const;
	// One for each stat, from the first kind on.
	std::vector<eItemStatCompareResultType> GetCompareStatResult(const SoulItemInfo& other) const;

	// -- Texts and the icon

	std::string GetItemName() const;
	std::string GetItemNameBBCode() const;
	// What the grade is called.
	std::string GetItemQualityNameBBCode() const;
	// A line for each stat. Compared with another item, or with none, an arrow tells which is better.
	std::string GetStatInfo() const;
	std::string GetCompareStatInfo(const SoulItemInfo* other) const;

	std::string GetAtlas() const;
	std::string GetIcon() const;
	float GetScale() const;

private:
	void SetData();

	std::array<StatAddInfo, 4> lines;
	int32_t lineCount = 0;
};
