#pragma once

#include "foundation/locale.h"

#include <span>
#include <string>

// Tables of texts by the number of an enumerator. What a table does not list has the empty text.

template<class Value>
const char* TextIn(std::span<const char* const> table, Value value) {
	const auto place = size_t(value);
	return place < table.size() ? table[place] : "";
}

// The same in the game's language.
template<class Value>
std::string NameIn(std::span<const char* const> table, Value value) {
	const std::string_view name = TextIn(table, value);
	return name.empty() ? std::string() : Locale::Text(name);
}
