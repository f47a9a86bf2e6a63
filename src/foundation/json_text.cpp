/*
 * Cuts a JSON list or object into the texts of its direct parts, leaving nested values whole.
 * Split removes the outer brackets and cuts at commas that FindOutside finds outside of quotes and
 * inner brackets; JsonMembers then cuts each part at its colon. The results are views into the
 * given text, which must outlive them.
 */
#include "foundation/json_text.h"

#include "foundation/record.h"

namespace {

constexpr std::string_view spaces = " \t\r\n";

std::string_view Trim(std::string_view text) {
	const size_t begin = text.find_first_not_of(spaces);
	return begin == std::string_view::npos ? std::string_view()
	                                       : text.substr(begin, text.find_last_not_of(spaces) + 1 - begin);
}

// Where the text first has one of the signs outside of quotes and brackets; its end when it never has.
size_t FindOutside(std::string_view text, std::string_view signs) {
	int depth = 0;
	bool quoted = false;
	for (size_t at = 0; at < text.size(); at++) {
		const char letter = text[at];
		if (quoted) {
			// Steps over the sign after a backslash, so the middle quote in "a\"b" doesn't end the
			// string.
			at += letter == '\\';
			quoted = letter != '"';
		} else if (depth == 0 && signs.find(letter) != std::string_view::npos) {
			return at;
		} else if (letter == '"') {
			quoted = true;
		} else if (letter == '[' || letter == '{') {
			depth++;
		} else if ((letter == ']' || letter == '}') && --depth < 0) {
			// A closing bracket without an opening one leaves `depth` at -1, which the check below
			// turns into the error.
			break;
		}
	}
	if (quoted || depth != 0)
		throw JsonError("Brackets or quotes that do not match");
	return text.size();
}

std::vector<std::string_view> Split(std::string_view text, char open, char close) {
	text = Trim(text);
	if (text.size() < 2 || text.front() != open || text.back() != close)
		throw JsonError(std::string("Expected a text in ") + open + close);
	text = Trim(text.substr(1, text.size() - 2));
	std::vector<std::string_view> entries;
	while (!text.empty()) {
		const size_t end = FindOutside(text, ",");
		entries.push_back(Trim(text.substr(0, end)));
		// Catches "[1,,2]" by its empty entry and "[1,]" by the comma that ends the text. For a
		// proper last entry `end` is the size itself, so the second test doesn't hit.
		if (entries.back().empty() || end + 1 == text.size())
			throw JsonError("An entry is missing");
		text.remove_prefix(std::min(end + 1, text.size()));
	}
	return entries;
}

} // namespace

std::vector<std::string_view> Util::JsonEntries(std::string_view list) {
	return Split(list, '[', ']');
}

std::vector<std::pair<std::string_view, std::string_view>> Util::JsonMembers(std::string_view object) {
	std::vector<std::pair<std::string_view, std::string_view>> members;
	for (const std::string_view member : Split(object, '{', '}')) {
		// Colons within a quoted key are passed over, and later ones stay in the value.
		const size_t colon = FindOutside(member, ":");
		const std::string_view key = Trim(member.substr(0, colon));
		if (colon == member.size() || key.size() < 2 || key.front() != '"' || key.back() != '"')
			throw JsonError("A member has no key");
		members.emplace_back(key.substr(1, key.size() - 2), Trim(member.substr(colon + 1)));
	}
	return members;
}

// Takes the whole object apart first, so damage after the wanted member throws too. When a key
// occurs twice, the first one counts.
std::string_view Util::JsonMember(std::string_view object, std::string_view key) {
	for (const auto& [name, value] : JsonMembers(object))
		if (name == key)
			return value;
	return {};
}
