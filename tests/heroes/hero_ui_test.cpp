/*
 * Drives one row of the hero page with real touches and simulated time, and checks levels, silver
 * and the larger steps it offers. Begin sets the hero and the purse before the row is initialised,
 * Hold presses without letting go, and Fight advances the game together with the row's battle
 * clock.
 */
#include "engine/layouts.h"
#include "foundation/game_state.h"
#include "heroes/screens/hero_item.h"
#include "tests/heroes/test_heroes.h"

namespace {

// A row of the hero page, for a hero with so much to spend.
struct HeroRow : HeroTest {
	void Begin(int32_t level, int64_t silver) {
		hero.silverLevel = level;
		Asset(eAssetType::Silver) = silver;
		row.Init(hero, eHeroUILevelUpType::SilverLevelUp);
		game.Run(0.1f);
	}
	void Hold(float seconds) {
		Button& single = *row.GetButton()->Get<Button>();
		single.Touch()->pressed();
		game.Run(seconds);
	}
	// A step of 10 levels, and of 100.
	bool Sells(size_t larger) { return Others().Child(1 - larger)->Get<Button>()->IsEnabled(); }
	Node& Others() { return *row.GetNode()->FindBelow("otherButton"); }
	// BattleUpdate is called by hand after each frame; game.Run alone does not advance the row's
	// battle time.
	void Fight(float seconds) {
		for (int i = 0; i < int(seconds * 60); i++) {
			game.Step(1.0f / 60);
			row.BattleUpdate();
		}
	}

	UserCharacterInfo& hero = Hero(eUnitID::NewTanker1);
	HeroItem& row = *Layouts::Load("HeroItem", game.Root())->Get<HeroItem>();
};

} // namespace

TEST_F(HeroRow, AHeldButtonBuysUntilSilverOrTheCapEndsIt) {
	// The price depends on the current level, so this must be set before the price is asked.
	hero.silverLevel = 1;
	// Pays for five levels exactly, from 1 to 6, with one silver left over.
	Begin(1, hero.GetAmountForLevelUp(5) + 1);
	Hold(3);
	EXPECT_EQ(hero.silverLevel, 6);
	EXPECT_EQ(Asset(eAssetType::Silver), 1);
	Asset(eAssetType::Silver) = 1'000'000'000;
	Fight(1);
	EXPECT_EQ(hero.silverLevel, 6) << "the finger rests, but the hold has ended";

	Begin(95, 1'000'000'000);
	Hold(3);
	EXPECT_EQ(hero.silverLevel, 100);
	EXPECT_FALSE(MessageBoxManager::Instance().IsActiveMessageBox()) << "only a new touch leads to the next cap";
}

TEST_F(HeroRow, LargerStepsAreForThoseWithMoreBeforeThem) {
	// From 89 ten levels end at 99, below the cap of 100. At 90 exactly ten are left, and the step
	// is no longer offered.
	const std::tuple<int32_t, bool, bool> steps[] = {{89, true, false}, {90, false, false}, {100, false, false}};
	for (const auto& [level, ten, hundred] : steps) {
		Begin(level, 1'000'000'000);
		EXPECT_EQ(Sells(0), ten) << level;
		EXPECT_EQ(Sells(1), hundred) << level;
	}
	// Raises the cap, so that 99 + 100 = 199 fits.
	hero.silverMaxLevel = 2;
	Begin(99, 1'000'000'000);
	EXPECT_TRUE(Sells(1));
	row.OnClick_Button3();
	EXPECT_EQ(hero.silverLevel, 199);
}

TEST_F(HeroRow, LargerStepsShowForFiveSecondsOfBattle) {
	Begin(1, 1'000'000'000);
	EXPECT_FALSE(Others().ActiveSelf());
	row.OnClick_Button1();
	Fight(4);
	GameState::Current().pause = true;
	// Three seconds pass without BattleUpdate, so they must not count towards the five.
	game.Run(3);
	GameState::Current().pause = false;
	EXPECT_TRUE(Others().ActiveSelf());
	// A press starts the five seconds anew: 4 more still show the steps, 5.1 do not.
	row.OnClick_Button2();
	Fight(4);
	EXPECT_TRUE(Others().ActiveSelf());
	Fight(1.1f);
	EXPECT_FALSE(Others().ActiveSelf());
	// One level from the first button and ten from the second: 1 + 1 + 10.
	EXPECT_EQ(hero.silverLevel, 12);
}
