/*
 * Turns a held finger into repeated actions. ButtonAutoPress counts down in FixedStep and clicks
 * its button, while HoldButton runs a task that calls onHold. Both listen to the TouchArea of
 * their node, and release, hiding or a drag that belongs to a list ends the repeating.
 */
#include "ui/held_buttons.h"

#include "engine/game.h"
#include "engine/input.h"
#include "engine/panel.h"

#include <algorithm>

// -- clicks that repeat

void ButtonAutoPress::Made() {
	TouchArea* const touch = GetNode()->GetOrAdd<TouchArea>();
	touch->pressed.Connect(this, &ButtonAutoPress::OnPress);
	touch->released.Connect(this, &ButtonAutoPress::SetRelease);
	touch->dragStarted.Connect(this, &ButtonAutoPress::OnDragStarted);
	SetRelease();
}

// A finger that scrolls a list wanted something else.
void ButtonAutoPress::OnDragStarted() {
	if (GetNode()->GetInParents<ScrollView>())
		SetRelease();
}

void ButtonAutoPress::OnPress() {
	pressed = true;
	autoPressCount = 0;
	untilNext = DELAY;
}

void ButtonAutoPress::SetRelease() {
	pressed = false;
	untilNext = DELAY;
}

void ButtonAutoPress::FixedStep() {
	Button* const button = Get<Button>();
	if (!button || !pressed)
		return;
	// A button that gets disabled ends the hold; enabling it again does not resume it without a
	// new press.
	if (!button->IsEnabled()) {
		pressed = false;
		return;
	}
	untilNext -= FrameTime();
	if (untilNext > 0)
		return;
	// After the first click the waits are 0.3, 0.1 and then 0.02 seconds, where the lower bound
	// holds.
	untilNext = ENABLED_SPEEDUP ? std::clamp(0.5f - 0.2f * float(++autoPressCount), 0.02f, 1.0f) : DELAY;
	Game::Current().input.EndTap(); // else a calm tap would count twice
	button->Click();
}

// -- actions that go on

void HoldButton::Made() {
	isHolding = listHeld = false;
	TouchArea* const touch = GetNode()->GetOrAdd<TouchArea>();
	touch->pressed.Connect(this, &HoldButton::OnPointerDown);
	touch->released.Connect(this, &HoldButton::StopHold);
	touch->left.Connect(this, &HoldButton::StopHold);
	touch->dragStarted.Connect(this, &HoldButton::OnDragStarted);
}

void HoldButton::OnPointerDown() {
	if (isHolding || !onHold)
		return;
	isHolding = true;
	holdRoutine = Repeat();
}

// A finger that trembles goes on; one that scrolls the list wanted something else.
void HoldButton::OnDragStarted() {
	if (!listHeld)
		StopHold();
}

Task<> HoldButton::Repeat() {
	constexpr float quicker = 0.92f, quickest = 0.03f;
	onHold();
	co_await Seconds(firstDelay);
	for (float rate = repeatRate; isHolding;) {
		// The list is held only from the second action on. Until then a drag still ends the hold
		// and may scroll.
		SetListScrolls(false);
		onHold();
		// Each wait is 8 percent shorter, from 0.08 to 0.0736 and on down to 0.03.
		rate = std::max(rate * quicker, quickest);
		co_await Seconds(rate);
	}
}

void HoldButton::StopHold() {
	isHolding = false;
	SetListScrolls(true);
	holdRoutine.Stop();
}

void HoldButton::SetListScrolls(bool scrolls) {
	// Writes only when the state changes, so a StopHold without a held list leaves its scrolling
	// as others set it.
	if (scrollRect && listHeld == scrolls)
		scrollRect->scrolls = scrolls;
	listHeld = !scrolls;
}
