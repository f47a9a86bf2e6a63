#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "foundation/singleton.h"

// The countdown of a battle that has to be won in time.
class TimerUI : public SingletonMono_Destroyable<TimerUI> {
public:
	// Showing it starts the time anew; while it is hidden no time runs.
	void SetShow(bool show);
	bool IsShow() const { return content->ActiveSelf(); }
	void UpdateRemainTime();
	// Moves it down to so many px, for modes that show something else above it; until it hides.
	void SetTop(float top);

	void Made() override { SetShow(false); }
	void Step() override;

	void OnClick_Timer();

private:
	Ref<Node> content;
	Ref<ProgressBar> progress;
	Ref<Label> leftTimeLabel;
	BIND(TimerUI, content, progress, leftTimeLabel)
	HANDLERS(TimerUI, OnClick_Timer)
};
