// The skills that a unit has, and the queue of those that are ready.
#include "battle/unit.h"

#include "battle/battle_signals.h"
#include "battle/battle_state.h"
#include "battle/bullet_manager.h"
#include "data/game_mode.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "foundation/numbers.h"
#include "heroes/skill_data.h"
#include "heroes/skill_definition.h"
#include "heroes/user_character_data.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace {

using enum eSkillID;

// Healing monsters would have no end.
constexpr int32_t highestHealLevel = 25;

// Multiplies in 64 bits, so that a high stage cannot overflow before the clamp. A MaterialEnemy of
// stage 12 gets 360 and reaches the 1000 at stage 34; an ordinary monster of stage 250 gets 2, and
// below stage 100 the clamp lifts 0 to 1.
int32_t GetEnemySkillLevel(const Unit& unit) {
	const int32_t stage = GameState::Current().stage;
	const auto clamped = [](int64_t level, int32_t most) { return int32_t(Util::Clamp(level, 1, most)); };
	switch (unit.unitLevelType) {
	case eUnitLevelType::MaterialEnemy:
		return clamped(int64_t(stage) * 30, 1000);
	case eUnitLevelType::InfinityDungeonBoss:
		return clamped(int64_t(stage) * 10, 1000);
	case eUnitLevelType::PersonalBoss: {
		const double level = std::max(BattleState::Current().personalBossLevel, 1);
		// The cube of the logarithm to base 3. Level 1 gives 0, hence 5 for supports and 10 for
		// others; level 2 gives about 0.25, hence 6 and 12. The logarithm cannot be negative,
		// since the level is at least 1.
		const double growth = std::pow(std::log(level) / std::log(3.0), 3);
		const bool supports = unit.GetJob() == eUnitJob::Healer || unit.GetJob() == eUnitJob::Buffer;
		return supports ? Util::ToWhole<int32_t>(std::ceil(2 * growth)) + 5
		                : Util::ToWhole<int32_t>(std::ceil(5 * growth)) + 10;
	}
	default:
		return clamped(stage / 100, 700);
	}
}

// How many skills the monsters of a stage have.
size_t GetSkillCap() {
	const GameState& game = GameState::Current();
	if (!game.InStages())
		return SIZE_MAX;
	// Starts with `first` and adds one for each threshold reached; past the last there is no cap.
	// With the default row, stage 250 has passed 100 and 200, so the cap is 3. The thresholds must
	// rise.
	const auto capOf = [&](std::initializer_list<int32_t> stages, size_t first) {
		for (const int32_t stage : stages) {
			if (game.stage < stage)
				return first;
			first++;
		}
		return SIZE_MAX;
	};
	switch (game.stageMode) {
	case eStageMode::Hellfire:
		return capOf({20, 40, 60, 80, 200}, 1);
	case eStageMode::Dark:
	case eStageMode::Heaven:
		return capOf({10, 20, 30, 40}, 2);
	default:
		return capOf({100, 200, 300, 400, 500}, 1);
	}
}

// Monsters know the skills of their job in an order of their own.
std::span<const eSkillID> GetSkillsOfMonster(eUnitJob job) {
	// Static, because the returned span only points at them. The order matters: AddSkill stops at
	// the cap, so a knight with a cap of 2 knows just HeroSmash and GroundRockHit.
	static constexpr eSkillID knight[] = {HeroSmash, GroundRockHit, ShoutOfBattleField, EarthQuake, FireHorse};
	static constexpr eSkillID darkMage[] = {DarknessArrow, BlackHole, Blind, DeathExplosion, SkullMissile};
	static constexpr eSkillID healer[] = {GodShield, MinorHeal, HolyDefense, LightExplosion, Blessing};
	static constexpr eSkillID bard[] = {Dissonance, HymnOfValor, MysticalMelody, SongOfFortune, RadiantTune};
	static constexpr eSkillID gunner[] = {DoubleBullet, Headshot, BindingShot, GrenadeThrow};
	switch (job) {
	case eUnitJob::Knight:
		return knight;
	case eUnitJob::DarkMage:
		return darkMage;
	case eUnitJob::Healer:
		return healer;
	case eUnitJob::Bard:
		return bard;
	case eUnitJob::Gunner:
		return gunner;
	default:
		return UserCharacterData::GetSkillsOfJob(job);
	}
}

std::span<const eSkillID> GetSkillsOfDungeonBoss(eUnitID unitID) {
	static constexpr eSkillID flameheart[] = {PhysicsShield, EarthQuake};
	static constexpr eSkillID dragon[] = {BigFireBall, Meteo, MagicShield, Blessing};
	static constexpr eSkillID seaserpent[] = {MultiPoisonMissile, PoisonCloud, MagicShield, Blessing};
	switch (unitID) {
	case eUnitID::Flameheart:
		return flameheart;
	case eUnitID::DragonBoss:
		return dragon;
	case eUnitID::SeaserpentBoss:
		return seaserpent;
	default:
		// A dungeon boss with another id gets no skills from SetSkillList.
		return {};
	}
}

} // namespace

// -- Which ones it has

void Unit::SetSkillList() {
	if (IsHero()) {
		UpdateHeroSkill();
		return;
	}
	const int32_t level = GetEnemySkillLevel(*this);
	switch (unitLevelType) {
	// These two get no skills here, whatever their job.
	case eUnitLevelType::StageBoss:
	case eUnitLevelType::WorldBoss:
		return;
	case eUnitLevelType::DungeonBoss: {
		// Grows by 7 percent per level and is rounded up: level 10 gives 2, level 100 gives 868,
		// and from level 113 the cap of 2000 holds.
		const double grown = std::ceil(std::pow(1.07, double(BattleState::Current().dungeonLevel)));
		for (const eSkillID skill : GetSkillsOfDungeonBoss(unitID))
			AddSkill(skill, int32_t(Util::Clamp(Util::ToWhole(grown), 1, 2000)));
		return;
	}
	case eUnitLevelType::RaidBoss:
		AddSkill(Meteo, level);
		AddSkill(GroundRockHit, level);
		return;
	default:
		break;
	}
	for (const eSkillID skill : GetSkillsOfMonster(GetJob())) {
		const bool heals = skill == MinorHeal || skill == Blessing || skill == DotHeal;
		AddSkill(skill, heals ? std::clamp(level, 1, highestHealLevel) : level);
	}
	if (unitLevelType == eUnitLevelType::InfinityDungeonBoss || unitLevelType == eUnitLevelType::MaterialEnemy) {
		constexpr eSkillID shields[] = {MagicShield, Blessing, PhysicsShield};
		// One of the three at random, on top of those of the job. If Blessing is drawn where
		// monsters may not heal, AddSkill drops it and the unit goes without.
		AddSkill(shields[Game::Current().random.Range(0, 3)], level);
	}
}

// A refused healing skill takes no place, so the next one of the list moves up under the cap.
void Unit::AddSkill(eSkillID skillID, int32_t level) {
	const bool heals = skillID == MinorHeal || skillID == DotHeal || skillID == Blessing;
	if ((heals && !GameMode::Current().monstersHeal) || skillList.size() >= GetSkillCap())
		return;
	// `ownSkills` owns the skill while `skillList` merely points to it; the unique_ptr keeps the
	// address steady when the vector grows. The size is read before TakeSkill appends, so it is
	// the skill's own index, starting at 0.
	SkillData& skill = *ownSkills.emplace_back(std::make_unique<SkillData>(skillID, *this, int32_t(skillList.size())));
	skill.SetSkillLevel(level);
	TakeSkill(skill);
}

void Unit::UpdateHeroSkill() {
	if (!IsHero() || !characterInfo)
		return;
	for (const std::unique_ptr<SkillData>& skill : characterInfo->GetSkillList()) {
		// May run again when the hero has learned something: known skills are skipped, since
		// taking one twice would connect its event twice. Nothing is removed here, and the skills
		// still belong to the hero's record.
		if (std::find(skillList.begin(), skillList.end(), skill.get()) != skillList.end())
			continue;
		skill->ResetSkill(this);
		TakeSkill(*skill);
	}
}

void Unit::TakeSkill(SkillData& skill) {
	skill.skillReadyEvent.Connect(this, &Unit::OnSkillReady);
	skillList.emplace_back(&skill);
}

// -- The queue

void Unit::OnSkillReady(SkillData& skill) {
	// A skill that is not automatic stays ready until somebody calls CastSkill.
	if (skill.IsAuto())
		CastSkill(skill);
}

void Unit::CastSkill(SkillData& skill) {
	const auto holds = [&](const auto& list) { return std::find(list.begin(), list.end(), &skill) != list.end(); };
	// A skill waits at most once. For a hero the ready list holds it longer than the queue, from
	// here until SetUseSkill, so it cannot be queued again while its clip runs.
	if (IsDead() || IsExistEffect(eSkillEffectType::InterruptSkillCasting) || !skill.IsReady() ||
	    holds(readySkillList) || holds(skillQueue))
		return;
	skill.queueingSkillToUse = true;
	skillQueue.emplace_back(&skill);
	if (IsHero()) {
		readySkillList.emplace_back(&skill);
		BattleSignals::Current().readySkillsChanged(*this);
	}
}

// Ends the use of the current skill and frees the place for the next in the queue. The erase needs
// `currentSkill`, so that is cleared last.
void Unit::SetUseSkill() {
	if (!currentSkill)
		return;
	// The random target was meant for this skill alone; the next decision looks for a new one.
	if (currentSkill->definition->targetingType == eTargetingType::RandomEnemy)
		SetTarget(nullptr);
	std::erase(readySkillList, currentSkill);
	BattleSignals::Current().readySkillsChanged(*this);
	currentSkill = nullptr;
}

// Empties the ready list only; what waits in `skillQueue` stays there.
void Unit::ClearReadySkill() {
	readySkillList.clear();
	BattleSignals::Current().readySkillsChanged(*this);
}

// Runs in each frame of a stun, through IsStunNow, and concerns only the barrage of a gunner.
void Unit::DoStopMySpecialSkill() {
	if (GetJob() == eUnitJob::Gunner)
		BulletManager::Instance().RemoveBullet(*this, BulletBarrage);
}
