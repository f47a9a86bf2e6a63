#pragma once

#include "foundation/enum.h"
#include "foundation/record.h"
#include "foundation/singleton.h"

#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

struct WWWResult;

ENUM(eServerPrefabType, eInt, eString)

struct ServerPrefabInfoClass {
	std::string key;
	eServerPrefabType serverPrefabType = eServerPrefabType::eInt;
	std::optional<std::string> v; // of a number its digits
	FIELDS(ServerPrefabInfoClass, key, serverPrefabType, v)
};

// Small values that follow the player to other devices without being part of the save: markers, options, times, small
// records as texts. The server keeps the list and gets it as a whole. One key can hold a number and a text at once.
class ServerPrefabData : public Singleton<ServerPrefabData> {
public:
	static int32_t GetInt(std::string_view key, int32_t defaultValue = 0);
	// Saves the list when the value changed.
	static void SetInt(std::string_view key, int32_t value);

	static std::string GetString(std::string_view key, std::string_view defaultValue = {});
	static void SetString(std::string_view key, std::string_view value, bool needToSave);

	// Saves what was set without saving.
	static void SetSaveData();

	// For a value that belongs to goods, like the mark of a used free summon: the next save of the game takes both to
	// the server. It never goes with the list.
	static void SetIntWithGoods(std::string_view key, int32_t value);
	static void SetStringWithGoods(std::string_view key, std::string_view value);

	// What goes that way; only the saves ask.

	// Of a text. Tells whether the list is there: before that none may.
	static bool LeaveToSaves(const std::string& key);
	// Gives the entry as it stands in the list.
	static std::string SetBySave(const std::string& key, std::string value);
	// The values that came with goods, always in the same order.
	static std::vector<std::string> GetAllWithGoods();

	// Asks for the list, once. Until it is there nothing is sent: that would replace what the server has.
	void Init();
	bool inited = false;

	// Sends also what nobody asked to save, and passes a shown system popup.
	void SaveForQuitting();
	bool IsSaving() const { return saving; }
	// The server has every change.
	bool IsSaved() const { return !saving && !changed; }

private:
	using Name = std::pair<std::string, eServerPrefabType>;

	ServerPrefabInfoClass* Find(std::string_view key, eServerPrefabType type);
	ServerPrefabInfoClass& Put(std::string_view key, eServerPrefabType type, std::string value);
	void SetWithGoods(std::string_view key, eServerPrefabType type, std::string value);
	// Tells whether the value is new.
	bool Set(std::string_view key, eServerPrefabType type, std::string value);
	void TakeList(const SafeList<ServerPrefabInfoClass>* received);
	std::string ToJson() const;

	void SaveData();
	void OnSaved(const WWWResult& reply);

	SafeList<ServerPrefabInfoClass> serverPrefabList;
	std::set<Name> ofSaves;
	std::vector<Name> withGoods; // those of them that are no records
	bool isBeingCalled = false;
	bool saving = false;  // a list is on its way
	bool changed = false; // since the last list was sent
	bool toSave = false;  // by a change that asked for it
	bool quitting = false;
};

namespace Util {

// What the player did last, for the support.
void SetLastAction(std::string_view action);

} // namespace Util
