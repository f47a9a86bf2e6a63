#include "server/goods.h"

#include <limits>

namespace {

// What a request did that the client has to save. Each statement gets the account, and the first and the last number
// of the requests that it is about.
struct OpenAct {
	const char* settle = nullptr;
	const char* takeBack = nullptr;
	const char* takeBackMissed = nullptr; // of what stands, even if the client dies before its save
};
constexpr OpenAct openActs[] = {
    {"DELETE FROM mail WHERE account = ? AND takenBy BETWEEN ? AND ?",
     "UPDATE mail SET takenBy = 0 WHERE account = ? AND takenBy BETWEEN ? AND ?"},
    {"UPDATE rating SET reward = -1 WHERE account = ? AND reward BETWEEN ? AND ?",
     "UPDATE rating SET reward = 0 WHERE account = ? AND reward BETWEEN ? AND ?"},
    // The founder's save record names it.
    {nullptr, "DELETE FROM saved WHERE account = ?1 AND part = 0 AND key IN ('38', '39', '40') AND "
              "EXISTS (SELECT * FROM guild WHERE founder = ?1 AND request BETWEEN ?2 AND ?3)"},
    {"UPDATE guild SET request = 0 WHERE founder = ? AND request BETWEEN ? AND ?",
     "DELETE FROM guild WHERE founder = ? AND request BETWEEN ? AND ?"},
    {"UPDATE auction SET listedBy = 0 WHERE account = ? AND listedBy BETWEEN ? AND ?",
     "DELETE FROM auction WHERE account = ? AND listedBy BETWEEN ? AND ?"},
    {"UPDATE auction SET boughtBy = 0 WHERE buyer = ? AND boughtBy BETWEEN ? AND ?",
     "UPDATE auction SET boughtBy = 0, sale = 0, buyer = 0, buyerName = '' WHERE buyer = ? AND boughtBy BETWEEN ? AND "
     "?"},
    {"UPDATE auction SET cancelled = -1 WHERE account = ? AND cancelled BETWEEN ? AND ?",
     "UPDATE auction SET cancelled = 0 WHERE account = ? AND cancelled BETWEEN ? AND ?"},
    {"UPDATE auction SET claimed = -1 WHERE account = ? AND claimed BETWEEN ? AND ?",
     "UPDATE auction SET claimed = 0 WHERE account = ? AND claimed BETWEEN ? AND ?"},
    {nullptr, nullptr,
     "UPDATE guild_fight SET result = -1, request = 0 WHERE attacker = ? AND result = 0 AND request BETWEEN ? AND ?"},
    {nullptr, nullptr, "DELETE FROM mail WHERE account = ? AND madeBy BETWEEN ? AND ?"},
    {nullptr, nullptr,
     "DELETE FROM rating WHERE account = ?1 AND rating = 1000 AND (type, season) IN (SELECT type, season FROM fight "
     "WHERE account = ?1 AND attacked = 0 GROUP BY type, season HAVING COUNT(*) = 1 AND MAX(result) = 0 AND "
     "MAX(request) BETWEEN ?2 AND ?3)"},
    {nullptr, nullptr, "DELETE FROM fight WHERE account = ? AND result = 0 AND request BETWEEN ? AND ?"},
};

} // namespace

void Goods::AddMail(std::string_view mail, int64_t madeBy) {
	database.Do("INSERT INTO mail (account, text, madeBy) VALUES (?, ?, ?)", account, mail, madeBy);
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
	for (const OpenAct& act : openActs)
		if (act.settle)
			database.Do(act.settle, account, 1, save - 1);
}

void Goods::TakeBackAll() {
	for (const OpenAct& act : openActs)
		if (act.takeBack)
			database.Do(act.takeBack, account, 1, std::numeric_limits<int64_t>::max());
}

void Goods::TakeBackMissed(int64_t request, int64_t lastChange) {
	constexpr int64_t afterAnswer = 10'000;
	if (lastChange <= request - afterAnswer || lastChange >= request)
		return;
	for (const OpenAct& act : openActs)
		if (const char* takeBack = act.takeBack ? act.takeBack : act.takeBackMissed)
			database.Do(takeBack, account, request - afterAnswer + 1, request - 1);
}
