/*
 * Gives small well-formed replies to calls about PvP, guilds, chat and events. Most are constant:
 * lists of a fixed length, filled with zeros, ones, empty texts or empty lists. Only the player's
 * own standing, which is read from the saved parts, and the chat reply, which follows the
 * languages in the request, differ between callers. No handler here writes to the database.
 */
#include "server/handlers.h"
#include "server/json_text.h"
#include "server/request.h"
#include "server/saved_parts.h"

using enum eServerAPIType;

namespace {

using JsonText::Pair;

// "[value,value]"
std::string Repeated(size_t count, const std::string& value) {
	// The value has to be JSON already, so a text is passed with its quotes. Three times "0" gives
	// [0,0,0].
	return JsonText::List(std::vector<std::string>(count, value));
}

} // namespace

// Both lists have 11 elements, so an index that fits one also fits the other.
const Handler getPvPInfo(GetPvPInfo, Handler::TokenOptional | Handler::StandIn, [](Request&) {
	return JsonText::Object({Pair("0", Repeated(11, "1")), Pair("1", Repeated(11, "\"\"")), Pair("2", "0")});
});

const Handler getGuildBattleInfo(GetGuildBattleInfo, Handler::TokenOptional | Handler::StandIn,
                                 [](Request&) { return R"({"0":[1,1],"1":["",""]})"; });

// Serves the plain call and the refresh alike, since nothing is worked out anew for a refresh.
static std::string OwnStanding(Request& request) {
	return SavedParts(request.database, request.account.number).Member(SavedParts::pvp);
}
const Handler getMyPvPInfo(GetMyPvPInfo, Handler::StandIn, &OwnStanding);
const Handler getRefreshMyPvPInfo(GetRefreshMyPvPInfo, Handler::StandIn, &OwnStanding);

// The outer list keeps its 12 places, each with an object whose own list is empty.
const Handler getPvPRewardInfo(GetPvPRewardInfo, Handler::TokenOptional | Handler::StandIn,
                               [](Request&) { return JsonText::Object({Pair("0", Repeated(12, R"({"0":[]})"))}); });

const Handler getGuildBattleRewardInfo(GetGuildBattleRewardInfo, Handler::TokenOptional | Handler::StandIn,
                                       [](Request&) {
	                                       return JsonText::Object({Pair("0", Repeated(2, R"({"0":[]})"))});
                                       });

// In no guild, and long enough out of the last one to join another.
const Handler requestGuildInfo(RequestGuildInfo, Handler::StandIn,
                               [](Request&) { return R"({"0":0,"9":"2000-01-01 00:00:00"})"; });

const Handler requestCheckNewChat(RequestCheckNewChat, Handler::StandIn, [](Request& request) {
	if (!JsonText::Is('{', request.envelope.data))
		throw Refusal{Refusal::unreadable};
	// Returns the languages that the client named for a channel, with a zero for each: [1,5] gives
	// {"0":[1,5],"1":[0,0]}. The channels are "2" and "3" in the request but "5" and "6" in the
	// reply.
	const auto nothingNew = [&](const char* channel) {
		std::string_view languages = JsonText::Find(JsonText::Find(request.envelope.data, channel), "0");
		// A channel that the request leaves out would otherwise give a member without a value,
		// which is no JSON.
		if (languages.empty())
			languages = "[]";
		return JsonText::Object({Pair("0", languages), Pair("1", Repeated(JsonText::Elements(languages).size(), "0"))});
	};
	return JsonText::Object({Pair("0", "0"), Pair("1", "0"), Pair("2", "0"), Pair("3", "\"\""), Pair("4", "\"\""),
	                         Pair("5", nothingNew("2")), Pair("6", nothingNew("3"))});
});

const Handler getEventListEx(GetEventListEx, Handler::StandIn, [](Request&) { return R"({"0":[]})"; });
