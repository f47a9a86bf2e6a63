/*
 * Checks how a player's assets rise, fall and are reported. Each test starts with a new UserData
 * as the local player and collects every AssetChange signal in a list, so it can compare the
 * amount held with what listeners were told. Jewels also leave a log, which is read back through
 * the same ToJson that a save uses.
 */
#include "data/data_manager.h"
#include "data/jewel_log.h"
#include "data/my_player.h"
#include "data/signals.h"
#include "engine/game.h"
#include "engine/preferences.h"

#include <gtest/gtest.h>

namespace {

using enum eAssetType;

struct PlayerAssets : testing::Test {
	PlayerAssets() {
		// A new player for each test, because the DataManager is shared and would carry amounts
		// over from the test before.
		DataManager::Instance().userData = std::make_unique<UserData>();
		PlayerSignals::Current().assetChanged.Connect(&listener,
		                                              [this](const AssetChange& change) { changes.push_back(change); });
	}

	// The jewel log as the next save would send it.
	std::vector<RecordAssetInfoClass> Log() {
		// Reading the log also sends it: the entries count as on their way under this bundle
		// number, and the next call leaves them out unless the bundle is reported as failed.
		const std::string text = Mine<RecordAssetLogData>().ToJson(++bundle);
		return Util::Deserialize<std::vector<RecordAssetInfoClass>>(text).value_or(std::vector<RecordAssetInfoClass>());
	}

	Game game;
	Object listener;
	std::vector<AssetChange> changes;
	int64_t bundle = 0;
};

} // namespace

TEST_F(PlayerAssets, StayBetweenNothingAndTheirLimit) {
	// Adding 5 to most - 1 must stop at the top instead of overflowing. The change of -most - 1 is
	// the lowest int64_t, which has no positive counterpart, so code that negates it would
	// overflow.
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
		// Writing to the array sets the amount without a signal, so the last change in the list
		// comes from IncreaseAsset.
		MyPlayer().userSaveData.asset[size_t(type)] = held;
		MyPlayer().IncreaseAsset(type, change);
		EXPECT_EQ(MyPlayer().GetAssetAmount(type), now) << EnumName(type) << " " << change;
		EXPECT_EQ(changes.back().before, held);
		// The signal carries the change that was asked for, not the one that fitted: 3 dungeon
		// tickets plus 10 stop at 4, yet it says 10.
		EXPECT_EQ(changes.back().change, change);
	}
	EXPECT_THROW(MyPlayer().IncreaseAsset(Item, 1), std::logic_error);
}

TEST_F(PlayerAssets, APriceIsPaidWhollyOrNotAtAll) {
	MyPlayer().userSaveData.asset[size_t(Gold)] = 100;
	EXPECT_FALSE(MyPlayer().ConsumeAsset(Gold, 101));
	EXPECT_TRUE(changes.empty());
	EXPECT_TRUE(MyPlayer().ConsumeAsset(Gold, 60));
	EXPECT_FALSE(MyPlayer().ConsumeAsset(Gold, 60));
	// A negative price must be refused, or paying it would add gold.
	EXPECT_FALSE(MyPlayer().ConsumeAsset(Gold, std::numeric_limits<int64_t>::min()));
	EXPECT_EQ(MyPlayer().GetAssetAmount(Gold), 40);
	// Paying with a type that is not counted is refused quietly, while increasing it throws.
	EXPECT_FALSE(MyPlayer().ConsumeAsset(Item, 1));
}

TEST_F(PlayerAssets, TheShopRaisesTheLimitOfTickets) {
	MyPlayer().SetMaxDungeonTicket(9);
	MyPlayer().SetMaxPvPTicket(5);
	MyPlayer().IncreaseAsset(DungeonTicket, 20);
	MyPlayer().IncreaseAsset(PvPTicket, 20);
	EXPECT_EQ(MyPlayer().GetAssetAmount(DungeonTicket), 8);
	EXPECT_EQ(MyPlayer().GetAssetAmount(PvPTicket), 5);
}

TEST_F(PlayerAssets, TheLogOfJewelsHoldsWhatTheServerAskedForAndMails) {
	MyPlayer().IncreaseAsset(Jewel, 100, "Quest");
	MyPlayer().IncreaseAsset(Gold, 100, "MailItem: gold");
	MyPlayer().IncreaseAsset(Jewel, 10, "MailItem: jewels(10)");
	MyPlayer().userSaveData.recordAssetLog = true;
	EXPECT_TRUE(MyPlayer().ConsumeAsset(Jewel, 50, "Store"));

	const std::vector<RecordAssetInfoClass> log = Log();
	ASSERT_EQ(log.size(), 2u);
	EXPECT_EQ(log[0].from, "MailItem: jewels(10)");
	// The holding is the amount before the change: 100 jewels from the quest, without the 10 from
	// the mail.
	EXPECT_EQ(log[0].holding, 100);
	EXPECT_EQ(log[1].recordAssetType, eRecordAssetType::Consume);
	EXPECT_EQ(log[1].changeAmount, -50);
	EXPECT_TRUE(Log().empty()) << "it is on its way";
	// Bundle 1 was the first call of Log. Its failure puts both entries back, and the third call
	// sends them again.
	MyPlayer().SetFailedData(1);
	EXPECT_EQ(Log().size(), 2u);
}

TEST_F(PlayerAssets, OnlyTheLocalPlayersChangesAreHeard) {
	// No ticket count can be -1, so it shows whether the preference was written at all.
	Preferences::SetInt("DTicket", -1);
	UserData other;
	other.userSaveData.asset[size_t(DungeonTicket)] = 1;
	EXPECT_TRUE(other.ConsumeAsset(DungeonTicket, 1));
	EXPECT_TRUE(changes.empty());
	EXPECT_EQ(Preferences::GetInt("DTicket"), -1);

	MyPlayer().IncreaseAsset(DungeonTicket, 2);
	EXPECT_EQ(Preferences::GetInt("DTicket"), -1);
	EXPECT_TRUE(MyPlayer().ConsumeAsset(DungeonTicket, 2));
	EXPECT_EQ(Preferences::GetInt("DTicket"), 0);
}
