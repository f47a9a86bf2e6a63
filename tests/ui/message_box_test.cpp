/*
 * Exercises the stack of windows: opening, covering, closing, reporting to callers and forgetting.
 * Windows are opened through the doors, then closed by the manager or by simulated touches, and a
 * recording caller shows which answers arrived. Touch tests depend on time, because a new window
 * ignores touches at first, so they run the game between steps. The last tests cover windows that
 * are built before they are needed and those dropped after use.
 */
#include "engine/ahead.h"
#include "engine/camera.h"
#include "engine/input.h"
#include "engine/layouts.h"
#include "engine/preferences.h"
#include "foundation/preference_keys.h"
#include "tests/running_game.h"
#include "ui/doors/dialogs.h"
#include "ui/message_box_manager.h"
#include "ui/ui_manager.h"

#include <gtest/gtest.h>

namespace {

using enum eMessageBoxType;

// Being a component on a node of its own, it can be destroyed while a window still refers to it.
class Caller : public Component, public iMessageBox {
public:
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* go) override {
		// Notes whether the window is still active when the answer comes. An expected "SimpleOK
		// Confirm;" without "open" therefore also proves that the window was hidden first.
		story +=
		    std::string(EnumName(type)) + " " + std::string(EnumName(result)) + (go->ActiveSelf() ? " open;" : ";");
		if (!next)
			return;
		// Cleared before opening, so the answer of the next window doesn't open yet another.
		next = false;
		Open::SimpleOK(this, "next");
	}
	std::string story;
	bool next = false;
};

class MessageBoxTest : public testing::Test {
protected:
	MessageBoxTest() {
		Node* root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		root->AddChild("Windows")->Add<MessageBoxManager>();
		caller = game.Root()->AddChild("caller")->Add<Caller>();
	}

	// Needs a window that has been made already, as the result of GetPopupObject is dereferenced.
	int DepthOf(eMessageBoxType type) { return windows().GetPopupObject(type)->Get<Panel>()->depth; }
	MessageBoxManager& windows() { return MessageBoxManager::Instance(); }
	// Uses the camera of the node's own layer, and windows change layers when covered, so a point
	// should be taken when it is needed.
	Vector2 PointOf(eMessageBoxType type, std::string_view name) {
		const Node* node = windows().GetPopupObject(type)->FindBelow(name);
		return Flat(Camera::Of(node->layer).ToScreen(node->WorldPosition()));
	}
	void Tap(eMessageBoxType type, std::string_view name) {
		// Half a second passes before the point is taken, since a window that has just opened
		// doesn't answer yet.
		game.Run(0.5f);
		Tap(PointOf(type, name));
	}
	void Tap(Vector2 point) {
		game.input.Press(point);
		// Press and release each get time of their own, so the game sees them as separate events.
		// A whole tap takes 0.1 s.
		game.Run(0.05f);
		game.input.Release(point);
		game.Run(0.05f);
	}

	Game game;
	Caller* caller;
};

} // namespace

TEST_F(MessageBoxTest, StacksWindowsAndReportsToTheirCallers) {
	Open::SimpleOK(caller, "one");
	Open::SimpleConfirm(caller, "two");
	// The first window lies at 511 and each further one 10 higher.
	EXPECT_EQ(DepthOf(SimpleOK), 511);
	EXPECT_EQ(DepthOf(SimpleConfirm), 521);
	windows().CloseMessageBox(eMessageBoxResult::Cancel);
	EXPECT_EQ(windows().GetCurrentMessageBoxType(), SimpleOK);
	Open::SimpleLongOK(nullptr, "three");
	// The place at 521 is free again but isn't reused while a window is open. Once all are closed,
	// counting restarts at 511, as the end of the test shows.
	EXPECT_EQ(DepthOf(SimpleLongOK), 531);

	// What is open already moves to the top; the others keep their order and callers.
	Open::SimpleOK(nullptr, "again");
	windows().CloseMessageBox();
	EXPECT_EQ(windows().GetCurrentMessageBoxType(), SimpleLongOK);
	windows().CloseMessageBox();
	EXPECT_FALSE(windows().IsActiveMessageBox());
	// SimpleOK is missing from the story because opening it again with a null caller replaced the
	// first caller.
	EXPECT_EQ(caller->story, "SimpleConfirm Cancel;");
	// Closing with nothing open has to be harmless.
	windows().CloseMessageBox();

	Open::SimpleConfirm(nullptr, "first again");
	EXPECT_EQ(DepthOf(SimpleConfirm), 511);
}

// As when the server answers late: meanwhile the player may have left, or be asked something else.
TEST_F(MessageBoxTest, AWindowAnswersOnlyForItself) {
	Open::SimpleOK(caller, "waits for a reply");
	// Held directly, so that its button can be pressed while another window lies above it.
	Window& waiting = *windows().GetCurrentMessageBoxObject()->Get<Window>();
	Open::SimpleConfirm(caller, "quit?");
	// The first click closes this window from below the other; the second must neither report
	// again nor close the upper one.
	for (int i = 0; i < 2; i++)
		waiting.OnClick_Confirm();
	EXPECT_TRUE(windows().IsShowMessageBox(SimpleConfirm));
	EXPECT_EQ(caller->story, "SimpleOK Confirm;");
	windows().CloseMessageBox(eMessageBoxResult::Cancel);
	EXPECT_FALSE(windows().IsActiveMessageBox());
	EXPECT_EQ(caller->story, "SimpleOK Confirm;SimpleConfirm Cancel;");
}

TEST_F(MessageBoxTest, OnlyTheTopWindowTakesTouches) {
	Open::SimpleOK(caller, "below");
	Open::SimpleConfirm(caller, "above");
	game.Run(0.5f);
	EXPECT_EQ(windows().GetPopupObject(SimpleOK)->layer, int(eLayerType::MessageBoxBack));
	EXPECT_EQ(windows().GetPopupObject(SimpleConfirm)->layer, int(eLayerType::MessageBox));
	Tap(SimpleConfirm, "buttonOK");
	EXPECT_EQ(caller->story, "SimpleConfirm Confirm;");
	Tap(SimpleOK, "buttonOK");
	EXPECT_EQ(caller->story, "SimpleConfirm Confirm;SimpleOK Confirm;");
	EXPECT_EQ(UIManager::Instance().GetCurrentLayerType(), eLayerType::UI);
}

TEST_F(MessageBoxTest, AQuickFingerAnswersNoWindowThatComesUnderIt) {
	Open::SimpleConfirm(caller, "buy?");
	game.Run(0.5f);
	// Remembered while the window is in place, so the later taps can hit the spot without the wait
	// in the named Tap.
	const Vector2 ok = PointOf(SimpleConfirm, "buttonOK");
	windows().Close();
	game.Run(1);
	Tap(ok);
	Open::SimpleConfirm(caller, "buy?");
	for (int i = 0; i < 5; i++)
		Tap(ok);
	// Five taps over half a second went unanswered, and so did the close without a result.
	EXPECT_EQ(caller->story, "");
	game.Run(0.7f);
	Tap(ok);
	EXPECT_EQ(caller->story, "SimpleConfirm Confirm;");
}

TEST_F(MessageBoxTest, WhoTapsOnAfterOKDoesNotMeanWhatLiesBehind) {
	Open::SimpleOK(caller, "behind");
	Open::SimpleConfirm(caller, "buy?");
	game.Run(1);
	const Vector2 ok = PointOf(SimpleConfirm, "buttonOK");
	for (int tap = 0; tap < 3; tap++) {
		Tap(ok);
		game.Run(0.5f);
		// Even half a second after each tap nothing takes a touch at this spot, so the window
		// behind can't be answered by mistake. It becomes reachable after 0.7 s more without taps.
		EXPECT_FALSE(Game::Current().input.Find(ok));
	}
	game.Run(0.7f);
	EXPECT_TRUE(Game::Current().input.Find(ok));
}

TEST_F(MessageBoxTest, ForgetsWhatIsGone) {
	Open::SimpleOK(caller, "hides itself");
	Open::SimpleConfirm(caller, "top");
	// Hidden without the manager's knowledge; once the top one closes, it must not count as open.
	windows().GetPopupObject(SimpleOK)->SetActive(false);
	windows().CloseMessageBox();
	EXPECT_FALSE(windows().IsActiveMessageBox());

	Open::SimpleOK(caller, "of a caller that goes");
	// The window outlives its caller here, and closing it must not call into the destroyed
	// component.
	Destroy(caller->GetNode());
	game.Run(0.05f);
	windows().CloseMessageBox();

	Open::SimpleOK(nullptr, "closed at once");
	windows().CloseAll();
	game.Run(0.1f);
	EXPECT_EQ(UIManager::Instance().GetCurrentLayerType(), eLayerType::UI);
}

TEST_F(MessageBoxTest, AResultMayOpenTheNextWindow) {
	caller->next = true;
	Open::SimpleConfirm(caller, "first");
	// The closing has to be complete before the caller is told, or it could take away the window
	// that the caller opens in its answer.
	windows().CloseMessageBox(eMessageBoxResult::Confirm);
	EXPECT_TRUE(windows().IsShowMessageBox(SimpleOK));
	EXPECT_EQ(caller->story, "SimpleConfirm Confirm;");
}

TEST_F(MessageBoxTest, ReportsWhatIsNotBuilt) {
	std::vector<eMessageBoxType> asked;
	windows().missing.Connect(caller, [&](eMessageBoxType type) { asked.push_back(type); });
	// A type that isn't built makes Show fail and is announced through missing, and the stack
	// stays empty.
	EXPECT_FALSE(windows().Show(caller, AlchemistCamp));
	EXPECT_EQ(asked, std::vector{AlchemistCamp});
	EXPECT_FALSE(windows().IsActiveMessageBox());
}

TEST_F(MessageBoxTest, RemembersAnAnswerOnlyWithItsTick) {
	Open::SimpleConfirmOnce(nullptr, "sure?", "", "Test");
	Tap(SimpleConfirmOnce, "toggle");
	// The tick alone stores nothing: cancelling leaves the preference at 0, and only OK writes 1.
	Tap(SimpleConfirmOnce, "cancel");
	EXPECT_EQ(Preferences::GetInt(Util::GetServerUniqueKey("Test")), 0);
	Open::SimpleConfirmOnce(nullptr, "sure?", "", "Test");
	Tap(SimpleConfirmOnce, "toggle");
	Tap(SimpleConfirmOnce, "buttonOK");
	EXPECT_EQ(Preferences::GetInt(Util::GetServerUniqueKey("Test")), 1);

	Open::SimpleConfirmToday(nullptr, "sure?", "", "Day");
	Tap(SimpleConfirmToday, "toggle");
	Tap(SimpleConfirmToday, "buttonOK");
	EXPECT_FALSE(Preferences::GetText(Util::GetServerUniqueKey("Day")).empty());
}

TEST_F(MessageBoxTest, TwoThatOpenAtOnceAreBothSeen) {
	Open::SimpleConfirm(nullptr, "below");
	Open::SimpleOK(nullptr, "above");
	game.Run(1);
	// The second window must not interrupt the fade of the first, which would leave it half
	// transparent below.
	for (const eMessageBoxType type : {SimpleConfirm, SimpleOK})
		EXPECT_EQ(windows().GetPopupObject(type)->Get<Window>()->Body()->Get<Widget>()->color.a, 1) << EnumName(type);
}

TEST_F(MessageBoxTest, WhatTheButtonsOnTheScreenOpenIsMadeAhead) {
	SetGameRunning();
	Ahead& view = game.Slot<Ahead>();
	// Gives the name of the window made in the last second, then empties the slot so that the next
	// one can be made.
	const auto wait = [&] {
		game.Run(1);
		const Node* const made = view.hidden.Get();
		view.hidden = nullptr;
		return made ? made->name : "";
	};
	Node* const page = game.Root()->Child("UI Root")->AddChild("page");
	for (const char* const window : {"SimpleOK", "SimpleConfirm", "none such"})
		page->AddChild("button")->Add<WayTo>()->window = window;
	// The button for SimpleConfirm is off, so that window must not be prepared yet.
	page->Child(size_t(1))->SetActive(false);

	EXPECT_EQ(wait(), "") << "no view has time";
	view.hasTime = true;
	EXPECT_EQ(wait(), "SimpleOK");
	EXPECT_FALSE(windows().IsVisibleMessageBox(SimpleOK));
	const Widget& body = *windows().GetPopupObject(SimpleOK)->Get<Window>()->Body()->Get<Widget>();
	// Layout is done while the window is hidden, so it can be compared with the width after
	// opening.
	const float width = body.Width();
	EXPECT_GT(width, 100);
	// Nothing is left to make: one button is inactive and the other names no known window.
	EXPECT_EQ(wait(), "");

	page->Child(size_t(1))->SetActive(true);
	Open::SimpleOK(caller, "");
	EXPECT_EQ(wait(), "") << "the window covers the buttons";
	EXPECT_EQ(body.Width(), width) << "its pictures have the right size";
	windows().Close();
	EXPECT_EQ(wait(), "SimpleConfirm");
}

TEST_F(MessageBoxTest, WindowsThatNobodyOpensAnyMoreGo) {
	const auto open = [&](eMessageBoxType type) {
		if (type == SimpleOK)
			Open::SimpleOK(caller, "");
		else
			Open::SimpleConfirm(caller, "");
		windows().Close();
	};
	const auto kept = [&](eMessageBoxType type) { return windows().GetNode()->Child(EnumName(type)) != nullptr; };
	open(SimpleOK);
	open(SimpleConfirm);
	open(SimpleOK);
	// Keeps the one closed window that was used last. SimpleOK was opened again after
	// SimpleConfirm, so it stays.
	windows().ForgetClosed(1);
	game.Run(0.1f);
	EXPECT_TRUE(kept(SimpleOK));
	EXPECT_FALSE(kept(SimpleConfirm));
	Open::SimpleConfirm(caller, "");
	// Without a number no closed window is kept, but an open one is spared.
	windows().ForgetClosed();
	EXPECT_TRUE(kept(SimpleConfirm)) << "it is open";
	EXPECT_FALSE(kept(SimpleOK));
}
