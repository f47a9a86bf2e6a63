#pragma once

#include "foundation/singleton.h"

#include <string>

// Asks the player for a rating in the store, at most once in 15 days.
class StoreReviewManager : public Singleton<StoreReviewManager> {
public:
	void Init();
	void Open();
};

// Asks whether adverts may follow the player, until there is an answer where the law wants one.
class UMPManager : public Singleton<UMPManager> {
public:
	void Init();

private:
	void LoadForm();
};

// Starts the platform's online services.
class GameServiceManager : public Singleton<GameServiceManager> {
public:
	void Init();
};

// What the system tells the game at its start. There it is the sign for the game to begin.
class iOSManager : public Singleton<iOSManager> {
public:
	void Init();
	void SetDeviceID(const std::string& id);
	void SetCountry(const std::string& name) { country = name; }

	Signal<> started;
	std::string deviceID;
	std::string country;

private:
	bool inited = false;
};
