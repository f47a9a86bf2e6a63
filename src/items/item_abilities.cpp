/*
 * Turns the abilities of talismans, raid items and magic scrolls into a stat, a job, a skill or a
 * strength. Much of this is arithmetic on enum numbers, so the order of the enumerators and of the
 * table of jobs is part of the logic. Find splits a job ability into job and place for
 * GetTalismanExclusiveJob and GetSkillID, while GetJobSkillAbility goes the other way. No state is
 * kept, so the functions can be called in any order.
 */
#include "items/item_abilities.h"

#include "items/item_id.h"

#include <algorithm>
#include <array>
#include <cmath>

using enum eItemSpecialAbility;

namespace {

// The abilities of a job: one for each of its five skills, then one for all, between two bounds.
struct JobSkills {
	eUnitJob job;
	std::array<eSkillID, 5> skills;
};

using enum eSkillID;

// In the order of the abilities.
constexpr JobSkills jobs[] = {
    {eUnitJob::Tank, {Blow, ShieldHit, Gigantic, ThundClap, SpikyAura}},
    {eUnitJob::Knight, {HeroSmash, GroundRockHit, ShoutOfBattleField, FireHorse, EarthQuake}},
    {eUnitJob::Berserker, {RageOfBlood, SunderArmor, Extermination, CryOfFear, EarthQuake}},
    {eUnitJob::Assassin, {LastHit, HPSteel, Slaughter, BoomInstall, PoisonCloud}},
    {eUnitJob::Buffer, {Sleep, Clean, WaterHorse, BloodLust, DotHeal}},
    {eUnitJob::WhiteMage, {IceExplosion, ElectricExplosion, BigFireBall, LightningBolt, Meteo}},
    {eUnitJob::Healer, {MinorHeal, HolyDefense, LightExplosion, Blessing, GodShield}},
    {eUnitJob::DarkMage, {DarknessArrow, Blind, DeathExplosion, BlackHole, SkullMissile}},
    {eUnitJob::Archer, {MagicArrow, MultiShot, AttackSpeedBuff, RapidShot, ArrowRain}},
    {eUnitJob::Bard, {Dissonance, HymnOfValor, MysticalMelody, SongOfFortune, RadiantTune}},
    {eUnitJob::Paladin, {JudgmentStrike, Retribution, Repentance, WordofGlory, HeavenlyPunishment}},
    {eUnitJob::Gunner, {DoubleBullet, Headshot, BindingShot, BulletBarrage, GrenadeThrow}},
};

struct JobAbility {
	const JobSkills* job = nullptr;
	size_t place = 0; // from 1; 6 stands for all skills
};

// From one job's start marker to the next there are eight numbers: the start, five skills, one for
// all skills, the end.
constexpr size_t blockSize = size_t(KnightSkillStart) - size_t(WarriorTankerSkillStart);

// Divides the distance from the first block: the quotient picks the job, the remainder the place.
// Distance 10 gives job 1, Knight, and place 2, GroundRockHit. An ability below the first block
// wraps round to a huge unsigned number, so the one upper bound rejects it too.
JobAbility Find(eItemSpecialAbility ability) {
	const size_t number = size_t(ability) - size_t(WarriorTankerSkillStart);
	const size_t place = number % blockSize;
	if (number / blockSize >= std::size(jobs) || place == 0 || place == blockSize - 1)
		return {};
	return {&jobs[number / blockSize], place};
}

} // namespace

eTalismanStatType Util::GetTalismanStatType(eItemSpecialAbility ability) {
	if (ability > TalismanPlusStatStart && ability < TalismanIncreaseStatEnd)
		return eTalismanStatType::NormalStat;
	// Whatever lies in neither range, that of the stats or that of the skills, counts as
	// Reinforce.
	return ability > WarriorTankerSkillStart && ability <= AllSkillLevel ? eTalismanStatType::Skill
	                                                                     : eTalismanStatType::Reinforce;
}

// Both runs of abilities follow the order of eStatType from its number 0, so PlusAttack and
// IncreaseAttack name the same stat.
eStatType Util::GetTalismanAbilityTypeToStatType(eItemSpecialAbility ability) {
	if (ability >= PlusAttack && ability <= PlusMDefence)
		return eStatType(int32_t(ability) - int32_t(PlusAttack));
	if (ability >= IncreaseAttack && ability <= IncreaseMDamageReduce)
		return eStatType(int32_t(ability) - int32_t(IncreaseAttack));
	return eStatType::Max;
}

bool Util::IsTalismanIntValue(eItemSpecialAbility ability) {
	return ability < IncreaseAttack || ability > IncreaseMDamageReduce;
}

eUnitJob Util::GetTalismanExclusiveJob(eItemSpecialAbility ability) {
	const JobAbility found = Find(ability);
	return found.job ? found.job->job : eUnitJob::Max;
}

eItemSpecialAbility Util::GetJobSkillAbility(eUnitJob job, int32_t skill) {
	const size_t block = size_t(std::ranges::find(jobs, job, &JobSkills::job) - std::begin(jobs));
	return eItemSpecialAbility(size_t(WarriorTankerSkillStart) + block * blockSize + size_t(skill));
}

eSkillID Util::GetSkillID(eItemSpecialAbility ability) {
	const JobAbility found = Find(ability);
	// Place 6 belongs to a job but to no single skill, so it gives None.
	return found.job && found.place <= found.job->skills.size() ? found.job->skills[found.place - 1] : eSkillID::None;
}

int32_t Util::GetItemSpecialAbilityBaseValuePercentage(eItemSpecialAbility ability) {
	return ability == HPRecoveryWhenDamaged ? 3 : ability == HPRecoveryWhenAttack ? 5 : 0;
}

float Util::GetItemAbilityValueFactor(eItemAbility ability) {
	constexpr float factors[] = {0, 0.1f, 0.2f, 0.2f, 0.2f, 0.4f, 0.3f, 0.3f, 0.6f, 0.4f};
	// A negative number turns into a huge index and so gives 0 as well.
	return size_t(ability) < std::size(factors) ? factors[size_t(ability)] : 0;
}

int32_t Util::GetItemAbilityValuePercentage(eItemAbility ability) {
	return int32_t(std::floor(GetItemAbilityValueFactor(ability) * 100));
}

eItemID Util::GetAbilityItemID(eItemAbility ability) {
	// An ability that no scroll gives is treated as number 1, which leads to MagicScrollSplash.
	// Number 4 leads three further, to MagicScrollSplash2.
	const int32_t number = ability > eItemAbility::None && ability <= eItemAbility::Piercing3 ? int32_t(ability) : 1;
	return eItemID(int32_t(eItemID::MagicScrollSplash) + number - 1);
}

eItemAbility Util::GetScrollAbility(eItemID magicScroll) {
	if (magicScroll < eItemID::MagicScrollSplash || magicScroll > eItemID::MagicScrollPiercing3)
		return eItemAbility::None;
	return eItemAbility(int32_t(magicScroll) - int32_t(eItemID::MagicScrollSplash) + 1);
}
