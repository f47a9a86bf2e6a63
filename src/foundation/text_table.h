#pragma once

#include "foundation/locale.h"

#include <array>
#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_map>

// Every text of the game in all languages. An entry is found by its number, or by its Korean text.
class TextTable {
public:
	using Row = std::array<std::string, size_t(eSupportLanguage::Max)>;

	// Adds a file. Of a broken one everything before the fault is kept. The first entry of a text or number holds.
	void Load(const std::filesystem::path& file);
	void Add(std::string_view xml, const std::string& fileName);

	const Row* Find(std::string_view text) const;

private:
	std::unordered_map<int32_t, Row> rows;
};
