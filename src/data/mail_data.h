#pragma once

#include "data/mail_record.h"
#include "data/save_part.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// A mail in the player's mailbox. A claim takes the rewards out of its list that the player got; what did not fit
// stays.
class MailInfo : public Object, public MailInfoClass {
public:
	explicit MailInfo(MailInfoClass mail = {}) : MailInfoClass(std::move(mail)) {}
	~MailInfo() override { Leave(); }

	// "1d 5h", or "-" when it has expired.
	std::string GetRemainTime() const;
};

// The player's mailbox: rewards that wait until they are claimed. It is a part of the save; the server keeps no other
// copy.
class MailData : public SavePart {
public:
	static constexpr int32_t daysToKeep = 7;

	using SavePart::SavePart;

	// Every mail arrives this way. It counts from now, whatever times it has.
	void AddMail(MailInfoClass mail, int32_t days = daysToKeep);
	// Adds what the server sent. A mail that this client cannot read waits in the save for one that can.
	void AddMails(SafeList<MailInfoClass> mails);
	// For a mail of which everything was claimed.
	void DeleteMail(MailInfo* mail);
	// Deletes the expired ones. The mailbox does it when it opens, so nothing goes before the player's eyes.
	void UpdateMailList();

	// For display: the mail that expires last comes first.
	std::vector<MailInfo*> GetSortedMailList() const;

	void Loaded() override;

protected:
	std::string Write() override { return Whole(mailList); }
	void Read(const std::string& text) override;

private:
	std::vector<std::unique_ptr<MailInfo>> mailList; // as they arrived
};

namespace Util {

// Puts rewards into the player's mailbox.
void SendMail(UserData& player, std::string title, std::vector<AssetInfoClass> rewards);
// The same in several mails, with three rewards in each.
void SendMails(UserData& player, const std::string& title, std::span<const AssetInfoClass> rewards);

} // namespace Util
