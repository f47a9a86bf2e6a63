/*
 * Hands out mails and follows them until the client has saved. A taken mail keeps its row, marked
 * with the number of the request that took it; Settle deletes it, and the two TakeBack methods
 * free it again. These three run the statements of all entered OpenAct records, so goods from
 * other files go the same way.
 */
#include "server/goods.h"

#include "net/envelope.h"

#include <limits>

// Made at the first call, because OpenActs objects in several files enter themselves before main,
// in no fixed order among the files.
static std::vector<OpenAct>& AllOpenActs() {
	static std::vector<OpenAct> acts;
	return acts;
}

OpenActs::OpenActs(std::initializer_list<OpenAct> acts) {
	AllOpenActs().insert(AllOpenActs().end(), acts);
}

static const OpenActs ofMails{
    {.settle = "DELETE FROM mail WHERE account = ? AND takenBy BETWEEN ? AND ?",
     .takeBack = "UPDATE mail SET takenBy = 0 WHERE account = ? AND takenBy BETWEEN ? AND ?"},
    {.takeBackMissed = "DELETE FROM mail WHERE account = ? AND madeBy BETWEEN ? AND ?"},
};

void Goods::AddMail(std::string_view mail, int64_t madeBy) {
	database.Do("INSERT INTO mail (account, text, madeBy) VALUES (?, ?, ?)", account, mail, madeBy);
}

std::vector<std::string> Goods::ListMails() {
	// Freezes what this list shows: a mail added later is not marked as listed, so TakeListedMails
	// leaves it alone.
	database.Do("UPDATE mail SET listed = (takenBy = 0) WHERE account = ? AND listed <> (takenBy = 0)", account);
	std::vector<std::string> mails;
	Rows rows = database.Read("SELECT text FROM mail WHERE account = ? AND listed ORDER BY id", account);
	while (rows.Next())
		mails.push_back(rows.Text(0));
	return mails;
}

void Goods::TakeListedMails(int64_t request) {
	// With request 0 this changes nothing, and the listed mails are deleted below instead of
	// waiting for a save.
	database.Do("UPDATE mail SET takenBy = ? WHERE account = ? AND listed AND takenBy = 0", request, account);
	if (request == 0)
		database.Do("DELETE FROM mail WHERE account = ? AND listed", account);
}

void Goods::Settle(int64_t save) {
	// A save with number 12 settles requests 1 to 11. The range starts at 1 because 0 marks a mail
	// that nobody took.
	for (const OpenAct& act : AllOpenActs())
		if (act.settle)
			database.Do(act.settle, account, 1, save - 1);
}

void Goods::TakeBackAll() {
	for (const OpenAct& act : AllOpenActs())
		if (act.takeBack)
			database.Do(act.takeBack, account, 1, std::numeric_limits<int64_t>::max());
}

void Goods::TakeBackMissed(int64_t request, int64_t lastChange) {
	// If the step were 10, request 25 would take a last change of 16 to 24 as missed, and 15 or
	// less as answered. The statements below then get that same range, 16 to 24.
	if (lastChange <= request - Util::stepAfterAnswer || lastChange >= request)
		return;
	for (const OpenAct& act : AllOpenActs())
		if (const char* takeBack = act.takeBack ? act.takeBack : act.takeBackMissed)
			database.Do(takeBack, account, request - Util::stepAfterAnswer + 1, request - 1);
}
