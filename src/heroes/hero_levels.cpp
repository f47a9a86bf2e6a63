// The levels of heroes: what they cost, where they end, and what a further step of a cap takes.
#include "data/guide_state.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "heroes/card_data.h"
#include "heroes/user_character_data.h"
#include "items/stat_names.h"

#include <algorithm>
#include <cmath>

namespace {

// Caps are stored as steps, not levels: a silverMaxLevel of 3 ends at level 300, a
// reinforceMaxLevel of 3 at level 150.
constexpr int32_t silverLevelsOfStep = 100, reinforceLevelsOfStep = 50;
constexpr int64_t goldOfStep = 20000;

// Up to this step the next one takes cards of this tier: (factor * step - minus) / 2.
struct CapStep {
	// Exclusive: a step equal to this number already belongs to the next row.
	int32_t below;
	int32_t factor;
	int32_t minus;
};

// A row's index is the card quality it asks for, so rows must follow eCardQuality. The last column
// makes the count start low again in each tier: step 9 takes 18 cards of the first tier, step 10
// takes 2 of the second.
constexpr CapStep silverSteps[] = {{10, 4, 0},   {20, 4, 36},   {40, 3, 57},       {60, 3, 117},
                                   {80, 2, 118}, {100, 2, 158}, {INT32_MAX, 1, 99}};
constexpr CapStep reinforceSteps[] = {{20, 3, 0},    {40, 3, 57},   {80, 2, 78},        {160, 2, 158},
                                      {320, 1, 159}, {640, 1, 319}, {INT32_MAX, 1, 639}};

template<size_t count>
size_t TierOf(const CapStep (&steps)[count], int32_t step) {
	// The search leaves out the last row and yields its index when no other row matches, so the
	// result is a valid index for any step.
	return size_t(std::find_if(steps, steps + count - 1, [&](const CapStep& one) { return step < one.below; }) - steps);
}

template<size_t count>
int32_t CardsFor(const CapStep (&steps)[count], int32_t step) {
	// Silver step 25 falls in the third row: (3 * 25 - 57) / 2 = 9 cards. Odd numbers round down,
	// so step 20 gives 3 / 2 = 1.
	const CapStep& one = steps[TierOf(steps, step)];
	return (one.factor * step - one.minus) / 2;
}

// Whose cards count for a tier; nobody's for the highest ones.
const UserCharacterInfo* CardHero(const UserCharacterInfo& hero, eCardQuality quality) {
	return hero.userData ? hero.userData->Get<UserCharacterData>().GetHero(hero.unitJob, quality) : nullptr;
}

int32_t CardsOf(const UserCharacterInfo& hero, eCardQuality quality) {
	const UserCharacterInfo* const other = CardHero(hero, quality);
	return other ? other->GetHaveCardCount() : 0;
}

// Pays for one step of a cap, or takes nothing. The cards are checked before the gold is consumed
// and are consumed last, so that a lack of either leaves both untouched. A hero found by CardHero
// also proves that userData is set.
Outcome BuyStep(const UserCharacterInfo& hero, eCardQuality quality, int32_t cards, int64_t gold) {
	const UserCharacterInfo* const other = CardHero(hero, quality);
	if (!other || other->GetHaveCardCount() < cards)
		return eOutcome::NotEnoughMaterial;
	if (!hero.userData->ConsumeAsset(eAssetType::Gold, gold))
		return NotEnough(eAssetType::Gold, gold);
	if (cards > 0)
		hero.userData->Get<HeroCardData>().ConsumeCard(other->unitID, cards);
	return eOutcome::Done;
}

// The price of the step that leaves this silver level.
int64_t SilverPrice(int32_t level) {
	// The exponent jumps at levels 500, 1000, 1500 and 2000, so the price leaps there too. Level 1
	// costs 13 and level 100 about 20,800. The power is taken in single precision, and changing
	// that would shift the prices.
	const float exponent = level < 500 ? 1.6f : level < 1000 ? 1.7f : level < 1500 ? 1.8f : level <= 1999 ? 1.9f : 2.0f;
	return Util::ToLong(Util::Power(float(int64_t(level) * 5), exponent));
}

// The price of the step that reaches this reinforce level.
int64_t ReinforcePrice(int32_t level) {
	// Level 1 costs 2 and level 50 costs 251, with one exponent for all levels.
	return Util::ToLong(Util::Power(float(int64_t(level) * 2), 1.2f));
}

} // namespace

// Keeps the grade within 1 to 35, the range for which GetGradePower has values. The mission counts
// one promotion per call, whatever the number of grades.
void UserCharacterInfo::IncreaseGrade(int32_t grades) {
	grade = std::clamp(grade + grades, 1, 35);
	if (userData)
		userData->Tell(&PlayerSignals::missionCounted, eRepectMission::HeroPromote, 1);
}

int32_t UserCharacterInfo::GetLimitSilverMaxLevel(int32_t moreSteps) const {
	// moreSteps looks ahead without changing the cap: with silverMaxLevel 3 and one more step the
	// answer is 400.
	return (silverMaxLevel + moreSteps) * silverLevelsOfStep;
}

int32_t UserCharacterInfo::GetLimitReinforceMaxLevel(int32_t moreSteps) const {
	return (reinforceMaxLevel + moreSteps) * reinforceLevelsOfStep;
}

// Adds up the steps that leave the current level and those after it: two levels from 10 cost the
// prices of 10 and 11. The sum saturates, so a huge request cannot overflow into a low or negative
// price.
int64_t UserCharacterInfo::GetAmountForLevelUp(int32_t levels) const {
	int64_t amount = 0;
	for (int32_t level = silverLevel; level < silverLevel + levels; level++)
		amount = Util::SaturatedAdd(amount, SilverPrice(level));
	return amount;
}

Outcome UserCharacterInfo::BuyLevels(int32_t levels) {
	// Comparing with the levels left below the cap avoids adding a large request to silverLevel,
	// which could overflow. A request past the cap is refused as a whole, not cut down to fit.
	if (levels < 1 || levels > GetLimitSilverMaxLevel() - silverLevel)
		return eOutcome::AtMaximum;
	const int64_t price = GetAmountForLevelUp(levels);
	if (!userData->ConsumeAsset(eAssetType::Silver, price))
		return NotEnough(eAssetType::Silver, price);
	DoLevelUp(levels);
	if (IsMine())
		GuideState::Current().taskDone(eMissionID::HeroLevelUp);
	// The quest counts arrivals at the present cap, so it can count again after BuySilverMaxLevel
	// has raised that cap.
	if (silverLevel >= GetLimitSilverMaxLevel())
		userData->Tell(&PlayerSignals::questCounted, eQuestID::HeroSilverLevelUpToMax, 1);
	return eOutcome::Done;
}

// Raises the level without payment; BuyLevels has taken the silver before. Heroes that are not the
// player's own get the levels without missions, quests or signals.
void UserCharacterInfo::DoLevelUp(int32_t levels) {
	if (!IsMine()) {
		silverLevel += levels;
		return;
	}
	// Must be read before the level rises, since the total is computed from silverLevel.
	const int64_t before = GetTotalStatLongValue(eStatType::Stamina);
	silverLevel += levels;
	userData->Tell(&PlayerSignals::missionCounted, eRepectMission::SilverLevelUp, levels);
	userData->Tell(&PlayerSignals::questCounted, eQuestID::HeroSilverLevelUp, levels);
	userData->Tell(&PlayerSignals::heroStaminaChanged,
	               {unitID, eStaminaChange::Level, before, GetTotalStatLongValue(eStatType::Stamina)});
}

int64_t UserCharacterInfo::GetAmountHonorForReinforce(int32_t levels) const {
	int64_t amount = 0;
	// Prices belong to the level reached, unlike those of silver, so the sum starts one above the
	// current level. Two levels from 0 cost 2 + 5 = 7.
	for (int32_t level = reinforceLevel + 1; level <= reinforceLevel + levels; level++)
		amount = Util::SaturatedAdd(amount, ReinforcePrice(level));
	return amount;
}

// Uses the same price per level as the purchase, from level 1 to the current one, so the refund
// equals the full cost of climbing from 0. At level 0 it is 0.
int64_t UserCharacterInfo::GetTotalAmountHonorForRefund() const {
	int64_t amount = 0;
	for (int32_t level = 1; level <= reinforceLevel; level++)
		amount = Util::SaturatedAdd(amount, ReinforcePrice(level));
	return amount;
}

// Follows the order of BuyLevels: the cap is tested first, then rebirth points are paid, and the
// level rises only after the payment went through.
Outcome UserCharacterInfo::BuyReinforceLevels(int32_t levels) {
	if (levels < 1 || levels > GetLimitReinforceMaxLevel() - reinforceLevel)
		return eOutcome::AtMaximum;
	const int64_t price = GetAmountHonorForReinforce(levels);
	if (!userData->ConsumeAsset(eAssetType::RebirthPoint, price))
		return NotEnough(eAssetType::RebirthPoint, price);
	IncreaseReinforceLevel(levels);
	if (IsMine())
		GuideState::Current().taskDone(eMissionID::HeroReinforce);
	return eOutcome::Done;
}

void UserCharacterInfo::IncreaseReinforceLevel(int32_t levels) {
	reinforceLevel += levels;
	// A hero without userData still gets the levels, but there is nobody to count them for.
	if (!userData)
		return;
	userData->Tell(&PlayerSignals::missionCounted, eRepectMission::HeroReinforce, levels);
	userData->Tell(&PlayerSignals::questCounted, eQuestID::HeroReinforceLevelUp, levels);
}

// The cap is final when no hero of this job stands for the tier the next step needs. This is also
// the answer for a hero without userData.
bool UserCharacterInfo::IsLastSilverMaxLevel() const {
	return !CardHero(*this, GetNeedCardQualityForMaxSilverLevelUp());
}

bool UserCharacterInfo::IsLastReinforceMaxLevel() const {
	return !CardHero(*this, GetNeedCardQualityForMaxReinforceLevelUp());
}

eCardQuality UserCharacterInfo::GetNeedCardQualityForMaxSilverLevelUp() const {
	return eCardQuality(TierOf(silverSteps, silverMaxLevel));
}

int32_t UserCharacterInfo::GetNeedCardCountForUpgradeSilverMaxLevel() const {
	return CardsFor(silverSteps, silverMaxLevel);
}

int32_t UserCharacterInfo::GetHaveCardCountForMaxSilverLevelUp() const {
	return CardsOf(*this, GetNeedCardQualityForMaxSilverLevelUp());
}

int64_t UserCharacterInfo::GetNeedGoldAmountForMaxSilverLevelUp() const {
	// The constant is 64 bits wide, so the product is too. The step that leaves cap 3 costs 60,000
	// gold.
	return silverMaxLevel * goldOfStep;
}

Outcome UserCharacterInfo::BuySilverMaxLevel() {
	// Quality, cards and gold are all read from the cap as it is now, so it may rise only
	// afterwards, and only if BuyStep took the payment. This opens 100 more levels but grants
	// none; they are bought with BuyLevels.
	const Outcome result = BuyStep(*this, GetNeedCardQualityForMaxSilverLevelUp(),
	                               GetNeedCardCountForUpgradeSilverMaxLevel(), GetNeedGoldAmountForMaxSilverLevelUp());
	silverMaxLevel += result == eOutcome::Done;
	return result;
}

eCardQuality UserCharacterInfo::GetNeedCardQualityForMaxReinforceLevelUp() const {
	return eCardQuality(TierOf(reinforceSteps, reinforceMaxLevel));
}

int32_t UserCharacterInfo::GetNeedCardCountForUpgradeReinforceMaxLevel() const {
	return CardsFor(reinforceSteps, reinforceMaxLevel);
}

int32_t UserCharacterInfo::GetHaveCardCountForMaxReinforceLevelUp() const {
	return CardsOf(*this, GetNeedCardQualityForMaxReinforceLevelUp());
}

int64_t UserCharacterInfo::GetNeedGoldAmountForMaxReinforceLevelUp() const {
	return reinforceMaxLevel * goldOfStep;
}

// Works like BuySilverMaxLevel with the reinforce table, and opens 50 more levels.
Outcome UserCharacterInfo::BuyReinforceMaxLevel() {
	const Outcome result =
	    BuyStep(*this, GetNeedCardQualityForMaxReinforceLevelUp(), GetNeedCardCountForUpgradeReinforceMaxLevel(),
	            GetNeedGoldAmountForMaxReinforceLevelUp());
	reinforceMaxLevel += result == eOutcome::Done;
	return result;
}

std::string UserCharacterInfo::GetPromotionStatInfo(int32_t ofGrade) const {
	// The power is a float fraction, so it is multiplied by 100 and rounded before it is shown as
	// a whole percentage.
	const std::string info =
	    Format("{0}, {1}, {2}, {3} {4}", Util::GetAttackStatName(unitID), Util::GetStatName(eStatType::Stamina, true),
	           Util::GetStatName(eStatType::Defence, true), Util::GetStatName(eStatType::MagicDefence, true),
	           Format(Locale::Text("{0}% 증가"), Util::ToWhole(std::round(GetGradePower(ofGrade) * 100))));
	// The talisman slot is mentioned for the very grade that opens it, not for later ones.
	for (const eTalismanSlotType slot : Util::GetToExpandTalismanSlots())
		if (Util::GetPromoteLevelToExpandTalisSlot(slot) == ofGrade)
			return info + ", " + Locale::Text("부적 슬롯 +1");
	return info;
}
