#include "flow/loading_manager.h"

#include "data/game_flow.h"
#include "engine/screen_cover.h"
#include "engine/task.h"

#include <algorithm>

// Where the clouds meet, px from the middle of their container.
static constexpr Vector3 goalPos[] = {
    {-19.49951f, -53.93f}, {-16.2f, -357.0605f}, {-42.4f, -915.7996f}, {-19.49951f, -367.2f}};

void LoadingManager::Join(GameFlow& flow) {
	flow.firstStage.Fill("Curtain", [] { return Instance().Close(); });
	flow.firstStage.Fill("CurtainOpened", [] { return Instance().WaitUntilOpen(); });
}

static const bool joins = GameFlow::Add("LoadingManager", &LoadingManager::Join);

void LoadingManager::Made() {
	cloudContainer->SetActive(false);
}

void LoadingManager::Init() {
	cloudContainer->SetActive(true);
	cloudContainer->PlaceNow();
	for (const Ref<Widget>& cloud : clouds)
		initCloudsPos.push_back(cloud->GetNode()->Position());
}

void LoadingManager::ShowLoading() {
	cloudContainer->SetActive(true);
	CloseAndOpen();
}

// What is behind the clouds can change once they are closed.
Task<> LoadingManager::Close() {
	Init();
	ShowLoading();
	co_await Seconds(1);
}

Task<> LoadingManager::WaitUntilOpen() {
	co_await Until([this] { return finishedLoading; });
}

Task<> LoadingManager::CloseAndOpen() {
	// The clouds themselves have to be there in time, and then what they reveal.
	ScreenCover::Current().closed = true;
	co_await Move(true, 1);
	co_await Seconds(1);
	ScreenCover::Current().closed = false;
	co_await Move(false, 0.6f);
	cloudContainer->SetActive(false);
	finishedLoading = true;
}

Task<> LoadingManager::Move(bool closing, float seconds) {
	const Curve& curve = closing ? closingCurve : openingCurve;
	for (float elapsed = 0; elapsed < seconds;) {
		elapsed = std::min(elapsed + FrameTime(), seconds);
		const float share = curve.At(elapsed / seconds);
		for (size_t i = 0; i < clouds.size(); i++)
			clouds[i]->GetNode()->SetPosition(Lerp(initCloudsPos[i], goalPos[i], closing ? share : 1 - share));
		co_await NextFrame();
	}
}
