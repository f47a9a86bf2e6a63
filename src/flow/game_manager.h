#pragma once

#include "data/game_flow.h"
#include "engine/task.h"
#include "foundation/singleton.h"

// Leads the game from the title to the first stage, steps it each frame behind the gates of pause and popup, and ends
// it in order.
class GameManager : public SingletonMono_Destroyable<GameManager>, public StageControl {
public:
	void Made() override;
	void Started() override { DoStart(); }
	void Step() override;
	void Destroyed() override;

	// Once; a device that learns its own name late may call it as well.
	void DoStart();

	void RestartStage(bool changeTheme) override;
	void StopStartCoroutine() override;
	void StopStage() override;
	void SetCurrentStageMode(eStageMode region, bool changeBackground) override;
	Task<> LoadBG() override;
	void LoadBG(eGameType gameType, int32_t bgType, std::function<void(bool)> onComplete) override;
	void SetBg(eBGMode bgMode, int32_t index) override;
	void ActiveRandomEnv() override;
	// The game's own pause. Units and shots move on only when nothing else holds the game.
	void SetPause(bool pause) override;
	void ForceSave() override;
	// Saves and ends. It works behind a popup and without a network too.
	void Quit() override;

private:
	void TakePlaces();
	Task<> RunStart();
	Task<> RunAll(Places<Task<>()> order);
	Task<> WaitForNetwork();
	Task<> SignIn();
	Task<> AskForTime();
	Task<> WaitForPlayer();
	Task<> ShowLastProgress();
	Task<> LoadBackgrounds();
	Task<> FinishInit();
	Task<> PlayFirstStage();
	Task<> LeaveTitle();
	Task<> SaveAndEnd();
	void HoldUnits();
	bool PassesFrameLimit();

	bool calledInit = false;
	bool unitsHeld = true;
	float restOfFrames = 0;
};
