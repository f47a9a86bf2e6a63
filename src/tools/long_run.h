#pragma once

#include "data/guide_state.h"
#include "data/habit.h"
#include "engine/ref.h"
#include "foundation/system_popup.h"
#include "tools/newcomer.h"

#include <cstdint>
#include <string>
#include <vector>

enum class eServerAPIType : int32_t;

// Plays for hours, as fast as the machine goes: first as a newcomer, who follows the guide, and then as a player who
// looks in once a minute. Each hour prints how the game stands; the end compares what the server keeps with what the
// player had.
class LongRun : public Object {
public:
	~LongRun() override { Leave(); }

	// Throws when the game did not get through.
	void Play(double hours);
	// What the program needs of the machine's memory.
	static double GetMegabytes();

private:
	void Start();
	void PlayMinute(int minute);
	void PlayAsNewcomer(int minute);
	void PrintHour(double hour);
	std::string Ask(eServerAPIType api) const;
	std::string Describe(const UserData& player) const;
	void QuitAndCompare() const;
	void Step(float seconds);

	const std::vector<std::unique_ptr<Habit>> habits = Habit::MakeAll();
	Newcomer newcomer;
	eMissionID mission = eMissionID::ProductSoulItem1; // at which the newcomer is
	int missionBegun = 0;                              // in which minute
	std::string popup;                                 // a message of the system, which ends the run
	int64_t saved = 0;
	int64_t failed = 0;
	std::vector<float> frames; // of this hour, in milliseconds
};
