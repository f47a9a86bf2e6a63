/*
 * Reads the text of the server list, orders the servers and picks one for the player. The text
 * gives either the end of a maintenance or entries parted by bars, with fields parted by commas.
 * The two Choose functions expect a list that SortServers has ordered, since they look at its
 * first element.
 */
#include "flow/server_list.h"

#include "data/place_names.h"
#include "engine/game.h"
#include "foundation/seeded_random.h"
#include "foundation/time.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

namespace {

// Keeps empty parts: "a,,b" gives three, and an empty text gives one. The parts are views, so the
// text must outlive them.
std::vector<std::string_view> Split(std::string_view text, char sign) {
	std::vector<std::string_view> parts;
	for (size_t end; (end = text.find(sign)) != text.npos; text.remove_prefix(end + 1))
		parts.push_back(text.substr(0, end));
	parts.push_back(text);
	return parts;
}

int32_t ToNumber(std::string_view text) {
	int32_t number = 0;
	const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
	// The second test refuses trailing signs such as in "12x". An empty field or a number beyond
	// 32 bits fails by the first.
	if (error != std::errc() || end != text.data() + text.size())
		throw std::runtime_error("no number in the server list: " + std::string(text));
	return number;
}

MainServerInfo ReadServer(std::string_view entry) {
	const std::vector<std::string_view> fields = Split(entry, ',');
	if (fields.size() < 5)
		throw std::runtime_error("an entry of the server list is too short: " + std::string(entry));
	MainServerInfo server;
	server.serverNo = ToNumber(fields[0]);
	server.serverName = Util::GetMainServerName(server.serverNo);
	server.isNewServer = ToNumber(fields[1]) != 0;
	server.isEventServer = ToNumber(fields[2]) != 0;
	server.accountCount = ToNumber(fields[3]);
	server.lastLoginDate = fields[4];
	return server;
}

} // namespace

ServerListReply Util::ReadServerList(const std::string& text) {
	ServerListReply reply;
	if (const size_t mark = text.find('@'); mark != text.npos) {
		reply.maintenance = true;
		reply.maintenanceEnd = Split(text, '@')[1];
		DropUnreadableTime(reply.maintenanceEnd);
		return reply;
	}
	// Whatever follows a '#' is dropped; without one the whole text counts. An empty text or a bar
	// at the end makes an empty entry, and ReadServer throws.
	for (const std::string_view entry : Split(std::string_view(text).substr(0, text.find('#')), '|'))
		reply.servers.push_back(ReadServer(entry));
	return reply;
}

void Util::SortServers(std::vector<MainServerInfo>& servers) {
	// The stable sort below keeps this order among equals, so the shuffle has to come first.
	Shuffle(servers, Game::Current().random.Range(0, 9999));
	const auto lastLogin = [](const MainServerInfo& server) {
		// A missing or unreadable date counts as the earliest, which puts such servers behind
		// those with a known login.
		return TryDateTimeParse(server.lastLoginDate).value_or(DateTime::min());
	};
	std::ranges::stable_sort(servers, [&](const MainServerInfo& a, const MainServerInfo& b) {
		if (lastLogin(a) != lastLogin(b))
			return lastLogin(a) > lastLogin(b);
		if (a.accountCount != b.accountCount)
			return a.accountCount > b.accountCount;
		// Servers without accounts go by falling number, 7 before 5. Those with the same login and
		// the same count above zero stay as shuffled.
		return a.accountCount == 0 && a.serverNo > b.serverNo;
	});
}

int32_t Util::ChooseFirstServer(const std::vector<MainServerInfo>& sorted) {
	const MainServerInfo& first = sorted.at(0);
	// If the best server has neither an account nor the mark of a new one, chance picks from the
	// whole list. An empty list has already thrown at `at(0)`.
	if (first.accountCount > 0 || first.isNewServer)
		return first.serverNo;
	return sorted[size_t(Game::Current().random.Range(0, int(sorted.size())))].serverNo;
}

int32_t Util::ChooseInsteadOf(int32_t goneServer, const std::vector<MainServerInfo>& sorted) {
	const int32_t moved = GetMovedServer(goneServer);
	return IsListed(moved, sorted) ? moved : ChooseFirstServer(sorted);
}

bool Util::IsListed(int32_t server, const std::vector<MainServerInfo>& servers) {
	return std::ranges::find(servers, server, &MainServerInfo::serverNo) != servers.end();
}

int32_t Util::GetMovedServer(int32_t mainServer) {
	// 7 gives 1 and 17 gives 20, while 1, 20 and higher numbers stay. A second call therefore
	// changes nothing.
	if (mainServer >= 2 && mainServer <= 15)
		return 1;
	return mainServer >= 16 && mainServer <= 19 ? 20 : mainServer;
}
