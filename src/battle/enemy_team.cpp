#include "battle/enemy_team.h"

#include "battle/battle_kinds.h"
#include "engine/game.h"
#include "foundation/game_state.h"

#include <algorithm>
#include <iterator>

namespace {

using enum eUnitID;

// Where monsters come from: every id between two markers.
struct Group {
	eUnitID start;
	eUnitID end;
};

constexpr Group forest[] = {{EnemyForestMeleeStart, EnemyForestMeleeEnd},
                            {EnemyForestArcherStart, EnemyForestArcherEnd},
                            {EnemyForestGunnerStart, EnemyForestGunnerEnd},
                            {EnemyForestMageStart, EnemyForestMageEnd}};
constexpr Group hellfire[] = {{EnemyHellMeleeStart, EnemyHellMeleeEnd},
                              {EnemyHellArcherStart, EnemyHellArcherEnd},
                              {EnemyHellGunnerStart, EnemyHellGunnerEnd},
                              {EnemyHellMageStart, EnemyHellMageEnd}};
constexpr Group dark[] = {{EnemyDarkMeleeStart, EnemyDarkMeleeEnd},
                          {EnemyDarkArcherStart, EnemyDarkArcherEnd},
                          {EnemyDarkGunnerStart, EnemyDarkGunnerEnd},
                          {EnemyDarkStageMageStart, EnemyDarkStageMageEnd}};
constexpr Group heaven[] = {{EnemyHeavenMeleeStart, EnemyHeavenMeleeEnd},
                            {EnemyHeavenArcherStart, EnemyHeavenArcherEnd},
                            {EnemyHeavenGunnerStart, EnemyHeavenGunnerEnd},
                            {EnemyHeavenMageStart, EnemyHeavenMageEnd}};

int32_t Draw(int32_t count) {
	return Game::Current().random.Range(0, count);
}

eUnitID DrawFrom(const Group& group) {
	return eUnitID(Game::Current().random.Range(int32_t(group.start) + 1, int32_t(group.end)));
}

// Out of 11 draws 6 fight hand to hand, one shoots and 4 work magic.
eUnitID DrawOfRegion(const Group (&groups)[4]) {
	const int32_t kind = Draw(11);
	if (kind < 6)
		return DrawFrom(groups[0]);
	if (kind == 6)
		return DrawFrom(groups[Draw(3) < 2 ? 1 : 2]);
	// The Dark region has few mages and borrows those of Hellfire.
	if (&groups == &dark && Draw(3) < 2)
		return DrawFrom(hellfire[3]);
	return DrawFrom(groups[3]);
}

// Desert and ice know all jobs.
eUnitID DrawOfAllJobs() {
	constexpr Group meleeGroups[] = {{EnemyTankStart, EnemyTankEnd},
	                                 {EnemyKnightStart, EnemyKnightEnd},
	                                 {EnemyBerserkerStart, EnemyBerserkerEnd},
	                                 {EnemyAssassinStart, EnemyAssassinEnd}};
	switch (const int32_t kind = Draw(11)) {
	case 0:
	case 1:
	case 2:
	case 3:
	case 4:
		return DrawFrom(meleeGroups[Draw(4)]);
	case 5:
		return Draw(3) < 2 ? DrawFrom({EnemyArcherStart, EnemyArcherEnd})
		                   : DrawFrom({EnemyGunnerStart, EnemyGunnerEnd});
	case 6:
		return DrawFrom({EnemyHealerStart, EnemyHealerEnd});
	case 7:
		return Draw(3) == 0 ? DrawFrom({EnemyBardStart, EnemyBardEnd}) : DrawFrom({EnemyBufferStart, EnemyBufferEnd});
	default:
		return kind == 8 ? DrawFrom({EnemyDarkMageStart, EnemyDarkMageEnd}) : DrawFrom({EnemyMageStart, EnemyMageEnd});
	}
}

constexpr eUnitID bossPool[] = {
    Dshaman2,   Dmara43,       Minotaur,       Siegeyeti, Titaniumdrake, Dchaoswyvern, Dwatergod,
    Dwyvern,    Woseancient,   Ddestroyer,     Wosearch,  Warriortt,     Warmonger,    Ddemondespot,
    Goblinking, Goblinravager, Emperor,        Destroyer, Decimator,     Deathmarshal, Deathlord,
    Grimknight, Dgoliath,      Dlordofthedeep, Dmystic,   Dxfireshaman,  Dfireshaman3,
};

// First and last of each run.
constexpr std::pair<eUnitID, eUnitID> meleePool[] = {
    {Dabaddon, Dwyvern}, {Dcamelmaster, Dsquire}, {Dkiller, Dironwheel}, {Dgiantporcupine, Dveteran}};
constexpr std::pair<eUnitID, eUnitID> rangePool[] = {{Dbloodmanipulator, Drichnew},
                                                     {Desoteric, Dmystic},
                                                     {Dhighlord, Dincarnation},
                                                     {Dsatyrarcher, Dsatyrarcher},
                                                     {Baroncrossbow, Baroncrossbow},
                                                     {Hummingbird, Hummingbird},
                                                     {Banebow, Banebow},
                                                     {Xoverlordbow, Xoverlordbow}};

template<size_t N>
eUnitID DrawFromPool(const std::pair<eUnitID, eUnitID> (&runs)[N]) {
	int32_t count = 0;
	for (const auto& [first, last] : runs)
		count += int32_t(last) - int32_t(first) + 1;
	int32_t number = Draw(count);
	for (const auto& [first, last] : runs) {
		const int32_t length = int32_t(last) - int32_t(first) + 1;
		if (number < length)
			return eUnitID(int32_t(first) + number);
		number -= length;
	}
	return runs[0].first;
}

template<size_t N>
bool Holds(const eUnitID (&list)[N], eUnitID unitID) {
	return std::find(std::begin(list), std::end(list), unitID) != std::end(list);
}

// The slots of the forest's teams, which grow with the stage.
struct ForestTeam {
	int32_t belowStage;
	std::string_view slots;
};
constexpr ForestTeam forestTeams[] = {{10, "BDF"},      {20, "BDEF"},      {40, "BDEFH"},           {70, "ABCDEF"},
                                      {150, "ABCDEFH"}, {200, "ABCDEFHI"}, {INT32_MAX, "ABCDEFGHI"}};

std::string_view GetSlots() {
	const GameState& game = GameState::Current();
	if (game.stageMode != eStageMode::Forest)
		return std::end(forestTeams)[-1].slots;
	return std::find_if(std::begin(forestTeams), std::end(forestTeams),
	                    [&](const ForestTeam& team) { return game.stage < team.belowStage; })
	    ->slots;
}

} // namespace

int32_t EnemyTeam::GetEnemyCount() {
	return int32_t(GetSlots().size());
}

eUnitID EnemyTeam::GetRandomEnemy() {
	switch (GameState::Current().stageMode) {
	case eStageMode::Forest:
		return DrawOfRegion(forest);
	case eStageMode::Hellfire:
		return DrawOfRegion(hellfire);
	case eStageMode::Dark:
		return DrawOfRegion(dark);
	case eStageMode::Heaven:
		return DrawOfRegion(heaven);
	default:
		return DrawOfAllJobs();
	}
}

bool EnemyTeam::IsSpecialEnemy(eUnitID unitID) {
	static constexpr eUnitID special[] = {Flameheart,  DragonBoss, Goblin,      SeaserpentBoss, Ancientdragon,
	                                      Youngdragon, Golddragon, Gobocaravan, Slitherblade};
	const auto isBetween = [&](eUnitID first, eUnitID last) { return unitID >= first && unitID <= last; };
	return isBetween(StageGreenDragon, StageLightDragon) || Holds(bossPool, unitID) || Holds(special, unitID) ||
	       isBetween(Dcamelmaster, Dtemplar) || isBetween(Dabaddon, Dyeti) ||
	       isBetween(Dbloodmanipulator, Dsoulreaper) || isBetween(Desoteric, Dshaman2);
}

std::vector<EnemyTeam::CreateEnemyInfo> EnemyTeam::DrawStageTeam() {
	std::vector<CreateEnemyInfo> drawn;
	const std::string_view slots = GetSlots();
	while (drawn.size() < slots.size()) {
		const eUnitID unitID = GetRandomEnemy();
		const bool twice = std::any_of(drawn.begin(), drawn.end(),
		                               [&](const CreateEnemyInfo& other) { return other.unitID == unitID; });
		if (!twice && !IsSpecialEnemy(unitID))
			drawn.push_back({unitID, Util::GetUnitJob(unitID), eUnitPosition::None});
	}
	using enum eUnitJob;
	static constexpr eUnitJob frontToBack[] = {Paladin, Tank,   Knight, Berserker, Assassin, Archer,
	                                           Gunner,  Buffer, Bard,   WhiteMage, DarkMage, Healer};
	const auto placeOf = [](const CreateEnemyInfo& enemy) {
		return std::find(std::begin(frontToBack), std::end(frontToBack), enemy.unitJob);
	};
	std::stable_sort(drawn.begin(), drawn.end(),
	                 [&](const CreateEnemyInfo& a, const CreateEnemyInfo& b) { return placeOf(a) < placeOf(b); });
	for (size_t i = 0; i < drawn.size(); i++)
		drawn[i].position = eUnitPosition(slots[i] - 'A' + int32_t(eUnitPosition::A));
	return drawn;
}

eUnitID EnemyTeam::GetStageBoss() {
	return eUnitID(int32_t(StageGreenDragon) + int32_t(GameState::Current().stageMode));
}

bool EnemyTeam::IsStageBossMeleeType() {
	return GameState::Current().stage / 20 % 2 == 0;
}

std::span<const EnemyTeam::InfinityDungeonEnemyInfo> EnemyTeam::GetExplorationPlaces() {
	using enum eUnitPosition;
	constexpr eUnitLevelType elite = eUnitLevelType::Elite;
	static constexpr InfinityDungeonEnemyInfo places[] = {
	    {elite, A}, {elite, B}, {elite, C}, {elite, D}, {eUnitLevelType::InfinityDungeonBoss, E},
	    {elite, F}, {elite, G}, {elite, H}, {elite, I}};
	return places;
}

eUnitID EnemyTeam::GetRandomInfinityDungeonBoss() {
	return bossPool[Draw(int32_t(std::size(bossPool)))];
}

eUnitID EnemyTeam::GetRandomInfinityDungeonMonster() {
	const bool melee = Draw(3) == 0;
	for (;;) {
		const eUnitID unitID = melee ? DrawFromPool(meleePool) : DrawFromPool(rangePool);
		if (!Holds(bossPool, unitID))
			return unitID;
	}
}
