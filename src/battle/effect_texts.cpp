// What a player reads of an effect on a unit.
#include "battle/bullet_info.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"

#include <algorithm>
#include <array>

using namespace ExtensionMethods;

namespace {

// Where an icon is missing, the effect shows that of its skill.
struct EffectLook {
	eEffectType type;
	const char* icon;
	// Null where there is nothing to say; GetAppliedEffect then returns an empty string. {0} takes
	// the seconds and {1} the strength, which some texts leave out.
	const char* text;
};

constexpr EffectLook looks[] = {
    {eEffectType::StunEffect, "buffIcon6", "{0}초간 기절"},
    {eEffectType::Electricity, "buffIcon7", "{0}초 동안 마법 데미지 피해량 {1}% 증가"},
    {eEffectType::Blind, "buffIcon3", nullptr},
    {eEffectType::HealEffectReduce, "buffIcon1", nullptr},
    {eEffectType::WillpowerIncrease, "buffIcon14", "{0}초 동안 상태 이상 저항력 {1}% 증가"},
    {eEffectType::LightExplosionHitRateReduce, "buffIcon13", "{0}초 동안 상태 적중률 및 회피율 {1}% 감소"},
    {eEffectType::DissonanceAllyShield, nullptr, "{0}초 동안 마법 데미지 {1} 흡수"},
    {eEffectType::MysticalMelodyAllyShield, nullptr, "{0}초 동안 물리 데미지 {1} 흡수"},
    {eEffectType::SongOfFortune, "buffIcon9", nullptr},
    {eEffectType::HitCritical, "buffIcon8", nullptr},
    {eEffectType::StarEffect, "buffIcon5", nullptr},
    {eEffectType::FearEffect, "buffIcon4", nullptr},
    {eEffectType::InterruptSkillCasting, "buffIcon2", "{0}초간 스킬 시전 방해"},
    {eEffectType::MysticalMelodyAlly, "buffIcon10", "{0}초 동안 크리티컬 확률 {1}% 증가"},
    {eEffectType::HymnOfValorAlly, "buffIcon12", "{0}초 동안 모든 공격 데미지 {1}% 증가"},
    {eEffectType::HymnOfValorEnemy, "buffIcon11", "{0}초 동안 모든 공격 데미지 {1}% 감소"},
    {eEffectType::WordofGloryBuff, "buffIcon12", "{0}초 동안 모든 데미지의 {1}를 성기사와 나눠 받음"},
};

// Gives a pointer into the constant table, or null for an effect without a row. Callers must test
// the row and then the field they need, since either can be null.
const EffectLook* FindLook(eEffectType type) {
	const auto look =
	    std::find_if(std::begin(looks), std::end(looks), [&](const EffectLook& one) { return one.type == type; });
	return look == std::end(looks) ? nullptr : look;
}

} // namespace

// The condition must stay the same as in GetEffectIcon, for the icon's name belongs to the atlas
// given here. If only one of them fell back to the skill, name and atlas would no longer match.
std::string BulletInfo::GetEffectAtlas() const {
	const EffectLook* const look = FindLook(effectType);
	return look && look->icon ? "uiIcon" : atlas;
}

std::string BulletInfo::GetEffectIcon() const {
	const EffectLook* const look = FindLook(effectType);
	return look && look->icon ? look->icon : skillIcon;
}

std::string BulletInfo::GetAppliedEffect() const {
	const EffectLook* const look = FindLook(effectType);
	if (!look || !look->text)
		return {};
	// Shields name the amount from shieldStart; the other effects name a share in percent.
	const bool shield =
	    effectType == eEffectType::DissonanceAllyShield || effectType == eEffectType::MysticalMelodyAllyShield;
	std::string value = shield ? ToWithAbbFormat(shieldStart) : ToPercent(skillEffectValue, 0);
	// This text has no percent sign after its {1}, unlike the others with a share, so the sign
	// joins the value here.
	if (effectType == eEffectType::WordofGloryBuff)
		value += "%";
	return Format(Locale::Text(look->text), ToDecimalPointFormat(finishTime, 1), value);
}
