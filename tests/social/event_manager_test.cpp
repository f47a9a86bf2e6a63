/*
 * Checks how news about other players turns into text and how it reaches the message bar. The text
 * tests call the formatter directly with made-up events, where an empty string means that the
 * event is not shown. The last test lets the manager poll a server that repeats the same list, and
 * counts requests and toasts while game time passes.
 */
#include "social/screens/event_manager.h"

#include "engine/fonts.h"
#include "engine/preferences.h"
#include "foundation/game_option.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "items/item_info.h"
#include "tests/data/test_player.h"
#include "tests/modes/match_server.h"
#include "ui/toast.h"

namespace {

struct EventManagerTest : PlayerTest {
	EventManagerTest() { Locale::SetLanguage("en"); }

	// The result is fixed to a success, so the tests vary only the type and its numbers.
	static std::string Tell(eEventType type, int32_t value, int32_t item = 0, int32_t area = 0, int32_t spot = 0) {
		EventInfoClass event;
		event.userNickName = "Aldric";
		event.eventType = type;
		event.eventValue = value;
		event.eventResult = eEventResult::ReinforceSuccess;
		event.itemID = item;
		event.stageLevel = area;
		event.spotLevel = spot;
		return EventManager::GetText(event);
	}
};

} // namespace

TEST_F(EventManagerTest, NewsNameWhatWasAchieved) {
	using enum eEventType;
	// The event carries 9 and the text says +10, so the value counts from zero.
	EXPECT_NE(Tell(Reinforce, 9, int32_t(eItemID::Sword)).find("+10"), std::string::npos);
	EXPECT_NE(Tell(StageClear, 12480).find("12,480"), std::string::npos);
	EXPECT_FALSE(Tell(Exploration, 3, 0, 1, 1).empty());
	// What this client does not know is left out.
	EXPECT_EQ(Tell(Reinforce, 9, 999'999), "");
	EXPECT_EQ(Tell(ItemGet, 0, -1), "");
	EXPECT_EQ(Tell(Exploration, 3, 0, 99, 1), "");
	EXPECT_EQ(Tell(StageClear, 3, 0, 66), "");
	// A type without a text of its own gives an empty string, just as a number outside the enum
	// does.
	EXPECT_EQ(Tell(WorldMapDungeon, 3), "");
	EXPECT_EQ(Tell(eEventType(77), 3), "");
}

TEST_F(EventManagerTest, ANameIsNoMarkup) {
	EventInfoClass event;
	event.userNickName = "[b]{5}";
	event.eventType = eEventType::Rebirth;
	const std::string text = EventManager::GetText(event);
	EXPECT_EQ(text.find("[b]"), std::string::npos);
	// The braces must come through untouched: a name put in before the placeholders are filled
	// could be taken for one.
	EXPECT_NE(text.find("{5}"), std::string::npos);
}

TEST_F(EventManagerTest, NewsComeOneByOneAndOnce) {
	constexpr auto api = eServerAPIType::GetEventListEx;
	const auto event = [](int32_t number, int32_t stage, int32_t server) {
		EventInfoClass info;
		info.userServer = server;
		// All three events carry the player's own number, so the server alone tells his news from
		// that of others. Event 2 is his.
		info.userNo = Util::GetUserNo();
		info.eventNo = number;
		info.eventType = eEventType::StageClear;
		info.eventValue = stage;
		return info;
	};
	const int32_t own = Util::GetMainServerNo(), other = own + 1;
	MatchServer server;
	server.answers[api] =
	    Util::Serialize(EventDataClass{{event(1, 101, other), event(2, 102, own), event(3, 103, other)}});
	GameOption::Init();
	Preferences::SetInt("ShowEventMessage", 1);
	int told = 0;
	Toast::Instance().forMessageBar.Connect(&server, [&](const auto&) { told++; });

	EventManager::Instance();
	// The list is asked for about every 30: nothing by 29, once by 31, and three times by 101. The
	// two foreign events are told one after the other, within 5 and 10 of the first reply.
	game.Run(29);
	EXPECT_EQ(server.sent[api], 0);
	game.Run(2);
	EXPECT_EQ(server.sent[api], 1);
	EXPECT_EQ(told, 0);
	game.Run(5);
	EXPECT_EQ(told, 1);
	game.Run(5);
	EXPECT_EQ(told, 2);
	game.Run(60);
	EXPECT_EQ(server.sent[api], 3);
	EXPECT_EQ(told, 2) << "neither his own news nor those that he has heard";

	// Switching the option off ends the asking too, not just the toasts.
	GameOption::SetOptionValue(eOptionType::ShowUserEventMessage, 0);
	game.Run(60);
	EXPECT_EQ(server.sent[api], 3);
}
