#pragma once

#include "data/save_bundle.h"
#include "server/database.h"

#include <cstdint>
#include <string>
#include <string_view>

// What one account saved, in the parts of the client's save. A save of heroes, quests or cards brings only changed
// entries, so these are kept entry by entry. The save record is kept member by member, since some belong to the server.
class SavedParts {
public:
	static constexpr int count = std::tuple_size_v<decltype(SaveDataClass::parts)>;
	static constexpr int record = 0, heroes = 1, runes = 3, artifacts = 4, dungeons = 6, village = 18;
	static constexpr int values = 12; // changes of the key/value list, which are not kept here
	// Members of the save record.
	static constexpr int number = 0, nickname = 2, nicknameSet = 3, badge = 4, portrait = 5, highestStages = 10,
	                     lastSave = 18, country = 34, headHero = 37, guildNumber = 38, guildName = 39, guildMark = 40,
	                     pvp = 45, blocked = 51, rapidAccessAlert = 53, createDate = 57;

	SavedParts(Database& database, int32_t account) : database(database), account(account) {}

	// Takes what a save brings. False when the text is not what the part consists of, or nobody knows the part; then
	// the whole save is to be taken back.
	bool Save(int part, std::string_view text);
	// The text for loading, "" for a part that was never saved. Only the owner's own record holds the token.
	std::string Text(int part, std::string_view token = {}) const;
	// Puts any text in the place of a part, also a damaged one. It stands until the next save of the part.
	void Overwrite(int part, std::string_view text);

	// A member of the save record, as JSON.
	std::string Member(int key) const;
	void SetMember(int key, std::string_view value);
	// "Guest150001" while the player has chosen none.
	std::string Nickname() const;

private:
	bool Store(int part, std::string_view text, bool alsoServerValues);
	bool StoreRecord(std::string_view text, bool alsoServerValues);
	bool StoreEntries(int part, std::string_view list, const char* key, const char* secondKey = nullptr);
	void StoreItems(int part, std::string_view list);
	void StoreLog(std::string_view list);
	void StoreRow(int part, std::string_view key, std::string_view text);
	void DropWholeText(int part);

	Database& database;
	const int32_t account;
};
