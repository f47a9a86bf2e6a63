#pragma once

#include "engine/math.h"
#include "engine/ref.h"

#include <deque>
#include <string>

class TextField;

// Fingers, mouse and keys. The view, or a test, tells what happened; at the start of the next frame it becomes the
// pointer's state and the events of the touched controls.
class Input {
public:
	// -- what happens outside

	// Points are pixels of the screen from the bottom left. The left mouse button is the first finger.
	void Press(Vector2 point);
	void Move(Vector2 point);
	void Release(Vector2 point);
	void Scroll(float lines);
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
	int TouchCount() const { return held ? 1 : 0; }
	bool Back() const { return back; }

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
	std::deque<Event> events;
	Vector2 point;
	Vector2 delta;
	bool held = false;
	bool pressed = false;
	bool released = false;
	bool back = false;
	Ref<TextField> field;
};
