/*
 * Builds one player's model from the parts that features registered, and drives their loading,
 * saving and frame steps. `PartEntry` objects enter themselves in a static list; `MakeParts` turns
 * that list into parts in the sequence of `order`. The loops over the parts follow that sequence,
 * and destruction reverses it. The save record is a plain member instead, so it is handled apart,
 * at index 0 of the bundle.
 */
#include "data/user_data.h"

#include "data/data_manager.h"
#include "engine/log.h"
#include "engine/type_name.h"
#include "net/link.h"

#include <algorithm>

namespace {

// Heroes come before the runes and artifacts that they read, and cards after both.
constexpr int order[] = {1, 3, 4, 2, 7, 8, 5, 6, 9, 10, 11, 13, 15, 16, 17, 18, 14, 12, PartEntry::notSaved};
static_assert(std::size(order) == std::tuple_size_v<decltype(SaveDataClass::parts)>,
              "each part of the bundle has a place in the order, where the save record's is that of all not saved");

// Built at first use, because entries are static objects of other sources and may be constructed
// before anything here.
std::vector<const PartEntry*>& Registered() {
	static std::vector<const PartEntry*> entries;
	return entries;
}

} // namespace

PartEntry::PartEntry(const char* name, int key, bool saved, PartOwners owners,
                     std::unique_ptr<UserPart> (*make)(UserData&))
    : name(name), key(key), saved(saved), owners(owners), make(make) {
	// No model would ever hold it, and nobody would notice.
	if (std::ranges::find(order, key) == std::end(order))
		throw std::logic_error("the part " + std::string(this->name) + " of the save has the unknown number " +
		                       std::to_string(key));
	std::vector<const PartEntry*>& entries = Registered();
	// One of them would never be saved.
	for (const PartEntry* other : entries)
		if (saved && other->saved && other->key == key)
			throw std::logic_error("the parts " + std::string(other->name) + " and " + std::string(this->name) +
			                       " of the save have the same number " + std::to_string(key));
	entries.insert(std::ranges::upper_bound(entries, this->name, {}, &PartEntry::name), this);
}

PartEntry::~PartEntry() {
	// The list was complete before this entry's constructor ended, so for a static entry it is
	// destroyed later and still exists here.
	std::erase(Registered(), this);
}

UserData::UserData() : userSaveData(*this) {
	MakeParts(false);
}

UserData::UserData(const SaveDataClass& received) : userSaveData(*this) {
	MakeParts(true);
	userSaveData.SetData(received.parts[0]);
	// Whoever knows these can act as that player.
	userSaveData.userID.clear();
	userSaveData.saveToken.clear();
	for (const Part& part : parts)
		if (part.saved)
			part.saved->SetData(received.parts[size_t(part.key)]);
}

UserData::~UserData() {
	Leave();
	// Those made last may use those made first.
	while (!parts.empty())
		parts.pop_back();
}

void UserData::MakeParts(bool received) {
	// The outer loop sets the sequence: a part with key 3 is made right after those with key 1,
	// however they were registered.
	for (const int key : order) {
		for (const PartEntry* entry : Registered()) {
			if (entry->key != key || (received && entry->owners != PartOwners::Everybody))
				continue;
			std::unique_ptr<UserPart> part = entry->make(*this);
			// A part may have a key for its place alone, without being a `SavePart`. The cast then
			// gives null, and the loops for loading and saving pass it by.
			SavePart* saved = key == PartEntry::notSaved ? nullptr : dynamic_cast<SavePart*>(part.get());
			parts.push_back({key, std::move(part), saved});
		}
	}
	// Until here `Find` repeats its search, since a part made later might match. From now on a
	// miss is remembered too.
	complete = true;
}

size_t UserData::NextNumber() {
	static size_t last = 0;
	return last++;
}

bool UserData::IsMyData() const {
	return DataManager::Instance().userData.get() == this;
}

bool UserData::HasNetwork() const {
	return !IsMyData() || Util::IsNetworkReachable(false);
}

void UserData::Save(SaveNeed need) const {
	if (!IsMyData())
		return;
	if (need == SaveNeed::High)
		DataManager::Instance().RealForceSaveData();
	else
		DataManager::Instance().ForceSaveData(need == SaveNeed::Usual, false, need == SaveNeed::Usual);
}

void UserData::JsonToData(const SaveDataClass& bundle) {
	userSaveData.SetData(bundle.parts[0]);
	// Checked before the other parts get their texts, so a throw here has changed the save record
	// alone.
	if (bundle.parts[0].empty() || userSaveData.IsUnreadable())
		throw std::runtime_error("the save record makes no sense");
	for (const Part& part : parts)
		if (part.saved)
			part.saved->SetData(bundle.parts[size_t(part.key)]);
	// A pass of its own: by now every saved part has its text, so one may read another.
	for (const Part& part : parts)
		if (part.saved)
			part.saved->SetLoadedData();
	Each("the loading", &UserPart::Loaded);
}

SaveDataClass UserData::ToBundle(int64_t bundle) {
	// Runs for all parts before the first text is written, so what one changes in another still
	// goes into this bundle.
	Each("the saving", &UserPart::Saving);
	SaveDataClass data;
	data.parts[0] = userSaveData.ToJson(bundle);
	for (const Part& part : parts)
		if (part.saved)
			data.parts[size_t(part.key)] = part.saved->ToJson(bundle);
	return data;
}

void UserData::SetSavedData(int64_t bundle) {
	for (const Part& part : parts)
		if (part.saved)
			part.saved->SetSavedData(bundle);
}

void UserData::SetFailedData(int64_t bundle) {
	for (const Part& part : parts)
		if (part.saved)
			part.saved->SetFailedData(bundle);
}

bool UserData::HasUnreadableParts() const {
	return std::any_of(parts.begin(), parts.end(),
	                   [](const Part& part) { return part.saved && part.saved->IsUnreadable(); });
}

void UserData::Update() {
	// Goes first, so refilled tickets are there when the parts take their step.
	userSaveData.Update();
	Each("the frame step", &UserPart::Update);
}

void UserData::Each(const char* what, void (UserPart::*step)()) {
	for (const Part& part : parts) {
		try {
			(part.part.get()->*step)();
		} catch (const std::exception& error) {
			Log::Exception(error.what(), std::string(what) + " of " + TypeName(typeid(*part.part)));
		}
	}
}
