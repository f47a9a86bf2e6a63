#pragma once

#include "data/asset_names.h"
#include "data/save_part.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class ItemInfo;

// Saves hold the products by their place, so that none ever moves. The numbers between belong to products of the past.
ENUM(eStoreItemID, FreeSpeed2X, FreeCoin, RandomRuneB, RandomWeaponB, RandomArmorB, RandomAccessoryB, StageJump100A,
     GoldToSilver1, GoldToSilver2, GoldToSilver3, GoldToSilver4, GoldToSilver5, StageJump100B,
     IncreaseMaxCountForDungeonTicket, IncreaseMaxCountForPvPTicket, RandomRuneAS1, RandomWeaponAS1, RandomArmorAS1,
     RandomAccessoryAS1, PaidSpeed2X, RandomRuneAS2, RandomWeaponAS2, RandomArmorAS2, RandomAccessoryAS2, JewelToGold1,
     JewelToGold2, JewelToGold3, JewelToGold4, AdvertisementSpeed3X = 38, HonorSpeed3x1 = 41, HonorResetTicket,
     JewelResetTicket, RandomJewel1, RandomJewel2, RandomJewel3, IslandTicket = 52, IslandParticipantCancelTicket,
     SpecialItemA = 55, SpecialItemB, SpecialItemC, RandomMaterialBoxA = 59, AdvertisementGoldBuff = 62,
     JewelReinforceTicket = 64, AdvertisementJewel, GoldBuff, Speed3x, IslandShieldJewel, ReturnTicketJewel,
     RandomADReward = 71, IslandADReward = 74, RefinerySpeedUp, Rebirth, Max)

ENUM(eStoreType, FreeShop, HonorShop, JewelShop)

struct StoreInfoClass {
	std::string useTime;            // of a free product; empty when it was never used
	int32_t purchaseCount = 0;      // that count against the limit
	std::string purchaseEventDate;  // the midnight that ends the day of a daily limit
	int32_t totalPurchaseCount = 0; // ever
	FIELDS(StoreInfoClass, useTime, purchaseCount, purchaseEventDate, totalPurchaseCount)
};

// Accounts for which free products have no cool-down, for testers.
struct StoreSettings {
	static StoreSettings& Current();

	std::vector<std::string> usersWithoutCoolDown;
};

// A product: what the table says of it, and how often the player took it.
class StoreInfo : public Object, public StoreInfoClass {
public:
	StoreInfo(UserData& owner, eStoreItemID storeItemID);
	~StoreInfo() override { Leave(); }

	const eStoreItemID storeItemID;

	eStoreType GetStoreType() const;
	bool IsFree() const { return GetStoreType() == eStoreType::FreeShop; }
	// Free for who watches an advert.
	bool IsAdvertised() const;

	// Prices and amounts that depend on the player stay as they were until this call.
	void UpdateInfo();
	eAssetType GetNeedAsset() const;
	int64_t GetNeedAmount() const { return needAmount; }
	eAssetType GetReturnAsset() const;
	int32_t GetReturnAmount() const { return returnAmount; } // of boosts the seconds
	// Of an item product: which item.
	AssetInfoClass GetReturnAssetInfo() const;
	// Of a random box: what it gives this time.
	ItemInfo GetRandomItem() const;

	// -- Free products have a cool-down

	bool CanUse();
	// Starts the cool-down and gives a boost its time. An advert gives its reward by itself.
	void DoUse(bool useADMob);
	// For the button. A random box that was never seen begins its first cool-down here.
	std::string GetRemainTime();

	// -- The others can have a limit

	int32_t GetMaxPurchaseCount() const;
	bool IsLimitPurchaseCount() const { return GetMaxPurchaseCount() != 0; }
	int32_t GetRemainCanPurchaseCount() const { return GetMaxPurchaseCount() - purchaseCount; }
	bool CanPurchase() const { return !IsLimitPurchaseCount() || purchaseCount < GetMaxPurchaseCount(); }
	// Counts a purchase that is paid and handed over.
	void DoPurchase();
	// The same for many at once. They have no limit; of the small gold exchange the day's purchases are counted.
	void CountToday(int64_t count);

	std::string GetItemTitle() const;
	std::string GetDetail() const; // the odds of a box
	std::string GetToolTip() const;
	std::string GetAtlasForReturn() const;
	std::string GetSpriteForReturn() const;

private:
	// Until it can be used again; below 0 when it can.
	int64_t GetRemainSec();
	std::string GetBoxName() const;

	UserData& owner;
	int64_t needAmount = 0;
	int32_t returnAmount = 0;
};

// The catalogue of the store, with what the player used and bought.
class StoreData : public SavePart {
public:
	explicit StoreData(UserData& owner);

	// What a tab offers now, in its order.
	std::vector<StoreInfo*> GetItemList(eStoreType storeType) const;
	StoreInfo* GetStoreInfo(eStoreItemID storeItemID) const;
	void UpdateStoreData();

protected:
	std::string Write() override;
	void Read(const std::string& text) override;

private:
	std::vector<std::unique_ptr<StoreInfo>> itemList; // by their numbers
};
