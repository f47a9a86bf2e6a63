/*
 * Lets an operator steer the running server, by a page of forms and the commands behind them.
 * Control::Do finds a command by its name, Run reads the JSON into the command's struct, and that
 * struct's own Run changes the database or the server's memory and returns the text of the reply.
 * A command fails by throwing, which Do turns into a status after undoing its database changes.
 * The page is made from the same table of commands, followed by the accounts, the latest requests
 * and the clients' errors.
 */
#include "server/control.h"

#include "data/mail_record.h"
#include "foundation/format.h"
#include "server/goods.h"
#include "server/saved_parts.h"

#include <algorithm>
#include <cstdio>
#include <random>

namespace {

// The kind under which StoreCommand writes and reads its entries. Entries with the same key but
// another kind are not touched.
constexpr int textPrefab = 1;

// A deleted account still has its number but an empty userID, so it counts as not found. Commands
// that change an account call this before they do so.
void CheckAccount(GameServer& server, int32_t number) {
	if (server.GetDatabase().ReadNumber("SELECT COUNT(*) FROM account WHERE number = ? AND userID <> ''", number) == 0)
		throw Refusal{Refusal::notFound};
}

// -- the commands, each with what its JSON holds

// Sets the server's time or shifts it, or lets it stand still until the next shift. Without all of these it follows the
// machine's again.
struct ClockCommand {
	std::string time;
	int64_t shift = 0; // seconds
	bool hold = false;
	FIELDS(ClockCommand, KeysByName(), time, shift, hold)

	std::string Run(GameServer& server) const {
		// A shift alone does not come here, so a clock that stands still goes on standing at its
		// new time.
		if (hold || (time.empty() && shift == 0))
			server.HoldClock(hold);
		// The clock without its offset. A new time is measured from here and not from the shifted
		// clock: at 10:00 with an offset of 3600, asking for 12:00 gives 7200.
		const DateTime machineTime = server.ClockTime() - std::chrono::seconds(server.ClockOffset());
		// A readable time wins over a shift. Shifts add up, so 3600 sent twice gives 7200, and
		// holding without a shift keeps the offset. Only a command without any of the three sets
		// it to 0.
		if (const auto newTime = Util::TryDateTimeParse(time))
			server.SetClockOffset((*newTime - machineTime).count());
		else if (!time.empty())
			throw Refusal{Refusal::unreadable};
		else
			server.SetClockOffset(shift == 0 && !hold ? 0 : server.ClockOffset() + shift);
		return Util::ToTimeText(server.ClockTime());
	}
};

// The members that the JSON can hold come from Fault. Each command adds to the list, so faults
// sent earlier stay in it.
struct FaultCommand : Fault {
	std::string Run(GameServer& server) const {
		server.faults.faults.push_back(*this);
		return "";
	}
};

// Works like FaultCommand, on the list of changed replies.
struct ReplyCommand : ReplyChange {
	std::string Run(GameServer& server) const {
		server.faults.replies.push_back(*this);
		return "";
	}
};

// Reads a stored text, or puts another in its place.
struct StoreCommand {
	int32_t account = 0;
	// Optional, since 0 is a valid part and must differ from naming none.
	std::optional<int32_t> part; // of the save
	std::string key;             // of the key/value list, when no part is named
	// Optional, since an empty text is one that can be stored, while no text means only reading.
	std::optional<std::string> text;
	FIELDS(StoreCommand, KeysByName(), account, part, key, text)

	std::string Run(GameServer& server) const {
		CheckAccount(server, account);
		Database& database = server.GetDatabase();
		// A part wins over a key when both are given. Its number is checked first, because the
		// client of this command can send any.
		if (part) {
			if (*part < 0 || *part >= SavedParts::count)
				throw Refusal{Refusal::notFound};
			SavedParts parts(database, account);
			if (text)
				parts.Overwrite(*part, *text);
			// Read back after the change, so the reply shows what is stored now.
			return parts.Text(*part);
		}
		// The list holds JSON values, so the text is stored with quotes and escapes, and these are
		// taken off again for the reply. A key without an entry gives an empty reply.
		if (text)
			database.Do("INSERT INTO prefab (account, key, kind, value) VALUES (?, ?, ?, ?) "
			            "ON CONFLICT DO UPDATE SET value = excluded.value",
			            account, key, textPrefab, Util::Serialize(*text));
		const auto value = database.ReadText("SELECT value FROM prefab WHERE account = ? AND key = ? AND kind = ?",
		                                     account, key, textPrefab);
		return Util::Deserialize<std::string>(value.value_or("")).value_or("");
	}
};

// One thing that a mail brings. MailCommand copies it member by member into the mail's own record.
struct Grant {
	eAssetType assetType = eAssetType::Jewel;
	int64_t amount = 0;
	int32_t itemID = 0;
	int32_t itemQuility = 0;
	FIELDS(Grant, KeysByName(), assetType, amount, itemID, itemQuility)
};

// Puts a mail into the account's waiting ones.
struct MailCommand {
	int32_t account = 0;
	std::string title;
	std::vector<Grant> grants;
	FIELDS(MailCommand, KeysByName(), account, title, grants)

	std::string Run(GameServer& server) const {
		CheckAccount(server, account);
		MailInfoClass mail;
		mail.title = title;
		mail.date = Util::ToTimeText(server.Now());
		// Holds the moment when the mail ends, not a length of time. It follows the server's time,
		// so a mail of 2030-01-01 ends on 2030-01-08.
		mail.remainTime = Util::ToTimeText(server.Now() + std::chrono::days(7));
		// Without grants the mail has an empty list and brings only its title.
		for (const Grant& grant : grants) {
			AssetInfoClass& asset = mail.assetList.emplace_back();
			asset.assetType = grant.assetType;
			asset.amount = grant.amount;
			asset.itemID = grant.itemID;
			asset.itemQuility = grant.itemQuility;
		}
		Goods(server.GetDatabase(), account).AddMail(Util::Serialize(mail));
		return "";
	}
};

// What the next heartbeats tell every client; nothing without any values.
struct MessageCommand {
	eSystemPopupType popup = eSystemPopupType::None;
	int32_t id = 0;
	std::string title, content, button, startTime, finishTime;
	std::string minVersion, latestVersion; // "3.1.1"
	std::string releaseBlockDate;
	FIELDS(MessageCommand, KeysByName(), popup, id, title, content, button, startTime, finishTime, minVersion,
	       latestVersion, releaseBlockDate)

	std::string Run(GameServer& server) const {
		// Replaces the whole announcement, so a member left out of the JSON goes back to its
		// default instead of keeping its former value. Without a version checkConnect returns the
		// client's own.
		server.state.announcement = {id,
		                             {popup, title, content, button, startTime, finishTime},
		                             ReadVersion(minVersion),
		                             ReadVersion(latestVersion),
		                             releaseBlockDate};
		return "";
	}

	// All three numbers are needed: "3.2.1" gives build 3, major 2 and minor 1, while "3.2" or an
	// empty text gives no version.
	static std::optional<Version> ReadVersion(const std::string& text) {
		Version version;
		if (sscanf(text.c_str(), "%d.%d.%d", &version.buildVersion, &version.majorVersion, &version.minorVersion) != 3)
			return std::nullopt;
		return version;
	}
};

// Closes all servers.
struct MaintenanceCommand {
	bool on = false;
	std::string end;
	FIELDS(MaintenanceCommand, KeysByName(), on, end)

	std::string Run(GameServer& server) const {
		// Switched off it is "", which sorts before every time. Switched on it is the given end,
		// or never without one. Handlers compare it with the present time, so maintenance with an
		// end stops by itself.
		server.state.maintenanceEnd = !on ? "" : end.empty() ? never : end;
		return server.state.maintenanceEnd;
	}
};

struct BlockCommand {
	int32_t account = 0;
	bool on = false;
	std::string end;
	FIELDS(BlockCommand, KeysByName(), account, on, end)

	std::string Run(GameServer& server) const {
		CheckAccount(server, account);
		// The end is chosen as for maintenance: "" lifts the block, and a block without an end
		// gets never.
		server.GetDatabase().Do("UPDATE account SET blockEnd = ? WHERE number = ?",
		                        !on           ? ""
		                        : end.empty() ? never
		                                      : end,
		                        account);
		// The save has a mark of its own for a block, which has to change together with the row.
		SavedParts(server.GetDatabase(), account).SetMember(&UserSaveDataOrgClass::blocked, on ? "1" : "0");
		return "";
	}
};

// Copies or deletes one. The reply lists all: number, server and nickname.
struct AccountCommand {
	// 0 stands for no account, both here and in remove, so an empty command only lists.
	int32_t copy = 0;
	int32_t remove = 0;
	FIELDS(AccountCommand, KeysByName(), copy, remove)

	std::string Run(GameServer& server) const {
		Accounts accounts(server.GetDatabase());
		// Copying comes first, so the same number in both members leaves the copy in place of the
		// account.
		if (copy != 0) {
			CheckAccount(server, copy);
			accounts.Copy(copy, Util::ToTimeText(server.Now()));
		}
		if (remove != 0) {
			CheckAccount(server, remove);
			accounts.Delete(remove);
		}
		std::string list;
		for (const Account& account : accounts.All())
			list += Format("{0} {1} {2}\n", account.number, account.server,
			               SavedParts(server.GetDatabase(), account.number).Nickname());
		return list;
	}
};

// Makes other people do something now. Without the name of an act the reply lists all.
struct WorldCommand {
	int32_t account = 0;
	std::string act;
	FIELDS(WorldCommand, KeysByName(), account, act)

	std::string Run(GameServer& server) const {
		// Collects names until the act is found, and is dropped when it is. An act that no name
		// matches is refused, and an empty one gets the whole list.
		std::string list;
		for (const WorldAct& one : WorldActs()) {
			list.append(one.name).append("\n");
			if (one.name != act)
				continue;
			// Checked only once the act is known, so the list can be had without naming an
			// account.
			CheckAccount(server, account);
			const Account player = Accounts(server.GetDatabase()).WithNumber(account);
			const Envelope envelope;
			// An act takes a request as a handler does. No client sent this one, so its envelope
			// is empty and its number 0.
			one.run({server.GetDatabase(), server.state, envelope, server.Now(), player.server, player, 0});
			return "";
		}
		if (!act.empty())
			throw Refusal{Refusal::notFound};
		return list;
	}
};

// Other people live on the main servers from now on. What they and the server do then comes in the same way each time.
struct SeedCommand {
	uint32_t seed = 0;
	FIELDS(SeedCommand, KeysByName(), seed)

	std::string Run(GameServer& server) const {
		// Kept in the database as well, so the seed outlasts the running server.
		server.GetDatabase().Do("INSERT OR REPLACE INTO setting VALUES ('worldSeed', ?)", seed);
		server.state.game.reset(); // it remembers who they were
		// The generator lives inside the function and moves on with each call, hence mutable.
		// Tokens for sign-ins draw from it too, so any extra draw shifts all that follow.
		server.state.chance = [random = std::mt19937(seed)]() mutable { return uint32_t(random()); };
		return "";
	}
};

// JSON that cannot be read counts as one without members. The defaults of a struct therefore
// decide what an empty body does: account and world then just list.
template<class T>
std::string Run(GameServer& server, std::string_view json) {
	return Util::Deserialize<T>(json).value_or(T()).Run(server);
}

struct Command {
	std::string_view name;
	// Stands in the page between single quotes and unescaped, so it must not hold a single quote
	// itself.
	std::string_view example;
	std::string (*run)(GameServer& server, std::string_view json);
};

// Both the page and Control::Do go through this table, so a command needs a row here to be shown
// and to be found. Its name is also the id of its form and the end of the address that the form
// posts to.
constexpr Command commands[] = {
    {"clock", R"({"shift": 3600})", Run<ClockCommand>},
    {"fault", R"({"api": 6, "count": 1, "wait": 0, "status": 500, "close": false, "after": false})", Run<FaultCommand>},
    {"reply", R"({"api": 108, "count": 1, "text": "[]"})", Run<ReplyCommand>},
    {"store", R"({"account": 0, "part": 1})", Run<StoreCommand>},
    {"mail", R"({"account": 0, "title": "Hello", "grants": [{"assetType": 0, "amount": 100}]})", Run<MailCommand>},
    {"message", R"({"popup": 3, "id": 100, "title": "", "content": "Hello"})", Run<MessageCommand>},
    {"maintenance", R"({"on": true, "end": "2030-01-01 00:00:00"})", Run<MaintenanceCommand>},
    {"block", R"({"account": 0, "on": true, "end": "2030-01-01 00:00:00"})", Run<BlockCommand>},
    {"account", R"({"copy": 0, "remove": 0})", Run<AccountCommand>},
    {"world", R"({"account": 0, "act": "attack"})", Run<WorldCommand>},
    {"seed", R"({"seed": 1})", Run<SeedCommand>},
};

// -- the page

std::string ToHtml(std::string_view text) {
	// Made for text between tags, where "a<b" becomes "a&lt;b". Quotes stay as they are, so it
	// does not suit the value of an attribute.
	std::string html;
	for (const char letter : text) {
		if (letter == '<')
			html += "&lt;";
		else if (letter == '&')
			html += "&amp;";
		else
			html += letter;
	}
	return html;
}

// The name of the cell's tag goes in as it is, the texts through ToHtml. Closing tags are left
// out, which HTML allows for rows and cells.
std::string Row(const char* cell, const std::vector<std::string>& texts) {
	std::string row = "<tr>";
	for (const std::string& text : texts)
		row.append("<").append(cell).append(">").append(ToHtml(text));
	return row;
}

// Send posts the input of a form under the form's id and puts status and text into the element
// "reply". It sets textContent, so a reply is shown as plain text even when it holds markup.
constexpr std::string_view top = R"(<!doctype html><meta charset="utf-8"><title>Game server</title>
<style>
body { font: 14px sans-serif; margin: 2em; }
table { border-collapse: collapse; } td, th { text-align: left; padding: 2px 14px 2px 0; }
form { display: flex; gap: 8px; margin: 4px 0; } form b { width: 100px; } input { width: 700px; font-family: monospace; }
</style>
<script>
async function Send(form) {
	const reply = await fetch("/control/" + form.id, {method: "POST", headers: {"X-Control": "1"}, body: form.json.value});
	document.getElementById("reply").textContent = reply.status + " " + await reply.text();
}
</script>
<h1>Game server</h1><pre id="reply"></pre>)";

} // namespace

std::string Control::Page() {
	std::string page(top);
	// The JSON has double quotes, so the value of the input stands in single ones.
	for (const Command& command : commands)
		page += Format("<form id=\"{0}\" onsubmit=\"Send(this); return false\"><b>{0}</b>"
		               "<input name=\"json\" value='{1}'><button>Send</button></form>",
		               command.name, command.example);
	// The table is read anew for each page, so the result of a command shows after loading the
	// page again.
	page += "<h2>Accounts</h2><table>" + Row("th", {"number", "server", "nickname", "last login"});
	for (const Account& account : Accounts(server.GetDatabase()).All())
		page += Row("td", {std::to_string(account.number), std::to_string(account.server),
		                   SavedParts(server.GetDatabase(), account.number).Nickname(), account.lastLogin});
	page += "</table><h2>Requests</h2><table>" + Row("th", {"time", "API", "account", "data", "status", "ms"});
	for (const GameServer::RequestLine& line : server.lastRequests)
		page += Row("td", {line.time, line.api, std::to_string(line.account), std::to_string(line.dataSize),
		                   std::to_string(line.status), Util::DecimalText(line.milliseconds, 1)});
	page += "</table><h2>Errors of clients</h2><table>" + Row("th", {"time", "count", "version", "text"});
	for (Rows rows =
	         server.GetDatabase().Read("SELECT date, count, version, text FROM error ORDER BY date DESC LIMIT 50");
	     rows.Next();)
		page += Row("td", {rows.Text(0), rows.Text(1), rows.Text(2), rows.Text(3)});
	return page + "</table>";
}

ServerReply Control::Do(std::string_view name, std::string_view json) {
	// An unknown name returns before Begin, so there is no transaction to undo.
	const auto command = std::ranges::find(commands, name, &Command::name);
	if (command == std::end(commands))
		return {Refusal::notFound};
	Database& database = server.GetDatabase();
	ServerReply reply;
	// Running and committing share one try, so a failed commit is answered like a failed command.
	try {
		database.Begin();
		reply.text = command->run(server, json);
		database.Commit();
		return reply;
	} catch (const Refusal& refusal) {
		// A refusal brings its own status. Other exceptions become unreadable, with their message
		// as the text that the page shows.
		reply = {refusal.status};
	} catch (const std::exception& error) {
		reply = {Refusal::unreadable, error.what()};
	}
	// Reached only after an exception, since success has returned above. It undoes what the
	// command did in the database, not what it changed in the server's memory.
	database.Rollback();
	return reply;
}
