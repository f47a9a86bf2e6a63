/*
 * Answers questions about regions and stages from fixed thresholds and formulas; only the entry
 * check looks at the player.
 */
#include "data/stages.h"

#include "data/common_definition.h"
#include "data/user_data.h"
#include "foundation/game_state.h"
#include "foundation/numbers.h"

#include <cmath>

bool Util::CanEnterStageMode(const UserData& player, eStageMode region) {
	if (region == eStageMode::Forest)
		return true;
	if (region < eStageMode::Forest || region > eStageMode::Heaven)
		return false;
	// The threshold belongs to the region being entered, but is measured against the highest stage
	// of the one before.
	return player.GetRealMaxStage(eStageMode(int(region) - 1)) >= GetRequireStageToEnter(region);
}

int32_t Util::GetRequireStageToEnter(eStageMode region) {
	return region == eStageMode::Forest ? 0 : region <= eStageMode::IceKingdom ? 100 : 200;
}

bool Util::IsDragonBossStage(int32_t stage) {
	return GameState::Current().InStages() && stage % CommonDefinition::STAGE_DRAGON == 0;
}

int64_t Util::GetGoldAmountCleardStage(int32_t stage) {
	// The logarithm to base 1.4 flattens the growth: stage 100 has a base of about 91, which the
	// next line triples to about 273.
	const int64_t base = ToLong(float(std::log(stage * 4.0) / std::log(double(1.4f))) * 5 + 2);
	return ToLong(float(base) * 1.2f * 2.5f);
}

float Util::GetRebirthPointFactor(eStageMode region) {
	constexpr float factors[] = {1, 1.5f, 2, 3, 5, 7};
	// A negative region turns into a huge index and gets 1 as well.
	return size_t(region) < std::size(factors) ? factors[size_t(region)] : 1;
}
