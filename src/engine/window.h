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
	Panel* GetPanel() const { return Get<Panel>(); }

	// The close button, and the back key. Windows that ask first override it.
	virtual void OnClick_Close();

	HANDLERS(Window, OnClick_Close)
};
