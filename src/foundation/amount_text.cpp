/*
 * Turns amounts, decimals, percentages and byte counts into label text. Short amounts take one of
 * two routes: ToCountryAbbNumber divides by the largest unit of the current language that fits and
 * adds its word, while IdleText cuts the decimal digits and adds letters. ToAbbFormat picks the
 * route from its flags and the player's option. The percentage and color functions wrap texts made
 * by the others. Nothing is stored here: language and option are asked for whenever a text needs
 * them.
 */
#include "foundation/amount_text.h"

#include "foundation/bi.h"
#include "foundation/format.h"
#include "foundation/game_option.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"

#include <cmath>
#include <span>
#include <string_view>

namespace {

// The words of a language for large numbers. Each stands for `base` times the one before.
struct Units {
	int64_t base;
	size_t digits; // that a word stands for
	// A view of one of the arrays below, which live as long as the program, so Units can be
	// returned by value.
	std::span<const std::string_view> names;
};

constexpr std::string_view krUnitsName[] = {"만", "억", "조", "경", "해", "자",  // as is
                                            "양", "구", "간", "정", "재", "극"}; // as is
constexpr std::string_view jpUnitsName[] = {"万", "億", "兆", "京", "垓", "𥝱", "穣", "溝", "澗", "正", "載", "極"};
constexpr std::string_view cn1UnitsName[] = {"万", "亿", "兆", "京", "垓", "秭", "穰", "沟", "澗", "正", "載", "极"};
constexpr std::string_view usUnitsName[] = {"K", "M", "G", "T", "P", "E", "Z", "Y", "R", "Q"};

Units CurrentUnits() {
	switch (Locale::GetCurrentSupportLanguage()) {
	case eSupportLanguage::Korean:
		return {10000, 4, krUnitsName};
	case eSupportLanguage::Japanese:
		return {10000, 4, jpUnitsName};
	case eSupportLanguage::ChineseSimplified:
		return {10000, 4, cn1UnitsName};
	default:
		return {1000, 3, usUnitsName};
	}
}

// "a" to "w" for each three digits, then "aa" to "aw", "ba" and so on.
std::string IdleLetters(size_t thousands) {
	constexpr size_t totalNumber = 23;
	std::string letters;
	// The count starts at 1: 23 is "w", and 24 gives 23 / 23 = 1 for the first letter and 23 % 23
	// = 0 for the second, "aa". Zero must be kept out by the caller, as IdleText does.
	if (thousands > totalNumber)
		letters += char('a' + (thousands - 1) / totalNumber - 1);
	letters += char('a' + (thousands - 1) % totalNumber);
	return letters;
}

// The leading digits of a number with so many decimals, cut off and not rounded: "1.9a" for 1999.
std::string IdleText(const std::string& digits, size_t decimals) {
	// Taking one off first leaves one to three digits in front: "123456" has 5 / 3 = 1 group and 3
	// leading digits, so one decimal gives "123.4a". The text must be bare digits, since a minus
	// sign would count as one.
	const size_t thousands = (digits.size() - 1) / 3;
	if (thousands == 0)
		return digits;
	const size_t leading = digits.size() - 3 * thousands;
	std::string text = digits.substr(0, leading);
	if (decimals > 0)
		text += "." + digits.substr(leading, decimals);
	return text + IdleLetters(thousands);
}

// At most so many decimals.
std::string ShortDecimal(float value, int decimals) {
	std::string text = Util::DecimalText(value, decimals);
	// Only zeros behind a point may go: "1.50" becomes "1.5" and "2.00" becomes "2", but without
	// decimals "1200" would shrink to "12".
	if (decimals > 0) {
		text.erase(text.find_last_not_of('0') + 1);
		if (text.ends_with('.'))
			text.pop_back();
	}
	return text;
}

// Asian languages begin to shorten at five digits.
bool IsShort(int64_t value) {
	return std::to_string(value).size() < (Locale::IsMultibyteLanguage() ? 5 : 4);
}

} // namespace

namespace ExtensionMethods {

std::string ToNumberFormat(int64_t number) {
	return Util::GetNumberFormat(number);
}

std::string ToNumberFormat(const Bi& number) {
	return number < 1000 ? number.ToString() : Format("{0:n0}", number);
}

bool DoesUseIdleAbbFormat() {
	return GameOption::GetOptionValue(eOptionType::UseIdleAbb) != 0;
}

std::string ToCountryAbbNumber(const Bi& v) {
	const Units units = CurrentUnits();
	Bi unit = 1;
	size_t count = 0;
	// Stops at the last word, so larger amounts keep it with a growing quotient and the index
	// below stays valid. Amounts under the first unit, negative ones included, leave the count at
	// 0 and are written in full.
	for (; count < units.names.size() && v >= unit * units.base; count++)
		unit *= units.base;
	if (count == 0)
		return ToNumberFormat(v);
	// Larger quotients get fewer decimals: 1234 / 1000 = 1.234 is cut to two, above 100 one is
	// left, above 1000 none.
	const float quotient = Util::DivideToFloat(v, unit);
	const int64_t whole = int64_t(quotient);
	return ShortDecimal(quotient, whole > 1000 ? 0 : whole > 100 ? 1 : 2).append(units.names[count - 1]);
}

std::string ToAbbFormat(int64_t n, AbbFormat how) {
	// The idle flag wins when both are set. On the natural route toAbs and showDot have no effect.
	if (!how.forceUseIdleAbbFormat && (how.forceUseNaturalFormat || !DoesUseIdleAbbFormat()))
		return ToCountryAbbNumber(n);
	if (n < 0 && !how.toAbs)
		return std::to_string(n);
	// Negating as unsigned also works for INT64_MIN, whose magnitude has no int64_t.
	return IdleText(std::to_string(n < 0 ? 0 - uint64_t(n) : uint64_t(n)), how.showDot ? 1 : 0);
}

std::string ToAbbFormat(const Bi& n, AbbFormat how) {
	if (n < 0)
		return how.toAbs ? "0" : n.ToString();
	if (n < INT64_MAX)
		return ToAbbFormat(n.ToLong(), {.toAbs = how.toAbs, .showDot = how.showDot});
	const std::string digits = n.ToString();
	// One group of digits stands in front of the first word, hence the added one: ten words of
	// three digits reach 3 * 11 = 33 digits, and an amount of 34 gets letters even if the player
	// chose words.
	const Units units = CurrentUnits();
	// Beyond the last word only letters remain.
	const bool hasWord = digits.size() <= units.digits * (units.names.size() + 1);
	if (hasWord && !how.forceUseIdleAbbFormat && !DoesUseIdleAbbFormat())
		return ToCountryAbbNumber(n);
	return IdleText(digits, how.showDot ? 2 : 0);
}

std::string ToWithAbbFormat(int64_t n, bool withAbb) {
	return withAbb ? Util::GetWithAbbString(n) : ToAbbFormat(n);
}

std::string ToPlusFormat(int64_t i) {
	return ToPlusColorWithAbbFormat(i, true);
}

// The plus sign belongs to the frame and does not follow the sign of the amount; the same holds
// for the minus sign of the next function.
std::string ToPlusColorWithAbbFormat(int64_t n, bool withAbb) {
	return Format("[00FF00]+{0}[-]", ToWithAbbFormat(n, withAbb));
}

std::string ToMinusColorWithAbbFormat(int64_t n, bool withAbb) {
	return Format("[FF0000]-{0}[-]", ToWithAbbFormat(n, withAbb));
}

std::string ToDecimalPointFormat(float value, int digit) {
	if (value == 0)
		return "0";
	if (digit == 0)
		return std::to_string(Util::ToWhole(std::floor(value)));
	if (digit == 1 && value > 99)
		return Util::DecimalText(value, 0);
	// A digit count outside 1 to 5 gives six decimals.
	return Util::DecimalText(value, digit >= 1 && digit <= 5 ? digit : 6);
}

std::string ToAutoDecimalPointFormat(float value) {
	return ToDecimalPointFormat(value, value >= 100 ? 0 : value >= 10 ? 1 : 2);
}

// Unlike ToAutoDecimalPointFormat, it passes values from 100 to DecimalText without rounding them
// down first. A count of 0 drops the decimals; any other count leaves the choice to the size of
// the value.
std::string ToFormat(float value, int count) {
	if (value == 0)
		return "0";
	return Util::DecimalText(value, count == 0 || value >= 100 ? 0 : value >= 10 ? 1 : 2);
}

std::string ToPercent(float value, int point) {
	return ToDecimalPointFormat(value * 100, point);
}

std::string ToJustPercent(float value) {
	return Format("{0}", value * 100);
}

std::string ToJustPercentage(float value, int point) {
	return Format("{0}%", ToPercent(value, point));
}

std::string ToJustPercentageFormat(float value, int point) {
	return Format("[00FF00]{0}%[-]", ToPercent(value, point));
}

std::string ToPercentageFormat(float value, int point) {
	return ToJustPercentageFormat(value, point);
}

std::string ToPlusPercentageFormat(float value, int point) {
	return Format("[00FF00]+{0}%[-]", ToPercent(value, point));
}

std::string ToPlusColorPercent(float value, int count) {
	return ToPlusPercentageFormat(value, count);
}

std::string ToJustPercentageFormat(int32_t i) {
	return Format("[00FF00]{0}%[-]", i);
}

std::string ToPlusColorPercent(float value) {
	return Format("[00FF00]+{0}%[-]", ToDecimalPointFormat(value, 2));
}

std::string GetByteUnit(int64_t i) {
	constexpr float kb = 1 << 10, mb = 1 << 20, gb = 1 << 30;
	if (i < 1 << 10)
		return Format("{0:n1}b", i);
	if (i < 1 << 20)
		return Format("{0:n1}kb", float(i) / kb);
	// Compared as float, like the division: an amount just under 1 << 30 rounds up to it and is
	// shown in gb, not as 1024 mb.
	if (float(i) < gb)
		return Format("{0:n1}mb", float(i) / mb);
	return Format("{0:n1}gb", float(i) / gb);
}

} // namespace ExtensionMethods

float Util::DivideToFloat(const Bi& a, const Bi& b) {
	// Multiplying by 1000 before the whole division saves three decimals: 1234 / 1000 becomes
	// 1234000 / 1000 = 1234, then 1.234. The clamp keeps a huge quotient from losing its high bits
	// in the conversion.
	return float((a * 1000 / b).Clamp(INT64_MIN, INT64_MAX)) * 0.001f;
}

std::string Util::GetWithAbbString(int64_t value) {
	const std::string number = ExtensionMethods::ToNumberFormat(value);
	return IsShort(value) ? number : Format("{0}({1})", ExtensionMethods::ToAbbFormat(value), number);
}

std::string Util::GetAbbString(int64_t value) {
	return IsShort(value) ? "" : '(' + ExtensionMethods::ToAbbFormat(value) + ')';
}
