#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"

#include <functional>

// Repeats the click of its button while that is held, faster and faster. A layout names it as the button's class, or
// code adds it to the button's node.
class ButtonAutoPress : public Component {
public:
	// The held action must stop, though the finger still rests there: the highest level is reached, the gold is spent.
	void SetRelease();

	void Made() override;
	void Hidden() override { SetRelease(); }
	void FixedStep() override;
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	bool ENABLED_SPEEDUP = true;
	float DELAY = 0.15f; // seconds until the first repeat, and until each one without the speed-up

private:
	void OnPress();
	void OnDragStarted();
	BIND(ButtonAutoPress)

	bool pressed = false;
	float untilNext = 0;
	int autoPressCount = 0;
};

// Does something at once when it is touched, and again and again while it is held. What it does is no click: a list
// behind it stands still meanwhile.
class HoldButton : public Component {
public:
	void StopHold();
	void SetScrollRect(ScrollView* list) { scrollRect = list; }

	void Made() override;
	void Hidden() override { StopHold(); }
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	std::function<void()> onHold;
	float firstDelay = 0.3f;
	float repeatRate = 0.08f; // seconds between two repeats at first

private:
	void OnPointerDown();
	void OnDragStarted();
	Task<> Repeat();
	void SetListScrolls(bool scrolls);
	BIND(HoldButton)

	Ref<ScrollView> scrollRect;
	Task<> holdRoutine;
	bool isHolding = false;
	bool listHeld = false;
};
