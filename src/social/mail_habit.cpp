/*
 * A habit that empties the mailbox: Play claims all mails and adds up how many have gone, Tell
 * reports that sum, and Describe writes out the mails that are still there.
 */
#include "data/habit.h"
#include "data/mail_data.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "social/mail_claims.h"

namespace {

// Claims everything that waits.
class MailHabit : public Habit {
public:
	void Play(UserData& player) override {
		MailData& mailbox = player.Get<MailData>();
		const size_t waiting = mailbox.GetSortedMailList().size();
		Util::ClaimAllMails(player);
		// Mails are counted, not rewards. With 10 before and 3 after, 7 are added; one that was
		// emptied only in part is still listed and does not count.
		claimed += waiting - mailbox.GetSortedMailList().size();
	}

	std::string Tell(const UserData&) const override { return Format("mails {0}", claimed); }

	std::string Describe(const UserData& player) const override {
		std::string text;
		for (const MailInfo* mail : player.Get<MailData>().GetSortedMailList())
			text += Format("mail {0}\n", Util::Serialize<MailInfoClass>(*mail));
		return text;
	}

private:
	size_t claimed = 0;
};

const bool known = Habit::Add<MailHabit>("Mail", 5);

} // namespace
