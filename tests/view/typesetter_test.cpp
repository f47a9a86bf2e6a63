/*
 * Checks how a Typesetter turns marked text into letters and lines. Measure gives the extent
 * alone, while Set gives the letters with their glyphs and tints and the lines as ranges of
 * letters. The fixture uses the real styles, and most expectations are counts of letters or
 * comparisons between two widths, so they do not depend on exact font metrics. SetLanguage changes
 * the typesetter for all that follows in the same test.
 */
#include "view/typesetter.h"

#include "engine/folders.h"
#include "engine/styles.h"
#include "view/typeface.h"

#include <gtest/gtest.h>

class TypesetterTest : public testing::Test {
protected:
	TypesetterTest() { styles.Load(Folders::Assets() / "styles"); }

	TextExtent Measure(const std::string& text, float width = 0, TextRoom room = TextRoom::Free) {
		return typesetter.Measure({.text = text, .style = "label", .width = width, .room = room});
	}

	Styles styles;
	Typesetter typesetter{styles};
};

TEST_F(TypesetterTest, MarkupTakesNoRoom) {
	const std::pair<std::string, std::string> same[] = {
	    {"[FF0000]red[-] and [00FF0080]green[-][-]", "red and green"},
	    {"[u]link[/u] [url=shop]shop[/url]", "link shop"},
	    {Markup::Escape("[b]x[/b]"), "\uE000b]x\uE000/b]"},
	};
	for (const auto& [marked, plain] : same) {
		EXPECT_FLOAT_EQ(Measure(marked).width, Measure(plain).width) << marked;
		EXPECT_EQ(Measure(marked).letters, Measure(plain).letters) << marked;
	}
	// An unknown tag is ordinary text and keeps its three letters. In the next line only the inner
	// tags vanish, which leaves a bracket, x and a bracket.
	EXPECT_EQ(Measure("[u][?][/u]").letters, 3);
	EXPECT_EQ(Measure("[[b]x[/b]]").letters, 3);
	// The second [sub] ends what the first began, so the cd below has its full width again.
	const float small = Measure("[sub]ab[sub]").width;
	EXPECT_LT(small, Measure("ab").width);
	EXPECT_FLOAT_EQ(Measure("[sub]ab[sub]cd").width, small + Measure("cd").width);
}

TEST_F(TypesetterTest, ColoursNestAndSuitTheirGround) {
	const auto text = typesetter.Set({.text = "a[FF0000]b[00FF00]c[-]d[-]e", .style = "reading"});
	std::vector<int> tints;
	for (const TypesetText::Letter& letter : text->letters)
		tints.push_back(letter.tint);
	// A tint is an index into the text's own tints, and -1 stands for no colour from markup. Each
	// [-] returns to the colour outside it: c is 1, d falls back to 0, and e to none.
	EXPECT_EQ(tints, (std::vector<int>{-1, 0, 1, 0, -1}));
	// The style may put an ink of its own in place of the colour written in the text.
	EXPECT_EQ(text->tints[1], styles.Text("reading")->inks.at(0x00FF00));
}

TEST_F(TypesetterTest, LinesBreakWhereTheLanguageAllows) {
	TextAlign align = TextAlign::Left;
	// Gives the number of letters in each line. Spaces are not among them: "one two three" counts
	// 11. The alignment is captured by reference, so assigning it between the checks changes what
	// later calls do.
	const auto lines = [&](const std::string& text, float width) {
		const auto set =
		    typesetter.Set({.text = text, .style = "label", .width = width, .room = TextRoom::Down, .align = align});
		std::vector<size_t> letters;
		for (const TypesetText::Line& line : set->lines)
			letters.push_back(line.end - line.first);
		return letters;
	};
	using Letters = std::vector<size_t>;
	// A width of 0 sets no limit, so only the written breaks count, and \r\n is a single one.
	EXPECT_EQ(lines("one\r\ntwo\nsix\rten", 0), (Letters{3, 3, 3, 3}));
	EXPECT_EQ(lines("영웅이 강해집니다", 120), (Letters{3, 5})) << "Korean keeps words together";
	EXPECT_GT(lines("영웅이\u00A0강해집니다", 120).front(), 3u) << "unless they are too long or tied together";
	EXPECT_EQ(lines("Left: 16h 35m", 145), (Letters{5, 6})) << "a time is read at a glance";
	EXPECT_EQ(lines("Automate Hero Level-Ups", 250), (Letters{12, 9})) << "a hyphen ends a line only in need";
	EXPECT_EQ(lines("戦闘開始、勝利", 100), (Letters{3, 4})) << "no line begins with a comma";
	EXPECT_EQ(lines("召唤英雄", 80), (Letters{2, 2})) << "no ideograph is left alone";
	EXPECT_EQ(lines("暗殺者のチュニック", 150), (Letters{4, 5})) << "Japanese keeps words together";
	EXPECT_EQ(lines("もう一度お試しください", 180), (Letters{4, 7})) << "with what makes them polite";
	EXPECT_EQ(lines("シルバークエスト", 120), (Letters{5, 3})) << "unless the line would stay half empty";
	EXPECT_EQ(lines("装備中のものより高性能です。付け替えをおすすめします。", 500), (Letters{14, 13}))
	    << "also those with kana within";
	align = TextAlign::Center;
	// Left alignment fills the first line with 11 letters and leaves 4, while centring the same
	// text at the same width shares them out as 6 and 9.
	EXPECT_EQ(lines("one two three four", 170), (Letters{6, 9})) << "no word is left alone below a line";
	align = TextAlign::Left;
	EXPECT_EQ(lines("one two three four", 170), (Letters{11, 4}));
	typesetter.SetLanguage("Thai");
	const Letters thai = lines("ภาษาไทยไม่มีช่องว่าง", 110);
	EXPECT_GE(thai.size(), 2u);
	// Setting the word alone tells how many letters it makes, so the check needs no count of the
	// Thai vowels and signs.
	const auto whole = typesetter.Set({.text = "ภาษาไทย", .style = "label"});
	EXPECT_EQ(thai.front(), whole->letters.size()) << "Thai breaks between the words of a dictionary";
}

TEST_F(TypesetterTest, NoLineIsWiderThanItsRoom) {
	// A room narrower than a single letter cannot be kept to, so widths below 30 are held to 30
	// instead. The 0.1 allows for rounding.
	for (const std::string text : {"ランダムボックスを開封してください。", "新規プレイヤー登録", "One more try"})
		for (float width = 5; width < 300; width++)
			EXPECT_LE(Measure(text, width, TextRoom::Down).width, std::max(width, 30.0f) + 0.1f) << text;
}

TEST_F(TypesetterTest, BracketsStandFreeWhereWordsDo) {
	for (const auto& [language, gap] : {std::pair("German", true), {"Russian", true}, {"Korean", false}}) {
		typesetter.SetLanguage(language);
		// The widths are equal where the typesetter adds the missing space itself, as in German
		// and Russian, and differ in Korean. After a plus no space is added in any of the three.
		for (const std::string before : {"Level 3", "50%", "(a)", "Уровень", "No more.", "Now!"})
			EXPECT_EQ(Measure(before + "(x)").width == Measure(before + " (x)").width, gap) << language << before;
		EXPECT_LT(Measure("+(x)").width, Measure("+ (x)").width);
	}
}

TEST_F(TypesetterTest, TextsKeepToTheirRoom) {
	const std::string text = "A long name for a very small label";
	const TextExtent free = Measure(text);
	EXPECT_EQ(free.lines, 1);
	const TextExtent down = Measure(text, 150, TextRoom::Down);
	EXPECT_GT(down.lines, 2);
	EXPECT_LE(down.width, 150);
	// Height grows by whole lines, each as high as the single line of the free text.
	EXPECT_FLOAT_EQ(down.height, float(down.lines) * free.height);
	const TextExtent shrunk = Measure(text, 300, TextRoom::Shrink);
	EXPECT_LE(shrunk.width, 300);
	EXPECT_LT(shrunk.scale, 1);
	// The same text took more than two lines at this width, so the height of two has to cut it.
	// The maximum of one line then cuts it further, though the height would allow two.
	TextBlock cut{.text = text, .style = "label", .width = 150, .height = 2 * free.height, .room = TextRoom::Cut};
	EXPECT_EQ(typesetter.Measure(cut).lines, 2);
	cut.maxLines = 1;
	EXPECT_EQ(typesetter.Measure(cut).lines, 1);
	EXPECT_EQ(Measure("").lines, 1);
}

// Those of East Asia are large.
TEST_F(TypesetterTest, AnotherLanguageClosesTheFontsOfTheLast) {
	typesetter.SetLanguage("Japanese");
	Measure("英雄");
	// The weak pointer keeps nothing open, so a font still alive after this statement is held by
	// someone other than the test.
	const std::weak_ptr<Typeface> font = Typeface::Find("NotoSansCJK-Bold.ttc", 0);
	EXPECT_FALSE(font.expired());
	EXPECT_TRUE(typesetter.SetLanguage("German"));
	Measure("Held");
	EXPECT_TRUE(font.expired());
}

// Each language has letters of its own; a missing one would show as an empty box.
TEST_F(TypesetterTest, EveryLanguageHasItsLetters) {
	const std::pair<const char*, std::string> samples[] = {
	    {"English", "Hero"},        {"Korean", "영웅"},
	    {"Japanese", "英雄ゲーム"}, {"ChineseSimplified", "战斗"},
	    {"German", "Größe"},        {"Russian", "Герой"},
	    {"Portuguese", "Ação"},     {"Polish", "Świętość"},
	    {"Spanish", "Niño ¡ya!"},   {"French", "Cœur été"},
	    {"Italian", "Città"},       {"Indonesian", "Pahlawan"},
	    {"Thai", "วีรบุรุษ"},          {"Danish", "Ære på"},
	    {"Swedish", "Hjälte"},      {"Norwegian", "Følge"},
	    {"Dutch", "Geëerd"},        {"Vietnamese", "Chiến đấu ộ"},
	    {"Turkish", "Güçlü ışık"},  {"ChineseTraditional", "戰鬥"},
	};
	// Glyph 0 is what a font gives for a letter it lacks. Each sample is followed by Korean and
	// the same signs, so these must be found in every language and in both styles, not just the
	// letters of the language itself.
	for (const auto& [language, sample] : samples) {
		typesetter.SetLanguage(language);
		for (const char* style : {"label", "title"})
			for (const TypesetText::Letter& letter :
			     typesetter.Set({.text = sample + " 영웅 → ℓ ▲ ▼ ▶ ★ ×", .style = style})->letters)
				EXPECT_NE(letter.glyph, 0u) << language << " " << style << " sign " << letter.number;
	}
}
