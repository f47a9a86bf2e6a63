#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

// Declares an enumeration that knows its names, for use outside of classes:
//
//     ENUM(eCardType, Hero, Miner, Pet = 10)
//
// Values of their own are whole numbers or the names of earlier enumerators. What players have stored holds numbers and
// names: there both stay, misspelt ones too, and new enumerators come last.
#define ENUM(Type, ...)                                                                                                \
	enum class Type : int32_t { __VA_ARGS__ };                                                                         \
	inline const EnumNames& NamesOf(Type) {                                                                            \
		static const EnumNames names(#Type, #__VA_ARGS__);                                                             \
		return names;                                                                                                  \
	}

// The names and values of one enumeration, read from the text of its declaration at first use.
class EnumNames {
public:
	struct Entry {
		std::string_view name;
		int32_t value;
	};

	EnumNames(std::string_view type, std::string_view declaration);

	std::span<const Entry> Entries() const { return entries; } // in the order of the declaration
	std::string_view Name(int32_t value) const;
	std::optional<int32_t> Value(std::string_view name) const;

private:
	std::vector<Entry> entries;
	std::vector<Entry> byValue;
	std::vector<Entry> byName;
};

// The enumerator's name; empty when no enumerator has the value.
template<class Enum>
std::string_view EnumName(Enum value) {
	return NamesOf(value).Name(int32_t(value));
}

template<class Enum>
std::optional<Enum> EnumValue(std::string_view name) {
	const std::optional<int32_t> value = NamesOf(Enum{}).Value(name);
	return value ? std::optional(Enum(*value)) : std::nullopt;
}
