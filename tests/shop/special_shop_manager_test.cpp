/*
 * Tests the special offers: their prices, their daily and weekly periods, and what is left of a
 * purchase after a restart. The fixture initialises the ticket manager and the shop after setting
 * the creation date of the player. The tests then buy offers, move the clock or initialise again,
 * and look at the balances and at whether an offer is open.
 */
#include "shop/special_shop_manager.h"

#include "modes/ticket_manager.h"
#include "tests/data/test_player.h"

using enum eSpecialShopItemID;
using enum eOutcome;

namespace {

struct SpecialShopTest : PlayerTest {
	SpecialShopTest() {
		// The beginner offers depend on this date: with one a month earlier, BeginnerDailyGold is
		// no longer offered.
		player.userSaveData.createDate = "2030-01-01 00:00:00";
		player.Get<TicketManager>().Init();
		shop.Init();
	}

	int64_t Amount(eSpecialShopItemID id) { return shop.GetItem(id)->GetTotalAmount(); }

	SpecialShopManager& shop = player.Get<SpecialShopManager>();
};

} // namespace

TEST_F(SpecialShopTest, OffersFollowFromTheirDates) {
	const SpecialShopItem& gold = *shop.GetItem(BeginnerDailyGold);
	// The base comes in steps of 300,000, each worth 100 jewels, and the buyer gets four times the
	// base. A base of 300,000 therefore gives 1,200,000 gold for 100 jewels.
	EXPECT_EQ(gold.baseAmount % 300'000, 0);
	EXPECT_EQ(gold.NeedJewelAmount(), gold.baseAmount / 3000);
	EXPECT_EQ(gold.GetTotalAmount(), gold.baseAmount * 4);
	EXPECT_EQ(shop.GetItem(DailyRaidTicket)->NeedJewelAmount(), 300 * Amount(DailyRaidTicket));
	EXPECT_EQ(shop.GetItem(DailyFreeJewel)->GetPrice(), "무료");

	// A second Init must keep the amount that the offer already has.
	const int64_t before = Amount(BeginnerDailyGold);
	shop.Init();
	EXPECT_EQ(Amount(BeginnerDailyGold), before);
	EXPECT_EQ(ServerPrefabData::GetInt("ResetedSpecialShopData"), 1);
	EXPECT_EQ(ServerPrefabData::GetInt("WeeklyRested"), 1);
}

TEST_F(SpecialShopTest, APurchaseTestsAllAgain) {
	EXPECT_EQ(shop.Purchase(None), NotOffered);
	EXPECT_EQ(shop.Purchase(WeeklyGold), NotEnoughAsset);
	Asset(eAssetType::Jewel) = 5000;
	// The jewels would do, but the stage record does not. With a Forest record of 200, as in the
	// next test, the same purchase goes through.
	EXPECT_EQ(shop.Purchase(DailyRaidTicket), StageLocked);
	EXPECT_EQ(Asset(eAssetType::Jewel), 5000);

	const int64_t gold = Asset(eAssetType::Gold);
	EXPECT_EQ(shop.Purchase(WeeklyGold), Done);
	EXPECT_EQ(Asset(eAssetType::Gold) - gold, Amount(WeeklyGold));
	EXPECT_EQ(Asset(eAssetType::Jewel), 5000 - shop.GetItem(WeeklyGold)->NeedJewelAmount());
	EXPECT_EQ(shop.Purchase(WeeklyGold), NotNow);

	player.userSaveData.createDate = "2029-12-01 00:00:00";
	EXPECT_EQ(shop.Purchase(BeginnerDailyGold), NotOffered);
}

TEST_F(SpecialShopTest, RaidTicketsTheirMarkAndTheirPriceAreSavedTogether) {
	Asset(eAssetType::Jewel) = 5000;
	Record(eStageMode::Forest) = 200;
	EXPECT_EQ(shop.Purchase(DailyFreeJewel), Done);
	EXPECT_EQ(Asset(eAssetType::Jewel), 5050);
	EXPECT_EQ(shop.Purchase(DailyRaidTicket), Done);
	EXPECT_EQ(player.Get<TicketManager>().GetTicketCount(eTicketType::PersonalRaid), 3 + Amount(DailyRaidTicket));
	// After a restart all of them remain, or none.
	const auto restart = [&] {
		shop.Init();
		player.Get<TicketManager>().Init();
	};
	// Nothing was bundled since the purchase, so the tickets and the mark that they were bought
	// are both gone, and the offer is open again.
	restart();
	EXPECT_EQ(player.Get<TicketManager>().GetTicketCount(eTicketType::PersonalRaid), 3);
	EXPECT_EQ(shop.Purchase(DailyRaidTicket), Done);
	// Bundling keeps both. If only the mark were kept the player would lose his tickets, and if
	// only the tickets were kept he could buy them twice.
	player.ToBundle(1);
	restart();
	EXPECT_EQ(shop.Purchase(DailyRaidTicket), NotNow);
	EXPECT_EQ(player.Get<TicketManager>().GetTicketCount(eTicketType::PersonalRaid), 3 + Amount(DailyRaidTicket));
}

TEST_F(SpecialShopTest, PeriodsBeginOnTime) {
	Asset(eAssetType::Jewel) = 50'000;
	EXPECT_EQ(shop.Purchase(WeeklyGold), Done);
	EXPECT_EQ(shop.Purchase(BeginnerDailyGold), Done);
	EXPECT_EQ(shop.Purchase(DailyFreeJewel), Done);
	EXPECT_EQ(shop.Purchase(DailyFreeJewel), NotNow);
	// The free jewels return on the same day, so they do not wait for midnight as the daily offers
	// do.
	SetTime("2030-01-02 05:04:05");
	EXPECT_EQ(shop.Purchase(DailyFreeJewel), Done) << "two hours later";

	// A day begins at midnight and a week on Sunday at midnight; 2030-01-06 is a Sunday. The last
	// case goes back ten days, and both offers must open all the same.
	const struct {
		const char* time;
		bool newDay, newWeek;
	} cases[] = {{"2030-01-02 23:59:59", false, false}, {"2030-01-03 00:00:00", true, false},
	             {"2030-01-05 12:00:00", true, false},  {"2030-01-06 00:00:00", true, true},
	             {"2030-01-20 12:00:00", true, true},   {"2030-01-10 12:00:00", true, true}}; // the clock was ahead
	for (const auto& [time, newDay, newWeek] : cases) {
		SetTime(time);
		Run(2.1f);
		EXPECT_EQ(shop.CanClaimed(BeginnerDailyGold), newDay) << time;
		EXPECT_EQ(shop.CanClaimed(WeeklyGold), newWeek) << time;
		EXPECT_GT(shop.GetDiffSecForDaily(), 0);
		EXPECT_GT(shop.GetDiffSecForWeekly(), 0);
		// Buying closes both offers again, so that the next case shows whether its own time opens
		// them.
		shop.Purchase(BeginnerDailyGold);
		shop.Purchase(WeeklyGold);
	}
}

TEST_F(SpecialShopTest, ADamagedRecordStartsAnew) {
	Log::SetPrinting(false);
	// The first text is broken JSON; the second can be parsed, but its values have the wrong
	// types. In both cases the offers must be open and the wait positive.
	for (const char* text : {"{", R"({"0":"x","1":"y","2":[99,null],"3":"z"})"}) {
		ServerPrefabData::SetString("SpecialShopData", text, false);
		shop.Init();
		EXPECT_TRUE(shop.CanClaimed(WeeklyGold));
		EXPECT_TRUE(shop.CanClaimed(DailyFreeJewel));
		EXPECT_GT(shop.GetDiffSecForWeekly(), 0);
	}
	Log::SetPrinting(true);
}
