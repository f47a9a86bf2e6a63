#pragma once

#include "engine/ref.h"
#include "foundation/enum.h"
#include "ui/doors/door.h"

ENUM(eArtifackBookViewType, All, List, Have)

enum class eArtifactAbilityType : int32_t;
enum class eTalismanColorType : int32_t;
class ItemInfo;
class StoreInfo;
class UserArtifactInfo;
class UserCharacterInfo;
struct CubeRun;
struct SelectItemInfo;

// What changes the item holds on to it; what only shows it needs just a look.
DOOR(ItemReinforce, void(Ref<ItemInfo>), void(Ref<ItemInfo>, bool gem))
DOOR(ItemPromotion, void(Ref<ItemInfo>))
DOOR(ItemConvert, void(), void(const ItemInfo&))
DOOR(SingleItemSell, void(Ref<ItemInfo>))
DOOR(SocketItemSelect, void(Ref<ItemInfo>))
DOOR(SelectEnchantScroll, void(Ref<ItemInfo>))
DOOR(ItemUpgradeInfo, void(const ItemInfo&))
DOOR(SelectTalismanItem, void(Ref<UserCharacterInfo>, eTalismanColorType))
DOOR(AutoEquipItem, void(const std::vector<SelectItemInfo>&))
// What can go into a place of the cube, next to what is there.
DOOR(CubeItemSelect, void(const CubeRun&, size_t place))

// The store for materials, preset to what is short.
DOOR(ItemShop, void(), void(const ItemInfo&), void(const ItemInfo&, int64_t amount))

// Boxes: to be bought, and what was in them.
DOOR(PurchaseRandomItem, void(Ref<StoreInfo>))
DOOR(PurchasedRandomItemList, void(const std::vector<ItemInfo>&))
DOOR(RandomBoxOpen, void(const ItemInfo&, bool byMail))
DOOR(RandomMaterialBoxOpen, void(const std::vector<ItemInfo>&))
DOOR(ShowResultItem, void(const ItemInfo&))

DOOR(ArtifactBook, void(), void(eArtifackBookViewType))
DOOR(ArtifactBookAllList, void(eArtifactAbilityType))
DOOR(ArtifactBookDetailInfo, void(Ref<UserArtifactInfo>))
DOOR(ArtifactBookDetailInfoReset, void(Ref<UserArtifactInfo>))
DOOR(SelectArtifactItem, void(Ref<UserArtifactInfo>))
