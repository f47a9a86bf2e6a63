#pragma once

#include "data/outcome.h"
#include "data/save_part.h"
#include "heroes/card_info.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class Random;

ENUM(eCardType, Hero, Miner)

struct CardDataClass {
	int32_t recallCount = 1;
	SafeList<CardInfoClass> cardDataList;
	FIELDS(CardDataClass, AsBi(recallCount), cardDataList)
};

// What a summon brought, or a promotion of all cards.
struct RecallCardInfo {
	Ref<iCardInfo> cardInfo;
	int32_t count = 1; // the copies
};
struct CardPromoteInfo {
	Ref<iCardInfo> cardInfo;
	int32_t promoteCount = 0; // the grades
};

// The chance of a tier at one summon level.
struct RecallProbabilityInfo {
	eCardQuality quality;
	int32_t probability; // out of 100,000

	std::string GetProbabilityText() const;
};

// How a summon is paid. An advert was watched before; beginners have one summon of 20 for nothing.
ENUM(eRecallPayment, Jewel, AD, Free)

struct RecallResult {
	Outcome outcome;
	std::vector<RecallCardInfo> cards;
};

// The cards of one type that a player holds. They come by summoning, and the more the player has summoned, the better
// are the odds.
class CardData : public SavePart {
public:
	CardData(UserData& owner, eCardType cardType) : SavePart(owner), cardType(cardType) {}

	static CardData& Of(const UserData& player, eCardType cardType);

	const eCardType cardType;
	// In the order of the heroes or miners, of whom each has one. Empty when the player's model has no miners.
	std::vector<std::unique_ptr<iCardInfo>> cardList;

	iCardInfo* GetCard(int32_t id) const;

	bool CanPromote() const;
	// Promotes every card as often as its copies allow.
	std::vector<CardPromoteInfo> GetCardToPromoteList();

	// -- The summon level, which follows from how many cards were summoned

	int32_t recallCount = 1;

	void IncreaseCount(int32_t count);
	int32_t GetLevel() const;
	int32_t GetLimitLevel() const;
	// The count at which the next level begins; of the last one, the highest count.
	int32_t GetNeedCountForNextLevel(int32_t level) const;
	float GetProgress() const;
	std::string GetProgressInfo() const;
	// Of every tier that can come at any level.
	std::vector<RecallProbabilityInfo> GetProbabilityListForInfo(int32_t level) const;

	// -- Summoning

	// Checks, takes the price, draws and saves; the price is gone only when the cards are there.
	RecallResult DoRecall(int32_t count, eRecallPayment payment);
	// 20 and 50 cards have a price of their own.
	int64_t GetNeedJewelAmount(int32_t count) const;
	// Draws without a price. A large summon lists each card once, with its number.
	std::vector<RecallCardInfo> GetRandomCardList(int32_t count);

	// The summon for an advert: under this key the server-kept list holds when the next one is possible.
	static std::string GetADKey(eCardType cardType);
	// Whether it needs no advert, since the beginner's current mission asks for a summon.
	static bool IsOnBeginnerQuest();

protected:
	std::string Write() override;
	void Read(const std::string& text) override;

	// The place of a random card in the list.
	virtual size_t Draw(Random& random, int32_t level) const = 0;
	eCardQuality GetRandomCardQuality(Random& random, int32_t level) const;
	size_t PlaceOf(int32_t id) const;

private:
	bool IsOffered(int32_t count, eRecallPayment payment) const;
	Outcome Pay(int32_t count, eRecallPayment payment);
};

// A hero of whom the player holds a card is owned, and cards raise the caps of levels.
class HeroCardData : public CardData {
public:
	explicit HeroCardData(UserData& owner);

	int32_t GetHaveCardCount(eUnitID hero) const;
	void ConsumeCard(eUnitID hero, int32_t count);

protected:
	size_t Draw(Random& random, int32_t level) const override;
};

class MinerCardData : public CardData {
public:
	explicit MinerCardData(UserData& owner);

protected:
	size_t Draw(Random& random, int32_t level) const override;
};
