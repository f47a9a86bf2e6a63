/*
 * Tries the chat page and the mail box on the demo's data, by the names of the nodes and without a
 * server. The fixture builds the demo for each test, and the tests press buttons and let the game
 * run before they look at the nodes.
 */
#include "app/demo.h"
#include "data/data_manager.h"
#include "data/mail_data.h"
#include "engine/controls.h"
#include "engine/game.h"
#include "social/chat_manager.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"

#include <gtest/gtest.h>

namespace {

struct ChatPageTest : testing::Test {
	ChatPageTest() { Demo::Build(); }

	// The name must exist below the root, as the result is dereferenced unchecked.
	Node& Find(const char* name) { return *game.Root()->FindBelow(name); }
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
	// Looked up anew at each call, so it follows the list as it grows.
	const auto last = [&] { return list.Child(size_t(list.ChildCount() - 1)); };
	EXPECT_EQ(last()->name, "MyChatItem");

	ChatManager& chat = ChatManager::Instance();
	// The brackets look like mark-up, yet the label must give the message back unchanged.
	chat.ShowSample(
	    {{.chatNo = 50, .server = 1, .userNo = 3, .userNickname = "[b]Ann", .message = "[b]hi", .date = {}}});
	EXPECT_EQ(list.ChildCount(), before + 1);
	EXPECT_EQ(last()->FindBelow("chatMessage")->Get<Label>()->Text(), "[b]hi");
	// An empty batch adds no row and takes none away.
	chat.ShowSample({});
	EXPECT_EQ(list.ChildCount(), before + 1);

	// Nothing can be sent here, so the line comes back.
	TextField& field = *Find("chatText").Get<TextField>();
	field.SetText("hello");
	field.submitted();
	EXPECT_EQ(field.Text(), "hello");
}

TEST_F(ChatPageTest, AllLettersBringOneListOfGifts) {
	windows.Show(nullptr, eMessageBoxType::MailBox);
	game.Run(0.5f);
	Click("buttonGetAll");
	EXPECT_TRUE(windows.IsShowMessageBox(eMessageBoxType::GettingAllMailResult));
	EXPECT_TRUE(DataManager::Instance().userData->Get<MailData>().GetSortedMailList().empty());
	// The list of gifts lay over the mail box. Below it the button must now be off and the note
	// for an empty box must show.
	windows.CloseMessageBox();
	EXPECT_FALSE(Find("buttonGetAll").Get<Button>()->IsEnabled());
	EXPECT_TRUE(Find("MailBox").FindBelow("info")->Active());
}
