/*
 * Tests the products of the store as data: amounts, prices, titles, waiting times, the contents of
 * boxes and the saved form. The tests change the player's record, the clock or the random source
 * and then ask the product again. Many values are worked out from the player's state, so
 * UpdateStoreData or UpdateInfo comes before the question where that state has changed.
 */
#include "shop/store_data.h"

#include "engine/random.h"
#include "foundation/preference_keys.h"
#include "items/item_info.h"
#include "shop/buff_manager.h"
#include "tests/data/test_player.h"

using enum eStoreItemID;

namespace {

struct StoreTest : PlayerTest {
	// The id must belong to a product: GetStoreInfo gives null for Max, and the result is
	// dereferenced here.
	StoreInfo& Product(eStoreItemID id) { return *store.GetStoreInfo(id); }

	// Lists the ids of a tab in their order, each followed by a space, which is why the expected
	// texts end with one.
	std::string Tab(eStoreType type) {
		std::string ids;
		for (const StoreInfo* product : store.GetItemList(type))
			ids += std::to_string(int32_t(product->storeItemID)) + " ";
		return ids;
	}

	StoreData& store = player.Get<StoreData>();
};

} // namespace

TEST_F(StoreTest, AmountsAndPricesFollowThePlayer) {
	EXPECT_EQ(Product(FreeCoin).GetReturnAmount(), 5000);
	EXPECT_EQ(Product(AdvertisementJewel).GetReturnAmount(), 70);
	// The numbers follow the full hundreds of stages: each adds 2000 gold and one jewel. Stage 250
	// gives 5000 + 2 * 2000 = 9000 gold and 72 jewels. Jewels stop at 80, where stage 2000 would
	// otherwise give 90.
	const struct {
		int32_t stage, gold, jewels;
	} cases[] = {{99, 5000, 70}, {250, 9000, 72}, {999, 23000, 79}, {2000, 45000, 80}};
	for (const auto& [stage, gold, jewels] : cases) {
		Record(eStageMode::Forest) = stage;
		store.UpdateStoreData();
		EXPECT_EQ(Product(FreeCoin).GetReturnAmount(), gold);
		EXPECT_EQ(Product(AdvertisementJewel).GetReturnAmount(), jewels);
	}

	StoreInfo& tickets = Product(IncreaseMaxCountForDungeonTicket);
	for (const int64_t price : {100, 200, 300, 400}) {
		// Brings the price up to date after the purchase before it. It rises by 100 each time, and
		// after the fourth purchase the product is sold out.
		tickets.UpdateInfo();
		EXPECT_EQ(tickets.GetNeedAmount(), price);
		EXPECT_TRUE(tickets.CanPurchase());
		tickets.DoPurchase();
	}
	EXPECT_FALSE(tickets.CanPurchase());
	EXPECT_EQ(player.userSaveData.maxDungeonTicketCount, 8);
	EXPECT_EQ(Tab(eStoreType::FreeShop), "38 62 65 1 44 2 3 4 5 ");
	EXPECT_EQ(Tab(eStoreType::HonorShop), "14 45 15 16 17 18 ");
	EXPECT_EQ(Tab(eStoreType::JewelShop), "66 67 46 20 21 22 23 24 25 ");
	Product(JewelToGold2).DoPurchase();
	EXPECT_TRUE(Product(JewelToGold2).CanPurchase());
	EXPECT_EQ(store.GetStoreInfo(Max), nullptr);
}

TEST_F(StoreTest, FreeProductsCoolDown) {
	EXPECT_TRUE(Product(FreeCoin).CanUse());
	// The label says free (무료), advert (광고) or how long the player still has to wait.
	EXPECT_EQ(Product(FreeCoin).GetRemainTime(), "무료");
	EXPECT_EQ(Product(AdvertisementJewel).GetRemainTime(), "광고");
	EXPECT_EQ(Product(RandomRuneB).GetRemainTime(), "1일") << "the first one has to be waited for";
	EXPECT_FALSE(Product(RandomRuneB).CanUse());

	Product(FreeCoin).DoUse(false);
	// The wait is 30 minutes from 03:04:05. At 03:34:05 it shows zero seconds but is not over yet;
	// one second later the product is free.
	const struct {
		const char *time, *label;
	} cases[] = {{"2030-01-02 03:04:05", "30분"},
	             {"2030-01-02 03:33:50", "15초"},
	             {"2030-01-02 03:34:05", "0초"},
	             {"2030-01-02 03:34:06", "무료"}};
	for (const auto& [time, label] : cases) {
		SetTime(time);
		EXPECT_EQ(Product(FreeCoin).GetRemainTime(), label);
		EXPECT_EQ(Product(FreeCoin).CanUse(), label == std::string("무료"));
	}
	// Of the day that began at 03:04:05, 30 minutes and 1 second are gone. 23:29:59 remain, and
	// the label leaves out the seconds.
	EXPECT_EQ(Product(RandomRuneB).GetRemainTime(), "23시 29분");
	// A clock set back by a year must not add that year to the wait, which stays at one day.
	SetTime("2029-01-01 00:00:00");
	EXPECT_EQ(Product(RandomRuneB).GetRemainTime(), "1일") << "the clock was set back";

	StoreSettings::Current().usersWithoutCoolDown = {Util::GetUserID()};
	EXPECT_TRUE(Product(RandomRuneB).CanUse());
}

TEST_F(StoreTest, BoostsStartAtOnceUnlessAnAdvertGivesThem) {
	Product(AdvertisementGoldBuff).DoUse(true);
	EXPECT_FALSE(player.Get<BuffManager>().IsEnable(eBuffMenuType::StageGold2x));
	// Only the call with false starts the boost. Had the call with true added time as well, more
	// than 600 seconds would remain.
	Product(AdvertisementGoldBuff).DoUse(false);
	EXPECT_EQ(player.userSaveData.GetRemainSecForGoldBuff(), 600);
	EXPECT_TRUE(player.Get<BuffManager>().IsEnable(eBuffMenuType::StageGold2x));
}

TEST_F(StoreTest, Titles) {
	// Some titles hold computed values: the PvP tickets show the present maximum and the next one,
	// and 300,000 gold is written as 30만, thirty times ten thousand.
	const std::pair<eStoreItemID, const char*> titles[] = {
	    {AdvertisementSpeed3X, "게임속도 2배속 20분"},
	    {HonorSpeed3x1, "게임속도 2배속 60분"},
	    {PaidSpeed2X, "게임속도 2배속 3일"},
	    {GoldBuff, "골드 버프 2배 1일"},
	    {RandomMaterialBoxA, "일반 랜덤 재료 박스"},
	    {IncreaseMaxCountForPvPTicket, "PvP 티켓\r\n최대 보유량 증가 3->4"},
	    {RandomArmorAS2, "랜덤 상자: 방어구 A~S 등급"},
	    {StageJump100B, "+100 스테이지 점프"},
	    {JewelToGold1, "골드 30만"},
	};
	for (const auto& [id, title] : titles)
		EXPECT_EQ(Product(id).GetItemTitle(), title);
	EXPECT_EQ(Product(RandomJewel3).GetDetail(), "A 등급 획득 확율: 70%\r\nS 등급 획득 확율: 30%\r\n\r\n");
	EXPECT_EQ(Product(RandomJewel1).GetDetail(), "");
	EXPECT_FALSE(Product(ReturnTicketJewel).GetToolTip().empty());
	EXPECT_EQ(Product(GoldBuff).GetSpriteForReturn(), "x2gold_pvp");
	EXPECT_EQ(Product(JewelToGold1).GetAtlasForReturn(), "shopIcon");
}

TEST_F(StoreTest, BoxesGiveWhatTheyPromise) {
	uint64_t draw = 0;
	// Replaces chance by a fixed draw, cut to the last valid index. For 0.1 the draw is 1,677,721:
	// a tenth of the way if there are 2^24 choices, but the last entry, 9, if there are ten. Zero
	// takes the first entry.
	game.random.Script([&](uint64_t count) { return std::min(draw, count - 1); });
	const auto opened = [&](eStoreItemID box, double part) {
		draw = uint64_t(part * (1 << 24));
		const ItemInfo item = Product(box).GetRandomItem();
		return std::string(EnumName(item.row->itemType)) + ' ' + std::string(EnumName(item.row->equipmentType)) + ' ' +
		       std::string(EnumName(item.itemQuality));
	};
	EXPECT_EQ(opened(RandomArmorB, 0.1), "Equipment Glove B");
	// A low draw gives the better grade: 0.29 still brings S and 0.31 brings A, on either side of
	// a chance of 30%.
	EXPECT_EQ(opened(RandomWeaponAS1, 0.29), "Equipment Weapon S");
	EXPECT_EQ(opened(RandomWeaponAS2, 0.31), "Equipment Weapon A");
	EXPECT_EQ(opened(RandomAccessoryAS2, 0.31), "Equipment Ring A");
	EXPECT_EQ(opened(RandomRuneAS2, 0), "Rune None S");
	EXPECT_EQ(opened(RandomJewel1, 0), "Jewel None A");
	EXPECT_THROW(opened(FreeCoin, 0), std::logic_error);
}

TEST_F(StoreTest, IsSavedByPlaces) {
	Product(JewelToGold1).DoPurchase();
	Product(FreeCoin).DoUse(false);
	const std::string text = store.ToJson(1);
	// Confirms save number 1. What was written with it no longer counts as changed, so the next
	// text is empty.
	store.SetSavedData(1);
	EXPECT_EQ(store.ToJson(2), "") << "nothing changed";

	UserData again;
	StoreData& loaded = again.Get<StoreData>();
	loaded.SetData(text);
	loaded.SetLoadedData();
	EXPECT_EQ(loaded.ToJson(1), "");
	EXPECT_EQ(loaded.GetStoreInfo(JewelToGold1)->totalPurchaseCount, 1);
	EXPECT_FALSE(loaded.GetStoreInfo(FreeCoin)->CanUse());

	UserData third;
	StoreData& odd = third.Get<StoreData>();
	// The place in the array selects the product, so null skips the first one and the object
	// belongs to FreeCoin. Each bad value falls back by itself: no usable date means no wait, -5
	// becomes 0, and the valid 7 is kept.
	odd.SetData(R"([null,{"0":"nonsense","1":-5,"2":"","3":7}])");
	EXPECT_TRUE(odd.GetStoreInfo(FreeCoin)->CanUse());
	EXPECT_EQ(odd.GetStoreInfo(FreeCoin)->purchaseCount, 0);
	EXPECT_EQ(odd.GetStoreInfo(FreeCoin)->totalPurchaseCount, 7);
}
