/*
 * Prepares a game with a UI root and a standing reply for every step of the start, so a test names
 * just what differs. The helpers work on what results: they count the recorded requests by kind
 * and find or tap nodes by name.
 */
#pragma once

#include "engine/camera.h"
#include "engine/input.h"
#include "engine/layouts.h"
#include "engine/preferences.h"
#include "foundation/game_kinds.h"
#include "foundation/preference_keys.h"
#include "net/signals.h"
#include "net/system_popup_manager.h"
#include "tests/net/network.h"
#include "tests/server/test_client.h"
#include "ui/message_box_manager.h"

#include <algorithm>

using enum eServerAPIType;

// A game before its first fight, and servers that answer as they should unless a test has other replies in line.
class StartTest : public NetworkTest {
protected:
	StartTest() {
		// The player's data are what the test server really returns, fetched once here. The client
		// is a member and therefore ready before this body runs.
		always = {{GetServerTime, "2030-01-02 03:04:05"},
		          {GetMaintanceInfo, "0@"},
		          {GetDownloadURL, "https://files"},
		          {GetServerList, "1,0,0,0,|22,1,0,0,"},
		          {GetMainServerURL, "https://game/s22"},
		          {CheckConnect, "{}"},
		          {GetServerAccountList, R"({"0":[]})"},
		          {LoadUserData, client.Call(LoadUserData).text},
		          {GetServerPrefabData, "[]"}};
		screen = game.Root()->AddChild("UI Root");
		screen->Add<ScreenRoot>();
		screen->layer = Layers::interface;
		screen->AddChild("Windows")->Add<MessageBoxManager>();
	}

	int Count(eServerAPIType kind) {
		return int(std::ranges::count_if(sent, [&](const Request& request) { return KindOf(request) == kind; }));
	}
	// A node that does not exist counts as not shown.
	bool Shows(const char* name) { return screen->FindBelow(name) && screen->FindBelow(name)->Active(); }
	// The node has to exist. The short run lets the game handle the tap before the test goes on.
	void Tap(const char* name) {
		game.input.Tap(*screen->FindBelow(name));
		game.Run(0.1f);
	}

	static HttpReply Broken() { return Refused(500); }

	Node* screen;

private:
	// Makes the player.
	TestServer server;
	// Refers to the server, so it must stay declared after it.
	TestClient client{server, Util::GetUserID()};
};
