/*
 * Writes one part of the save, limited to what changed since the server last confirmed it, and
 * remembers which bundle carried which entry. ToJson opens a record for its bundle, Changed fills
 * it during the writing, and SetSavedData or SetFailedData settles it. After loading,
 * SetLoadedData runs the same writing without a bundle, just to note the hashes of what came in.
 */
#include "data/save_part.h"

#include "engine/log.h"
#include "engine/type_name.h"
#include "foundation/text_hash.h"

std::string SavePart::ToJson(int64_t bundle) {
	// What could not be loaded is not written either, or a half-read state would replace the
	// server's data.
	if (unreadable)
		return {};
	writing = bundle;
	// Must come before Write, because Changed adds to the last record.
	written.push_back({bundle, {}});
	std::string text;
	if (!Log::Guard([&] { text = Write(); }, [&] { return "the saving of " + TypeName(typeid(*this)); })) {
		text.clear();
		SetFailedData(bundle);
	}
	return text;
}

bool SavePart::Changed(int64_t key, int32_t hash) {
	// Bundle 0 is the pass after loading. A key that was not loaded gets no hash here and so
	// counts as new at the next save.
	if (writing == 0) {
		if (loaded.contains(key))
			saved[key].hash = hash;
		return false;
	}
	const auto [found, isNew] = saved.try_emplace(key);
	Saved& entry = found->second;
	// An equal hash is not enough. If A was confirmed in bundle 5, B went out in 6 and the value
	// is A again, bundle 7 must carry A, since the server may already hold B.
	if (untouched.contains(key) || (!isNew && entry.hash == hash && entry.inBundle == entry.lastBundle))
		return false;
	entry.lastBundle = writing;
	written.back().entries.emplace_back(key, hash);
	return true;
}

void SavePart::SetSavedData(int64_t bundle) {
	for (const Written& one : written) {
		if (one.bundle != bundle)
			continue;
		for (const auto& [key, hash] : one.entries) {
			// The hash comes from the record of the bundle, as the value may have changed since it
			// was sent.
			saved[key].hash = hash;
			saved[key].inBundle = bundle;
		}
	}
	// Answers come in the order of the requests, so that an older bundle without one will never get it.
	std::erase_if(written, [&](const Written& one) { return one.bundle <= bundle; });
	std::erase_if(log, [&](const LogEntry& entry) { return entry.bundle == bundle; });
	// Bundle 0 marks an entry as waiting, so those of older, unanswered bundles go out again.
	for (LogEntry& entry : log)
		if (entry.bundle < bundle)
			entry.bundle = 0;
}

void SavePart::SetFailedData(int64_t bundle) {
	std::erase_if(written, [&](const Written& one) { return one.bundle == bundle; });
	for (LogEntry& entry : log)
		if (entry.bundle == bundle)
			entry.bundle = 0;
}

std::string SavePart::LogEntries() {
	std::string text;
	for (LogEntry& entry : log) {
		if (writing == 0 || entry.bundle != 0)
			continue;
		entry.bundle = writing;
		text.append(text.empty() ? "[" : ",").append(entry.text);
	}
	return text.empty() ? text : text + ']';
}

void SavePart::SetData(const std::string& text) {
	if (text.empty() || text == "null")
		return;
	loaded.insert(whole);
	unreadable = !Log::Guard([&] { Read(text); }, [&] { return "the loading of " + TypeName(typeid(*this)); });
}

void SavePart::SetLoadedData() {
	writing = 0;
	if (!unreadable)
		Log::Guard([&] { Write(); }, [&] { return "the loading of " + TypeName(typeid(*this)); });
	loaded.clear();
}

void SavePart::Keep(std::string entry) {
	kept.push_back(std::move(entry));
}

int32_t SavePart::WithKept(int32_t hash) const {
	// Kept entries are written with the list and therefore count in its hash.
	for (const std::string& entry : kept)
		hash = Util::CombineHashCodes({hash, TextHash(entry)});
	return hash;
}

std::string SavePart::WithKept(std::string list) const {
	for (const std::string& entry : kept) {
		// Opens the list at its closing bracket, which must be its last character: "[1]" with "2"
		// becomes "[1,2]", and "[]" becomes "[2]".
		list.pop_back();
		list.append(list.size() > 1 ? "," : "").append(entry).append("]");
	}
	return list;
}

bool SavePart::Accept(const std::function<void()>& take) {
	try {
		take();
		return true;
	} catch (const std::exception& error) {
		// Only the first refused entry of a part is logged; later ones just return false.
		if (!std::exchange(refused, true))
			Log::Exception(error.what(), "an entry of " + TypeName(typeid(*this)));
	}
	return false;
}

// Takes one id, which is the key itself, or two, which EntryKey joins. If one is missing nothing
// is marked; otherwise Changed leaves the entry out of every save.
void SavePart::Spare(std::initializer_list<std::optional<int64_t>> ids) {
	const std::optional<int64_t>* const id = ids.begin();
	if (std::all_of(ids.begin(), ids.end(), [](const auto& one) { return one.has_value(); }))
		untouched.insert(ids.size() == 1 ? *id[0] : EntryKey(int32_t(*id[0]), int32_t(*id[1])));
}
