#pragma once

#include "engine/binding.h"
#include "engine/controls.h"

#include <string>

// Lies over the button of an advert while the next one has to wait, and tells for how long. "parts/ADWait" is its look.
class ADWait : public Component {
public:
	// Under which the wait is kept; empty for an advert that needs none.
	void Follow(std::string newKey);
	void OnClick_DelayInfo();
	void Step() override;

private:
	void UpdateInfo();

	Ref<Node> adDelayContainer;
	Ref<ProgressBar> delayProgress;
	Ref<Label> delayInfo;
	BIND(ADWait, adDelayContainer, delayProgress, delayInfo)
	HANDLERS(ADWait, OnClick_DelayInfo)

	std::string key;
};
