/*
 * Tests how goods are handed out: free claims, payments for adverts and purchases for jewels or
 * honor points. Claim and Buy of the fixture pass the same callback to the store, and Finish then
 * runs the optional step in between and answers all waiting requests. The callback keeps the
 * outcome and the first amount, which the tests compare with balances, mails and boosts.
 */
#include "shop/store.h"

#include "data/mail_data.h"
#include "items/item_rewards.h"
#include "items/user_artifact_data.h"
#include "shop/buff_manager.h"
#include "shop/store_data.h"
#include "tests/data/test_link.h"
#include "tests/data/test_player.h"

using enum eStoreItemID;
using enum eOutcome;
using Fate = TestLink::Fate;

namespace {

struct StoreGoods : PlayerTest {
	StoreInfo& Product(eStoreItemID id) { return *player.Get<StoreData>().GetStoreInfo(id); }
	size_t Mails() { return player.Get<MailData>().GetSortedMailList().size(); }
	// The rewards of all mails.
	std::vector<AssetInfoClass> Mailed() {
		std::vector<AssetInfoClass> all;
		for (const MailInfo* mail : player.Get<MailData>().GetSortedMailList())
			all.insert(all.end(), mail->assetList.begin(), mail->assetList.end());
		return all;
	}
	// A boost that has run out counts as zero, whatever negative number the save data gives.
	int64_t SpeedTime() { return std::max<int64_t>(player.userSaveData.GetRemainSecForSpeed(), 0); }

	// How it ends, once the server has answered what it was asked.
	eOutcome Finish(Fate fate) {
		// Runs while the request is still open, so a test can spend the money before the answer.
		if (meanwhile)
			meanwhile();
		while (!link.waiting.empty())
			link.Answer(fate);
		return told;
	}
	eOutcome Claim(eStoreItemID id, Fate fate = Fate::Answered) {
		Store::Claim(player, Product(id), take);
		return Finish(fate);
	}
	eOutcome Buy(eStoreItemID id, int32_t count = 1, Fate fate = Fate::Answered) {
		Store::Buy(player, Product(id), count, take);
		return Finish(fate);
	}

	TestLink link;
	int64_t& jewels = Asset(eAssetType::Jewel);
	int64_t& gold = Asset(eAssetType::Gold);
	int64_t& honor = Asset(eAssetType::HonorPoint);
	// Neither told nor given is reset between calls. They hold what the last callback reported.
	eOutcome told = NotNow;
	int64_t given = 0;
	const Store::Then take = [this](const Outcome& outcome, const std::vector<AssetInfoClass>& rewards) {
		told = outcome.kind;
		given = rewards.empty() ? 0 : rewards[0].amount;
	};
	std::function<void()> meanwhile;
};

} // namespace

TEST_F(StoreGoods, WhatIsFreeComesOnceInItsTime) {
	gold = 0;
	EXPECT_EQ(Claim(FreeCoin), Done);
	EXPECT_EQ(given, 5000);
	EXPECT_EQ(Claim(FreeCoin), NotNow);
	EXPECT_EQ(gold, 5000);
	// One second more than the 30 minutes, because at exactly 1800 seconds the product still
	// waits.
	Wait(1801);
	EXPECT_EQ(Claim(FreeCoin), Done);
	EXPECT_EQ(gold, 10'000);

	EXPECT_EQ(Claim(FreeSpeed2X), Done);
	EXPECT_EQ(SpeedTime(), 1200);
	EXPECT_EQ(Claim(RandomMaterialBoxA), Done);
	EXPECT_EQ(Mails(), 2u) << "three materials in each";
	// Claim gives only what is free. Products paid by an advert, with jewels or with gold are
	// refused, so they cannot be had without their price.
	for (const eStoreItemID product : {AdvertisementJewel, JewelToGold1, GoldToSilver1})
		EXPECT_EQ(Claim(product), NotOffered);
}

TEST_F(StoreGoods, AFreeBoxWaitsForTheServer) {
	EXPECT_EQ(Claim(RandomArmorB, Fate::Lost), NoNetwork);
	link.refuses = true;
	EXPECT_EQ(Claim(RandomArmorB), NoNetwork);
	link.refuses = false;
	EXPECT_EQ(Mails(), 0u);
	EXPECT_TRUE(Product(RandomArmorB).CanUse()) << "nothing is lost";
	// This claim is still unanswered when the next one begins. Finish then answers both: one
	// brings the box and starts the wait, and the one that reports last finds the wait running. A
	// test made only before the request would let both through.
	Store::Claim(player, Product(RandomArmorB), take);
	EXPECT_EQ(Claim(RandomArmorB), NotNow) << "the second of two taps";
	EXPECT_EQ(Mails(), 1u);
}

TEST_F(StoreGoods, AnAdvertPaysOnceInItsTime) {
	jewels = 0;
	EXPECT_EQ(Store::PayAdvert(player, Product(AdvertisementJewel)).kind, Done);
	EXPECT_EQ(Store::PayAdvert(player, Product(AdvertisementJewel)).kind, NotNow);
	EXPECT_EQ(jewels, 70);
	// The jewels are already there while this request still waits, so an advert pays without the
	// server's answer.
	EXPECT_EQ(link.waiting.front().data, R"({"1":65})");
	EXPECT_EQ(Store::PayAdvert(player, Product(AdvertisementSpeed3X)).kind, Done);
	EXPECT_EQ(SpeedTime(), 1200);
	EXPECT_TRUE(player.Get<BuffManager>().IsEnable(eBuffMenuType::Speed));
	EXPECT_EQ(Store::PayAdvert(player, Product(FreeCoin)).kind, NotOffered);
}

TEST_F(StoreGoods, GoodsAreSoldInNumbers) {
	struct Sale {
		eStoreItemID product;
		int32_t count;
		int64_t price;
		int64_t given;
	};
	gold = 0;
	// Price and given are totals for the whole count: three of JewelToGold2 cost 3 * 1000 jewels
	// and bring 3 * 3,000,000 gold. The second sale brings 150,000,000,000, which does not fit
	// into 32 bits. Boosts are counted in seconds, so three days are 259,200.
	for (const Sale& sale : {Sale{JewelToGold2, 3, 3000, 9'000'000},
	                         {JewelToGold4, 1000, 50'000'000, 150'000'000'000},
	                         {Speed3x, 3, 600, 259'200},
	                         {GoldBuff, 2, 600, 172'800},
	                         {JewelResetTicket, 2, 1000, 2},
	                         {ReturnTicketJewel, 2, 2000, 2}}) {
		// The player has exactly the price, so a balance of zero afterwards proves the total that
		// was charged.
		jewels = sale.price;
		EXPECT_EQ(Buy(sale.product, sale.count), Done);
		EXPECT_EQ(given, sale.given);
		EXPECT_EQ(jewels, 0);
	}
	EXPECT_EQ(gold, 150'009'000'000);
	EXPECT_EQ(SpeedTime(), 259'200);
	EXPECT_EQ(Asset(eAssetType::ResetTicket), 2);
}

TEST_F(StoreGoods, TheBuyerGetsAllOrPaysNothing) {
	// One jewel short of three at 100 each, but enough for two. The purchase of two further down
	// can therefore fail only because its answer is lost.
	jewels = 299;
	honor = 1'000'000;
	EXPECT_EQ(Buy(JewelToGold1, 3), NotEnoughAsset);
	EXPECT_EQ(Buy(JewelToGold1, 2, Fate::Lost), NoNetwork);
	EXPECT_EQ(Buy(JewelToGold1, 0), NotOffered);
	EXPECT_EQ(Buy(JewelToGold1, 1001), NotOffered);
	EXPECT_EQ(Buy(IncreaseMaxCountForPvPTicket, 2), NotOffered) << "one at a time";
	for (const eStoreItemID product : {FreeCoin, RandomWeaponB, StageJump100B, IslandTicket})
		EXPECT_EQ(Buy(product), NotOffered);
	// 101 boxes would cost 30,300 of the 1,000,000 points, so it is the count that is refused; 100
	// are still allowed.
	EXPECT_EQ(Buy(RandomWeaponAS1, 101), NotOffered);
	// Two cost 200, so 199 is one short when the answer comes, although 299 sufficed at the
	// request.
	meanwhile = [&] { jewels = 199; };
	EXPECT_EQ(Buy(JewelToGold1, 2), NotEnoughAsset) << "it was spent until the answer came";
	EXPECT_EQ(jewels, 199);
	EXPECT_EQ(gold, 0);
	EXPECT_EQ(honor, 1'000'000);
	EXPECT_EQ(Mails(), 0u);
}

TEST_F(StoreGoods, BoxesComeThreeInAMail) {
	// Mails are not removed between the cases, so the expected number is a running total: 3, 4, 5
	// and 39.
	size_t mails = 0;
	for (const auto& [count, more] : {std::pair(7, 3), {3, 1}, {1, 1}, {100, 34}}) {
		honor = 1'000'000;
		EXPECT_EQ(Buy(RandomWeaponAS1, count), Done);
		EXPECT_EQ(honor, 1'000'000 - 300 * count);
		EXPECT_EQ(Mails(), mails += size_t(more));
	}
	EXPECT_EQ(Mailed().size(), 111u);
	for (const AssetInfoClass& reward : Mailed()) {
		const ItemInfo item = Util::ToItem(reward).value();
		EXPECT_TRUE(item.IsWeapon() && item.itemQuality >= eItemQuality::A);
	}
}

TEST_F(StoreGoods, HonourBuysRoomForTickets) {
	honor = 1000;
	const int32_t most = player.userSaveData.maxPvPTicketCount;
	EXPECT_EQ(Buy(IncreaseMaxCountForPvPTicket), Done);
	EXPECT_EQ(Buy(IncreaseMaxCountForPvPTicket), Done);
	// The third is refused for its number and not for its price, as 800 points remain.
	EXPECT_EQ(Buy(IncreaseMaxCountForPvPTicket), NotOffered);
	EXPECT_EQ(player.userSaveData.maxPvPTicketCount, most + 2);
	EXPECT_EQ(honor, 800) << "its price rises one purchase late";
}

TEST_F(StoreGoods, TheSmallExchangeCountsItsDay) {
	jewels = 10'000;
	Buy(JewelToGold1, 2);
	Buy(JewelToGold1, 3);
	// Pieces are counted, not purchases: 2 and 3 make 5. After a day the count starts anew, so the
	// next single piece makes 1.
	EXPECT_EQ(Product(JewelToGold1).purchaseCount, 5);
	Wait(86'400);
	Buy(JewelToGold1, 1);
	EXPECT_EQ(Product(JewelToGold1).purchaseCount, 1);
}

TEST_F(StoreGoods, TheRingAddsGold) {
	UserArtifactData& artifacts = player.Get<UserArtifactData>();
	for (UserArtifactInfo* const artifact : artifacts.GetAllArtifactList()) {
		if (artifact->row->abilityType != eArtifactAbilityType::AbundanceRing)
			continue;
		// The ring has to be owned and allocated before the exchange for its bonus to count.
		artifact->DoPurchase();
		artifacts.SetAllocated(*artifact);
		jewels = 10'000;
		gold = 0;
		EXPECT_EQ(Buy(JewelToGold2, 10), Done);
		// Ten pieces bring 30,000,000, and the ring adds its value as a share of that, rounded to
		// a whole number. A value of 0.1 would add 3,000,000.
		EXPECT_EQ(gold, 30'000'000 + std::llround(double(artifact->GetValue()) * 30'000'000));
		EXPECT_GT(gold, 30'000'000);
		return;
	}
	FAIL() << "there is no such ring";
}
