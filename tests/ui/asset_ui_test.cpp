/*
 * Drives the displays and windows that deal with currency by changing the player's balance and
 * letting simulated time pass. The fixture builds a screen root and new user data; the tests then
 * change amounts through MyPlayer(), call game.Run or game.Step, and read the labels, buttons and
 * nodes that result. What is checked straight after a change has to happen at once, while what is
 * checked after a run may be animated or queued. The last tests follow the question about a price
 * and the way from a shortage to the shop.
 */
#include "data/data_manager.h"
#include "data/my_player.h"
#include "data/reward_look.h"
#include "engine/camera.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "ui/asset_effects.h"
#include "ui/asset_list_item.h"
#include "ui/asset_ui.h"
#include "ui/doors/dialogs.h"
#include "ui/getting_asset.h"

#include <gtest/gtest.h>

namespace {

class AssetUITest : public testing::Test {
protected:
	AssetUITest() {
		game.Root()->AddChild("UI Root")->Add<ScreenRoot>();
		GameState::Current().inited = true;
		GameOption::Init();
		// A new UserData keeps one test's balances out of the next. Totals such as 900 or 50 gold
		// below count on a start at zero.
		DataManager::Instance().userData = std::make_unique<UserData>();
	}

	// Needs a type that has a cell in the bar: GetAssetItem gives null for the others and the
	// result is dereferenced here.
	std::string AmountOf(AssetBar& bar, eAssetType type) {
		return bar.GetAssetItem(type)->GetNode()->FindBelow("amount")->Get<Label>()->Text();
	}

	Game game;
};

} // namespace

TEST_F(AssetUITest, CellsCountToTheNewAmount) {
	AssetBar& bar = *AssetUI::Instance().bar;
	// Silver is named twice, so a request may hold duplicates.
	bar.AddAsset({eAssetType::Silver, eAssetType::Silver, eAssetType::DungeonTicket});
	bar.AddAsset({eAssetType::HonorPoint}); // the screen has its cells already
	EXPECT_EQ(bar.GetAssetItem(eAssetType::HonorPoint), nullptr);
	MyPlayer().IncreaseAsset(eAssetType::Gold, 900);
	game.Run(0.1f);
	// After 0.1 s the label is still on its way; another 0.6 s let it arrive at 900.
	EXPECT_NE(AmountOf(bar, eAssetType::Gold), "900");
	game.Run(0.6f);
	EXPECT_EQ(AmountOf(bar, eAssetType::Gold), "900");
	MyPlayer().IncreaseAsset(eAssetType::DungeonTicket, 1);
	game.Run(0.6f);
	// A ticket's cell has a slash in its text, where gold shows the bare number.
	EXPECT_NE(AmountOf(bar, eAssetType::DungeonTicket).find('/'), std::string::npos);

	bar.ClearAddedAsset();
	game.Run(0.1f);
	// The bar has been cleared, so the type that was refused above now gets its cell.
	bar.AddAsset({eAssetType::HonorPoint});
	EXPECT_NE(bar.GetAssetItem(eAssetType::HonorPoint), nullptr);
}

TEST_F(AssetUITest, WindowsAboutACurrencyFollowWhatIsBought) {
	Open::AssetInfoWindow(nullptr, eAssetType::Gold);
	// Taken before the list opens, because the list then becomes the current window and this one
	// can't be reached that way any more.
	const Node& window = *MessageBoxManager::Instance().GetCurrentMessageBoxObject();
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::MyAssetList);
	const auto rows = MessageBoxManager::Instance().GetCurrentMessageBoxObject()->GetAllInChildren<AssetListItem>();
	// No time passes between this gain and the checks, so both windows have to follow the balance
	// immediately.
	MyPlayer().IncreaseAsset(eAssetType::Gold, 900);
	EXPECT_EQ(window.FindBelow("amount")->Get<Label>()->Text(), "900");
	EXPECT_EQ(rows.at(1)->GetNode()->FindBelow("realAmount")->Get<Label>()->Text(), "900");
}

TEST_F(AssetUITest, TheTopBarShowsWithWindows) {
	TopAssetUI& top = TopAssetUI::Instance();
	// Steps one frame before asking, so the answer is what the bar settles on after the latest
	// change of windows.
	const auto isShown = [&] {
		game.Step(0.01f);
		return top.IsShow();
	};
	EXPECT_FALSE(isShown());
	Open::AssetInfoWindow(nullptr, eAssetType::Gold);
	EXPECT_TRUE(isShown());
	MessageBoxManager::Instance().CloseMessageBox();
	EXPECT_FALSE(isShown());
	// SimpleOK is a window that hides the assets, so having some window open is not enough to
	// bring the bar.
	Open::SimpleOK(nullptr, "text");
	EXPECT_FALSE(isShown());
	Open::AssetInfoWindow(nullptr, eAssetType::Gold);
	EXPECT_TRUE(isShown());
	MessageBoxManager::Instance().CloseMessageBox();
	EXPECT_FALSE(isShown()) << "the window below decides again";
}

TEST_F(AssetUITest, GainsEnterLineByLineAndFadeTogether) {
	AssetLogManager& log = AssetLogManager::Instance();
	log.Init();
	// Counts the active lines; the bool from Active() adds 1 or 0.
	const auto lines = [&] {
		int count = 0;
		log.GetNode()->ForEach<AssetLogItem>([&](AssetLogItem& line) { count += line.Active(); });
		return count;
	};
	// Four gains arrive in the same instant, yet one line is in after 0.05 s and three after 0.35
	// s, as they enter one after another.
	for (int i = 0; i < 3; i++)
		MyPlayer().IncreaseAsset(eAssetType::Gold, 10 + i);
	MyPlayer().IncreaseAsset(eAssetType::Silver, 10);
	game.Run(0.05f);
	EXPECT_EQ(lines(), 1);
	game.Run(0.3f);
	EXPECT_EQ(lines(), 3);
	std::vector<float> heights;
	log.GetNode()->ForEach<AssetLogItem>([&](AssetLogItem& line) { heights.push_back(line.GetNode()->Position().y); });
	// Sorting makes neighbours in the list neighbours on the screen, whatever order the nodes are
	// kept in.
	std::ranges::sort(heights);
	for (size_t i = 1; i < heights.size(); i++)
		EXPECT_GT(heights[i] - heights[i - 1], 30) << "gains lie on top of each other";
	game.Run(2.5f);
	EXPECT_EQ(lines(), 0);
	// While gains never end, the list stays short and goes on.
	for (int i = 0; i < 600; i++) {
		MyPlayer().IncreaseAsset(eAssetType::Gold, 1);
		game.Run(0.1f);
		ASSERT_LE(lines(), 20);
	}
	// Lets the remaining lines fade first, so that the zero below tells about PvP and not about
	// old gains.
	game.Run(15);
	GameState::Current().gameType = eGameType::PvP;
	MyPlayer().IncreaseAsset(eAssetType::Gold, 1);
	game.Run(0.3f);
	EXPECT_EQ(lines(), 0);
}

TEST_F(AssetUITest, ThePopupGivesWhatItShows) {
	AssetInfoClass gold, honor;
	gold.assetType = eAssetType::Gold;
	gold.amount = 50;
	honor.assetType = eAssetType::HonorPoint;
	honor.amount = 7;
	GettingAsset& popup = GettingAsset::Instance();
	// With true the popup credits the amounts as it opens; the later call with false only displays
	// them, so gold stays at 50 instead of reaching 100.
	popup.Show("Test", true, {gold, honor});
	EXPECT_EQ(MyPlayer().GetAssetAmount(eAssetType::Gold), 50);
	EXPECT_EQ(popup.GetNode()->GetAllInChildren<GettingAssetItem>().size(), 2u);
	// A close right after opening is ignored, which keeps a hasty tap from skipping the popup.
	// After 0.4 s it works.
	popup.OnClick_Close();
	EXPECT_TRUE(popup.IsShow());
	game.Run(0.4f);
	popup.OnClick_Close();
	EXPECT_FALSE(popup.IsShow());
	popup.Show("Test", false, {gold});
	EXPECT_EQ(MyPlayer().GetAssetAmount(eAssetType::Gold), 50);
}

TEST_F(AssetUITest, APriceIsTakenOnceAndOnlyWhenItIsThere) {
	struct Caller : public Object, public iMessageBox {
		// Results are appended, so a repeated answer would show up as well as a wrong one.
		void OnResult(eMessageBoxType, eMessageBoxResult result, Node*) override { story += EnumName(result); }
		std::string story;
	} caller;
	MessageBoxManager& windows = MessageBoxManager::Instance();
	const auto ask = [&] { Open::NeedAssetQuestion(&caller, eAssetType::Jewel, 500, "title", "text", "no", "yes"); };
	// Looks the button up at each call, because the current window changes as questions open and
	// close.
	const auto yes = [&]() -> Button& {
		return *windows.GetCurrentMessageBoxObject()->FindBelow("buttonOK")->Get<Button>();
	};
	// Brings the balance to 499 whatever it was, one short of the price: from 0 it adds 499, from
	// 600 it takes 101.
	MyPlayer().IncreaseAsset(eAssetType::Jewel, 499 - MyPlayer().GetAssetAmount(eAssetType::Jewel));
	ask();
	EXPECT_FALSE(yes().IsEnabled());
	MyPlayer().IncreaseAsset(eAssetType::Jewel, 1);
	ask();
	EXPECT_TRUE(yes().IsEnabled());
	MyPlayer().IncreaseAsset(eAssetType::Jewel, -1); // something else was faster
	// The balance is compared again at the click: 499 is less than 500, so nothing is taken, the
	// caller hears nothing and the window stays with its button disabled.
	yes().Click();
	EXPECT_EQ(MyPlayer().GetAssetAmount(eAssetType::Jewel), 499);
	EXPECT_FALSE(yes().IsEnabled());
	EXPECT_EQ(caller.story, "");
	// 499 + 101 = 600, which leaves 100 once the 500 are paid.
	MyPlayer().IncreaseAsset(eAssetType::Jewel, 101);
	ask();
	yes().Click();
	EXPECT_EQ(MyPlayer().GetAssetAmount(eAssetType::Jewel), 100);
	EXPECT_EQ(caller.story, "Confirm");
	EXPECT_FALSE(windows.IsActiveMessageBox());
	// With the last argument true the answer is reported but the 100 jewels are left to the caller
	// to take.
	Open::NeedAssetQuestion(&caller, eAssetType::Jewel, 100, "title", "text", "no", "yes", true);
	yes().Click();
	EXPECT_EQ(caller.story, "ConfirmConfirm");
	EXPECT_EQ(MyPlayer().GetAssetAmount(eAssetType::Jewel), 100) << "it is paid later";
}

TEST_F(AssetUITest, AShortageOfGoldLeadsToWhereItIsSold) {
	MessageBoxManager& windows = MessageBoxManager::Instance();
	std::vector<eMessageBoxType> asked;
	// Collects the types of windows that were asked for but are not built.
	windows.missing.Connect(&windows, [&](eMessageBoxType type) { asked.push_back(type); });
	const auto plus = [&] { return windows.GetCurrentMessageBoxObject()->FindBelow("plus"); };
	Open::NotEnoughAssetConfirm(nullptr, eAssetType::Jewel, 5, true);
	EXPECT_FALSE(plus()->ActiveSelf()) << "nobody sells jewels";
	Open::NotEnoughAssetConfirm(nullptr, eAssetType::Gold, 5, false);
	// The click closes the shortage window at once; the shop follows within the 0.7 s below.
	plus()->Get<Button>()->Click();
	EXPECT_FALSE(windows.IsActiveMessageBox());
	game.Run(0.7f);
	// Either outcome proves the way: the shop is open, or it is not built and was asked for
	// exactly once.
	EXPECT_TRUE(windows.IsShowMessageBox(eMessageBoxType::GoldShop) || asked == std::vector{eMessageBoxType::GoldShop});
}
