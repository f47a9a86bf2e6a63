#pragma once

#include "data/server_prefab_data.h"
#include "engine/log.h"
#include "engine/ref.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// What the save road tells each `KeptRecord`.
class KeptEntry : public Object {
public:
	// Bundles are answered in the order of their numbers.
	static void SetWritten(int64_t bundle);
	// Tells whether the key/value list has changed, which the caller sends.
	static bool SetSaved(int64_t bundle);
	static void SetFailed(int64_t bundle);

protected:
	KeptEntry();

	virtual void OnWritten(int64_t bundle) = 0;
	virtual bool OnSaved(int64_t bundle) = 0;
	virtual void OnFailed(int64_t bundle) = 0;
};

// A small record under one key of the player's key/value list. Rules just change it, as often as they like, and in
// memory that counts at once. The change enters the list when the server has a save that was made after it: so the
// goods are safe before the mark "taken" is, whenever the game ends.
//
//     KeptRecord<AttendanceInfo> attendance{"AttendanceInfo"};
//     attendance.Load({.day = 1});
//     attendance->day++;
template<class T>
class KeptRecord : public KeptEntry {
public:
	explicit KeptRecord(std::string_view key) : key(key) {}
	~KeptRecord() override { Leave(); }

	// Reads the record; once the list is there, before that nothing enters it. `check` holds what came from outside to
	// its range, or throws. Where nothing is stored `fresh` takes its place. So it does for a text that makes no sense:
	// that is logged, and stays in the list until the record changes.
	void Load(T fresh = {}) {
		Load(std::move(fresh), [](T&) {});
	}
	template<class Check>
	void Load(T fresh, Check check) {
		inList.reset();
		written.clear();
		listed = ServerPrefabData::Instance().inited;
		record = std::move(fresh);
		const bool readable = Log::Guard(
		    [&] {
			    if (std::optional<T> stored = Util::Deserialize<T>(ServerPrefabData::GetString(key))) {
				    check(*stored);
				    record = *stored;
				    inList = std::move(stored);
			    }
		    },
		    [&] { return "the loading of " + key; });
		if (!readable)
			inList = record;
	}

	T* operator->() { return &record; }
	const T* operator->() const { return &record; }
	T& operator*() { return record; }
	const T& operator*() const { return record; }

	// For what comes with goods that lie in the list themselves, as tickets do: the caller sends both together.
	template<class Change>
	void ChangeInList(Change change) {
		change(record);
		for (Written& one : written)
			change(one.record);
		if (inList)
			change(*inList);
		else
			inList = record;
		if (listed)
			ServerPrefabData::SetString(key, Util::Serialize(*inList), false);
	}

private:
	struct Written {
		int64_t bundle;
		T record;
	};

	void OnWritten(int64_t bundle) override {
		if (listed && (!written.empty() || inList != record))
			written.push_back({bundle, record});
	}

	bool OnSaved(int64_t bundle) override {
		bool changed = false;
		for (Written& one : written) {
			if (one.bundle != bundle || inList == one.record)
				continue;
			inList = std::move(one.record);
			ServerPrefabData::SetString(key, Util::Serialize(*inList), false);
			changed = true;
		}
		std::erase_if(written, [&](const Written& one) { return one.bundle <= bundle; });
		return changed;
	}

	void OnFailed(int64_t bundle) override {
		std::erase_if(written, [&](const Written& one) { return one.bundle == bundle; });
	}

	const std::string key;
	T record;
	std::optional<T> inList;      // of a damaged text what stands in for it
	std::vector<Written> written; // as the record was when the bundles without an answer were made
	bool listed = false;
};
