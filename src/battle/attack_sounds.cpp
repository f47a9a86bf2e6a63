/*
 * Picks the sound for an attack in two steps. A table of unit ranges is searched first, and a unit
 * found there ignores its job; a unit in no range falls back on a switch over the job. The outcome
 * is a name, which may hold a placeholder that a random draw then fills in. A unit without an
 * entry and without a known job ends with an empty name, which callers read as no sound.
 */
#include "battle/attack_sounds.h"

#include "engine/game.h"
#include "foundation/format.h"

#include <string_view>

namespace {

// A "{0}" is drawn from the numbers up to `count`, or from the letters when the sounds are told apart by these.
struct AttackSound {
	std::string_view name;
	// 0 means a fixed name: it is returned as it stands, without a random draw.
	int32_t count = 0;
	bool letters = false;
};

constexpr AttackSound thrownKnife{"Fantasy_Game_Attack_Skill_Knife_Throw_{0}", 2, true};

struct UnitSound {
	eUnitID first;
	eUnitID last;
	AttackSound sound;
};

using enum eUnitID;
// The ranges include both ends and follow the numeric order of eUnitID, so reordering that enum
// changes which units they cover. The first match wins.
constexpr UnitSound unitSounds[] = {
    {NewKnight1, NewKnight1, {"spear"}},
    {Warrior, Warrior, {"spear"}},
    {Guard, Guard, {"spear"}},
    {Rogue, Assassin, {"sword-1"}},
    {Sergeant, Sergeant, {"sword-1"}},
    {Dragonguard, Dragonguard, {"sword-1"}},
    {Thunderer, Thunderer, {"sword-1"}},
    {Elflord, Elflord, {"sword-1"}},
    {Hero, Bandit, {"sword-1"}},
    {Nfighter, Nwarrior, {"sword-1"}},
    {Peasant, Peasant, {"sword-1"}},
    {Knight, Knight, {"sword-1"}},
    {Avenger, Avenger, {"sword-1"}},
    {Captain, Captain, {"sword-1"}},
    {Ancientdragon, Golddragon, {"Fire Spell - Shoot 6"}},
    {Armageddon, Fire, {"fist"}},
    {Flare, Sky, {"fist"}},
    {Clasher, Clasher, {"fist"}},
    {Enforcer, Enforcer, {"fist"}},
    {Ghast, Ghast, {"fist"}},
    {Ghost, Ghost, {"fist"}},
    {Nightgaunt, Wose, {"fist"}},
    {Soullessdrake, Soullesswose, {"fist"}},
    {Flameheart, Flameheart, thrownKnife},
    {Glider, Glider, {"flame-big"}},
    {Berserker, Berserker, {"axe"}},
    {Dwarvesfighter, Dwarvesfighter, {"axe"}},
    {Pathfinder, Steelclad, {"axe"}},
    {Highwayman, Highwayman, {"axe"}},
    {Footpad, Footpad, {"club"}},
    {Thug, Thug, {"club"}},
    {Fugitive, Fugitive, {"mace"}},
    {Outlaw, Outlaw, {"mace"}},
    {Royalwarrior, Royalwarrior, {"mace"}},
    {Siegetrooper, Siegetrooper, {"mace"}},
    {Mfighter, Mfighter, {"claws"}},
    {Mwarrior, Mwarrior, {"claws"}},
    {Ghoul, Ghoul, {"zombie-attack"}},
    {Zombie, Soulless, {"zombie-attack"}},
    {SeaserpentBoss, SeaserpentBoss, {"hiss"}},
    {Thunderguard, Thunderguard, {"Shot 2"}},
};

AttackSound SoundOf(eUnitJob job) {
	switch (job) {
	case eUnitJob::Tank:
	case eUnitJob::Knight:
	case eUnitJob::Berserker:
		return {"Katana_Whoosh_0{0}", 2};
	case eUnitJob::Assassin:
		return thrownKnife;
	case eUnitJob::Archer:
		return {"Arrow Impact wood {0}", 5};
	case eUnitJob::WhiteMage:
		return {"F_Ball_rock"};
	case eUnitJob::DarkMage:
		return {"Dark hit"};
	case eUnitJob::Healer:
		return {"Fantasy_Game_Magic_Organic_Poof_Buff_Hit_6"};
	case eUnitJob::Buffer:
		return {"poison"};
	case eUnitJob::Bard:
		return {"Fairytale Spell - Shoot 9"};
	case eUnitJob::Gunner:
		return {"Shot 1 (end)"};
	default:
		return {};
	}
}

// The table goes before the job, so a Thunderguard gets "Shot 2" whatever job is passed.
AttackSound SoundOf(eUnitID unit, eUnitJob job) {
	for (const UnitSound& one : unitSounds)
		if (unit >= one.first && unit <= one.last)
			return one.sound;
	return SoundOf(job);
}

} // namespace

std::string GetAttackSound(eUnitID unit, eUnitJob job) {
	const AttackSound sound = SoundOf(unit, job);
	if (sound.count == 0)
		return std::string(sound.name);
	// The draw counts from 0. A drawn 0 gives "Katana_Whoosh_01" for a Tank; a drawn 1 gives the
	// knife the ending "B".
	const int32_t number = Game::Current().random.Range(0, sound.count);
	return Format(sound.name, sound.letters ? std::string(1, char('A' + number)) : std::to_string(number + 1));
}
