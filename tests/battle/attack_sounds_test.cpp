/*
 * Checks that a unit's own attack sound goes before that of its job, and that a job may have none.
 */
#include "battle/attack_sounds.h"
#include "engine/game.h"

#include <gtest/gtest.h>

TEST(AttackSoundsTest, UnitsSoundByTheirNameOrTheirJob) {
	Game game;
	// Takes the last of the choices at each draw, which makes the sound predictable.
	game.random.Script([](uint64_t count) { return count - 1; });
	struct {
		eUnitID unit;
		eUnitJob job;
		const char* sound;
	} const cases[] = {
	    {eUnitID::Slayer, eUnitJob::Archer, "sword-1"},
	    {eUnitID::Flameheart, eUnitJob::Tank, "Fantasy_Game_Attack_Skill_Knife_Throw_B"},
	    {eUnitID::NewArcher1, eUnitJob::Archer, "Arrow Impact wood 5"},
	    {eUnitID::NewArcher1, eUnitJob::Tank, "Katana_Whoosh_02"},
	    {eUnitID::NewArcher1, eUnitJob::Paladin, ""},
	};
	for (const auto& one : cases)
		EXPECT_EQ(GetAttackSound(one.unit, one.job), one.sound);
}
