/*
 * Pins down how the server's time is kept, read, reckoned with and shown. The fixture moves the
 * game's clock by hand and sets the server's time from a text, so each test starts at the same
 * second and moves on through Advance or a new SetNow. Times travel as texts like "2024-02-29
 * 12:30:05", which the tested functions parse, shift or compare. Sums beyond the calendar and
 * texts that cannot be read have fixed answers here.
 */
#include "foundation/day.h"
#include "foundation/time.h"

#include "engine/game.h"
#include "engine/log.h"
#include "foundation/system_popup.h"

#include <gtest/gtest.h>

// A game whose server said half past twelve on leap day.
class Time : public testing::Test {
protected:
	void SetUp() override {
		// The game's own clock stands at 1,000,000,000 seconds, which is 2001-09-09 01:46:40; the
		// last test meets that moment again as the answer for unreadable texts.
		game.clock.MoveByHand(1'000'000'000);
		SetNow("2024-02-29 12:30:05");
	}
	static void SetNow(std::string_view text) { ServerClock::Current().Set(Util::DateTimeParse(text)); }

	Game game;
};

TEST_F(Time, NowIsTheServersTimeAndRunsOn) {
	EXPECT_EQ(Util::Now(), "2024-02-29 12:30:05");
	EXPECT_EQ(Util::GetNowMonth(), 2);
	EXPECT_EQ(Util::GetNowHour(), 12);
	EXPECT_EQ(Util::GetNowMin(), 30);

	SetNow("2024-01-31 23:59:59");
	// 0.9 seconds do not reach the next second, but 0.9 + 0.6 = 1.5 do: the shown time is cut, not
	// rounded.
	game.clock.Advance(0.9);
	EXPECT_EQ(Util::Now(), "2024-01-31 23:59:59");
	game.clock.Advance(0.6);
	EXPECT_EQ(Util::Now(), "2024-02-01 00:00:00");
	game.clock.Advance(7 * 86400);
	EXPECT_EQ(Util::Now(), "2024-02-08 00:00:00");
}

TEST_F(Time, ReadsTimeTexts) {
	// 24:00:00 is accepted and becomes the last second of the same day; 24:00:01 below is refused.
	const std::pair<const char*, const char*> readable[] = {
	    {"2024-03-01 24:00:00", "2024-03-01 23:59:59"},        {"2024-03-01 12.30.05", "2024-03-01 12:30:05"},
	    {" \t2024-03-01 12:30:05\r\n", "2024-03-01 12:30:05"}, {"0001-01-01 00:00:00", "0001-01-01 00:00:00"},
	    {"9999-12-31 23:59:59", "9999-12-31 23:59:59"},
	};
	for (const auto& [text, time] : readable)
		EXPECT_EQ(Util::ToTimeText(Util::DateTimeParse(text)), time);

	for (const char* text : {"", " ", "2024-03-01", "2024/03/01 12:30:05", "2024.03.01 12:30:05", "2024-3-1 12:30:05",
	                         "2023-02-29 00:00:00", "2024-13-01 00:00:00", "0000-01-01 00:00:00", "2024-03-01 24:00:01",
	                         "2024-03-01 12:60:00", "2024-03-01 -1:00:00", "2024-03-01 12:30:05Z",
	                         "2024-03-01 12:30:0\xEA", "2024-03-01T12:30:05"})
		EXPECT_FALSE(Util::TryDateTimeParse(text)) << text;
}

TEST_F(Time, AddsAcrossMonthsAndYears) {
	EXPECT_EQ(Util::GetAddDayTime(1), "2024-03-01 12:30:05");
	EXPECT_EQ(Util::GetAddDayTime("2023-02-28 00:00:00", 1), "2023-03-01 00:00:00");
	EXPECT_EQ(Util::GetAddHourTime("2024-12-31 23:00:00", 1), "2025-01-01 00:00:00");
	EXPECT_EQ(Util::GetAddMinTime(-31), "2024-02-29 11:59:05");
	EXPECT_EQ(Util::GetAddSecTime("2024-01-01 00:00:00", -1), "2023-12-31 23:59:59");
	// Sums beyond the calendar stop at its ends instead of overflowing.
	EXPECT_EQ(Util::GetAddTime(INT64_MAX), "9999-12-31 23:59:59");
	EXPECT_EQ(Util::GetAddTime("2024-01-01 00:00:00", INT64_MIN), "0001-01-01 00:00:00");

	SetNow("2024-12-31 23:10:00");
	EXPECT_EQ(Util::NowOnTime(1), "2025-01-01 00:00:00");
	EXPECT_EQ(Util::NowOnTime(0), "2024-12-31 00:00:00");
	// 50 minutes are 3000 seconds. At midnight itself the answer is a whole day, not 0.
	EXPECT_EQ(Util::GetSecToMidnight(), 3000);
	SetNow("2024-12-31 00:00:00");
	EXPECT_EQ(Util::GetSecToMidnight(), 86400);
	SetNow("2024-12-31 18:00:00");
	EXPECT_FLOAT_EQ(Util::GetPassedShareOfDay(), 0.75f);
}

TEST_F(Time, DifferencesAreCutTowardZero) {
	// The two are 1 day and 23:59:59 apart, or 172799 seconds. Cutting toward zero gives 1 and -1
	// days, where rounding down would give -2.
	const char *early = "2024-02-28 00:00:00", *late = "2024-02-29 23:59:59";
	EXPECT_EQ(Util::GetDiffDay(late, early), 1);
	EXPECT_EQ(Util::GetDiffDay(early, late), -1);
	EXPECT_EQ(Util::GetDiffHour(late, early), 47);
	EXPECT_EQ(Util::GetDiffMin(late, early), 2879);
	EXPECT_EQ(Util::GetDiffSec(late, early), 172799);
	EXPECT_EQ(Util::GetDiffSec(early, late), -172799);
	EXPECT_EQ(Util::GetDiffSec("", late), 0);
	EXPECT_EQ(Util::GetDiffDay(late, ""), 0);
	// Nearly 10,000 years are over five billion minutes, more than 32 bits hold, so the result
	// stops at INT32_MAX.
	EXPECT_EQ(Util::GetDiffMin("9999-12-31 23:59:59", "0001-01-01 00:00:00"), INT32_MAX);
}

TEST_F(Time, DurationsShowInFiveStyles) {
	struct Row {
		int64_t seconds;
		const char *text, *type2, *type3, *shortText, *shortText2;
	};
	// 90061 seconds are 1 day, 1 hour, 1 minute and 1 second. The first style adds a second unit
	// only when the first is 1, the third leaves out seconds once there are minutes, and the short
	// ones keep the largest unit. The last row is one second short of 16777217 days, too much for
	// a float to carry the hours.
	const Row rows[] = {
	    {90061, "1일 1시", "1일 1시", "1일 1시", "1일", "1d"},
	    {2 * 86400 + 3600, "2일", "2일 1시", "2일 1시", "2일", "2d"},
	    {3600, "1시", "1시", "1시", "1시", "1h"},
	    {3660, "1시 1분", "1시 1분", "1시 1분", "1시", "1h"},
	    {7260, "2시", "2시 1분", "2시 1분", "2시", "2h"},
	    {61, "1분 1초", "1분 1초", "1분", "1분", "1m"},
	    {125, "2분", "2분 5초", "2분", "2분", "2m"},
	    {59, "59초", "59초", "59초", "59초", "59s"},
	    {0, "-", "-", "-", "-", "-"},
	    {-90061, "-", "-", "-", "-", "-"},
	    {16777217ll * 86400 - 1, "16777216일", "16777216일 23시", "16777216일 23시", "16777216일", "16777216d"},
	};
	for (const Row& row : rows) {
		EXPECT_EQ(Util::GetRemainTimeInfoText(row.seconds), row.text);
		EXPECT_EQ(Util::GetRemainTimeInfoTextType2(row.seconds), row.type2);
		EXPECT_EQ(Util::GetRemainTimeInfoTextType3(row.seconds), row.type3);
		EXPECT_EQ(Util::GetRemainTimeInfoShortText(row.seconds), row.shortText);
		EXPECT_EQ(Util::GetRemainTimeInfoShortText2(row.seconds, true), row.shortText2);
	}
	EXPECT_EQ(Util::GetRemainTimeInfoShortText2(0, false), "");

	// Days and hours are folded into minutes: 1501 * 60 + 1 = 90061.
	const RemainTimeInfo minutes = Util::GetRemainTimeMinInfo(90061);
	EXPECT_EQ(minutes.hour, 0);
	EXPECT_EQ(minutes.min, 1501);
	EXPECT_EQ(minutes.sec, 1);
	EXPECT_EQ(Util::GetRemainTimeInfo(-1).day, -1);
}

TEST_F(Time, LastSeenTexts) {
	// A time in the future counts as now, the step from online to today lies at 21 minutes, and
	// days stop at 7.
	const std::tuple<int64_t, const char*, const char*> rows[] = {
	    {-60, "온라인", "방금"},         {20 * 60 + 59, "온라인", "방금"}, {21 * 60, "오늘", "21분 전"},
	    {3600, "오늘", "1시간 전"},      {86400, "어제", "1일 전"},        {2 * 86400, "2일 전", "2일 전"},
	    {9 * 86400, "7일 전", "7일 전"},
	};
	for (const auto& [seconds, connect, recent] : rows) {
		const std::string time = Util::GetAddTime(-seconds);
		EXPECT_EQ(Util::GetRecentlyConnectTime(time), connect) << seconds;
		EXPECT_EQ(Util::GetRecentlyTime(time), recent) << seconds;
	}
}

TEST_F(Time, OffersEndInCoarseSteps) {
	constexpr int64_t hour = 3600;
	// A whole day left already shows "48h", and one second less shows "24h".
	const std::pair<int64_t, const char*> rows[] = {
	    {24 * hour, "48h"},      {24 * hour - 1, "24h"}, {12 * hour, "24h"}, {6 * hour, "12h"},
	    {3 * hour + 600, "~3h"}, {hour, "1h~"},          {1, "1h~"},         {0, "-"},
	    {-5 * hour, "-"},
	};
	for (const auto& [seconds, text] : rows)
		EXPECT_EQ(Util::GetTimeLeft(Util::GetAddTime(seconds)), text) << seconds;
}

TEST_F(Time, OnlyTheGamesOwnTimesEndTheGame) {
	struct Listener : Object {
		void OnPopup(const SystemPopupInfo& info) { popups.push_back(info.popup); }
		std::vector<eSystemPopupType> popups;
	} listener;
	// Of the calls below, only DateTimeParse with a text that is neither empty nor readable raises
	// the popup; the others give their fallback quietly.
	Util::SystemPopupNeeded().Connect(&listener, &Listener::OnPopup);
	Log::SetPrinting(false);

	EXPECT_FALSE(Util::TryDateTimeParse("2024/03/01 12:30:05"));
	EXPECT_EQ(Util::GetDiffMin("2024/03/01 12:30:05", "2024-03-01 12:30:05"), 0);
	EXPECT_EQ(Util::ToTimeText(Util::DateTimeParse("")), "2001-09-09 01:46:40");
	EXPECT_TRUE(listener.popups.empty());

	EXPECT_EQ(Util::ToTimeText(Util::DateTimeParse("2024/03/01 12:30:05")), "2001-09-09 01:46:40");
	EXPECT_EQ(listener.popups, std::vector{eSystemPopupType::CriticalError});
	Log::SetPrinting(true);
}
