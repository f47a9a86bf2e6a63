/*
 * Shows progress in two ways: ProgressBarAni blends a slider value over one second, while
 * ProgressUI changes the width of a widget. UpdateInfo only notes the new target, so the value on
 * screen moves when UIUpdate is called from frame to frame.
 */
#include "ui/progress_bars.h"

#include "engine/game.h"

#include <algorithm>
#include <cmath>

// -- filled

void ProgressBarAni::SetProgress(float progress) {
	isAnimating = false;
	prevProgress = progress;
	Get<ProgressBar>()->SetValue(progress);
}

void ProgressBarAni::UpdateInfo(float progress) {
	if (progress == 0) {
		SetProgress(0);
		return;
	}
	if (std::abs(progress - prevProgress) > 1e-6f) {
		startProgress = prevProgress;
		animTime = 0;
		isAnimating = true;
	}
	prevProgress = progress;
}

void ProgressBarAni::UIUpdate() {
	constexpr float animDuration = 1;
	if (!isAnimating) {
		Get<ProgressBar>()->SetValue(prevProgress);
		return;
	}
	animTime += FrameTime();
	Get<ProgressBar>()->SetValue(Lerp(startProgress, prevProgress, animTime / animDuration));
	// The last step may land past the end of the second; the next call then writes the exact
	// target.
	isAnimating = animTime < animDuration;
}

// -- by its width

void ProgressUI::Init(bool usePoint) {
	point->SetActive(usePoint);
	bar->layout.width = 0;
	SetProgress(0);
}

void ProgressUI::SetProgress(float progress) {
	bar->SetActive(progress > 0);
	if (!(progress > 0))
		return;
	const float maxWidth = Get<Widget>()->Width();
	// Rounded up to whole pixels: 0.301 of a 200 px frame is 60.2 and becomes 61.
	float width = std::ceil(std::min(progress, 1.0f) * maxWidth);
	if (keepLastWidth)
		width = std::min(std::max(width, bar->layout.width), maxWidth);
	bar->layout.width = width > 0 ? width : float(minWidth);
	bar->Invalidate();
	point->layout.left = bar->layout.width - point->Width() / 2;
	point->Invalidate();
}
