#pragma once

#include <string>
#include <string_view>

namespace Util {

// HTML as plain text, for chat and tips. Only the first 16 KB are read.
std::string ToPlainText(std::string_view html);
// The same of a whole page: only its body, without the title before it.
std::string PageToPlainText(std::string_view page);
// The text as part of an address, percent-encoded.
std::string ToWebParameter(std::string_view text);
// The points of a skill's description in one line.
std::string ToLogDetailSkillDesc(std::string_view description);

} // namespace Util
