/*
 * Follows the player from the hero page into the windows and pages that it opens: cards, reset,
 * formation, gear and damage. The fixture builds a sample game, shows the page and collects its
 * rows, and the tests then press handlers and compare hero data or visible nodes. Several tests
 * write straight into a hero's data, so the page learns of the change only through the step that
 * the test takes next.
 */
#include "battle/dps_manager.h"
#include "battle/screens/dps_ui.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "heroes/card_data.h"
#include "heroes/screens/card_item.h"
#include "heroes/screens/hero_reset.h"
#include "heroes/screens/hero_ui.h"
#include "heroes/screens/team_management_ui.h"
#include "heroes/user_character_data.h"
#include "items/inventory_manager.h"
#include "items/screens/character_inventory_ui.h"
#include "tools/sample_game.h"
#include "ui/asset_ui.h"
#include "ui/doors/heroes.h"

#include <gtest/gtest.h>

namespace {

struct HeroPageTest : testing::Test {
	HeroPageTest() {
		SampleGame::Build();
		page.Show(true);
		game.Run(0.2f);
		// The pointers lead into nodes of the page and own nothing. They are collected once, so
		// they hold as long as the page keeps these rows.
		rows = page.GetNode()->GetAllInChildren<HeroItem>();
	}
	static bool ShowsSteps(HeroItem& row) { return row.GetNode()->FindBelow("otherButton")->ActiveSelf(); }

	// The game is declared first and so exists before HeroUI is asked for. The constructor body
	// runs after these members are set up, and fills the rows.
	Game game;
	HeroUI& page = HeroUI::Instance();
	std::vector<HeroItem*> rows;
};

} // namespace

TEST_F(HeroPageTest, OneRowAtATimeOffersLargerSteps) {
	// Later lines use the second row, so the test has to stop here if there is none.
	ASSERT_GT(rows.size(), 1u);
	rows[0]->OnClick_Button1();
	EXPECT_TRUE(ShowsSteps(*rows[0]));
	rows[1]->OnClick_Button1();
	EXPECT_FALSE(ShowsSteps(*rows[0]));
	EXPECT_TRUE(ShowsSteps(*rows[1]));
}

TEST_F(HeroPageTest, ARowClosesItsLargerStepsAndLeadsToTheDetail) {
	// This sends the signal of the touch area itself. It proves what a click leads to, not that a
	// finger could reach the button.
	const auto click = [](const Node& button) { button.Get<Button>()->Touch()->clicked(); };
	rows[0]->OnClick_Button1();
	click(*rows[0]->GetNode()->FindBelow("hideSteps"));
	EXPECT_FALSE(ShowsSteps(*rows[0]));
	click(*rows[1]->GetNode()->FindBelow("heroInfo"));
	EXPECT_TRUE(MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::ShowHeroInfo));
}

// In a paused game nothing else refreshes them.
TEST_F(HeroPageTest, RowsShowAPromotionAsSoonAsTheCardsClose) {
	// The texts of all labels in the row are joined, so a change in a single one is enough to make
	// the result differ.
	const auto tell = [&] {
		std::string texts;
		for (const Label* const label : rows[0]->GetNode()->GetAllInChildren<Label>())
			texts += label->Text() + ' ';
		return texts;
	};
	const std::string before = tell();
	page.OnClick_ShowHeroCards();
	// The grade is changed behind the back of the page. No time runs before the texts are
	// compared, so closing the cards has to refresh the row by itself.
	rows[0]->GetHero()->grade += 2;
	MessageBoxManager::Instance().CloseMessageBox();
	EXPECT_NE(tell(), before);
}

TEST_F(HeroPageTest, BeginnersGetToItsPartsOneByOne) {
	GuideState& guide = GuideState::Current();
	const int32_t before = rows[0]->GetHero()->reinforceLevel;
	// During this mission the tab does not lead to reinforcing, so the first button leaves that
	// level alone. The same two clicks during the next mission raise it by exactly 1.
	guide.currentMissionInAll = eMissionID::HeroLevelUp;
	page.OnClick_TabReinforce();
	rows[0]->OnClick_Button1();
	EXPECT_EQ(rows[0]->GetHero()->reinforceLevel, before);
	guide.currentMissionInAll = eMissionID::HeroReinforce;
	page.OnClick_TabReinforce();
	rows[0]->OnClick_Button1();
	EXPECT_EQ(rows[0]->GetHero()->reinforceLevel, before + 1);
}

TEST_F(HeroPageTest, ACapGoesToTheHeroWhomThePlayerChose) {
	UserCharacterData& heroes = Mine<UserCharacterData>();
	UserCharacterInfo& giver = *heroes.GetHero(eUnitID::NewTanker1);
	UserCharacterInfo& receiver = *heroes.GetHero(eUnitID::NewTanker2);
	giver.SetPurchased(true);
	receiver.SetPurchased(true);
	giver.silverMaxLevel = 10;
	Mine<InventoryManager>().AddItem(ItemInfo(eItemID::OblivionBead));
	MessageBoxManager& windows = MessageBoxManager::Instance();
	Open::HeroReset(nullptr, &giver);
	HeroReset& reset = *windows.GetCurrentMessageBoxObject()->Get<HeroReset>();
	reset.OnClick_Tab3();
	reset.OnClick_TransferMaxLevel();
	// The cap and the bead are in place by now, so what is missing is a receiver, and the transfer
	// must change nothing.
	EXPECT_EQ(giver.silverMaxLevel, 10) << "nobody is chosen";

	reset.OnClick_SelectTransferTarget();
	// The candidates are gathered once, before the loop starts, so the loop does not ask for the
	// top window again after a choice has closed it. Heroes are compared by address, which picks
	// the very one whose cap is checked later.
	for (SelectTransferTargetHeroItem* const item :
	     windows.GetCurrentMessageBoxObject()->GetAllInChildren<SelectTransferTargetHeroItem>())
		if (item->GetHero() == &receiver)
			item->OnClick_Select();
	// The choice has to lead back to the window below, which stayed open meanwhile. That is why
	// the reference to it can still be used.
	ASSERT_TRUE(windows.IsShowMessageBox(eMessageBoxType::HeroReset));
	reset.OnClick_TransferMaxLevel();
	// The giver falls from 10 to 1, while the receiver ends at 8 and not at 10, so the cap does
	// not pass over whole.
	EXPECT_EQ(giver.silverMaxLevel, 1);
	EXPECT_EQ(receiver.silverMaxLevel, 8);
}

TEST_F(HeroPageTest, FormationAndGearCoverNeitherCurrenciesNorMenu) {
	game.screen.Resize(1080, 2520);
	// Of the height of 2520, the safe area leaves out 60 at one end and 2520 - 60 - 2360 = 100 at
	// the other, so a page that measures from the bare edges would be found out.
	game.screen.safeArea = {0, 60, 1080, 2360};
	// Corner 0 is at the bottom left, 1 above it and 2 at the top right, with y growing upwards.
	const auto bottomOf = [](const Node& node) { return node.Get<Widget>()->Corners()[0].y; };
	const auto topOf = [](const Node& node) { return node.Get<Widget>()->Corners()[1].y; };
	const auto expectFree = [&](const Node& shown) {
		game.Run(0.2f);
		// Inside a lambda ASSERT leaves the lambda and not the test, so the other page is still
		// looked at.
		ASSERT_TRUE(shown.Active());
		// The edges may touch, but the shelf must not reach up into the bar with the currencies.
		EXPECT_LE(topOf(*shown.FindBelow("shelf")), bottomOf(*AssetUI::Instance().bar->GetNode())) << shown.name;
	};
	TeamManagementUI& formation = TeamManagementUI::Instance();
	formation.Init(eTeamType::Normal);
	expectFree(*formation.GetNode());
	for (const char* const button : {"autoPositionFrame", "applyFrame"})
		EXPECT_GE(bottomOf(*formation.GetNode()->FindBelow(button)),
		          topOf(*MainMenu::Instance().GetButton(eMainManu::Hero)->GetNode()));
	MainMenu::Instance().ShowMenu(eMainManu::Inventory, true, false);
	expectFree(*CharacterInventoryUI::Instance().GetNode());
}

TEST_F(HeroPageTest, CardsKeepTheirPlacesWhateverWasOpenBefore) {
	using enum eCardType;
	// The kinds take turns, so that the smaller set is opened after the larger one and the larger
	// after the smaller. Cards left over from the window before would show in the places or in the
	// count.
	for (const eCardType type : {Hero, Miner, Hero, Miner}) {
		Open::ShowCards(nullptr, type);
		game.Run(0.5f);
		std::vector<Rect> places;
		for (const CardItem* const card :
		     MessageBoxManager::Instance().GetCurrentMessageBoxObject()->GetAllInChildren<CardItem>()) {
			const auto corners = card->Get<Widget>()->Corners();
			const Rect place{corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
			// Two cards overlap if each begins before the other ends, in both directions. Edges
			// that touch are allowed: with x from 0 to 100 and from 100 to 200, 100 < 100 is
			// false. Comparing each card with those before it covers every pair.
			for (const Rect& other : places)
				ASSERT_FALSE(place.x < other.x + other.width && other.x < place.x + place.width &&
				             place.y < other.y + other.height && other.y < place.y + place.height)
				    << "type " << int(type) << ", card " << places.size();
			places.push_back(place);
		}
		EXPECT_EQ(places.size(), type == Hero ? 55u : 12u);
		MessageBoxManager::Instance().CloseAll();
		game.Run(0.5f);
	}
}

TEST_F(HeroPageTest, ATapOnTheOpenTabKeepsTheReceiver) {
	UserCharacterData& heroes = Mine<UserCharacterData>();
	// The list of receivers needs somebody in it, because its first row is used below without a
	// check. Who it is does not matter here, only that there is one.
	heroes.GetHero(eUnitID::NewTanker2)->SetPurchased(true);
	UserCharacterInfo& giver = *heroes.GetHero(eUnitID::NewTanker1);
	giver.silverMaxLevel = 10;
	Open::HeroReset(nullptr, &giver);
	Node& window = *MessageBoxManager::Instance().GetCurrentMessageBoxObject();
	HeroReset& reset = *window.Get<HeroReset>();
	const auto hasReceiver = [&] { return window.FindBelow("transferTargetContainer")->ActiveSelf(); };
	reset.OnClick_Tab3();
	reset.OnClick_SelectTransferTarget();
	MessageBoxManager::Instance()
	    .GetCurrentMessageBoxObject()
	    ->GetInChildren<SelectTransferTargetHeroItem>()
	    ->OnClick_Select();
	// The tab is already open, so this tap must not reset the choice. Going to another tab does.
	reset.OnClick_Tab3();
	EXPECT_TRUE(hasReceiver());
	reset.OnClick_Tab4();
	EXPECT_FALSE(hasReceiver());
}

TEST_F(HeroPageTest, TheHighestCapIsNotForSale) {
	UserCharacterInfo& hero = *rows[0]->GetHero();
	const auto textOf = [](const Node& node, const char* label) { return node.FindBelow(label)->Get<Label>()->Text(); };
	// At 79 there is still one step to buy, at 80 there is none. Comparing each text with MAX
	// against the negated flag checks both directions: it must appear at 80 and must not appear at
	// 79.
	for (const auto& [step, sold] : {std::pair(79, true), std::pair(80, false)}) {
		hero.silverMaxLevel = step;
		// The limit follows from the cap set in the line above, so the order matters. With the
		// level at its limit, the first button opens the window that sells the next cap.
		hero.silverLevel = hero.GetLimitSilverMaxLevel();
		// The hero was changed directly, so the row has to be told before its label is read.
		rows[0]->UpdateInfo();
		EXPECT_EQ(textOf(*rows[0]->GetNode(), "maxLevelLabel1") == "MAX", !sold);
		rows[0]->OnClick_Button1();
		const Node& window = *MessageBoxManager::Instance().GetCurrentMessageBoxObject();
		EXPECT_EQ(window.FindBelow("levelUpButton")->Get<Button>()->IsEnabled(), sold);
		EXPECT_EQ(textOf(window, "buttonLabel") == "MAX", !sold);
		EXPECT_EQ(window.FindBelow("maxInfoContainer")->ActiveSelf(), !sold);
		for (const char* const promise : {"nextValue", "needCardCountLabel", "needGoldAmountLabel"})
			EXPECT_EQ(window.FindBelow(promise)->Active(), sold) << promise;
		MessageBoxManager::Instance().CloseAll();
	}
}

TEST_F(HeroPageTest, TheDamageOfTheTeamTakesItsPlaceAndGivesItBack) {
	MainMenu::Instance().ShowMenu(eMainManu::Hero, false, false);
	page.OnClick_OpenDPS();
	DPSUI& damage = DPSUI::Instance();
	const auto showsLog = [&] { return damage.GetNode()->FindBelow("dpsLog")->ActiveSelf(); };
	EXPECT_TRUE(damage.IsShow());
	EXPECT_FALSE(page.Active());
	EXPECT_FALSE(showsLog());
	damage.OnClick_LogType();
	EXPECT_TRUE(showsLog());

	// A tab shows bars, but next time the player sees what he chose.
	damage.GetNode()->GetAllInChildren<TabControlItem>().at(2)->OnClick_Tab();
	EXPECT_FALSE(showsLog());
	damage.OnClick_Close();
	EXPECT_TRUE(page.Active());
	EXPECT_FALSE(damage.IsShow());
	// The bars came from the tab and not from the log button, so the log chosen earlier has to be
	// there again.
	page.OnClick_OpenDPS();
	EXPECT_TRUE(showsLog());

	// The button acts on DPSManager and works as a switch: the first click hides, the second shows
	// again.
	damage.OnClick_Pause();
	EXPECT_FALSE(DPSManager::Instance().IsShown());
	damage.OnClick_Pause();
	EXPECT_TRUE(DPSManager::Instance().IsShown());
}
