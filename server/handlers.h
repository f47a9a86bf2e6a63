#pragma once

#include "net/api.h"

#include <cstdint>
#include <string>
#include <string_view>

struct Call;

// How one API is answered.
struct Handler {
	enum Token { Needed, Optional, Ignored };

	eServerAPIType api;
	std::string (*answer)(Call& call);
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
std::string GetServerTime(Call& call);
std::string GetMaintanceInfo(Call& call);
std::string GetDownloadURL(Call& call);
std::string GetServerList(Call& call);
std::string GetMainServerURL(Call& call);

// -- accounts
std::string GetAccountList(Call& call);
std::string GetServerAccountList(Call& call);
std::string LinkedThisAccount(Call& call);
std::string DeleteAccount(Call& call);
std::string CheckNickName(Call& call);
std::string SetRapidAccessAlertAggreed(Call& call);
std::string UpdateADLastRequestDate(Call& call);
std::string GetADLastRequestDate(Call& call);

// -- the player's data
std::string LoadUserData(Call& call);
std::string SaveUserData(Call& call);
std::string GetServerPrefabData(Call& call);
std::string SetServerPrefabDataOrg(Call& call);
std::string CheckMail(Call& call);
std::string DeleteMail(Call& call);

// -- messages
std::string CheckConnect(Call& call);
std::string JustCheckConnect(Call& call);
std::string SendEventInfo(Call& call);
std::string SendContact(Call& call);
std::string AdLog(Call& call);
std::string RequestSendError(Call& call);

// -- other players, of whom there are none yet
std::string GetPvPInfo(Call& call);
std::string GetGuildBattleInfo(Call& call);
std::string GetMyPvPInfo(Call& call);
std::string GetPvPRewardInfo(Call& call);
std::string GetGuildBattleRewardInfo(Call& call);
std::string RequestGuildInfo(Call& call);
std::string RequestCheckNewChat(Call& call);
std::string GetEventListEx(Call& call);

} // namespace Answers
