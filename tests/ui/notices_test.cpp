/*
 * Checks what the player is told: short notices, the running line of news, the busy indicator and
 * the explanations for refused actions. Tests call these directly or send the player's signals,
 * let time pass, and read which label is visible with which text. Game state matters throughout,
 * as the kind of game and a system popup can suppress or end what is shown. Later tests cover the
 * update of languages and the place of a notice beside the guide's arrow.
 */
#include "data/data_manager.h"
#include "data/outcome.h"
#include "data/signals.h"
#include "engine/camera.h"
#include "engine/input.h"
#include "engine/preferences.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "items/item_rewards.h"
#include "ui/busy_indicator.h"
#include "ui/outcomes.h"
#include "ui/toast.h"

#include <gtest/gtest.h>

namespace {

class NoticesTest : public testing::Test {
protected:
	NoticesTest() {
		root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		GameState::Current().inited = true;
		GameOption::Init();
		game.Run(0.1f);
	}

	// Gives an empty text both for a label that is off and for one that is blank, so an expected
	// "" means that the player reads nothing there.
	std::string Shown(std::string_view name) {
		Node* label = Toast::Instance().GetNode()->FindBelow(name);
		return label->Active() ? label->Get<Label>()->Text() : "";
	}

	Game game;
	Node* root;
};

} // namespace

TEST_F(NoticesTest, ANoticeReplacesTheLastAndGoesByItself) {
	Toast& toast = Toast::Instance();
	toast.Show(eToastType::NormalMessage, "first");
	// Uses another label than the first notice, which has to vanish all the same.
	toast.Show(eToastType::CenterMessage, "second");
	EXPECT_EQ(Shown("normalLabel"), "");
	EXPECT_EQ(Shown("centerLabel"), "second");
	game.Run(4.8f);
	// The notice is still there after 4.8 s and gone by 5.3 s.
	EXPECT_TRUE(toast.IsShow());
	game.Run(0.5f);
	EXPECT_FALSE(toast.IsShow());

	GameState::Current().gameType = eGameType::PvP;
	toast.Show(eToastType::NormalMessage, eToastMessage::OccurError);
	EXPECT_FALSE(toast.IsShow());
}

TEST_F(NoticesTest, ANoticeThatHoldsTheGameWaitsForATouch) {
	Toast& toast = Toast::Instance();
	int released = 0;
	toast.released.Connect(&toast, [&] { released++; });
	// With this duration a notice outlasts the 60 s below and goes at a press, without waiting for
	// the release.
	toast.Show(eToastType::CenterMessage, "paused", 999999);
	game.Run(60);
	EXPECT_TRUE(toast.IsShow());
	game.input.Press({10, 10});
	game.Run(0.1f);
	EXPECT_FALSE(toast.IsShow());
	EXPECT_EQ(released, 1);
}

TEST_F(NoticesTest, NewsRunThroughOneAfterTheOther) {
	Toast& toast = Toast::Instance();
	for (int i = 0; i < 60; i++)
		toast.ShowEvent("news " + std::to_string(i), 7, 1);
	game.Run(0.1f);
	// The text has not entered the line yet, so the label counts as hidden.
	EXPECT_EQ(Shown("eventLabel"), "") << "an empty line covers nothing";
	game.Run(1.5f);
	// The oldest gave way to the newest fifty.
	EXPECT_EQ(Shown("eventLabel"), "news 10");
	game.Run(8);
	EXPECT_EQ(Shown("eventLabel"), "news 11");
	GameState::Current().gameType = eGameType::Dungeon; // where they would cover the timer
	game.Run(0.1f);
	EXPECT_EQ(Shown("eventLabel"), "");
	GameState::Current().gameType = eGameType::Stage;
	game.Run(0.1f);
	// The dungeon only hid the news: the same item is back afterwards.
	EXPECT_EQ(Shown("eventLabel"), "news 11");
	toast.HideEvent();
	game.Run(0.1f);
	EXPECT_EQ(Shown("eventLabel"), "");

	// With this preference at 1, news goes to the signal for the message bar and not to the line.
	Preferences::SetInt("ShowEventMessage", 1);
	std::string barred;
	toast.forMessageBar.Connect(&toast, [&](const EventMessage& event) { barred = event.message; });
	toast.ShowEvent("for the bar", 7, 1);
	game.Run(0.1f);
	EXPECT_EQ(barred, "for the bar");
	EXPECT_EQ(Shown("eventLabel"), "");
}

TEST_F(NoticesTest, TheNewsLineIsThereWhileLettersAreInIt) {
	Toast& toast = Toast::Instance();
	const Widget& line = *toast.GetNode()->FindBelow("eventLine")->Get<Widget>();
	const Label& label = *toast.GetNode()->FindBelow("eventLabel")->Get<Label>();
	toast.ShowEvent("Theodric has found a sword", 7, 1);
	// A second item gives the loop below its end: the first has run through when the label
	// changes.
	toast.ShowEvent("next", 7, 1);
	const double begun = game.Time();
	game.Run(0.1f);
	const float width = label.PrintedWidth();
	std::vector<float> places; // of the first letter, from the line's left end
	for (; label.Text() != "next"; game.Run(0.02f))
		if (line.Active())
			places.push_back(line.GetNode()->ToLocal(label.GetNode()->WorldPosition()).x - line.Bounds().x);
	ASSERT_FALSE(places.empty());
	// The text starts with its first letter at the right end and leaves when its last letter has
	// passed the left one, at minus its own width.
	EXPECT_NEAR(places.front(), line.Width(), 5);
	EXPECT_NEAR(places.back(), -width, 5);
	// The text moves 100 units a second: one 265 wide would take (485 + 265 + 50) / 100 = 8 s.
	EXPECT_NEAR(game.Time() - begun, (485 + width + 50) / 100, 0.1);
}

TEST_F(NoticesTest, ANoticeLeavesTheNewsBelowWindows) {
	Toast& toast = Toast::Instance();
	const Node& news = *toast.GetNode()->FindBelow("eventMessage");
	const int layer = Layers::Of(news);
	toast.Show(eToastType::CenterMessage, "notice", 1);
	// A notice moves to another layer while it shows, but the news under the same toast must keep
	// the layer it had.
	EXPECT_EQ(Layers::Of(news), layer);
	EXPECT_NE(Layers::Of(*toast.GetNode()->FindBelow("centerMessage")), layer);
}

TEST_F(NoticesTest, TheBusyIndicatorSwallowsTouchesAndEndsByItself) {
	Node* place = root->AddChild("button");
	place->layer = Layers::interface;
	Button* button = place->Add<Button>();
	button->layout.width = button->layout.height = 200;
	int taps = 0;
	button->clicked.Connect(place, [&] { taps++; });
	const auto tap = [&] {
		game.input.Press({360, 640});
		game.Run(0.05f);
		game.input.Release({360, 640});
		game.Run(0.05f);
	};
	tap();
	// Proves that the point lies on the button, so a tap that isn't counted later was swallowed by
	// the indicator.
	EXPECT_EQ(taps, 1);
	LoadingIndicatorManager::Instance().SetShow(true);
	game.Run(0.05f);
	tap();
	EXPECT_EQ(taps, 1);
	// The indicator gives up by itself within 31 s, so a reply that never comes can't block the
	// screen for good.
	game.Run(31);
	EXPECT_FALSE(LoadingIndicatorManager::Instance().IsShow());
	tap();
	EXPECT_EQ(taps, 2);

	LoadingIndicatorManager::Instance().SetShow(true);
	// A system popup ends the indicator too, without waiting for that time.
	GameState::Current().systemPopupShown = true;
	game.Run(0.05f);
	EXPECT_FALSE(LoadingIndicatorManager::Instance().IsShow());
}

TEST_F(NoticesTest, ThePlayerHearsWhatBecameOfASave) {
	LoadingIndicatorManager& busy = LoadingIndicatorManager::Instance();
	// The result isn't used: the call makes sure that the toast exists before the signals are
	// sent.
	Toast::Instance();
	PlayerSignals& player = PlayerSignals::Current();
	// False means that the player didn't ask for this save, so both its start and its success stay
	// silent.
	player.saveBegun(false);
	EXPECT_FALSE(busy.IsShow()) << "nobody asked for it";
	player.saveDone(false);
	EXPECT_EQ(Shown("normalLabel"), "");
	player.saveBegun(true);
	EXPECT_TRUE(busy.IsShow());
	player.saveDone(true);
	EXPECT_FALSE(busy.IsShow());
	EXPECT_EQ(Shown("normalLabel"), "게임을 저장 했습니다.");
	player.saveFailed(false, true);
	EXPECT_TRUE(Shown("normalLabel").starts_with("게임을 저장하지 못했습니다."));
	player.rewardMailed();
	EXPECT_EQ(Shown("centerLabel"), "아이템이 우편함으로 발송되었습니다.");
}

TEST_F(NoticesTest, ARefusedPressIsExplained) {
	// Each case names the label and the text it must show. The last one brings its own text, which
	// replaces a standard one.
	const std::tuple<Outcome, std::string_view, std::string_view> cases[] = {
	    {NotEnough(eAssetType::Jewel, 5), "bottomLabel", "필요한 재화가 부족합니다."},
	    {eOutcome::NoNetwork, "normalLabel", "인터넷 연결을 확인하세요."},
	    {eOutcome::AllMissionsFirst, "bottomLabel", "모든 초보자 퀘스트를 완료해야 사용 할 수 있습니다."},
	    {{eOutcome::NoRoom, "the queue is full"}, "bottomLabel", "the queue is full"},
	};
	for (const auto& [outcome, place, notice] : cases) {
		EXPECT_FALSE(Util::TellOutcome(outcome));
		EXPECT_EQ(Shown(place), notice);
	}
	// Hides the notice of the last case, so the final check sees only what the next two outcomes
	// do. NotOffered is refused without a word.
	Toast::Instance().DoHide();
	EXPECT_TRUE(Util::TellOutcome(eOutcome::Done));
	EXPECT_FALSE(Util::TellOutcome(eOutcome::NotOffered));
	EXPECT_FALSE(Toast::Instance().IsShow());
}

TEST_F(NoticesTest, WhatIsShortGetsAWindowOnRequest) {
	DataManager::Instance().userData = std::make_unique<UserData>();
	MessageBoxManager& windows = MessageBoxManager::Instance();
	const std::pair<Outcome, eMessageBoxType> cases[] = {
	    {eOutcome::Done, eMessageBoxType::None},
	    {eOutcome::NotEnoughMaterial, eMessageBoxType::None},
	    {NotEnough(eAssetType::Gold, 5), eMessageBoxType::NotEnoughAssetConfirm},
	    {NotEnough(ItemInfo(eItemID::Essence), 5), eMessageBoxType::NotEnoughItemConfirm},
	};
	for (const auto& [outcome, window] : cases) {
		// Passing a caller, even a null one, asks for a window where the outcome has one.
		EXPECT_EQ(Util::TellOutcome(outcome, nullptr), bool(outcome));
		EXPECT_EQ(windows.GetCurrentMessageBoxType(), window);
		// Empties the stack, so the next case can't find this window.
		windows.CloseAll();
	}
	// Left from NotEnoughMaterial, which has no window; the cases after it opened windows and did
	// not replace the notice.
	EXPECT_EQ(Shown("bottomLabel"), "재료가 부족합니다.");
}

TEST_F(NoticesTest, ALanguageChangeReachesEachOnce) {
	class Speaker : public Component, public iLocaleUpdate {
	public:
		void DoUpdateLocale() override { updates++; }
		int updates = 0;
	};
	Speaker* first = root->AddChild("first")->Add<Speaker>();
	Speaker* gone = root->AddChild("gone")->Add<Speaker>();
	// One speaker is added twice and must be updated once; the other is destroyed before the
	// update and must be skipped.
	for (Speaker* speaker : {first, gone, first})
		LocaleManager::Instance().Add(speaker);
	Destroy(gone->GetNode());
	game.Run(0.05f);
	LocaleManager::Instance().UpdateLocale();
	game.Run(0.2f);
	EXPECT_EQ(first->updates, 1);
	EXPECT_FALSE(LoadingIndicatorManager::Instance().IsShow());
}

TEST_F(NoticesTest, ANoticeStandsBesideTheGuidesArrow) {
	Toast& toast = Toast::Instance();
	// Shows the notice for 0.2 s, with or without the arrow, and returns its height on the screen.
	const auto heightOf = [&](const char* name, bool arrow) {
		toast.Show(std::string_view(name) == "centerMessage" ? eToastType::CenterMessage : eToastType::BottomMessage,
		           "notice");
		for (int frame = 0; frame < 10; frame++) {
			// The request is renewed in each frame; when it is no longer made, the notice returns
			// to its usual place.
			if (arrow)
				toast.StayOff(200, 700);
			game.Run(0.02f);
		}
		// Turns a world height into one from 0 to 1280: -1 gives 0, 0 gives 640 and 1 gives 1280.
		return toast.GetNode()->FindBelow(name)->Get<Widget>()->Corners()[0].y * 640 + 640;
	};
	for (const char* const name : {"centerMessage", "bottomMessage"}) {
		const float usual = heightOf(name, false);
		EXPECT_LT(usual, 700);
		// The notice has to clear the range from 200 to 700 by moving above it.
		EXPECT_GT(heightOf(name, true), 700);
		EXPECT_NEAR(heightOf(name, false), usual, 1);
	}
}
