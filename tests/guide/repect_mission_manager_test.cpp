/*
 * Checks the missions that repeat: which kind comes next, how counts add up, what a claim pays and
 * when the player has to wait. Counts arrive through the signal missionCounted, and Claim pays a
 * reached mission and moves on to the next. Play does both in a loop and returns the kinds as
 * digits, so "013" means that kind 2 was left out. Stage record, hero levels and clock are changed
 * between the steps, since targets, kinds and breaks depend on them.
 */
#include "guide/repect_mission_manager.h"

#include "data/guide_state.h"
#include "heroes/user_character_data.h"
#include "tests/data/test_player.h"

using enum eRepectMission;

namespace {

struct RepectMissions : PlayerTest {
	RepectMissions() { missions.Init(); }

	static void Count(eRepectMission mission, int32_t count) {
		PlayerSignals::Current().missionCounted(mission, count);
	}
	// Does and claims this many missions, and returns their kinds.
	std::string Play(int count) {
		std::string kinds;
		for (int i = 0; i < count; i++) {
			// Read before the claim, which already puts the next mission in its place. The 10,000
			// below are more than any target in these tests.
			kinds += std::to_string(int32_t(missions.GetCurrentMission()));
			Count(missions.GetCurrentMission(), 10'000);
			EXPECT_EQ(missions.Claim().outcome, eOutcome::Done);
		}
		return kinds;
	}
	// In a new list of the server.
	void Start(const std::string& stored) {
		// Init reads this text again, so one manager can start from many records. Printing is off
		// meanwhile because some of them are damaged on purpose.
		ServerPrefabData::SetString("RepectMissionDataX", stored, false);
		Log::SetPrinting(false);
		missions.Init();
		Log::SetPrinting(true);
	}

	RepectMissionManager& missions = player.Get<RepectMissionManager>();
};

} // namespace

TEST_F(RepectMissions, CountOnlyWhatIsOffered) {
	EXPECT_EQ(missions.GetTitle(), "영혼의 장비 제작(0/10)");
	// Another kind than the offered one, so these 100 are lost.
	Count(SilverLevelUp, 100);
	Count(SmithySoulItem, 9);
	EXPECT_EQ(missions.Claim().outcome, eOutcome::NotReached);
	int news = 0;
	missions.reached.Connect(&player, [&] { news++; });
	// 9 and 3 make 12, which passes the 10 and is reported once. The next 3 are not reported
	// again, and the title stays at 10.
	Count(SmithySoulItem, 3);
	Count(SmithySoulItem, 3);
	EXPECT_EQ(news, 1);
	EXPECT_EQ(missions.GetTitle(), "영혼의 장비 제작(10/10)");
	GuideState::Current().completedAllMission = false;
	// The refused claim keeps the mission reached, so the 30 jewels can still be taken two lines
	// below.
	EXPECT_EQ(missions.Claim().outcome, eOutcome::AllMissionsFirst);
	GuideState::Current().completedAllMission = true;
	EXPECT_EQ(missions.Claim().jewels, 30);
	EXPECT_EQ(missions.Claim().outcome, eOutcome::NotReached);
	EXPECT_EQ(Asset(eAssetType::Jewel), 30);
}

TEST_F(RepectMissions, TheTargetOfLevelsGrowsWithTheStages) {
	Record(eStageMode::Forest) = 260;
	Play(1);
	EXPECT_EQ(missions.NeedCountForComplete(), 70);
	Count(SilverLevelUp, 75);
	EXPECT_TRUE(missions.IsCompleted());
	// The target is worked out anew from the record: 75 was enough for the 70 at record 260, but
	// no longer at 300, where 80 is.
	Record(eStageMode::Forest) = 300;
	EXPECT_FALSE(missions.IsCompleted());
	Count(SilverLevelUp, 5);
	EXPECT_TRUE(missions.IsCompleted()) << "it went on counting";
}

TEST_F(RepectMissions, FollowEachOtherInBranches) {
	Record(eStageMode::Forest) = 499;
	// Three rounds of 0123 and then 456 make 15 missions. From record 500 on kind 5 drops out,
	// which leaves 14, and a break of an hour follows.
	EXPECT_EQ(Play(15), "012301230123456");
	EXPECT_FALSE(missions.IsWaiting());
	Record(eStageMode::Forest) = 500;
	EXPECT_EQ(Play(14), "01230123012346");
	EXPECT_EQ(missions.GetRemainSec(), 3600);
	// During the break nothing is counted, or the next mission would begin with a head start.
	Count(SmithySoulItem, 10);
	EXPECT_FALSE(missions.IsCompleted());
	SetTime("2030-01-02 04:04:04");
	Run(1);
	EXPECT_TRUE(missions.IsWaiting());
	SetTime("2030-01-02 04:04:05");
	Run(1);
	EXPECT_FALSE(missions.IsWaiting());
	EXPECT_EQ(Play(1), "0");
}

TEST_F(RepectMissions, LeaveOutWhatNoHeroCanDo) {
	const auto setLevels = [&](int32_t belowCap) {
		// Puts the heroes at their limit and then the first one belowCap levels under it, so
		// belowCap is the number of levels that can still be gained.
		for (UserCharacterInfo* const hero : player.Get<UserCharacterData>().GetPurchasedCharacterList())
			hero->reinforceLevel = hero->GetLimitReinforceMaxLevel();
		player.Get<UserCharacterData>().GetPurchasedCharacterList().at(0)->reinforceLevel -= belowCap;
	};
	setLevels(0);
	EXPECT_EQ(Play(3), "013");
	setLevels(1);
	EXPECT_EQ(Play(2), "01");
	Count(HeroReinforce, 4);
	Run(1.1f);
	EXPECT_EQ(missions.GetCurrentMission(), HeroReinforce);
	setLevels(0);
	Run(1.1f);
	EXPECT_EQ(missions.GetCurrentMission(), EquipmentReinforce) << "the last levels were not enough for it";
	EXPECT_FALSE(missions.IsCompleted());
	// Stored with its 10 reached: such a mission is kept and paid even when no hero has a level
	// left.
	Start(R"({"0":2,"1":"","2":{"o":"10"}})");
	EXPECT_EQ(missions.Claim().jewels, 30) << "it was done in time";
}

TEST_F(RepectMissions, TheBreakHasALimit) {
	Record(eStageMode::Forest) = 500;
	// The first number is what key 4 holds before the claim. The cases fit 60 minutes plus 5 for
	// each full six, counting this claim too: 4 becomes 5 and adds nothing, 5 becomes 6 and gives
	// 65, 287 becomes 288 and gives 60 + 48 * 5 = 300, the limit.
	const std::pair<int, int64_t> cases[] = {{4, 60}, {5, 65}, {286, 295}, {287, 300}, {100'000, 300}};
	for (const auto& [before, minutes] : cases) {
		Start(R"({"0":6,"1":"","2":{"o":"1"},"3":{"o":"0"},"4":{"o":")" + std::to_string(before) + "\"}}");
		EXPECT_EQ(missions.Claim().jewels, 50);
		EXPECT_EQ(missions.GetRemainSec(), minutes * 60) << before;
	}
	// With the clock set back a year, the stored end would lie a year ahead; the wait is cut to
	// the longest break instead.
	SetTime("2029-01-02 03:04:05");
	Run(1);
	EXPECT_EQ(missions.GetRemainSec(), 300 * 60) << "the clock was ahead";
}

TEST_F(RepectMissions, DamagedRecordsBeginAnew) {
	for (const char* stored : {"{", R"({"0":7})", R"({"0":-1})"}) {
		Start(stored);
		EXPECT_EQ(missions.GetCurrentMission(), SmithySoulItem);
		// The unreadable text is left as it was stored and not overwritten by the fresh start.
		EXPECT_EQ(ServerPrefabData::GetString("RepectMissionDataX"), stored);
	}
	// The kind is valid and is kept; just the unreadable time and the negative count are dropped.
	Start(R"({"0":3,"1":"soon","2":{"o":"-5"}})");
	EXPECT_EQ(missions.GetCurrentMission(), EquipmentReinforce);
	EXPECT_FALSE(missions.IsWaiting());
}

TEST_F(RepectMissions, EachHasItsTexts) {
	for (int32_t mission = 0; mission < int32_t(Max); mission++) {
		Start("{\"0\":" + std::to_string(mission) + "}");
		EXPECT_EQ(missions.GetTitle().find('{'), std::string::npos);
		EXPECT_EQ(missions.GetDesc().find('{'), std::string::npos);
	}
}
