/*
 * Pins down how amounts, decimals, percentages and byte sizes are written for the player. Large
 * amounts are shortened either with the units of the language or, by option or by request, with
 * the idle letters, and the two ways differ in rounding and signs. Language and options are shared
 * state, so a test sets what it needs before it compares.
 */
#include "foundation/amount_text.h"

#include "engine/game.h"
#include "foundation/bi.h"
#include "foundation/game_option.h"
#include "foundation/locale.h"

#include <gtest/gtest.h>

using namespace ExtensionMethods;

namespace {

class AmountText : public testing::Test {
protected:
	void UseIdleLetters() { GameOption::SetOptionValue(eOptionType::UseIdleAbb, 1); }

	Game game;
};

// Goes through text because the larger powers used here do not fit in 64 bits.
Bi PowerOfTen(int exponent) {
	return Bi("1" + std::string(exponent, '0'));
}

} // namespace

TEST_F(AmountText, UsesTheUnitsOfTheLanguage) {
	// English moves on every three digits, Korean every four. Decimals shrink as the whole part
	// grows: 9.57G, 123.5K, 9877만. The unit is picked before rounding, so one less than 10^33
	// reads 1000Q and does not move up.
	const struct {
		const char* language;
		Bi amount;
		const char* text;
	} cases[] = {
	    {"en", 999, "999"},
	    {"en", 2000, "2K"},
	    {"en", 123456, "123.5K"},
	    {"en", 9569000000, "9.57G"},
	    {"en", 1235, "1.24K"}, // a tie goes up
	    {"en", 1225, "1.23K"},
	    {"en", INT64_MAX, "9.22E"},
	    {"en", -5000, "0"},
	    {"en", Bi("1180591620717411303424"), "1.18Z"},
	    {"en", PowerOfTen(33) - 1, "1000Q"},
	    {"en", PowerOfTen(33), "1.00k"}, // no words are left
	    {"de", 1500000, "1.5M"},
	    {"zh_TW", 12345, "12.35K"},
	    {"ko", 2000, "2,000"},
	    {"ko", 12345, "1.23만"},
	    {"ko", 98765432, "9877만"},
	    {"ko", 123456789, "1.23억"},
	    {"ko", 9569000000, "95.69억"},
	    {"ko", PowerOfTen(33), "10구"},
	    {"ko", PowerOfTen(52) - 1, "10000극"},
	    {"ko", PowerOfTen(52), "10.00q"},
	    {"ja", 5 * PowerOfTen(24), "5𥝱"},
	    {"zh_CN", 5 * PowerOfTen(24), "5秭"},
	};
	for (const auto& [language, amount, text] : cases) {
		Locale::SetLanguage(language);
		EXPECT_EQ(ToAbbFormat(amount), text) << language << " " << amount.ToString();
	}
	// A plain number keeps its sign, while the same value as a Bi gives "0" in the table above.
	EXPECT_EQ(ToAbbFormat(-5000), "-5000");
}

TEST_F(AmountText, UsesIdleLetters) {
	Locale::SetLanguage("ko");
	// Idle letters cut off instead of rounding, so 1.999 becomes 1.9. The request works although
	// the option is not set.
	EXPECT_EQ(ToAbbFormat(1999, {.forceUseIdleAbbFormat = true}), "1.9a");
	UseIdleLetters();
	// Negative numbers lose their sign by default. The lowest 64-bit value is included because its
	// positive counterpart does not fit in the type.
	const std::pair<int64_t, const char*> cases[] = {
	    {0, "0"},          {999, "999"},         {1000, "1.0a"},  {999999, "999.9a"},
	    {1000000, "1.0b"}, {9569000000, "9.5c"}, {-5000, "5.0a"}, {INT64_MIN, "9.2f"},
	};
	for (const auto& [number, text] : cases)
		EXPECT_EQ(ToAbbFormat(number), text);
	EXPECT_EQ(ToAbbFormat(9569000000, {.showDot = false}), "9c");
	// Keeping the sign also means no shortening for a negative number.
	EXPECT_EQ(ToAbbFormat(-5000, {.toAbs = false}), "-5000");
	EXPECT_EQ(ToAbbFormat(123456789, {.forceUseNaturalFormat = true}), "1.23억");

	EXPECT_EQ(ToAbbFormat(Bi(1234567)), "1.2b");
	EXPECT_EQ(ToAbbFormat(Bi(-5000)), "0");
	EXPECT_EQ(ToAbbFormat(Bi("-12345678901234567890"), {.toAbs = false}), "-12345678901234567890");
	// An amount beyond 64 bits gets two decimals, where the smaller one above gets one.
	EXPECT_EQ(ToAbbFormat(Bi("1180591620717411303424")), "1.18g");
	// Units count through 23 letters, a to w, so 24 thousands are "aa" and 47 are "ba". For 224,
	// 223 is 9 times 23 and 16 over, which gives the ninth letter i and then q.
	const std::pair<int, const char*> letters[] = {
	    {22, "v"}, {23, "w"}, {24, "aa"}, {25, "ab"}, {46, "aw"}, {47, "ba"}, {69, "bw"}, {70, "ca"}, {224, "iq"},
	};
	for (const auto& [thousands, unit] : letters)
		EXPECT_EQ(ToAbbFormat(PowerOfTen(3 * thousands) * 12, {.showDot = false}), std::string("12") + unit);
}

TEST_F(AmountText, ShowsTheWholeNumberToo) {
	Locale::SetLanguage("en");
	EXPECT_EQ(ToNumberFormat(-1234567), "-1,234,567");
	// A negative Bi is written without separators, unlike the plain number above.
	EXPECT_EQ(ToNumberFormat(Bi(-5000)), "-5000");
	EXPECT_EQ(ToNumberFormat(Bi("12345678901234567890")), "12,345,678,901,234,567,890");
	EXPECT_EQ(Util::GetWithAbbString(999), "999");
	EXPECT_EQ(Util::GetWithAbbString(1234), "1.23K(1,234)");
	// Empty when there is no unit to show, so the combined text has no empty brackets.
	EXPECT_EQ(Util::GetAbbString(999), "");
	EXPECT_EQ(Util::GetAbbString(1234), "(1.23K)");
	EXPECT_EQ(ToPlusFormat(500), "[00FF00]+500[-]");
	EXPECT_EQ(ToPlusColorWithAbbFormat(1234, false), "[00FF00]+1.23K[-]");
	EXPECT_EQ(ToMinusColorWithAbbFormat(1234, true), "[FF0000]-1.23K(1,234)[-]");
	Locale::SetLanguage("ko");
	// 1,234 is below the first Korean unit of 10,000 and stays without a short form.
	EXPECT_EQ(Util::GetWithAbbString(1234), "1,234");
	EXPECT_EQ(Util::GetWithAbbString(12345), "1.23만(12,345)");

	// Cut after three decimals and not rounded, as 2/3 would otherwise give 0.667. A division by
	// zero gives 0.
	EXPECT_FLOAT_EQ(Util::DivideToFloat(2, 3), 0.666f);
	EXPECT_EQ(Util::DivideToFloat(5, 0), 0);
}

TEST(DecimalTexts, KeepTheirDecimals) {
	// From 100 on the decimals go away. Zero digits round down, so 2.9 gives 2 and -0.5 gives -1.
	// The digit counts 9 and -1 both end up as six decimals.
	const struct {
		float value;
		int digit;
		const char* text;
	} cases[] = {
	    {0, 3, "0"},      {12.345f, 1, "12.3"}, {123.4f, 1, "123"},   {99, 1, "99.0"},       {2.9f, 0, "2"},
	    {-0.5f, 0, "-1"}, {2.345f, 2, "2.35"},  {0.5f, 5, "0.50000"}, {0.5f, 9, "0.500000"}, {0.5f, -1, "0.500000"},
	};
	for (const auto& [value, digit, text] : cases)
		EXPECT_EQ(ToDecimalPointFormat(value, digit), text);

	// Cuts 100.9 to 100, where ToFormat below rounds it to 101.
	EXPECT_EQ(ToAutoDecimalPointFormat(100.9f), "100");
	EXPECT_EQ(ToAutoDecimalPointFormat(10.55f), "10.6");
	EXPECT_EQ(ToAutoDecimalPointFormat(1.005f), "1.01");
	EXPECT_EQ(ToFormat(100.9f, 2), "101");
	EXPECT_EQ(ToFormat(9.96f, 0), "10");
	EXPECT_EQ(ToFormat(9.96f, 2), "9.96");

	EXPECT_EQ(ToPercent(0.123f, 1), "12.3");
	EXPECT_EQ(ToJustPercent(0.125f), "12.5");
	EXPECT_EQ(ToJustPercentage(0.123f, 1), "12.3%");
	EXPECT_EQ(ToPercentageFormat(0.05f, 0), "[00FF00]5%[-]");
	// Takes the percentage itself, while the line above takes a fraction: 5 and 0.05 give the same
	// text. The form with one argument at the end takes a percentage too.
	EXPECT_EQ(ToJustPercentageFormat(5), "[00FF00]5%[-]");
	EXPECT_EQ(ToPlusColorPercent(0.05f, 0), "[00FF00]+5%[-]");
	EXPECT_EQ(ToPlusColorPercent(12.5f), "[00FF00]+12.50%[-]");
}

TEST(DecimalTexts, ByteSizes) {
	// One byte less than 2^30 would round to 1,024.0mb and is shown as 1.0gb. There is no larger
	// unit, so 5 * 2^40 bytes stay 5,120.0gb.
	const std::pair<int64_t, const char*> cases[] = {
	    {512, "512.0b"},    {1023, "1,023.0b"},       {1024, "1.0kb"},
	    {1572864, "1.5mb"}, {(1 << 30) - 1, "1.0gb"}, {5LL << 40, "5,120.0gb"},
	};
	for (const auto& [bytes, text] : cases)
		EXPECT_EQ(GetByteUnit(bytes), text);
}
