#pragma once

#include "engine/binding.h"
#include "engine/label.h"
#include "foundation/singleton.h"

#include <deque>

// Frames a second, now and on average, for players who want to see them.
class FPSDisplay : public SingletonMono_Destroyable<FPSDisplay> {
public:
	void SetShow(bool show);
	bool IsShow() const { return GetNode()->ActiveSelf(); }
	// The limit of the frame rate has changed: what was counted before says nothing any more.
	void ResetFPS() { samples.clear(); }

	void Made() override { SetActive(false); }
	void Step() override;

private:
	Ref<Label> text;
	BIND(FPSDisplay, text)

	float smoothedTime = 0; // of a frame
	std::deque<int> samples;
};
