/*
 * Covers the filling of numbered places in a text and the rounding of decimals beneath it. A place
 * that cannot be read stays in the result as written, so a bad pattern never throws here.
 */
#include "foundation/format.h"

#include "engine/log.h"
#include "foundation/bi.h"

#include <gtest/gtest.h>

TEST(Format, FillsItsPlaces) {
	EXPECT_EQ(Format("{1} of {0}", 5, "gold"), "gold of 5");
	EXPECT_EQ(Format("{0:n0} {0:D2} {1:F2}%", 1234567, 2.345f), "1,234,567 1234567 2.35%");
	// The minus sign does not count towards the two digits.
	EXPECT_EQ(Format("{0:D2}:{1:D2}", 5, -5), "05:-05");
	EXPECT_EQ(Format("{0:F1} {1} {2}", -0.04f, 0.1f, 100.0f), "0.0 0.1 100");
	// A value that looks like a place is not filled again.
	EXPECT_EQ(Format("{0} {1}", "{1}", Bi(7)), "{1} 7");
}

TEST(Format, SurvivesBadPatterns) {
	std::vector<std::string> reports;
	Log::SetPrinting(false);
	const int listener = Log::Listen([&](const Log::Line& line) { reports.push_back(line.text); });
	for (int i = 0; i < 3; i++)
		EXPECT_EQ(Format("{0}{1}", 5), "5{1}");
	// Three calls with the same bad pattern report it once.
	EXPECT_EQ(reports.size(), 1u);
	for (const char* pattern : {"{", "}", "{}", "{ 0}", "{0", "{0:", "{0:}", "{0:F", "{0:x}", "{-1}", "{0,5}", "{0:F2",
	                            "{99999999999999999999}", "{name}", "{{"})
		EXPECT_EQ(Format(pattern, 5), pattern);
	// Doubled braces are no escape: the inner pair is filled and the outer one stays.
	EXPECT_EQ(Format("{{0}}", 5), "{5}");
	// Places are limited to 0 to 15, for decimals and for leading zeros.
	EXPECT_EQ(Format("{0:F99}|{0:F-9}|{0:D99}", 5), "5.000000000000000|5|000000000000005");
	EXPECT_EQ(Format("{0:F2} {0:D2}", "text"), "text text");
	// The listener refers to the local list and must be gone before that is.
	Log::Unlisten(listener);
	Log::SetPrinting(true);
}

TEST(Format, RoundsHalvesAwayFromZero) {
	// Rounding goes by the short decimal form: 1.005f is stored slightly below 1.005 and still
	// gives 1.01. A float counts with seven digits, so 16777216 ends in 20. A result of zero has
	// no minus sign.
	const std::tuple<float, int, std::string_view> cases[] = {
	    {0.5f, 0, "1"},
	    {-0.5f, 0, "-1"},
	    {2.5f, 0, "3"},
	    {0.45f, 1, "0.5"},
	    {1.005f, 2, "1.01"},
	    {-0.004f, 2, "0.00"},
	    {9.996f, 2, "10.00"},
	    {0.05f, 0, "0"},
	    {99999.5f, 0, "100000"},
	    {16777216, 0, "16777220"},
	    {1e-10f, 3, "0.000"},
	    {0, 1, "0.0"},
	    {1234567.0f, 1, "1234567.0"},
	    {std::numeric_limits<float>::quiet_NaN(), 1, "0.0"},
	};
	for (const auto& [value, decimals, text] : cases)
		EXPECT_EQ(Util::DecimalText(value, decimals), text) << value;
	EXPECT_EQ(Util::DecimalText(-1234567.5, 1, true), "-1,234,567.5");
	EXPECT_EQ(Util::DecimalText(999.0f, 0, true), "999");
	EXPECT_EQ(Util::DecimalText(1e15, 0, true), "1,000,000,000,000,000");
}
