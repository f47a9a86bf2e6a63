// Stats of the enemies whose strength follows the level of their mode, not a stage. Windows show them before the fight.
#include "battle/unit.h"

#include "battle/battle_state.h"
#include "data/data_manager.h"
#include "foundation/numbers.h"

#include <algorithm>
#include <cmath>

using enum eStatType;

// The logarithm of the next level, which all formulas here grow by.
static float LogOfNext(float level, float base) {
	return float(std::log(double(level + 1)) / std::log(double(base)));
}

static float Levelled(int32_t level) {
	return float(std::max(level, 1));
}

void Unit::SetDungeonBossStat() {
	// Attack and health of the bosses, by the dungeon.
	static constexpr std::pair<float, float> factors[] = {
	    {0.2f, 0.6f}, {0.3f, 0.5f}, {0.1f, 0.8f}, {1, 1}, {0.2f, 100}};
	const BattleState& battle = BattleState::Current();
	const auto [attackFactor, staminaFactor] =
	    battle.dungeonID >= 0 && battle.dungeonID < 5 ? factors[battle.dungeonID] : std::pair<float, float>(1, 1);
	int32_t fromLevel = battle.dungeonLevel;
	if (IsGoldGoblin()) {
		const UserData* const player = DataManager::Instance().userData.get();
		fromLevel = player ? player->GetRealMaxStage(eStageMode::Forest) / 40 : 1;
	}
	const float level = Levelled(fromLevel);
	const float base = std::pow(2 * level, 1.3f) * attackFactor;
	const int64_t defence = IsGoldGoblin() ? 0 : Util::ToLong(base * 10);
	statLongValue = {Util::ToLong(base * (std::pow(level, 1.3f) * LogOfNext(level, 1.1f) * 3)),
	                 Util::ToLong(staminaFactor * (std::pow(level, 2.5f) * LogOfNext(level, 1.02f) * 10)), defence,
	                 defence};
	statFloatValue.fill(level * 0.01f);
	if (IsGoldGoblin())
		for (const eStatType stat : {Evade, Tough, DamageReduce, MagicDamageReduce})
			SetRate(stat, 0);
}

void Unit::SetArtifactStat() {
	const float level = Levelled(BattleState::Current().explorationLevel);
	const JobFactors factors = JobFactors::Of(GetJob());
	const bool elite = unitLevelType == eUnitLevelType::Elite;
	const int64_t defence = Util::ToLong(5 * std::pow(level, 1.9f));
	statLongValue = {
	    Util::ToLong(factors.attack * (elite ? level * 0.3f : 1) * (std::pow(level, 1.3f) * LogOfNext(level, 1.1f))),
	    Util::ToLong(factors.stamina * (elite ? level * 0.5f : 1) *
	                 (std::pow(level, 2.2f) * LogOfNext(level, 1.05f) * 3)),
	    defence, defence};
	const float rate = level * 0.02f;
	statFloatValue.fill(rate);
	SetRate(Resist, 0.3f * rate);
	SetRate(Evade, 0.2f * rate);
	SetRate(Tough, 0.4f * rate);
}

void Unit::SetPersonalBossStat(int32_t fromLevel) {
	// By `eUnitClass`.
	static constexpr std::pair<float, float> factors[] = {{0.8f, 2.2f}, {1.1f, 1.4f}, {1.2f, 1.7f}};
	const float level = Levelled(fromLevel);
	const auto [attackFactor, staminaFactor] = factors[size_t(Util::GetUnitClass(GetJob()))];
	const float strength = attackFactor * level;
	const int64_t defence = Util::ToLong(strength * 20);
	statLongValue = {Util::ToLong(strength * (std::pow(level, 1.5f) * LogOfNext(level, 1.1f) * 10)),
	                 Util::ToLong(staminaFactor * (std::pow(level, 2.5f) * LogOfNext(level, 1.02f) * 20)), defence,
	                 defence};
	statFloatValue.fill(level * 0.05f);
}

void Unit::SetPersonalRaidStat(int32_t fromLevel) {
	const float level = Levelled(fromLevel);
	const float strength = 0.8f * level;
	const int64_t defence = Util::ToLong(strength * 20);
	statLongValue = {Util::ToLong(strength * (std::pow(level, 1.5f) * LogOfNext(level, 1.1f) * 500)),
	                 Util::ToLong(std::pow(level, 2.5f) * LogOfNext(level, 1.02f) * 20000 * 2.2f), defence, defence};
	statFloatValue.fill(level * 0.05f);
}

void Unit::SetGoblinRaidStat() {
	statLongValue = {Util::ToLong(LogOfNext(100, 1.1f) * 1000 * 500 * 80),
	                 Util::ToLong(LogOfNext(100, 1.02f) * 100000 * 20000 * 2.2f), 0, 0};
	statFloatValue = {};
}
