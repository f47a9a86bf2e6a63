/*
 * Runs the server program as a child process and starts it again when it ends. Poll drives
 * everything after the first start and has to be called regularly: it reads the line in which the
 * server reports its port, notices its end and keeps the time limits. Two pipes lead to the
 * child's standard input and output. A process of 0 means that no child runs, and the port
 * outlives a restart.
 */
#include "net/local_server.h"

#include "engine/log.h"

#include <charconv>
#include <csignal>
#include <cstring>
#include <stdexcept>
#include <thread>

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

constexpr int64_t startTime = 10 * Clock::ticksPerSecond;
constexpr int64_t pauseAfterFailedStart = Clock::ticksPerSecond;
constexpr std::string_view readyText = "ready ", failedText = "failed ";

// Beside the game's own program, or in the folder "server" beside or above it.
fs::path ProgramOfTheGame() {
	// From /opt/game/app the search tries /opt/game, /opt/game/server, /opt, /opt/server and so on
	// up to the root. The bare name comes last, and posix_spawn looks for it in the working
	// directory, not in PATH.
	for (fs::path place = fs::read_symlink("/proc/self/exe"); place.has_relative_path();) {
		place = place.parent_path();
		for (const fs::path& file : {place / "tamberlo-server", place / "server" / "tamberlo-server"})
			if (fs::is_regular_file(file))
				return file;
	}
	return "tamberlo-server";
}

// The server has a group of its own, which the terminal's keys do not reach, and hears no signal that ends a session:
// it has to answer the game's last save.
struct SpawnSettings {
	SpawnSettings() {
		sigset_t signals;
		sigemptyset(&signals);
		for (const int signal : {SIGINT, SIGTERM, SIGHUP})
			sigaddset(&signals, signal);
		posix_spawnattr_init(&value);
		posix_spawnattr_setflags(&value, POSIX_SPAWN_SETPGROUP | POSIX_SPAWN_SETSIGMASK);
		posix_spawnattr_setpgroup(&value, 0);
		// A blocked signal stays blocked in the program that is started, so the mask set here
		// holds there from its first moment.
		posix_spawnattr_setsigmask(&value, &signals);
	}
	~SpawnSettings() { posix_spawnattr_destroy(&value); }
	SpawnSettings(const SpawnSettings&) = delete;

	posix_spawnattr_t value;
};

void CloseFile(int& file) {
	if (file >= 0)
		close(file);
	// The -1 makes a second call harmless; without it a number that has since gone to another file
	// could be closed.
	file = -1;
}

} // namespace

LocalServer::LocalServer(fs::path data, fs::path program, bool withControl)
    : data(std::move(data)), program(program.empty() ? ProgramOfTheGame() : std::move(program)),
      withControl(withControl) {
	Start();
}

LocalServer::~LocalServer() {
	CloseFile(input);
	CloseFile(output);
	// Waits at most 200 times 10 ms, about two seconds, and then leaves even if the child still
	// runs.
	for (int wait = 0; wait < 200 && !HasEnded(); wait++)
		std::this_thread::sleep_for(std::chrono::milliseconds(10));
}

std::string LocalServer::Address() const {
	return port == 0 ? "" : "http://127.0.0.1:" + std::to_string(port);
}

void LocalServer::Poll() {
	const int64_t sinceStart = clock.Ticks() - startTicks;
	if (process == 0) {
		// StartAgainLater may put startTicks into the future, so the difference stays negative
		// until the pause is over.
		if (sinceStart >= 0)
			Start();
		return;
	}
	if (state == State::Starting)
		ReadLine();
	if (HasEnded()) {
		// The child may have written its line after the read above and before it ended, so the
		// pipe is read once more before it is closed.
		if (state == State::Starting)
			ReadLine(); // what it said last
		StartAgainLater("ended");
	} else if (state == State::Starting && sinceStart >= startTime) {
		kill(process, SIGKILL);
		// The killed child must be waited for, or it would remain as a zombie process.
		waitpid(process, nullptr, 0);
		process = 0;
		StartAgainLater("does not get ready");
	}
}

void LocalServer::Start() {
	state = State::Starting;
	fault = eServerFault::None;
	startTicks = clock.Ticks();
	line.clear();

	// The ends that stay here close by themselves in every other program that the game starts.
	int toServer[2], fromServer[2];
	if (pipe2(toServer, O_CLOEXEC) != 0)
		throw std::runtime_error("No pipe for the local server");
	if (pipe2(fromServer, O_CLOEXEC) != 0) {
		close(toServer[0]);
		close(toServer[1]);
		throw std::runtime_error("No pipe for the local server");
	}
	input = toServer[1];
	output = fromServer[0];
	// Without this, a read from a silent server would block Poll and its caller.
	fcntl(output, F_SETFL, O_NONBLOCK);

	posix_spawn_file_actions_t files;
	posix_spawn_file_actions_init(&files);
	// The copies made here do not close on exec, unlike the pipe ends themselves, so the child
	// keeps just its standard input and output.
	posix_spawn_file_actions_adddup2(&files, toServer[0], STDIN_FILENO);
	posix_spawn_file_actions_adddup2(&files, fromServer[1], STDOUT_FILENO);
	// The port is 0 at the first start. A restart asks for the port reported before, so that the
	// address already given out stays valid.
	std::string texts[] = {program.string(), "--data", data.string(), "--port", std::to_string(port), "--control"};
	char* arguments[] = {texts[0].data(), texts[1].data(), texts[2].data(),
	                     texts[3].data(), texts[4].data(), withControl ? texts[5].data() : nullptr,
	                     nullptr};
	const SpawnSettings settings;
	const int error = posix_spawn(&process, program.c_str(), &files, &settings.value, arguments, environ);
	posix_spawn_file_actions_destroy(&files);
	// These ends belong to the child; if they stayed open here, each restart would leave two more
	// files open.
	close(toServer[0]);
	close(fromServer[1]);
	if (error != 0) {
		// After a failed spawn the process number is undefined, and 0 makes Poll try again later.
		process = 0;
		StartAgainLater(strerror(error));
	}
}

void LocalServer::ReadLine() {
	char bytes[64];
	for (ssize_t count; (count = read(output, bytes, sizeof bytes)) > 0;)
		line.append(bytes, size_t(count));
	// A line may arrive in pieces, so the part without its end is kept for the next call.
	const size_t end = line.find('\n');
	if (end == line.npos)
		return;
	if (line.starts_with(failedText))
		fault = EnumValue<eServerFault>(std::string_view(line).substr(0, end).substr(failedText.size()))
		            .value_or(eServerFault::Other);
	if (!line.starts_with(readyText))
		return;
	int number = 0;
	std::from_chars(line.data() + readyText.size(), line.data() + end, number);
	// From "ready 8080" comes 8080; a line without a number leaves 0 and the state stays Starting.
	if (number == 0)
		return;
	port = number;
	state = State::Ready;
}

// One that never got ready has a lasting reason, which its own message names.
void LocalServer::StartAgainLater(const char* reason) {
	Log::Error("The local server " + program.string() + ": " + reason);
	CloseFile(input);
	CloseFile(output);
	// A server that was ready is started again at the next Poll, others after a second. This has
	// to come before the state is changed below.
	startTicks = clock.Ticks() + (state == State::Ready ? 0 : pauseAfterFailedStart);
	// With a port from an earlier start the state goes back to Starting; Failed is for a server
	// that never reported one. Poll tries again in both cases.
	state = port == 0 ? State::Failed : State::Starting;
	if (fault == eServerFault::None)
		fault = eServerFault::Other;
}

bool LocalServer::HasEnded() {
	// waitpid gives 0 while the child runs. Its number or an error both count as the end, and
	// clearing process keeps a later kill from reaching a reused number.
	if (process != 0 && waitpid(process, nullptr, WNOHANG) != 0)
		process = 0;
	return process == 0;
}
