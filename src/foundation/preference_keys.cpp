#include "foundation/preference_keys.h"

#include "engine/files.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/time.h"

#include <random>
#include <stdexcept>

namespace {

constexpr int32_t CURRENT_PREFAB_VERSION = 1;

struct Identity {
	std::string userID;
	int32_t userNo = 0;
};

Identity& Current() {
	return Game::Current().Slot<Identity>();
}

// A letter first keeps the id apart from the number before it in a key.
constexpr char idLetter = 'u';
constexpr size_t idLength = 33;
constexpr char idDigits[] = "0123456789abcdef";

// Whoever guesses the id has the account, so no seed may repeat it.
std::string NewUserID() {
	std::random_device device;
	std::string id(1, idLetter);
	while (id.size() < idLength)
		id += idDigits[device() % 16];
	return id;
}

bool IsUserID(std::string_view text) {
	return text.size() == idLength && text[0] == idLetter && text.find_first_not_of(idDigits, 1) == text.npos;
}

std::string ReadUserID() {
	const std::filesystem::path file = Folders::Data() / "installation";
	if (!std::filesystem::exists(file)) {
		const std::string id = NewUserID();
		if (!Files::Write(file, id))
			throw std::runtime_error("the id of this installation cannot be stored in " + file.string());
		return id;
	}
	const std::optional<std::string> id = Files::Read(file);
	if (!id || !IsUserID(*id))
		throw std::runtime_error("the id of this installation cannot be read from " + file.string());
	return *id;
}

} // namespace

const std::string& Util::GetUserID() {
	std::string& id = Current().userID;
	if (id.empty())
		id = ReadUserID();
	return id;
}

int32_t Util::GetMainServerNo() {
	return Preferences::GetInt("MainServer");
}

int32_t Util::GetUserNo() {
	return Current().userNo;
}

void Util::SetUserNo(int32_t userNo) {
	Current().userNo = userNo;
}

std::string Util::GetServerKey(std::string_view name, int32_t server) {
	return "Server" + std::to_string(server) + GetUserID() + std::string(name);
}

std::string Util::GetServerUniqueKey(std::string_view name, int32_t server) {
	return GetServerKey(std::to_string(GetUserNo()), server) + std::string(name);
}

std::string Util::GetSlotKey(int32_t server) {
	return "Slot" + std::to_string(server) + GetUserID();
}

std::string Util::GetUserNoKey(int32_t server) {
	return "User" + std::to_string(server) + GetUserID();
}

void Util::SaveAccountNickname(std::string_view nickname) {
	Preferences::SetText("MainServer" + std::to_string(GetMainServerNo()) + GetUserID() + "_Nickname", nickname);
}

std::string Util::GetTodayID(std::string_view name) {
	return GetServerUniqueKey(name);
}

bool Util::GetNeedToShowTodayConfirm(std::string_view name) {
	const std::string key = GetTodayID(name);
	const std::optional<DateTime> hidden = TryDateTimeParse(Preferences::GetText(key));
	if (hidden && GetDiffSec(GetNowDateTime(), *hidden) <= 86400)
		return false;
	Preferences::Delete(key);
	return true;
}

bool Util::GetAlarmKeyOption(eAlarmType type) {
	return Preferences::GetInt(GetServerUniqueKey(EnumName(type))) != 0;
}

void Util::CheckPrefabVersion() {
	const int32_t version = Preferences::GetInt("SaveVersion");
	if (version == CURRENT_PREFAB_VERSION)
		return;
	if (version != 0)
		Preferences::DeleteAll();
	Preferences::SetInt("SaveVersion", CURRENT_PREFAB_VERSION);
}
