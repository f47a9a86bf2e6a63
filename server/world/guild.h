#pragma once

#include "data/common_definition.h"
#include "foundation/locale.h"
#include "foundation/record.h"
#include "guild/guild_battle_records.h"
#include "guild/guild_research_info.h"
#include "server/request.h"

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// A member, player or not, by his number. Times are in seconds.
struct GuildMember {
	static constexpr int32_t noResearch = -1;

	int32_t number = 0;
	int64_t joined = 0;
	int64_t lastSeen = 0;
	int32_t hero = 0;              // that a player chose
	int32_t hours = 0;             // of finished research
	int32_t month = 0;             // in which they count
	int32_t research = noResearch; // `eUserResearchType`
	int64_t researchStart = 0;
	int64_t researchEnd = 0; // stays until a player has seen that it finished
	FIELDS(GuildMember, number, joined, lastSeen, hero, hours, month, research, researchStart, researchEnd)

	bool IsPlayer() const;
	bool WasHere(int64_t now) const { return lastSeen / day == now / day; }
};

struct GuildExperience {
	eGuildExperienceLogType type{};
	int32_t member = 0;
	int64_t time = 0;
	int32_t hours = 0;
	FIELDS(GuildExperience, type, member, time, hours)
};

// What the guild reached in a season.
struct GuildScore {
	eGuildBattleType type{};
	int32_t season = 0;
	int32_t score = 0;
	bool paid = false;
	FIELDS(GuildScore, type, season, score, paid)
};

// The researches of a guild as the game's rules see them.
struct GuildResearches {
	std::vector<std::unique_ptr<UserGuildMasterResearchInfo>> master;
	std::vector<std::unique_ptr<UserGuildUserResearchInfo>> user;
};

// A guild as the server keeps it.
struct Guild {
	static constexpr int32_t places = 20;

	int32_t number = 0;
	int32_t mark = 1;
	std::string name;
	std::string message;
	std::string welcome;
	bool manualJoin = false;
	eSupportLanguage language = eSupportLanguage::English;
	int32_t master = 0;
	int64_t experience = 0;
	int32_t points = 0;
	std::array<int32_t, 7> masterLevels{};
	std::array<int32_t, 8> userExperience{};
	std::vector<GuildMember> members; // the oldest first
	std::vector<GuildExperience> log; // the newest last
	std::vector<GuildScore> scores;
	std::vector<int32_t> defence; // who stands where, 0 for nobody
	std::vector<int32_t> attack;
	int32_t wins = 0;
	int32_t losses = 0;
	int64_t until = 0;      // until when its life is worked out
	GuildMember awayMaster; // who lost the lead last because he did not come for long
	int64_t masterChange = 0;
	FIELDS(Guild, number, mark, name, message, welcome, manualJoin, language, master, experience, points, masterLevels,
	       userExperience, members, log, scores, defence, attack, wins, losses, until, awayMaster, masterChange)

	GuildMember* Find(int32_t member);
	const GuildMember* Find(int32_t member) const { return const_cast<Guild*>(this)->Find(member); }
	bool IsFull() const { return members.size() >= CommonDefinition::MAXIMUM_GUILD_MEMBER_COUNT; }
	bool CanFight() const { return members.size() >= CommonDefinition::MINMUM_GUILD_MEMBER_COUNT_FOR_BATTLE; }
	bool HasPlayers() const;
	// For people: while no player is in it, the last place waits for one.
	int32_t FreePlaces() const;

	GuildResearches Researches() const;
	GuildScore* ScoreOf(eGuildBattleType type, int32_t season);

	GuildMember& Join(int32_t member, int64_t now);
	// The oldest member follows a master.
	void Leave(int32_t member);

	// -- What members do

	void Attend(GuildMember& member, int64_t now);
	// Gives what it changed of the rating.
	int32_t Fight(int32_t attacker, bool won, int64_t time);
	// A battle that counted as lost was won after all.
	void TakeBackLoss(int32_t change, int64_t time);
	// 0 when he may not.
	int64_t StartResearch(GuildMember& member, eUserResearchType type, int64_t now);
	void FinishResearch(GuildMember& member);
	enum class LevelUp { Done, TooFewPoints, Impossible };
	LevelUp RaiseMasterResearch(eMasterResearchType type);
	// As a good master does.
	void SpendPoints();

private:
	void Gain(eGuildExperienceLogType type, int32_t member, int64_t time, int32_t hours = 0);
	int32_t AddScore(eGuildBattleType type, int64_t time, int32_t score);
};

int32_t MonthOf(int64_t time);
