/*
 * Runs the frames of a game: scene changes, input, the steps of the components, tasks and
 * destruction, in a fixed order. Several games can live at once, and a Turn makes one of them
 * current while its code runs. Destroyed objects are only marked and stay in memory until
 * DestroyPhase, so the lists of steppers can be walked without checking for lost objects.
 * Components wait in `toStart` and are started before the next phase steps.
 */
#include "engine/game.h"

#include "engine/assets.h"
#include "engine/fonts.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/sprite.h"
#include "engine/tree_changes.h"
#include "engine/type_name.h"
#include "engine/widget.h"

#include <algorithm>
#include <stdexcept>
#include <typeinfo>

static Game* current = nullptr;
static std::vector<Game*> living; // in the order of their making

Game& Game::Current() {
	if (!current)
		throw std::logic_error("no game is running");
	return *current;
}

// Remembers the game that was current before, so turns can be nested and each gives back what it
// found.
Game::Turn::Turn(Game& game) : before(std::exchange(current, &game)) {}

Game::Turn::~Turn() {
	current = before;
}

Tasks& CurrentTasks() {
	return Game::Current().tasks;
}

void ForgetTasks(const Object* owner) {
	// The owner may have tasks in any living game, not just in the current one.
	for (Game* const game : living)
		game->tasks.Forget(owner);
}

Game::Game()
    : random(Random::FromDevice()), input(*new Input), fonts(std::make_unique<PlainFonts>()),
      pictures(std::make_unique<Pictures>()), hasDevice(living.empty()), ownInput(&input) {
	living.push_back(this);
	if (!current)
		current = this;
	const Turn turn(*this);
	root = std::make_unique<Node>();
	root->isRoot = true;
	// Set by hand, as the root has no parent to take it from. Collect skips whatever is not active
	// in the tree.
	root->activeInTree = true;
	lastTicks = clock.Ticks();
}

Game::~Game() {
	// The game is current while its tree and slots go, so that their destructors can still reach
	// it.
	Game* const before = std::exchange(current, this);
	root.reset();
	// Those made last may use those made first.
	while (!slots.empty())
		slots.pop_back();
	tasks.Clear();
	std::erase(living, this);
	// If this game was the current one, the oldest one still living takes over.
	current = before != this ? before : living.empty() ? nullptr : living.front();
}

size_t Game::NextSlot() {
	static size_t last = 0;
	return last++;
}

void Game::Frame() {
	const Turn turn(*this);
	const int64_t now = clock.Ticks();
	const double passed = double(now - lastTicks) / double(Clock::ticksPerSecond);
	lastTicks = now;
	// A gap of more than 10 seconds is reported as a pause and its end. The step after it is still
	// at most 0.1 seconds long.
	if (passed > 10) {
		paused(true);
		paused(false);
	}
	// A longer step would carry a running unit past its target.
	Step(float(std::clamp(passed, 0.0, 0.1)));
}

void Game::Run(float seconds) {
	// Counts in frames of a sixtieth, whatever the real time: 0.5 seconds are 30 steps.
	const int frames = int(std::lround(seconds * 60));
	for (int i = 0; i < frames; i++) {
		if (clock.MovesByHand())
			clock.Advance(1.0 / 60);
		Step(1.0f / 60);
	}
}

void Game::Step(float seconds) {
	const Turn turn(*this);
	tasks.frameNumber++;
	tasks.time += double(seconds);
	ScenePhase();

	frameTime = seconds;
	PlaceWidgets();
	input.Step();

	fixedRest += double(seconds);
	// What is left over goes into the next frame. With a fixed step of 0.02, a frame of 0.05 would
	// run it twice and keep 0.01. Meanwhile `frameTime` shows the fixed step, and it is set back
	// afterwards.
	while (fixedRest >= double(fixedStep)) {
		fixedRest -= double(fixedStep);
		frameTime = fixedStep;
		RunPhase(Phase::Fixed);
	}
	frameTime = seconds;

	RunPhase(Phase::Frame);
	RunPhase(Phase::Clips);
	Assets::Step();
	tasks.Step();
	RunPhase(Phase::Late);
	DestroyPhase();
	// A second time, because the steps and the destruction may have changed the tree since the
	// first.
	PlaceWidgets();
	frameNumber++;
}

void Game::Quit() {
	if (quitting)
		return;
	const Turn turn(*this);
	quitting = true;
	// With handlers it is left to them to end the game.
	if (quit.HasHandlers())
		quit();
	else
		End();
}

void Game::StartComponents() {
	// Starting one can show others.
	for (size_t i = 0; i < toStart.size(); i++) {
		// Copied, because a start can append to `toStart` and move its memory.
		const Ref<Component> component = toStart[i];
		if (!component || component->started || component->dying || !component->shown)
			continue;
		// Set before the call, so that a start which leads back here does not run twice.
		component->started = true;
		Log::Guard([&] { component->Started(); },
		           [&] { return std::string("the start of ") + TypeName(typeid(*component)); });
	}
	toStart.clear();
}

// Who steps in a phase, as long as the tree stays as it was at this change.
struct Steppers {
	std::vector<Component*> list;
	int64_t change = -1;
};

void Game::RunPhase(Phase phase) {
	StartComponents();
	Steppers& steppers = Slot<std::array<Steppers, phaseCount>>()[size_t(phase)];
	// The tree is only searched again when its count of changes differs from the one at the last
	// search. Otherwise the list from then is used.
	if (std::exchange(steppers.change, TreeChanges(phase)) != TreeChanges(phase)) {
		stepping.clear();
		Collect(*root, phase);
		std::swap(stepping, steppers.list);
	}
	// Whatever a step destroys stays until the end of the frame, so that the list holds.
	for (Component* const component : steppers.list) {
		// Checked anew for each one, since an earlier step in the same round can hide or destroy
		// it.
		if (!component->shown || component->dying)
			continue;
		// Caught inside the loop, so a step that throws does not keep the others from running.
		try {
			switch (phase) {
			case Phase::Fixed:
				component->FixedStep();
				break;
			case Phase::Frame:
				component->Step();
				break;
			case Phase::Clips:
				component->ClipStep();
				break;
			case Phase::Late:
				component->LateStep();
				break;
			}
		} catch (const std::exception& error) {
			Log::Exception(error.what(),
			               std::string("a step of ") + TypeName(typeid(*component)) + " on " + component->node->Path());
		}
	}
}

void Game::Collect(const Node& node, Phase phase) {
	// A branch is skipped when its count for the phase is 0. So the count of a node has to include
	// what lies below it.
	if (!node.activeInTree || node.steppers[size_t(phase)] == 0)
		return;
	for (const auto& component : node.components)
		if (component->StepsNow() & (1 << int(phase)) && component->shown)
			stepping.push_back(component.get());
	for (const auto& child : node.children)
		Collect(*child, phase);
}

void Game::DestroyPhase() {
	// The farewell of one object can destroy others.
	while (!dyingNodes.empty() || !dyingComponents.empty()) {
		// The list is taken out first, so that whatever is destroyed meanwhile lands in a new one
		// for the next round. A reference is empty when its object already went with another.
		const std::vector<Ref<Component>> lostComponents = std::exchange(dyingComponents, {});
		for (const Ref<Component>& component : lostComponents)
			if (component)
				component->node->RemoveComponent(component.Get());
		const std::vector<Ref<Node>> lostNodes = std::exchange(dyingNodes, {});
		for (const Ref<Node>& node : lostNodes)
			if (node)
				node->Detach().reset();
	}
}

void Game::AddScene(std::string name, std::function<void()> build) {
	scenes[std::move(name)] = std::move(build);
}

std::shared_ptr<SceneLoad> Game::LoadScene(std::string name) {
	if (!scenes.contains(name))
		throw std::invalid_argument("there is no scene " + name);
	// A load that is still waiting is replaced, and its `done` then stays false.
	sceneLoad = std::make_shared<SceneLoad>();
	sceneLoad->name = std::move(name);
	return sceneLoad;
}

void Game::ScenePhase() {
	if (!sceneLoad)
		return;
	// The first frame only reports 0.9. The change comes in a later one, as soon as
	// `allowActivation` lets it.
	if (sceneLoad->progress < 0.9f) {
		sceneLoad->progress = 0.9f;
		return;
	}
	if (!sceneLoad->allowActivation)
		return;
	// Taken out before the building, so that a scene which asks for another one while it is made
	// does not lose that request.
	const std::shared_ptr<SceneLoad> load = std::exchange(sceneLoad, nullptr);
	for (const auto& child : root->Children())
		if (!child->lasting)
			Destroy(child.get());
	// The old scene has to be gone before the new one is built, not at the end of the frame.
	DestroyPhase();
	sceneName = load->name;
	{
		const Building building(*root);
		Log::Guard(scenes.at(load->name), [&] { return "the making of scene " + load->name; });
	}
	load->progress = 1;
	load->done = true;
}
