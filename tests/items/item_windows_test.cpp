#include "engine/panel.h"
#include "items/random_items.h"
#include "items/screens/item_upgrade_info.h"
#include "tests/data/test_player.h"
#include "ui/doors/items.h"
#include "ui/message_box_manager.h"

namespace {

struct ItemWindows : PlayerTest {
	ItemWindows() {
		Node* const root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		root->AddChild("Windows")->Add<MessageBoxManager>();
	}

	static MessageBoxManager& windows() { return MessageBoxManager::Instance(); }
	static Node& Window() { return *windows().GetCurrentMessageBoxObject(); }
};

} // namespace

TEST_F(ItemWindows, LongLinesOfAnItemsLevelsHaveTheWholeRow) {
	const auto share = [this](const ItemInfo& item) {
		Open::ItemUpgradeInfo(nullptr, item);
		game.Run(0.1f);
		const Node& row = *Window().GetAllInChildren<ItemUpgradeInfoItem>().at(0)->GetNode();
		return row.FindBelow("statInfo")->Get<Widget>()->Width() / row.Get<Widget>()->Width();
	};
	EXPECT_LT(share(ItemInfo(eItemID::Sword)), 0.5f);
	EXPECT_GT(share(ItemData::GetRandomJewel(game.random, eItemQuality::S)), 0.7f);
	EXPECT_GT(share(ItemData::GetRandomRune(game.random, eItemQuality::S)), 0.7f);
}
