#include "battle/damage_info.h"

#include "battle/bullet_info.h"
#include "battle/unit.h"
#include "foundation/numbers.h"
#include "heroes/user_character_info.h"

void UnitInfo::SetHealth(const Unit& unit) {
	maxHP = unit.maxHP;
	curHP = unit.curHP;
}

void UnitInfo::SetInfo(const Unit& unit) {
	if (unit.IsHero())
		hero = unit.characterInfo;
	name = unit.GetUnitName();
	team = unit.unitTeam;
	SetHealth(unit);
	hpRatio = unit.GetHPRatio();
	isAlly = unit.IsAlly();
	isDead = unit.IsDead();
	unitIcon = unit.GetPortrait();
}

static std::vector<std::shared_ptr<BulletInfo>> CopyEffects(const Unit& unit) {
	std::vector<std::shared_ptr<BulletInfo>> effects;
	for (const std::shared_ptr<BulletInfo>& effect : unit.bulletList)
		if (effect->buffType != eBuffType::None)
			effects.push_back(std::make_shared<BulletInfo>(*effect));
	return effects;
}

void DamageInfo::SetInitInfo() {
	if (attacker) {
		attackerInfo.SetInfo(*attacker);
		attackerIsHero = attacker->IsHero();
		attackerAppliedEffectList = CopyEffects(*attacker);
	}
	if (target) {
		targetInfo.SetInfo(*target);
		targetIsHero = target->IsHero();
		defenderAppliedEffectList = CopyEffects(*target);
	}
	const bool ofTarget = damageInfoType == eDamageInfoType::Damaged || damageInfoType == eDamageInfoType::Evaded;
	isAlly = ofTarget ? targetInfo.isAlly : attackerInfo.isAlly;
}

void DamageInfo::SetHealth() {
	if (attacker)
		attackerInfo.SetHealth(*attacker);
	if (target)
		targetInfo.SetHealth(*target);
}

float DamageInfo::GetFixedDamageRate() const {
	return splashDamageType == eSplashDamageType::None ? fixedDamageRate : fixedDamageRate * splashRate;
}

int64_t DamageInfo::GetHealAmount() const {
	if (damageType != eDamageType::Heal)
		return 0;
	const auto share = [this](int64_t of) { return Util::ToLong(skillEffectValue * float(of)); };
	switch (healType) {
	case eHealType::BasedOnSpellPower:
		return share(healAmount);
	case eHealType::BasedOnMyMaxHP:
		return share(attackerInfo.maxHP);
	case eHealType::BasedOnTargetMaxHP:
		return share(targetInfo.maxHP);
	case eHealType::BasedOnDamage:
		return share(damage);
	case eHealType::BasedOnTargetCurHP:
	case eHealType::BasedOnMyCurHP: // the target is the one who is healed
		return share(targetInfo.curHP);
	case eHealType::BasedOnShieldRemainAmount:
		return Util::ToLong(skillEffectValue * 0.15f);
	}
	return 0;
}
