#pragma once

#include "engine/math.h"
#include "foundation/singleton.h"
#include "ui/message_box_manager.h"

class Input;
struct GameFlow;

// Between the game and the device that it runs on: how often and how richly it is drawn, what a finger on the battle
// means, what the back key closes, and how the game comes back after the machine has slept.
class DeviceManager : public SingletonMono_Destroyable<DeviceManager>, public iMessageBox {
public:
	static void Join(GameFlow& flow);

	// As the options say. Whoever changes one of them calls these again.
	void InitOption();
	void SetFrameRate();
	void SetGraphicsQuality();
	void SetShowFPS();

	// The back key: it closes whatever lies on top, or asks whether to quit.
	void CloseActivePopup();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	Vector2 lastTouchDownPos; // on the screen
	bool isPaused = false;    // the machine sleeps

	void Made() override;
	void Step() override;

private:
	void DoTouch(Vector2 place);
	void FollowFinger(const Input& input);
	void AskToQuit();
	bool CloseTopmost();
	bool CloseWindow();
	bool CloseWhatLiesOverTheScreen();
	void OnPaused(bool paused);
	void Synchronise();

	double nextBack = 0; // the game's time from which on the key works again
	double nextWipe = 0;
	bool swiping = false;
	bool eventSent = false;
	Vector2 lastPosition; // where the swipe began
	bool needsTime = false;
};
