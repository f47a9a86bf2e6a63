#pragma once

#include "foundation/enum.h"

#include <cstdint>
#include <string>
#include <string_view>

// Small values that follow the player to other devices without being part of the save: markers, options, times, small
// records as texts. One key can hold a number and a text at the same time.
class ServerPrefabData {
public:
	static int32_t GetInt(std::string_view key, int32_t defaultValue = 0);
	// Saves the list when the value changed.
	static void SetInt(std::string_view key, int32_t value);

	static std::string GetString(std::string_view key, std::string_view defaultValue = {});
	static void SetString(std::string_view key, std::string_view value, bool needToSave);

	// Saves what was set without saving.
	static void SetSaveData();
};
