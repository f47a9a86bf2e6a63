/*
 * Slides a tray out when it is shown and hides it after five seconds that the game wasn't paused.
 */
#include "ui/larger_steps.h"

#include "engine/curve.h"
#include "engine/game.h"
#include "foundation/game_state.h"

#include <algorithm>

void LargerSteps::SetShow(bool show) {
	// Goes before the early return, so that a call while the tray is out starts the five seconds
	// anew without sliding again.
	sumTime = 0;
	if (GetNode()->ActiveSelf() == show)
		return;
	SetActive(show);
	sliding.Stop();
	if (show)
		sliding = SlideOut();
}

void LargerSteps::FixedStep() {
	constexpr float shown = 5;
	if (!GameState::Current().IsPause() && (sumTime += FrameTime()) >= shown)
		SetShow(false);
}

Task<> LargerSteps::SlideOut() {
	constexpr float length = 0.15f, way = 110, place = 174;
	Widget& tray = *Get<Widget>();
	for (float time = 0; time < length;) {
		time = std::min(time + FrameTime(), length);
		const float share = Curve::Ease().At(time / length);
		tray.color.a = share;
		tray.layout.right = place - way * (1 - share);
		tray.Invalidate();
		co_await NextFrame();
	}
}
