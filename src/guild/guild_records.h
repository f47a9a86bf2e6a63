#pragma once

#include "foundation/record.h"
#include "net/api.h"

#include <cstdint>
#include <string>
#include <vector>

// What the server tells about the player's guild. Names and messages are those of other players.

// A member of a guild, or who asks to become one. Server and number together name a player.
struct GuildUserInfo {
	int32_t index = 0; // within the guild
	int32_t userServer = 0;
	int32_t userNo = 0;
	std::string userNickName;
	int32_t portraitIndex = 0;
	int32_t representationHeroID = 0;
	std::string location; // the country code
	int32_t realMaxClearStage = 0;
	int32_t totalResearchTime = 0;
	std::string lastSaveTime;
	FIELDS(GuildUserInfo, index, userServer, userNo, userNickName, portraitIndex, representationHeroID, location,
	       realMaxClearStage, totalResearchTime, lastSaveTime)
};

struct UserGuildInfoClass {
	int32_t guildNo = 0; // 0 in no guild
	int32_t guildMark = 0;
	std::string guildName;
	std::string guildMessage; // for the members
	std::string guildWelcome; // for outsiders
	int32_t guildMasterNo = 0;
	int64_t guildExperience = 0;
	int32_t guildPoint = 0; // pays for the master's research
	bool guildManualJoin = false;
	std::string joinOrCreateTime; // when the player last joined, founded or left a guild
	SafeList<GuildUserInfo> guildMemerList;
	std::vector<int32_t> masterResearchLevel; // older than what the research itself tells
	int32_t battleTicketCount = 0;
	std::vector<int32_t> eliteSquad; // account numbers
	int32_t guildMasterServer = 0;
	FIELDS(UserGuildInfoClass, guildNo, guildMark, guildName, guildMessage, guildWelcome, guildMasterNo,
	       guildExperience, guildPoint, guildManualJoin, joinOrCreateTime, guildMemerList, masterResearchLevel,
	       battleTicketCount, eliteSquad, guildMasterServer)
};

struct RequestGuildInfoClass {
	static constexpr auto api = eServerAPIType::RequestGuildInfo;
	using Reply = UserGuildInfoClass;

	std::string userID;
	int32_t guildNo = 0;
	bool needToForceUpdate = false;
	FIELDS(RequestGuildInfoClass, userID, guildNo, BoolToInt(needToForceUpdate))
};

// -- research

struct UserGuildResearchMasterInfoClass {
	int32_t index = 0; // `eMasterResearchType`
	int32_t level = 0; // 0 until it is opened
	FIELDS(UserGuildResearchMasterInfoClass, index, level)
};

// The research that a member has running.
struct UserGuildResearchUserLogInfoClass {
	int32_t userServer = 0;
	int32_t userNo = 0;
	std::string nickname;
	int32_t portraitIndex = 0;
	int32_t researchIndex = 0; // `eUserResearchType`
	std::string startResearchTime;
	std::string finishResearchTime;
	FIELDS(UserGuildResearchUserLogInfoClass, userServer, userNo, nickname, portraitIndex, researchIndex,
	       startResearchTime, finishResearchTime)
};

struct UserGuildResearchUserInfoClass {
	int32_t index = 0; // `eUserResearchType`
	int32_t exp = 0;   // of the player
	std::string startResearchTime;
	SafeList<UserGuildResearchUserLogInfoClass> logList; // of all members
	FIELDS(UserGuildResearchUserInfoClass, index, exp, startResearchTime, logList)
};

struct UserGuildResearchInfoClass {
	SafeList<UserGuildResearchMasterInfoClass> masterResearchList;
	SafeList<UserGuildResearchUserInfoClass> userResearchList;
	FIELDS(UserGuildResearchInfoClass, masterResearchList, userResearchList)
};
struct RequestGuildResearchInfoClass : RequestGuildInfoClass {
	static constexpr auto api = eServerAPIType::RequestGuildResearchInfo;
	using Reply = UserGuildResearchInfoClass;
};
