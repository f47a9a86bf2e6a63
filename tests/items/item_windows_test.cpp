/*
 * Opens real windows in a running game and checks what they show and where a tap leads. The
 * fixture builds the small node tree that windows need, then the tests open one, let the game run
 * so that it settles, and read widgets or tap cells. The window on top is looked up anew on each
 * call, so opening or closing a page changes what the helpers see.
 */
#include "data/guide_state.h"
#include "engine/label.h"
#include "engine/layouts.h"
#include "engine/panel.h"
#include "items/random_items.h"
#include "items/screens/artifact_detail.h"
#include "items/screens/artifact_rows.h"
#include "items/screens/item_upgrade_info.h"
#include "items/user_rune_inventory_data.h"
#include "tests/data/test_player.h"
#include "ui/doors/items.h"
#include "ui/message_box_manager.h"
#include "ui/tool_tip.h"

namespace {

struct ItemWindows : PlayerTest {
	ItemWindows() {
		// The name matters because a test below finds this node by it when loading a layout.
		Node* const root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		root->AddChild("Windows")->Add<MessageBoxManager>();
	}

	static MessageBoxManager& windows() { return MessageBoxManager::Instance(); }
	// A window has to be open, since the pointer is followed without a check.
	static Node& Window() { return *windows().GetCurrentMessageBoxObject(); }
	UserArtifactInfo& Artifact(eArtifactAbilityType ability) {
		return *player.Get<UserArtifactData>().GetArtifactInfo(ability, eItemQuality::B);
	}
	void OpenBook(eArtifackBookViewType view) {
		Open::ArtifactBook(nullptr, view);
		game.Run(1);
	}
	// Whether a tap on the first of these in the open book leads to its page.
	bool LeadsOn(eArtifactAbilityType ability) {
		// Inactive cells are passed over. When the tap works, the detail page stays open on top,
		// so a caller who wants the book again must close it first.
		for (ArtifactBookRowGridItem* const cell : Window().GetAllInChildren<ArtifactBookRowGridItem>())
			if (cell->Active() && cell->GetArtifactInfo()->row->abilityType == ability) {
				cell->OnClick_Item();
				return windows().IsShowMessageBox(eMessageBoxType::ArtifactBookDetailInfo);
			}
		// Without this, a missing cell would look the same as one that keeps its secret.
		ADD_FAILURE() << "it is not there";
		return false;
	}
};

} // namespace

TEST_F(ItemWindows, LongLinesOfAnItemsLevelsHaveTheWholeRow) {
	// Gives the part of the row's width that the stat text takes, measured on the first row of the
	// newest window. The short run comes before measuring so that the layout can settle.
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

TEST_F(ItemWindows, ArtifactsOfUnknownKindsStaySecret) {
	using enum eArtifactAbilityType;
	GuideState::Current().completedAllMission = true;
	OpenBook(eArtifackBookViewType::List);
	EXPECT_FALSE(LeadsOn(TigerBadge));
	// The book stays open meanwhile, so the tap has to go by the present count and not by the one
	// at opening.
	Artifact(TigerBadge).DoIncreaseCount(1);
	EXPECT_TRUE(LeadsOn(TigerBadge));
	windows().CloseMessageBox();
	EXPECT_TRUE(LeadsOn(QuestRewardIncrease)) << "what is sold is no secret";
}

TEST_F(ItemWindows, TheBookTellsOnceHowToTurnItsPages) {
	GuideState::Current().completedAllMission = true;
	OpenBook(eArtifackBookViewType::List);
	// This reference is used again after the book has been closed and reopened, so the test relies
	// on the node living on in between.
	const Node& hint = *Window().FindBelow("info");
	EXPECT_TRUE(hint.ActiveSelf());
	game.Run(4);
	EXPECT_FALSE(hint.ActiveSelf());
	windows().CloseMessageBox();
	OpenBook(eArtifackBookViewType::List);
	EXPECT_FALSE(hint.ActiveSelf());
}

TEST_F(ItemWindows, TheArrowComesBackToTheBookAfterItsPages) {
	GuideState& guide = GuideState::Current();
	guide.currentMission = eMissionID::ArtifactPurchase;
	std::string last;
	// Connected before the book opens so that its first request is caught. A null target is kept
	// as an empty name.
	guide.arrowAsked.Connect(&player, [&](Node* target) { last = target ? target->name : ""; });
	OpenBook(eArtifackBookViewType::All);
	const std::string ofBook = last;
	// Otherwise the last comparison could pass with two empty names.
	EXPECT_FALSE(ofBook.empty());
	ASSERT_TRUE(LeadsOn(eArtifactAbilityType::HPRecoveryWhenStageClear));
	game.Run(1);
	EXPECT_NE(last, ofBook);
	windows().CloseMessageBox();
	// The game doesn't run after the closing, so the arrow must be asked back during the close
	// itself.
	EXPECT_EQ(last, ofBook);
}

TEST_F(ItemWindows, AMaterialsTooltipNamesItOnce) {
	Open::ArtifactBookDetailInfo(nullptr, &Artifact(eArtifactAbilityType::TigerBadge));
	for (ArtifactLevelUpMaterialItem* const material : Window().GetAllInChildren<ArtifactLevelUpMaterialItem>()) {
		if (!material->Active())
			continue;
		const std::string name = material->GetNode()->FindBelow("itemName")->Get<Label>()->Text();
		material->OnClick_ItemInfo();
		const std::string text = ToolTip::Instance().GetNode()->FindBelow("text")->Get<Label>()->Text();
		// Needed before the next check: for a name that is missing, find and rfind would agree
		// too. When they agree on a real position, the name occurs exactly once.
		EXPECT_NE(text.find(name), text.npos);
		EXPECT_EQ(text.find(name), text.rfind(name)) << text;
	}
}

TEST_F(ItemWindows, ThePriceOfTheNextRuneSlotIsInView) {
	Node& list = *Layouts::Load("RuneInventoryManager", game.Root()->Child("UI Root"));
	const Node& button = *list.FindBelow("expandRuneButton");
	UserRuneInventoryData& runes = player.Get<UserRuneInventoryData>();
	// The step comes after the checks, so every number of slots that can still grow is measured,
	// starting with the present one.
	for (; runes.CanExpand(); runes.AddCol()) {
		game.Run(0.1f);
		const Rect bounds = button.Get<Widget>()->Bounds();
		// The button's right edge is carried over into the list's own coordinates. They count from
		// the middle, so half the width is the visible end, with 0.1 left for rounding.
		const float end = list.ToLocal(button.ToWorld({bounds.x + bounds.width, 0})).x;
		EXPECT_LE(end, list.Get<Widget>()->Width() / 2 + 0.1f) << runes.GetTotalColCount() << " slots";
	}
	// One more run after the last slot, so that the button can react to having nothing left to
	// sell.
	game.Run(0.1f);
	EXPECT_FALSE(button.Active());
}
