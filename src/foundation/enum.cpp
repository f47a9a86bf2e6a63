/*
 * Turns the text between the brackets of an ENUM declaration into a table of names and values, and
 * looks them up both ways. The constructor keeps the declared order and makes two sorted copies,
 * which Name and Value search by halves. The names are views into the declaration, so its text
 * must live as long as the table; the macro passes literals.
 */
#include "foundation/enum.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>
#include <string>

namespace {

std::string_view Trim(std::string_view text) {
	constexpr std::string_view blanks = " \t\r\n";
	// For blank text `begin` is the size, and the wrapped length still gives an empty view.
	const size_t begin = std::min(text.find_first_not_of(blanks), text.size());
	return text.substr(begin, text.find_last_not_of(blanks) + 1 - begin);
}

} // namespace

EnumNames::EnumNames(std::string_view type, std::string_view declaration) {
	int32_t next = 0;
	while (!Trim(declaration).empty()) {
		const size_t end = std::min(declaration.find(','), declaration.size());
		const std::string_view entry = declaration.substr(0, end);
		declaration.remove_prefix(std::min(end + 1, declaration.size()));
		const size_t equals = entry.find('=');
		if (equals != std::string_view::npos) {
			std::string_view text = Trim(entry.substr(equals + 1));
			const auto earlier =
			    std::find_if(entries.begin(), entries.end(), [&](const Entry& entry) { return entry.name == text; });
			const bool hex = text.starts_with("0x");
			if (hex)
				text.remove_prefix(2);
			// An earlier enumerator's name wins over a number. The count goes on from the value
			// found: "A, B = 10, C" gives 0, 10, 11.
			if (earlier != entries.end())
				next = earlier->value;
			else if (std::from_chars(text.data(), text.data() + text.size(), next, hex ? 16 : 10).ptr !=
			         text.data() + text.size())
				throw std::logic_error("ENUM(" + std::string(type) + ") cannot read the value " + std::string(text));
		}
		entries.push_back({Trim(entry.substr(0, equals)), next++});
	}
	byValue = byName = entries;
	// Stable, so that of several names with one value the first declared is the one Name finds.
	std::stable_sort(byValue.begin(), byValue.end(), [](auto& a, auto& b) { return a.value < b.value; });
	std::sort(byName.begin(), byName.end(), [](auto& a, auto& b) { return a.name < b.name; });
}

std::string_view EnumNames::Name(int32_t value) const {
	const auto found = std::lower_bound(byValue.begin(), byValue.end(), value,
	                                    [](const Entry& entry, int32_t value) { return entry.value < value; });
	return found != byValue.end() && found->value == value ? found->name : std::string_view();
}

std::optional<int32_t> EnumNames::Value(std::string_view name) const {
	const auto found = std::lower_bound(byName.begin(), byName.end(), name,
	                                    [](const Entry& entry, std::string_view name) { return entry.name < name; });
	return found != byName.end() && found->name == name ? std::optional(found->value) : std::nullopt;
}
