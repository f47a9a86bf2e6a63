#pragma once

#include "foundation/record.h"

#include <charconv>

// What the writer and the reader of JSON share.
namespace Records {

// The character as \uXXXX, beyond the basic plane as two of these.
void AppendEscape(std::string& out, char32_t character);

// The member that the entry of a FIELDS line names, without the forms around it.
std::string_view MemberName(const char* names, size_t entry);

// Gives the entries of a FIELDS line their keys, one after the other.
class KeyCounter {
public:
	explicit KeyCounter(const char* names) : names(names) {}

	// The next entry's key, good until the next call; empty for one that the JSON does not hold.
	std::string_view Next(const Field& field) {
		const size_t entry = entries++;
		if (field.mark == Field::FirstKey)
			number = field.firstKey;
		byName = field.mark == Field::Member ? byName : field.mark == Field::NamesAsKeys;
		ended |= field.mark == Field::HashBegins;
		if (ended || field.mark != Field::Member || !field.json)
			return {};
		if (field.key)
			return field.key;
		if (byName)
			return MemberName(names, entry);
		return {digits, std::to_chars(digits, std::end(digits), number++).ptr};
	}

private:
	const char* names;
	size_t entries = 0;
	int number = 0;
	bool byName = false;
	bool ended = false;
	char digits[12];
};

} // namespace Records
