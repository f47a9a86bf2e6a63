#pragma once

#include "data/save_part.h"
#include "heroes/user_character_info.h"

#include <array>
#include <deque>
#include <functional>
#include <span>
#include <vector>

// All heroes of the game, as one player has them. The roster never changes; owning a hero is a state of it.
class UserCharacterData : public SavePart {
public:
	// A new player has six heroes, who stand in the first formation.
	explicit UserCharacterData(UserData& owner);

	std::deque<UserCharacterInfo> characterList; // job by job, from the lowest tier to the highest

	UserCharacterInfo* GetHero(eUnitID unitID);
	// Only heroes that have cards, so none of the two highest tiers.
	UserCharacterInfo* GetHero(eUnitJob unitJob, eCardQuality quality);

	// In the order in which summoning and the hero book know them.
	static std::span<const eUnitJob> GetJobList();
	// What the default stats of a hero are made of; `grade` is the tier, from 1.
	static std::array<int32_t, 14> GetBaseStat(eUnitJob unitJob, int32_t grade);
	// Those before any level, made of these. Rates are fractions.
	static std::array<float, 14> GetDefaultStat(const std::array<int32_t, 14>& baseStat);
	static std::span<const eSkillID> GetSkillsOfJob(eUnitJob unitJob);

	// Gives back once what all skills have cost, since their price fell.
	void DoReturnSkillCost();

	// -- Lists; formation -1 is the one that the owner uses.

	using HeroList = std::vector<UserCharacterInfo*>;

	// A team, from the first place to the last.
	HeroList GetAllocatedCharacterList(int32_t formation);
	HeroList GetPurchasedCharacterList();
	// Who can be placed: heroes of the island stay out of the other teams, and the other way round.
	HeroList GetPurchasedCharacterList(bool sort, int32_t formation);
	// Those with cards, owned or not.
	HeroList GetAllHeroList();
	HeroList GetAllCharacterList(eUnitJob unitJob);
	HeroList GetAllPurchasedCharacterListForCharacterInventory(bool sort, bool excludeIslandHero);
	// As the player set up the hero inventory.
	HeroList GetAllPurchasedCharacterListForCharacterInventoryUI();
	// For the team editor: the team first, then the strongest.
	HeroList GetPurchasedCharacterListOrderByGrade(int32_t formation);
	HeroList GetHeroListForTransfer(const UserCharacterInfo& baseHero);
	UserCharacterInfo* GetInitHero(eUnitPosition position);

	// -- Of a whole team

	int64_t GetTotalBattlePower(int32_t formation);
	float GetItemSpecialAbilityRate(eItemSpecialAbility ability, int32_t formation);

	// -- The hero that stands for the player

	eUnitID GetHeadHeroID();
	UserCharacterInfo* GetHeadHero();
	// Somebody of the team that the owner uses.
	void SetHeadHero(const UserCharacterInfo& hero);
	// The player chooses one himself. The server hears of it first, and without its yes nothing changes.
	void ChooseHeadHero(const UserCharacterInfo& hero, std::function<void(bool done)> then);

	void Loaded() override;
	void Saving() override;

protected:
	std::string Write() override;
	void Read(const std::string& text) override;

private:
	template<class Condition>
	HeroList Where(Condition condition);
};
