/*
 * Checks the popup for trouble with the servers, the banner that announces maintenance and the
 * window shown while the clock is synchronised. The fixture loads the popup from its layout and
 * writes its signals into one text, so a single comparison covers which signals came, how often
 * and in what order. Time passes through game.Run alone, which lets countdowns be checked at
 * chosen moments.
 */
#include "flow/system_popup.h"

#include "engine/input.h"
#include "engine/layouts.h"
#include "foundation/game_state.h"
#include "foundation/time.h"
#include "net/signals.h"
#include "tests/net/network.h"
#include "tests/running_game.h"
#include "ui/doors/dialogs.h"
#include "ui/message_box_manager.h"

using enum eSystemPopupType;

class SystemPopupTest : public NetworkTest {
protected:
	SystemPopupTest() {
		screen = game.Root()->AddChild("UI Root");
		screen->Add<ScreenRoot>();
		popup = Layouts::Load("SystemPopup", screen)->Get<SystemPopup>();
		popup->retry.Connect(&listener, [this] { events += "retry "; });
		popup->closed.Connect(&listener, [this] { events += "closed "; });
		game.Run(0.1f);
	}

	std::string TextOf(const char* name) { return popup->GetNode()->FindBelow(name)->Get<Label>()->Text(); }

	Node* screen;
	Ref<SystemPopup> popup;
	std::string events;
	Object listener;
};

TEST_F(SystemPopupTest, ItTriesAgainAfterTwentySeconds) {
	popup->Show({.popup = RetryConnectToServer});
	game.Run(0.5f);
	// The rest is rounded up: after 0.5 seconds 19.5 are left and 20 is shown, after 19.5 seconds
	// 0.5 is left and 1 is shown. At 20.5 the retry has fired.
	EXPECT_NE(TextOf("buttonLabel3").find("(20)"), std::string::npos);
	game.Run(19);
	EXPECT_NE(TextOf("buttonLabel3").find("(1)"), std::string::npos);
	EXPECT_EQ(events, "");
	game.Run(1);
	EXPECT_EQ(events, "retry ");
	popup->Hide();
	// Longer than a whole countdown, so one that went on while hidden would add a second retry.
	game.Run(30);
	EXPECT_EQ(events, "retry ");
}

TEST_F(SystemPopupTest, WithoutNetworkTheMessageComesBack) {
	popup->Show({.popup = ErrorConnectToServer});
	popup->OnClick_Button1();
	EXPECT_FALSE(popup->IsShow());
	EXPECT_EQ(events, "closed retry ");
	// The popup is closed by now, with "closed" told before "retry". The lost network is noticed
	// afterwards and brings the message back on its own.
	Http::SetNetworkReachable(false);
	popup->cameBack.Connect(&listener, [this](const SystemPopupInfo&) { events += "back "; });
	game.Run(1.2f);
	EXPECT_TRUE(popup->IsShow());
	EXPECT_EQ(events, "closed retry back ");
}

TEST_F(SystemPopupTest, WhatEndsTheGameCannotBeClosed) {
	for (const eSystemPopupType type :
	     {CriticalError, NeedToReLogin, Block, Lock, ABDownload, NoticeServerError, ServerMaintance}) {
		SCOPED_TRACE(EnumName(type));
		popup->Show({.popup = type, .finishTime = Util::GetAddTime(60)});
		EXPECT_NE(TextOf("buttonLabel1"), "");
		// The button ends the game and leaves the popup open. Neither "closed" nor "retry" may be
		// told for these types, which the empty text at the end confirms.
		popup->OnClick_Button1();
		EXPECT_TRUE(popup->IsShow());
		EXPECT_TRUE(game.Quitting());
	}
	EXPECT_EQ(events, "");
}

TEST_F(SystemPopupTest, AnnouncedMaintenanceBecomesThePopup) {
	SystemMessage* banner = Layouts::Load("SystemMessage", screen)->Get<SystemMessage>();
	SetGameRunning();
	std::string shown;
	// Both listeners write into one text, which proves that saving is asked for before the popup
	// appears.
	LinkSignals::Current().popupShown.Connect(&listener, [&](const SystemPopupInfo& info) {
		shown += std::string(EnumName(info.popup)) + " " + info.finishTime;
	});
	LinkSignals::Current().saveForQuittingNeeded.Connect(&listener, [&] { shown += "save "; });
	const std::string end = Util::GetAddTime(600);
	banner->Show({.popup = PrepareServerMaintance, .startTime = Util::GetAddTime(30), .finishTime = end});
	// Maintenance starts after 30 seconds. At 25 the banner is still there, at 33 the popup has
	// taken its place and carries the same finish time.
	game.Run(25);
	EXPECT_TRUE(banner->IsShow());
	game.Run(8);
	EXPECT_FALSE(banner->IsShow());
	EXPECT_EQ(shown, "save ServerMaintance " + end);
}

TEST_F(SystemPopupTest, AMaintenanceWithoutATimeStaysABanner) {
	SystemMessage* banner = Layouts::Load("SystemMessage", screen)->Get<SystemMessage>();
	GameState::Current().inited = true;
	// With no start time there is no moment to change over, so any popup is a failure.
	LinkSignals::Current().popupShown.Connect(&listener, [](const SystemPopupInfo&) { FAIL(); });
	banner->Show({.popup = PrepareServerMaintance});
	game.Run(3);
	EXPECT_TRUE(banner->IsShow());
}

TEST_F(SystemPopupTest, TheClocksWindowClosesFromBelowAnother) {
	SyncToServer::Listen(popup.Get());
	MessageBoxManager& windows = MessageBoxManager::Instance();
	LinkSignals::Current().synchronising();
	EXPECT_FALSE(windows.IsActiveMessageBox()) << "not before the game runs";
	SetGameRunning();
	LinkSignals::Current().synchronising();
	// Asking twice must not stack two windows. One synchronised and one close further down leave
	// nothing open.
	LinkSignals::Current().synchronising();
	EXPECT_TRUE(windows.IsShowMessageBox(eMessageBoxType::SyncToServer));
	Open::SimpleOK(nullptr, "text");
	LinkSignals::Current().synchronised();
	game.Run(1);
	// The window lies below the other one here, so all windows are searched and not just the top
	// one.
	EXPECT_FALSE(windows.IsShowInAllMessageBox(eMessageBoxType::SyncToServer));
	EXPECT_TRUE(windows.IsShowMessageBox(eMessageBoxType::SimpleOK));
	windows.CloseMessageBox();
	EXPECT_FALSE(windows.IsActiveMessageBox());
}
