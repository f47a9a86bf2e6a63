#pragma once

#include "data/user_data.h"
#include "foundation/singleton.h"

// Owns the models of the local player and of two others, and saves the first.
class DataManager : public Singleton<DataManager> {
public:
	std::unique_ptr<UserData> userData;
	std::unique_ptr<UserData> otherUserData;
	std::unique_ptr<UserData> otherUserData2; // where two others are shown at once

	void SetOtherUserData(const SaveDataClass& received) { otherUserData = std::make_unique<UserData>(received); }
	void SetOtherUserData2(const SaveDataClass& received) { otherUserData2 = std::make_unique<UserData>(received); }

	// Saves as soon as the save period allows. `passCheckPause` saves also while the game is paused; the player sees
	// how it went when `needToShowResult` is set.
	void ForceSaveData(bool passCheckPause, bool needToShowResult, bool forceSaveToServer);
	// For what must reach the server also while a system popup is shown.
	void RealForceSaveData();
};
