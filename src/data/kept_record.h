#pragma once

#include "data/server_prefab_data.h"
#include "engine/log.h"
#include "engine/ref.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// What a save asks of each `KeptRecord`.
class KeptEntry : public Object {
public:
	const std::string key;

protected:
	explicit KeptEntry(std::string_view key);

	virtual std::string GetText() const = 0;

	bool isListed = false;             // loaded from a list that was there: before that nothing may enter it
	std::optional<std::string> stored; // what the list held, until the next save

private:
	friend class KeptRecords;

	int64_t number;      // tells the entries apart
	std::string text;    // as the last save found it
	int32_t changes = 0; // of the text
};

// A small record under one key of the player's key/value list. Rules just change it, as often as they like. The change
// travels within the next save: so goods and the mark "taken" are stored together, whenever the game ends.
//
//     KeptRecord<AttendanceInfo> attendance{"AttendanceInfo"};
//     attendance.Load({.day = 1});
//     attendance->day++;
template<class T>
class KeptRecord : public KeptEntry {
public:
	explicit KeptRecord(std::string_view key) : KeptEntry(key) {}
	~KeptRecord() override { Leave(); }

	// Reads the record, once the list is there. `check` holds what came from outside to its range, or throws. Where
	// nothing is stored `fresh` takes its place. So it does for a text that makes no sense: that is logged, and stays
	// in the list until the record changes.
	void Load(T fresh = {}) {
		Load(std::move(fresh), [](T&) {});
	}
	template<class Check>
	void Load(T fresh, Check check) {
		record = std::move(fresh);
		bool isStored = true;
		Log::Guard(
		    [&] {
			    std::optional<T> read = Util::Deserialize<T>(ServerPrefabData::GetString(key));
			    isStored = read.has_value();
			    if (!isStored)
				    return;
			    check(*read);
			    record = std::move(*read);
		    },
		    [&] { return "the loading of " + key; });
		stored = isStored ? std::optional(GetText()) : std::nullopt;
		isListed = ServerPrefabData::LeaveToSaves(key);
	}

	T* operator->() { return &record; }
	const T* operator->() const { return &record; }
	T& operator*() { return record; }
	const T& operator*() const { return record; }

private:
	std::string GetText() const override { return Util::Serialize(record); }

	T record;
};
