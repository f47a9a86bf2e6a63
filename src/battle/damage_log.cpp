/*
 * Builds a readable account of a hit or heal as lines of localized text on a copy of its
 * DamageInfo, then passes that copy to the open logs. Begin puts the copy at info.log if a log
 * wants it; the other public functions return at once while that is null, so Begin has to come
 * first. StartHit or StartHeal writes the heading, later calls append to detailInfoList in the
 * order they come, and an End function fills in the summary and hands the record over. Steps of a
 * fixed form take their wording from a table, the others word themselves.
 */
#include "battle/damage_log.h"

#include "battle/battle_state.h"
#include "battle/bullet_info.h"
#include "battle/damage_info.h"
#include "battle/dps_log_manager.h"
#include "battle/unit.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "heroes/skill_definition.h"
#include "heroes/user_character_info.h"
#include "items/item_abilities.h"

#include <algorithm>

using namespace ExtensionMethods;
using enum eStatType;
using Effect = eSkillEffectType;

namespace {

// The values of a text by letters: before, share (what changes it), after, rest, total of the last two; name and
// description of the effect that does it; the skill's own Name and Description.
struct Part {
	// The position of a letter is the number of its placeholder: in "dbsa" the description fills
	// {0} and the value before fills {1}. Five letters are the limit, since Write has room for
	// five texts.
	const char* values = "";
	const char* text = nullptr; // nothing: the value alone
	// Wording for magic damage. Left null, text serves both kinds.
	const char* ofMagic = nullptr;
};

// The parts are joined by arrows. From the second on, a part without values ends the line, so a
// text that takes no values can stand only in first place.
struct Line {
	DamageStep step;
	Part parts[3];
};

// Step searches this table without a check for a miss, so each DamageStep needs an entry. A new
// step has to be added to the enum and here together. The order of entries doesn't matter.
constexpr Line lines[] = {
    {DamageStep::Poison, {{"NDbsa", "[{0} 적용] 스킬 효과: {1}, 생명력 {2}의 {3}% 데미지 = 데미지 {4}"}}},
    {DamageStep::WeakAttacker,
     {{"dbsa", "[데미지 감소 디버프 적용] 디버프 내용: {0} -> 데미지 {1}의 {2}% 감소 = 데미지 {3}"}}},
    {DamageStep::StrongAttacker,
     {{"dbsa", "[데미지 증가 버프 적용] 버프 효과: {0}, 데미지 {1}의 {2}% 증가 = 데미지 {3}"}}},
    {DamageStep::LongBattle, {{"", "전투 시간에 따른 데미지 증가 적용"}, {"bs", "데미지({0}) {1}% 증가"}, {"a"}}},
    {DamageStep::LastHit, {{"n", "{0} 효과 적용"}, {"bs", "데미지({0}) {1}% 증가"}, {"a"}}},
    {DamageStep::LessDefence,
     {{"dbsa", "[방어력 감소 디버프 적용] 디버프 효과: {0}, 방어력 {1}의 {2}% 감소 = 방어력 {3}"}}},
    {DamageStep::MoreDefence,
     {{"dbsa", "[방어력 증가 버프 적용] 버프 효과: {0}, 방어력 {1}의 {2}% 증가 = 방어력 {3}"}}},
    {DamageStep::IgnoredDefence,
     {{"bsa", "[방어력 무시 적용] 내 물리 방어력 {0}의 {1}% 무시 = 내 물리 방어력 {2}",
       "[방어력 무시 적용] 내 마법 방어력 {0}의 {1}% 무시 = 내 마법 방어력 {2}"}}},
    {DamageStep::MoreMagicDamage,
     {{"bsda", "[마법 데미지 증가 디버프 적용] 마법 데미지 {0}의 {1}% 증가({2}) = 데미지 {3}"}}},
    {DamageStep::Critical, {{"b", "[적 크리티컬율 계산] 적 크리티컬 스텟 확률 {0}%"}}},
    {DamageStep::CriticalByEffect,
     {{"bnsda", "[적 크리티컬 버프 적용] 크리티컬 스텟 확률 {0}% + {1} {2}%({3}) = {4}%"}}},
    {DamageStep::MoreTough,
     {{"dbsa", "[버프로 인한 강인함 증가 적용] 버프 내용: {0} -> 내 강인함 {1}% + {2}% = {3}%"}}},
    {DamageStep::LessTough,
     {{"dbsa", "[디버프로 인한 강인함 감소 적용] 버프 내용: {0} -> 내 강인함 {1}% - {2}% = {3}%"}}},
    {DamageStep::CriticalAgainstTough,
     {{"bsa", "[적 크리티컬율 계산] 적 크리티컬 확률 {0}% - 내 강인함 확률 {1}% = {2}%"}}},
    {DamageStep::CriticalHit, {{"", "크리티컬 적용"}}},
    {DamageStep::NoCriticalHit, {{"", "크리티컬 미적용"}}},
    {DamageStep::CriticalDamageByEffect,
     {{"bnsda", "[적 크리티컬 데미지 버프 적용] 크리티컬 데미지 스텟 {0}% + {1} {2}%({3}) = {4}%"}}},
    {DamageStep::CriticalDamage, {{"", "크리티컬 데미지 적용"}, {"bs", "데미지 {0}의 {1}% 증가"}, {"a"}}},
    {DamageStep::ReductionByEffect,
     {{"bnsda", "[물리 데미지 감소율 계산] 물리 데미지 감소 스텟 확률 {0}% + {1} {2}%({3}) = {4}%",
       "[마법 데미지 감소율 계산] 마법 데미지 감소 스텟 확률 {0}% + {1} {2}%({3}) = {4}%"}}},
    {DamageStep::Reduction,
     {{"bsa", "[물리 데미지 감소 적용] 물리 데미지 {0}의 {1}% 감소 = 데미지 {2}",
       "[마법 데미지 감소 적용] 마법 데미지 {0}의 {1}% 감소 = 데미지 {2}"}}},
    {DamageStep::Fixed,
     {{"bsart", "[고정 데미지 계산] 현재 생명력 {0}의 {1}% 데미지 증가 -> 데미지 {2} + 고정 데미지 {3} = {4}"}}},
    {DamageStep::Shared,
     {{"bsa", "[영광의 서약 데미지 계산] 모든 데미지 {0}의 {1}%를 성기사와 나눔 = 최종 데미지: {2}"}}},
    {DamageStep::LeastOfHP,
     {{"bsa", "[최소 데미지 조정] 최소 데미지({0})가 내 생명력({1})을 초과해 데미지 조정 -> 데미지 = {2}"}}},
    {DamageStep::MostOfHP,
     {{"bsa", "[최대 데미지 조정] 데미지({0})가 내 생명력({1})을 초과해 데미지 조정 -> 데미지 = {2}"}}},
    {DamageStep::Shield,
     {{"bsar",
       "[물리 데미지 흡수 쉴드 적용] 데미지 {0} - 보유 물리 데미지 흡수 쉴드량 {1} = 데미지: {2}, 남은 쉴드량: {3}",
       "[마법 데미지 흡수 쉴드 적용] 데미지 {0} - 보유 마법 데미지 흡수 쉴드량 {1} = 데미지: {2}, 남은 쉴드량: {3}"}}},
    {DamageStep::ShieldGone,
     {{"", "데미지 초과로 물리 데미지 흡수 쉴드 해제", "데미지 초과로 마법 데미지 흡수 쉴드 해제"}}},
    {DamageStep::LessHeal, {{"ndbsa", "[{0}] 스킬 효과 적용({1}) -> 힐량: {2}의 {3}% -> {4}"}}},
    {DamageStep::HealOfMissing, {{"bsa", "[힐량 조정] -> 힐량 {0}이 최대 가능 힐량 {1}을 초과해 힐량 조정 -> {2}"}}},
};

// As many decimals as it has, up to a limit.
std::string ToShort(double value, int decimals) {
	// Needs a decimal point in the text: without one, the zeros of a whole number such as 100
	// would be cut off below.
	std::string text = Util::DecimalText(value, decimals);
	// "12.50" becomes "12.5", and "12.00" becomes "12.", which then loses its point as well.
	text.erase(text.find_last_not_of('0') + 1);
	if (text.ends_with('.'))
		text.pop_back();
	return text;
}

// Takes a fraction, so 0.125 gives "12.5". The percent sign is left to the wording around it.
std::string Percent(float share) {
	return ToShort(double(share) * 100, 2);
}

// The type that the caller gave to StepValue decides the form: an int64_t shows as an amount, a
// float as a percentage.
std::string ToText(const StepValue& value) {
	return value.isAmount ? ToWithAbbFormat(value.amount) : Percent(value.share);
}

bool IsMagic(const DamageInfo& info) {
	return info.damageType == eDamageType::MagicDamage;
}

// Whatever isn't magic damage is called physical here.
std::string KindOf(const DamageInfo& info) {
	return Locale::Text(IsMagic(info) ? "마법 데미지" : "물리 데미지");
}

// Looks the effect up at the moment of writing, so a step has to be logged while the effect is
// still on its carrier. Without a carrier or the effect the name is empty, and the line is written
// all the same.
std::string NameOf(const Unit* carrier, Effect effect) {
	const std::shared_ptr<const BulletInfo> found = carrier ? carrier->FindEffect(effect) : nullptr;
	return found ? found->skillName : std::string();
}

std::string DescriptionOf(const Unit* carrier, Effect effect) {
	const std::shared_ptr<const BulletInfo> found = carrier ? carrier->FindEffect(effect) : nullptr;
	return found ? found->skillEffectDesc : std::string();
}

// Small n and d ask the unit that carries the effect; capital N and D ask the record, which has
// the texts of the skill behind the hit.
std::string GetValue(char letter, const DamageInfo& info, const StepValues& values) {
	switch (letter) {
	case 'b':
		return ToText(values.before);
	case 's':
		return ToText(values.by);
	case 'a':
		return ToText(values.after);
	case 'r':
		return ToText(values.rest);
	// Adds the two amounts without overflow: after 1000 and rest 50 give 1050. Both must be
	// amounts, since a share leaves the amount field at 0.
	case 't':
		return ToText(Util::SaturatedAdd(values.after.amount, values.rest.amount));
	case 'n':
		return NameOf(values.carrier, values.effect);
	case 'd':
		return DescriptionOf(values.carrier, values.effect);
	case 'N':
		return info.log->skillName;
	// Meant for D, but another unknown letter would end up here too.
	default:
		return info.log->skillEffectDesc;
	}
}

std::string Write(const Part& part, const DamageInfo& info, const StepValues& values) {
	// Places without a letter stay empty, so Format can be given all five whatever the wording
	// uses.
	std::array<std::string, 5> texts;
	std::transform(part.values, part.values + std::strlen(part.values), texts.begin(),
	               [&](char letter) { return GetValue(letter, info, values); });
	// A part such as {"a"} has no wording and yields just its first value.
	if (!part.text)
		return texts[0];
	const char* const text = part.ofMagic && IsMagic(info) ? part.ofMagic : part.text;
	return Format(Locale::Text(text), texts[0], texts[1], texts[2], texts[3], texts[4]);
}

template<class... Values>
std::string Text(std::string_view korean, const Values&... values) {
	return Format(Locale::Text(korean), values...);
}

// The caller must have checked info.log. The DamageInfo is const here, but the record behind its
// pointer can still be changed.
template<class... Values>
void Add(const DamageInfo& info, std::string_view korean, const Values&... values) {
	info.log->detailInfoList.push_back(Text(korean, values...));
}

// AddLog tests the kind again. A record made because evasions are wanted is thus dropped if the
// hit lands and hits aren't wanted.
void Hand(const DamageInfo& info) {
	DPSLogManager::Instance().AddLog(info.log);
}

} // namespace

// Decides whether this hit or heal gets a record, and fills in what is known before the sum
// starts.
void DamageLog::Begin(DamageInfo& info) {
	using enum eDamageInfoType;
	const DPSLogManager& logs = DPSLogManager::Instance();
	const bool heals = info.damageType == eDamageType::Heal;
	// A hit can still turn out to be evaded, so a wish for either kind is reason enough for a
	// record. Heals for clearing a stage get none, even when heals are wanted.
	if (heals ? !logs.NeedToAddLog(Healed) || info.skillEffectType == Effect::HPRecoveryWhenStageClear
	          : !logs.NeedToAddLog(Damaged) && !logs.NeedToAddLog(Evaded))
		return;
	// A copy, so later changes to info don't reach the record. What the End functions report has
	// to be written to it explicitly.
	info.log = std::make_shared<DamageInfo>(info);
	// Provisional for a hit: EndEvaded changes it once the outcome is known.
	info.log->damageInfoType = heals ? Healed : Damaged;
	if (info.cause) {
		info.log->skillName = info.cause->skillName;
		info.log->skillEffectDesc = info.cause->skillEffectDesc;
	}
	info.log->SetInitInfo();
	// Stands as the HP after the hit unless EndHit or EndHeal replaces it; a hit that is evaded or
	// absorbed keeps it.
	info.log->defenderUpdatedHP = info.log->targetInfo.curHP;
}

// Writes one line of the table. Only the values that the letters of that step name are read, so
// the caller may leave the others at their defaults.
void DamageLog::Step(const DamageInfo& info, DamageStep step, const StepValues& values) {
	if (!info.log)
		return;
	const Line& line =
	    *std::find_if(std::begin(lines), std::end(lines), [&](const Line& one) { return one.step == step; });
	std::string text = Write(line.parts[0], info, values);
	// LongBattle, for one, becomes its title, then the damage before with the share, then the
	// damage after, with arrows between them.
	for (size_t i = 1; i < std::size(line.parts) && *line.parts[i].values; i++)
		text += " -> " + Write(line.parts[i], info, values);
	info.log->detailInfoList.push_back(std::move(text));
}

// -- How a hit begins

// The attack of an unsplashed hit, with what strengthens and weakens it.
static void AddInitDamage(const DamageInfo& info) {
	const Unit& attacker = *info.attacker;
	// Starts from the attack stat and repeats the sum for display, so the figures in these lines
	// don't come from info.damage.
	int64_t attack = attacker.GetJustStatLongValue(Attack);
	// Writes one change and carries its result into the next, so the changes multiply. An attack
	// of 1000 with 0.5 more becomes 1500, with 0.25 less 1125, and with a skill factor of 2 it
	// ends at 2250.
	const auto change = [&](std::string_view korean, float share, float factor) {
		const int64_t after = Util::ToLong(factor * float(attack));
		Add(info, korean, ToWithAbbFormat(attack), Percent(share), ToWithAbbFormat(after));
		attack = after;
	};
	constexpr std::string_view more = "공격자 공격력 {0}의 {1}% 증가 = {2}",
	                           less = "공격자 공격력 {0}의 {1}% 감소 = {2}";

	Add(info,
	    "참고: 전투 시간에 따른 공격력(주문력) 증가 버프가 적용되는 플레이어간 전투 등에서는 영웅 정보 보기에 표시되는 "
	    "공격력과 시작 공격력이 다를 수 있습니다.");
	// A plain attack has neither a skill name in its heading nor the skill factor at the end.
	const bool skill = info.skillID != eSkillID::None;
	if (skill)
		Add(info, "[{0}]에 의한 데미지 계산 시작({1}), 시작 공격력: {2}", info.log->skillName, KindOf(info),
		    ToWithAbbFormat(attack));
	else
		Add(info, "공격에 의한 {0} 계산 시작, 시작 공격력: {1}", KindOf(info), ToWithAbbFormat(attack));
	// Raised before it is lowered, and each effect only if its value is above 0; otherwise its
	// lines are left out.
	if (const float share = attacker.GetEffectValue(Effect::AttackAndDefenceIncrease); share > 0) {
		Add(info, "[공격자의 공격력 증가 버프 적용] {0}, 내용: {1}",
		    NameOf(&attacker, Effect::AttackAndDefenceIncrease),
		    DescriptionOf(&attacker, Effect::AttackAndDefenceIncrease));
		change(more, share, 1 + share);
	}
	if (const float share = attacker.GetEffectValue(Effect::AttackPowerReduce); share > 0) {
		Add(info, "[공격자의 공격력 감소 버프 적용] {0}, 내용: {1}", NameOf(&attacker, Effect::AttackPowerReduce),
		    DescriptionOf(&attacker, Effect::AttackPowerReduce));
		change(less, share, 1 - share);
	}
	if (!skill)
		return;
	// The factor is told as a distance from 1: 0.75 reads as 25% less, 1.5 as 50% more, and
	// exactly 1 as 0% more.
	const bool weaker = info.damageFactor < 1;
	const float share = weaker ? 1 - info.damageFactor : info.damageFactor - 1;
	Add(info,
	    weaker ? "[스킬 효과 적용] {0}, 내용: {1}(공격력/주문력의 {2}% 감소)"
	           : "[스킬 효과 적용] {0}, 내용: {1}(공격력/주문력의 {2}% 증가)",
	    info.log->skillName, info.log->skillEffectDesc, Percent(share));
	// The text shows the share, but the sum takes the whole factor.
	change(weaker ? less : more, share, info.damageFactor);
}

// Picks the heading by what caused the hit. The first case that fits wins, so their order matters.
// The figure before is info.damage, the one after is the argument.
void DamageLog::StartHit(const DamageInfo& info, int64_t damage) {
	if (!info.log)
		return;
	const std::string kind = KindOf(info), before = ToWithAbbFormat(info.damage), after = ToWithAbbFormat(damage);
	// Needs an attacker for each recorded hit, whichever case follows.
	const Unit& attacker = *info.attacker;
	const std::string splash = Percent(info.splashRate);
	if (info.skillID != eSkillID::None) {
		// Within a skill, a splash shows its share of the damage, and a poison cloud gets a bare
		// heading without figures. The rest explain the attack from its stat.
		if (info.splashDamageType == eSplashDamageType::SkillSplash)
			Add(info, "[{0}]에 의한 범위 데미지 계산 시작({1}) -> 데미지 {2}의 {3}% = {4}", info.log->skillName, kind,
			    before, splash, after);
		else if (info.skillEffectType == Effect::PoisonCloud)
			Add(info, "[{0}]에 의한 데미지 계산 시작({1})", info.log->skillName, kind);
		else
			AddInitDamage(info);
	} else if (info.skillEffectType == Effect::DamageReflect) {
		// For thrown back damage the wording presents info.damage as the defence, of which
		// skillEffectValue is the share returned.
		Add(info, "[{0}] 반사 데미지 계산 시작, 스킬 효과: {1}, 데미지: {2} = {3}", info.log->skillName,
		    info.log->skillEffectDesc,
		    Text("{0} {1}의 {2}%", Locale::Text(IsMagic(info) ? "마법 방어력" : "물리 방어력"), before,
		         Percent(info.skillEffectValue)),
		    after);
	} else if (info.isPiercing && info.isNormalAttack) {
		// Tested before the splash types, so a piercing normal attack is told as piercing even if
		// it also has a splash type.
		Add(info, "공격에 의한 무기 마법 부여 피어싱 데미지 계산 시작({0}) -> {1} -> 데미지 {2}의 {3}% 증가 = {4}",
		    kind, attacker.GetWeaponAbilityDesc(), before, Percent(info.piercingIncreaseDamageFactor), after);
	} else if (info.splashDamageType == eSplashDamageType::SwordSplash) {
		Add(info, "공격에 의한 무기 마법 부여 스플래쉬 데미지 계산 시작({0}) -> {1} -> {2}", kind,
		    attacker.GetWeaponAbilityDesc(), Text("데미지 {0}의 {1}% 증가 = {2}", before, splash, after));
	} else if (info.splashDamageType == eSplashDamageType::AttackSplash) {
		Add(info, "공격에 의한 스플래쉬 데미지 계산 시작({0}) -> {1} -> 데미지 {2}의 {3}% 증가 = {4}", kind,
		    attacker.GetWeaponAbilityDesc(), before, splash, after);
	} else {
		AddInitDamage(info);
	}
}

// Works out both chances again to explain them. The outcome isn't decided here but comes in as
// evaded, and the last line reports it as given.
void DamageLog::Evasion(const DamageInfo& info, const Unit& victim, bool evaded) {
	if (!info.log)
		return;
	// Adds or takes away one effect, depending on sign, and writes the chance before and after. An
	// effect without a positive value leaves both the chance and the log alone.
	const auto change = [&](std::string_view korean, const Unit& carrier, Effect effect, float& chance, float sign) {
		const float value = carrier.GetEffectValue(effect);
		if (value <= 0)
			return;
		// Keeps the old chance for the text while the new one goes back through the reference: 0.1
		// with 0.05 added prints 10, 5 and 15.
		const float before = std::exchange(chance, chance + sign * value);
		Add(info, korean, Percent(before), NameOf(&carrier, effect), Percent(value), DescriptionOf(&carrier, effect),
		    Percent(chance));
	};
	const Unit& attacker = *info.attacker;
	float evade = victim.GetStatFloatValue(Evade, false);
	change("[회피율 증가 버프 적용] 회피율 확률 {0}% + {1} {2}%({3}) = {4}%", victim, Effect::HitRateAndEvade, evade,
	       1);
	// The same effect lowers evasion on the victim here and accuracy on the attacker further down.
	change("[회피율 감소 디버프 적용] 회피율 확률 {0}% - {1} {2}%({3}) = {4}%", victim,
	       Effect::LightExplosionHitRateDebuff, evade, -1);
	float hit = attacker.GetStatFloatValue(Hit, false);
	for (const Effect effect : {Effect::HitRateAndEvade, Effect::HitCritical})
		change("[적 적중율 증가 버프 적용] 적중 스텟 확률 {0}% + {1} {2}%({3}) = {4}%", attacker, effect, hit, 1);
	for (const Effect effect : {Effect::HitRateReduce, Effect::LightExplosionHitRateDebuff})
		change("[적 적중율 감소 버프 적용] 적중 스텟 확률 {0}% - {1} {2}%({3}) = {4}%", attacker, effect, hit, -1);

	const float limit = victim.GetLimitSkillValue(Evade);
	// Both sides are limited before the subtraction. With an evasion of 0.9, a limit of 0.8 and a
	// hit chance of 0.3 the result is 0.5, not 0.6.
	evade = std::clamp(evade, 0.0f, limit);
	hit = std::clamp(hit, 0.0f, victim.GetLimitSkillValue(Hit));
	// More accuracy than evasion gives 0 instead of a negative chance.
	const float chance = std::clamp(evade - hit, 0.0f, limit);
	Add(info, "[내 회피율 계산] 내 회피 확률 {0}% - 상대 적중률 {1}% = {2}%", Percent(evade), Percent(hit),
	    Percent(chance));
	// The chance is already held to the limit, so this line can appear only when the limit itself
	// is above 0.8.
	if (chance > 0.8f)
		Add(info, "[최대 회피율 조정] 내 회피 확률 {0}%을 최대 회피 확률인 {1}%로 조정", Percent(chance), 80);
	Add(info, evaded ? "공격 회피 성공" : "회피 실패");
}

// -- The sum

void DamageLog::Reflected(const DamageInfo& info, int64_t damage) {
	if (info.log)
		Add(info, "{0} 데미지를 {1}로 적용", ToWithAbbFormat(damage),
		    Locale::Text(IsMagic(info) ? "순수 마법 데미지" : "순수 물리 데미지"));
}

// First shows the full subtraction, then a correction if the defence exceeds most, the largest
// amount it may take off. Damage 1000, defence 900 and most 800 read as 100, then corrected to
// 200; a defence of 300 reads as 700 with no second line.
void DamageLog::Defence(const DamageInfo& info, int64_t damage, int64_t defence, int64_t most) {
	if (!info.log)
		return;
	const std::string before = ToWithAbbFormat(damage), armour = ToWithAbbFormat(defence);
	// A defence above the damage shows 0, not a negative number.
	const std::string after = ToWithAbbFormat(std::max<int64_t>(damage - defence, 0));
	info.log->detailInfoList.push_back(
	    Format("{0} ({1})",
	           Text(IsMagic(info) ? "[마법 방어력으로 데미지 차감] 데미지 {0} - 내 마법 방어력 {1} = 데미지 {2}"
	                              : "[물리 방어력으로 데미지 차감] 데미지 {0} - 내 물리 방어력 {1} = 데미지 {2}",
	                before, armour, after),
	           Text("최대 차감률 = 데미지의 {0}%", 80)));
	// The 80 above is only text; the limit that counts here is the one the caller passes in.
	if (most < defence)
		Add(info,
		    "[데미지 조정] 방어력{0}이 최대 차감 가능값({1})을 초과해 데미지({2}) 조정 -> 원래 데미지 {3} - 최대 "
		    "차감값 {4} "
		    "-> {5}",
		    armour, ToWithAbbFormat(most), after, before, ToWithAbbFormat(most), ToWithAbbFormat(damage - most));
}

// A result below the least damage means that the remaining HP was smaller still. Least 50 with
// result 30 is told as cut to the HP; least 50 with result 50 is told as raised from damage.
void DamageLog::LeastDamage(const DamageInfo& info, int64_t damage, int64_t least, int64_t result) {
	if (!info.log)
		return;
	if (least > result)
		Step(info, DamageStep::LeastOfHP, {.before = least, .by = result, .after = result});
	else
		Add(info, "[최소 데미지 조정] 데미지({0})가 최소 데미지({1})보다 작아 최소 데미지({2})로 조정 -> 데미지 = {3}",
		    ToWithAbbFormat(damage), ToWithAbbFormat(least), Text("생명력의 {0}%", 5), ToWithAbbFormat(result));
}

void DamageLog::Passive(const DamageInfo& info, std::string_view names, std::string_view operation, double before,
                        double after) {
	// Plain numbers with up to three decimals, not percentages. The names are printed as they
	// come, while the operation is translated.
	if (info.log)
		Add(info, "[패시브] {0} · {1}: {2} → {3}", names, Locale::Text(operation), ToShort(float(before), 3),
		    ToShort(float(after), 3));
}

// -- Heals

// How items with a chance to heal explain themselves.
static std::string GetItemHealDescription(const DamageInfo& info) {
	using enum eItemSpecialAbility;
	// The item belongs to whoever was hit for the one ability and to whoever struck for the other,
	// so its chance is read from that side.
	const bool whenDamaged = info.itemSpecialAbility == HPRecoveryWhenDamaged;
	const Unit& owner = whenDamaged ? *info.target : *info.attacker;
	// A unit without characterInfo shows a chance of 0.
	const float chance =
	    owner.characterInfo ? owner.characterInfo->GetItemSpecialAbilityRate(info.itemSpecialAbility) : 0;
	std::string text = Locale::Text(whenDamaged ? "피해를 입을 시 {0}% 확률로 내 남은 생명력의 {1}% 회복(회복 확률 및 "
	                                              "회복량 각각 최대 {2} 제한)"
	                                            : "공격 시 {0}% 확률로 데미지의 {1}% 회복");
	// Has to happen before the values go in: afterwards it would also strip the percent sign
	// inside the last argument.
	std::erase(text, '%');
	return Format(text, ToPercentageFormat(chance, 1), ToPercentageFormat(info.skillEffectValue, 1), "[00FF00]10%[-]");
}

// Tells what the heal was based on, at which rate, and what came of it. Serves both the detailed
// line and the short summary, which differ in the function that writes the amounts.
static std::string GetHealDetail(const DamageInfo& info, int64_t heal, std::string (*write)(int64_t)) {
	const std::string amount = write(heal), rate = Percent(info.skillEffectValue);
	const auto from = [&](std::string_view korean, int64_t of) {
		return Format("{0}: {1} -> {2}", Locale::Text("힐량"), Text(korean, write(of), rate), amount);
	};
	switch (info.healType) {
	case eHealType::BasedOnSpellPower:
		return from("시전자 주문력 {0}의 {1}% 힐링", info.healAmount);
	case eHealType::BasedOnMyMaxHP:
		return Format("{0}, {1}", Locale::Text("스테이지 클리어로 힐링"),
		              from("내 최대 생명력 {0}의 {1}% 힐링", info.attackerInfo.maxHP));
	case eHealType::BasedOnTargetMaxHP:
		return from("대상자 최대 생명력 {0}의 {1}% 힐링", info.targetInfo.maxHP);
	case eHealType::BasedOnDamage:
		return from("데미지 {0}의 {1}% 힐링", info.damage);
	case eHealType::BasedOnTargetCurHP:
		return from("적 남은 생명력 {0}의 {1}% 착취", info.targetInfo.curHP);
	// Reads the same field as the case before it; only the wording says whose HP it is.
	case eHealType::BasedOnMyCurHP:
		return from("내 남은 생명력 {0}의 {1}% 힐링", info.targetInfo.curHP);
	// In this case skillEffectValue holds the shield amount that was left, not a share, so the
	// rate worked out above isn't used and the fixed share shieldHeal takes its place.
	case eHealType::BasedOnShieldRemainAmount:
		return Text("{0}의 쉴드 유지 시간 종료 후 남은 쉴드량 {1}의 {2}% 힐링 -> {3}", info.skillName,
		            write(Util::ToLong(info.skillEffectValue)), ToPercent(SkillDefinition::shieldHeal, 0), amount);
	}
	// Other heal types get an empty text, which the callers still store.
	return {};
}

// This and the next function give the two number formats the plain signature that GetHealDetail
// takes as a pointer.
static std::string WriteLong(int64_t amount) {
	return ToWithAbbFormat(amount);
}

static std::string WritePlain(int64_t amount) {
	return ToAbbFormat(amount);
}

void DamageLog::StartHeal(const DamageInfo& info) {
	using enum eItemSpecialAbility;
	if (!info.log)
		return;
	const bool whenAttack = info.itemSpecialAbility == HPRecoveryWhenAttack;
	// Heals that don't come from these two item abilities need just the name of their skill.
	if (!whenAttack && info.itemSpecialAbility != HPRecoveryWhenDamaged) {
		Add(info, "{0}에 의한 힐링 계산 시작", info.log->skillName);
		return;
	}
	// Replaces the description that Begin took from the cause, and must precede the line below
	// that prints it.
	info.log->skillEffectDesc = GetItemHealDescription(info);
	Add(info, "[{0}] 힐링 계산 시작",
	    Locale::Text(whenAttack ? "공격 시 데미지 기반 회복" : "피해 받을 시 남은 생명력 기반 회복"));
	Add(info, whenAttack ? "레이드 무기 추가 효과 내용: {0}" : "레이드 방어구 추가 효과 내용: {0}",
	    info.log->skillEffectDesc);
}

// Passes the record instead of info, so the figures are the ones copied in Begin.
void DamageLog::HealAmount(const DamageInfo& info, int64_t heal) {
	if (info.log)
		info.log->detailInfoList.push_back(GetHealDetail(*info.log, heal, &WriteLong));
}

// Shows the cap only if it was exceeded. The same rate is printed for the share of the damage and
// for the cap: at 10%, damage 5000 and stamina 2000 read as a heal of 500 cut to 200.
void DamageLog::LifeSteal(const DamageInfo& info, int64_t heal, int64_t stamina, int64_t most) {
	if (!info.log)
		return;
	const std::string damage = ToWithAbbFormat(info.damage), amount = ToWithAbbFormat(heal);
	const std::string rate = Percent(info.attacker->GetEffectValue(Effect::RageOfBlood));
	if (heal <= most)
		Add(info, "[{0}] 스킬 효과 적용({1}) -> 데미지 {2}의 {3}% 힐 -> 힐량: {4}", info.log->skillName,
		    info.log->skillEffectDesc, damage, rate, amount);
	else
		Add(info, "[{0}] 스킬 효과 적용({1}) -> 데미지 {2}의 {3}% 힐 -> 힐량: {4} -> 힐량 최대값: {5} -> {6}",
		    info.log->skillName, info.log->skillEffectDesc, damage, rate, amount,
		    Text("내 최대 체력의({0}) {1}% = {2}", ToWithAbbFormat(stamina), rate, ToWithAbbFormat(most)),
		    ToWithAbbFormat(most));
}

// -- Ends

void DamageLog::EndEvaded(const DamageInfo& info) {
	if (!info.log)
		return;
	// Must be set before the record is handed over, because AddLog filters by this kind.
	info.log->damageInfoType = eDamageInfoType::Evaded;
	info.log->evadedInfo = Locale::Text("공격 회피 성공");
	Hand(info);
}

void DamageLog::EndAbsorbed(const DamageInfo& info, int64_t damage, int64_t shieldLeft) {
	if (!info.log)
		return;
	info.log->damagedInfo =
	    Text(IsMagic(info) ? "마법 데미지 {0} 흡수, 남은 쉴드량: {1}" : "물리 데미지 {0} 흡수, 남은 쉴드량: {1}",
	         ToAbbFormat(damage), ToAbbFormat(shieldLeft));
	// The shield took it all, so the record must not keep the damage copied in Begin.
	info.log->damage = 0;
	Hand(info);
}

static std::string GetSummary(const DamageInfo& info, int64_t damage) {
	const std::string amount = ToAbbFormat(damage), kind = KindOf(info);
	const bool plain = info.splashDamageType == eSplashDamageType::None;
	// A skill comes first, then thrown back damage, then the weapon's splash; what remains is
	// named by amount and kind alone. The wording for area damage is chosen wherever a splash type
	// is set.
	if (info.skillID != eSkillID::None)
		return Text(plain ? "{0} 스킬의 {1}({2}) 피해 받음" : "{0} 스킬의 {1}({2}) 범위 피해 받음", info.skillName,
		            amount, kind);
	if (info.skillEffectType == Effect::DamageReflect)
		return Text("{0}의 {1}({2}) 피해 받음", Locale::Text("데미지 반사"), amount, kind);
	if (info.splashDamageType == eSplashDamageType::SwordSplash)
		return Text("{0}의 {1}({2}) 범위 피해 받음", info.attacker->GetWeaponAbilityName(), amount, kind);
	return Text(plain ? "{0}({1})의 피해 받음" : "{0}({1})의 범위 피해 받음", amount, kind);
}

// Call it after the damage has been taken from the victim, since the HP left is read from the
// unit; before is the HP it had until then.
void DamageLog::EndHit(const DamageInfo& info, const Unit& victim, int64_t before, int64_t damage) {
	if (!info.log)
		return;
	info.log->defenderUpdatedHP = victim.curHP;
	Add(info, "[최종 데미지 적용] 생명력 {0} - 데미지 {1} = {2}", ToWithAbbFormat(before), ToWithAbbFormat(damage),
	    victim.IsDead() ? Locale::Text("사망") : Text("현재 생명력 {0}", ToWithAbbFormat(victim.curHP)));
	// Takes the record, whose skillName was filled in from the cause.
	info.log->damagedInfo = GetSummary(*info.log, damage);
	Hand(info);
}

void DamageLog::EndHeal(const DamageInfo& info, const Unit& healed, int64_t heal) {
	if (!info.log)
		return;
	DamageInfo& record = *info.log;
	// Within a team the target is the one healed. Between teams the attacker heals itself from its
	// enemy, so the healed HP goes to the attacker's side and the target's is read separately, as
	// 0 if the target is gone.
	if (record.attackerInfo.team == record.targetInfo.team) {
		record.defenderUpdatedHP = healed.curHP;
	} else {
		record.attackerUpdatedHP = healed.curHP;
		record.defenderUpdatedHP = info.target ? info.target->curHP : 0;
	}
	record.detailInfoList.push_back(Format("{0}: {1}", Locale::Text("최종 힐량"), ToWithAbbFormat(heal)));
	record.healedInfo = GetHealDetail(record, heal, &WritePlain);
	Hand(info);
}
