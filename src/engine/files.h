#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Whole files, read and written in one go.
namespace Files {

// Nothing when the file is missing or cannot be read.
std::optional<std::string> Read(const std::filesystem::path& file);

// The file holds either what it held before or all of the new bytes, whenever the machine stops. Only its owner may
// read it. On failure the reason is logged and the old file stays.
bool Write(const std::filesystem::path& file, std::string_view bytes);

// The XML files of a folder to which every feature adds its own, in the order in which they are read: common.xml, on
// which the others may build, and then by name.
std::vector<std::filesystem::path> OfFeatures(const std::filesystem::path& folder);

} // namespace Files
