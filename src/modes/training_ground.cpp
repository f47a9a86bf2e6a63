/*
 * Lets the player fight dummies at a level and on places of his choice. The choice is checked and
 * written to the preferences only inside the callback handed to the mode change, and the battle
 * set-up then puts the level into the shared GameState in place of the player's stage. End has to
 * follow each set-up, since it brings the player's own stage back.
 */
#include "modes/training_ground.h"

#include "battle/battle_state.h"
#include "data/game_flow.h"
#include "data/user_data.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "foundation/game_state.h"
#include "foundation/preference_keys.h"

#include <algorithm>
#include <utility>

static const RegisterPart<TrainingGround> part;

static constexpr size_t middle = 4;

static std::string LevelKey() {
	return Util::GetServerKey("TrainingLevel");
}

static std::string PositionKey() {
	return Util::GetServerKey("TrainingPositionData");
}

int32_t TrainingGround::GetLevelOf(int32_t typed) const {
	// Typed 0 gives the player's own highest stage, 2,000,000 gives 1,000,000, and a player whose
	// highest stage is 0 trains at 1.
	return std::clamp(typed < 1 ? owner.GetRealMaxStage(eStageMode::Forest) : typed, 1, highestLevel);
}

int32_t TrainingGround::GetLevel() const {
	return GetLevelOf(Preferences::GetInt(LevelKey()));
}

TrainingPositionInfo TrainingGround::GetPositions() const {
	std::optional<TrainingPositionInfo> stored;
	Log::Guard([&] { stored = Util::Deserialize<TrainingPositionInfo>(Preferences::GetText(PositionKey())); },
	           [] { return "the loading of the places for training"; });
	// Without a readable choice a single dummy stands at index 4 of the nine places.
	if (stored)
		return *stored;
	TrainingPositionInfo one;
	one.position[middle] = true;
	return one;
}

Task<bool> TrainingGround::Fight(int32_t level, TrainingPositionInfo positions) {
	return GameFlow::Current().modes->Enter(eGameType::Training, 0, [this, level, positions] {
		if (std::ranges::count(positions.position, true) == 0)
			return false;
		trainingLevel = GetLevelOf(level);
		trainingPositions = positions;
		Preferences::SetInt(LevelKey(), trainingLevel);
		Preferences::SetText(PositionKey(), Util::Serialize(positions));
		return true;
	});
}

void TrainingGround::SetUpBattle() {
	GameState& state = GameState::Current();
	ownRegion = std::exchange(state.stageMode, eStageMode::Forest);
	ownStage = std::exchange(state.stage, trainingLevel);
	BattleState::Current().trainingPlaces = trainingPositions.position;
}

void TrainingGround::End() {
	// 0 marks that nothing is put aside, so a second End changes nothing.
	if (ownStage == 0)
		return;
	GameState::Current().stageMode = ownRegion;
	GameState::Current().stage = std::exchange(ownStage, 0);
}
