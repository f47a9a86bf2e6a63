/*
 * Holds all heroes of a player, bought or not, and answers who is in which team, in which order
 * lists show them and who stands for the player. The constructor creates each hero once; the lists
 * are pointers to those heroes, picked by Where and ordered by SortBy. A formation of -1 means the
 * team in use. For the save, Saving settles the head hero, Write gives the changed heroes as
 * records, and Read puts records back into the existing heroes.
 */
#include "heroes/user_character_data.h"

#include "data/server_prefab_data.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "engine/log.h"
#include "foundation/numbers.h"
#include "foundation/preference_keys.h"
#include "net/link.h"

#include <algorithm>

namespace {

const RegisterPart<UserCharacterData> part(1, PartOwners::Everybody);

// The order that GetJobList hands out. The heroes themselves are created in the order of
// firstOfJob.
constexpr eUnitJob jobList[] = {eUnitJob::Tank,   eUnitJob::Paladin, eUnitJob::Berserker, eUnitJob::Assassin,
                                eUnitJob::Archer, eUnitJob::Gunner,  eUnitJob::WhiteMage, eUnitJob::DarkMage,
                                eUnitJob::Healer, eUnitJob::Buffer,  eUnitJob::Bard};

// The first hero of each job. Knights are known, but no player has them.
constexpr eUnitID firstOfJob[] = {eUnitID::NewAssasin1, eUnitID::NewBerserk1,  eUnitID::NewTanker1,
                                  eUnitID::NewArcher1,  eUnitID::NewMagician1, eUnitID::NewDarkMage1,
                                  eUnitID::NewHealer1,  eUnitID::NewBuffer1,   eUnitID::NewBard1,
                                  eUnitID::NewPaladin1, eUnitID::NewGunner1};

// These stand in team 0 of a new player; A, C and E stay free. Each id has to be among those the
// constructor creates, because it uses the found hero without a check.
constexpr std::pair<eUnitID, eUnitPosition> starters[] = {
    {eUnitID::NewTanker1, eUnitPosition::B},  {eUnitID::NewGunner1, eUnitPosition::D},
    {eUnitID::NewAssasin1, eUnitPosition::F}, {eUnitID::NewBuffer1, eUnitPosition::G},
    {eUnitID::NewBard1, eUnitPosition::H},    {eUnitID::NewMagician1, eUnitPosition::I},
};

bool HasCards(const UserCharacterInfo& hero) {
	return hero.quality <= eCardQuality::L;
}

bool IsOnIsland(const UserCharacterInfo& hero) {
	return hero.IsInFormation(int32_t(eFormation::Island));
}

// What orders the heroes who are not in the team that is looked at.
struct Ranks {
	// A smaller rank comes first. All four have to be greater than any place in a team, or others
	// would get between its members.
	int32_t firstOther; // in the first of the two other teams,
	int32_t secondOther;
	int32_t island;
	int32_t nowhere;
};

// Members of the team rank by their place. Others take the rank of the first team they are found
// in, so the island counts only for heroes who are in none of the three teams.
int32_t RankIn(const UserCharacterInfo& hero, int32_t formation, const Ranks& ranks) {
	if (hero.IsInFormation(formation))
		return int32_t(hero.GetUnitPosition(formation));
	int32_t rank = ranks.firstOther;
	for (int32_t other = 0; other < 3; other++) {
		if (other == formation)
			continue;
		if (hero.IsInFormation(other))
			return rank;
		// Only the first other team gets the first rank. Seen from team 1, that is team 0, and
		// team 2 gets the second.
		rank = ranks.secondOther;
	}
	return IsOnIsland(hero) ? ranks.island : ranks.nowhere;
}

// The team first, then heroes of another one, then those without, and the island last.
int32_t GetPositionValue(const UserCharacterInfo& hero, int32_t formation, int32_t current) {
	// Seen from team 0, a hero in team 1 gets 99, one without a place 999, one in team 2 9999 and
	// one who is only on the island 99999.
	if (formation != int32_t(eFormation::Island))
		return RankIn(hero, formation, {99, 9999, 99999, 999});
	if (IsOnIsland(hero))
		return int32_t(hero.GetUnitPosition(formation));
	// Seen from the island, the team in use follows its members. If the index is none of the three
	// teams, team 0 stands in for it.
	return hero.IsInFormation(current < 3 ? current : 0) ? 99 : 999;
}

template<class List, class Key>
void SortBy(List& list, Key key) {
	// Stable, so heroes with equal keys stay in the order of characterList. The keys go up; for
	// the highest first, callers negate them.
	std::stable_sort(list.begin(), list.end(), [&](const auto* a, const auto* b) { return key(*a) < key(*b); });
}

} // namespace

UserCharacterData::UserCharacterData(UserData& owner) : SavePart(owner) {
	// The ids of a job have to follow each other, as its seven tiers are counted up from the
	// first. Eleven jobs make 77 heroes.
	for (const eUnitID first : firstOfJob)
		for (int32_t tier = 0; tier < 7; tier++)
			characterList.emplace_back(eUnitID(int32_t(first) + tier), &owner);
	for (const auto& [unitID, position] : starters) {
		UserCharacterInfo& hero = *GetHero(unitID);
		hero.SetPurchased(true);
		hero.position[0] = position;
	}
}

// Null for an id that the constructor didn't create, such as one from a save with other heroes.
UserCharacterInfo* UserCharacterData::GetHero(eUnitID unitID) {
	const auto hero = std::find_if(characterList.begin(), characterList.end(),
	                               [&](const UserCharacterInfo& one) { return one.unitID == unitID; });
	return hero == characterList.end() ? nullptr : &*hero;
}

UserCharacterInfo* UserCharacterData::GetHero(eUnitJob unitJob, eCardQuality quality) {
	const auto hero = std::find_if(characterList.begin(), characterList.end(), [&](const UserCharacterInfo& one) {
		// Tiers above L are never found this way, even though the heroes exist.
		return one.unitJob == unitJob && one.quality == quality && HasCards(one);
	});
	return hero == characterList.end() ? nullptr : &*hero;
}

std::span<const eUnitJob> UserCharacterData::GetJobList() {
	return jobList;
}

// The pointers lead into characterList, so changes through them change the player's heroes.
template<class Condition>
UserCharacterData::HeroList UserCharacterData::Where(Condition condition) {
	HeroList list;
	for (UserCharacterInfo& hero : characterList)
		if (condition(hero))
			list.push_back(&hero);
	return list;
}

UserCharacterData::HeroList UserCharacterData::GetAllocatedCharacterList(int32_t formation) {
	HeroList list = Where([&](const UserCharacterInfo& hero) { return hero.IsInFormation(formation); });
	// Callers rely on this order: the front of the list is the hero on the foremost taken place.
	SortBy(list, [&](const UserCharacterInfo& hero) { return hero.GetUnitPosition(formation); });
	return list;
}

UserCharacterData::HeroList UserCharacterData::GetPurchasedCharacterList() {
	return Where([](const UserCharacterInfo& hero) { return hero.IsPurchased(); });
}

UserCharacterData::HeroList UserCharacterData::GetPurchasedCharacterList(bool sort, int32_t formation) {
	const bool forIsland = formation == int32_t(eFormation::Island);
	HeroList list = Where([&](const UserCharacterInfo& hero) {
		// For the island, members of all three teams are left out. For a team only the islanders
		// are, so heroes of another team can be chosen as well.
		const bool elsewhere =
		    forIsland ? hero.IsInFormation(0) || hero.IsInFormation(1) || hero.IsInFormation(2) : IsOnIsland(hero);
		return !elsewhere && hero.IsPurchased();
	});
	// The order goes by the team in use; the formation asked for only decides who is left out.
	const int32_t current = owner.userSaveData.teamFormatinoIndex;
	if (sort)
		SortBy(list, [&](const UserCharacterInfo& hero) { return GetPositionValue(hero, current, current); });
	return list;
}

UserCharacterData::HeroList UserCharacterData::GetAllHeroList() {
	return Where(HasCards);
}

UserCharacterData::HeroList UserCharacterData::GetAllCharacterList(eUnitJob unitJob) {
	// Heroes that the player hasn't bought are included.
	HeroList list = Where([&](const UserCharacterInfo& hero) { return hero.unitJob == unitJob && HasCards(hero); });
	const int32_t current = owner.userSaveData.teamFormatinoIndex;
	SortBy(list, [&](const UserCharacterInfo& hero) { return GetPositionValue(hero, current, current); });
	return list;
}

UserCharacterData::HeroList
UserCharacterData::GetAllPurchasedCharacterListForCharacterInventory(bool sort, bool excludeIslandHero) {
	HeroList list = Where(
	    [&](const UserCharacterInfo& hero) { return hero.IsPurchased() && !(excludeIslandHero && IsOnIsland(hero)); });
	const int32_t current = owner.userSaveData.teamFormatinoIndex;
	// The ranks need one of the three teams, so team 0 is used when the index is another.
	const int32_t team = current < 3 ? current : 0;
	if (sort)
		SortBy(list, [&](const UserCharacterInfo& hero) {
			// Their places count first; the id orders the others of one kind.
			const int32_t rank = RankIn(hero, team, {9999, 99999, 999, 999999});
			// The team comes by place, then the island, the first other team, the second and those
			// without a place. A hero with id 120 and no place gets 999999 + 120 = 1000119. The
			// groups stay apart as long as ids differ by less than 9000, the smallest gap between
			// the ranks.
			return hero.IsInFormation(team) ? rank : rank + int32_t(hero.unitID);
		});
	return list;
}

UserCharacterData::HeroList UserCharacterData::GetAllPurchasedCharacterListForCharacterInventoryUI() {
	HeroList list =
	    GetAllPurchasedCharacterListForCharacterInventory(true, !ServerPrefabData::GetInt("ShowIslandHero"));
	// Without this setting only the team in use remains. Heroes placed in another team go too, not
	// just those without a place.
	if (owner.userSaveData.teamFormatinoIndex < 3 && !ServerPrefabData::GetInt("ShowUnplacedHero"))
		std::erase_if(list, [](const UserCharacterInfo* hero) { return !hero->IsInFormation(-1); });
	return list;
}

UserCharacterData::HeroList UserCharacterData::GetPurchasedCharacterListOrderByGrade(int32_t formation) {
	const int32_t current = owner.userSaveData.teamFormatinoIndex;
	const bool forIsland = (formation == -1 ? current : formation) == int32_t(eFormation::Island);
	// Members get 2. Next come those who are free to join with 1, and last those bound elsewhere
	// with 0: for the island the heroes of the team in use, for a team the islanders.
	const auto placeInList = [&](const UserCharacterInfo& hero) {
		if (hero.IsInFormation(formation))
			return 2;
		return int(forIsland ? !hero.IsInFormation(std::min(current, 2)) : !IsOnIsland(hero));
	};
	HeroList list = GetPurchasedCharacterList();
	SortBy(list, [&](const UserCharacterInfo& hero) {
		// Negated values put the highest first, so members begin with -2. Within equal tier, grade
		// and level the job goes upwards.
		return std::tuple(-placeInList(hero), -int32_t(hero.quality), -hero.grade, -hero.reinforceLevel, hero.unitJob);
	});
	return list;
}

UserCharacterData::HeroList UserCharacterData::GetHeroListForTransfer(const UserCharacterInfo& baseHero) {
	HeroList list = Where([&](const UserCharacterInfo& hero) {
		return hero.unitJob == baseHero.unitJob && &hero != &baseHero && hero.IsPurchased();
	});
	// The highest tier is at the front, and the list is empty if the player has no other hero of
	// this job.
	SortBy(list, [](const UserCharacterInfo& hero) { return -int32_t(hero.quality); });
	return list;
}

UserCharacterInfo* UserCharacterData::GetInitHero(eUnitPosition position) {
	const auto hero = std::find_if(characterList.begin(), characterList.end(),
	                               [&](const UserCharacterInfo& one) { return one.position[0] == position; });
	return hero == characterList.end() ? nullptr : &*hero;
}

int64_t UserCharacterData::GetTotalBattlePower(int32_t formation) {
	int64_t power = 0;
	// The sum stops at the limit of the type instead of wrapping round.
	for (const UserCharacterInfo* hero : GetAllocatedCharacterList(formation))
		power = Util::SaturatedAdd(power, hero->GetTotalBattlePower());
	return power;
}

float UserCharacterData::GetItemSpecialAbilityRate(eItemSpecialAbility ability, int32_t formation) {
	float rate = 0;
	for (const UserCharacterInfo* hero : GetAllocatedCharacterList(formation))
		rate += hero->GetItemSpecialAbilityRate(ability);
	return rate;
}

// The stored place decides, not the stored id: if another hero has moved to that place, he is the
// head hero now. When nobody stands there, or the index is none of the three teams, the foremost
// hero is taken. An empty team gives an empty id.
eUnitID UserCharacterData::GetHeadHeroID() {
	const UserSaveData& save = owner.userSaveData;
	const HeroList team = GetAllocatedCharacterList(-1);
	for (const UserCharacterInfo* hero : team)
		if (save.teamFormatinoIndex < 3 && int32_t(hero->GetUnitPosition(-1)) == save.representationHeroIndex)
			return hero->unitID;
	return team.empty() ? eUnitID{} : team.front()->unitID;
}

UserCharacterInfo* UserCharacterData::GetHeadHero() {
	const HeroList team = GetAllocatedCharacterList(-1);
	// With nobody in the team the first hero of the list stands in, so the result is never null.
	// Below, the id comes from a member, so it is found.
	if (team.empty())
		return &characterList.front();
	return owner.IsMyData() ? GetHero(GetHeadHeroID()) : team.front();
}

// The hero has to be in the team in use, since his place there is stored. The place is updated
// each time, but the signal is sent only when the id changes.
void UserCharacterData::SetHeadHero(const UserCharacterInfo& hero) {
	UserSaveData& save = owner.userSaveData;
	if (save.teamFormatinoIndex < 3)
		save.representationHeroIndex = int32_t(hero.GetUnitPosition(-1));
	if (std::exchange(save.representationHeroID, int32_t(hero.unitID)) != int32_t(hero.unitID))
		owner.Tell(&PlayerSignals::headHeroChanged, hero.unitID);
}

void UserCharacterData::ChooseHeadHero(const UserCharacterInfo& hero, std::function<void(bool)> then) {
	const RequestChangeRepresentationHeroClass request{Util::GetUserID(), int32_t(hero.GetUnitPosition(-1)),
	                                                   hero.unitID};
	// The answer may come when this data is gone, which the Ref shows; then the callback isn't
	// called at all. The hero is kept by id and looked up anew instead of holding the caller's
	// reference.
	const auto take = [heroes = Ref(this), unitID = hero.unitID, then](const WWWResult& result) {
		if (!heroes)
			return;
		const UserCharacterInfo& chosen = *heroes->GetHero(unitID);
		// The team may have changed while the request was under way, so a hero who has left it is
		// refused even if the server agreed.
		const bool done = result && chosen.IsInFormation(-1);
		if (done) {
			heroes->SetHeadHero(chosen);
			heroes->owner.Save(SaveNeed::High);
		}
		then(done);
	};
	if (!Link::Send(eServerAPIType::RequestChangeRepresentationHero, Util::Serialize(request), take))
		then(false);
}

void UserCharacterData::Saving() {
	UserSaveData& save = owner.userSaveData;
	// A team without heroes can't have a head hero. The player goes back to team 0, and the stored
	// head hero stays as he was.
	if (GetAllocatedCharacterList(-1).empty()) {
		save.teamFormatinoIndex = 0;
		return;
	}
	// Brings the stored id and place in line with the team. The id comes from a member of a team
	// that isn't empty, so the hero is found.
	SetHeadHero(*GetHero(GetHeadHeroID()));
}

std::string UserCharacterData::Write() {
	std::string text;
	for (UserCharacterInfo& hero : characterList) {
		if (!hero.IsPurchased())
			continue;
		// Has to come before the record is made, so that the record and its hash are built from
		// the updated hero.
		hero.UpdateTotalAbsorbRate();
		const UserCharacterInfoClass record = hero.ToRecord();
		// Only heroes whose hash has changed are written. Two of them give "[a,b]"; without any
		// the text stays empty rather than becoming "[]".
		if (Changed(int64_t(hero.unitID), Util::GetHashCode(record)))
			text.append(text.empty() ? "[" : ",").append(Util::Serialize(record));
	}
	return text.empty() ? text : text + ']';
}

void UserCharacterData::Read(const std::string& text) {
	// An empty list leaves the starters where the constructor put them. Otherwise team 0 is
	// cleared first, or starters missing from the records would stand beside the loaded team.
	auto list = Util::Deserialize<SafeList<UserCharacterInfoClass>>(text).value();
	// The save tells who is in the team, and not who is not.
	if (!list.empty())
		for (UserCharacterInfo& hero : characterList)
			hero.position[0] = eUnitPosition::None;
	int32_t unknownItems = 0;
	TakeEntries<0>(std::move(list), [&](const UserCharacterInfoClass& record) {
		// A record with an unknown id changes no hero, but its id is still returned like the
		// others.
		if (UserCharacterInfo* hero = GetHero(record.unitID))
			unknownItems += hero->FromRecord(record);
		return record.unitID;
	});
	// Counted over all heroes, so there is one message for the whole load instead of one for each
	// hero.
	if (unknownItems > 0)
		Log::Error("heroes wear " + std::to_string(unknownItems) + " items that this client does not know");
}

void UserCharacterData::Loaded() {
	for (UserCharacterInfo& hero : characterList)
		if (hero.IsPurchased())
			hero.Repair();
}
