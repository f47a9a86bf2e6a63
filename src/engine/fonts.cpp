/*
 * Handles the mark-up in texts and estimates their size without a real font. TagLength decides
 * what counts as a tag, and Plain relies on it to drop tags, so that Measure counts only signs
 * that print.
 */
#include "engine/fonts.h"

#include <algorithm>
#include <array>
#include <cmath>

std::string Markup::Escape(std::string_view text) {
	std::string result;
	result.reserve(text.size());
	for (const char letter : text) {
		// A tag can only begin with this sign, so replacing it is enough and "]" may stay.
		if (letter == '[')
			result += bracket;
		else
			result += letter;
	}
	return result;
}

size_t Markup::TagLength(std::string_view text) {
	if (!text.starts_with('['))
		return 0;
	const size_t end = text.find(']');
	if (end == std::string_view::npos)
		return 0;
	static constexpr std::array<std::string_view, 7> tags = {"-", "b", "/b", "u", "/u", "sub", "/sub"};
	const std::string_view tag = text.substr(1, end - 1);
	// A colour written with "#" is no tag and prints as it stands. For "[b]x" the result is 3,
	// both brackets included.
	const bool known = std::find(tags.begin(), tags.end(), tag) != tags.end() ||
	                   (Color::IsHex(tag) && !tag.starts_with('#')) || tag.starts_with("url=") || tag == "/url";
	return known ? end + 1 : 0;
}

std::string Markup::Plain(std::string_view text) {
	std::string result;
	while (!text.empty()) {
		if (const size_t tag = TagLength(text)) {
			text.remove_prefix(tag);
		} else if (text.starts_with(bracket)) {
			result += '[';
			text.remove_prefix(bracket.size());
		} else {
			result += text.front();
			text.remove_prefix(1);
		}
	}
	return result;
}

std::string Fonts::LinkAt(const TextBlock& block, Vector2) {
	constexpr std::string_view opening = "[url=";
	const size_t start = block.text.find(opening);
	if (!block.markup || start == std::string::npos)
		return {};
	const size_t from = start + opening.size();
	const size_t end = block.text.find(']', from);
	return end == std::string::npos ? std::string() : block.text.substr(from, end - from);
}

TextExtent PlainFonts::Measure(const TextBlock& block) {
	const float size = block.size > 0 ? block.size : 24;
	const std::string text = block.markup ? Markup::Plain(block.text) : block.text;
	TextExtent extent;
	float line = 0;
	extent.lines = 1;
	// With Shrink or Free a line only ends where the text itself has a line break.
	const bool breaks = block.width > 0 && (block.room == TextRoom::Cut || block.room == TextRoom::Down);
	for (size_t i = 0; i < text.size(); i++) {
		const auto letter = uint8_t(text[i]);
		// A "\r\n" is one break: the "\r" is passed over and the "\n" ends the line.
		if (letter == '\r' && i + 1 < text.size() && text[i + 1] == '\n')
			continue;
		if (letter == '\n' || letter == '\r') {
			extent.width = std::max(extent.width, line);
			line = 0;
			extent.lines++;
			continue;
		}
		// These bytes continue a UTF-8 sign that was counted at its first byte.
		if ((letter & 0xC0) == 0x80)
			continue;
		// A first byte from 0xE0 on starts a sign of three or four bytes, which counts as full
		// width. At size 24 that is 24 px, against 12 for "a".
		const float width = (letter >= 0xE0 ? size : size / 2) + block.spacing;
		// The test for `line > 0` keeps a sign wider than the room from leaving an empty line
		// before it.
		if (breaks && line > 0 && line + width > block.width) {
			extent.width = std::max(extent.width, line);
			line = 0;
			extent.lines++;
		}
		line += width;
		extent.letters++;
	}
	extent.width = std::max(extent.width, line);
	if (block.maxLines > 0)
		extent.lines = std::min(extent.lines, block.maxLines);
	extent.height = float(extent.lines) * size * 1.28f;
	// A text 300 wide in a room of 150 gets scale 0.5, and its height halves with it.
	if (block.room == TextRoom::Shrink && block.width > 0 && extent.width > block.width) {
		extent.scale = block.width / extent.width;
		extent.width = block.width;
		extent.height *= extent.scale;
	}
	return extent;
}
