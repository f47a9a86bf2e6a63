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
	if (code.starts_with("zh")) {
		for (const std::string_view traditional : {"TW", "HK", "MO", "Hant"})
			if (code.find(traditional) != code.npos)
				return eSupportLanguage::ChineseTraditional;
		return eSupportLanguage::ChineseSimplified;
	}
	if (code.starts_with("nb") || code.starts_with("nn"))
		return eSupportLanguage::Norwegian;
	for (size_t i = 0; i < std::size(languages); i++)
		if (code.starts_with(languages[i].code))
			return eSupportLanguage(i);
	return eSupportLanguage::English;
}

eSupportLanguage DeviceLanguage() {
	for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
		if (const char* value = std::getenv(name); value && *value)
			return LanguageOfCode(value);
	return eSupportLanguage::English;
}

struct LanguageChoice {
	eSupportLanguage device = DeviceLanguage();
	std::optional<eSupportLanguage> fixed;
	bool makesUp = false;
};

// Marks and placeholders stay; each word gets other letters and half as many more.
std::string MakeUpRussian(std::string_view english) {
	constexpr std::string_view letters[] = {"а", "б", "ц", "д", "е", "ф", "г", "х", "и", "ж", "к", "л", "м",
	                                        "н", "о", "п", "я", "р", "с", "т", "у", "в", "ш", "ы", "й", "з"};
	constexpr std::string_view capitals[] = {"А", "Б", "Ц", "Д", "Е", "Ф", "Г", "Х", "И", "Ж", "К", "Л", "М",
	                                         "Н", "О", "П", "Я", "Р", "С", "Т", "У", "В", "Ш", "Ы", "Й", "З"};
	std::string made;
	size_t word = 0; // where its letters begin
	size_t length = 0;
	const auto finish = [&](size_t end) {
		for (size_t i = 0; i < (length + 1) / 2; i++)
			made += letters[size_t((english[word + i] | 0x20) - 'a')];
		word = end;
		length = 0;
	};
	for (size_t i = 0; i < english.size();) {
		const char sign = english[i];
		if (const bool capital = sign >= 'A' && sign <= 'Z'; capital || (sign >= 'a' && sign <= 'z')) {
			if (length++ == 0)
				word = i;
			made += capital ? capitals[sign - 'A'] : letters[sign - 'a'];
			i++;
			continue;
		}
		finish(i);
		size_t kept = Markup::TagLength(english.substr(i));
		if (sign == '{')
			kept = std::min(english.find('}', i), english.size() - 1) - i + 1;
		kept = std::max<size_t>(kept, 1);
		made += english.substr(i, kept);
		i += kept;
	}
	finish(english.size());
	return made;
}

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

std::string Locale::Text(std::string_view korean) {
	const eSupportLanguage language = GetCurrentSupportLanguage();
	const TextTable::Row* row = Texts().Find(korean);
	if (!row)
		return std::string(korean);
	if (size_t(language) < row->size() && !(*row)[size_t(language)].empty())
		return (*row)[size_t(language)];
	if (const std::string* const text = CurrentTranslation().Find(korean))
		return *text;
	const std::string& english = (*row)[size_t(eSupportLanguage::English)];
	const bool makesUp = language == eSupportLanguage::Russian && Game::Current().Slot<LanguageChoice>().makesUp;
	return makesUp ? MakeUpRussian(english) : english;
}

void Locale::MakeUpMissingTexts() {
	Game::Current().Slot<LanguageChoice>().makesUp = true;
	Label::LanguageChanged();
}

eSupportLanguage Locale::GetCurrentSupportLanguage() {
	const LanguageChoice& choice = Game::Current().Slot<LanguageChoice>();
	if (choice.fixed)
		return *choice.fixed;
	const int32_t option = GameOption::GetOptionValue(eOptionType::GameLanguage);
	if (option >= 1 && option <= int32_t(std::size(languagesOfOption)))
		return languagesOfOption[option - 1];
	return choice.device;
}

void Locale::SetLanguage(std::string_view code) {
	Game::Current().Slot<LanguageChoice>().fixed = LanguageOfCode(code);
	Label::LanguageChanged();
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

std::string_view Translation::CodeOf(eSupportLanguage language) {
	return languages[size_t(language)].code;
}
