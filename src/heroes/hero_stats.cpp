// The stats of heroes: single precision in this order, and whole numbers rounded at each step.
#include "data/data_manager.h"
#include "data/game_mode.h"
#include "data/guild_research.h"
#include "data/qualities.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "heroes/stat_shares.h"
#include "heroes/user_character_data.h"
#include "items/hero_bonuses.h"
#include "items/item_abilities.h"
#include "items/stat_names.h"

#include <algorithm>
#include <cmath>

namespace {

// The stats that make up the battle power.
constexpr eStatType wholeStats[] = {eStatType::Attack, eStatType::Stamina, eStatType::Defence, eStatType::MagicDefence};

// The special abilities that raise each stat: that of raid items, and that of talismans.
struct StatAbilities {
	// None where no raid item raises the stat; GetItemSpecialAbilityValueRate then leaves this
	// half out.
	eItemSpecialAbility ofRaidItems;
	eItemSpecialAbility ofTalismans;
};

using enum eItemSpecialAbility;

// Indexed by the number of the stat, so the rows must keep the order of eStatType.
constexpr StatAbilities statAbilities[] = {
    {AttackRateIncrease, IncreaseAttack},
    {StaminaRateIncrease, IncreaseHP},
    {PhysicsDefenceRateIncrease, IncreasePDefence},
    {MagicDefenceRateIncrease, IncreaseMDefence},
    {ResistRateIncrease, IncreaseResist},
    {EvadeRateIncrease, IncreaseEvade},
    {CriticalRateIncrease, IncreaseCritical},
    {None, IncreaseHaste},
    {None, IncreaseCooltime},
    {None, IncreaseCriticalDamage},
    {HitRateIncrease, IncreaseHitrate},
    {ToughRateIncrease, IncreaseTough},
    {PhysicsDamageReduceRateIncrease, IncreasePDamageReduce},
    {MagicDamageReduceRateIncrease, IncreaseMDamageReduce},
};

// The one way through the sources of a whole number: first the parts, then what raises their sum. `take` hears of each.
template<class Take>
int64_t AddUpLongStat(const UserCharacterInfo& hero, eStatType stat, bool onIsland, Take take) {
	using enum eStatSource;
	int64_t value = 0;
	const auto add = [&](eStatSource source, int64_t part) {
		// Each sum saturates, so very high stats stop at the limit instead of turning negative.
		value = Util::SaturatedAdd(value, part);
		take(StatShare{source, 0, part});
	};
	add(Levels, hero.GetDefaultStatLongValue(stat));
	add(Gear, hero.GetEquipItemStatLongValue(stat));
	add(SoulItems, hero.GetSoulItemStatLongValue(stat));
	// Runes do not count on the island, while gear does. For rates AddUpFloatStat leaves out both.
	if (!onIsland)
		add(Runes, hero.GetRuneStatLongValue(stat));

	// Promotion and absorption are added to 1 and multiply the sum in a single step: 0.25 and 0.25
	// turn 1000 into 1500.
	const float grade = hero.GetGradePower() + 1 + hero.totalAbsorbRate;
	value = Util::ToLong(grade * float(value));
	// Unlike the other shares, this one carries the whole value reached so far, not just what
	// promotion added.
	take(StatShare{Promotion, grade, value});
	// Before the game state is ready the total ends with promotion, and the bonuses below are left
	// out.
	if (!GameState::Current().inited)
		return value;
	const auto raise = [&](eStatSource source, float rate) {
		// Each rate works on the value that the earlier ones have already raised, and the part is
		// made whole at once. A guild rate and a scroll rate of 0.5 turn 1000 into 1500 and then
		// 2250, not 2000, so the order and the rounding are part of the result.
		const int64_t part = Util::ToLong(rate * float(value));
		value = Util::SaturatedAdd(value, part);
		take(StatShare{source, rate, part});
	};
	raise(Guild, hero.GetGuildBonusEffectRate(stat));
	// The scroll on the weapon raises attack alone.
	raise(Scroll, stat == eStatType::Attack ? hero.GetWeaponAbilityValue() : 0);
	raise(Artifacts, hero.GetArtifactStatRate(stat));
	raise(Abilities, hero.GetItemSpecialAbilityValueRate(stat));
	return value;
}

// The same for a rate, in per cent and before its cap.
template<class Take>
float AddUpFloatStat(const UserCharacterInfo& hero, eStatType stat, bool onIsland, Take take) {
	using enum eStatSource;
	float value = 0;
	const auto add = [&](eStatSource source, float part) {
		// Rates are added up, so no source multiplies another, and promotion plays no part here.
		value += part;
		take(StatShare{source, part, 0});
	};
	// Everything here is in per cent. Hero, top ranker, artifact and ability values are fractions
	// and are multiplied by 100; gear, runes and soul items go in as they are.
	add(Levels, hero.GetDefaultStatFloatValue(stat) * 100);
	if (!onIsland) {
		add(Gear, hero.GetEquipItemStatFloatValue(stat));
		add(Runes, hero.GetRuneStatFloatValue(stat));
	}
	if (!GameState::Current().inited)
		return value;
	add(TopRanker, hero.GetTopRankerStatFloatValue(stat) * 100);
	add(SoulItems, hero.GetSoulItemStatFloatValue(stat));
	add(Artifacts, hero.GetArtifactStatRate(stat) * 100);
	add(Abilities, hero.GetItemSpecialAbilityValueRate(stat) * 100);
	return value;
}

bool RaisesByRate(const ItemInfo& talisman) {
	// Splits the talismans between the two gear sums: whole amounts go to
	// GetEquipItemStatLongValue, rates to GetEquipItemStatFloatValue, so none is counted in both.
	return !Util::IsTalismanIntValue(talisman.itemSpecialAbility);
}

eUserResearchType ResearchFor(eStatType stat, bool inDungeon) {
	using enum eUserResearchType;
	switch (stat) {
	case eStatType::Attack:
		return inDungeon ? DungeonAttack : StageAttack;
	case eStatType::Stamina:
		return inDungeon ? DungeonVitality : StageVitality;
	case eStatType::Defence:
		return inDungeon ? DungeonDefence : StageDefence;
	// Stands for magic defence. The caller has ruled out rates before, so they do not end up here.
	default:
		return inDungeon ? DungeonMDefence : StageMDefence;
	}
}

} // namespace

// -- Whole numbers

int64_t UserCharacterInfo::GetDefaultStatLongValue(eStatType stat) const {
	// The base value grows in a straight line with silver and with the power 1.5 of the reinforce
	// level; stats other than attack grow eight times as fast. For a base of 10, silver level 10
	// and reinforce level 4, attack is 10 + 40 + 160 = 210 and stamina 10 + 320 + 1280 = 1610.
	const float value = GetDefaultStatFloatValue(stat);
	const float growth = stat == eStatType::Attack ? 1 : 8;
	const float silver = growth * (value * float(silverLevel) * 0.4f);
	const float reinforce = growth * (value * Util::Power(float(reinforceLevel), 1.5f) * 2);
	return Util::ToLong(value + silver + reinforce);
}

int64_t UserCharacterInfo::GetEquipItemStatLongValue(eStatType stat) const {
	int64_t sum = 0;
	for (const ItemPlace& item : GetCharacterItemList()) {
		if (!item)
			continue;
		sum = Util::SaturatedAdd(sum, item->GetTotalStatLongValue(stat));
		// An item in a socket adds its stats on top of those of the item that holds it.
		if (item->HasSocketItem())
			sum = Util::SaturatedAdd(sum, item->GetSocketItem()->GetTotalStatLongValue(stat));
	}
	// Talismans count in open slots only. For those with a whole amount, randomSeed holds the
	// amount itself.
	for (const ItemPlace& talisman : GetActiveSlotTalismanItemList().first(size_t(GetTalismanSlotCount())))
		if (talisman && !RaisesByRate(*talisman) &&
		    Util::GetTalismanAbilityTypeToStatType(talisman->itemSpecialAbility) == stat)
			sum = Util::SaturatedAdd(sum, talisman->randomSeed);
	return sum;
}

int64_t UserCharacterInfo::GetRuneStatLongValue(eStatType stat) const {
	const RuneStats* const runes = userData ? userData->Find<RuneStats>() : nullptr;
	return runes ? runes->GetStatLongValue(stat) : 0;
}

float UserCharacterInfo::GetGradePower(int32_t ofGrade) const {
	// One entry per card quality, in hundredths; the quality is the index.
	constexpr int32_t baseOfTier[] = {5, 10, 15, 20, 40, 80, 160};
	// Grades out of range add nothing, so asking for the grade after the last one is harmless.
	if (ofGrade < 1 || ofGrade > 35)
		return 0;
	// Every five grades the step grows by the base.
	const int32_t full = ofGrade / 5, rest = ofGrade % 5;
	// The first term adds up the full groups of five, the second the grades begun in the next
	// group. Grade 12 has 2 full groups and 2 left over: 15 + 2 * 3 = 21 steps, which at a base of
	// 5 gives 1.05, or 105% more.
	const int32_t steps = 5 * full * (full + 1) / 2 + rest * (full + 1);
	return float(baseOfTier[size_t(quality)] * steps) / 100;
}

// The research comes from the current player's data even for other people's heroes, so those get
// it only when they are in the same guild. Without a game mode that uses team research, and for
// rates, there is no bonus.
float UserCharacterInfo::GetGuildBonusEffectRate(eStatType stat) const {
	const eTeamResearch team = GameMode::Current().teamResearch;
	const UserData* const player = DataManager::Instance().userData.get();
	if (team == eTeamResearch::None || !Util::IsLongValueType(stat) || !userData || !player)
		return 0;
	const int32_t guild = userData->userSaveData.guildNo;
	// A guild number of 0 or less means no guild; without this test two players without one would
	// pass as members of the same guild.
	if (!IsMine() && (guild <= 0 || guild != player->userSaveData.guildNo))
		return 0;
	const GuildResearch* const research = player->Find<GuildResearch>();
	return research ? float(research->GetUserResearchValue(ResearchFor(stat, team == eTeamResearch::Dungeon))) * 0.01f
	                : 0;
}

float UserCharacterInfo::GetWeaponAbilityValue() const {
	const ItemInfo* const weapon = GetItem(eEquipSlotType::Weapon);
	return weapon ? Util::GetItemAbilityValueFactor(weapon->itemAbility) : 0;
}

float UserCharacterInfo::GetArtifactStatRate(eStatType stat) const {
	const ArtifactStats* const artifacts = userData ? userData->Find<ArtifactStats>() : nullptr;
	return artifacts ? artifacts->GetFloatStatValue(stat, unitJob) : 0;
}

float UserCharacterInfo::GetItemSpecialAbilityValueRate(eStatType stat) const {
	// The stat is an index into the table, so a stat without a row must not be passed in.
	const StatAbilities& abilities = statAbilities[size_t(stat)];
	const float ofRaidItems = abilities.ofRaidItems == None ? 0 : GetItemSpecialAbilityRate(abilities.ofRaidItems);
	return ofRaidItems + GetItemSpecialAbilityRate(abilities.ofTalismans);
}

int64_t UserCharacterInfo::GetTotalStatLongValue(eStatType stat) const {
	// Takes the same path as GetStatSum with a listener that does nothing, so the total and the
	// breakdown cannot drift apart.
	return AddUpLongStat(*this, stat, false, [](const StatShare&) {});
}

// Adds up the full totals of attack, stamina and both defences; rates such as critical or haste do
// not enter.
int64_t UserCharacterInfo::GetTotalBattlePower() const {
	int64_t power = 0;
	for (const eStatType stat : wholeStats)
		power = Util::SaturatedAdd(power, GetTotalStatLongValue(stat));
	return power;
}

// -- Rates

float UserCharacterInfo::GetEquipItemStatFloatValue(eStatType stat) const {
	// Mirrors the whole-number sum over the same items, sockets and open talisman slots, but takes
	// the talismans that raise by rate. The result is in per cent.
	float sum = 0;
	for (const ItemPlace& item : GetCharacterItemList()) {
		if (!item)
			continue;
		sum += item->GetStatFloatValue(stat);
		if (item->HasSocketItem())
			sum += item->GetSocketItem()->GetStatFloatValue(stat);
	}
	for (const ItemPlace& talisman : GetActiveSlotTalismanItemList().first(size_t(GetTalismanSlotCount())))
		if (talisman && RaisesByRate(*talisman) &&
		    Util::GetTalismanAbilityTypeToStatType(talisman->itemSpecialAbility) == stat)
			sum += talisman->GetTalismanFloatValue();
	return sum;
}

float UserCharacterInfo::GetRuneStatFloatValue(eStatType stat) const {
	const RuneStats* const runes = userData ? userData->Find<RuneStats>() : nullptr;
	return runes ? runes->GetStatFloatValue(stat) : 0;
}

float UserCharacterInfo::GetTopRankerStatFloatValue(eStatType stat) const {
	return userData ? userData->GetTopRankerPlusFloatValue(stat) : 0;
}

float UserCharacterInfo::GetTotalStatFloatValuePercent(eStatType stat) const {
	const float value = AddUpFloatStat(*this, stat, false, [](const StatShare&) {});
	// The cap is applied here and not in AddUpFloatStat, and the top ranker bonus widens it. The
	// percentage in GetStatSum can therefore be higher than this one.
	return std::clamp(value, 0.0f, Util::GetLimitSkillValuePercent(stat, GetStatCapBonus(stat)));
}

// Fills either whole or percent, depending on the kind of stat, and lists the shares in the order
// in which they were applied.
StatSum Util::GetStatSum(const UserCharacterInfo& hero, eStatType stat, bool onIsland) {
	StatSum sum;
	const auto take = [&](const StatShare& share) { sum.shares.push_back(share); };
	if (IsLongValueType(stat))
		sum.whole = AddUpLongStat(hero, stat, onIsland, take);
	else
		sum.percent = AddUpFloatStat(hero, stat, onIsland, take);
	return sum;
}

// -- Texts and other heroes

int64_t UserCharacterInfo::GetStatLongValue(eStatType stat, eCharacterStatType share) const {
	// The hero's own share and that of the equipment are the bare parts, before promotion and
	// later bonuses, so they do not add up to the total.
	switch (share) {
	case eCharacterStatType::All:
		return GetTotalStatLongValue(stat);
	case eCharacterStatType::HeroAbility:
		return GetDefaultStatLongValue(stat);
	case eCharacterStatType::Equipment:
		return GetEquipItemStatLongValue(stat);
	default:
		return 0;
	}
}

float UserCharacterInfo::GetStatFloatValue(eStatType stat, eCharacterStatType share) const {
	switch (share) {
	case eCharacterStatType::All:
		return GetTotalStatFloatValuePercent(stat);
	case eCharacterStatType::HeroAbility:
		// The default value is a fraction, while the other two cases are in per cent already.
		return GetDefaultStatFloatValue(stat) * 100;
	case eCharacterStatType::Equipment:
		return GetEquipItemStatFloatValue(stat);
	default:
		return 0;
	}
}

float UserCharacterInfo::GetStatCapBonus(eStatType stat) const {
	return userData ? userData->GetTopRankerPlusMaxFloatValue(stat) : 0;
}

float UserCharacterInfo::GetAbsorbRate() const {
	// Built from the grade alone, without what this hero absorbs itself, so absorption does not
	// pile up from tier to tier.
	return GetGradePower() * Util::GetCardSoulAbsorbRate(quality);
}

// Adds up the rates of the owned heroes of the same job in all lower qualities and stores the sum,
// which AddUpLongStat reads. It has to run again when one of those heroes is obtained or promoted,
// or the stored rate stays behind.
void UserCharacterInfo::UpdateTotalAbsorbRate() {
	totalAbsorbRate = 0;
	for (int32_t tier = 0; userData && tier < int32_t(quality); tier++) {
		const UserCharacterInfo* const lower = userData->Get<UserCharacterData>().GetHero(unitJob, eCardQuality(tier));
		if (lower && lower->IsPurchased())
			totalAbsorbRate += lower->GetAbsorbRate();
	}
}

std::string UserCharacterInfo::GetAbsorbIncreaseStatInfo(eCardQuality absorber) const {
	using namespace ExtensionMethods;
	const float rate = Util::GetCardSoulAbsorbRate(quality);
	const float power = GetGradePower();
	const std::string rule = Format(Locale::Text("{0}{1} 등급 영웅[-]을 전투에 사용하면 이 카드의 공격력, 방어력 등의 "
	                                             "능력치가 {2} 만큼 자동으로 흡수되어 적용 됩니다."),
	                                Util::GetItemQualityColorCode(absorber), Util::GetItemQualityName(absorber),
	                                ToPercentageFormat(rate, 0));
	const std::string sum =
	    Format("{0}, {1}, {2}, {3} {4} X {5}% = [00FF00]{6}[-]", Util::GetAttackStatName(unitID),
	           Util::GetStatName(eStatType::Stamina, true), Util::GetStatName(eStatType::Defence, true),
	           Util::GetStatName(eStatType::MagicDefence, true),
	           Format(Locale::Text("{0}% 증가"), Util::ToWhole(std::round(power * 100))), ToJustPercent(rate),
	           ToPlusPercentageFormat(power * rate, 0));
	return rule + "\r\n\r\n" + sum;
}
