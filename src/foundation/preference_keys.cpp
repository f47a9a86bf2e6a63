#include "foundation/preference_keys.h"

#include "engine/files.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/time.h"

#include <random>
#include <stdexcept>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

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

// Another game that starts at the same moment waits until the id is there.
struct FolderLock {
	explicit FolderLock(const std::filesystem::path& folder)
	    : folder(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
		flock(this->folder, LOCK_EX);
	}
	~FolderLock() { close(folder); }
	FolderLock(const FolderLock&) = delete;

	const int folder;
};

// Two files hold the id, and each is mended from the other.
std::string ReadUserID() {
	const std::filesystem::path folder = Folders::Data();
	const std::filesystem::path files[] = {folder / "installation", folder / "installation.copy"};
	const FolderLock lock(folder);
	std::string id;
	bool isDamaged = false;
	for (const std::filesystem::path& file : files) {
		const std::optional<std::string> text = Files::Read(file);
		if (id.empty() && text && IsUserID(*text))
			id = *text;
		isDamaged |= text ? !text->empty() : std::filesystem::exists(file);
	}
	// What is left of it may still help somebody to find the account.
	if (id.empty() && isDamaged)
		throw std::runtime_error("the id of this installation cannot be read from " + files[0].string());
	if (id.empty())
		id = NewUserID();
	bool isStored = false;
	for (const std::filesystem::path& file : files)
		isStored |= Files::Read(file) == id || Files::Write(file, id);
	if (!isStored)
		throw std::runtime_error("the id of this installation cannot be stored in " + files[0].string());
	return id;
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
	// One that was silenced in the future comes back, too: the clock was ahead then.
	if (hidden && std::abs(GetDiffSec(GetNowDateTime(), *hidden)) <= 86400)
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
