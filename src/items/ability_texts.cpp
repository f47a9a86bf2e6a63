/*
 * Puts the abilities of items into localised text, with values and ranks marked by colour tags.
 * Raid abilities are looked up in one table that holds a template for a single value and another
 * for a range. Talismans go through a chain of tests in which the first match decides, and one of
 * them borrows a row of that table. Scroll abilities need no table of their own numbers: kind and
 * rank are worked out from the enum value and then pick the words.
 */
#include "items/ability_texts.h"

#include "data/job_names.h"
#include "data/name_table.h"
#include "data/skill_names.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "items/item_abilities.h"
#include "items/item_info.h"
#include "items/item_names.h"
#include "items/random_items.h"

#include <algorithm>

using enum eItemSpecialAbility;

namespace {

// The text for one value, and for the range of all that there are. Behind the values stand, where a text asks for them,
// what the two healing abilities give back and the most that they do.
struct AbilityRow {
	eItemSpecialAbility ability;
	// Here {0} is the item's value, {1} the base percentage of the ability and {2} the limit. Each
	// row gets all of them and names just those it needs.
	const char* text;
	// The two ends of the range take {0} and {1}, so base percentage and limit move up to {2} and
	// {3}.
	const char* range;
};

// clang-format off
constexpr AbilityRow rows[] = {
	{AllSkillLevelIncrease,           "모든 스킬 레벨 +{0} 증가",         "모든 스킬 레벨 +{0} ~ +{1} 증가"},
	{HPRecoveryWhenDamaged,
		"피해를 입을 시 {0}% 확률로 내 남은 생명력의 {1}% 회복(회복 확률 및 회복량 각각 최대 {2} 제한)",
		"피해를 입을 시 {0}% ~ {1}% 확률로 내 남은 생명력의 {2}% 회복(회복 확률 및 회복량 각각 최대 {3} 제한)"},
	{StaminaRateIncrease,             "체력 {0}% 증가",                   "체력 {0}% ~ {1}% 증가"},
	{PhysicsDefenceRateIncrease,      "물리 방어력 {0}% 증가",            "물리 방어력 {0}% ~ {1}% 증가"},
	{MagicDefenceRateIncrease,        "마법 방어력 {0}% 증가",            "마법 방어력 {0}% ~ {1}% 증가"},
	{EvadeRateIncrease,               "회피율 {0}% 증가",                 "회피율 {0}% ~ {1}% 증가"},
	{ResistRateIncrease,              "상태 이상 저항력 {0}% 증가",       "상태 이상 저항력 {0}% ~ {1}% 증가"},
	{HitRateIncrease,                 "적중율 {0}% 증가",                 "적중율 {0}% ~ {1}% 증가"},
	{ToughRateIncrease,               "강인함 {0}% 증가",                 "강인함 {0}% ~ {1}% 증가"},
	{PhysicsDamageReduceRateIncrease, "물리 데미지 감소율 {0}% 증가",     "물리 데미지 감소율 {0}% ~ {1}% 증가"},
	{MagicDamageReduceRateIncrease,   "마법 데미지 감소율 {0}% 증가",     "마법 데미지 감소율 {0}% ~ {1}% 증가"},
	{IgnoreTargetArmor,               "목표물의 방어력 {0}% 무시",        "목표물의 방어력 {0}% ~ {1}% 무시"},
	{HPRecoveryWhenAttack,            "공격 시 {0}% 확률로 데미지의 {1}% 회복",
		"공격 시 {0}% ~ {1}% 확률로 데미지의 {2}% 회복"},
	{AttackRateIncrease,              "공격력 {0}% 증가",                 "공격력 {0}% ~ {1}% 증가"},
	{CriticalRateIncrease,            "크리티컬 확률 {0}% 증가",          "크리티컬 확률 {0}% ~ {1}% 증가"},
	{IncreaseGold,                    "스테이지에서 골드 획득 {0}% 증가", "스테이지에서 골드 획득 {0}% ~ {1}% 증가"},
};
// clang-format on

// The values bring their sign along, so that it takes their colour.
std::string WithoutSign(const char* korean, char sign) {
	// The lookup needs the Korean text whole, so the sign goes only afterwards. Every occurrence
	// is removed: "체력 {0}% 증가" loses its percent sign, and the value 15 then brings it back as
	// "[00FF00]15%[-]".
	std::string text = Locale::Text(korean);
	std::erase(text, sign);
	return text;
}

std::string Percent(int32_t value) {
	return Format("[00FF00]{0}%[-]", value);
}

std::string Levels(int32_t value) {
	return Format("[00FF00]+{0}{1}[-]", ExtensionMethods::ToNumberFormat(value), Util::GetAbbString(value));
}

std::string TextOfRaidItem(eItemSpecialAbility ability, int32_t value) {
	const AbilityRow* const row = std::ranges::find(rows, ability, &AbilityRow::ability);
	// An ability without a row gives an empty text, not an error.
	if (row == std::end(rows))
		return {};
	if (ability == AllSkillLevelIncrease)
		return Format(WithoutSign(row->text, '+'), Levels(value));
	return Format(WithoutSign(row->text, '%'), Percent(value),
	              Percent(Util::GetItemSpecialAbilityBaseValuePercentage(ability)), Percent(10));
}

std::string TextOfTalisman(eItemSpecialAbility ability, int32_t value) {
	// None and, below, Max mean that the ability belongs to no skill or no job, and the next test
	// takes over.
	if (const eSkillID skill = Util::GetSkillID(ability); skill != eSkillID::None)
		return Format(Locale::Text("{0} 스킬 레벨 {1} 증가"), Util::GetSkillName(skill), Levels(value));
	if (const eUnitJob job = Util::GetTalismanExclusiveJob(ability); job != eUnitJob::Max)
		return Format(WithoutSign("{0} 모든 스킬 레벨 +{1} 증가", '+'), Util::GetJobName(job), Levels(value));
	// Talismans have their own enumerator for this, while the wording is that of the raid ability,
	// so it is translated to reach the row.
	if (ability == AllSkillLevel)
		return TextOfRaidItem(AllSkillLevelIncrease, value);
	if (ability == ReinforceAll)
		return Format(WithoutSign("모든 장비 강화 레벨 +{0} 증가", '+'), Levels(value));
	// What is left must lie between these two enumerators before the subtraction below may turn it
	// into a slot. Their order has to match eEquipSlotType from 0: ReinforceWeapon gives slot 0,
	// the one after it slot 1.
	if (ability < ReinforceWeapon || ability > ReinforceGlove)
		return {};
	const auto slot = eEquipSlotType(int32_t(ability) - int32_t(ReinforceWeapon));
	return Format(WithoutSign("{0} 강화 레벨 +{1} 증가", '+'), Util::GetEquipmentTypeString(slot), Levels(value));
}

std::string RangeOf(const ItemData::ItemSpecialAbilityInfo& info) {
	// The search result is used at once, so each ability that the item data lists needs its row in
	// the table.
	const AbilityRow& row = *std::ranges::find(rows, info.itemAbility, &AbilityRow::ability);
	if (info.itemAbility == AllSkillLevelIncrease)
		return Format(WithoutSign(row.range, '+'), Levels(info.startValue), Levels(info.endValue));
	return Format(WithoutSign(row.range, '%'), Percent(info.startValue), Percent(info.endValue),
	              Percent(Util::GetItemSpecialAbilityBaseValuePercentage(info.itemAbility)), Percent(10));
}

std::string ListOf(eEquipmentCategoryType category) {
	std::string text;
	// The line break leads each entry, so the list can follow directly on its heading and an empty
	// list adds nothing.
	for (const ItemData::ItemSpecialAbilityInfo& info : ItemData::GetSpecialAbilityList(category))
		text += "\r\n" + RangeOf(info);
	return text;
}

// The abilities of scrolls come in three ranks, each with the same three kinds.
int32_t KindOf(eItemAbility ability) {
	// Counting starts at 1, after None. Value 5 gives (5 - 1) % 3 = 1 here and (5 - 1) / 3 = 1 in
	// RankOf, which reads "빙결(중급)". Callers turn None away first.
	return (int32_t(ability) - 1) % 3;
}

int32_t RankOf(eItemAbility ability) {
	return (int32_t(ability) - 1) / 3;
}

} // namespace

std::string Util::GetItemSpecialAbilityInfo(const ItemInfo& item) {
	const int32_t value = item.GetItemSpecialAbilityValue();
	return item.IsTalisman() ? TextOfTalisman(item.itemSpecialAbility, value)
	                         : TextOfRaidItem(item.itemSpecialAbility, value);
}

std::string Util::GetRaidAbilityDesc() {
	// The no-break space keeps each asterisk on the same line as its heading.
	return Format(
	    "{0}\r\n\r\n*\u00A0{1}{2}\r\n\r\n*\u00A0{3}{4}",
	    Locale::Text("레이드 아이템의 추가 랜덤 속성에 대한 정보이며, 아이템 획득 시 결정되는 스텟 종류 중 일부 "
	                 "스텟들은 획득 확률이 낮습니다."),
	    Locale::Text("무기류"), ListOf(eEquipmentCategoryType::Weapon), Locale::Text("방어구류"),
	    ListOf(eEquipmentCategoryType::Armor));
}

std::string Util::GetItemAbilityName(eItemAbility ability) {
	if (ability == eItemAbility::None)
		return {};
	static constexpr const char* kinds[] = {"스플래쉬", "빙결", "피어싱"};
	static constexpr const char* ranks[] = {"하급", "중급", "상급"};
	return Format("{0}({1})", NameIn(kinds, KindOf(ability)), NameIn(ranks, RankOf(ability)));
}

std::string Util::GetItemAbilityColor(eItemAbility ability) {
	static constexpr const char* colors[] = {"[00FF00]", "[FFDB00]", "[BD00FF]"};
	// The colour follows the rank alone, so the three kinds of one rank share it.
	return ability == eItemAbility::None ? "" : TextIn(colors, RankOf(ability));
}

std::string Util::GetItemAbilityDesc(eItemAbility ability) {
	if (ability == eItemAbility::None)
		return {};
	static constexpr const char* effects[] = {"일반 공격 시 대상의 1.5 반경 스플래쉬 데미지(데미지의 {0}%)",
	                                          "일반 공격 시 대상의 1.5 반경 공격 속도 및 시전 속도 {0}% 감소(3초 동안)",
	                                          "일반 공격 시 {0}% 확률로 대상 관통"};
	// Kind 1, the one that slows, raises spell power; the other two raise attack power.
	const char* const stat = KindOf(ability) == 1 ? "주문력 증가" : "공격력 증가";
	const int32_t percent = GetItemAbilityValuePercentage(ability);
	// One percentage serves twice. At 20 the third kind pierces with a chance of 20% and also
	// raises attack power by 20%.
	return Format("{0}, {1} {2}%", Format(NameIn(effects, KindOf(ability)), percent), Locale::Text(stat), percent);
}
