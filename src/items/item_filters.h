#pragma once

#include "foundation/record.h"

#include <array>
#include <cstdint>
#include <vector>

// A kind of item that dismantling never takes.
struct ExcludeItemInfo {
	int32_t itemID = 0;
	int32_t itemQuality = 0;
	FIELDS(ExcludeItemInfo, KeysByName(), itemID, itemQuality)
};

// How the player wants the bag sorted and what dismantling may take. It is kept on the device, for each server.
namespace Util {

// Descending, ascending, by type, by quality, by reinforce level, by lock.
using ItemSortOption = std::array<bool, 6>;
ItemSortOption GetItemSortOption();
void SaveItemSortOption(const ItemSortOption& option);

// The kinds that may be dismantled.
using ItemSellOption = std::array<bool, 6>;
ItemSellOption GetItemSellOption();
void SaveItemSellOption(const ItemSellOption& option);

// The quality grades that may be dismantled: for each kind, and for all kinds in the simple setting.
using ItemSellQualityOption = std::array<bool, 4>;
std::array<ItemSellQualityOption, 6> GetItemSellQualityOption();
void SaveItemSellQualityOption(const std::array<ItemSellQualityOption, 6>& options);
ItemSellQualityOption GetItemSellSimpleQualityOption();
void SaveItemSellSimpleQualityOption(const ItemSellQualityOption& option);

// Whether the simple setting decides, or the one by kinds.
bool IsUseSimpleItemSellSettings();
void SaveUseSimpleItemSellSettings(bool simple);

bool IsExcludeItem(int32_t itemID, int32_t itemQuality);
// Whoever changes the list saves it.
SafeList<ExcludeItemInfo>& ExcludeItemList();
void SaveExcludeItemList();
// Reads the list at the start of the game.
void InitPrefabOption();

} // namespace Util
