/*
 * Keeps the accounts in the database: finds them by caller, token or number, creates, copies and
 * deletes them, and guards their nicknames. An account is a row in the account table plus its
 * saved parts, which Create writes and Copy replaces with those of another account. A row with an
 * empty userID is what remains of a deleted account, and lookups by caller pass over it. Nicknames
 * are stored and compared as keys made by NameKey, so differences of case do not count.
 */
#include "server/accounts.h"

#include "data/user_save_record.h"
#include "engine/utf8.h"
#include "foundation/names.h"
#include "server/database.h"
#include "server/goods.h"
#include "server/saved_parts.h"

#include <algorithm>
#include <cwctype>

#include <locale.h>

namespace {

// Server 3 begins at 350001 and has 100,000 numbers, up to 450000, before those of server 4 begin
// at 450001.
constexpr int numbersOfServer = 100000;
constexpr int numbersBeforePlayers = 50000;
constexpr int longestNickname = 40;

// The first save of a village. Without it the village would stand at level 0, with an empty bag.
constexpr std::string_view newVillage =
    R"({"0":{"o":"0"},"1":{"o":"0"},"2":{"o":"1"},"3":{"o":"0"},"4":{"o":"1"},"5":{"o":"0"},"6":{"o":"0"},)"
    R"("7":{"o":"0"},"8":[],"9":[],"10":[null,null,null,null]})";

bool IsNickname(std::string_view text) {
	const int letters = Utf8::Count(text);
	// The cast matters: where char is signed, the bytes of letters beyond ASCII are negative and
	// would pass for spaces. Control characters are refused along with the space.
	const bool hasSpace = std::ranges::any_of(text, [](char letter) { return uint8_t(letter) <= ' '; });
	return letters >= 1 && letters <= longestNickname && !hasSpace && !Util::CheckingSpecialText(text);
}

// Of rows with all columns of the table, in their order.
std::vector<Account> ReadAccounts(Rows rows) {
	std::vector<Account> accounts;
	// Columns are read by position and fill the members of Account in order, so a change to the
	// order of either has to be followed here.
	while (rows.Next())
		accounts.push_back({int32_t(rows.Number(0)), int32_t(rows.Number(1)), rows.Text(2), rows.Text(3), rows.Text(4),
		                    rows.Text(5), rows.Text(6), rows.Number(12), int32_t(rows.Number(13))});
	return accounts;
}

} // namespace

// Writes each letter as the number of its lower-case form followed by a space, so "Ab" and "aB"
// both give "97 98 ". The space keeps neighbouring numbers apart. If the locale cannot be had,
// letters keep their case. Stored nicknames have this form, so changing it would stop them from
// matching.
std::string NameKey(std::string_view name) {
	static const locale_t allLetters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
	std::string key;
	while (!name.empty()) {
		const wint_t letter = wint_t(Utf8::Take(name));
		key += std::to_string(allLetters ? towlower_l(letter, allLetters) : letter) + ' ';
	}
	return key;
}

// An empty userID belongs to nobody, not even to a caller whose own is empty. The userSID counts
// only if it is not empty, as otherwise accounts without one would match each other's callers. The
// query in Of keeps the same rule.
bool Account::BelongsTo(const Caller& caller) const {
	return !userID.empty() && (userID == caller.userID || (!userSID.empty() && userSID == caller.userSID));
}

std::vector<Account> Accounts::Of(const Caller& caller) const {
	return ReadAccounts(database.Read("SELECT * FROM account WHERE userID <> '' AND "
	                                  "(userID = ?1 OR (userSID = ?2 AND ?2 <> '')) ORDER BY lastUse DESC",
	                                  caller.userID, caller.userSID));
}

Account Accounts::WithToken(std::string_view token) const {
	const std::vector<Account> found = ReadAccounts(database.Read("SELECT * FROM account WHERE token = ?", token));
	return found.empty() ? Account() : found.front();
}

Account Accounts::WithNumber(int32_t number) const {
	const std::vector<Account> found = ReadAccounts(database.Read("SELECT * FROM account WHERE number = ?", number));
	return found.empty() ? Account() : found.front();
}

std::vector<Account> Accounts::All() const {
	return ReadAccounts(database.Read("SELECT * FROM account WHERE userID <> '' ORDER BY number"));
}

int32_t Accounts::Create(int32_t server, const Caller& caller, std::string_view now) {
	// Rows of deleted accounts count too, since Delete puts them back, so the highest number is
	// not given out twice.
	const int64_t last = database.ReadNumber("SELECT MAX(number) FROM account WHERE server = ?", server);
	const int32_t number = int32_t(std::max<int64_t>(last, server * numbersOfServer + numbersBeforePlayers)) + 1;
	database.Do("INSERT INTO account (number, server, userID, userSID, created) VALUES (?, ?, ?, ?, ?)", number, server,
	            caller.userID, caller.userSID, now);

	UserSaveDataOrgClass record;
	record.no = number;
	record.portraitIndex = 1;
	if (const auto amounts = database.ReadText("SELECT value FROM setting WHERE name = 'newPlayerAmounts'"))
		record.asset = Util::Deserialize<decltype(record.asset)>(*amounts).value();
	record.server = server;
	record.myPvPInfo.rating.fill(firstRating);
	record.myPvPInfo.ranking.fill(MyPvPInfoClass::notRanked);
	record.createDate = now;

	SavedParts parts(database, number);
	parts.Overwrite(SavedParts::record, Util::Serialize(record));
	parts.Overwrite(SavedParts::dungeons, "[]");
	parts.Overwrite(SavedParts::village, newVillage);
	return number;
}

void Accounts::Use(int32_t number, std::string_view token, std::string_view now) {
	// lastUse is a running number, not a time: if the highest is 41, this account gets 42 and
	// comes first in Of. The new token replaces the old one, which no longer finds the account.
	database.Do("UPDATE account SET token = ?, lastLogin = ?, lastChange = 0, "
	            "lastUse = (SELECT MAX(lastUse) + 1 FROM account) WHERE number = ?",
	            token, now, number);
	database.Do("DELETE FROM reply WHERE account = ?", number);
}

// What others had a part in goes back to them, then everything of the account goes. What stays is its number, which
// nobody gets again, and the token, by which a client that missed the answer may ask once more.
void Accounts::Delete(int32_t number) {
	Goods(database, number).TakeBackAll();
	// Server and token are read before the row goes, because the row put in its place needs them.
	// The nickname's key is not carried over, so the name becomes free.
	const auto server = database.ReadNumber("SELECT server FROM account WHERE number = ?", number);
	const std::string token = database.ReadText("SELECT token FROM account WHERE number = ?", number).value_or("");
	database.Do("DELETE FROM account WHERE number = ?", number);
	database.Do("INSERT INTO account (number, server, userID, userSID, created, token) VALUES (?, ?, '', '', '', ?)",
	            number, server, token);
}

int32_t Accounts::Copy(int32_t number, std::string_view now) {
	const auto original = ReadAccounts(database.Read("SELECT * FROM account WHERE number = ?", number));
	// An unknown number gives 0 and creates nothing.
	if (original.empty())
		return 0;
	const int32_t copy = Create(original[0].server, {original[0].userID, original[0].userSID}, now);
	// Create has already written the parts of a new player; they must go first, or the copy would
	// have both sets.
	database.Do("DELETE FROM saved WHERE account = ?", copy);
	database.Do("INSERT INTO saved (account, part, key, text) "
	            "SELECT ?, part, key, text FROM saved WHERE account = ? ORDER BY id",
	            copy, number);
	database.Do("INSERT INTO prefab (account, key, kind, value) "
	            "SELECT ?, key, kind, value FROM prefab WHERE account = ? ORDER BY id",
	            copy, number);
	SavedParts parts(database, copy);
	// The copied record still carries the number and nickname of the original. The copy gets its
	// own number and starts without a name.
	parts.SetMember(&UserSaveDataOrgClass::no, Util::Serialize(copy));
	parts.SetMember(&UserSaveDataOrgClass::nickName, "\"\"");
	parts.SetMember(&UserSaveDataOrgClass::settingNickname, "0");
	return copy;
}

bool Accounts::HasNickname(int32_t server, std::string_view nickname) const {
	return database.ReadNumber("SELECT COUNT(*) FROM account WHERE server = ? AND nickname = ?", server,
	                           NameKey(nickname)) > 0;
}

bool Accounts::IsNicknameTaken(int32_t number, int32_t server, std::string_view nickname) const {
	const std::string key = NameKey(nickname);
	// The player's own row is left out, so someone called "Ab" can change to "AB" although both
	// have the same key.
	if (database.ReadNumber("SELECT COUNT(*) FROM account WHERE server = ? AND nickname = ? AND number <> ?", server,
	                        key, number) > 0)
		return true;
	// Who has had such a name from before keeps it.
	return isNameReserved && isNameReserved(nickname) &&
	       database.ReadNumber("SELECT COUNT(*) FROM account WHERE number = ? AND nickname = ?", number, key) == 0;
}

bool Accounts::TakeNickname(int32_t number, std::string_view nickname) {
	const auto server = database.ReadNumber("SELECT server FROM account WHERE number = ?", number);
	// A refused name leaves the row as it was. The server comes from the account itself, as names
	// have to be unique within one server only.
	if (!IsNickname(nickname) || IsNicknameTaken(number, int32_t(server), nickname))
		return false;
	database.Do("UPDATE account SET nickname = ? WHERE number = ?", NameKey(nickname), number);
	return true;
}
