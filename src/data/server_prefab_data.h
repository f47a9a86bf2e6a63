#pragma once

#include "foundation/enum.h"
#include "foundation/record.h"
#include "foundation/singleton.h"

#include <cstdint>
#include <set>
#include <string>
#include <string_view>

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

	// A text that goes to the server within the save of the game, and never with the list. Tells whether the list is
	// there: before that none may.
	static bool LeaveToSaves(const std::string& key);
	// Gives the entry as it stands in the list.
	static std::string SetBySave(const std::string& key, std::string value);

	// Asks for the list, once. Until it is there nothing is sent: that would replace what the server has.
	void Init();
	bool inited = false;

	// Sends also what nobody asked to save, and passes a shown system popup.
	void SaveForQuitting();
	bool IsSaving() const { return saving; }
	// The server has every change.
	bool IsSaved() const { return !saving && !changed; }

private:
	ServerPrefabInfoClass* Find(std::string_view key, eServerPrefabType type);
	// Tells whether the value is new.
	bool Set(std::string_view key, eServerPrefabType type, std::string value);
	void TakeList(const SafeList<ServerPrefabInfoClass>* received);
	std::string ToJson() const;

	void SaveData();
	void OnSaved(const WWWResult& reply);

	SafeList<ServerPrefabInfoClass> serverPrefabList;
	std::set<std::string> ofSaves; // keys of texts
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
