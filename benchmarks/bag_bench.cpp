/*
 * Counts the work that the bag causes: cells filled after drops, gearChanged signals, draw calls
 * of a full bag, and frames until the equipment book shows an entry. BagPage builds the sample
 * game and opens the bag; the benchmarks then change its items and step the game. The counters are
 * the result, so one iteration is enough.
 */
#include "data/my_player.h"
#include "engine/game.h"
#include "items/inventory_manager.h"
#include "items/item_id.h"
#include "items/screens/inventory_ui.h"
#include "items/user_inventory_data.h"
#include "tools/sample_game.h"
#include "view/display.h"

#include <benchmark/benchmark.h>

// The linker leads these calls here first: a cell takes an item.
void TakeItem(Item*, ItemInfo&) asm("__real__ZN4Item7SetItemER8ItemInfo");
void WatchItem(Item*, ItemInfo&) asm("__wrap__ZN4Item7SetItemER8ItemInfo");

static int64_t filledCells = 0;

// Adds 1 for a cell somewhere below the InventoryUI and 0 for a cell of another window, then does
// the real work.
void WatchItem(Item* cell, ItemInfo& item) {
	filledCells += cell->GetNode()->GetInParents<InventoryUI>() != nullptr;
	TakeItem(cell, item);
}

namespace {

// The open bag with 210 places.
struct BagPage {
	BagPage() {
		while (bag.GetAllSlotCount() < 210)
			bag.AddRow();
		SetItems(0);
		MainMenu::Instance().ShowMenu(eMainManu::Inventory, true, false);
		game.Run(1);
	}

	static InventoryManager& BuildScreen() {
		SampleGame::Build();
		return Mine<InventoryManager>();
	}
	void SetItems(int count) {
		// Starts from an empty bag, so that the count is exact whatever the last measurement left.
		while (!bag.GetItemDataList().empty())
			bag.RemoveItem(bag.GetItemDataList().back().get());
		Drop(count);
	}
	void Drop(int count) {
		for (int i = 0; i < count; i++)
			bag.AddItem(ItemInfo(eItemID::Sword));
	}
	int Draw() {
		game.Run(1);
		snapshot.Draw();
		return snapshot.DrawCalls();
	}

	Game game;
	Snapshot snapshot;
	// Has to stay below the game: members are made in this order, and BuildScreen needs the game
	// to exist.
	InventoryManager& bag = BuildScreen();
};

void BagDrops(benchmark::State& state) {
	BagPage page;
	int searches = 0;
	InventoryUI::Instance().gearChanged.Connect(&page.bag, [&] { searches++; });
	const auto drop = [&](int count) {
		filledCells = searches = 0;
		page.Drop(count);
		page.game.Step(1.0f / 60);
	};
	for (auto _ : state) {
		page.SetItems(100);
		// Lets the refill reach the screen before drop() sets the counters to zero.
		page.game.Step(1.0f / 60);
		drop(1);
		state.counters["cells"] = double(filledCells);
		drop(100);
		state.counters["searches"] = searches;
		MainMenu::Instance().ShowMenu(eMainManu::Hero, true, false);
		page.SetItems(0);
		drop(100);
		state.counters["closed"] = searches;
	}
}

void DrawFullBag(benchmark::State& state) {
	BagPage page;
	for (auto _ : state) {
		page.SetItems(42);
		const int visible = page.Draw();
		page.SetItems(210);
		// 210 items are five times 42: near 1, the further items cost no draw calls; near 5, each
		// is drawn.
		state.counters["all/visible"] = double(page.Draw()) / visible;
	}
}

// The book of all equipment, when it is opened for the first time.
void OpenBook(benchmark::State& state) {
	for (auto _ : state) {
		BagPage page;
		int frames = 0;
		MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::AllEquipment);
		const Node& window = *MessageBoxManager::Instance().GetCurrentMessageBoxObject();
		do {
			page.game.Step(1.0f / 60);
			frames++;
		} while (!window.FindBelow("AllEquipmentItem"));
		state.counters["frames"] = frames;
	}
}

BENCHMARK(BagDrops)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(DrawFullBag)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenBook)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
