#pragma once

#include "engine/binding.h"
#include "engine/controls.h"

#include <string>

struct DamageInfo;

// The health of one side of a blow or a heal, and what it lost or won by that.
class LogHealth : public Component {
public:
	// Tells the change in per cent; without one, the health.
	std::string Show(const DamageInfo& record, bool ofTarget);

private:
	Ref<ProgressBar> hpBarProgress;
	Ref<ProgressBar> damagedBarProgress; // up to what there was before
	Ref<ProgressBar> healedBarProgress;  // up to what there is now
	BIND(LogHealth, hpBarProgress, damagedBarProgress, healedBarProgress)
};
