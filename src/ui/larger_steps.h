#pragma once

#include "engine/binding.h"
#include "engine/task.h"
#include "engine/widget.h"

// The larger steps of a button that sells levels. They slide out from behind it with each purchase, and go when none
// has come for a while.
class LargerSteps : public Component {
public:
	void SetShow(bool show);
	void FixedStep() override;

private:
	Task<> SlideOut();
	BIND(LargerSteps)

	float sumTime = 0; // since the last purchase
	Task<> sliding;
};
