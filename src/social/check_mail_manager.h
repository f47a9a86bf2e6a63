#pragma once

#include "data/mail_record.h"
#include "engine/task.h"
#include "foundation/singleton.h"

struct ClaimedGoods;
struct ReplyUnread;

// Fetches what waits on the server for the player, every 10 s, and puts it into the mailbox: mails, and the goods that
// the link claims.
class CheckMailManager : public Singleton<CheckMailManager> {
public:
	// Starts it, once.
	void Init();

private:
	Task<> Poll();
	void DoCheckMail();
	void TakeList(const SafeList<MailInfoClass>* reply);
	void DeleteOnServer();
	void TakeMails(const ReplyUnread* reply);
	void TakeGoods(ClaimedGoods& goods);

	bool inited = false;
	bool isWaiting = false;           // for a reply
	SafeList<MailInfoClass> mailList; // the server listed them and has not yet confirmed that it deleted them
};
