/*
 * Fills the places of a pattern with arguments and writes numbers the same way everywhere.
 * FormatList copies plain text, lets ReadPlace read each place, has the argument write itself, and
 * then fits a Korean particle that follows to the word just written. Fractions go through Decimal,
 * which rounds on decimal digits instead of binary ones. Arguments keep only views and pointers to
 * texts and amounts, so those must live until the result is built.
 */
#include "foundation/format.h"

#include "engine/log.h"
#include "foundation/bi.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <set>

namespace {

constexpr int maxDecimals = 15;

// A number as its digits: 0.DIGITS times ten to the power of `point`.
struct Decimal {
	bool negative = false;
	std::string digits;
	int point = 0;

	// Scientific form gives one digit before the dot, so the exponent plus one is `point`: 1234.5
	// becomes "1.234500e+03", then the digits "12345" with point 4. Infinite and undefined values
	// keep no digits and read as zero.
	Decimal(double value, int significant) {
		if (!std::isfinite(value))
			return;
		char text[40];
		char* const end =
		    std::to_chars(text, std::end(text), std::abs(value), std::chars_format::scientific, significant - 1).ptr;
		const char* const exponent = std::find(text, end, 'e');
		digits.assign(static_cast<const char*>(text), exponent);
		std::erase(digits, '.');
		// from_chars accepts a minus but no plus, so the plus is stepped over.
		std::from_chars(exponent[1] == '+' ? exponent + 2 : exponent + 1, end, point);
		point++;
		negative = value < 0;
		Trim();
	}

	// Zeros at the end carry no value. When nothing is left the number is reset, sign included,
	// which is why a small negative number rounded to nothing shows no minus.
	void Trim() {
		digits.erase(digits.find_last_not_of('0') + 1);
		if (digits.empty())
			*this = Decimal();
	}

	// Keeps the digits up to the wanted decimal and carries upwards. 2.345 to two decimals keeps 3
	// digits, sees the 5 and becomes 2.35. For 9.996 all kept nines turn to 0, a 1 goes in front
	// and `point` grows, giving 10.00. With `keep` below 0 the number is too small to round up.
	void Round(int decimals) {
		const int keep = point + decimals;
		if (keep >= int(digits.size()))
			return;
		const bool up = keep >= 0 && digits[keep] >= '5';
		digits.resize(std::max(keep, 0));
		if (up) {
			size_t at = digits.size();
			while (at > 0 && digits[at - 1] == '9')
				digits[--at] = '0';
			if (at > 0) {
				digits[at - 1]++;
			} else {
				digits.insert(0, 1, '1');
				point++;
			}
		}
		Trim();
	}

	// With `decimals` below 0 as many as there are.
	std::string Text(int decimals) const {
		std::string text = negative ? "-" : "";
		// Places before the first or after the last stored digit read as 0: the digits "1" with
		// point -1 give "0.01".
		const auto digit = [this](int at) { return at >= 0 && at < int(digits.size()) ? digits[at] : '0'; };
		for (int at = std::min(point - 1, 0); at < point; at++)
			text += digit(at);
		if (point <= 0 && text.size() == size_t(negative))
			text += '0';
		if (decimals < 0)
			decimals = std::max(int(digits.size()) - point, 0);
		if (decimals > 0)
			text += '.';
		for (int at = point; at < point + decimals; at++)
			text += digit(at);
		return text;
	}

private:
	Decimal() = default;
};

// Walks left from the dot or the end in steps of three: "1234567.5" becomes "1234,567.5", then
// "1,234,567.5". `begin` leaves out the sign, so "-123" gets no comma.
void Group(std::string& number) {
	const size_t begin = number.starts_with('-');
	size_t at = std::min(number.find('.'), number.size());
	while (at > begin + 3)
		number.insert(at -= 3, 1, ',');
}

std::string DecimalText(double value, int significant, int decimals, bool grouped) {
	Decimal number(value, significant);
	decimals = std::clamp(decimals, 0, maxDecimals);
	number.Round(decimals);
	std::string text = number.Text(decimals);
	if (grouped)
		Group(text);
	return text;
}

// Patterns are often shown every frame; one report is enough.
void ReportOnce(std::string_view pattern) {
	static std::set<std::string, std::less<>> reported;
	// The limit keeps the set from growing without end; after 1000 different patterns nothing more
	// is reported.
	if (reported.size() < 1000 && !reported.contains(pattern)) {
		reported.emplace(pattern);
		Log::Error("A place of the pattern has no argument: " + std::string(pattern));
	}
}

struct Place {
	size_t argument = 0;
	char form = 0;
	int digits = 0;
};

// Reads "{0}" or "{0:F2}" at the start of the text and returns its length; 0 when it is something else.
size_t ReadPlace(std::string_view text, Place& place) {
	// A place has at most 12 signs, so a lone brace never causes a long search. The text must
	// begin with the brace, which is skipped unread.
	const char* const end = text.data() + std::min<size_t>(text.size(), 12);
	auto [at, error] = std::from_chars(text.data() + 1, end, place.argument);
	if (error != std::errc())
		return 0;
	if (at != end && *at == ':' && at + 1 != end) {
		place.form = at[1];
		if (std::string_view("nNFfDd").find(place.form) == std::string_view::npos)
			return 0;
		// These hold when the form has no number, because from_chars leaves its target alone when
		// it fails: "{0:n}" shows two decimals.
		place.digits = place.form == 'D' || place.form == 'd' ? 1 : 2;
		at = std::from_chars(at + 2, end, place.digits).ptr;
	}
	return at != end && *at == '}' ? at + 1 - text.data() : 0;
}

} // namespace

namespace Util {

std::string DecimalText(float value, int decimals, bool grouped) {
	return ::DecimalText(value, 7, decimals, grouped);
}

std::string DecimalText(double value, int decimals, bool grouped) {
	return ::DecimalText(value, 15, decimals, grouped);
}

} // namespace Util

void FormatArgument::Write(std::string& out, char form, int digits) const {
	const bool grouped = form == 'n' || form == 'N';
	const bool fixed = grouped || form == 'F' || form == 'f';
	digits = std::clamp(digits, 0, maxDecimals);
	switch (kind) {
	case Text:
		out += text;
		return;
	case Real:
	case Long: {
		// About as many digits as a float or a double holds reliably. More would show binary
		// remainders, such as 0.100000001 for 0.1f.
		const int significant = kind == Real ? 7 : 15;
		out += fixed ? DecimalText(real, significant, digits, grouped) : Decimal(real, significant).Text(-1);
		return;
	}
	default:
		break;
	}
	std::string number = kind == Amount ? amount->ToString() : std::to_string(whole);
	if (grouped)
		Group(number);
	// Whole numbers have no fraction, so the decimals are plain zeros: 5 with "F2" is "5.00".
	if (fixed && digits > 0)
		number.append(".").append(digits, '0');
	// Zeros go between sign and digits: -5 with "D2" becomes "-05".
	if (form == 'D' || form == 'd') {
		const size_t sign = number.starts_with('-');
		if (number.size() - sign < size_t(digits))
			number.insert(sign, digits - (number.size() - sign), '0');
	}
	out += number;
}

namespace {

// A Korean particle follows the sound that ends the word before it: "갑옷을", "반지를".
struct Particle {
	std::string_view afterConsonant, afterVowel;
};
constexpr Particle particles[] = {{"으로", "로"}, {"을", "를"}, {"이", "가"}, {"은", "는"}, {"과", "와"}}; // as is

bool IsHangul(std::string_view text) {
	// Looks only at the first UTF-8 byte, which covers somewhat more than Korean syllables;
	// FinalConsonant checks the exact range.
	return text.size() >= 3 && text[0] >= char(0xEA) && text[0] <= char(0xED);
}

// The last consonant of the word as its number in a syllable, 0 for none, or -1 when nobody can tell.
int FinalConsonant(std::string_view word) {
	constexpr int rieul = 8, other = 1;
	// Additions in brackets at the end are passed over, so "검[+3]" is judged by "검".
	while (word.ends_with(']') || word.ends_with(')')) {
		const size_t open = word.rfind(word.back() == ']' ? '[' : '(');
		if (open == word.npos)
			break;
		word = word.substr(0, open);
	}
	if (word.empty())
		return -1;
	// By the sound of the digit's Korean name: 1, 7 and 8 end in rieul, while 2, 4, 5 and 9 end in
	// a vowel.
	constexpr int ofDigit[] = {other, rieul, 0, other, 0, 0, other, rieul, rieul, 0};
	if (word.back() >= '0' && word.back() <= '9')
		return ofDigit[word.back() - '0'];
	if (word.size() < 3 || !IsHangul(word.substr(word.size() - 3)))
		return -1;
	const std::string_view sign = word.substr(word.size() - 3);
	// Joins the three UTF-8 bytes to a code point. Syllables stand in blocks of 28, one for each
	// final consonant with none first: "옷" is 6711 after the start, and 6711 % 28 = 19, a
	// consonant; "지" is 7616, which leaves 0, a vowel.
	const int code = (sign[0] & 15) << 12 | (sign[1] & 63) << 6 | (sign[2] & 63);
	return code >= 0xAC00 && code <= 0xD7A3 ? (code - 0xAC00) % 28 : -1;
}

// Writes the particle with which `rest` begins in the form that fits the end of `out`. Gives its length in `rest`.
size_t WriteParticle(std::string& out, std::string_view rest) {
	// A form followed by another Korean syllable is the start of a word, as in "이름", and stays
	// untouched.
	for (const Particle& particle : particles)
		for (const std::string_view form : {particle.afterConsonant, particle.afterVowel})
			if (rest.starts_with(form) && !IsHangul(rest.substr(form.size()))) {
				const int final = FinalConsonant(out);
				// After rieul this one particle takes the form used after vowels: "칼로", not "칼으로".
				// When the ending is unknown, the form in the pattern stays.
				const bool isVowel = final == 0 || (final == 8 && particle.afterVowel == "로"); // as is
				out += final < 0 ? form : isVowel ? particle.afterVowel : particle.afterConsonant;
				return form.size();
			}
	return 0;
}

} // namespace

std::string FormatList(std::string_view pattern, std::initializer_list<FormatArgument> arguments) {
	std::string out;
	out.reserve(pattern.size() + 16 * arguments.size());
	for (size_t at = 0; at < pattern.size();) {
		const size_t brace = std::min(pattern.find('{', at), pattern.size());
		out += pattern.substr(at, brace - at);
		at = brace;
		if (at == pattern.size())
			break;
		Place place;
		const size_t length = ReadPlace(pattern.substr(at), place);
		if (length > 0 && place.argument < arguments.size()) {
			arguments.begin()[place.argument].Write(out, place.form, place.digits);
			at += length;
			at += WriteParticle(out, pattern.substr(at));
		} else {
			// Only a well-formed place is reported; any other brace is ordinary text. Either way
			// just the brace is copied, and the search goes on behind it.
			if (length > 0)
				ReportOnce(pattern);
			out += pattern[at++];
		}
	}
	return out;
}
