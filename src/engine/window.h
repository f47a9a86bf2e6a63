#pragma once

#include "engine/binding.h"
#include "engine/panel.h"

// A window of the game: a shadow over the whole screen that takes every touch, and a body that opens with an animation.
// `<Window>` in a layout makes both, with a title plate and a close button where the layout asks for them.
class Window : public Component {
public:
	Window() : Component(Look::Window) {}

	Node* Shadow() const { return GetNode()->Child(size_t(0)); }
	Node* Body() const { return GetNode()->Child(size_t(1)); }

	// Buttons that many windows have; the back key closes as well. Windows that ask first override them.
	enum class Answer { Confirm, Cancel, Close };
	virtual void OnClick_Confirm() { close(*this, Answer::Confirm); }
	virtual void OnClick_Cancel() { close(*this, Answer::Cancel); }
	virtual void OnClick_Close() { close(*this, Answer::Close); }

	// How windows close. The window stack puts itself here.
	static void (*close)(Window& window, Answer answer);

	HANDLERS(Window, OnClick_Confirm, OnClick_Cancel, OnClick_Close)
};
