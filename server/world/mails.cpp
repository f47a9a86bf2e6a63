/*
 * Builds a mail from a title, a date and prizes, and hands it as text to the goods of the player.
 */
#include "server/world/mails.h"

#include "data/mail_record.h"
#include "server/goods.h"
#include "server/request.h"

static constexpr std::chrono::days mailStays{7};

void SendMail(const Request& request, int32_t player, const std::string& title, DateTime date,
              const std::vector<Prize>& prizes, int64_t madeBy) {
	MailInfoClass mail;
	mail.title = title;
	mail.date = Util::ToTimeText(date);
	// Counted from now and not from `date`, so a mail dated long ago still stays seven days.
	mail.remainTime = Util::ToTimeText(request.now + mailStays);
	for (const Prize& prize : prizes) {
		AssetInfoClass& asset = mail.assetList.emplace_back();
		asset.assetType = prize.type;
		asset.amount = prize.amount;
	}
	Goods(request.database, player).AddMail(Util::Serialize(mail), madeBy);
}
