#pragma once

#include <filesystem>

// Where the game finds its files and keeps what it stores.
namespace Folders {

// The layouts, texts and tables that come with the game: the folder "assets" beside or above the program.
const std::filesystem::path& Assets();

// Everything that the game stores: "tamberlo" below XDG_DATA_HOME. Made when it is first asked for, readable by its
// owner only.
std::filesystem::path Data();
// Another folder instead, for tests.
void SetData(std::filesystem::path folder);

} // namespace Folders
