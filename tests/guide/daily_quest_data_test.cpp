/*
 * Tests the goals of the day and of the week, which are fed by the same events but counted,
 * claimed and renewed apart. Events arrive through the questCounted signal, as in the game, and
 * claims pay jewels. Each list remembers the first day of its period and starts over when the
 * clock leaves that period. The last tests cover saving, unreadable entries and the goals' texts.
 */
#include "guide/daily_quest_data.h"

#include "data/guide_state.h"
#include "tests/data/test_player.h"

#include <set>

namespace {

struct DailyQuests : PlayerTest {
	// The goal must be in the list, because the result of the search is dereferenced unchecked.
	static DailyQuestInfo& Goal(DailyQuestList& list, eQuestID questID) {
		return *std::ranges::find(list.goals, questID, &DailyQuestInfo::questID);
	}
	static void Count(eQuestID questID, int32_t count) { PlayerSignals::Current().questCounted(questID, count); }
	int64_t& Jewels() { return Asset(eAssetType::Jewel); }

	DailyQuestData& data = player.Get<DailyQuestData>();
	DailyQuestList& day = data.dailyQuestList;
	DailyQuestList& week = data.weeklyQuestList;
};

} // namespace

TEST_F(DailyQuests, OneEventCountsForDayAndWeek) {
	int news = 0;
	day.reached.Connect(&player, [&] { news++; });
	Count(eQuestID::HeroSilverLevelUp, 150);
	EXPECT_EQ(news, 0);
	// Takes the day's count from 150 past its goal of 200, where it stops, while the week goes on
	// to 500. The goal is announced at this crossing, and the further event stays silent.
	Count(eQuestID::HeroSilverLevelUp, 350);
	Count(eQuestID::HeroSilverLevelUp, 1);
	EXPECT_EQ(Goal(day, eQuestID::HeroSilverLevelUp).count, 200);
	EXPECT_EQ(Goal(week, eQuestID::HeroSilverLevelUp).count, 501);
	EXPECT_EQ(news, 1);
	Count(eQuestID::KillEnemy, INT32_MAX);
	// Twice the largest number must neither overflow nor lift the count above the week's goal of
	// 300.
	Count(eQuestID::KillEnemy, INT32_MAX);
	EXPECT_EQ(Goal(week, eQuestID::KillEnemy).count, 300);
	Count(eQuestID::ArtifactMapBattle, 5);
	EXPECT_EQ(news, 2);
}

TEST_F(DailyQuests, ClaimsPayOnce) {
	DailyQuestInfo& stages = Goal(day, eQuestID::StageClear);
	Count(eQuestID::StageClear, 4);
	EXPECT_EQ(data.Claim(stages).outcome, eOutcome::NotReached);
	EXPECT_EQ(data.ClaimAll(day).outcome, eOutcome::NotReached);
	// 4 and 46 make 50, enough for the day's goal of 5 and for the week's of 50 as well.
	Count(eQuestID::StageClear, 46);
	EXPECT_EQ(data.Claim(stages).jewels, 80);
	EXPECT_EQ(data.Claim(stages).outcome, eOutcome::NotReached);
	EXPECT_EQ(Jewels(), 80);

	Count(eQuestID::PvPSeason, 1);
	Count(eQuestID::Rebirth, 3);
	GuideState::Current().completedAllMission = false;
	EXPECT_EQ(data.ClaimAll(day).outcome, eOutcome::AllMissionsFirst);
	GuideState::Current().completedAllMission = true;
	// The stage goal was paid before and is left out here. Together the claims give 80 + 120 + 480
	// = 680.
	EXPECT_EQ(data.ClaimAll(day).jewels, 120);
	EXPECT_EQ(data.ClaimAll(week).jewels, 480);
	EXPECT_EQ(Jewels(), 680);
	EXPECT_FALSE(day.CanClaim() || week.CanClaim());
}

// The cases build on each other: each starts from the period that the one before has left. The
// week that began on the 2nd lasts through the 8th, and the 9th opens a new one. In the last case
// the clock goes back before the week's first day, and the week begins anew on that earlier day.
TEST_F(DailyQuests, PeriodsStartOver) {
	const struct {
		const char* time;
		bool newDay, newWeek;
		const char* week;
	} cases[] = {
	    {"2030-01-02 23:59:58", false, false, "2030-01-02 00:00:00"},
	    {"2030-01-03 00:00:00", true, false, "2030-01-02 00:00:00"},
	    {"2030-01-08 23:59:58", true, false, "2030-01-02 00:00:00"},
	    {"2030-01-09 00:00:00", true, true, "2030-01-09 00:00:00"},
	    {"2030-02-20 12:00:00", true, true, "2030-02-20 00:00:00"}, // several at once
	    {"2030-02-19 12:00:00", true, true, "2030-02-19 00:00:00"}, // the clock was ahead
	};
	for (const auto& [time, newDay, newWeek, begin] : cases) {
		Count(eQuestID::StageClear, 50);
		data.ClaimAll(day);
		SetTime(time);
		Run(1);
		// Without a new day the count stays at its goal of 5, and the claim stays too.
		EXPECT_EQ(Goal(day, eQuestID::StageClear).count, newDay ? 0 : 5) << time;
		EXPECT_EQ(Goal(day, eQuestID::StageClear).claimed, !newDay) << time;
		EXPECT_EQ(Goal(week, eQuestID::StageClear).count, newWeek ? 0 : 50) << time;
		EXPECT_EQ(week.firstDay, begin);
	}
	// At noon, half a day is left of the day, and six days more of the week that has just begun.
	EXPECT_EQ(day.GetRemainTimeInfo(), "12시");
	EXPECT_EQ(week.GetRemainTimeInfo(), "6일 12시");
}

TEST_F(DailyQuests, ComeBackFromASave) {
	Count(eQuestID::StageClear, 7);
	data.ClaimAll(day);
	const std::string stored = data.ToJson(1);
	// Seven stages were counted, but the day's goal is stored with its limit of 5 and marked as
	// claimed.
	EXPECT_NE(stored.find(R"({"0":2,"1":5,"2":1})"), stored.npos);
	data.SetSavedData(1);
	EXPECT_EQ(data.ToJson(2), "");

	UserData later;
	DailyQuestData& other = later.Get<DailyQuestData>();
	Load(other, stored);
	EXPECT_TRUE(Goal(other.dailyQuestList, eQuestID::StageClear).claimed);
	EXPECT_EQ(Goal(other.weeklyQuestList, eQuestID::StageClear).count, 7);
	EXPECT_EQ(other.ToJson(1), "");

	// The save is now a day old: loading drops the day's counts but keeps the week's. That is a
	// change, so there is something to save again.
	SetTime("2030-01-03 10:00:00");
	Load(other, stored);
	EXPECT_EQ(Goal(other.dailyQuestList, eQuestID::StageClear).count, 0) << "it was yesterday's";
	EXPECT_EQ(Goal(other.weeklyQuestList, eQuestID::StageClear).count, 7);
	EXPECT_NE(other.ToJson(2), "");
}

TEST_F(DailyQuests, GoalsOfOtherVersionsAreKept) {
	const std::string unknown = R"({"0":77,"1":5,"2":0})";
	// Neither list has a usable date, and the goals are unknown or malformed. The day falls back
	// to today, and both odd entries must be written out again unchanged.
	Load(data, R"({"0":"soon","1":null,"2":[)" + unknown + R"(,{"0":[]}],"3":[]})");
	EXPECT_EQ(day.firstDay, "2030-01-02 00:00:00");
	const std::string text = data.ToJson(1);
	EXPECT_NE(text.find(unknown), text.npos);
	EXPECT_NE(text.find(R"({"0":[]})"), text.npos);
}

TEST_F(DailyQuests, EveryGoalHasItsTitleAndIcon) {
	std::set<std::string> titles;
	for (const DailyQuestInfo& goal : day.goals) {
		// The insertion fails if another goal already has the same title.
		EXPECT_TRUE(titles.insert(goal.GetTitle()).second);
		EXPECT_FALSE(goal.GetIcon().empty());
	}
	EXPECT_TRUE(titles.contains("고대 드래곤의 둥지 던전 클리어하기"));
	EXPECT_TRUE(titles.contains("광부 승급하기(또는 광부 카드 소환 광고 시청)"));
	EXPECT_EQ(Goal(day, eQuestID::StageClear).GetProgressInfo(), "0/5");
}
