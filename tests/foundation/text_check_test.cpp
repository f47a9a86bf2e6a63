/*
 * Reads the tables of texts and the project's sources and reports, with file and line, whatever
 * does not fit together. EachSource walks the sources and hands each file's Korean texts to a
 * callback; CodeReader takes them from code and JSON, AddTexts from XML attributes. FaultsOf and
 * FaultsOfTranslation judge the tables alone, while Complaints judges used texts against a
 * TextTable. These three return strings instead of failing, so tests can feed them small made-up
 * inputs and compare the exact answers. Tables hold line breaks as "\n" and code as "\r\n", so one
 * side is converted before the two are compared.
 */
#include "engine/files.h"
#include "engine/folders.h"
#include "engine/log.h"
#include "engine/xml.h"
#include "foundation/text_hash.h"
#include "foundation/text_table.h"

#include <gtest/gtest.h>

#include <cctype>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>
#include <unistd.h>

// The text check: every Korean text in the code and the data has its English, and the tables of texts are sound.

namespace fs = std::filesystem;

namespace {

// Ends a line of code whose texts never go through Locale::Text: messages for developers, units of numbers.
constexpr std::string_view asIs = "// as is";

bool IsKorean(std::string_view text) {
	// Hangul syllables are U+AC00 to U+D7A3: EA B0 80 to ED 9E A3 in UTF-8.
	for (size_t i = 0; i + 2 < text.size(); i++) {
		// Two of a syllable's three bytes are enough: 예 is EC 98 88 and is caught by its first. A
		// lone letter such as ㄱ, E3 84 B1, does not count.
		const uint8_t first = uint8_t(text[i]), second = uint8_t(text[i + 1]);
		if ((first == 0xEA && second >= 0xB0) || first == 0xEB || first == 0xEC || (first == 0xED && second < 0x9F))
			return true;
	}
	return false;
}

// The search goes on behind the inserted text, so "\n" can become "\r\n" without being found
// again. `old` must not be empty, or the loop would not end.
void Replace(std::string& text, std::string_view old, std::string_view now) {
	for (size_t at = text.find(old); at != std::string::npos; at = text.find(old, at + now.size()))
		text.replace(at, old.size(), now);
}

std::string NameOf(const XmlElement& element) {
	for (const Attributes::Entry& entry : element.entries)
		if (entry.name == "name")
			return entry.value;
	return {};
}

// What a translation has to keep: each placeholder at least once, and every tag.
std::multiset<std::string> Marks(const std::string& text) {
	std::multiset<std::string> marks;
	// The search moves on by one sign only, so a placeholder within brackets is found too: "[{0}]"
	// is no tag, but its {0} counts.
	for (size_t at = text.find_first_of("{["); at != std::string::npos; at = text.find_first_of("{[", at + 1)) {
		const size_t end = text.find(text[at] == '{' ? '}' : ']', at);
		if (end == std::string::npos)
			continue;
		const std::string mark = text.substr(at, end + 1 - at);
		const std::string_view inside = std::string_view(mark).substr(1, mark.size() - 2);
		if (mark[0] == '{') {
			// Placeholders go in once, so "{0} {0}" and "{0}" match; tags go in each time, so a
			// missing second [-] shows.
			if (!marks.contains(mark))
				marks.insert(mark);
		} else {
			const bool color = (inside.size() == 6 || inside.size() == 8) && std::ranges::all_of(inside, isxdigit);
			static const std::set<std::string_view> tags = {"-", "b", "/b", "i", "/i", "u", "/u", "sub", "/sub"};
			if (color || tags.contains(inside))
				marks.insert(mark);
		}
	}
	return marks;
}

// Each with its place: entries that hide one another, and translations that would show wrongly.
std::vector<std::string> FaultsOf(const std::vector<XmlElement>& tables) {
	std::vector<std::string> faults;
	std::map<int32_t, std::string> places;
	for (const XmlElement& table : tables)
		for (const XmlElement& entry : table.children) {
			const std::string place = entry.file + ":" + std::to_string(entry.line) + ": ";
			std::map<std::string, std::string> texts;
			for (const XmlElement& language : entry.children)
				texts[NameOf(language)] = language.text;
			std::string korean = texts["Korean"];
			if (korean.empty()) {
				faults.push_back(place + "an entry for the empty text");
				continue;
			}
			for (const auto& [language, text] : texts)
				if (!text.empty() && Marks(text) != Marks(korean))
					faults.push_back(place + language + " has other placeholders or tags than the Korean: " + text);

			// An entry whose name is a number is found by that number instead of by its Korean.
			const std::string name = NameOf(entry);
			// A name such as "7" gives the key 7. A name with other signs, an empty one, "-" or
			// "0" gives 0, and the key is then the hash of the Korean.
			int32_t key = name.find_first_not_of("-0123456789") == std::string::npos ? std::atoi(name.c_str()) : 0;
			if (key == 0) {
				// The hash is taken over the text as code holds it, with "\r\n", while the tables
				// hold "\n".
				Replace(korean, "\n", "\r\n");
				key = TextHash(korean);
			}
			const auto [other, isNew] = places.emplace(key, place);
			if (!isNew)
				faults.push_back(place + "has the same key as " + other->second + korean);
		}
	return faults;
}

// What a translator still has to mend in the file of his language.
std::vector<std::string> FaultsOfTranslation(const XmlElement& file) {
	std::vector<std::string> faults;
	for (const XmlElement& entry : file.children) {
		std::string korean, english, text;
		for (const XmlElement& one : entry.children) {
			std::string& which = NameOf(one) == "Korean" ? korean : NameOf(one) == "English" ? english : text;
			which = one.text;
		}
		const std::string place = entry.file + ":" + std::to_string(entry.line) + ": ";
		// Three spaces mean about four words. Shorter texts, such as names, may rightly be the
		// same in both languages.
		const bool isSentence = std::ranges::count(english, ' ') >= 3;
		if (!text.empty()) {
			if (Marks(text) != Marks(korean))
				faults.push_back(place + "other placeholders or tags than the Korean: " + text);
			if (IsKorean(text))
				faults.push_back(place + "is still Korean: " + text);
			else if (isSentence && text == english)
				faults.push_back(place + "is still English: " + text);
		}
	}
	return faults;
}

// A line of 0 means that no text has begun, since lines count from 1. lastLine is where the text
// ends, and that is the line on which the mark has to stand.
struct UsedText {
	std::string text;
	int line = 0;
	int lastLine = 0;
};

// Finds the Korean texts of a source file. Neighbouring literals are one text; comments are none.
class CodeReader {
public:
	// Keeps only a view, so the code has to outlive the reader.
	explicit CodeReader(std::string_view code) : code(code) {}

	// Steps through the whole code, then drops the texts on exempt lines. That has to wait until
	// the end, because the mark stands behind the text it exempts. The result is moved out, so a
	// reader serves for one call.
	std::vector<UsedText> Read() {
		while (at < code.size())
			Step();
		Finish();
		std::erase_if(found, [&](const UsedText& used) { return exempt.contains(used.lastLine); });
		return std::move(found);
	}

private:
	// Spaces, line breaks and comments leave an open text open, so literals on following lines
	// join; any other sign outside a literal closes it.
	void Step() {
		const char sign = code[at];
		const char next = at + 1 < code.size() ? code[at + 1] : '\0';
		if (sign == ' ' || sign == '\t' || sign == '\n') {
			MoveTo(at + 1);
		} else if (sign == '/' && next == '/') {
			const size_t end = code.find('\n', at);
			// The whole comment has to match: "// as it was" exempts nothing. In a last line
			// without a break `end` is npos, and both substr and MoveTo stop at the end of the
			// code.
			if (code.substr(at, end - at) == asIs)
				exempt.insert(line);
			MoveTo(end);
		} else if (sign == '/' && next == '*') {
			MoveBehind("*/", at + 2);
		} else if (sign == '"') {
			Literal();
		} else if (sign == 'R' && next == '"') {
			RawLiteral();
		} else {
			// A quote behind a hex digit separates digits, as in 1'000. Otherwise it opens a
			// character, which is skipped whole so that '"' does not start a text. The search for
			// the closing quote begins behind the character, or behind the escaped one: in '\'' it
			// starts at the fourth sign.
			Finish();
			// Between digits it only groups them.
			if (sign == '\'' && (at == 0 || !isxdigit(code[at - 1])))
				MoveBehind("'", at + (next == '\\' ? 3 : 2));
			else
				at++;
		}
	}

	// Turns \n, \r and \t into their signs, so that the text can be found in the tables. Of any
	// other escape the sign behind the backslash stays, so \" adds a quote. Appending to `text` is
	// what joins neighbouring literals.
	void Literal() {
		Begin();
		for (at++; at < code.size() && code[at] != '"'; at++) {
			if (code[at] != '\\')
				text.text += code[at];
			else if (++at < code.size())
				text.text += code[at] == 'n' ? '\n' : code[at] == 'r' ? '\r' : code[at] == 't' ? '\t' : code[at];
		}
		at++;
		text.lastLine = line;
	}

	void RawLiteral() {
		Begin();
		const size_t open = code.find('(', at);
		// For R"x(...)x" the word between the quote and the bracket is "x", so the end is )x" and
		// a plain )" inside stays part of the text.
		const std::string close = ")" + std::string(code.substr(at + 2, open - at - 2)) + "\"";
		text.text += code.substr(open + 1, code.find(close, open) - open - 1);
		MoveBehind(close, open);
		text.lastLine = line;
	}

	void Begin() {
		if (text.line == 0)
			text.line = line;
	}

	void Finish() {
		if (text.line != 0 && IsKorean(text.text))
			found.push_back(text);
		if (text.line != 0)
			text = {};
	}

	// Counts the line breaks it passes. Whatever may contain a break has to be passed this way, or
	// the lines of later texts are wrong. A place of npos means the end of the code.
	void MoveTo(size_t place) {
		for (place = std::min(place, code.size()); at < place; at++)
			line += code[at] == '\n';
	}

	void MoveBehind(std::string_view end, size_t from) {
		const size_t place = code.find(end, from);
		MoveTo(place == std::string_view::npos ? place : place + end.size());
	}

	std::string_view code;
	size_t at = 0;
	int line = 1;
	UsedText text; // the one that is being put together
	std::vector<UsedText> found;
	std::set<int> exempt; // the lines that end with the mark
};

// Looks at attributes only, not at the text between tags. The line is that of the element, even
// where the attribute stands on a later one.
void AddTexts(const XmlElement& element, std::vector<UsedText>& found) {
	for (const Attributes::Entry& entry : element.entries)
		if (IsKorean(entry.value))
			found.push_back({entry.value, element.line, element.line});
	for (const XmlElement& child : element.children)
		AddTexts(child, found);
}

// The place of each text without English, and the entry that it needs.
std::string Complaints(const std::string& name, const std::vector<UsedText>& texts, const TextTable& table) {
	std::string complaints;
	for (const UsedText& used : texts) {
		const TextTable::Row* row = table.Find(used.text);
		if (row && !(*row)[size_t(eSupportLanguage::English)].empty())
			continue;
		std::string korean = used.text;
		Replace(korean, "\r\n", "\n");
		// Fewer \r than \n means that some break lacks its \r. The tables are keyed with "\r\n",
		// so such a text is not found even if its entry exists.
		const bool bare = std::ranges::count(used.text, '\r') < std::ranges::count(used.text, '\n');
		// The ampersand goes first, or the one that escapes "<" would be escaped again.
		Replace(korean, "&", "&amp;");
		Replace(korean, "<", "&lt;");
		complaints += name + ":" + std::to_string(used.line) + ": no English for this text" +
		              (bare ? ", whose line breaks have to be \"\\r\\n\"" : "") +
		              "\n  <string name=\"a-short-name\">\n    <string name=\"Korean\">" + korean +
		              "</string>\n    <string name=\"English\"></string>\n  </string>\n";
	}
	return complaints;
}

const fs::path assets = Folders::Assets();

// Calls `take(path, content, texts)` for each file of code and data, with the Korean texts in it.
template<class Take>
void EachSource(const Take& take) {
	const fs::path project = assets.parent_path();
	int files = 0;
	for (const char* folder : {"src", "server", "assets"})
		for (const fs::directory_entry& entry : fs::recursive_directory_iterator(project / folder)) {
			const fs::path& path = entry.path();
			const std::string kind = path.extension();
			const bool code = kind == ".cpp" || kind == ".h" || kind == ".json";
			// The tables themselves are left out, or each text in them would count as used.
			const bool data = kind == ".xml" && !path.string().starts_with((assets / "text").string());
			// What made-up people are called and say stands there in each language of its own.
			const bool people = path.parent_path() == assets / "world";
			if ((!code && !data) || people)
				continue;
			files++;
			// The buffer lasts for one file, so `take` has to copy whatever it wants to keep.
			std::stringstream content;
			content << std::ifstream(path).rdbuf();
			std::vector<UsedText> texts;
			// Files without Korean are passed on as well, with no texts, because
			// EveryTextHasAReader searches their content for numbers.
			if (IsKorean(content.view())) {
				if (code)
					texts = CodeReader(content.view()).Read();
				else
					AddTexts(ReadXmlText(content.str(), path.filename()), texts);
			}
			take(path.lexically_relative(project), content.view(), texts);
		}
	// Guards against a wrong folder, where finding nothing would look like success.
	EXPECT_GT(files, 50);
}

} // namespace

TEST(TextCheck, TheTablesAreSound) {
	const std::vector<XmlElement> tables = ReadXmlOfFeatures(assets / "text");
	EXPECT_FALSE(tables.empty());
	for (const std::string& fault : FaultsOf(tables))
		ADD_FAILURE() << fault;
}

TEST(TextCheck, TranslationsSayTheSame) {
	for (const XmlElement& file : ReadXmlOfFeatures(assets / "text" / "languages"))
		for (const std::string& fault : FaultsOfTranslation(file))
			ADD_FAILURE() << fault;
}

// So many may wait for the next round of translations, and are English until then.
TEST(TextCheck, FinishedLanguagesLackFewTexts) {
	constexpr size_t most = 30;
	const std::vector<fs::path> tables = Files::OfFeatures(assets / "text");
	for (int32_t i = 0; i < int32_t(eSupportLanguage::Max); i++) {
		if (!Translation::IsFinished(eSupportLanguage(i)))
			continue;
		std::string missing;
		const std::vector<std::string> texts = Translation(eSupportLanguage(i)).Missing(tables);
		for (const std::string& korean : texts)
			missing += "\n" + korean;
		EXPECT_LE(texts.size(), most) << EnumName(eSupportLanguage(i)) << " lacks" << missing;
	}

	const fs::path table = fs::temp_directory_path() / ("new-texts-" + std::to_string(getpid()) + ".xml");
	Files::Write(table, "<resources><string name='yes'><string name='Korean'>예</string></string>"
	                    "<string name='a'><string name='Korean'>아무도 모르는 글</string></string></resources>");
	EXPECT_EQ(Translation(eSupportLanguage::German).Missing({table}), std::vector<std::string>{"아무도 모르는 글"});
	fs::remove(table);
}

// A row for each term, and a column for each language. Translators settle them before any sentence.
TEST(TextCheck, TranslationsUseTheSettledTerms) {
	TextTable table;
	for (const fs::path& file : Files::OfFeatures(assets / "text"))
		table.Load(file);
	const auto cells = [](const std::string& line) {
		std::vector<std::string> row;
		std::istringstream columns(line);
		// An empty cell in the middle is kept, but one at the end of the line is not, which is why
		// rows are filled up to the number of languages below.
		for (std::string cell; std::getline(columns, cell, '\t');)
			row.push_back(cell);
		return row;
	};
	std::ifstream file(assets / "text" / "languages" / "terms.tsv");
	std::string line;
	std::getline(file, line);
	const std::vector<std::string> languages = cells(line);
	ASSERT_EQ(languages.size(), size_t(eSupportLanguage::Max));
	std::vector<Translation> translations;
	for (const std::string& name : languages)
		translations.emplace_back(EnumValue<eSupportLanguage>(name).value(), true);
	while (std::getline(file, line)) {
		std::vector<std::string> row = cells(line);
		ASSERT_LE(row.size(), languages.size()) << line;
		row.resize(languages.size());
		const TextTable::Row* const texts = table.Find(row[0]);
		ASSERT_TRUE(texts) << row[0];
		EXPECT_EQ((*texts)[size_t(eSupportLanguage::English)], row[1]);
		for (size_t i = 2; i < row.size(); i++) {
			const std::string* const translated = translations[i].Find(row[0]);
			EXPECT_EQ(translated ? *translated : row[i], row[i]) << languages[i];
		}
	}
}

TEST(TextCheck, NamesWhatATranslatorMissed) {
	const auto entry = [](const std::string& korean, const std::string& english, const std::string& german) {
		return "<string name='a'><string name='Korean'>" + korean + "</string><string name='English'>" + english +
		       "</string><string name='German'>" + german + "</string></string>\n";
	};
	const std::string rows = entry("받기", "Claim", "Holen") + entry("{0}개", "{0} of them", "Stück") +
	                         entry("판매", "Sell", "판매") + entry("줄", "It is a line", "It is a line") +
	                         entry("예", "Yes", "");
	const std::vector<std::string> wrong{"de:2: other placeholders or tags than the Korean: Stück",
	                                     "de:3: is still Korean: 판매", "de:4: is still English: It is a line"};
	EXPECT_EQ(FaultsOfTranslation(ReadXmlText("<resources>" + rows + "</resources>", "de")), wrong);
}

TEST(TextCheck, EveryTextHasItsEnglish) {
	TextTable table;
	for (const fs::path& file : Files::OfFeatures(assets / "text"))
		table.Load(file);
	std::string complaints;
	EachSource([&](const fs::path& path, std::string_view, const std::vector<UsedText>& texts) {
		complaints += Complaints(path, texts, table);
	});
	if (!complaints.empty())
		ADD_FAILURE()
		    << complaints
		    << "Add each entry with its English to the file of its feature in assets/text. Where a text never "
		    << "goes through Locale::Text, end its line with \"" << asIs << "\".";
}

// Whoever stops using a text takes it out of assets/text, too. `./play --translate` takes it out of the languages.
TEST(TextCheck, EveryTextHasAReader) {
	std::set<std::string> used;
	std::string all;
	EachSource([&](const fs::path&, std::string_view content, const std::vector<UsedText>& texts) {
		all += content;
		for (const UsedText& one : texts) {
			std::string text = one.text;
			Replace(text, "\r\n", "\n");
			used.insert(text);
		}
	});
	for (const XmlElement& table : ReadXmlOfFeatures(assets / "text"))
		for (const XmlElement& entry : table.children) {
			const std::string name = NameOf(entry);
			// Numbered entries are searched by their quoted number in the raw content, the others
			// among the texts found. Texts on lines marked `// as is` are not among those, so they
			// keep no entry alive.
			const bool isNumber = name.find_first_not_of("-0123456789") == std::string::npos;
			for (const XmlElement& one : entry.children)
				if (NameOf(one) == "Korean") {
					EXPECT_TRUE(isNumber ? all.find('"' + name + '"') != all.npos : used.contains(one.text))
					    << entry.file << ":" << entry.line << ": nobody reads " << one.text;
				}
		}
}

TEST(TextCheck, FindsTheTextsOfCode) {
	// Each line sets a trap: texts within comments, a digit separator, quotes as characters,
	// literals joined across lines, a mark behind a text of one line or two, a raw text that
	// contains )" and a comment that only resembles the mark.
	const std::string code = "// \"주석\"\n"
	                         "const int n = 1'000; /* \"주석\n\" */ char c = '\"', d = '\\'';\n"
	                         "Text(\"하나\\r\\n\"\n"
	                         "     \"둘\"); Text(\"a\"); Text(\"\\\"셋\\\"\");\n"
	                         "Log::Error(\"넷\"); // as is\n"
	                         "Log::Error(\"다섯\"\n"
	                         "           \"여섯\"); // as is\n"
	                         "Text(R\"x(일곱)\"\n)x\"); Text(\"여덟\"); // as it was\n";
	std::string found;
	for (const UsedText& used : CodeReader(code).Read())
		found += std::to_string(used.line) + used.text + "|";
	EXPECT_EQ(found, "4하나\r\n둘|5\"셋\"|9일곱)\"\n|10여덟|");
}

TEST(TextCheck, NamesWhatIsWrong) {
	const auto entry = [](const std::string& name, const std::string& korean, const std::string& english) {
		return "<string name='" + name + "'><string name='Korean'>" + korean + "</string><string name='English'>" +
		       english + "</string></string>\n";
	};
	const std::string xml = "<resources>\n" + entry("a", "받기", "Claim") + entry("b", "줄\n{0} {0}", "Line {0}") +
	                        entry("c", "판매", "") + entry("d", "받기", "Get") + entry("e", "", "Nothing") +
	                        entry("f", "[b]{0}[/b]개", "[b]{1}[/b]") + entry("7", "[b]예[-]", "Yes[-]") +
	                        entry("7", "일곱", "Seven") + "</resources>";
	std::string faults;
	for (const std::string& fault : FaultsOf({ReadXmlText(xml, "table")}))
		faults += fault + "\n";
	EXPECT_EQ(faults, "table:6: has the same key as table:2: 받기\n"
	                  "table:7: an entry for the empty text\n"
	                  "table:8: English has other placeholders or tags than the Korean: [b]{1}[/b]\n"
	                  "table:9: English has other placeholders or tags than the Korean: Yes[-]\n"
	                  "table:10: has the same key as table:9: 일곱\n");

	TextTable table;
	Log::SetPrinting(false);
	table.Add(xml, "table");
	Log::SetPrinting(true);
	std::vector<UsedText> texts = CodeReader("Text(\"받기\");\nText(\"줄\\r\\n{0} {0}\");\nText(\"줄\\n{0} {0}\");\n"
	                                         "Text(\"판매\");\nText(\"일곱\");\n")
	                                  .Read();
	AddTexts(ReadXmlText("<Label text='받기'/>", "layout"), texts);
	AddTexts(ReadXmlText("<Row><Label\n text='A &amp;&lt; 나'/></Row>", "layout"), texts);
	std::istringstream complaints(Complaints("x", texts, table));
	std::string places, entries;
	for (std::string row; std::getline(complaints, row);)
		(row[0] == 'x' ? places : entries) += row + "\n";
	EXPECT_EQ(places, "x:3: no English for this text, whose line breaks have to be \"\\r\\n\"\n"
	                  "x:4: no English for this text\n"
	                  "x:5: no English for this text\n"
	                  "x:1: no English for this text\n");
	EXPECT_NE(entries.find("<string name=\"Korean\">A &amp;&lt; 나</string>"), std::string::npos) << entries;
}
