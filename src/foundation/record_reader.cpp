/*
 * Reads JSON straight into the members of records, lists and maps, guided by the type descriptions
 * that records hand over. Read() checks the size, mends broken characters and starts the library's
 * parser, which calls the Reader for each piece of the text. The Reader keeps a stack of open
 * objects and lists: Next() or NextValue() finds where a value goes, and a function for the kind
 * of value converts and stores it. The Cursor reports how far the parser has come, so that a
 * failed entry of a SafeList can be cut out of the text. Values are stored at once, so an error
 * can leave the target partly filled.
 */
#include "engine/log.h"
#include "engine/utf8.h"
#include "foundation/bi.h"
#include "foundation/record.h"
#include "foundation/record_json.h"

#include <nlohmann/json.hpp>

#include <cmath>
#include <limits>

namespace Records {

namespace {

// 67108864 bytes; a text of exactly this size is still read.
constexpr size_t maxSize = 64 << 20;
constexpr size_t maxDepth = 100;
constexpr std::string_view blanks = " \t\r\n";

// The letters of a text for the JSON library, which tell how far it has read.
struct Cursor {
	using iterator_category = std::input_iterator_tag;
	using value_type = char;
	using difference_type = std::ptrdiff_t;
	using pointer = const char*;
	using reference = const char&;

	const char* at;
	// The library moves its own copies of the cursor, so each step is noted in one variable that
	// they share with the Reader.
	const char** reached;

	const char& operator*() const { return *at; }
	Cursor& operator++() {
		*reached = ++at;
		return *this;
	}
	bool operator==(const Cursor& other) const { return at == other.at; }
};

// Where the next value of the text goes; nowhere when no member has its key.
struct Place {
	// Null means that the value is read past and dropped; the rest of a failed entry is skipped in
	// the same way.
	const ValueType* type = nullptr;
	void* value = nullptr;
	bool boolToInt = false;
	bool asBi = false;
};

// Puts each value into its member as soon as it is read, so that no tree of the text is built.
class Reader final : public FieldVisitor {
public:
	Reader(const ValueType& type, void* value) : root{&type, value} {}

	const char* reached = nullptr;
	// Turns false for a null at the top of the text; Read() returns it.
	bool hasValue = true;
	int failures = 0; // entries of a SafeList
	std::string firstFailure;

	// What the JSON library calls for each piece of the text.

	bool null() {
		// Next() and not NextValue(): a null has to clear an optional or smart pointer, not make
		// the object in it.
		return Value([this] { Null(Next()); });
	}
	bool boolean(bool value) {
		return Value([=, this] { Bool(NextValue(), value); });
	}
	bool number_integer(int64_t value) {
		return Number([=, this] { Whole(NextValue(), value); });
	}
	bool number_unsigned(uint64_t value) {
		return Number([=, this] { Whole(NextValue(), value); });
	}
	// Also gets the whole numbers beyond 64 bits.
	bool number_float(double value, const std::string& digits) {
		return Number([&, this] { Real(NextValue(), value, digits); });
	}
	bool string(std::string& text) {
		return Value([&, this] { Text(NextValue(), text); });
	}
	bool binary(std::vector<uint8_t>&) { return false; }

	bool start_object(size_t) {
		return Open([this](const Place& place) {
			if (place.type->kind == ValueType::Record)
				place.type->fields(place.value, *this);
			else if (place.type->kind == ValueType::Map)
				place.type->clear(place.value);
			else if (place.type->kind != ValueType::Amount && !IsBi(place))
				Mistyped(place, "object");
		});
	}
	bool start_array(size_t) {
		return Open([this](const Place& place) {
			if (place.type->kind == ValueType::List)
				place.type->clear(place.value);
			else if (place.type->kind != ValueType::Array)
				Mistyped(place, "list");
			// The clear() above is that of the vector and does not touch the texts kept beside it.
			if (place.type->unread)
				place.type->unread(place.value).clear();
		});
	}
	bool key(const std::string& key) {
		Level& level = levels.back();
		// Emptied first, so that the value of a key that no member has is dropped without an
		// error, not put into the member before it.
		level.next = {};
		if (level.place.type)
			Try([&, this] { FindMember(level, key); });
		return true;
	}
	bool end_object() { return Close(); }
	bool end_array() { return Close(); }

	bool parse_error(size_t position, const std::string&, const nlohmann::detail::exception&) {
		// The library calls this outside of Try(), so broken syntax ends the whole reading, even
		// within a SafeList.
		throw JsonError("No JSON at byte " + std::to_string(position));
	}

	void Take(const char* names, std::initializer_list<Field> fields) override {
		KeyCounter keys(names);
		size_t entry = 0;
		for (const Field& field : fields) {
			const std::string_view key = keys.Next(field);
			// Marks and members that the JSON does not hold have no key, but still count as
			// entries, because MemberName() counts along the written line. In FIELDS(T,
			// KeysFrom(5), a) the member a has the key "5" and is entry 1. The key is copied, as
			// the next call of Next() overwrites its digits.
			if (!key.empty())
				members.push_back(
				    {std::string(key), {field.type, field.value, field.boolToInt, field.asBi}, names, entry});
			entry++;
		}
	}

private:
	struct Member {
		std::string key;
		Place place;
		const char* names;
		size_t entry;
	};

	// An object or list that is open.
	struct Level {
		Place place{};
		Place next{};           // of an object
		size_t firstMember = 0; // of a record
		// In a record it stands one behind the member found last, and 0 means none yet; Fail()
		// relies on this to name the member.
		size_t index = 0;       // the next member or entry
		const char* entryBegin = nullptr;
		bool entryFailed = false;
	};

	static bool IsBi(const Place& place) {
		return place.asBi && (place.type->kind == ValueType::Signed || place.type->kind == ValueType::Unsigned);
	}
	static bool IsSafe(const Level& level) { return level.place.type && level.place.type->unread; }

	template<class Use>
	bool Value(Use use) {
		// Try() comes first: EndEntry() looks at the failure that it notes.
		Try(use);
		EndEntry(reached);
		return true;
	}

	// The library has read one letter more to see where the number ends.
	template<class Use>
	bool Number(Use use) {
		Try(use);
		EndEntry(reached - 1);
		return true;
	}

	template<class Use>
	bool Open(Use use) {
		// Thrown outside of Try(), so a SafeList does not hold this error back.
		if (levels.size() == maxDepth)
			throw JsonError("JSON of more than 100 levels");
		Level level{.firstMember = members.size(), .entryBegin = reached};
		Try([&, this] {
			const Place place = NextValue();
			if (place.type)
				use(place);
			// Set once use() has passed. If it throws, the level stays without a type and all that
			// it contains is skipped.
			level.place = place;
		});
		// Pushed after a failure too, since Close() takes one level off for each closing bracket.
		levels.push_back(level);
		return true;
	}

	bool Close() {
		// The members of a record lie behind those of the records around it, so cutting the vector
		// back removes just the ones of the level that closes.
		members.resize(levels.back().firstMember);
		levels.pop_back();
		EndEntry(reached);
		return true;
	}

	// An error ends the innermost entry of a SafeList; without one it ends the reading.
	template<class Use>
	void Try(Use use) {
		try {
			use();
		} catch (const JsonError& error) {
			// Ends as the number of levels up to and including the innermost SafeList, so
			// levels[list] is the first one within its broken entry; 0 means that there is no
			// SafeList.
			size_t list = levels.size();
			while (list > 0 && !IsSafe(levels[list - 1]))
				list--;
			if (list == 0)
				throw;
			levels[list - 1].entryFailed = true;
			// With their places gone, the levels within the entry store nothing more. The parser
			// still walks to the end of the entry, which therefore counts as one failure.
			for (size_t level = list; level < levels.size(); level++)
				levels[level].place = levels[level].next = {};
			if (failures++ == 0)
				firstFailure = error.what();
		}
	}

	void EndEntry(const char* end) {
		if (levels.empty() || !IsSafe(levels.back()))
			return;
		Level& list = levels.back();
		if (list.entryFailed) {
			// When `[5,"x"]` is read into numbers, the first entry ended right behind the 5, so
			// the text here is `,"x"`, and `"x"` is kept once the comma is off.
			std::string_view text(list.entryBegin, end);
			text.remove_prefix(text.find_first_not_of(" \t\r\n,"));
			// Next() had added the entry before its value was read, so a half-filled one stands at
			// the end of the list.
			list.place.type->dropLast(list.place.value);
			list.place.type->unread(list.place.value).push_back(ToAscii(text));
		}
		list.entryBegin = end;
		list.entryFailed = false;
	}

	// All that we write is ASCII, and other letters stand in texts only.
	static std::string ToAscii(std::string_view json) {
		std::string ascii;
		while (!json.empty()) {
			if (uint8_t(json[0]) < 0x80) {
				ascii += json[0];
				json.remove_prefix(1);
			} else {
				AppendEscape(ascii, Utf8::Take(json));
			}
		}
		return ascii;
	}

	Place Next() {
		if (levels.empty())
			return root;
		Level& level = levels.back();
		// A copy, so that boolToInt and asBi pass from a list or array to its elements.
		Place place = level.place;
		if (!place.type)
			return {};
		if (place.type->kind == ValueType::List) {
			// Adding may move the earlier entries of a vector. No open level points into them,
			// because the levels within an entry close before the next one is added.
			place.value = place.type->add(place.value);
		} else if (place.type->kind == ValueType::Array) {
			const Items items = place.type->items(place.value);
			// Entries beyond the size of the array are dropped; when there are fewer, the
			// remaining elements keep their values.
			if (level.index == items.count)
				return {};
			place.value = items.first + level.index++ * place.type->element->size;
		} else {
			return level.next;
		}
		place.type = place.type->element;
		return place;
	}

	// The same for a value that is there, which makes the object that holds it.
	Place NextValue() {
		Place place = Next();
		// A loop, because what an optional or pointer holds may itself be one.
		while (place.type && place.type->kind == ValueType::Maybe) {
			place.value = place.type->add(place.value);
			place.type = place.type->element;
		}
		return place;
	}

	void FindMember(Level& level, const std::string& key) {
		const Place& place = level.place;
		if (place.type->kind == ValueType::Map) {
			// A key that occurs twice gets the same entry of the map again, and the later value is
			// put over the earlier one.
			level.next = {place.type->element, place.type->addEntry(place.value, key), place.boolToInt, place.asBi};
		} else if (place.type->kind != ValueType::Record) {
			// An Amount or AsBi member may come as an object; the value under this key goes to the
			// member itself, and other keys are dropped.
			if (key == "o")
				level.next = place;
		} else {
			// Keys mostly come in the order of the members.
			const size_t count = members.size() - level.firstMember;
			// The search starts behind the last hit and wraps around. With the keys 0, 1, 2 and
			// the text order 0, 2, 1, the 2 is found at the second try and sets index to 3; the
			// search for 1 then starts again at 0.
			for (size_t i = 0; i < count; i++) {
				const size_t index = (level.index + i) % count;
				if (members[level.firstMember + index].key == key) {
					level.next = members[level.firstMember + index].place;
					level.index = index + 1;
					break;
				}
			}
		}
	}

	// The type of the argument decides how many bytes are written, so it must be exactly that of
	// the member: hence float(value) and std::string() at the calls.
	template<class T>
	static void Put(const Place& place, T value) {
		*static_cast<T*>(place.value) = std::move(value);
	}

	void Null(const Place& place) {
		if (levels.empty())
			hasValue = false;
		if (!place.type || IsBi(place))
			return;
		switch (place.type->kind) {
		case ValueType::Maybe:
		case ValueType::List:
		case ValueType::Map:
			place.type->clear(place.value);
			break;
		case ValueType::Text:
			Put(place, std::string());
			break;
		case ValueType::Record:
			// A default record would stand for an entry that nobody made.
			if (!levels.empty() && IsSafe(levels.back()))
				Mistyped(place, "null");
			break;
		// These keep the value they have, as AsBi members do above.
		case ValueType::Amount:
		case ValueType::Array:
			break;
		default:
			Mistyped(place, "null");
		}
	}

	void Bool(const Place& place, bool value) {
		if (!place.type)
			return;
		if (place.type->kind != ValueType::Bool || place.boolToInt)
			Mistyped(place, "bool");
		Put(place, value);
	}

	template<class T>
	void Whole(const Place& place, T value) {
		if (!place.type)
			return;
		switch (place.type->kind) {
		case ValueType::Bool:
			// With BoolToInt 1 is true and other numbers within 32 bits are false, so 2 gives
			// false, while a plain bool takes 2 as true.
			if (place.boolToInt && !std::in_range<int32_t>(value))
				Fail("A number out of range");
			Put(place, place.boolToInt ? value == 1 : value != 0);
			break;
		case ValueType::Signed:
		case ValueType::Unsigned:
			if (place.asBi)
				return PutAmount(place, value);
			PutWhole(place, [&](auto target) {
				// 300 for a member of one byte fails here, where an AsBi member would be held to
				// its limit.
				if (!std::in_range<decltype(target)>(value))
					Fail("A number out of range");
				return decltype(target)(value);
			});
			break;
		case ValueType::Float:
			Put(place, float(value));
			break;
		case ValueType::Double:
			Put(place, double(value));
			break;
		case ValueType::Text:
			Put(place, std::to_string(value));
			break;
		case ValueType::Amount:
			Put(place, Bi(value));
			break;
		default:
			Mistyped(place, "number");
		}
	}

	void Real(const Place& place, double value, const std::string& digits) {
		if (!place.type)
			return;
		switch (place.type->kind) {
		case ValueType::Float: {
			// By way of a double some values would be rounded twice.
			float number = 0;
			// Also fails for numbers too small for a float: 1e-50 then comes from the double and
			// becomes 0.
			if (std::from_chars(digits.data(), digits.data() + digits.size(), number).ec != std::errc())
				number = float(value);
			if (!std::isfinite(number))
				Fail("A number out of range");
			Put(place, number);
			break;
		}
		case ValueType::Double:
			Put(place, value);
			break;
		case ValueType::Text:
			Put(place, digits);
			break;
		default:
			if (place.type->kind != ValueType::Amount && !IsBi(place))
				Mistyped(place, "fraction");
			// The digits and not the double, which could not hold a long whole number exactly.
			PutAmount(place, digits);
		}
	}

	void Text(const Place& place, std::string& text) {
		if (!place.type)
			return;
		const char* const end = text.data() + text.size();
		double real = 0;
		int64_t whole = 0;
		switch (place.type->kind) {
		case ValueType::Text:
			Put(place, std::move(text));
			break;
		case ValueType::Float:
		case ValueType::Double:
			// The whole text must be a number: "1.5x" stops before its end. An empty text would
			// pass that test, as its start is its end, and "inf" is refused for not being finite.
			if (std::from_chars(text.data(), end, real).ptr != end || text.empty() || !std::isfinite(real))
				Mistyped(place, "text");
			Real(place, real, text);
			break;
		case ValueType::Signed:
		case ValueType::Unsigned:
			if (place.asBi)
				return PutAmount(place, text);
			if (std::from_chars(text.data(), end, whole).ptr != end || text.empty())
				Mistyped(place, "text");
			Whole(place, whole);
			break;
		case ValueType::Amount:
			PutAmount(place, text);
			break;
		default:
			Mistyped(place, "text");
		}
	}

	template<class Digits>
	void PutAmount(const Place& place, const Digits& digits) {
		Bi amount;
		// Turned into a JsonError, the one kind of error that Try() holds back for a SafeList.
		try {
			amount = Bi(digits);
		} catch (const std::exception& error) {
			Fail(error.what());
		}
		if (place.type->kind == ValueType::Amount)
			return Put(place, std::move(amount));
		PutWhole(place, [&](auto target) {
			using Limits = std::numeric_limits<decltype(target)>;
			// An AsBi member of type uint8_t gets 255 from 300 and 0 from -5.
			return amount.Clamp(Limits::min(), Limits::max());
		});
	}

	// Hands a zero of the member's type to the code that makes the number.
	template<class Make>
	static void PutWhole(const Place& place, Make make) {
		// Enumerations come here too and are written as the whole number of their size and sign.
		// What make() returns must have the type it was handed, since Put() writes by that type.
		const bool isSigned = place.type->kind == ValueType::Signed;
		switch (place.type->size) {
		case 1:
			return isSigned ? Put(place, make(int8_t())) : Put(place, make(uint8_t()));
		case 2:
			return isSigned ? Put(place, make(int16_t())) : Put(place, make(uint16_t()));
		case 4:
			return isSigned ? Put(place, make(int32_t())) : Put(place, make(uint32_t()));
		default:
			return isSigned ? Put(place, make(int64_t())) : Put(place, make(uint64_t()));
		}
	}

	[[noreturn]] void Mistyped(const Place& place, const char* found) const {
		if (place.boolToInt)
			Fail("Expected integer token for bool conversion");
		Fail(std::string("Unexpected ") + found);
	}

	// Tells the member, but never its value: it may be a secret.
	[[noreturn]] void Fail(const std::string& message) const {
		// Goes outwards to the nearest record in which a member was found; lists, maps and skipped
		// levels have no name to give.
		for (size_t i = levels.size(); i > 0; i--) {
			const Level& level = levels[i - 1];
			if (!level.place.type || level.place.type->kind != ValueType::Record || level.index == 0)
				continue;
			const Member& member = members[level.firstMember + level.index - 1];
			throw JsonError(message + " at " + level.place.type->name + "." +
			                std::string(MemberName(member.names, member.entry)));
		}
		throw JsonError(message);
	}

	const Place root;
	std::vector<Level> levels;
	std::vector<Member> members; // of all records that are open
};

// The code of "\uD83D" at the start of the text; 0 for anything else.
uint32_t EscapedUnit(std::string_view text) {
	uint32_t unit = 0;
	if (text.size() < 6 || !text.starts_with("\\u") ||
	    std::from_chars(text.data() + 2, text.data() + 6, unit, 16).ptr != text.data() + 6)
		return 0;
	return unit;
}

// The library refuses texts with broken UTF-8 and lone surrogates. Names of players may hold them, so U+FFFD takes
// their place. Returns the text itself when nothing is broken, else `mended`.
std::string_view Mend(const std::string_view text, std::string& mended) {
	size_t taken = 0;
	const auto replace = [&](size_t begin, size_t end, std::string_view by) {
		mended.append(text, taken, begin - taken).append(by);
		taken = end;
	};
	for (size_t at = 0; at < text.size();) {
		if (text[at] == '\\') {
			const uint32_t unit = EscapedUnit(text.substr(at));
			const bool isSurrogate = unit >> 11 == 0xD800 >> 11;
			const bool isPair = unit >> 10 == 0xD800 >> 10 && EscapedUnit(text.substr(at + 6)) >> 10 == 0xDC00 >> 10;
			if (isSurrogate && !isPair)
				replace(at, at + 6, "\\ufffd");
			at += isPair ? 12 : isSurrogate ? 6 : 2;
		} else if (uint8_t(text[at]) < 0x80) {
			at++;
		} else {
			std::string_view rest = text.substr(at);
			// Take() gives U+FFFD for broken bytes, but also for a U+FFFD that is really written
			// there, which needs no mending.
			const bool broken = Utf8::Take(rest) == 0xFFFD && !text.substr(at).starts_with("\uFFFD");
			const size_t end = text.size() - rest.size();
			if (broken)
				replace(at, end, "\uFFFD");
			at = end;
		}
	}
	// Each replacement moves this beyond 0, so 0 means that nothing was copied.
	if (taken == 0)
		return text;
	mended.append(text, taken);
	return mended;
}

} // namespace

bool Read(const ValueType& type, void* value, std::string_view text) {
	if (text.size() > maxSize)
		throw JsonError("JSON of more than 64 MB");
	// Returns before the Reader is made, so the value stays untouched.
	if (text.find_first_not_of(blanks) == std::string_view::npos)
		return false;
	// Declared out here because the text, the cursor and the begins of entries may point into it
	// until the parser is done.
	std::string mended;
	text = Mend(text, mended);
	Reader reader(type, value);
	reader.reached = text.data();
	nlohmann::json::sax_parse(Cursor{text.data(), &reader.reached}, Cursor{text.data() + text.size(), &reader.reached},
	                          &reader);
	// One line in the log for the whole text, with the message of the first failure, however many
	// entries failed.
	if (reader.failures > 0)
		Log::Error("Entries of a list kept unread: " + std::to_string(reader.failures) + ". " + reader.firstFailure);
	return reader.hasValue;
}

} // namespace Records
