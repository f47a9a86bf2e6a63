#pragma once

#include "data/asset_record.h"
#include "data/kept_record.h"
#include "data/save_part.h"
#include "engine/signal.h"
#include "foundation/time.h"

#include <cstdint>
#include <string>

struct GameFlow;

struct AttendanceInfo {
	int32_t day = 1;           // of the next gift, from 1 to 15
	std::string claimedOnTime; // the midnight that began the day of the last claim
	FIELDS(AttendanceInfo, AsBi(day), claimedOnTime)
};

// A gift for each day of play. There are fifteen, which begin anew after the last one; a missed day costs nothing.
class AttendanceManager : public UserPart {
public:
	static constexpr int32_t days = 15;

	using UserPart::UserPart;
	static void Join(GameFlow& flow);

	// Once the player's list of small values is there.
	void Init();

	const AttendanceInfo& GetAttendanceInfo() const { return *attendance; }
	static AssetInfoClass GetReward(int32_t day);
	bool IsGiftDue() const;
	// Sends today's gift to the mailbox. False when the player has it already.
	bool SetCliamed();

	// When the game starts, and once more when a day begins while it runs.
	Signal<> giftDue;
	Signal<> claimed;

	void Update() override;

private:
	KeptRecord<AttendanceInfo> attendance{"AttendanceInfo"};
	DateTime startDay; // of this run of the game
	bool inited = false;
	bool toldAgain = false;
};
