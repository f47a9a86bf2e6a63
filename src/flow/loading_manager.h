#pragma once

#include "engine/binding.h"
#include "engine/curve.h"
#include "engine/widget.h"
#include "foundation/singleton.h"

#include <vector>

struct GameFlow;

// The curtain between the title and the first stage: clouds that close over the screen and open again.
class LoadingManager : public SingletonMono_Destroyable<LoadingManager> {
public:
	static void Join(GameFlow& flow);

	void Made() override;
	// Remembers where the clouds rest.
	void Init();
	void ShowLoading();
	bool finishedLoading = false;

private:
	Task<> Close();
	Task<> WaitUntilOpen();
	Task<> CloseAndOpen();
	Task<> Move(bool closing, float seconds);

	Ref<Box> cloudContainer;
	std::vector<Ref<Widget>> clouds;
	Curve closingCurve;
	Curve openingCurve;
	BIND(LoadingManager, cloudContainer, clouds, closingCurve, openingCurve)

	std::vector<Vector3> initCloudsPos;
};
