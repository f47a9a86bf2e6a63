/*
 * Follows mails through their life in the player's mailbox: arrival, expiry, saving and the goods
 * that turn into mails. The clock is moved by hand and the server's requests wait in the test
 * link, so a test decides when time passes and which reply is lost. The central rule is that a
 * mail is shown only once the server has confirmed deleting it, and that contents this client
 * cannot read are kept for saving instead of being dropped.
 */
#include "data/mail_data.h"

#include "data/data_manager.h"
#include "data/my_player.h"
#include "data/signals.h"
#include "engine/game.h"
#include "engine/log.h"
#include "foundation/time.h"
#include "items/item_record.h"
#include "net/signals.h"
#include "server/goods.h"
#include "social/check_mail_manager.h"
#include "tests/data/test_link.h"
#include "tests/running_game.h"

#include <gtest/gtest.h>

namespace {

using enum eServerAPIType;
using Fate = TestLink::Fate;

// The keys are field numbers: 0 is the title, 1 the rewards, 5 the sender and 6 his server. Large
// numbers travel as text in an object with the key o.
constexpr char gold[] = R"({"0":"Gift","1":[{"0":1,"1":{"o":"20"}}],"2":"2099-01-01 00:00:00","4":7,"5":"Ann","6":3})";

struct Mailbox : testing::Test {
	Mailbox() {
		game.clock.MoveByHand(1'800'000'000);
		DataManager::Instance().Init();
		link.AnswerAll();
		SetGameRunning();
		Log::SetPrinting(false);
		PlayerSignals::Current().mailArrived.Connect(&link, [this](const MailInfoClass&) { alarms++; });
	}
	// Printing was switched off for everything, so it is turned on again for the tests that
	// follow.
	~Mailbox() override { Log::SetPrinting(true); }

	// "Gift,Second", as the player sees them.
	std::string Titles() {
		std::string titles;
		for (const MailInfo* mail : Mine<MailData>().GetSortedMailList())
			titles += (titles.empty() ? "" : ",") + mail->title;
		return titles;
	}

	void Wait(double seconds) {
		// The clock jumps at once, then the game makes ten steps for each second. Expiry needs the
		// first, timers in the game need the second.
		game.clock.Advance(seconds);
		for (int i = 0; i < int(seconds * 10); i++)
			game.Step(0.1f);
	}

	Game game;
	TestLink link;
	int alarms = 0;
};

TEST_F(Mailbox, MailsExpireByTheServersTime) {
	Util::SendMail(MyPlayer(), "Old", {});
	Wait(3600);
	Util::SendMail(MyPlayer(), "New", {AssetInfoClass()});
	EXPECT_EQ(alarms, 2);
	EXPECT_EQ(Titles(), "New,Old");

	const struct {
		int64_t seconds;
		const char* text;
	} cases[] = {{90000, "1d 1h"}, {86400, "1d"}, {86459, "1d"}, {3660, "1h 1m"}, {3600, "1h"},
	             {61, "1m"},       {59, "59s"},   {0, "0s"},     {-1, "-"}};
	MailInfo mail;
	for (const auto& [seconds, text] : cases) {
		mail.remainTime = Util::GetAddTime(seconds);
		EXPECT_EQ(mail.GetRemainTime(), text);
	}

	// Together with the hour above this is one second short of seven days for the old mail. The
	// next second completes them, and the new mail still has its hour.
	game.clock.Advance(7 * 86400 - 3601);
	Mine<MailData>().UpdateMailList();
	EXPECT_EQ(Titles(), "New,Old");
	game.clock.Advance(1);
	Mine<MailData>().UpdateMailList();
	EXPECT_EQ(Titles(), "New");
}

TEST_F(Mailbox, IsSavedWithWhatAClaimLeft) {
	// Two of the three mails are unreadable here, one for its unknown reward type and one for its
	// negative amount. Neither is shown.
	Mine<MailData>().SetData(std::string("[") + gold +
	                         R"(,{"0":"Bad","1":[{"0":99}]},{"0":"Worse","1":[{"0":1,"1":{"o":"-5"}}]}])");
	Mine<MailData>().SetLoadedData();
	EXPECT_EQ(Titles(), "Gift");
	// An empty text means that there is nothing to save, so it must not be confused with an empty
	// mailbox, which is "[]".
	EXPECT_EQ(Mine<MailData>().ToJson(1), "") << "nothing changed";

	MailInfo* const gift = Mine<MailData>().GetSortedMailList().at(0);
	EXPECT_EQ(gift->sender, "Ann");
	EXPECT_EQ(gift->senderUserServer, 3);
	// The amount is changed directly, without telling the mailbox, and the next ToJson has to
	// notice it.
	gift->assetList[0].amount = 5;
	const std::string text = Mine<MailData>().ToJson(2);
	EXPECT_NE(text.find(R"("o":"5")"), text.npos);
	EXPECT_NE(text.find("Bad"), text.npos) << "another client may know it";
	EXPECT_NE(text.find("Worse"), text.npos);
	// Confirms the save with the number that ToJson was given; later changes are measured against
	// it.
	Mine<MailData>().SetSavedData(2);

	Mine<MailData>().DeleteMail(gift);
	EXPECT_EQ(Titles(), "");
	EXPECT_EQ(Mine<MailData>().ToJson(3).find("Gift"), text.npos);

	MailData empty(MyPlayer());
	empty.SetData("[]");
	empty.SetLoadedData();
	EXPECT_EQ(empty.ToJson(1), "");
	empty.AddMail(MailInfoClass());
	EXPECT_NE(empty.ToJson(2), "");
	empty.SetSavedData(2);
	empty.DeleteMail(empty.GetSortedMailList().at(0));
	EXPECT_EQ(empty.ToJson(3), "[]");
}

TEST_F(Mailbox, MailsOfTheServerArriveOnce) {
	link.sent.clear();
	Goods goods(link.server->GetDatabase(), link.Record().no);
	CheckMailManager::Instance().Init();
	// The second call must not start a second check, as the single request below shows.
	CheckMailManager::Instance().Init();
	link.AnswerAll();
	EXPECT_EQ(link.sent, std::vector{CheckMail}) << "nothing there, nothing to delete";

	goods.AddMail(gold);
	goods.AddMail(R"({"0":"Unknown","1":[{"0":99}]})");
	Wait(11);
	Wait(30);
	EXPECT_EQ(link.waiting.size(), 1u) << "one at a time";
	link.Answer();
	EXPECT_EQ(Titles(), "") << "the server still has them";
	// The server deletes them, but nobody hears of it.
	link.Answer(Fate::DoneButLost);
	// The reply to the deletion is lost, so the client cannot know that it worked and keeps the
	// mails hidden.
	EXPECT_EQ(Titles(), "");
	Wait(11);
	// The deletion is repeated even though the server has already done it, and only its answer
	// brings the mails in.
	EXPECT_EQ(link.waiting.front().api, DeleteMail);
	link.Answer();
	EXPECT_EQ(Titles(), "Gift");
	// The seven days start on arrival; the date of 2099 in the mail itself does not count.
	EXPECT_EQ(Mine<MailData>().GetSortedMailList()[0]->remainTime, Util::GetAddDayTime(7));

	Wait(1);
	link.AnswerAll();
	EXPECT_NE(link.Stored(8).find("Gift"), std::string::npos) << "saved at once";
	EXPECT_NE(link.Stored(8).find("Unknown"), std::string::npos);
	Wait(30);
	link.AnswerAll();
	EXPECT_EQ(Titles(), "Gift");
}

TEST_F(Mailbox, ClaimedGoodsBecomeMails) {
	CheckMailManager::Instance().Init();
	const auto claim = [](eServerAPIType api, const std::string& reply) {
		// The listeners of the signal fill in the two flags: taken says that the reply was dealt
		// with, delivered that it brought something.
		ClaimedGoods goods{api, reply};
		LinkSignals::Current().goodsClaimed(goods);
		return std::string(goods.taken ? "taken" : "due") + (goods.delivered ? ", delivered" : "");
	};
	EXPECT_EQ(claim(RequestClaimMySoldAuctionProfit, R"({"1":[{"0":0,"1":{"o":"90"}},{"0":1,"1":{"o":"5"}}]})"),
	          "taken, delivered");
	// Each of the two profits becomes a mail of its own.
	EXPECT_EQ(Titles(), "경매 수익,경매 수익");
	EXPECT_EQ(claim(RequestPvPReward, std::string(R"({"0":[)") + gold + "]}"), "taken, delivered");
	EXPECT_EQ(claim(RequestPvPReward, ""), "taken");

	ItemInfoClass item;
	item.i1.a = {3006, 3, 5, 1, 0, 71, 72, 0, 0, 9, 1};
	// The item is serialized twice, as the reply holds a list of texts and not of objects.
	const std::vector<std::string> returned{Util::Serialize(item)};
	EXPECT_EQ(claim(RequestReturnMyAuctionItem, "{\"0\":" + Util::Serialize(returned) + "}"), "taken, delivered");
	const AssetInfoClass gem = Mine<MailData>().GetSortedMailList().at(3)->assetList.at(0);
	// The item's numbers move to other places: 3006, 3, 5, 71, 72 and 9 arrive under the keys 2 to
	// 7.
	EXPECT_EQ(Util::Serialize(gem), R"({"0":10,"1":{"o":"1"},"2":3006,"3":3,"4":{"o":"5"},"5":{"o":"71"},)"
	                                R"("6":{"o":"72"},"7":9,"8":{"o":"1"},"9":0})");
	// A reward this client does not know leaves the claim open and adds no mail, so the count
	// stays at 2 + 1 + 1.
	EXPECT_EQ(claim(RequestClaimMySoldAuctionProfit, R"({"1":[{"0":99}]})"), "due");
	EXPECT_EQ(Mine<MailData>().GetSortedMailList().size(), 4u);
}

} // namespace
