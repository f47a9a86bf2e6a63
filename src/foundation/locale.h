#pragma once

#include <string>
#include <string_view>

// The value is the place of the language in every row of the text tables.
enum class eSupportLanguage {
	English,
	Korean,
	Japanese,
	ChineseSimplified,
	German,
	Russian,
	Portuguese,
	Polish,
	Spanish,
	French,
	Italian,
	Indonesian,
	Thai,
	Danish,
	Swedish,
	Norwegian,
	Dutch,
	Vietnamese,
	Turkish,
	ChineseTraditional,
	Max
};

// Every text that the player sees is written in the code in Korean and shown in the game's language.
namespace Locale {

// The text in the game's language, else in English; a text without an entry comes back as it is. Line breaks are
// written "\r\n" in the code.
std::string Text(std::string_view korean);

eSupportLanguage GetCurrentSupportLanguage();

} // namespace Locale
