#pragma once

#include "engine/camera.h"
#include "engine/panel.h"
#include "tests/auction/test_market.h"
#include "ui/message_box_manager.h"

using Type = eMessageBoxType;

// The same player before the windows of the market.
struct WindowTest : MarketTest {
	WindowTest() {
		Node* const root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		root->AddChild("Windows")->Add<MessageBoxManager>();
		Preferences::SetInt("ShowAuctionAgreement", 1);
		Preferences::SetInt("AuctionAddHelp1", 1);
	}

	MessageBoxManager& windows() { return MessageBoxManager::Instance(); }
	Node& Top() { return *windows().GetCurrentMessageBoxObject(); }
	void Tap(const char* button) { Top().FindBelow(button)->Get<Button>()->Click(); }
	// The requests that a tap brings are answered in the next frames.
	void Wait(float seconds = 0.1f) {
		for (float time = 0; time < seconds; time += 0.1f) {
			link.AnswerAll();
			game.Run(0.1f);
		}
	}
};
