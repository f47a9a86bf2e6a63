#pragma once

#include "engine/binding.h"
#include "engine/task.h"
#include "engine/widget.h"
#include "foundation/enum.h"
#include "foundation/singleton.h"

ENUM(eFadeType, FadeIn, FadeOut)    // from covered to clear, from clear to covered
ENUM(eFadeEffectType, Screen, Mesh) // black, dark grey

// Hears when a fade has ended.
class iFadeInOut {
public:
	virtual ~iFadeInOut() = default;
	virtual void OnComplete(eFadeType fadeType, eFadeEffectType fadeEffectType) = 0;
};

// Covers the whole screen while one kind of battle gives way to another.
class FadeInOut : public SingletonMono_Destroyable<FadeInOut> {
public:
	// As that fade begins, without moving.
	void InitFade(eFadeType fade, eFadeEffectType effect);
	// The report comes well after the screen has changed, so that nobody sees what happens behind the cover.
	void DoFadeOut(iFadeInOut* caller, bool needToDestroy, float duration);
	void DoFadeIn(iFadeInOut* caller, bool needToDestroy, float duration);
	// Leaves the cover as it is, and reports nothing.
	void Stop();

	void Made() override { SetAlpha(0); }

private:
	Task<> Fade(eFadeType fadeType, Ref<iFadeInOut> caller, bool needToDestroy, float duration);
	void SetAlpha(float alpha);

	Ref<Widget> screen;
	Ref<Node> preventClick;
	BIND(FadeInOut, screen, preventClick)

	eFadeEffectType fadeEffectType = eFadeEffectType::Screen;
};
