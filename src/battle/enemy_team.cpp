/*
 * Chooses the monsters of stages and explorations by drawing unit ids at random. For a stage, the
 * current mode decides which id groups are drawn from, and mode and stage number decide the slots;
 * DrawStageTeam refuses repeated and special ids, sorts the rest by job and hands out the places.
 * Explorations draw from separate pools and have a fixed layout. No draw is remembered: mode and
 * stage come from GameState, chance from the current Game. Much here rests on the order of
 * eUnitID, since groups and runs are ranges of numbers.
 */
#include "battle/enemy_team.h"

#include "battle/battle_kinds.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"

#include <algorithm>
#include <iterator>
#include <map>

namespace {

using enum eUnitID;

// Where monsters come from: every id between two markers.
struct Group {
	// Neither marker is drawn itself: DrawFrom begins one after start, and Range leaves out its
	// upper bound. At least one id must lie between them.
	eUnitID start;
	eUnitID end;
};

// DrawOfRegion finds the kinds by index, so each region must keep this order: melee, archer,
// gunner, mage.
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
	// Of the 11 numbers, 0 to 4 share the four melee jobs equally, 5 shoots, 6 heals, 7 is a bard
	// or buffer, 8 a dark mage, and 9 and 10 are mages.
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

// Serves twice: explorations draw their boss from it, while their ordinary monsters and the stage
// teams are kept clear of it.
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

// Gives each id the same chance, however long its run, as long as runs do not overlap. The number
// is drawn over the summed lengths, and each run it passes is subtracted: with runs of 3 and 2
// ids, number 4 is not below 3, becomes 1 and picks the second id of the second run. Both ends
// belong to a run, hence the + 1.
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
	// The first row whose limit lies above the stage counts, so the limits must rise: stage 9 gets
	// three monsters, stage 10 already four.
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

// May give a special id or repeat an earlier one; DrawStageTeam sorts those out.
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

// The ranges include both ends and compare ids as numbers, so an id inserted between them in
// eUnitID becomes special too.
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
	// Draws again until the slots are full. The groups of a mode must therefore hold at least as
	// many different ordinary monsters as there are slots, or the loop would not end.
	while (drawn.size() < slots.size()) {
		const eUnitID unitID = GetRandomEnemy();
		const bool twice = std::any_of(drawn.begin(), drawn.end(),
		                               [&](const CreateEnemyInfo& other) { return other.unitID == unitID; });
		if (!twice && !IsSpecialEnemy(unitID))
			drawn.push_back({unitID, Util::GetUnitJob(unitID), eUnitPosition::None});
	}
	using enum eUnitJob;
	// A job missing from this list sorts behind all the others and so stands at the very back.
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

std::string EnemyTeam::GetUnitName(eUnitID unitID) {
	static const std::map<eUnitID, const char*> names = {
	    {Efraim, "다크 어쌔신"},
	    {Slitherblade, "슬리셔"},
	    {Forager, "킹크랩"},
	    {Xxcrab, "거대 가재"},
	    {Sylphxx, "실프"},
	    {Bloodwarrior, "광전사"},
	    {Prowler, "여도적"},
	    {Armouredtroll, "트롤킹"},
	    {Brazierimp, "임프"},
	    {Decimator, "중갑 학살자"},
	    {Eldercactosewose, "선인장"},
	    {Emperor, "엠페러"},
	    {Gargantuanclam, "거대 조개"},
	    {Goblinking, "고블린 킹"},
	    {Tyrserker, "버서커"},
	    {Heavyprotector, "중갑병"},
	    {Warriortt, "거북 전사"},
	    {Major, "나가 족장"},
	    {Golem, "스톤 골렘"},
	    {Siegeyeti, "공성 설인"},
	    {Greateogre, "오거"},
	    {Unicorn, "유니콘"},
	    {Boneshooter, "본 슈터"},
	    {Forestwardenbow, "이교도 궁수"},
	    {Horsearcher, "기마 궁수"},
	    {Hummingbird, "석궁병"},
	    {Hunternewx, "나가 헌터"},
	    {Marksmanewx, "나가 궁수"},
	    {Soulshooter, "소울 슈터"},
	    {Xoverlordbow, "오크 정예 궁수"},
	    {Maiden, "나가 마법사"},
	    {Sorceressmn, "나가 마술사"},
	    {Elderlichlord, "엘더 리치"},
	    {Warlockx, "워락"},
	    {White, "나가 제사장"},
	    {Cleric, "이교도 사제"},
	    {Prophetoflight, "이교도 대사제"},
	    {Eldershaman, "샤먼"},
	};
	const auto name = names.find(unitID);
	return name == names.end() ? std::string(EnumName(unitID)) : Locale::Text(name->second);
}

// The mode's number is the distance from the green dragon, so the dragons must stand in eUnitID in
// the order of the modes in eStageMode.
eUnitID EnemyTeam::GetStageBoss() {
	return eUnitID(int32_t(StageGreenDragon) + int32_t(GameState::Current().stageMode));
}

// Whole division: 40 / 20 is 2, even, so claws; 60 / 20 is 3, odd, so magic.
bool EnemyTeam::IsStageBossMeleeType() {
	return GameState::Current().stage / 20 % 2 == 0;
}

std::span<const EnemyTeam::InfinityDungeonEnemyInfo> EnemyTeam::GetExplorationPlaces() {
	using enum eUnitPosition;
	constexpr eUnitLevelType elite = eUnitLevelType::Elite;
	// Static, because the returned span only points to these places and would otherwise outlive
	// them.
	static constexpr InfinityDungeonEnemyInfo places[] = {
	    {elite, A}, {elite, B}, {elite, C}, {elite, D}, {eUnitLevelType::InfinityDungeonBoss, E},
	    {elite, F}, {elite, G}, {elite, H}, {elite, I}};
	return places;
}

eUnitID EnemyTeam::GetRandomInfinityDungeonBoss() {
	return bossPool[Draw(int32_t(std::size(bossPool)))];
}

eUnitID EnemyTeam::GetRandomInfinityDungeonMonster() {
	// Drawn once before the loop, so that a refused id does not shift the odds of one melee
	// monster to two ranged ones.
	const bool melee = Draw(3) == 0;
	for (;;) {
		const eUnitID unitID = melee ? DrawFromPool(meleePool) : DrawFromPool(rangePool);
		// The runs contain bosses too, such as Dwyvern at the end of the first melee run; those
		// are drawn again.
		if (!Holds(bossPool, unitID))
			return unitID;
	}
}
