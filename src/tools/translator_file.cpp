/*
 * Puts a language's translation file together anew from the text tables of the features and keeps
 * the translations that are known. Write reads the old file's content first, gathers the new one
 * in memory and only then writes it. The lookup needs the Korean text in the form that the code
 * uses, which InCode restores.
 */
#include "tools/translator_file.h"

#include "engine/files.h"
#include "engine/folders.h"
#include "engine/xml.h"
#include "foundation/text_table.h"

#include <cstdio>
#include <filesystem>
#include <map>
#include <stdexcept>

// Replaces the two signs that XML does not allow bare in an element's text. Quotes stay as they
// are.
static std::string Escape(std::string_view text) {
	std::string escaped;
	for (const char sign : text)
		escaped += sign == '&' ? "&amp;" : sign == '<' ? "&lt;" : std::string(1, sign);
	return escaped;
}

// Empty when the element has no such attribute.
static std::string NameOf(const XmlElement& element) {
	for (const Attributes::Entry& entry : element.entries)
		if (entry.name == "name")
			return entry.value;
	return {};
}

// As the code writes it, where a line break is "\r\n".
static std::string InCode(const std::string& korean) {
	std::string text;
	for (const char sign : korean)
		text += sign == '\n' ? "\r\n" : std::string(1, sign);
	return text;
}

void TranslatorFile::Write(const std::string& code) {
	Locale::SetLanguage(code);
	const eSupportLanguage language = Locale::GetCurrentSupportLanguage();
	if (language == eSupportLanguage::English || language == eSupportLanguage::Korean)
		throw std::invalid_argument("Korean and English stand in the files of the features");
	// Read before the writing, because both the translations and the finished mark belong to the
	// file that is replaced below.
	const Translation known(language, true);
	const std::string name(EnumName(language));
	const std::filesystem::path path = Translation::FileOf(language);
	const bool isFinished = Translation::IsFinished(language);
	std::string file = "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<!-- " + name +
	                   ". Placeholders and tags stay. docs/house.md tells how new texts are added. -->\n<resources" +
	                   (isFinished ? " finished=\"true\"" : "") + ">\n";
	for (const XmlElement& table : ReadXmlOfFeatures(Folders::Assets() / "text")) {
		file += "\n  <!-- " + std::filesystem::path(table.file).stem().string() + " -->\n";
		for (const XmlElement& entry : table.children) {
			std::map<std::string, std::string> texts;
			// A language that the entry lacks becomes an empty text when it is asked for below.
			for (const XmlElement& one : entry.children)
				texts[NameOf(one)] = one.text;
			// An entry called "1024" or "-12" is looked up by that name. One with any other sign
			// in it, such as "Title_1", is looked up by its Korean text.
			const bool isNumber = NameOf(entry).find_first_not_of("-0123456789") == std::string::npos;
			const std::string* const translated = known.Find(isNumber ? NameOf(entry) : InCode(texts["Korean"]));
			file += "  <string name=\"" + NameOf(entry) + "\">\n";
			// A text without a translation still gets its element, left empty, so that the gap can
			// be seen and filled.
			for (const auto& [child, text] : {std::pair<std::string, std::string>("Korean", texts["Korean"]),
			                                  {"English", texts["English"]},
			                                  {name, translated ? *translated : ""}})
				file += "    <string name=\"" + child + "\">" + Escape(text) + "</string>\n";
			file += "  </string>\n";
		}
	}
	std::filesystem::create_directories(path.parent_path());
	if (!Files::Write(path, file + "</resources>\n"))
		throw std::runtime_error(path.string() + " cannot be written");
	// Counts by the translations read at the start; the writing adds none, so the number holds for
	// the new file too.
	printf("%s lacks %zu texts\n", path.c_str(), known.Missing(Files::OfFeatures(Folders::Assets() / "text")).size());
}
