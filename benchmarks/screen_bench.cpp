/*
 * Runs the screens of a sample game as a player would use them, with held buttons, windows opened
 * and closed, turned pages and hours of play, and reports what that costs. Each benchmark starts
 * from a MainScreen, lets the first use of a page or window pass, takes a baseline and compares
 * with it afterwards. An "objects" ratio near 1 means that repeating an action leaves no nodes
 * behind. The "buying/quiet" ratios set frames with a purchase against idle frames of the same
 * page, which makes them less dependent on the machine.
 */
#include "allocations.h"
#include "battle/unit_manager.h"
#include "data/my_player.h"
#include "data/pooling_manager.h"
#include "engine/fonts.h"
#include "engine/game.h"
#include "guide/screens/quest_ui.h"
#include "heroes/card_data.h"
#include "heroes/screens/hero_ui.h"
#include "heroes/user_character_info.h"
#include "nodes.h"
#include "rebirth/screens/rebirth_result_window.h"
#include "shop/screens/store_ui.h"
#include "social/chat_manager.h"
#include "tools/sample_game.h"
#include "ui/asset_effects.h"
#include "ui/battle_view.h"
#include "ui/doors/heroes.h"
#include "ui/doors/items.h"
#include "ui/doors/rebirth.h"
#include "ui/getting_items.h"
#include "ui/message_box_manager.h"
#include "ui/paged_window.h"
#include "ui/toast.h"
#include "view/display.h"

#include <benchmark/benchmark.h>
#include <chrono>
#include <fstream>
#include <string>

namespace {

// Passes on what is asked, and counts it.
class CountingFonts : public Fonts {
public:
	explicit CountingFonts(std::unique_ptr<Fonts> fonts) : fonts(std::move(fonts)) {}
	TextExtent Measure(const TextBlock& block) override {
		measured++;
		return fonts->Measure(block);
	}

	int64_t measured = 0;

private:
	const std::unique_ptr<Fonts> fonts;
};

// Puts a counter between the game and its fonts. The old fonts move into the wrapper and the
// wrapper into the game, which owns both from then on. The reference is taken before the last
// move, as the local pointer is empty after it, and it holds as long as the game keeps these
// fonts.
const CountingFonts& CountMeasuring(Game& game) {
	auto counting = std::make_unique<CountingFonts>(std::move(game.fonts));
	const CountingFonts& fonts = *counting;
	game.fonts = std::move(counting);
	return fonts;
}

// The main screen without a battle.
class MainScreen {
public:
	// The game is a member with its own initialisation, so it already exists when the sample is
	// built into it here.
	MainScreen() {
		SampleGame::Build();
		UnitManager::Instance().DestroyAll();
		Destroy(game.Root()->Child("BattleRun"));
		BattleView::Current().land->SetActive(false);
		AssetLogManager::Instance().Init();
		// As many icons as can ever wait over the mine: from now on their pool has enough.
		Node& unseen = *game.Root()->AddChild("unseen");
		unseen.SetActive(false);
		for (int i = 0; i < 20; i++)
			GettingItemEffectManager::Instance().Show(eDefaultUIMenu::Mine, &unseen, {}, "itemIcon", "ore1", 1);
		// Fifteen seconds pass here, so that what the building sets going is not charged to a
		// benchmark.
		game.Run(15);
	}

	Game game;
};

// Once all has come to rest.
double AllocationsOfFrame(Game& game) {
	// 600 frames are ten seconds of play. The mean keeps fractions: three allocations in that time
	// show as 0.005.
	constexpr int frames = 600;
	game.Run(5);
	const int64_t before = Allocations();
	for (int i = 0; i < frames; i++)
		game.Step(1.0f / 60);
	return double(Allocations() - before) / frames;
}

// Counts the components on active nodes below the given one, whose own components are left out. An
// inactive child is skipped together with everything under it.
int64_t CountActive(const Node& node) {
	int64_t count = 0;
	for (const auto& child : node.Children())
		if (child->Active())
			count += int64_t(child->Components().size()) + CountActive(*child);
	return count;
}

// How often the program has asked the system to read something.
int64_t Reads() {
	// The file is a list of names and numbers, as in "syscr: 250", from which this returns 250.
	// Where the file cannot be opened or lacks that entry, the result is 0. Looking costs reads of
	// its own, which the caller has to take off.
	std::ifstream file("/proc/self/io");
	for (std::string word; file >> word;)
		if (int64_t count = 0; word == "syscr:" && file >> count)
			return count;
	return 0;
}

void OpenAndCloseAll() {
	for (const auto& [type, entry] : WindowEntry::All()) {
		if (entry.sample)
			entry.sample();
		// Closing and stepping also happen for entries without a sample, so a round has the same
		// number of frames each time.
		MessageBoxManager::Instance().CloseAll();
		Game::Current().Step(1.0f / 60);
	}
}

void ScreenIdle(benchmark::State& state) {
	MainScreen screen;
	Snapshot snapshot;
	const CountingFonts& fonts = CountMeasuring(screen.game);
	for (int i = 0; i < 120; i++)
		screen.game.Step(1.0f / 60);
	// A first drawing and two seconds of frames come before the baseline, so the counters show a
	// screen that has settled.
	snapshot.Draw();
	const int64_t allocations = Allocations(), measured = fonts.measured;
	for (auto _ : state)
		screen.game.Step(1.0f / 60);
	using benchmark::Counter;
	state.counters["allocations"] = Counter(double(Allocations() - allocations), Counter::kAvgIterations);
	state.counters["labels"] = Counter(double(fonts.measured - measured), Counter::kAvgIterations);
	snapshot.Draw();
	state.counters["draws"] = snapshot.DrawCalls();
}

// A button that sells levels while it is held.
struct LevelButton {
	// Both references lead into live objects, the row's button and the level of its hero or quest,
	// so those must outlast this struct.
	TouchArea& touch;
	int32_t& level;
};

// Ten quiet seconds of a page, then two in which such a button is held. Each frame is drawn, and the miners rest.
void BuyLevels(benchmark::State& state, eMainManu menu, LevelButton (*find)()) {
	MainScreen screen;
	Destroy(screen.game.Root()->Child("VillageAtWork"));
	Snapshot snapshot;
	const CountingFonts& fonts = CountMeasuring(screen.game);
	// The page has to be shown before the button is looked up, because the lookup takes the first
	// row it finds there without checking for none.
	MainMenu::Instance().ShowMenu(menu, true, false);
	const LevelButton button = find();
	// Returns the seconds spent on stepping and drawing together. It keeps its own clock because
	// the time of the benchmark also covers settling and resetting.
	const auto run = [&](int frames) {
		double seconds = 0;
		for (int i = 0; i < frames; i++) {
			const auto begin = std::chrono::steady_clock::now();
			screen.game.Step(1.0f / 60);
			// MainScreen has destroyed the battle's run, so the hero page gets its battle update
			// by hand.
			if (menu == eMainManu::Hero)
				HeroUI::Instance().BattleUpdate();
			snapshot.Draw();
			seconds += std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
		}
		return seconds;
	};
	double quiet = 0, buying = 0;
	int64_t measured = 0, purchases = 0;
	for (auto _ : state) {
		// Each iteration starts from level 1 with fresh silver, so that the purchases of one do
		// not change the conditions of the next.
		button.level = 1;
		MyPlayer().IncreaseAsset(eAssetType::Silver, 1'000'000'000);
		run(120);
		const int64_t before = fonts.measured;
		quiet += run(600) / 600;
		measured += fonts.measured - before;
		button.touch.pressed();
		// Frames run one by one here, so that those in which the level rose can be told from the
		// others. A frame that sells several levels counts as one purchase.
		for (int i = 0; i < 120; i++) {
			const int32_t last = button.level;
			const double seconds = run(1);
			if (button.level > last) {
				buying += seconds;
				purchases++;
			}
		}
		button.touch.released();
	}
	using benchmark::Counter;
	state.counters["labels"] = Counter(double(measured) / 600, Counter::kAvgIterations);
	// The mean frame with a purchase over the mean quiet one. With 0.09 s in 30 such frames, 3 ms
	// each, and quiet means adding up to 0.006 s over three iterations, 2 ms each, the result is
	// 1.5. If nothing was bought, 0 is divided by 0 and the counter is not a number.
	state.counters["buying/quiet"] = buying / double(purchases) / (quiet / double(state.iterations()));
}

void ScreenHeroPage(benchmark::State& state) {
	BuyLevels(state, eMainManu::Hero, []() -> LevelButton {
		const HeroItem& row = *HeroUI::Instance().GetNode()->GetInChildren<HeroItem>();
		return {*row.GetButton()->Get<Button>()->Touch(), row.GetHero()->silverLevel};
	});
}

void ScreenQuestPage(benchmark::State& state) {
	BuyLevels(state, eMainManu::Quest, []() -> LevelButton {
		const QuestItem& row = *QuestUI::Instance().GetNode()->GetInChildren<QuestItem>();
		return {*row.GetNode()->FindBelow("button")->Get<TouchArea>(), row.GetQuestInfo().level};
	});
}

void ScreenWindows(benchmark::State& state) {
	MainScreen screen;
	// The samples add cards each time, until all that there are can be promoted.
	for (int round = 0; round < 20; round++)
		OpenAndCloseAll();
	screen.game.Run(1);
	const Node& root = *screen.game.Root();
	const int before = CountNodes(root);
	// The second look gives the price of looking. If that is 2 and the first look says 100, the
	// second says 102; with no reads in the loop the last one says 104, and 104 - 100 - 2 * 2
	// leaves 0.
	const int64_t reads = Reads(), ownRead = Reads() - reads;
	for (auto _ : state)
		OpenAndCloseAll();
	state.counters["read"] = double(Reads() - reads - 2 * ownRead);
	screen.game.Run(1);
	state.counters["objects"] = double(CountNodes(root)) / before;
	// Taken when the windows have been closed and a second has passed, so it shows how many
	// components are still active under the message boxes.
	state.counters["steps"] = double(CountActive(*MessageBoxManager::Instance().GetNode()));
}

// Something is gained every second, and somebody else is in the news every ten.
void ScreenTenHours(benchmark::State& state) {
	MainScreen screen;
	UserData& player = MyPlayer();
	const auto play = [&](int seconds) {
		for (int second = 0; second < seconds; second++) {
			// The amounts differ from second to second, and every third gain is of another kind,
			// so the display has something new to show each time.
			player.IncreaseAsset(second % 3 ? eAssetType::Gold : eAssetType::RebirthPoint, 100 + second);
			if (second % 10 == 0)
				Toast::Instance().ShowEvent("Somebody has found something", 1, 1);
			for (int frame = 0; frame < 10; frame++)
				screen.game.Step(0.1f);
		}
	};
	// The first minute fills the pools before the baseline; the loop then plays the rest of the
	// ten hours, in frames of a tenth of a second.
	play(60);
	const size_t before = PoolingManager::Instance().GetObjectCount();
	for (auto _ : state)
		play(10 * 3600 - 60);
	state.counters["objects"] = double(PoolingManager::Instance().GetObjectCount() - before);
}

// Two quiet seconds after a rebirth, then two in which the first hero's button is held.
void ScreenRebirthResult(benchmark::State& state) {
	MainScreen screen;
	Snapshot snapshot;
	UserData& player = MyPlayer();
	const auto frame = [&] {
		const auto begin = std::chrono::steady_clock::now();
		screen.game.Step(1.0f / 60);
		snapshot.Draw();
		return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
	};
	double quiet = 0, buying = 0;
	int64_t quietFrames = 0, purchases = 0;
	for (auto _ : state) {
		player.IncreaseAsset(eAssetType::RebirthPoint, 1'000'000'000);
		Open::RebirthResultWindow(nullptr, 1'000'000'000);
		// The window gets three seconds to open before its quiet frames are timed.
		screen.game.Run(3);
		Node& window = *MessageBoxManager::Instance().GetCurrentMessageBoxObject();
		TouchArea& button =
		    *window.GetAllInChildren<RebirthHeroItem>().at(0)->GetNode()->FindBelow("button")->Get<TouchArea>();
		for (int i = 0; i < 120; i++, quietFrames++)
			quiet += frame();
		button.pressed();
		for (int i = 0; i < 120; i++) {
			// A purchase shows as a fall in the points, so that only frames which really bought
			// something enter the mean.
			const int64_t before = player.GetAssetAmount(eAssetType::RebirthPoint);
			const double seconds = frame();
			if (player.GetAssetAmount(eAssetType::RebirthPoint) < before) {
				buying += seconds;
				purchases++;
			}
		}
		button.released();
		MessageBoxManager::Instance().CloseAll();
	}
	state.counters["buying/quiet"] = buying / double(purchases) / (quiet / double(quietFrames));
}

// The first look at all pages of the book, and a thousand more; then the quiet page behind the artifact button.
void ScreenArtifacts(benchmark::State& state) {
	MainScreen screen;
	Destroy(screen.game.Root()->Child("VillageAtWork"));
	const auto visit = [&](int frames) {
		int slow = 0;
		for (const auto view : {eArtifackBookViewType::All, eArtifackBookViewType::List, eArtifackBookViewType::Have}) {
			Open::ArtifactBook(nullptr, view);
			for (int i = 0; i < frames; i++) {
				const auto begin = std::chrono::steady_clock::now();
				screen.game.Step(1.0f / 60);
				// Adds 1 for a frame that took longer than 16 ms, about what 60 frames a second
				// allow. The first visit has three views of 60 frames, so its highest possible
				// count is 180.
				slow += std::chrono::steady_clock::now() - begin > std::chrono::milliseconds(16);
			}
			MessageBoxManager::Instance().CloseAll();
		}
		return slow;
	};
	state.counters["slowFrames"] = visit(60);
	// Counted after the first visit, so that what the book creates once does not look like growth.
	const int objects = CountNodes(*screen.game.Root());
	for (auto _ : state)
		for (int i = 0; i < 1000; i++)
			visit(2);
	state.counters["objects"] = double(CountNodes(*screen.game.Root())) / objects;

	MainMenu::Instance().ShowMenu(eMainManu::Artifact, true, false);
	state.counters["allocations"] = AllocationsOfFrame(screen.game);
}

// The quiet chat, and how long 200 lines take that come at once.
void ScreenChat(benchmark::State& state) {
	MainScreen screen;
	Destroy(screen.game.Root()->Child("VillageAtWork"));
	MainMenu::Instance().ShowMenu(eMainManu::ChatUI, true, false);
	SafeList<ChatInfo> lines(200);
	for (size_t i = 0; i < lines.size(); i++) {
		lines[i].chatNo = 100 + int32_t(i);
		lines[i].userNickname = "Wanderer" + std::to_string(i);
		lines[i].message = "What should I spend my gold on first? " + std::to_string(i);
	}
	for (auto _ : state) {
		ChatManager::Instance().ShowSample(lines);
		screen.game.Step(1.0f / 60);
	}
	state.counters["allocations"] = AllocationsOfFrame(screen.game);
}

// The tabs of the store, one after the other.
void ScreenStore(benchmark::State& state) {
	MainScreen screen;
	MainMenu::Instance().ShowMenu(eMainManu::Store, true, false);
	const auto changeTab = [&](int change) {
		// The remainder picks the tab, so numbers that follow each other go round the three tabs.
		StoreUI::Instance().ShowTab(eStoreType(change % 3));
		screen.game.Step(1.0f / 60);
	};
	changeTab(1);
	const int objects = CountNodes(*screen.game.Root());
	for (auto _ : state)
		for (int change = 2; change <= 1000; change++)
			changeTab(change);
	state.counters["objects"] = double(CountNodes(*screen.game.Root())) / objects;
}

// Twenty cards at a time, each time until the last one has turned over.
void ScreenSummons(benchmark::State& state) {
	MainScreen screen;
	HeroCardData& cards = Mine<HeroCardData>();
	const auto summon = [&] {
		Open::RecallCardsResult(nullptr, eCardType::Hero, RecallResult{eOutcome::Done, cards.GetRandomCardList(20)});
		// Six seconds of play in steps of a tenth.
		for (int frame = 0; frame < 60; frame++)
			screen.game.Step(0.1f);
	};
	summon();
	const int before = CountNodes(*screen.game.Root());
	for (auto _ : state)
		summon();
	state.counters["objects"] = double(CountNodes(*screen.game.Root())) / before;
}

// A thousand turned pages of the market.
void ScreenMarket(benchmark::State& state) {
	MainScreen screen;
	WindowEntry::Find(eMessageBoxType::AuctionHouse)->sample(); // with its rules agreed to
	screen.game.Run(1);
	// The reference is used for all the turns, so the window has to stay open until the loop ends.
	PagedWindow& market = *MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<PagedWindow>();
	const int objects = CountNodes(*screen.game.Root());
	for (auto _ : state)
		for (int i = 0; i < 1000; i++) {
			market.OnClick_Next();
			for (int frame = 0; frame < 3; frame++)
				screen.game.Step(1.0f / 60);
		}
	state.counters["objects"] = double(CountNodes(*screen.game.Root())) / objects;
}

BENCHMARK(ScreenIdle)->Unit(benchmark::kMicrosecond);
// An iteration here plays many seconds, so the count is fixed; otherwise the library would choose
// it by running time.
BENCHMARK(ScreenHeroPage)->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK(ScreenQuestPage)->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK(ScreenRebirthResult)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(ScreenArtifacts)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(ScreenChat)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(ScreenStore)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(ScreenMarket)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(ScreenWindows)->Iterations(1000)->Unit(benchmark::kMicrosecond);
BENCHMARK(ScreenSummons)->Iterations(1000)->Unit(benchmark::kMillisecond);
BENCHMARK(ScreenTenHours)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
