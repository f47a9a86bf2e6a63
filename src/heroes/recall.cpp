// Summoning: what it costs, the odds, and the level that they follow from.
#include "data/ad_delays.h"
#include "data/common_definition.h"
#include "data/guide_state.h"
#include "data/server_prefab_data.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/amount_text.h"
#include "foundation/numbers.h"
#include "foundation/time.h"
#include "heroes/card_data.h"
#include "heroes/user_character_data.h"
#include "net/link.h"
#include "net/shared_requests.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <span>

using namespace CommonDefinition;

namespace {

// The whole of a draw. Every row of odds below adds up to it, which GetRandomCardQuality needs to
// end inside the row.
constexpr int32_t MAX_PROBABILITY = 100'000;
constexpr int32_t mostCards = 5000;
constexpr int64_t jewelsOfEachCard = 8;
constexpr int32_t randomADReward = 71; // the advert's number in the log

using Odds = std::array<int32_t, SUMMON_HERO_MAX_QUALITY>; // by tier

// One row for each summon level, from 1. Tiers that a row leaves out are zero and can't be drawn:
// the fifth tier first appears at level 7, with 300 of 100,000.
constexpr Odds heroOdds[SUMMON_HERO_LIMIT_LEVEL] = {
    {90000, 10000},
    {80000, 20000},
    {60000, 30000, 10000},
    {50000, 35000, 14000, 1000},
    {45000, 35000, 17000, 3000},
    {40000, 37000, 18000, 5000},
    {37000, 38000, 19200, 5500, 300},
    {35000, 39000, 19400, 6000, 600},
    {33000, 40000, 19500, 6500, 1000},
    {32000, 39000, 20000, 7600, 1400},
    {31000, 37800, 20500, 8700, 2000},
    {30000, 36200, 21000, 9800, 3000},
};
constexpr Odds minerOdds[SUMMON_MINER_LIMIT_LEVEL] = {
    {90000, 10000},
    {80000, 20000},
    {60000, 30000, 10000},
    {50000, 35000, 15000},
};

// The summon counts at which the levels begin, and the highest count.
constexpr int32_t heroCounts[] = {0, 251, 761, 1656, 3412, 7095, 15092, 32748, 72027, 159714, 355773, 794446, 1776266};
// One entry more than there are levels: 0, 125, 381 and 828 begin levels 1 to 4, and 1706 is where
// the count stops.
constexpr int32_t minerCounts[] = {0, 125, 381, 828, 1706};

// All in which summoning heroes and summoning miners differ, so that CardData needs no branches by
// type. The spans only point at the tables above.
struct RecallRules {
	std::span<const Odds> odds; // by level, from 1
	std::span<const int32_t> counts;
	int32_t tiers;
	int64_t priceA;
	int64_t priceB;
	eQuestID summoned;
	eQuestID watchedAD; // the quest to promote cards: watching the advert counts for it, too
	eMissionID mission;
};

// The order has to follow the values of eCardType, since RulesOf uses them as the index.
constexpr RecallRules rules[] = {
    {heroOdds, heroCounts, SUMMON_HERO_MAX_QUALITY, SUMMON_A_NEED_AMOUNT_FOR_HERO, SUMMON_B_NEED_AMOUNT_FOR_HERO,
     eQuestID::SummonHeroCard, eQuestID::PromotionHero, eMissionID::SummoningHero},
    {minerOdds, minerCounts, SUMMON_MINER_MAX_QUALITY, SUMMON_A_NEED_AMOUNT_FOR_MINER, SUMMON_B_NEED_AMOUNT_FOR_MINER,
     eQuestID::SummonMinerCard, eQuestID::PromotionMiner, eMissionID::SummoningMiner},
};

const RecallRules& RulesOf(eCardType cardType) {
	return rules[size_t(cardType)];
}

// Under which the server-kept list remembers that the free summon of the current mission is used up.
const char* KeyOfFreeRecall() {
	// Any other mission has no free summon, which callers see as a null key.
	switch (GuideState::Current().currentMission) {
	case eMissionID::SummoningMiner:
		return "SM";
	case eMissionID::SummoningHero:
		return "SH";
	default:
		return nullptr;
	}
}

} // namespace

// -- The summon level

void CardData::IncreaseCount(int32_t count) {
	// Added in 64 bits, so that a large count can't overflow before it is clamped. A miner count
	// of 1,700 and 30 more stops at 1,706.
	recallCount = int32_t(Util::Clamp(int64_t(recallCount) + count, 0, RulesOf(cardType).counts.back()));
}

int32_t CardData::GetLevel() const {
	// Climbs while the count reaches the start of the next level. A miner count of 400 passes 125
	// and 381 but not 828, which gives level 3. The limit is tested first, so a full count stays
	// at the last level and the result always has a row of odds.
	int32_t level = 1;
	while (level < GetLimitLevel() && recallCount >= GetNeedCountForNextLevel(level))
		level++;
	return level;
}

int32_t CardData::GetLimitLevel() const {
	return int32_t(RulesOf(cardType).odds.size());
}

// The table counts from 0 and levels from 1, so the entry at a level is where the following one
// begins, and level - 1 gives its own beginning. At the limit level it is the highest count.
int32_t CardData::GetNeedCountForNextLevel(int32_t level) const {
	return RulesOf(cardType).counts[size_t(level)];
}

// The share of the way through the current level. A miner count of 400 lies 19 into the 447
// between 381 and 828, about 0.04. At the last level the bar runs on to the highest count and is
// full there.
float CardData::GetProgress() const {
	const int32_t level = GetLevel();
	const int32_t from = GetNeedCountForNextLevel(level - 1), to = GetNeedCountForNextLevel(level);
	return std::clamp(float(recallCount - from) / float(to - from), 0.0f, 1.0f);
}

std::string CardData::GetProgressInfo() const {
	// Rounded down, so that 100% doesn't show before the level is complete.
	return std::to_string(Util::ToWhole(std::floor(GetProgress() * 100))) + "%";
}

// Takes a level from 1 up to the limit. Tiers that can't be drawn at that level are listed too,
// with 0.
std::vector<RecallProbabilityInfo> CardData::GetProbabilityListForInfo(int32_t level) const {
	const RecallRules& ofType = RulesOf(cardType);
	std::vector<RecallProbabilityInfo> list;
	for (int32_t tier = 0; tier < ofType.tiers; tier++)
		list.push_back({eCardQuality(tier), ofType.odds[size_t(level - 1)][size_t(tier)]});
	return list;
}

std::string RecallProbabilityInfo::GetProbabilityText() const {
	return ExtensionMethods::ToDecimalPointFormat(float(probability) / MAX_PROBABILITY * 100, 1) + "%";
}

// -- Summoning

int64_t CardData::GetNeedJewelAmount(int32_t count) const {
	// Only the two fixed counts have prices of their own. Others pay by the card, up to 40,000
	// jewels for 5,000.
	return count == SUMMON_A_COUNT   ? RulesOf(cardType).priceA
	       : count == SUMMON_B_COUNT ? RulesOf(cardType).priceB
	                                 : count * jewelsOfEachCard;
}

std::string CardData::GetADKey(eCardType cardType) {
	return std::string("SummonAD").append(EnumName(cardType));
}

bool CardData::IsOnBeginnerQuest() {
	const char* const key = KeyOfFreeRecall();
	// The free summon is open while the mission has a key and the server-kept list holds 0 for it;
	// DoRecall writes 1 there.
	return key && ServerPrefabData::GetInt(key) == 0;
}

eCardQuality CardData::GetRandomCardQuality(Random& random, int32_t level) const {
	const Odds& odds = RulesOf(cardType).odds[size_t(level - 1)];
	// The draw stays below MAX_PROBABILITY, and each tier takes its share off it until the rest
	// fits. For miners at level 3, a draw of 75,000 loses the 60,000 of the first tier, and the
	// 15,000 left fall within the 30,000 of the second.
	int32_t draw = random.Range(0, MAX_PROBABILITY);
	size_t tier = 0;
	while (draw >= odds[tier])
		draw -= odds[tier++];
	return eCardQuality(tier);
}

// The tier follows the odds, then each job is equally likely. This needs a hero of every listed
// job in every tier that can be drawn.
size_t HeroCardData::Draw(Random& random, int32_t level) const {
	const eCardQuality quality = GetRandomCardQuality(random, level);
	const std::span<const eUnitJob> jobs = UserCharacterData::GetJobList();
	const eUnitJob job = jobs[size_t(random.Range(0, int32_t(jobs.size())))];
	return PlaceOf(int32_t(owner.Get<UserCharacterData>().GetHero(job, quality)->unitID));
}

// Relies on cardList holding the tiers of a kind side by side in rising order. With three tiers to
// a kind, kind 2 and tier 1 lie at place 7.
size_t MinerCardData::Draw(Random& random, int32_t level) const {
	const int32_t kind = random.Range(0, int32_t(cardList.size()) / SUMMON_MINER_MAX_QUALITY);
	return size_t(kind * SUMMON_MINER_MAX_QUALITY + int32_t(GetRandomCardQuality(random, level)));
}

std::vector<RecallCardInfo> CardData::GetRandomCardList(int32_t count) {
	constexpr size_t none = SIZE_MAX;
	// Fixed for the whole summon: the count rises only after the last draw, so cards that carry
	// the player over a threshold are still drawn at the old odds.
	const int32_t level = GetLevel();
	std::vector<size_t> listed(cardList.size(), none); // where each card stands in the result of a large summon
	std::vector<RecallCardInfo> result;
	for (int32_t i = 0; i < count; i++) {
		const size_t place = Draw(Game::Current().random, level);
		cardList[place]->IncreaseCount(1);
		if (listed[place] != none) {
			result[listed[place]].count++;
			continue;
		}
		// Up to SUMMON_B_COUNT the places stay unlisted and every card drawn gets an entry of its
		// own, duplicates included. Larger summons gather the copies of a card in one entry. An
		// index is kept because it stays valid while the result grows.
		if (count > SUMMON_B_COUNT)
			listed[place] = result.size();
		result.push_back({cardList[place].get()});
	}
	IncreaseCount(count);
	return result;
}

bool CardData::IsOffered(int32_t count, eRecallPayment payment) const {
	// Cards that no save takes would be gone tomorrow, and their price with them.
	if (cardList.empty() || IsUnreadable())
		return false;
	// Beginners learn to summon without a price, and keep their jewels until then.
	if (payment == eRecallPayment::Jewel && owner.IsMyData() && IsOnBeginnerQuest())
		return false;
	// Counts between the small and the large summon are not for sale, and neither is anything
	// above mostCards.
	if (payment == eRecallPayment::Jewel)
		return count == SUMMON_A_COUNT || (count >= SUMMON_B_COUNT && count <= mostCards);
	// Without jewels there is only the small summon, for the player's own data; the free one needs
	// its mission as well.
	return count == SUMMON_A_COUNT && owner.IsMyData() && (payment == eRecallPayment::AD || IsOnBeginnerQuest());
}

Outcome CardData::Pay(int32_t count, eRecallPayment payment) {
	if (!IsOffered(count, payment))
		return eOutcome::NotOffered;
	// Whoever has watched an advert gets the cards, whatever became of the network.
	if (payment != eRecallPayment::AD && !owner.HasNetwork())
		return eOutcome::NoNetwork;
	if (payment == eRecallPayment::Jewel) {
		const int64_t price = GetNeedJewelAmount(count);
		return owner.ConsumeAsset(eAssetType::Jewel, price) ? eOutcome::Done : NotEnough(eAssetType::Jewel, price);
	}
	Util::SetADDelay(GetADKey(cardType));
	Requests::Send(ADLogInfoClass{randomADReward});
	owner.Tell(&PlayerSignals::questCounted, RulesOf(cardType).watchedAD, 1);
	return eOutcome::Done;
}

RecallResult CardData::DoRecall(int32_t count, eRecallPayment payment) {
	// Read before taskDone is signalled below, so that the key belongs to the mission under which
	// the summon was paid.
	const char* const freeRecall = payment == eRecallPayment::Free ? KeyOfFreeRecall() : nullptr;
	const Outcome outcome = Pay(count, payment);
	if (!outcome)
		return {outcome, {}};
	// Cards are drawn only once the payment went through; a refusal returns an empty list and
	// changes no counts.
	RecallResult result{outcome, GetRandomCardList(count)};
	// Counts the summon once, however many cards it brought.
	owner.Tell(&PlayerSignals::questCounted, RulesOf(cardType).summoned, 1);
	if (owner.IsMyData())
		GuideState::Current().taskDone(RulesOf(cardType).mission);
	if (freeRecall)
		ServerPrefabData::SetIntWithGoods(freeRecall, 1);
	// Comes last, so that the price, the cards and the new summon count are saved together.
	owner.Save(SaveNeed::High);
	return result;
}
