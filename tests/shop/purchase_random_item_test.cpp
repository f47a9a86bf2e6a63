/*
 * Drives the purchase window for random boxes through its button handlers, while a test link
 * decides what the server answers. One test goes through counting, an answer that gets lost, a
 * purchase that succeeds and one that cannot be paid. Each stage starts from the honor points and
 * the window that the stage before has left.
 */
#include "engine/camera.h"
#include "shop/screens/purchase_window.h"
#include "tests/data/test_link.h"
#include "tests/data/test_player.h"
#include "ui/busy_indicator.h"
#include "ui/doors/items.h"

using Type = eMessageBoxType;

TEST_F(PlayerTest, BoxesAreCountedBoughtAndShown) {
	TestLink link;
	Node* const root = game.Root()->AddChild("UI Root");
	root->Add<ScreenRoot>();
	root->AddChild("Windows")->Add<MessageBoxManager>();
	MessageBoxManager& windows = MessageBoxManager::Instance();
	StoreInfo& box = *player.Get<StoreData>().GetStoreInfo(eStoreItemID::RandomWeaponAS1);
	box.UpdateInfo();
	// A box costs 300, so 1000 points pay for three (900), while a fourth would need 1200.
	Asset(eAssetType::HonorPoint) = 1000;
	Open::PurchaseRandomItem(nullptr, &box);
	PurchaseRandomItem& window = *windows.GetCurrentMessageBoxObject()->Get<PurchaseRandomItem>();
	const auto canTap = [&](const char* name) { return window.GetNode()->FindBelow(name)->Get<Button>()->IsEnabled(); };
	const auto text = [&](const char* name) { return window.GetNode()->FindBelow(name)->Get<Label>()->Text(); };
	EXPECT_FALSE(canTap("minus"));
	window.OnClick_Next();
	window.OnClick_Next();
	EXPECT_EQ(text("amount"), "x3");
	EXPECT_EQ(text("needAmountLabel"), "900");
	EXPECT_FALSE(canTap("plus")) << "a fourth is too dear";

	LoadingIndicatorManager& busy = LoadingIndicatorManager::Instance();
	window.OnClick_Purchase();
	EXPECT_FALSE(canTap("okButton"));
	EXPECT_TRUE(busy.IsShow()) << "nor can he leave, as if he had changed his mind";
	link.Answer(TestLink::Fate::Lost);
	EXPECT_FALSE(busy.IsShow());
	EXPECT_TRUE(canTap("okButton"));
	window.OnClick_Purchase();
	link.Answer();
	game.Run(0.3f);
	EXPECT_TRUE(windows.IsShowMessageBox(Type::PurchasedRandomItemList));
	EXPECT_EQ(Asset(eAssetType::HonorPoint), 100);
	windows.CloseAll();

	Open::PurchaseRandomItem(nullptr, &box);
	// The window object from the first opening has to serve this one too, as the reference is not
	// fetched again. With 100 points left, no request goes out.
	window.OnClick_Purchase();
	EXPECT_TRUE(canTap("okButton")) << "nobody was asked";
	EXPECT_TRUE(link.waiting.empty());
}
