/*
 * Plays the loading screen against prepared server answers and checks when the game scene opens,
 * when a popup holds it up and how many requests went out. Each test loads the layout with Open
 * and lets simulated time pass with game.Run. Answers are set by request kind in next or always,
 * before the screen asks for them.
 */
#include "flow/loading.h"

#include "flow/remote_assets.h"
#include "flow/system_popup.h"
#include "foundation/time.h"
#include "tests/flow/start_test.h"

#include <fstream>

class LoadingTest : public StartTest {
protected:
	LoadingTest() {
		// An empty scene is enough, since GameIsOpen looks only at the name.
		game.AddScene("Game", [] {});
	}

	void Open() { Layouts::Load("Loading", screen); }
	bool GameIsOpen() { return game.SceneName() == "Game"; }
	SystemPopup& Popup() { return *screen->GetInChildren<SystemPopup>(); }
};

TEST_F(LoadingTest, OpensTheGameAfterThreeAnswers) {
	Open();
	game.Run(2);
	EXPECT_TRUE(GameIsOpen());
	EXPECT_EQ(sent.size(), 3u);
	EXPECT_EQ(Util::Now().substr(0, 16), "2030-01-02 03:04");
	EXPECT_EQ(RemoteAssets::Current().TransformInternalId("http://old/a/b.bundle"),
	          "https://files/AndroidV30/b.bundle");
	EXPECT_EQ(RemoteAssets::Current().TransformInternalId("local/b.bundle"), "local/b.bundle");
}

class LoadingFailure : public LoadingTest, public testing::WithParamInterface<eServerAPIType> {
protected:
	LoadingFailure() {
		// Two failures are queued, so the third try is the first to succeed. The member kind is
		// initialised before this body runs.
		next[kind] = {Broken(), Broken()};
		// Here the second failure arrives intact and fails only because its text cannot be read.
		if (kind == GetMaintanceInfo)
			next[kind][1] = Good("unreadable");
	}

	const eServerAPIType kind = GetParam();
};

TEST_P(LoadingFailure, IsFollowedByTheNextTryAfterFiveSeconds) {
	Open();
	for (int tries = 1; tries <= 2; tries++) {
		// One round lasts 5.2 seconds. The counts are read at 4.8 and 10.0 seconds, just before
		// the second and third tries are due.
		game.Run(4.8f);
		EXPECT_EQ(Count(kind), tries);
		EXPECT_TRUE(Popup().IsShow());
		game.Run(0.4f);
	}
	EXPECT_EQ(Count(kind), 3);
	game.Run(2);
	EXPECT_EQ(Count(kind), 3);
	EXPECT_TRUE(GameIsOpen());
}

TEST_P(LoadingFailure, IsFollowedByTheNextTryWhenThePlayerAsks) {
	Open();
	game.Run(1);
	Popup().OnClick_Button1();
	game.Run(1);
	EXPECT_EQ(Count(kind), 2);
	Popup().OnClick_Button1();
	// This outlasts the five-second wait, so a timer left over from a popup already answered would
	// show up as a fourth request.
	game.Run(5);
	EXPECT_EQ(Count(kind), 3);
	EXPECT_TRUE(GameIsOpen());
}

INSTANTIATE_TEST_SUITE_P(Start, LoadingFailure, testing::Values(GetServerTime, GetMaintanceInfo, GetDownloadURL),
                         [](const auto& info) { return std::string(EnumName(info.param)); });

TEST_F(LoadingTest, AnUnreadableTimeHoldsUpNobody) {
	always[GetServerTime] = "noon";
	Open();
	game.Run(2);
	EXPECT_TRUE(GameIsOpen());
}

TEST_F(LoadingTest, MaintenanceStopsTheStart) {
	// The first test reads 03:04 from the clock, so this end lies about two hours ahead.
	always[GetMaintanceInfo] = "1@2030-01-02 05:04:05";
	Open();
	game.Run(20);
	EXPECT_FALSE(GameIsOpen());
	EXPECT_EQ(Count(GetMaintanceInfo), 1);
	EXPECT_EQ(Popup().Type(), eSystemPopupType::ServerMaintance);
	EXPECT_NE(Popup().GetNode()->FindBelow("content")->Get<Label>()->Text().find("1시"), std::string::npos);
}

TEST_F(LoadingTest, SaysWhyThePlayersOwnServerCannotStart) {
	TestFolder folder;
	// An ordinary file takes the place of the server's folder, so nothing can be saved below it.
	std::ofstream(folder.path / "file");
	ServerAddress::Current().UseLocalServer(folder.path / "file");
	Log::SetPrinting(false);
	Open();
	game.Run(1);
	// The setting is static and would otherwise stay off for later tests.
	Log::SetPrinting(true);
	EXPECT_TRUE(Popup().IsShow());
	const std::string text = Popup().GetNode()->FindBelow("content")->Get<Label>()->Text();
	EXPECT_TRUE(text.starts_with("게임을 저장할 수 없습니다.")) << text;
}

TEST_F(LoadingTest, WaitsForTheNetwork) {
	Http::SetNetworkReachable(false);
	Open();
	game.Run(1);
	EXPECT_TRUE(Popup().IsShow());
	Popup().OnClick_Button1();
	EXPECT_FALSE(Popup().IsShow());
	// The network is still off, so the retry brings the popup back without sending anything.
	game.Run(1.5f);
	EXPECT_TRUE(Popup().IsShow());
	EXPECT_TRUE(sent.empty());
	Http::SetNetworkReachable(true);
	game.Run(2);
	EXPECT_TRUE(GameIsOpen());
}
