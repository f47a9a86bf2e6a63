#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace Util {

// The longest text that is unpacked; whoever sends more means harm.
inline constexpr size_t maxUnpackedSize = 64 << 20;

// A plain gzip stream, as the server's replies are. Unpacking throws a std::runtime_error when the stream is damaged,
// ends early or holds more than the limit.
std::string Gzip(std::string_view text);
std::string Gunzip(std::string_view packed, size_t limit = maxUnpackedSize);

} // namespace Util

// Texts as they go to the server and lie in files: four bytes with the length, then a gzip stream.
namespace ExtensionMethods {

std::string ToZipByte(std::string_view text);

// The same bytes as Base64. Reading throws a std::runtime_error for a damaged text.
std::string ToZip(std::string_view text);
std::string ToUnZip(std::string_view packed);

} // namespace ExtensionMethods
