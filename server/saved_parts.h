#pragma once

#include "data/save_bundle.h"
#include "data/user_save_record.h"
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

	SavedParts(Database& database, int32_t account) : database(database), account(account) {}

	// Takes what a save brings. False when the text is not what the part consists of, or nobody knows the part; then
	// the whole save is to be taken back.
	bool Save(int part, std::string_view text);
	// The text for loading, "" for a part that was never saved. Only the owner's own record holds the token.
	std::string Text(int part, std::string_view token = {}) const;
	// Puts any text in the place of a part, also a damaged one. It stands until the next save of the part.
	void Overwrite(int part, std::string_view text);

	// A member of the save record, as JSON: `parts.Member(&UserSaveDataOrgClass::guildNo)`.
	template<class T>
	std::string Member(T UserSaveDataOrgClass::*member) const {
		return RecordRow(Key(member));
	}
	template<class T>
	void SetMember(T UserSaveDataOrgClass::*member, std::string_view value) {
		StoreRow(record, Key(member), value);
	}
	// The key under which the record's JSON holds it.
	template<class T>
	static const std::string& Key(T UserSaveDataOrgClass::*member) {
		return KeyOf(&(EmptyRecord().*member));
	}
	// "Guest150001" while the player has chosen none.
	std::string Nickname() const;

private:
	static UserSaveDataOrgClass& EmptyRecord();
	static const std::string& KeyOf(const void* memberOfEmptyRecord);
	std::string RecordRow(std::string_view key) const;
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
