// The bars of the main screen, and what can be read in the game.
#include "data/my_player.h"
#include "data/signals.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "guide/play_tips.h"
#include "guide/repect_mission_manager.h"
#include "guide/screens/repect_mission_ui.h"
#include "guide/screens/tip_massage_manager.h"
#include "social/chat_manager.h"
#include "tests/running_game.h"
#include "tools/sample_game.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/guide.h"
#include "ui/getting_asset.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"
#include "ui/ui_manager.h"

#include <gtest/gtest.h>

namespace {

// The game member is constructed before the constructor's body runs, so SampleGame::Build() finds
// a game to fill, and SetGameRunning() comes after there is something to run.
struct MainBarsTest : testing::Test {
	MainBarsTest() {
		SampleGame::Build();
		SetGameRunning();
	}

	// Takes the window shown now and dereferences it unchecked, so a message box must be open when
	// this is called.
	static Node& Window() { return *MessageBoxManager::Instance().GetCurrentMessageBoxObject(); }
	static bool IsOpen(eMessageBoxType type) { return MessageBoxManager::Instance().IsShowMessageBox(type); }

	Game game;
};

// The base fixture is complete before bar is fetched, so Instance() is asked for in a game that is
// already built. Init() has to come before the nodes are looked up by name.
struct MessageBarTest : MainBarsTest {
	MessageBarTest() {
		bar.Init();
		bar.SetShow(true);
	}

	Node& Find(const char* name) { return *bar.GetNode()->FindBelow(name); }
	const Label& Line() { return *Find("message").Get<Label>(); }
	bool IsShown() { return Find("moveObject").Active(); }

	TipMassageManager& bar = TipMassageManager::Instance();
};

} // namespace

// -- the message bar

TEST_F(MessageBarTest, TheNewestLineStaysForThreeMinutes) {
	// Two kinds of markup meet here: the <br> becomes a space, while the [b] tags stay in the text
	// as they were typed.
	bar.ShowChatMessage(eChatType::Normal, "Ann", "[b]hello[/b]<br>there");
	EXPECT_EQ(Line().Text(), "Ann: [b]hello[/b] there") << "what others type is no markup";
	game.Run(100);
	// Two hundred wide letters can't fit, so the line is cut and ends in two dots, within a width
	// of 720.
	bar.ShowChatMessage(eChatType::World, "Ben", std::string(200, 'w'));
	EXPECT_TRUE(Line().Text().ends_with("w.."));
	EXPECT_LE(Line().PrintedWidth(), 720);
	// The second line came at 100 and starts the three minutes anew: at 279 it is still there, and
	// at 283, which is 183 after it came, it is gone.
	game.Run(179);
	EXPECT_TRUE(IsShown());
	game.Run(4);
	EXPECT_FALSE(IsShown());
}

TEST_F(MessageBarTest, ATapOpensTheChatWhereTheLineStands) {
	bar.ShowChatMessage(eChatType::World, "Ann", "hello");
	// While the character inventory is shown, a tap on the bar leaves the menu alone. The same tap
	// works once the flag is off, and the chat opens on the World channel of the line.
	UIManager::Instance().characterInventoryShown = true;
	bar.OnClick_Item();
	EXPECT_EQ(MainMenu::Instance().GetCurrentMenu(), eMainManu::DefaultUI);
	UIManager::Instance().characterInventoryShown = false;
	bar.OnClick_Item();
	EXPECT_EQ(MainMenu::Instance().GetCurrentMenu(), eMainManu::ChatUI);
	EXPECT_EQ(ChatManager::Instance().GetChatType(), eChatType::World);
	game.Run(2);
	EXPECT_FALSE(IsShown());
}

TEST_F(MessageBarTest, ATipRunsThroughUnlessSomebodyWrites) {
	bar.ShowTips();
	const std::string tip = Line().Text();
	EXPECT_TRUE(std::ranges::count(Util::GetPlayTips(), tip, &PlayTip::headline));
	game.Run(2.5f);
	EXPECT_TRUE(IsShown());
	game.Run(60);
	EXPECT_FALSE(IsShown());
	bar.ShowTips();
	EXPECT_NE(Line().Text(), tip);
	// The chat line replaces the running tip. A tip would be gone after the 60 seconds that
	// follow, so the line still being there shows that it is timed as chat.
	bar.ShowChatMessage(eChatType::Guild, "Ann", "hello");
	game.Run(60);
	EXPECT_EQ(Line().Text(), "Ann: hello");
	EXPECT_TRUE(IsShown());
}

TEST_F(MessageBarTest, NewsWaitBehindAnArrow) {
	// News alone brings no arrow. It appears only when ShowEventMessage is 1 as the message
	// arrives.
	bar.AddEventMessage({.message = "news"});
	EXPECT_FALSE(Find("arrow").ActiveSelf());
	Preferences::SetInt("ShowEventMessage", 1);
	bar.AddEventMessage({.message = "news"});
	EXPECT_TRUE(Find("arrow").ActiveSelf());
	Preferences::SetInt("ShowEventMessage", 0);
	bar.OnClick_ShowEventMessage();
	EXPECT_FALSE(Find("arrow").ActiveSelf());
}

// -- tips and help

TEST_F(MainBarsTest, TipsHaveAPageEach) {
	const std::vector<PlayTip> tips = Util::GetPlayTips();
	Open::TipDetailInfo(nullptr, 0, 0);
	Button& previous = *Window().FindBelow("prev")->Get<Button>();
	Button& next = *Window().FindBelow("next")->Get<Button>();
	EXPECT_FALSE(previous.IsEnabled());
	for (size_t page = 0; page < tips.size(); page++) {
		EXPECT_EQ(Window().FindBelow("message")->Get<Label>()->Text(), tips[page].detail);
		// With three tips, next is enabled on pages 0 and 1 and disabled on page 2. The last click
		// of the loop therefore falls on a disabled button.
		EXPECT_EQ(next.IsEnabled(), page + 1 < tips.size());
		next.Click();
	}
	EXPECT_TRUE(previous.IsEnabled());
}

TEST_F(MainBarsTest, EachQuestionHasItsAnswer) {
	MessageBoxManager& windows = MessageBoxManager::Instance();
	std::set<std::string> answers;
	// Ten answers are read in two visits. A set of five at the end means that the questions differ
	// from one another and that the second visit gives the same texts as the first.
	for (int visit = 0; visit < 2; visit++) {
		windows.Show(nullptr, eMessageBoxType::SettingHelp);
		Node& questions = *Window().FindBelow("grid");
		ASSERT_EQ(questions.ChildCount(), 5);
		for (int i = 0; i < questions.ChildCount(); i++) {
			questions.Child(size_t(i))->Get<Button>()->Click();
			ASSERT_TRUE(IsOpen(eMessageBoxType::SimpleLongOK));
			std::string answer;
			Window().ForEach<Label>([&](const Label& label) { answer += label.Text(); });
			answers.insert(answer);
			// Closes only the answer, so the window with the questions, whose grid is still in
			// use, stays open for the next one.
			windows.CloseMessageBox(eMessageBoxResult::Close);
		}
		windows.CloseAll();
		game.Run(0.5f);
	}
	EXPECT_EQ(answers.size(), 5u);
}

// -- repeat missions

TEST_F(MainBarsTest, EachSmallTaskLeadsToItsPlace) {
	MyPlayer().userSaveData.rs[size_t(eStageMode::Forest)] = 100; // no breaks yet
	RepectMissionManager& missions = Mine<RepectMissionManager>();
	missions.Init();
	RepectMissionUI& bar = RepectMissionUI::Instance();
	bar.Init();
	game.Run(1);
	Node& place = *bar.GetNode()->FindBelow("place");
	EXPECT_TRUE(place.Active());

	const auto isAt = [](eMainManu menu) { return MainMenu::Instance().GetCurrentMenu() == menu; };
	// For each kind of mission, the check that tells whether the click led to the right place. A
	// mission that is not in the map makes places.at() throw, which fails the test.
	const std::map<eRepectMission, std::function<bool()>> places = {
	    {eRepectMission::SmithySoulItem,
	     [] { return DefaultUIManager::Instance().defaultUIMenu->GetCurrentMenu() == eDefaultUIMenu::Smithy; }},
	    {eRepectMission::SilverLevelUp, [&] { return isAt(eMainManu::Hero); }},
	    {eRepectMission::HeroReinforce, [&] { return isAt(eMainManu::Hero); }},
	    {eRepectMission::EquipmentReinforce, [&] { return isAt(eMainManu::Inventory); }},
	    {eRepectMission::Rebirth, [] { return IsOpen(eMessageBoxType::RebirthWorldMap); }},
	    {eRepectMission::HeroPromote, [&] { return IsOpen(eMessageBoxType::ShowCards); }},
	    {eRepectMission::EquipmentPromote, [&] { return isAt(eMainManu::Inventory); }},
	};
	std::set<eRepectMission> seen;
	for (int task = 0; seen.size() < places.size(); task++) {
		// Missions may repeat before the seven kinds have come up, so the loop runs until each was
		// seen. This bound ends it if one of them does not come.
		ASSERT_LT(task, 20);
		const eRepectMission mission = missions.GetCurrentMission();
		SCOPED_TRACE(EnumName(mission));
		seen.insert(mission);
		place.Get<Button>()->Click();
		game.Run(0.1f);
		EXPECT_TRUE(places.at(mission)());
		MessageBoxManager::Instance().CloseAll();
		MainMenu::Instance().ShowMenu(eMainManu::DefaultUI, false, false);

		// The count is far above what a task asks for, so the mission is done and the same button
		// now pays out instead of leading somewhere. The reward is read before the click, because
		// afterwards the manager may stand at the next mission.
		PlayerSignals::Current().missionCounted(mission, 10'000);
		const int64_t jewels = MyPlayer().GetAssetAmount(eAssetType::Jewel), reward = missions.GetAssetAmount();
		place.Get<Button>()->Click();
		EXPECT_EQ(MyPlayer().GetAssetAmount(eAssetType::Jewel), jewels + reward) << "once";
		EXPECT_TRUE(GettingAsset::Instance().IsShow());
		// Hidden by hand, so that the check in the next round can't pass on the window of this
		// one.
		GettingAsset::Instance().DoHide();
	}
}
