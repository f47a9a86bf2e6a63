#pragma once

#include "engine/attributes.h"

#include <filesystem>
#include <string>
#include <vector>

// An element of a data file: what layouts, styles and the art list are read from. It keeps its line for messages.
struct XmlElement {
	std::string file;
	int line = 0;
	std::string name;
	std::vector<Attributes::Entry> entries;
	std::string text; // what stands between its tags, up to its first child
	std::vector<XmlElement> children;

	Attributes Read() const { return Attributes(file, line, name, entries); }
	[[noreturn]] void Fail(const std::string& text) const { throw FileError(file, line, text); }
};

// The outermost element. Throws FileError when the file is missing or not well formed.
XmlElement ReadXml(const std::string& path);
XmlElement ReadXmlText(const std::string& text, const std::string& name);
// Those of `Files::OfFeatures`. Their messages name the folder too: "art/common.xml".
std::vector<XmlElement> ReadXmlOfFeatures(const std::filesystem::path& folder);
