/*
 * Turns C++ types into tables that code without templates can work with. Describe() fills a
 * ValueType for a type at compile time: its kind, its size, its element type and the functions
 * that reach into a value given as void*. A FIELDS line converts its members to Fields, the Forms
 * adjust them, and a FieldVisitor receives them all in one call of Take(). Reading and the other
 * operations follow these tables from a record down to its plain values. Using the fields of a
 * record also enters it in the list that begins at RecordEntry::first.
 */
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

class Bi;

// What stands behind a FIELDS line. Reading, writing, comparing and hashing are compiled once, not for each record: a
// record hands them its members, and each member comes with a description of its type.
namespace Records {

struct ValueType;

// One entry of a FIELDS line.
struct Field {
	enum Mark : uint8_t { Member, FirstKey, NamesAsKeys, HashBegins };

	// Not explicit, so that the bare names in a FIELDS line turn into Fields by themselves.
	template<class T>
	Field(T& member);
	// A mark has neither value nor type, so a visitor must sort the marks out before it follows
	// these pointers.
	explicit Field(Mark mark, int firstKey = 0) : firstKey(int16_t(firstKey)), mark(mark) {}

	void* value = nullptr;
	const ValueType* type = nullptr;
	const char* key = nullptr;
	int16_t firstKey = 0;
	Mark mark = Member;
	bool json = true;
	bool hash = true;
	bool boolToInt = false;
	bool asBi = false;
};

class FieldVisitor {
public:
	virtual void Take(const char* names, std::initializer_list<Field> fields) = 0;

protected:
	// Not virtual but protected: a visitor cannot be deleted through this base.
	~FieldVisitor() = default;
};

// Elements lie side by side, element->size bytes apart; adding to the list may make the pointer
// stale.
struct Items {
	char* first;
	size_t count;
};

using UseEntry = void (*)(void* context, std::string_view key, void* value);

// Functions that a kind does not have stay null. The reader tells a SafeList from a plain list by
// unread not being null.
struct ValueType {
	enum Kind : uint8_t { Bool, Signed, Unsigned, Float, Double, Text, Amount, Record, List, Array, Map, Maybe };

	Kind kind;
	uint32_t size;
	const ValueType* element = nullptr;

	// Of a list, an array, or a value that may be absent, which is a list of at most one.
	Items (*items)(void* list) = nullptr;
	// Appends a default element to a list, or puts a new object into an optional or pointer in
	// place of the old one; returns its address.
	void* (*add)(void* list) = nullptr;
	void (*clear)(void* container) = nullptr;
	// Of a SafeList alone.
	void (*dropLast)(void* list) = nullptr;
	std::vector<std::string>& (*unread)(void* list) = nullptr;

	// Calls use once for each entry. The key may be a temporary text, so it must be copied if it
	// is needed after the call.
	void (*entries)(void* map, void* context, UseEntry use) = nullptr;
	// Returns the value under the key, made by default if the map has none yet.
	void* (*addEntry)(void* map, std::string_view key) = nullptr;

	const char* name = nullptr;
	void (*fields)(void* record, FieldVisitor& visitor) = nullptr;

	const std::type_info* enumeration = nullptr; // for the test of what is stored
};

std::string Write(const ValueType& type, const void* value);
// Tells whether the text held a value; throws a JsonError when it cannot be read.
bool Read(const ValueType& type, void* value, std::string_view text);
int32_t Hash(const ValueType& type, const void* value);
bool Equal(const ValueType& type, const void* value, const void* other);

// The keys of a map as numbers.
std::string NumberToKey(int64_t number);
int64_t KeyToNumber(std::string_view key);

template<class T>
constexpr ValueType Describe();

template<class T>
inline constexpr ValueType valueType = Describe<T>();

// The records that the program reads, writes or hashes anywhere, for the test that walks them all.
struct RecordEntry {
	RecordEntry(const ValueType& type, void* (*make)(), void (*destroy)(void*));

	const ValueType& type;
	void* (*make)();
	void (*destroy)(void* record);
	const RecordEntry* next;

	static const RecordEntry* first;
};

// Exists for a type once something refers to it, which the fields function in Describe() does.
template<class T>
inline const RecordEntry recordEntry{valueType<T>, [] { return static_cast<void*>(new T); },
                                     [](void* record) { delete static_cast<T*>(record); }};

// An enumeration takes the kind of its underlying type. Whatever fits nothing else counts as a
// record, and Describe() then refuses it if it has no FIELDS line.
template<class T>
constexpr ValueType::Kind PlainKind() {
	if constexpr (std::is_enum_v<T>)
		return PlainKind<std::underlying_type_t<T>>();
	else if constexpr (std::is_integral_v<T>)
		return std::is_signed_v<T> ? ValueType::Signed : ValueType::Unsigned;
	else
		return std::is_array_v<T> ? ValueType::Array : ValueType::Record;
}

template<class T>
inline constexpr auto kindOf = PlainKind<T>();
// Needed because bool is an integral type, too, and PlainKind() would make it Unsigned.
template<>
inline constexpr auto kindOf<bool> = ValueType::Bool;
template<>
inline constexpr auto kindOf<float> = ValueType::Float;
template<>
inline constexpr auto kindOf<double> = ValueType::Double;
template<>
inline constexpr auto kindOf<std::string> = ValueType::Text;
template<>
inline constexpr auto kindOf<Bi> = ValueType::Amount;
// Does not match classes derived from a vector; such a class needs a line of its own, as SafeList
// has.
template<class T>
inline constexpr auto kindOf<std::vector<T>> = ValueType::List;
template<class T, size_t count>
inline constexpr auto kindOf<std::array<T, count>> = ValueType::Array;
template<class Key, class T>
inline constexpr auto kindOf<std::map<Key, T>> = ValueType::Map;
template<class T>
inline constexpr auto kindOf<std::optional<T>> = ValueType::Maybe;
template<class T>
inline constexpr auto kindOf<std::unique_ptr<T>> = ValueType::Maybe;
template<class T>
inline constexpr auto kindOf<std::shared_ptr<T>> = ValueType::Maybe;

template<class T>
void* Make(std::optional<T>& maybe) {
	return &maybe.emplace();
}
template<class T>
void* Make(std::unique_ptr<T>& maybe) {
	return (maybe = std::make_unique<T>()).get();
}
// Makes a new object and does not write into the old one, so other owners of that keep it
// unchanged.
template<class T>
void* Make(std::shared_ptr<T>& maybe) {
	return (maybe = std::make_shared<T>()).get();
}

template<class T>
constexpr ValueType Describe() {
	ValueType type{.kind = kindOf<T>, .size = sizeof(T)};
	if constexpr (std::is_enum_v<T>) {
		type.enumeration = &typeid(T);
	} else if constexpr (kindOf<T> == ValueType::List) {
		static_assert(!std::is_same_v<T, std::vector<bool>>, "a vector of bools has no addresses: use std::array");
		type.element = &valueType<typename T::value_type>;
		type.items = [](void* list) {
			T& all = *static_cast<T*>(list);
			return Items{reinterpret_cast<char*>(all.data()), all.size()};
		};
		type.add = [](void* list) { return static_cast<void*>(&static_cast<T*>(list)->emplace_back()); };
		type.clear = [](void* list) { static_cast<T*>(list)->clear(); };
		// Recognises a SafeList by its member, as the type itself is not known here.
		if constexpr (requires(T list) { list.unread; }) {
			type.dropLast = [](void* list) { static_cast<T*>(list)->pop_back(); };
			type.unread = [](void* list) -> std::vector<std::string>& { return static_cast<T*>(list)->unread; };
		}
	} else if constexpr (kindOf<T> == ValueType::Array) {
		// Taken from an index expression, which works for built-in arrays and std::array alike.
		type.element = &valueType<std::remove_cvref_t<decltype(std::declval<T&>()[0])>>;
		type.items = [](void* list) { return Items{static_cast<char*>(list), std::size(*static_cast<T*>(list))}; };
	} else if constexpr (kindOf<T> == ValueType::Map) {
		using Key = typename T::key_type;
		type.element = &valueType<typename T::mapped_type>;
		type.clear = [](void* map) { static_cast<T*>(map)->clear(); };
		type.entries = [](void* map, void* context, UseEntry use) {
			// Numbers and enumerations as keys go through NumberToKey() here and back through
			// KeyToNumber() below, so the two must stay inverse to each other.
			for (auto& [key, value] : *static_cast<T*>(map)) {
				if constexpr (std::is_same_v<Key, std::string>)
					use(context, key, &value);
				else
					use(context, NumberToKey(int64_t(key)), &value);
			}
		};
		type.addEntry = [](void* map, std::string_view key) {
			if constexpr (std::is_same_v<Key, std::string>)
				return static_cast<void*>(&(*static_cast<T*>(map))[std::string(key)]);
			else
				return static_cast<void*>(&(*static_cast<T*>(map))[Key(KeyToNumber(key))]);
		};
	} else if constexpr (kindOf<T> == ValueType::Maybe) {
		type.element = &valueType<std::remove_cvref_t<decltype(*std::declval<T&>())>>;
		type.items = [](void* maybe) {
			T& value = *static_cast<T*>(maybe);
			// Asks whether there is a value, not what it is: an optional bool that holds false
			// gives one item.
			return value ? Items{reinterpret_cast<char*>(&*value), 1} : Items{nullptr, 0};
		};
		type.add = [](void* maybe) { return Make(*static_cast<T*>(maybe)); };
		type.clear = [](void* maybe) { static_cast<T*>(maybe)->reset(); };
	} else if constexpr (kindOf<T> == ValueType::Record) {
		static_assert(
		    requires { T::recordName; }, "this type has no FIELDS line and no form in JSON");
		type.name = T::recordName;
		type.fields = [](void* record, FieldVisitor& visitor) {
			// Does nothing when run; naming the entry makes the compiler create it. A class
			// derived from its record inherits RecordClass, and so enters the record and not
			// itself.
			static_cast<void>(&recordEntry<typename T::RecordClass>);
			static_cast<T*>(record)->EachField(visitor);
		};
	}
	return type;
}

// Const is taken off so that a type and its const form share one description. The Field holds the
// address of the member, so the record must outlive it.
template<class T>
Field::Field(T& member) : value(const_cast<std::remove_cv_t<T>*>(&member)), type(&valueType<std::remove_cv_t<T>>) {}

// What a FIELDS line may say of its members; record.h tells what each means.
namespace Forms {

// The number is kept in 16 bits, so it must not go beyond 32767.
inline Field KeysFrom(int first) {
	return Field(Field::FirstKey, first);
}
// Holds until the next mark: a KeysFrom() behind it returns to numbers.
inline Field KeysByName() {
	return Field(Field::NamesAsKeys);
}
inline Field HashOrder() {
	return Field(Field::HashBegins);
}
// Takes a finished Field, so forms can be nested: in Key("x", BoolToInt(claimed)) the inner form
// makes the Field and the outer one adds the key.
inline Field Key(const char* key, Field field) {
	field.key = key;
	return field;
}
inline Field JsonOnly(Field field) {
	field.hash = false;
	return field;
}
// In FIELDS(T, a, HashOnly(b), c) the keys are "0" for a and "1" for c.
inline Field HashOnly(Field field) {
	field.json = false;
	return field;
}
inline Field BoolToInt(Field field) {
	field.boolToInt = true;
	return field;
}
// On a list, array or map the reader passes this on to the elements.
inline Field AsBi(Field field) {
	field.asBi = true;
	return field;
}

} // namespace Forms
} // namespace Records
