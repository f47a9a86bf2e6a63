#include "data/save_part.h"

#include "engine/log.h"
#include "engine/type_name.h"
#include "foundation/bi.h"
#include "foundation/json_text.h"
#include "foundation/text_hash.h"

std::string SavePart::ToJson(int64_t bundle) {
	if (unreadable)
		return {};
	writing = bundle;
	written.push_back({bundle, {}});
	std::string text;
	if (!Log::Guard([&] { text = Write(); }, [&] { return "the saving of " + TypeName(typeid(*this)); })) {
		text.clear();
		SetFailedData(bundle);
	}
	return text;
}

bool SavePart::Changed(int64_t key, int32_t hash) {
	if (writing == 0) {
		if (loaded.contains(key))
			saved[key].hash = hash;
		return false;
	}
	const auto [found, isNew] = saved.try_emplace(key);
	Saved& entry = found->second;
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
			saved[key].hash = hash;
			saved[key].inBundle = bundle;
		}
	}
	// Answers come in the order of the requests, so that an older bundle without one will never get it.
	std::erase_if(written, [&](const Written& one) { return one.bundle <= bundle; });
	std::erase_if(log, [&](const LogEntry& entry) { return entry.bundle == bundle; });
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
	for (const std::string& entry : kept)
		hash = Util::CombineHashCodes({hash, TextHash(entry)});
	return hash;
}

std::string SavePart::WithKept(std::string list) const {
	for (const std::string& entry : kept) {
		list.pop_back();
		list.append(list.size() > 1 ? "," : "").append(entry).append("]");
	}
	return list;
}

void SavePart::ReadEach(std::string_view list, std::initializer_list<std::string_view> keys,
                        const std::function<void(std::string_view)>& take) {
	const auto keyOf = [&](std::string_view entry) {
		int64_t key = 0;
		for (const std::string_view name : keys) {
			const Bi number = Util::Deserialize<Bi>(Util::JsonMember(entry, name)).value_or(0);
			key = keys.size() == 1 ? number.ToLong() : EntryKey(int32_t(key), number.ToInt());
		}
		return key;
	};
	int lost = 0;
	std::string reason;
	for (const std::string_view entry : Util::JsonEntries(list)) {
		if (entry == "null")
			continue;
		try {
			take(entry);
			if (keys.size() > 0)
				loaded.insert(keyOf(entry));
		} catch (const std::exception& error) {
			if (lost++ == 0)
				reason = error.what();
			if (keys.size() == 0)
				Keep(std::string(entry));
			else
				Log::Guard([&] { untouched.insert(keyOf(entry)); },
				           [] { return std::string("an entry without a key"); });
		}
	}
	if (lost > 0)
		Log::Error(std::to_string(lost) + " entries of " + TypeName(typeid(*this)) + " cannot be used. " + reason);
}
