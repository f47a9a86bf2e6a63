#include "auction/auction_records.h"
#include "data/mail_record.h"
#include "guild/guild_requests.h"
#include "items/item_info.h"
#include "items/random_items.h"
#include "modes/pvp_requests.h"
#include "net/heartbeat_records.h"
#include "tests/world/world_test.h"

#include <numeric>

using enum eServerAPIType;

namespace {

constexpr int32_t gemCount = 12;

// A player whose requests and replies get lost, and whose game can die at any moment. He trades gems, claims rewards
// and founds a guild. What he has is in his saves; the rest of it has to be with the server.
class UnluckyTrader {
public:
	// What his game holds in its memory.
	struct Goods {
		std::vector<int32_t> gems;
		std::vector<int64_t> purchases;
		int32_t jewels = 0;
		int32_t rewards = 0;
		bool hasGuild = false;
		FIELDS(Goods, gems, purchases, jewels, rewards, hasGuild)
	};

	explicit UnluckyTrader(TestClient::Network network) : client(std::move(network)) {
		Random dice(3);
		for (int32_t gem = 0; gem < gemCount; gem++)
			items.push_back(Util::Serialize(ItemData::GetRandomJewel(dice, eItemQuality::S).ToRecord()));
		had.gems.resize(gemCount);
		std::iota(had.gems.begin(), had.gems.end(), 0);
	}

	void Play(int steps) {
		for (int step = 0; step < steps; step++) {
			client.sendsAgain = random() % 2 == 0;
			if (std::exchange(client.missedReply, false) && random() % 2 == 0)
				Load();
			switch (random() % 10) {
			case 0:
				Load();
				break;
			case 1:
			case 2:
			case 3:
				Save();
				break;
			case 4:
			case 5:
				Offer();
				break;
			case 6:
				Cancel();
				break;
			case 7:
				Buy();
				break;
			case 8:
				if (random() % 5 == 0) // finding an opponent takes longest
					Fight();
				break;
			default:
				Claim();
			}
		}
	}

	void Load() {
		client.token.clear();
		ServerReply reply;
		do
			reply = client.Call(LoadUserData);
		while (reply.lost);
		const Bundle bundle = *Util::Deserialize<Bundle>(reply.text);
		const auto record = Util::Deserialize<UserSaveDataOrgClass>(bundle.at(0)).value();
		client.token = record.saveToken;
		client.userNo = record.no;
		if (const auto saved = Util::Deserialize<std::vector<Goods>>(bundle.at(7)); saved && !saved->empty())
			had = saved->front();
	}
	void Save() { client.Save({{7, Util::Serialize(std::vector{had})}}); }
	// Requests are counted by the game's clock.
	void SaveWithClockAhead(int64_t days) {
		const int64_t right = client.number;
		client.number += days * 86'400'000'000;
		Load();
		Save();
		client.number = right;
		Load();
	}

	TestClient client;
	std::vector<std::string> items; // of his gems
	Goods had;

private:
	template<class Request>
	std::optional<typename Request::Reply> Ask(const Request& request) {
		const ServerReply reply = client.Call(Request::api, Util::Serialize(request));
		return reply.status == 200 ? Util::Deserialize<typename Request::Reply>(reply.text) : std::nullopt;
	}

	void Offer() {
		if (had.gems.empty())
			return;
		RequestAddAuctionDataClass offer;
		offer.itemType = eItemTypeForAuction::Jewel;
		offer.itemData = items[size_t(had.gems.back())];
		offer.durationHour = 72;
		offer.assetAmount = random() % 2 == 0 ? 100 : 800'000;
		const auto reply = Ask(offer);
		if (reply && reply->result == eAddAuctionResultType::AddSuccess)
			had.gems.pop_back();
	}
	void TakeBack(const std::string& item) {
		had.gems.push_back(int32_t(std::ranges::find(items, item) - items.begin()));
	}
	void Cancel() {
		const auto own = Ask(RequestAuctionDataClass{0, true, 0, {}, {}, 0});
		if (!own || own->auctionDataList.empty())
			return;
		const AuctionInfoClass& offer = own->auctionDataList[0];
		const auto reply = Ask(RequestAuctionClass{eRequestAuctionStateType::Cancel, offer.no});
		if (reply && reply->resultAuctionState == eResultAuctionStateType::Ok)
			TakeBack(offer.itemData);
	}
	void Buy() {
		const auto market = Ask(RequestAuctionDataClass());
		if (!market)
			return;
		const auto reply = Ask(RequestAuctionClass{eRequestAuctionStateType::Purchase, market->auctionDataList[0].no});
		if (reply && reply->resultAuctionState == eResultAuctionStateType::Ok)
			had.purchases.push_back(market->auctionDataList[0].no);
	}
	void Fight() {
		if (const auto match = Ask(RequestSearchPvPClass{"", ePvPType::BeginnerDaily}))
			client.Call(SendPvPWin, Util::Serialize(RequestSendPvPWinClass{"", match->pvpNo}));
		RequestCreateGuildClass founding;
		founding.guildName = "Unlucky";
		founding.guildMark = 1;
		had.hasGuild |= client.Call(CreateGuild, Util::Serialize(founding)).status == 200;
	}
	void Claim() {
		client.Call(CheckConnect); // a master who stays away is none for long
		if (const ServerReply reply = client.Call(RequestReturnMyAuctionItem); reply.status == 200)
			std::ranges::for_each(Util::Deserialize<MyAuctionReturnItemClass>(reply.text)->items,
			                      [&](const std::string& item) { TakeBack(item); });
		if (const ServerReply reply = client.Call(RequestClaimMySoldAuctionProfit); reply.status == 200)
			std::ranges::for_each(Util::Deserialize<AssetDataInfoClass>(reply.text)->assets,
			                      [&](const AssetInfoClass& asset) { had.jewels += int32_t(asset.amount); });
		if (const ServerReply reply = client.Call(RequestPvPReward); reply.status == 200)
			had.rewards += int32_t(Util::Deserialize<MailDataClass>(reply.text)->mailList.size());
	}

	std::mt19937 random{5};
};

} // namespace

TEST_F(WorldTest, LossesLoseAndDoubleNoGoods) {
	std::mt19937 chance{3};
	bool isUnlucky = true;
	const ServerReply lost{0, "", true};
	UnluckyTrader player([&](const std::string& path, const std::string& body) {
		if (isUnlucky && chance() % 5 == 0)
			return lost;
		const ServerReply reply = server->Answer(path, body);
		if (isUnlucky && chance() % 200 == 0)
			server.Start();
		return isUnlucky && chance() % 5 == 0 ? lost : reply;
	});
	player.Load();
	for (int round = 0; round < 15; round++) {
		if (round % 5 == 0)
			player.SaveWithClockAhead(std::array{1, 8, 365}[size_t(round) / 5]);
		isUnlucky = true;
		for (int part = 0; part < 10; part++) {
			player.Play(20);
			server.clock.Advance(double(chance() % 20'000));
		}
		isUnlucky = false;
		player.Load();
		const int32_t number = player.client.userNo;
		const auto read = [&](const char* sql, const auto&... values) {
			return int32_t(server->GetDatabase().ReadNumber(sql, number, values...));
		};
		SCOPED_TRACE(round);
		const UnluckyTrader::Goods& had = player.had;
		for (int32_t gem = 0; gem < gemCount; gem++)
			EXPECT_EQ(std::ranges::count(had.gems, gem) +
			              read("SELECT COUNT(*) FROM auction WHERE account = ? AND item = ? AND cancelled = 0 AND "
			                   "(claimed = 0 OR sale > 0)",
			                   player.items[size_t(gem)]),
			          1)
			    << gem;
		EXPECT_EQ(had.jewels, read("SELECT SUM(price) FROM auction WHERE account = ? AND sale > 0 AND claimed <> 0"));
		EXPECT_EQ(int32_t(had.purchases.size()), read("SELECT COUNT(*) FROM auction WHERE buyer = ? AND boughtBy = 0"));
		EXPECT_EQ(had.rewards, read("SELECT COUNT(*) FROM rating WHERE account = ? AND reward <> 0"));
		EXPECT_EQ(had.hasGuild, read("SELECT COUNT(*) FROM guild_member WHERE account = ?") == 1);
	}
	EXPECT_GT(player.had.rewards, 5);
	EXPECT_GT(player.had.jewels, 200);
	EXPECT_TRUE(player.had.hasGuild);
}
