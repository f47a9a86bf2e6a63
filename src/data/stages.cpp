#include "data/stages.h"

#include "data/common_definition.h"

bool Util::IsDragonBossStage(int32_t stage) {
	return GameState::Current().gameType == eGameType::Stage && stage % CommonDefinition::STAGE_DRAGON == 0;
}

float Util::GetRebirthPointFactor(eStageMode region) {
	constexpr float factors[] = {1, 1.5f, 2, 3, 5, 7};
	return size_t(region) < std::size(factors) ? factors[size_t(region)] : 1;
}
