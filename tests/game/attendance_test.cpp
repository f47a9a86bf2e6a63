/*
 * Steps a sample game at sixty frames a second and follows the first registered greeting, which
 * brings the daily gift. One test holds the greeting's task and sees it stay unfinished until the
 * gift is tapped and its window has closed. The other claims the gift beforehand and moves the
 * server clock on a day, so the news comes as a banner, and a click then opens the window.
 */
#include "data/game_flow.h"
#include "data/my_player.h"
#include "engine/controls.h"
#include "engine/game.h"
#include "engine/input.h"
#include "foundation/time.h"
#include "shop/attendance_manager.h"
#include "shop/screens/attendance_ui.h"
#include "tests/running_game.h"
#include "tools/sample_game.h"
#include "tools/taps.h"
#include "ui/busy_indicator.h"
#include "ui/toast.h"

#include <gtest/gtest.h>

namespace {

struct GiftTest : testing::Test {
	GiftTest() {
		SampleGame::Build();
		SetGameRunning();
	}
	Task<> Greet() { return flow.greetings.All().front().call(); }
	static bool IsOpen() { return MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::AttendanceReward); }
	static bool IsToldOf() { return MessageManager::Instance().IsShow(eBanner::Attendance); }
	void Play(float seconds) {
		// The frame count is cut to a whole number: 0.5 seconds make 30 steps.
		for (int i = 0; i < int(seconds * 60); i++) {
			game.Step(1.0f / 60);
			Mine<AttendanceManager>().Update();
		}
	}

	Game game;
	GameFlow& flow = GameFlow::Current();
};

} // namespace

TEST_F(GiftTest, TheNextGreetingWaitsForTheGift) {
	const Task<> greeting = Greet();
	Play(5);
	EXPECT_TRUE(IsOpen());
	EXPECT_FALSE(greeting.Done());
	Taps::Tap("buttonFrame");
	EXPECT_FALSE(Mine<AttendanceManager>().IsGiftDue());
	EXPECT_EQ(Mine<AttendanceManager>().GetAttendanceInfo().day, 11);
	Play(0.5f);
	EXPECT_TRUE(Toast::Instance().IsShow());
	Play(1);
	EXPECT_FALSE(IsOpen());
	EXPECT_TRUE(greeting.Done());
	EXPECT_TRUE(Greet().Done()) << "there is none left today";
}

TEST_F(GiftTest, ADayThatBeginsMeanwhileIsToldByABanner) {
	Mine<AttendanceManager>().SetCliamed();
	Greet();
	Play(3);
	EXPECT_FALSE(IsToldOf());
	ServerClock::Current().Set(ServerClock::Current().Now() + std::chrono::hours(24));
	Play(3);
	EXPECT_TRUE(IsToldOf());
	AttendanceUI::Instance().OnClick_Item();
	EXPECT_TRUE(IsOpen());
	EXPECT_FALSE(IsToldOf());
}
