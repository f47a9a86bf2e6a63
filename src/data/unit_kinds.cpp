/*
 * Derives what a unit is from its ID and job. GetUnitJob finds the job by the group markers around
 * the ID, and the class, weapon and armor then follow from that job through plain switches. Some
 * enemy groups have no fixed job and draw one at random, so a caller that needs a steady answer
 * has to keep the first one.
 */
#include "data/unit_kinds.h"

#include "engine/game.h"

#include <algorithm>

namespace {

// The members of a group stand between its markers.
struct GroupOfJob {
	eUnitID start;
	eUnitID end;
	// Max in the drawn lists, where only the range counts and the job is not read.
	eUnitJob job;
};

using enum eUnitID;

// A new unit inside an existing pair of markers needs no change here, while a new group needs a
// row, or its units end up as Assassin.
constexpr GroupOfJob groups[] = {
    {HeroBerserkerStart, HeroBerserkerEnd, eUnitJob::Berserker},
    {HeroTankStart, HeroTankEnd, eUnitJob::Tank},
    {HeroKnightStart, HeroKnightEnd, eUnitJob::Knight},
    {HeroArcherStart, HeroArcherEnd, eUnitJob::Archer},
    {HeroMageStart, HeroMageEnd, eUnitJob::WhiteMage},
    {HeroDarkMageStart, HeroDarkMageEnd, eUnitJob::DarkMage},
    {HeroHealerStart, HeroHealerEnd, eUnitJob::Healer},
    {HeroBufferStart, HeroBufferEnd, eUnitJob::Buffer},
    {HeroBardStart, HeroBardEnd, eUnitJob::Bard},
    {HeroPaladinStart, HeroPaladinEnd, eUnitJob::Paladin},
    {HeroGunnerStart, HeroGunnerEnd, eUnitJob::Gunner},
    {EnemyBerserkerStart, EnemyBerserkerEnd, eUnitJob::Berserker},
    {EnemyTankStart, EnemyTankEnd, eUnitJob::Tank},
    {EnemyKnightStart, EnemyKnightEnd, eUnitJob::Knight},
    {EnemyArcherStart, EnemyArcherEnd, eUnitJob::Archer},
    {EnemyMageStart, EnemyMageEnd, eUnitJob::WhiteMage},
    {EnemyDarkMageStart, EnemyDarkMageEnd, eUnitJob::DarkMage},
    {EnemyHealerStart, EnemyHealerEnd, eUnitJob::Healer},
    {EnemyBufferStart, EnemyBufferEnd, eUnitJob::Buffer},
    {EnemyGunnerStart, EnemyGunnerEnd, eUnitJob::Gunner},
    {EnemyBardStart, EnemyBardEnd, eUnitJob::Bard},
    {EnemyForestArcherStart, EnemyForestArcherEnd, eUnitJob::Archer},
    {EnemyForestGunnerStart, EnemyForestGunnerEnd, eUnitJob::Gunner},
    {EnemyHellArcherStart, EnemyHellArcherEnd, eUnitJob::Archer},
    {EnemyHellGunnerStart, EnemyHellGunnerEnd, eUnitJob::Gunner},
    {EnemyDarkArcherStart, EnemyDarkArcherEnd, eUnitJob::Archer},
    {EnemyDarkGunnerStart, EnemyDarkGunnerEnd, eUnitJob::Gunner},
    {EnemyHeavenArcherStart, EnemyHeavenArcherEnd, eUnitJob::Archer},
    {EnemyHeavenGunnerStart, EnemyHeavenGunnerEnd, eUnitJob::Gunner},
};

constexpr GroupOfJob drawnMelee[] = {
    {EnemyForestMeleeStart, EnemyForestMeleeEnd, eUnitJob::Max},
    {EnemyHellMeleeStart, EnemyHellMeleeEnd, eUnitJob::Max},
    {EnemyDarkMeleeStart, EnemyDarkMeleeEnd, eUnitJob::Max},
    {EnemyHeavenMeleeStart, EnemyHeavenMeleeEnd, eUnitJob::Max},
};

constexpr GroupOfJob drawnMages[] = {
    {EnemyForestMageStart, EnemyForestMageEnd, eUnitJob::Max},
    {EnemyHellMageStart, EnemyHellMageEnd, eUnitJob::Max},
    {EnemyDarkStageMageStart, EnemyDarkStageMageEnd, eUnitJob::Max},
    {EnemyHeavenMageStart, EnemyHeavenMageEnd, eUnitJob::Max},
};

// Both markers are excluded, so a marker's own ID belongs to no group through its own row. The
// first matching row wins, which would decide if two ranges overlapped.
template<size_t count>
const GroupOfJob* Find(const GroupOfJob (&list)[count], eUnitID unitID) {
	const auto found = std::find_if(std::begin(list), std::end(list), [&](const GroupOfJob& group) {
		return unitID > group.start && unitID < group.end;
	});
	return found == std::end(list) ? nullptr : found;
}

// The upper bound of Range is not drawn, so the index stays within the array. A job listed twice
// is twice as likely.
template<size_t count>
eUnitJob Draw(const eUnitJob (&jobs)[count]) {
	return jobs[Game::Current().random.Range(0, int32_t(count))];
}

} // namespace

// Fixed groups are tried first, then the drawn ones. Each call for a drawn unit rolls again, so
// two calls with the same ID can give different jobs.
eUnitJob Util::GetUnitJob(eUnitID unitID) {
	if (const GroupOfJob* group = Find(groups, unitID))
		return group->job;
	if (Find(drawnMelee, unitID))
		return Draw({eUnitJob::Berserker, eUnitJob::Tank, eUnitJob::Paladin, eUnitJob::Assassin});
	if (Find(drawnMages, unitID))
		return Draw({eUnitJob::WhiteMage, eUnitJob::WhiteMage, eUnitJob::DarkMage, eUnitJob::Healer, eUnitJob::Buffer});
	// Also the answer for IDs outside the listed groups, whatever they are.
	return eUnitJob::Assassin;
}

eUnitClass Util::GetUnitClass(eUnitJob job) {
	switch (job) {
	case eUnitJob::Archer:
	case eUnitJob::Gunner:
		return eUnitClass::Range;
	case eUnitJob::WhiteMage:
	case eUnitJob::DarkMage:
	case eUnitJob::Healer:
	case eUnitJob::Buffer:
	case eUnitJob::Bard:
		return eUnitClass::Mage;
	// Takes in the melee jobs, Assassin among them, and also Max.
	default:
		return eUnitClass::Melee;
	}
}

bool Util::IsPhysicsAttackType(eUnitJob job) {
	// Ranged units count as physical too; only the Mage class, which includes Buffer and Bard,
	// does not.
	return GetUnitClass(job) != eUnitClass::Mage;
}

eWeaponType Util::GetWeaponType(eUnitJob job) {
	switch (job) {
	case eUnitJob::Tank:
	case eUnitJob::Knight:
	case eUnitJob::Berserker:
	case eUnitJob::Paladin:
		return eWeaponType::Sword;
	case eUnitJob::Assassin:
		return eWeaponType::Dagger;
	case eUnitJob::Archer:
		return eWeaponType::Bow;
	case eUnitJob::Gunner:
		return eWeaponType::Gun;
	// Bard is the one job of the Mage class without a staff.
	case eUnitJob::Bard:
		return eWeaponType::Harp;
	case eUnitJob::WhiteMage:
	case eUnitJob::DarkMage:
	case eUnitJob::Healer:
	case eUnitJob::Buffer:
		return eWeaponType::Staff;
	default:
		return eWeaponType::None;
	}
}

// Armor does not follow the class: Buffer and Bard are of the Mage class but wear leather like the
// ranged jobs, and the Sword jobs are split between plate and chain.
eArmorType Util::GetArmorType(eUnitJob job) {
	switch (job) {
	case eUnitJob::Tank:
	case eUnitJob::Paladin:
		return eArmorType::Plate;
	case eUnitJob::Knight:
	case eUnitJob::Berserker:
		return eArmorType::Chain;
	case eUnitJob::WhiteMage:
	case eUnitJob::DarkMage:
	case eUnitJob::Healer:
		return eArmorType::Fabric;
	case eUnitJob::Assassin:
	case eUnitJob::Archer:
	case eUnitJob::Buffer:
	case eUnitJob::Bard:
	case eUnitJob::Gunner:
		return eArmorType::Leather;
	default:
		return eArmorType::None;
	}
}

float Util::GetCardSoulAbsorbRate(eCardQuality quality) {
	switch (quality) {
	case eCardQuality::B:
		return 0.3f;
	case eCardQuality::A:
		return 0.4f;
	case eCardQuality::E:
		return 0.5f;
	case eCardQuality::L:
		return 0.6f;
	case eCardQuality::M:
		return 0.7f;
	// Qualities not listed share the lowest rate; from B to M it climbs in steps of 0.1.
	default:
		return 0.2f;
	}
}
