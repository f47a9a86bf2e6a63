#pragma once

#include "ui/doors/door.h"

#include <vector>

enum class eMinerID : int32_t;
enum class eMineType : int32_t;
class SelectMultiItemForEquipSlot;
struct ForgedItems;
struct PurchaseSoulItemMaterialInfo;

// A miner, alone or with the mine that he works in.
DOOR(ShowMinerInfo, void(eMinerID), void(eMinerID, eMineType))
DOOR(MineLevelUp, void(eMinerID, eMineType))
DOOR(SettingMine, void(eMineType))
DOOR(SelectMiner, void(eMineType))

// What the smithy has forged: one item for an empty slot, one for a filled slot, or a set. A row of the set opens the
// second for its item.
DOOR(SingleItemForEquip, void(const ForgedItems&))
DOOR(SelectItemForEquip, void(const ForgedItems&), void(SelectMultiItemForEquipSlot&))
DOOR(SelectMultiItemForEquipResult, void(const ForgedItems&))
// What a set lacks.
DOOR(PurchaseSoulItemMaterialsConfirmToday, void(const std::vector<PurchaseSoulItemMaterialInfo>&))
