#pragma once

#include "data/unit_kinds.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

enum class eUnitLevelType : int32_t;

// Who the monsters of a team are, and where they stand.
namespace EnemyTeam {

struct CreateEnemyInfo {
	eUnitID unitID;
	eUnitJob unitJob; // drawn with the monster, which keeps it
	eUnitPosition position;
};

// The monsters of the current stage, never twice the same, from the front to the back.
std::vector<CreateEnemyInfo> DrawStageTeam();
int32_t GetEnemyCount();
eUnitID GetRandomEnemy();
// Bosses and the monsters of explorations never come to an ordinary stage.
bool IsSpecialEnemy(eUnitID unitID);

// As the windows of the dungeons name a monster.
std::string GetUnitName(eUnitID unitID);

// The dragon that ends every twentieth stage. Those of stages 40, 80, 120 fight with their claws, the others by magic.
eUnitID GetStageBoss();
bool IsStageBossMeleeType();

// One place of an exploration's team.
struct InfinityDungeonEnemyInfo {
	eUnitLevelType level;
	eUnitPosition position;
};
std::span<const InfinityDungeonEnemyInfo> GetExplorationPlaces();
eUnitID GetRandomInfinityDungeonBoss();
eUnitID GetRandomInfinityDungeonMonster();

} // namespace EnemyTeam
