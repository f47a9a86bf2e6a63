#include "data/data_manager.h"
#include "data/jewel_log.h"
#include "data/signals.h"
#include "engine/game.h"
#include "engine/preferences.h"

#include <gtest/gtest.h>

namespace {

using enum eAssetType;

struct PlayerAssets : testing::Test {
	PlayerAssets() {
		DataManager::Instance().userData = std::make_unique<UserData>();
		PlayerSignals::Current().assetChanged.Connect(&listener,
		                                              [this](const AssetChange& change) { changes.push_back(change); });
	}

	// The jewel log as the next save would send it.
	std::vector<RecordAssetInfoClass> Log() {
		const std::string text = player().Get<RecordAssetLogData>().ToJson(++bundle);
		return Util::Deserialize<std::vector<RecordAssetInfoClass>>(text).value_or(std::vector<RecordAssetInfoClass>());
	}

	UserData& player() { return *DataManager::Instance().userData; }

	Game game;
	Object listener;
	std::vector<AssetChange> changes;
	int64_t bundle = 0;
};

} // namespace

TEST_F(PlayerAssets, StayBetweenNothingAndTheirLimit) {
	constexpr int64_t most = std::numeric_limits<int64_t>::max();
	const struct {
		eAssetType type;
		int64_t held;
		int64_t change;
		int64_t now;
	} cases[] = {
	    {Gold, 100, 50, 150},      {Gold, 100, -150, 0},  {Gold, most - 1, 5, most}, {Jewel, 5, -most - 1, 0},
	    {DungeonTicket, 3, 10, 4}, {PvPTicket, 2, 10, 3}, {AdSkipTicket, 4, 2, 5},   {ResetTicket, 4, 200, 204},
	};
	for (const auto& [type, held, change, now] : cases) {
		player().userSaveData.asset[size_t(type)] = held;
		player().IncreaseAsset(type, change);
		EXPECT_EQ(player().GetAssetAmount(type), now) << EnumName(type) << " " << change;
		EXPECT_EQ(changes.back().before, held);
		EXPECT_EQ(changes.back().change, change);
	}
	EXPECT_THROW(player().IncreaseAsset(Item, 1), std::logic_error);
}

TEST_F(PlayerAssets, APriceIsPaidWhollyOrNotAtAll) {
	player().userSaveData.asset[size_t(Gold)] = 100;
	EXPECT_FALSE(player().ConsumeAsset(Gold, 101));
	EXPECT_TRUE(changes.empty());
	EXPECT_TRUE(player().ConsumeAsset(Gold, 60));
	EXPECT_FALSE(player().ConsumeAsset(Gold, 60));
	EXPECT_FALSE(player().ConsumeAsset(Gold, std::numeric_limits<int64_t>::min()));
	EXPECT_EQ(player().GetAssetAmount(Gold), 40);
	EXPECT_FALSE(player().ConsumeAsset(Item, 1));
}

TEST_F(PlayerAssets, TheShopRaisesTheLimitOfTickets) {
	player().SetMaxDungeonTicket(9);
	player().SetMaxPvPTicket(5);
	player().IncreaseAsset(DungeonTicket, 20);
	player().IncreaseAsset(PvPTicket, 20);
	EXPECT_EQ(player().GetAssetAmount(DungeonTicket), 8);
	EXPECT_EQ(player().GetAssetAmount(PvPTicket), 5);
}

TEST_F(PlayerAssets, TheLogOfJewelsHoldsWhatTheServerAskedForAndMails) {
	player().IncreaseAsset(Jewel, 100, "Quest");
	player().IncreaseAsset(Gold, 100, "MailItem: gold");
	player().IncreaseAsset(Jewel, 10, "MailItem: jewels(10)");
	player().userSaveData.recordAssetLog = true;
	EXPECT_TRUE(player().ConsumeAsset(Jewel, 50, "Store"));

	const std::vector<RecordAssetInfoClass> log = Log();
	ASSERT_EQ(log.size(), 2u);
	EXPECT_EQ(log[0].from, "MailItem: jewels(10)");
	EXPECT_EQ(log[0].holding, 100);
	EXPECT_EQ(log[1].recordAssetType, eRecordAssetType::Consume);
	EXPECT_EQ(log[1].changeAmount, -50);
	EXPECT_TRUE(Log().empty()) << "it is on its way";
	player().SetFailedData(1);
	EXPECT_EQ(Log().size(), 2u);
}

TEST_F(PlayerAssets, OnlyTheLocalPlayersChangesAreHeard) {
	Preferences::SetInt("DTicket", -1);
	UserData other;
	other.userSaveData.asset[size_t(DungeonTicket)] = 1;
	EXPECT_TRUE(other.ConsumeAsset(DungeonTicket, 1));
	EXPECT_TRUE(changes.empty());
	EXPECT_EQ(Preferences::GetInt("DTicket"), -1);

	player().IncreaseAsset(DungeonTicket, 2);
	EXPECT_EQ(Preferences::GetInt("DTicket"), -1);
	EXPECT_TRUE(player().ConsumeAsset(DungeonTicket, 2));
	EXPECT_EQ(Preferences::GetInt("DTicket"), 0);
}
