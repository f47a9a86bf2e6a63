/*
 * Turns a hero's numbers into a title, a heading and the lines of their sources, in the player's
 * language. GetStatEffectInfo sends whole stats to GetWholeInfo and rates to GetRateInfo; both
 * walk through the shares of Util::GetStatSum and word those that add something. GetEffectInfo
 * does the same for special effects, but reads item abilities and artifacts instead of shares. An
 * empty title is the sign that there is nothing to tell. Patterns go through Locale::Text first
 * and get their values afterwards, so the Korean texts here are the keys.
 */
#include "heroes/stat_texts.h"

#include "data/game_mode.h"
#include "data/user_data.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "heroes/stat_shares.h"
#include "heroes/user_character_info.h"
#include "items/item_abilities.h"
#include "items/stat_names.h"
#include "items/user_artifact_data.h"

#include <algorithm>
#include <cmath>

using namespace ExtensionMethods;

namespace {

// GetRateInfo adds it to the share of the levels, to the sum and to the cap alike. A bonus of 35
// reads as 235%.
constexpr float critical = 200; // a critical hit does double damage without any bonus

// How a source reads in the list, and what it is called inside of the brackets of the promotion.
struct SourceText {
	eStatSource source;
	const char* line;
	// A source with a part is named in the brackets of the promotion, and its line takes only the
	// amount. Without one, the line takes the rate as {0} and the amount as {1}. The placeholders
	// of a new entry have to match.
	const char* part = nullptr;
};

using enum eStatSource;

// Promotion and Guild have no entry, because GetWholeInfo words them itself before it looks here.
constexpr SourceText wholeTexts[] = {
    {Levels, "기본 스텟 = 환생 포인트 강화 레벨, 실버 레벨 적용 증가 스텟: {0}", "기본 스텟"},
    {Gear, "장착 장비 및 부적 증가 스텟: {0}", "장착 장비 및 부적 스텟"},
    {SoulItems, "영혼의 장비 증가 스텟: {0}", "영혼의 장비 스텟"},
    {Runes, "장착 룬 증가 스텟: {0}", "장착 룬 스텟"},
    {Scroll, "무기에 매직 스크롤을 이용한 마법 부여 적용 보너스 스텟 {0}: {1}"},
    {Artifacts, "장착 유물 보너스 스텟 {0}: {1}"},
    {Abilities, "장비 아이템 특수 효과 및 부적 효과 보너스 스텟 {0}: {1}"},
};

constexpr SourceText rateTexts[] = {
    {Levels, "영웅 기본 스텟: {0}"},
    {TopRanker, "월드 스테이지 클리어 랭킹 버프 효과 스텟: {0}"},
    {SoulItems, "영혼의 장비 증가 스텟: {0}"},
    {Gear, "장착 장비 및 부적 증가 스텟: {0}"},
    {Runes, "장착 룬 증가 스텟: {0}"},
    {Artifacts, "장착 유물 보너스 스텟: {0}"},
    {Abilities, "장비 아이템 특수 효과 및 부적 효과 보너스 스텟: {0}"},
};

// The search stops before the last entry, and find_if returns that end when nothing fits. A source
// without an entry therefore gets the last text of the table, and the result can be dereferenced
// in either case.
template<size_t count>
const SourceText& TextOf(const SourceText (&texts)[count], eStatSource source) {
	return *std::find_if(texts, texts + count - 1, [&](const SourceText& text) { return text.source == source; });
}

// The parts are the names joined so far, as in "A + B". A hero who has absorbed nothing gets the
// short line; for others the absorbed rate stands in round brackets behind the rate of the
// promotion.
std::string PromotionLine(const UserCharacterInfo& hero, const StatShare& share, const std::string& parts) {
	const std::string amount = ToPlusFormat(share.amount);
	if (hero.totalAbsorbRate == 0)
		return Format(Locale::Text("영웅 등급별 능력치 증가 스텟([{0}] x [00FF00]{1}%[-]): {2}"), parts,
		              ToPercent(share.rate, 1), amount);
	const std::string absorbed =
	    Format(Locale::Text("하위 카드 승급 능력치 흡수: +{0}%"), ToPercent(hero.totalAbsorbRate, 1));
	return Format(Locale::Text("영웅 등급별 능력치 증가 스텟([{0}] x [00FF00]{1}%({2})[-]): {3}"), parts,
	              ToJustPercent(share.rate), absorbed, amount);
}

EffectValueInfo GetWholeInfo(const UserCharacterInfo& hero, eStatType stat, bool onIsland) {
	EffectValueInfo info;
	std::string parts;
	const StatSum sum = Util::GetStatSum(hero, stat, onIsland);
	for (const StatShare& share : sum.shares) {
		// Levels and Promotion keep their line even at zero. Other sources without an amount are
		// left out here, and so they don't get into the brackets of the promotion either.
		if (share.amount <= 0 && share.source != Levels && share.source != Promotion)
			continue;
		const std::string rate = ToPlusPercentageFormat(share.rate, 1), amount = ToPlusFormat(share.amount);
		// The brackets name only what came before in the list, so this relies on the shares being
		// in the order of the sum.
		if (share.source == Promotion) {
			info.detailInfoList.push_back(PromotionLine(hero, share, parts));
		} else if (share.source == Guild) {
			// The game mode comes from the current game state, not from the hero.
			info.detailInfoList.push_back(Format(Locale::Text("{0}에서 길드 보너스 스텟 {1}: {2}"),
			                                     Util::GetGameTypeTitle(GameState::Current().gameType), rate, amount));
		} else if (const SourceText& text = TextOf(wholeTexts, share.source); text.part) {
			parts += (parts.empty() ? "" : " + ") + Locale::Text(text.part);
			info.detailInfoList.push_back(Format(Locale::Text(text.line), amount));
		} else {
			info.detailInfoList.push_back(Format(Locale::Text(text.line), rate, amount));
		}
	}
	info.title = Format("{0}: [00FF00]{1}[-]", Util::GetStatName(stat, true), ToWithAbbFormat(sum.whole));
	info.heading = info.title;
	return info;
}

// "25.00%", of the attack speed also the seconds that it saves.
std::string RateText(eStatType stat, float percent, int digits) {
	const std::string text = ToDecimalPointFormat(percent, digits) + '%';
	// The percentage comes in as 25 and goes to GetDecreasedHaste as the fraction 0.25.
	return stat == eStatType::Haste
	           ? Format("{0}(-{1}{2})", text, ToDecimalPointFormat(Util::GetDecreasedHaste(percent * 0.01f), 2),
	                    Locale::Text("초"))
	           : text;
}

EffectValueInfo GetRateInfo(const UserCharacterInfo& hero, eStatType stat, bool onIsland) {
	// The title stays empty then. This also holds for critical damage without a bonus, although
	// its base is 200.
	if (hero.GetTotalStatFloatValuePercent(stat) == 0)
		return {};
	EffectValueInfo info;
	const float plus = stat == eStatType::CriticalDamage ? critical : 0;
	const StatSum sum = Util::GetStatSum(hero, stat, onIsland);
	// The base of critical damage is shown with the levels: 0 from levels and 35 from gear give
	// lines of 200 and 35, which add up to the 235 of the title.
	for (const StatShare& share : sum.shares)
		if (const float part = share.rate + (share.source == Levels ? plus : 0); part > 0)
			info.detailInfoList.push_back(
			    Format(Locale::Text(TextOf(rateTexts, share.source).line), ToPlusColorPercent(part)));

	// The cap limits the bonus alone, so the base is added on both sides of the comparison. With a
	// cap of 100, a bonus of 120 makes 320, which is over 300; the list gets a line about it and
	// the title shows 300.
	const float cap = Util::GetLimitSkillValuePercent(stat, hero.GetStatCapBonus(stat));
	float percent = sum.percent + plus;
	if (percent > cap + plus) {
		info.detailInfoList.push_back(Format(Locale::Text("스텟값이 최대 허용값을 초과해 {0}에서 {1}로 조정"),
		                                     ToPlusColorPercent(percent), ToPlusColorPercent(cap + plus)));
		percent = cap + plus;
	}
	info.title = Format("{0}: [00FF00]{1}[-]", Util::GetStatName(stat, true), RateText(stat, percent, 2));
	info.heading = Format("{0}, {1}: [00FF00]{2}[-]", info.title, Locale::Text("최대"), RateText(stat, cap, 0));
	return info;
}

// The localised text names the unit once more than the values do.
std::string WithoutPercent(const char* text) {
	// The sign is part of the key, so it can go only after the lookup: "{0}%" becomes "{0}".
	std::string pattern = Locale::Text(text);
	std::erase(pattern, '%');
	return pattern;
}

} // namespace

// The no-break space keeps the corner mark on the same line as the first word. An info without a
// title still gives an empty bold line, so the title has to be looked at before.
std::string EffectValueInfo::GetDetails() const {
	std::string text = Format("[b]{0}[/b]\r\n", heading);
	for (const std::string& detail : detailInfoList)
		text += "┗\u00A0" + detail + "\r\n";
	return text;
}

EffectValueInfo Util::GetStatEffectInfo(const UserCharacterInfo& hero, eStatType stat, bool onIsland) {
	EffectValueInfo info =
	    IsLongValueType(stat) ? GetWholeInfo(hero, stat, onIsland) : GetRateInfo(hero, stat, onIsland);
	// Set even when the title is empty.
	info.isStat = true;
	return info;
}

EffectValueInfo Util::GetEffectInfo(const UserCharacterInfo& hero, eApplyEffectTypeForHero type) {
	using enum eItemSpecialAbility;
	EffectValueInfo info;
	// Each call replaces the title but adds a source, so an effect with several sources calls it
	// again with its new sum.
	const auto tell = [&](std::string title, std::string source) {
		info.title = info.heading = std::move(title);
		info.detailInfoList.push_back(std::move(source));
	};
	const std::string fromWeapon = Locale::Text("장착 무기 장비의 특수 효과");
	switch (type) {
	// Both enums have these names. Unqualified ones mean the item ability here, so the cases need
	// the name of their enum.
	case eApplyEffectTypeForHero::HPRecoveryWhenAttack:
		if (const int32_t chance = hero.GetItemSpecialAbilityPercentage(HPRecoveryWhenAttack); chance > 0)
			tell(Format(WithoutPercent("공격 시 {0}% 확률로 데미지의 {1}% 회복"), ToJustPercentageFormat(chance),
			            ToJustPercentageFormat(GetItemSpecialAbilityBaseValuePercentage(HPRecoveryWhenAttack))),
			     fromWeapon);
		break;
	case eApplyEffectTypeForHero::HPRecoveryWhenDamaged:
		// The share is a fraction and is rounded to whole per cent: 0.126 reads as 13%. It alone
		// decides whether the effect is told, not the chance.
		if (const float share = hero.GetTotalItemRestoreHealAbilityValueRate(); share > 0)
			tell(Format(Locale::Text("피해를 입을 시 {0} 확률로 내 남은 생명력의 {1} 회복"),
			            ToJustPercentageFormat(hero.GetItemSpecialAbilityPercentage(HPRecoveryWhenDamaged)),
			            Format("[00FF00]+{0}%[-]", ToWhole(std::round(share * 100)))),
			     Locale::Text("장착 방어구 장비의 특수 효과"));
		break;
	case eApplyEffectTypeForHero::IgnoreTargetArmor:
		if (const int32_t armor = hero.GetItemSpecialAbilityPercentage(IgnoreTargetArmor); armor >= 1)
			tell(Format(WithoutPercent("목표물의 방어력 {0}% 무시"), ToJustPercentageFormat(armor)), fromWeapon);
		break;
	case eApplyEffectTypeForHero::AllSkillLevelIncrease: {
		const std::pair<eItemSpecialAbility, const char*> abilities[] = {
		    {eItemSpecialAbility::AllSkillLevelIncrease, "모든 스킬 레벨 증가(장비 효과): {0}"},
		    {AllSkillLevel, "모든 스킬 레벨 증가(부적 효과): {0}"},
		    {GetJobSkillAbility(hero.GetJob(), 6), "직업 전용 모든 스킬 증가(부적 효과): {0}"},
		};
		// With 2 levels from gear and 3 from a charm the title first says 2 and then 5, and the
		// list has a line for each. Without any levels tell isn't called, and the title stays
		// empty.
		int32_t sum = 0;
		for (const auto& [ability, text] : abilities) {
			const int32_t levels = hero.GetItemSpecialAbilityPercentage(ability);
			if (levels <= 0)
				continue;
			sum += levels;
			tell(Format("{0}: [00FF00]+{1}[-]", Locale::Text("모든 스킬 레벨 증가"),
			            Format(Locale::Text("500013"), sum)),
			     Format(Locale::Text(text), Format(Locale::Text("[00FF00]+{0} 레벨[-]"), levels)));
		}
		break;
	}
	case eApplyEffectTypeForHero::SkillDamageIncrease: {
		// A hero may have no player, and the player no artifacts. Both end like a missing
		// artifact, with an empty info.
		const UserArtifactData* const artifacts = hero.userData ? hero.userData->Find<UserArtifactData>() : nullptr;
		if (const UserArtifactInfo* const seal =
		        artifacts
		            ? artifacts->GetAllocatedArtifactInfo(eArtifactAbilityType::SealstoneBlackMagic, hero.GetJob())
		            : nullptr)
			tell(Format(Locale::Text("피해형 스킬 데미지 {0} 증가"), ToPercentageFormat(seal->GetValue(), 1)),
			     seal->GetFullDescriptWithName());
		break;
	}
	}
	return info;
}
