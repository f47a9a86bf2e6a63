#include "foundation/names.h"

#include "engine/utf8.h"

#include <algorithm>
#include <cctype>
#include <span>

namespace {

// From the first to the last sign.
using Signs = std::pair<uint32_t, uint32_t>;
constexpr Signs wideSigns[] = {
    {0x1100, 0x11FF},                     // parts of Korean syllables
    {0x2E80, 0xA4CF},                     // Chinese, Japanese, and what stands between them
    {0xA960, 0xA97F},   {0xAC00, 0xD7FF}, // Korean
    {0xF900, 0xFAFF},   {0xFF01, 0xFF60}, // as wide as those
    {0x20000, 0x3FFFF},                   // rare Chinese signs
};

// Nobody sees them: with one of them inside, a name looks like another one.
constexpr Signs signsWithoutWidth[] = {
    {0x00AD, 0x00AD}, {0x034F, 0x034F}, {0x061C, 0x061C}, {0x115F, 0x1160}, {0x180E, 0x180E}, {0x200B, 0x200F},
    {0x202A, 0x202E}, {0x2060, 0x206F}, {0x3164, 0x3164}, {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0},
};

bool IsAmong(uint32_t sign, std::span<const Signs> list) {
	return std::ranges::any_of(list, [&](const Signs& signs) { return sign >= signs.first && sign <= signs.second; });
}

} // namespace

bool Util::CheckingSpecialText(std::string_view txt) {
	if (txt.find_first_of("~!@#$%^&*()=+|\\/:;?\"<>'") != txt.npos)
		return true;
	while (!txt.empty())
		if (IsAmong(Utf8::Take(txt), signsWithoutWidth))
			return true;
	return false;
}

int32_t Util::GetPrintedWidth(std::string_view name) {
	int32_t width = 0;
	while (!name.empty())
		width += IsAmong(Utf8::Take(name), wideSigns) ? 20 : 10;
	return width;
}

std::string Util::GetNumber(int32_t number) {
	return (number <= 9 ? "0" : "") + std::to_string(number);
}

std::string Util::GetPortrait(int32_t index) {
	return "m_" + GetPortraitIndex(index);
}

std::string Util::GetFlag(std::string_view code) {
	std::string name(code);
	for (char& letter : name)
		letter = char(std::tolower(uint8_t(letter)));
	return name;
}

std::string Util::GetGuildIcon(int32_t index) {
	return "Kh_guildCastle_Icon_" + GetNumber(index);
}

std::string Util::GetNonBreakSpecialChar(std::string_view text) {
	return std::string(text) + "\u00A0";
}
