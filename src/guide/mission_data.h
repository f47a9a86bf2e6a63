#pragma once

#include "data/guide_state.h"
#include "data/outcome.h"
#include "data/save_part.h"
#include "engine/signal.h"

#include <optional>
#include <string>
#include <vector>

struct GameFlow;
struct StageCleared;

struct MissionInfoClass {
	bool completed = false;
	bool getReward = false; // the player has it
	FIELDS(MissionInfoClass, BoolToInt(completed), BoolToInt(getReward))
};

// One of the beginner's missions.
struct MissionInfo : MissionInfoClass {
	explicit MissionInfo(eMissionID id) : missionID(id) {}

	std::string GetTitle() const;
	std::vector<AssetInfoClass> GetReward() const;
	bool IsOver() const { return completed && getReward; }

	eMissionID missionID;
};

struct MissionClaim {
	Outcome outcome;
	std::vector<AssetInfoClass> rewards; // that the player got
};

// The chain of missions that leads a beginner through the game. One is current at a time: first its task, then its
// reward. The chain ends with the last one, when the player passes it, or far enough in the first region.
class MissionData : public SavePart {
public:
	explicit MissionData(UserData& owner);

	// From here on the chain is in force: `GuideState` tells where it stands, and hears what is done. Until then all
	// who ask hear that it is finished.
	static void Join(GameFlow& flow);
	void Begin();

	const std::vector<MissionInfo>& GetMissionList() const { return missionList; } // in order
	// Nothing once the chain has ended.
	const MissionInfo* GetCurrentMission() const;

	// Completes the current mission; `showToolTip` when the player may not have noticed.
	void SetCompleteCurrentMission(bool showToolTip);
	// Completes the current mission if its task is done already.
	void UpdateInfo();

	// Gives the reward of the current mission, all of it or nothing.
	MissionClaim Claim();

	// Skips the missions in the village, or all once those are over. Rewards come by mail. Tells whether missions are
	// left, so that the player can be asked whether to go on.
	bool Pass();
	void PassAllMission();

	Signal<const MissionInfo&, bool> missionCompleted; // and whether to tell the player

protected:
	std::string Write() override;
	void Read(const std::string& text) override;

private:
	MissionInfo* FindCurrent();
	void PassUntil(eMissionID last);
	void CompleteIf(eMissionID mission, bool done, bool showToolTip);
	void OnStageCleared(const StageCleared& cleared);
	void TellState();

	std::vector<MissionInfo> missionList;
	bool inForce = false;
};
