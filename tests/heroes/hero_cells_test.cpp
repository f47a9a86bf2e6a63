/*
 * Loads single cells and a stat graph from their layouts under the game's root, gives them a card
 * or a hero, and compares the texts, visible nodes and polygon corners that result. The card cell
 * shows a change only after UpdateInfo, so the tests refresh it before they read. The graph fills
 * in with time, so the game has to run before its values are read.
 */
#include "engine/layouts.h"
#include "heroes/screens/card_item.h"
#include "heroes/screens/hero_position_item.h"
#include "heroes/screens/stat_graph.h"
#include "tests/heroes/test_heroes.h"

#include <algorithm>
#include <cctype>

namespace {

struct CardCell : HeroTest {
	// Puts what the cell shows into one string, the card count last. Hidden nodes add nothing, so
	// a locked hero with one star and none of N cards gives "locked star1 0/N".
	std::string Shown() {
		const auto active = [this](const char* name) { return cell.GetNode()->FindBelow(name)->Active(); };
		std::string shown = active("lockContainer") ? "locked " : "";
		shown += active("effectFrame") ? "ready " : "";
		for (const auto& star : cell.GetNode()->FindBelow("stars")->Children())
			shown += star->Active() ? star->Get<Sprite>()->Name() + ' ' : "";
		return shown + cell.GetNode()->FindBelow("promoteCountInfoLabel")->Get<Label>()->Text();
	}

	CardItem& cell = *Layouts::Load("CardItem", game.Root())->Get<CardItem>();
};

TEST_F(CardCell, TellsOfTheNextPromotion) {
	iCardInfo& card = Card(eUnitID::NewGunner4);
	cell.Init(card);
	const std::string needed = std::to_string(card.GetCountForPromote());
	EXPECT_EQ(Shown(), "locked star1 0/" + needed);
	card.IncreaseCount(card.GetCountForPromote());
	cell.UpdateInfo();
	EXPECT_EQ(Shown(), "ready star1 " + needed + '/' + needed);
	// The promotion uses up the cards, so the count returns to 0 and a second star1 appears. The
	// number needed is asked for again because it now belongs to the next grade.
	card.DoPromote();
	cell.UpdateInfo();
	EXPECT_EQ(Shown(), "star1 star1 0/" + std::to_string(card.GetCountForPromote()));
	Hero(eUnitID::NewGunner4).grade = 11;
	cell.UpdateInfo();
	EXPECT_TRUE(Shown().starts_with("star3 0/")) << Shown();
	Hero(eUnitID::NewGunner4).grade = 35;
	card.SetCount(99'999);
	cell.UpdateInfo();
	EXPECT_TRUE(Shown().ends_with(" MAX")) << Shown();
	EXPECT_FALSE(cell.GetNode()->FindBelow("promoteCountBar")->Active());
}

// The corners run clockwise from the top, the values down one side and then down the other.
TEST_F(HeroTest, TheStatGraphGrowsToWhatStandsBesideIt) {
	StatGraph& graph = *Layouts::Load("parts/StatGraph", game.Root())->Get<StatGraph>();
	const auto values = [&graph] {
		std::string shown;
		for (const Label* const label : graph.GetNode()->GetAllInChildren<Label>())
			if (std::isdigit(label->Text().front()))
				shown += label->Text() + ' ';
		return shown;
	};
	const PolygonGraph& polygon = *graph.GetNode()->FindBelow("statPolygon")->Get<PolygonGraph>();
	graph.ShowPoints(eUnitJob::Healer, eCardQuality::E, 0.5f);
	game.Run(0.4f);
	EXPECT_EQ(values(), "0 0 0 0 0% 0% 0% 0% ");
	game.Run(0.4f);
	EXPECT_EQ(values(), "7 6 7 5 6% 3% 2% 3% ");
	// Each corner is a value divided by 5, as in 7 / 5 = 1.4. From the top they are 7, then 6, 3,
	// 2, 3 down the percent side, then 5, 7, 6 back up the other.
	const std::vector<float> corners{1.4f, 1.2f, 0.6f, 0.4f, 0.6f, 1.0f, 1.4f, 1.2f};
	EXPECT_EQ(polygon.corners, corners);
	Hero(eUnitID::NewGunner4).silverLevel = 10;
	graph.SetCompact();
	graph.ShowHero(Hero(eUnitID::NewGunner4), 0);
	game.Run(0.4f);
	EXPECT_TRUE(values().starts_with(
	    std::to_string(Hero(eUnitID::NewGunner4).GetDefaultStatLongValue(eStatType::MagicDefence))))
	    << values();
	// Whatever the hero's stats are, no corner may pass 1.4, the longest one of the points above.
	EXPECT_LE(*std::ranges::max_element(polygon.corners), 1.4f);
}

TEST_F(HeroTest, APlaceOfTheFirstTeamTellsWhatItsHeroIsFor) {
	HeroPositionItem& place = *Layouts::Load("HeroPositionItem", game.Root())->Get<HeroPositionItem>();
	EXPECT_TRUE(place.IsEmpty());
	place.Init(Hero(eUnitID::NewGunner1));
	EXPECT_EQ(place.GetNode()->FindBelow("title")->Get<Label>()->Text(), "궁수");
	// SetHero changes only the place; DoApply writes to the hero. The place took D from NewGunner1
	// at Init, so NewArcher1 ends at D without being told a position.
	place.SetHero(Hero(eUnitID::NewArcher1));
	EXPECT_FALSE(Hero(eUnitID::NewArcher1).IsInFormation(0));
	place.DoApply();
	EXPECT_EQ(Hero(eUnitID::NewArcher1).position[0], eUnitPosition::D);
}

} // namespace
