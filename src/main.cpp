#include "app/battle_run.h"
#include "app/demo.h"
#include "app/frame_table.h"
#include "app/long_run.h"
#include "app/scenes.h"
#include "app/snapshots.h"
#include "app/taps.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "engine/layouts.h"
#include "foundation/locale.h"
#include "net/server_address.h"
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

constexpr const char* help = R"(./play                     plays the game
./play --shot FILE         draws one picture of it, without a display
    --window NAME          with this window open
    --tap NAMES            of the running game, after these buttons have been tapped: guest,touchToStart
    --size 1080x2280       on a screen of this size; 720x1280 unless told otherwise
    --seconds N            so many seconds later; 0.55 unless told otherwise
./play --shots FOLDER      draws every window and everything else that the game can show, a picture for each, and
                           names what it shows without a rule of assets/art
    --size 1080x2280       on a screen of this size
    --safe 90,60           with so many px at the top and at the bottom that a notch and the system's bar take
./play --frames            writes how high the frames of the layouts are on a screen of 720x1280 into the assets, for
                           taller ones; after a change of the layouts
./play --new-player        starts on the main screen with a new player, who is not signed in and not saved
./play --headless          lets the game run by itself without drawing, as fast as it goes
    --hours N              so many hours of game time; 1 unless told otherwise
    --seed N               with this chance: the same number gives the same run
./play --battle MODE       one battle without the rest of the game: Stage, PvP, Dungeon, PersonalRaid and so on. With
                           --headless it prints who wins, how long that takes and who has done what, and ends
    --teams FILE           between these sides; assets/teams.txt unless told otherwise, which explains itself
    --stage N              against monsters of this stage, and bosses of a level to match; 30 unless told otherwise
    --region NAME          in Forest, Desert, IceKingdom, Hellfire, Dark or Heaven
    --seconds N            for so long at most; 600 unless told otherwise

Each of them takes --language CODE, such as ko, en or de, and --server ADDRESS for another server than the game's own.
)";

struct Options {
	std::string shot;
	std::string shots;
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
	double hours = 1;
	uint64_t seed = 0;
	bool seeded = false;
};

template<class T>
T ToNumber(std::string_view option, std::string_view text) {
	T number{};
	const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
	if (error != std::errc() || end != text.data() + text.size())
		throw std::invalid_argument(std::string(option) + " takes a number, not \"" + std::string(text) + "\"");
	return number;
}

std::pair<int, int> ToPair(std::string_view option, std::string_view text, char between) {
	const size_t middle = std::min(text.find(between), text.size());
	return {ToNumber<int>(option, text.substr(0, middle)),
	        ToNumber<int>(option, text.substr(std::min(middle + 1, text.size())))};
}

Options Read(int count, char** arguments) {
	Options options;
	for (int i = 1; i < count; i++) {
		const std::string_view option = arguments[i];
		const auto value = [&]() -> std::string_view {
			if (i + 1 >= count)
				throw std::invalid_argument(std::string(option) + " needs a value");
			return arguments[++i];
		};
		if (option == "--shot") {
			options.shot = value();
		} else if (option == "--shots") {
			options.shots = value();
		} else if (option == "--frames") {
			options.frames = true;
		} else if (option == "--new-player") {
			options.newPlayer = true;
		} else if (option == "--window") {
			options.window = value();
		} else if (option == "--tap") {
			options.taps = value();
		} else if (option == "--battle") {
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
			std::tie(options.notch, options.bar) = ToPair(option, value(), ',');
			if (options.notch < 0 || options.bar < 0 || options.notch > 400 || options.bar > 400)
				throw std::invalid_argument("--safe takes two heights between 0 and 400");
		} else if (option == "--size") {
			std::tie(options.width, options.height) = ToPair(option, value(), 'x');
			if (options.width < 90 || options.height < 160 || options.width > 8192 || options.height > 8192)
				throw std::invalid_argument("--size takes a size between 90x160 and 8192x8192");
		} else if (option == "--headless") {
			options.headless = true;
		} else if (option == "--hours") {
			options.hours = ToNumber<double>(option, value());
		} else if (option == "--seed") {
			options.seed = ToNumber<uint64_t>(option, value());
			options.seeded = true;
		} else if (option == "--help") {
			fputs(help, stdout);
			exit(0);
		} else {
			throw std::invalid_argument("there is no option " + std::string(option) + "; --help lists them");
		}
	}
	return options;
}

void FitScreen(const Options& options) {
	Screen& screen = Game::Current().screen;
	screen.FitInto(options.width, options.height);
	screen.safeArea.y = float(options.bar);
	screen.safeArea.height -= float(options.notch + options.bar);
}

void ChooseServer(const Options& options) {
	ServerAddress& address = ServerAddress::Current();
	if (options.server.empty())
		address.UseLocalServer(Folders::Data() / "server", options.headless);
	else
		address.BASE_SERVER_URL = address.PATCH_URL = options.server;
}

void TakePicture(const Options& options) {
	Game& game = Game::Current();
	game.clock.MoveByHand(std::time(nullptr));
	Snapshot snapshot(options.width, options.height);
	if (options.newPlayer) {
		Scenes::StartWithNewPlayer();
	} else if (options.taps.empty()) {
		Demo::Build(options.battle);
	} else {
		ChooseServer(options);
		Scenes::Start();
	}
	Taps::TapAll(options.taps);
	if (!options.window.empty())
		Demo::Open(options.window);
	game.Run(options.seconds.value_or(0.55f));
	// Pictures that move are drawn twice: what keeps its size is drawn sharp from the second time on.
	snapshot.Take();
	if (!snapshot.Take().SavePng(options.shot))
		throw std::runtime_error("the picture cannot be written to " + options.shot);
	printf("The picture is in %s\n", options.shot.c_str());
}

void RunByItself(const Options& options) {
	Game& game = Game::Current();
	game.clock.MoveByHand(std::time(nullptr));
	if (options.onlyBattle) {
		const BattleRun& run = BattleRun::Start(options.battle);
		for (float time = 0; time < options.seconds.value_or(600) && !run.IsFinished(); time++)
			game.Run(1);
		fputs(run.GetResult().c_str(), stdout);
		return;
	}
	ChooseServer(options);
	// How long the server takes to start is no part of the game.
	while (!ServerAddress::Current().IsReady())
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
	Scenes::Start();
	LongRun().Play(options.hours);
}

} // namespace

int main(int count, char** arguments) {
	try {
		const Options options = Read(count, arguments);
		Game game;
		FitScreen(options);
		if (options.seeded)
			game.random.Seed(options.seed);
		if (!options.language.empty())
			Locale::SetLanguage(options.language);
		if (!options.shots.empty()) {
			game.clock.MoveByHand(std::time(nullptr));
			Locale::MakeUpMissingTexts();
			Snapshots::Take(options.shots, options.width, options.height);
		} else if (options.frames) {
			game.clock.MoveByHand(std::time(nullptr));
			FrameTable::Write();
		} else if (!options.shot.empty()) {
			Locale::MakeUpMissingTexts();
			TakePicture(options);
		} else if (options.headless) {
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
			if (options.onlyBattle)
				Demo::Build(options.battle);
			else if (options.newPlayer)
				Scenes::StartWithNewPlayer();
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
