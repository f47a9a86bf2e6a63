/*
 * Reads XML tables of texts into maps with 32-bit keys and looks texts up in them. A key is the
 * entry's number or else the hash of its Korean text. EachEntry parses a file and works out the
 * keys for TextTable::Add, the Translation constructor and Translation::Missing alike, so an entry
 * has the same key in the main tables and in a language's file. Lookups go through KeyOf, which
 * has to agree with those keys.
 */
#include "foundation/text_table.h"

#include "engine/files.h"
#include "engine/folders.h"
#include "engine/log.h"
#include "foundation/text_hash.h"

#include <algorithm>
#include <charconv>
#include <optional>
#include <pugixml.hpp>

namespace {

// A text that reads as a number other than 0 is itself a key.
std::optional<int32_t> NumberKey(std::string_view text) {
	constexpr std::string_view blanks = " \t\r\n";
	// A blank text finds npos, which the minimum turns into its length. The next line then adds 1
	// to npos, which gives 0 and an empty text.
	text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
	text = text.substr(0, text.find_last_not_of(blanks) + 1);
	// from_chars takes a minus but no plus.
	if (text.starts_with('+'))
		text.remove_prefix(1);
	int32_t number = 0;
	const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
	// The whole text has to be the number: "12a", "0", an empty text and one beyond 32 bits all
	// fall back to the hash.
	if (error != std::errc() || end != text.data() + text.size() || number == 0)
		return {};
	return number;
}

// The code writes a line break as "\r\n".
int32_t TextKey(std::string text) {
	// The parser leaves a bare '\n' for each line break. "a\nb" finds it at 1, becomes "a\r\nb"
	// and goes on at 3, behind the '\n', which would otherwise be found again.
	for (size_t at = 0; (at = text.find('\n', at)) != text.npos; at += 2)
		text.insert(at, 1, '\r');
	return TextHash(text);
}

// Unlike TextKey this hashes the text as it is, so a caller's line breaks must already be "\r\n".
int32_t KeyOf(std::string_view text) {
	const std::optional<int32_t> number = NumberKey(text);
	return number ? *number : TextHash(text);
}

// Calls `take(entry, number, key)` for each one that has a key.
template<class Take>
void EachEntry(std::string_view xml, const std::string& fileName, const Take& take) {
	pugi::xml_document document;
	const pugi::xml_parse_result result = document.load_buffer(xml.data(), xml.size());
	if (!result) {
		// The offset of the fault becomes a line number by counting the line breaks before it.
		const auto line =
		    std::count(xml.begin(), xml.begin() + std::min<ptrdiff_t>(result.offset, xml.size()), '\n') + 1;
		Log::Error(fileName + ":" + std::to_string(line) + ": " + result.description());
	}
	const pugi::xml_node root = document.document_element();
	// After a fault the document still holds what was parsed up to there, so the loop runs in both
	// cases.
	for (const pugi::xml_node entry : root.children("string")) {
		// A broken file ends within an entry.
		if (!result && entry == root.last_child())
			break;
		const std::optional<int32_t> number = NumberKey(entry.attribute("name").value());
		const pugi::xml_node korean = entry.find_child_by_attribute("string", "name", "Korean");
		if (number || korean)
			take(entry, number, number ? *number : TextKey(korean.child_value()));
	}
}

// A language that the entry lacks gives an empty string, not null.
const char* TextIn(const pugi::xml_node& entry, eSupportLanguage language) {
	const std::string name(EnumName(language));
	return entry.find_child_by_attribute("string", "name", name.c_str()).child_value();
}

} // namespace

void TextTable::Load(const std::filesystem::path& file) {
	if (const std::optional<std::string> text = Files::Read(file))
		Add(*text, file.filename().string());
	else
		Log::Error(file.string() + " cannot be read");
}

void TextTable::Add(std::string_view xml, const std::string& fileName) {
	EachEntry(xml, fileName, [&](const pugi::xml_node& entry, const std::optional<int32_t>& number, int32_t key) {
		const auto [row, isNew] = rows.try_emplace(key);
		// A Korean text may repeat without a word; a repeated number is logged. The first row
		// stays in both cases.
		if (isNew)
			row->second = {TextIn(entry, eSupportLanguage::English), TextIn(entry, eSupportLanguage::Korean)};
		else if (number)
			Log::Error("OverlapKey:" + std::to_string(*number));
	});
}

const TextTable::Row* TextTable::Find(std::string_view text) const {
	const auto row = rows.find(KeyOf(text));
	// The pointer leads into the map and holds as long as the table does, since adding rows does
	// not move the others.
	return row != rows.end() ? &row->second : nullptr;
}

// -- one more language

std::filesystem::path Translation::FileOf(eSupportLanguage language) {
	return Folders::Assets() / "text" / "languages" / (std::string(EnumName(language)) + ".xml");
}

// Compares the literal tag, so other spacing or quotes in the file count as unfinished.
static bool IsFinishedFile(const std::string& xml) {
	return xml.find("<resources finished=\"true\">") != std::string::npos;
}

bool Translation::IsFinished(eSupportLanguage language) {
	return IsFinishedFile(Files::Read(FileOf(language)).value_or(""));
}

Translation::Translation(eSupportLanguage language, bool evenUnfinished) : language(language) {
	if (language == eSupportLanguage::English || language == eSupportLanguage::Korean)
		return;
	const std::filesystem::path file = FileOf(language);
	if (const std::optional<std::string> xml = Files::Read(file); xml && (evenUnfinished || IsFinishedFile(*xml)))
		EachEntry(*xml, file.filename().string(),
		          [&](const pugi::xml_node& entry, const std::optional<int32_t>&, int32_t key) {
			          // Empty translations are left out, so Find gives nothing for them and
			          // Missing lists them.
			          if (const std::string text = TextIn(entry, language); !text.empty())
				          texts.emplace(key, text);
		          });
}

const std::string* Translation::Find(std::string_view text) const {
	if (texts.empty())
		return nullptr;
	const auto found = texts.find(KeyOf(text));
	return found != texts.end() ? &found->second : nullptr;
}

std::vector<std::string> Translation::Missing(const std::vector<std::filesystem::path>& tables) const {
	std::vector<std::string> missing;
	for (const std::filesystem::path& file : tables)
		EachEntry(Files::Read(file).value_or(""), file.filename().string(),
		          [&](const pugi::xml_node& entry, const std::optional<int32_t>&, int32_t key) {
			          // A text that stands in several entries is listed once for each.
			          if (!texts.contains(key))
				          missing.emplace_back(TextIn(entry, eSupportLanguage::Korean));
		          });
	return missing;
}
