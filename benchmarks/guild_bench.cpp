/*
 * Measures what a guild costs: the processor time and allocations that the damage meter adds to a
 * guild battle, and the requests that membership adds to an idle game. Both run the same scene
 * twice, with and without the thing in question, and report the ratio or the difference.
 */
#include "allocations.h"
#include "battle/screens/large_fight_ui.h"
#include "data/my_player.h"
#include "flow/scenes.h"
#include "foundation/game_state.h"
#include "guild/user_guild_data.h"
#include "quick_link.h"
#include "tools/sample_game.h"
#include "view/display.h"

#include <benchmark/benchmark.h>
#include <ctime>

namespace {

struct Cost {
	double seconds = 0;      // of the processor, for ten seconds of the fight on the screen
	int64_t allocations = 0; // in as many while nobody moves
};

// Two guilds, with the cards of the damage meter or without.
Cost Fight(bool hasOverlay) {
	Game game;
	game.random.Seed(7);
	BattleSetup battle;
	battle.gameType = eGameType::GuildRepBattle;
	SampleGame::Build(battle);
	if (hasOverlay) {
		LargeFightUI::Instance().SetShow(true, true);
		LargeFightUI::Instance().UpdateDPSList();
	}
	Snapshot snapshot;
	// The first second and the first picture are left out, so that building the scene does not
	// count as fighting.
	game.Run(1);
	snapshot.Draw();
	Cost cost;
	const std::clock_t begin = std::clock();
	for (int frame = 0; frame < 600; frame++) {
		game.Step(1.0f / 60);
		snapshot.Draw();
	}
	cost.seconds = double(std::clock() - begin) / CLOCKS_PER_SEC;

	// With the battle halted, what is still allocated comes from the screen and the frame loop.
	GameState::Current().stopBattle = true;
	game.Run(5); // the last numbers fade
	const int64_t before = Allocations();
	game.Run(10);
	cost.allocations = Allocations() - before;
	return cost;
}

void GuildBattleOverlay(benchmark::State& state) {
	Cost without, with;
	for (auto _ : state) {
		without = Fight(false);
		with = Fight(true);
	}
	state.counters["with/without"] = with.seconds / without.seconds;
	// Ten seconds have 600 frames, so 1,200 more allocations would give 2 for each frame.
	state.counters["allocations"] = double(with.allocations - without.allocations) / 600;
}

BENCHMARK(GuildBattleOverlay)->Iterations(1)->Unit(benchmark::kMillisecond);

// What a player who does nothing asks the server in ten minutes.
int64_t CountRequests(int32_t guildNo) {
	Game game;
	Scenes::StartWithNewPlayer();
	game.Run(30);
	QuickLink link;
	const auto run = [&](int seconds) {
		for (int frame = 0; frame < seconds * 60; frame++) {
			game.Step(1.0f / 60);
			// Takes the waiting requests out first: a reply may send new ones, which then wait for
			// the next frame instead of changing the list during the walk. A request without a
			// prepared reply is dropped unanswered.
			for (const auto& [api, reply] : std::exchange(link.waiting, {}))
				if (reply && link.replies.contains(api))
					reply({.result = 0, .data = link.replies[api]});
		}
	};
	UserGuildInfo guild;
	guild.guildNo = guildNo;
	guild.guildMemerList.resize(20);
	using enum eServerAPIType;
	link.replies = {{RequestGuildInfo, Util::Serialize<UserGuildInfoClass>(guild)},
	                {RequestGuildArmy, "{}"},
	                {RequestGuildResearchInfo, "{}"},
	                {CheckMyResearch, "{}"}};
	Mine<UserGuildData>().UpdateGuildInfo(guild);
	run(5);
	// Forgets the requests of the first five seconds, which follow the arrival of the guild, and
	// counts the steady state alone.
	link.calls.clear();
	run(600);
	int64_t requests = 0;
	for (const auto& [api, count] : link.calls)
		requests += count;
	return requests;
}

void GuildRequests(benchmark::State& state) {
	int64_t more = 0;
	// Number 0 is the baseline; what both runs ask cancels out.
	for (auto _ : state)
		more = CountRequests(7) - CountRequests(0);
	state.counters["each minute"] = double(more) / 10;
}

BENCHMARK(GuildRequests)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
