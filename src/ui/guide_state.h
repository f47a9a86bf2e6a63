#pragma once

// What the screens ask about the beginner's missions. The guide writes it; without one the missions count as finished.
struct GuideState {
	static GuideState& Current();

	bool completedAllMission = true;
};
