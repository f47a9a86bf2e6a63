#pragma once

#include <cstdint>
#include <string>

class Bi;

// How a short amount text is made; a plain `{}` serves nearly every label.
struct AbbFormat {
	bool toAbs = true;                  // the minus sign is left out
	bool showDot = true;                // idle letters with a decimal: "1.2a"
	bool forceUseIdleAbbFormat = false; // idle letters, whatever the player chose
	bool forceUseNaturalFormat = false; // the language's own units, whatever the player chose
};

// Every number that the player sees is written here. "[00FF00]" is green, "[FF0000]" red.
namespace ExtensionMethods {

// "1,234,567"; negative amounts stay without commas.
std::string ToNumberFormat(int64_t number);
std::string ToNumberFormat(const Bi& number);

// -- short amounts

// Whether the player chose idle letters, "1.2a", instead of the language's units, "1.23K".
bool DoesUseIdleAbbFormat();
std::string ToAbbFormat(int64_t n, AbbFormat how = {});
// Up to 64 bits only the player's choice decides. A negative amount is "0", or its digits when `toAbs` is off.
std::string ToAbbFormat(const Bi& n, AbbFormat how = {});
// With the language's own units: "9.57G", "95.69억".
std::string ToCountryAbbNumber(const Bi& v);

// "1.23K(1,234)", or the short form alone.
std::string ToWithAbbFormat(int64_t n, bool withAbb = true);
std::string ToPlusFormat(int64_t i);
std::string ToPlusColorWithAbbFormat(int64_t n, bool withAbb);
std::string ToMinusColorWithAbbFormat(int64_t n, bool withAbb);

// -- decimals; 0 is always "0"

// With 0 digits the value is rounded down; one decimal is left out above 99.
std::string ToDecimalPointFormat(float value, int digit);
// Three significant digits or so: no decimals from 100, one from 10, else two.
std::string ToAutoDecimalPointFormat(float value);
std::string ToFormat(float value, int count);

// -- percentages of a fraction: 0.25 is "25"

std::string ToPercent(float value, int point);
std::string ToJustPercent(float value);
std::string ToJustPercentage(float value, int point);
std::string ToJustPercentageFormat(float value, int point);
std::string ToPercentageFormat(float value, int point);
std::string ToPlusPercentageFormat(float value, int point);
std::string ToPlusColorPercent(float value, int count);
// These two take a percentage: 25 is "25".
std::string ToJustPercentageFormat(int32_t i);
std::string ToPlusColorPercent(float value);

// "1.5mb"
std::string GetByteUnit(int64_t i);

} // namespace ExtensionMethods

namespace Util {

// The quotient with three decimals, the rest cut off; 0 for a division by zero.
float DivideToFloat(const Bi& a, const Bi& b);
// The number, and from four digits on its short form too: "1.23K(1,234)". Asian languages begin at five digits.
std::string GetWithAbbString(int64_t value);
// The short form in brackets, to stand behind the number; empty for short numbers.
std::string GetAbbString(int64_t value);

} // namespace Util
