/*
 * Plays the formation page through hero cells, taps and drags, then checks where the heroes stand.
 * Taps and drags change only a draft on the page; OnClick_Apply writes it to the heroes'
 * positions, so the tests apply before they expect a new place. The fixture builds the page under
 * a UI root, and its helpers let game time pass after a touch so that it takes effect. The last
 * test runs the window that changes the head hero instead, against a simulated server link.
 */
#include "engine/camera.h"
#include "engine/input.h"
#include "heroes/screens/change_representation_hero.h"
#include "heroes/screens/team_management_ui.h"
#include "tests/data/test_link.h"
#include "tests/heroes/test_heroes.h"

using enum eUnitID;

namespace {

struct FormationPage : HeroTest {
	FormationPage() {
		Hero(NewArcher1).SetPurchased(true);
		Hero(NewTanker2).SetPurchased(true);
		page.Init(eTeamType::Normal);
		game.Run(0.1f);
	}

	TeamManagementUI& MakePage() {
		Node* const screen = game.Root()->AddChild("UI Root");
		screen->Add<ScreenRoot>();
		screen->layer = Layers::interface;
		return TeamManagementUI::Instance();
	}
	TeamManagementItem& Cell(eUnitID hero) {
		for (TeamManagementItem* const cell : page.GetNode()->GetAllInChildren<TeamManagementItem>())
			if (cell->GetHero() == &Hero(hero))
				return *cell;
		throw std::logic_error("not in the list");
	}
	const Node& Place(eUnitPosition position) {
		// Relies on the place items standing in the order of eUnitPosition: a position of value 1
		// takes item 0, while value 0 wraps to a huge index and at() throws.
		return *page.GetNode()->GetAllInChildren<PositionItem>().at(size_t(position) - 1)->GetNode();
	}
	Vector2 MiddleOf(const Node& node) { return Camera::Of(Layers::Of(node)).ToScreen(node.WorldPosition()); }
	void Tap(eUnitPosition position) {
		game.input.Tap(Place(position));
		game.Run(0.1f);
	}
	// The target is a screen point. Time passes after each phase so that the page can handle the
	// press, the movement and the release one by one.
	void Drag(eUnitPosition from, Vector2 to) {
		game.input.Press(MiddleOf(Place(from)));
		game.Run(0.05f);
		game.input.Move(to);
		game.Run(0.05f);
		game.input.Release(to);
		game.Run(0.05f);
	}

	// Initialised before the constructor body runs, so page.Init finds the root and the page
	// already built.
	TeamManagementUI& page = MakePage();
};

TEST_F(FormationPage, AChosenHeroGoesWhereThePlayerTouches) {
	Cell(NewArcher1).OnClick_Item();
	Tap(eUnitPosition::A);
	Tap(eUnitPosition::B); // nobody is chosen any more: the tank leaves
	EXPECT_FALSE(Hero(NewArcher1).IsInFormation(0));
	page.OnClick_Apply();
	EXPECT_EQ(Hero(NewArcher1).position[0], eUnitPosition::A);
	EXPECT_FALSE(Hero(NewTanker1).IsInFormation(0));
	EXPECT_TRUE(page.IsShow());
}

TEST_F(FormationPage, OneOfEachJobCanBePlaced) {
	// NewTanker1 still holds the place of his job, so the tap on A places nobody. Once the tap on
	// B has sent him off, the same choice and tap succeed.
	Cell(NewTanker2).OnClick_Item();
	Tap(eUnitPosition::A);
	page.OnClick_Apply();
	EXPECT_FALSE(Hero(NewTanker2).IsInFormation(0));
	Tap(eUnitPosition::B);
	Cell(NewTanker2).OnClick_Item();
	Tap(eUnitPosition::A);
	page.OnClick_Apply();
	EXPECT_EQ(Hero(NewTanker2).position[0], eUnitPosition::A);
}

TEST_F(FormationPage, DraggedHeroesExchangeTheirPlaces) {
	Drag(eUnitPosition::B, MiddleOf(Place(eUnitPosition::D)));
	Drag(eUnitPosition::F, {1, 1}); // far from all places
	page.OnClick_Apply();
	EXPECT_EQ(Hero(NewTanker1).position[0], eUnitPosition::D);
	EXPECT_EQ(Hero(NewGunner1).position[0], eUnitPosition::B);
	EXPECT_EQ(Hero(NewAssasin1).position[0], eUnitPosition::F);
}

TEST_F(FormationPage, ADragEndsTheChoiceOfAnother) {
	Cell(NewArcher1).OnClick_Item();
	Drag(eUnitPosition::B, MiddleOf(Place(eUnitPosition::D)));
	Tap(eUnitPosition::F); // no place waits any more: the assassin leaves
	page.OnClick_Apply();
	EXPECT_FALSE(Hero(NewArcher1).IsInFormation(0));
	EXPECT_FALSE(Hero(NewAssasin1).IsInFormation(0));
	EXPECT_EQ(Hero(NewTanker1).position[0], eUnitPosition::D);
}

TEST_F(FormationPage, AnotherTeamDropsWhatWasNotApplied) {
	Tap(eUnitPosition::B);
	// Going to the second team and back reads the first one from the heroes again, so the tank who
	// left B in the draft is still there at the apply.
	page.OnClick_SecondPosition();
	page.OnClick_FirstPosition();
	page.OnClick_Apply();
	EXPECT_TRUE(Hero(NewTanker1).IsInFormation(0));
}

TEST_F(FormationPage, AMemberOfAGuildReadsThatAnotherStandsForHim) {
	const Node& notice = *page.GetNode()->FindBelow("changedInfoLabel");
	LinkState::Current().guildNo = 7;
	page.OnClick_Apply();
	page.Init(eTeamType::Normal);
	EXPECT_FALSE(notice.Active());
	// Taking the present head hero out leaves the role to another, and only then does the notice
	// show. The earlier apply changed nobody.
	Tap(heroes.GetHeadHero()->position[0]);
	page.OnClick_Apply();
	EXPECT_TRUE(notice.Active());
}

TEST_F(FormationPage, WhoStandsForThePlayerFollowsTheServersAnswer) {
	TestLink link;
	MessageBoxManager& windows = MessageBoxManager::Instance();
	const auto choose = [&](TestLink::Fate fate) {
		windows.Show(nullptr, eMessageBoxType::ChangeRepresentationHero);
		game.Run(0.5f);
		Node& window = *windows.GetCurrentMessageBoxObject();
		for (ChangeRepresentationHeroItem* const item : window.GetAllInChildren<ChangeRepresentationHeroItem>())
			if (item->GetHero() == &Hero(NewBard1))
				item->OnClick_Select();
		link.Answer(fate);
		game.Run(0.5f);
		EXPECT_FALSE(windows.IsActiveMessageBox());
		return heroes.GetHeadHeroID() == NewBard1;
	};
	link.replies[eServerAPIType::RequestChangeRepresentationHero] = "";
	// The lost request comes first: once an answer has made NewBard1 the head hero, a failure
	// could no longer be told from a success.
	EXPECT_FALSE(choose(TestLink::Fate::Lost));
	EXPECT_TRUE(choose(TestLink::Fate::Answered));
}

} // namespace
