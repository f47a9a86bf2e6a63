#pragma once

#include "data/user_data.h"
#include "engine/signal.h"
#include "engine/task.h"
#include "foundation/singleton.h"

#include <optional>

struct WWWResult;

ENUM(eLoadingDataResult, Loading, Done, Error)

// Owns the models of the local player and of two others. It loads the first from the server and saves it: each save
// period, on request, and for quitting.
class DataManager : public Singleton<DataManager> {
public:
	std::unique_ptr<UserData> userData;
	std::unique_ptr<UserData> otherUserData;
	std::unique_ptr<UserData> otherUserData2; // where two others are shown at once

	void SetOtherUserData(const SaveDataClass& received) { otherUserData = std::make_unique<UserData>(received); }
	void SetOtherUserData2(const SaveDataClass& received) { otherUserData2 = std::make_unique<UserData>(received); }

	// Makes the local player's model and asks for its data; again after an error.
	void Init();
	eLoadingDataResult initLoadUserDataResult = eLoadingDataResult::Loading;
	Signal<> loadingAsked; // whoever needs more from the server at the start asks now

	// Once a frame: steps the model, and saves it when the save period is over.
	void BattleUpdate();

	// Saves as soon as the save period allows. `passCheckPause` saves also while the game is paused; the player sees
	// how it went when `needToShowResult` is set.
	void ForceSaveData(bool passCheckPause, bool needToShowResult, bool forceSaveToServer);
	// For what must reach the server also while a system popup is shown.
	void RealForceSaveData();
	// Saves everything at once, also while a system popup is shown, and tells whether the server has it. It tries again
	// for 10 s at most, and ends at once when no save is possible.
	Task<bool> SaveForQuitting();

	// Off while the application is paused, until the server clock is right again.
	bool canUpdateLastSaveTime = true;

private:
	struct SaveRequest {
		bool passCheckPause = true;
		bool needToShowResult = false;
		bool forceSaveToServer = true;
		bool passPopup = false;
	};
	// A save on its way. A later one can start before it ends.
	struct Attempt {
		SaveRequest request;
		bool ended = false;
		bool saved = false;
	};

	void TakeLoadedData(const SaveDataClass& bundle);

	Task<bool> SaveAllUntil(double end);
	void AskToSave(const SaveRequest& request);
	Task<> SaveWhenPossible();
	bool TryToSave();
	bool IsSavingPossible() const;
	bool IsPossibleNow(const SaveRequest& request) const;
	std::shared_ptr<Attempt> StartSave(const SaveRequest& request);
	void SendBundle(const std::shared_ptr<Attempt>& attempt, const WWWResult& check);
	void EndSave(Attempt& attempt, bool saved, bool tellFailure = true);

	std::optional<SaveRequest> asked; // waits until the save period is over
	double lastSave = -1e9;           // when the last attempt started, by the game's time
	double lastPeriod = 0;            // when the save period began
	int64_t lastBundle = 0;
};
