/*
 * Checks how HTML becomes plain text, with \r for line breaks and \t for table cells, and how
 * skill descriptions and web parameters are rewritten.
 */
#include "foundation/plain_text.h"

#include <gtest/gtest.h>

TEST(PlainText, TakesOutMarkup) {
	// Heads and scripts go together with their content, and a < inside a quoted attribute starts
	// no new tag. The unknown &가나; vanishes, while &a; and &abcdefg; stay as they are.
	const std::pair<const char*, const char*> rows[] = {
	    {"a<br>b<BR>c< br >d<br/>e", "a\rb\rc\rde"},
	    {"<head>x</head><p>Hello\r\n\tworld</p>", "\r\rHello world"},
	    {"a<script type=1>x<b>y</script>b<script>z</ SCRIPT >c", "ac"},
	    {"<td>1<td>2 <td> <td>3", "\t1\t2 \t\t3"},
	    {"1 &lt; 2 &COPY; a&nbsp;b &가나;", "1 < 2 (c) ab "},
	    {"&a; b &abcdefg;", "&a; b &abcdefg;"},
	    {"한<div a='<'>글", "한\r\r글"},
	    {"a < b", "a < b"},
	    // Runs shrink in steps, so their length does not grow with the text.
	    {"<br><br><br><br><br><br>", "\r\r"},
	    {"<br><br><br><br>", "\r\r\r"},
	    {"<br><td><td>x", "\r\tx"},
	};
	for (const auto& [html, text] : rows)
		EXPECT_EQ(Util::ToPlainText(html), text) << html;
}

TEST(PlainText, APageIsItsBody) {
	// The title is left out whether or not the page has tags for head and body.
	for (const char* page : {"<!doctype html><title>News</title><body style='margin:2em'><h1>News</h1><p>None</p>",
	                         "<html><HEAD><title>News</title></HEAD><BODY><h1>News</h1><p>None</p></BODY></html>",
	                         "<title>News</title><h1>News</h1><p>None</p>", "<h1>News</h1><p>None</p>"})
		EXPECT_EQ(Util::PageToPlainText(page), "News\r\rNone") << page;
}

TEST(PlainText, LongTextsAreCutBetweenLetters) {
	std::string text = "a";
	for (int i = 0; i < 10'000; i++)
		text += "한";
	// The limit counts bytes, and 1 + 5461 * 3 = 16'384 meets it exactly. With two letters in
	// front the same count of 한 would need 16'385, so the cut moves back to 2 + 5460 * 3 = 16'382.
	EXPECT_EQ(Util::ToPlainText(text), text.substr(0, 16'384));
	text = "ab" + text.substr(1);
	EXPECT_EQ(Util::ToPlainText(text), text.substr(0, 16'382));
}

TEST(PlainText, PointsOfASkillJoinInOneLine) {
	for (const char* text : {"Fire\r\n - burns\r\n - for 3 s", "Fire\n - burns\n - for 3 s"})
		EXPECT_EQ(Util::ToLogDetailSkillDesc(text), "Fire, burns, for 3 s");
	// No comma follows an opening bracket.
	EXPECT_EQ(Util::ToLogDetailSkillDesc("Fire (\n - burns\n - for 3 s) = 5"), "Fire (burns, for 3 s) = 5");
}

TEST(PlainText, WebParameters) {
	// Each byte is escaped by itself, so the one letter 한 becomes three groups.
	EXPECT_EQ(Util::ToWebParameter("aZ09-_.~ &%한"), "aZ09-_.~%20%26%25%ED%95%9C");
}
