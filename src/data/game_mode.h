#pragma once

#include "foundation/game_kinds.h"

#include <cstdint>
#include <string>
#include <string_view>

// Where a side stands.
enum class eHomes { Formation, Guild, RaidHeroes, RaidBosses };
// Who fights against the player's side. Each kind of monster has a strength of its own.
enum class eOpponents { Stage, Heroes, Dummies, Dungeon, Exploration, PersonalBoss, Raid, Goblin };
// The land behind a fight, and its air.
enum class eLand { Forest, Region, Arena, Dungeon, Exploration };
// Modes that share one share the list of who dealt how much.
enum class eDamageMeter { Stage, PvP, Dungeon, Guild };
// What the members of a guild research for their heroes.
enum class eTeamResearch { None, Stage, Dungeon };

// What sets one battle mode apart. Rules read the row of the running mode; none asks for its name.
struct GameMode {
	static constexpr int32_t noBackground = -2;
	static constexpr int32_t askedBackground = -1; // which one, says who asks for it

	static const GameMode& Of(eGameType type);
	static const GameMode& Current();

	eGameType type;
	std::string_view title{};
	std::string_view plate{}; // above the fight
	std::string_view music{};

	// The fight
	float speed = 4;          // 0: the speed that the player chose
	int32_t timeLimit = 0;    // in seconds; a stage has it only where a dragon waits
	bool walks = false;       // fought on the move
	bool versus = false;      // hits grow with the length of the battle, so that each comes to an end
	bool attackGrows = false; // that of all heroes, from the second minute on
	bool stuns = true;        // units can be stunned and bound
	bool monstersHeal = true;

	// The sides
	eOpponents opponents = eOpponents::Heroes;
	bool allHeroes = false; // everybody the player has, in a crowd; else those of the formation
	bool watched = false;   // both sides belong to others
	eHomes homes = eHomes::Formation;
	eHomes opponentHomes = eHomes::Formation;
	float homeHeight = 1.2f;

	// The field
	eLand land = eLand::Forest;
	int32_t background = askedBackground;
	bool wideField = false; // seen from further away, over the whole screen and without props

	// Around it
	eDamageMeter damageMeter = eDamageMeter::Stage;
	eTeamResearch teamResearch = eTeamResearch::None;
	bool boosts = true;
	// Between players the server keeps the state; a save in the middle of their match could tell otherwise.
	bool savesByPeriod = true;
};

namespace Util {

// Empty for the types that never show one.
std::string GetGameTypeTitle(eGameType type);

} // namespace Util
