/*
 * Checks the chat page and the mailbox while they are open, on the nodes a player would see. Chat
 * lines are fed to the chat manager and letters sent to the player's own data; the tests then let
 * frames run and count the rows and read the labels. The mailbox must keep up with letters that
 * arrive or are taken while it is showing.
 */
#include "data/mail_data.h"
#include "data/my_player.h"
#include "engine/controls.h"
#include "engine/game.h"
#include "social/chat_manager.h"
#include "social/mail_claims.h"
#include "social/screens/mail_box.h"
#include "tools/sample_game.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

struct ChatPageTest : testing::Test {
	ChatPageTest() { SampleGame::Build(); }

	Node& Find(const char* name) { return *game.Root()->FindBelow(name); }
	// Runs on after the click, so that what it opens or closes has settled before the next check.
	void Click(const char* name) {
		Find(name).Get<Button>()->Click();
		game.Run(1.5f);
	}

	Game game;
	MessageBoxManager& windows = MessageBoxManager::Instance();
};

} // namespace

TEST_F(ChatPageTest, NewLinesFollowTheOldOnes) {
	MainMenu::Instance().ShowMenu(eMainManu::ChatUI, false, false);
	game.Run(0.5f);
	const Node& list = *Find("ChatUI").FindBelow("scrollView")->FindBelow("grid");
	const int before = list.ChildCount();
	// Looks up the count anew at each call, so it finds the newest line after one was added.
	const auto last = [&] { return list.Child(size_t(list.ChildCount() - 1)); };
	EXPECT_EQ(last()->name, "MyChatItem");

	ChatManager& chat = ChatManager::Instance();
	chat.ShowSample(
	    {{.chatNo = 50, .server = 1, .userNo = 3, .userNickname = "[b]Ann", .message = "[b]hi", .date = {}}});
	EXPECT_EQ(list.ChildCount(), before + 1);
	// The bracketed mark stays part of the label's text.
	EXPECT_EQ(last()->FindBelow("chatMessage")->Get<Label>()->Text(), "[b]hi");
	chat.ShowSample({});
	EXPECT_EQ(list.ChildCount(), before + 1);

	// Nothing can be sent here, so the line comes back.
	TextField& field = *Find("chatText").Get<TextField>();
	field.SetText("hello");
	field.submitted();
	EXPECT_EQ(field.Text(), "hello");
}

TEST_F(ChatPageTest, ALetterThatArrivesJoinsTheOpenMailbox) {
	UserData& player = MyPlayer();
	// Empties the mailbox first, so that the label read below is the text for no letters at all.
	Util::ClaimAllMails(player);
	windows.Show(nullptr, eMessageBoxType::MailBox);
	game.Run(0.5f);
	const Node& mailbox = Find("MailBox");
	const auto count = [&] { return mailbox.FindBelow("mailTotalCountInfo")->Get<Label>()->Text(); };
	const std::string none = count();
	for (int i = 0; i < 2; i++)
		Util::SendMail(player, "new", {{.assetType = eAssetType::Jewel, .amount = 5}});
	game.Run(0.5f);
	EXPECT_FALSE(mailbox.FindBelow("info")->ActiveSelf());
	EXPECT_TRUE(mailbox.FindBelow("buttonGetAll")->Get<Button>()->IsEnabled());
	std::vector<MailBoxItem*> letters = mailbox.GetAllInChildren<MailBoxItem>();
	ASSERT_EQ(letters.size(), 2u);

	// The next one comes while the first folds up.
	letters[0]->OnClick_Get();
	// Two letters, less the one taken, plus this one make two again. The new row must be visible,
	// though another was folding up when it came.
	Util::SendMail(player, "newer", {{.assetType = eAssetType::Jewel, .amount = 5}});
	game.Run(1);
	letters = mailbox.GetAllInChildren<MailBoxItem>();
	EXPECT_EQ(letters.size(), 2u);
	EXPECT_TRUE(std::ranges::all_of(letters, [](const MailBoxItem* letter) { return letter->Active(); }));
	EXPECT_NE(count(), none);
}

TEST_F(ChatPageTest, AllLettersBringOneListOfGifts) {
	const auto letters = Mine<MailData>().GetSortedMailList();
	// Makes sure the sample holds a letter without gifts, so that taking all has to cope with one.
	EXPECT_TRUE(std::ranges::any_of(letters, [](const MailInfo* letter) { return letter->assetList.empty(); }));
	windows.Show(nullptr, eMessageBoxType::MailBox);
	game.Run(0.5f);
	EXPECT_EQ(Find("MailBox").FindBelow("grid")->ChildCount(), int(letters.size()));
	Click("buttonGetAll");
	EXPECT_TRUE(windows.IsShowMessageBox(eMessageBoxType::GettingAllMailResult));
	EXPECT_TRUE(Mine<MailData>().GetSortedMailList().empty());
	windows.CloseMessageBox();
	EXPECT_FALSE(Find("buttonGetAll").Get<Button>()->IsEnabled());
	// The note for an empty mailbox comes back once the last letter is gone.
	EXPECT_TRUE(Find("MailBox").FindBelow("info")->Active());
}
