/*
 * Moves mails from the server into the local mailbox, and books the goods that the link has
 * claimed. Poll repeats DoCheckMail, whose list goes to TakeList and is then deleted on the
 * server; only when TakeMails sees that confirmed do the mails enter MailData. `isWaiting` covers
 * both requests, so rounds do not overlap. TakeGoods stands apart and runs when `goodsClaimed` is
 * raised.
 */
#include "social/check_mail_manager.h"

#include "data/data_manager.h"
#include "data/mail_data.h"
#include "data/my_player.h"
#include "data/rewards.h"
#include "items/item_info.h"
#include "items/item_record.h"
#include "items/item_rewards.h"
#include "net/requests.h"
#include "net/signals.h"

namespace {

constexpr float secondsBetweenChecks = 10;

struct RequestCheckMail {
	static constexpr auto api = eServerAPIType::CheckMail;
	using Reply = SafeList<MailInfoClass>;
};

// Of those that were listed last.
struct RequestDeleteMail {
	static constexpr auto api = eServerAPIType::DeleteMail;
	using Reply = ReplyUnread;
};

} // namespace

void CheckMailManager::Init() {
	if (std::exchange(inited, true))
		return;
	LinkSignals::Current().goodsClaimed.Connect(this, &CheckMailManager::TakeGoods);
	Poll();
}

Task<> CheckMailManager::Poll() {
	for (;;) {
		DoCheckMail();
		co_await Seconds(secondsBetweenChecks);
		// A reply slower than the pause holds up the next round. After a failure the loop simply
		// goes on and tries again.
		co_await Until([this] { return !isWaiting; });
	}
}

void CheckMailManager::DoCheckMail() {
	// The reply to a delete can be lost after the server did it. It would not list those mails again.
	if (mailList.empty() && mailList.unread.empty())
		isWaiting = Requests::Send(this, RequestCheckMail(), &CheckMailManager::TakeList, {.isNews = true});
	else
		DeleteOnServer();
}

void CheckMailManager::TakeList(const SafeList<MailInfoClass>* reply) {
	isWaiting = false;
	if (!reply)
		return;
	mailList = *reply;
	// Entries in `unread` count as well: a list with nothing else is still deleted on the server
	// and handed to the mailbox.
	if (!mailList.empty() || !mailList.unread.empty())
		DeleteOnServer();
}

void CheckMailManager::DeleteOnServer() {
	isWaiting = Requests::Send(this, RequestDeleteMail(), &CheckMailManager::TakeMails);
}

void CheckMailManager::TakeMails(const ReplyUnread* reply) {
	isWaiting = false;
	if (!reply)
		return;
	DataManager& manager = DataManager::Instance();
	// Leaves the list empty, which is how DoCheckMail knows that it may ask for a new one.
	manager.userData->Get<MailData>().AddMails(std::exchange(mailList, {}));
	// Saved at once, because the server has just confirmed that it no longer holds these mails.
	manager.RealForceSaveData();
}

// `taken` says that the type is handled here, `delivered` that something really came. A reply that
// cannot be read as a whole becomes an empty one, so it is taken but not delivered. Other types
// are left untouched.
void CheckMailManager::TakeGoods(ClaimedGoods& goods) {
	UserData& player = MyPlayer();
	switch (goods.apiType) {
	case eServerAPIType::RequestClaimMySoldAuctionProfit: {
		const auto profit = Util::Deserialize<AssetDataInfoClass>(goods.reply).value_or(AssetDataInfoClass());
		Util::CheckRewards(profit.assets);
		goods.delivered = !profit.assets.empty();
		for (const AssetInfoClass& asset : profit.assets)
			Util::SendMail(player, "경매 수익", {asset});
		break;
	}
	case eServerAPIType::RequestReturnMyAuctionItem: {
		const auto returned =
		    Util::Deserialize<MyAuctionReturnItemClass>(goods.reply).value_or(MyAuctionReturnItemClass());
		std::vector<AssetInfoClass> rewards;
		// Each item is a serialized text of its own within the reply, hence the second
		// Deserialize.
		for (const std::string& item : returned.items)
			rewards.push_back(Util::ToReward(ItemInfo(Util::Deserialize<ItemInfoClass>(item).value())));
		goods.delivered = !rewards.empty();
		for (const AssetInfoClass& reward : rewards)
			Util::SendMail(player, "경매 만료", {reward});
		break;
	}
	case eServerAPIType::RequestPvPReward: {
		auto rewards = Util::Deserialize<MailDataClass>(goods.reply).value_or(MailDataClass());
		// Asked before the list is moved away in the next step.
		goods.delivered = !rewards.mailList.empty() || !rewards.mailList.unread.empty();
		player.Get<MailData>().AddMails(std::move(rewards.mailList));
		break;
	}
	default:
		return;
	}
	goods.taken = true;
}
