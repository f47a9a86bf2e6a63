#pragma once

#include "engine/draw_order.h"
#include "engine/math.h"
#include "engine/ref.h"
#include "engine/signal.h"

#include <cstdint>
#include <deque>
#include <string>
#include <vector>

class ScrollView;
class TextField;
class TouchArea;

// Fingers, mouse and keys. The view, or a test, tells what happened; at the start of the next frame it becomes the
// pointer's state and the events of the touched controls.
class Input {
public:
	// -- what happens outside

	// Points are pixels of the screen from the bottom left. The left mouse button is the first finger.
	void Press(Vector2 point);
	void Move(Vector2 point);
	void Release(Vector2 point);
	// A quick touch in the middle of a node's widget. Whatever lies over it there gets it instead.
	void Tap(const Node& node);
	void Scroll(float lines); // upwards
	void PressBack();
	void Type(std::string text);        // finished text
	void Compose(std::string text);     // text that the input method is still composing
	void PressKey(std::string keyName); // "Backspace", "Return", "Left", ...

	// -- the pointer in this frame

	bool Held() const { return held; }
	bool Pressed() const { return pressed; }
	bool Released() const { return released; }
	Vector2 Point() const { return point; }
	Vector2 Delta() const { return delta; }
	// The pointer as the camera of a layer sees it, in units.
	Vector3 WorldPoint(int layer) const;
	int TouchCount() const { return held || released ? 1 : 0; }
	bool Back() const { return back; }

	// -- who is touched

	// One bit a layer. Windows take touches always, the main screen only while it is named here. A system popup, the
	// power-saving screen and the start of the game go before all that.
	uint32_t routing = 1u << Layers::interface;
	// The topmost area that takes a touch at a point of the screen.
	TouchArea* Find(Vector2 point);
	// What the finger rests on, from the press to the release.
	TouchArea* Touched() const { return touched.Get(); }
	// What the finger means is done while it still rests there: lifting it is no tap any more.
	void EndTap() { tapEnded = true; }
	// A window whose pictures are still being made: it swallows all touches.
	Ref<Node> unseen;
	// Something with buttons closes by itself. Who was about to tap one of them means nothing that lay below; a tap
	// that takes away what it meant guards its own place.
	void Closes(const Node& panel);
	// Something with buttons comes over the game, or the rows of a list move up. Who taps at this moment still means
	// what lay there: at that place a tap reaches it only after the fingers have paused for so many seconds.
	void Opens(double pause = 0.3);
	static constexpr double unread = 0.6; // fingers that pause for so long have seen what it asks

	// A button that is not quiet was used: whoever plays its sound listens.
	Signal<> buttonUsed;

	// -- texts

	// The field that gets what is typed. While there is one, the view asks the system for a keyboard.
	TextField* Field() const { return field.Get(); }
	void SetField(TextField* newField);

	// Called by the game at the start of each frame.
	void Step();

private:
	struct Event {
		enum Kind { Press, Move, Release, Scroll, Back, Type, Compose, Key } kind;
		Vector2 point;
		std::string text;
	};

	// Where something has just gone or come: taps meant for what was there before reach nothing. Each one makes the
	// time longer, up to a limit. Where something has come, it could be a question that the next tap would answer:
	// there the time is as long as a finger rests, and counts anew from when it is lifted.
	struct Guard {
		Rect place; // in pixels
		double until;
		double atLatest;
		double pause;
		bool isNew = false;
	};

	void Handle(Event& event);
	void AddGuard(Rect place);
	void AddGuard(Vector2 finger);
	bool IsGuarded(Vector2 where) const;
	void ProlongGuards(Vector2 finger, bool rests);
	void OnPress();
	void OnMove(Vector2 way);
	void OnRelease();
	void StartDrag(Vector2 way);
	void Hover(TouchArea* area);
	void Click(TouchArea& area);
	bool Takes(const Drawn& drawn) const;

	std::deque<Event> events;
	Vector2 point;
	Vector2 delta;
	bool held = false;
	bool pressed = false;
	bool released = false;
	bool back = false;

	DrawOrder order{DrawOrder::Of::Touches};
	Vector2 pressPoint;
	bool dragging = false;
	bool tapEnded = false;
	Ref<TouchArea> touched;
	Ref<TouchArea> hovered;
	Ref<ScrollView> list;
	Ref<TextField> field;
	std::vector<Guard> guards;
	Ref<TouchArea> flipped;
	double flippedTime = 0;      // the last tap on it
	Vector2 lastTouch{-1e4f, 0}; // nowhere yet
	bool tapping = false;        // a click is being handled
};
