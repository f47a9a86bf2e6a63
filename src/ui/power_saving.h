#pragma once

#include "engine/binding.h"
#include "engine/camera.h"
#include "engine/controls.h"
#include "foundation/singleton.h"

#include <vector>

struct GameFlow;

// A dark screen over the game, for players who let their heroes fight by themselves. Nothing else is drawn, and the
// game steps 18 times a second. It starts by its button or when nobody has touched the screen for a while; three
// touches in a row, the back key or a window end it.
class SystemUtil : public SingletonMono_Destroyable<SystemUtil> {
public:
	static void Join(GameFlow& flow);

	void Init();
	// The signs that count towards the start, for players who want it to start by itself.
	void SetShowPowerSavingProgress();

	void ActivePowerSavingMode();
	void DeactivePowerSavingMode();
	static bool IsPowerSavingMode();

	void OnClick_StopButton();

	void Made() override;
	void FixedStep() override;

private:
	void OnSlider(float brightness);
	void SetBrightness(float brightness);
	void ShowGame(bool show);
	void UpdateButton();
	void UpdateTitle();
	void ForgetTouches();
	void CountIdleTime();
	static float GetSeconds();

	Ref<Node> powerSavingContainer;
	Ref<Label> title;
	Ref<Label> info;
	Ref<Label> buttonLabel;
	Ref<Label> optionLabel;
	Ref<Label> stageLabel;
	Ref<Widget> black;
	Ref<Slider> slider;
	BIND(SystemUtil, powerSavingContainer, title, info, buttonLabel, optionLabel, stageLabel, black, slider)
	HANDLERS(SystemUtil, OnClick_StopButton)

	std::vector<Ref<Camera>> disabledCameraList;
	bool started = false;
	float sumTime = 0; // since the last touch
	int32_t stopCount = 0;
	float sumTimeForCheckLimitTime = 0; // since the last touch of the stop button
};
