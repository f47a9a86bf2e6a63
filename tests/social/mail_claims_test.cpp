/*
 * Checks what a claim takes out of a mail and what it leaves there. Each test sends mails to the
 * player, sometimes with a full bag, and compares the returned list of rewards, written as type
 * and amount, with the mails that remain. Rewards that cannot be taken must stay, while the rest
 * of the same mail is still paid out.
 */
#include "social/mail_claims.h"

#include "data/mail_data.h"
#include "data/rewards.h"
#include "items/inventory_manager.h"
#include "items/item_rewards.h"
#include "items/random_items.h"
#include "tests/data/test_player.h"

using enum eAssetType;

namespace {

struct MailClaimsTest : PlayerTest {
	static AssetInfoClass Jewels(int64_t amount) { return {.assetType = Jewel, .amount = amount}; }
	static AssetInfoClass Unknown() { return {.assetType = Item, .amount = 1, .itemID = 99'999}; }
	AssetInfoClass Sword() { return Util::ToReward(ItemData::GetRandomWeapon(game.random, eItemQuality::A)); }

	void Send(std::vector<AssetInfoClass> rewards) { Util::SendMail(player, "mail", std::move(rewards)); }
	void FillBag() {
		InventoryManager& bag = player.Get<InventoryManager>();
		// AddItem returns 0 as long as the item found room, so the loop ends with the first one
		// that did not.
		while (bag.AddItem(ItemData::GetRandomWeapon(game.random, eItemQuality::C)) == 0) {
		}
	}
	std::vector<MailInfo*> Mails() { return player.Get<MailData>().GetSortedMailList(); }
	static std::string Text(const std::vector<AssetInfoClass>& rewards) {
		std::string text;
		for (const AssetInfoClass& reward : rewards)
			text += std::string(EnumName(reward.assetType)) + std::to_string(reward.amount) + " ";
		return text;
	}
};

} // namespace

TEST_F(MailClaimsTest, WhatDoesNotFitStaysInTheMail) {
	FillBag();
	Asset(Jewel) = 0;
	Send({Sword(), Jewels(300)});
	// The result names only what was really received. The sword comes first in the mail but does
	// not stop the jewels behind it.
	EXPECT_EQ(Text(Util::ClaimMail(player, *Mails()[0])), "Jewel300 ");
	EXPECT_EQ(Asset(Jewel), 300);
	ASSERT_EQ(Mails().size(), 1u);
	EXPECT_EQ(Text(Mails()[0]->assetList), "Item1 ");
	EXPECT_EQ(Text(Util::ClaimMail(player, *Mails()[0])), "");
}

TEST_F(MailClaimsTest, AnUnknownItemWaitsForAClientThatKnowsIt) {
	Send({Unknown(), Jewels(5)});
	Send({Jewels(7)});
	int full = 0;
	PlayerSignals::Current().bagFull.Connect(&player, [&] { full++; });
	// The jewels of both mails are added up, 5 + 7 = 12, and the mail emptied by this is gone.
	EXPECT_EQ(Text(Util::ClaimAllMails(player)), "Jewel12 ");
	// An item that cannot be given for want of knowledge must not tell the player that his bag is
	// full.
	EXPECT_EQ(full, 0);
	ASSERT_EQ(Mails().size(), 1u);
	EXPECT_EQ(Mails()[0]->assetList.at(0).itemID, 99'999);
}

TEST_F(MailClaimsTest, AllMailsTogether) {
	const AssetInfoClass metal = Util::ToReward(ItemInfo(eItemID::Metal, eItemQuality::A));
	const AssetInfoClass sword = Sword();
	Send({metal, sword});
	Send({Jewels(100)});
	Send({Jewels(100), {.assetType = Gold, .amount = 9}});
	Send({metal, sword});
	// Assets come first and are summed over all mails, 100 + 100 jewels. The metal stacks to 2,
	// but the swords stay two entries even though they are equal.
	EXPECT_EQ(Text(Util::ClaimAllMails(player)), "Jewel200 Gold9 Item2 Item1 Item1 ");
	EXPECT_TRUE(Mails().empty());

	constexpr int64_t most = std::numeric_limits<int64_t>::max();
	Send({Jewels(most)});
	Send({Jewels(most - 60)});
	// The sum would overflow int64_t, so it stops at the largest value instead of turning
	// negative.
	EXPECT_EQ(Text(Util::ClaimAllMails(player)), Text({Jewels(most)}));

	// The first item without room ends it; what is no item came before.
	FillBag();
	for (int i = 0; i < 3; i++)
		Send({Sword()});
	Send({Jewels(1)});
	EXPECT_EQ(Text(Util::ClaimAllMails(player)), "Jewel1 ");
	EXPECT_EQ(Mails().size(), 3u);
}
