#pragma once

#include "data/pvp_record.h"
#include "data/save_bundle.h"
#include "foundation/record.h"
#include "net/requests.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// What is asked of the server for matches against other players.

// -- A match

struct SearchPvPResultClass {
	int32_t pvpNo = 0; // of this match
	SaveDataClass opponent;
	std::optional<SaveDataClass> opponent2; // where the player only watches
	FIELDS(SearchPvPResultClass, pvpNo, opponent, opponent2)
};
struct RequestSearchPvPClass {
	static constexpr auto api = eServerAPIType::SearchPvP;
	using Reply = SearchPvPResultClass;

	std::string userID;
	ePvPType pvpType = ePvPType::Normal;
	FIELDS(RequestSearchPvPClass, userID, pvpType)
};

// Only a win is ever reported.
struct RequestSendPvPWinClass {
	static constexpr auto api = eServerAPIType::SendPvPWin;
	using Reply = ReplyUnread;

	std::string userID;
	int32_t pvpNo = 0;
	FIELDS(RequestSendPvPWinClass, userID, pvpNo)
};

// Works the ladders out anew, which `GetMyPvPInfo` does not.
struct RequestRefreshMyPvPInfo {
	static constexpr auto api = eServerAPIType::GetRefreshMyPvPInfo;
	using Reply = MyPvPInfoClass;
};

// -- What was fought

ENUM(eBattleLogType, Attack, Defence)

struct BattleLogInfoClass {
	ePvPType pvpType = ePvPType::Normal;
	int32_t mainServer = 0; // of the other player, as all that follows
	int32_t userNo = 0;
	std::string nickname;
	int32_t portraitIndex = 0;
	int32_t result = 0; // 1 when the player won the attack or held the defence
	std::string date;
	FIELDS(BattleLogInfoClass, pvpType, mainServer, userNo, nickname, portraitIndex, result, date)
};
struct BattleLogDataClass {
	SafeList<BattleLogInfoClass> battleLogList; // the newest first
	FIELDS(BattleLogDataClass, Key("battleLogList", battleLogList))
};
struct RequestBattleLogClass {
	static constexpr auto api = eServerAPIType::BattleLogList;
	using Reply = BattleLogDataClass;

	std::string userID;
	eBattleLogType logType = eBattleLogType::Attack;
	FIELDS(RequestBattleLogClass, userID, logType)
};

// -- Predictions: who of two top players will win?

struct RequestTopPlayerDataInfoClass {
	int32_t userServer = 0;
	int32_t userNo = 0;
	std::string nickName;
	int32_t portrait = 0;
	int32_t result = 0; // of the player: 0 not played, 1 played, 2 predicted right
	FIELDS(RequestTopPlayerDataInfoClass, userServer, userNo, nickName, portrait, result)
};
// The players of the day. With two of them it asks for their teams.
struct RequestTopPlayersDataClass {
	static constexpr auto api = eServerAPIType::RequestTopPlayersUserData;
	using Reply = SearchPvPResultClass;

	SafeList<RequestTopPlayerDataInfoClass> data;
	FIELDS(RequestTopPlayersDataClass, data)
};
struct RequestTopPlayersClass {
	static constexpr auto api = eServerAPIType::RequestTopPlayers;
	using Reply = RequestTopPlayersDataClass;
};
