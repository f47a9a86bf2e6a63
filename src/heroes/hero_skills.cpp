// The skills that heroes have by their job.
#include "data/mail_data.h"
#include "data/server_prefab_data.h"
#include "data/user_data.h"
#include "foundation/numbers.h"
#include "heroes/hero_passive_catalog.h"
#include "heroes/skill_data.h"
#include "heroes/skill_grades.h"
#include "heroes/user_character_data.h"
#include "net/link.h"

#include <algorithm>

namespace {

using enum eSkillID;

// A row is found by the number of the job, so rows must keep the order of eUnitJob, and a new job
// before Max needs a row of its own.
constexpr eSkillID skillsOfJob[][5] = {
    {Blow, ShieldHit, Gigantic, ThundClap, SpikyAura},
    {HeroSmash, GroundRockHit, ShoutOfBattleField, FireHorse, EarthQuake},
    {RageOfBlood, SunderArmor, Extermination, CryOfFear, EarthQuake},
    {LastHit, HPSteel, Slaughter, BoomInstall, PoisonCloud},
    {MagicArrow, MultiShot, AttackSpeedBuff, RapidShot, ArrowRain},
    {IceExplosion, ElectricExplosion, BigFireBall, LightningBolt, Meteo},
    {DarknessArrow, Blind, DeathExplosion, BlackHole, SkullMissile},
    {MinorHeal, HolyDefense, LightExplosion, Blessing, GodShield},
    {Sleep, Clean, WaterHorse, BloodLust, DotHeal},
    {Dissonance, HymnOfValor, SongOfFortune, MysticalMelody, RadiantTune},
    {JudgmentStrike, Retribution, Repentance, WordofGlory, HeavenlyPunishment},
    {DoubleBullet, Headshot, BindingShot, BulletBarrage, GrenadeThrow},
};

} // namespace

std::span<const eSkillID> UserCharacterData::GetSkillsOfJob(eUnitJob unitJob) {
	// Jobs outside the table get an empty list, which also keeps the index below within bounds.
	if (unitJob < eUnitJob::Tank || unitJob >= eUnitJob::Max)
		return {};
	return skillsOfJob[size_t(unitJob)];
}

std::span<const std::unique_ptr<SkillData>> UserCharacterInfo::GetSkillList() const {
	// Counts the entries of gradesOfSkills that the grade has reached, which needs them in
	// ascending order. If they were 1, 5 and 10, grade 5 would open two skills. The minimum guards
	// against a hero with fewer skills than that.
	const auto open = size_t(std::ranges::upper_bound(gradesOfSkills, grade) - gradesOfSkills);
	return std::span(skillDataList).first(std::min(open, skillDataList.size()));
}

// The passive comes first, if the job has one, followed by the open skills or, with all, the
// locked ones as well. The hero owns what the pointers refer to.
std::vector<SkillData*> UserCharacterInfo::GetDisplaySkillList(bool all) {
	std::vector<SkillData*> skills;
	if (HeroPassives::Get(GetJob())) {
		// Made at the first request and kept, so later calls return the same object.
		if (!passiveSkill)
			passiveSkill = SkillData::CreatePassive(*this);
		skills.push_back(passiveSkill.get());
	}
	for (const std::unique_ptr<SkillData>& skill : all ? std::span(skillDataList) : GetSkillList())
		skills.push_back(skill.get());
	return skills;
}

void UserCharacterInfo::ResetAllSkill() {
	// Goes through the whole list, including skills the grade has not opened, just as the refund
	// does.
	for (const std::unique_ptr<SkillData>& skill : skillDataList)
		skill->skillLevel = 1;
}

int64_t UserCharacterInfo::GetRefundAmountGoldForSkill() const {
	int64_t gold = 0;
	for (const std::unique_ptr<SkillData>& skill : skillDataList)
		gold = Util::SaturatedAdd(gold, skill->GetRefundAmount());
	return gold;
}

// Pays back the gold spent on skills, one time per player. The marker on the server remembers that
// it was done, so the work waits until the server's list has arrived.
void UserCharacterData::DoReturnSkillCost() {
	constexpr std::string_view marker = "ResetSkillCost";
	// Without the server's list nobody knows whether the player has had it.
	if (!Util::IsNetworkReachable(true) || !ServerPrefabData::Instance().inited ||
	    ServerPrefabData::GetInt(marker) == 1)
		return;
	AssetInfoClass refund;
	refund.assetType = eAssetType::Gold;
	for (UserCharacterInfo& hero : characterList) {
		// The refund has to be added up before the reset, which puts the skill levels back to 1.
		refund.amount = Util::SaturatedAdd(refund.amount, hero.GetRefundAmountGoldForSkill());
		hero.ResetAllSkill();
	}
	if (refund.amount > 0)
		Util::SendMail(owner, "전체 영웅 스킬 리셋 환급 골드", {refund});
	// Set even when there was nothing to refund, so that skills bought later are not reset by
	// another run.
	ServerPrefabData::SetIntWithGoods(marker, 1);
	owner.Save(SaveNeed::High);
}
