/*
 * Turns the command line into one way of running the game. The options are read first; then the
 * game is built, fitted to the wanted screen and given its seed and language, before any scene
 * exists. After that one branch runs: pictures, text check, translator's file, frame table, a run
 * without display, or the window. An exception on any of these ways ends in the handler at the
 * bottom, which prints it and gives exit code 1.
 */
#include "engine/files.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "engine/layouts.h"
#include "flow/scenes.h"
#include "foundation/locale.h"
#include "foundation/time.h"
#include "net/server_address.h"
#include "tools/battle_run.h"
#include "tools/frame_table.h"
#include "tools/long_run.h"
#include "tools/online_run.h"
#include "tools/sample_game.h"
#include "tools/server_control.h"
#include "tools/snapshots.h"
#include "tools/taps.h"
#include "tools/text_faults.h"
#include "tools/translator_file.h"
#include "view/display.h"

#include <charconv>
#include <cstdio>
#include <ctime>
#include <exception>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <tuple>

namespace {

// In seconds since 1970, this is 08:00 UTC on that day.
constexpr int64_t firstDay = 1'767'600'000; // 2026-01-05, a Monday

// An empty text or optional stands for an option that was not given, so an empty value counts as
// none. When an option is repeated, the later value replaces the earlier one.
struct Options {
	std::string shot;
	std::string shots;
	bool texts = false;
	std::string translated;
	std::string window;
	std::string taps;
	BattleSetup battle;
	bool onlyBattle = false;
	std::optional<float> seconds;
	std::string language;
	std::string server;
	int width = 720;
	int height = 1280;
	int notch = 0;
	int bar = 0;
	bool frames = false;
	bool newPlayer = false;
	bool headless = false;
	int onlineDays = 0;
	double hours = 1;
	// `seeded` tells a wanted seed of 0 from no seed, as the number alone could not.
	uint64_t seed = 0;
	bool seeded = false;
};

// The whole text has to be the number: the end pointer is compared as well, so "12px" fails like
// an empty text or a value too large for `T`. The option's name is only there for the message.
template<class T>
T ToNumber(std::string_view option, std::string_view text) {
	T number{};
	const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
	if (error != std::errc() || end != text.data() + text.size())
		throw std::invalid_argument(std::string(option) + " takes a number, not \"" + std::string(text) + "\"");
	return number;
}

// "720x1280" is cut at place 3 into 720 and 1280. Without the separator `middle` becomes the
// length of the text, the second half is empty, and ToNumber throws. Both uses of `min` keep
// `substr` from a start beyond the end.
std::pair<int, int> ToPair(std::string_view option, std::string_view text, char between) {
	const size_t middle = std::min(text.find(between), text.size());
	return {ToNumber<int>(option, text.substr(0, middle)),
	        ToNumber<int>(option, text.substr(std::min(middle + 1, text.size())))};
}

Options Read(int count, char** arguments) {
	Options options;
	for (int i = 1; i < count; i++) {
		const std::string_view option = arguments[i];
		// Moves `i` on to the value, so that the loop does not read it as an option. Call it once
		// for each value; a second call would take the next argument too.
		const auto value = [&]() -> std::string_view {
			if (i + 1 >= count)
				throw std::invalid_argument(std::string(option) + " needs a value");
			return arguments[++i];
		};
		if (option == "--shot") {
			options.shot = value();
		} else if (option == "--shots") {
			options.shots = value();
		} else if (option == "--texts") {
			options.texts = true;
		} else if (option == "--translate") {
			options.translated = value();
		} else if (option == "--frames") {
			options.frames = true;
		} else if (option == "--new-player") {
			options.newPlayer = true;
		} else if (option == "--window") {
			options.window = value();
		} else if (option == "--tap") {
			options.taps = value();
		} else if (option == "--battle") {
			// An unknown name turns into `Max`, and so does the name "Max" itself; both are
			// refused below.
			options.battle.gameType = EnumValue<eGameType>(value()).value_or(eGameType::Max);
			options.onlyBattle = true;
			if (options.battle.gameType == eGameType::Max)
				throw std::invalid_argument("--battle takes a mode such as Stage, PvP or Dungeon");
		} else if (option == "--teams") {
			options.battle.teams = value();
		} else if (option == "--stage") {
			options.battle.stage = std::max(ToNumber<int32_t>(option, value()), 1);
		} else if (option == "--region") {
			const std::optional<eStageMode> region = EnumValue<eStageMode>(value());
			if (!region)
				throw std::invalid_argument("--region takes one such as Forest, Desert or Heaven");
			options.battle.region = *region;
		} else if (option == "--seconds") {
			options.seconds = ToNumber<float>(option, value());
		} else if (option == "--language") {
			options.language = value();
		} else if (option == "--server") {
			options.server = value();
			if (!Util::IsSafeAddress(options.server))
				throw std::invalid_argument("--server takes an address with https, or one of this machine with http");
		} else if (option == "--safe") {
			// "40,20" gives a notch of 40 and a bar of 20.
			std::tie(options.notch, options.bar) = ToPair(option, value(), ',');
			if (options.notch < 0 || options.bar < 0 || options.notch > 400 || options.bar > 400)
				throw std::invalid_argument("--safe takes two heights between 0 and 400");
		} else if (option == "--size") {
			std::tie(options.width, options.height) = ToPair(option, value(), 'x');
			if (options.width < 90 || options.height < 160 || options.width > 8192 || options.height > 8192)
				throw std::invalid_argument("--size takes a size between 90x160 and 8192x8192");
		} else if (option == "--headless") {
			options.headless = true;
		} else if (option == "--online") {
			// Counts as seeded even without --seed, which then leaves the seed at 0. The order of
			// the two options makes no difference.
			options.onlineDays = std::max(ToNumber<int>(option, value()), 1);
			options.seeded = true;
		} else if (option == "--hours") {
			options.hours = ToNumber<double>(option, value());
		} else if (option == "--seed") {
			options.seed = ToNumber<uint64_t>(option, value());
			options.seeded = true;
		} else if (option == "--help") {
			// Ends the program while the arguments are still being read, so options after it are
			// not looked at. If the help file cannot be read, nothing is printed and the exit code
			// is still 0.
			fputs(Files::Read(Folders::Assets() / "help.txt").value_or("").c_str(), stdout);
			exit(0);
		} else {
			throw std::invalid_argument("there is no option " + std::string(option) + "; --help lists them");
		}
	}
	return options;
}

// Has to come after the game is built, and the safe area after FitInto, since its height is
// reduced from what is there. A notch of 40 and a bar of 20 start the area at 20 and make it 60
// lower.
void FitScreen(const Options& options) {
	Screen& screen = Game::Current().screen;
	screen.FitInto(options.width, options.height);
	screen.safeArea.y = float(options.bar);
	screen.safeArea.height -= float(options.notch + options.bar);
}

// Reads the data folder at the moment of the call, so a run that changes this folder must do so
// before.
void ChooseServer(const Options& options) {
	ServerAddress& address = ServerAddress::Current();
	if (options.server.empty())
		address.UseLocalServer(Folders::Data() / "server", options.headless || options.onlineDays > 0);
	else
		address.BASE_SERVER_URL = address.PATCH_URL = options.server;
}

// The scene comes from one of three sources: a new player, the sample game, or, when there are
// taps, a real start with a server. A new player goes before taps, which are then made in that
// scene. The window opens after the taps, and the game runs on a little before the picture is
// drawn.
void TakePicture(const Options& options) {
	Game& game = Game::Current();
	game.clock.MoveByHand(std::time(nullptr));
	Snapshot snapshot(options.width, options.height);
	if (options.newPlayer) {
		Scenes::StartWithNewPlayer(true);
	} else if (options.taps.empty()) {
		SampleGame::Build(options.battle);
	} else {
		ChooseServer(options);
		Scenes::Start();
	}
	Taps::TapAll(options.taps);
	if (!options.window.empty())
		SampleGame::Open(options.window);
	game.Run(options.seconds.value_or(0.55f));
	// Pictures that move are drawn twice: what keeps its size is drawn sharp from the second time on.
	snapshot.Take();
	if (!snapshot.Take().SavePng(options.shot))
		throw std::runtime_error("the picture cannot be written to " + options.shot);
	printf("The picture is in %s\n", options.shot.c_str());
}

// Plays a battle, a number of online days or some hours, with the clock moved by hand. A battle
// alone returns before any server is chosen.
void RunByItself(const Options& options) {
	Game& game = Game::Current();
	game.clock.MoveByHand(std::time(nullptr));
	if (options.onlyBattle) {
		const BattleRun& run = BattleRun::Start(options.battle);
		// Goes in whole seconds: a limit of 2.5 allows three steps, at 0, 1 and 2. When the time
		// is over first, the result is printed as it stands then.
		for (float time = 0; time < options.seconds.value_or(600) && !run.IsFinished(); time++)
			game.Run(1);
		fputs(run.GetResult().c_str(), stdout);
		return;
	}
	if (options.onlineDays > 0) {
		// In a world of its own, which nobody needs afterwards.
		const std::filesystem::path folder = Folders::Data() / "online";
		// The old world goes before the new folder is set, so an online run starts without a
		// "server" folder and counts as new below.
		std::filesystem::remove_all(folder);
		Folders::SetData(folder);
	}
	// Must be asked before ChooseServer, which hands this very folder to the local server.
	const bool isNewWorld = !std::filesystem::exists(Folders::Data() / "server");
	ChooseServer(options);
	// How long the server takes to start is no part of the game.
	while (!ServerAddress::Current().IsReady())
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
	ServerControl::Do("clock", R"({"hold": true})");
	// The server gets the lower 32 bits only: a seed of 4294967297 reaches it as 1, while the
	// game's own random numbers start from the whole.
	if (options.seeded)
		ServerControl::Do("seed", R"({"seed": )" + std::to_string(uint32_t(options.seed)) + '}');
	// Where nobody has played, the same people live on the same day.
	const bool isSameDay = options.seeded && isNewWorld && options.server.empty();
	// Game and server have to be set to the same day. In other cases the game keeps the present
	// time from above.
	if (isSameDay) {
		game.clock.MoveByHand(firstDay);
		ServerControl::Do("clock",
		                  R"({"time": ")" + Util::ToTimeText(DateTime(std::chrono::seconds(firstDay))) + "\"}");
	}
	if (options.onlineDays > 0) {
		OnlineRun().Play(options.onlineDays);
		return;
	}
	Scenes::Start();
	LongRun().Play(options.hours);
	// Only the long run comes here; the online run and the battle have returned before.
	if (isSameDay)
		ServerControl::Do("clock", "{}");
}

} // namespace

// When several ways are asked for, the first in the chain wins: --shots goes before --texts, and
// --shot before --headless.
int main(int count, char** arguments) {
	try {
		const Options options = Read(count, arguments);
		Game game;
		FitScreen(options);
		// Before any scene is built, so that what is drawn for it already follows the seed.
		if (options.seeded)
			game.random.Seed(options.seed);
		if (!options.language.empty())
			Locale::SetLanguage(options.language);
		if (!options.shots.empty()) {
			game.clock.MoveByHand(std::time(nullptr));
			Snapshots::Take(options.shots, options.width, options.height);
		} else if (options.texts) {
			game.clock.MoveByHand(std::time(nullptr));
			PrintTextFaults(options.language, options.width, options.height);
		} else if (!options.translated.empty()) {
			TranslatorFile::Write(options.translated);
		} else if (options.frames) {
			game.clock.MoveByHand(std::time(nullptr));
			FrameTable::Write();
		} else if (!options.shot.empty()) {
			TakePicture(options);
		} else if (options.headless || options.onlineDays > 0) {
			// The display is asked about only when no way without one was chosen, so those work on
			// a machine that has none.
			RunByItself(options);
		} else if (const std::string missing = Display::Missing(); !missing.empty()) {
			fprintf(
			    stderr,
			    "The game needs a display: %s.\nWithout one, two ways work: --shot FILE draws a picture, --headless "
			    "lets the game run by itself.\n",
			    missing.c_str());
			return 1;
		} else {
			Display display;
			ChooseServer(options);
			// With --battle the window shows the sample game even if --new-player is given too.
			if (options.onlyBattle)
				SampleGame::Build(options.battle);
			else if (options.newPlayer)
				Scenes::StartWithNewPlayer(true);
			else
				Scenes::Start();
			display.Run();
		}
		return 0;
	} catch (const std::exception& error) {
		fprintf(stderr, "Tamberlo: %s\n", error.what());
		return 1;
	}
}
