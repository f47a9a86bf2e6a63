/*
 * Smooths the frame time, turns it into a rate and averages the rates since the last reset.
 */
#include "ui/fps_display.h"

#include "foundation/format.h"
#include "foundation/game_state.h"

#include <algorithm>
#include <cmath>
#include <numeric>

void FPSDisplay::SetShow(bool show) {
	ResetFPS();
	SetActive(show);
}

void FPSDisplay::Step() {
	constexpr size_t mostSamples = 1000;
	// Each frame closes a tenth of the difference: from 0.016 s, one frame of 0.116 s lifts it
	// only to 0.026.
	smoothedTime += (FrameTime() - smoothedTime) * 0.1f;
	if (!GameState::Current().inited || smoothedTime <= 0)
		return;
	const int current = int(std::nearbyint(1 / smoothedTime));
	if (samples.size() > mostSamples)
		samples.pop_front();
	samples.push_back(current);
	const int sum = std::accumulate(samples.begin(), samples.end(), 0);
	const int average = samples.size() > 1 ? std::clamp(sum / int(samples.size()), 10, 60) : current;
	text->SetText(Format("Cur: {0}, Avg: {1} fps", current, average));
}
