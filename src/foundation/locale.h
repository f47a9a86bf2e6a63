#pragma once

#include "foundation/enum.h"

#include <string>
#include <string_view>

// The first two are the places in a row of the text tables; each other language has a file. Guilds store the value.
ENUM(eSupportLanguage, English, Korean, Japanese, ChineseSimplified, German, Russian, Portuguese, Polish, Spanish,
     French, Italian, Indonesian, Thai, Danish, Swedish, Norwegian, Dutch, Vietnamese, Turkish, ChineseTraditional, Max)

// Every text that the player sees is written in the code in Korean and shown in the game's language.
namespace Locale {

// The text in the game's language, else in English; a text without an entry comes back as it is. Line breaks are
// written "\r\n" in the code. A number finds the entry of that number, so players' texts never come here.
std::string Text(std::string_view korean);
// The same for a reader elsewhere. Each call reads the language's file.
std::string TextIn(eSupportLanguage language, std::string_view korean);

// The language that the player chose, else the device's.
eSupportLanguage GetCurrentSupportLanguage();
// Whether the letters of the language are as wide as high: Korean, Japanese and Chinese.
bool IsMultibyteLanguage();
// The name of the language in the chat channels, "KR".
std::string_view GetCurrentSupportLanguageFlag();
// The name of the language for translation services, "ko".
std::string_view GetCurrentTransFlag();

// From now on the game shows this language, whatever the player chose: for pictures and tests. It takes "de" as well as
// a device's "de_DE.UTF-8".
void SetLanguage(std::string_view code);
// The player has chosen one after all.
void FollowOption();

// Reads the texts now instead of at the first use.
void Init();

} // namespace Locale
