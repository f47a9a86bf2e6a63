/*
 * Plays the summoning windows as a player would: pressing their buttons, letting time pass, and
 * checking jewels, cards and open windows. RecallCards starts a summon, RecallCardsResult turns
 * its cards over and can summon again or replay, and ShowCards and the hero's card window promote
 * what was gained. The fixture sets up the UI root, and its helpers read popups through the shared
 * MessageBoxManager. Since a reveal runs over seconds, many checks depend on how long the game has
 * run before a press.
 */
#include "data/ad_delays.h"
#include "data/guide_state.h"
#include "engine/panel.h"
#include "engine/preferences.h"
#include "foundation/preference_keys.h"
#include "heroes/screens/recall_cards.h"
#include "heroes/screens/recall_cards_result.h"
#include "heroes/screens/show_cards.h"
#include "tests/heroes/test_heroes.h"
#include "ui/doors/heroes.h"

#include <algorithm>

namespace {

using Type = eMessageBoxType;

struct RecallWindows : HeroTest {
	RecallWindows() {
		Node* const root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		root->AddChild("Windows")->Add<MessageBoxManager>();
	}

	template<class W>
	W& Find(eMessageBoxType type) {
		// A popup's object remains after it is closed, so a window can be looked at even then. It
		// must have been shown once, as nothing is checked here.
		return *windows().GetPopupObject(type)->Get<W>();
	}
	MessageBoxManager& windows() { return MessageBoxManager::Instance(); }
	RecallCardsResult& Result() { return Find<RecallCardsResult>(Type::RecallCardsResult); }
	bool Shows(const Component& window, const char* name) { return window.GetNode()->FindBelow(name)->Active(); }
	// The cards that have turned over.
	int64_t CountFaces() {
		// Cards that are hidden don't count, even if they were left open.
		return std::ranges::count_if(
		    Result().GetNode()->GetAllInChildren<RecallCardItem>(),
		    [](const RecallCardItem* item) { return item->GetNode()->Active() && item->IsOpen(); });
	}

	// A reference to the player's own amount: a test sets it by assignment and sees at once what
	// was paid.
	int64_t& jewels = Asset(eAssetType::Jewel);
};

TEST_F(RecallWindows, OffersTheFreeSummonThenAdvertsAndJewels) {
	GuideState::Current().currentMission = eMissionID::SummoningHero;
	Node* arrow = nullptr;
	GuideState::Current().arrowAsked.Connect(&player, [&arrow](Node* at) { arrow = at; });
	// The advert has just been used, yet the free first summon must be open all the same.
	Util::SetADDelay("SummonADHero");
	jewels = 200;
	Open::RecallCards(nullptr, eCardType::Hero);
	RecallCards& window = Find<RecallCards>(Type::RecallCards);
	EXPECT_FALSE(Shows(window, "adDelayContainer")) << "the first summon waits for no advert";
	EXPECT_EQ(arrow->name, "adRecallLabel");
	// While the free summon is due, the jewel button takes nothing and the window stays.
	window.OnClick_DoRecallJewelA();
	EXPECT_EQ(jewels, 200);
	EXPECT_TRUE(windows().IsShowMessageBox(Type::RecallCards));
	window.OnClick_DoRecallAD();
	EXPECT_TRUE(windows().IsShowMessageBox(Type::RecallCardsResult));
	EXPECT_EQ(arrow, nullptr);
	GuideState::Current().changed();
	EXPECT_EQ(arrow, nullptr) << "it points at nothing that is covered";

	// The next one begins right there, for jewels.
	game.Run(6);
	// Six seconds are enough for all 20 cards to turn.
	EXPECT_EQ(CountFaces(), 20);
	Result().OnClick_DoRecallJewelA();
	EXPECT_EQ(jewels, 0);
	game.Run(6);
	Result().OnClick_DoRecallJewelA();
	// 1 at the start and two summons of 20; the third press adds nothing.
	EXPECT_EQ(heroCards.recallCount, 41) << "nobody summons without jewels";
	windows().CloseMessageBox();

	EXPECT_TRUE(Shows(window, "adDelayContainer"));
	EXPECT_EQ(window.GetNode()->FindBelow("delayed")->Get<Label>()->Text(), "소환 20회(광고)");
	// Pressed during the delay, so no result may open.
	window.OnClick_DoRecallAD();
	EXPECT_TRUE(windows().IsShowMessageBox(Type::RecallCards));
	Wait(Util::secondsBetweenADs);
	// The window needs about a second more to notice that the delay is over.
	game.Run(1.1f);
	EXPECT_FALSE(Shows(window, "adDelayContainer"));
	window.OnClick_DoRecallAD();
	EXPECT_EQ(heroCards.recallCount, 61);
}

// As in the first summon, whose cards are still to be painted.
TEST_F(RecallWindows, NobodySeesTheCardsBeforeTheyFly) {
	struct Painter : Pictures {
		bool Complete() const override { return done; }
		bool done = false;
	};
	auto painting = std::make_unique<Painter>();
	// Taken before the move, which empties the pointer but leaves the painter where it is.
	Painter& painter = *painting;
	game.pictures = std::move(painting);
	Open::RecallCardsResult(nullptr, eCardType::Hero, heroCards.DoRecall(20, eRecallPayment::AD));
	const auto isSeen = [this] {
		float alpha = 1;
		// A widget is as visible as the product of the alphas above it, so one transparent parent
		// hides the grid. The whole way up to the root is multiplied.
		for (const Node* node = Result().GetNode()->FindBelow("grid"); node; node = node->Parent())
			if (const Widget* const widget = node->Get<Widget>())
				alpha *= widget->color.a;
		return alpha > 0.1f;
	};
	// Looks every 0.02 seconds, so that even a short flash of the cards is caught.
	for (float time = 0; time < 1; time += 0.02f) {
		game.Run(0.02f);
		ASSERT_FALSE(isSeen()) << time;
	}
	painter.done = true;
	game.Run(0.1f);
	EXPECT_TRUE(isSeen());
}

TEST_F(RecallWindows, TheRevealEndsWhenItIsTapped) {
	// Enough for two summons of 50 at 400 each, so a payment by mistake would show.
	jewels = 800;
	Open::RecallCards(nullptr, eCardType::Hero);
	Find<RecallCards>(Type::RecallCards).OnClick_DoRecallJewelB();
	Result().OnClick_Close();
	game.Run(0.3f);
	EXPECT_EQ(CountFaces(), 0) << "too early a tap changes nothing";

	// The press that would summon again only cuts the reveal. What had no place yet can be shown again.
	Result().OnClick_DoRecallJewelB();
	// Still 400: the press was taken as a tap and not paid for.
	EXPECT_EQ(jewels, 400);
	// 21 of the 50 cards have a place at this moment, and these turn at once.
	EXPECT_EQ(CountFaces(), 21);
	EXPECT_FALSE(Shows(Result(), "showRecallResultAgainContainer"));
	game.Run(1.3f);
	EXPECT_TRUE(Shows(Result(), "showRecallResultAgainContainer"));
	Result().OnClick_ShowRecallResultAgain();
	EXPECT_FALSE(Shows(Result(), "showRecallResultAgainContainer"));
	game.Run(1);
	// Caught midway: the replay turns the cards one after another, like the first time.
	const int64_t turned = CountFaces();
	EXPECT_GT(turned, 0);
	EXPECT_LT(turned, 21);
	Result().OnClick_Close();
	// In a replay a tap shows all 50, and the window stays open.
	EXPECT_EQ(CountFaces(), 50);
	EXPECT_TRUE(windows().IsShowMessageBox(Type::RecallCardsResult));
	// 1 + 50: a replay is no new summon.
	EXPECT_EQ(heroCards.recallCount, 51);

	// A new summon takes the place of what still runs.
	Result().OnClick_DoRecallJewelB();
	// The reveal of 50 has only begun when the next result of 20 opens. If the old one went on,
	// more than 20 faces would be counted.
	game.Run(0.2f);
	Open::RecallCardsResult(nullptr, eCardType::Hero, heroCards.DoRecall(20, eRecallPayment::AD));
	game.Run(8);
	EXPECT_EQ(CountFaces(), 20);

	Result().OnClick_ShowRecallResultAgain();
	game.Run(0.2f);
	// Closed in the middle of a replay, which must neither go on nor bring the window back within
	// the next 8 seconds.
	windows().CloseAll();
	game.Run(8);
	EXPECT_FALSE(Result().GetNode()->Active());
	Open::RecallCardsResult(nullptr, eCardType::Hero, heroCards.DoRecall(20, eRecallPayment::AD));
	game.Run(8);
	EXPECT_EQ(CountFaces(), 20);
}

TEST_F(RecallWindows, WhoHurriesTheCardsMeansNoneOfThem) {
	Open::RecallCardsResult(nullptr, eCardType::Hero, heroCards.DoRecall(20, eRecallPayment::AD));
	game.Run(1.3f);
	// Both bounds are needed: with no card open or all of them open there would be nothing to
	// hurry.
	ASSERT_GT(CountFaces(), 0);
	ASSERT_LT(CountFaces(), 20);
	Button& first =
	    *Result().GetNode()->GetAllInChildren<RecallCardItem>().front()->GetNode()->FindBelow("front")->Get<Button>();
	// The first click finishes the reveal, and those that follow 0.15 seconds apart belong to the
	// same haste. None may open the card's window.
	for (int i = 0; i < 6; i++) {
		first.Click();
		EXPECT_EQ(CountFaces(), 20);
		EXPECT_FALSE(windows().IsShowMessageBox(Type::ShowHeroStatInfo)) << i;
		game.Run(0.15f);
	}
	// With the 0.15 from the loop this makes 0.45 seconds of quiet, after which a click is meant
	// for the card.
	game.Run(0.3f);
	first.Click();
	EXPECT_TRUE(windows().IsShowMessageBox(Type::ShowHeroStatInfo));
}

TEST_F(RecallWindows, RevealsLeaveNothingBehind) {
	const auto reveal = [this] {
		Open::RecallCardsResult(nullptr, eCardType::Hero,
		                        RecallResult{eOutcome::Done, heroCards.GetRandomCardList(20)});
		game.Run(8);
		size_t nodes = 0;
		// Counts components in the whole tree, so something left anywhere would show.
		game.Root()->ForEach<Component>([&nodes](const Component&) { nodes++; });
		return nodes;
	};
	// The first reveal sets the measure, as it may build things that are kept for later ones.
	const size_t first = reveal();
	heroCards.recallCount = 1'000'000; // and now the rarest come, too
	for (int i = 0; i < 5; i++)
		EXPECT_LE(reveal(), first);
}

TEST_F(RecallWindows, AMassSummonIsAsLargeAsTheJewelsAllow) {
	// Here a card costs 8 jewels and the least amount is 51, so 408 is just enough and 407 is not.
	// 1000 / 8 = 125 and 40'000 / 8 = 5000, with one less allowed for the slider's rounding. More
	// jewels don't raise the 5000, not even 2^40, whose eighth part no longer fits 32 bits.
	const struct {
		int64_t jewels;
		float slider;
		int32_t least, most;
		bool enabled;
	} cases[] = {{407, 1, 51, 51, false},
	             {408, 1, 51, 51, true},
	             {1000, 1, 124, 125, true},
	             {40'000, 1, 4999, 5000, true},
	             {1'000'000, 0, 51, 51, true},
	             {1'000'000, 1, 5000, 5000, true},
	             {int64_t(1) << 40, 1, 5000, 5000, true}};
	for (const auto& one : cases) {
		jewels = one.jewels;
		// Stored before the window is shown, since it takes the slider's position from there.
		Preferences::SetFloat(Util::GetServerUniqueKey("RecallCardsManualSelect"), one.slider);
		windows().Show(nullptr, Type::RecallCardsManualSelect);
		auto& window = Find<RecallCardsManualSelect>(Type::RecallCardsManualSelect);
		EXPECT_GE(window.GetRecallAmount(), one.least) << one.jewels;
		EXPECT_LE(window.GetRecallAmount(), one.most) << one.jewels;
		EXPECT_EQ(window.GetNode()->FindBelow("recallButton")->Get<Button>()->IsEnabled(), one.enabled) << one.jewels;
	}
}

TEST_F(RecallWindows, AllCardsArePromotedAtOnce) {
	GuideState::Current().currentMissionInAll = eMissionID::HeroReinforce;
	iCardInfo& card = Card(eUnitID::NewGunner4);
	Open::ShowCards(nullptr, eCardType::Hero);
	ShowCards& window = Find<ShowCards>(Type::ShowCards);
	const Button& promote = *window.GetNode()->FindBelow("promoteButton")->Get<Button>();
	EXPECT_FALSE(promote.IsEnabled());
	// The price of two promotions in a row and one card more, so grade 1 must become 3 with one
	// card left.
	card.IncreaseCount(card.GetCountForPromote() + card.GetCountForPromote(1) + 1);
	// The cards were added behind the window's back, so it has to be told to look again.
	window.UpdateInfo();
	EXPECT_TRUE(promote.IsEnabled());
	window.OnClick_Promote();
	EXPECT_TRUE(windows().IsShowMessageBox(Type::ShowCards)) << "other missions come first";

	GuideState::Current().currentMissionInAll = eMissionID::None;
	window.OnClick_Promote();
	EXPECT_TRUE(windows().IsShowMessageBox(Type::SimpleConfirmToday));
	// A refusal must leave the grade as it was, and the next press must ask again.
	windows().CloseMessageBox(eMessageBoxResult::Cancel);
	EXPECT_EQ(card.GetGrade(), 1);
	window.OnClick_Promote();
	windows().CloseMessageBox(eMessageBoxResult::Confirm);
	EXPECT_TRUE(windows().IsShowMessageBox(Type::CardPromotionAllResult));
	EXPECT_EQ(card.GetGrade(), 3);
	EXPECT_EQ(card.GetCount(), 1);
	windows().CloseMessageBox();
	EXPECT_FALSE(promote.IsEnabled());
}

TEST_F(RecallWindows, ACardTellsWhatItsPromotionOpens) {
	UserCharacterInfo& hero = *heroes.GetHero(eUnitJob::Archer, eCardQuality::A);
	iCardInfo& card = Card(hero.unitID);
	// One below the grade that opens the next skill.
	hero.grade = 4;
	Open::ShowHeroStatInfo(nullptr, &card);
	game.Run(1);
	// Opening the window again reuses this object, so the references taken from it stay valid
	// through the test.
	Node& window = *windows().GetPopupObject(Type::ShowHeroStatInfo);
	const auto texts = [&window](const char* name) {
		std::string all;
		window.ForEach<Label>([&](const Label& label) {
			if (label.GetNode()->name == name)
				all += label.Text() + ' ';
		});
		return all;
	};
	const auto closedSkills = [&window] {
		int closed = 0;
		// Adds 1 for a lock that is visible; those of opened skills are inactive.
		window.ForEach<Sprite>(
		    [&](const Sprite& sprite) { closed += sprite.GetNode()->name == "lock" && sprite.GetNode()->Active(); });
		return closed;
	};
	EXPECT_EQ(texts("absorbValues"), "20% 30% 0% 0% ");
	EXPECT_EQ(closedSkills(), 2);
	Button& promote = *window.FindBelow("promoteButton")->Get<Button>();
	EXPECT_FALSE(promote.IsEnabled());
	// Three more than the price, which must be what remains after the promotion.
	card.IncreaseCount(card.GetCountForPromote() + 3);
	Open::ShowHeroStatInfo(nullptr, &card);
	promote.Click();
	EXPECT_EQ(hero.grade, 5);
	EXPECT_EQ(card.GetCount(), 3);
	EXPECT_EQ(closedSkills(), 1);
	EXPECT_FALSE(promote.IsEnabled());
	EXPECT_EQ(texts("promoteCountInfoLabel").substr(0, 2), "3/");
	// Read before the window is opened again, so it shows what the promotion itself refreshed.
	const std::string counts = texts("countLabel");
	Open::ShowHeroStatInfo(nullptr, &card);
	EXPECT_EQ(counts, texts("countLabel")) << "its small picture has changed at once";
}

TEST_F(RecallWindows, TheOddsOfEachLevelCanBeLookedAt) {
	const auto chances = [this] {
		// Gives the window time to settle before its labels are read.
		game.Run(0.5f);
		std::string all;
		windows().GetPopupObject(Type::ShowRecallLevelInfo)->ForEach<Label>([&all](const Label& label) {
			if (label.GetNode()->name == "probability" && label.GetNode()->Active())
				all += label.Text() + ' ';
		});
		return all;
	};
	Open::ShowRecallLevelInfo(nullptr, eCardType::Hero);
	EXPECT_EQ(chances(), "90.0% 10.0% 0% 0% 0% ");
	// Far beyond the last level, so the window opens there and has no next one.
	heroCards.recallCount = 1'000'000;
	Open::ShowRecallLevelInfo(nullptr, eCardType::Hero);
	EXPECT_EQ(chances(), "30.0% 36.2% 21.0% 9.8% 3.0% ");
	Node& window = *windows().GetPopupObject(Type::ShowRecallLevelInfo);
	EXPECT_FALSE(window.FindBelow("nextButton")->Get<Button>()->IsEnabled());
	window.FindBelow("prevButton")->Get<Button>()->Click();
	// One level lower the rarest falls from 3 to 2 percent; the five chances still add up to 100.
	EXPECT_EQ(chances(), "31.0% 37.8% 20.5% 8.7% 2.0% ");
}

} // namespace
