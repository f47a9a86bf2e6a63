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

// Draws the running game into a picture, without a window: one of the screen's size, or of the window round it.
class Snapshot {
public:
	Snapshot();
	Snapshot(int width, int height);
	~Snapshot();

	void Draw();
	Image Take();
	// How often the last picture gave the renderer something to draw.
	int DrawCalls() const { return canvas.DrawCalls(); }
	Gallery& Pictures() { return view.Pictures(); }

private:
	Canvas canvas;
	SceneView view;
	int left = 0;
};
