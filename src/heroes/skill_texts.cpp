// Everything that the game says about a skill.
#include "data/name_table.h"
#include "data/skill_names.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "heroes/hero_passive_catalog.h"
#include "heroes/skill_data.h"
#include "heroes/skill_definition.h"
#include "heroes/user_character_info.h"

#include <cmath>

using namespace ExtensionMethods;
using Locale::Text;
using Effect = eSkillEffectType;
using Up = eLevelUpIncreaseType;

namespace {

// clang-format off
constexpr const char* sentences[] = {
	"", // None
	"단일 적을 강하게 내리쳐 피해를 입힙니다.",
	"단일 적에게 피해를 입히고 피해량 대비 생명력을 훔칩니다.",
	"단일 적을 강하게 내리쳐 피해를 입힙니다.",
	"단일 적을 방패로 가격하고, 일정 시간 기절 시킵니다.",
	"몸집이 거대해 지고, 일정 시간 동안 생명력, 강인함이 증가되며 모든 데미지가 감소합니다.",
	"지진을 일으켜 모든 적에게 피해를 입힙니다.",
	"", // Smoke
	"땅을 강하게 내리쳐 타켓과 주위의 적들에게 피해를 입힙니다.",
	"천둥 벼락을 일으켜 타겟과 주위의 적들에게 피해를 입힙니다.",
	"타켓의 방향으로 돌진하는 화마를 소환해 적들에게 피해를 입힙니다.",
	"타켓의 방향으로 돌진하는 수마를 소환해 적들에게 피해를 입힙니다.",
	"타켓에 독구름 지대를 발생시켜 일정 시간 동안 범위안의 적들에게 피해를 입힙니다.",
	"타겟을 난도질하고 범위안의 적들에게 피해를 입힙니다.",
	"타겟에게 마지막 일격을 날립니다. 만약 타겟의 생명력이 50% 미만인 경우 2배의 피해를 입힙니다.",
	"몸주위에 가시를 생성해 일정 시간 동안 피해를 받으면 방어력에 따라 일정량의 데미지를 공격자에게 순수 데미지로 반사해 피해를 입히고, 받는 데미지도 감소합니다.",
	"운석을 소환해 타겟과 주변의 적들에게 피해를 입힙니다.",
	"거대한 화염구를 날려 타겟과 주변의 적들에게 피해를 입힙니다.",
	"해골 미사일을 날려 타겟과 주변의 적들에게 피해를 입히고, 일정 시간 동안 치료량이 감소합니다.",
	"피의 분노를 유발해 일정 시간 동안 공격 시 크리티컬 확률 증가 및 공격 데미지의 일정량을 생명력으로 회복합니다.",
	"적에게 화살 다발을 날려 피해를 입힙니다.",
	"적들에게 화살을 날려 피해를 입힙니다.",
	"적에게 화살 비를 퍼부어 일정 시간 동안 타겟과 주변의 적들에게 피해를 입힙니다.",
	"일정 시간 동안 공격 속도가 증가하는 버프가 활성화 됩니다.",
	"적들을 관통하는 화살을 날려 피해를 입힙니다.",
	"", // PhysicsShield
	"", // MagicShield
	"앞열 순서대로 아군에게 일정 시간 동안 모든 데미지를 무효화하는 쉴드를 생성합니다.",
	"생명력 비율이 낮은 아군을 치유해 일정량의 생명력을 회복 시키고, 일정 시간 동안 상태 이상 저항력을 증가시킵니다.",
	"타겟에게 냉기를 폭발 시켜 타겟과 주변의 적들에게 피해를 입히고, 일정 시간 동안 적들의 공격 속도를 감소시킵니다.",
	"타겟에게 피해를 입히는 마법을 시전합니다.",
	"번개를 내리쳐 타겟과 주변의 적들에게 피해를 입히고, 일정 시간 동안 적들의 마법 피해량을 증가시킵니다.",
	"", // DarkExplosion
	"블랙홀을 소환해 블랙홀이 폭발하면 주변의 적들에게 피해를 입히고, 일정 시간 동안 적들을 기절 시킵니다.",
	"암흑 폭발을 일으켜 타겟과 주변의 적들에게 피해를 입힙니다.",
	"적의 눈을 멀게해 일정 시간 동안 공격력과 강인함을 감소 시킵니다.",
	"적에게 어둠의 화살을 날려 피해를 입힙니다.",
	"섬광 에너지를 폭발 시켜 타겟과 주변의 적들에게 피해를 입히고, 일정 시간 동안 적의 공격 적중률과 회피율을 감소 시킵니다.",
	"적들을 즉시 잠들게해 일정 시간 동안 무력화 합니다.",
	"앞열 순서대로 아군에게 신성한 방패를 씌워 일정 시간 동안 받는 모든 피해를 감소시킵니다.",
	"아군들의 정신을 제어해 일정 시간 동안 적중률과 크리티컬 확률을 상승 시킵니다.",
	"아군들을 각인 시켜 일정 시간 동안 공격 속도를 증가 시키고, 스킬 쿨타임을 감소시킵니다.",
	"생명력 비율이 낮은 아군에게 일정 시간에 걸쳐 큰 폭의 체력을 회복 시킵니다.",
	"생명력 비율이 낮은 아군에게 일정 시간에 걸쳐 큰 폭의 체력을 회복 시킵니다.",
	"", // MindControl
	"적의 방어구를 손상시켜 일정량의 방어력을 무시해 피해를 입히고, 주변의 적들에게도 피해를 입힙니다.",
	"적과 주변의 적들에게 피해를 입히고 추가적으로 적들의 남은 체력의 일정 비율에 따른 피해를 입힙니다.",
	"단일 적을 심판해 피해를 입히고, 일정 시간 동안 기절 시킵니다.",
	"빛이 긷든 칼을 휘둘러 범위 안의 적들에게 피해를 입힙니다.",
	"신성한 빛의 검을 휘둘러 단일 적에게 피해를 입히고 데미지의 20% 만큼 아군들의 생명력을 회복 시킵니다.",
	"일정 시간 동안 성기사의 모든 데미지가 감소하며, 영광의 서약을 한 아군들이 받는 데미지의 50%를 성기사와 나눠 받습니다.",
	"적들에게 피해를 입히는 빛줄기를 하늘에서 소환하고, 빛줄기가 떨어진 땅을 6초간 신성화해 2초마다 데미지의 30%를 추가로 입힙니다.",
	"단일 적에게 이중 탄환을 발사해 피해를 입히고, 즉시 근처의 다른 적에게 튕겨 피해를 줍니다.",
	"공격 시 크리티컬 확률에 비례한 추가 피해를 입힙니다.(스킬 데미지에 크리티컬 확률을 곱한 데미지가 추가 됩니다.)",
	"적들에게 구속탄을 발사해 피해를 입히고, 일정 시간 동안 움직이지 못하도록 합니다.(보스급 적들에게는 피해만 적용)",
	"적을 향해 방사형으로 총알 세례를 퍼부어 3초에 걸쳐 6번의 데미지를 입힙니다.",
	"적을 향해 폭발탄을 투척해 큰 피해를 입히고, 일정 시간 동안 기절 시킵니다.",
	"", // MultiPoisonMissile
	"공포의 함성을 질러 일정 시간 동안 모든 적들의 방어력을 감소 시키고, 스킬 쿨타임을 증가 시킵니다.",
	"전장의 함성을 질러 일정 시간 동안 모든 아군들의 공격력 및 방어력 증가와 기절 지속 시간을 감소 시킵니다.",
	"적에게 폭탄을 터트려 주변의 적들에게 피해를 입히고, 일정 시간 동안 침묵 시켜 스킬 시전을 방해합니다.",
	"불협 화음을 연주해 적군에게 피해를 입히며, 아군에게는 마법 데미지를 흡수하는 마법 보호막을 생성하고 보호막 지속 시간이 끝나면 남은 쉴드량의 {0}% 만큼 체력을 회복시킵니다.",
	"용맹의 찬가를 연주해 일정 시간 동안 아군의 모든 공격 데미지가 증가하고 반면 적의 모든 공격 데미지는 감소 합니다.",
	"신비의 음률을 연주해 아군이 물리 데미지를 흡수하는 물리 보호막을 얻고 보호막 지속 시간이 끝나면 남은 쉴드량의 {0}% 만큼 체력이 회복되며, 일정 시간 동안 크리티컬 데미지가 증가합니다.",
	"행운의 노래를 연주해 일정 시간 동안 아군의 공격 적중 확률 및 회피율이 증가 합니다.",
	"찬란한 선율을 연주하여 스킬 효과 범위안의 적에게 피해를 입히고, 일정 시간 동안 기절 시킵니다.",
};
// clang-format on

std::string Labelled(std::string_view label, const std::string& text) {
	// Looks up the label but not the text, so callers pass the label's key and a text that is
	// already translated.
	return Format("{0}: {1}", Text(label), text);
}

std::string Seconds(float time, int decimals) {
	return ToDecimalPointFormat(time, decimals) + Text("초");
}

// Used by both the opening sentence and the shield effects, so that they quote the same share.
std::string ShieldHeal() {
	return ToPercent(SkillDefinition::shieldHeal, 0);
}

// Each kept line ends with a line break, the last one too, so callers add none of their own. The
// lines A, empty and B become A, break, B, break.
std::string WithLines(std::initializer_list<std::string> lines) {
	std::string text;
	for (const std::string& line : lines)
		if (!line.empty())
			text += line + "\r\n";
	return text;
}

// The lines of a skill's description, one function for each. An empty one is left out.
class SkillTexts {
public:
	// Keeps references to the skill and its definition, so it must not outlive either, and the
	// definition must be set. The methods read levels and times afresh on each call.
	explicit SkillTexts(SkillData& skill) : skill(skill), definition(*skill.definition) {}

	// Sentences are found by position, so their order has to follow eSkillID and unused skills
	// keep an empty entry. The shield share is passed to every sentence, though just two have a
	// place for it.
	std::string Sentence() const { return Format(NameIn(sentences, skill.skillID), ShieldHeal()); }

	std::string Type() const {
		// The order follows the values of skillType. Some types share a name, so the text alone
		// doesn't tell them apart.
		constexpr const char* names[] = {"액티브", "디버프", "패시브", "버프", "디버프", "액티브", "버프, 디버프"};
		return Labelled("스킬 종류", NameIn(names, definition.skillType));
	}

	std::string Level() const {
		const std::string level = Labelled("레벨", Format(Text("500013"), skill.GetTotalSkillLevel()));
		const int32_t more = skill.GetAdditionalSkillLevel();
		// The total already contains the bonus; the green part says how much of it comes from
		// items. Level 12 with three bonus levels reads as 15 and (+3), unless the limit cuts the
		// total.
		return more == 0 ? level : Format("{0}[00FF00](+{1})[-]", level, more);
	}

	std::string CoolTime() const {
		const float base = definition.skillCoolTime, now = skill.GetJustCoolTime();
		// Only a shortened time is shown with its difference. A base of 10 and a present time of
		// 8.5 give 8.5 with a green (-1.5); a present time at or above the base shows just the
		// base.
		if (now >= base)
			return Labelled("쿨타임", Seconds(base, 1));
		return Format("{0}: {1}[00FF00](-{2})[-]", Text("쿨타임"), Seconds(now, 1), Seconds(base - now, 1));
	}

	// The order of the checks matters: no target type leaves the line out, piercing replaces the
	// number of targets, and only then do the two types with wording of their own come before the
	// general form.
	std::string Target() const {
		constexpr const char* names[] = {"", "적", "아군", "자신", "아군 및 적"};
		const std::string who = NameIn(names, definition.targetType);
		const int32_t count = skill.GetTargetCount();
		if (who.empty())
			return {};
		if (IsPiercing() || skill.skillID == eSkillID::RadiantTune)
			return Labelled("타켓", Text("타켓") + " " + Text("관통"));
		// The count applies to each side, so 3 means three allies and three enemies.
		if (definition.targetType == eTargetType::AllyAndEnemy)
			return Labelled("타켓", Format(Text("아군 및 적 각각 {0}인"), count));
		if (definition.targetType == eTargetType::Self)
			return Labelled("타켓", who);
		return Labelled("타켓", who + " " + Format(Text("{0}인"), count));
	}

	std::string Targeting() const {
		// The order follows the values of targetingType.
		constexpr const char* names[] = {"가까운 적",
		                                 "랜덤 적",
		                                 "생명력 비율이 낮은 아군",
		                                 "생명력 비율이 낮은 적",
		                                 "최대 생명력이 낮은 적",
		                                 "최대 생명력이 높은 적",
		                                 "자신",
		                                 "랜덤 아군",
		                                 "앞에 배치된 아군 순서",
		                                 "랜덤 타겟"};
		return Labelled("타겟팅", NameIn(names, definition.targetingType));
	}

	std::string Damage() const {
		const eSkillID id = skill.skillID;
		// A damage line needs both conditions: a skill type that strikes, and either no buff or
		// one of the four skills that do damage despite having one.
		const bool strikes =
		    definition.skillType == eSkillType::Active || definition.skillType == eSkillType::ActiveStand;
		const bool counts = id == eSkillID::Dissonance || id == eSkillID::ShieldHit || id == eSkillID::ThundClap ||
		                    id == eSkillID::BlackHole || definition.buffType == eBuffType::None;
		// GetDamageFactor already includes the artifact's bonus. With a factor of 2.5, of which
		// 0.2 is bonus, the line reads 250 with a green (+20), and the two must not be added.
		const std::string percent = ToDecimalPointFormat(skill.GetDamageFactor() * 100, 1);
		// These two skills are answered before the test for strikes and counts, so they show their
		// amount whatever their type or buff.
		if (id == eSkillID::MysticalMelody)
			return Labelled("물리 데미지 흡수량", Format(Text("주문력의 {0}%"), percent));
		if (id == eSkillID::MinorHeal)
			return Labelled("힐량", Format(Text("주문력의 {0}%"), percent));
		if (!strikes || !counts)
			return {};
		// Dissonance goes by spell power and ShieldHit by attack power, whatever the class. The
		// others follow the class that GetUnitClass finds, so a mage's skill is described by spell
		// power.
		const bool byMagic =
		    id == eSkillID::Dissonance || (id != eSkillID::ShieldHit && skill.GetUnitClass() == eUnitClass::Mage);
		const float bonus = skill.GetPlusSkillDamageFactor() * 100;
		std::string text;
		if (bonus > 0)
			text = Format(Text(byMagic ? "주문력의 {0}%[00FF00](+{1}%)[-]" : "공격력의 {0}%[00FF00](+{1}%)[-]"),
			              percent, ToDecimalPointFormat(bonus, 1));
		else
			text = Format(Text(byMagic ? "주문력의 {0}%" : "공격력의 {0}%"), percent);
		return Labelled(id == eSkillID::Dissonance ? "마법 데미지 흡수량 및 데미지" : "데미지", text);
	}

	// Rapid shots come at a fixed number, which doesn't depend on the level.
	std::string DamageCount() const {
		if (skill.skillID != eSkillID::RapidShot)
			return {};
		return Labelled("공격 횟수", Format(Text("1초 마다 발사, 총 {0}회 발사"), SkillDefinition::rapidShots));
	}

	std::string Duration(std::string_view label = "효과 지속 시간") const {
		// The definition decides whether a time is shown, even when GetDurationTime has one to
		// give.
		if (!definition.showEffectDurationTime)
			return {};
		return Labelled(label, Seconds(skill.GetDurationTime(), 2));
	}

	// The tooltip's form of Duration, naming the time as a stun when that is the skill's first
	// effect.
	std::string SkillDuration() const {
		return Duration(definition.skillEffectType == Effect::Stun ? "스턴 지속 시간" : "효과 지속 시간");
	}

	std::string Piercing() const {
		if (definition.penetrationDamageFactor == 0)
			return {};
		// Grows by the whole increaseValueFactor for each level after the first, where
		// GetDamageFactor adds half. From 0.5 with an increase of 0.02, level 11 gives 0.7, shown
		// as 70%. The artifact's bonus isn't included.
		const float factor =
		    definition.penetrationDamageFactor + definition.increaseValueFactor * float(skill.GetTotalSkillLevel() - 1);
		return Labelled("관통 데미지", Format(Text("공격력의 {0}%"), ToDecimalPointFormat(factor * 100, 1)));
	}

	std::string DamageType() const {
		constexpr const char* names[] = {"", "물리 데미지", "마법 데미지", "힐"};
		// This skill has a fixed text because its damage may be either kind; it is tested first so
		// that its damageType doesn't matter.
		if (skill.skillID == eSkillID::SpikyAura)
			return Labelled("데미지 종류", Text("물리 또는 마법 순수 데미지"));
		return definition.damageType == eDamageType::None
		           ? std::string()
		           : Labelled("데미지 종류", NameIn(names, definition.damageType));
	}

	std::string MaxLevel() const {
		// Zero stands for no limit, the same reading that CanLevelUp uses.
		if (definition.limitLevel == 0)
			return Labelled("최대 레벨", Text("무제한"));
		return Labelled("최대 레벨", Format(Text("500013"), definition.limitLevel));
	}

	std::string Range() const {
		const bool blackHole = skill.skillID == eSkillID::BlackHole;
		// A debuff has no radius line except for BlackHole and ThundClap. DamageInRange makes the
		// same exception, and the two need to agree if a skill is added.
		if (!HasRange() || definition.affectRange == 0 ||
		    (definition.buffType == eBuffType::Debuff && !blackHole && skill.skillID != eSkillID::ThundClap))
			return {};
		return Format("{0}: {1} {2}m", Text("데미지 반경"), Text(blackHole ? "폭발 반경" : "타겟 반경"),
		              definition.affectRange);
	}

	std::string DamageInRange() const {
		const eSkillID id = skill.skillID;
		// Besides the rules of Range, this leaves out Blessing, and it asks for a damage factor
		// rather than a radius, so one line can appear without the other.
		if (!HasRange() || definition.affectRangeDamageFactor == 0 || id == eSkillID::Blessing ||
		    (definition.buffType == eBuffType::Debuff && id != eSkillID::BlackHole && id != eSkillID::ThundClap))
			return {};
		return Labelled("반경 내 데미지", Format(Text("데미지의 {0}%"),
		                                         ToDecimalPointFormat(definition.affectRangeDamageFactor * 100, 1)));
	}

	std::string EffectLine(Effect kind, bool withTitle) const {
		using enum eSkillID;
		const eSkillID id = skill.skillID;
		// IceExplosion is left to Additional, which prints its effect together with the time;
		// without this test the effect would appear twice.
		if (kind == Effect::None || id == IceExplosion)
			return {};
		// Passing false keeps the skill's sentence from being returned in place of an effect.
		const std::string line = skill.GetSkillEffectTypeString(kind, false);
		// These skills get the buff title even when withTitle is false, so a second effect of
		// theirs carries it too.
		if (id == GodShield || id == HolyDefense || id == Clean || id == BloodLust || id == DotHeal)
			return "\r\n" + Text("버프 효과") + " " + line;
		return withTitle ? "\r\n" + Text("스킬 효과") + " " + line : line;
	}

	// The chill of an ice explosion comes on top of its damage.
	std::string Additional() const {
		if (skill.skillID != eSkillID::IceExplosion)
			return {};
		// For the Chilling effect GetSkillEffectValue gives seconds, not a rate, which is why it
		// fills the duration here. It starts at 3 and reaches 4 at level 101 if the maximum allows
		// it.
		return Format("{0}\r\n    - {1}\r\n    - {2}", Text("추가 효과"),
		              skill.GetSkillEffectTypeString(definition.skillEffectType, false),
		              Labelled("효과 지속 시간", Seconds(skill.GetSkillEffectValue(), 2)));
	}

	// One line for each growth in the order of the definition. The heading is dropped when there
	// are none.
	std::string WhenLevelUp() const {
		std::string text = Text("레벨업 시");
		for (const LevelUpIncreaseInfo& growth : definition.levelUpIncreaseInfoList)
			text += "\r\n- " + GrowthLine(growth);
		return definition.levelUpIncreaseInfoList.empty() ? std::string() : text;
	}

private:
	// Piercing is told from the damage factor alone, not from the skill's ID or effect.
	bool IsPiercing() const { return definition.penetrationDamageFactor > 0; }
	// Piercing skills and mixed buffs have no radius, and a pure buff has one only if it heals.
	// Range and DamageInRange both start from this test and then add their own.
	bool HasRange() const {
		return !IsPiercing() && definition.buffType != eBuffType::BuffAndDebuff &&
		       (definition.buffType != eBuffType::Buff || definition.damageType == eDamageType::Heal);
	}

	std::string GrowthLine(const LevelUpIncreaseInfo& growth) const {
		// Plain shows the label alone, InSeconds adds the maximum as it stands, and InPercent
		// passes it through ToPercent. A new growth type needs a row with the form that fits its
		// maxValue.
		enum Form { Plain, InSeconds, InPercent };
		struct Row {
			Up type;
			Form form;
			const char* label;
		};
		static constexpr Row rows[] = {
		    {Up::StunDurationTimeIncrease, InSeconds, "스턴 지속 시간 증가"},
		    {Up::DamageIncrease, Plain, "데미지 증가"},
		    {Up::SkillDurationTimeIncrease, InSeconds, "지속 시간 증가"},
		    {Up::AttackSpeedIncrease, InPercent, "공격 속도 증가"},
		    {Up::AllDamageReduce, InPercent, "모든 데미지 감소"},
		    {Up::AttackPowerReduce, InPercent, "적 공격력 감소"},
		    {Up::HealAmountIncrease, Plain, "힐량 증가"},
		    {Up::HealAmountRateIncrease, InPercent, "힐량 증가"},
		    {Up::HPReduceRate, InPercent, "HP 감소율"},
		    {Up::DamageReflectRate, InPercent, "데미지 감소 및 순수 데미지 반사율"},
		    {Up::HPSteelRate, InPercent, "생명력 착취율"},
		    {Up::HitCriticalRateIncrease, InPercent, "적중, 크리티컬 증가"},
		    {Up::FixedDamage1Increase, InPercent, "남은 적 생명력의 고정 피해"},
		    {Up::MagicDamageIncreaseDurationTimeIncrease, InSeconds, "마법 데미지 피해량 증가 지속 시간 증가"},
		    {Up::EnemyHasteDecreaseDurationTimeIncrease, InSeconds, "적 공격 속도 감소 시간 증가"},
		    {Up::DefenceAndCoolTimeReduce, InPercent, "모든 적군 방어력 감소 및 주문 시간 지연"},
		    {Up::AttackAndDefenceIncrease, InPercent, "모든 아군 공격력, 방어력 증가"},
		    {Up::MagicShieldAndDamageIncrease, Plain, "마법 데미지 흡수량 및 데미지 증가"},
		    {Up::AllyDamageIncreaseEnemyDamageDecrease, InPercent,
		     "아군의 모든 공격 데미지 증가 및 적군의 모든 공격 데미지 감소"},
		    {Up::HitRateAndEvadeIncrease, InPercent, "공격 적중률 및 회피율 증가"},
		    {Up::PhysicsShieldAndCriticalDamageIncrease, InPercent, "물리 데미지 흡수량 증가 및 크리티컬 데미지 증가"},
		    {Up::LifeStealIncrease, InPercent, "생명력 흡수율 증가"},
		};
		// Kept out of the table because its text also needs the level step and the levels left to
		// the next target.
		if (growth.increaseType == Up::TargetCountIncrease)
			return TargetGrowth(growth.maxValue);
		for (const Row& row : rows) {
			if (row.type != growth.increaseType)
				continue;
			const std::string label = Text(row.label);
			if (row.form == Plain)
				return label;
			if (row.form == InSeconds)
				return Format("{0}({1} {2}{3})", label, Text("최대"), growth.maxValue, Text("초"));
			// For this growth maxValue limits only the critical damage. The shield grows through
			// GetDamageFactor, which has no maximum, so the label says which part the number
			// belongs to.
			return Format(
			    "{0}({1} {2}%)", label,
			    Text(row.type == Up::PhysicsShieldAndCriticalDamageIncrease ? "최대 크리티컬 데미지" : "최대"),
			    ToPercent(growth.maxValue, 1));
		}
		return {};
	}

	std::string TargetGrowth(float most) const {
		const int32_t step = skill.GetLevelPerIncreaseTargetCount();
		const int32_t total = skill.GetTotalSkillLevel();
		// Full steps already reached. With a step of 25, level 60 has made two, and 25 * 3 - 60 =
		// 15 levels remain to the next. Starting from one target with a maximum of five, level 100
		// has made four, so the maximum is shown instead.
		const int32_t more = total / step;
		const std::string next = most <= float(definition.targetCount + more)
		                             ? Text("최대")
		                             : Format(Text("다음 타겟수 증가까지 남은 레벨: {0}"),
		                                      Format(Text("500013"), step * (more + 1) - total));
		return Format("{0}({1}), {2}({3})", Text("타겟수 증가"), Format(Text("최대 {0}인"), most),
		              Format(Text("{0}레벨당 타켓 수 1 증가"), step), next);
	}

	// Not const, because GetSkillEffectTypeString is not a const method.
	SkillData& skill;
	const SkillDefinition& definition;
};

} // namespace

// -- Names

std::string SkillData::GetAtlas() const {
	// A passive's picture comes from a shared atlas, and GetIcon then returns the unit's ID as its
	// name in there. The two have to be used together.
	return isHeroPassive ? "heroPassive" : std::string(definition->atlas);
}

std::string SkillData::GetIcon() const {
	if (!isHeroPassive)
		return std::string(definition->icon);
	// The hero's job picks the passive, so a passive skill must have its hero set. A job without
	// an entry gives an empty name.
	const HeroPassiveDefinition* const passive = HeroPassives::Get(hero->GetJob());
	return passive ? passive->unitId : std::string();
}

std::string SkillData::GetSkillName() const {
	if (!isHeroPassive)
		return Util::GetSkillName(skillID);
	const HeroPassiveDefinition* const passive = HeroPassives::Get(hero->GetJob());
	return passive ? passive->Name() : std::string();
}

// Always writes the total level, bonus included and without marking it, where GetTitle shows the
// bonus apart and gives a passive no level.
std::string SkillData::GetSkillNameWithLevel() const {
	return Format("{0}({1}lv)", GetSkillName(), GetTotalSkillLevel());
}

std::string SkillData::GetTitle() const {
	if (isHeroPassive)
		return GetSkillName();
	// With a bonus the total is written and the bonus repeated in green; without one the current
	// level is written as it is.
	if (const int32_t more = GetAdditionalSkillLevel())
		return Format("{0} Lv.{1}[00FF00](+{2})[-]", GetSkillName(), GetTotalSkillLevel(), more);
	return Format("{0} Lv.{1}", GetSkillName(), GetCurrentSkillLevel());
}

// The hero's job comes first, then the caster's own class, and melee if neither is set. Damage
// relies on this to choose between attack power and spell power.
eUnitClass SkillData::GetUnitClass() const {
	return hero ? Util::GetUnitClass(hero->GetJob()) : caster ? caster->GetClass() : eUnitClass::Melee;
}

// -- Descriptions

std::string SkillData::GetPassiveDescription() const {
	// Needs the hero, as the names do. The passive's description is followed by a heading and its
	// Boss text; an unknown job gives an empty string.
	const HeroPassiveDefinition* const passive = HeroPassives::Get(hero->GetJob());
	return passive ? passive->Description() + "\n\n" + Text("패시브 스킬") + "\n" + passive->Boss() : std::string();
}

std::string SkillData::GetShortSkillDescription() {
	// Passives return before SkillTexts is made, here and in the two longer descriptions, since
	// their words come from the hero's job and not from the skill's definition.
	if (isHeroPassive) {
		const HeroPassiveDefinition* const passive = HeroPassives::Get(hero->GetJob());
		return passive ? passive->Description() : std::string();
	}
	const SkillTexts texts(*this);
	return texts.CoolTime() + "    " + texts.Target();
}

// The full description: sentence, properties, effects, then what grows. Empty lines disappear
// through WithLines, which also ends each kept line, so the effects start on a new line.
std::string SkillData::GetSkillDescription() {
	if (isHeroPassive)
		return GetPassiveDescription();
	const SkillTexts texts(*this);
	std::string text = texts.Sentence() + "\r\n\r\n";
	// Sleep has its duration left out of this list, though the tooltip can still show it.
	text += WithLines({texts.Type(), texts.Level(), texts.CoolTime(), texts.Target(), texts.Targeting(), texts.Damage(),
	                   texts.DamageCount(), skillID == eSkillID::Sleep ? std::string() : texts.Duration(),
	                   texts.Piercing(), texts.DamageType(), texts.MaxLevel(), texts.Range(), texts.DamageInRange()});
	// Built ahead of its place because the spacing after the first effect depends on whether there
	// is a second.
	const std::string second = texts.EffectLine(definition->skillEffectType2, false);
	text += texts.EffectLine(definition->skillEffectType, true);
	// The first effect's text has no line break at its end. If no second one follows, the break is
	// added here; otherwise WithLines puts it after the second.
	if (definition->skillEffectType != Effect::None && second.empty())
		text += "\r\n";
	text += WithLines({second});
	// Each block is set off by a break before and after it, and an empty block leaves no gap.
	for (const std::string& block : {texts.Additional(), texts.WhenLevelUp()})
		if (!block.empty())
			text += "\r\n" + block + "\r\n";
	return text;
}

// Breaks go in front of the lines here, so the tooltip ends without one. Unlike the full
// description it gives both effects a title, names a stun's duration as such, and leaves out the
// number of shots and the growth on level up.
std::string SkillData::GetSkillDescriptionForToolTip() {
	if (isHeroPassive)
		return GetPassiveDescription();
	const SkillTexts texts(*this);
	std::string text =
	    texts.Sentence() + "\r\n\r\n" + texts.Type() + "\r\n" + texts.Level() + "\r\n" + texts.CoolTime();
	for (const std::string& line : {texts.Target(), texts.Targeting(), texts.Damage(), texts.Piercing(),
	                                texts.DamageType(), texts.MaxLevel(), texts.SkillDuration(), texts.Range(),
	                                texts.DamageInRange(), texts.EffectLine(definition->skillEffectType, true),
	                                texts.EffectLine(definition->skillEffectType2, true), texts.Additional()})
		if (!line.empty())
			text += "\r\n" + line;
	return text;
}

// -- What an effect does

std::string SkillData::GetSkillEffectTypeString(eSkillEffectType kind, bool getSkillDescIfNone) {
	using enum eSkillEffectType;
	// Here skill is the definition, not the SkillData as in SkillTexts. Values read from it
	// directly don't grow with the level.
	const SkillDefinition& skill = *definition;
	// The pattern is itself the key given to Text, so a change to its wording or line breaks is
	// also a change of key.
	const auto line = [](std::string_view pattern, const auto&... values) { return Format(Text(pattern), values...); };
	const auto seconds = [this](int decimals = 1) { return ToDecimalPointFormat(GetDurationTime(), decimals); };
	// Takes the strength of the skill's first effect, whichever kind is being described. A case
	// that needs another effect's strength must use valueOf.
	const auto value = [this] { return ToPercent(GetSkillEffectValue(), 2); };
	const auto valueOf = [this](eSkillEffectType type) { return ToPercent(GetSkillEffectValue(type), 2); };
	// Shields show the definition's base time, while seconds gives the time grown by level.
	const auto shieldSeconds = [&] { return ToDecimalPointFormat(skill.durationTime, 1); };
	switch (kind) {
	case None:
		// Callers choose whether a skill without an effect answers with its sentence; the
		// descriptions ask for nothing, as they print the sentence already.
		return getSkillDescIfNone ? SkillTexts(*this).Sentence() : std::string();
	case Stun:
		// The time comes from GetDurationTime, not from the effect value, although Stun has a
		// growth of its own there.
		return Format("\r\n - {0}: {1}{2}", Text("스턴 지속 시간"), seconds(2), Text("초"));
	case InvincibleAll:
		return line("\r\n - 모든 데미지 무시");
	case InvinciblePhysics:
		return line("\r\n - 물리 데미지 무시");
	case InvincibleMagic:
		return line("\r\n - 마법 데미지 무시");
	case AllDamageReduce:
		return line("\r\n - {0}초 동안 {1} 활성화\r\n - 물리 피해 및 마법 피해 {2}% 감소", seconds(), GetSkillName(),
		            value());
	case ReduceDamage:
		return line("\r\n - 모든 데미지 {0}% 감소", value());
	case AttackSpeedUp:
		return line("\r\n - 공격 속도 {0}% 증가", value());
	case AttackPowerReduce:
		return line("\r\n - 공격력(주문력) {0}% 감소", value());
	case Chilling:
		// The slowing is read from the definition because the growing value of this effect is its
		// duration, which Additional prints for IceExplosion.
		return line("적 공격 속도 {0}% 감소", ToPercent(skill.skillEffectValue, 2));
	case BloodLust:
		return line("\r\n - 공격 속도 {0}% 증가 및 쿨타임 {0}% 감소", value());
	case DotHeal:
		return line("\r\n - 3초에 걸쳐 체력의 {0}%를 회복", value());
	case Blessing:
		return line("\r\n - {0} 반경 {1}m내 아군들을 {2}초에 걸쳐 {3}초당 체력의 {4}%를 회복", GetSkillName(),
		            skill.affectRange, seconds(), skill.tickTimeToEffect, value());
	case PoisonCloud:
		return line("\r\n - {0}초 동안 독구름 활성화\r\n - 독구름 효과 반경 {1}m내 적 {2}초당 현재 HP의 {3}% 감소({4})",
		            seconds(2), skill.affectRange, skill.tickTimeToEffect, value(),
		            Text("보스 등에는 스킬 효과가 감소합니다."));
	case DamageReflect:
		// One value fills both places marked {2}, the reduction and the reflected share, so they
		// can't differ.
		return line("\r\n - {0}초 동안 {1} 활성화\r\n - 물리 피해 {2}% 감소 및 공격자의 데미지 종류에 따라 물리 또는 "
		            "마법 방어력의 {2}%를 "
		            "데미지로 반사",
		            seconds(), GetSkillName(), value());
	case RageOfBlood:
		// The critical chance is a fixed number of SkillDefinition; only the share returned as
		// health follows the level.
		return line("\r\n - {0}초 동안 체력 {1} 활성화\r\n - 크리티컬 확률 {2}% 증가\r\n - 단일 타켓 공격 시 데미지의 "
		            "{3}% 생명력으로 회복",
		            seconds(2), GetSkillName(), ToPercent(SkillDefinition::rageCritical, 0), value());
	case Gigantic:
		// Health, toughness and damage reduction are all the same value, written with different
		// precision.
		return Format(
		    "{0}\r\n - {1}: {2}%",
		    line("\r\n - {0}초 동안 체력 및 강인함 {1}% 증가", seconds(), ToPercent(GetSkillEffectValue(), 1)),
		    Text("모든 데미지 감소"), value());
	case HPSteel:
		return line("\r\n - 생명력 {0}% 착취", value());
	case LastHit:
		return line("\r\n - 생명력 {0}% 이하인 적 공격 시 2배 데미지", value());
	case HitCritical:
		return line("\r\n - {0}초 동안 {1} 활성화\r\n - 적중, 크리티컬율 {2}% 증가", seconds(), GetSkillName(),
		            value());
	case IgnoreArmor:
		return line("\r\n - 적의 방어력 {0}% 무시", value());
	case FixedDamage1:
		return Format("\r\n - {0}", line("남은 적 생명력의 {0}% 고정 피해", value()));
	case HitRateReduce:
		// Reads the second effect's value, so this case and the next suit skills that carry the
		// reduction in second place.
		return line("\r\n - {0}초 동안 적 적중도 {1}% 감소", seconds(), valueOf(skill.skillEffectType2));
	case ToughRateReduce:
		return line("\r\n - {0}초 동안 적 강인함 {1}% 감소", seconds(), valueOf(skill.skillEffectType2));
	case HealEffectRateReduce:
		return line("\r\n - {0}초 동안 적 치유 효과 {1}% 감소", seconds(), value());
	case MagicDamageRateIncrease:
		// The rate is fixed and the time grows: 3 seconds plus 0.04 for each level after the
		// first, so 5 at level 51 if the maximum allows it.
		return Format("\r\n - {0}: {1}%\r\n - {2}", Text("마법 데미지 피해량 증가"),
		              ToPercent(skill.skillEffectValue, 1),
		              line("마법 데미지 피해량 증가 지속 시간: {0}초", ToDecimalPointFormat(GetSkillEffectValue(), 2)));
	case DefenceAndCoolTimeReduce:
		return line("\r\n - {0}초 동안 모든 적 방어력 {1}% 감소 및 주문 시간 {1}% 지연", seconds(2), value());
	case InterruptSkillCasting:
		return line("\r\n - 타겟 반경 {0}m내 모든 적들에게 데미지, 피해 입은 적 최대 {1}초간 스킬 시전 방해",
		            skill.affectRange, seconds());
	case AttackAndDefenceIncrease:
		// The shorter stun is a fixed text; only the attack and defence share comes from the
		// effect value.
		return Format("{0}, {1}",
		              line("\r\n - {0}초 동안 모든 아군 공격력 {1}% 및 방어력 {1}% 증가", seconds(), value()),
		              Text("스턴 지속 시간 50% 감소"));
	case FirseHorse:
		// This stun has a set length and ignores the skill's duration and level.
		return line("\r\n - 피해 입은 적 {0}초간 스턴", SkillDefinition::fireHorseStun);
	case ArrowRain:
		return line("\r\n - {0}초 동안 화살비 활성화\r\n - 화살비 효과 반경 {1}m내 적 {0}초에 걸쳐 {2}초당 데미지",
		            seconds(2), skill.affectRange, skill.tickTimeToEffect);
	case MagicShield:
		// The amount absorbed is the skill's damage, so it follows the caster's attack and the
		// damage factor. Without a caster GetDamage gives 1.
		return line("\r\n - 랜덤한 아군에게 {0}초 동안 {1}의 마법 데미지를 흡수하는 마법 보호막을 생성, 보호막 효과가 "
		            "끝나면 남은 "
		            "쉴드량의 {2}%를 체력으로 회복",
		            shieldSeconds(), ToAbbFormat(GetDamage()), ShieldHeal());
	case AllyAllDamageIncreaseEnemyAllDamageDecrease:
		return line("\r\n - {0}초 동안 아군의 모든 공격 데미지 {1}% 증가 및 적들의 모든 공격 데미지 {1}% 감소",
		            seconds(), value());
	case PhysicsShieldAndCriticalDamage:
		// Two growths meet here: the shield's size comes from GetDamage and the critical damage
		// from the effect value.
		return line("\r\n - {0}초 동안 {1}의 물리 데미지를 흡수하는 물리 보호막 생성, 보호막 효과가 끝나면 남은 "
		            "쉴드량의 {2}%를 체력으로 회복 "
		            "및 크리티컬 데미지 {3}% 증가",
		            shieldSeconds(), ToAbbFormat(GetDamage()), ShieldHeal(), value());
	case HitRateAndEvade:
		return line("\r\n - {0}초 동안 아군의 공격 적중률 {1}% 증가 및 회피율 {1}% 증가", seconds(), value());
	case MinorHealBuff:
		// This kind has no growth in the table, so valueOf returns a fixed number: the first value
		// if it is the skill's first effect, otherwise the second. The case below works the same
		// way.
		return line("\r\n - {0}초 동안 아군 상태 이상 저항력 {1}% 증가", seconds(), valueOf(kind));
	case LightExplosionHitRateDebuff:
		return line("\r\n - {0}초 동안 적 적중도 및 회피율 {1}% 감소", seconds(), valueOf(kind));
	default:
		// A kind without a text gives an empty string.
		return {};
	}
}
