#include "server/handlers.h"

#include <algorithm>

namespace {

using enum eServerAPIType;

constexpr Handler handlers[] = {
    {CheckConnect, Answers::CheckConnect, Handler::Optional},
    {GetServerTime, Answers::GetServerTime, Handler::Optional},
    {LoadUserData, Answers::LoadUserData, Handler::Ignored},
    {SaveUserData, Answers::SaveUserData, Handler::Needed, true},
    {SendEventInfo, Answers::SendEventInfo, Handler::Needed, true},
    {GetPvPInfo, Answers::GetPvPInfo, Handler::Optional},
    {GetGuildBattleInfo, Answers::GetGuildBattleInfo, Handler::Optional},
    {GetMyPvPInfo, Answers::GetMyPvPInfo},
    {GetRefreshMyPvPInfo, Answers::GetMyPvPInfo},
    {GetPvPRewardInfo, Answers::GetPvPRewardInfo, Handler::Optional},
    {GetGuildBattleRewardInfo, Answers::GetGuildBattleRewardInfo, Handler::Optional},
    {DeleteMail, Answers::DeleteMail, Handler::Needed, true},
    {SendContact, Answers::SendContact, Handler::Needed, true},
    {GetAccountList, Answers::GetAccountList, Handler::Optional},
    {AdLog, Answers::AdLog, Handler::Needed, true},
    {GetServerAccountList, Answers::GetServerAccountList, Handler::Ignored},
    {RequestGuildInfo, Answers::RequestGuildInfo},
    {JustCheckConnect, Answers::JustCheckConnect, Handler::Optional},
    {RequestSendError, Answers::RequestSendError, Handler::Ignored},
    {DeleteAccount, Answers::DeleteAccount, Handler::Needed, true},
    {UpdateADLastRequestDate, Answers::UpdateADLastRequestDate, Handler::Needed, true},
    {GetADLastRequestDate, Answers::GetADLastRequestDate},
    {LinkedThisAccount, Answers::LinkedThisAccount, Handler::Needed, true},
    {CheckMail, Answers::CheckMail},
    {GetServerPrefabData, Answers::GetServerPrefabData},
    {RequestCheckNewChat, Answers::RequestCheckNewChat},
    {SetRapidAccessAlertAggreed, Answers::SetRapidAccessAlertAggreed, Handler::Needed, true},
    {CheckNickName, Answers::CheckNickName},
    {GetEventListEx, Answers::GetEventListEx},
    {SetServerPrefabDataOrg, Answers::SetServerPrefabDataOrg, Handler::Needed, true},
};

constexpr Handler directory[] = {
    {GetServerTime, Answers::GetServerTime},   {GetMainServerURL, Answers::GetMainServerURL},
    {GetServerList, Answers::GetServerList},   {GetMaintanceInfo, Answers::GetMaintanceInfo},
    {GetDownloadURL, Answers::GetDownloadURL},
};

} // namespace

const Handler* FindHandler(int64_t api) {
	const auto found = std::ranges::find(handlers, api, [](const Handler& handler) { return int64_t(handler.api); });
	return found == std::end(handlers) ? nullptr : found;
}

const Handler* FindDirectoryHandler(std::string_view name) {
	// Clients ask for the seventh form of the list.
	if (name == "GetServerListV7")
		name = EnumName(GetServerList);
	const auto found = std::ranges::find(directory, name, [](const Handler& handler) { return EnumName(handler.api); });
	return found == std::end(directory) ? nullptr : found;
}
