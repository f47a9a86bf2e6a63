#include "foundation/plain_text.h"

#include <algorithm>

// Each step rewrites the whole text in one pass. The order of the steps decides what broken HTML becomes, so every
// client shows the same.
namespace {

constexpr size_t greatestLength = 16 * 1024;

bool IsContinuation(char byte) {
	return (byte & 0xC0) == 0x80;
}

char ToLower(char letter) {
	return letter >= 'A' && letter <= 'Z' ? char(letter + 32) : letter;
}

// Whether the text has the lower-case word at this place, in any case.
bool HasWord(std::string_view text, size_t at, std::string_view word) {
	return text.size() - at >= word.size() && std::equal(word.begin(), word.end(), text.begin() + ptrdiff_t(at),
	                                                     [](char a, char b) { return a == ToLower(b); });
}

size_t SkipBlanks(std::string_view text, size_t at) {
	while (at < text.size() && text[at] == ' ')
		at++;
	return at;
}

// Blanks and line breaks become single blanks.
std::string OneLine(std::string_view text) {
	std::string line;
	line.reserve(text.size());
	for (const char letter : text) {
		if (letter == '\t')
			continue;
		const char shown = letter == '\r' || letter == '\n' ? ' ' : letter;
		if (shown != ' ' || line.empty() || line.back() != ' ')
			line += shown;
	}
	return line;
}

// Finds tags one after the other and writes the text with their replacements.
template<class FindEnd>
std::string ReplaceTags(const std::string& text, std::string_view replacement, FindEnd findEnd) {
	std::string result;
	result.reserve(text.size());
	for (size_t at = 0; at < text.size();) {
		const size_t end = text[at] == '<' ? findEnd(at + 1) : std::string::npos;
		if (end == std::string::npos) {
			result += text[at++];
		} else {
			result += replacement;
			at = end;
		}
	}
	return result;
}

// Replaces every tag that starts with the name, whatever follows up to its end.
std::string ReplaceTagsFrom(const std::string& text, std::string_view name, std::string_view replacement) {
	// No tag starts behind the last end: without this, many open tags would each search to the end of the text.
	const size_t lastEnd = text.rfind('>');
	return ReplaceTags(text, replacement, [&](size_t at) {
		at = SkipBlanks(text, at);
		if (lastEnd == std::string::npos || at > lastEnd || !HasWord(text, at, name) || at + name.size() > lastEnd)
			return std::string::npos;
		return text.find('>', at + name.size()) + 1;
	});
}

// Replaces every tag that holds nothing but the words, with blanks around them.
std::string ReplaceWholeTags(const std::string& text, std::initializer_list<std::string_view> words,
                             std::string_view replacement) {
	return ReplaceTags(text, replacement, [&](size_t at) {
		for (const std::string_view word : words) {
			at = SkipBlanks(text, at);
			if (!HasWord(text, at, word))
				return std::string::npos;
			at += word.size();
		}
		at = SkipBlanks(text, at);
		return at < text.size() && text[at] == '>' ? at + 1 : std::string::npos;
	});
}

// Takes out everything from the first such element to the last one.
std::string RemoveElements(std::string text, const std::string& name) {
	const std::string open = "<" + name + ">", close = "</" + name + ">";
	text = ReplaceTagsFrom(text, name, open);
	text = ReplaceWholeTags(text, {"/", name}, close);
	const size_t from = text.find(open), to = text.rfind(close);
	if (from != std::string::npos && to != std::string::npos && to > from)
		text.erase(from, to + close.size() - from);
	return text;
}

std::string ReplaceEntities(const std::string& text) {
	static constexpr std::pair<std::string_view, std::string_view> entities[] = {
	    {"&bull;", " * "}, {"&lsaquo;", "<"}, {"&rsaquo;", ">"}, {"&trade;", "(tm)"}, {"&frasl;", "/"},
	    {"&lt;", "<"},     {"&gt;", ">"},     {"&copy;", "(c)"}, {"&reg;", "(r)"},
	};
	std::string result;
	for (size_t at = 0; at < text.size();) {
		const auto entity = std::find_if(std::begin(entities), std::end(entities),
		                                 [&](const auto& each) { return HasWord(text, at, each.first); });
		if (entity == std::end(entities)) {
			result += text[at++];
		} else {
			result += entity->second;
			at += entity->first.size();
		}
	}
	return result;
}

// The end of the longest "&...;" with 2 to 6 signs between, or 0. A sign beyond U+FFFF counts twice.
size_t EndOfUnknownEntity(const std::string& text, size_t at) {
	size_t end = 0;
	at++;
	for (int signs = 0; at < text.size() && signs <= 6;) {
		if (signs >= 2 && text[at] == ';')
			end = at + 1;
		signs += uint8_t(text[at]) >= 0xF0 ? 2 : 1;
		for (at++; at < text.size() && IsContinuation(text[at]);)
			at++;
	}
	return end;
}

std::string RemoveUnknownEntities(const std::string& text) {
	std::string result;
	for (size_t at = 0; at < text.size();) {
		const size_t end = text[at] == '&' ? EndOfUnknownEntity(text, at) : 0;
		if (end == 0)
			result += text[at++];
		else
			at = end;
	}
	return result;
}

// Takes out the fillers that stand between the two signs.
std::string Join(const std::string& text, char first, char filler, char last) {
	std::string result;
	for (size_t at = 0; at < text.size();) {
		result += text[at];
		if (text[at++] != first)
			continue;
		const size_t next = std::min(text.find_first_not_of(filler, at), text.size());
		if (next > at && next < text.size() && text[next] == last) {
			result += last;
			at = next + 1;
		}
	}
	return result;
}

std::string JoinTabs(const std::string& text) {
	std::string result;
	for (size_t at = 0; at < text.size(); at++)
		if (text[at] != '\t' || !result.ends_with("\r\t"))
			result += text[at];
	return result;
}

// Ever longer runs are replaced by `shortest` signs, from `length` signs on.
size_t ShortenedRun(size_t run, size_t shortest, size_t length) {
	for (; length <= run; length++)
		run = run / length * shortest + run % length;
	return run;
}

std::string ShortenRuns(const std::string& text) {
	std::string result;
	for (size_t at = 0; at < text.size();) {
		const char letter = text[at];
		const size_t end = std::min(text.find_first_not_of(letter, at), text.size());
		size_t run = end - at;
		if (letter == '\r')
			run = ShortenedRun(run, 2, 3);
		else if (letter == '\t')
			run = ShortenedRun(run, 4, 5);
		result.append(run, letter);
		at = end;
	}
	return result;
}

} // namespace

std::string Util::ToPlainText(std::string_view html) {
	if (html.size() > greatestLength) {
		size_t length = greatestLength;
		while (length > 0 && IsContinuation(html[length]))
			length--;
		html = html.substr(0, length);
	}
	std::string text = OneLine(html);
	for (const char* name : {"head", "script", "style"})
		text = RemoveElements(std::move(text), name);

	text = ReplaceTagsFrom(text, "td", "\t");
	text = ReplaceWholeTags(text, {"br"}, "\r");
	text = ReplaceWholeTags(text, {"li"}, "\r");
	for (const char* name : {"div", "tr", "p"})
		text = ReplaceTagsFrom(text, name, "\r\r");
	text = ReplaceTagsFrom(text, "", "");

	text = RemoveUnknownEntities(ReplaceEntities(text));

	text = Join(text, '\r', ' ', '\r');
	text = Join(text, '\t', ' ', '\t');
	text = Join(text, '\t', ' ', '\r');
	text = Join(text, '\r', ' ', '\t');
	text = Join(text, '\r', '\t', '\r');
	text = JoinTabs(text);
	return ShortenRuns(text);
}

std::string Util::PageToPlainText(std::string_view page) {
	// Not each page marks where its body begins.
	for (const std::string_view border : {"<body", "</head>", "</title>"})
		for (size_t at = 0; at < page.size(); at++)
			if (HasWord(page, at, border))
				return ToPlainText(page.substr(at));
	return ToPlainText(page);
}

std::string Util::ToWebParameter(std::string_view text) {
	static constexpr char digits[] = "0123456789ABCDEF";
	std::string result;
	for (const char letter : text) {
		const char lower = ToLower(letter);
		if ((lower >= 'a' && lower <= 'z') || (letter >= '0' && letter <= '9') ||
		    std::string_view("-_.~").find(letter) != std::string_view::npos) {
			result += letter;
		} else {
			result += '%';
			result += digits[uint8_t(letter) >> 4];
			result += digits[uint8_t(letter) & 15];
		}
	}
	return result;
}

std::string Util::ToLogDetailSkillDesc(std::string_view description) {
	std::string line;
	while (!description.empty()) {
		// Translated texts have plain line feeds.
		const std::string_view point = description.starts_with('\r') ? "\r\n - " : "\n - ";
		if (!description.starts_with(point)) {
			line += description.front();
			description.remove_prefix(1);
			continue;
		}
		description.remove_prefix(point.size());
		const bool begins = line.empty() || line.ends_with(' ') || line.ends_with('(');
		if (!begins)
			line += ", ";
	}
	return line;
}
