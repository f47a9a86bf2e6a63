#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace CountryConverter {

// The English name for a code of two letters, small or capital; "Unknown" when there is no such country.
std::string ConvertCountryCodeToName(std::string_view code);

// The codes of all countries with a flag. What players choose most comes first, then all by their codes.
const std::vector<std::string_view>& GetFlags();

// Codes compare in capitals.
std::string ToCapitals(std::string_view code);

} // namespace CountryConverter
