/*
 * Checks the numbers and names of the unit enum and the job that belongs to a unit. Some units
 * have a fixed job, while others draw one at each call, so their test counts many draws.
 */
#include "data/unit_kinds.h"

#include "engine/game.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

TEST(UnitKinds, EachUnitHasItsNumber) {
	std::set<int32_t> numbers;
	for (const EnumNames::Entry& entry : NamesOf(eUnitID{}).Entries()) {
		// The set refuses a number it already holds, which shows two names with one value.
		EXPECT_TRUE(numbers.insert(entry.value).second) << entry.name;
		// The object pools tell markers from units by these words.
		const bool marker = entry.name.find("Start") != entry.name.npos || entry.name.find("End") != entry.name.npos;
		EXPECT_EQ(marker, entry.name.starts_with("Enemy") ||
		                      (entry.name.starts_with("Hero") && entry.value != 409 && entry.value != 339))
		    << entry.name;
	}
}

TEST(UnitKinds, AUnitHasTheJobOfItsGroup) {
	Game game;
	// Markers, the dummy and a number such as 2000 end as Assassin.
	const std::pair<eUnitID, eUnitJob> jobs[] = {
	    {eUnitID::NewAssasin1, eUnitJob::Assassin}, {eUnitID::NewMagician7, eUnitJob::WhiteMage},
	    {eUnitID::NewPaladin4, eUnitJob::Paladin},  {eUnitID::Knight, eUnitJob::Berserker},
	    {eUnitID::DragonBoss, eUnitJob::WhiteMage}, {eUnitID::ForestMon13, eUnitJob::Gunner},
	    {eUnitID::Dummy, eUnitJob::Assassin},       {eUnitID::EnemyTankStart, eUnitJob::Assassin},
	    {eUnitID::ForestMon14, eUnitJob::Archer},   {eUnitID(2000), eUnitJob::Assassin},
	};
	for (const auto& [unit, job] : jobs)
		EXPECT_EQ(Util::GetUnitJob(unit), job) << EnumName(unit);
}

TEST(UnitKinds, MonstersOfTheRegionsDrawTheirJob) {
	Game game;
	// The fixed seed makes the counts the same in each run.
	game.random.Seed(7);
	std::map<eUnitJob, int> melee, mages;
	for (int i = 0; i < 10000; i++) {
		melee[Util::GetUnitJob(eUnitID::ForestMon4)]++;
		mages[Util::GetUnitJob(eUnitID::ForestMon18)]++;
	}
	// The sizes are compared before the loops, because reading a missing job with [] would add it
	// to the map.
	EXPECT_EQ(melee.size(), 4u);
	for (const eUnitJob job : {eUnitJob::Berserker, eUnitJob::Tank, eUnitJob::Paladin, eUnitJob::Assassin})
		EXPECT_NEAR(melee[job], 2500, 250);
	EXPECT_EQ(mages.size(), 4u);
	// One job has 40 % of the draws and the other three 20 % each: 4000 + 3 * 2000 = 10000.
	EXPECT_NEAR(mages[eUnitJob::WhiteMage], 4000, 300);
	for (const eUnitJob job : {eUnitJob::DarkMage, eUnitJob::Healer, eUnitJob::Buffer})
		EXPECT_NEAR(mages[job], 2000, 250);
}
