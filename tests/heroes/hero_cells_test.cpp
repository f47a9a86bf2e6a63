#include "engine/layouts.h"
#include "heroes/screens/card_item.h"
#include "tests/heroes/test_heroes.h"

namespace {

struct CardCell : HeroTest {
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
	card.DoPromote();
	cell.UpdateInfo();
	EXPECT_EQ(Shown(), "star1 star1 0/" + std::to_string(card.GetCountForPromote()));
	Hero(eUnitID::NewGunner4).grade = 11;
	cell.UpdateInfo();
	EXPECT_TRUE(Shown().starts_with("star3 0/")) << Shown();
}

} // namespace
