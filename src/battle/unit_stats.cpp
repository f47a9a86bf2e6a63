// What a unit's stats are at this moment, and where those of monsters come from.
#include "battle/unit.h"

#include "battle/battle_state.h"
#include "battle/bullet_info.h"
#include "battle/enemy_team.h"
#include "battle/unit_manager.h"
#include "data/data_manager.h"
#include "data/game_mode.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "foundation/numbers.h"
#include "heroes/skill_definition.h"
#include "heroes/user_character_info.h"

#include <algorithm>
#include <cmath>

using enum eStatType;

// -- Heroes: what the record gives, with all that the hero wears, changes hardly ever and costs much to sum up.

const Unit::HeroStat& Unit::GetHeroStat(eStatType stat) const {
	// Kept for one frame for each stat, so a hero who changes gear shows it from the next frame
	// on. Only the field that fits the stat's type is filled, the other must not be relied on.
	HeroStat& known = heroStats[size_t(stat)];
	if (known.frame == FrameNumber())
		return known;
	known.frame = FrameNumber();
	if (!characterInfo)
		known.longValue = 0, known.floatValue = 0;
	else if (Util::IsLongValueType(stat))
		known.longValue = characterInfo->GetTotalStatLongValue(stat);
	else
		known.floatValue = characterInfo->GetTotalStatFloatValue(stat);
	return known;
}

// -- Reading

int64_t Unit::GetJustStatLongValue(eStatType stat) const {
	if (!IsHero())
		return statLongValue[size_t(stat)];
	const int64_t value = GetHeroStat(stat).longValue;
	// In versus modes a hero's attack alone gets the common bonus: 1000 with a rate of 0.5 becomes
	// 1500.
	if (stat != Attack || !BattleState::Current().IsVersusMode())
		return value;
	return Util::SaturatedAdd(value, Util::ToLong(BattleState::Current().GetAllHeroAttackBuffRate() * float(value)));
}

// Adds the share of the value, or takes it off.
static int64_t Changed(int64_t value, float share) {
	// A share of 0 returns early and so keeps big values exact; a float holds only about seven
	// digits.
	return share == 0 ? value : Util::SaturatedAdd(value, Util::ToLong(share * float(value)));
}

int64_t Unit::GetAttack() const {
	// The rise comes first and the cut works on the raised value: 1000 with 0.5 and then 0.25
	// gives 1500, then 1125. Negative effect values count as 0, so neither can turn into its
	// opposite.
	const int64_t attack = Changed(GetJustStatLongValue(Attack),
	                               std::max(GetEffectValue(eSkillEffectType::AttackAndDefenceIncrease), 0.0f));
	return Changed(attack, -std::max(GetEffectValue(eSkillEffectType::AttackPowerReduce), 0.0f));
}

int64_t Unit::GetStatLongValue(eStatType stat) const {
	int64_t value = 0;
	if (stat == Attack) {
		value = GetAttack();
	} else {
		value = GetJustStatLongValue(stat);
		if (stat == Defence || stat == MagicDefence) {
			value = Changed(value, -std::max(GetEffectValue(eSkillEffectType::DefenceAndCoolTimeReduce), 0.0f));
			value = Changed(value, std::max(GetEffectValue(eSkillEffectType::AttackAndDefenceIncrease), 0.0f));
		}
	}
	// A cut of more than the whole would fall below zero.
	return std::max<int64_t>(value, 0);
}

int64_t Unit::GetBattlePower() const {
	int64_t power = 0;
	// Read with the effects of the moment, so the power moves during a battle.
	for (const eStatType stat : {Attack, Stamina, Defence, MagicDefence})
		power = Util::SaturatedAdd(power, GetStatLongValue(stat));
	return power;
}

float Unit::GetLimitSkillValue(eStatType stat) const {
	// Only heroes with a record can lift the cap.
	return Util::GetLimitSkillValue(stat, IsHero() && characterInfo ? characterInfo->GetStatCapBonus(stat) : 0);
}

// Bosses shrug off what others suffer, whatever works on them.
static float GetResistOfBoss(eUnitLevelType level) {
	switch (level) {
	case eUnitLevelType::StageBoss:
	case eUnitLevelType::PersonalBoss:
		return 0.7f;
	case eUnitLevelType::DungeonBoss:
		return 0.65f;
	case eUnitLevelType::InfinityDungeonBoss:
	case eUnitLevelType::MaterialEnemy:
		return 0.6f;
	case eUnitLevelType::WorldBoss:
	case eUnitLevelType::RaidBoss:
		return 0.9f;
	default:
		return 0;
	}
}

// For stats of the float kind only: in the enum they follow the long ones, and the monsters' array
// starts after those. The fixed resistance of a boss returns early, so neither effects nor the cap
// touch it.
float Unit::GetStatFloatValue(eStatType stat, bool applyEffect) const {
	float value = 0;
	if (IsHero())
		value = GetHeroStat(stat).floatValue;
	else if (const float resist = GetResistOfBoss(unitLevelType); stat == Resist && resist > 0)
		return resist;
	else
		value = statFloatValue[size_t(stat) - statLongValue.size()];
	if (applyEffect)
		value = WithEffects(stat, value);
	// The cap comes after the effects, so what a unit has above it soaks up debuffs: 0.9 less 0.2
	// under a cap of 0.6 still gives 0.6.
	return std::clamp(value, 0.0f, GetLimitSkillValue(stat));
}

float Unit::WithEffects(eStatType stat, float value) const {
	using enum eSkillEffectType;
	switch (stat) {
	case Resist:
		return value + GetEffectValue(MinorHealBuff);
	case Evade:
		return value - GetEffectValue(LightExplosionHitRateDebuff);
	case Critical:
		// RageOfBlood works as a switch: any value above 0 adds the same fixed amount.
		return value + (GetEffectValue(RageOfBlood) > 0 ? SkillDefinition::rageCritical : 0) +
		       GetEffectValue(HitCritical);
	case Cooltime: {
		// The slowing takes a share of what is there, and BloodLust is added untouched by it: 0.4
		// slowed by 0.25 is 0.3, and 0.1 of BloodLust makes it 0.4.
		const float slower = GetEffectValue(DefenceAndCoolTimeReduce);
		if (slower > 0 && value > 0)
			value *= 1 - slower;
		return value + std::max(GetEffectValue(BloodLust), 0.0f);
	}
	case Hit:
		// LightExplosionHitRateDebuff is taken off here and off Evade as well.
		return value + GetEffectValue(HitRateAndEvade) + GetEffectValue(HitCritical) - GetEffectValue(HitRateReduce) -
		       GetEffectValue(LightExplosionHitRateDebuff) + HeroPassives::Hit(*this);
	case Tough:
		return value + GetEffectValue(Gigantic) - GetEffectValue(ToughRateReduce);
	case DamageReduce:
	case MagicDamageReduce:
		return value + GetEffectValue(AllDamageReduce) + GetEffectValue(ReduceDamage) + GetEffectValue(Gigantic) +
		       GetEffectValue(DamageReflect);
	default:
		return value;
	}
}

float Unit::GetDebuffDuration(float time, bool isStun) const {
	// Without CanStun the duration is 0 for other debuffs too, not just stuns. Otherwise a stun of
	// 4 seconds under AttackAndDefenceIncrease is halved to 2, and a resistance of 0.5 leaves 1.
	if (!CanStun())
		return 0;
	if (isStun && IsExistEffect(eSkillEffectType::AttackAndDefenceIncrease))
		time *= 0.5f;
	return time * (1 - GetStatFloatValue(Resist));
}

// -- Monsters of the stages

JobFactors JobFactors::Of(eUnitJob job) {
	// Rows stand in the order of eUnitJob, so a new job needs its row at the same place. A job
	// beyond the table gets zeros, and with them neither attack nor health in SetStageStat.
	static constexpr JobFactors all[] = {{0.6f, 1.5f}, {0.7f, 1.3f},  {1.2f, 1.2f},  {1.3f, 1},
	                                     {1.3f, 1},    {1.4f, 0.63f}, {1.5f, 0.95f}, {1.3f, 0.7f},
	                                     {1.1f, 0.8f}, {1.1f, 0.8f},  {0.7f, 1.3f},  {1.3f, 1}};
	return size_t(job) < std::size(all) ? all[size_t(job)] : JobFactors{0, 0};
}

namespace {

// How strong the monsters of a region are. Their rates grow by the stage over `rateDivisor`, those of defence by the
// stage over `defenceDivisor`.
struct Region {
	// Works on health alone, on top of `strength`: with 4 and 2.1 health is multiplied by 8.4.
	float stamina;
	// Multiplies attack and health alike.
	float strength;
	float rateDivisor;
	float defenceDivisor;
	// Stands in the scale of `limit` in SetStageStat, a hundred times the share.
	float criticalCap;
};
// Indexed by eStageMode, so the rows must keep its order.
constexpr Region regions[] = {
    {4, 2.1f, 5000, 5000, 60}, {5, 3, 5000, 5000, 60},   {10, 6, 5000, 5000, 70},
    {60, 30, 400, 2000, 70},   {160, 60, 200, 1000, 70}, {320, 120, 100, 500, 70},
};

} // namespace

// Only the stages make use of `applyStrong`; the other kinds of opponents have formulas of their
// own.
void Unit::SetStat(bool applyStrong) {
	const BattleState& battle = BattleState::Current();
	switch (GameMode::Current().opponents) {
	case eOpponents::Dungeon:
		return SetDungeonBossStat();
	case eOpponents::Exploration:
		return SetArtifactStat();
	case eOpponents::PersonalBoss:
		return SetPersonalBossStat(battle.personalBossLevel);
	case eOpponents::Raid:
		return SetPersonalRaidStat(battle.personalRaidLevel);
	case eOpponents::Goblin:
		return SetGoblinRaidStat();
	default:
		SetStageStat(applyStrong);
	}
}

// Builds the values in layers: strength and job, the curve over the stage, the steps of the stage,
// and finally SetRegionStat, which multiplies what is stored by then.
void Unit::SetStageStat(bool applyStrong) {
	const GameState& game = GameState::Current();
	const Region& region = regions[size_t(game.stageMode)];
	const float level = 2 * float(game.stage);

	float strength = 0.6f;
	if (applyStrong) {
		const UnitManager& units = UnitManager::Instance();
		// Counts who is there at the moment of the call, so the order of creation matters. Five
		// enemies against four allies add 0.25. The lower bound of 1 avoids a division by zero
		// when no ally stands.
		strength += 0.2f * (float(units.GetAliveUnitCount(eUnitTeam::Enemy)) /
		                    float(std::max(units.GetAliveUnitCount(eUnitTeam::Ally), 1)));
	}
	strength += IsMelee() ? 0.2f : IsRange() ? 0.1f : 0;

	JobFactors factors = JobFactors::Of(GetJob());
	switch (game.stageMode) {
	case eStageMode::Forest: {
		const UserData* const player = DataManager::Instance().userData.get();
		// The ease follows how far the player has come, not the stage being fought: with 450
		// reached the factor is 0.25, even on stage 10. Without a player the running stage
		// decides.
		const int32_t reached = player ? player->GetCurrentStage(eStageMode::Forest) : game.stage;
		const float ease = reached < 300 ? 0.1f : reached < 500 ? 0.25f : reached < 700 ? 0.4f : 1;
		factors.attack *= ease;
		factors.stamina *= ease;
		break;
	}
	case eStageMode::Hellfire:
		factors.attack *= 8;
		break;
	case eStageMode::Dark:
		factors.attack *= 30;
		break;
	case eStageMode::Heaven:
		factors.attack *= 60;
		break;
	default:
		break;
	}

	const float growth = level / 500;
	// Stage 50 means level 100 and growth 0.2, so the curve gives 1.212 * 104.7, about 127, before
	// the factors. It is nearly linear at first and nearly quadratic once growth outweighs the
	// constant.
	int64_t attack =
	    Util::ToLong(factors.attack * region.strength * strength * (growth + 1.012f) * std::pow(level, 1.01f));
	int64_t stamina = Util::ToLong(factors.stamina * region.stamina * region.strength * strength * (growth + 1.012f) *
	                               std::pow(level, 1.1f));
	int64_t defence = 0;

	// Level 1000 to the power of 1.12 is about 2291; over a divisor of 5000 that makes 0.46.
	const auto rate = [&](eStatType stat, float power, float divisor, float most) {
		SetRate(stat, std::clamp(std::pow(level, power) / divisor, 0.0f, most));
	};
	// Caps are kept as shares, the rates here in hundredths: 0.6 becomes 60.
	const auto limit = [&](eStatType stat) { return GetLimitSkillValue(stat) * 100; };
	rate(Resist, 1.09f, region.rateDivisor, limit(Resist));
	rate(CriticalDamage, 1.08f, region.rateDivisor, limit(CriticalDamage));
	rate(Critical, 1.12f, region.rateDivisor, region.criticalCap);
	rate(Hit, 1.1f, region.rateDivisor, limit(Hit));
	rate(Evade, 1.12f, region.defenceDivisor, 0.5f);
	rate(Tough, 1.1f, region.defenceDivisor, limit(Tough));
	rate(Haste, 1.12f, region.defenceDivisor, limit(Haste));
	rate(Cooltime, 1.13f, region.defenceDivisor, limit(Cooltime));
	rate(DamageReduce, 1.08f, region.defenceDivisor, limit(DamageReduce));
	rate(MagicDamageReduce, 1.07f, region.defenceDivisor, limit(MagicDamageReduce));

	// The stage's own steps. From here on the defences follow the health.
	if (game.stage <= 10) {
		defence = Util::ToLong(1.5f * float(stamina));
	} else if (game.stage <= 30) {
		// Health is doubled before the defence is taken from it, so the defence ends at six times
		// the health of the curve. Swapping the lines would halve it.
		attack = Util::SaturatedMultiply(attack, game.stage <= 20 ? 4 : 6);
		stamina = Util::SaturatedMultiply(stamina, 2);
		defence = Util::ToLong(float(stamina) * 2 * 1.5f);
	} else {
		// Half a step more for every hundred stages: stage 250 gives 4, so attack grows 16 times
		// and health 8 times. The defence is then 6 times the new health.
		const float step = 3 + 0.5f * std::floor(float(game.stage) / 100);
		attack = Util::ToLong(step * float(attack) * 4);
		stamina = Util::ToLong(step * float(stamina) * 2);
		defence = Util::ToLong(step * float(stamina) * 1.5f);
	}
	// In the order of the enum: Attack, Stamina, Defence, MagicDefence. Must be stored before
	// SetRegionStat, which works on these values.
	statLongValue = {attack, stamina, defence, defence};
	SetRegionStat();
}

// The last regions are much harder, and so is the dragon of each.
void Unit::SetRegionStat() {
	// References into the array, so each assignment below changes the unit itself. A second call
	// would multiply again.
	auto& [attack, stamina, defence, magicDefence] = statLongValue;
	const eStageMode region = GameState::Current().stageMode;
	const bool late = region == eStageMode::Dark || region == eStageMode::Heaven;
	if (late)
		SetRate(Cooltime, GetStatFloatValue(Cooltime, false) + 0.4f);
	if (unitLevelType != eUnitLevelType::StageBoss) {
		if (!late)
			return;
		// In Dark attack grows 200 times, health 300 and both defences 20; in Heaven it is 400,
		// 1200 and 40.
		const float step = region == eStageMode::Heaven ? 20 : 10;
		attack = Util::ToLong(step * 20 * float(attack));
		stamina = Util::ToLong(step * 0.5f * (step * 6 * float(stamina)));
		defence = magicDefence = Util::ToLong(step * 0.5f * 4 * float(defence));
		return;
	}
	// A stage boss takes these factors instead of those above: attack and health grow 3 and 9
	// times in Hellfire, 12 and 2160 in Dark, 24 and 34560 in Heaven.
	switch (region) {
	case eStageMode::Hellfire:
		attack = Util::ToLong(2 * float(attack) * 1.5f);
		stamina = Util::ToLong(6 * float(stamina) * 1.5f);
		break;
	case eStageMode::Dark:
		attack = Util::ToLong(2 * float(attack) * 6);
		stamina = Util::ToLong(10 * float(stamina) * 6 * 6 * 6);
		break;
	case eStageMode::Heaven:
		attack = Util::ToLong(2 * float(attack) * 12);
		stamina = Util::ToLong(20 * float(stamina) * 12 * 12 * 12);
		break;
	default:
		attack = Util::SaturatedMultiply(attack, 2);
		stamina = Util::SaturatedMultiply(stamina, 6);
		break;
	}
	// Just one of the two defences is raised, chosen by the kind of boss, so the other kind of
	// damage hurts it more.
	int64_t& stronger = EnemyTeam::IsStageBossMeleeType() ? defence : magicDefence;
	stronger = Util::SaturatedMultiply(stronger, 4);
}
