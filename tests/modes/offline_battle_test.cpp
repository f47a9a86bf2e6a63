/*
 * Lets a player come back after an absence and checks what he is paid, when, and how he claims it.
 * Return sets the last save back in time, starts the reward manager and runs the game until it can
 * ask the server with JustCheckConnect; nothing is paid before the answer, which the tests give
 * through the link. What waits for the player is stored as text under OfflineRewardInfo, and Wait
 * writes such a text first to begin from a chosen state. Claims empty the waiting rewards at once,
 * but the stored text follows only with a save.
 */
#include "data/data_manager.h"
#include "data/guide_state.h"
#include "data/server_prefab_data.h"
#include "engine/game.h"
#include "engine/http.h"
#include "engine/log.h"
#include "heroes/card_data.h"
#include "items/inventory_manager.h"
#include "items/random_items.h"
#include "mining/user_miner_data.h"
#include "mining/user_village_data.h"
#include "modes/offline_battle_manager.h"
#include "net/signals.h"
#include "tests/data/test_link.h"
#include "tests/running_game.h"

#include <gtest/gtest.h>

namespace {

using enum eServerAPIType;
using Fate = TestLink::Fate;

// A player who comes back, and a server that answers when the test says so.
struct OfflineTest : testing::Test {
	// The order matters: the save is loaded through the link, so player() can be used only after
	// the answers are in. The fixed clock and seed make the amounts and drops repeatable.
	OfflineTest() {
		game.clock.MoveByHand(1'800'000'000);
		game.random.Seed(5);
		saves.Init();
		ServerPrefabData::Instance().Init();
		link.AnswerAll();
		SetGameRunning();
		// The record that gold and rebirth points are computed from. With 0 both are 0.
		player().userSaveData.rs[0] = 1000;
	}

	UserData& player() { return *saves.userData; }
	const OfflineRewardInfo& Waiting() { return rewards().GetOfflineRewardInfo(); }
	OfflineBattleManager& rewards() { return player().Get<OfflineBattleManager>(); }

	// The game starts so many minutes after its last save.
	void Return(int32_t minutes) {
		player().userSaveData.loadedSaveTime = Util::GetAddTime(-int64_t(minutes) * 60);
		rewards().Init();
		game.Run(2.1f);
	}
	// An absence of zero minutes adds nothing, so exactly the given rewards are waiting
	// afterwards.
	void Wait(const OfflineRewardInfo& waiting) {
		ServerPrefabData::SetString("OfflineRewardInfo", Util::Serialize(waiting), false);
		Return(0);
	}
	// A save takes several requests, one after the other. Each round gives the game time to send
	// and then answers what has arrived.
	void SaveAll() {
		for (int i = 0; i < 5; i++) {
			game.Run(2);
			link.AnswerAll();
		}
	}
	bool IsAsking() { return !link.waiting.empty() && link.waiting.front().api == JustCheckConnect; }

	Game game;
	TestLink link;
	DataManager& saves = DataManager::Instance();
};

TEST_F(OfflineTest, AmountsFollowTimeAndRecord) {
	const auto gold = [this](int32_t minutes, bool goldBoost, bool speedBoost) {
		return rewards().GetTotalOfflineGoldAmount(minutes, goldBoost, speedBoost);
	};
	// Jewels come at 2.5 a minute and stop at 1000, which 400 minutes reach.
	EXPECT_EQ(OfflineBattleManager::GetOfflineJewelAmount(10), 25);
	EXPECT_EQ(OfflineBattleManager::GetOfflineJewelAmount(400), 1000);
	EXPECT_EQ(OfflineBattleManager::GetOfflineJewelAmount(600), 1000);
	// At this record a minute is worth 9000 gold. Both boosts together make it 1.7 times as much,
	// and the rebirth boost gives 1.2 times, cut down: 57197 becomes 68636.
	EXPECT_EQ(gold(600, false, false), 5'400'000);
	EXPECT_EQ(gold(600, true, true), 9'180'000);
	EXPECT_EQ(rewards().GetOfflineRebirthAmount(600, false), 57'197);
	EXPECT_EQ(rewards().GetOfflineRebirthAmount(600, true), 68'636);
	player().userSaveData.rs[0] = 0;
	EXPECT_EQ(gold(600, false, false), 0);
	EXPECT_EQ(rewards().GetOfflineRebirthAmount(600, false), 0);
}

TEST_F(OfflineTest, AnAbsenceIsPaidOnce) {
	// Without a miner at work in a mine there would be no ore to pay.
	player().Get<MinerCardData>().GetCard(int32_t(eMinerID::Miner1C))->IncreaseCount(1);
	UserMinerData& miners = player().Get<UserMinerData>();
	miners.PlaceMiner(*miners.GetMiner(eMinerID::Miner1C), eMineType::Mine1);
	int32_t told = 0;
	rewards().rewardAdded.Connect(&link, [&](int32_t minutes) { told += minutes; });

	// Twelve hours are 720 minutes, but 600 is the most that is paid.
	Return(12 * 60);
	link.AnswerAll();
	EXPECT_EQ(told, 600);
	EXPECT_EQ(Waiting().lastOfflineMinutes, 600);
	EXPECT_EQ(Waiting().assets[0], 1000);
	EXPECT_EQ(Waiting().assets[1], 5'400'000);
	EXPECT_EQ(Waiting().assets[2], 57'197);
	EXPECT_EQ(rewards().GetMineItemList(), (std::vector<MineItemInfo>{{eMineOreID::Ore1, 360}}));
	EXPECT_FALSE(rewards().GetItemList().empty());
	EXPECT_LE(rewards().GetItemList().size(), 20u);
	// The rebirth amount serves as the mark by which the stored rewards are found in the server's
	// own copy.
	const auto isStored = [&] { return link.client.Call(GetServerPrefabData).text.find("57197") != std::string::npos; };
	EXPECT_FALSE(isStored()) << "a kill now loses it together with the time that it is paid for";
	SaveAll();
	EXPECT_TRUE(isStored());

	// That time counts, also when the save record tells an older one.
	game.Run(3600);
	// The save is 13 hours old by its record, yet only the hour since the last payment is due. It
	// adds 150 jewels and 36 ore to what still waits, and 60 to the minutes told.
	Return(12 * 60 + 60);
	link.AnswerAll();
	EXPECT_EQ(told, 660);
	EXPECT_EQ(Waiting().assets[0], 1150);
	EXPECT_EQ(rewards().GetMineItemList()[0].count, 396);
}

TEST_F(OfflineTest, MaterialsJoinTheirStackInAFullList) {
	using enum eItemID;
	constexpr eItemID materials[] = {Essence, Metal, Fabric, Panel, Powder, PromotionStone};
	// Fourteen swords and one of each of the six materials take all 20 places. New gear finds
	// none, while a material can still raise the count of its stack.
	SafeList<ItemInfoClass> full(14, ItemInfo(Sword).ToRecord());
	for (const eItemID material : materials)
		full.push_back(ItemInfo(material).ToRecord());
	player().userSaveData.rs[0] = 100'000; // far more drops than there are places
	OfflineRewardInfo waiting;
	waiting.items = Util::Serialize(full);
	ServerPrefabData::SetString("OfflineRewardInfo", Util::Serialize(waiting), false);
	Return(60);
	link.AnswerAll();
	game.Run(10);
	ASSERT_EQ(rewards().GetItemList().size(), 20u);
	for (const ItemInfo& item : rewards().GetItemList())
		EXPECT_EQ(item.itemCount > 1, item.IsMaterial()) << int32_t(item.row->itemID);
}

TEST_F(OfflineTest, AnAbsenceStaysDueUntilTheServerAnswers) {
	int notices = 0;
	rewards().networkMissed.Connect(&link, [&] { notices++; });
	Http::SetNetworkReachable(false);
	Return(60);
	// Long enough for several tries, but the player is told only once, and no request goes out.
	game.Run(25);
	EXPECT_EQ(notices, 1);
	EXPECT_TRUE(link.waiting.empty());
	Http::SetNetworkReachable(true);
	game.Run(10);
	ASSERT_TRUE(IsAsking());
	link.Answer(Fate::Lost);
	// A lost answer pays nothing and the question is asked again. The five minutes spent here are
	// not added to the absence, which stays at 60 minutes and 150 jewels.
	game.Run(300);
	EXPECT_TRUE(rewards().IsEmptyRewardAssets());
	ASSERT_TRUE(IsAsking());
	link.AnswerAll();
	EXPECT_EQ(Waiting().lastOfflineMinutes, 60) << "the wait does not count";
	EXPECT_EQ(Waiting().assets[0], 150);
	game.Run(60);
	EXPECT_EQ(Waiting().assets[0], 150);
}

TEST_F(OfflineTest, ASleepOfTheDeviceIsAnAbsence) {
	Return(9);
	EXPECT_FALSE(IsAsking()) << "too short";
	// The game is already running, so the absence is measured from lastSaveTime and not from the
	// loaded one. The synchronised signal starts the payment, sets that time to now and allows it
	// to move on again: 20 minutes make 50 jewels.
	player().userSaveData.lastSaveTime = Util::GetAddTime(-20 * 60);
	saves.canUpdateLastSaveTime = false;
	LinkSignals::Current().synchronised();
	EXPECT_TRUE(saves.canUpdateLastSaveTime);
	EXPECT_EQ(player().userSaveData.lastSaveTime, Util::Now());
	link.AnswerAll();
	EXPECT_EQ(Waiting().assets[0], 50);
}

TEST_F(OfflineTest, BeginnersAreNotPaid) {
	GuideState::Current().completedAllMission = false;
	// It must stay as it is, for no absence was settled.
	const std::string before = player().userSaveData.lastSaveTime;
	Return(600);
	EXPECT_FALSE(IsAsking());
	EXPECT_EQ(player().userSaveData.lastSaveTime, before);
}

TEST_F(OfflineTest, StoredRewardsAreHeldToTheRules) {
	Log::SetPrinting(false);
	// Paid for a time that is still to come, by a clock that was wrong.
	ServerPrefabData::SetString("OfflineRewardInfo",
	                            R"({"0":60,"1":"[{","2":"[{\"0\":3,\"1\":{\"o\":\"7\"}},{\"0\":50}]",)"
	                            R"("3":[5,-6,7],"4":99,"5":"2099-01-01 00:00:00"})",
	                            false);
	Return(20);
	// The negative amount becomes 0 and so does the fourth, which the text lacks. In the same way
	// 99 places are held to 50, an unreadable item list counts as empty, and the ore entry with
	// the unknown kind 50 is dropped while its neighbour stays.
	EXPECT_EQ(Waiting().assets, (std::array<int64_t, 4>{5, 0, 7, 0}));
	EXPECT_EQ(rewards().GetMaxStackItemCount(), 50);
	EXPECT_TRUE(rewards().GetItemList().empty());
	EXPECT_EQ(rewards().GetMineItemList(), (std::vector<MineItemInfo>{{eMineOreID::Ore4, 7}}));
	link.AnswerAll();
	// The stored time lies far ahead but does not block the payment: 20 minutes add 50 to the 5.
	EXPECT_EQ(Waiting().assets[0], 55);
	Log::SetPrinting(true);
}

TEST_F(OfflineTest, OreGoesIntoTheBagAsFarAsThereIsRoom) {
	UserVillageData& village = player().Get<UserVillageData>();
	const auto wait = [this](const SafeList<MineItemInfo>& ores) {
		OfflineRewardInfo waiting;
		waiting.mineItems = Util::Serialize(ores);
		Wait(waiting);
	};
	const auto fill = [&](eMineOreID ore, int32_t count) {
		// Empties the bag of this ore first, because AddItem adds to what is there.
		village.ConsumeItem(ore, MineItemInfo::maxCount);
		village.AddItem(ore, count);
	};
	using enum eMineOreID;

	// The bag holds 9999 of a kind, so 299 of the 500 fit and 201 keep waiting. A further claim
	// moves nothing and must not lose them.
	fill(Ore1, 9700);
	wait({{Ore1, 500}});
	EXPECT_EQ(rewards().ClaimOres().notice, "정제소에 추가할 광물 수가 이미 최대치 입니다.");
	EXPECT_EQ(village.GetItemCount(Ore1), 9999);
	EXPECT_EQ(rewards().GetMineItemList(), (std::vector<MineItemInfo>{{Ore1, 201}}));
	EXPECT_EQ(rewards().ClaimOres(), eOutcome::NoRoom);
	EXPECT_EQ(rewards().GetMineItemList()[0].count, 201);

	fill(Ore1, 9700);
	wait({{Ore1, 500}, {Ore3, 40}});
	// Ore1 is stuck again but Ore3 fits completely, which is what turns the notice from "full"
	// into "some".
	EXPECT_EQ(rewards().ClaimOres().notice, "정제소에 일부 광물들을 추가 했습니다.");
	EXPECT_EQ(village.GetItemCount(Ore3), 40);

	fill(Ore1, 0);
	wait({{Ore1, 500}, {Ore4, 40}});
	EXPECT_EQ(rewards().ClaimOres().notice, "정제소에 광물들을 추가 했습니다.");
	EXPECT_TRUE(rewards().GetMineItemList().empty());
	// Until the server has the bag, another start finds the ore still waiting.
	const auto waits = [] { return ServerPrefabData::GetString("OfflineRewardInfo").find("500") != std::string::npos; };
	EXPECT_TRUE(waits());
	SaveAll();
	EXPECT_FALSE(waits());
}

TEST_F(OfflineTest, AmountsAreClaimedOnce) {
	OfflineRewardInfo waiting;
	waiting.assets = {250, 0, 640, 96'200};
	Wait(waiting);
	const auto waits = [] { return ServerPrefabData::GetString("OfflineRewardInfo").find("640") != std::string::npos; };
	const int64_t jewels = player().GetAssetAmount(eAssetType::Jewel);
	Http::SetNetworkReachable(false);
	EXPECT_EQ(rewards().ClaimAssets().outcome, eOutcome::NoNetwork);
	// A claim refused for want of a network must leave every amount in place.
	EXPECT_EQ(Waiting().assets, waiting.assets);
	Http::SetNetworkReachable(true);

	const OfflineBattleManager::ClaimedAssets claimed = rewards().ClaimAssets();
	EXPECT_TRUE(claimed.outcome);
	// The zero is listed too, so the index tells the kind: 0 is the jewels, 2 the rebirth points.
	ASSERT_EQ(claimed.amounts.size(), 4u);
	EXPECT_EQ(claimed.amounts[2].assetType, eAssetType::RebirthPoint);
	EXPECT_EQ(claimed.amounts[2].amount, 640);
	EXPECT_EQ(player().GetAssetAmount(eAssetType::Jewel), jewels + 250);
	EXPECT_EQ(rewards().ClaimAssets().outcome, eOutcome::NotOffered);
	EXPECT_TRUE(waits()) << "a crash now loses the jewels, so the next start must find them waiting";
	SaveAll();
	EXPECT_FALSE(waits());
}

TEST_F(OfflineTest, ItemsMoveIntoTheBagAsTheyAre) {
	InventoryManager& bag = player().Get<InventoryManager>();
	ItemInfo sword(eItemID::Sword, eItemQuality::A);
	sword.reinforceLevel = 7;
	Random random(3);
	const ItemInfo gem = ItemData::GetRandomJewel(random, eItemQuality::A);
	const auto wait = [&] {
		OfflineRewardInfo waiting;
		waiting.items = Util::Serialize(
		    SafeList<ItemInfoClass>{ItemInfo(eItemID::Bow).ToRecord(), gem.ToRecord(), sword.ToRecord()});
		Wait(waiting);
	};
	// The stack of Essence has to be in the bag before the staffs fill it up to two empty slots.
	// The last claim below relies on it.
	bag.AddItem(ItemInfo(eItemID::Essence));
	while (bag.GetEmptySlotCount() > 2)
		bag.AddItem(ItemInfo(eItemID::Staff));

	// Three items for two slots: the gem and the sword move, and the plain bow stays.
	wait();
	EXPECT_EQ(rewards().ClaimItems().notice, "일부 아이템들을 가방으로 추가했습니다.");
	EXPECT_EQ(rewards().ClaimItems(), eOutcome::NoRoom);
	ASSERT_EQ(rewards().GetItemList().size(), 1u);
	EXPECT_EQ(rewards().GetItemList()[0].row->itemID, eItemID::Bow) << "the best ones go first";
	const auto& items = bag.GetItemDataList();
	// The seed and the reinforce level show that these are the very items that waited, not new
	// ones of the same kind.
	EXPECT_EQ(items[items.size() - 2]->randomSeed, gem.randomSeed);
	EXPECT_EQ(items[items.size() - 1]->reinforceLevel, 7);

	EXPECT_TRUE(rewards().DropItems());
	EXPECT_TRUE(rewards().GetItemList().empty());
	EXPECT_EQ(rewards().ClaimItems(), eOutcome::NotOffered);

	OfflineRewardInfo material;
	material.items = Util::Serialize(SafeList<ItemInfoClass>{ItemInfo(eItemID::Essence).ToRecord()});
	Wait(material);
	EXPECT_TRUE(rewards().ClaimItems()) << "it joins its stack in the full bag";
}

TEST_F(OfflineTest, PlacesGrowRowByRow) {
	Wait({});
	EXPECT_EQ(rewards().GetMaxStackItemCount(), 20);
	// Six rows of five places lead from 20 to 50, each dearer by 100 than the one before. A
	// seventh is not added even when AddRow is called directly.
	for (int32_t price = 100; price <= 600; price += 100) {
		EXPECT_EQ(rewards().GetExpandPrice(), price);
		EXPECT_TRUE(rewards().CanExpand());
		rewards().AddRow();
	}
	EXPECT_FALSE(rewards().CanExpand());
	rewards().AddRow();
	EXPECT_EQ(rewards().GetMaxStackItemCount(), 50);
}

} // namespace
