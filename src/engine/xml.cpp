/*
 * Turns XML text into a tree of XmlElement values that outlive the parser's document. ReadXml and
 * ReadXmlOfFeatures fetch the text and pass it to ReadXmlText, which parses it and hands the root
 * to Copy. A LineCounter shared by the whole walk turns byte offsets into line numbers for
 * messages.
 */
#include "engine/xml.h"

#include "engine/files.h"

#include <algorithm>
#include <fstream>
#include <pugixml.hpp>
#include <sstream>

// Walks forward through the text, so that a long file is counted once.
class LineCounter {
public:
	explicit LineCounter(const std::string& text) : text(text) {}
	int At(ptrdiff_t offset) {
		const size_t end = std::min(size_t(std::max<ptrdiff_t>(offset, 0)), text.size());
		if (end < place)
			place = 0, line = 1;
		line += int(std::count(text.begin() + ptrdiff_t(place), text.begin() + ptrdiff_t(end), '\n'));
		place = end;
		return line;
	}

private:
	const std::string& text;
	size_t place = 0;
	int line = 1;
};

// Visits parents before children in document order, so the offsets grow and the counter seldom
// starts over.
static XmlElement Copy(const pugi::xml_node& node, const std::string& file, LineCounter& lines) {
	XmlElement element;
	element.file = file;
	element.line = lines.At(node.offset_debug());
	element.name = node.name();
	for (const pugi::xml_attribute attribute : node.attributes())
		element.entries.push_back({attribute.name(), attribute.value()});
	// The first text or CDATA child; comments and further text are dropped.
	element.text = node.child_value();
	for (const pugi::xml_node child : node.children())
		if (child.type() == pugi::node_element)
			element.children.push_back(Copy(child, file, lines));
	return element;
}

XmlElement ReadXmlText(const std::string& text, const std::string& name) {
	LineCounter lines(text);
	pugi::xml_document document;
	const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
	if (!result)
		throw FileError(name, lines.At(result.offset),
		                std::string("expected well-formed XML: ") + result.description());
	if (!document.document_element())
		throw FileError(name, 1, "expected an element");
	return Copy(document.document_element(), name, lines);
}

XmlElement ReadXml(const std::string& path) {
	// Without a slash rfind gives npos, and npos + 1 wraps to 0, which keeps the whole path.
	const std::string name = path.substr(path.rfind('/') + 1);
	std::ifstream file(path, std::ios::binary);
	if (!file)
		throw FileError(name, 1, "expected a file at " + path);
	std::stringstream text;
	text << file.rdbuf();
	return ReadXmlText(text.str(), name);
}

std::vector<XmlElement> ReadXmlOfFeatures(const std::filesystem::path& folder) {
	std::vector<XmlElement> roots;
	for (const std::filesystem::path& file : Files::OfFeatures(folder))
		roots.push_back(ReadXmlText(Files::Read(file).value_or(""), (folder.filename() / file.filename()).string()));
	return roots;
}
