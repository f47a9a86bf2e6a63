/*
 * Uses the windows about other players as a person would, with QuickLink in place of a server.
 * Replies wait there until Answer is called, so each benchmark decides in which frame they arrive.
 * One looks for objects left behind by turning pages, the other for frames that take too long.
 */
#include "data/my_player.h"
#include "engine/controls.h"
#include "engine/game.h"
#include "nodes.h"
#include "quick_link.h"
#include "social/ranking_records.h"
#include "tools/sample_game.h"
#include "ui/doors/social.h"
#include "ui/message_box_manager.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace {

// A full page of a ladder.
std::string GetPage() {
	RankingDataClass page;
	// The same number sets the page's size and the count of its places, so the page is full.
	page.paging = 30;
	for (int32_t i = 1; i <= page.paging; i++) {
		RankingInfoClass place;
		place.userNo = 1000 + i;
		place.nickName = "Player" + std::to_string(i);
		place.portraitIndex = i;
		place.ranking = i;
		page.rankingList.push_back(place);
	}
	return Util::Serialize(page);
}

void PeopleTurnPages(benchmark::State& state) {
	Game game;
	SampleGame::Build();
	QuickLink link;
	link.replies[eServerAPIType::StageClearRankingList] = GetPage();
	MessageBoxManager& windows = MessageBoxManager::Instance();
	windows.Show(nullptr, eMessageBoxType::Ranking);
	// The button is looked up at each turn. The click has to come before Answer, which replies
	// only to requests already waiting.
	const auto turn = [&](const char* button) {
		windows.GetCurrentMessageBoxObject()->FindBelow(button)->Get<Button>()->Click();
		link.Answer();
		game.Run(0.1f);
	};
	link.Answer();
	game.Run(1);
	// One turn each way before the count, so that objects made for the first turn are not taken
	// for a leak.
	turn("nextButton");
	turn("prevButton");
	const size_t objects = CountNodes(*game.Root());
	for (auto _ : state)
		for (int i = 0; i < 500; i++) {
			turn("nextButton");
			turn("prevButton");
		}
	game.Run(1);
	state.counters["objects"] = double(CountNodes(*game.Root())) / double(objects);
}

// Another player with a full team.
void PeopleOpenProfile(benchmark::State& state) {
	Game game;
	SampleGame::Build();
	QuickLink link;
	// The player's own data serves as that of the other one.
	link.replies[eServerAPIType::GetUserInfo] = Util::Serialize(MyPlayer().ToBundle(1));
	int slow = 0;
	for (auto _ : state) {
		Open::ShowUserInfo(nullptr, 77, 3, eUserInfoType::Normal);
		for (int frame = 0; frame < 60; frame++) {
			const auto begin = std::chrono::steady_clock::now();
			link.Answer();
			game.Step(1.0f / 60);
			// Adds 1 for a frame of more than 16 milliseconds, the time of one at sixty a second.
			// Ten such frames in five openings give 2.
			slow += std::chrono::steady_clock::now() - begin > std::chrono::milliseconds(16);
		}
		MessageBoxManager::Instance().CloseAll();
	}
	state.counters["slowFrames"] = double(slow) / double(state.iterations());
}

BENCHMARK(PeopleTurnPages)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(PeopleOpenProfile)->Iterations(5)->Unit(benchmark::kMillisecond);

} // namespace
