/*
 * Drives the heartbeat of SystemPopupManager and checks which popups, banners, saves and claims
 * follow from a reply. A test changes the shared reply, and Beat serialises it, sends a check and
 * returns the signals that came, in their order. GameState decides much of the outcome: before the
 * game runs, failures matter and banners are held back, while a popup already shown blocks the
 * next. The manager also remembers messages and numbers from one beat to the next, so the order of
 * the beats within a test matters.
 */
#include "net/system_popup_manager.h"

#include "engine/preferences.h"
#include "foundation/game_state.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"
#include "net/signals.h"
#include "tests/net/network.h"

using Api = eServerAPIType;
using enum eSystemPopupType;

class HeartbeatTest : public NetworkTest {
protected:
	HeartbeatTest() {
		LinkSignals& signals = LinkSignals::Current();
		// Each signal adds one word and a space to events, so comparing the whole string checks
		// the order of the signals and that no others came.
		const auto note = [this](const char* what) { return [this, what] { events += std::string(what) + ' '; }; };
		const auto show = [this](const char* what) {
			return
			    [this, what](const SystemPopupInfo& info) { events += what + std::string(EnumName(info.popup)) + ' '; };
		};
		signals.popupShown.Connect(&listener, show("popup:"));
		signals.bannerShown.Connect(&listener, show("banner:"));
		signals.popupClosed.Connect(&listener, note("closed"));
		signals.auctionNews.Connect(&listener, note("auction"));
		signals.researchFinished.Connect(&listener, note("research"));
		signals.saveNeeded.Connect(&listener, note("save"));
		signals.saveForQuittingNeeded.Connect(&listener, note("quitSave"));

		// A quiet reply: the versions are those of the client, so no update is due, and confirmed
		// research raises no news. Each test changes only what it is about.
		reply.serverMinVersion = reply.serverVersion = Global::CLIENT_VERSION;
		reply.serverTime = "2024-01-31 23:59:59";
		reply.researchConfirmed = true;
		reply.saveTimeDelay = 10;
		Answer();
		Log::SetPrinting(false);
	}
	~HeartbeatTest() override { Log::SetPrinting(true); }

	// The reply is stored as text, so a change to it has no effect until this is called again.
	// Beat does so itself.
	void Answer() { always[Api::CheckConnect] = Util::Serialize(reply); }
	void SetInited(bool inited) { GameState::Current().inited = GameState::Current().allInited = inited; }

	// What the next heartbeat leads to.
	std::string Beat(bool force = true) {
		Answer();
		// Cleared before the check, so that signals from setting up a test are not counted as its
		// result.
		events.clear();
		manager.CheckConnect(force);
		game.Run(0.1f);
		return events;
	}
	std::string BeatWith(eSystemPopupType type, int32_t id) {
		reply.systemPopup = type;
		reply.systemPopupID = id;
		return Beat();
	}

	SystemPopupManager& manager = SystemPopupManager::Instance();
	CheckConnectClass reply;
	std::string events;
	Object listener;
};

TEST_F(HeartbeatTest, BeatsOnlyWhileTheGameRuns) {
	game.Run(20);
	EXPECT_EQ(sent.size(), 0u);
	SetInited(true);
	// With six seconds between them, three beats fit into this time.
	game.Run(18.5f);
	EXPECT_EQ(sent.size(), 3u);
	EXPECT_EQ(sent[2].second - sent[1].second, 6);
	GameState::Current().systemPopupShown = true;
	game.Run(20);
	EXPECT_EQ(sent.size(), 3u);
}

// Answers only when the test does.
struct SilentLink : Object, Link {
	// Takes the place of the current link, so the requests of the manager end up here and stay
	// open until a test calls the stored reply.
	SilentLink() { Current() = static_cast<Link*>(this); }
	bool Call(eServerAPIType, std::string, Reply reply, CallMark) override {
		replies.push_back(std::move(reply));
		return true;
	}
	std::vector<Reply> replies;
};

TEST_F(HeartbeatTest, WaitsForTheLastReplyUnlessForced) {
	SilentLink link;
	const auto countAfter = [&](bool force) {
		manager.CheckConnect(force);
		return link.replies.size();
	};
	// The second check is held back while the first is open, and a forced one goes out anyway.
	// That one is given up after ten seconds: at 9.9 the manager still waits, at 10.1 it asks
	// again.
	EXPECT_EQ(countAfter(false), 1u);
	EXPECT_EQ(countAfter(false), 1u);
	EXPECT_EQ(countAfter(true), 2u);
	game.Run(9.9f);
	EXPECT_EQ(countAfter(false), 2u);
	game.Run(0.2f);
	EXPECT_EQ(countAfter(false), 3u) << "that reply will not come any more";
	// The reply ends the wait at once, so the next check goes out without any time passing.
	link.replies[2]({.result = 0, .data = always[Api::CheckConnect]});
	EXPECT_EQ(countAfter(false), 4u);
}

TEST_F(HeartbeatTest, SaysWhoAsksAndBringsTimeVersionAndSavePeriod) {
	EXPECT_EQ(LinkState::Current().saveTimeDelay, 5);
	reply.newInventoryMode = true;
	reply.serverVersion.minorVersion = 0;
	EXPECT_EQ(Beat(), "");
	EXPECT_TRUE(manager.FinishedCheck());
	EXPECT_EQ(sent[0].envelope["Data"], R"({"0":"com.quillworks.corvamund","1":0,"2":")" + Util::GetUserID() +
	                                        R"(","3":0,"4":1,"5":0,"6":1,"7":{"0":3,"1":1,"2":1,"3":0,"4":0}})");
	EXPECT_EQ(LinkState::Current().saveTimeDelay, 10);
	EXPECT_TRUE(LinkState::Current().newInventoryMode);
	EXPECT_EQ(Global::LATEST_VERSION().minorVersion, 0);
	EXPECT_EQ(Util::Now(), "2024-01-31 23:59:59");

	// Once the game runs, the clock has a source of its own.
	SetInited(true);
	reply.serverTime = "2030-01-01 00:00:00";
	reply.saveTimeDelay = 0;
	Beat();
	// The reply says 2030, but a running game no longer takes its time from the heartbeat.
	EXPECT_EQ(Util::Now().substr(0, 4), "2024");
	EXPECT_EQ(LinkState::Current().saveTimeDelay, 5) << "a save in each frame helps nobody";

	manager.Init();
	EXPECT_FALSE(manager.FinishedCheck());
	EXPECT_FALSE(LinkState::Current().newInventoryMode);
}

TEST_F(HeartbeatTest, AFailureMattersOnlyUntilTheGameRuns) {
	const auto fail = [this](const HttpReply& failure) {
		// The queued reply is used before the lasting one, so exactly one request fails.
		replies = {failure};
		return Beat();
	};
	EXPECT_EQ(fail(Refused(500)), "popup:CriticalError ");
	manager.Close();
	EXPECT_EQ(fail(Good("{")), "popup:CriticalError ") << "an unreadable reply is a failure";
	manager.Close();
	// An empty reply is no failure, unlike one that cannot be read.
	EXPECT_EQ(fail(Good()), "");
	SetInited(true);
	EXPECT_EQ(fail(Refused(500)), "");
	EXPECT_EQ(fail(Good("{")), "");
}

TEST_F(HeartbeatTest, AReplyClosesOnlyThePopupOfALostConnection) {
	Beat();
	// NeedToReLogin comes last because it stays open, which the check after the loop relies on.
	for (const eSystemPopupType popup : {ErrorConnectToServer, RetryConnectToServer, NeedToReLogin}) {
		manager.Show({popup});
		EXPECT_TRUE(GameState::Current().systemPopupShown);
		EXPECT_EQ(Beat(), popup == NeedToReLogin ? "" : "closed ");
	}
	EXPECT_TRUE(GameState::Current().systemPopupShown);
}

// A popup that the player sends away says nothing about the server.
TEST_F(HeartbeatTest, OnlyAnAnswerEndsTheWaitForTheConnection) {
	// Closing the popup by hand does not finish the check; the reply to the next beat does.
	manager.Show({RetryConnectToServer});
	manager.Close();
	EXPECT_FALSE(manager.FinishedCheck());
	manager.ShowPopup({ErrorConnectToServer});
	EXPECT_EQ(Beat(), "closed ");
	EXPECT_TRUE(manager.FinishedCheck());

	// Over the running game it asks by itself.
	SetInited(true);
	manager.ShowPopup({ErrorConnectToServer});
	events.clear();
	manager.RetryToConnect();
	game.Run(0.1f);
	EXPECT_EQ(events, "closed ");
}

TEST_F(HeartbeatTest, AMessageWithAnUnreadableTimeHasNone) {
	SetInited(true);
	SystemPopupInfo shown;
	LinkSignals::Current().bannerShown.Connect(&listener, [&](const SystemPopupInfo& info) { shown = info; });
	// February has no 30th, and "soon" is no date at all, so all three times must come out empty.
	// They are joined below to check them at once.
	reply.startTime = "2024-02-30 00:00:00";
	reply.finishTime = reply.releaseBlockDate = "soon";
	EXPECT_EQ(BeatWith(PrepareServerMaintance, 3), "banner:PrepareServerMaintance ");
	EXPECT_EQ(shown.startTime + shown.finishTime + manager.GetReleaseBlockRemainTime(), "");
	// The same message again stays silent, since without a readable start there is no last hour in
	// which it would repeat.
	EXPECT_EQ(Beat(), "") << "nothing counts down";
}

TEST_F(HeartbeatTest, OldClientsMustUpdate) {
	// The client is 3.1.1. It must update when the least version is higher, as with 3.1.2, and
	// also when the latest has a higher second number, as with 3.2.0, even if the least would let
	// it in. A latest version of 3.1.5 forces nothing, and neither does 4.0.0.
	const struct {
		Version least, latest;
		std::string events;
		bool finished;
	} cases[] = {
	    {{3, 1, 1}, {3, 1, 1}, "", true},
	    {{3, 2, 0}, {3, 2, 0}, "popup:MustUpdate ", false},
	    {{3, 1, 2}, {3, 1, 2}, "popup:MustUpdate ", false},
	    {{3, 1, 0}, {3, 1, 5}, "", true}, // an offer, which has no place on the title screen
	    {{3, 1, 0}, {3, 2, 0}, "popup:MustUpdate ", false},
	    {{4, 0, 0}, {4, 0, 0}, "", true},
	};
	for (const auto& one : cases) {
		// The popup of the case before would otherwise block this one, and Init makes the check
		// unfinished again.
		GameState::Current().systemPopupShown = false;
		manager.Init();
		reply.serverMinVersion = one.least;
		reply.serverVersion = one.latest;
		EXPECT_EQ(Beat(), one.events) << one.least.ToVersion() << " " << one.latest.ToVersion();
		EXPECT_EQ(manager.FinishedCheck(), one.finished);
	}
}

TEST_F(HeartbeatTest, MessagesShowOnce) {
	SetInited(true);
	// Only the last message is remembered, by type and number together. The same 7 is therefore
	// new for NewDownload, and after that for Notice again.
	EXPECT_EQ(BeatWith(Notice, 7), "banner:Notice ");
	EXPECT_EQ(BeatWith(Notice, 7), "");
	EXPECT_EQ(BeatWith(NewDownload, 7), "banner:NewDownload ");
	EXPECT_EQ(BeatWith(Notice, 7), "banner:Notice ") << "another type came in between";
	EXPECT_EQ(BeatWith(ShallUpdate, 8), "") << "there is nothing new";
	// The number is still 8, yet the banner shows now: a message held back for want of a newer
	// version does not count as shown.
	reply.serverVersion.minorVersion++;
	EXPECT_EQ(BeatWith(ShallUpdate, 8), "banner:ShallUpdate ");

	// The maintenance counts down in its last hour.
	reply.startTime = Util::GetAddMinTime(61);
	// 61 minutes ahead it shows once like any other message; at 59 it shows again with each beat.
	EXPECT_EQ(BeatWith(PrepareServerMaintance, 9), "banner:PrepareServerMaintance ");
	EXPECT_EQ(Beat(), "");
	reply.startTime = Util::GetAddMinTime(59);
	EXPECT_EQ(Beat(), "banner:PrepareServerMaintance ");
	EXPECT_EQ(Beat(), "banner:PrepareServerMaintance ");

	EXPECT_EQ(BeatWith(Custom, 10), "popup:Custom ");
	// The message held back is not lost: once the first popup is closed, the next beat shows it.
	EXPECT_EQ(BeatWith(Custom2, 11), "") << "one popup at a time";
	manager.Close();
	EXPECT_EQ(Beat(), "popup:Custom2 ");
}

TEST_F(HeartbeatTest, TheGameIsSavedBeforeAMessageThatEndsIt) {
	// A type outside the enum is ignored, and the check still finishes, so a newer server cannot
	// lock the player out with it.
	EXPECT_EQ(BeatWith(eSystemPopupType(99), 1), "") << "nobody knows it";
	EXPECT_TRUE(manager.FinishedCheck());
	// Held back without being used up, for the same number shows below once the game runs.
	EXPECT_EQ(BeatWith(Notice, 1), "") << "before the game runs";
	// No save is asked for here, because the game is not running yet.
	EXPECT_EQ(BeatWith(ServerMaintance, 2), "popup:ServerMaintance ");
	EXPECT_FALSE(manager.FinishedCheck()) << "nobody gets in";
	manager.Close();
	SetInited(true);
	EXPECT_EQ(BeatWith(Notice, 1), "banner:Notice ");
	for (const eSystemPopupType type : {ServerMaintance, MustUpdate, NeedToReLogin, Block}) {
		reply.serverVersion = {3, 2, 0};
		// The save must be asked for before the popup appears. The number 3 stays the same, as the
		// change of type is enough to make each message new.
		EXPECT_EQ(BeatWith(type, 3), "quitSave popup:" + std::string(EnumName(type)) + " ");
		manager.Close();
	}
}

TEST_F(HeartbeatTest, ABlockTellsHowLongItLasts) {
	EXPECT_EQ(manager.GetReleaseBlockRemainTime(), "");
	reply.releaseBlockDate = "2024-02-03 00:00:00";
	Beat();
	// A reply without a date must not erase the one already known. From 2024-01-31 23:59:59 to the
	// release it is two days and one second, of which the text names the whole days.
	reply.releaseBlockDate.clear();
	Beat();
	EXPECT_EQ(manager.GetReleaseBlockRemainTime(), "블럭 해제 남은 시간: 2일");
}

TEST_F(HeartbeatTest, GoodsAreClaimedAndSavedTogether) {
	SetInited(true);
	// A number not seen before is news, and the same 5 in the next beat is not.
	reply.lastAuctionNo = 5;
	reply.researchConfirmed = false;
	EXPECT_EQ(Beat(), "auction research ");
	reply.researchConfirmed = true;
	EXPECT_EQ(Beat(), "");

	reply.lastSoldAuctionNo = 3;
	reply.isAuctionItemAvailableForReturn = reply.isExistPvPReward = true;
	Beat();
	// These are the three beats alone: no claim is sent while nothing listens to goodsClaimed.
	EXPECT_EQ(sent.size(), 3u) << "nobody could take the goods yet";

	std::string claimed;
	LinkSignals::Current().goodsClaimed.Connect(&listener, [&](ClaimedGoods& goods) {
		claimed += EnumName(goods.apiType);
		events += "goods ";
		// Stands for the receiver of the goods. "?" plays the unreadable reply and is not taken,
		// "{}" is taken but brings nothing, and any other reply is delivered.
		goods.taken = goods.reply != "?";
		goods.delivered = goods.taken && goods.reply != "{}";
	});
	always[Api::RequestClaimMySoldAuctionProfit] = always[Api::RequestReturnMyAuctionItem] = "{}";
	always[Api::RequestPvPReward] = R"({"0":[]})";
	// One save follows after all three claims, though only the reward brought something.
	EXPECT_EQ(Beat(), "goods goods goods save ");
	EXPECT_EQ(claimed, "RequestClaimMySoldAuctionProfitRequestReturnMyAuctionItemRequestPvPReward");

	// A reply that nobody can read counts as lost, so that the server keeps the goods.
	reply.lastSoldAuctionNo = reply.isAuctionItemAvailableForReturn = 0;
	always[Api::RequestPvPReward] = "?";
	Beat();
	const std::string number = sent.back().envelope["Mode2"];
	// With no reward left to claim, the next beat sends only its own request, so the last one sent
	// is the heartbeat, and its number must follow directly on that of the claim.
	reply.isExistPvPReward = false;
	Beat();
	EXPECT_EQ(std::stoll(sent.back().envelope["Mode2"]), std::stoll(number) + 1);
}
