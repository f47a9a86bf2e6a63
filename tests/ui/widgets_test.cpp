/*
 * Tests the small widgets one by one, from buttons, bars, tabs and lists to badges, behaviours and
 * fitting to the screen. Most tests load a widget from layout text or a named layout below a
 * common UI root, act on it through its signals or methods, and read back what it shows. Time
 * passes only when a test runs or steps the game, so holds and animations can be checked at exact
 * moments.
 */
#include "data/pvp_record.h"
#include "engine/camera.h"
#include "engine/input.h"
#include "engine/layouts.h"
#include "engine/panel.h"
#include "engine/preferences.h"
#include "foundation/game_state.h"
#include "foundation/preference_keys.h"
#include "ui/behaviours.h"
#include "ui/current_pvp_info.h"
#include "ui/fitting.h"
#include "ui/flag_icon_item.h"
#include "ui/held_buttons.h"
#include "ui/progress_bars.h"
#include "ui/select_stage.h"
#include "ui/select_ui.h"
#include "ui/tabs.h"
#include "ui/tool_tip.h"
#include "ui/ui_manager.h"

#include <gtest/gtest.h>

namespace {

class WidgetsTest : public testing::Test {
protected:
	WidgetsTest() {
		root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
	}

	template<class T>
	T& Make(const std::string& xml) {
		Node* const node = Layouts::LoadText("test", xml, root);
		// The short run lets the new nodes start and get their sizes before the test reads them.
		game.Run(0.05f);
		return *node->GetInChildren<T>();
	}

	Game game;
	Node* root;
};

// Records the calls it gets as text, so that one comparison checks their number, order and
// arguments. A tab change is noted as bar and tab, and "late" is added if the control had already
// switched when it reported.
struct TestWindow : public Object, public iTabControl, public iSelectUIItemEx {
	void OnChangedTab(int bar, int tab) override {
		report += std::to_string(bar) + ":" + std::to_string(tab) + (tabs->GetActivedIndex() == tab ? "late " : " ");
	}
	void SetSelect(SelectUIItemEx& item) override { report += item.GetText(); }

	TabControl* tabs = nullptr;
	std::string report;
};

} // namespace

// -- held buttons

TEST_F(WidgetsTest, AHeldButtonClicksFasterAndFaster) {
	Button& button = Make<Button>(R"(<Button class="ButtonAutoPress" width="100" height="100"/>)");
	std::vector<double> clicks;
	const double start = game.Time();
	button.clicked.Connect(&button, [&] { clicks.push_back(game.Time() - start); });
	// Fires the touch signal directly, so this test needs neither a screen position nor a camera.
	button.Touch()->pressed();
	game.Run(1);
	// The checks below index into the clicks, so the test has to stop here if there are too few.
	ASSERT_GT(clicks.size(), 20u);
	// The pauses shrink from 0.3 s to 0.1 s and then to 0.02 s, which leaves room for more than 20
	// clicks within the second.
	const double first[] = {0.15, 0.45, 0.55, 0.57, 0.59};
	for (size_t i = 0; i < std::size(first); i++)
		EXPECT_NEAR(clicks[i], first[i], 0.04) << i;

	// The end of what it does, and its own end, end the hold.
	const auto goesOn = [&] {
		const size_t before = clicks.size();
		game.Run(0.5f);
		return clicks.size() > before;
	};
	button.SetInteractable(false);
	EXPECT_FALSE(goesOn());
	// Allowing clicks again must not revive the old hold; that takes a new press.
	button.SetInteractable(true);
	EXPECT_FALSE(goesOn());
	button.Touch()->pressed();
	// Off and on again within one step must end the hold too, although no step ever sees the
	// button inactive.
	button.SetActive(false);
	button.SetActive(true);
	EXPECT_FALSE(goesOn());
}

TEST_F(WidgetsTest, ATapClicksOnceHoweverCalmItIs) {
	root->layer = Layers::interface;
	Button& button = Make<Button>(R"(<Button class="ButtonAutoPress" width="100" height="100"/>)");
	int clicks = 0;
	button.clicked.Connect(&button, [&] { clicks++; });
	const Rect place = button.Bounds();
	// Input takes screen positions, so the button's middle goes from its node to the world and
	// through the camera of its layer.
	const Vector2 middle =
	    Camera::Of(Layers::Of(*button.GetNode()))
	        .ToScreen(button.GetNode()->ToWorld({place.x + place.width / 2, place.y + place.height / 2}));
	// The first click of a hold comes at about 0.15 s and the second at 0.45 s. Taps of 0.05 and
	// 0.1 s end before the first and must still click, while those of 0.2 and 0.4 s have clicked
	// already and must not click again on release.
	for (const float seconds : {0.05f, 0.2f, 0.4f, 0.1f}) {
		clicks = 0;
		game.input.Press(middle);
		game.Run(seconds);
		game.input.Release(middle);
		game.Run(0.5f);
		EXPECT_EQ(clicks, 1) << seconds;
	}
}

TEST_F(WidgetsTest, AHeldActionHoldsTheListBehind) {
	ScrollView& list = Make<ScrollView>(R"(<ScrollView width="300" height="300">
		<Button name="buy" class="HoldButton" width="100" height="900"/></ScrollView>)");
	HoldButton& hold = *list.GetNode()->GetInChildren<HoldButton>();
	TouchArea& touch = *hold.Get<TouchArea>();
	int bought = 0;
	hold.onHold = [&] {
		// The hold is ended from inside its own callback. The test is for exactly 12, so the later
		// presses can still count to 13 and 14.
		if (++bought == 12)
			hold.StopHold();
	};
	hold.SetScrollRect(&list);
	touch.pressed();
	EXPECT_EQ(bought, 1);
	// A press buys at once, but the list stays free because the touch may still turn into a
	// scroll. It is locked when the hold starts to repeat.
	EXPECT_TRUE(list.scrolls);
	game.Run(0.35f);
	EXPECT_EQ(bought, 2);
	EXPECT_FALSE(list.scrolls);
	// Leaving the button ends the hold and has to free the list again, or it would stay stuck.
	touch.left();
	EXPECT_TRUE(list.scrolls);
	game.Run(1);
	EXPECT_EQ(bought, 2);

	touch.pressed();
	game.Run(3);
	EXPECT_EQ(bought, 12) << "the highest level ends it";
	touch.pressed();
	// The press itself has bought number 13; the drag that follows must stop the repeats.
	touch.dragStarted();
	game.Run(1);
	EXPECT_EQ(bought, 13) << "the player scrolls";
	touch.pressed();
	hold.SetActive(false);
	game.Run(1);
	EXPECT_EQ(bought, 14);
}

// -- bars

TEST_F(WidgetsTest, BarsRunToTheirValue) {
	ProgressBarAni& bar = Make<ProgressBarAni>(R"(<ProgressBar class="ProgressBarAni" width="200"/>)");
	const auto shown = [&](float seconds) {
		for (float time = 0; time < seconds; time += 0.1f) {
			// The bar moves in UIUpdate, which is called by hand here after each step of 0.1 s.
			game.Step(0.1f);
			bar.UIUpdate();
		}
		return bar.Get<ProgressBar>()->Value();
	};
	bar.UpdateInfo(0.5f);
	// Giving the same value again must not disturb the run.
	bar.UpdateInfo(0.5f);
	// Half of 0.5 after half a second means that the run takes about a second. The tolerance is
	// just over the 0.05 that one step adds.
	EXPECT_NEAR(shown(0.5f), 0.25f, 0.06f);
	EXPECT_FLOAT_EQ(shown(1), 0.5f);
	bar.UpdateInfo(0);
	// An empty bar is shown at once, with no step in between.
	EXPECT_EQ(bar.Get<ProgressBar>()->Value(), 0);

	Node* const wide = Layouts::Load("ProgressUI", root);
	wide->Get<Widget>()->SetWidth(200);
	ProgressUI& ui = *wide->Get<ProgressUI>();
	ui.Init();
	Node* const fill = wide->FindBelow("bar");
	EXPECT_FALSE(fill->ActiveSelf());
	ui.SetProgress(0.004f);
	// 0.004 of 200 is 0.8, and so small a share still shows as a width of 1.
	EXPECT_EQ(fill->Get<Widget>()->layout.width, 1);
	ui.keepLastWidth = true;
	// A share above 1 is held at the full width of 200. With keepLastWidth set, the following 0.5
	// must not shrink the bar to 100.
	ui.SetProgress(7);
	ui.SetProgress(0.5f);
	EXPECT_EQ(fill->Get<Widget>()->layout.width, 200);
}

// -- tabs and lists

TEST_F(WidgetsTest, TabsReportOnlyAChange) {
	TabControl& tabs = Make<TabControl>(
	    R"(<Row class="TabControl"><Use layout="TabControlItem" name="tabItems" count="3" width="100"/></Row>)");
	TestWindow window;
	window.tabs = &tabs;
	tabs.Init(&window, 1);
	EXPECT_EQ(tabs.GetActivedIndex(), -1);
	tabs.SetActiveTab(1);
	// Neither setting a tab from code nor clicking the one that is already active may report
	// anything.
	tabs.tabItems[1]->OnClick_Tab();
	EXPECT_EQ(window.report, "");
	tabs.tabItems[2]->OnClick_Tab();
	EXPECT_EQ(window.report, "1:2 ") << "before the tabs change";
	EXPECT_EQ(tabs.GetActivedIndex(), 2);
	tabs.SetDecativeAllTab();
	EXPECT_EQ(tabs.GetActivedIndex(), -1);
}

TEST_F(WidgetsTest, ADropDownKeepsItsEntriesAndItsChoice) {
	SelectUI& list = *Layouts::Load("SelectUI", root)->Get<SelectUI>();
	std::string chosen;
	list.chosen.Connect(&list, [&](const SelectUIItem& item) { chosen += item.GetText(); });
	EXPECT_EQ(list.GetSelectedText(), "");
	list.Init(360, true);
	// The entries get the texts a, b and c with the values 0, 10 and 20, so index and value can't
	// be confused.
	for (int i = 0; i < 3; i++)
		list.AddItem(i, std::string(1, char('a' + i)), i * 10);
	// Without the second argument, Init has to keep the three entries.
	list.Init(360);
	EXPECT_EQ(list.GetSelectedText(), "a");
	list.Show();
	game.Run(0.05f);
	EXPECT_EQ(list.GetNode()->FindBelow("frame")->Get<Widget>()->Width(), 360);
	list.GetSItem(2)->OnClick_Item();
	EXPECT_EQ(chosen, "c");
	EXPECT_FALSE(list.IsShow());
	EXPECT_EQ(Preferences::GetInt(SelectUI::GetKey()), 2);
	// Selecting by value finds entry 1 but doesn't store it, so SetStored() goes back to the
	// clicked entry 2.
	list.SetSelectValue(10);
	EXPECT_EQ(list.GetSelectedIndex(), 1);
	list.SetStored();
	EXPECT_EQ(list.GetSelectedIndex(), 2);
	// A stored index beyond the list leads to the first entry.
	Preferences::SetInt(SelectUI::GetKey(), 99);
	list.SetStored();
	EXPECT_EQ(list.GetSelectedIndex(), 0);
	EXPECT_FALSE(list.GetSItem(3));
}

TEST_F(WidgetsTest, ACellWithoutACountryTakesTheChoiceBack) {
	FlagIconItem& cell = *Layouts::Load("FlagIconItem", root)->Get<FlagIconItem>();
	// Starts as "?" so that an empty code from the signal can be told from no signal at all.
	std::string chosen = "?";
	cell.selected.Connect(&cell, [&](const std::string& code) { chosen = code; });
	cell.Init("KR", true);
	EXPECT_TRUE(cell.IsSelected());
	EXPECT_EQ(cell.GetNode()->FindBelow("icon")->Get<Sprite>()->Name(), "kr");
	EXPECT_FALSE(cell.GetNode()->FindBelow("closeContainer")->ActiveSelf());
	cell.Init("");
	EXPECT_TRUE(cell.GetNode()->FindBelow("closeContainer")->ActiveSelf());
	cell.OnClick_Select();
	EXPECT_EQ(chosen, "");
}

TEST_F(WidgetsTest, ABadgeTellsAPlaceOnALadder) {
	CurrentPvPInfo& badge = *Layouts::Load("CurrentPvPInfo", root)->Get<CurrentPvPInfo>();
	const auto text = [&](const char* name) { return badge.GetNode()->FindBelow(name)->Get<Label>()->Text(); };
	// 11 is the case that a rule by the last digit alone would turn into "11st".
	badge.Init(eRankGrade::Master, "Season", 12480, 11, true);
	EXPECT_EQ(badge.GetNode()->FindBelow("badge")->Get<Sprite>()->Name(), "9");
	EXPECT_EQ(text("ranking") + " " + text("rating"), "11th 12,480");
	badge.Init(eRankGrade::Bronze2, "Season", 1000, MyPvPInfoClass::notRanked);
	EXPECT_EQ(text("ranking") + " " + text("rating"), "- 1000");

	badge.OnClick_Badge();
	EXPECT_FALSE(ToolTip::Instance().IsShow()) << "nobody lets it speak";
	badge.explains = [] { return true; };
	badge.OnClick_Badge();
	EXPECT_TRUE(ToolTip::Instance().IsShow());
}

TEST_F(WidgetsTest, TheChosenRegionIsRemembered) {
	SelectStage& icon = *Layouts::Load("SelectStage", root)->Get<SelectStage>();
	// A click is just reported; it is this listener that marks the icon as selected.
	icon.chosen.Connect(&icon, [](SelectStage& chosen) { chosen.SetSelected(true, true); });
	icon.Init(eStageMode::Hellfire);
	EXPECT_FALSE(icon.IsSelected());
	EXPECT_EQ(SelectStage::GetLast(), eStageMode::Forest);
	icon.OnClick_Select();
	EXPECT_TRUE(icon.IsSelected());
	EXPECT_EQ(SelectStage::GetLast(), eStageMode::Hellfire);
	// A stored number that is no stage mode has to give the default, the same as when nothing is
	// stored.
	Preferences::SetInt(Util::GetServerKey("StageMode"), 99);
	EXPECT_EQ(SelectStage::GetLast(), eStageMode::Forest);
}

// -- behaviours

TEST_F(WidgetsTest, AGridCentresItsLastLine) {
	Node* const node = root->AddChild();
	UICenterGrid& grid = *node->Add<UICenterGrid>();
	grid.maxPerLine = 3;
	for (int i = 0; i < 5; i++)
		node->AddChild();
	grid.CenterChildren();
	// Cells are 100 wide. Three of them begin at -150 and reach 150; the two in the last line
	// begin at -100 and reach 100, half a cell further in.
	const Vector2 places[] = {{-150, 50}, {-50, 50}, {50, 50}, {-100, -50}, {0, -50}};
	for (size_t i = 0; i < 5; i++)
		EXPECT_EQ(Flat(node->Child(i)->Position()), places[i]) << i;
}

TEST_F(WidgetsTest, TheMiddleCellOfAListIsTheLargest) {
	const ScrollView& list =
	    Make<ScrollView>(R"(<ScrollView horizontal="true" vertical="false" width="300" height="100">
		<Row><Layers class="FishEyeView" width="100" height="100"><Layers name="widget" height="80"/></Layers>
		<Layers class="FishEyeView" width="100" height="100"><Layers name="widget" height="80"/></Layers>
		<Layers class="FishEyeView" width="100" height="100"><Layers name="widget" height="80"/></Layers></Row></ScrollView>)");
	std::string widths;
	for (const FishEyeView* cell : list.GetNode()->GetAllInChildren<FishEyeView>())
		widths += std::to_string(int(cell->GetNode()->Child("widget")->Get<Widget>()->Width())) + " ";
	// The outer cells are equally far from the middle of the list and so equally wide.
	EXPECT_EQ(widths, "62 96 62 ");
}

TEST_F(WidgetsTest, WhoStandsLowerIsNearer) {
	Node* const unit = game.Root()->AddChild();
	PerspectiveDepthByY& depth = *unit->Add<PerspectiveDepthByY>();
	GameState::Current().inited = true;
	const auto near = [&](float height) {
		unit->SetPosition({0, height});
		depth.LateStep();
		return unit->Position().z;
	};
	// The three heights lie on one line, z = 0.75 * y - 2.5: 10 gives 5, 0 gives -2.5 and -10
	// gives -10. The personal raid has another scale, as -20 gives -5 there and not -17.5.
	EXPECT_FLOAT_EQ(near(10), 5);
	EXPECT_FLOAT_EQ(near(-10), -10);
	EXPECT_FLOAT_EQ(near(0), -2.5f);
	GameState::Current().gameType = eGameType::PersonalRaid;
	EXPECT_FLOAT_EQ(near(-20), -5);
}

// -- fitting

TEST_F(WidgetsTest, FramesFollowTheScreen) {
	Node* const frame = Layouts::LoadText("test", R"(<Layers class="TestSize"/>)", root);
	Node* const clip =
	    Layouts::LoadText("test", R"(<Layers class="ClipHeightByCanvasScaler" width="10" height="1000"/>)", root);
	Node* const eye = game.Root()->AddChild();
	Camera& camera = *eye->Add<Camera>();
	FOVScaler& view = *eye->Add<FOVScaler>();
	view.mode = eFOVMode::KeepHorizontalClamp;
	game.Run(0.1f);
	EXPECT_EQ(frame->Get<Widget>()->Height(), 936);
	EXPECT_EQ(clip->Get<Widget>()->Height(), 1000);
	EXPECT_FLOAT_EQ(camera.fieldOfView, 60);

	game.screen.Resize(1080, 2340);
	UIManager::Instance().ScreenSizeChangeEvent();
	game.Run(0.1f);
	// At a layout width of 720, a screen of 1080 x 2340 is 2340 * 720 / 1080 = 1560 high. The
	// frame grows by 1560 / 1280 from 936 to 1140.75, rounded up to 1141.
	EXPECT_EQ(frame->Get<Widget>()->Height(), std::ceil(936 * 1560 / 1280.0f));
	// The same growth would give 1218.75, so the limit of 1150 applies.
	EXPECT_EQ(clip->Get<Widget>()->Height(), 1150) << "at most";
	// Keeping the horizontal view on the taller screen widens the vertical one: tan(30°) * 1560 /
	// 1280 is about 0.704, the tangent of 35.13°, and twice that angle is 70.26°.
	EXPECT_NEAR(camera.fieldOfView, 70.26f, 0.01f);
}
