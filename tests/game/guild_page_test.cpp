/*
 * Opens the pages and windows of guilds and checks what they show and offer as answers arrive, the
 * player joins or leaves, or the day changes. Tests prepare the server's answers with PageOf, or
 * keep the server silent to look at the time before an answer. The player's own guild is changed
 * directly through UserGuildData, and the open windows have to follow.
 */
#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "foundation/time.h"
#include "guild/guild_battle_manager.h"
#include "guild/guild_requests.h"
#include "guild/guild_research_manager.h"
#include "guild/user_guild_data.h"
#include "heroes/user_character_data.h"
#include "modes/screens/pvp_ui.h"
#include "net/signals.h"
#include "tests/modes/match_server.h"
#include "tests/running_game.h"
#include "tools/sample_game.h"
#include "ui/busy_indicator.h"
#include "ui/doors/guild.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"

#include <gtest/gtest.h>

using enum eServerAPIType;

namespace {

// The main screen with its player.
struct DemoPlayer {
	// Wrapped in a type so that it can be a member of the fixture: it is built after the game and
	// the server, and before the player is asked for.
	DemoPlayer() {
		SampleGame::Build();
		SetGameRunning();
	}
};

struct GuildPageTest : testing::Test {
	// Of a guild that has a member for each hero.
	std::string PageOf(const char* name, const std::vector<int32_t>& heroes) {
		GuildDetailInfoClass guild;
		guild.guildName = name;
		for (const int32_t hero : heroes) {
			GuildUserInfo& member = guild.memberList.emplace_back();
			// The size already counts the new member, so numbers start at 101.
			member.userNo = 100 + int32_t(guild.memberList.size());
			member.representationHeroID = hero;
		}
		return Util::Serialize(guild);
	}
	Node& Page() { return *windows.GetPopupObject(eMessageBoxType::GuildDetailInfo); }
	std::string Name() { return Page().FindBelow("guildName")->Get<Label>()->Text(); }
	size_t Figures() { return size_t(Page().FindBelow("centerGrid")->ChildCount()); }
	// Asks for the button's own switch, whatever the state of the nodes above it.
	bool Offers(const char* button) { return Page().FindBelow(button)->ActiveSelf(); }

	Game game;
	MatchServer server;
	MessageBoxManager& windows = MessageBoxManager::Instance();
	const DemoPlayer demo;
	UserData& player = MyPlayer();
	UserGuildData& guild = player.Get<UserGuildData>();
	// A hero the game knows, for pages whose members must be shown.
	const int32_t hero = int32_t(player.Get<UserCharacterData>().characterList.front().unitID);
};

} // namespace

TEST_F(GuildPageTest, OnlyKnownHeroesStandThereAndNeverMoreThanTwenty) {
	// No hero has the number 77'777, so that member gets no figure: three members, two figures.
	server.answers[RequestGuildDetailInfo] = PageOf("Nightfall", {hero, 77'777, hero});
	Open::GuildDetailInfo(nullptr, 8);
	game.Run(0.2f);
	EXPECT_EQ(Name(), "Nightfall");
	EXPECT_EQ(Figures(), 2u);
	server.answers[RequestGuildDetailInfo] = PageOf("Sunward", std::vector<int32_t>(25, hero));
	// Opened without closing the first page. Twenty figures out of 25 members also means that the
	// two from before are gone.
	Open::GuildDetailInfo(nullptr, 9);
	game.Run(0.2f);
	EXPECT_EQ(Name(), "Sunward");
	EXPECT_EQ(Figures(), 20u);
}

// Who quits meanwhile would have paid for nothing.
TEST_F(GuildPageTest, TheSearchForAFightForPracticeTakesNoJewels) {
	server.answers[RequestGuildDetailInfo] = PageOf("Nightfall", {hero});
	Open::GuildDetailInfo(nullptr, 8);
	game.Run(0.2f);
	// From here on requests stay unanswered, which holds the search open while the jewels are
	// counted.
	server.silent = true;
	const int64_t jewels = player.GetAssetAmount(eAssetType::Jewel);
	Page().FindBelow("guildBattleContainer")->Get<Button>()->Click();
	windows.GetCurrentMessageBoxObject()->FindBelow("buttonOK")->Get<Button>()->Click();
	EXPECT_TRUE(player.Get<GuildBattleManager>().IsSearching());
	EXPECT_EQ(player.GetAssetAmount(eAssetType::Jewel), jewels);
}

TEST_F(GuildPageTest, AnIntroductionEndsWhereItsRoomEnds) {
	for (const eMessageBoxType type : {eMessageBoxType::CreateGuild, eMessageBoxType::GuildManage}) {
		windows.Show(nullptr, type);
		TextField& field = *windows.GetPopupObject(type)->FindBelow("guildWelcomeInput")->Get<TextField>();
		// Emptied first, so that the typing starts from nothing in both windows.
		field.SetText({});
		field.Type("Looking for people who join the battles.");
		// The text has 40 characters; the field takes the first 30 and drops the rest, in the
		// middle of a word.
		EXPECT_EQ(field.Text(), "Looking for people who join th");
		windows.CloseAll();
	}
}

TEST_F(GuildPageTest, APageOffersWhatItsGuildIsForThePlayer) {
	server.answers[RequestGuildDetailInfo] = PageOf("Nightfall", {hero});
	Open::GuildDetailInfo(nullptr, 8);
	game.Run(0.2f);
	EXPECT_TRUE(Offers("guildBattleContainer"));
	EXPECT_FALSE(Offers("joinContainer"));
	EXPECT_FALSE(Offers("manageContainer"));
	// The page follows without the game running in between: the same open page now offers to join.
	guild.SetLeftGuild();
	EXPECT_TRUE(Offers("joinContainer"));
	EXPECT_FALSE(Offers("guildBattleContainer"));
	UserGuildInfo joined;
	// The number of the guild whose page is open, which makes it the player's own.
	joined.guildNo = 8;
	guild.UpdateGuildInfo(joined);
	EXPECT_TRUE(Offers("manageContainer"));
	EXPECT_FALSE(Offers("joinContainer"));
}

TEST_F(GuildPageTest, WhoIsRemovedSeesNothingOfTheGuildAnyMore) {
	for (const eMessageBoxType window : {eMessageBoxType::GuildManage, eMessageBoxType::GuildResearch}) {
		UserGuildInfo joined;
		joined.guildNo = 8;
		guild.UpdateGuildInfo(joined);
		windows.Show(nullptr, window);
		// Shows that the window stays open for a member, so that its closing below is due to the
		// leaving.
		game.Run(1.5f);
		EXPECT_TRUE(windows.IsShowMessageBox(window));
		guild.SetLeftGuild();
		game.Run(1.5f);
		EXPECT_FALSE(windows.IsActiveMessageBox());
	}
}

TEST_F(GuildPageTest, EachDayHasItsTickets) {
	const auto setTime = [](const char* time) { ServerClock::Current().Set(Util::TryDateTimeParse(time).value()); };
	setTime("2030-01-02 23:50:00");
	MainMenu::Instance().ShowMenu(eMainManu::PvP, true, false);
	// The page of guild battles is open while midnight passes.
	PvPUI::Instance().ShowTab(ePvPMenu::GuildBattle);
	guild.guildInfo.battleTicketCount = 1;
	game.Run(1.2f);
	// Ten minutes before midnight the one ticket left stays one; a second after it there are
	// three, not four: the count is set anew and not added to.
	EXPECT_EQ(guild.guildInfo.battleTicketCount, 1);
	setTime("2030-01-03 00:00:01");
	game.Run(1.2f);
	EXPECT_EQ(guild.guildInfo.battleTicketCount, 3);
}

TEST_F(GuildPageTest, ALateAnswerChangesNoOtherPage) {
	server.silent = true;
	Open::GuildDetailInfo(nullptr, 8);
	// Copied, so that it can still be called after the second page has been asked for.
	const Link::Reply late = server.unanswered.at(0); // about its members
	server.silent = false;
	server.answers[RequestGuildDetailInfo] = PageOf("Sunward", {hero});
	Open::GuildDetailInfo(nullptr, 9);
	game.Run(0.2f);
	// The answer for guild 8 arrives while the page shows guild 9. Its two members would make two
	// figures; the page must keep its one.
	late({.result = 0, .data = PageOf("Nightfall", {hero, hero})});
	EXPECT_EQ(Name(), "Sunward");
	EXPECT_EQ(Figures(), 1u);
}

TEST_F(GuildPageTest, AGuildThatNobodyKnowsClosesItsPage) {
	// No answer has been prepared for this guild, so the page has nothing to show and has to go.
	Open::GuildDetailInfo(nullptr, 8);
	game.Run(0.5f);
	EXPECT_FALSE(windows.IsActiveMessageBox());
}

TEST_F(GuildPageTest, ABannerLeadsToTheNextResearch) {
	GameFlow::Current().allInited();
	const auto shows = [] { return MessageManager::Instance().IsShow(eBanner::Research); };
	GuideState::Current().completedAllMission = false;
	LinkSignals::Current().researchFinished();
	EXPECT_FALSE(shows()) << "beginners have other things to do";
	GuideState::Current().completedAllMission = true;
	LinkSignals::Current().researchFinished();
	EXPECT_TRUE(shows());
	// Confirming takes the banner away at once, while leaving the guild below gets half a second
	// to do so.
	player.Get<GuildResearchManager>().SetConfirmed();
	EXPECT_FALSE(shows());
	LinkSignals::Current().researchFinished();
	guild.SetLeftGuild();
	game.Run(0.5f);
	EXPECT_FALSE(shows());
}
