/*
 * Gives a guild an army of made-up members and checks how the formation windows arrange, change
 * and save it. Gather puts the members into the server's answer and has the battle manager fetch
 * them; the tests then tap heroes and places by the names of their buttons. Formation reads the
 * places back as one line of text, and what was saved is read from the last request the server
 * received.
 */
#include "data/my_player.h"
#include "engine/controls.h"
#include "engine/game.h"
#include "foundation/preference_keys.h"
#include "guild/guild_battle_manager.h"
#include "guild/user_guild_data.h"
#include "heroes/user_character_data.h"
#include "tests/modes/match_server.h"
#include "tests/running_game.h"
#include "tools/sample_game.h"
#include "ui/doors/guild.h"
#include "ui/message_box_manager.h"

#include <gtest/gtest.h>

using enum eServerAPIType;

namespace {

// A master whose members fight with heroes of these jobs. Members are told apart by their numbers, from 101 on.
struct GuildFormationTest : testing::Test {
	// Makes the player the master of the guild, without which the formation could not be saved.
	// The members below are already initialised when this body runs.
	GuildFormationTest() {
		guild.guildInfo.guildNo = 7;
		guild.guildInfo.guildMasterServer = Util::GetMainServerNo();
		guild.guildInfo.guildMasterNo = Util::GetUserNo();
	}

	static SaveDataClass Member(int32_t number, eUnitJob job) {
		UserData member;
		member.userSaveData.no = number;
		member.userSaveData.server = Util::GetMainServerNo();
		member.userSaveData.nickName = "m" + std::to_string(number);
		UserCharacterData& heroes = member.Get<UserCharacterData>();
		// Every hero is taken off the field first, so that the one chosen below is the only one
		// who stands. The list for the job must not be empty, as its front is taken unchecked.
		for (UserCharacterInfo& hero : heroes.characterList)
			hero.position = {};
		UserCharacterInfo& hero = *heroes.GetAllCharacterList(job).front();
		hero.SetPurchased(true);
		hero.position.fill(eUnitPosition::A);
		heroes.SetHeadHero(hero);
		return member.ToBundle(1);
	}
	void Gather(const std::vector<eUnitJob>& jobs) {
		GuildArmyInfoClass army{{}, {battles.GetDefaultDefencePosition()}, {}};
		// The size is read before the member is added, so the first gets 101, the second 102.
		// Another call replaces the army and starts at 101 again.
		for (const eUnitJob job : jobs)
			army.ally.push_back(Member(101 + int32_t(army.ally.size()), job));
		server.answers[RequestGuildArmy] = Util::Serialize(army);
		battles.UpdateAllyData();
		game.Run(0.1f);
	}

	Node& Window() { return *MessageBoxManager::Instance().GetCurrentMessageBoxObject(); }
	// Of the window, or of one of its lists.
	static void Tap(Node& below, std::string_view name, size_t place = 0) { Find(below, name).at(place)->Click(); }
	static std::vector<Button*> Find(Node& below, std::string_view name) {
		std::vector<Button*> found = below.GetAllInChildren<Button>();
		std::erase_if(found, [&](const Button* button) { return button->GetNode()->name != name; });
		return found;
	}
	void TapHero(size_t place) { Tap(*Window().FindBelow("grid"), "GuildBattleHeroItem", place); }
	void TapPlace(size_t place) { Tap(Window(), "positionList", place); }
	// Who stands there, up to the last one.
	std::string Formation() {
		std::string names;
		for (const Button* place : Find(Window(), "positionList"))
			names += place->GetNode()->FindBelow("content")->ActiveSelf()
			             ? place->GetNode()->FindBelow("heroName")->Get<Label>()->Text() + " "
			             : "- ";
		// Cuts off the empty places at the end: "- - m101 - " becomes "- - m101". If nobody stands
		// anywhere the search finds nothing, and npos + 1 wraps to 0, which gives an empty string.
		return names.substr(0, names.find_last_not_of("- ") + 1);
	}

	Game game;
	MatchServer server;
	UserData& player = MakePlayer();
	UserGuildData& guild = player.Get<UserGuildData>();
	GuildBattleManager& battles = player.Get<GuildBattleManager>();

private:
	// Called while the members are initialised: the sample game has to be built before the guild
	// and the battles are taken from its player.
	static UserData& MakePlayer() {
		SampleGame::Build();
		SetGameRunning();
		return MyPlayer();
	}
};

} // namespace

TEST_F(GuildFormationTest, ThoseInFrontComeFirst) {
	player.userSaveData.nickName = "me";
	Gather({eUnitJob::Archer, eUnitJob::Healer, eUnitJob::Paladin, eUnitJob::Healer});
	Open::GuildBattleSearch(nullptr, eGuildBattleSearchType::GuildBattle);
	// One hero is picked by hand before "auto", which still has to arrange all five: tank,
	// paladin, both healers in the order they came, archer.
	TapHero(1);
	Tap(Window(), "auto");
	EXPECT_EQ(Formation(), "me m103 m102 m104 m101") << "the player has a tank";
}

TEST_F(GuildFormationTest, TheMasterPlacesThreeOrMore) {
	Gather({eUnitJob::Archer, eUnitJob::Tank, eUnitJob::Healer});
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::GuildBattleFormation);
	const Node& border = *Find(Window(), "positionList")[7]->GetNode()->FindBelow("activeBorder");
	EXPECT_FALSE(border.Active());
	TapHero(1);
	EXPECT_TRUE(border.Active()) << "each place waits for him";
	TapPlace(2);
	EXPECT_FALSE(border.Active());
	TapHero(2);
	TapPlace(5);
	EXPECT_EQ(Formation(), "- - m101 - - m102");
	TapHero(1);
	TapPlace(5);
	EXPECT_EQ(Formation(), "- - - - - m101") << "he moves, and who stood there leaves";
	// With no hero picked, a tap on a taken place clears it.
	TapPlace(5);
	EXPECT_EQ(Formation(), "");

	for (const size_t hero : {1, 2}) {
		TapHero(hero);
		// Hero 1 goes to place 2 and hero 2 to place 4, which leaves place 0 for the third.
		TapPlace(2 * hero);
	}
	Tap(Window(), "setting");
	EXPECT_EQ(server.sent[SaveGuildDefaultBattlePosition], 0) << "two are too few";
	TapHero(3);
	TapPlace(0);
	// Another number makes somebody else the master. Three heroes now stand, so nothing but the
	// rank can hold the request back.
	guild.guildInfo.guildMasterNo++;
	Tap(Window(), "setting");
	EXPECT_EQ(server.sent[SaveGuildDefaultBattlePosition], 0) << "the master alone decides";
	guild.guildInfo.guildMasterNo--;
	Tap(Window(), "setting");
	game.Run(0.5f);
	EXPECT_FALSE(MessageBoxManager::Instance().IsActiveMessageBox());
	const auto sent =
	    Util::Deserialize<GuildArmyPositionInfoClass>(server.last[SaveGuildDefaultBattlePosition])->positionList;
	// All twenty places are sent, the empty ones as null, so an index in the list is the place
	// itself.
	ASSERT_EQ(sent.size(), 20u);
	EXPECT_EQ(sent[0]->userNo, 103);
	EXPECT_FALSE(sent[1]);
	EXPECT_EQ(sent[4]->userNo, 102);

	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::GuildBattleFormation);
	EXPECT_EQ(Formation(), "m103 - m101 - m102");
	// The army arrives again without m103. The window must drop him from place 0 and leave the
	// others where they stood.
	Gather({eUnitJob::Archer, eUnitJob::Tank});
	EXPECT_EQ(Formation(), "- - m101 - m102") << "somebody has left while the window is open";
}
