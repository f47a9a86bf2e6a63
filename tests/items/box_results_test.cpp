/*
 * Drives two result windows through the message box manager of a small UI tree that the fixture
 * builds. The window of an opened random box appears without an answer from the link but refuses
 * to close in its first second. ShowResultItem holds back both its window and its mail until the
 * test link answers. The mail counts tell whether an item was really handed over.
 */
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

TEST_F(BoxResults, ABoxTellsWhereItsItemIsAndStaysForASecond) {
	const ItemInfo item(eItemID::Sword);
	for (const bool byMail : {false, true}) {
		Open::RandomBoxOpen(nullptr, item, byMail);
		RandomBoxOpen& window = Find<RandomBoxOpen>(Type::RandomBoxOpen);
		EXPECT_EQ(window.GetNode()->FindBelow("ok")->Get<Label>()->Text(), byMail ? "메일로 받기" : "확인");
		// The first click comes before any time has passed, so the window stays; after 1.1 seconds
		// the same click closes it.
		window.OnClick_Close();
		EXPECT_TRUE(windows().IsShowMessageBox(Type::RandomBoxOpen));
		game.Run(1.1f);
		window.OnClick_Close();
		EXPECT_FALSE(windows().IsActiveMessageBox());
	}
	EXPECT_TRUE(Mails().empty()) << "who sold the box has sent it";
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
		// Emptied so that the next round can again expect exactly one waiting request.
		link.waiting.clear();
	}
}
