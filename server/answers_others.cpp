#include "server/call.h"
#include "server/handlers.h"
#include "server/json_text.h"
#include "server/saved_parts.h"

namespace {

// "[value,value]"
std::string Repeated(size_t count, const std::string& value) {
	return '[' + JsonText::Join(std::vector<std::string>(count, value)) + ']';
}

} // namespace

std::string Answers::GetPvPInfo(Call&) {
	return "{\"0\":" + Repeated(11, "1") + ",\"1\":" + Repeated(11, "\"\"") + ",\"2\":0}";
}

std::string Answers::GetGuildBattleInfo(Call&) {
	return R"({"0":[1,1],"1":["",""]})";
}

std::string Answers::GetMyPvPInfo(Call& call) {
	return SavedParts(call.database, call.account.number).Member(SavedParts::pvp);
}

std::string Answers::GetPvPRewardInfo(Call&) {
	return "{\"0\":" + Repeated(12, R"({"0":[]})") + '}';
}

std::string Answers::GetGuildBattleRewardInfo(Call&) {
	return "{\"0\":" + Repeated(2, R"({"0":[]})") + '}';
}

// In no guild, and long enough out of the last one to join another.
std::string Answers::RequestGuildInfo(Call&) {
	return R"({"0":0,"9":"2000-01-01 00:00:00"})";
}

std::string Answers::RequestCheckNewChat(Call& call) {
	if (!JsonText::Is('{', call.envelope.data))
		throw Refusal{Refusal::unreadable};
	const auto nothingNew = [&](const char* channel) {
		std::string_view languages = JsonText::Find(JsonText::Find(call.envelope.data, channel), "0");
		if (languages.empty())
			languages = "[]";
		return "{\"0\":" + std::string(languages) + ",\"1\":" + Repeated(JsonText::Elements(languages).size(), "0") +
		       '}';
	};
	return R"({"0":0,"1":0,"2":0,"3":"","4":"","5":)" + nothingNew("2") + ",\"6\":" + nothingNew("3") + '}';
}

std::string Answers::GetEventListEx(Call&) {
	return R"({"0":[]})";
}
