#include "auction/auction_records.h"
#include "data/event_record.h"
#include "guild/guild_requests.h"
#include "items/item_info.h"
#include "items/random_items.h"
#include "modes/pvp_requests.h"
#include "net/heartbeat_records.h"
#include "social/chat_requests.h"
#include "tests/world/world_test.h"

namespace {

struct WrongClock : WorldTest, testing::WithParamInterface<int> {
	WrongClock() { SaveAs(client, 600); }

	std::string Now() { return Util::ToTimeText(server->Now()); }
	UserGuildInfoClass Guild() { return Ask(RequestGuildInfoClass()); }
	SafeList<ChatInfo> Chat() {
		RequestChatListClass request;
		request.communityLang = "EN";
		return Ask(request).chatList;
	}
	SafeList<EventInfoClass> Events() {
		return Util::Deserialize<EventDataClass>(client.Call(eServerAPIType::GetEventListEx).text)->eventInfoList;
	}
	SafeList<BattleLogInfoClass> Attacks() {
		return Ask(RequestBattleLogClass{"", eBattleLogType::Defence}).battleLogList;
	}
	SafeList<AuctionInfoClass> Offers(bool own) {
		return Ask(RequestAuctionDataClass{0, own, 0, {}, {}, 0}).auctionDataList;
	}
	CheckConnectClass Beat() {
		return Util::Deserialize<CheckConnectClass>(client.Call(eServerAPIType::CheckConnect).text).value();
	}
	void Save() { ASSERT_EQ(client.Save({{0, ""}}), 200); }
	void Offer(int32_t price) {
		RequestAddAuctionDataClass offer;
		offer.itemData = Util::Serialize(ItemData::GetRandomJewel(random, eItemQuality::S).ToRecord());
		offer.durationHour = 72;
		offer.assetAmount = price;
		ASSERT_EQ(Ask(offer).result, eAddAuctionResultType::AddSuccess);
	}
	// All that a player looks at.
	void LookAround() {
		Beat();
		Guild();
		Chat();
		Events();
		Attacks();
		Offers(false);
		client.Call(eServerAPIType::RequestClaimMySoldAuctionProfit);
		returned +=
		    Util::Deserialize<MyAuctionReturnItemClass>(client.Call(eServerAPIType::RequestReturnMyAuctionItem).text)
		        ->items.size();
		Save();
	}

	Random random{3};
	size_t returned = 0; // of his offers
};

} // namespace

TEST_P(WrongClock, LeavesNothingBehind) {
	const double ahead = GetParam() * day;
	RequestCreateGuildClass founding;
	founding.guildName = "MyGuild";
	founding.guildMark = 1;
	ASSERT_EQ(Status(founding), 200);
	Offer(800'000);
	LookAround();
	server.clock.Advance(hour);
	LookAround();
	const UserGuildInfoClass guild = Guild();

	server.clock.Advance(ahead);
	server.Start();
	client.Load();
	LookAround();
	Offer(700'000);
	LookAround();
	server.clock.Advance(hour - ahead);
	server.Start();
	client.Load();

	EXPECT_EQ(Guild().guildNo, guild.guildNo);
	EXPECT_EQ(Guild().guildMasterNo, client.userNo);
	for (const GuildUserInfo& member : Guild().guildMemerList)
		EXPECT_FALSE(member.userNickName.empty());
	const int32_t lastLine = Chat().back().chatNo, lastEvent = Events().back().eventNo;
	const int32_t lastOffer = Beat().lastAuctionNo;
	for (const ChatInfo& line : Chat())
		EXPECT_LE(line.date, Now());
	EXPECT_EQ(Offers(true).size(), GetParam() < 3 ? 2u : 1u);
	server.clock.Advance(3 * hour);
	EXPECT_GT(Chat().back().chatNo, lastLine);
	EXPECT_GT(Events().back().eventNo, lastEvent);
	EXPECT_GT(Beat().lastAuctionNo, lastOffer);
	const auto offers = Offers(false);
	EXPECT_EQ(offers.size(), 20u);
	for (const AuctionInfoClass& offer : offers)
		EXPECT_LE(Util::GetDiffSec(offer.endTime, Now()), 336 * 3'600);

	const std::string lastAttack = Attacks().front().date;
	EXPECT_LE(lastAttack, Now());
	server.clock.Advance(3 * day);
	LookAround();
	EXPECT_GT(Attacks().front().date, lastAttack);
	EXPECT_TRUE(Offers(true).empty());
	EXPECT_EQ(returned, 2u);
}

// Neither for the time until he left one by the wrong clock.
TEST_P(WrongClock, KeepsNobodyOutOfGuilds) {
	const auto join = [&] {
		const auto guilds = Ask(RequestGuildListClass{"", eSupportLanguage::English}).guildList;
		const auto open = std::ranges::find(guilds, false, &GuildListInfoClass::guildManualJoin);
		return Ask(RequestGuildJoinClass{"", open->no}).result;
	};
	ASSERT_EQ(join(), eRequestGuildJoinResult::SuccessJoinImmediately);
	Save();
	server.clock.Advance(GetParam() * day);
	ASSERT_EQ(Status(RequestLeaveGuild()), 200);
	Save();
	server.clock.Advance(-GetParam() * day);
	client.Load();
	EXPECT_EQ(join(), eRequestGuildJoinResult::Error);
	server.clock.Advance(day);
	EXPECT_EQ(join(), eRequestGuildJoinResult::SuccessJoinImmediately);
}

INSTANTIATE_TEST_SUITE_P(AheadByDays, WrongClock, testing::Values(1, 8, 365));
