// Basic attacks: how the blow of each kind reaches its target.
#include "battle/battle_signals.h"
#include "battle/battle_state.h"
#include "battle/bullet_info.h"
#include "battle/bullet_manager.h"
#include "battle/damage_info.h"
#include "battle/dps_log_manager.h"
#include "battle/enemy_team.h"
#include "battle/fighters.h"
#include "battle/unit_manager.h"
#include "data/item_kinds.h"
#include "engine/game.h"
#include "foundation/game_state.h"

#include <algorithm>

void Unit::PlayAttackSound() {
	BattleSignals::Current().attackSound(*this, 0);
}

void Unit::LogAttack(Unit& at, eDamageType damageType, int64_t attack) {
	DPSLogManager& logs = DPSLogManager::Instance();
	if (!logs.NeedToAddLog(eDamageInfoType::StartAttack))
		return;
	const auto record = std::make_shared<DamageInfo>();
	record->damageInfoType = eDamageInfoType::StartAttack;
	record->attacker = this;
	record->target = &at;
	record->damageType = damageType;
	record->damage = attack;
	record->SetInitInfo();
	logs.AddLog(record);
}

void Unit::Strike(Unit& at, eDamageType damageType, int64_t attack, float splashRate) {
	DamageInfo hit;
	hit.attacker = this;
	hit.target = &at;
	hit.damageType = damageType;
	hit.damage = attack;
	if (splashRate > 0) {
		hit.splashDamageType = eSplashDamageType::SwordSplash;
		hit.splashRate = splashRate;
	}
	LogAttack(at, damageType, attack);
	at.SetDamage(std::move(hit));
}

// -- Hand to hand

void Melee::ProcessAttack() {
	if (IsTargetIsNull(false))
		return;
	constexpr float splashRange = 1.5f;
	const UnitManager& units = UnitManager::Instance();
	const Ref<Unit> aimed = target;
	if (IsStageDragon()) {
		const Vector2 centre = GetCurPos() + Vector2{IsFlip() ? -1.5f : 1.5f, -0.8f};
		UnitManager::Units struck = units.GetInRangeEnemyTeamUnit(*this, centre, defaultAttackRange);
		if (std::find(struck.begin(), struck.end(), aimed.Get()) == struck.end())
			struck.push_back(aimed.Get());
		const bool physical = GameState::Current().InStages() ? EnemyTeam::IsStageBossMeleeType()
		                                                      : Game::Current().random.Range(0, 2) == 0;
		for (Unit* unit : struck)
			Strike(*unit, physical ? eDamageType::PhysicsDamage : eDamageType::MagicDamage, GetAttack());
	} else if (unitID == eUnitID::Flameheart || unitLevelType == eUnitLevelType::PersonalBoss || IsRaidBoss()) {
		Strike(*aimed, eDamageType::PhysicsDamage, GetAttack());
		for (Unit* unit : units.GetInRangeEnemyTeamUnit(*this, GetCurPos(), splashRange, aimed.Get()))
			Strike(*unit, eDamageType::PhysicsDamage, GetAttack());
	} else {
		const int64_t attack = GetAttack();
		Strike(*aimed, eDamageType::PhysicsDamage, attack);
		if (CanFireSplash())
			for (Unit* unit : units.GetInRangeEnemyTeamUnit(*this, aimed->GetCurPos(), splashRange, aimed.Get()))
				Strike(*unit, eDamageType::PhysicsDamage, attack, GetWeaponAbilityValue());
	}
	PlayAttackSound();
	sumTimeForAttack = 0;
}

// -- Arrows and bullets

void Range::ProcessAttack() {
	if (IsTargetIsNull(true))
		return;
	BulletInfo shot;
	if (GetJob() == eUnitJob::Archer) {
		shot.ani = "ArrowN";
	} else {
		shot = EffectManager::GetBulletInfo(eEffectType::GunnerBullet);
		shot.finishEffect = eEffectType::GunnerBulletHit;
	}
	shot.velocity = 9;
	shot.canRotate = true;
	shot.showTrail = true;
	shot.initPos = GetFirePos();
	shot.attacker = this;
	shot.target = target;
	shot.damage = GetAttack();
	shot.damageType = eDamageType::PhysicsDamage;
	shot.bulletScale = GetScale();
	const bool boss = unitLevelType == eUnitLevelType::PersonalBoss || unitLevelType == eUnitLevelType::DungeonBoss;
	if (boss || CanFirePiercing()) {
		shot.bulletType = eBulletType::FlyToDirection;
		shot.targetPos = target->GetHitPos();
		shot.isPiercing = true;
		shot.affectRange = 0.5f;
		shot.affectRangeDamageFactor = 0.5f;
		if (!boss) {
			shot.velocity = 7;
			shot.piercingIncreaseDamageFactor = GetWeaponAbilityValue();
			shot.affectRangeDamageFactor = 1;
		}
	}
	BulletManager::Instance().CreateBullet(shot);
	LogAttack(*target, shot.damageType, shot.damage);
	PlayAttackSound();
	sumTimeForAttack = 0;
}

// -- Magic

// Which ball a mage throws, and how it ends and sounds.
struct Mage::Ball {
	eEffectType effect = eEffectType::None; // `None`: a sprite
	eEffectType finish = eEffectType::None;
	float velocity = 10;
	std::string sound{}; // empty: that of the unit
	std::string ani{};
	std::string finishAni{};
	bool turns = false; // towards the target, all the way
};

Mage::Ball Mage::GetBall() {
	using enum eEffectType;
	switch (GetJob()) {
	case eUnitJob::DarkMage:
		return {ArcaneFlash2, ArcaneFlashExplosion, 6};
	case eUnitJob::Healer:
		return {CFX3_LightBall_A, HolyFlash, 6};
	case eUnitJob::Buffer:
		return {WaterMissle, WaterMissleExplosion, 8};
	case eUnitJob::Bard:
		return {SongOfFortuneAllyBullet, SongOfFortuneAllyHit, 4};
	default:
		break;
	}
	if (ownBall)
		return *ownBall;

	static const Ball balls[] = {
	    {GreenfireFlash, GreenFireExplosion, 10, "Fire_Swoosh_02"},
	    {RainbowBall, RainbowExplosion, 10, "Fire_Swoosh_03"},
	    {FireballFlash, FireballExplosion, 10, "Fire_Swoosh_04"},
	    {CFX3_IceBall_A, IceExplosion, 10, "Fire_Swoosh_02"},
	    {ArcaneFlash2, ArcaneFlashExplosion, 10, "Shadow Spell - Cast 2"},
	    {FireballFlash, FireballExplosion, 10, "Fire_Swoosh_03"},
	    {None, None, 10, "Fantasy_Game_Magic_Fire_Instant_Cast_Spell_A", "Magicball2", "MagicballEnd"},
	    {None, None, 10, "", "Fireball", "FireballEnd"},
	};
	static const std::map<eUnitID, Ball> ballsOfUnits = {
	    {eUnitID::Archmage, {GreenfireFlash, GreenFireExplosion, 10, "F_Ball_rock"}},
	    {eUnitID::Eldermage, {RainbowBall, RainbowExplosion, 10, "Fire_Swoosh_02"}},
	    {eUnitID::Greatmage, {RainbowBall, RainbowExplosion, 10, "Fire_Swoosh_03"}},
	    {eUnitID::Mage, {None, None, 10, "", "Magicball2", "MagicballEnd"}},
	    {eUnitID::Redmagef, {FireballFlash, FireballExplosion, 10, "Fire_Swoosh_04"}},
	    {eUnitID::Initiate, {CFX3_IceBall_A, IceExplosion}},
	    {eUnitID::Silvermage, {CFX3_IceBall_A, IceExplosion}},
	    {eUnitID::Silvermagef, {ArcaneFlash2, IceExplosion}},
	};
	Random& random = Game::Current().random;
	if (const auto known = ballsOfUnits.find(unitID); known != ballsOfUnits.end()) {
		ownBall = std::make_shared<Ball>(known->second);
	} else {
		ownBall = std::make_shared<Ball>(balls[random.Range(0, int32_t(std::size(balls)))]);
		static constexpr const char* endsOfFireball[] = {"FireballEnd", "Firebreath", "Fireburst"};
		if (ownBall->ani == "Fireball")
			ownBall->finishAni = endsOfFireball[random.Range(0, 3)];
	}
	ownBall->turns = true;
	return *ownBall;
}

void Mage::ProcessAttack() {
	if (IsTargetIsNull(true))
		return;
	Ball ball;
	Ref<Unit> aimed = target;
	if (unitID == eUnitID::SeaserpentBoss) {
		ball = {eEffectType::PoisonMissile, eEffectType::PoisonExplosion};
	} else if (unitID == eUnitID::DragonBoss) {
		ball = {eEffectType::BigFireBall, eEffectType::BigFireBallExplosion, 10, "fire"};
		aimed = UnitManager::Instance().GetRandomEnemy(*this);
	} else {
		ball = GetBall();
	}

	BulletInfo shot;
	if (ball.effect != eEffectType::None) {
		shot = EffectManager::GetBulletInfo(ball.effect);
	} else {
		shot.ani = ball.ani;
		shot.finishAni = ball.finishAni;
	}
	shot.finishEffect = ball.finish;
	shot.velocity = ball.velocity;
	shot.canRotate = shot.realTimeRotate = ball.turns;
	shot.initPos = GetFirePos();
	shot.attacker = this;
	shot.target = aimed;
	shot.damage = GetAttack();
	shot.damageType = eDamageType::MagicDamage;
	const auto splash = [&shot](float range, float factor) {
		shot.splashDamageType = eSplashDamageType::AttackSplash;
		shot.affectRange = range;
		shot.affectRangeDamageFactor = factor;
	};
	if (unitLevelType == eUnitLevelType::PersonalBoss && GetJob() != eUnitJob::Bard)
		splash(1.5f, 1);
	else if (unitID == eUnitID::DragonBoss)
		splash(1, 0.3f);
	SetAbility(shot);
	BulletManager::Instance().CreateBullet(shot);
	LogAttack(*aimed, shot.damageType, shot.damage);
	if (ball.sound.empty())
		PlayAttackSound();
	else
		BattleSignals::Current().sound(ball.sound);
	sumTimeForAttack = 0;
}

// A frozen staff chills whoever stands around the target, while only the target is hurt.
void Mage::SetAbility(BulletInfo& shot) const {
	if (!IsHero() || GetWeaponAbilityValue() == 0 || !CanFireFrozen())
		return;
	const auto chill = std::make_shared<AfterDamageEffectInfo>();
	chill->splashDamageType = eSplashDamageType::AttackSplash;
	chill->effectType = eEffectType::IceExplosion;
	chill->atlas = "spellIcon1";
	chill->icon = "icon_64x64_2";
	chill->skillType = eSkillType::Debuff;
	chill->skillEffectType = eSkillEffectType::Chilling;
	chill->skillName = GetWeaponAbilityName();
	chill->skillEffectDesc = GetWeaponAbilityDesc();
	chill->skillEffectValue = GetWeaponAbilityValue();
	chill->skillEffectDurationTime = 3;
	shot.afterDamageEffect = chill;
	shot.splashDamageType = eSplashDamageType::None;
	shot.affectRange = 1.5f;
	shot.affectRangeDamageFactor = 0;
}
