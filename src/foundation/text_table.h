#pragma once

#include "foundation/locale.h"

#include <array>
#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// The texts of the game in Korean and English, as the features' files have them. An entry is found by its number, or by
// its Korean text.
class TextTable {
public:
	using Row = std::array<std::string, 2>; // by `eSupportLanguage`

	// Adds a file. Of a broken one everything before the fault is kept. The first entry of a text or number holds.
	void Load(const std::filesystem::path& file);
	void Add(std::string_view xml, const std::string& fileName);

	const Row* Find(std::string_view text) const;

private:
	std::unordered_map<int32_t, Row> rows;
};

// The same texts in one more language, from a file of its own.
class Translation {
public:
	// Players see a language once it is finished. Its translators see it before.
	explicit Translation(eSupportLanguage language = eSupportLanguage::English, bool evenUnfinished = false);
	static bool IsFinished(eSupportLanguage language);
	// English and Korean have none, and other languages may lack theirs.
	static std::filesystem::path FileOf(eSupportLanguage language);
	static std::string_view CodeOf(eSupportLanguage language); // "de"

	eSupportLanguage Language() const { return language; }
	// Nothing when it is not translated.
	const std::string* Find(std::string_view text) const;
	// The Korean of each text in these files of the features that is not translated. English stands in for it.
	std::vector<std::string> Missing(const std::vector<std::filesystem::path>& tables) const;

private:
	eSupportLanguage language;
	std::unordered_map<int32_t, std::string> texts;
};
