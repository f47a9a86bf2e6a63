#pragma once

#include "data/outcome.h"
#include "heroes/user_character_data.h"

// Who stands on the nine places of a team while the player puts it together. It is a copy: the heroes fight as before
// until it is applied.
class TeamFormation : public Object {
public:
	using HeroList = UserCharacterData::HeroList;

	explicit TeamFormation(UserCharacterData& heroes) : heroes(heroes) {}

	// Takes a team as it is stored, in place of all that was changed here.
	void SetPosition(int32_t formation);
	int32_t GetCurrentFormation() const { return formation; }

	// Nothing for a free place.
	UserCharacterInfo* GetHero(eUnitPosition position) const { return places[Slot(position)].Get(); }
	bool IsHeroInPosition(const UserCharacterInfo& hero) const;
	// From the first place to the last.
	HeroList GetAllocatedHeroList() const;
	int64_t GetBattlePower() const;

	// Whoever stood there leaves the team, and the hero his old place.
	void Place(UserCharacterInfo& hero, eUnitPosition position);
	void Exchange(eUnitPosition one, eUnitPosition other) { std::swap(places[Slot(one)], places[Slot(other)]); }
	void SetEmpty(eUnitPosition position) { places[Slot(position)] = {}; }

	// Fills the team anew by the plan of five that gives the most battle power, with the strongest hero of each job.
	// Chance decides between equal ones. A player without heroes for any plan gets an empty team, and a stronger team
	// stays as it is.
	void SetAutoPosition(Random& random);

	bool CanApply() const { return !GetAllocatedHeroList().empty(); }
	// From now on this team fights: the stage begins anew with it. The team of the island only moves there.
	Outcome Apply();

private:
	static size_t Slot(eUnitPosition position) { return size_t(position) - size_t(eUnitPosition::A); }

	void FollowPlan(int32_t plan, const HeroList& candidates);
	void Store();
	void UpdateHeadHero();

	UserCharacterData& heroes;
	int32_t formation = 0;
	std::array<Ref<UserCharacterInfo>, 9> places;
};
