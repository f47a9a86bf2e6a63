/*
 * Times requests that a signed-in player sends to a server process on this machine, from the
 * sending to the reply. SignedIn starts that server in a temporary folder, points the client at it
 * and plays frames until the player's data has loaded; its Call then sends one request and steps
 * the game until the answer is in. The benchmarks each build one SignedIn, prepare what they need
 * and repeat Call in the timed loop. Apart from the idle server, which is asked only to have its
 * memory read, a refused request ends the run with an error.
 */
#include "auction/auction_records.h"
#include "data/data_manager.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "guild/guild_battle_records.h"
#include "guild/guild_requests.h"
#include "modes/pvp_requests.h"
#include "net/local_server.h"
#include "net/server_address.h"
#include "net/www_manager.h"
#include "social/chat_requests.h"
#include "social/profile_record.h"
#include "social/ranking_records.h"
#include "tools/server_control.h"

#include <benchmark/benchmark.h>
#include <fstream>
#include <thread>

namespace {

struct TemporaryFolder {
	// The initializer of path runs before this body, although path is declared below it.
	TemporaryFolder() { Folders::SetData(path); }
	~TemporaryFolder() { std::filesystem::remove_all(path); }

	// The process id keeps the folders of two runs at the same time apart.
	const std::filesystem::path path =
	    std::filesystem::temp_directory_path() / ("tamberlo-bench-" + std::to_string(getpid()));
};

// A player who has signed in to the server on this machine. Frames wait for the replies.
class SignedIn {
public:
	SignedIn() {
		game.clock.MoveByHand(1'700'000'000);
		server.emplace(folder.path / "server", std::filesystem::path(), true);
		// Each round sleeps a millisecond, so that waiting does not take processor time from the
		// server that is starting.
		while (server->GetState() == LocalServer::State::Starting) {
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
			server->Poll();
		}
		// The address is asked for only once the start is over. Both URLs lead to the same server,
		// the second one under /s22.
		ServerAddress::Current().BASE_SERVER_URL = server->Address();
		ServerAddress::Current().SetServerURL(server->Address() + "/s22");
		WWWManager::Instance();
		DataManager::Instance().Init();
		// The data comes with replies, and those are taken in while the game steps. Any result
		// other than Loading ends the wait.
		while (DataManager::Instance().initLoadUserDataResult == eLoadingDataResult::Loading)
			game.Step(1.0f / 60);
	}

	// Sends a request and returns whether its result was 0. The -1 means that no reply has come
	// yet, so this relies on results of zero or more. The callback writes to locals of this call
	// by reference, which works because the call does not return before the callback has run.
	bool Call(eServerAPIType apiType, const std::string& data = {}, std::string* answer = nullptr) {
		int32_t result = -1;
		Link::Send(apiType, data, [&](const WWWResult& reply) {
			result = reply.result;
			if (answer)
				*answer = reply.data;
		});
		while (result < 0)
			game.Step(1.0f / 60);
		return result == 0;
	}

	// The order of these members matters. The folder sets the data path before the game is built,
	// and destruction runs backwards, so the server object is gone before its folder is deleted.
	TemporaryFolder folder;
	Game game;
	// Empty until the constructor's body fills it, which lets the clock be set first.
	std::optional<LocalServer> server;
};

void Request(benchmark::State& state, eServerAPIType apiType, const std::string& data) {
	SignedIn player;
	player.Call(apiType, data); // the first of its kind has to prepare things
	for (auto _ : state)
		if (!player.Call(apiType, data))
			return state.SkipWithError("the server refuses the request");
	// kIsRate divides by the measured time: 500 iterations in a quarter of a second show as 2,000
	// requests a second.
	state.counters["requests"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
// Real time, because the library otherwise goes by the processor time of this thread, which leaves
// out the work of the server's process.
BENCHMARK_CAPTURE(Request, ThatReads, eServerAPIType::JustCheckConnect, "")->UseRealTime();
BENCHMARK_CAPTURE(Request, ThatIsStored, eServerAPIType::AdLog, R"({"1":3})")->UseRealTime();

// -- among other people. They are to cost so many times what the first request above does.

template<class Sent>
void Ask(benchmark::State& state, const Sent& request, eServerAPIType apiType = Sent::api) {
	// The text is made once, ahead of the loop. The kind of request is the record's own api,
	// unless the caller names another, as PageOfLadder does.
	Request(state, apiType, Util::Serialize(request));
}

void Heartbeat(benchmark::State& state) { // 2
	Request(state, eServerAPIType::CheckConnect, "");
}
BENCHMARK(Heartbeat)->UseRealTime();
void NewMails(benchmark::State& state) { // 2
	Request(state, eServerAPIType::CheckMail, "");
}
BENCHMARK(NewMails)->UseRealTime();
void NewChat(benchmark::State& state) { // 2
	RequestNewChatClass request;
	request.communityLang = "EN";
	request.lastNormalChatInfo = request.lastWorldChatInfo = {{"EN", "KR"}, {1'000, 1'000}};
	Ask(state, request);
}
BENCHMARK(NewChat)->UseRealTime();
void NewResearch(benchmark::State& state) { // 2
	Request(state, eServerAPIType::CheckMyResearch, "");
}
BENCHMARK(NewResearch)->UseRealTime();
void NewEvents(benchmark::State& state) { // 2
	Request(state, eServerAPIType::GetEventListEx, "");
}
BENCHMARK(NewEvents)->UseRealTime();
void Profile(benchmark::State& state) { // 20
	Ask(state, RequestUserInfoClass{22, 2'200'005});
}
BENCHMARK(Profile)->UseRealTime();
void PageOfLadder(benchmark::State& state) { // 20
	Ask(state, RequestRankingClass{"", ePvPType::WorldNormal}, eServerAPIType::RankingList);
}
BENCHMARK(PageOfLadder)->UseRealTime();
void PageOfMarket(benchmark::State& state) { // 20
	Ask(state, RequestAuctionDataClass());
}
BENCHMARK(PageOfMarket)->UseRealTime();
void SearchForMatch(benchmark::State& state) { // 100
	Ask(state, RequestSearchPvPClass());
}
BENCHMARK(SearchForMatch)->UseRealTime();

// The first request after some time, which has to work out what happened.
void After(benchmark::State& state, int64_t seconds, eServerAPIType apiType, const std::string& data) {
	SignedIn player;
	// Not timed, so that the first timed request has only the seconds moved below to catch up
	// with, not the preparations too.
	player.Call(apiType, data);
	for (auto _ : state) {
		state.PauseTiming();
		ServerControl::MoveClock(seconds);
		state.ResumeTiming();
		if (!player.Call(apiType, data))
			return state.SkipWithError("the server refuses the request");
	}
}
BENCHMARK_CAPTURE(After, AnHourWorldLadder, 3'600, eServerAPIType::RankingList, R"({"1":9})")->UseRealTime(); // 100
// Thirty days are 2,592,000 seconds for each request. The fixed count keeps the library from
// choosing a larger one.
BENCHMARK_CAPTURE(After, ThirtyDaysHeartbeat, 30 * 86'400, eServerAPIType::CheckConnect, "")
    ->Iterations(5)
    ->UseRealTime(); // 2,000

// With the largest guild that takes everybody.
void InGuild(benchmark::State& state, eServerAPIType apiType, const std::string& data) { // 300
	SignedIn player;
	std::string list;
	player.Call(eServerAPIType::RequestGuildList, "{}", &list);
	GuildListInfoClass largest;
	// value() throws if the list cannot be read. The result has a name because the loop below
	// refers to its guildList, which has to outlive the loop.
	const auto guilds = Util::Deserialize<GuildListDataClass>(list).value();
	// Only a larger guild replaces the one found, so the first of equals stays. Of open guilds
	// with 12, 25 and 25 members and one of 30 that picks its members by hand, the first with 25
	// is taken.
	for (const GuildListInfoClass& guild : guilds.guildList)
		if (!guild.guildManualJoin && guild.guildMemberCount > largest.guildMemberCount)
			largest = guild;
	if (!player.Call(eServerAPIType::RequestGuildJoin, Util::Serialize(RequestGuildJoinClass{"", largest.no})))
		return state.SkipWithError("no guild takes the player");
	for (auto _ : state)
		if (!player.Call(apiType, data))
			return state.SkipWithError("the server refuses the request");
	// The count is from before the player joined, hence the one more.
	state.counters["members"] = largest.guildMemberCount + 1;
}
BENCHMARK_CAPTURE(InGuild, Army, eServerAPIType::RequestGuildArmy, "{}")->UseRealTime();
BENCHMARK_CAPTURE(InGuild, SearchForBattle, eServerAPIType::SearchGuildBattle, R"({"0":1})")->UseRealTime();

// -- saves

// A list of entries with ids, 2.5 KB each, of numbers that pack as badly as real ones.
std::string Entries(int count, Random& random) {
	// For two entries the text is [{"0":0,"1":[0,...]},{"0":1,"1":[0,...]}]. The 0 that opens each
	// inner list lets all 400 numbers after it be written with a comma in front.
	std::string list;
	for (int id = 0; id < count; id++) {
		list += (id ? "," : "") + std::string(R"({"0":)") + std::to_string(id) + R"(,"1":[0)";
		for (int i = 0; i < 400; i++)
			list += "," + std::to_string(random.Range(0, 100'000));
		list += "]}";
	}
	return "[" + list + "]";
}

void FullSave(benchmark::State& state) {
	SignedIn player;
	// Made once for all iterations: every run of the benchmark gets the same series, but each save
	// in it has new numbers.
	Random random(1);
	size_t size = 0;
	for (auto _ : state) {
		state.PauseTiming();
		SaveDataClass bundle;
		// Two lists of 108 entries at 2.5 KB come to about 540 KB. Making them takes place while
		// the timing is paused.
		bundle.parts[1] = Entries(108, random);
		bundle.parts[7] = Entries(108, random);
		const std::string text = Util::Serialize(bundle);
		size = text.size();
		state.ResumeTiming();
		if (!player.Call(eServerAPIType::SaveUserData, text))
			return state.SkipWithError("the server refuses the save");
	}
	state.counters["KB"] = double(size) / 1024;
}
BENCHMARK(FullSave)->UseRealTime()->Unit(benchmark::kMillisecond);

void IdleServer(benchmark::State& state) {
	SignedIn player;
	for (auto _ : state)
		player.Call(eServerAPIType::JustCheckConnect);
	// Linux tells the memory of a process here. The player has to be alive still, as the server
	// belongs to it.
	std::ifstream status("/proc/" + std::to_string(player.server->ProcessID()) + "/status");
	// Reads word by word. The number is taken only right after "VmRSS:", and 51,200 there gives 50
	// MB. If the file cannot be opened, the counter is left out.
	for (std::string word; status >> word;)
		if (double kilobytes = 0; word == "VmRSS:" && status >> kilobytes)
			state.counters["MB"] = kilobytes / 1024;
}
BENCHMARK(IdleServer)->Iterations(10)->UseRealTime();

} // namespace
