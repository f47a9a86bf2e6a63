#pragma once

#include "net/api.h"

#include <cstdint>
#include <string>
#include <string_view>

struct Request;

// How one API is answered.
struct Handler {
	enum Token { Needed, Optional, Ignored };

	eServerAPIType api;
	std::string (*answer)(Request& request);
	Token token = Needed;
	bool changes = false; // a repeated request gets the first reply again
};

// Both give null for a request that no handler answers.
const Handler* FindHandler(int64_t api);
const Handler* FindDirectoryHandler(std::string_view name);

// The main servers that players can choose.
bool IsMainServer(int64_t number);

namespace Answers {

// -- directory
std::string GetServerTime(Request& request);
std::string GetMaintanceInfo(Request& request);
std::string GetDownloadURL(Request& request);
std::string GetServerList(Request& request);
std::string GetMainServerURL(Request& request);

// -- accounts
std::string GetAccountList(Request& request);
std::string GetServerAccountList(Request& request);
std::string LinkedThisAccount(Request& request);
std::string DeleteAccount(Request& request);
std::string CheckNickName(Request& request);
std::string SetRapidAccessAlertAggreed(Request& request);
std::string UpdateADLastRequestDate(Request& request);
std::string GetADLastRequestDate(Request& request);

// -- the player's data
std::string LoadUserData(Request& request);
std::string SaveUserData(Request& request);
std::string GetServerPrefabData(Request& request);
std::string SetServerPrefabDataOrg(Request& request);
std::string CheckMail(Request& request);
std::string DeleteMail(Request& request);

// -- messages
std::string CheckConnect(Request& request);
std::string JustCheckConnect(Request& request);
std::string SendEventInfo(Request& request);
std::string SendContact(Request& request);
std::string AdLog(Request& request);
std::string RequestSendError(Request& request);

// -- other players, of whom there are none yet
std::string GetPvPInfo(Request& request);
std::string GetGuildBattleInfo(Request& request);
std::string GetMyPvPInfo(Request& request);
std::string GetPvPRewardInfo(Request& request);
std::string GetGuildBattleRewardInfo(Request& request);
std::string RequestGuildInfo(Request& request);
std::string RequestCheckNewChat(Request& request);
std::string GetEventListEx(Request& request);

} // namespace Answers
