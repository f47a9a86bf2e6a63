#include "server/handlers.h"
#include "server/json_text.h"
#include "server/request.h"
#include "server/saved_parts.h"

namespace {

// "[value,value]"
std::string Repeated(size_t count, const std::string& value) {
	return '[' + JsonText::Join(std::vector<std::string>(count, value)) + ']';
}

} // namespace

std::string Answers::GetPvPInfo(Request&) {
	return "{\"0\":" + Repeated(11, "1") + ",\"1\":" + Repeated(11, "\"\"") + ",\"2\":0}";
}

std::string Answers::GetGuildBattleInfo(Request&) {
	return R"({"0":[1,1],"1":["",""]})";
}

std::string Answers::GetMyPvPInfo(Request& request) {
	return SavedParts(request.database, request.account.number).Member(SavedParts::pvp);
}

std::string Answers::GetPvPRewardInfo(Request&) {
	return "{\"0\":" + Repeated(12, R"({"0":[]})") + '}';
}

std::string Answers::GetGuildBattleRewardInfo(Request&) {
	return "{\"0\":" + Repeated(2, R"({"0":[]})") + '}';
}

// In no guild, and long enough out of the last one to join another.
std::string Answers::RequestGuildInfo(Request&) {
	return R"({"0":0,"9":"2000-01-01 00:00:00"})";
}

std::string Answers::RequestCheckNewChat(Request& request) {
	if (!JsonText::Is('{', request.envelope.data))
		throw Refusal{Refusal::unreadable};
	const auto nothingNew = [&](const char* channel) {
		std::string_view languages = JsonText::Find(JsonText::Find(request.envelope.data, channel), "0");
		if (languages.empty())
			languages = "[]";
		return "{\"0\":" + std::string(languages) + ",\"1\":" + Repeated(JsonText::Elements(languages).size(), "0") +
		       '}';
	};
	return R"({"0":0,"1":0,"2":0,"3":"","4":"","5":)" + nothingNew("2") + ",\"6\":" + nothingNew("3") + '}';
}

std::string Answers::GetEventListEx(Request&) {
	return R"({"0":[]})";
}
