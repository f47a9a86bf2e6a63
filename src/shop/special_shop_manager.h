#pragma once

#include "data/kept_record.h"
#include "data/outcome.h"
#include "data/save_part.h"
#include "engine/signal.h"

#include <cstdint>
#include <string>
#include <vector>

struct GameFlow;

ENUM(eSpecialShopType, BeginnerDaily, Daily, Weekly)
ENUM(eSpecialShopItemID, None, BeginnerDailyGold, DailyFreeJewel = 5, DailyRaidTicket, WeeklyGold = 9)

struct SpecialShopData {
	std::string dailyStartDate;  // the midnight that began the day
	std::string weeklyStartDate; // the midnight that begins the last day of the week
	std::vector<eSpecialShopItemID> purchasedItems;
	std::string freeJewelClaimedDate;
	FIELDS(SpecialShopData, dailyStartDate, weeklyStartDate, purchasedItems, freeJewelClaimedDate)
};

// An offer as it stands in this period.
struct SpecialShopItem {
	eSpecialShopType shopType;
	eSpecialShopItemID itemID;
	eAssetType returnAssetType;
	int64_t baseAmount; // what is paid for
	int32_t factor;     // the player gets it so many times

	int64_t GetTotalAmount() const { return baseAmount * factor; }
	int64_t NeedJewelAmount() const; // 0 when it is free
	bool ShowsRibbon() const { return factor > 1; }

	std::string GetPrice() const;
	std::string GetTitle() const;
	std::string GetJustTitle() const;
	std::string GetIcon() const;
	std::string GetAtlas() const;
};

// A few offers that change with the day and the week: gold, raid tickets, and free jewels every two hours. The amounts
// follow from the dates, so that they are the same on every device.
class SpecialShopManager : public UserPart {
public:
	static constexpr int64_t FREE_JEWEL_DELAY_SEC = 7200;
	static constexpr int32_t stageForRaidTicket = 200;

	using UserPart::UserPart;
	static void Join(GameFlow& flow);

	// Once the player's list of small values is there.
	void Init();
	// Begins the periods that are due.
	void CheckDate();

	std::vector<SpecialShopItem> specialShopItemList; // in the order of the window

	const SpecialShopItem* GetItem(eSpecialShopItemID id) const;
	bool CanClaimed(eSpecialShopItemID id) const;
	// Pays for an offer and gives it.
	Outcome Purchase(eSpecialShopItemID id);

	// -- Seconds that are left, 0 or less when it is over

	int64_t GetDiffSecForFreeJewel() const;
	int64_t GetDiffSecForDaily() const;
	int64_t GetDiffSecForWeekly() const;
	int64_t GetDiffSecForBeginner() const; // new accounts have an offer of their own

	Signal<> renewed; // the offers

	void Update() override;

private:
	void MakeShopItemList();
	void Forget(eSpecialShopItemID id);

	KeptRecord<SpecialShopData> data{"SpecialShopData"};
	bool inited = false;
};
