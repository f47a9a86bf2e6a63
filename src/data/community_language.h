#pragma once

#include <string>

namespace Util {

// The language of the chat channel that the player reads, "KR". The save tells it to the server.
std::string GetSavedActiveLanguage();
void SetSavedActiveLanguage(const std::string& code);

} // namespace Util
