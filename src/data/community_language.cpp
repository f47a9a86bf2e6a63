/*
 * Remembers the chat channel's language in the preferences, separately for each main server,
 * because the server number is part of the key.
 */
#include "data/community_language.h"

#include "engine/preferences.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"

namespace {

std::string Key() {
	return std::to_string(Util::GetMainServerNo()) + "CommunityLanguage";
}

} // namespace

std::string Util::GetSavedActiveLanguage() {
	const std::string chosen = Preferences::GetText(Key());
	// Who plays in another language finds more people in the English channel.
	const bool hasChannel = Locale::GetCurrentSupportLanguage() <= eSupportLanguage::ChineseSimplified;
	// A stored choice wins over the game's language. The test above relies on the languages with a
	// channel coming first in the enum.
	return !chosen.empty() ? chosen : hasChannel ? std::string(Locale::GetCurrentSupportLanguageFlag()) : "EN";
}

void Util::SetSavedActiveLanguage(const std::string& code) {
	Preferences::SetText(Key(), code);
}
