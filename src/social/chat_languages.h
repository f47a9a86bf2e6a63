#pragma once

#include "engine/signal.h"
#include "foundation/singleton.h"

#include <string>
#include <string_view>
#include <vector>

// One of the channels by language that the player has beside the chat.
struct ChatLanguage {
	std::string lang;     // "KR"; empty for a place that the player can still fill
	std::string key{};    // of a place that the player fills: where this device remembers the choice
	bool showNew = false; // messages came since it was last open

	bool IsDefault() const { return key.empty(); }
};

// The chat's normal and world channels are split by language, which has the code of a country. The player reads one at
// a time. Some are always there: the game's language, English and the player's country. One or two more are chosen.
class ChatLanguages : public Singleton<ChatLanguages> {
public:
	// Once the player is loaded.
	void AddLanguage();

	const std::vector<ChatLanguage>& GetList() const { return langList; }
	std::vector<std::string> GetChatLangs() const;
	std::string GetActiveLanguage() const;
	bool IsActive(const ChatLanguage& language) const { return !language.lang.empty() && language.lang == activeLang; }
	bool IsInLanguage(std::string_view lang) const;

	// Opens the channel; nothing when the player has none of that language.
	void ChangeLanguage(std::string_view lang);
	void SetShowNewIcon(std::string_view lang);

	// -- Filling a place

	// What can stand in the place with this key. The first choice is empty and gives the channel up.
	std::vector<std::string> GetChoices(std::string_view key) const;
	// Opens the chosen channel too. False when it is none of the choices.
	bool Choose(std::string_view key, std::string_view lang);

	Signal<> changed; // the open channel, or which there are

private:
	void AddLanguage(std::string lang, std::string key = {});

	std::vector<ChatLanguage> langList;
	std::string activeLang;
};
