/*
 * Builds the packed HTTP request for an API call. A table of forms says for the exceptional calls
 * where they go, what their mode is called and which fields they carry; every other call goes to
 * the game server with the full set. The values come from the link state, the user's data and the
 * preferences at the moment of packing, so these must be up to date before a request is packed.
 */
#include "net/envelope.h"

#include "engine/preferences.h"
#include "foundation/game_state.h"
#include "foundation/packed_text.h"
#include "foundation/preference_keys.h"
#include "foundation/version.h"
#include "net/link.h"
#include "net/server_address.h"

#include <algorithm>
#include <array>

namespace {

enum class Place { Game, Directory, AccountList, ErrorReport };

using Fields = std::array<std::string_view, 10>;

struct Form {
	eServerAPIType apiType;
	Place place;
	std::string_view mode; // the number of the API when empty
	Fields fields;         // beside the mode
};

using enum eServerAPIType;

// The main server, the client version and the system are not among these, so only forms that name
// them send them.
constexpr Fields allFields = {"UserID", "UserSID", "Server", "Version",   "SaveToken",
                              "UserNo", "Request", "Mode2",  "UserEMail", "Data"};

constexpr Form forms[] = {
    {GetServerTime, Place::Directory, "GetServerTime", {}}, // until the game runs
    {GetMainServerURL, Place::Directory, "GetMainServerURL", {"MainServer", "UserID", "ClientVersion", "OS"}},
    {GetServerList, Place::Directory, "GetServerListV7", {"UserID", "UserSID", "ClientVersion", "OS"}},
    {GetMaintanceInfo, Place::Directory, "GetMaintanceInfo", {"UserID", "ClientVersion", "OS"}},
    {GetDownloadURL, Place::Directory, "GetDownloadURL", {"ClientVersion", "OS"}},
    {AccountTransfer, Place::AccountList, "AccountTransfer", {"UserID", "Data"}},
    {DeleteAccountEx, Place::AccountList, "DeleteAccount", {"UserID", "Data"}},
    {RequestSendError, Place::ErrorReport, "", allFields},
};

Form FormOf(eServerAPIType apiType) {
	const Form usual{apiType, Place::Game, "", allFields};
	// Once the game is initialised, the server time is asked of the game server like any usual
	// call, and the table entry no longer applies.
	if (apiType == GetServerTime && GameState::Current().inited)
		return usual;
	const auto form = std::ranges::find(forms, apiType, &Form::apiType);
	return form == std::end(forms) ? usual : *form;
}

std::string AddressOf(Place place) {
	const ServerAddress& address = ServerAddress::Current();
	switch (place) {
	case Place::Directory:
		return address.GetLoadServerURL();
	case Place::AccountList:
		return address.ACCOUNT_LIST_URL();
	case Place::ErrorReport:
		return address.GetErrorReportURL();
	default:
		return address.URL();
	}
}

// Two guild requests name the guild in place of the player.
int32_t UserNo(eServerAPIType apiType) {
	if (apiType == SaveGuildDefaultBattlePosition || apiType == RequestGuildAttendanceInfo)
		return LinkState::Current().guildNo;
	const int32_t userNo = Util::GetUserNo();
	// Until the user number is known, the one kept in the preferences stands in for it.
	return userNo != 0 ? userNo : Preferences::GetInt(Util::GetUserNoKey());
}

} // namespace

// Every field is offered to add, which drops those that the form does not name. GetDownloadURL
// thus sends only Mode, ClientVersion and OS. The order of the fields follows the calls here, not
// the table.
HttpRequest Util::PackRequest(eServerAPIType apiType, int64_t number, const std::string& jsonData) {
	const Form form = FormOf(apiType);
	const LinkState& state = LinkState::Current();
	std::string text = R"({"Mode":)";
	text += Util::Serialize(form.mode.empty() ? std::to_string(int(apiType)) : std::string(form.mode));
	const auto add = [&](std::string_view name, const std::string& value) {
		// A form with fewer than ten fields is filled up with empty names, which match none of the
		// names offered.
		if (std::ranges::find(form.fields, name) != form.fields.end())
			text.append(",\"").append(name).append("\":").append(Util::Serialize(value));
	};
	add("MainServer", std::to_string(Util::GetMainServerNo()));
	add("UserID", Util::GetUserID());
	add("UserSID", state.userSID);
	add("Server", std::to_string(state.server));
	add("Version", Global::CLIENT_VERSION.ToVersion());
	// An empty token leaves the field out altogether instead of sending an empty text.
	if (!state.saveToken.empty())
		add("SaveToken", state.saveToken);
	add("UserNo", std::to_string(UserNo(apiType)));
	add("Request", "");
	add("Mode2", std::to_string(number));
	add("UserEMail", state.eMail);
	add("ClientVersion", Global::CLIENT_VERSION.ToVersion());
	add("OS", std::string(EnumName(eSystemOS::Android)));
	add("Data", jsonData);
	return {
	    AddressOf(form.place), {"Content-Type: application/octet-stream"}, ExtensionMethods::ToZipByte(text += '}')};
}

bool Util::IsNumbered(eServerAPIType apiType) {
	// The answer for GetServerTime changes from false to true when the game is initialised,
	// because it follows the same form as the packing.
	return FormOf(apiType).place == Place::Game;
}
