// What a skill's level costs, and what it brings.
#include "data/guide_state.h"
#include "data/server_prefab_data.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "heroes/skill_data.h"
#include "heroes/skill_definition.h"
#include "heroes/user_character_info.h"
#include "items/artifact_data.h"
#include "items/item_abilities.h"
#include "items/user_artifact_data.h"

#include <algorithm>
#include <cmath>

namespace {

// Whether high levels wait until the player has cleared a stage. They don't yet.
constexpr bool stagesLimitLevels = false;

} // namespace

// The pointer leads into the definition's own list, so it holds only while that list is unchanged.
// Null means this skill has no growth of the type; with duplicates the first entry wins.
const LevelUpIncreaseInfo* SkillDefinition::Find(eLevelUpIncreaseType type) const {
	const auto found = std::find_if(levelUpIncreaseInfoList.begin(), levelUpIncreaseInfoList.end(),
	                                [&](const LevelUpIncreaseInfo& info) { return info.increaseType == type; });
	return found == levelUpIncreaseInfoList.end() ? nullptr : &*found;
}

// -- Levels

int32_t SkillData::GetAdditionalSkillLevel() const {
	// A passive takes no bonus levels, and without a hero there is no equipment to read them from.
	if (isHeroPassive || !hero)
		return 0;
	const eUnitJob job = hero->GetJob();
	// These three abilities raise the skill whatever its ID; the sixth job ability needs no match,
	// unlike numbers one to five below.
	int32_t levels = hero->GetItemSpecialAbilityPercentage(eItemSpecialAbility::AllSkillLevelIncrease) +
	                 hero->GetItemSpecialAbilityPercentage(eItemSpecialAbility::AllSkillLevel) +
	                 hero->GetItemSpecialAbilityPercentage(Util::GetJobSkillAbility(job, 6));
	for (int32_t skill = 1; skill <= 5; skill++)
		if (const eItemSpecialAbility ability = Util::GetJobSkillAbility(job, skill);
		    Util::GetSkillID(ability) == skillID)
			levels += hero->GetItemSpecialAbilityPercentage(ability);
	return levels;
}

// Own level plus bonus levels, held within the limit when there is one: limit 100, level 95 and
// bonus 10 give 100. A limitLevel of 0 means no limit.
int32_t SkillData::GetTotalSkillLevel() const {
	const int32_t level = GetCurrentSkillLevel() + GetAdditionalSkillLevel();
	return definition->limitLevel > 0 ? std::clamp(level, 0, definition->limitLevel) : level;
}

void SkillData::SetSkillLevel(int32_t level) {
	// Zero is ignored and leaves the old level in place, while a negative value becomes 0. Without
	// a limit of its own the skill is held to 600 here.
	if (level != 0)
		skillLevel = std::clamp(level, 0, definition->limitLevel > 0 ? definition->limitLevel : 600);
}

// Bonus levels use up room below the limit. With limit 100, level 90 and bonus 8, two more levels
// are allowed and three are refused.
bool SkillData::CanLevelUp(int32_t levels) const {
	return !isHeroPassive && (definition->limitLevel == 0 || definition->limitLevel >= GetTotalSkillLevel() + levels);
}

// Each refusal comes before gold is taken, and paying is the last step that can fail. The limit
// must be checked first because DoIncreaseLevel returns silently when the levels don't fit, which
// would be too late once the price is gone.
Outcome SkillData::BuyLevels(int32_t levels) {
	if (isHeroPassive || !hero || !hero->userData || levels < 1)
		return eOutcome::NotOffered;
	UserData& player = *hero->userData;
	const int32_t stage = GetNeedToClearedStage();
	// While stagesLimitLevels is false this condition ends at its first term, so the stage worked
	// out above has no effect on the purchase.
	if (stagesLimitLevels && skillLevel >= 50 && player.GetRealMaxStage(eStageMode::Forest) < stage)
		return {eOutcome::StageLocked,
		        Format(Locale::Text("스킬 레벨을 {0} 레벨 이상 레벨업하기 위해서는 {1} 스테이지를 클리어 해야 합니다."),
		               skillLevel, ExtensionMethods::ToNumberFormat(stage))};
	if (!CanLevelUp(levels))
		return eOutcome::AtMaximum;
	// Priced before the level rises, since GetLevelUpCost counts from the present skillLevel.
	const int64_t price = GetLevelUpCost(levels);
	if (!player.ConsumeAsset(eAssetType::Gold, price))
		return NotEnough(eAssetType::Gold, price);
	DoIncreaseLevel(levels);
	// Reported only for a paid purchase; a direct call to DoIncreaseLevel doesn't complete the
	// guide's task.
	GuideState::Current().taskDone(eMissionID::HeroSkillLevelUp);
	return eOutcome::Done;
}

// Raises the level without payment. It repeats the limit check for callers that don't come through
// BuyLevels, and works without a hero, in which case no quest is told.
void SkillData::DoIncreaseLevel(int32_t levels) {
	if (!CanLevelUp(levels))
		return;
	if (hero && hero->userData)
		hero->userData->Tell(&PlayerSignals::questCounted, eQuestID::HeroSkillLevelUp, levels);
	skillLevel += levels;
	updatedSkillCoolTime = -1;
}

// The stage rises in steps with the level: 100 below level 50, 500 below 100, then 2000 for each
// full hundred up to five. Level 250 gives 4000, and 500 or more gives 10000.
int32_t SkillData::GetNeedToClearedStage() const {
	const int32_t level = GetCurrentSkillLevel();
	if (level < 50)
		return 100;
	return level < 100 ? 500 : 2000 * std::min(level / 100, 5);
}

// -- Gold

int64_t SkillData::GetCost(int32_t level) const {
	// The price fell once, and the marker tells who has had the difference.
	const float factor = ServerPrefabData::GetInt("ResetSkillCost") == 1 ? 3 : 5;
	// The level is widened to 64 bits before the multiplication so that a large one can't
	// overflow. Level 1 with a costFactor of 1 comes to about 58.9 times 5, or 294.7, before
	// conversion; with the marker at 1 it is about 176.8.
	return Util::ToLong(std::pow(float(int64_t(level) * 11), 1.7f) * definition->costFactor * factor);
}

// Adds up the levels still to be bought: from level 3, two levels cost levels 4 and 5. Bonus
// levels don't touch the price, and a passive costs 0.
int64_t SkillData::GetLevelUpCost(int32_t levels) const {
	int64_t gold = 0;
	for (int32_t i = 1; i <= levels && !isHeroPassive; i++)
		gold = Util::SaturatedAdd(gold, GetCost(skillLevel + i));
	return gold;
}

// Starts at level 2, so the first level is never paid back. At level 4 it returns the costs of 2,
// 3 and 4, the same sum as GetLevelUpCost(3) from level 1 under the same marker.
int64_t SkillData::GetRefundAmount() const {
	int64_t gold = 0;
	for (int32_t level = 2; level <= skillLevel && !isHeroPassive; level++)
		gold = Util::SaturatedAdd(gold, GetCost(level));
	return gold;
}

// -- Damage

float SkillData::GetDamageFactor() const {
	using enum eLevelUpIncreaseType;
	const int32_t level = GetTotalSkillLevel();
	// At level 0 the artifact's bonus is dropped too.
	if (level == 0)
		return 0;
	float factor = definition->baseDamageFactor;
	for (const eLevelUpIncreaseType type :
	     {DamageIncrease, HealAmountIncrease, MagicShieldAndDamageIncrease, PhysicsShieldAndCriticalDamageIncrease})
		if (definition->Find(type)) {
			// One matching growth is enough, and the break keeps a skill that lists several from
			// growing twice. Base 1.5 with an increase of 0.2 at level 11 gives 1.5 + 0.2 * 0.5 *
			// 10 = 2.5.
			factor += definition->increaseValueFactor * 0.5f * float(level - 1);
			break;
		}
	return factor + GetPlusSkillDamageFactor();
}

float SkillData::GetPlusSkillDamageFactor() const {
	// Any missing link, from hero to allocated artifact, makes the bonus 0. A found artifacts
	// pointer proves that hero is set, so its job can be read below.
	const UserArtifactData* const artifacts =
	    hero && hero->userData ? hero->userData->Find<UserArtifactData>() : nullptr;
	const UserArtifactInfo* const seal =
	    artifacts ? artifacts->GetAllocatedArtifactInfo(eArtifactAbilityType::SealstoneBlackMagic, hero->GetJob())
	              : nullptr;
	return seal ? seal->GetValue() : 0;
}

int64_t SkillData::GetDamage() const {
	return caster ? Util::ToLong(GetDamageFactor() * float(caster->GetAttack())) : 1;
}

// -- Time and targets

float SkillData::GetDurationTime(float factor) const {
	using enum eSkillID;
	static constexpr eSkillID stunning[] = {ShieldHit, ThundClap,      Meteo,        BlackHole,
	                                        Sleep,     JudgmentStrike, GrenadeThrow, RadiantTune};
	const float base = definition->durationTime;
	const int32_t level = GetTotalSkillLevel();
	const LevelUpIncreaseInfo* growth = definition->Find(eLevelUpIncreaseType::SkillDurationTimeIncrease);
	// Stun growth stands in for duration growth only for these skills, and only when the
	// definition lists no duration growth.
	if (!growth && std::find(std::begin(stunning), std::end(stunning), skillID) != std::end(stunning))
		growth = definition->Find(eLevelUpIncreaseType::StunDurationTimeIncrease);
	if (growth && level >= 2) {
		const float limit = float(definition->limitLevel);
		// With a limit, time runs evenly to maxValue: base 2, maximum 5 and limit 100 give 3.5 at
		// level 50. Without one, each level after the first adds a hundredth of factor. The clamp
		// needs a maxValue that isn't negative.
		const float time = limit > 0 ? base + (growth->maxValue - base) / limit * float(level)
		                             : base + float(level - 1) * 0.01f * factor;
		return std::clamp(time, 0.0f, growth->maxValue);
	}
	// Reached without growth or below level 2. For these three skills the effect value is itself
	// the time.
	return skillID == Meteo || skillID == IceExplosion || skillID == LightningBolt ? GetSkillEffectValue() : base;
}

// Zero tells the callers that the number of targets doesn't grow.
int32_t SkillData::GetMaxTargetCount() const {
	const LevelUpIncreaseInfo* const growth = definition->Find(eLevelUpIncreaseType::TargetCountIncrease);
	return growth ? int32_t(growth->maxValue) : 0;
}

int32_t SkillData::GetLevelPerIncreaseTargetCount() const {
	// The limit is shared out among the targets still to gain: limit 100 and four more targets
	// make one every 25 levels. Otherwise a fixed step applies, chosen by skill.
	const int32_t more = GetMaxTargetCount() - definition->targetCount;
	if (definition->limitLevel > 0 && more > 0)
		return definition->limitLevel / more;
	return skillID == eSkillID::MultiShot ? 50 : skillID == eSkillID::Headshot ? 600 : 100;
}

int32_t SkillData::GetTargetCount() const {
	const int32_t most = GetMaxTargetCount();
	if (most == 0)
		return definition->targetCount;
	// Looks at the current level without the item bonus; reaching the limit this way gives the
	// maximum at once.
	if (definition->limitLevel > 0 && GetCurrentSkillLevel() >= definition->limitLevel)
		return most;
	// Bonus levels count here. From one target with a step of 25, level 60 gives 1 + 2 = 3.
	const int32_t count = definition->targetCount + GetTotalSkillLevel() / GetLevelPerIncreaseTargetCount();
	return std::clamp(count, 0, most);
}

// -- The strength of its effect

float SkillData::GetLevelUpIncreaseTypeValue(eLevelUpIncreaseType type) const {
	using enum eLevelUpIncreaseType;
	const LevelUpIncreaseInfo* const growth = definition->Find(type);
	// Without this growth most is 0, and limited then turns every value into 0.
	const float most = growth ? growth->maxValue : 0;
	const float start = definition->skillEffectValue;
	const int32_t level = GetTotalSkillLevel();
	const float grown = float(level - 1);
	const auto limited = [&](float value) { return std::clamp(value, 0.0f, most); };
	// The cases named here have their own start or pace and return before limitLevel is
	// considered. A stun begins at 2 seconds and gains 0.01 a level, so level 101 gives 3 if the
	// maximum allows it.
	switch (type) {
	case StunDurationTimeIncrease:
		return limited(2 + 0.01f * grown);
	case EnemyHasteDecreaseDurationTimeIncrease:
		return limited(3 + 0.01f * grown);
	case MagicDamageIncreaseDurationTimeIncrease:
		return limited(3 + 0.04f * grown);
	case FixedDamage1Increase:
		return limited(start + 0.0001f * grown);
	case PhysicsShieldAndCriticalDamageIncrease:
		return limited(start + grown / 600 * (most - start));
	default:
		break;
	}
	// The formula stops one step short of the maximum, so the limit level is answered directly.
	// Start 0.1, maximum 0.5 and limit 100 give 0.3 at level 51, but only 0.496 at level 100.
	if (definition->limitLevel > 0)
		return level == definition->limitLevel
		           ? most
		           : limited(start + grown / float(definition->limitLevel) * (most - start));
	const float value = start + 0.001f * grown;
	// A maximum of 0 counts as no maximum here, so the value keeps growing by 0.001 a level.
	return most == 0 ? value : limited(value);
}

// Effects in the table grow with the level, and several may share one growth. The rest keep a
// fixed value: the first if type is the skill's first effect, otherwise the second, without
// checking that type is the second effect.
float SkillData::GetSkillEffectValue(eSkillEffectType type) const {
	struct Growth {
		eSkillEffectType effect;
		eLevelUpIncreaseType growth;
	};
	using Up = eLevelUpIncreaseType;
	using enum eSkillEffectType;
	static constexpr Growth growths[] = {
	    {Stun, Up::StunDurationTimeIncrease},
	    {AllDamageReduce, Up::AllDamageReduce},
	    {ReduceDamage, Up::AllDamageReduce},
	    {Gigantic, Up::AllDamageReduce},
	    {AttackSpeedUp, Up::AttackSpeedIncrease},
	    {AttackPowerReduce, Up::AttackPowerReduce},
	    {Chilling, Up::EnemyHasteDecreaseDurationTimeIncrease},
	    {DotHeal, Up::HealAmountRateIncrease},
	    {PoisonCloud, Up::HPReduceRate},
	    {DamageReflect, Up::DamageReflectRate},
	    {RageOfBlood, Up::LifeStealIncrease},
	    {HPSteel, Up::HPSteelRate},
	    {HitCritical, Up::HitCriticalRateIncrease},
	    {FixedDamage1, Up::FixedDamage1Increase},
	    {MagicDamageRateIncrease, Up::MagicDamageIncreaseDurationTimeIncrease},
	    {DefenceAndCoolTimeReduce, Up::DefenceAndCoolTimeReduce},
	    {AttackAndDefenceIncrease, Up::AttackAndDefenceIncrease},
	    {AllyAllDamageIncreaseEnemyAllDamageDecrease, Up::AllyDamageIncreaseEnemyDamageDecrease},
	    {PhysicsShieldAndCriticalDamage, Up::PhysicsShieldAndCriticalDamageIncrease},
	    {HitRateAndEvade, Up::HitRateAndEvadeIncrease},
	};
	for (const Growth& each : growths)
		if (each.effect == type)
			return GetLevelUpIncreaseTypeValue(each.growth);
	return type == definition->skillEffectType ? definition->skillEffectValue : definition->skillEffectValue2;
}

float SkillData::GetSkillEffectValue() const {
	return GetSkillEffectValue(definition->skillEffectType);
}
