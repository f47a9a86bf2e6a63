/*
 * Buys boosts and summons by tapping named nodes in a started game. The tests write balances
 * straight into the save data, tap their way through the screens and then read the results from
 * the managers and the card data. They let time pass through game.Run, so the length of a wait
 * decides whether an advert has played long enough to pay.
 */
#include "data/ad_delays.h"
#include "data/my_player.h"
#include "engine/input.h"
#include "engine/log.h"
#include "flow/scenes.h"
#include "foundation/game_state.h"
#include "foundation/time.h"
#include "heroes/card_data.h"
#include "shop/buff_manager.h"
#include "shop/screens/advert_page.h"
#include "tools/taps.h"
#include "ui/doors/heroes.h"
#include "ui/message_box_manager.h"

#include <gtest/gtest.h>

namespace {

// A new player in the running game, who taps what he sees.
struct BoostsOnScreen : testing::Test {
	BoostsOnScreen() {
		game.random.Seed(3);
		Scenes::StartWithNewPlayer();
		// Start-up gets at most 60 simulated seconds, in steps of one.
		for (float waited = 0; !GameState::Current().allInited && waited < 60; waited++)
			game.Run(1);
		Log::SetPrinting(false); // without a server nobody hears of him
		ServerClock::Current().Set(Util::TryDateTimeParse("2030-01-02 03:04:05").value());
		MessageBoxManager::Instance().CloseAll();
	}
	~BoostsOnScreen() override { Log::SetPrinting(true); }

	// Windows need a moment to open.
	void Tap(std::string_view name) {
		Taps::Tap(name);
		game.Run(0.5f);
	}
	int64_t& Asset(eAssetType type) { return MyPlayer().userSaveData.asset[size_t(type)]; }

	Game game;
};

} // namespace

TEST_F(BoostsOnScreen, AreBoughtThenSwitchedBesideTheBattle) {
	// Exactly the price: the purchase must leave 0.
	Asset(eAssetType::Jewel) = 40;
	const BuffManager& boosts = Mine<BuffManager>();
	for (const char* name : {"bottomMenus", "autoLevelUpIcon", "plus", "buttonFrame"})
		Tap(name);
	EXPECT_EQ(Asset(eAssetType::Jewel), 0);
	EXPECT_TRUE(boosts.IsAutoLevelingUp());
	for (const char* name : {"bottomMenus", "buffItem", "disable"})
		Tap(name);
	EXPECT_FALSE(boosts.IsAutoLevelingUp());
	Tap("buffItem");
	Tap("enable");
	EXPECT_TRUE(boosts.IsAutoLevelingUp());
}

TEST_F(BoostsOnScreen, AnAdvertPaysForASummon) {
	// Both are references, so later reads show the growth. The one starting value serves both
	// counters, which holds while heroes and miners start out equal.
	const int32_t& heroes = CardData::Of(MyPlayer(), eCardType::Hero).recallCount;
	const int32_t& miners = CardData::Of(MyPlayer(), eCardType::Miner).recallCount;
	const int32_t before = heroes;
	Asset(eAssetType::AdSkipTicket) = 1;
	Open::RecallCards(nullptr, eCardType::Hero);
	game.Run(0.5f);
	Tap("adRecallLabel");
	Tap("skip");
	game.Run(0.5f);
	EXPECT_EQ(heroes, before + 20);
	EXPECT_TRUE(MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::RecallCardsResult));
	MessageBoxManager::Instance().CloseAll();

	Asset(eAssetType::AdSkipTicket) = 0;
	Open::RecallCards(nullptr, eCardType::Miner);
	game.Run(0.5f);
	Tap("adRecallLabel");
	EXPECT_TRUE(AdvertPage::Instance().IsShow());
	// Back after half a second pays nothing, even six seconds later; the second advert runs its
	// six seconds undisturbed and adds 20.
	game.input.PressBack();
	game.Run(6);
	EXPECT_EQ(miners, before) << "closed early";
	Tap("adRecallLabel");
	game.Run(6);
	EXPECT_EQ(miners, before + 20);
	EXPECT_FALSE(Util::CanShowAD());
}
