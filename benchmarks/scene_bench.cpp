/*
 * Times single engine jobs, such as a whole frame, the draw order, the drawing, the search for a
 * touched widget and the placing of widgets. Most benchmarks build one crowded scene outside the
 * timed loop and then repeat one call on it; the nested boxes get a small scene of their own.
 * Where the crowded scene is stepped, its units and shots are moved first, so the frame has
 * changed positions to deal with. Allocations are counted from after the building and given per
 * iteration.
 */
#include "allocations.h"
#include "engine/clip.h"
#include "engine/draw_order.h"
#include "engine/effects.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/panel.h"
#include "view/display.h"

#include <benchmark/benchmark.h>

namespace {

// What the game shows at its busiest: 80 units with their bars, 200 shots, a window with a long list, and 3,066 nodes
// that wait in the pool.
class Busy {
public:
	Busy() {
		// With a fixed seed the shots jump to the same places in each run, so that runs can be
		// compared.
		game.random.Seed(1);
		Node* pool = game.Root()->AddChild("pool");
		// This must come before the units are added: AddUnit asks whether the parent is active,
		// and waiting units must stay out of the list that Step moves.
		pool->SetActive(false);
		for (int i = 0; i < 3066; i++)
			AddUnit(pool);

		Node* battle = game.Root()->AddChild("battle");
		battle->layer = 8;
		interface->layer = Layers::interface;
		interface->Add<ScreenRoot>();
		for (int i = 0; i < 80; i++) {
			AddUnit(battle);
			Node* bar = interface->AddChild("bar");
			bar->Add<ProgressBar>()->SetSize(64, 12);
		}
		for (int i = 0; i < 200; i++) {
			Particles* shot = Effects::Current().Make("FireballFlash", battle);
			shot->Play();
			shots.push_back(shot->GetNode());
		}
		AddWindow();
		// Half a second passes before a benchmark gets the scene, which keeps the first frames out
		// of its figures.
		game.Run(0.5f);
	}

	void Step() {
		for (Node* shot : shots)
			shot->SetPosition({game.random.Range(-3.0f, 3.0f), game.random.Range(-3.0f, 3.0f)});
		for (Node* unit : units)
			unit->SetPosition(unit->Position() + Vector3(0.01f, 0));
		game.Step(1.0f / 60);
	}

	Game game;
	Node* interface = game.Root()->AddChild("UI Root");

private:
	void AddUnit(Node* parent) {
		Node* node = parent->AddChild("unit");
		// The count includes the new node. As 7 and 80 share no factor, the 80 units of the battle
		// get 80 different depths, out of step with their order: the first gets 7, the eleventh
		// 77, the twelfth 84 % 80 = 4.
		node->SetPosition({0, float(parent->ChildCount()) * 0.01f, float(parent->ChildCount() * 7 % 80)});
		Node* figure = node->AddChild("Model")->AddChild("Character");
		figure->Add<WorldSprite>();
		figure->Add<ClipPlayer>()->Play("NewArcher3Idle");
		if (parent->Active())
			units.push_back(node);
	}

	void AddWindow() {
		Node* window = interface->AddChild("window");
		window->layer = Layers::windows;
		Panel* panel = window->Add<Panel>();
		panel->depth = 511;
		panel->softness = 20;
		ScrollView* list = window->Add<ScrollView>();
		list->layout.width = 600;
		list->layout.height = 900;
		for (int i = 0; i < 200; i++) {
			Node* row = window->AddChild("row");
			row->Add<Box>(Direction::Row)->frame = "row";
			row->AddChild("icon")->Add<Sprite>()->layout.width = 80;
			Label* name = row->AddChild("name")->Add<Label>();
			name->layout.grow = 1;
			name->SetText("A sword of some quality");
			Button* button = row->AddChild("buy")->Add<Button>();
			button->layout.height = 80;
			button->GetNode()->AddChild("label")->Add<Label>()->SetText("100");
		}
		list->PlaceNow();
	}

	std::vector<Node*> units;
	std::vector<Node*> shots;
};

void SceneFrame(benchmark::State& state) {
	Busy busy;
	const int64_t before = Allocations();
	for (auto _ : state)
		busy.Step();
	state.counters["allocations"] =
	    benchmark::Counter(double(Allocations() - before), benchmark::Counter::kAvgIterations);
}

void SceneDrawOrder(benchmark::State& state) {
	Busy busy;
	DrawOrder order;
	// What the first two updates allocate stays out of the count.
	order.Update();
	order.Update();
	const int64_t before = Allocations();
	for (auto _ : state)
		order.Update();
	state.counters["allocations"] =
	    benchmark::Counter(double(Allocations() - before), benchmark::Counter::kAvgIterations);
	state.counters["drawn"] = double(order.All().size());
}

// One core, without a graphics card.
void SceneDrawing(benchmark::State& state) {
	Busy busy;
	Snapshot snapshot;
	snapshot.Take();
	for (auto _ : state) {
		// Moving the scene is kept out of the time, so that the drawing alone is measured.
		state.PauseTiming();
		busy.Step();
		state.ResumeTiming();
		snapshot.Draw();
	}
}

void SceneTouch(benchmark::State& state) {
	Busy busy;
	for (auto _ : state)
		benchmark::DoNotOptimize(busy.game.input.Find({360, 640}));
}

void ScenePlacing(benchmark::State& state) {
	Busy busy;
	ScrollView* list = busy.interface->GetInChildren<ScrollView>();
	for (auto _ : state)
		list->PlaceNow();
}

// A counter runs up in a corner of the interface while everything else stands still.
void SceneCounter(benchmark::State& state) {
	Busy busy;
	Node* corner = busy.interface->AddChild("corner");
	corner->Add<Box>(Direction::Row);
	Label* counter = corner->AddChild("counter")->Add<Label>();
	busy.Step();
	int count = 0;
	for (auto _ : state) {
		// Starting at a million keeps the text at seven digits for the first nine million
		// iterations, so its length does not change the result.
		counter->SetText(std::to_string(1000000 + count++));
		PlaceWidgets();
	}
}

// Rows in columns in rows, as windows nest them.
void SceneNested(benchmark::State& state) {
	Game game;
	Node* node = game.Root()->AddChild("window");
	Box* window = node->Add<Box>(Direction::Column);
	window->layout.width = 680;
	for (int level = 0; level < 10; level++) {
		// Ten levels give 20 labels and ten boxes. The box of level 0 is a row in the window's
		// column, that of level 1 a column in that row, and so on; the innermost box stays empty.
		for (int i = 0; i < 2; i++)
			node->AddChild("label")->Add<Label>()->SetText("Some words of the text");
		node = node->AddChild("box");
		node->Add<Box>(level % 2 ? Direction::Column : Direction::Row)->layout.grow = 1;
	}
	for (auto _ : state)
		window->PlaceNow();
}

BENCHMARK(SceneFrame)->Unit(benchmark::kMicrosecond);
BENCHMARK(SceneDrawOrder)->Unit(benchmark::kMicrosecond);
BENCHMARK(SceneDrawing)->Unit(benchmark::kMicrosecond);
BENCHMARK(SceneTouch)->Unit(benchmark::kMicrosecond);
BENCHMARK(ScenePlacing)->Unit(benchmark::kMicrosecond);
BENCHMARK(SceneCounter)->Unit(benchmark::kMicrosecond);
BENCHMARK(SceneNested)->Unit(benchmark::kMicrosecond);

} // namespace
