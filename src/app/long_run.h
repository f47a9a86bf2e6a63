#pragma once

#include "engine/ref.h"
#include "foundation/system_popup.h"

#include <cstdint>
#include <string>
#include <vector>

enum class eServerAPIType : int32_t;

// Plays for hours as a player would who looks in once a minute, as fast as the machine goes. Each hour prints how the
// game stands; the end compares what the server keeps with what the player had.
class LongRun : public Object {
public:
	~LongRun() override { Leave(); }

	// Throws when the game did not get through.
	void Play(double hours);

private:
	void Start();
	void PlayMinute();
	void UseQuests() const;
	void UseShop() const;
	void UseMines() const;
	void UseVillage() const;
	void LevelUpHeroes() const;
	void ClaimRewards();
	void RebirthWhenStuck();
	void PrintHour(double hour);
	std::string Ask(eServerAPIType api) const;
	void QuitAndCompare() const;
	void Step(float seconds);

	std::string popup; // a message of the system, which ends the run
	int64_t saved = 0;
	int64_t failed = 0;
	int64_t claims = 0;
	int64_t rebirths = 0;
	int32_t highestStage = 0; // of this run through the stages
	int32_t minutesWithoutNews = 0;
	std::vector<float> frames; // of this hour, in milliseconds
};
