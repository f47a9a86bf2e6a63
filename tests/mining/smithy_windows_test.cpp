#include "engine/panel.h"
#include "heroes/selected_hero.h"
#include "heroes/user_character_data.h"
#include "mining/screens/product_one_set.h"
#include "mining/screens/set_choice.h"
#include "mining/soul_smithy.h"
#include "tests/mining/test_village.h"

namespace {

using Type = eMessageBoxType;

struct SmithyWindows : VillageTest {
	SmithyWindows() {
		Node* const root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		root->AddChild("Windows")->Add<MessageBoxManager>();
		smithy.Init();
		SelectedHero::Current().Select(player.Get<UserCharacterData>().GetAllocatedCharacterList(-1).at(0));
	}

	static MessageBoxManager& windows() { return MessageBoxManager::Instance(); }

	SoulSmithy& smithy = player.Get<SoulSmithy>();
};

} // namespace

TEST_F(SmithyWindows, TheWindowOfSetsClosesAfterTheLastFreeOne) {
	village.IncreaseTotalProductCount(280);
	windows().Show(nullptr, Type::ProductOneSet);
	for (const Type after : {Type::ProductOneSet, Type::None}) {
		windows().GetCurrentMessageBoxObject()->Get<ProductOneSet>()->OnClick_Product();
		ASSERT_TRUE(windows().IsShowMessageBox(Type::SelectMultiItemForEquipResult));
		game.Run(0.5f);
		windows().GetCurrentMessageBoxObject()->Get<SelectMultiItemForEquipResult>()->OnClick_Ok();
		if (windows().IsShowMessageBox(Type::SimpleConfirm)) // asked once
			windows().CloseMessageBox(eMessageBoxResult::Confirm);
		game.Run(0.5f);
		EXPECT_EQ(windows().GetCurrentMessageBoxType(), after);
	}
	EXPECT_TRUE(smithy.GetOpenItems().empty());
}
