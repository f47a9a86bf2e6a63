/*
 * Tests which chat channels a player sees, which one is open and how he fills the free places.
 * Open writes language, country and saved choices, and only then calls AddLanguage, which builds
 * the list from them. Shown turns that list into a short text, so one comparison covers the order,
 * the free places and the open channel.
 */
#include "social/chat_languages.h"

#include "data/community_language.h"
#include "data/data_manager.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/locale.h"
#include "social/country_converter.h"

#include <gtest/gtest.h>

namespace {

using Codes = std::vector<std::string>;

struct ChatLanguagesTest : testing::Test {
	ChatLanguagesTest() {
		Preferences::SetText("ResetOtherLang2", "1");
		DataManager::Instance().userData = std::make_unique<UserData>();
	}

	// All places, with a dot for those that can be filled.
	std::string Open(const char* language, const char* country, const char* first = "", const char* second = "") {
		Locale::SetLanguage(language);
		MyPlayer().userSaveData.location = country;
		Preferences::SetText("OtherLang1", first);
		Preferences::SetText("OtherLang2", second);
		chat.AddLanguage();
		return Shown();
	}
	std::string Shown() {
		std::string text;
		// An exclamation mark follows the open channel. "KR! EN . ." means that KR is open, EN is
		// fixed and two free places are empty.
		for (const ChatLanguage& one : chat.GetList())
			text +=
			    (text.empty() ? "" : " ") + one.lang + (one.IsDefault() ? "" : ".") + (chat.IsActive(one) ? "!" : "");
		return text;
	}

	Game game;
	ChatLanguages& chat = ChatLanguages::Instance();
};

TEST_F(ChatLanguagesTest, TheGamesLanguageEnglishAndTheCountryAreThere) {
	EXPECT_EQ(Open("ko", "kr"), "KR! EN . .");
	EXPECT_EQ(chat.GetChatLangs(), (Codes{"KR", "EN"}));
}

TEST_F(ChatLanguagesTest, OthersStartInTheEnglishChannel) {
	// Game language, English and country are three different channels here, which leaves one free
	// place of the four.
	EXPECT_EQ(Open("de", "at", "FR"), "EN! DE AT FR.");
	EXPECT_EQ(Util::GetSavedActiveLanguage(), "EN");
	EXPECT_EQ(Open("en", "us", "US", "XX"), "EN!") << "no place for a channel that is there, or that does not exist";
}

TEST_F(ChatLanguagesTest, AnEmptyPlaceIsNeverOpen) {
	Open("en", "gb");
	EXPECT_EQ(Shown(), "EN! GB . .");
	// Neither an empty name nor a channel outside the list, such as FR below, may change what is
	// open.
	chat.ChangeLanguage("");
	EXPECT_EQ(Shown(), "EN! GB . .");
	chat.ChangeLanguage("GB");
	chat.ChangeLanguage("FR");
	EXPECT_EQ(chat.GetActiveLanguage(), "GB");
}

TEST_F(ChatLanguagesTest, ThePlayerFillsTheOtherPlaces) {
	Open("en", "gb", "", "JP");
	int changes = 0;
	chat.changed.Connect(&chat, [&] { changes++; });
	const auto offered = [&](const char* lang) {
		// Counts how often a channel is offered, so 1 also proves that it is not listed twice.
		const Codes choices = chat.GetChoices("OtherLang1");
		return std::ranges::count(choices, lang);
	};
	EXPECT_EQ(offered(""), 1);
	EXPECT_EQ(offered("GB") + offered("JP") + offered("US") + offered("XX"), 0);
	EXPECT_EQ(offered("FR"), 1);
	// JP already fills the other place, and the next two calls name no place that exists. A
	// refused choice must not fire the signal either.
	EXPECT_FALSE(chat.Choose("OtherLang1", "JP"));
	EXPECT_FALSE(chat.Choose("OtherLang3", "FR"));
	EXPECT_FALSE(chat.Choose("", "FR"));
	EXPECT_EQ(changes, 0);

	EXPECT_TRUE(chat.Choose("OtherLang1", "FR"));
	// Filling a place also opens its channel, and the saved language follows.
	EXPECT_EQ(Shown(), "EN GB FR.! JP.");
	EXPECT_EQ(Util::GetSavedActiveLanguage(), "FR");
	EXPECT_EQ(offered("FR"), 1) << "the choice of today can stay";
	chat.AddLanguage();
	EXPECT_EQ(Shown(), "EN GB FR.! JP.") << "after the next start too";

	EXPECT_TRUE(chat.Choose("OtherLang1", ""));
	// The open channel has lost its place, so English takes over, while JP stays where it was.
	EXPECT_EQ(Shown(), "EN! GB . JP.");
}

TEST_F(ChatLanguagesTest, AMarkStaysUntilTheChannelOpens) {
	Open("en", "gb");
	// EN is the open channel, so a new message there needs no mark; GB is closed and keeps one
	// until it is opened.
	chat.SetShowNewIcon("EN");
	EXPECT_FALSE(chat.GetList()[0].showNew) << "the player reads it";
	chat.SetShowNewIcon("GB");
	EXPECT_TRUE(chat.GetList()[1].showNew);
	chat.ChangeLanguage("GB");
	EXPECT_FALSE(chat.GetList()[1].showNew);
}

TEST(CountryConverter, KnowsTheNames) {
	// Small and capital letters are both accepted, and a code without a country gives "Unknown"
	// instead of an empty name.
	EXPECT_EQ(CountryConverter::ConvertCountryCodeToName("kr"), "South Korea");
	EXPECT_EQ(CountryConverter::ConvertCountryCodeToName("ZW"), "Zimbabwe");
	EXPECT_EQ(CountryConverter::ConvertCountryCodeToName("XX"), "Unknown");
	EXPECT_EQ(CountryConverter::ConvertCountryCodeToName(""), "Unknown");
}

} // namespace
