#pragma once

#include "engine/binding.h"
#include "engine/controls.h"

#include <string>

// Lies over the button of an advert while the next one has to wait, and tells which that is and for how long.
// "parts/ADWait" is its look.
class ADWait : public Component {
public:
	// Under which the wait is kept; empty for an advert that needs none.
	void Follow(std::string newKey, std::string wordsOfButton);
	void OnClick_DelayInfo();
	void Step() override;

private:
	void UpdateInfo();

	Ref<Node> adDelayContainer;
	Ref<Label> delayed;
	Ref<ProgressBar> delayProgress;
	Ref<Label> delayInfo;
	BIND(ADWait, adDelayContainer, delayed, delayProgress, delayInfo)
	HANDLERS(ADWait, OnClick_DelayInfo)

	std::string key;
};
