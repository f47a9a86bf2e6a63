/*
 * Tests the ladders of stage goals, which each region climbs on its own. A step can be claimed
 * once the region's record reaches it, pays 20 jewels and makes the next step the goal. The tests
 * also cover the end of a ladder, the signal for a waiting step and the saved form, which stores
 * the number of claimed steps.
 */
#include "guide/archivement_data.h"

#include "data/guide_state.h"
#include "tests/data/test_player.h"

using enum eArchivementLadder;
using enum eStageMode;

namespace {

struct Archivements : PlayerTest {
	// Claims what it can and returns the next stages.
	std::string ClaimAll(eArchivementLadder ladder, eStageMode region) {
		std::string stages;
		// The stage is noted before Claim moves on to the next step. CanClaim also guards the
		// dereference, since a finished ladder has no next stage.
		for (; data.CanClaim(ladder, region); data.Claim(ladder, region))
			stages += std::to_string(*data.GetNeedStage(ladder, region)) + ' ';
		return stages;
	}

	ArchivementData& data = player.Get<ArchivementData>();
};

} // namespace

TEST_F(Archivements, StepsAreClaimedOneByOne) {
	Record(Desert) = 9;
	EXPECT_EQ(data.Claim(StageClear, Desert).outcome, eOutcome::NotReached);
	Record(Desert) = 45;
	EXPECT_FALSE(data.CanClaim(StageClear, Forest));
	EXPECT_EQ(ClaimAll(StageClear, Desert), "10 20 30 40 ");
	EXPECT_EQ(ClaimAll(DragonKill, Desert), "20 40 ");
	// Four stage steps and two dragon steps at 20 jewels each, 120 in all.
	EXPECT_EQ(Asset(eAssetType::Jewel), 6 * 20);
	EXPECT_EQ(data.GetNeedStage(StageClear, Desert), 50);
	EXPECT_EQ(data.GetNeedStage(StageClear, Forest), 10);

	GuideState::Current().completedAllMission = false;
	Record(Desert) = 50;
	EXPECT_EQ(data.Claim(StageClear, Desert).outcome, eOutcome::AllMissionsFirst);
}

TEST_F(Archivements, LaddersEnd) {
	Record(Heaven) = INT32_MAX;
	const std::string stages = ClaimAll(StageClear, Heaven);
	EXPECT_TRUE(stages.starts_with("10 20 ")) << stages;
	EXPECT_NE(stages.find(" 80 90 100 200 "), stages.npos);
	EXPECT_NE(stages.find(" 900 1000 2000 "), stages.npos);
	EXPECT_NE(stages.find(" 9000 10000 15000 20000 "), stages.npos);
	EXPECT_TRUE(stages.ends_with(" 505000 510000 "));
	// Ten steps lead to 100, nine to 1000, nine to 10,000 and a hundred steps of 5000 to 510,000,
	// which makes 128.
	EXPECT_EQ(Asset(eAssetType::Jewel), 128 * 20);
	EXPECT_EQ(data.GetNeedStage(StageClear, Heaven), std::nullopt);
	EXPECT_EQ(data.Claim(StageClear, Heaven).outcome, eOutcome::NotReached);

	// Dragon steps are 20 apart: after 9999 claims the next is 10,000 * 20 = 200,000. A number
	// beyond the end counts as finished, a negative one as nothing claimed.
	Load(data, R"({"0":[],"1":[{"o":"9999"},{"o":"99999999999"},{"o":"-1"}]})");
	EXPECT_EQ(data.GetNeedStage(DragonKill, Forest), 200'000);
	EXPECT_EQ(data.GetNeedStage(DragonKill, Desert), std::nullopt);
	EXPECT_EQ(data.GetNeedStage(DragonKill, IceKingdom), 20);
	EXPECT_EQ(data.GetNeedStage(StageClear, Heaven), 10);
}

TEST_F(Archivements, TellsThatAStepWaits) {
	int told = 0;
	data.waiting.Connect(&player, [&] { told++; });
	Run(20);
	EXPECT_EQ(told, 0);
	Record(Dark) = 10;
	Run(20);
	// One waiting step is told again and again, four times in this run, until it is claimed.
	EXPECT_EQ(told, 4);
	data.Claim(StageClear, Dark);
	Run(20);
	EXPECT_EQ(told, 4);
}

TEST_F(Archivements, ComeBackFromASave) {
	data.ToJson(1);
	data.SetSavedData(1);
	// Nothing has changed since the save that was confirmed, so there is nothing to write.
	EXPECT_EQ(data.ToJson(2), "");
	Record(Forest) = 30;
	ClaimAll(StageClear, Forest);
	const std::string stored = data.ToJson(3);
	EXPECT_TRUE(stored.starts_with(R"({"0":[{"o":"3"},{"o":"0"})")) << stored;
	UserData later;
	ArchivementData& other = later.Get<ArchivementData>();
	Load(other, stored);
	EXPECT_EQ(other.GetNeedStage(StageClear, Forest), 40);
	EXPECT_EQ(other.ToJson(1), "");
}
