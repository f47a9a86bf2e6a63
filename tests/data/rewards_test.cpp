/*
 * Checks how rewards reach a player and what becomes of those that can't. AddItem gives a single
 * reward and leaves the rest in the caller's record, while GiveRewards takes a list and puts every
 * rest into one mail. Items go through a small bag that the tests register as the grant for Item,
 * and the signals for a full bag and a sent mail are written into one text, which shows their
 * order and number.
 */
#include "data/rewards.h"

#include "data/data_manager.h"
#include "data/mail_data.h"
#include "data/my_player.h"
#include "data/signals.h"
#include "engine/game.h"

#include <gtest/gtest.h>

namespace {

using enum eAssetType;

AssetInfoClass Reward(eAssetType type, int64_t amount) {
	AssetInfoClass reward;
	reward.assetType = type;
	reward.amount = amount;
	return reward;
}

// A bag with room for five pieces.
int64_t room = 5;
// Takes as many pieces as there is room for and returns the rest, so 0 means that all were taken.
int64_t GiveItem(UserData&, const AssetInfoClass& reward) {
	const int64_t given = std::min(room, reward.amount);
	room -= given;
	return reward.amount - given;
}

struct Rewards : testing::Test {
	Rewards() {
		// The room is a global that outlives each test, so it has to be filled up again here.
		room = 5;
		game.clock.MoveByHand(1'800'000'000);
		DataManager::Instance().userData = std::make_unique<UserData>();
		PlayerSignals& signals = PlayerSignals::Current();
		signals.bagFull.Connect(&listener, [this] { notices += "full "; });
		signals.rewardMailed.Connect(&listener, [this] { notices += "mailed "; });
	}

	Game game;
	Object listener;
	std::string notices;
	const RegisterGrant items{Item, &GiveItem};
};

} // namespace

TEST_F(Rewards, WhatDoesNotFitStaysInTheRecord) {
	AssetInfoClass sword = Reward(Item, 0);
	EXPECT_TRUE(Util::AddItem(MyPlayer(), sword, "Test"));
	EXPECT_EQ(room, 4) << "an item without an amount is one piece";
	// The sword took one of five places, so four of the seven potions fit and three stay in the
	// record.
	AssetInfoClass potions = Reward(Item, 7);
	EXPECT_FALSE(Util::AddItem(MyPlayer(), potions, "Test"));
	EXPECT_EQ(potions.amount, 3);
	EXPECT_EQ(notices, "full ");

	AssetInfoClass ticket = Reward(SingleBossTicket, 2);
	EXPECT_FALSE(Util::AddItem(MyPlayer(), ticket, "Test")) << "nobody keeps these yet";
	EXPECT_EQ(ticket.amount, 2);

	AssetInfoClass gold = Reward(Gold, 20);
	EXPECT_TRUE(Util::AddItem(MyPlayer(), gold, "Test"));
	// Unlike items that don't fit, a reward given in full keeps its amount in the record.
	EXPECT_EQ(gold.amount, 20) << "the caller can still show it";
	EXPECT_EQ(MyPlayer().GetAssetAmount(Gold), 20);
}

TEST_F(Rewards, TheRestOfAListIsMailed) {
	// Five of the seven items fit and two are left. Nobody takes a Character, so it goes whole
	// into the same mail, and the bag gives no notice of its own.
	Util::GiveRewards(MyPlayer(), {Reward(Jewel, 10), Reward(Item, 7), Reward(Speed, 60), Reward(Character, 1)},
	                  "Test");
	EXPECT_EQ(notices, "mailed ");
	EXPECT_EQ(MyPlayer().GetAssetAmount(Jewel), 10);
	EXPECT_EQ(MyPlayer().userSaveData.GetRemainSecForSpeed(), 60);
	const std::vector<MailInfo*> mails = Mine<MailData>().GetSortedMailList();
	ASSERT_EQ(mails.size(), 1u);
	ASSERT_EQ(mails[0]->assetList.size(), 2u);
	EXPECT_EQ(mails[0]->assetList[0].amount, 2);
	EXPECT_EQ(mails[0]->assetList[1].assetType, Character);

	// Emptied so that the next list can show that it causes no notice at all.
	notices.clear();
	Util::GiveRewards(MyPlayer(), {Reward(GoldBuff, 600)}, "Test");
	EXPECT_EQ(notices, "");
	EXPECT_EQ(MyPlayer().userSaveData.GetRemainSecForGoldBuff(), 600);
}
