#pragma once

#include "engine/ref.h"
#include "ui/door.h"

class StoreInfo;

DOOR(PurchaseAsset, void(Ref<StoreInfo>))
DOOR(PurchaseConfirm, void(Ref<StoreInfo>))
