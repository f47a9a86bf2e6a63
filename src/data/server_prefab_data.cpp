#include "data/server_prefab_data.h"

#include "engine/game.h"

#include <map>

namespace {

struct Values {
	std::map<std::string, int32_t, std::less<>> numbers;
	std::map<std::string, std::string, std::less<>> texts;
};

Values& Current() {
	return Game::Current().Slot<Values>();
}

} // namespace

int32_t ServerPrefabData::GetInt(std::string_view key, int32_t defaultValue) {
	const auto found = Current().numbers.find(key);
	return found == Current().numbers.end() ? defaultValue : found->second;
}

void ServerPrefabData::SetInt(std::string_view key, int32_t value) {
	Current().numbers.insert_or_assign(std::string(key), value);
}

std::string ServerPrefabData::GetString(std::string_view key, std::string_view defaultValue) {
	const auto found = Current().texts.find(key);
	return std::string(found == Current().texts.end() ? defaultValue : found->second);
}

void ServerPrefabData::SetString(std::string_view key, std::string_view value, bool) {
	Current().texts.insert_or_assign(std::string(key), std::string(value));
}

void ServerPrefabData::SetSaveData() {}
