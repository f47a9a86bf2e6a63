#include "net/account_records.h"
#include "net/shared_requests.h"
#include "server/call.h"
#include "server/handlers.h"
#include "server/json_text.h"
#include "server/saved_parts.h"

#include <algorithm>

std::string Answers::GetAccountList(Call& call) {
	AccountListClass reply;
	for (const Account& account : Accounts(call.database).Of(call.From())) {
		if (account.number == call.account.number)
			continue;
		const SavedParts parts(call.database, account.number);
		reply.accountList.push_back({account.number, parts.Nickname(),
		                             int32_t(JsonText::Number(parts.Member(SavedParts::portrait))),
		                             parts.Text(SavedParts::heroes)});
	}
	return Util::Serialize(reply);
}

std::string Answers::GetServerAccountList(Call& call) {
	ServerAccountListClass reply;
	for (const Account& account : Accounts(call.database).Of(call.From())) {
		if (account.server != call.mainServer)
			continue;
		const SavedParts parts(call.database, account.number);
		const std::string stages = parts.Member(SavedParts::highestStages);
		const auto byRegion = JsonText::Elements(stages);
		reply.list.push_back({account.server, 0, parts.Nickname(), account.created,
		                      int32_t(JsonText::Number(parts.Member(SavedParts::portrait))), account.number,
		                      byRegion.empty() ? 0 : int32_t(JsonText::Number(byRegion.front()))});
	}
	// A slot is the account's place by age, whichever was used last.
	for (ServerAccountListInfoClass& account : reply.list)
		account.slot = int32_t(std::ranges::count_if(
		    reply.list, [&](const ServerAccountListInfoClass& other) { return other.userNo < account.userNo; }));
	return Util::Serialize(reply);
}

std::string Answers::LinkedThisAccount(Call& call) {
	const std::string signIn = call.Data<RequestStringClass>().s;
	if (signIn.empty())
		throw Refusal{Refusal::unreadable};
	call.database.Do("UPDATE account SET userSID = ? WHERE number = ?", signIn, call.account.number);
	return "";
}

std::string Answers::DeleteAccount(Call& call) {
	Accounts(call.database).Delete(call.account.number);
	return "";
}

std::string Answers::CheckNickName(Call& call) {
	const std::string nickname = call.Data<RequestStringClass>().s;
	return Accounts(call.database).IsNicknameTaken(call.account.number, call.account.server, nickname) ? "1" : "0";
}

std::string Answers::SetRapidAccessAlertAggreed(Call& call) {
	SavedParts(call.database, call.account.number).SetMember(SavedParts::rapidAccessAlert, "0");
	return "";
}

std::string Answers::UpdateADLastRequestDate(Call& call) {
	call.database.Do("UPDATE account SET advertDate = ? WHERE number = ?", call.Now(), call.account.number);
	return GetADLastRequestDate(call);
}

std::string Answers::GetADLastRequestDate(Call& call) {
	const auto date = call.database.ReadText("SELECT advertDate FROM account WHERE number = ?", call.account.number);
	return Util::Serialize(RequestStringClass{date.value_or("")});
}
