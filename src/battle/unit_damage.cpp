// The one road that every hit and every heal takes.
#include "battle/unit.h"

#include "battle/battle_signals.h"
#include "battle/battle_state.h"
#include "battle/bullet_info.h"
#include "battle/damage_info.h"
#include "battle/damage_log.h"
#include "battle/dps_manager.h"
#include "battle/unit_bar.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "heroes/skill_definition.h"
#include "heroes/user_character_info.h"
#include "items/ability_texts.h"
#include "items/item_abilities.h"

#include <algorithm>
#include <cmath>

using enum eStatType;
using Effect = eSkillEffectType;

static bool IsByChance(float chance) {
	return chance > Game::Current().random.Range(0.0f, 1.0f);
}

// A share of the amount, rounded.
static int64_t Part(float share, int64_t amount) {
	return Util::ToLong(share * float(amount));
}

// Adds a share of the amount to it, or takes it off.
static void Change(const DamageInfo& info, DamageStep step, int64_t& amount, float share, const Unit* carrier = nullptr,
                   Effect effect = Effect::None) {
	const int64_t before = std::exchange(amount, Util::SaturatedAdd(amount, Part(share, amount)));
	DamageLog::Step(info, step,
	                {.before = before, .by = std::abs(share), .after = amount, .carrier = carrier, .effect = effect});
}

// The same for a chance, which an effect changes.
static void Change(const DamageInfo& info, DamageStep step, float& chance, const Unit& carrier, Effect effect,
                   float limit, float sign = 1) {
	const float value = carrier.GetEffectValue(effect);
	if (value <= 0)
		return;
	const float before = std::exchange(chance, std::clamp(chance + sign * value, 0.0f, limit));
	DamageLog::Step(info, step,
	                {.before = before, .by = value, .after = chance, .carrier = &carrier, .effect = effect});
}

// A heal or a hit that another one sets off.
static DamageInfo MakeFollowUp(Unit& attacker, Unit& target, eDamageType type, const DamageInfo& from) {
	DamageInfo info;
	info.attacker = &attacker;
	info.target = &target;
	info.damageType = type;
	info.cause = from.cause;
	return info;
}

// One that comes of an effect on either of them.
static DamageInfo MakeFollowUp(Unit& attacker, Unit& target, eDamageType type, std::shared_ptr<const BulletInfo> effect,
                               Effect kind) {
	DamageInfo info;
	info.attacker = &attacker;
	info.target = &target;
	info.damageType = type;
	info.skillEffectType = kind;
	info.skillEffectValue = effect->skillEffectType == kind ? effect->skillEffectValue : effect->skillEffectValue2;
	info.cause = std::move(effect);
	return info;
}

void Unit::SetDamage(DamageInfo info) {
	const Ref<Unit> attacker = info.attacker;
	if (!attacker || attacker->IsDead())
		return;
	const bool ofSkill = info.skillID != eSkillID::None || info.skillEffectType != Effect::None ||
	                     info.splashDamageType == eSplashDamageType::SkillSplash;
	if (attacker->passiveBasicEmission && !ofSkill) {
		info.passiveAction = attacker->passiveAttackAction;
		info.isNormalAttack = true;
	}
	info.SetHealth();
	DamageLog::Begin(info);
	switch (info.damageType) {
	case eDamageType::Heal:
		Heal(info);
		break;
	case eDamageType::PhysicsDamage:
	case eDamageType::MagicDamage:
		Damage(info);
		break;
	default:
		BattleSignals::Current().combatText(eCombatTextType::NormalDamage, info.damageType, *this, info.damage);
		break;
	}
}

// -- Healing

void Unit::Heal(const DamageInfo& info) {
	// Who is dying stays dead; only `ReviveHero` brings heroes back.
	if (IsDead() || IsMaxHp())
		return;
	DamageLog::StartHeal(info);
	const int64_t base = info.GetHealAmount();
	int64_t heal = Part(1 + HeroPassives::HealBonus(*this, info), base);
	HeroPassives::LogApplied(info, *this, "회복량 증가", base, heal);
	DamageLog::HealAmount(info, heal);
	heal = std::max<int64_t>(heal, 1);
	if (info.skillEffectType == Effect::RageOfBlood) {
		const int64_t stamina = GetStatLongValue(Stamina);
		const int64_t most = Part(info.attacker->GetEffectValue(Effect::RageOfBlood), stamina);
		DamageLog::LifeSteal(info, heal, stamina, most);
		heal = std::min(heal, most);
	}
	if (const float less = GetEffectValue(Effect::HealEffectRateReduce); less > 0)
		Change(info, DamageStep::LessHeal, heal, -less, this, Effect::HealEffectRateReduce);
	if (const int64_t missing = maxHP - curHP; heal > missing) {
		DamageLog::Step(info, DamageStep::HealOfMissing, {.before = heal, .by = missing, .after = missing});
		heal = missing;
	}
	curHP = Util::Clamp(curHP + heal, 0, maxHP);
	HeroPassives::AfterHeal(*this, info, heal);
	DamageLog::EndHeal(info, *this, heal);
	UpdateHPBar(true);
	if (hpBar) {
		hpBar->ShowHPBar(true, true);
		hpBar->SetForceShow(true);
	}
	BattleSignals::Current().combatText(eCombatTextType::Heal, info.damageType, *this, heal);
}

void Unit::StartDotHeal(Unit* caster, float healPercent, int32_t seconds, std::shared_ptr<BulletInfo> bullet) {
	HealOverTime(caster, healPercent, seconds, std::move(bullet));
}

Task<> Unit::HealOverTime(Ref<Unit> caster, float healPercent, int32_t seconds, std::shared_ptr<BulletInfo> bullet) {
	float time = 1; // the first one comes at once
	for (int32_t count = 0; count < seconds;) {
		time = std::clamp(time + BattleState::Current().GetDeltaTime(), 0.0f, 1.0f);
		if (time >= 1) {
			time = 0;
			count++;
			DamageInfo heal;
			heal.attacker = caster;
			heal.target = this;
			heal.damageType = eDamageType::Heal;
			heal.healType = eHealType::BasedOnTargetMaxHP;
			heal.skillID = bullet->skillID;
			heal.skillEffectType = Effect::DotHeal;
			heal.skillEffectValue = healPercent;
			heal.cause = bullet;
			SetDamage(std::move(heal));
		}
		co_await NextFrame();
	}
}

// -- Whether a hit lands

bool Unit::CanEvade(const Unit& attacker) const {
	const float evade =
	    std::clamp(GetEffectValue(Effect::HitRateAndEvade) + GetStatFloatValue(Evade), 0.0f, GetLimitSkillValue(Evade));
	const float hit = std::clamp(attacker.GetStatFloatValue(Hit), 0.0f, GetLimitSkillValue(Hit));
	return IsByChance(std::clamp(evade - hit, 0.0f, 0.8f));
}

bool Unit::IsInvincibleTo(eDamageType type) const {
	return IsExistEffect(Effect::InvincibleAll) ||
	       IsExistEffect(type == eDamageType::PhysicsDamage ? Effect::InvinciblePhysics : Effect::InvincibleMagic);
}

// What the hit begins with: splashes, reflections and shots that go through deal a share.
static int64_t GetIncomingDamage(const DamageInfo& info) {
	if (info.skillID != eSkillID::None)
		return info.splashDamageType == eSplashDamageType::SkillSplash ? Part(info.splashRate, info.damage)
		                                                               : info.damage;
	if (info.skillEffectType == Effect::DamageReflect)
		return Part(info.skillEffectValue, info.damage);
	if (info.isPiercing && info.isNormalAttack)
		return Part(info.piercingIncreaseDamageFactor, info.damage);
	if (info.splashDamageType == eSplashDamageType::SwordSplash ||
	    info.splashDamageType == eSplashDamageType::AttackSplash)
		return Part(info.splashRate, info.damage);
	return info.damage;
}

// -- The sum of a hit, step by step

int64_t Unit::GetDamageByEffects(const DamageInfo& info, int64_t damage) const {
	const Unit* const attacker = info.attacker.Get();
	constexpr Effect hymn = Effect::AllyAllDamageIncreaseEnemyAllDamageDecrease;
	if (const float less = attacker->GetEffectValue(eBuffType::Debuff, hymn); less > 0)
		Change(info, DamageStep::WeakAttacker, damage, -less, attacker, hymn);
	if (const float more = attacker->GetEffectValue(eBuffType::Buff, hymn);
	    more > 0 && info.splashDamageType == eSplashDamageType::None)
		Change(info, DamageStep::StrongAttacker, damage, more, attacker, hymn);
	const auto multiply = [&](DamageStep step, float factor) {
		const int64_t before = std::exchange(damage, Part(factor, damage));
		DamageLog::Step(info, step,
		                {.before = before, .by = factor, .after = damage, .carrier = this, .effect = Effect::LastHit});
	};
	const BattleState& battle = BattleState::Current();
	if (battle.IsVersusMode() && damage >= 1 && battle.battleTime > 90)
		multiply(DamageStep::LongBattle, battle.battleTime / 60);
	if (info.skillEffectType == Effect::LastHit && info.skillEffectValue > GetHPRatio())
		multiply(DamageStep::LastHit, 2);
	return damage;
}

int64_t Unit::GetDefenceBuff(const DamageInfo& info, int64_t defence) const {
	if (const float less = GetEffectValue(Effect::DefenceAndCoolTimeReduce); less > 0)
		Change(info, DamageStep::LessDefence, defence, -less, this, Effect::DefenceAndCoolTimeReduce);
	if (const float more = GetEffectValue(Effect::AttackAndDefenceIncrease); more > 0)
		Change(info, DamageStep::MoreDefence, defence, more, this, Effect::AttackAndDefenceIncrease);
	return defence;
}

int64_t Unit::GetDamageByDefence(const DamageInfo& info, int64_t damage) const {
	const bool magic = info.damageType == eDamageType::MagicDamage;
	float ignored = info.ignoreArmorRate;
	if (info.attacker->IsHero() && info.attacker->characterInfo)
		ignored = std::clamp(
		    ignored + info.attacker->characterInfo->GetItemSpecialAbilityRate(eItemSpecialAbility::IgnoreTargetArmor),
		    0.0f, 0.8f);
	int64_t defence = GetDefenceBuff(info, GetJustStatLongValue(magic ? MagicDefence : Defence));
	if (ignored > 0)
		Change(info, DamageStep::IgnoredDefence, defence, -ignored);
	if (const float more = GetEffectValue(Effect::MagicDamageRateIncrease); magic && more > 0)
		Change(info, DamageStep::MoreMagicDamage, damage, more, this, Effect::MagicDamageRateIncrease);
	// Armour takes four fifths at most.
	const int64_t most = Part(0.8f, damage);
	DamageLog::Defence(info, damage, defence, most);
	return most >= defence ? std::max<int64_t>(damage - defence, 0) : damage - most;
}

bool Unit::IsCriticalHit(const DamageInfo& info) const {
	const Unit& attacker = *info.attacker;
	const float limit = GetLimitSkillValue(Critical);
	const float toughLimit = GetLimitSkillValue(Tough);
	const float stat = attacker.GetStatFloatValue(Critical, false);
	DamageLog::Step(info, DamageStep::Critical, {.before = stat});
	const bool rages = attacker.GetEffectValue(Effect::RageOfBlood) > 0;
	float chance = std::clamp(rages ? stat + SkillDefinition::rageCritical : stat, 0.0f, limit);
	if (rages)
		DamageLog::Step(info, DamageStep::CriticalByEffect,
		                {.before = stat,
		                 .by = SkillDefinition::rageCritical,
		                 .after = chance,
		                 .carrier = &attacker,
		                 .effect = Effect::RageOfBlood});
	Change(info, DamageStep::CriticalByEffect, chance, attacker, Effect::HitCritical, limit);
	float tough = GetStatFloatValue(Tough, false);
	Change(info, DamageStep::MoreTough, tough, *this, Effect::Gigantic, toughLimit);
	Change(info, DamageStep::LessTough, tough, *this, Effect::ToughRateReduce, toughLimit, -1);
	const float against = std::clamp(chance - tough, 0.0f, limit);
	DamageLog::Step(info, DamageStep::CriticalAgainstTough, {.before = chance, .by = tough, .after = against});
	chance = std::min(against + HeroPassives::Critical(info, *this), limit);
	HeroPassives::Log(info, attacker, "치명타 확률", against * 100, chance * 100);
	return IsByChance(chance);
}

int64_t Unit::GetCriticalDamage(const DamageInfo& info, int64_t damage) const {
	const Unit& attacker = *info.attacker;
	float factor = attacker.GetStatFloatValue(CriticalDamage) + 2;
	Change(info, DamageStep::CriticalDamageByEffect, factor, attacker, Effect::PhysicsShieldAndCriticalDamage,
	       GetLimitSkillValue(CriticalDamage) + 2);
	const int64_t critical = Part(factor, damage);
	DamageLog::Step(info, DamageStep::CriticalDamage, {.before = damage, .by = factor, .after = critical});
	return critical;
}

float Unit::GetDamageReduction(const DamageInfo& info) const {
	const bool magic = info.damageType == eDamageType::MagicDamage;
	const eStatType stat = magic ? MagicDamageReduce : DamageReduce;
	if ((!magic && info.skillEffectType == Effect::PoisonCloud) || GetStatFloatValue(stat) <= 0)
		return 0;
	float reduction = GetStatFloatValue(stat, false);
	const auto add = [&](const Unit& carrier, Effect effect) {
		Change(info, DamageStep::ReductionByEffect, reduction, carrier, effect, std::numeric_limits<float>::max());
	};
	add(*this, magic ? Effect::Gigantic : Effect::DamageReflect);
	add(*this, Effect::AllDamageReduce);
	add(*info.attacker, Effect::ReduceDamage);
	if (!magic)
		add(*this, Effect::Gigantic);
	return reduction;
}

Unit* Unit::GetDamageShareTarget() const {
	const std::shared_ptr<const BulletInfo> oath = FindEffect(Effect::WordofGloryBuff);
	Unit* const paladin = oath ? oath->attacker.Get() : nullptr;
	return paladin && paladin != this && paladin->IsAlive() ? paladin : nullptr;
}

int64_t Unit::ShareDamage(const DamageInfo& info, int64_t damage) {
	const float share = GetEffectValue(Effect::WordofGloryBuff);
	Unit* const paladin = share > 0 && !info.shared ? GetDamageShareTarget() : nullptr;
	if (!paladin)
		return damage;
	const int64_t whole = std::exchange(damage, Part(share, damage));
	DamageLog::Step(info, DamageStep::Shared, {.before = whole, .by = share, .after = damage});
	if (damage >= 3) {
		DamageInfo part = MakeFollowUp(*info.attacker, *paladin, info.damageType, info);
		part.damage = damage;
		part.shared = true;
		part.skillEffectValue = info.skillEffectValue;
		paladin->SetDamage(std::move(part));
	}
	return damage;
}

// Everything up to what the passives and a shield leave of it.
int64_t Unit::GetDamageOfHit(const DamageInfo& info, int64_t damage, bool& critical, int64_t& fixed) {
	const bool poison = info.skillEffectType == Effect::PoisonCloud;
	if (!poison)
		damage = GetDamageByEffects(info, damage);
	else if (info.skillEffectValue > 0) {
		damage = Part(info.skillEffectValue, info.targetInfo.curHP);
		DamageLog::Step(info, DamageStep::Poison,
		                {.before = info.targetInfo.curHP, .by = info.skillEffectValue, .after = damage});
	}
	damage = GetDamageByDefence(info, damage);
	critical = !poison && IsCriticalHit(info);
	if (!poison)
		DamageLog::Step(info, critical ? DamageStep::CriticalHit : DamageStep::NoCriticalHit);
	if (critical)
		damage = GetCriticalDamage(info, damage);
	if (const float reduction = GetDamageReduction(info); reduction > 0)
		Change(info, DamageStep::Reduction, damage, -reduction);
	if (const float rate = info.GetFixedDamageRate(); rate > 0) {
		fixed = Part(rate, curHP);
		DamageLog::Step(info, DamageStep::Fixed, {.before = curHP, .by = rate, .after = damage, .rest = fixed});
		damage = Util::SaturatedAdd(damage, fixed);
	}
	damage = ShareDamage(info, damage);
	const int64_t least = Part(0.05f, info.damage);
	if (damage >= least)
		return damage;
	const int64_t raised = std::min(least, curHP);
	DamageLog::LeastDamage(info, damage, least, raised);
	return raised;
}

// Takes the damage off the shield of its kind. Tells whether anything is left of the shield.
bool Unit::AbsorbByShield(const DamageInfo& info, int64_t& damage) {
	const eEffectType kind = info.damageType == eDamageType::PhysicsDamage ? eEffectType::MysticalMelodyAllyShield
	                                                                       : eEffectType::DissonanceAllyShield;
	BulletInfo* const shield = GetShield(kind);
	if (!shield)
		return false;
	const int64_t before = shield->shieldAmount;
	const int64_t left = std::max<int64_t>(before - damage, 0);
	const int64_t through = std::max<int64_t>(damage - before, 0);
	shield->shieldAmount = left;
	if (through > 0)
		RemoveTargetEffect(kind);
	UpdateHPBar(false);
	SetShowHPBar();
	DamageLog::Step(info, DamageStep::Shield, {.before = damage, .by = before, .after = through, .rest = left});
	if (left > 0) {
		DamageLog::EndAbsorbed(info, damage, left);
		return true;
	}
	DamageLog::Step(info, DamageStep::ShieldGone);
	damage = through;
	return false;
}

void Unit::Damage(const DamageInfo& info) {
	if (IsDead() || IsInvincibleTo(info.damageType))
		return;
	Unit& attacker = *info.attacker;
	BattleSignals& signals = BattleSignals::Current();
	const bool reflected = info.skillEffectType == Effect::DamageReflect;
	int64_t damage = GetIncomingDamage(info);
	const bool evaded = CanEvade(attacker);
	DamageLog::StartHit(info, damage);
	DamageLog::Evasion(info, *this, evaded);
	if (evaded) {
		if (info.passiveAction)
			attacker.passiveState.ResolveBasic(*info.passiveAction, Id(), false);
		signals.combatText(eCombatTextType::Evade, info.damageType, *this, damage);
		DamageLog::EndEvaded(info);
		return;
	}

	bool critical = false;
	int64_t fixed = 0;
	if (reflected)
		DamageLog::Reflected(info, damage);
	else
		damage = GetDamageOfHit(info, damage, critical, fixed);
	const double bonus = HeroPassives::Outgoing(info, *this);
	const int64_t more = Util::ToWhole(bonus * double(std::max<int64_t>(damage - fixed, 0)) + double(damage));
	HeroPassives::LogApplied(info, *this, "피해 증가", damage, more);
	damage = Part(1 - HeroPassives::Reduction(*this), more);
	HeroPassives::LogApplied(info, *this, "피해 감소", more, damage);
	if (info.log)
		info.log->isCritical = critical;
	const eCombatTextType text = critical ? eCombatTextType::CriticalDamage : eCombatTextType::NormalDamage;
	if (AbsorbByShield(info, damage)) {
		signals.combatText(text, info.damageType, *this, damage);
		return;
	}
	if (damage > curHP) {
		DamageLog::Step(info, DamageStep::MostOfHP, {.before = damage, .by = curHP, .after = curHP});
		damage = curHP;
	}

	if (!reflected)
		HealByItems(info, damage);
	const int64_t before = curHP;
	curHP = Util::Clamp(curHP - damage, 0, maxHP);
	HeroPassives::AfterDamage(*this, info, before - curHP);
	if (IsGoldGoblin()) {
		SetCurState(eUnitState::HIT);
		PlayAni(eUnitState::HIT);
		signals.goldGoblinHit(damage, GetHitPos(), false);
	}
	DamageLog::EndHit(info, *this, before, damage);
	AnswerHit(info, damage);
	DPSManager::Instance().AddDamage(GameState::Current().gameType, attacker.characterInfo.Get(), info.damageType,
	                                 damage);
	damageEffectTime = flashTime + flashFadeTime;
	UpdateHPBar(true);
	if (hpBar)
		hpBar->ShowHPBar(true, false);
	signals.combatText(text, info.damageType, *this, damage);
}

// -- What a hit sets off

// Raid items can give health back: armour to whoever is hit, weapons to whoever strikes.
void Unit::HealByItems(const DamageInfo& info, int64_t damage) {
	using enum eItemSpecialAbility;
	Unit& attacker = *info.attacker;
	if (IsHero() && characterInfo &&
	    IsByChance(std::clamp(characterInfo->GetItemSpecialAbilityRate(HPRecoveryWhenDamaged), 0.0f, 0.1f))) {
		DamageInfo heal = MakeFollowUp(attacker, *this, eDamageType::Heal, info);
		heal.healType = eHealType::BasedOnMyCurHP;
		heal.skillEffectValue = characterInfo->GetTotalItemRestoreHealAbilityValueRate();
		heal.itemSpecialAbility = HPRecoveryWhenDamaged;
		SetDamage(std::move(heal));
	}
	if (attacker.IsHero() && attacker.characterInfo &&
	    IsByChance(attacker.characterInfo->GetItemSpecialAbilityRate(HPRecoveryWhenAttack))) {
		DamageInfo heal = MakeFollowUp(attacker, *this, eDamageType::Heal, info);
		heal.healType = eHealType::BasedOnDamage;
		heal.damage = damage;
		heal.skillEffectValue = float(Util::GetItemSpecialAbilityBaseValuePercentage(HPRecoveryWhenAttack)) * 0.01f;
		heal.itemSpecialAbility = HPRecoveryWhenAttack;
		attacker.SetDamage(std::move(heal));
	}
}

void Unit::AnswerHit(const DamageInfo& info, int64_t damage) {
	Unit& attacker = *info.attacker;
	const bool splash = info.splashDamageType != eSplashDamageType::None;
	const bool physical = info.damageType == eDamageType::PhysicsDamage;
	if (const std::shared_ptr<const BulletInfo> spikes = FindEffect(Effect::DamageReflect);
	    spikes && info.skillEffectType != Effect::DamageReflect && !splash) {
		DamageInfo back = MakeFollowUp(*this, attacker, info.damageType, spikes, Effect::DamageReflect);
		back.damage = GetStatLongValue(physical ? Defence : MagicDefence);
		attacker.SetDamage(std::move(back));
	}
	const auto steal = [&](DamageInfo heal) {
		heal.healType = eHealType::BasedOnDamage;
		heal.damage = damage;
		if (attacker.IsAlive() && !attacker.IsMaxHp())
			attacker.SetDamage(std::move(heal));
	};
	if (const std::shared_ptr<const BulletInfo> rage = attacker.FindEffect(Effect::RageOfBlood);
	    rage && physical && !splash)
		steal(MakeFollowUp(attacker, *this, eDamageType::Heal, rage, Effect::RageOfBlood));
	if (info.skillEffectType == Effect::HPSteel) {
		DamageInfo heal = MakeFollowUp(attacker, *this, eDamageType::Heal, info);
		heal.skillEffectType = info.skillEffectType;
		heal.skillEffectValue = info.skillEffectValue;
		steal(std::move(heal));
	}
}

// -- What a hero's weapon can do

eItemAbility Unit::GetWeaponAbility() const {
	const ItemInfo* const weapon = characterInfo ? characterInfo->GetItem(eEquipSlotType::Weapon) : nullptr;
	return weapon ? weapon->itemAbility : eItemAbility::None;
}

float Unit::GetWeaponAbilityValue() const {
	return Util::GetItemAbilityValueFactor(GetWeaponAbility());
}

bool Unit::CanFireSplash() const {
	const eItemAbility ability = GetWeaponAbility();
	return ability == eItemAbility::Splash || ability == eItemAbility::Splash2 || ability == eItemAbility::Splash3;
}

bool Unit::CanFireFrozen() const {
	const eItemAbility ability = GetWeaponAbility();
	return ability == eItemAbility::Frozen || ability == eItemAbility::Frozen2 || ability == eItemAbility::Frozen3;
}

bool Unit::CanFirePiercing() const {
	const eItemAbility ability = GetWeaponAbility();
	return (ability == eItemAbility::Piercing || ability == eItemAbility::Piercing2 ||
	        ability == eItemAbility::Piercing3) &&
	       Game::Current().random.Range(0, 100) < Util::GetItemAbilityValuePercentage(ability);
}

std::string Unit::GetWeaponAbilityName() const {
	return Format("[b]{0}[/b]", Util::GetItemAbilityName(GetWeaponAbility()));
}

std::string Unit::GetWeaponAbilityDesc() const {
	const eItemAbility ability = GetWeaponAbility();
	return Format("{0}: {1}{2}[-]({3})", Locale::Text("마법 부여"), Util::GetItemAbilityColor(ability),
	              Util::GetItemAbilityName(ability), Util::GetItemAbilityDesc(ability));
}
