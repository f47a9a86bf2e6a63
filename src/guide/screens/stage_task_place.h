#pragma once

#include "engine/component.h"

// Keeps the bar of the current task below the name of the stage and the dragon's time. On a page that lifts the battle
// it takes the place of the name, so that the heroes stay in view.
class StageTaskPlace : public Component {
public:
	void Step() override;
};
