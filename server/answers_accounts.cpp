/*
 * Answers what a client asks about its accounts, from the rows of the account table and the saved
 * parts beside them. The two lists start from the accounts that the caller reaches by installation
 * or sign-in, while the other handlers work on request.account alone. Handlers marked with
 * Handler::Changes write one fact and reply with an empty text, except the one for adverts, which
 * replies with the date that it stored.
 */
#include "net/account_records.h"
#include "net/shared_requests.h"
#include "server/handlers.h"
#include "server/json_text.h"
#include "server/request.h"
#include "server/saved_parts.h"

#include <algorithm>

using enum eServerAPIType;

const Handler getAccountList(GetAccountList, Handler::TokenOptional, [](Request& request) {
	AccountListClass reply;
	for (const Account& account : Accounts(request.database).Of(request.From())) {
		// The account in use is left out, so the list holds the others that the player could
		// change to.
		if (account.number == request.account.number)
			continue;
		const SavedParts parts(request.database, account.number);
		// Member gives JSON text, so the portrait is converted to a number, while the heroes part
		// is passed on as the text that it is.
		reply.accountList.push_back({account.number, parts.Nickname(),
		                             int32_t(JsonText::Number(parts.Member(&UserSaveDataOrgClass::portraitIndex))),
		                             parts.Text(SavedParts::heroes)});
	}
	return Util::Serialize(reply);
});

const Handler getServerAccountList(GetServerAccountList, Handler::TokenIgnored, [](Request& request) {
	ServerAccountListClass reply;
	for (const Account& account : Accounts(request.database).Of(request.From())) {
		// The caller's accounts on other main servers come in the same result and are skipped
		// here.
		if (account.server != request.mainServer)
			continue;
		const SavedParts parts(request.database, account.number);
		const std::string stages = parts.Member(&UserSaveDataOrgClass::rs);
		const auto byRegion = JsonText::Elements(stages);
		// The slot stays 0 until the loop below has the whole list, since it then counts the lower
		// account numbers: 12, 5 and 9 get the slots 2, 0 and 1. The last value is the first
		// element of rs, or 0 when rs has none.
		reply.list.push_back({account.server, 0, parts.Nickname(), account.created,
		                      int32_t(JsonText::Number(parts.Member(&UserSaveDataOrgClass::portraitIndex))),
		                      account.number, byRegion.empty() ? 0 : int32_t(JsonText::Number(byRegion.front()))});
	}
	// A slot is the account's place by age, whichever was used last.
	for (ServerAccountListInfoClass& account : reply.list)
		account.slot = int32_t(std::ranges::count_if(
		    reply.list, [&](const ServerAccountListInfoClass& other) { return other.userNo < account.userNo; }));
	return Util::Serialize(reply);
});

const Handler linkedThisAccount(LinkedThisAccount, Handler::Changes, [](Request& request) {
	const std::string signIn = request.Data<RequestStringClass>().s;
	// Refused before the update, so an empty text cannot wipe a link that is already stored.
	if (signIn.empty())
		throw Refusal{Refusal::unreadable};
	request.database.Do("UPDATE account SET userSID = ? WHERE number = ?", signIn, request.account.number);
	return "";
});

const Handler deleteAccount(DeleteAccount, Handler::Changes, [](Request& request) {
	Accounts(request.database).Delete(request.account.number);
	return "";
});

// The reply "1" means that the name is taken. A "0" holds nothing for the caller, so another
// player can still take the name first.
const Handler checkNickName(CheckNickName, [](Request& request) {
	const std::string nickname = request.Data<RequestStringClass>().s;
	return Accounts(request.database).IsNicknameTaken(request.account.number, request.account.server, nickname) ? "1"
	                                                                                                            : "0";
});

const Handler setRapidAccessAlertAggreed(SetRapidAccessAlertAggreed, Handler::Changes, [](Request& request) {
	SavedParts(request.database, request.account.number).SetMember(&UserSaveDataOrgClass::rapidAccessAlert, "0");
	return "";
});

// Shared by both advert calls, so their replies have the same form. An account without a date gets
// a record with an empty text.
static std::string AdvertDate(Request& request) {
	const auto date =
	    request.database.ReadText("SELECT advertDate FROM account WHERE number = ?", request.account.number);
	return Util::Serialize(RequestStringClass{date.value_or("")});
}

const Handler updateADLastRequestDate(UpdateADLastRequestDate, Handler::Changes, [](Request& request) {
	request.database.Do("UPDATE account SET advertDate = ? WHERE number = ?", request.Now(), request.account.number);
	return AdvertDate(request);
});

const Handler getADLastRequestDate(GetADLastRequestDate, &AdvertDate);
