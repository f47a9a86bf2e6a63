#pragma once

#include "engine/label.h"
#include "engine/signal.h"
#include "engine/sprite.h"
#include "engine/widget.h"

#include <functional>
#include <string>
#include <string_view>

class ScrollView;

// Takes touches over its widget's bounds. A click is a release over the same area without a drag in between.
class TouchArea : public Component {
public:
	TouchArea() : Component(Look::Touch) {}

	Signal<> pressed;
	Signal<> released;
	Signal<> clicked;
	Signal<> entered;
	Signal<> left;
	Signal<> dragStarted;
	Signal<Vector2> dragged; // px of the reference screen since the last frame
	Signal<> dragEnded;

	// A switched-off area lets touches through, and so does one whose button is disabled.
	bool takesTouches = true;
	bool disabled = false;
	// A drag on the control scrolls this list; without one, the list that it stands in.
	Ref<ScrollView> scroll;
	// A drag means the control itself, such as a slider in a list.
	bool keepsDrag = false;
	// A circle of this radius in px, instead of the widget's rectangle.
	float radius = 0;
	// Distance in px added around the bounds, for small controls.
	float margin = 0;

	bool Covers(Vector3 worldPoint) const;
	// What a finger covers, in px.
	static constexpr float fingertip = 76;
	// Small controls are also meant by a finger that misses them by a little.
	bool Reaches(Vector3 worldPoint) const;
	// Where the pointer is, in px of its node.
	Vector2 Point() const;
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }
	void Relink(Binder& binder) override;
};

enum class ButtonState { Normal, Hover, Pressed, Disabled };

// A frame with content that can be clicked. Its style draws each state; one without a style stands on the first picture
// below it, which is drawn darker while it is pressed or disabled. The picture itself belongs to whoever filled it.
class Button : public Box {
public:
	Button() : Box(Direction::Column, Look::Button) { along = across = Place::Center; }

	void Made() override;
	void Hidden() override;
	void Read(Attributes& attributes) override;
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }
	void Relink(Binder& binder) override;

	bool IsEnabled() const { return interactable; }
	void SetInteractable(bool on);
	ButtonState State() const { return state; }
	// Does what a tap does, when the button is enabled.
	virtual void Click();

	// The picture that a button without a style stands on.
	Sprite* Picture() const;
	// How much of the picture's light its state leaves.
	float Light() const;
	// A disabled button looks like any other.
	bool neverDims = false;

	Signal<> clicked;
	// Its handler decides whether it is heard. All others click by themselves.
	bool quiet = false;
	// A tap switches something, and the next one switches it back. The second tap of a double tap means the first.
	bool flips = false;
	TouchArea* Touch() const { return touch.Get(); }
	// A button style; empty for a button that stands on a picture.
	std::string style;

protected:
	void Sound() const;

private:
	void Refresh();
	void OnPressed();
	void OnReleased();
	void OnEntered();
	void OnLeft();

	Ref<TouchArea> touch;
	mutable Ref<Sprite> picture; // once somebody has asked
	ButtonState state = ButtonState::Normal;
	bool interactable = true;
	bool held = false;
	bool over = false;
};

// A button that stays on or off. It flips first and then calls its handlers, and only when the player did it.
class Toggle : public Button {
public:
	Toggle() { flips = true; }
	void Made() override;
	void Read(Attributes& attributes) override;
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	bool IsOn() const { return on; }
	void Set(bool newOn);
	void Click() override;
	Signal<bool> changed;
	// Toggles of one group below the same parent: one is on. 0: on its own.
	int group = 0;

private:
	bool on = false;
	Ref<Node> mark; // the node "Mark" below shows only while it is on
};

// A bar that is filled from 0 to 1, with an optional text over it.
class ProgressBar : public Widget {
public:
	ProgressBar() : Widget(Look::ProgressBar) {}

	void SetValue(float newValue);
	float Value() const { return value; }
	void Read(Attributes& attributes) override;
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	std::string style = "progress";
	bool downwards = false;
	bool leftwards = false; // filled from its right end

private:
	float value = 0;
};

// A knob on a bar. Only the player raises its event.
class Slider : public Widget {
public:
	Slider() : Widget(Look::Slider) {}

	void Made() override;
	void Read(Attributes& attributes) override;
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }
	void SetValue(float newValue);
	float Value() const { return value; }
	Signal<float> changed;

	std::string style = "slider";
	int steps = 0; // 0: any value

private:
	void Follow();
	void OnDragged(Vector2) { Follow(); }

	Ref<TouchArea> touch;
	float value = 0;
};

// A text that the player writes, with the platform's input for composed scripts.
class TextField : public Box {
public:
	TextField() : Box(Direction::Layers, Look::TextField) { frame = "field"; }
	void Made() override;
	void Hidden() override;
	void Read(Attributes& attributes) override;
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	const std::string& Text() const { return text; }
	void SetText(std::string newText);
	void Focus();
	void Unfocus();
	bool Focused() const;
	// How many signs of the shown text stand before the caret.
	int Caret() const;
	// What is typed next replaces the whole text.
	bool Selected() const { return selected; }

	void Type(const std::string& typed);
	void Compose(std::string unfinished);
	void PressKey(const std::string& key);

	Signal<> changed;
	Signal<> submitted;

	int limit = 0; // signs; 0: none
	bool manyLines = false;
	bool secret = false;
	bool number = false;                          // takes digits alone, and a tap selects it
	std::function<bool(const std::string&)> fits; // whether a text has room; empty: each one
	std::string hint;                             // Korean, shown while it is empty
	std::string textStyle = "label";

private:
	void Show();

	std::string text;
	std::string composing;
	size_t caret = 0; // bytes before it
	bool selected = false;
	Ref<Label> label;
	Ref<Label> hintLabel;
	Ref<TouchArea> touch;
};
