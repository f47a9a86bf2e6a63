/*
 * Feeds presses, moves, releases and typed text into game.input and checks which areas and
 * controls react. AddArea lets the signals of an area write into story; Tell() hands that text
 * over and empties it, so a check sees what happened since the last one. Input takes effect in the
 * game's frames, so a Step or Run has to stand between a touch and its check. In the later tests
 * taps are dropped for a while where something has just closed or opened, so their pauses are part
 * of what they test.
 */
#include "engine/controls.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/panel.h"

#include <gtest/gtest.h>

namespace {

class Sheet : public Component {
public:
	Sheet() : Component(Look::Window) {}
};

// Writes down what happens to the areas of a screen of 720 x 1280 px, whose middle is at 360, 640.
class InputTest : public testing::Test {
protected:
	InputTest() {
		interface->layer = Layers::interface;
		interface->Add<ScreenRoot>();
	}

	TouchArea* AddArea(Node* parent, const std::string& name, float width, float height) {
		Node* node = parent->AddChild(name);
		node->Add<Widget>()->SetSize(width, height);
		TouchArea* area = node->Add<TouchArea>();
		// name is copied into the listeners, since they outlive the call.
		const auto tell = [this, name](Signal<>& signal, const char* what) {
			signal.Connect(&owner, [this, name, what] { story += name + " " + what + ";"; });
		};
		tell(area->pressed, "pressed");
		tell(area->released, "released");
		tell(area->clicked, "clicked");
		tell(area->dragStarted, "drag");
		tell(area->dragEnded, "end");
		return area;
	}

	void Tap(Vector2 point) {
		game.input.Press(point);
		game.input.Release(point);
		// 0.05 s are 3 frames; a press and a release that come together need two.
		game.Run(0.05f);
	}

	std::string Tell() { return std::exchange(story, {}); }

	// Declared before game and so destroyed after it, like story, which the listeners write to.
	struct Owner : Object {
	} owner;
	std::string story;
	Game game;
	Node* interface = game.Root()->AddChild("UI Root");
};

} // namespace

TEST_F(InputTest, ATapGoesToTheTopmostAreaThatTakesIt) {
	TouchArea* back = AddArea(interface, "back", 400, 400);
	TouchArea* front = AddArea(interface, "front", 100, 100);
	Tap({360, 640});
	EXPECT_EQ(Tell(), "front pressed;front released;front clicked;");
	// 140 px right of the middle: beyond the 50 of front, within the 200 of back.
	Tap({500, 640});
	EXPECT_EQ(Tell(), "back pressed;back released;back clicked;");
	front->takesTouches = false;
	Tap({360, 640});
	EXPECT_EQ(Tell(), "back pressed;back released;back clicked;");
	back->GetNode()->takesTouches = false;
	Tap({360, 640});
	EXPECT_EQ(Tell(), "");
}

TEST_F(InputTest, LayersTakeTouchesAsRouted) {
	AddArea(interface, "main", 720, 1280);
	Node* windows = interface->AddChild("windows");
	windows->layer = Layers::windows;
	Node* window = windows->AddChild("window");
	window->Add<Panel>()->depth = 511;
	window->Add<Sheet>();
	AddArea(window, "button", 100, 100);
	Node* bar = windows->AddChild("bar");
	bar->SetPosition({0, 600});
	bar->Add<Panel>()->depth = 9000;
	AddArea(bar, "asset", 100, 50);

	// An open window swallows what misses it; what lies above stays live.
	Tap({100, 100});
	EXPECT_EQ(Tell(), "");
	Tap({360, 1240});
	EXPECT_EQ(Tell(), "asset pressed;asset released;asset clicked;");

	window->SetActive(false);
	// A mask of layers: with the windows alone main hears nothing, though the window is hidden.
	game.input.routing = 1u << Layers::windows;
	Tap({100, 100});
	EXPECT_EQ(Tell(), "");
	game.input.routing = 1u << Layers::interface;
	Tap({100, 100});
	EXPECT_EQ(Tell(), "main pressed;main released;main clicked;");

	Node* popup = interface->AddChild("popup");
	// Takes touches although routing names just the interface, and keeps taps beside it from main.
	popup->layer = Layers::systemPopup;
	AddArea(popup, "popup", 50, 50);
	Tap({100, 100});
	EXPECT_EQ(Tell(), "");
	Tap({360, 640});
	EXPECT_EQ(Tell(), "popup pressed;popup released;popup clicked;");
}

TEST_F(InputTest, ADragIsNoClickAndScrollsTheListBehind) {
	Node* node = interface->AddChild("list");
	ScrollView* list = node->Add<ScrollView>();
	list->layout.width = list->layout.height = 200;
	Node* content = node->AddChild("content");
	content->Add<Widget>()->layout.height = 1000;
	TouchArea* row = AddArea(content, "row", 200, 1000);
	list->PlaceNow();

	game.input.Press({360, 640});
	game.Run(0.02f);
	EXPECT_TRUE(game.input.Held());
	// 10 px are not yet a drag.
	game.input.Move({360, 650});
	game.Run(0.02f);
	EXPECT_EQ(Tell(), "row pressed;");
	game.input.Move({360, 690});
	game.Run(0.02f);
	EXPECT_EQ(game.input.Delta().y, 40);
	// The list moves by the 40 px since the last frame; the 10 px before the drag began are not
	// made up for.
	EXPECT_EQ(list->Offset().y, 40);
	game.input.Release({360, 690});
	game.Run(0.02f);
	EXPECT_EQ(Tell(), "row drag;row end;row released;");

	game.input.Scroll(1);
	game.Run(0.02f);
	EXPECT_EQ(list->Offset().y, 0);

	// Beyond the edge of the list nothing of it can be touched.
	row->GetNode()->SetPosition({0, 200});
	// 160 px above the middle, while the list ends at 100, so the row is out of reach there.
	Tap({360, 800});
	EXPECT_EQ(Tell(), "");
}

TEST_F(InputTest, AQuickTapIsHeldForAFrame) {
	game.input.Press({10, 20});
	game.input.Release({10, 20});
	// Press and release came before the same frame; the release is put off to the next, so that
	// code asking for Held sees the tap.
	game.Step(0.01f);
	EXPECT_TRUE(game.input.Pressed() && game.input.Held());
	game.Step(0.01f);
	EXPECT_TRUE(game.input.Released() && !game.input.Held());
	game.Step(0.01f);
	EXPECT_FALSE(game.input.Released());
	game.input.PressBack();
	game.Step(0.01f);
	EXPECT_TRUE(game.input.Back());
	game.Step(0.01f);
	EXPECT_FALSE(game.input.Back());
}

TEST_F(InputTest, ButtonsShowTheirStateAndLetTouchesThroughWhenDisabled) {
	AddArea(interface, "back", 400, 400);
	Node* node = interface->AddChild("button");
	Button* button = node->Add<Button>();
	button->SetSize(100, 100);
	int clicks = 0;
	button->clicked.Connect(&owner, [&] { clicks++; });
	game.input.Press({360, 640});
	game.Step(0.01f);
	EXPECT_EQ(button->State(), ButtonState::Pressed);
	game.input.Release({360, 640});
	game.Step(0.01f);
	EXPECT_EQ(button->State(), ButtonState::Hover);
	EXPECT_EQ(clicks, 1);
	button->SetInteractable(false);
	Tap({360, 640});
	EXPECT_EQ(clicks, 1);
	// One tap in all for back: the enabled button had kept the first for itself.
	EXPECT_EQ(Tell(), "back pressed;back released;back clicked;");
}

TEST_F(InputTest, SlidersAndTextFieldsFollowThePlayer) {
	Slider* slider = interface->AddChild("slider")->Add<Slider>();
	slider->SetSize(200, 40);
	slider->steps = 4;
	std::vector<float> values;
	slider->changed.Connect(&owner, [&](float value) { values.push_back(value); });
	// Sends no changed signal, as its 1 does not lead the values below.
	slider->SetValue(1);
	game.input.Press({360, 640});
	game.Step(0.01f);
	game.input.Move({420, 640});
	game.Step(0.01f);
	game.input.Release({900, 640});
	game.Step(0.01f);
	// The slider reaches from 260 to 460. 360 is 0.5; 420 is 0.8 and goes to the nearest quarter,
	// 0.75; 900 lies beyond the end and gives 1.
	EXPECT_EQ(values, (std::vector<float>{0.5f, 0.75f, 1}));
	slider->SetActive(false);

	TextField* text = interface->AddChild("field")->Add<TextField>();
	text->SetSize(200, 50);
	// No field has the focus yet, so this text goes nowhere.
	game.input.Type("lost");
	Tap({360, 640});
	EXPECT_TRUE(text->Focused());
	game.input.Type("가");
	game.input.Compose("나");
	// A tap elsewhere takes the focus away and keeps the text still being composed.
	Tap({10, 10});
	EXPECT_FALSE(text->Focused());
	EXPECT_EQ(text->Text(), "가나");
}

TEST_F(InputTest, AFingerMayMissASmallButtonButNotForItsNeighbour) {
	AddArea(interface, "back", 400, 400);
	const auto add = [&](const char* name, float x) {
		Node* node = interface->AddChild(name);
		node->SetPosition({x, 0});
		node->Add<Button>()->SetSize(30, 30);
		node->Get<Button>()->layout.free = true;
		node->Get<Button>()->clicked.Connect(&owner, [this, name] { story += name; });
	};
	add("left", 0);
	add("right", 40);
	game.Step(0.01f);
	// The buttons cover 345 to 375 and 385 to 415. 325 and 435 miss by 20 px and still count; 370
	// and 390 go to the button they lie on, though the other is just 15 px away.
	for (const float x : {325.0f, 370.0f, 390.0f, 435.0f})
		Tap({x, 640});
	EXPECT_EQ(Tell(), "leftleftrightright");
	// 35 px above the buttons is too far, so back gets it.
	Tap({360, 690});
	EXPECT_EQ(Tell(), "back pressed;back released;back clicked;");
}

TEST_F(InputTest, WhoClosesAPanelDoesNotTapWhatLiesBelow) {
	AddArea(interface, "page", 720, 1280);
	Node* panel = interface->AddChild("panel");
	panel->Add<Panel>()->depth = 10;
	TouchArea* ok = AddArea(panel, "ok", 100, 60);
	ok->clicked.Connect(&owner, [=] { panel->SetActive(false); });
	Tap({360, 640});
	EXPECT_EQ(Tell(), "ok pressed;ok released;ok clicked;");
	Tap({380, 650});
	game.Run(0.2f);
	Tap({360, 640});
	EXPECT_EQ(Tell(), "") << "each one begins the time anew";
	Tap({360, 300});
	EXPECT_EQ(Tell(), "page pressed;page released;page clicked;") << "elsewhere taps work at once";
	game.Run(0.3f);
	Tap({360, 640});
	EXPECT_EQ(Tell(), "page pressed;page released;page clicked;");

	// Somebody who never stops is heard after a second.
	panel->SetActive(true);
	Tap({360, 640});
	Tell();
	int lost = 0;
	while (Tell().empty() && lost++ < 100)
		Tap({360, 640});
	// 20 taps of 0.05 s make the second.
	EXPECT_NEAR(lost, 20, 3);
}

TEST_F(InputTest, WhoTapsAHintAwayDoesNotTapWhatLiesBelow) {
	AddArea(interface, "page", 720, 1280);
	Node* panel = interface->AddChild("panel");
	panel->Add<Panel>()->depth = 10;
	TouchArea* hint = AddArea(panel, "hint", 100, 60);
	for (Signal<>* moment : {&hint->pressed, &hint->released, &hint->clicked}) {
		hint->GetNode()->SetActive(true);
		// Owns the connection for one round, so that in each round just one of the three signals
		// hides the hint.
		Object once;
		moment->Connect(&once, [=] { hint->GetNode()->SetActive(false); });
		Tap({360, 640});
		Tell();
		Tap({360, 640});
		EXPECT_EQ(Tell(), "");
		game.Run(0.4f);
		Tap({360, 640});
		EXPECT_EQ(Tell(), "page pressed;page released;page clicked;");
	}
}

TEST_F(InputTest, WhatOpensUnderAQuickFingerIsNotMeant) {
	const auto tapsUntilHeard = [this] {
		// Returns how many taps it took until one was heard, or 101 if none of 100 was. The story
		// has to be empty before, or the answer is 0.
		int lost = 0;
		while (Tell().empty() && lost++ < 100)
			Tap({360, 640});
		return lost;
	};
	TouchArea* page = AddArea(interface, "page", 720, 1280);
	Node* panel = interface->AddChild("panel");
	panel->Add<Panel>()->depth = 10;
	AddArea(panel, "buy", 100, 60);
	panel->SetActive(false);
	const auto open = [&] {
		panel->SetActive(true);
		game.input.Opens(Input::unread);
	};
	// Apart from owner, so that Disconnect below takes off open and leaves the listeners that
	// write the story.
	Object opener;
	page->clicked.Connect(&opener, open);
	Tap({360, 640});
	EXPECT_EQ(Tell(), "page pressed;page released;page clicked;");
	// More than 10 taps of 0.05 s, so over half a second.
	EXPECT_GT(tapsUntilHeard(), 10);

	// Nor by a calm finger, which rests for a while each time.
	for (const auto& [rests, pause] : {std::pair(0.2f, 0.1f), std::pair(0.4f, 0.02f)}) {
		panel->SetActive(false);
		game.Run(2);
		// The six taps take 1.8 s in the first round and 2.5 s in the second. The first one opens
		// the panel and the other five are dropped.
		for (int tap = 0; tap < 6; tap++) {
			game.input.Press({360, 640});
			game.Run(rests);
			game.input.Release({360, 640});
			game.Run(pause);
		}
		EXPECT_EQ(Tell(), "page pressed;page released;page clicked;") << rests;
	}

	// A button that acts while it is held opens it under the finger.
	panel->SetActive(false);
	// Long enough for the time begun by the taps before to run out.
	game.Run(2);
	page->clicked.Disconnect(&opener);
	game.input.Press({360, 640});
	game.Run(0.4f);
	open();
	game.Run(0.4f);
	game.input.Release({360, 640});
	game.Run(0.1f);
	Tell();
	Tap({360, 640});
	EXPECT_EQ(Tell(), "");
	game.Run(0.4f);

	// It is lifted somewhere else: nothing stays deaf for long.
	panel->SetActive(false);
	game.Run(2);
	game.input.Press({360, 640});
	game.Run(0.1f);
	open();
	game.input.Move({360, 900});
	game.input.Release({360, 900});
	game.Run(0.6f);
	Tell();
	Tap({360, 640});
	EXPECT_EQ(Tell(), "buy pressed;buy released;buy clicked;");

	// The same while he waits for an answer.
	panel->SetActive(false);
	game.Run(2);
	Tap({360, 640});
	open();
	Tell();
	EXPECT_GT(tapsUntilHeard(), 10);

	// However steadily he taps: only a pause tells that he has seen it.
	for (const auto& [pause, waits] : {std::pair(0.6, 0.5f), {0.6, 0.7f}, {0.3, 0.4f}, {1., 0.7f}}) {
		game.Run(4);
		// With 0.6 asked for, three taps 0.5 s apart are all dropped, though the last comes over a
		// second after Opens: a dropped tap begins the time anew. At 0.7 s apart the later ones
		// are heard.
		game.input.Opens(pause);
		Tell();
		for (int tap = 0; tap < 3; tap++) {
			Tap({360, 640});
			game.Run(waits);
		}
		EXPECT_EQ(Tell().empty(), waits < pause) << pause << " " << waits;
	}
}

TEST_F(InputTest, APanelThatClosesByItselfGuardsItsButtons) {
	AddArea(interface, "page", 720, 1280);
	Node* panel = interface->AddChild("panel");
	panel->Add<Panel>()->depth = 10;
	Node* button = panel->AddChild("button");
	button->Add<Button>()->SetSize(100, 60);
	game.Step(0.01f);
	// Called while the panel is still shown; the place of its button is then guarded as if a tap
	// had closed it.
	game.input.Closes(*panel);
	panel->SetActive(false);
	Tap({360, 640});
	EXPECT_EQ(Tell(), "");
	Tap({360, 500});
	EXPECT_EQ(Tell(), "page pressed;page released;page clicked;");
}

TEST_F(InputTest, TheSecondTapOfADoubleTapDoesNotFlipBack) {
	Toggle* const toggle = interface->AddChild("toggle")->Add<Toggle>();
	toggle->SetSize(100, 60);
	for (const bool on : {true, false}) {
		for (int tap = 0; tap < 3; tap++) {
			Tap({360, 640});
			// The taps are 0.05 s apart: the first flips the toggle and the next two change
			// nothing. After 0.4 s of rest a tap counts again.
			EXPECT_EQ(toggle->IsOn(), on) << tap;
		}
		game.Run(0.4f);
	}
}
