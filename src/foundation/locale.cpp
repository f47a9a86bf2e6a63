/*
 * Finds the shown text for a Korean one and decides which language is shown. A language fixed by
 * SetLanguage comes first, then the player's option, then the device's. Find looks in the row of
 * the text tables, then in the language's translation, and falls back to English. The tables are
 * loaded once for the whole process, while the language choice and the current translation live in
 * the game's slot.
 */
#include "foundation/locale.h"

#include "engine/files.h"
#include "engine/folders.h"
#include "engine/fonts.h"
#include "engine/game.h"
#include "engine/label.h"
#include "foundation/game_option.h"
#include "foundation/text_table.h"

#include <cstdlib>
#include <optional>

namespace {

// The value of eSupportLanguage is the index into the array of these, so the array must keep the
// order of the enumeration.
struct Language {
	std::string_view flag;
	std::string_view code;
};

// Indonesian keeps "IN", because players share chat channels by these.
constexpr Language languages[size_t(eSupportLanguage::Max)] = {
    {"EN", "en"}, {"KR", "ko"}, {"JP", "ja"}, {"CN", "zh-CN"}, {"DE", "de"}, {"RU", "ru"},    {"BR", "pt"},
    {"PL", "pl"}, {"ES", "es"}, {"FR", "fr"}, {"IT", "it"},    {"IN", "id"}, {"TH", "th"},    {"DK", "da"},
    {"SE", "sv"}, {"NO", "no"}, {"NL", "nl"}, {"VN", "vi"},    {"TR", "tr"}, {"TW", "zh-TW"},
};

// The option counts the languages as its window lists them.
constexpr eSupportLanguage languagesOfOption[] = {
    eSupportLanguage::Korean,
    eSupportLanguage::English,
    eSupportLanguage::Japanese,
    eSupportLanguage::ChineseSimplified,
    eSupportLanguage::ChineseTraditional,
    eSupportLanguage::German,
    eSupportLanguage::Russian,
    eSupportLanguage::Portuguese,
    eSupportLanguage::Polish,
    eSupportLanguage::Spanish,
    eSupportLanguage::French,
    eSupportLanguage::Italian,
    eSupportLanguage::Indonesian,
    eSupportLanguage::Thai,
    eSupportLanguage::Danish,
    eSupportLanguage::Swedish,
    eSupportLanguage::Norwegian,
    eSupportLanguage::Dutch,
    eSupportLanguage::Vietnamese,
    eSupportLanguage::Turkish,
};

eSupportLanguage LanguageOfCode(std::string_view code) {
	// Chinese goes first because its script depends on the region: "zh_TW.UTF-8" and "zh-Hant" are
	// traditional, "zh_CN" is simplified. The codes in the array have a hyphen and would miss the
	// underscore form.
	if (code.starts_with("zh")) {
		for (const std::string_view traditional : {"TW", "HK", "MO", "Hant"})
			if (code.find(traditional) != code.npos)
				return eSupportLanguage::ChineseTraditional;
		return eSupportLanguage::ChineseSimplified;
	}
	// The two written forms of Norwegian have codes of their own; the array knows only "no".
	if (code.starts_with("nb") || code.starts_with("nn"))
		return eSupportLanguage::Norwegian;
	// Comparing beginnings lets "de_DE.UTF-8" match "de". What matches nothing, such as "C",
	// becomes English.
	for (size_t i = 0; i < std::size(languages); i++)
		if (code.starts_with(languages[i].code))
			return eSupportLanguage(i);
	return eSupportLanguage::English;
}

eSupportLanguage DeviceLanguage() {
	// In the order in which POSIX lets them override each other. The first one that isn't empty
	// decides, even if its language is unknown here.
	for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
		if (const char* value = std::getenv(name); value && *value)
			return LanguageOfCode(value);
	return eSupportLanguage::English;
}

struct LanguageChoice {
	// Read once, when the choice is created; later changes of the environment have no effect.
	eSupportLanguage device = DeviceLanguage();
	std::optional<eSupportLanguage> fixed;
};

const TextTable& Texts() {
	static const TextTable texts = [] {
		TextTable table;
		for (const std::filesystem::path& file : Files::OfFeatures(Folders::Assets() / "text"))
			table.Load(file);
		return table;
	}();
	return texts;
}

// Neither Korean nor English. Its file is read when the player chooses it.
const Translation& CurrentTranslation() {
	Translation& translation = Game::Current().Slot<Translation>();
	// Compared at each use, so a change of option or a fixed language takes effect with the next
	// lookup. The assignment replaces the object in place: texts found in it before must not be
	// kept by reference.
	if (const eSupportLanguage language = Locale::GetCurrentSupportLanguage(); translation.Language() != language)
		translation = Translation(language, Game::Current().Slot<LanguageChoice>().fixed.has_value());
	return translation;
}

// The texts of layouts are found here.
const bool translates = (Label::translate = &Locale::Text);

const Language& CurrentLanguage() {
	return languages[size_t(Locale::GetCurrentSupportLanguage())];
}

} // namespace

void Locale::Init() {
	Texts();
	CurrentTranslation();
}

// Only languages that the tables lack need `getTranslation`.
template<class Get>
static std::string Find(std::string_view korean, eSupportLanguage language, const Get& getTranslation) {
	const TextTable::Row* row = Texts().Find(korean);
	if (!row)
		return std::string(korean);
	// Rows may be shorter than the list of languages, and an empty cell counts as missing.
	if (size_t(language) < row->size() && !(*row)[size_t(language)].empty())
		return (*row)[size_t(language)];
	// For TextIn this is a temporary that the reference keeps alive until the function returns;
	// the text is copied out before then.
	const Translation& translation = getTranslation();
	if (const std::string* const text = translation.Find(korean))
		return *text;
	return (*row)[size_t(eSupportLanguage::English)];
}

std::string Locale::Text(std::string_view korean) {
	return Find(korean, GetCurrentSupportLanguage(), CurrentTranslation);
}

std::string Locale::TextIn(eSupportLanguage language, std::string_view korean) {
	return Find(korean, language, [language] { return Translation(language); });
}

eSupportLanguage Locale::GetCurrentSupportLanguage() {
	const LanguageChoice& choice = Game::Current().Slot<LanguageChoice>();
	if (choice.fixed)
		return *choice.fixed;
	const int32_t option = GameOption::GetOptionValue(eOptionType::GameLanguage);
	// The option starts at 1 and follows its own order: 5 is index 4, traditional Chinese, though
	// that comes last in the enumeration. 0 and values out of range mean the device's language.
	if (option >= 1 && option <= int32_t(std::size(languagesOfOption)))
		return languagesOfOption[option - 1];
	return choice.device;
}

void Locale::SetLanguage(std::string_view code) {
	// The choice must be stored before the labels are told, so that texts they look up in response
	// come in the new language.
	Game::Current().Slot<LanguageChoice>().fixed = LanguageOfCode(code);
	Label::LanguageChanged();
}

void Locale::FollowOption() {
	Game::Current().Slot<LanguageChoice>().fixed.reset();
}

bool Locale::IsMultibyteLanguage() {
	const eSupportLanguage language = GetCurrentSupportLanguage();
	return language == eSupportLanguage::Korean || language == eSupportLanguage::Japanese ||
	       language == eSupportLanguage::ChineseSimplified || language == eSupportLanguage::ChineseTraditional;
}

std::string_view Locale::GetCurrentSupportLanguageFlag() {
	return CurrentLanguage().flag;
}

std::string_view Locale::GetCurrentTransFlag() {
	return CurrentLanguage().code;
}

// Defined here because the array of codes is visible only in this place.
std::string_view Translation::CodeOf(eSupportLanguage language) {
	return languages[size_t(language)].code;
}
