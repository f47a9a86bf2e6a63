/*
 * Sends numbered mails from the server while replies get lost and the game is started anew over
 * and over, then counts what reached the mailbox. A fixed seed makes each failure repeatable. At
 * the end an undisturbed phase lets the remaining mails through, so that a missing title means a
 * loss and a repeated one a doubling.
 */
#include "data/data_manager.h"
#include "data/mail_data.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "engine/random.h"
#include "server/goods.h"
#include "social/check_mail_manager.h"
#include "tests/data/test_link.h"
#include "tests/running_game.h"

#include <gtest/gtest.h>

namespace {

using Fate = TestLink::Fate;

void StartGame(std::optional<Game>& game, TestLink& link) {
	game.reset();
	game.emplace();
	link.Connect();
	DataManager::Instance().Init();
	link.AnswerAll();
	ASSERT_EQ(DataManager::Instance().initLoadUserDataResult, eLoadingDataResult::Done);
	SetGameRunning();
	LinkState::Current().saveTimeDelay = 1;
	CheckMailManager::Instance().Init();
}

} // namespace

// The server hands a mail out and forgets it, the game saves it: between the two, replies are lost and the game dies.
TEST(MailRoad, EveryMailArrivesOnceWhateverIsLost) {
	std::optional<Game> game(std::in_place);
	TestLink link;
	Random chance(11);
	int sent = 0;

	for (int life = 0; life < 40; life++) {
		StartGame(game, link);
		for (int step = chance.Range(0, 60); step > 0; step--) {
			if (chance.Range(0, 8) == 0) {
				MailInfoClass mail;
				// The running number makes every title unique, which lets the final count tell a
				// lost mail from a doubled one.
				mail.title = "mail " + std::to_string(sent++);
				Goods(link.server->GetDatabase(), link.Record().no).AddMail(Util::Serialize(mail));
			}
			if (link.waiting.empty() || chance.Range(0, 3) == 0) {
				game->Step(2);
				DataManager::Instance().BattleUpdate();
			} else {
				// About two answers in three arrive; the others get fate 1 or 2.
				link.Answer(chance.Range(0, 3) > 0 ? Fate::Answered : Fate(chance.Range(1, 3)));
			}
		}
	}

	// A life ends without saving, so this last start also has to recover what the one before left
	// half done.
	StartGame(game, link);
	for (int i = 0; i < 100; i++) {
		link.AnswerAll();
		game->Step(1);
	}
	std::map<std::string, int> arrived;
	for (const MailInfo* mail : Mine<MailData>().GetSortedMailList())
		arrived[mail->title]++;
	EXPECT_GT(sent, 50);
	EXPECT_EQ(int(arrived.size()), sent);
	for (const auto& [title, count] : arrived)
		EXPECT_EQ(count, 1) << title;
}
