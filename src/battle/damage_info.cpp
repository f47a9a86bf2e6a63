/*
 * Keeps what the log needs of one battle event and answers questions about it. SetInitInfo copies
 * both units with their effects, while SetHealth renews only the health; one of them has to run
 * before shares of health are reckoned. The getters then read these notes, though GetSummaryInfo
 * still asks the live target for its name. Most answers turn on damageInfoType: hits and evasions
 * are seen from the target, starts from the attacker, and heals case by case.
 */
#include "battle/damage_info.h"

#include "battle/bullet_info.h"
#include "battle/unit.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "foundation/plain_text.h"
#include "heroes/skill_definition.h"
#include "heroes/user_character_info.h"
#include "items/item_abilities.h"

#include <algorithm>
#include <cmath>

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

// Copies the records themselves, since the live ones go on changing, sumTime among them. Those
// without a buffType, such as plain shots on their way to the unit, are left out.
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
	// For heals this notes the attacker's side, which IsAlly corrects where the target's is
	// wanted.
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
	// A skillEffectValue of 0.25 and a maxHP of 4000 heal 1000. Health comes from the notes, so it
	// counts as 0 until they are taken.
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
		return Util::ToLong(skillEffectValue * SkillDefinition::shieldHeal);
	}
	return 0;
}

int64_t DamageInfo::GetDamage() const {
	// Splash is asked first and leaves out skillEffectValue: 200 damage at a splashRate of 0.5
	// gives 100, even for DamageReflect.
	if (splashDamageType != eSplashDamageType::None)
		return Util::ToLong(splashRate * float(damage));
	if (skillEffectType == eSkillEffectType::DamageReflect)
		return Util::ToLong(skillEffectValue * float(damage));
	return damage;
}

// -- For the log

static bool IsOfTarget(eDamageInfoType kind) {
	return kind == eDamageInfoType::Damaged || kind == eDamageInfoType::Evaded;
}

std::string DamageInfo::GetSummaryInfo() const {
	const auto start = [&](std::string_view korean) {
		const std::string what = Locale::Text(korean);
		const std::string whom =
		    target ? Format("{0}: {1}", Locale::Text("타겟"), target->GetUnitName()) : std::string();
		return skillName.empty() ? Format("[{0}] {1}", what, whom) : Format("[{0}: {1}] {2}", what, skillName, whom);
	};
	switch (damageInfoType) {
	case eDamageInfoType::StartAttack:
		return start("공격");
	case eDamageInfoType::StartHeal:
		return start("힐링 시전");
	case eDamageInfoType::StartCasting:
		return start("스킬 시전");
	case eDamageInfoType::Damaged:
		// Critical goes before the damage type, so a critical magic hit shows red, not blue.
		if (isCritical)
			return Format("[FF0000][b]{0}[/b][-]", damagedInfo);
		return damageType == eDamageType::MagicDamage ? Format("[0016FF]{0}[-]", damagedInfo) : damagedInfo;
	case eDamageInfoType::Evaded:
		return evadedInfo;
	case eDamageInfoType::Healed:
		return healedInfo;
	default:
		return {};
	}
}

std::string DamageInfo::GetDetailInfo() const {
	std::string text;
	for (size_t i = 0; i < detailInfoList.size(); i++)
		text += Format("{0}{1}: {2}", i > 0 ? "\n\n" : "", i + 1, Util::ToLogDetailSkillDesc(detailInfoList[i]));
	return text;
}

bool DamageInfo::HealsAttacker() const {
	return damageInfoType == eDamageInfoType::Healed &&
	       (skillEffectType == eSkillEffectType::RageOfBlood || skillEffectType == eSkillEffectType::HPSteel ||
	        itemSpecialAbility == eItemSpecialAbility::HPRecoveryWhenAttack);
}

bool DamageInfo::IsAlly() const {
	if (damageInfoType != eDamageInfoType::Healed)
		return isAlly;
	if (HealsAttacker())
		return attackerInfo.isAlly;
	return itemSpecialAbility == eItemSpecialAbility::HPRecoveryWhenDamaged ? targetInfo.isAlly : isAlly;
}

UserCharacterInfo* DamageInfo::GetAllyHeroInfo() const {
	bool ofTarget = IsOfTarget(damageInfoType);
	// Within one team the healed unit counts. Between teams it is the attacker if he is an ally,
	// as when an ally hero steals life from an enemy, and otherwise the target.
	if (damageInfoType == eDamageInfoType::Healed)
		ofTarget = attackerInfo.team == targetInfo.team || !attackerInfo.isAlly;
	return (ofTarget ? targetInfo : attackerInfo).hero.Get();
}

UserCharacterInfo* DamageInfo::GetEnemyHeroInfo() const {
	return (IsOfTarget(damageInfoType) ? attackerInfo : targetInfo).hero.Get();
}

bool DamageInfo::IsEnemyHero() const {
	// A heal between teams asks about the attacker, like the start events; a heal within one team
	// asks about the target, like hits and evasions.
	const bool between = damageInfoType == eDamageInfoType::Healed && attackerInfo.team != targetInfo.team;
	const bool starts = !IsOfTarget(damageInfoType) && damageInfoType != eDamageInfoType::Healed;
	return starts || between ? attackerIsHero : targetIsHero;
}

bool DamageInfo::IsDead() const {
	return (IsOfTarget(damageInfoType) ? targetInfo : attackerInfo).isDead;
}

const UnitInfo& DamageInfo::GetShownUnit() const {
	if (IsOfTarget(damageInfoType))
		return targetInfo;
	// Both conditions are needed: when an enemy steals life, the portrait is still the target's.
	if (damageInfoType == eDamageInfoType::Healed)
		return HealsAttacker() && attackerInfo.isAlly ? attackerInfo : targetInfo;
	return attackerInfo;
}

static float GetRatio(int64_t hp, const UnitInfo& unit) {
	// A unit that was never noted has a maxHP of 0 and gives 0 instead of a division by zero.
	return unit.maxHP > 0 ? float(hp) / float(unit.maxHP) : 0;
}

int32_t DamageInfo::GetAttackerChangedHPPercentage() const {
	// curHP has to be noted before the event and attackerUpdatedHP after it. On a Damaged event,
	// falling from 150 to 100 of 200 is a change of -0.25, shown as 25. Rounding up keeps a tiny
	// loss from showing as 0, and a gain on such an event is clamped to 0.
	const float change = GetRatio(attackerUpdatedHP, attackerInfo) - GetRatio(attackerInfo.curHP, attackerInfo);
	const float lost = damageInfoType == eDamageInfoType::Damaged ? -change : change;
	return std::clamp(int32_t(std::ceil(lost * 100)), 0, 100);
}

int32_t DamageInfo::GetDefenderChangedHPPercentage() const {
	const float change = GetRatio(defenderUpdatedHP, targetInfo) - GetRatio(targetInfo.curHP, targetInfo);
	// Unlike the attacker's, this is not clamped: a target that rises from 100 to 150 of 200 on a
	// Damaged event gives -25.
	return int32_t(std::ceil((damageInfoType == eDamageInfoType::Damaged ? -change : change) * 100));
}
