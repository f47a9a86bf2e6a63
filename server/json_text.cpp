/*
 * Checks JSON once with a real parser and then cuts it up by looking only at quotes, brackets and
 * commas. The views it returns point into the caller's text, which must outlive them. Apart from
 * Is, the functions rely on well-formed input and do not check it again, so Is has to come first
 * for text from outside.
 */
#include "server/json_text.h"

#include <nlohmann/json.hpp>

#include <charconv>

namespace {

constexpr int maxDepth = 100;

// Accepts everything that is well-formed and not too deep.
struct DepthCounter : nlohmann::json_sax<nlohmann::json> {
	// Counts the brackets that are open. Returning false from a callback stops the parser, so the
	// 101st nested bracket ends the check at once.
	int depth = 0;

	bool null() override { return true; }
	bool boolean(bool) override { return true; }
	bool number_integer(number_integer_t) override { return true; }
	bool number_unsigned(number_unsigned_t) override { return true; }
	bool number_float(number_float_t, const string_t&) override { return true; }
	bool string(string_t&) override { return true; }
	bool binary(binary_t&) override { return true; }
	bool start_object(size_t) override { return ++depth <= maxDepth; }
	bool key(string_t&) override { return true; }
	bool end_object() override { return depth-- > 0; }
	bool start_array(size_t) override { return ++depth <= maxDepth; }
	bool end_array() override { return depth-- > 0; }
	bool parse_error(size_t, const std::string&, const nlohmann::detail::exception&) override { return false; }
};

std::string_view Trim(std::string_view text) {
	constexpr std::string_view spaces = " \t\r\n";
	const size_t first = text.find_first_not_of(spaces);
	return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(spaces) - first + 1);
}

// The position behind the text that begins at `at` with a quote.
size_t EndOfText(std::string_view json, size_t at) {
	// The letter after a backslash is skipped, so an escaped quote does not end the text: for
	// "a\"b" at 0 the result is 6. There is no check for the end of the input, so the closing
	// quote must exist.
	for (at++; json[at] != '"'; at++)
		if (json[at] == '\\')
			at++;
	return at + 1;
}

// Cuts what stands within the outer brackets at its commas.
std::vector<std::string_view> Split(std::string_view json) {
	// Trimmed after the brackets are gone, so that [ ] is empty and gives no pieces rather than
	// one empty piece.
	json = Trim(json.substr(1, json.size() - 2));
	std::vector<std::string_view> pieces;
	int depth = 0;
	size_t begin = 0;
	for (size_t at = 0; at < json.size();) {
		const char letter = json[at];
		// Texts are jumped over whole, because commas and brackets inside them mean nothing here.
		if (letter == '"') {
			at = EndOfText(json, at);
			continue;
		}
		// Only commas at depth 0 separate: 1,[2,3],"a,b" gives three pieces.
		depth += (letter == '[' || letter == '{') - (letter == ']' || letter == '}');
		if (letter == ',' && depth == 0) {
			pieces.push_back(Trim(json.substr(begin, at - begin)));
			begin = at + 1;
		}
		at++;
	}
	// No comma follows the last piece, so it is added here.
	if (!json.empty())
		pieces.push_back(Trim(json.substr(begin)));
	return pieces;
}

std::string Join(const std::vector<std::string>& pieces) {
	std::string text;
	for (const std::string& piece : pieces)
		text.append(text.empty() ? "" : ",").append(piece);
	return text;
}

} // namespace

bool JsonText::Is(char bracket, std::string_view text) {
	// The bracket is tested separately, as the parser accepts a value of any kind.
	DepthCounter counter;
	// The parser takes a NUL for the end of the text.
	return Trim(text).starts_with(bracket) && text.find('\0') == text.npos && nlohmann::json::sax_parse(text, &counter);
}

std::vector<std::string_view> JsonText::Elements(std::string_view list) {
	list = Trim(list);
	return list.starts_with('[') ? Split(list) : std::vector<std::string_view>();
}

std::vector<JsonText::Member> JsonText::Members(std::string_view object) {
	std::vector<Member> members;
	object = Trim(object);
	if (!object.starts_with('{'))
		return members;
	for (const std::string_view piece : Split(object)) {
		// For "a" : 5 the end is 3, the key is the one letter between the quotes, and the colon is
		// looked for from 3 on. A colon within the key is thus passed over.
		const size_t end = EndOfText(piece, 0);
		members.push_back({piece.substr(1, end - 2), Trim(piece.substr(piece.find(':', end) + 1))});
	}
	return members;
}

std::string_view JsonText::Find(std::string_view object, std::string_view key) {
	// The first of several equal keys wins. Keys are compared as written, so one with an escape
	// differs from its plain spelling.
	for (const Member& member : Members(object))
		if (member.key == key)
			return member.value;
	return {};
}

std::string_view JsonText::Plain(std::string_view value) {
	// An object without "o" becomes an empty value. Of {"o":"3"} this leaves "3" with its quotes,
	// which the next step takes off.
	if (value.starts_with('{'))
		value = Find(value, "o");
	if (value.starts_with('"'))
		value = value.substr(1, value.size() - 2);
	return value;
}

int64_t JsonText::Number(std::string_view value) {
	const std::string_view digits = Plain(value);
	int64_t number = 0;
	// Stops at the first character that is no digit, so 12.5 gives 12. The number stays 0 when
	// there are no digits or they do not fit into 64 bits.
	std::from_chars(digits.data(), digits.data() + digits.size(), number);
	return number;
}

std::string JsonText::List(const std::vector<std::string>& elements) {
	return '[' + Join(elements) + ']';
}

std::string JsonText::Pair(std::string_view key, std::string_view value) {
	// Nothing is escaped: the key must come as it is written in JSON, as Members gives it, and the
	// value must be JSON already.
	return std::string("\"").append(key).append("\":").append(value);
}

std::string JsonText::Object(const std::vector<std::string>& pairs) {
	return '{' + Join(pairs) + '}';
}
