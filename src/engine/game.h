#pragma once

#include "engine/clock.h"
#include "engine/math.h"
#include "engine/node.h"
#include "engine/random.h"
#include "engine/signal.h"
#include "engine/task.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

class Fonts;
class Input;
class Pictures;

// The visible part of the window in pixels. Wider windows show the game in a 9:16 column; that column is the screen.
struct Screen {
	int width = 720;
	int height = 1280;
	Rect safeArea{0, 0, 720, 1280}; // without notches and bars

	// Height in px of the interface, which is always 720 px wide.
	float ActiveHeight() const {
		return width > 0 && width * 16 < height * 9 ? 720.0f * float(height) / float(width) : 1280.0f;
	}
	void Resize(int newWidth, int newHeight) {
		width = newWidth;
		height = newHeight;
		safeArea = {0, 0, float(newWidth), float(newHeight)};
	}
	// Takes its place in a window and tells how far it stands from the window's left edge.
	int FitInto(int windowWidth, int windowHeight) {
		const int column = windowWidth * 16 > windowHeight * 9 ? windowHeight * 9 / 16 : windowWidth;
		Resize(column, windowHeight);
		return (windowWidth - column) / 2;
	}
};

// A scene on its way: it is built in the frame after `allowActivation` is set.
struct SceneLoad {
	std::string name;
	float progress = 0; // rests at 0.9 until the scene may take over
	bool allowActivation = true;
	bool done = false;
};

// One running game: the scene tree, its time, its chance, and everything that exists once. A test makes a fresh one.
// Others can live beside it, or inside one of its calls, as when the rules make up other players. All code works on the
// current one: that whose frame it is, or whose turn it is, and else the one made first.
class Game {
public:
	Game();
	~Game();
	Game(const Game&) = delete;

	static Game& Current();

	// Makes a game the current one, for whoever uses it from outside its frames. It ends before the next wait of a
	// task.
	class Turn {
	public:
		explicit Turn(Game& game);
		~Turn();
		Turn(const Turn&) = delete;

	private:
		Game* const before;
	};

	// -- frames

	// Runs one frame over the time since the last one, at most 0.1 s.
	void Frame();
	// Runs one frame of just this length.
	void Step(float seconds);
	// Runs frames of 1/60 s until the time has passed.
	void Run(float seconds);

	float FrameTime() const { return frameTime; } // within a fixed step, the length of that step
	int64_t FrameNumber() const { return frameNumber; }
	double Time() const { return tasks.time; }
	float fixedStep = 0.02f;

	// The window is being closed, or the game wants to end. Whoever has to save first listens, and calls `End` then.
	void Quit();
	void End() { ended = true; }
	bool Quitting() const { return quitting; }
	bool Ended() const { return ended; }
	Signal<> quit;
	// The computer slept: true, then false, before the first frame afterwards. Neither another window in front nor a
	// minimised one pauses the game.
	Signal<bool> paused;

	// What the view holds itself to.
	int framesPerSecond = 60;

	// -- the scene

	// The unnamed root of all nodes.
	Node* Root() const { return root.get(); }
	// Scenes are built by a function that adds their nodes below the root.
	void AddScene(std::string name, std::function<void()> build);
	std::shared_ptr<SceneLoad> LoadScene(std::string name);
	const std::string& SceneName() const { return sceneName; }

	// -- what exists once

	// One value of a type for this game, made at first use. Singletons keep themselves here.
	template<class T>
	T& Slot() {
		static const size_t number = NextSlot();
		if (number >= slots.size())
			slots.resize(number + 1);
		if (!slots[number])
			slots[number] = std::make_shared<T>();
		return *static_cast<T*>(slots[number].get());
	}

	Clock clock;
	Random random;
	Screen screen;
	Tasks tasks;
	Input& input;

	// What measures texts and pictures. The view puts its own here.
	std::unique_ptr<Fonts> fonts;
	std::unique_ptr<Pictures> pictures;

	// The first game has the device's preferences; those of another one begin empty and end with it.
	bool hasDevice;

private:
	friend class Node;
	friend class Component;
	friend class Building;
	friend void Destroy(Node* node);
	friend void Destroy(Component* component);

	static size_t NextSlot();
	void RunPhase(Phase phase);
	void Collect(const Node& node, Phase phase);
	void StartComponents();
	void DestroyPhase();
	void ScenePhase();

	std::unique_ptr<Input> ownInput;
	std::vector<std::shared_ptr<void>> slots;
	std::unique_ptr<Node> root;

	std::vector<Component*> stepping;
	std::vector<Ref<Component>> toStart;
	std::vector<Ref<Node>> dyingNodes;
	std::vector<Ref<Component>> dyingComponents;
	int building = 0;
	std::vector<Ref<Node>> movedUnmade; // by a component that was just made, out of what was built

	std::map<std::string, std::function<void()>> scenes;
	std::shared_ptr<SceneLoad> sceneLoad;
	std::string sceneName;

	float frameTime = 0;
	double fixedRest = 0;
	int64_t frameNumber = 0;
	int64_t lastTicks = 0;
	bool quitting = false;
	bool ended = false;
};

// What every step asks for.
inline float FrameTime() {
	return Game::Current().FrameTime();
}
inline int64_t FrameNumber() {
	return Game::Current().FrameNumber();
}
