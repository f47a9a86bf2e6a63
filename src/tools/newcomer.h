#pragma once

// Somebody who has just begun and cannot read. He taps the guide, what her arrow points at, and the reward that waits;
// he closes windows in which nothing is pointed at, and otherwise waits.
class Newcomer {
public:
	// Looks at the screen once, and taps at most once. He does so every second.
	void Look();

private:
	void LeaveWindow();

	int looksAtWindow = 0; // without an arrow in it
};
