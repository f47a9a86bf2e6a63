#pragma once

#include "engine/device.h"
#include "engine/task.h"
#include "foundation/singleton.h"
#include "ui/message_box_manager.h"
#include "ui/show_ad.h"

#include <string>
#include <vector>

struct GameFlow;

// What the advert service has to know about the game.
struct AdvertSettings {
	static AdvertSettings& Current() { return Game::Current().Slot<AdvertSettings>(); }

	std::string unit;
	std::string testUnit;
	std::string keyword;
	std::vector<std::string> testDevices;
	std::string search = "https://www.google.com/search?q="; // where a player finds help
};

// Shows adverts to whoever asks, and lets them pay. A ticket pays at once. On a device without adverts a page of our
// own stands in for them.
class ADMobManager : public SingletonMono_Destroyable<ADMobManager>, public iMessageBox {
public:
	static void Join(GameFlow& flow);

	// When the device is online.
	void Init();
	// Without a caller an advert pays nothing.
	void ShowAD(const Ref<iShowAD>& newCaller = {});
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	static std::string GetADMobUnitID(bool testMode);

private:
	void DoShowAD();
	void TakeLoaded(const AdvertService::Answer& answer);
	Task<> DoReward();

	Ref<iShowAD> caller;
};
