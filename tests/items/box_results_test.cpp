#include "data/mail_data.h"
#include "engine/panel.h"
#include "items/random_items.h"
#include "items/screens/box_results.h"
#include "tests/data/test_link.h"
#include "tests/data/test_player.h"
#include "ui/doors/items.h"

#include <algorithm>

namespace {

using Type = eMessageBoxType;

struct BoxResults : PlayerTest {
	BoxResults() {
		Node* const root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		root->AddChild("Windows")->Add<MessageBoxManager>();
	}

	MessageBoxManager& windows() { return MessageBoxManager::Instance(); }
	template<class W>
	W& Find(eMessageBoxType type) {
		return *windows().GetPopupObject(type)->Get<W>();
	}
	// How many rewards each mail holds, from the first that arrived.
	std::vector<size_t> Mails() {
		std::vector<size_t> sizes;
		for (const MailInfo* mail : player.Get<MailData>().GetSortedMailList())
			sizes.push_back(mail->assetList.size());
		return sizes;
	}

	TestLink link;
};

} // namespace

TEST_F(BoxResults, ABoxIsMailedWhenItOpensAndStaysForASecond) {
	ItemInfo item = ItemData::GetRandomWeapon(game.random, eItemQuality::A);
	item.reinforceLevel = 3;
	item.isBinded = true;
	Open::RandomBoxOpen(nullptr, item, true);
	ASSERT_EQ(Mails(), std::vector<size_t>{1});
	const AssetInfoClass& reward = player.Get<MailData>().GetSortedMailList()[0]->assetList[0];
	EXPECT_EQ(reward.itemID, int32_t(item.row->itemID));
	EXPECT_EQ(reward.reinforce, 3);
	EXPECT_EQ(reward.binded, 1);

	Find<RandomBoxOpen>(Type::RandomBoxOpen).OnClick_Close();
	EXPECT_TRUE(windows().IsShowMessageBox(Type::RandomBoxOpen));
	game.Run(1.1f);
	Find<RandomBoxOpen>(Type::RandomBoxOpen).OnClick_Close();
	EXPECT_FALSE(windows().IsActiveMessageBox());

	Open::RandomBoxOpen(nullptr, item, false);
	EXPECT_EQ(Mails().size(), 1u) << "the player has it already";
}

TEST_F(BoxResults, AnItemBehindACheckNeedsTheServer) {
	using Fate = TestLink::Fate;
	const ItemInfo item(eItemID::Sword);
	for (const Fate fate : {Fate::Lost, Fate::Answered}) {
		Open::ShowResultItem(nullptr, item);
		game.Run(3);
		EXPECT_TRUE(Mails().empty()) << "it waits as long as it takes";
		ASSERT_EQ(link.waiting.size(), 1u);
		link.Answer(fate);
		game.Run(3);
		EXPECT_EQ(Mails().size(), fate == Fate::Answered ? 1u : 0u);
		EXPECT_TRUE(windows().IsShowMessageBox(fate == Fate::Answered ? Type::ShowResultItem : Type::SimpleOK));
		windows().CloseMessageBox();
		EXPECT_EQ(windows().IsActiveMessageBox(), false);
		link.waiting.clear();
	}
}
