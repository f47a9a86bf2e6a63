#pragma once

#include "view/canvas.h"
#include "view/scene_view.h"
#include "view/speakers.h"

#include <memory>

struct SDL_Window;

// The game's window on the desktop: fingers, mouse and keys come in, one picture a frame goes out.
class Display {
public:
	Display();
	~Display();
	Display(const Display&) = delete;

	// Why there can be no window; empty when there can.
	static std::string Missing();

	// Runs the game until it ends.
	void Run();

private:
	void ReadEvents();
	void Fit();
	void WaitForNextFrame();
	Vector2 ToScreen(int x, int y) const;

	SDL_Window* window = nullptr;
	std::unique_ptr<Canvas> canvas;
	std::unique_ptr<SceneView> view;
	Speakers speakers;
	float density = 1;    // pixels of the canvas for one of the window
	int left = 0;         // of the screen within the canvas
	double nextFrame = 0; // seconds of the machine
	bool visible = true;
	bool typing = false;
};

// Draws the running game into a picture of the screen's size, without a window.
class Snapshot {
public:
	Snapshot();
	~Snapshot();

	void Draw();
	Image Take();

private:
	Canvas canvas;
	SceneView view;
};
