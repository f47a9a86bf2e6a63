/*
 * Tests what the device itself brings in: frame rate, back key, swipes, touches and power saving.
 * The fixture sets up a sample game whose managers are initialised by hand; input goes through
 * game.input and takes effect while frames run. Many tests stack several things on the screen and
 * check that one press of the back key removes just the topmost. The waits between presses matter,
 * because the back key and swipes are both limited to once in a span of time.
 */
#include "data/game_flow.h"
#include "data/my_player.h"
#include "engine/input.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "items/inventory_manager.h"
#include "items/screens/character_inventory_ui.h"
#include "items/screens/detail_item_info.h"
#include "items/screens/inventory_ui.h"
#include "tools/sample_game.h"
#include "ui/busy_indicator.h"
#include "ui/default_ui_manager.h"
#include "ui/device_manager.h"
#include "ui/doors/dialogs.h"
#include "ui/fps_display.h"
#include "ui/main_menu.h"
#include "ui/power_saving.h"
#include "ui/select_ui.h"
#include "ui/simple_dialogs.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"
#include "ui/ui_manager.h"

#include <gtest/gtest.h>

namespace {

class DeviceTest : public testing::Test {
protected:
	DeviceTest() {
		game.AddScene("Game", [] {});
		game.LoadScene("Game");
		game.Run(0.1f);
		SampleGame::Build();
		state.allInited = true;
		DeviceManager::Instance().InitOption();
		SystemUtil::Instance().Init();
	}

	static MessageBoxManager& Windows() { return MessageBoxManager::Instance(); }
	static eMessageBoxType Top() { return Windows().GetCurrentMessageBoxType(); }
	// Lets only a tenth of a second pass, which is less than the back key's pause. A test that
	// wants a second press to count must run half a second in between.
	void PressBack() {
		game.input.PressBack();
		game.Run(0.1f);
	}
	// So many pixels in each of three frames, and then rest.
	void Wipe(Vector2 step) {
		// A step of {-30, 4} takes the finger from 360, 900 to 270, 912.
		Vector2 place{360, 900};
		game.input.Press(place);
		game.Step(frame);
		for (int i = 0; i < 3; i++) {
			place = place + step;
			game.input.Move(place);
			game.Step(frame);
		}
		game.Step(frame);
		game.input.Release(place);
		game.Step(frame);
	}
	// Three calls in a row take 0.6 seconds, well within the time allowed for ending the power
	// saving.
	void TouchStop() {
		game.input.Tap(*SystemUtil::Instance().GetNode()->FindBelow("buttonLabel"));
		game.Run(0.2f);
	}

	static constexpr float frame = 1.0f / 60;
	Game game;
	GameState& state = GameState::Current();
};

} // namespace

TEST_F(DeviceTest, TheOptionsChooseThePicturesASecond) {
	// The option holds an index and not a rate. The fixed step follows the rate, so choice 0 gives
	// 20 pictures and a step of 0.05 seconds.
	for (const auto& [chosen, rate] : {std::pair{0, 20}, {1, 30}, {2, 60}}) {
		GameOption::SetOptionValue(eOptionType::GameFPS, chosen);
		DeviceManager::Instance().SetFrameRate();
		EXPECT_EQ(game.framesPerSecond, rate);
		EXPECT_FLOAT_EQ(game.fixedStep, 1.0f / float(rate));
	}
}

TEST_F(DeviceTest, TheFrameRateShowsWhereNothingCoversIt) {
	// Gives the display 0.6 seconds to notice a change before it is asked.
	const auto shown = [&] {
		game.Run(0.6f);
		return FPSDisplay::Instance().IsShow();
	};
	EXPECT_FALSE(shown());
	GameOption::SetOptionValue(eOptionType::ShowFPS, 1);
	EXPECT_TRUE(shown());
	UIManager::Instance().characterInventoryShown = true;
	EXPECT_FALSE(shown());
}

TEST_F(DeviceTest, TheBackKeyClosesTheSlidingMenu) {
	UIManager::Instance().OnClick_MoreInfo();
	game.Run(1);
	const Node& menu = *game.Root()->FindBelow("rightMenu");
	EXPECT_TRUE(menu.ActiveSelf());
	PressBack();
	EXPECT_FALSE(menu.ActiveSelf());
	EXPECT_EQ(Top(), eMessageBoxType::None);
}

TEST_F(DeviceTest, TheBackKeyClosesTheItemThatLiesOverTheGear) {
	MainMenu::Instance().ShowMenu(eMainManu::Inventory, true, false);
	InventoryUI::Instance().ShowItemInfo(*Mine<InventoryManager>().GetItemDataList().front());
	const CharacterInventoryUI& gear = CharacterInventoryUI::Instance();
	ASSERT_TRUE(gear.IsShow());
	// Each press takes off one layer: first the item, then the gear. The inventory menu below
	// stays the current one.
	PressBack();
	EXPECT_FALSE(DetailItemInfo::Instance().IsShow());
	EXPECT_TRUE(gear.IsShow());
	game.Run(0.5f);
	PressBack();
	EXPECT_FALSE(gear.IsShow());
	EXPECT_EQ(MainMenu::Instance().GetCurrentMenu(), eMainManu::Inventory);
}

TEST_F(DeviceTest, TheBackKeyClosesAnOpenListBeforeItsWindow) {
	Windows().Show(nullptr, eMessageBoxType::Ranking);
	game.Run(0.5f);
	// The list belongs to the ranking window, so the first press must fold up the list and leave
	// the window standing.
	SelectUI& seasons = *Windows().GetCurrentMessageBoxObject()->FindBelow("selectSeason")->Get<SelectUI>();
	seasons.Show();
	PressBack();
	EXPECT_FALSE(seasons.IsShow());
	EXPECT_EQ(Top(), eMessageBoxType::Ranking);
	game.Run(0.5f);
	PressBack();
	EXPECT_EQ(Top(), eMessageBoxType::None);
}

TEST_F(DeviceTest, TheBackKeyClosesWhatLiesOnTopAndThenAsksToQuit) {
	Toast::Instance().Show(eToastType::NormalMessage, "notice");
	Open::SimpleOK(nullptr, "window");
	game.Run(0.4f);
	PressBack();
	EXPECT_FALSE(Toast::Instance().IsShow());
	// Comes a tenth of a second after the press that ended the notice, so it is ignored and the
	// window stays.
	PressBack();
	EXPECT_EQ(Top(), eMessageBoxType::SimpleOK) << "works once in half a second";
	game.Run(0.5f);
	PressBack();
	EXPECT_EQ(Top(), eMessageBoxType::None);
	game.Run(0.5f);
	// With nothing left to close, the key opens the question about quitting. A further press
	// closes that question and does not quit.
	PressBack();
	EXPECT_EQ(Top(), eMessageBoxType::SimpleConfirm);
	game.Run(0.5f);
	PressBack();
	EXPECT_EQ(Top(), eMessageBoxType::None);
	EXPECT_FALSE(game.Quitting());

	game.Run(0.5f);
	// The question must open even under the busy indicator, and its confirmation ends the game.
	LoadingIndicatorManager::Instance().SetShow(true);
	PressBack();
	EXPECT_EQ(Top(), eMessageBoxType::SimpleConfirm);
	Windows().OnClick_Confirm();
	EXPECT_TRUE(game.Quitting());
}

TEST_F(DeviceTest, ATouchEndsTooltipAndNoticeWhereverItFalls) {
	Open::SimpleOK(nullptr, "window");
	game.Run(0.5f);
	Node* const message = Windows().GetCurrentMessageBoxObject()->FindBelow("message");
	ToolTip::Instance().Show(message, "tip");
	Toast::Instance().Show(eToastType::NormalMessage, "notice");
	// The tap lands on the window's text and not on its button, so the tooltip and the notice go
	// while the window stays.
	game.input.Tap(*message);
	game.Run(0.05f);
	EXPECT_FALSE(ToolTip::Instance().IsShow());
	EXPECT_FALSE(Toast::Instance().IsShow());
	EXPECT_EQ(Top(), eMessageBoxType::SimpleOK);
}

TEST_F(DeviceTest, TheBackKeyClosesAWindowBeforeItLeavesTheFight) {
	// Static, so that the handler below can count without a capture. It outlives the test, hence
	// the reset to 0.
	static int asked;
	asked = 0;
	// Empties the place before the test puts its own handler there, which returns true to say that
	// it dealt with the key.
	GameFlow::Current().backKey.Leave("Fight");
	GameFlow::Current().backKey.Fill("Fight", [] {
		asked++;
		return true;
	});
	state.gameType = eGameType::Dungeon;
	Open::SimpleOK(nullptr, "window");
	game.Run(0.5f);
	PressBack();
	EXPECT_EQ(Top(), eMessageBoxType::None);
	EXPECT_EQ(asked, 0);
	game.Run(0.5f);
	PressBack();
	EXPECT_EQ(asked, 1);
}

TEST_F(DeviceTest, TheBusyIndicatorLiesOverAllButTheQuestionAboutQuitting) {
	Open::SimpleOK(nullptr, "window");
	game.Run(0.6f);
	const Node& ok = *Windows().GetCurrentMessageBoxObject()->FindBelow("buttonOK");
	LoadingIndicatorManager& indicator = LoadingIndicatorManager::Instance();
	indicator.SetShow(true);
	game.input.Tap(ok);
	game.Run(0.1f);
	EXPECT_EQ(Top(), eMessageBoxType::SimpleOK) << "it swallows every touch";
	PressBack();
	EXPECT_EQ(Top(), eMessageBoxType::SimpleConfirm);
	game.Run(0.6f);
	game.input.Tap(*Windows().GetCurrentMessageBoxObject()->FindBelow("buttonCancel"));
	game.Run(0.1f);
	EXPECT_EQ(Top(), eMessageBoxType::SimpleOK);
	EXPECT_TRUE(indicator.IsShow()) << "until the reply has come";
	// The same tap as before still has no effect, because cancelling the question left the
	// indicator up. Only after it is hidden does the button close the window.
	game.input.Tap(ok);
	game.Run(0.1f);
	EXPECT_EQ(Top(), eMessageBoxType::SimpleOK);
	indicator.SetShow(false);
	game.Run(0.5f);
	game.input.Tap(ok);
	game.Run(0.1f);
	EXPECT_EQ(Top(), eMessageBoxType::None);
}

TEST_F(DeviceTest, AQuickFingerAsksForTheNextPageOnceASecond) {
	std::vector<eSwipeDirection> wiped;
	DeviceSignals::Current().wiped.Connect(&DeviceManager::Instance(),
	                                       [&](eSwipeDirection direction) { wiped.push_back(direction); });
	// The finger moves left, which asks for the page on the right. The second wipe follows within
	// a second and is dropped.
	Wipe({-30, 4});
	Wipe({30, 4});
	EXPECT_EQ(wiped, (std::vector{eSwipeDirection::Right}));
	// After pauses of 1.1 seconds each wipe counts again: {30, 4} gives Left, {4, -30} Up and {4,
	// 30} Down. The last, {3, 3}, is too short and adds nothing.
	for (const Vector2 step : {Vector2{30, 4}, {4, -30}, {4, 30}, {3, 3}}) {
		game.Run(1.1f);
		Wipe(step);
	}
	using enum eSwipeDirection;
	const std::vector all{Right, Left, Up, Down};
	EXPECT_EQ(wiped, all);
	UIManager::Instance().OnClick_PowerSaving();
	game.Run(1.1f);
	Wipe({30, 4});
	EXPECT_EQ(wiped, all) << "it only sets the brightness there";
}

TEST_F(DeviceTest, ThreeTouchesInARowEndThePowerSaving) {
	UIManager::Instance().OnClick_PowerSaving();
	game.Run(0.2f);
	EXPECT_TRUE(state.powerSaving);
	EXPECT_EQ(game.framesPerSecond, 18);
	EXPECT_FALSE(DefaultUIManager::Instance().IsShow());
	TouchStop();
	TouchStop();
	// Two touches and then too long a wait: the third starts a new count at one, so two more are
	// needed to reach three.
	game.Run(2.1f);
	TouchStop();
	EXPECT_TRUE(state.powerSaving) << "the third came too late";
	TouchStop();
	TouchStop();
	EXPECT_FALSE(state.powerSaving);
	EXPECT_EQ(game.framesPerSecond, 60);
	EXPECT_TRUE(DefaultUIManager::Instance().IsShow());
}

TEST_F(DeviceTest, AWindowOrTheBackKeyEndsThePowerSaving) {
	SystemUtil& saving = SystemUtil::Instance();
	saving.ActivePowerSavingMode();
	Open::SimpleOK(nullptr, "window");
	game.Run(0.1f);
	EXPECT_FALSE(state.powerSaving);
	// The window must be gone before the second half, or the back key would close it instead of
	// showing that it ends the power saving.
	Windows().CloseAll();
	saving.ActivePowerSavingMode();
	game.Run(0.5f);
	PressBack();
	EXPECT_FALSE(state.powerSaving);
}

TEST_F(DeviceTest, ThePowerSavingStartsByItselfWhenNobodyTouchesTheStage) {
	GameOption::SetOptionValue(eOptionType::HibernationEnable, 1);
	GameOption::SetOptionValue(eOptionType::HibernationDelay, 0);
	// With delay 0 the limit lies about 30 seconds after the last touch. The touch after 20
	// seconds restarts the wait: 29 seconds later, 49 in all, nothing has happened yet, and two
	// more bring the power saving.
	game.Run(20);
	game.input.Press({10, 10});
	game.Run(0.1f);
	game.input.Release({10, 10});
	game.Run(29);
	EXPECT_FALSE(state.powerSaving);
	game.Run(2);
	EXPECT_TRUE(state.powerSaving);
}
