/*
 * Builds the player's list of language channels, remembers which one is open and marks those with
 * new messages. The fixed channels come first, then the places the player fills, whose choices are
 * kept in the preferences. Opening a channel and filling a place both end in ChangeLanguage, which
 * stores the open channel and sends the signal.
 */
#include "social/chat_languages.h"

#include "data/community_language.h"
#include "data/data_manager.h"
#include "engine/preferences.h"
#include "foundation/locale.h"
#include "social/country_converter.h"

#include <algorithm>

using CountryConverter::ToCapitals;

namespace {

constexpr std::string_view firstKey = "OtherLang1", secondKey = "OtherLang2";
constexpr size_t mostWithSecondChoice = 3;

bool IsChannel(std::string_view lang) {
	const std::vector<std::string_view>& flags = CountryConverter::GetFlags();
	return lang == "EN" || std::ranges::find(flags, lang) != flags.end();
}

// Americans read the English channel.
std::string ChannelOf(std::string_view country) {
	return country == "US" ? "EN" : std::string(country);
}

// In capitals, because the codes are compared exactly. Empty while no player is loaded.
std::string GetMyCountry() {
	const UserData* const player = DataManager::Instance().userData.get();
	return player ? ToCapitals(player->userSaveData.location) : std::string();
}

} // namespace

void ChatLanguages::AddLanguage() {
	langList.clear();
	// Earlier versions kept another meaning under the first key.
	if (Preferences::GetText("ResetOtherLang2").empty()) {
		// The mark makes the clearing happen once; without it the choice would be lost at each
		// load.
		Preferences::SetText("ResetOtherLang2", "1");
		Preferences::SetText(firstKey, "");
	}
	const std::string own(Locale::GetCurrentSupportLanguageFlag());
	// Such a language stands before English, others after it. The second call for the same
	// language adds nothing.
	if (Locale::IsMultibyteLanguage())
		AddLanguage(own);
	AddLanguage("EN");
	AddLanguage(own);
	// An empty country would otherwise add an open place that has no key.
	if (const std::string country = GetMyCountry(); !country.empty())
		AddLanguage(country);
	AddLanguage(Preferences::GetText(firstKey), std::string(firstKey));
	// Open places count too: KR, EN and the first place make 3, so a second follows; with JP as a
	// further country there are 4 and it is left out.
	if (langList.size() <= mostWithSecondChoice)
		AddLanguage(Preferences::GetText(secondKey), std::string(secondKey));
	activeLang.clear();
	const std::string saved = Util::GetSavedActiveLanguage();
	// English is accepted in any case, so the list has a front to fall back on.
	ChangeLanguage(IsInLanguage(saved) ? saved : langList.front().lang);
}

void ChatLanguages::AddLanguage(std::string lang, std::string key) {
	lang = ChannelOf(lang);
	// Empty is tested first, because a second open place would otherwise count as a duplicate of
	// the first.
	if (lang.empty() || (!IsInLanguage(lang) && IsChannel(lang)))
		langList.push_back({std::move(lang), std::move(key)});
}

std::vector<std::string> ChatLanguages::GetChatLangs() const {
	std::vector<std::string> langs;
	for (const ChatLanguage& language : langList)
		if (!language.lang.empty())
			langs.push_back(language.lang);
	return langs;
}

std::string ChatLanguages::GetActiveLanguage() const {
	return activeLang.empty() ? Util::GetSavedActiveLanguage() : activeLang;
}

bool ChatLanguages::IsInLanguage(std::string_view lang) const {
	return std::ranges::find(langList, lang, &ChatLanguage::lang) != langList.end();
}

void ChatLanguages::ChangeLanguage(std::string_view lang) {
	const auto language = std::ranges::find(langList, lang, &ChatLanguage::lang);
	if (lang.empty() || language == langList.end())
		return;
	language->showNew = false;
	activeLang = lang;
	Util::SetSavedActiveLanguage(activeLang);
	changed();
}

void ChatLanguages::SetShowNewIcon(std::string_view lang) {
	const auto language = std::ranges::find(langList, lang, &ChatLanguage::lang);
	// A channel already marked returns here, so a run of messages sends the signal only once.
	if (lang.empty() || lang == GetActiveLanguage() || language == langList.end() || language->showNew)
		return;
	language->showNew = true;
	changed();
}

std::vector<std::string> ChatLanguages::GetChoices(std::string_view key) const {
	const std::string current = Preferences::GetText(key);
	const std::string other = Preferences::GetText(key == firstKey ? secondKey : firstKey);
	const std::string home = GetMyCountry();
	std::vector<std::string> choices = {""};
	for (const std::string_view flag : CountryConverter::GetFlags()) {
		// The place's own choice stays on offer although it is in the list. The other key is
		// compared as well, since its place may be left out while its choice is still stored.
		const bool taken = flag != current && (IsInLanguage(ChannelOf(flag)) || flag == other);
		if (!taken && flag != home)
			choices.emplace_back(flag);
	}
	return choices;
}

bool ChatLanguages::Choose(std::string_view key, std::string_view lang) {
	const auto place = std::ranges::find(langList, key, &ChatLanguage::key);
	const std::vector<std::string> choices = GetChoices(key);
	// Fixed channels have an empty key, so an empty one would find and overwrite the first of
	// them.
	if (key.empty() || place == langList.end() || std::ranges::find(choices, lang) == choices.end())
		return false;
	Preferences::SetText(key, lang);
	place->lang = lang;
	place->showNew = false;
	// Giving a channel up opens the first in the list. The signal for the changed place comes from
	// this call.
	ChangeLanguage(lang.empty() ? std::string_view(langList.front().lang) : lang);
	return true;
}
