#pragma once

#include "data/save_part.h"
#include "engine/task.h"
#include "foundation/game_kinds.h"
#include "foundation/record.h"

#include <array>
#include <cstdint>

// On which places of the enemy's field a dummy stands.
struct TrainingPositionInfo {
	std::array<bool, 9> position{};
	FIELDS(TrainingPositionInfo, KeysByName(), position)
};

// Practice against dummies that are as strong as the monsters of any stage. It costs and brings nothing; this device
// remembers what the player chose last.
class TrainingGround : public UserPart {
public:
	static constexpr int32_t highestLevel = 1'000'000;

	using UserPart::UserPart;
	~TrainingGround() override { Leave(); }

	int32_t GetLevel() const;
	// What a typed number stands for: without one it is the player's own stage, and there is a highest.
	int32_t GetLevelOf(int32_t typed) const;
	TrainingPositionInfo GetPositions() const;

	// Into the fight; false when the land does not load.
	Task<bool> Fight(int32_t level, TrainingPositionInfo positions);
	void SetUpBattle();
	// The player's own stage stands again.
	void End();

private:
	int32_t trainingLevel = 1;
	TrainingPositionInfo trainingPositions;
	eStageMode ownRegion = eStageMode::Forest;
	int32_t ownStage = 0; // 0 while there is no training
};
