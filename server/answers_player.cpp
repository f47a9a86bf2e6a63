/*
 * Signs a player in, hands out the save and takes it back. Loading chooses or creates the account,
 * gives it a new token, takes back goods and refreshes the record, and only then reads the parts,
 * so the client sees the result of all these steps. Saving stores the parts first and then settles
 * goods and refreshes the record. The key/value list also has rows of its own in the table prefab,
 * which StoreValues fills from both a save and a separate call.
 */
#include "data/save_bundle.h"
#include "engine/log.h"
#include "engine/utf8.h"
#include "server/goods.h"
#include "server/handlers.h"
#include "server/heartbeat.h"
#include "server/json_text.h"
#include "server/request.h"
#include "server/saved_parts.h"

#include <algorithm>
#include <map>
#include <set>

using enum eServerAPIType;

namespace {

constexpr int64_t mostPrefabEntries = 1000;
// Counted in characters, while the limit for a value, 256 << 10 or 262144, is in bytes.
constexpr int longestPrefabKey = 100;
constexpr size_t longestPrefabValue = 256 << 10;

// Four random numbers of 32 bits give 8 digits each, 32 in all. The lowest four bits come first,
// so 0x1234abcd becomes "dcba4321".
std::string NewToken(const std::function<uint32_t()>& chance) {
	static constexpr char digits[] = "0123456789abcdef";
	std::string token;
	for (int word = 0; word < 4; word++)
		for (uint32_t bits = chance(), digit = 0; digit < 8; digit++, bits >>= 4)
			token += digits[bits & 15];
	return token;
}

// The account that the client chose, else the one that was used last, else a new one. After a sign-out a client can
// still name an account of somebody else.
Account ChooseAccount(Request& request) {
	Accounts accounts(request.database);
	std::vector<Account> own = accounts.Of(request.From());
	std::erase_if(own, [&](const Account& account) { return account.server != request.mainServer; });
	// Searched only among the caller's accounts on this server, so any other number leads on to
	// the next choice instead of an error.
	const int64_t wanted = ReadNumber(request.envelope.userNo);
	const auto chosen = std::ranges::find(own, wanted, &Account::number);
	if (chosen != own.end())
		return *chosen;
	// Erasing keeps the order, so the front is still the account that was used last.
	if (!own.empty())
		return own.front();
	// Only the number is filled in. Whoever needs the rest of a new account must read it again, as
	// loadUserData does.
	return {accounts.Create(request.mainServer, request.From(), request.Now())};
}

// A record that makes no sense is left to the client.
void RefreshSavedRecord(const Request& request) {
	// The first JsonError ends the refreshing and is logged, but the load or save goes on. Other
	// exceptions pass through.
	try {
		for (const RefreshRecord refresh : RecordRefreshers())
			refresh(request);
	} catch (const JsonError& error) {
		Log::Error("The record of account " + std::to_string(request.account.number) + ": " + error.what());
	}
}

// Takes entries of the key/value list, of each only the first, and as many as there may be. Nothing else is ever
// deleted: a client that writes before it has loaded would wipe the rest. Tells whether all of them stay.
bool StoreValues(const Request& request, std::string_view list) {
	// Anything but a list is read as having no entries, and the result is then false.
	bool areGood = JsonText::Is('[', list);
	std::set<std::pair<std::string, int64_t>> seen;
	for (const std::string_view entry : areGood ? JsonText::Elements(list) : std::vector<std::string_view>()) {
		const std::string_view name = JsonText::Find(entry, "0"), value = JsonText::Find(entry, "2");
		// A name that is not a JSON string is not parsed. The key stays empty, and the entry fails
		// the check below.
		const std::string key = name.starts_with('"') ? Util::Deserialize<std::string>(name).value() : "";
		const int64_t kind = JsonText::Number(JsonText::Find(entry, "1"));
		const bool isGood =
		    name.starts_with('"') && Utf8::Count(key) <= longestPrefabKey && value.size() <= longestPrefabValue;
		// A bad entry spoils the result but not the entries around it, which are still stored.
		areGood &= isGood;
		// Key and kind together name an entry: of two with the key "a" and kind 1 the first wins,
		// while "a" with kind 2 is another entry. A row is not written when its value is
		// unchanged. A missing value becomes "null", so that the list stays valid JSON when it is
		// read out.
		if (isGood && seen.emplace(key, kind).second)
			request.database.Do("INSERT INTO prefab (account, key, kind, value) VALUES (?, ?, ?, ?) "
			                    "ON CONFLICT (account, key, kind) DO UPDATE SET value = excluded.value "
			                    "WHERE value <> excluded.value",
			                    request.account.number, key, kind, value.empty() ? "null" : value);
	}
	const bool areTooMany = request.database.ReadNumber("SELECT COUNT(*) FROM prefab WHERE account = ?",
	                                                    request.account.number) > mostPrefabEntries;
	// Keeps the entries with the lowest ids, and an update does not change an id. With 1003 rows
	// the inner query finds the 1000th, and the three after it go.
	if (areTooMany)
		request.database.Do("DELETE FROM prefab WHERE account = ?1 AND id > "
		                    "(SELECT id FROM prefab WHERE account = ?1 ORDER BY id LIMIT 1 OFFSET ?2 - 1)",
		                    request.account.number, mostPrefabEntries);
	return areGood && !areTooMany;
}

} // namespace

const Handler loadUserData(LoadUserData, Handler::TokenIgnored, [](Request& request) {
	// An empty userID marks a deleted account, so a new one must not be made with it.
	if (request.envelope.userID.empty())
		throw Refusal{Refusal::unreadable};
	const Account account = ChooseAccount(request);
	// Checked before Use, so a refused load leaves the account's token as it was.
	if (account.blockEnd > request.Now())
		throw Refusal{Refusal::blocked};
	const std::string token = NewToken(request.server.chance);
	Accounts(request.database).Use(account.number, token, request.Now());
	Goods(request.database, account.number).TakeBackAll();
	// The incoming request was accepted without a token, so a new one is made with the account
	// chosen here. That is read again because Use has just been called for it.
	RefreshSavedRecord({request.database, request.server, request.envelope, request.now, request.mainServer,
	                    Accounts(request.database).WithNumber(account.number), 0});

	// Read only after the goods and the record are dealt with, or the client would get older
	// texts.
	const SavedParts parts(request.database, account.number);
	SaveDataClass bundle;
	for (int part = 0; part < SavedParts::count; part++)
		bundle.parts[size_t(part)] = parts.Text(part, token);
	return Util::Serialize(bundle);
});

const Handler saveUserData(SaveUserData, Handler::Changes, [](Request& request) {
	SavedParts parts(request.database, request.account.number);
	// A later version of the game can have parts that this server does not know.
	const auto bundle = Util::Deserialize<std::map<int32_t, std::string>>(request.envelope.data);
	if (!bundle)
		throw Refusal{Refusal::unreadable};
	// Parts are taken in rising order of their numbers. The first that cannot be saved ends the
	// request with a refusal, before goods are settled.
	for (const auto& [part, text] : *bundle) {
		if (parts.Save(part, text))
			continue;
		Log::Error("A save of account " + std::to_string(request.account.number) + " is refused: part " +
		           std::to_string(part) + " cannot be read");
		throw Refusal{Refusal::unreadable};
	}
	// They lie in a list of their own, and must not keep the rest out.
	if (const auto values = bundle->find(SavedParts::values); values != bundle->end())
		(void)StoreValues(request, values->second);
	Goods(request.database, request.account.number).Settle(request.number);
	RefreshSavedRecord(request);
	return "";
});

const Handler getServerPrefabData(GetServerPrefabData, [](Request& request) {
	std::vector<std::string> entries;
	Rows rows = request.database.Read("SELECT key, kind, value FROM prefab WHERE account = ? ORDER BY id",
	                                  request.account.number);
	// The members are the ones that StoreValues reads. The key needs its quotes back, while kind
	// and value are JSON as they are: {"0":"a","1":1,"2":5}.
	while (rows.Next())
		entries.push_back(JsonText::Object({JsonText::Pair("0", Util::Serialize(rows.Text(0))),
		                                    JsonText::Pair("1", rows.Text(1)), JsonText::Pair("2", rows.Text(2))}));
	return JsonText::List(entries);
});

const Handler setServerPrefabDataOrg(SetServerPrefabDataOrg, Handler::Changes, [](Request& request) {
	// Unlike a save, this call tells the client when an entry was bad or did not fit.
	if (!StoreValues(request, request.envelope.data))
		throw Refusal{Refusal::unreadable};
	return "";
});

const Handler checkMail(CheckMail, [](Request& request) {
	// Runs before the listing, so mails written now are already in this reply.
	for (const WriteMails write : MailWriters())
		write(request);
	return JsonText::List(Goods(request.database, request.account.number).ListMails());
});

const Handler deleteMail(DeleteMail, Handler::Changes, [](Request& request) {
	Goods(request.database, request.account.number).TakeListedMails(request.number);
	return "";
});
