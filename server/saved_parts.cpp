/*
 * Splits an account's save into rows of the `saved` table and joins them again for loading. `Save`
 * and `Overwrite` both go through `Store`, which picks the part's rule and keeps the text whole,
 * entry by entry or member by member; the jewel log has a table of its own. In `Text` a row under
 * `wholeText` wins over the part's other rows. Nothing here opens a transaction, so a caller that
 * gets false from `Save` has to undo the rows already written.
 */
#include "server/saved_parts.h"

#include "foundation/record_json.h"
#include "server/accounts.h"
#include "server/json_text.h"

#include <algorithm>
#include <map>

namespace {

enum class Form { Unused, Record, Object, List, Items, Entries, Cards, Log };

struct PartRule {
	Form form;
	const char* key = nullptr; // what tells the entries apart
	const char* secondKey = nullptr;
};

// The position is the part's number, by which `Store` finds the rule, so the lines have to stay in
// this order.
constexpr PartRule rules[] = {
    {Form::Record},            // 0 save record
    {Form::Entries, "0"},      // 1 heroes
    {Form::Items},             // 2 inventory
    {Form::Object},            // 3 runes
    {Form::Entries, "5"},      // 4 artifacts
    {Form::Entries, "0"},      // 5 silver quests
    {Form::Entries, "0"},      // 6 dungeons
    {Form::List},              // 7 shop
    {Form::List},              // 8 mailbox
    {Form::Object},            // 9 achievements
    {Form::List},              // 10 missions
    {Form::Object},            // 11 daily quests
    {Form::Unused},            // 12 key/value list
    {Form::Entries, "0", "1"}, // 13 exploration map
    {Form::Log},               // 14 jewel log
    {Form::Cards, "0", "1"},   // 15 hero cards
    {Form::Entries, "0"},      // 16 miners
    {Form::Cards, "0", "1"},   // 17 miner cards
    {Form::Object},            // 18 village
};
static_assert(std::size(rules) == SavedParts::count, "the server would not keep a part without a rule");

// Whether a member of the save record belongs to the server.
bool IsOfServer(std::string_view key) {
	using Record = UserSaveDataOrgClass;
	// Built once from the member pointers, so the keys come from the record's own field list.
	static const std::string keys[] = {
	    SavedParts::Key(&Record::no),
	    SavedParts::Key(&Record::badgeLevel),
	    SavedParts::Key(&Record::saveToken),
	    SavedParts::Key(&Record::attendanceCount),
	    SavedParts::Key(&Record::canGetTodayAttendanceReward),
	    SavedParts::Key(&Record::guildNo),
	    SavedParts::Key(&Record::guildName),
	    SavedParts::Key(&Record::guildMark),
	    SavedParts::Key(&Record::server),
	    SavedParts::Key(&Record::myPvPInfo),
	    SavedParts::Key(&Record::stageClearedDate),
	    SavedParts::Key(&Record::blocked),
	    SavedParts::Key(&Record::recordAssetLog),
	    SavedParts::Key(&Record::rapidAccessAlert),
	    SavedParts::Key(&Record::enabledCheckMacro),
	    SavedParts::Key(&Record::createDate),
	};
	return std::ranges::find(keys, key) != std::end(keys);
}

// Keys of rows that hold no entry or member, and that none of these can have.
constexpr std::string_view wholeText = "", cardCount = ",";

constexpr int loggedJewelChanges = 5000;

} // namespace

bool SavedParts::Save(int part, std::string_view text) {
	return text.empty() || (part >= 0 && part < count && Store(part, text, false));
}

// The record's rows are not cleared: a member that the new text lacks keeps its old value. Where
// `Store` fails, the raw text goes under `wholeText` and hides rows written before the failure.
void SavedParts::Overwrite(int part, std::string_view text) {
	if (part != record)
		database.Do("DELETE FROM saved WHERE account = ? AND part = ?", account, part);
	if (!Store(part, text, true))
		StoreRow(part, wholeText, text);
}

bool SavedParts::Store(int part, std::string_view text, bool alsoServerValues) {
	const PartRule& rule = rules[size_t(part)];
	if (rule.form == Form::Unused)
		return true;
	const bool isObject = rule.form == Form::Record || rule.form == Form::Object || rule.form == Form::Cards;
	if (!JsonText::Is(isObject ? '{' : '[', text))
		return false;
	switch (rule.form) {
	case Form::Record:
		return StoreRecord(text, alsoServerValues);
	case Form::Items:
		StoreItems(part, text);
		return true;
	case Form::Entries:
		if (!JsonText::Elements(text).empty())
			return StoreEntries(part, text, rule.key, rule.secondKey);
		// An empty list brings no changed entries, so existing rows stay. A part without rows
		// keeps "[]", which tells it from one that was never saved.
		if (database.ReadNumber("SELECT COUNT(*) FROM saved WHERE account = ? AND part = ?", account, part) == 0)
			StoreRow(part, wholeText, "[]");
		return true;
	case Form::Cards:
		if (!StoreEntries(part, JsonText::Find(text, "1"), rule.key, rule.secondKey))
			return false;
		// A text {"0":7,"1":[a,b]} becomes three rows: one for each card, and 7 under `cardCount`.
		// `Text` builds the same shape again.
		if (const std::string_view count = JsonText::Find(text, "0"); !count.empty())
			StoreRow(part, cardCount, count);
		return true;
	case Form::Log:
		StoreLog(text);
		return true;
	default:
		StoreRow(part, wholeText, text);
		return true;
	}
}

bool SavedParts::StoreRecord(std::string_view text, bool alsoServerValues) {
	// A record that the client cannot read would lock the player out.
	try {
		Util::Deserialize<UserSaveDataOrgClass>(text);
	} catch (const JsonError&) {
		return false;
	}
	const std::string& nickname = Key(&UserSaveDataOrgClass::nickName);
	const auto name = Util::Deserialize<std::string>(JsonText::Find(text, nickname));
	// A name that `TakeNickname` turns down does not fail the save: both name members are skipped
	// and the rest is stored. `Overwrite` stores them all the same.
	const bool takesName = name && Accounts(database).TakeNickname(account, *name);
	DropWholeText(record);
	for (const auto& [key, value] : JsonText::Members(text)) {
		const bool ofName = key == nickname || key == Key(&UserSaveDataOrgClass::settingNickname);
		// Such a member would be taken for the whole text.
		if (key.empty())
			return false;
		// A fixed text replaces the sent value, also when server values are let through.
		if (key == Key(&UserSaveDataOrgClass::userID))
			StoreRow(record, key, "\"\"");
		else if (alsoServerValues || (!IsOfServer(key) && (takesName || !ofName)))
			StoreRow(record, key, value);
	}
	return true;
}

bool SavedParts::StoreEntries(int part, std::string_view list, const char* key, const char* secondKey) {
	DropWholeText(part);
	for (const std::string_view entry : JsonText::Elements(list)) {
		std::string name(JsonText::Plain(JsonText::Find(entry, key)));
		// An entry with 4 and 7 at its two keys gets the row key "4,7".
		if (secondKey)
			name.append(",").append(JsonText::Plain(JsonText::Find(entry, secondKey)));
		// A missing value leaves the comma at one end, or no name at all. Refusing these also
		// keeps entries off the keys `wholeText` and `cardCount`.
		if (name.empty() || name.starts_with(',') || name.ends_with(','))
			return false;
		StoreRow(part, name, entry);
	}
	return true;
}

// The client marks items that are gone with a count below 1.
void SavedParts::StoreItems(int part, std::string_view list) {
	std::vector<std::string> items;
	for (const std::string_view item : JsonText::Elements(list)) {
		const auto state = JsonText::Elements(JsonText::Find(JsonText::Find(item, "0"), "1"));
		// The fourth value is the count: 0 drops the item, 1 keeps it. With fewer values there is
		// no count to go by, and the item stays.
		if (state.size() < 4 || JsonText::Number(state[3]) >= 1)
			items.emplace_back(item);
	}
	StoreRow(part, wholeText, JsonText::List(items));
}

void SavedParts::StoreLog(std::string_view list) {
	for (const std::string_view entry : JsonText::Elements(list))
		database.Do("INSERT INTO jewel_log (account, text) VALUES (?, ?)", account, entry);
	// The subquery finds the 5001st newest entry, which goes with all older ones. With 5000 or
	// fewer it yields NULL, and nothing is deleted.
	database.Do("DELETE FROM jewel_log WHERE account = ?1 AND id <= "
	            "(SELECT id FROM jewel_log WHERE account = ?1 ORDER BY id DESC LIMIT 1 OFFSET ?2)",
	            account, loggedJewelChanges);
}

// Writes nothing when the text is the same. A changed entry keeps its place.
void SavedParts::StoreRow(int part, std::string_view key, std::string_view text) {
	// The update leaves the row's `id` alone, by which `Text` orders. Replacing the row would give
	// it a new one and move the entry to the end.
	database.Do("INSERT INTO saved (account, part, key, text) VALUES (?, ?, ?, ?) "
	            "ON CONFLICT (account, part, key) DO UPDATE SET text = excluded.text WHERE text <> excluded.text",
	            account, part, key, text);
}

void SavedParts::DropWholeText(int part) {
	database.Do("DELETE FROM saved WHERE account = ? AND part = ? AND key = ?", account, part, wholeText);
}

std::string SavedParts::Text(int part, std::string_view token) const {
	// The stored token is not given out: the caller's `token` takes its place, an empty one by
	// default.
	const std::string& saveToken = Key(&UserSaveDataOrgClass::saveToken);
	std::vector<std::string> pieces;
	std::string count;
	// The first sort term is 0 for the whole text and 1 for other keys, so the whole text is met
	// first.
	Rows rows = database.Read("SELECT key, text FROM saved WHERE account = ? AND part = ? ORDER BY key <> '', id",
	                          account, part);
	while (rows.Next()) {
		const std::string key = rows.Text(0);
		if (key == wholeText)
			return rows.Text(1);
		if (key == cardCount)
			count = rows.Text(1);
		else if (part != record)
			pieces.push_back(rows.Text(1));
		else
			pieces.push_back(
			    JsonText::Pair(key, key == saveToken ? Util::Serialize(std::string(token)) : rows.Text(1)));
	}
	if (pieces.empty() && count.empty())
		return "";
	if (part == record)
		return JsonText::Object(pieces);
	const std::string list = JsonText::List(pieces);
	return count.empty() ? list : JsonText::Object({JsonText::Pair("0", count), JsonText::Pair("1", list)});
}

std::string SavedParts::RecordRow(std::string_view key) const {
	return database.ReadText("SELECT text FROM saved WHERE account = ? AND part = ? AND key = ?", account, record, key)
	    .value_or("");
}

UserSaveDataOrgClass& SavedParts::EmptyRecord() {
	// `Key` finds a member by its address inside this object, so there has to be one instance for
	// the whole run.
	static UserSaveDataOrgClass record;
	return record;
}

const std::string& SavedParts::KeyOf(const void* memberOfEmptyRecord) {
	struct Keys : std::map<const void*, std::string>, Records::FieldVisitor {
		Keys() { EmptyRecord().EachField(*this); }
		void Take(const char* names, std::initializer_list<Records::Field> fields) override {
			Records::KeyCounter counter(names);
			for (const Records::Field& field : fields)
				emplace(field.value, counter.Next(field));
		}
	};
	static const Keys keys;
	// Throws std::out_of_range for a member that the record does not list among its fields.
	return keys.at(memberOfEmptyRecord);
}

std::string SavedParts::Nickname() const {
	const auto chosen = Util::Deserialize<std::string>(Member(&UserSaveDataOrgClass::nickName));
	return chosen && !chosen->empty() ? *chosen : "Guest" + std::to_string(account);
}
