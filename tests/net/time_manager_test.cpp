/*
 * Checks how TimeManager fetches the server time at the start and after a pause, and that the
 * clock stays right in between. The queued replies of NetworkTest decide what each request brings,
 * and the two counters show when synchronising begins and ends. Time is moved by hand, so whole
 * days pass without waiting.
 */
#include "net/time_manager.h"

#include "foundation/time.h"
#include "net/signals.h"
#include "tests/net/network.h"
#include "tests/running_game.h"

class TimeManagerTest : public NetworkTest {
protected:
	TimeManagerTest() {
		LinkSignals::Current().synchronising.Connect(&listener, [this] { begun++; });
		LinkSignals::Current().synchronised.Connect(&listener, [this] { ended++; });
		Log::SetPrinting(false);
	}
	~TimeManagerTest() override { Log::SetPrinting(true); }

	Object listener;
	int begun = 0;
	int ended = 0;
};

TEST_F(TimeManagerTest, AsksUntilItKnowsTheTime) {
	// A failure and an unreadable time are both followed by another try; the third request goes
	// out at second 10 and brings the time.
	replies = {Refused(500), Good("soon"), Good("2024-01-31 23:59:59")};
	TimeManager& manager = TimeManager::Instance();
	EXPECT_TRUE(LinkState::Current().waitingForTime);
	game.Run(1);
	EXPECT_FALSE(LinkState::Current().waitingForTime) << "saves go on";
	EXPECT_FALSE(manager.result);
	game.Run(9.5f);
	ASSERT_EQ(sent.size(), 3u);
	EXPECT_EQ(sent[2].second, 10);
	EXPECT_TRUE(manager.result);
	EXPECT_EQ(Util::Now(), "2024-01-31 23:59:59");
	EXPECT_EQ(begun + ended, 0) << "nothing was away";
	// Once the time is known, no further request follows.
	game.Run(20);
	EXPECT_EQ(sent.size(), 3u);
}

TEST_F(TimeManagerTest, AfterAPauseItTellsWhenTheTimeIsRightAgain) {
	SetGameRunning();
	always[eServerAPIType::GetServerTime] = "2024-01-31 12:00:00";
	TimeManager& manager = TimeManager::Instance();
	game.Run(1);

	// The game sleeps with a request on its way: that reply is of yesterday.
	replies = {Good("2024-01-30 12:00:00"), Good("2024-02-01 12:00:00")};
	manager.DoPing(true);
	manager.DoPing(true);
	EXPECT_EQ(begun, 1) << "one request at a time";
	// Gives up the request still open, so the next DoPing may start a second one. The old reply
	// arrives in the first frame and is ignored: the clock just runs on to 12:00:01. The second
	// frame brings the right time and the only end signal.
	manager.SetCanRequest();
	manager.DoPing(true);
	game.Run(1.0f / 60);
	EXPECT_EQ(Util::Now(), "2024-01-31 12:00:01");
	EXPECT_EQ(ended, 0);
	game.Run(1.0f / 60);
	EXPECT_EQ(Util::Now(), "2024-02-01 12:00:00");
	EXPECT_EQ(begun, 2);
	EXPECT_EQ(ended, 1);
}

// The clock counts no frames: it is right after any number of them, and after gaps.
TEST_F(TimeManagerTest, TheClockIsRightAfterAWeek) {
	always[eServerAPIType::GetServerTime] = "2024-02-25 23:59:59";
	TimeManager::Instance();
	game.Run(0.1f);
	game.clock.Advance(1);
	EXPECT_EQ(Util::Now(), "2024-02-26 00:00:00") << "midnight";
	// Each turn moves the clock by a second but gives the frame only a tenth, so a clock adding up
	// frames would fall far behind. Seven days after February 26 is March 4, as 2024 has a
	// February 29.
	for (int second = 0; second < 7 * 24 * 3600; second++) {
		game.clock.Advance(1);
		game.Step(0.1f);
	}
	EXPECT_EQ(Util::Now(), "2024-03-04 00:00:00");
}
