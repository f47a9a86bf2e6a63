#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

class Bi;

// One line gives a record its JSON keys, its change hash and its equality:
//
//     FIELDS(SummonState, count, spent)
//
// Keys count up from "0" in the written order. What differs is said in the same line:
//
//     KeysFrom(1)                 the keys after it count from 1
//     KeysByName()                the members after it go under their own names
//     Key("battleLogList", logs)  a key of its own; takes no number
//     JsonOnly(m), HashOnly(m)    the other side does not see the member; HashOnly takes no number
//     BoolToInt(claimed)          bools as 1 and 0 instead of true and false
//     AsBi(level)                 whole numbers in the form of a Bi; held to the range of their type when read
//     HashOrder(), a, b           the change hash sees exactly what follows, in this order; the JSON none of it
//
// Members are numbers, bools, enumerations, texts, Bi, records, and vectors, arrays and maps of these. One that may be
// absent (null) is a std::optional or a smart pointer. A class that derives from its record is written as the record.
// A SafeList is a vector that loses nothing when single entries are damaged.
#define FIELDS(Type, ...)                                                                                              \
	using RecordClass = Type;                                                                                          \
	static constexpr const char* recordName = #Type;                                                                   \
	template<class Visitor>                                                                                            \
	void EachField(Visitor& visitor) {                                                                                 \
		using namespace Records::Forms;                                                                                \
		visitor.Take(#__VA_ARGS__, {__VA_ARGS__});                                                                     \
	}                                                                                                                  \
	template<int = 0>                                                                                                  \
	int32_t GetHashCode() const {                                                                                      \
		return Records::Hash(Records::valueType<Type>, this);                                                          \
	}                                                                                                                  \
	template<int = 0>                                                                                                  \
	bool operator==(const Type& other) const {                                                                         \
		return Records::Equal(Records::valueType<Type>, this, &other);                                                 \
	}

// A text that is no JSON, or not of the expected kind.
struct JsonError : std::runtime_error {
	using std::runtime_error::runtime_error;
};

// A list from outside that goes entry by entry: one that cannot be read is reported, kept as it came, and written
// back behind the others.
template<class T>
struct SafeList : std::vector<T> {
	using std::vector<T>::vector;

	std::vector<std::string> unread;
};

// What reading, writing, comparing and hashing know of a type. They are compiled once, not for each record.
namespace Records {

struct ValueType;

// One entry of a FIELDS line.
struct Field {
	enum Mark : uint8_t { Member, FirstKey, NamesAsKeys, HashBegins };

	template<class T>
	Field(T& member);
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
	~FieldVisitor() = default;
};

struct Items {
	char* first;
	size_t count;
};

using UseEntry = void (*)(void* context, std::string_view key, void* value);

struct ValueType {
	enum Kind : uint8_t { Bool, Signed, Unsigned, Float, Double, Text, Amount, Record, List, Array, Map, Maybe };

	Kind kind;
	uint32_t size;
	const ValueType* element = nullptr;

	// Of a list, an array, or a value that may be absent, which is a list of at most one.
	Items (*items)(void* list) = nullptr;
	void* (*add)(void* list) = nullptr;
	void (*clear)(void* container) = nullptr;
	// Of a SafeList alone.
	void (*dropLast)(void* list) = nullptr;
	std::vector<std::string>& (*unread)(void* list) = nullptr;

	void (*entries)(void* map, void* context, UseEntry use) = nullptr;
	void* (*addEntry)(void* map, std::string_view key) = nullptr;

	const char* name = nullptr;
	void (*fields)(void* record, FieldVisitor& visitor) = nullptr;
};

std::string Write(const ValueType& type, const void* value);
// Tells whether the text held a value; throws a JsonError when it cannot be read.
bool Read(const ValueType& type, void* value, std::string_view text);
int32_t Hash(const ValueType& type, const void* value);
bool Equal(const ValueType& type, const void* value, const void* other);

// The records that the program reads or writes anywhere, for the test that walks them all.
struct RecordEntry {
	RecordEntry(const ValueType& type, void* (*make)(), void (*destroy)(void*));

	const ValueType& type;
	void* (*make)();
	void (*destroy)(void* record);
	const RecordEntry* next;

	static const RecordEntry* first;
};

std::string NumberToKey(int64_t number);
int64_t KeyToNumber(std::string_view key);

template<class T>
struct Shape {
	static constexpr bool isList = false, isArray = std::is_array_v<T>, isMap = false, isMaybe = false;
};
template<class T>
struct Shape<std::vector<T>> {
	static constexpr bool isList = true, isArray = false, isMap = false, isMaybe = false;
};
template<class T>
struct Shape<SafeList<T>> : Shape<std::vector<T>> {};
template<class T, size_t count>
struct Shape<std::array<T, count>> {
	static constexpr bool isList = false, isArray = true, isMap = false, isMaybe = false;
};
template<class Key, class T>
struct Shape<std::map<Key, T>> {
	static constexpr bool isList = false, isArray = false, isMap = true, isMaybe = false;
};
template<class T>
struct Shape<std::optional<T>> {
	static constexpr bool isList = false, isArray = false, isMap = false, isMaybe = true;
	static void* Make(std::optional<T>& maybe) { return &maybe.emplace(); }
};
template<class T>
struct Shape<std::unique_ptr<T>> {
	static constexpr bool isList = false, isArray = false, isMap = false, isMaybe = true;
	static void* Make(std::unique_ptr<T>& maybe) { return (maybe = std::make_unique<T>()).get(); }
};
template<class T>
struct Shape<std::shared_ptr<T>> {
	static constexpr bool isList = false, isArray = false, isMap = false, isMaybe = true;
	static void* Make(std::shared_ptr<T>& maybe) { return (maybe = std::make_shared<T>()).get(); }
};

template<class T>
constexpr ValueType Describe();

template<class T>
inline constexpr ValueType valueType = Describe<T>();

template<class T>
inline const RecordEntry recordEntry{valueType<T>, [] { return static_cast<void*>(new T); },
                                     [](void* record) { delete static_cast<T*>(record); }};

template<class T>
constexpr ValueType Describe() {
	using Kind = ValueType::Kind;
	ValueType type{};
	type.size = sizeof(T);
	if constexpr (std::is_same_v<T, bool>) {
		type.kind = Kind::Bool;
	} else if constexpr (std::is_enum_v<T>) {
		type.kind = std::is_signed_v<std::underlying_type_t<T>> ? Kind::Signed : Kind::Unsigned;
	} else if constexpr (std::is_integral_v<T>) {
		type.kind = std::is_signed_v<T> ? Kind::Signed : Kind::Unsigned;
	} else if constexpr (std::is_floating_point_v<T>) {
		static_assert(sizeof(T) <= 8);
		type.kind = sizeof(T) == 4 ? Kind::Float : Kind::Double;
	} else if constexpr (std::is_same_v<T, std::string>) {
		type.kind = Kind::Text;
	} else if constexpr (std::is_same_v<T, Bi>) {
		type.kind = Kind::Amount;
	} else if constexpr (Shape<T>::isList) {
		static_assert(!std::is_same_v<T, std::vector<bool>>, "a vector of bools has no addresses: use std::array");
		type.kind = Kind::List;
		type.element = &valueType<typename T::value_type>;
		type.items = [](void* list) {
			T& all = *static_cast<T*>(list);
			return Items{reinterpret_cast<char*>(all.data()), all.size()};
		};
		type.add = [](void* list) { return static_cast<void*>(&static_cast<T*>(list)->emplace_back()); };
		type.clear = [](void* list) { static_cast<T*>(list)->clear(); };
		if constexpr (requires(T & list) { list.unread; }) {
			type.dropLast = [](void* list) { static_cast<T*>(list)->pop_back(); };
			type.unread = [](void* list) -> std::vector<std::string>& { return static_cast<T*>(list)->unread; };
		}
	} else if constexpr (Shape<T>::isArray) {
		type.kind = Kind::Array;
		type.element = &valueType<std::remove_cvref_t<decltype(std::declval<T&>()[0])>>;
		type.items = [](void* list) { return Items{static_cast<char*>(list), std::size(*static_cast<T*>(list))}; };
	} else if constexpr (Shape<T>::isMap) {
		using Key = typename T::key_type;
		type.kind = Kind::Map;
		type.element = &valueType<typename T::mapped_type>;
		type.clear = [](void* map) { static_cast<T*>(map)->clear(); };
		type.entries = [](void* map, void* context, UseEntry use) {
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
	} else if constexpr (Shape<T>::isMaybe) {
		type.kind = Kind::Maybe;
		type.element = &valueType<std::remove_cvref_t<decltype(*std::declval<T&>())>>;
		type.items = [](void* maybe) {
			T& value = *static_cast<T*>(maybe);
			return value ? Items{reinterpret_cast<char*>(&*value), 1} : Items{nullptr, 0};
		};
		type.add = [](void* maybe) { return Shape<T>::Make(*static_cast<T*>(maybe)); };
		type.clear = [](void* maybe) { static_cast<T*>(maybe)->reset(); };
	} else {
		static_assert(
		    requires { typename T::RecordClass; }, "this type has no FIELDS line and no form in JSON");
		type.kind = Kind::Record;
		type.name = T::recordName;
		type.fields = [](void* record, FieldVisitor& visitor) {
			static_cast<void>(&recordEntry<typename T::RecordClass>);
			static_cast<T*>(record)->EachField(visitor);
		};
	}
	return type;
}

template<class T>
Field::Field(T& member) : value(const_cast<std::remove_cv_t<T>*>(&member)), type(&valueType<std::remove_cv_t<T>>) {}

namespace Forms {

inline Field KeysFrom(int first) {
	return Field(Field::FirstKey, first);
}
inline Field KeysByName() {
	return Field(Field::NamesAsKeys);
}
inline Field HashOrder() {
	return Field(Field::HashBegins);
}
inline Field Key(const char* key, Field field) {
	field.key = key;
	return field;
}
inline Field JsonOnly(Field field) {
	field.hash = false;
	return field;
}
inline Field HashOnly(Field field) {
	field.json = false;
	return field;
}
inline Field BoolToInt(Field field) {
	field.boolToInt = true;
	return field;
}
inline Field AsBi(Field field) {
	field.asBi = true;
	return field;
}

} // namespace Forms
} // namespace Records

namespace Util {

// The JSON text of a record, or of a list or map of records.
template<class T>
std::string Serialize(const T& value) {
	return Records::Write(Records::valueType<T>, &value);
}

// Reads what Serialize wrote. An empty text and `null` give nothing; a text that cannot be read throws a JsonError.
template<class T>
std::optional<T> Deserialize(std::string_view text) {
	std::optional<T> value(std::in_place);
	if (!Records::Read(Records::valueType<T>, &*value, text))
		value.reset();
	return value;
}

// The change hash: compared within one run of the program, never written.
constexpr int32_t CombineHashCodes(std::initializer_list<int32_t> values) {
	uint32_t hash = 17;
	for (int32_t value : values)
		hash = hash * 31 + uint32_t(value);
	return int32_t(hash);
}

// The hash of a value of any type that a record may hold; a list is folded from 0.
template<class T>
int32_t GetHashCode(const T& value) {
	return Records::Hash(Records::valueType<T>, &value);
}

} // namespace Util
