/*
 * Gives callers typed ways to open windows for buffs, purchases and advertised rewards.
 */
#pragma once

#include "engine/ref.h"
#include "ui/doors/door.h"

enum class eBuffMenuType : int32_t;
class StoreInfo;
struct AssetInfoClass;

DOOR(BuffItemControl, void(eBuffMenuType))
DOOR(PurchaseAsset, void(Ref<StoreInfo>))
DOOR(PurchaseConfirm, void(Ref<StoreInfo>))
DOOR(RandomAD, void(const AssetInfoClass&))
