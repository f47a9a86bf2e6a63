/*
 * Keeps small values in a list by key and type, fetches the server's copy once and sends the list
 * back whole. Setters change the list at once, even before the fetch has ended, but SaveData sends
 * nothing until TakeList has merged the server's entries. One list travels at a time: a change
 * made meanwhile raises the flags again, and OnSaved then sends the next list or schedules a
 * retry. Names in ofSaves are left out, because their values go out with the saves of the game.
 */
#include "data/server_prefab_data.h"

#include "engine/task.h"
#include "foundation/system_popup.h"
#include "foundation/time.h"
#include "net/requests.h"

#include <algorithm>
#include <charconv>

namespace {

struct RequestServerPrefabData {
	static constexpr auto api = eServerAPIType::GetServerPrefabData;
	using Reply = SafeList<ServerPrefabInfoClass>;
};

// The whole text has to be a number within int32_t: "-5" gives -5, while an empty text, "12a" and
// "3000000000" give nothing.
std::optional<int32_t> ToNumber(const std::string& digits) {
	int32_t number = 0;
	const char* const end = digits.data() + digits.size();
	const auto result = std::from_chars(digits.data(), end, number);
	return result.ec == std::errc() && result.ptr == end ? std::optional(number) : std::nullopt;
}

} // namespace

int32_t ServerPrefabData::GetInt(std::string_view key, int32_t defaultValue) {
	const ServerPrefabInfoClass* entry = Instance().Find(key, eServerPrefabType::eInt);
	return entry && entry->v ? ToNumber(*entry->v).value_or(defaultValue) : defaultValue;
}

void ServerPrefabData::SetInt(std::string_view key, int32_t value) {
	if (Instance().Set(key, eServerPrefabType::eInt, std::to_string(value)))
		SetSaveData();
}

std::string ServerPrefabData::GetString(std::string_view key, std::string_view defaultValue) {
	const ServerPrefabInfoClass* entry = Instance().Find(key, eServerPrefabType::eString);
	return entry && entry->v ? *entry->v : std::string(defaultValue);
}

void ServerPrefabData::SetString(std::string_view key, std::string_view value, bool needToSave) {
	if (Instance().Set(key, eServerPrefabType::eString, std::string(value)) && needToSave)
		SetSaveData();
}

void ServerPrefabData::SetSaveData() {
	// toSave outlives a SaveData that returns early, so TakeList or OnSaved can send the list
	// later.
	Instance().toSave |= Instance().changed;
	Instance().SaveData();
}

ServerPrefabInfoClass* ServerPrefabData::Find(std::string_view key, eServerPrefabType type) {
	const auto entry = std::find_if(serverPrefabList.begin(), serverPrefabList.end(),
	                                [&](const auto& one) { return one.serverPrefabType == type && one.key == key; });
	return entry == serverPrefabList.end() ? nullptr : &*entry;
}

bool ServerPrefabData::Set(std::string_view key, eServerPrefabType type, std::string value) {
	const ServerPrefabInfoClass* const entry = Find(key, type);
	if (entry && entry->v == value)
		return false;
	Put(key, type, std::move(value));
	changed = true;
	return true;
}

// Leaves changed alone, since values that go out with the saves also pass through here and must
// not cause a list to be sent.
ServerPrefabInfoClass& ServerPrefabData::Put(std::string_view key, eServerPrefabType type, std::string value) {
	ServerPrefabInfoClass* entry = Find(key, type);
	if (!entry)
		entry = &serverPrefabList.emplace_back(ServerPrefabInfoClass{std::string(key), type, {}});
	entry->v = std::move(value);
	return *entry;
}

void ServerPrefabData::Init() {
	if (inited || isBeingCalled)
		return;
	// If this comes back false, a later Init may ask again.
	isBeingCalled = Requests::Send(this, RequestServerPrefabData(), &ServerPrefabData::TakeList);
}

void ServerPrefabData::TakeList(const SafeList<ServerPrefabInfoClass>* received) {
	isBeingCalled = false;
	if (!received)
		return Util::SystemPopupNeeded()({eSystemPopupType::CriticalError});
	SafeList<ServerPrefabInfoClass> list = *received;
	// What was set meanwhile is newer.
	for (ServerPrefabInfoClass& entry : list)
		if (!Find(entry.key, entry.serverPrefabType))
			serverPrefabList.push_back(std::move(entry));
	serverPrefabList.unread = std::move(list.unread);
	// Has to come before SaveData, which returns at once without it.
	inited = true;
	if (toSave)
		SaveData();
}

static std::string ToJson(const ServerPrefabInfoClass& entry) {
	// A number goes out as bare digits if its text parses, such as 12; otherwise the value is
	// serialized like that of a text entry.
	const bool isNumber = entry.serverPrefabType == eServerPrefabType::eInt && entry.v && ToNumber(*entry.v);
	return R"({"0":)" + Util::Serialize(entry.key) + R"(,"1":)" + Util::Serialize(entry.serverPrefabType) + R"(,"2":)" +
	       (isNumber ? *entry.v : Util::Serialize(entry.v)) + "}";
}

void ServerPrefabData::SetIntWithGoods(std::string_view key, int32_t value) {
	Instance().SetWithGoods(key, eServerPrefabType::eInt, std::to_string(value));
}

void ServerPrefabData::SetStringWithGoods(std::string_view key, std::string_view value) {
	Instance().SetWithGoods(key, eServerPrefabType::eString, std::string(value));
}

void ServerPrefabData::SetWithGoods(std::string_view key, eServerPrefabType type, std::string value) {
	Put(key, type, std::move(value));
	// The set takes a name once, so withGoods holds it once, in the order of first use, however
	// often the value changes.
	if (const auto [name, isNew] = ofSaves.emplace(key, type); isNew)
		withGoods.push_back(*name);
}

bool ServerPrefabData::LeaveToSaves(const std::string& key) {
	Instance().ofSaves.emplace(key, eServerPrefabType::eString);
	return Instance().inited;
}

std::string ServerPrefabData::SetBySave(const std::string& key, std::string value) {
	return ::ToJson(Instance().Put(key, eServerPrefabType::eString, std::move(value)));
}

std::vector<std::string> ServerPrefabData::GetAllWithGoods() {
	std::vector<std::string> entries;
	// Find has an entry for each name: SetWithGoods puts it in before noting the name, and nothing
	// in this class removes entries.
	for (const auto& [key, type] : Instance().withGoods)
		entries.push_back(::ToJson(*Instance().Find(key, type)));
	return entries;
}

// The server keeps what is missing here.
std::string ServerPrefabData::ToJson() const {
	std::string text;
	for (const ServerPrefabInfoClass& entry : serverPrefabList)
		if (!ofSaves.contains({entry.key, entry.serverPrefabType}))
			text.append(text.empty() ? "[" : ",").append(::ToJson(entry));
	for (const std::string& entry : serverPrefabList.unread)
		text.append(text.empty() ? "[" : ",").append(entry);
	return text.empty() ? "[]" : text + ']';
}

void ServerPrefabData::SaveData() {
	if (!inited || saving)
		return;
	saving = Link::Send(eServerAPIType::SetServerPrefabDataOrg, ToJson(),
	                    [this](const WWWResult& reply) { OnSaved(reply); }, {.passPopup = quitting});
	// From here on the flags stand for changes that this list does not hold. A send that did not
	// start goes to OnSaved at once, with an empty result.
	if (saving)
		changed = toSave = false;
	else
		OnSaved({});
}

void ServerPrefabData::OnSaved(const WWWResult& reply) {
	// Has to come first, since SaveData returns while it is set.
	saving = false;
	if (!reply) {
		// The server lacks what the failed list held, so both flags come back. IsCalling keeps a
		// second retry from being scheduled beside the first.
		changed = toSave = true;
		if (!IsCalling(this, &ServerPrefabData::SaveData))
			Call(this, float(LinkState::Current().saveTimeDelay), &ServerPrefabData::SaveData);
	} else if (toSave) {
		SaveData();
	} else {
		quitting = false;
	}
}

void ServerPrefabData::SaveForQuitting() {
	quitting = true;
	// Takes in what SetString left unsaved. If a list is already on its way, OnSaved sends the
	// next one.
	toSave |= changed;
	if (toSave)
		SaveData();
}

// Only the time can trigger the save, on one of the three draws 0, 1 and 2; that list then carries
// the type as well.
void Util::SetLastAction(std::string_view action) {
	ServerPrefabData::SetString("LastActionType", action, false);
	ServerPrefabData::SetString("LastActionTime", Now(), Game::Current().random.Range(0, 3) == 0);
}
