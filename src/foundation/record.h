#pragma once

#include "foundation/record_types.h"

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// One line gives a record its JSON keys, its change hash and its equality:
//
//     FIELDS(SummonState, count, spent)
//
// Keys count up from "0" in the written order: what is stored gets new members at the end only. The line also says:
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

template<class T>
inline constexpr auto Records::kindOf<SafeList<T>> = Records::ValueType::List;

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
