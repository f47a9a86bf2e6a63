#pragma once

#include <string>
#include <string_view>

namespace CountryConverter {

// The English name for a code of two letters, small or capital; "Unknown" when there is no such country.
std::string ConvertCountryCodeToName(std::string_view code);

// Codes compare in capitals.
std::string ToCapitals(std::string_view code);

} // namespace CountryConverter
