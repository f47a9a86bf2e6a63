#include "server/goods.h"

void Goods::AddMail(std::string_view mail) {
	database.Do("INSERT INTO mail (account, text) VALUES (?, ?)", account, mail);
}

std::vector<std::string> Goods::ListMails() {
	database.Do("UPDATE mail SET listed = (takenBy = 0) WHERE account = ? AND listed <> (takenBy = 0)", account);
	std::vector<std::string> mails;
	Rows rows = database.Read("SELECT text FROM mail WHERE account = ? AND listed ORDER BY id", account);
	while (rows.Next())
		mails.push_back(rows.Text(0));
	return mails;
}

void Goods::TakeListedMails(int64_t request) {
	database.Do("UPDATE mail SET takenBy = ? WHERE account = ? AND listed AND takenBy = 0", request, account);
	if (request == 0)
		database.Do("DELETE FROM mail WHERE account = ? AND listed", account);
}

void Goods::Settle(int64_t save) {
	database.Do("DELETE FROM mail WHERE account = ? AND takenBy > 0 AND takenBy < ?", account, save);
}

void Goods::TakeBackAll() {
	database.Do("UPDATE mail SET takenBy = 0 WHERE account = ? AND takenBy > 0", account);
}

void Goods::TakeBackMissed(int64_t request) {
	database.Do("UPDATE mail SET takenBy = 0 WHERE account = ? AND takenBy BETWEEN ? AND ?", account, request - 9999,
	            request - 1);
}
