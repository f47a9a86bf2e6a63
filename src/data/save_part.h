#pragma once

#include "engine/ref.h"
#include "foundation/record.h"

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <limits>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

class UserData;

// What a feature adds to a player's model: the local player's, another one's, or that of a simulated player.
class UserPart : public Object {
public:
	explicit UserPart(UserData& owner) : owner(owner) {}

	// Once a frame, for the local player.
	virtual void Update() {}
	// All parts of the player are loaded. What changes from here on counts as unsaved, so repairs belong here.
	virtual void Loaded() {}
	// A bundle is about to be built: the moment to fill in what the save record holds of the part (the heroes tell
	// their representative), and to drop what was done with.
	virtual void Saving() {}

	UserData& owner;
};

// A part that is saved. It alone knows what the server has; rules just change their data. `Write` gives the part's text
// in one of three shapes:
//
//     return Whole(storeList);                                             all of it, when anything in it changed
//     return Entries(questList, [](const QuestInfo& one) { return one.id; });      a list of the entries that changed
//     return LogEntries();                                                         what AddToLog brought, each once
//
// A part that puts its text together by itself asks `Changed` for each entry.
class SavePart : public UserPart {
public:
	using UserPart::UserPart;

	// -- for the save road. What went out under a bundle's number counts as saved when the server has that bundle, and
	// goes into every further bundle until then.

	std::string ToJson(int64_t bundle);
	void SetSavedData(int64_t bundle);
	void SetFailedData(int64_t bundle);

	// Fills the part; an empty text leaves it as it was made.
	void SetData(const std::string& text);
	// Once all parts have their data: takes what the texts held as the saved state.
	void SetLoadedData();
	// The text made no sense: the part writes nothing in this run, so that the server keeps what it has.
	bool IsUnreadable() const { return unreadable; }

	// -- for the feature

	// Writes the text of an entry that this client cannot use back with the list.
	void Keep(std::string entry);

protected:
	static constexpr int64_t whole = std::numeric_limits<int64_t>::min(); // the key of a part that is one text

	virtual std::string Write() = 0;
	// Never gets an empty text. Whatever it throws makes the part unreadable.
	virtual void Read(const std::string& text) = 0;

	// Tells whether the entry has to go out with this bundle, and takes it as written. After loading `Write` runs once
	// just to note what the server has; then the answer is always no.
	bool Changed(int64_t key, int32_t hash);
	// The server has the entry like this: for one that does not come with the loaded text.
	void SetStored(int64_t key, int32_t hash) { saved[key] = {hash}; }
	// Reading changed the entry: it is not what the server has.
	void SetChanged(int64_t key = whole) { loaded.erase(key); }
	// Of entries that two members tell apart.
	static constexpr int64_t EntryKey(int32_t first, int32_t second) {
		return int64_t(uint64_t(uint32_t(first)) << 32 | uint32_t(second));
	}

	template<class T>
	std::string Whole(const T& record) {
		return Whole(Util::GetHashCode(record), [&] { return Util::Serialize(record); });
	}
	template<class MakeText>
	std::string Whole(int32_t hash, MakeText makeText) {
		return Changed(whole, WithKept(hash)) ? WithKept(makeText()) : std::string();
	}
	// Else `Write` runs to note what the server has.
	bool IsInBundle() const { return writing != 0; }
	template<class List, class KeyOf>
	std::string Entries(const List& list, KeyOf keyOf) {
		std::string text;
		for (const auto& entry : list)
			if (Changed(int64_t(keyOf(entry)), Util::GetHashCode(entry)))
				text.append(text.empty() ? "[" : ",").append(Util::Serialize(entry));
		return text.empty() ? text : text + ']';
	}
	std::string LogEntries();
	template<class T>
	void AddToLog(const T& entry) {
		log.push_back({Util::Serialize(entry), 0});
	}

	// Take a loaded list entry by entry. One that cannot be read, or that `take` refuses by throwing, is reported and
	// treated as absent, and the server keeps it as it is.
	template<class T, class Take>
	void TakeWhole(SafeList<T> list, Take take) {
		for (std::string& entry : list.unread)
			Keep(std::move(entry));
		for (T& entry : list)
			if (!Accept([&] { take(entry); }))
				Keep(Util::Serialize(entry));
	}
	// For entries that are saved one by one: `take` returns the key that `Changed` gets. The server tells the entries
	// apart by the members with these numbers, one or two.
	template<int... members, class T, class Take>
	void TakeEntries(SafeList<T> list, Take take) {
		for (const std::string& entry : list.unread)
			Spare({IdOf<members>(entry)...});
		for (T& entry : list)
			if (!Accept([&] { loaded.insert(int64_t(take(entry))); }))
				Spare({IdOf<members>(Util::Serialize(entry))...});
	}

	// Runs `take` for one entry. When it refuses by throwing, that is reported, and the answer is no.
	bool Accept(const std::function<void()>& take);

private:
	// What the server has of an entry, as far as its answers tell.
	struct Saved {
		int32_t hash = 0;
		int64_t inBundle = 0;   // 0 when it was loaded
		int64_t lastBundle = 0; // the last one that held it, answered or not
	};
	struct Written {
		int64_t bundle;
		std::vector<std::pair<int64_t, int32_t>> entries;
	};
	struct LogEntry {
		std::string text;
		int64_t bundle; // the unanswered one that holds it
	};

	template<int member>
	struct EntryId {
		std::optional<int64_t> id;
		FIELDS(EntryId, KeysFrom(member), AsBi(id))
	};

	template<int member>
	static std::optional<int64_t> IdOf(const std::string& entry) {
		try {
			return Util::Deserialize<EntryId<member>>(entry).value().id;
		} catch (const std::exception&) {
			return std::nullopt;
		}
	}
	void Spare(std::initializer_list<std::optional<int64_t>> ids);
	int32_t WithKept(int32_t hash) const;
	std::string WithKept(std::string list) const;

	std::map<int64_t, Saved> saved;
	std::vector<Written> written; // by the bundles without an answer
	std::set<int64_t> loaded;     // the entries that the loaded text held
	std::set<int64_t> untouched;  // those of them that this client cannot read, and never writes
	std::vector<std::string> kept;
	std::vector<LogEntry> log;
	int64_t writing = 0; // the bundle that is being built
	bool unreadable = false;
	bool refused = false; // an entry, which is reported once
};
