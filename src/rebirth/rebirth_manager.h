#pragma once

#include "data/outcome.h"
#include "data/save_part.h"
#include "engine/signal.h"
#include "engine/task.h"
#include "foundation/game_kinds.h"

#include <cstdint>
#include <string>

// An advert was watched before. Both others are asked for here.
ENUM(eRebirthPayment, Free, AD, Jewel)

// What makes the points more, in the region that the player leaves.
struct RebirthFactors {
	float region;   // of its own
	float blessing; // the others are fractions
	float bonus;
	float guild;

	float Sum() const { return region + blessing + bonus + guild; }
};

struct RebirthResult {
	int64_t points;
	int32_t stage; // the highest of the run that ended
	eStageMode region;
};

// Ends a run through the stages and begins the next one. Silver and all that it has bought are gone; points that make
// the heroes stronger for ever take their place.
class RebirthManager : public UserPart {
public:
	static constexpr const char* adKey = "RebirthAD"; // under which the wait for its advert is kept

	using UserPart::UserPart;

	// What a free rebirth would bring now.
	int64_t GetRebirthAmount() const;
	int64_t GetRebirthAmount(int32_t stage, float factor) const;
	RebirthFactors GetFactors() const { return GetFactors(owner); }
	// Of others without their guild.
	static RebirthFactors GetFactors(const UserData& player);

	// The next run begins in this region.
	Outcome DoRebirth(eRebirthPayment payment, eStageMode nextRegion);
	bool IsRunning() const { return running; }

	Signal<> begun;                        // until it has finished the player can only wait
	Signal<const RebirthResult&> finished; // the next run begins

	// -- Every two hours all players get another region whose rebirths bring more.

	static eStageMode GetBonusStage();
	static int64_t GetRemainSec();
	static float GetRemainTimeProgress();
	static std::string GetRemainTimeInfo();

private:
	Outcome Check(eRebirthPayment payment, eStageMode nextRegion) const;
	void BeginAnew(const RebirthResult& result);
	Task<> coFinishRebirth(RebirthResult result);

	bool running = false;
};
