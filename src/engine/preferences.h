#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

// What this device remembers between two runs: whole numbers, floats and texts, each under a key. All answers come from
// memory; a change reaches the disk within a second and at the end of the game.
namespace Preferences {

// The fallback is the answer for a key that is absent or of another type.
int32_t GetInt(std::string_view key, int32_t fallback = 0);
float GetFloat(std::string_view key, float fallback = 0);
std::string GetText(std::string_view key, std::string_view fallback = {});

void SetInt(std::string_view key, int32_t value);
void SetFloat(std::string_view key, float value);
void SetText(std::string_view key, std::string_view value);

bool Has(std::string_view key);
void Delete(std::string_view key);
// Keys that begin with one of the spared texts stay.
void DeleteAll(std::initializer_list<std::string_view> spared = {});

// Writes to the disk now instead of soon. Tells whether all is stored.
bool Save();

} // namespace Preferences
