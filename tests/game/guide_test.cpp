/*
 * Runs a whole game from a new player's first moments and checks when the guide speaks, what her
 * arrow points at and how missions are completed and paid. The fixture starts the game and brings
 * it to the mission a test needs; the test then taps the screen or calls a screen's click handlers
 * and lets game.Run pass some time before it looks. Progress is read through GuideState, the pause
 * through GameState, and the screens through their singletons. Many steps depend on time or on
 * what else is open, so the order of opening, closing and running matters.
 */
#include "data/game_flow.h"
#include "data/mail_data.h"
#include "data/my_player.h"
#include "engine/camera.h"
#include "engine/controls.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/log.h"
#include "flow/scenes.h"
#include "flow/system_popup.h"
#include "foundation/game_state.h"
#include "guide/mission_data.h"
#include "guide/screens/guide_manager.h"
#include "guide/screens/mission_manager.h"
#include "guide/screens/select_arrow.h"
#include "heroes/card_data.h"
#include "heroes/open_gear.h"
#include "heroes/screens/hero_info_ui.h"
#include "heroes/screens/team_management_ui.h"
#include "heroes/user_character_data.h"
#include "items/inventory_manager.h"
#include "items/screens/character_inventory_ui.h"
#include "items/screens/detail_item_info.h"
#include "items/screens/inventory_ui.h"
#include "mining/user_village_data.h"
#include "modes/screens/pvp_menu.h"
#include "modes/screens/pvp_ui.h"
#include "modes/screens/stage_info_ui.h"
#include "net/system_popup_manager.h"
#include "rebirth/screens/rebirth_world_map.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/heroes.h"
#include "ui/getting_asset.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"
#include "ui/ui_manager.h"

#include <gtest/gtest.h>

namespace {

using enum eMissionID;

// A new player, whom the guide has just welcomed.
struct GuideTest : testing::Test {
	// The seed comes before the start, so that what the game draws from its own random source is
	// the same in each run. Loading gets at most sixty rounds of Run(1), so a start that does not
	// finish cannot hang the tests.
	GuideTest() {
		game.random.Seed(3);
		Scenes::StartWithNewPlayer(true);
		for (float waited = 0; !state.allInited && waited < 60; waited++)
			game.Run(1);
		Log::SetPrinting(false);
		// One more second after loading: tests expect her welcome on the screen as soon as they
		// begin, without running the game themselves.
		game.Run(1);
	}
	// The print setting belongs to the log and not to the fixture, so it would outlast the test if
	// it were not switched back.
	~GuideTest() override { Log::SetPrinting(true); }

	static GuideManager& Guide() { return GuideManager::Instance(); }
	// A finger anywhere on the screen.
	void Tap() {
		// No time passes between press and release; what the tap causes gets the 0.05 seconds
		// after it.
		game.input.Press({360, 640});
		game.input.Release({360, 640});
		game.Run(0.05f);
	}
	// Looked up anew on each call and dereferenced unchecked, so the mission manager needs a node
	// "bar" with a button on it.
	static Button& Bar() { return *MissionManager::Instance().GetNode()->FindBelow("bar")->Get<Button>(); }
	// To the end of what she has to say.
	void Listen() {
		// Calls her click handler directly, wherever she is on the screen, and does nothing if she
		// is silent. Words still being spelled out can take two clicks. The limit of 20 keeps a
		// guide who never ends from hanging the test, but nothing is asserted here.
		for (int taps = 0; Guide().IsShow() && taps < 20; taps++) {
			Guide().OnClick_Guide();
			game.Run(0.1f);
		}
	}
	// Completes and claims one mission after another until the wanted one is current, without
	// touching the bar. Missions are compared by their order, so one already behind the player
	// claims nothing and leaves just the wait and the listening. Claim has to move
	// currentMissionInAll on, or the loop would not end.
	void GoTo(eMissionID mission) {
		while (guide.currentMissionInAll < mission) {
			guide.taskDone(guide.currentMissionInAll);
			Mine<MissionData>().Claim();
		}
		game.Run(0.5f);
		Listen();
	}

	// Members are built in the order of their declaration: the game exists before the two
	// references are asked for.
	Game game;
	const GameState& state = GameState::Current();
	GuideState& guide = GuideState::Current();
};

} // namespace

TEST_F(GuideTest, SheHoldsTheGameWhileSheSpeaks) {
	ASSERT_TRUE(Guide().IsShow());
	EXPECT_EQ(Guide().GetStep(), eGuideStep::Welcome);
	EXPECT_TRUE(state.IsPause());
	Tap();
	EXPECT_EQ(Guide().GetStep(), eGuideStep::Welcome) << "the first tap finishes the letters";
	Tap();
	EXPECT_EQ(Guide().GetStep(), eGuideStep::ProductSoulItem1);
	// Eight seconds let the letters run out by themselves, so a single click closes her here,
	// where the welcome took two taps.
	game.Run(8);
	Guide().OnClick_Guide();
	game.Run(0.1f);
	EXPECT_FALSE(Guide().IsShow());
	EXPECT_FALSE(state.IsPause());
	EXPECT_EQ(UIManager::Instance().GetCurrentLayerType(), eLayerType::UI);
	EXPECT_TRUE(SelectArrow::Instance().GetTarget()) << "at the smithy";
}

TEST_F(GuideTest, SheLetsOthersPass) {
	ASSERT_TRUE(Guide().IsShow());
	// A window over her: the game still stands when it has gone.
	Open::SimpleOK(nullptr, "window");
	game.Run(0.5f);
	// Back belongs to the window on top of her. Closing it must not lift the pause, which is still
	// hers.
	game.input.PressBack();
	game.Run(0.5f);
	EXPECT_FALSE(MessageBoxManager::Instance().IsActiveMessageBox());
	EXPECT_TRUE(Guide().IsShow());
	EXPECT_TRUE(state.IsPause());
	EXPECT_EQ(UIManager::Instance().GetCurrentLayerType(), eLayerType::MessageBox);
	// A stage that begins anew.
	GameFlow::Current().control->RestartStage(false);
	game.Run(0.1f);
	EXPECT_FALSE(Guide().IsShow());
	EXPECT_FALSE(state.IsPause());
	// The restart has taken her away together with the pause; once the stage has had time to begin
	// she comes back by herself.
	game.Run(5);
	EXPECT_TRUE(Guide().IsShow());
	Listen();
	// She waits for a window and for a reward.
	Open::SimpleOK(nullptr, "window");
	// Asked to speak while a window is open, she is put off and not refused: the same step shows
	// up at the end, with no second call.
	Guide().Show(eGuideStep::SummoningMiner);
	game.Run(0.5f);
	EXPECT_FALSE(Guide().IsShow());
	// The reward opens before the window closes, so there is no moment between the two in which
	// she could appear.
	GettingAsset::Instance().Show({}, false, {{.assetType = eAssetType::Gold, .amount = 1}});
	MessageBoxManager::Instance().CloseAll();
	game.Run(0.5f);
	EXPECT_FALSE(Guide().IsShow());
	GettingAsset::Instance().OnClick_Close();
	game.Run(0.5f);
	EXPECT_TRUE(Guide().IsShow());
}

TEST_F(GuideTest, ASystemPopupComesFirst) {
	SystemPopupManager::Instance().ShowPopup({.popup = eSystemPopupType::GameQuit});
	game.Run(0.5f);
	// These taps land on the screen while the popup is up, and must not move her on.
	Tap();
	Tap();
	EXPECT_EQ(Guide().GetStep(), eGuideStep::Welcome);
	game.Root()->GetInChildren<SystemPopup>()->OnClick_Button3();
	game.Run(0.5f);
	// Asserted, because the taps below mean nothing while the popup still takes them.
	ASSERT_FALSE(state.systemPopupShown);
	EXPECT_TRUE(Guide().IsShow());
	EXPECT_TRUE(state.IsPause());
	Tap();
	Tap();
	EXPECT_EQ(Guide().GetStep(), eGuideStep::ProductSoulItem1);
}

TEST_F(GuideTest, HerArrowIsSeenOnWindows) {
	GoTo(SummoningMiner);
	// A target alone is not enough: the arrow and what it points at must both lie in the front
	// layer of windows, or one of them is drawn behind something else.
	const auto isSeen = [] {
		const Node* const target = SelectArrow::Instance().GetTarget();
		return target && Layers::Of(*target) == Layers::windows &&
		       Layers::Of(*SelectArrow::Instance().GetNode()) == Layers::windows;
	};
	Open::SimpleOK(nullptr, "window"); // from now on windows begin in the layer behind
	game.Run(0.2f);
	MessageBoxManager::Instance().CloseAll();
	game.Run(0.5f);
	Open::ShowCards(nullptr, eCardType::Miner);
	game.Run(0.2f);
	EXPECT_TRUE(isSeen());
	// A second window puts the cards behind it. The arrow may keep its target, but it must no
	// longer lie in front of the new window.
	Open::SimpleOK(nullptr, "window");
	game.Run(0.2f);
	EXPECT_FALSE(isSeen()) << "it lies on the window behind";
}

// The cards are there with the summon, whether or not the player has seen them.
TEST_F(GuideTest, AGameThatEndsAfterTheSummonHasLostNothing) {
	GoTo(SummoningMiner);
	MinerCardData& cards = Mine<MinerCardData>();
	// The game does not run between the summon and the saving below, so the recall itself has to
	// complete the mission, not the screen that shows the cards.
	ASSERT_EQ(cards.DoRecall(20, eRecallPayment::Free).outcome, eOutcome::Done);
	UserData later;
	// A fresh UserData reads the saved missions as a later start would. The mission is completed
	// but not yet claimed, so it is still the current one and its reward can still be had.
	later.Get<MissionData>().SetData(Mine<MissionData>().ToJson(1));
	EXPECT_EQ(later.Get<MissionData>().GetCurrentMission()->missionID, SummoningMiner);
	EXPECT_TRUE(later.Get<MissionData>().GetCurrentMission()->completed);
}

TEST_F(GuideTest, SheTellsWhatRefiningIsFor) {
	GoTo(RefiningOre);
	UserVillageData& village = Mine<UserVillageData>();
	// Enough ore for both rounds, so that the second differs from the first in nothing but being
	// the second.
	village.AddItem(eMineOreID::Ore1, 1000);
	for (const bool first : {true, false}) {
		ASSERT_EQ(village.RefineOre(eMineOreID::Ore1), eOutcome::Done);
		game.Run(0.2f);
		// The first refining brings her explanation; after the second GetStep is empty, for she
		// does not repeat it.
		EXPECT_EQ(Guide().GetStep(), first ? std::optional(eGuideStep::RefiningOre2) : std::nullopt);
		Listen();
	}
	guide.taskDone(RefiningOre);
	game.Run(0.5f);
	EXPECT_EQ(Guide().GetStep(), eGuideStep::RefiningOreComplete);
}

TEST_F(GuideTest, WhatSheSaysStaysUntilItIsTappedAway) {
	GoTo(RefiningOre);
	UserVillageData& village = Mine<UserVillageData>();
	village.AddItem(eMineOreID::Ore1, 1000);
	ASSERT_EQ(village.RefineOre(eMineOreID::Ore1), eOutcome::Done);
	game.Run(0.2f);
	guide.taskDone(RefiningOre); // which takes no longer than reading
	game.Run(0.5f);
	EXPECT_EQ(Guide().GetStep(), eGuideStep::RefiningOre2);
	// One tap completes the letters and one goes on. The step that was waiting then opens and
	// needs two taps of its own.
	Tap();
	Tap();
	EXPECT_EQ(Guide().GetStep(), eGuideStep::RefiningOreComplete);
	Tap();
	Tap();
	EXPECT_FALSE(Guide().IsShow());
}

TEST_F(GuideTest, HerArrowLeadsToTheMatchForBeginners) {
	GoTo(BeginnerPvP);
	// The player's record decides the row: 0 leads to BeginnerDaily, 150 to WorldBeginnerDaily.
	for (const auto& [record, match] : {std::pair(0, ePvPType::BeginnerDaily), {150, ePvPType::WorldBeginnerDaily}}) {
		MyPlayer().userSaveData.rs[0] = record;
		MainMenu::Instance().ShowMenu(eMainManu::PvP, true, false);
		PvPUI::Instance().ShowTab(ePvPMenu::PvP);
		game.Run(0.5f);
		const Node* const target = SelectArrow::Instance().GetTarget();
		const Node* row = target;
		// Climbs from the button to the row that holds it. Without a target, or with one outside
		// the list, row ends as null and the assertion below stops the test before it is used.
		while (row && !row->Get<PvPItem>())
			row = row->Parent();
		ASSERT_TRUE(row);
		EXPECT_EQ(row->Get<PvPItem>()->GetType(), match);
		const auto view =
		    PvPUI::Instance().GetNode()->FindBelow("PvPMenu")->FindBelow("panel")->Get<Widget>()->Corners();
		const auto button = target->Get<Widget>()->Corners();
		// Corner 0 is the lower and corner 1 the upper end, so the whole height of the button must
		// lie within the panel; a row scrolled half out of view would fail.
		EXPECT_GE(button[0].y, view[0].y);
		EXPECT_LE(button[1].y, view[1].y);
		// Leaves the page, so that the next round opens it again with the other record.
		MainMenu::Instance().ShowMenu(eMainManu::DefaultUI, true, false);
	}
}

// The sword that is to be enhanced looks like one to wear, and those pages cover the bar that pays.
TEST_F(GuideTest, HerArrowKnowsDetours) {
	const auto pointsAt = [](const char* name) {
		const Node* const target = SelectArrow::Instance().GetTarget();
		return target && target->Active() && target->name == name;
	};
	GoTo(ItemReinforce);
	MainMenu::Instance().ShowMenu(eMainManu::Inventory, true, false);
	game.Run(0.5f);
	CharacterInventoryUI& gear = CharacterInventoryUI::Instance();
	gear.Show();
	InventoryManager& bag = Mine<InventoryManager>();
	// Asks the bag anew on each call, because the items in it change below; a pointer kept from
	// before a removal could not be relied on.
	const auto weapon = [&] { return bag.GetEquipmentItem(eItemQuality::C, eEquipmentType::Weapon, 0); };
	UserCharacterInfo& hero = *OpenGear::Current().hero;
	// Drops weapons this hero cannot wear until the first one left fits. An empty bag ends the
	// loop too, and the assertion on the sword catches that.
	while (weapon() && !hero.CanEquipmentItem(*weapon()))
		bag.RemoveItem(weapon());
	ItemInfo* const sword = weapon();
	ASSERT_TRUE(sword);
	InventoryUI::Instance().ShowItemInfo(*sword);
	game.Run(0.5f);
	DetailItemInfo::Instance().OnClick_Button2();
	// The button has put the sword on: the bag no longer holds a weapon of this kind, and the
	// arrow has to look for it among the worn gear.
	ASSERT_FALSE(weapon());
	game.Run(0.5f);
	EXPECT_TRUE(pointsAt("itemSlot"));
	gear.Hide();
	game.Run(0.5f);
	// With the gear page hidden, the way to the sword starts one step earlier, at the button that
	// opens the page.
	EXPECT_TRUE(pointsAt("characterInventoryMenu"));
	gear.Show();
	guide.taskDone(ItemReinforce);
	game.Run(0.5f);
	Listen();
	EXPECT_TRUE(pointsAt("closeButton"));
	// The game does not run between hiding and the check, so the arrow must let go of the button
	// at once.
	gear.Hide();
	EXPECT_FALSE(SelectArrow::Instance().GetTarget());

	GoTo(PlacingHero);
	MainMenu::Instance().ShowMenu(eMainManu::Hero, true, false);
	TeamManagementUI::Instance().Init(eTeamType::Normal);
	TeamManagementUI::Instance().OnClick_AutoPosition();
	// No taskDone here: applying the team on its own screen is what has to bring the arrow to the
	// way out.
	TeamManagementUI::Instance().OnClick_Apply();
	game.Run(0.5f);
	Listen();
	EXPECT_TRUE(pointsAt("closeButton"));
}

TEST_F(GuideTest, HerArrowFindsTheSkillsBehindAnotherTab) {
	GoTo(HeroSkillLevelUp);
	HeroInfoUI& page = HeroInfoUI::Instance();
	TabControl& tabs = *page.tabControl;
	const auto show = [&] {
		page.Show(Mine<UserCharacterData>().GetPurchasedCharacterList(true, -1).front(), true);
		game.Run(0.5f);
	};
	show();
	// Leaves the page on its third tab. Shown again, it does not start at the skills, and the
	// arrow has to lead to the first tab before it can point at a button there.
	tabs.tabItems.at(2)->OnClick_Tab();
	page.OnClick_Close();
	show();
	EXPECT_EQ(SelectArrow::Instance().GetTarget(), tabs.tabItems.at(0)->GetNode());
	tabs.tabItems.at(0)->OnClick_Tab();
	game.Run(0.5f);
	const Node* const target = SelectArrow::Instance().GetTarget();
	ASSERT_TRUE(target && target->Active());
	EXPECT_EQ(target->name, "levelUpButton");
}

TEST_F(GuideTest, TheBagScrollsOnlyWhereHerArrowNeedsIt) {
	GoTo(AutoEquipItem);
	MainMenu::Instance().ShowMenu(eMainManu::Inventory, true, false);
	CharacterInventoryUI::Instance().Hide();
	InventoryManager& bag = Mine<InventoryManager>();
	const auto fill = [&](int items) {
		while (items-- > 0)
			bag.AddItem(ItemInfo(eItemID::Sword));
		game.Run(0.5f);
	};
	const auto isSeen = [](const Node& cell) {
		// Tests the position of the cell and not its corners, so a cell cut off at the edge can
		// still count as seen.
		return InventoryUI::Instance().GetNode()->FindBelow("scrollView")->Get<Widget>()->Covers(cell.WorldPosition());
	};
	fill(8);
	// Among a few swords the rune is in view without scrolling, so the first cell must stay in
	// view as well.
	GoTo(RuneEquip);
	const Node& first = *InventoryUI::Instance().GetNode()->FindBelow("grid")->Child(size_t(0));
	EXPECT_TRUE(isSeen(first));
	EXPECT_TRUE(isSeen(*SelectArrow::Instance().GetTarget()));
	// A copy and not a reference, because the loop below takes the runes out of the bag.
	const ItemInfo later = *bag.GetRune();
	while (ItemInfo* const rune = bag.GetRune())
		bag.RemoveItem(rune);
	// With the runes gone and 35 more swords in the bag, the one put back comes far down. Now the
	// list has to scroll, and the first cell leaves the view.
	fill(35);
	bag.AddItem(later);
	guide.changed();
	game.Run(0.5f);
	EXPECT_FALSE(isSeen(first));
	EXPECT_TRUE(isSeen(*SelectArrow::Instance().GetTarget()));
}

// An advert switches off the free rebirth until it is over.
TEST_F(GuideTest, HerArrowLeadsOutOfAnAdvertThatWasLeft) {
	GoTo(Rebirth);
	UIManager::Instance().ShowRebirthMap();
	game.Run(0.5f);
	// Dereferences the target unchecked, so it may be called only while the arrow points at
	// something.
	const auto target = [] { return SelectArrow::Instance().GetTarget()->Get<Button>(); };
	Button* const rebirth = target();
	ASSERT_TRUE(rebirth && rebirth->IsEnabled());
	// Starts the advert. The free rebirth is switched off at once, and the arrow has to move to a
	// button that can be pressed, which is the way out.
	game.Root()->GetInChildren<RebirthWorldMap>()->OnClick_DoubleRebirth();
	EXPECT_FALSE(rebirth->IsEnabled());
	ASSERT_TRUE(target() && target()->IsEnabled());
	target()->Click();
	game.Run(0.5f);
	UIManager::Instance().ShowRebirthMap();
	game.Run(0.5f);
	// Compares pointers: opened again, the map must show the very button from before, enabled once
	// more.
	EXPECT_EQ(target(), rebirth);
	EXPECT_TRUE(rebirth->IsEnabled());
}

TEST_F(GuideTest, ADefeatLeavesRoomForTheBar) {
	Listen();
	MainMenu::Instance().ShowMenu(eMainManu::Hero, true, false);
	StageInfoUI::Instance().Show();
	game.Run(1);
	const Node& bar = *MissionManager::Instance().GetNode()->FindBelow("bar");
	const Widget& title = *StageInfoUI::Instance().GetNode()->FindBelow("title")->Get<Widget>();
	// The title has to end to the left of where the bar begins.
	EXPECT_LE(title.Corners()[2].x, bar.Get<Widget>()->Corners()[0].x);
	// Turns the bar's place into a point on the screen, through the camera of its own layer, and
	// asks the input what a finger there would touch. Being drawn is not enough if something else
	// takes the tap.
	const TouchArea* const touched = game.input.Find(Camera::Of(Layers::Of(bar)).ToScreen(bar.WorldPosition()));
	ASSERT_TRUE(touched);
	EXPECT_TRUE(touched->GetNode()->IsBelow(&bar)) << "it can always be tapped";
}

TEST_F(GuideTest, TheListPaysToo) {
	Listen();
	guide.taskDone(ProductSoulItem1);
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::Mission);
	game.Run(0.5f);
	const Node& missions = *MessageBoxManager::Instance().GetCurrentMessageBoxObject()->FindBelow("grid");
	const auto countRows = [&missions] {
		int rows = 0;
		// A row that has been dealt with can remain in the grid switched off, so the active ones
		// are counted and not the children.
		for (const auto& row : missions.Children())
			rows += row->Active();
		return rows;
	};
	const auto buttonOf = [&missions](size_t row) {
		return missions.Child(row)->FindBelow("buttonGet")->Get<Button>();
	};
	ASSERT_EQ(countRows(), 24);
	EXPECT_FALSE(buttonOf(1)->IsEnabled());
	const int64_t gold = MyPlayer().GetAssetAmount(eAssetType::Gold);
	buttonOf(0)->Click();
	game.Run(0.5f);
	// The list pays at a click, 1000 gold for the first mission, and its row goes: 24 become 23.
	EXPECT_EQ(MyPlayer().GetAssetAmount(eAssetType::Gold), gold + 1000);
	EXPECT_EQ(countRows(), 23);
	EXPECT_FALSE(buttonOf(0)->IsEnabled());
	EXPECT_FALSE(Guide().IsShow()) << "she waits for the window";
	MessageBoxManager::Instance().CloseAll();
	game.Run(1);
	EXPECT_EQ(Guide().GetStep(), eGuideStep::SummoningMiner);
}

TEST_F(GuideTest, TheBarPaysAndLeadsOn) {
	Listen();
	guide.taskDone(ProductSoulItem1);
	game.Run(0.5f);
	EXPECT_EQ(Guide().GetStep(), eGuideStep::ProductSoulItem1Complete1);
	Listen();
	EXPECT_TRUE(SelectArrow::Instance().GetTarget()->IsBelow(Bar().GetNode())) << "where the reward waits";
	const int64_t gold = MyPlayer().GetAssetAmount(eAssetType::Gold);
	// Claims at once: the gold and the next mission are there before the game runs again.
	Bar().Click();
	EXPECT_EQ(MyPlayer().GetAssetAmount(eAssetType::Gold), gold + 1000);
	EXPECT_EQ(guide.currentMission, SummoningMiner);
	game.Run(1);
	// The reward's own window has to be closed first, since she does not speak while it is open.
	GettingAsset::Instance().OnClick_Close();
	game.Run(0.5f);
	EXPECT_EQ(Guide().GetStep(), eGuideStep::SummoningMiner);

	GoTo(HeroLevelUp);
	// This mission is not done yet, so the same bar pays nothing and opens the menu where it can
	// be done.
	Bar().Click();
	game.Run(0.5f);
	EXPECT_EQ(MainMenu::Instance().GetCurrentMenu(), eMainManu::Hero);
	EXPECT_TRUE(SelectArrow::Instance().GetTarget()->Active());
}

// Three seconds skip the village, and then everything; both times the rewards come by mail.
TEST_F(GuideTest, AFingerThatRestsSkipsMissions) {
	Listen();
	const auto hold = [this](float seconds) {
		// Takes the middle of the bar in its own coordinates, then in the world, then on the
		// screen, since a press is given in screen points. The finger stays down while the game
		// runs and is lifted where it lies.
		const Rect bounds = Bar().Bounds();
		const Vector3 middle = Bar().GetNode()->ToWorld({bounds.x + bounds.width / 2, bounds.y + bounds.height / 2});
		game.input.Press(Camera::Of(Layers::Of(*Bar().GetNode())).ToScreen(middle));
		game.Run(seconds);
		game.input.Release(game.input.Point());
		game.Run(0.5f);
	};
	// Half a second too short: the mission stays. The 3.3 seconds below are enough.
	hold(2.5f);
	EXPECT_EQ(guide.currentMission, ProductSoulItem1);
	Listen();
	hold(3.3f);
	EXPECT_EQ(guide.currentMission, QuestOpen);
	EXPECT_EQ(Mine<MailData>().GetSortedMailList().size(), 6u);
	// The long press has left a question open. Cancel lets the missions go on, and she speaks; her
	// skip button then brings the question back for the second round, where Confirm ends the
	// missions, and the bar goes with them.
	for (const bool goesOn : {true, false}) {
		ASSERT_TRUE(MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::SimpleConfirm));
		MessageBoxManager::Instance().CloseMessageBox(goesOn ? eMessageBoxResult::Cancel : eMessageBoxResult::Confirm);
		game.Run(6); // a stage may begin first
		EXPECT_EQ(guide.completedAllMission, !goesOn);
		EXPECT_EQ(Guide().IsShow(), goesOn);
		if (goesOn)
			Guide().OnClick_Skip();
	}
	EXPECT_FALSE(state.IsPause());
	EXPECT_FALSE(Bar().Active());
}
