#pragma once

#include "data/kept_record.h"
#include "data/save_part.h"
#include "data/signals.h"
#include "guide/claims.h"

#include <cstdint>
#include <string>

struct GameFlow;

struct RepectMissionData {
	eRepectMission currentMission = eRepectMission::SmithySoulItem;
	std::string timeForReset; // until then no mission goes on; mostly empty
	int64_t count = 0;
	int64_t equipmentReinforceClearCount = 0;
	int64_t equipmentPromoteClearCount = 0;
	FIELDS(RepectMissionData, currentMission, timeForReset, AsBi(count), AsBi(equipmentReinforceClearCount),
	       AsBi(equipmentPromoteClearCount))
};

// One small task after the other, for a few jewels each. They come in a circle with branches, and after the last one
// there is a break. `PlayerSignals::missionCounted` counts for the one that is offered.
class RepectMissionManager : public UserPart {
public:
	static void Join(GameFlow& flow);

	explicit RepectMissionManager(UserData& owner);

	// Once the player's list of small values is there.
	void Init();

	eRepectMission GetCurrentMission() const { return data->currentMission; }
	int64_t NeedCountForComplete() const; // grows with the stages, also while the mission runs
	int64_t GetAssetAmount() const;       // jewels
	bool IsCompleted() const { return data->count >= NeedCountForComplete(); }
	std::string GetTitle() const;
	std::string GetDesc() const;

	// Whether the break lasts, and how long still.
	bool IsWaiting() const { return !data->timeForReset.empty(); }
	int64_t GetRemainSec() const;

	// Goes on with the next mission.
	ClaimResult Claim();

	Signal<> changed; // the mission, its count or the break
	Signal<> reached; // there is something to claim

	void Update() override;

private:
	void IncreaseCount(eRepectMission mission, int32_t count);
	void SetNextMission();
	void PassOver();
	void CheckBreak();
	int32_t GetForestRecord() const;

	KeptRecord<RepectMissionData> data{"RepectMissionDataX"};
};
