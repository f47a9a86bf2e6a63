#pragma once

#include "engine/ref.h"
#include "ui/doors/door.h"

class StoreInfo;

DOOR(PurchaseAsset, void(Ref<StoreInfo>))
DOOR(PurchaseConfirm, void(Ref<StoreInfo>))
