/*
 * Fills a sample player with a guild, so that its screens have something to show. MakeGuild builds
 * the guild and its members by arithmetic on their position, and the registered function hands it
 * to UserGuildData before it sets the researches. The logs come last, as they take their names and
 * numbers from the members stored by then.
 */
#include "data/player_key.h"
#include "data/sample_player.h"
#include "data/user_data.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"
#include "guild/user_guild_data.h"
#include "heroes/user_character_data.h"

#include <algorithm>

namespace {

// A guild of eighteen. Its master is the player.
UserGuildInfo MakeGuild(const UserData& player) {
	constexpr const char* names[] = {"Theodric", "Selene",  "Durgan", "Elowen",      "Ysolde",    "Brannoc",
	                                 "Nerissa",  "Grimtok", "Corvin", "Liora",       "Bodrin",    "Drakhar",
	                                 "Thorgrim", "Mirael",  "Fenn",   "Wanderfalke", "용감한기사"}; // as is
	constexpr const char* countries[] = {"gb", "fr", "kr", "se", "br", "it", "pl"};
	UserGuildInfo guild;
	guild.guildNo = 7;
	guild.guildMark = 25;
	guild.guildName = "Ironwood";
	guild.guildMessage = "Guild battle on Sunday, 8 pm!";
	guild.guildWelcome = "Daily raids, friendly chat.";
	guild.guildMasterServer = Util::GetMainServerNo();
	guild.guildMasterNo = Util::GetUserNo();
	guild.guildExperience = 36'000;
	guild.guildPoint = 4'200;
	guild.battleTicketCount = 2;
	// The last three are members 2, 5 and 16 of the loop below, whose numbers are 9'000 + i.
	guild.eliteSquad = {Util::GetUserNo(), 9'002, 9'005, 9'016};
	guild.joinOrCreateTime = Util::GetAddDayTime(-40);
	const auto& heroes = player.Get<UserCharacterData>().characterList;
	guild.guildMemerList.push_back({0, Util::GetMainServerNo(), Util::GetUserNo(), "Aldric", 5,
	                                player.userSaveData.representationHeroID, "de", 2'640, 96, Util::Now()});
	// Points and times fall with the position: the first has 2'293 and was seen 5 minutes ago, the
	// last 421 and about a day. The list of heroes must not be empty, as its size is the divisor.
	for (int32_t i = 1; i <= int32_t(std::size(names)); i++)
		guild.guildMemerList.push_back({i, 1, 9'000 + i, names[i - 1], 1 + i * 7 % 52,
		                                int32_t(heroes[size_t(i) * 17 % heroes.size()].unitID), countries[i % 7],
		                                2'410 - 117 * i, 90 - 4 * i, Util::GetAddTime(int64_t(-300) * i * i)});
	return guild;
}

const bool known = SamplePlayer::Add("Guild", [](UserData& player) {
	UserGuildData& guild = player.Get<UserGuildData>();
	guild.UpdateGuildInfo(MakeGuild(player));
	// Gives the levels 4, 3, 2, 1 and then 0.
	for (size_t i = 0; i < guild.masterResearchList.size(); i++)
		guild.masterResearchList[i]->SetLevel(std::max(0, 4 - int32_t(i)));
	for (size_t i = 0; i < guild.userResearchList.size(); i++)
		guild.userResearchList[i]->Set({int32_t(i), std::max(0, 9'000 - 1'500 * int32_t(i)), {}, {}});
	// The player researches too, as the third of four.
	SafeList<UserGuildResearchUserLogInfoClass>& logs = guild.userResearchList[1]->logList;
	// These are positions in the member list, where 0 is the player. Member 4 ends right now, yet
	// stays in the list, since only the player's own logs are removed when over; the player has
	// 1'900 seconds left.
	for (const size_t member : {4, 7, 0, 12}) {
		const GuildUserInfo& info = guild.guildInfo.guildMemerList[member];
		logs.push_back({info.userServer, info.userNo, info.userNickName, info.portraitIndex, 1, Util::Now(),
		                Util::GetAddTime(member == 4 ? 0 : 1'900 * int64_t(member + 1))});
	}
});

} // namespace
