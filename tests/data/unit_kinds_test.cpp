#include "data/unit_kinds.h"

#include "engine/game.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

// Saves, other players and the rules of the battle know units by number.
TEST(UnitKinds, UnitsKeepTheirNumbers) {
	const std::pair<eUnitID, int32_t> known[] = {
	    {eUnitID::NewAssasin1, 1},
	    {eUnitID::NewGunner7, 337},
	    {eUnitID::HeroMax, 339},
	    {eUnitID::Rogue, 342},
	    {eUnitID::Assassin, 345},
	    {eUnitID::Dironwheel, 351},
	    {eUnitID::StageGreenDragon, 364},
	    {eUnitID::StageLightDragon, 369},
	    {eUnitID::Armageddon, 376},
	    {eUnitID::Flameheart, 381},
	    {eUnitID::Sky, 385},
	    {eUnitID::Pathfinder, 399},
	    {eUnitID::Steelclad, 405},
	    {eUnitID::Hero, 409},
	    {eUnitID::Bandit, 413},
	    {eUnitID::Waterserpent, 422},
	    {eUnitID::Nightgaunt, 430},
	    {eUnitID::Nwarrior, 437},
	    {eUnitID::Goblin, 479},
	    {eUnitID::Adept, 537},
	    {eUnitID::Zombie, 542},
	    {eUnitID::Soullesswose, 552},
	    {eUnitID::Knight, 555},
	    {eUnitID::Dabaddon, 559},
	    {eUnitID::Dwyvern, 618},
	    {eUnitID::Dgiantporcupine, 632},
	    {eUnitID::Dveteran, 636},
	    {eUnitID::Dcamelmaster, 647},
	    {eUnitID::Dsquire, 656},
	    {eUnitID::SeaserpentBoss, 700},
	    {eUnitID::Mage, 704},
	    {eUnitID::Redmagef, 706},
	    {eUnitID::Initiate, 709},
	    {eUnitID::DragonBoss, 711},
	    {eUnitID::Desoteric, 730},
	    {eUnitID::Dmystic, 732},
	    {eUnitID::Dbloodmanipulator, 749},
	    {eUnitID::Drichnew, 755},
	    {eUnitID::Silvermage, 761},
	    {eUnitID::Dhighlord, 769},
	    {eUnitID::Dincarnation, 770},
	    {eUnitID::Thunderguard, 786},
	    {eUnitID::Kensai, 790},
	    {eUnitID::ForestMon4, 800},
	    {eUnitID::ForestMon13, 815},
	    {eUnitID::HellMon3, 843},
	    {eUnitID::DarkMon18, 864},
	    {eUnitID::DarkMon19, 865},
	    {eUnitID::DarkMon3, 873},
	    {eUnitID::HeavenMon3, 900},
	    {eUnitID::EnemyHeavenMageEnd, 907},
	};
	for (const auto& [unit, number] : known)
		EXPECT_EQ(int32_t(unit), number) << EnumName(unit);

	std::set<int32_t> numbers;
	for (const EnumNames::Entry& entry : NamesOf(eUnitID{}).Entries()) {
		EXPECT_TRUE(numbers.insert(entry.value).second) << entry.name;
		// The object pools tell markers from units by these words.
		const bool marker = entry.name.find("Start") != entry.name.npos || entry.name.find("End") != entry.name.npos;
		EXPECT_EQ(marker, entry.name.starts_with("Enemy") ||
		                      (entry.name.starts_with("Hero") && entry.value != 409 && entry.value != 339))
		    << entry.name;
	}
	EXPECT_EQ(numbers.size(), 677u);
}

TEST(UnitKinds, AUnitHasTheJobOfItsGroup) {
	Game game;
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
	game.random.Seed(7);
	std::map<eUnitJob, int> melee, mages;
	for (int i = 0; i < 10000; i++) {
		melee[Util::GetUnitJob(eUnitID::ForestMon4)]++;
		mages[Util::GetUnitJob(eUnitID::ForestMon18)]++;
	}
	EXPECT_EQ(melee.size(), 4u);
	for (const eUnitJob job : {eUnitJob::Berserker, eUnitJob::Tank, eUnitJob::Paladin, eUnitJob::Assassin})
		EXPECT_NEAR(melee[job], 2500, 250);
	EXPECT_EQ(mages.size(), 4u);
	EXPECT_NEAR(mages[eUnitJob::WhiteMage], 4000, 300);
	for (const eUnitJob job : {eUnitJob::DarkMage, eUnitJob::Healer, eUnitJob::Buffer})
		EXPECT_NEAR(mages[job], 2000, 250);
}
