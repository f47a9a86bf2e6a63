/*
 * Checks in which language texts appear, whether set by option, by code or by the device, and how
 * a TextTable is filled from XML. The Locale tests make a Game and then compare translated texts
 * and flags. The TextTables tests share a fixture that gathers logged lines in errors, so that a
 * test can check both the rows found and the faults reported.
 */
#include "engine/game.h"
#include "engine/log.h"
#include "foundation/game_option.h"
#include "foundation/locale.h"
#include "foundation/text_table.h"
#include "foundation/time.h"

#include <gtest/gtest.h>

TEST(Locale, ShowsTheChosenLanguageElseEnglish) {
	Game game;
	// A known text is found although it holds \r\n, and comes back with \n alone. An unknown one,
	// such as a player's name, keeps its \r\n.
	const std::string breaks = "게임을 저장하지 못했습니다.\r\n인터넷 연결을 확인하세요.";
	EXPECT_EQ(Util::GetRemainTimeInfoText(3660), "1시 1분");
	EXPECT_EQ(Locale::Text(breaks), "게임을 저장하지 못했습니다.\n인터넷 연결을 확인하세요.");

	GameOption::SetOptionValue(eOptionType::GameLanguage, 2);
	EXPECT_EQ(Util::GetRemainTimeInfoText(3660), "1h 1m");
	EXPECT_EQ(Locale::Text(breaks), "The game could not be saved.\nCheck your internet connection.");
	EXPECT_EQ(Locale::Text("a name\r\nof a player"), "a name\r\nof a player");
	EXPECT_FALSE(Locale::IsMultibyteLanguage());

	GameOption::SetOptionValue(eOptionType::GameLanguage, 3);
	EXPECT_EQ(Locale::GetCurrentSupportLanguage(), eSupportLanguage::Japanese);
	EXPECT_TRUE(Locale::IsMultibyteLanguage());

	Locale::SetLanguage("ja");
	EXPECT_EQ(Util::GetRemainTimeInfoText(3660), "1時間 1分");
	Locale::SetLanguage("de");
	EXPECT_EQ(Locale::Text("취소"), "Abbrechen");
	EXPECT_EQ(Locale::Text("a name"), "a name");

	// The two codes differ for Indonesian: the flag is IN, the translation code is id.
	Locale::SetLanguage("id");
	EXPECT_EQ(Locale::GetCurrentSupportLanguageFlag(), "IN");
	EXPECT_EQ(Locale::GetCurrentTransFlag(), "id");
}

TEST(Locale, FollowsTheDevice) {
	const std::pair<const char*, eSupportLanguage> rows[] = {
	    {"de_DE.UTF-8", eSupportLanguage::German},
	    {"zh_CN.UTF-8", eSupportLanguage::ChineseSimplified},
	    {"zh_TW.UTF-8", eSupportLanguage::ChineseTraditional},
	    {"nb_NO.UTF-8", eSupportLanguage::Norwegian},
	    {"uk_UA.UTF-8", eSupportLanguage::English},
	    {"C.UTF-8", eSupportLanguage::English},
	};
	// LC_ALL must be set when the tests start, since a std::string cannot be made from the null
	// that getenv gives for a missing variable.
	const std::string before = std::getenv("LC_ALL");
	for (const auto& [device, language] : rows) {
		// The Game is made after the variable changes, so that a row does not see the language of
		// the row before it.
		setenv("LC_ALL", device, 1);
		Game game;
		EXPECT_EQ(Locale::GetCurrentSupportLanguage(), language) << device;
	}
	setenv("LC_ALL", before.c_str(), 1);
}

class TextTables : public testing::Test {
protected:
	void SetUp() override {
		Log::SetPrinting(false);
		listener = Log::Listen([this](const Log::Line& line) { errors.push_back(line.text); });
	}
	void TearDown() override {
		// The listener captures this, so it has to go before the fixture does.
		Log::Unlisten(listener);
		Log::SetPrinting(true);
	}
	std::string English(std::string_view text) {
		const TextTable::Row* row = table.Find(text);
		return row ? (*row)[0] : "none";
	}

	int listener = 0;
	TextTable table;
	std::vector<std::string> errors;
};

TEST_F(TextTables, NumbersAreKeysOfTheirOwn) {
	// A whole number other than 0 is itself the key, so 가 is not found under 1001. With 0 or a
	// word as name, the Korean text is the key. The second 나 is dropped without a report, the
	// second 1001 with one, and both times the first row stays.
	table.Add(R"(<resources>
		<string name="1001"><string name="Korean">가</string><string name="English">a</string></string>
		<string name="0"><string name="Korean">나</string><string name="English">b</string></string>
		<string name="x"><string name="Korean">나</string><string name="English">late</string></string>
		<string name="y"><string name="English">no key</string></string>
	</resources>)",
	          "one.xml");
	table.Add(R"(<resources>
		<string name="1001"><string name="English">late</string></string>
		<string name="-7"><string name="English">c</string></string>
	</resources>)",
	          "two.xml");
	EXPECT_EQ(English("1001"), "a");
	EXPECT_EQ(English("가"), "none");
	EXPECT_EQ(English("나"), "b");
	EXPECT_EQ(English("0"), "none");
	EXPECT_EQ(English("-7"), "c");
	EXPECT_EQ(errors, std::vector<std::string>{"OverlapKey:1001"});
}

TEST_F(TextTables, ABrokenFileKeepsWhatStoodBeforeTheFault) {
	// The text breaks off in its third line, inside the row of 나, so only the finished row of 가 is
	// kept.
	table.Add("<resources>\n"
	          "<string name='a'><string name='Korean'>가</string><string name='English'>a</string></string>\n"
	          "<string name='b'><string name='Korean'>나</string><string name='English'>b, but ",
	          "cut.xml");
	EXPECT_EQ(English("가"), "a");
	EXPECT_EQ(English("나"), "none");
	ASSERT_EQ(errors.size(), 1);
	EXPECT_TRUE(errors[0].starts_with("cut.xml:3: ")) << errors[0];
	table.Add("", "empty.xml");
	EXPECT_EQ(errors.size(), 2);
}
