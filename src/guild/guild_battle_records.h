#pragma once

#include "data/place_names.h"
#include "data/pvp_record.h"
#include "data/save_bundle.h"
#include "foundation/enum.h"
#include "foundation/record.h"
#include "guild/guild_records.h"
#include "net/requests.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

// Battles between guilds: each member fights with one hero. The server finds the other guild and keeps what was fought;
// the fight itself runs in the game.

struct GuildBasicUserInfoClass {
	int32_t userServer = 0;
	int32_t userNo = 0;
	FIELDS(GuildBasicUserInfoClass, userServer, userNo)
};

// Who stands where, by place. Free places are null.
struct GuildArmyPositionInfoClass {
	std::vector<std::optional<GuildBasicUserInfoClass>> positionList;
	FIELDS(GuildArmyPositionInfoClass, positionList)
};
struct SaveGuildDefaultBattlePosition : GuildArmyPositionInfoClass {
	static constexpr auto api = eServerAPIType::SaveGuildDefaultBattlePosition;
	using Reply = ReplyUnread;
};
struct SaveGuildBattlePosition : GuildArmyPositionInfoClass {
	static constexpr auto api = eServerAPIType::SaveGuildBattlePosition;
	using Reply = ReplyUnread;
};

// -- The own guild

struct GuildArmyInfoClass {
	SafeList<SaveDataClass> ally; // the other members
	GuildArmyPositionInfoClass guildDefaultDefencePosition;
	GuildArmyPositionInfoClass position; // for attacks
	FIELDS(GuildArmyInfoClass, ally, guildDefaultDefencePosition, position)
};
struct RequestGuildArmyClass {
	static constexpr auto api = eServerAPIType::RequestGuildArmy;
	using Reply = GuildArmyInfoClass;

	int32_t guildNo = 0;
	bool requestAllHero = false;
	FIELDS(RequestGuildArmyClass, guildNo, BoolToInt(requestAllHero))
};

// By `eGuildBattleType`.
struct GuildCurrentBattleInfoClass {
	int32_t totalWin = 0;
	int32_t totalLose = 0;
	std::array<eRankGrade, 3> rankGrade{};
	std::array<int32_t, 3> rankRating{};
	std::array<int32_t, 3> rankRanking{}; // `MyPvPInfoClass::notRanked` for a guild that has not taken part
	FIELDS(GuildCurrentBattleInfoClass, totalWin, totalLose, rankGrade, rankRating, rankRanking)
};
// Of any guild; only the number counts.
struct RequestGuildCurrentBattleInfo : RequestGuildInfoClass {
	static constexpr auto api = eServerAPIType::RequestGuildCurrentBattleInfo;
	using Reply = GuildCurrentBattleInfoClass;
};

struct GuildMemberFormationInfoClass {
	GuildArmyPositionInfoClass position;
	FIELDS(GuildMemberFormationInfoClass, position)
};
struct RequestGuildMemberFormationInfoClass {
	static constexpr auto api = eServerAPIType::RequestGuildMemberFormation;
	using Reply = GuildMemberFormationInfoClass;

	int32_t userNo = 0;
	FIELDS(RequestGuildMemberFormationInfoClass, userNo)
};

// -- A battle: the check, the search, the ticket, and the report of a win

struct CheckDoGuildBattle {
	static constexpr auto api = eServerAPIType::CheckDoGuildBattle;
	using Reply = ReplyUnread;
};

struct SearchGuildBattleResultClass {
	static constexpr int32_t noneNear = -1, noneFought = -2; // in place of the battle's number

	int32_t pvpNo = 0;
	int32_t guildNo = 0; // of the others, as all that follows
	int32_t guildMark = 0;
	std::string guildName;
	int64_t guildExperience = 0;
	SafeList<SaveDataClass> ally; // the own side; not used
	SafeList<SaveDataClass> opponent;
	GuildArmyPositionInfoClass opponentPosition;
	FIELDS(SearchGuildBattleResultClass, pvpNo, guildNo, guildMark, guildName, guildExperience, ally, opponent,
	       opponentPosition)
};
struct RequestSearchGuildBattleClass {
	static constexpr auto api = eServerAPIType::SearchGuildBattle;
	using Reply = SearchGuildBattleResultClass;

	eGuildBattleType battleType{};
	int32_t guildNo = 0; // the own one
	FIELDS(RequestSearchGuildBattleClass, battleType, guildNo)
};
// Against a guild of choice. Nothing of it counts.
struct RequestTestGuildBattle : RequestSearchGuildBattleClass {
	static constexpr auto api = eServerAPIType::TestGuildBattle;
};

struct ConsumeGuildBattleTicket {
	static constexpr auto api = eServerAPIType::ConsumeGuildBattleTicket;
	using Reply = ReplyUnread;
};

struct RequestSendGuildBattleWinClass {
	static constexpr auto api = eServerAPIType::SendGuildBattleWin;
	using Reply = ReplyUnread;

	int32_t guildNo = 0;
	int32_t pvpNo = 0;
	FIELDS(RequestSendGuildBattleWinClass, guildNo, pvpNo)
};

// -- What was fought

struct GuildBattleLogUserInfo {
	int32_t userServer = 0;
	int32_t userNo = 0;
	std::string nickname;
	FIELDS(GuildBattleLogUserInfo, userServer, userNo, nickname)
};
struct GuildBattleLogInfoClass {
	eGuildBattleType battleType{};
	int32_t guildNo = 0; // of the other guild
	std::string guildName;
	int32_t guildMark = 0;
	int32_t result = 0; // 1 when the own guild won
	std::string date;
	GuildBattleLogUserInfo attacker;
	FIELDS(GuildBattleLogInfoClass, battleType, guildNo, guildName, guildMark, result, date, attacker)
};
struct GuildBattleLogDataClass {
	SafeList<GuildBattleLogInfoClass> battleLogList; // the newest first
	FIELDS(GuildBattleLogDataClass, battleLogList)
};
struct RequestGuildBattleLogClass {
	static constexpr auto api = eServerAPIType::GuildBattleLogList;
	using Reply = GuildBattleLogDataClass;

	int32_t guildNo = 0;
	int32_t logType = 0; // 0 for attacks, 1 for defences
	FIELDS(RequestGuildBattleLogClass, guildNo, logType)
};

struct GuildBattleActivityLogInfoClass {
	int32_t userServer = 0;
	int32_t userNo = 0;
	int32_t ticket = 0; // how many are left
	FIELDS(GuildBattleActivityLogInfoClass, userServer, userNo, ticket)
};
struct GuildBattleActivityLogDataClass {
	SafeList<GuildBattleActivityLogInfoClass> logList;
	FIELDS(GuildBattleActivityLogDataClass, logList)
};
struct RequestGuildBattleActivityLogClass {
	static constexpr auto api = eServerAPIType::RequestGuildBattleActivityLog;
	using Reply = GuildBattleActivityLogDataClass;

	int32_t guildNo = 0;
	std::vector<GuildBasicUserInfoClass> guildMember;
	FIELDS(RequestGuildBattleActivityLogClass, guildNo, guildMember)
};

// -- Predictions: which of two top guilds will win?

struct RequestTopGuildDataInfoClass {
	int32_t guildNo = 0;
	std::string guildName;
	int32_t portrait = 0; // the guild's mark
	int32_t result = 0;   // of the player: 0 not played, 1 played, 2 predicted right
	FIELDS(RequestTopGuildDataInfoClass, guildNo, guildName, portrait, result)
};

struct TopGuildBattleResultClass {
	SafeList<SaveDataClass> ally; // of the guild that is to win
	SafeList<SaveDataClass> opponent;
	GuildArmyPositionInfoClass allyPosition;
	GuildArmyPositionInfoClass opponentPosition;
	FIELDS(TopGuildBattleResultClass, ally, opponent, allyPosition, opponentPosition)
};
// The guilds of the day. With two of them it asks for their members.
struct RequestTopGuildsDataClass {
	static constexpr auto api = eServerAPIType::RequestTopGuildsData;
	using Reply = TopGuildBattleResultClass;

	SafeList<RequestTopGuildDataInfoClass> data;
	FIELDS(RequestTopGuildsDataClass, data)
};
struct RequestTopGuildsClass {
	static constexpr auto api = eServerAPIType::RequestTopGuilds;
	using Reply = RequestTopGuildsDataClass;
};
