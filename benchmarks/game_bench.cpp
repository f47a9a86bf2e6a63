#include "allocations.h"
#include "battle/unit_manager.h"
#include "data/game_flow.h"
#include "data/habit.h"
#include "data/my_player.h"
#include "data/pooling_manager.h"
#include "engine/camera.h"
#include "engine/folders.h"
#include "engine/http.h"
#include "flow/game_manager.h"
#include "flow/scenes.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "guide/mission_data.h"
#include "net/server_address.h"
#include "nodes.h"
#include "shop/attendance_manager.h"
#include "tools/long_run.h"
#include "tools/server_control.h"
#include "tools/taps.h"
#include "ui/default_ui_manager.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"
#include "ui/power_saving.h"
#include "view/display.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
#include <filesystem>
#include <malloc.h>
#include <unistd.h>

// The whole game with its server, as somebody plays it.

namespace {

constexpr float windowPatience = 6; // milliseconds of a frame for its pictures, as the game's window has it

double Megabytes() {
	return double(mallinfo2().uordblks) / (1 << 20);
}

class Played {
public:
	Played() {
		Folders::SetData(folder);
		game.clock.MoveByHand(1'700'000'000);
		game.random.Seed(1);
		ServerAddress::Current().UseLocalServer(folder / "server", true);
		Scenes::Start();
		Taps::TapAll("guest,touchToStartContainer");
		for (const GameState& state = GameState::Current(); !state.allInited; framesToStart++)
			Step();
		Mine<MissionData>().PassAllMission();
		// The game stands still until the gift of the day is taken.
		Mine<AttendanceManager>().SetCliamed();
	}
	~Played() {
		UnitManager::Instance().DestroyAll();
		std::filesystem::remove_all(folder);
	}

	void Step() {
		game.clock.Advance(1.0 / 60);
		game.Step(1.0f / 60);
	}
	// The server's clock goes along; its own requests do not count.
	void PlayMinute() {
		const int64_t before = Http::SentRequests();
		for (int i = 0; i < 60 * 60; i++)
			Step();
		requests += Http::SentRequests() - before;
		ServerControl::MoveClock(60);
	}

	const std::filesystem::path folder =
	    std::filesystem::temp_directory_path() / ("tamberlo-bench-game-" + std::to_string(getpid()));
	Game game;
	int framesToStart = 2; // of the tap
	int64_t requests = 0;
};

void GameStart(benchmark::State& state) {
	for (auto _ : state) {
		const Played played;
		state.counters["seconds"] = played.framesToStart / 60.0; // from the touch to the first fight
	}
}
BENCHMARK(GameStart)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);

// Ten hours. What the first hour has made has to be enough for all others.
void GameHours(benchmark::State& state) {
	Played played;
	double megabytes = 0, objects = 0;
	for (auto _ : state) {
		for (int minute = 1; minute <= 600; minute++) {
			played.PlayMinute();
			if (minute == 60) {
				megabytes = Megabytes();
				objects = double(CountNodes(*played.game.Root()));
			}
		}
	}
	state.counters["speed"] = benchmark::Counter(36000, benchmark::Counter::kIsIterationInvariantRate);
	state.counters["memoryGrowth"] = Megabytes() / megabytes;
	state.counters["objectGrowth"] = double(CountNodes(*played.game.Root())) / objects;
	state.counters["requestsAMinute"] = double(played.requests) / 600;
}
BENCHMARK(GameHours)->Iterations(1)->UseRealTime()->Unit(benchmark::kSecond);

// The frame loop alone, while the battle stands still. Now and then a quest pays, which is no part of a usual frame.
void GameFrameLoop(benchmark::State& state) {
	Played played;
	GameManager& manager = GameManager::Instance();
	std::vector<int64_t> allocations;
	for (auto _ : state) {
		GameState::Current().stopBattle = true;
		played.Step();
		const int64_t before = Allocations();
		manager.Step();
		manager.LateStep();
		const int64_t made = Allocations() - before;
		allocations.push_back(made);
	}
	std::sort(allocations.begin(), allocations.end());
	state.counters["allocations"] = double(allocations[allocations.size() / 2]);
}
BENCHMARK(GameFrameLoop)->Iterations(600)->Unit(benchmark::kMicrosecond);

// What the rules around the battle cost the whole game: its speed with their steps, as a share of that without them. A
// game that makes them twice tells their cost. Short turns, so that both meet the same stages.
void GameRules(benchmark::State& state) {
	Played played;
	const auto playSeconds = [&](bool twice) {
		const std::clock_t before = std::clock();
		for (int i = 0; i < 20 * 60; i++) {
			played.Step();
			if (twice)
				MyPlayer().Update();
		}
		return double(std::clock() - before);
	};
	double once = 0, twice = 0;
	for (auto _ : state) {
		once += playSeconds(false);
		twice += playSeconds(true);
	}
	state.counters["share"] = (once - (twice - once)) / once;
}
BENCHMARK(GameRules)->Iterations(60)->Unit(benchmark::kMillisecond);

// Four hours of somebody who also fights in the other modes: the speed of the game, as a share of that of his stages.
void GameModes(benchmark::State& state) {
	Played played;
	const std::vector<std::unique_ptr<Habit>> habits = Habit::MakeAll();
	double frames[2] = {}, time[2] = {}; // in the modes, in the stages
	for (auto _ : state) {
		for (int minute = 0; minute < 240; minute++) {
			for (int i = 0; i < 60 * 60; i++) {
				const bool stages = GameState::Current().InStages();
				const std::clock_t before = std::clock();
				played.Step();
				time[stages] += double(std::clock() - before);
				frames[stages]++;
			}
			ServerControl::MoveClock(60);
			for (const std::unique_ptr<Habit>& habit : habits)
				habit->Play(MyPlayer());
		}
	}
	const double all = (frames[0] + frames[1]) / (time[0] + time[1]);
	state.counters["share"] = all / (frames[1] / time[1]);
	state.counters["secondsInModes"] = frames[0] / 60;
}
BENCHMARK(GameModes)->Iterations(1)->Unit(benchmark::kSecond);

// What waits in the pools after the start.
void GamePools(benchmark::State& state) {
	Game game;
	Node* const screen = game.Root()->AddChild("UI Root");
	screen->Add<ScreenRoot>();
	screen->AddChild("Windows")->Add<MessageBoxManager>();
	GameManager::Instance();
	PoolingManager& pools = PoolingManager::Instance();
	const double before = Megabytes();
	for (auto _ : state) {
		pools.Init();
		while (!pools.finishedLoading)
			game.Step(1.0f / 60);
	}
	state.counters["MB"] = Megabytes() - before;
}
BENCHMARK(GamePools)->Iterations(1)->Unit(benchmark::kMillisecond);

// A window that is open for four hours: all pages and windows in turn, fights in the other modes, and two changes of
// the language. What it needs at the end, and at most, against its first ten minutes.
void GameWindow(benchmark::State& state) {
	Played played;
	Snapshot window;
	window.Pictures().SetPatience(windowPatience);
	const std::vector<std::unique_ptr<Habit>> habits = Habit::MakeAll();
	MessageBoxManager& windows = MessageBoxManager::Instance();
	const auto look = [&](float seconds) {
		for (int i = 0; i < int(seconds * 60); i++) {
			played.Step();
			if (i % 6 == 0)
				window.Draw();
		}
	};
	double first = 0, most = 0;
	auto next = WindowEntry::All().begin();
	for (auto _ : state)
		for (int minute = 1; minute <= 240; minute++) {
			if (minute % 80 == 0)
				Locale::SetLanguage(minute == 80 ? "ja" : "de");
			for (int page = 0; page < int(eDefaultUIMenu::Max); page++) {
				DefaultUIManager::Instance().defaultUIMenu->ShowMenu(eDefaultUIMenu(page));
				look(3);
			}
			for (auto menu = int(eMainManu::Hero); menu <= int(eMainManu::Store); menu++) {
				MainMenu::Instance().ShowMenu(eMainManu(menu), true, false);
				look(3);
			}
			MainMenu::Instance().ShowMenu(eMainManu::DefaultUI, true, false);
			for (int i = 0; i < 10; i++) {
				next = next == WindowEntry::All().end() ? WindowEntry::All().begin() : std::next(next);
				// In a fight some of them would look for the next opponent.
				if (next != WindowEntry::All().end() && next->second.fill && GameState::Current().InStages())
					windows.Show(nullptr, next->first);
				look(1);
				windows.CloseAll();
			}
			ServerControl::MoveClock(60);
			for (const std::unique_ptr<Habit>& habit : habits)
				habit->Play(MyPlayer());
			look(15);
			most = std::max(most, LongRun::GetMegabytes());
			if (minute == 10)
				first = LongRun::GetMegabytes();
		}
	state.counters["growth"] = LongRun::GetMegabytes() / first;
	state.counters["mostMB"] = most;
}
BENCHMARK(GameWindow)->Iterations(1)->Unit(benchmark::kSecond);

// Milliseconds that the game's own thread has worked.
double OwnTime() {
	timespec time{};
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
	return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

// The longest frame while a page or a window opens for the first time, in milliseconds: what it works, and as long as
// it may have waited for pictures.
void GamePages(benchmark::State& state) {
	Played played;
	Snapshot window;
	window.Pictures().SetPatience(windowPatience);
	const auto look = [&](const std::function<void()>& open) {
		double longest = 0;
		for (int i = 0; i < 60; i++) {
			const double before = OwnTime();
			if (i == 0)
				open();
			played.Step();
			window.Draw();
			const float waited = window.Pictures().Complete() ? 0 : windowPatience;
			longest = std::max(longest, OwnTime() - before + waited);
		}
		return longest;
	};
	for (int i = 0; i < 10; i++)
		look([] {});
	for (auto _ : state) {
		for (int page = int(eDefaultUIMenu::Mine); page < int(eDefaultUIMenu::Max); page++)
			state.counters[std::string(EnumName(eDefaultUIMenu(page)))] =
			    look([=] { DefaultUIManager::Instance().defaultUIMenu->ShowMenu(eDefaultUIMenu(page)); });
		for (int menu = int(eMainManu::ChatUI); menu <= int(eMainManu::Store); menu++)
			state.counters[std::string(EnumName(eMainManu(menu)))] =
			    look([=] { MainMenu::Instance().ShowMenu(eMainManu(menu), true, false); });
		for (const auto& [type, entry] : WindowEntry::All()) {
			if (!entry.fill)
				continue;
			const double longest = look([&] { MessageBoxManager::Instance().Show(nullptr, type); });
			MessageBoxManager::Instance().CloseAll();
			if (longest > 33)
				state.counters[std::string(EnumName(type))] = longest;
		}
	}
}
BENCHMARK(GamePages)->Iterations(1)->Unit(benchmark::kMillisecond);

// Seconds of play with their pictures, without a graphics card, and what they cost while power is saved.
void GamePowerSaving(benchmark::State& state) {
	Played played;
	Snapshot snapshot;
	played.game.Run(5);
	const auto playSecond = [&] {
		const std::clock_t before = std::clock();
		const int frames = played.game.framesPerSecond;
		for (int i = 0; i < frames; i++) {
			played.game.clock.Advance(1.0 / frames);
			played.game.Step(1.0f / float(frames));
			snapshot.Draw();
		}
		return double(std::clock() - before);
	};
	SystemUtil& power = SystemUtil::Instance();
	double usual = 0, saving = 0;
	for (auto _ : state) {
		for (int i = 0; i < 5; i++)
			usual += playSecond();
		power.ActivePowerSavingMode();
		playSecond(); // its pictures are made once
		for (int i = 0; i < 5; i++)
			saving += playSecond();
		power.DeactivePowerSavingMode();
		playSecond();
	}
	const double seconds = 5 * double(state.iterations()) * CLOCKS_PER_SEC;
	state.counters["usual"] = usual / seconds; // as a share of one processor
	state.counters["saving"] = saving / seconds;
}
BENCHMARK(GamePowerSaving)->Iterations(4)->Unit(benchmark::kMillisecond);

} // namespace
