// The one road that every hit and every heal takes.
#include "battle/unit.h"

#include "battle/battle_signals.h"
#include "battle/battle_state.h"
#include "battle/bullet_info.h"
#include "battle/damage_info.h"
#include "battle/dps_manager.h"
#include "battle/unit_bar.h"
#include "data/item_abilities.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "heroes/user_character_info.h"
#include "items/ability_texts.h"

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

// A heal or a hit that another one sets off.
static DamageInfo MakeFollowUp(Unit& attacker, Unit& target, eDamageType type, const DamageInfo& from) {
	DamageInfo info;
	info.attacker = &attacker;
	info.target = &target;
	info.damageType = type;
	info.skillName = from.skillName;
	return info;
}

// One that comes of an effect on either of them.
static DamageInfo MakeFollowUp(Unit& attacker, Unit& target, eDamageType type, const BulletInfo& effect, Effect kind) {
	DamageInfo info;
	info.attacker = &attacker;
	info.target = &target;
	info.damageType = type;
	info.skillName = effect.skillName;
	info.skillEffectDesc = effect.skillEffectDesc;
	info.skillEffectType = kind;
	info.skillEffectValue = effect.skillEffectType == kind ? effect.skillEffectValue : effect.skillEffectValue2;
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
	int64_t heal = std::max<int64_t>(Part(1 + HeroPassives::HealBonus(*this, info), info.GetHealAmount()), 1);
	if (info.skillEffectType == Effect::RageOfBlood)
		heal = std::min(heal, Part(info.attacker->GetEffectValue(Effect::RageOfBlood), GetStatLongValue(Stamina)));
	if (const float less = GetEffectValue(Effect::HealEffectRateReduce); less > 0)
		heal = Util::ToLong(float(heal) - less * float(heal));
	heal = std::min(heal, maxHP - curHP);
	curHP = Util::Clamp(curHP + heal, 0, maxHP);
	HeroPassives::AfterHeal(*this, info, heal);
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
			heal.skillName = bullet->skillName;
			heal.skillEffectType = Effect::DotHeal;
			heal.skillEffectValue = healPercent;
			heal.skillEffectDesc = bullet->skillEffectDesc;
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
	const Unit& attacker = *info.attacker;
	constexpr Effect hymn = Effect::AllyAllDamageIncreaseEnemyAllDamageDecrease;
	if (const float less = attacker.GetEffectValue(eBuffType::Debuff, hymn); less > 0)
		damage -= Part(less, damage);
	if (const float more = attacker.GetEffectValue(eBuffType::Buff, hymn);
	    more > 0 && info.splashDamageType == eSplashDamageType::None)
		damage = Util::SaturatedAdd(damage, Part(more, damage));
	const BattleState& battle = BattleState::Current();
	if (battle.IsVersusMode() && damage >= 1 && battle.battleTime > 90)
		damage = Part(battle.battleTime / 60, damage);
	if (info.skillEffectType == Effect::LastHit && info.skillEffectValue > GetHPRatio())
		damage = Part(2, damage);
	return damage;
}

int64_t Unit::GetDefenceBuff(int64_t defence) const {
	if (const float less = GetEffectValue(Effect::DefenceAndCoolTimeReduce); less > 0)
		defence -= Part(less, defence);
	if (const float more = GetEffectValue(Effect::AttackAndDefenceIncrease); more > 0)
		defence = Util::SaturatedAdd(defence, Part(more, defence));
	return defence;
}

int64_t Unit::GetDamageByDefence(const DamageInfo& info, int64_t damage) const {
	const bool magic = info.damageType == eDamageType::MagicDamage;
	float ignored = info.ignoreArmorRate;
	if (info.attacker->IsHero() && info.attacker->characterInfo)
		ignored = std::clamp(
		    ignored + info.attacker->characterInfo->GetItemSpecialAbilityRate(eItemSpecialAbility::IgnoreTargetArmor),
		    0.0f, 0.8f);
	int64_t defence = GetDefenceBuff(GetJustStatLongValue(magic ? MagicDefence : Defence));
	if (ignored > 0)
		defence -= Part(ignored, defence);
	if (const float more = GetEffectValue(Effect::MagicDamageRateIncrease); magic && more > 0)
		damage = Util::SaturatedAdd(damage, Part(more, damage));
	// Armour takes four fifths at most.
	const int64_t most = Part(0.8f, damage);
	return most >= defence ? std::max<int64_t>(damage - defence, 0) : damage - most;
}

bool Unit::IsCriticalHit(const DamageInfo& info) const {
	const Unit& attacker = *info.attacker;
	const float limit = GetLimitSkillValue(Critical);
	const float toughLimit = GetLimitSkillValue(Tough);
	float chance = attacker.GetStatFloatValue(Critical, false);
	if (attacker.GetEffectValue(Effect::RageOfBlood) > 0)
		chance += 0.3f;
	chance = std::clamp(std::clamp(chance, 0.0f, limit) + attacker.GetEffectValue(Effect::HitCritical), 0.0f, limit);
	float tough = GetStatFloatValue(Tough, false);
	tough = std::clamp(tough + GetEffectValue(Effect::Gigantic), 0.0f, toughLimit);
	tough = std::clamp(tough - GetEffectValue(Effect::ToughRateReduce), 0.0f, toughLimit);
	chance = std::clamp(chance - tough, 0.0f, limit);
	return IsByChance(std::min(chance + HeroPassives::Critical(info, *this), limit));
}

int64_t Unit::GetCriticalDamage(const Unit& attacker, int64_t damage) const {
	float factor = attacker.GetStatFloatValue(CriticalDamage) + 2;
	if (const float more = attacker.GetEffectValue(Effect::PhysicsShieldAndCriticalDamage); more > 0)
		factor = std::clamp(factor + more, 0.0f, GetLimitSkillValue(CriticalDamage) + 2);
	return Part(factor, damage);
}

float Unit::GetDamageReduction(const DamageInfo& info) const {
	const bool magic = info.damageType == eDamageType::MagicDamage;
	const eStatType stat = magic ? MagicDamageReduce : DamageReduce;
	if ((!magic && info.skillEffectType == Effect::PoisonCloud) || GetStatFloatValue(stat) <= 0)
		return 0;
	const float base = GetStatFloatValue(stat, false);
	const float gigantic = GetEffectValue(Effect::Gigantic);
	const float ofAttacker = info.attacker->GetEffectValue(Effect::ReduceDamage);
	const float all = GetEffectValue(Effect::AllDamageReduce);
	return magic ? ofAttacker + (all + (gigantic + base))
	             : ofAttacker + (all + (GetEffectValue(Effect::DamageReflect) + base)) + gigantic;
}

Unit* Unit::GetDamageShareTarget() const {
	const BulletInfo* const oath = FindEffect(Effect::WordofGloryBuff);
	Unit* const paladin = oath ? oath->attacker.Get() : nullptr;
	return paladin && paladin != this && paladin->IsAlive() ? paladin : nullptr;
}

int64_t Unit::ShareDamage(const DamageInfo& info, int64_t damage) {
	const float share = GetEffectValue(Effect::WordofGloryBuff);
	Unit* const paladin = share > 0 && !info.shared ? GetDamageShareTarget() : nullptr;
	if (!paladin)
		return damage;
	damage = Part(share, damage);
	if (damage >= 3) {
		DamageInfo part = MakeFollowUp(*info.attacker, *paladin, info.damageType, info);
		part.damage = damage;
		part.shared = true;
		part.skillEffectValue = info.skillEffectValue;
		part.skillEffectDesc = info.skillEffectDesc;
		paladin->SetDamage(std::move(part));
	}
	return damage;
}

// Everything up to what the passives and a shield leave of it.
int64_t Unit::GetDamageOfHit(const DamageInfo& info, int64_t damage, bool& critical, int64_t& fixed) {
	const bool poison = info.skillEffectType == Effect::PoisonCloud;
	if (!poison)
		damage = GetDamageByEffects(info, damage);
	else if (info.skillEffectValue > 0)
		damage = Part(info.skillEffectValue, info.targetInfo.curHP);
	damage = GetDamageByDefence(info, damage);
	critical = !poison && IsCriticalHit(info);
	if (critical)
		damage = GetCriticalDamage(*info.attacker, damage);
	if (const float reduction = GetDamageReduction(info); reduction > 0)
		damage -= Part(reduction, damage);
	if (const float rate = info.GetFixedDamageRate(); rate > 0) {
		fixed = Part(rate, curHP);
		damage = Util::SaturatedAdd(damage, fixed);
	}
	damage = ShareDamage(info, damage);
	const int64_t least = Part(0.05f, info.damage);
	return damage < least ? std::min(least, curHP) : damage;
}

// Takes the damage off the shield of its kind. Tells whether anything is left of the shield.
bool Unit::AbsorbByShield(eDamageType type, int64_t& damage) {
	const eEffectType kind =
	    type == eDamageType::PhysicsDamage ? eEffectType::MysticalMelodyAllyShield : eEffectType::DissonanceAllyShield;
	BulletInfo* const shield = GetShield(kind);
	if (!shield)
		return false;
	const int64_t before = shield->shieldAmount;
	shield->shieldAmount -= damage;
	const bool left = shield->shieldAmount > 0;
	if (shield->shieldAmount < 0)
		RemoveTargetEffect(kind);
	UpdateHPBar(false);
	SetShowHPBar();
	if (!left)
		damage = std::max<int64_t>(damage - before, 0);
	return left;
}

void Unit::Damage(const DamageInfo& info) {
	if (IsDead() || IsInvincibleTo(info.damageType))
		return;
	Unit& attacker = *info.attacker;
	BattleSignals& signals = BattleSignals::Current();
	const bool reflected = info.skillEffectType == Effect::DamageReflect;
	int64_t damage = GetIncomingDamage(info);
	if (CanEvade(attacker)) {
		if (info.passiveAction)
			attacker.passiveState.ResolveBasic(*info.passiveAction, Id(), false);
		signals.combatText(eCombatTextType::Evade, info.damageType, *this, damage);
		return;
	}

	bool critical = false;
	int64_t fixed = 0;
	if (!reflected)
		damage = GetDamageOfHit(info, damage, critical, fixed);
	const double bonus = HeroPassives::Outgoing(info, *this);
	damage = Util::ToLong(bonus * double(std::max<int64_t>(damage - fixed, 0)) + double(damage));
	damage = Part(1 - HeroPassives::Reduction(*this), damage);
	const eCombatTextType text = critical ? eCombatTextType::CriticalDamage : eCombatTextType::NormalDamage;
	if (AbsorbByShield(info.damageType, damage)) {
		signals.combatText(text, info.damageType, *this, damage);
		return;
	}
	damage = std::min(damage, curHP);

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
	if (const BulletInfo* const spikes = FindEffect(Effect::DamageReflect);
	    spikes && info.skillEffectType != Effect::DamageReflect && !splash) {
		DamageInfo back = MakeFollowUp(*this, attacker, info.damageType, *spikes, Effect::DamageReflect);
		back.damage = GetStatLongValue(physical ? Defence : MagicDefence);
		attacker.SetDamage(std::move(back));
	}
	const auto steal = [&](DamageInfo heal) {
		heal.healType = eHealType::BasedOnDamage;
		heal.damage = damage;
		if (attacker.IsAlive() && !attacker.IsMaxHp())
			attacker.SetDamage(std::move(heal));
	};
	if (const BulletInfo* const rage = attacker.FindEffect(Effect::RageOfBlood); rage && physical && !splash)
		steal(MakeFollowUp(attacker, *this, eDamageType::Heal, *rage, Effect::RageOfBlood));
	if (info.skillEffectType == Effect::HPSteel) {
		DamageInfo heal = MakeFollowUp(attacker, *this, eDamageType::Heal, info);
		heal.skillEffectType = info.skillEffectType;
		heal.skillEffectValue = info.skillEffectValue;
		heal.skillEffectDesc = info.skillEffectDesc;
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
