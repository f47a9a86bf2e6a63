/*
 * Turns one side of a battle record into three overlaid bars and a text in per cent.
 */
#include "battle/screens/log_health.h"

#include "battle/damage_info.h"
#include "foundation/format.h"

#include <cmath>

std::string LogHealth::Show(const DamageInfo& record, bool ofTarget) {
	const UnitInfo& unit = ofTarget ? record.targetInfo : record.attackerInfo;
	const int64_t updatedHP = ofTarget ? record.defenderUpdatedHP : record.attackerUpdatedHP;
	const float after = unit.maxHP > 0 ? float(updatedHP) / float(unit.maxHP) : 0;
	// True for the side that receives the heal, be it attacker or target.
	const bool wins = record.damageInfoType == eDamageInfoType::Healed && record.HealsAttacker() != ofTarget;
	const bool loses =
	    record.damageInfoType == eDamageInfoType::Damaged && ofTarget && record.damage != 0 && unit.curHP != updatedHP;
	// A blow from 0.8 to 0.5 sets health 0.5 and damage 0.8; a heal from 0.5 to 0.7 sets health
	// 0.5 and healing 0.7.
	hpBarProgress->SetValue(loses ? after : unit.hpRatio);
	damagedBarProgress->SetValue(loses ? unit.hpRatio : 0);
	healedBarProgress->SetValue(wins ? after : 0);

	const int32_t changed =
	    ofTarget ? record.GetDefenderChangedHPPercentage() : record.GetAttackerChangedHPPercentage();
	if (wins)
		return Format("[00FF3D]+{0}%[-]", changed);
	// A loss of 0 per cent shows the health instead, rounded up, so 0.4 % reads 1%.
	return loses && changed > 0 ? Format("-{0}%", changed) : Format("{0}%", int32_t(std::ceil(unit.hpRatio * 100)));
}
