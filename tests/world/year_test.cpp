/*
 * Plays 61 visits through the server, keeps a tally of its own beside it and compares the two at
 * the end. Each visit first calls collect, which takes what has ended since the last one, then
 * plays matches, starts a research and makes an offer. After the loop, collect runs once more when
 * the last of these have had time to end, and a second closing call must add nothing.
 */
#include "auction/auction_records.h"
#include "data/mail_record.h"
#include "guild/guild_requests.h"
#include "items/item_info.h"
#include "items/random_items.h"
#include "modes/pvp_requests.h"
#include "modes/season_records.h"
#include "net/heartbeat_records.h"
#include "tests/world/world_test.h"

#include <set>

using enum eServerAPIType;

// A player who looks in each sixth day of a year. What he gets is exactly what his matches, researches and offers
// brought.
TEST_F(WorldTest, AYearAddsUp) {
	SaveAs(client, 300);
	RequestCreateGuildClass founding;
	founding.guildName = "MyGuild";
	founding.guildMark = 1;
	ASSERT_EQ(Status(founding), 200);
	std::set<std::pair<ePvPType, std::string>> seasons;
	int64_t researches = 0, offers = 0, wins = 0, rewards = 0, paidHours = 0, ended = 0, jewels = 0, sold = 0;
	const auto collect = [&] {
		client.Call(CheckConnect);
		rewards += int64_t(Util::Deserialize<MailDataClass>(client.Call(RequestPvPReward).text)->mailList.size());
		ended += int64_t(
		    Util::Deserialize<MyAuctionReturnItemClass>(client.Call(RequestReturnMyAuctionItem).text)->items.size());
		const auto proceeds =
		    Util::Deserialize<AssetDataInfoClass>(client.Call(RequestClaimMySoldAuctionProfit).text).value();
		// Each asset counts as one sold offer, so those handed back and those sold together give
		// all that ended.
		for (const AssetInfoClass& asset : proceeds.assets) {
			jewels += asset.amount;
			ended++;
		}
		const auto mails = Util::Deserialize<std::vector<MailInfoClass>>(client.Call(CheckMail).text).value();
		for (const MailInfoClass& mail : mails)
			if (mail.title == "길드 연구")
				paidHours += mail.assetList.at(0).amount / 100'000;
		// The mails are counted by now; left in place, they could be counted again at the next
		// visit.
		client.Call(DeleteMail);
		ASSERT_EQ(client.Save({{0, ""}}), 200);
	};
	Random random(7);
	for (int today = 0; today < 365; today += 6) {
		collect();
		const auto info = Util::Deserialize<PvPInfoClass>(client.Call(GetPvPInfo).text).value();
		for (const ePvPType type : {ePvPType::Season, ePvPType::IntermediateDaily}) {
			const int32_t match = Ask(RequestSearchPvPClass{"", type}).pvpNo;
			if (random.Range(0, 2) == 0 &&
			    client.Call(SendPvPWin, Util::Serialize(RequestSendPvPWinClass{"", match})).status == 200)
				wins++;
			// A set, because two visits can fall into the same season: type and finish date are
			// then equal, and several matches in it still bring one reward.
			seasons.emplace(type, *info.seasonFinishDate[size_t(type) - 1]);
		}
		RequestGuildResearchLevelUpClass research;
		research.researchType = eResearchType::User;
		if (Ask(research).result == eResultLevelUpResult::Ok)
			researches++;
		RequestAddAuctionDataClass offer;
		offer.itemData = Util::Serialize(ItemData::GetRandomJewel(random, eItemQuality::S).ToRecord());
		offer.durationHour = 72;
		offer.assetAmount = today % 2 == 0 ? 100 : 900'000;
		ASSERT_EQ(Ask(offer).result, eAddAuctionResultType::AddSuccess);
		offers++;
		sold += today % 2 == 0;
		ASSERT_EQ(client.Save({{0, ""}}), 200);
		server.clock.Advance(6 * day);
	}
	// Gives the last offers, which run for 72 hours, and the last seasons time to end before the
	// closing collect.
	server.clock.Advance(7 * day);
	collect();
	EXPECT_EQ(rewards, int64_t(seasons.size()));
	EXPECT_EQ(ended, offers);
	EXPECT_EQ(jewels, sold * 100);
	// Visits on days 0, 6, ... 360 make 61, and a research has to succeed at each.
	EXPECT_EQ(researches, 61);
	// Each research must bring 5 units of 100'000 by mail, so 305 in all.
	EXPECT_EQ(paidHours, researches * 5);
	const auto standing = Util::Deserialize<MyPvPInfoClass>(client.Call(GetMyPvPInfo).text).value();
	EXPECT_EQ(standing.totalBattleWin, wins);
	// Two types at 61 visits make 122 matches; one without an accepted win has to count as lost.
	EXPECT_EQ(standing.totalBattleWin + standing.totalBattleLose, 61 * 2);
	collect();
	EXPECT_EQ(rewards, int64_t(seasons.size())) << "once";
	EXPECT_EQ(ended, offers) << "once";
}
