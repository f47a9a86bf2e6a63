#include "data/data_manager.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "net/local_server.h"
#include "net/server_address.h"
#include "net/www_manager.h"

#include <benchmark/benchmark.h>
#include <fstream>
#include <thread>

namespace {

struct TemporaryFolder {
	TemporaryFolder() { Folders::SetData(path); }
	~TemporaryFolder() { std::filesystem::remove_all(path); }

	const std::filesystem::path path =
	    std::filesystem::temp_directory_path() / ("tamberlo-bench-" + std::to_string(getpid()));
};

// A player who has signed in to the server on this machine. Frames wait for the replies.
class SignedIn {
public:
	SignedIn() {
		game.clock.MoveByHand(1'700'000'000);
		server.emplace(folder.path / "server");
		while (server->GetState() == LocalServer::State::Starting) {
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
			server->Poll();
		}
		ServerAddress::Current().SetServerURL(server->Address() + "/s22");
		WWWManager::Instance();
		DataManager::Instance().Init();
		while (DataManager::Instance().initLoadUserDataResult == eLoadingDataResult::Loading)
			game.Step(1.0f / 60);
	}

	bool Call(eServerAPIType apiType, const std::string& data = {}) {
		int32_t result = -1;
		Link::Send(apiType, data, [&](const WWWResult& reply) { result = reply.result; });
		while (result < 0)
			game.Step(1.0f / 60);
		return result == 0;
	}

	TemporaryFolder folder;
	Game game;
	std::optional<LocalServer> server;
};

void Request(benchmark::State& state, eServerAPIType apiType, const std::string& data) {
	SignedIn player;
	for (auto _ : state)
		if (!player.Call(apiType, data))
			return state.SkipWithError("the server refuses the request");
	state.counters["requests"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK_CAPTURE(Request, ThatReads, eServerAPIType::JustCheckConnect, "")->UseRealTime();
BENCHMARK_CAPTURE(Request, ThatIsStored, eServerAPIType::AdLog, R"({"1":3})")->UseRealTime();

// A list of entries with ids, 2.5 KB each, of numbers that pack as badly as real ones.
std::string Entries(int count, Random& random) {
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
	Random random(1);
	size_t size = 0;
	for (auto _ : state) {
		state.PauseTiming();
		SaveDataClass bundle;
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
	std::ifstream status("/proc/" + std::to_string(player.server->ProcessID()) + "/status");
	for (std::string word; status >> word;)
		if (double kilobytes = 0; word == "VmRSS:" && status >> kilobytes)
			state.counters["MB"] = kilobytes / 1024;
}
BENCHMARK(IdleServer)->Iterations(10)->UseRealTime();

} // namespace
