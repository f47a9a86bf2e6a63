#pragma once

#include "data/unit_kinds.h"
#include "engine/ref.h"
#include "foundation/record.h"
#include "heroes/miners.h"

#include <cstdint>
#include <string>

class CardData;
class UserCharacterInfo;

// One card, as saves hold it.
struct CardInfoClass {
	int32_t id = 0; // the `eUnitID` or `eMinerID`
	eCardQuality q = eCardQuality::C;
	int32_t c = 0; // the copies that the player holds
	FIELDS(CardInfoClass, AsBi(id), AsBi(q), AsBi(c))
};

// The card of a hero or a miner. Who gets a copy owns the hero or miner from then on; copies pay for promotions.
class iCardInfo : public Object, public CardInfoClass {
public:
	iCardInfo(CardData& parent, int32_t id, eCardQuality quality) : CardInfoClass{id, quality}, parent(parent) {}
	~iCardInfo() override { Leave(); }

	CardData& parent;

	// A card has one of the two.
	virtual UserCharacterInfo* GetHero() const { return nullptr; }
	virtual MinerState* GetMiner() const { return nullptr; }

	eCardQuality GetQuality() const { return q; }
	int32_t GetCount() const { return c; }
	void IncreaseCount(int32_t count);
	void ConsumeCount(int32_t count);
	// The player held copies at some time, so that saves name the card.
	bool WasHeld() const { return wasHeld; }
	void SetCount(int64_t count);

	virtual std::string GetAtlas() const = 0;
	virtual std::string GetPortrait() const = 0;
	std::string GetStarPrefab() const;
	int32_t GetStarCount() const;

	// -- Promotion. `plusGrade` looks that many grades ahead.

	virtual int32_t GetGrade() const = 0;
	virtual int32_t GetCountForPromote(int32_t plusGrade = 0) const = 0;
	// Not held to 1.
	float GetProgressForPromote() const { return float(c) / float(GetCountForPromote()); }
	bool HasAllStars() const;
	bool CanPromote(int32_t plusGrade = 0) const;
	// As often as the copies allow, at most so many times. Returns the grades gained.
	int32_t DoPromote(int32_t mostGrades = 1);

protected:
	virtual void SetPurchased() = 0;
	virtual void IncreaseGrade(int32_t grades) = 0;

private:
	bool wasHeld = false;
};

class HeroCardInfo : public iCardInfo {
public:
	HeroCardInfo(CardData& parent, UserCharacterInfo& hero);

	UserCharacterInfo* GetHero() const override { return &hero; }
	std::string GetAtlas() const override;
	std::string GetPortrait() const override;
	int32_t GetGrade() const override;
	int32_t GetCountForPromote(int32_t plusGrade) const override;

protected:
	void SetPurchased() override;
	void IncreaseGrade(int32_t grades) override;

private:
	UserCharacterInfo& hero;
};

class MinerCardInfo : public iCardInfo {
public:
	MinerCardInfo(CardData& parent, MinerState& miner);

	MinerState* GetMiner() const override { return &miner; }
	std::string GetAtlas() const override { return "mineItemIcon"; }
	std::string GetPortrait() const override { return std::string(EnumName(miner.id)); }
	int32_t GetGrade() const override { return miner.grade; }
	int32_t GetCountForPromote(int32_t plusGrade) const override;

protected:
	void SetPurchased() override { miner.purchased = 1; }
	void IncreaseGrade(int32_t grades) override { miner.grade += grades; }

private:
	MinerState& miner;
};
