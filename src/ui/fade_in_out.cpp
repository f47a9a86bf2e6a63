/*
 * Fades a cover over the screen in a task that runs frame by frame, then reports to the caller
 * and, if asked, destroys its own node. InitFade chooses the colour that later fades keep and
 * report.
 */
#include "ui/fade_in_out.h"

#include "engine/curve.h"

void FadeInOut::SetAlpha(float alpha) {
	constexpr float grey = 39 / 255.0f;
	const float light = fadeEffectType == eFadeEffectType::Mesh ? grey : 0;
	screen->color = {light, light, light, alpha};
	preventClick->SetActive(alpha > 0.5f); // nobody means what he cannot see
}

void FadeInOut::InitFade(eFadeType fade, eFadeEffectType effect) {
	fadeEffectType = effect;
	SetAlpha(fade == eFadeType::FadeIn ? 1 : 0);
}

void FadeInOut::DoFadeOut(iFadeInOut* caller, bool needToDestroy, float duration) {
	Fade(eFadeType::FadeOut, caller, needToDestroy, duration);
}

void FadeInOut::DoFadeIn(iFadeInOut* caller, bool needToDestroy, float duration) {
	Fade(eFadeType::FadeIn, caller, needToDestroy, duration);
}

void FadeInOut::Stop() {
	StopAllTasks(this);
}

Task<> FadeInOut::Fade(eFadeType fadeType, Ref<iFadeInOut> caller, bool needToDestroy, float duration) {
	constexpr float rest = 0.1f;
	const bool covers = fadeType == eFadeType::FadeOut;
	// A duration no longer than one frame skips the loop, and the exact end value is set below.
	for (float time = FrameTime(); time < duration; time += FrameTime()) {
		const float share = Curve::Ease().At(time / duration);
		SetAlpha(covers ? share : 1 - share);
		co_await NextFrame();
	}
	SetAlpha(covers ? 1 : 0);
	co_await NextFrame();
	// The wait starts when the fade is over: with a duration of 0.5 the report comes about 0.6
	// seconds later.
	co_await Seconds(duration + rest);
	if (caller)
		caller->OnComplete(fadeType, fadeEffectType);
	if (needToDestroy)
		Destroy(GetNode());
}
