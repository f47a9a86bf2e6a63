#pragma once

#include "ui/doors/door.h"

enum class eMinerID : int32_t;
enum class eMineType : int32_t;

// A miner, alone or with the mine that he works in.
DOOR(ShowMinerInfo, void(eMinerID), void(eMinerID, eMineType))
DOOR(MineLevelUp, void(eMinerID, eMineType))
DOOR(SettingMine, void(eMineType))
DOOR(SelectMiner, void(eMineType))
