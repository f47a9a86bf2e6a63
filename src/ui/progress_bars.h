#pragma once

#include "engine/binding.h"
#include "engine/controls.h"

// Lets the progress bar on its node run to each new value. The panel that shows it steps it.
class ProgressBarAni : public Component {
public:
	// At once.
	void SetProgress(float progress);
	// Within a second; an empty bar is empty at once.
	void UpdateInfo(float progress);
	void UIUpdate();

private:
	BIND(ProgressBarAni)

	float prevProgress = 0;
	float startProgress = 0;
	float animTime = 0;
	bool isAnimating = false;
};

// A bar that gets wider up to the width of its own frame, with an optional mark at its end.
class ProgressUI : public Component {
public:
	void Init(bool usePoint = false);
	void SetProgress(float progress);
	void SetShow(bool show) { SetActive(show); }

	int minWidth = 0;           // px of what would be too small to see
	bool keepLastWidth = false; // it only grows

private:
	Ref<Widget> bar;
	Ref<Widget> point;
	BIND(ProgressUI, bar, point)
};
