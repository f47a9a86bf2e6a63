/*
 * Counts the copies of a card and spends them on grades. Gains and spending both go through
 * SetCount, which keeps the number in range. The grade itself lives in the hero or miner, so
 * CanPromote and DoPromote reach it and the price through the derived classes.
 */
#include "heroes/card_info.h"

#include "data/common_definition.h"
#include "data/qualities.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "foundation/numbers.h"
#include "heroes/card_data.h"
#include "heroes/user_character_info.h"

void iCardInfo::SetCount(int64_t count) {
	// The 64-bit argument lets a sum beyond int32_t stop at the maximum instead of overflowing.
	// Spending more than there is leaves 0.
	c = int32_t(Util::Clamp(count, 0, std::numeric_limits<int32_t>::max()));
	wasHeld |= c > 0;
}

void iCardInfo::IncreaseCount(int32_t count) {
	SetCount(int64_t(c) + count);
	SetPurchased();
}

void iCardInfo::ConsumeCount(int32_t count) {
	SetCount(int64_t(c) - count);
}

std::string iCardInfo::GetStarPrefab() const {
	return Util::GetStarPrefab(GetGrade());
}

int32_t iCardInfo::GetStarCount() const {
	return Util::GetStarCount(GetGrade());
}

bool iCardInfo::HasAllStars() const {
	return GetGrade() >= CommonDefinition::MAX_CARD_GRADE;
}

bool iCardInfo::CanPromote(int32_t plusGrade) const {
	return GetGrade() + plusGrade < CommonDefinition::MAX_CARD_GRADE && c >= GetCountForPromote(plusGrade);
}

int32_t iCardInfo::DoPromote(int32_t mostGrades) {
	int32_t grades = 0;
	// The grade rises only after the loop, so `grades` looks ahead to make each step dearer. A
	// hero's card of tier 0 at grade 1 with 35 copies pays 10 and 20, then stops with 5 because
	// the next step costs 30.
	while (grades < mostGrades && CanPromote(grades))
		ConsumeCount(GetCountForPromote(grades++));
	if (grades == 0)
		return 0;
	IncreaseGrade(grades);
	parent.owner.Tell(&PlayerSignals::questCounted,
	                  parent.cardType == eCardType::Hero ? eQuestID::PromotionHero : eQuestID::PromotionMiner, grades);
	return grades;
}

HeroCardInfo::HeroCardInfo(CardData& parent, UserCharacterInfo& hero)
    : iCardInfo(parent, int32_t(hero.unitID), hero.quality), hero(hero) {}

std::string HeroCardInfo::GetAtlas() const {
	return hero.GetAtlas();
}

std::string HeroCardInfo::GetPortrait() const {
	return hero.GetPortrait();
}

int32_t HeroCardInfo::GetGrade() const {
	return hero.grade;
}

int32_t HeroCardInfo::GetCountForPromote(int32_t plusGrade) const {
	const int32_t tier = int32_t(q), from = hero.grade + plusGrade;
	// The halving is in whole numbers, so tiers 0 and 1 share a base price. Tier 0 pays 10 * 24 =
	// 240 at grade 24, but 10 * 25 * 16 = 4000 at grade 25.
	const int32_t count = (10 - tier / 2) * from;
	return q < eCardQuality::L && from >= 25 ? count * (16 - 4 * tier) : count;
}

void HeroCardInfo::SetPurchased() {
	hero.SetPurchased(true);
}

void HeroCardInfo::IncreaseGrade(int32_t grades) {
	hero.IncreaseGrade(grades);
}

MinerCardInfo::MinerCardInfo(CardData& parent, MinerState& miner)
    : iCardInfo(parent, int32_t(miner.id), eCardQuality(int32_t(miner.id) % 30)), miner(miner) {}

int32_t MinerCardInfo::GetCountForPromote(int32_t plusGrade) const {
	return (10 - int32_t(q)) * (miner.grade + plusGrade);
}
