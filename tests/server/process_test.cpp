#include "tests/server/server_process.h"

#include "engine/log.h"
#include "tests/server/test_client.h"

#include <csignal>
#include <fstream>

namespace fs = std::filesystem;

namespace {

// The keeper starts the program without options of its own, so a test that needs one puts a script in its place.
fs::path ProgramWith(const fs::path& folder, const std::string& options) {
	const fs::path program = fs::read_symlink("/proc/self/exe").parent_path().parent_path() / "server/tamberlo-server";
	const fs::path script = folder / "program";
	std::ofstream(script) << "#!/bin/sh\nexec " << program.string() << " \"$@\" " << options << "\n";
	fs::permissions(script, fs::perms::owner_all);
	return script;
}

} // namespace

TEST(ServerProcess, GoesOnAfterAnyRequest) {
	TestFolder folder;
	ServerProcess server(folder.path);
	TestClient client([&](const std::string& path, const std::string& body) { return server.Post(path, body); });
	client.Load();
	const std::string good = ExtensionMethods::ToZipByte(R"({"Mode":"75","UserID":"device"})");
	const std::string page = "/s22/Server1.aspx";
	const auto works = [&] { return server.Post(page, good).status == 200; };
	EXPECT_TRUE(works());
	EXPECT_EQ(server.Post(page, good, "Content-Type: text/plain").status, 415);
	EXPECT_TRUE(works());
	EXPECT_EQ(server.Post(page, std::string(9 << 20, 'x')).status, 400);
	EXPECT_TRUE(works());
	// A web page that lets a name of its own lead to this machine.
	EXPECT_EQ(server.Post(page, good, "Host: game.example").status, 403);
	EXPECT_TRUE(works());
	EXPECT_EQ(server.Post("/control/clock", "", "X-Control: 1").status, 415);
	EXPECT_EQ(server.Post("/files/Windows/catalog.json", "").status, 404);

	// A long reply comes packed.
	std::string text(5000, 'a');
	EXPECT_EQ(client.Save({{7, "[\"" + text + "\"]"}}), 200);
	EXPECT_EQ(client.Load()[7], "[\"" + text + "\"]");
	EXPECT_EQ(fs::status(folder.path / "game.db").permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

TEST(ServerProcess, TakesOrdersOfTestsAlone) {
	TestFolder folder;
	ServerProcess server(folder.path, ProgramWith(folder.path, "--control"));
	TestClient client([&](const std::string& path, const std::string& body) { return server.Post(path, body); });
	client.Load();
	EXPECT_EQ(server.Post("/control/clock", "{}", "Content-Type: application/octet-stream").status, 403);
	EXPECT_EQ(server.Post("/control/clock", R"({"time":"2030-01-01 10:00:00"})", "X-Control: 1").text,
	          "2030-01-01 10:00:00");

	// Stored, but the player never hears of it. The HTTP client asks a second time by itself.
	EXPECT_EQ(server.Post("/control/fault", R"({"api":6,"count":2,"close":true,"after":true})", "X-Control: 1").status,
	          200);
	client.sendsAgain = false;
	EXPECT_EQ(client.Save({{7, "[1]"}}), 0);
	EXPECT_TRUE(client.missedReply);
	EXPECT_EQ(client.Load()[7], "[1]");
}

TEST(ServerProcess, RunsAsLongAsTheGame) {
	TestFolder folder;
	int process = 0;
	{
		ServerProcess server(folder.path);
		process = server.keeper.ProcessID();
		const std::string address = server.keeper.Address();
		EXPECT_EQ(kill(process, SIGKILL), 0);
		while (server.keeper.ProcessID() == process)
			server.keeper.Poll();
		server.WaitForStart();
		process = server.keeper.ProcessID();
		EXPECT_EQ(server.keeper.Address(), address);
	}
	EXPECT_NE(kill(process, 0), 0);

	Log::SetPrinting(false);
	EXPECT_EQ(ServerProcess(folder.path, "/nowhere/tamberlo-server").keeper.GetState(), LocalServer::State::Failed);
	Log::SetPrinting(true);
}

// Ctrl+C, the end of a desktop's session and a closed terminal reach all processes, but the last save is still to come.
TEST(ServerProcess, OutlivesWhatEndsTheGame) {
	TestFolder folder;
	ServerProcess server(folder.path);
	TestClient client([&](const std::string& path, const std::string& body) { return server.Post(path, body); });
	client.Load();
	const int process = server.keeper.ProcessID();
	EXPECT_EQ(getpgid(process), process);
	for (const int signal : {SIGINT, SIGTERM, SIGHUP})
		EXPECT_EQ(kill(process, signal), 0);
	EXPECT_EQ(client.Save({{7, "[1]"}}), 200);
	EXPECT_EQ(server.keeper.ProcessID(), process);
}

TEST(ServerProcess, SaysWhyItCannotStart) {
	Log::SetPrinting(false);
	const auto wait = [](LocalServer& server) {
		do
			server.Poll();
		while (server.GetState() == LocalServer::State::Starting);
		return server.GetFault();
	};
	TestFolder folder;
	std::ofstream(folder.path / "file");
	LocalServer inAFile(folder.path / "file");
	EXPECT_EQ(wait(inAFile), eServerFault::NotWritable);

	std::optional<LocalServer> first(std::in_place, folder.path);
	EXPECT_EQ(wait(*first), eServerFault::None);
	LocalServer second(folder.path);
	EXPECT_EQ(wait(second), eServerFault::InUse);
	// The second game goes on as soon as the first one is closed.
	first.reset();
	while (second.GetState() != LocalServer::State::Ready)
		second.Poll();

	TestFolder damaged;
	std::ofstream(damaged.path / "game.db") << std::string(5000, 'x');
	LocalServer unreadable(damaged.path);
	EXPECT_EQ(wait(unreadable), eServerFault::Damaged);
	Log::SetPrinting(true);
}
