#pragma once

#include <string>
#include <string_view>

// The pages that the game opens in a browser: notices and rewards. Empty for another path.
std::string InfoPage(std::string_view path, std::string_view language);
