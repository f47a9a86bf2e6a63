/*
 * Keeps the mailbox as a list of separately allocated mails, in the order of arrival. New mails
 * pass through `AddMail`, which stamps their times and tells the player's listeners; saved ones
 * pass through `Read`, which keeps their times and stays silent until `Loaded`. Pointers from
 * `GetSortedMailList` survive further arrivals, but not the deletion of their mail by `DeleteMail`
 * or `UpdateMailList`.
 */
#include "data/mail_data.h"

#include "data/rewards.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "foundation/time.h"

#include <algorithm>

namespace {

const RegisterPart<MailData> part(8);

} // namespace

// Shows the two largest units at most and drops a second one that is zero: 1 day, 0 hours and 5
// minutes give "1d".
std::string MailInfo::GetRemainTime() const {
	const int64_t seconds = Util::GetDiffSec(remainTime, Util::Now());
	if (seconds < 0)
		return "-";
	const auto [day, hour, min, sec] = Util::GetRemainTimeInfo(seconds);
	if (day > 0)
		return hour > 0 ? Format("{0}d {1}h", day, hour) : Format("{0}d", day);
	if (hour > 0)
		return min > 0 ? Format("{0}h {1}m", hour, min) : Format("{0}h", hour);
	return min > 0 ? Format("{0}m", min) : Format("{0}s", sec);
}

void MailData::AddMail(MailInfoClass mail, int32_t days) {
	ExtensionMethods::SetAmount(mail.assetList);
	mail.date = Util::Now();
	mail.remainTime = Util::GetAddDayTime(days);
	const MailInfo& added = *mailList.emplace_back(std::make_unique<MailInfo>(std::move(mail)));
	owner.Tell(&PlayerSignals::mailArrived, added);
}

void MailData::AddMails(SafeList<MailInfoClass> mails) {
	// The rewards are checked before `AddMail`, so a mail that fails there by throwing is neither
	// listed nor announced.
	TakeWhole(std::move(mails), [this](MailInfoClass& mail) {
		Util::CheckRewards(mail.assetList);
		AddMail(std::move(mail));
	});
}

void MailData::DeleteMail(MailInfo* mail) {
	// Finds the mail by its address and destroys it, so `mail` dangles afterwards. A pointer that
	// is not in the list changes nothing.
	std::erase_if(mailList, [&](const std::unique_ptr<MailInfo>& one) { return one.get() == mail; });
}

void MailData::UpdateMailList() {
	// Taken once, so that all mails are measured against the same moment.
	const std::string now = Util::Now();
	std::erase_if(mailList,
	              [&](const std::unique_ptr<MailInfo>& one) { return Util::GetDiffSec(one->remainTime, now) < 1; });
}

std::vector<MailInfo*> MailData::GetSortedMailList() const {
	std::vector<MailInfo*> sorted;
	for (const std::unique_ptr<MailInfo>& mail : mailList)
		sorted.push_back(mail.get());
	// Compares the ends as texts, which follows time only while the date format puts larger units
	// first. Mails with equal ends stay in the order of arrival.
	std::ranges::stable_sort(sorted, std::greater(), &MailInfo::remainTime);
	return sorted;
}

void MailData::Loaded() {
	// One signal for the newest mail stands for the whole loaded list.
	if (!mailList.empty())
		owner.Tell(&PlayerSignals::mailArrived, *mailList.back());
}

void MailData::Read(const std::string& text) {
	TakeWhole(Util::Deserialize<SafeList<MailInfoClass>>(text).value(), [this](MailInfoClass& mail) {
		// An empty end is let through; only a text that is there but cannot be parsed is refused.
		if (!mail.remainTime.empty() && !Util::TryDateTimeParse(mail.remainTime))
			throw std::runtime_error("a mail whose end cannot be read");
		Util::CheckRewards(mail.assetList);
		ExtensionMethods::SetAmount(mail.assetList);
		mailList.push_back(std::make_unique<MailInfo>(std::move(mail)));
	});
}

void Util::SendMail(UserData& player, std::string title, std::vector<AssetInfoClass> rewards) {
	MailInfoClass mail;
	mail.title = std::move(title);
	mail.assetList = std::move(rewards);
	player.Get<MailData>().AddMail(std::move(mail));
}

void Util::SendMails(UserData& player, const std::string& title, std::span<const AssetInfoClass> rewards) {
	constexpr size_t ofAMail = 3;
	// Seven rewards make mails of 3, 3 and 1; an empty list sends none.
	for (; !rewards.empty(); rewards = rewards.subspan(std::min(ofAMail, rewards.size()))) {
		const auto some = rewards.first(std::min(ofAMail, rewards.size()));
		SendMail(player, title, {some.begin(), some.end()});
	}
}
