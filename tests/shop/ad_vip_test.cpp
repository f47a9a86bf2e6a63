/*
 * Checks what watched adverts bring: levels with their rates, a gift by mail for a level gained,
 * and an hourly offer that pays once. The levels are tested by setting the record directly. The
 * offers run over a TestLink, whose requests wait until the test answers or loses them.
 */
#include "shop/ad_vip.h"

#include "data/mail_data.h"
#include "shop/random_ad.h"
#include "tests/data/test_link.h"
#include "tests/data/test_player.h"

using enum eADVIPRewardType;

namespace {

struct ADVIPTest : PlayerTest {
	ADVIP& vip = player.Get<ADVIP>();
};

} // namespace

TEST_F(ADVIPTest, HasSevenLevels) {
	// Progress counts from the start of the level to the start of the next. At 300 points level 3
	// has just begun and level 4 starts at 900, hence 0/600.
	struct {
		int32_t points, level;
		const char* progress;
		float stageGold, rebirth;
		int32_t bossTickets, keys;
	} const cases[] = {
	    {1, 1, "1/100(1%)", 0, 0, 0, 0},
	    {100, 2, "0/200(0%)", 0.1f, 0, 0, 0},
	    {300, 3, "0/600(0%)", 0.15f, 0, 0, 0},
	    {900, 4, "0/1300(0%)", 0.2f, 0.1f, 0, 0},
	    {2200, 5, "0/3300(0%)", 0.25f, 0.15f, 0, 0},
	    {5500, 6, "0/5500(0%)", 0.3f, 0.2f, 1, 0},
	    {11000, 7, "MAX", 0.4f, 0.25f, 2, 1},
	};
	for (const auto& one : cases) {
		vip.SetVIPData({.viewedCount = one.points});
		const ADVIPData& data = vip.GetVIPData().value();
		EXPECT_EQ(data.GetVIPLevel(), one.level);
		EXPECT_EQ(data.IsMaxLevel() ? "MAX" : data.GetVIPProgressInfo(), one.progress);
		EXPECT_EQ(vip.GetRewardRate(StageClearGoldIncrease), one.stageGold);
		EXPECT_EQ(vip.GetRewardRate(RebirthPointIncrease), one.rebirth);
		EXPECT_EQ(vip.GetRewardRate(WorldMapDungeonMaxTicketIncrease), one.bossTickets);
		EXPECT_EQ(vip.GetRewardRate(ExplorationMaxTicketIncrease), one.keys);
		EXPECT_EQ(vip.GetRewardRate(RaidMaxTicketIncrease), 0);
	}
}

TEST_F(ADVIPTest, MailsAGiftForEachLevelOnce) {
	EXPECT_FALSE(vip.ClaimReward()) << "nobody has a record by himself";
	// 300 points make level 3, which brings two gifts, as the first level has none. Likewise six
	// claimed gifts are the last at level 7.
	vip.SetVIPData({.viewedCount = 300});
	EXPECT_TRUE(vip.ClaimReward());
	EXPECT_TRUE(vip.ClaimReward());
	EXPECT_EQ(vip.ClaimReward(), eOutcome::NotReached);
	const std::vector<MailInfo*> mails = player.Get<MailData>().GetSortedMailList();
	ASSERT_EQ(mails.size(), 2u);
	vip.SetVIPData({.claimedRewardVIPLevel = 6, .viewedCount = 20000});
	EXPECT_EQ(vip.ClaimReward(), eOutcome::AtMaximum);
}

TEST_F(ADVIPTest, HourlyOffersPayOnce) {
	TestLink link;
	link.replies[eServerAPIType::AdLog] = ""; // without an account of his own
	RandomADOffer& offer = player.Get<RandomADOffer>();
	AssetInfoClass reward;
	int sent = 0;
	const auto take = [&] {
		// Emptied first, so an amount of 0 means that nothing was drawn this time.
		reward = {};
		offer.Take([&](const AssetInfoClass* drawn) { reward = drawn ? *drawn : AssetInfoClass(); });
		link.AnswerAll();
	};
	const auto pay = [&](TestLink::Fate fate = TestLink::Fate::Answered) {
		offer.DoReward([&](bool done) { sent += done; });
		// A refused payment sends nothing, and then there is no request to answer.
		if (!link.waiting.empty())
			link.Answer(fate);
	};
	take();
	EXPECT_EQ(reward.amount, 0) << "nothing has begun them";
	offer.Init();
	link.AnswerAll();
	Wait(59);
	take();
	EXPECT_EQ(reward.amount, 0);
	pay();
	EXPECT_EQ(sent, 0);
	// The 60th second since Init brings the first offer.
	Wait(1);
	take();
	EXPECT_GT(reward.amount, 0);
	// A lost request leaves the offer open. The next payment succeeds, and the one after it adds
	// nothing.
	pay(TestLink::Fate::Lost);
	EXPECT_EQ(sent, 0);
	pay();
	pay();
	EXPECT_EQ(sent, 1);
	EXPECT_EQ(player.Get<MailData>().GetSortedMailList().at(0)->assetList.at(0), reward);
	take();
	EXPECT_EQ(reward.amount, 0) << "the next one comes in an hour";
}
