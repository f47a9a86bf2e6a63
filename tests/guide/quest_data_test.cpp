/*
 * Checks the silver quests: their prices and pay, the order in which they open, the cycles that
 * pay while time runs, the silver for time away, the reset at a rebirth and the saving. The tests
 * set levels, flags and times in questList by hand instead of playing up to them, and At takes the
 * id of a quest as its index. Silver() is a reference to the player's silver, so the same call
 * fills the purse and reads what a quest took or paid. Run lets the time pass that drives the
 * cycles.
 */
#include "guide/quest_data.h"

#include "foundation/numbers.h"
#include "items/artifact_data.h"
#include "items/user_artifact_data.h"
#include "tests/data/test_player.h"

using enum eOutcome;

namespace {

struct SilverQuests : PlayerTest {
	int64_t& Silver() { return Asset(eAssetType::Silver); }
	QuestInfo& At(size_t id) { return data.questList[id]; }
	// Levels of an artifact that is placed.
	void Place(eArtifactType type, int32_t level) {
		UserArtifactData& artifacts = player.Get<UserArtifactData>();
		UserArtifactInfo& artifact = *artifacts.GetArtifactInfo(type);
		artifact.DoPurchase();
		// Only raises the level: if the purchase already gives more than asked for, it stays.
		while (artifact.GetLevel() < level)
			artifact.IncreaseLevel();
		// Abilities are read from placed artifacts, so this must succeed. A failed ASSERT leaves
		// only this helper and not the test, so the callers assert the ability value again before
		// they use it.
		ASSERT_TRUE(artifacts.SetAllocated(artifact));
	}

	QuestData& data = player.Get<QuestData>();
};

} // namespace

TEST_F(SilverQuests, AmountsFollowLevelAndGrade) {
	EXPECT_EQ(At(0).GetRewardAmount(), 7);
	EXPECT_EQ(At(0).GetLevlUpNeedAmount(1), 4);
	// The price climbs with each level: ten levels cost 143, not ten times the 4 of the first.
	EXPECT_EQ(At(0).GetLevlUpNeedAmount(10), 143);
	EXPECT_EQ(At(1).GetQuestOpenAmount(), 169);
	EXPECT_EQ(At(2).GetQuestOpenAmount(), 703);
	// Close to the highest level the price must not overflow. A wrapped, negative price would be
	// below that of quest 9 at its starting level.
	At(10).level = INT32_MAX - 1;
	EXPECT_GT(At(10).GetLevlUpNeedAmount(1), At(9).GetLevlUpNeedAmount(1));
}

TEST_F(SilverQuests, ArtifactsRaiseThePayAndLowerThePrice) {
	// Read before the artifacts are placed, because afterwards the same call gives the lowered
	// price.
	const int64_t price = At(2).GetQuestOpenAmount();
	Place(eArtifactType::PiggyBank, 1);
	Place(eArtifactType::RuneScroll, 1);
	const UserArtifactData& artifacts = player.Get<UserArtifactData>();
	const float pay = artifacts.GetAllocatedAbilityValue(eArtifactAbilityType::QuestRewardIncrease);
	const float discount = artifacts.GetAllocatedAbilityValue(eArtifactAbilityType::QuestOpenCostDecrease);
	ASSERT_GT(pay, 0);
	ASSERT_GT(discount, 0);
	// At level 1 the pay is so small that rounding to whole silver could swallow the bonus; at
	// level 1000 the base is 7200.
	At(0).level = 1000;
	EXPECT_EQ(At(0).GetGainAmount(), Util::ToLong((1 + pay) * 7200));
	EXPECT_EQ(At(2).GetQuestOpenAmount(), price - Util::ToLong(discount * float(price)));
}

TEST_F(SilverQuests, OpenInOrderAndByStage) {
	Silver() = 168;
	EXPECT_EQ(At(0).DoOpen(), NotOffered) << "it is open";
	// The order is checked before the purse: 168 is also too little for the 703 of this quest, yet
	// the answer is NotOffered.
	EXPECT_EQ(At(2).DoOpen(), NotOffered) << "the second comes first";
	EXPECT_EQ(At(1).DoOpen(), NotEnoughAsset);
	EXPECT_EQ(At(1).DoLevelUp(1), NotOffered) << "it is closed";
	EXPECT_EQ(Silver(), 168);
	Silver() = 169;
	EXPECT_EQ(At(1).DoOpen(), Done);
	EXPECT_EQ(Silver(), 0);
	EXPECT_TRUE(At(1).isOpen);

	Silver() = 1'000'000'000'000;
	EXPECT_EQ(At(2).DoOpen(), Done);
	EXPECT_EQ(quests[eQuestID::AllSilverQuestOpen], 0);
	// The achievement counts when everything that the stage allows is open. Quest 4 needs a record
	// of 50, so opening quest 3 completes the set once, and opening quest 4 later completes it
	// again.
	EXPECT_EQ(At(3).DoOpen(), Done);
	EXPECT_EQ(quests[eQuestID::AllSilverQuestOpen], 1) << "those that wait for their stage hold nothing up";
	Record(eStageMode::Forest) = 49;
	EXPECT_EQ(At(4).DoOpen(), NotOffered);
	Record(eStageMode::Forest) = 50;
	EXPECT_EQ(At(4).DoOpen(), Done);
	EXPECT_EQ(quests[eQuestID::AllSilverQuestOpen], 2);
}

TEST_F(SilverQuests, LevelsCostAllOrNothing) {
	Silver() = 142;
	EXPECT_EQ(At(0).DoLevelUp(10), NotEnoughAsset);
	// A negative count must not turn into a negative price, which would pay the player.
	EXPECT_EQ(At(0).DoLevelUp(-1), NotOffered);
	EXPECT_EQ(At(0).DoLevelUp(INT32_MAX - 1), NotEnoughAsset) << "and nobody adds up two billion prices for it";
	EXPECT_EQ(Silver(), 142);
	Silver() = 143;
	EXPECT_EQ(At(0).DoLevelUp(10), Done);
	EXPECT_EQ(Silver(), 0);
	EXPECT_EQ(At(0).level, 11);
}

TEST_F(SilverQuests, PayAtTheEndOfEachCycle) {
	Run(10);
	// A cycle of 1 s takes a frame more, in which it pays.
	EXPECT_EQ(Silver(), 9 * 7);
	// Closed, so that the silver below can come from quest 4 alone.
	At(0).isOpen = false;
	At(4).isOpen = true;
	At(4).sumTime = 9.5f;
	Silver() = 0;
	// Brings sumTime to about 9.9 s, just short of the end of the cycle. Nothing is paid yet, and
	// the rest is shown rounded up to a full second. The 0.3 s below carry it over the end.
	Run(0.4f);
	EXPECT_EQ(Silver(), 0);
	EXPECT_EQ(At(4).GetRemainTimeString(), "00:01");
	Run(0.3f);
	EXPECT_EQ(Silver(), At(4).GetGainAmount());
}

TEST_F(SilverQuests, EarnAThirdWhileThePlayerIsAway) {
	// A third of 36,000 s is 12,000 cycles of 1 s, each paying 7. For 601 s the third is 200.33,
	// which is rounded up to 201 cycles.
	EXPECT_EQ(data.GetTotalOfflineSilver(36'000), 84'000);
	EXPECT_EQ(data.GetTotalOfflineSilver(601), 201 * 7) << "a begun cycle counts";
	At(1).isOpen = true;
	// Nine seconds count as three: three cycles for quest 0 and one begun cycle for quest 1.
	EXPECT_EQ(data.GetTotalOfflineSilver(9), 3 * 7 + At(1).GetGainAmount());
	At(0).level = At(1).level = INT32_MAX;
	// The sum stops at the largest value instead of wrapping round.
	EXPECT_EQ(data.GetTotalOfflineSilver(INT64_MAX), INT64_MAX);
}

TEST_F(SilverQuests, BeginAnewAtARebirth) {
	for (QuestInfo& quest : data.questList) {
		quest.isOpen = true;
		quest.level = 50;
		quest.sumTime = 0.5f;
	}
	data.ResetQuest();
	for (const QuestInfo& quest : data.questList) {
		EXPECT_EQ(quest.isOpen, quest.id == 0);
		EXPECT_EQ(quest.level, 1);
		EXPECT_EQ(quest.sumTime, 0);
	}
	Place(eArtifactType::GoldenFishingNeedle, 100);
	const float needle =
	    player.Get<UserArtifactData>().GetAllocatedAbilityValue(eArtifactAbilityType::GoldenFishingNeedle);
	// Above 0.01 the expected level is at least 2, so it can't be mistaken for the plain reset to
	// level 1.
	ASSERT_GT(needle, 0.01f);
	data.ResetQuest();
	EXPECT_EQ(At(0).level, int32_t(std::ceil(100 * needle)));
	EXPECT_EQ(At(1).level, 1);
}

TEST_F(SilverQuests, SavesHoldWhatChanged) {
	// Key 0 is the id, 1 the level, 2 whether the quest is open and 3 the time in its cycle. Quest
	// 1 is absent and stays closed, and id 99, which no quest has, is skipped.
	const std::string stored = R"([{"0":{"o":"0"},"1":{"o":"9"},"2":1,"3":0.5},{"0":{"o":"3"},"1":{"o":"12"},"2":1,)"
	                           R"("3":4.25},{"0":{"o":"99"},"1":{"o":"1"},"2":1,"3":0}])";
	Load(data, stored);
	EXPECT_EQ(At(0).level, 9);
	EXPECT_EQ(At(3).level, 12);
	EXPECT_EQ(At(3).sumTime, 4.25f);
	EXPECT_FALSE(At(1).isOpen);
	data.ToJson(1);
	data.SetSavedData(1);
	EXPECT_EQ(data.ToJson(2), "");
	At(3).level++;
	const std::string changed = R"([{"0":{"o":"3"},"1":{"o":"13"},"2":1,"3":4.25}])";
	EXPECT_EQ(data.ToJson(3), changed);
	// A failed save makes its changes pending again, so the next text repeats them although
	// nothing else has changed.
	data.SetFailedData(3);
	EXPECT_EQ(data.ToJson(4), changed);

	// A negative level or time is replaced by the starting value.
	Load(data, R"([{"0":{"o":"3"},"1":{"o":"-5"},"2":1,"3":-1e30}])");
	EXPECT_EQ(At(3).level, 1);
	EXPECT_EQ(At(3).sumTime, 0);
}
