/*
 * Checks the store's pages and the window of special offers: what is free, what has a limit, what
 * a new day renews, and that a tap on a reward buys nothing behind it. The fixture opens the store
 * on a sample player, and its helpers find an offer's button by product or by place in the window.
 * The tests then compare the player's assets before and after a click.
 */
#include "data/my_player.h"
#include "engine/game.h"
#include "engine/input.h"
#include "foundation/time.h"
#include "shop/screens/jewel_event_window.h"
#include "shop/screens/store_ui.h"
#include "tools/sample_game.h"
#include "ui/getting_asset.h"

#include <gtest/gtest.h>

namespace {

using enum eStoreItemID;

// A base class of its own, because the members of StorePageTest already ask for
// StoreUI::Instance() before that constructor's body runs. The sample game has to exist by then.
struct OpenStore : testing::Test {
	OpenStore() { SampleGame::Build(); }

	Game game;
};

struct StorePageTest : OpenStore {
	StorePageTest() {
		// Sets the stored state of these products back to its defaults, so that earlier purchases
		// of the sample player don't count.
		for (const eStoreItemID id : {IncreaseMaxCountForPvPTicket, FreeCoin, AdvertisementJewel})
			static_cast<StoreInfoClass&>(*player.Get<StoreData>().GetStoreInfo(id)) = {};
		MainMenu::Instance().ShowMenu(eMainManu::Store, true, false);
	}

	// A cell is recognised by its icon's sprite name. Hidden cells are passed over, and null means
	// that the product is not on offer.
	Node* Find(eStoreItemID id) {
		const std::string name = player.Get<StoreData>().GetStoreInfo(id)->GetSpriteForReturn();
		Node* found = nullptr;
		page.GetNode()->ForEach<StoreItem>([&](StoreItem& cell) {
			if (cell.GetNode()->Active() && cell.GetNode()->FindBelow("icon")->Get<Sprite>()->Name() == name)
				found = cell.GetNode();
		});
		return found;
	}
	Button& ButtonOf(eStoreItemID id) { return *Find(id)->FindBelow("button")->Get<Button>(); }
	int64_t Held(eAssetType asset) { return player.GetAssetAmount(asset); }
	// With enough jewels for all. Gives the buttons of its offers.
	std::vector<Button*> OpenSpecialShop(const char* time) {
		// The time comes before Init, so that the offers start from the given date. The buttons
		// returned belong to the open window and are of use only as long as it stands.
		ServerClock::Current().Set(Util::TryDateTimeParse(time).value());
		player.Get<SpecialShopManager>().Init();
		player.IncreaseAsset(eAssetType::Jewel, 10'000);
		windows.Show(nullptr, eMessageBoxType::JewelEventWindow);
		std::vector<Button*> buttons;
		windows.GetCurrentMessageBoxObject()->ForEach<JewelEventWindowItem>(
		    [&](JewelEventWindowItem& cell) { buttons.push_back(cell.GetNode()->FindBelow("button")->Get<Button>()); });
		return buttons;
	}

	UserData& player = MyPlayer();
	StoreUI& page = StoreUI::Instance();
	MessageBoxManager& windows = MessageBoxManager::Instance();
};

} // namespace

TEST_F(StorePageTest, ATapTakesWhatIsFree) {
	page.ShowTab(eStoreType::FreeShop);
	for (const auto& [product, asset] :
	     {std::pair(FreeCoin, eAssetType::Gold), {AdvertisementJewel, eAssetType::Jewel}}) {
		const int64_t before = Held(asset);
		ButtonOf(product).Click();
		EXPECT_GT(Held(asset), before);
		// Looked up again, since the click may have rebuilt the page's cells.
		EXPECT_FALSE(ButtonOf(product).IsEnabled());
	}
}

TEST_F(StorePageTest, WhatHasReachedItsLimitGoes) {
	player.IncreaseAsset(eAssetType::HonorPoint, 1000);
	player.userSaveData.maxPvPTicketCount = 3;
	page.ShowTab(eStoreType::HonorShop);
	// The limit is 5: from 3 tickets, two purchases lead to 4 and 5, and then the offer must be
	// gone.
	for (int32_t left = 2; left > 0; left--) {
		ASSERT_TRUE(Find(IncreaseMaxCountForPvPTicket));
		ButtonOf(IncreaseMaxCountForPvPTicket).Click();
		ASSERT_TRUE(windows.IsShowMessageBox(eMessageBoxType::PurchaseConfirm));
		windows.GetCurrentMessageBoxObject()->FindBelow("okButton")->Get<Button>()->Click();
		EXPECT_FALSE(windows.IsActiveMessageBox());
	}
	EXPECT_EQ(player.userSaveData.maxPvPTicketCount, 5);
	EXPECT_FALSE(Find(IncreaseMaxCountForPvPTicket));
}

TEST_F(StorePageTest, ANewDayBringsOtherOffersToTheOpenWindow) {
	player.userSaveData.rs[0] = SpecialShopManager::stageForRaidTicket;
	const std::vector<Button*> buttons = OpenSpecialShop("2030-01-02 23:59:50");
	ASSERT_EQ(buttons.size(), 4u);
	for (Button* const button : buttons) {
		button->Click();
		// The first offer refuses and stays enabled; the other three are bought and switch off.
		EXPECT_EQ(button->IsEnabled(), button == buttons[0]) << "the account is too old for the first";
	}
	ServerClock::Current().Set(Util::TryDateTimeParse("2030-01-03 00:00:10").value());
	// Only twenty seconds have passed, but midnight lies between. The buttons are the same objects
	// as before, so the open window has to refresh its cells in place.
	player.Get<SpecialShopManager>().CheckDate();
	EXPECT_TRUE(buttons[3]->IsEnabled()) << "the day's tickets";
	EXPECT_FALSE(buttons[1]->IsEnabled()) << "the gold of the week";
	EXPECT_FALSE(buttons[2]->IsEnabled()) << "the jewels come every two hours";
}

TEST_F(StorePageTest, WhoTapsTheRewardAwayBuysNothingBehindIt) {
	const std::vector<Button*> buttons = OpenSpecialShop("2030-01-02 12:00:00");
	game.Run(1);
	buttons.at(2)->Click(); // the free jewels
	game.Run(1);
	ASSERT_TRUE(GettingAsset::Instance().IsShow());
	// Read after the free jewels have arrived, so that any difference from here on is a purchase.
	const int64_t before = Held(eAssetType::Jewel);
	for (int tap = 0; tap < 3; tap++) {
		// These taps aim at the gold offer under the reward. They may close the reward, but must
		// not reach the offer.
		game.input.Tap(*buttons[1]->GetNode());
		game.Run(0.5f);
	}
	EXPECT_FALSE(GettingAsset::Instance().IsShow());
	EXPECT_EQ(Held(eAssetType::Jewel), before);
	game.Run(0.7f);
	// The same tap at the same place now buys. This shows that the button worked and that the
	// reward had held the taps back.
	game.input.Tap(*buttons[1]->GetNode());
	game.Run(0.1f);
	EXPECT_LT(Held(eAssetType::Jewel), before);
}
