#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "engine/ahead.h"
#include "engine/camera.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "engine/input.h"
#include "engine/layouts.h"
#include "engine/panel.h"
#include "engine/preferences.h"
#include "flow/scenes.h"
#include "foundation/game_state.h"
#include "foundation/packed_text.h"
#include "heroes/screens/default_ui_hero.h"
#include "heroes/screens/hero_info_ui.h"
#include "heroes/selected_hero.h"
#include "heroes/user_character_data.h"
#include "tools/frame_table.h"
#include "tools/sample_game.h"
#include "ui/asset_effects.h"
#include "ui/battle_view.h"
#include "ui/busy_indicator.h"
#include "ui/default_ui_manager.h"
#include "ui/fitting.h"
#include "ui/main_menu.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

#include <gtest/gtest.h>

namespace {

// A page and a window of features that the game may not have yet.
class TestPage : public iDefaultUIMenu, public Component {
public:
	explicit TestPage(eDefaultUIMenu menu) : menu(menu) {}
	void Init(DefaultUIMenu&) override {}
	void SetShow(bool show) override { shown = show; }
	eDefaultUIMenu GetMenu() const override { return menu; }
	// Lets a test decide whether the page keeps swipes for itself or leaves them to the main
	// screen.
	bool TakesSwipes() const override { return takesSwipes; }

	bool shown = false;
	bool takesSwipes = false;

private:
	const eDefaultUIMenu menu;
};

// Records what the menu bar asks of a window: whether it is shown, and whether the last Show()
// wanted a reload. Hide() leaves reloaded as it was.
class TestMenu : public iMenu, public Object {
public:
	void Show(bool reload) override {
		shown = true;
		reloaded = reload;
	}
	void Hide() override { shown = false; }
	// Answers true only while the window is open and has a task. The menu bar asks this when the
	// button of an open window is clicked again.
	bool PointAtTask() override { return shown && hasTask; }

	bool shown = false;
	bool reloaded = false;
	bool hasTask = false;
};

class MainScreenTest : public testing::Test {
protected:
	MainScreenTest() {
		for (const eMainManu menu : {eMainManu::ChatUI, eMainManu::Hero, eMainManu::Inventory}) {
			offers[menu] = MainMenu::GetOffer(menu);
			MainMenu::Offer(menu, [this, menu]() -> iMenu& { return windows[menu]; });
		}
	}
	// Runs before the members are destroyed, so no offer is left pointing at a fixture that is
	// gone.
	~MainScreenTest() override {
		for (const auto& [menu, offer] : offers)
			MainMenu::Offer(menu, offer);
	}

	// Kept out of the constructor, since not each test wants the sample game. The pages are added
	// after a short run, when the main screen is there to take them.
	void Build() {
		SampleGame::Build();
		game.Run(0.2f);
		for (const eDefaultUIMenu menu :
		     {eDefaultUIMenu::Mine, eDefaultUIMenu::Refinery, eDefaultUIMenu::Smithy, eDefaultUIMenu::Warfare})
			Pages().AddPage(*game.Root()->AddChild()->Add<TestPage>(menu));
	}
	DefaultUIMenu& Pages() { return *DefaultUIManager::Instance().defaultUIMenu; }
	eDefaultUIMenu Page() { return Pages().GetCurrentMenu(); }
	static void Wipe(eSwipeDirection direction) { DeviceSignals::Current().wiped(direction); }
	static MainMenu& Menu() { return MainMenu::Instance(); }
	static void Click(eMainManu menu) { Menu().GetButton(menu)->OnClick_Button(); }
	// px from the bottom of the screen, in the measure of the interface
	float Bottom(const char* name) {
		const Widget& widget = *game.Root()->FindBelow(name)->Get<Widget>();
		// Corners run from -1 at the bottom to 1 at the top. With a height of 1280, y = -0.5 gives
		// 0.5 * 1280 / 2 = 320.
		return (widget.Corners()[0].y + 1) * game.screen.ActiveHeight() / 2;
	}
	float Top(const char* name) {
		const Widget& widget = *game.Root()->FindBelow(name)->Get<Widget>();
		return (widget.Corners()[1].y + 1) * game.screen.ActiveHeight() / 2;
	}

	Game game;
	std::map<eMainManu, TestMenu> windows;
	std::map<eMainManu, std::function<iMenu&()>> offers; // of the game
};

} // namespace

TEST_F(MainScreenTest, TheWindowsOfTheBarAreMadeAhead) {
	Build();
	Ahead& view = game.Slot<Ahead>();
	std::string made;
	for (int i = 0; i < 3; i++) {
		// Has to be set in each round, because view = {} below puts the whole slot back to its
		// defaults.
		view.hasTime = true;
		game.Run(0.6f);
		// Stops the test before the pointer is used if nothing was made in the 0.6 seconds. What
		// was made must be inactive, as the player has not asked for it.
		ASSERT_TRUE(view.hidden);
		EXPECT_FALSE(view.hidden->Active());
		made += view.hidden->name + " ";
		// Emptying the slot makes room for the next window. The names gathered over three rounds
		// show the order in which they are made.
		view = {};
	}
	EXPECT_EQ(made, "QuestUI ArtifactUI PvPUI ");
	EXPECT_EQ(Menu().GetCurrentMenu(), eMainManu::DefaultUI);
}

TEST_F(MainScreenTest, SwipesLeadRoundTheBuildings) {
	Build();
	// A swipe to the right leaves the player in the village, which is not part of the round.
	Wipe(eSwipeDirection::Right);
	EXPECT_EQ(Page(), eDefaultUIMenu::Village);

	// Warfare and the mine are neighbours across the ends of the round: right leads from one to
	// the other, left leads back, and up does nothing.
	Pages().ShowMenu(eDefaultUIMenu::Warfare);
	Wipe(eSwipeDirection::Right);
	EXPECT_EQ(Page(), eDefaultUIMenu::Mine);
	Wipe(eSwipeDirection::Left);
	EXPECT_EQ(Page(), eDefaultUIMenu::Warfare);
	Wipe(eSwipeDirection::Up);
	EXPECT_EQ(Page(), eDefaultUIMenu::Warfare);

	Pages().ShowMenu(eDefaultUIMenu::Mine);
	TestPage& mine = dynamic_cast<TestPage&>(*Pages().GetPage(eDefaultUIMenu::Mine));
	// The page itself can hold on to a swipe. The flag is taken back afterwards, so that the cases
	// below have another reason to stay.
	mine.takesSwipes = true;
	Wipe(eSwipeDirection::Right);
	EXPECT_EQ(Page(), eDefaultUIMenu::Mine);
	mine.takesSwipes = false;

	// An open window keeps the page below it from turning.
	Click(eMainManu::Hero);
	Wipe(eSwipeDirection::Right);
	EXPECT_EQ(Page(), eDefaultUIMenu::Mine);
	Menu().ShowMenu(eMainManu::DefaultUI, false, false);
	// The page is set anew before PvP is tried, so the check doesn't depend on where closing the
	// window has led.
	Pages().ShowMenu(eDefaultUIMenu::Mine);
	GameState::Current().gameType = eGameType::PvP;
	Wipe(eSwipeDirection::Right);
	EXPECT_EQ(Page(), eDefaultUIMenu::Mine);
}

TEST_F(MainScreenTest, ASwipeOverTheHeroesScrollsThem) {
	Build();
	Pages().ShowMenu(eDefaultUIMenu::Mine);
	game.Run(0.1f);
	const Widget& heroes = *game.Root()->FindBelow("DefaultUIHero")->Get<Widget>();
	// The finger is put down in the middle of the hero list, converted from world to screen by the
	// camera of the interface. It is still down when the swipe arrives, and that is what keeps the
	// page.
	game.input.Press(Flat(Camera::Of(int(eLayerType::UI)).ToScreen(heroes.GetNode()->WorldPosition())));
	game.Run(0.05f);
	Wipe(eSwipeDirection::Right);
	EXPECT_EQ(Page(), eDefaultUIMenu::Mine);
}

TEST_F(MainScreenTest, TheBattleStaysOnItsLandOnEveryPage) {
	Build();
	const Node& land = *BattleView::Current().land;
	// How high the ground stands above the origin of the units, on the screen. Land and units are
	// seen by different cameras, so their world positions can't be compared directly.
	const auto distance = [&] {
		const float ground = Camera::Of(int(eLayerType::BG)).ToScreen(land.WorldPosition()).y;
		return ground - Camera::Of(int(eLayerType::Unit)).ToScreen({}).y;
	};
	const float usual = distance();
	for (const auto& [page, lift] : {std::pair{eDefaultUIMenu::Mine, 347}, {eDefaultUIMenu::Refinery, 276}}) {
		// Each round starts from the village, so that before is the height without a lift and the
		// two lifts don't add up. The land must then move by exactly 347 or 276, while its
		// distance to the units stays within 0.1.
		Pages().ShowMenu(eDefaultUIMenu::Village);
		const float before = land.Position().y;
		Pages().ShowMenu(page);
		EXPECT_FLOAT_EQ(land.Position().y - before, float(lift));
		EXPECT_NEAR(distance(), usual, 0.1f);
		game.Run(0.05f);
		EXPECT_NEAR(Top("defaultUIMenu"), Bottom("toHideMiddleContents"), 1);
	}
	// Belongs to the refinery, the last page of the loop.
	EXPECT_EQ(DefaultUIManager::Instance().chestOffset, 50);
}

TEST_F(MainScreenTest, GainsStayBelowTheBanners) {
	Build();
	const AssetLogManager& log = AssetLogManager::Instance();
	const Node& list = *log.GetNode()->FindBelow("container");
	DefaultUIManager::Instance().SetShowDefaultUIMenu(eDefaultUIMenu::Mine);
	// Thirty gains, a tenth of a second apart, keep lines coming, moving and leaving during the
	// three seconds that are checked.
	for (int i = 0; i < 30; i++) {
		DataManager::Instance().userData->IncreaseAsset(eAssetType::Gold, 1);
		game.Run(0.1f);
		int count = 0;
		log.GetNode()->ForEach<AssetLogItem>([&](AssetLogItem& line) {
			if (!line.Active())
				return;
			count++;
			// Those that leave fade where they are.
			EXPECT_LT(list.Position().y + line.GetTop(),
			          MessageManager::Instance().GetBottom() + 2 * line.GetFrameHeight());
		});
		// Without a visible line the check above would not run at all and the test would pass for
		// nothing.
		ASSERT_GT(count, 0);
	}
	Node& banner = *game.Root()->AddChild("banner");
	banner.Add<Widget>()->SetSize(300, 180);
	MessageManager::Instance().Add(eBanner::System, banner);
	// An active banner hides the whole list, and the list comes back once the banner is off.
	// UpdatePos() is called after each change, before the list is looked at.
	for (const bool covered : {true, false}) {
		banner.SetActive(covered);
		MessageManager::Instance().UpdatePos();
		game.Run(0.1f);
		EXPECT_EQ(list.Active(), !covered);
	}
}

TEST_F(MainScreenTest, GainsLieBelowTheMenuThatSlidesDown) {
	Build();
	// The gains have to lie strictly between the two panels: above the bottom menu and below the
	// right one.
	const auto depthOf = [&](const char* name) { return game.Root()->FindBelow(name)->Get<Panel>()->depth; };
	EXPECT_LT(depthOf("AssetLogManager"), depthOf("rightMenu"));
	EXPECT_GT(depthOf("AssetLogManager"), depthOf("bottomMenuContainer"));
}

TEST_F(MainScreenTest, ButtonsOpenAndCloseTheirWindows) {
	Build();
	DefaultUIManager& screen = DefaultUIManager::Instance();
	// Starts away from the village, so that the village at the end shows that closing a window
	// resets the page.
	Pages().ShowMenu(eDefaultUIMenu::Smithy);
	Menu().SetShowNew(eMainManu::Hero, true);
	Click(eMainManu::Hero);
	EXPECT_TRUE(windows[eMainManu::Hero].shown);
	EXPECT_FALSE(Menu().GetButton(eMainManu::Hero)->IsNew());
	EXPECT_FALSE(screen.IsShow());
	// A window that is open can't be marked as new, so the mark asked for here is dropped.
	Menu().SetShowNew(eMainManu::Hero, true);
	EXPECT_FALSE(Menu().GetButton(eMainManu::Hero)->IsNew());

	// Another button swaps the windows directly. A second click on the same button closes its
	// window and brings the main screen back.
	Click(eMainManu::Inventory);
	EXPECT_FALSE(windows[eMainManu::Hero].shown);
	EXPECT_TRUE(windows[eMainManu::Inventory].shown);
	EXPECT_EQ(Menu().GetCurrentMenu(), eMainManu::Inventory);
	Click(eMainManu::Inventory);
	EXPECT_FALSE(windows[eMainManu::Inventory].shown);
	EXPECT_TRUE(screen.IsShow());
	EXPECT_EQ(Page(), eDefaultUIMenu::Village);

	Click(eMainManu::Hero);
	// With a task to point at, the second click doesn't close the window, because PointAtTask()
	// answers true.
	windows[eMainManu::Hero].hasTask = true;
	Click(eMainManu::Hero);
	EXPECT_TRUE(windows[eMainManu::Hero].shown);
}

TEST_F(MainScreenTest, ADoubleTapOpensAPage) {
	Build();
	const Node& button = *Menu().GetButton(eMainManu::Hero)->GetNode();
	const auto tap = [&](float after) {
		game.input.Tap(button);
		game.Run(after);
	};
	// Two taps 0.07 seconds apart have to count as one. Taken singly, the second would close what
	// the first has opened, and the menu would end at DefaultUI. The 0.4 seconds after them keep
	// the next pair apart.
	tap(0.07f);
	tap(0.4f);
	EXPECT_EQ(Menu().GetCurrentMenu(), eMainManu::Hero);
	tap(0.07f);
	tap(0.4f);
	EXPECT_EQ(Menu().GetCurrentMenu(), eMainManu::DefaultUI);
}

TEST_F(MainScreenTest, TheChatLeadsBackToWhereOneWas) {
	Build();
	Click(eMainManu::Hero);
	Menu().ShowMenu(eMainManu::ChatUI, false, false);
	EXPECT_TRUE(windows[eMainManu::ChatUI].shown);
	EXPECT_FALSE(windows[eMainManu::Hero].shown);
	// Going back shows the hero window with reload set, unlike a mere return to the main screen.
	Menu().ShowPrevMenu();
	EXPECT_FALSE(windows[eMainManu::ChatUI].shown);
	EXPECT_TRUE(windows[eMainManu::Hero].reloaded);

	Menu().ShowMenu(eMainManu::DefaultUI, false, false);
	// Coming back from the chat keeps the page the player was on, where closing a window by its
	// button leads to the village.
	Pages().ShowMenu(eDefaultUIMenu::Refinery);
	Menu().ShowMenu(eMainManu::ChatUI, false, false);
	Menu().ShowPrevMenu();
	EXPECT_TRUE(DefaultUIManager::Instance().IsShow());
	EXPECT_EQ(Page(), eDefaultUIMenu::Refinery);
}

TEST_F(MainScreenTest, BeginnersUnlockTheMenusOneByOne) {
	Build();
	GuideState& guide = GuideState::Current();
	guide.completedAllMission = false;
	guide.currentMissionInAll = eMissionID::ProductSoulItem2;
	// Carries the changed guide state to the buttons. It is called after each change of the
	// mission, before the locks are read.
	Menu().UpdateInfo();
	for (int menu = int(eMainManu::Hero); menu < int(eMainManu::Max); menu++)
		EXPECT_TRUE(Menu().GetButton(eMainManu(menu))->IsLocked());
	// A locked button answers with a toast instead of its window, and a mark for news set on it is
	// dropped.
	Click(eMainManu::Hero);
	EXPECT_FALSE(windows[eMainManu::Hero].shown);
	EXPECT_TRUE(Toast::Instance().IsShow());
	Menu().SetShowNew(eMainManu::Hero, true);
	EXPECT_FALSE(Menu().GetButton(eMainManu::Hero)->IsNew());

	// A later mission opens the bar in part: the store and the heroes are free, the artifacts
	// still locked.
	guide.currentMissionInAll = eMissionID::DungeonClear;
	Menu().UpdateInfo();
	EXPECT_FALSE(Menu().GetButton(eMainManu::Store)->IsLocked());
	EXPECT_TRUE(Menu().GetButton(eMainManu::Artifact)->IsLocked());
	Click(eMainManu::Hero);
	EXPECT_TRUE(windows[eMainManu::Hero].shown);
}

TEST_F(MainScreenTest, ATicketAfterTheLastOneIsNews) {
	Build();
	UserData& player = MyPlayer();
	// Lets 4.5 seconds pass before it looks, so that the game has time to set the mark.
	const auto isNew = [&] {
		game.Run(4.5f);
		return Menu().GetButton(eMainManu::PvP)->IsNew();
	};
	player.IncreaseAsset(eAssetType::PvPTicket, 1);
	Preferences::SetInt("PTicket", -1);
	EXPECT_FALSE(isNew());
	Preferences::SetInt("PTicket", 0);
	EXPECT_TRUE(isNew());
	// The same ticket is news only once: after the mark is taken off, another 4.5 seconds don't
	// bring it back.
	Menu().SetShowNew(eMainManu::PvP, false);
	EXPECT_FALSE(isNew());
}

TEST_F(MainScreenTest, ThePauseButtonHoldsTheBattle) {
	Build();
	UIManager& ui = UIManager::Instance();
	ui.OnClick_Pause();
	EXPECT_TRUE(GameState::Current().IsPause());
	ui.OnClick_Pause();
	EXPECT_FALSE(GameState::Current().IsPause());
	// Holds off a pause that is asked for with false as second argument. The same call with true
	// gets through.
	ui.SetDontPause(30);
	ui.SetPauseByIcon(true, false);
	EXPECT_FALSE(GameState::Current().IsPause());
	ui.SetPauseByIcon(true, true);
	EXPECT_TRUE(GameState::Current().IsPause());
}

TEST_F(MainScreenTest, TheScreenFollowsItsShape) {
	Build();
	UIManager& ui = UIManager::Instance();
	EXPECT_EQ(ui.screenYOffsetSize, 0);
	EXPECT_EQ(ui.GetFrameDiffHeight(), 0);
	EXPECT_FALSE(ui.NeedToResizeFrame());

	int announced = 0;
	ui.ScreenSizeChangeEvent.Connect(&ui, [&] { announced++; });
	// Size and safe area change before the next Run(), and the two together are announced once.
	game.screen.Resize(1080, 2340);
	game.screen.safeArea = {0, 60, 1080, 2180};
	game.Run(0.2f);
	EXPECT_EQ(ui.screenYOffsetSize, 130);
	EXPECT_TRUE(ui.NeedToResizeFrame());
	// The 60 px at the bottom of a screen 1080 wide are 60 * 720 / 1080 = 40 in the measure of the
	// interface, which is 720 wide.
	EXPECT_EQ(ui.bottomUIOffsetY, 40);
	EXPECT_EQ(announced, 1);
	// Nothing lies under the notch or the system's bar, and the blocks meet.
	EXPECT_NEAR(Top("uiTopMenu"), game.screen.ActiveHeight() - 76.28f, 0.1f);
	EXPECT_GE(Bottom("button"), 40);
	EXPECT_NEAR(Bottom("defaultUIMenu"), 104 + 40, 1);
	EXPECT_NEAR(Top("defaultUIMenu"), Bottom("toHideMiddleContents"), 1);

	// A screen of 1600 by 2560 is too wide. At that height the game takes 2560 * 720 / 1280 =
	// 1440, and the 160 left over make 80 on each side. The shape is then the usual one, so the
	// offsets go back to 0.
	EXPECT_EQ(game.screen.FitInto(1600, 2560), 80);
	game.Run(0.2f);
	EXPECT_EQ(ui.screenYOffsetSize, 0);
	EXPECT_EQ(ui.bottomUIOffsetY, 0);
	EXPECT_NEAR(Bottom("defaultUIMenu"), 104, 1);
}

TEST_F(MainScreenTest, TheTableHasEveryFrame) {
	std::map<std::string, std::string> tables;
	// The maps are compared as wholes, so a missing file, one too many and one with old content
	// each fail the test.
	for (const auto& file : std::filesystem::directory_iterator(Folders::Assets() / "frames"))
		tables[file.path().stem()] = Files::Read(file).value();
	EXPECT_EQ(tables, FrameTable::Measure()) << "./play --frames writes them anew";
}

TEST_F(MainScreenTest, ListsAndFramesOfWindowsFollowTheScreen) {
	Build();
	UIManager& ui = UIManager::Instance();
	const Widget& frame = *DefaultUIManager::Instance().commonContentFrame;
	// Three ways to get a height: given outright, stretched between top and bottom, which is 1280
	// - 500 - 80 = 700, and a plain frame.
	Node* const box = Layouts::LoadText("test", R"(<Layers width="720" height="1280">
		<ScrollView name="list" top="500" width="700" height="600"/>
		<ScrollView name="stretched" top="500" bottom="80" width="700"/>
		<Layers name="frame" top="100" width="700" height="300"/></Layers>)",
	                                    game.Root()->Child("UI Root"));
	ScrollView& list = *box->Child("list")->Get<ScrollView>();
	ScrollView& stretched = *box->Child("stretched")->Get<ScrollView>();
	const auto fit = [&] {
		Util::UpdatePanelSize(list, frame);
		Util::UpdatePanelSize(stretched, frame);
		Util::SetFrameHeight(*box->Child("frame")->Get<Widget>());
	};
	const auto heights = [&] {
		// The new size reaches the listeners during a run, so the heights are read only after one.
		game.Run(0.1f);
		std::string text;
		for (const auto& child : box->Children())
			text += std::to_string(int(child->Get<Widget>()->Height())) + ' ';
		return text;
	};
	fit();
	EXPECT_EQ(heights(), "600 700 300 ");

	ui.ScreenSizeChangeEvent.Connect(&list, fit);
	game.screen.Resize(1080, 2340);
	// The list grows by 140 and the frame by 130. The stretched list keeps its 700, as the box
	// around it is still 1280 high.
	EXPECT_EQ(heights(), "740 700 430 ");
	game.screen.safeArea.y = 60;
	// The bar of 60 px takes 40 from the list, 740 - 40 = 700, but nothing from the frame.
	EXPECT_EQ(heights(), "700 700 430 ") << "the system's bar";
	game.screen.Resize(720, 1280);
	// The first heights come back although fit has run several times, so it must not build on the
	// height it finds.
	EXPECT_EQ(heights(), "600 700 300 ");
}

TEST_F(MainScreenTest, ADamagedTableOfFramesCountsAsMissing) {
	Build();
	int errors = 0;
	Log::SetPrinting(false);
	const int listener = Log::Listen([&](const Log::Line&) { errors++; });
	const std::filesystem::path folder = Folders::Data() / "frames";
	std::filesystem::create_directory(folder);
	// Damaged in two ways: the first text can't be unpacked, the second unpacks well but holds
	// null instead of a table. Each has to be logged as one error.
	for (const std::string& table : {std::string("no table"), ExtensionMethods::ToZip("null")}) {
		Files::Write(folder / "DefaultUIManager.txt", table);
		UIManager::Instance().InitFrameInfo(folder);
	}
	Log::Unlisten(listener);
	Log::SetPrinting(true);
	EXPECT_EQ(errors, 2);
	game.screen.Resize(1080, 2340);
	game.Run(0.1f);
	// Without a usable table the difference stays 0 even on the tall screen.
	EXPECT_EQ(UIManager::Instance().GetFrameDiffHeight(), 0);
}

TEST_F(MainScreenTest, ATapSelectsAHeroForEverybody) {
	Build();
	std::vector<DefaultUIHeroItem*> heroes =
	    game.Root()->FindBelow("DefaultUIHero")->GetAllInChildren<DefaultUIHeroItem>();
	ASSERT_GT(heroes.size(), 1u);
	EXPECT_TRUE(heroes[0]->IsSelected());
	heroes[1]->OnClick_Hero();
	// The choice is kept in SelectedHero, not in the item that was tapped. The items follow it, so
	// the first one loses its selection.
	EXPECT_EQ(SelectedHero::Current().hero.Get(), heroes[1]->GetHero());
	EXPECT_TRUE(heroes[1]->IsSelected());
	EXPECT_FALSE(heroes[0]->IsSelected());
}

TEST_F(MainScreenTest, AHeroIsShownInFullUntilTheBackKey) {
	Build();
	Click(eMainManu::Hero);
	UserData& player = MyPlayer();
	UserCharacterInfo& hero = *player.Get<UserCharacterData>().GetAllocatedCharacterList(-1).at(0);
	hero.reinforceLevel = 0;
	HeroInfoUI& view = HeroInfoUI::Instance();
	view.Show(&hero, true);
	EXPECT_FALSE(windows[eMainManu::Hero].shown);
	const auto text = [&](const char* name) { return view.GetNode()->FindBelow(name)->Get<Label>()->Text(); };
	EXPECT_EQ(text("reinforce"), "");
	view.tabControl->SetActiveTab(1, true, true);
	view.GetNode()->GetInChildren<HeroItemEx>()->OnClick_Button1();
	EXPECT_EQ(text("reinforce"), "+1");
	// Written straight into the data with no signal sent, so the view has to notice the new level
	// on its own within a second.
	hero.silverLevel = 77; // by itself
	game.Run(1);
	EXPECT_EQ(text("level"), "Lv.77");

	GameFlow& flow = GameFlow::Current();
	bool closed = false;
	// Goes through the places that listen to the back key and calls only the one named HeroInfo,
	// since && skips call() for the others. The call returns whether it had something to close.
	for (const auto& place : flow.backKey.All())
		closed |= place.name == "HeroInfo" && place.call();
	EXPECT_TRUE(closed);
	EXPECT_FALSE(view.IsShow());
	EXPECT_TRUE(windows[eMainManu::Hero].shown);
}

// Does without the fixture, so the real windows are on offer and the game begins as it does for a
// new player. The clock is set by hand, which makes the start time the same in each run.
TEST(NewPlayerTest, PlaysWithoutSigningIn) {
	Game game;
	game.clock.MoveByHand(1'700'000'000);
	Scenes::StartWithNewPlayer();
	game.Run(30); // long enough to win the first stage
	EXPECT_TRUE(GameState::Current().allInited);
	EXPECT_TRUE(DefaultUIManager::Instance().IsShow());
	EXPECT_EQ(game.Root()->FindBelow("DefaultUIHero")->GetAllInChildren<DefaultUIHeroItem>().size(), 6u);
	EXPECT_GT(MyPlayer().GetAssetAmount(eAssetType::Gold), 0);
}
