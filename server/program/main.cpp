#include "engine/clock.h"
#include "engine/folders.h"
#include "net/local_server.h"
#include "server/control.h"
#include "server/game_server.h"
#include "server/program/http_server.h"

#include <cstdio>
#include <cstdlib>
#include <random>
#include <string_view>
#include <thread>

#include <malloc.h>
#include <sys/stat.h>
#include <unistd.h>

namespace {

struct Options {
	std::filesystem::path data;
	int port = 0;
	bool control = false;
	bool stay = false;
};

Options ReadOptions(int count, char** arguments) {
	Options options;
	for (int i = 1; i < count; i++) {
		const std::string_view option = arguments[i];
		const bool hasValue = i + 1 < count;
		if (option == "--data" && hasValue)
			options.data = arguments[++i];
		else if (option == "--port" && hasValue)
			options.port = std::atoi(arguments[++i]);
		else if (option == "--control")
			options.control = true;
		else if (option == "--stay")
			options.stay = true;
		else
			throw std::runtime_error("usage: tamberlo-server [--data DIR] [--port N] [--control] [--stay]");
	}
	if (options.data.empty())
		options.data = Folders::Data() / "server";
	return options;
}

// The game holds the input open for as long as it runs.
void WaitForEndOfInput() {
	char bytes[256];
	while (read(STDIN_FILENO, bytes, sizeof bytes) > 0) {
	}
}

// One request is answered after the other, and some replies take megabytes. Their memory is kept for the next one:
// fresh memory costs as much as what is written into it.
void KeepMemory() {
	constexpr int kept = 8 << 20;
	mallopt(M_ARENA_MAX, 1);
	mallopt(M_MMAP_THRESHOLD, kept);
	mallopt(M_TRIM_THRESHOLD, kept);
}

} // namespace

int main(int count, char** arguments) {
	try {
		KeepMemory();
		const Options options = ReadOptions(count, arguments);
		umask(077);
		Clock clock;
		std::random_device device;
		std::optional<GameServer> server(std::in_place, options.data, clock, [&device] { return device(); });
		// A world under control belongs to a run or a test. When the power fails it may lose what was done last, but
		// its tables stay whole, and no request waits for the disk.
		if (options.control)
			server->GetDatabase().Run("PRAGMA synchronous = NORMAL");
		server->faults.wait = [](int milliseconds) {
			std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
		};
		Control control(*server);
		HttpServer http(*server, options.control ? &control : nullptr, options.port);
		printf("ready %d\n", http.Port());
		fflush(stdout);

		std::thread listening([&http] { http.Listen(); });
		if (options.stay)
			listening.join();
		else
			WaitForEndOfInput();
		http.Finish();
		server.reset();
		std::_Exit(EXIT_SUCCESS); // the connections' threads still wait for clients
	} catch (const StartError& error) {
		printf("failed %s\n", std::string(EnumName(error.fault)).c_str());
		fprintf(stderr, "tamberlo-server: %s\n", error.what());
	} catch (const std::exception& error) {
		fprintf(stderr, "tamberlo-server: %s\n", error.what());
	}
	return EXIT_FAILURE;
}
