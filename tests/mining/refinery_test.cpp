/*
 * Follows ore through the refinery: a batch goes into a free machine or waits in the queue, and
 * comes out as ingots when its time is over. Time does not pass by itself here; the fixture moves
 * the clock and then asks the village to look, which settles finished batches and fills the
 * machines from the queue. Further tests cover what jewels and adverts bring, from places and
 * machines to shorter times and automatic refining.
 */
#include "data/server_prefab_data.h"
#include "engine/preferences.h"
#include "foundation/preference_keys.h"
#include "mining/refinery_boosts.h"
#include "tests/mining/test_village.h"

using enum eMineOreID;
using enum eOutcome;

namespace {

struct RefineryTest : VillageTest {
	RefineryTest() {
		MiningSignals::Current().refineryDone.Connect(&player, [this] { done++; });
	}

	int32_t Count(eMineOreID id) { return village.GetItemCount(id); }
	void Set(eMineOreID id, int32_t count) {
		village.ConsumeItem(id, Count(id));
		village.AddItem(id, count);
	}
	int32_t Waiting() { return int32_t(village.GetRefineItemList().size()); }
	// Lets that many seconds pass and looks, as the frame does each second.
	void WaitAndLook(int64_t seconds) {
		Wait(seconds);
		village.UpdateRefineInfo();
	}

	int done = 0;
};

TEST_F(RefineryTest, ABatchBecomesIngots) {
	EXPECT_EQ(village.RefineOre(Ore1), Done);
	EXPECT_EQ(Count(Ore1), 250);
	WaitAndLook(29);
	EXPECT_EQ(Count(RefinedOre1), 100);
	EXPECT_EQ(done, 0);
	WaitAndLook(1);
	EXPECT_EQ(Count(RefinedOre1), 108);
	EXPECT_EQ(village.GetRefineryExp(), 5);
	EXPECT_EQ(quests[eQuestID::VillageRefiningOre], 1);
	EXPECT_EQ(done, 1);
	WaitAndLook(100);
	EXPECT_EQ(done, 1);
}

TEST_F(RefineryTest, EachReasonToRefuseABatchLeavesTheOre) {
	EXPECT_EQ(village.RefineOre(RefinedOre1), NotOffered);
	Set(Ore1, 19);
	EXPECT_EQ(village.RefineOre(Ore1), NotEnoughMaterial);
	EXPECT_EQ(village.RefineOre(Ore7), NotEnoughMaterial);
	Set(Ore1, 25);
	GuideState::Current().currentMissionInAll = eMissionID::PlacingMiner;
	EXPECT_EQ(village.RefineOre(Ore1), MissionsFirst);
	GuideState::Current().currentMissionInAll = eMissionID::None;
	EXPECT_EQ(village.RefineOre(Ore1), Done);
	EXPECT_EQ(Count(Ore1), 0);
	Set(Ore2, 9999);
	// The machine already has the batch of Ore1, so these ten fill the ten waiting places. The
	// eleventh is refused and takes nothing: 9,999 - 10 x 50 = 9,499.
	for (int i = 0; i < 10; i++)
		EXPECT_EQ(village.RefineOre(Ore2), Done);
	EXPECT_EQ(village.RefineOre(Ore2), NoRoom);
	EXPECT_EQ(Count(Ore2), 9499);
	EXPECT_EQ(Waiting(), 10);
}

TEST_F(RefineryTest, TheQueueMovesUpAlsoForTheTimeAway) {
	for (const eMineOreID ore : {Ore1, Ore3, Ore2, Ore1}) {
		Set(ore, 50);
		village.RefineOre(ore);
	}
	// 100 s late: one refining time is free, then 50 s and 20 of 40 s.
	WaitAndLook(130);
	// The first batch and the one of 50 s are done, for 5 experience each. The third has 20 of its
	// 40 s left, or 10 if the speed-up were on.
	EXPECT_EQ(village.GetRefineryExp(), 10);
	EXPECT_EQ(village.GetRefiningItems()[0]->item.id, Ore2);
	EXPECT_EQ(village.GetRefiningItems()[0]->timeToFinishForRefine, Util::GetAddTime(20));
	EXPECT_EQ(village.GetRefiningItems()[0]->speedUpTimeToFinishForRefine, Util::GetAddTime(10));
	EXPECT_EQ(Waiting(), 1);
	// Two seconds late is within the free refining time, so the next batch starts now with its
	// full 30 s.
	WaitAndLook(22);
	EXPECT_EQ(village.GetRefiningItems()[0]->timeToFinishForRefine, Util::GetAddTime(30)) << "just in time";
}

TEST_F(RefineryTest, OnePassSettlesAFullQueueAfterAnAbsence) {
	Asset(eAssetType::Jewel) = 100'000;
	while (village.BuyPendingSlot() == Done)
		;
	EXPECT_EQ(village.GetOpenedPendingSlotCount(), 120);
	EXPECT_EQ(player.GetAssetAmount(eAssetType::Jewel), 89'000);
	// The first ore fills the machine and 60 places, the second the other 60, which makes 121
	// batches: 61 x 30 s + 60 x 90 s = 7,230 s, well within the wait, and 121 x 5 = 605
	// experience. The signal comes once for the look, not once a batch.
	for (const eMineOreID ore : {Ore1, Ore7}) {
		Set(ore, 9999);
		while (village.RefineOre(ore) == Done && Waiting() != 60)
			;
	}
	EXPECT_EQ(Waiting(), 120);
	WaitAndLook(36'000);
	EXPECT_EQ(Waiting(), 0);
	EXPECT_TRUE(village.IsAllEmptyRefiningSlots());
	EXPECT_EQ(done, 1);
	EXPECT_EQ(village.GetRefineryExp(), 605);
}

TEST_F(RefineryTest, ANewMachineTakesWhatWaits) {
	Set(Ore1, 100);
	village.RefineOre(Ore1);
	village.RefineOre(Ore1);
	EXPECT_EQ(village.BuyRefinery(), NotEnoughAsset);
	Asset(eAssetType::Jewel) = 1801;
	GuideState::Current().completedAllMission = false;
	EXPECT_EQ(village.BuyRefinery(), AllMissionsFirst);
	GuideState::Current().completedAllMission = true;
	// The first extra machine costs 300 jewels, the next two 1,500 together. The waiting batch
	// moves in with the purchase, without a look.
	EXPECT_EQ(village.BuyRefinery(), Done);
	EXPECT_EQ(player.GetAssetAmount(eAssetType::Jewel), 1501);
	EXPECT_EQ(Waiting(), 0);
	EXPECT_EQ(village.GetRefiningItems()[1]->item.count, 50);
	EXPECT_EQ(village.BuyRefinery(), Done);
	EXPECT_EQ(village.BuyRefinery(), Done);
	EXPECT_EQ(village.BuyRefinery(), AtMaximum);
	EXPECT_EQ(player.GetAssetAmount(eAssetType::Jewel), 1);
	EXPECT_EQ(village.GetOpenedRefineryCount(), 4);
}

TEST_F(RefineryTest, AWaitingBatchCanGoBack) {
	Set(Ore1, 100);
	Set(Ore2, 30);
	village.RefineOre(Ore1);
	village.RefineOre(Ore1);
	village.RefineOre(Ore2);
	// The caller names both the position and the batch he saw there. Position 0 holds Ore1 by now
	// and position 2 is past the end, so neither gives anything back.
	EXPECT_EQ(village.TakeBack(0, {Ore2, 30}), NotOffered) << "the queue moved on";
	EXPECT_EQ(village.TakeBack(2, {Ore2, 30}), NotOffered);
	EXPECT_EQ(village.TakeBack(1, village.GetRefineItemList()[1]), Done);
	EXPECT_EQ(Count(Ore2), 30);
	EXPECT_EQ(Waiting(), 1);
}

TEST_F(RefineryTest, TheSpeedUpHalvesTheTimes) {
	Set(Ore4, 200);
	village.RefineOre(Ore4);
	village.RefineOre(Ore4);
	EXPECT_EQ(village.BuySpeedUp(1), NotEnoughAsset);
	Asset(eAssetType::Jewel) = 2041;
	EXPECT_EQ(village.BuySpeedUp(51), NotOffered);
	// 51 steps cost 2,040 jewels, which is 40 a step, and last 10 minutes each. The batch under
	// way gains too: its 60 s are over after 30.
	EXPECT_EQ(village.BuySpeedUp(1), Done);
	EXPECT_EQ(village.BuySpeedUp(50), Done);
	EXPECT_EQ(player.GetAssetAmount(eAssetType::Jewel), 1);
	EXPECT_EQ(Util::GetRemainSecsOfRefinerySpeedUp(), 510 * 60);
	WaitAndLook(29);
	EXPECT_EQ(Waiting(), 1);
	WaitAndLook(1);
	EXPECT_EQ(Waiting(), 0);
	EXPECT_EQ(village.GetTimeToFinishForRefine(0), Util::GetAddTime(30));

	village.SpeedUpForAD();
	EXPECT_EQ(Util::GetRemainSecsOfRefinerySpeedUp(), 520 * 60 - 30) << "a step for an advert";

	// An end that passed unseen adds nothing.
	Wait(600 * 60);
	Util::AddRefinerySpeedUp(10);
	EXPECT_EQ(Util::GetRemainSecsOfRefinerySpeedUp(), 600);
	Wait(600);
	const std::string end = ServerPrefabData::GetString("RefinerySpeedUp");
	EXPECT_FALSE(Util::IsEnabledSpeedUpRefinener());
	EXPECT_EQ(ServerPrefabData::GetString("RefinerySpeedUp"), end) << "a question changes nothing";
}

TEST_F(RefineryTest, AutoRefineTakesTheOresInTurn) {
	Set(Ore1, 200);
	Set(Ore2, 200);
	ServerPrefabData::SetString("AutoRefine", Util::GetAddTime(600), false);
	village.DoAutoRefine();
	EXPECT_TRUE(village.IsAllEmptyRefiningSlots()) << "the player has it off";
	Preferences::SetInt(Util::GetServerUniqueKey("EnabledAutoRefine"), 1);
	// Three calls take Ore1, Ore2 and Ore1 again, 50 at a time. While the automatic mode lasts,
	// refining and taking back by hand are refused.
	for (int i = 0; i < 3; i++)
		village.DoAutoRefine();
	EXPECT_EQ(Count(Ore1), 100);
	EXPECT_EQ(Count(Ore2), 150);
	EXPECT_EQ(village.RefineOre(Ore1), NotNow);
	EXPECT_EQ(village.TakeBack(0, village.GetRefineItemList()[0]), NotNow);
	Wait(600);
	village.DoAutoRefine();
	EXPECT_EQ(Count(Ore2), 150);

	// Bought by the step, or one for an advert.
	int64_t& jewels = Asset(eAssetType::Jewel);
	jewels = 5099;
	EXPECT_EQ(village.BuyAutoRefine(51), NotOffered);
	EXPECT_EQ(village.BuyAutoRefine(50), Done);
	EXPECT_EQ(village.BuyAutoRefine(1), eOutcome::NotEnoughAsset);
	EXPECT_EQ(jewels, 99);
	village.AutoRefineForAD();
	EXPECT_EQ(Util::GetRemainSecsOfAutoRefine(), 510 * 60);
	EXPECT_TRUE(Util::IsAllEnabledAutoRefine());
}

TEST_F(RefineryTest, ABeginnerWaitsFiveSecondsOnce) {
	eMissionID completed = eMissionID::None;
	GuideState::Current().taskDone.Connect(&player, [&](eMissionID mission) { completed = mission; });
	GuideState::Current().currentMission = eMissionID::RefiningOre;
	// The mission shortens the first batch to 5 s and is completed when that one is done, not when
	// it starts; the second takes its usual 30 s.
	village.RefineOre(Ore1);
	village.RefineOre(Ore1);
	EXPECT_EQ(completed, eMissionID::None);
	WaitAndLook(5);
	EXPECT_EQ(completed, eMissionID::RefiningOre);
	EXPECT_EQ(Count(RefinedOre1), 108);
	EXPECT_EQ(village.GetTimeToFinishForRefine(0), Util::GetAddTime(30));
}

TEST_F(RefineryTest, AnEndTooFarAheadIsPulledBack) {
	village.RefineOre(Ore1);
	// With the clock set back two hours, the end lies 7,230 s ahead. The look cuts this to one
	// refining time, or the batch would hold the machine for hours.
	Wait(-7200);
	village.UpdateRefineInfo();
	EXPECT_EQ(village.GetTimeToFinishForRefine(0), Util::GetAddTime(30));
	WaitAndLook(30);
	EXPECT_EQ(Count(RefinedOre1), 108);
}

} // namespace
