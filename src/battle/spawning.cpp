// Which units each mode puts on the field.
#include "battle/battle_positions.h"
#include "battle/battle_signals.h"
#include "battle/battle_sources.h"
#include "battle/battle_state.h"
#include "battle/enemy_team.h"
#include "battle/fighters.h"
#include "battle/unit_manager.h"
#include "data/data_manager.h"
#include "data/game_mode.h"
#include "data/pooling_manager.h"
#include "data/stages.h"
#include "engine/game.h"
#include "engine/log.h"
#include "foundation/game_state.h"
#include "foundation/numbers.h"
#include "heroes/user_character_data.h"
#include "items/artifact_data.h"

#include <algorithm>
#include <tuple>

// Clears the field and fills both sides of a battle as the current GameMode asks. Either
// CreateTeams empties everything first, then adds heroes for the allies and heroes or monsters for
// the enemies, with CreateEnemies choosing the monster routine. All routes end in CreateUnit,
// which takes a pooled object, adds the fighter component for its class, files it in its team's
// list, finds its home and runs Unit::Init. A unit's rank in that list decides its home or depth
// in some modes, so the order of creation matters. ReviveHero adds to the side that is already
// there.
static Unit* AddUnit(Node* node, eUnitClass unitClass) {
	switch (unitClass) {
	case eUnitClass::Range:
		return node->Add<Range>();
	case eUnitClass::Mage:
		return node->Add<Mage>();
	default:
		return node->Add<Melee>();
	}
}

// Counts on the unit being the last entry of its team's list, which makes size - 1 its own index:
// the third ally gets index 2. An empty list would wrap the index around. The default case ignores
// the index and goes by unitPosition alone.
Vector2 UnitManager::GetHomeOf(const Unit& unit) const {
	const size_t index = GetTeam(unit.unitTeam).size() - 1;
	const GameMode& mode = GameMode::Current();
	switch (unit.IsEnemy() ? mode.opponentHomes : mode.homes) {
	case eHomes::Guild:
		return BattlePositions::GetGuildPos(unit.unitTeam, index);
	case eHomes::RaidHeroes:
		return BattlePositions::GetRaidHeroPos(index);
	case eHomes::RaidBosses:
		return BattlePositions::GetRaidBossPos(index);
	default:
		return BattlePositions::GetInitPos(unit.unitTeam, unit.unitPosition);
	}
}

Unit* UnitManager::CreateUnit(eUnitTeam team, eUnitID unitID, eUnitPosition position, UserCharacterInfo* hero,
                              eUnitLevelType level, eUnitJob job) {
	// The order of the steps below matters. The unit must be in its team's list, with team and
	// position set, before GetHomeOf runs, and initPos must be set before Init, which places the
	// unit there. Init also reads the ID, level and hero set here. A job of Max means that the
	// class follows from the unit's ID.
	PoolingObjectInfo* const poi = PoolingManager::Instance().GetPoolingObject(eGamePrefabType::Unit, EnumName(unitID));
	const bool ally = team == eUnitTeam::Ally;
	poi->SetParent((ally ? allyContainer : enemyContainer).Get());
	Unit* const unit =
	    AddUnit(poi->go.Get(), job == eUnitJob::Max ? Util::GetUnitClass(unitID) : Util::GetUnitClass(job));
	(ally ? allyList : enemyList).emplace_back(unit);
	unit->poi = poi;
	unit->unitID = unitID;
	unit->unitTeam = team;
	unit->unitPosition = position;
	unit->unitLevelType = level;
	unit->characterInfo = hero;
	unit->initPos = GetHomeOf(*unit);
	unit->Init(job);
	// With all heroes on the field the ally depth falls with each arrival, 99 for the first and 98
	// for the second, while enemies share 1000. Otherwise the position decides.
	if (GameMode::Current().allHeroes)
		unit->SetDepth(ally ? 100 - int32_t(allyList.size()) : 1000);
	else
		unit->SetDepth(int32_t(position) + 3);
	unitList.emplace_back(unit);
	return unit;
}

// -- Whole sides

void UnitManager::CreateTeams() {
	const DataManager& data = DataManager::Instance();
	// The old units must go first, since ranks in the team lists are counted from whatever is in
	// them.
	DestroyAll();
	const GameMode& mode = GameMode::Current();
	// In a watched battle both sides belong to other players: otherUserData fills the ally side
	// and otherUserData2 the enemy side.
	if (mode.allHeroes)
		CreateAllHeroes();
	else
		CreateHeroes(eUnitTeam::Ally, (mode.watched ? data.otherUserData : data.userData).get());
	if (mode.opponents == eOpponents::Heroes)
		CreateHeroes(eUnitTeam::Enemy, (mode.watched ? data.otherUserData2 : data.otherUserData).get());
	else
		CreateEnemies();
}

void UnitManager::CreateTeams(const std::vector<UserData*>& allies, const std::vector<UserData*>& enemies) {
	DestroyAll();
	CreateGuildHeroes(eUnitTeam::Ally, allies);
	// Guild battles against monsters leave `enemies` unused.
	if (GameMode::Current().opponents == eOpponents::Heroes)
		CreateGuildHeroes(eUnitTeam::Enemy, enemies);
	else
		CreateEnemies();
}

// Heroes as opponents are dealt with by both callers beforehand; here they would fall to the
// default and bring bosses.
void UnitManager::CreateEnemies() {
	switch (GameMode::Current().opponents) {
	case eOpponents::Stage:
		CreateStageEnemies();
		break;
	case eOpponents::Dummies:
		CreateTrainingEnemy();
		break;
	case eOpponents::Exploration:
		CreateExplorationMonster();
		break;
	default:
		CreateBosses();
		break;
	}
}

// -- Heroes

void UnitManager::CreateHeroes(eUnitTeam team, UserData* player) {
	// Without player data the side simply stays empty.
	if (!player)
		return;
	const int32_t formation = player->userSaveData.teamFormatinoIndex;
	for (UserCharacterInfo* hero : player->Get<UserCharacterData>().GetAllocatedCharacterList(formation))
		CreateUnit(team, hero->unitID, hero->GetUnitPosition(formation), hero, eUnitLevelType::Hero);
}

// Brings back allocated heroes who have no unit in the ally list. Whoever is still listed is
// skipped, whatever their health.
void UnitManager::ReviveHero() {
	UserData* const player = DataManager::Instance().userData.get();
	if (!player)
		return;
	const float more = Util::GetArtifactAbility(eArtifactAbilityType::DeadHeroHPRecoveryWhenStageClear);
	for (UserCharacterInfo* hero : player->Get<UserCharacterData>().GetAllocatedCharacterList(-1)) {
		const bool here = std::any_of(allyList.begin(), allyList.end(),
		                              [&](const Ref<Unit>& unit) { return unit->characterInfo == hero; });
		if (here)
			continue;
		Unit* const unit =
		    CreateUnit(eUnitTeam::Ally, hero->unitID, hero->GetUnitPosition(-1), hero, eUnitLevelType::Hero);
		// CreateUnit leaves the hero at full health, so the reduced amount has to be set
		// afterwards. A tenth of maxHP comes back, plus the artifact's share: with maxHP 1000 and
		// an ability of 0.05 that is about 100 + 50 = 150.
		const int64_t share = Util::ToLongMulti(unit->maxHP, 0.1f);
		unit->SetReviveHP(Util::SaturatedAdd(share, more > 0 ? Util::ToLongMulti(unit->maxHP, more) : 0));
		unit->SetShowHPBar();
	}
}

// The personal raid takes everybody: job by job, the best first.
void UnitManager::CreateAllHeroes() {
	using enum eUnitJob;
	static constexpr eUnitJob frontToBack[] = {Paladin, Tank,   Knight, Berserker, Assassin, Archer,
	                                           Gunner,  Buffer, Healer, DarkMage,  Bard,     WhiteMage};
	UserData* const player = DataManager::Instance().userData.get();
	if (!player)
		return;
	std::vector<UserCharacterInfo*> heroes = player->Get<UserCharacterData>().GetPurchasedCharacterList();
	const auto key = [](const UserCharacterInfo* hero) {
		// A smaller key comes first. The job counts by its place in frontToBack, and a job missing
		// there gets 12 and goes last. The other values are negated so that higher ones lead: of
		// two Knights, quality grade 5 (-5) stands before grade 4 (-4).
		return std::tuple(std::find(std::begin(frontToBack), std::end(frontToBack), hero->GetJob()) - frontToBack,
		                  -hero->GetQualityGrade(), -hero->grade, -hero->reinforceLevel, -hero->silverLevel);
	};
	std::stable_sort(heroes.begin(), heroes.end(),
	                 [&](const UserCharacterInfo* a, const UserCharacterInfo* b) { return key(a) < key(b); });
	// All share position A, so they appear with the same delay in SpawnEffect, and the sorted
	// order shows in their list index and depth instead.
	for (UserCharacterInfo* hero : heroes)
		CreateUnit(eUnitTeam::Ally, hero->unitID, eUnitPosition::A, hero, eUnitLevelType::Hero);
}

// One hero stands for each member of a guild.
void UnitManager::CreateGuildHeroes(eUnitTeam team, const std::vector<UserData*>& members) {
	using enum eUnitJob;
	static constexpr eUnitJob frontToBack[] = {Paladin, Tank,   Knight, Berserker, Assassin, Bard,
	                                           Buffer,  Healer, Gunner, WhiteMage, Archer,   DarkMage};
	// The outer loop runs over the jobs, so list indexes, and with them guild places, follow
	// frontToBack; within a job the order of `members` holds. Members without data or a head hero
	// are passed over.
	for (const eUnitJob job : frontToBack)
		for (UserData* member : members) {
			UserCharacterInfo* const hero = member ? member->Get<UserCharacterData>().GetHeadHero() : nullptr;
			if (!hero || hero->GetJob() != job)
				continue;
			// Checked before creating, because the new unit's index would lie beyond the guild's
			// places. The members left over get no unit.
			if (GetTeam(team).size() >= BattlePositions::guildPlaces) {
				Log::Error("a guild has more members than places");
				return;
			}
			// The owner's details are written before CreateUnit so that they are already there
			// during Init and for listeners of guildHeroCreated.
			hero->userNickname = member->userSaveData.nickName;
			hero->userNo = member->userSaveData.no;
			hero->isMyHero = member->IsMyData();
			Unit* const unit = CreateUnit(team, hero->unitID, hero->GetUnitPosition(-1), hero, eUnitLevelType::Hero);
			BattleSignals::Current().guildHeroCreated(*unit);
		}
}

// -- Monsters

void UnitManager::CreateStageEnemies() {
	const GameState& game = GameState::Current();
	// A dragon stage has this single boss and draws no team.
	if (Util::IsDragonBossStage(game.stage)) {
		CreateUnit(eUnitTeam::Enemy, EnemyTeam::GetStageBoss(), eUnitPosition::E, nullptr, eUnitLevelType::StageBoss)
		    ->SetEffectScale(2);
		return;
	}
	const bool small = game.stageMode == eStageMode::Forest || game.stageMode == eStageMode::Heaven;
	for (const EnemyTeam::CreateEnemyInfo& enemy : EnemyTeam::DrawStageTeam()) {
		// The drawn job is handed on, so class and GetJob follow it rather than the unit's ID. The
		// smaller scale must come after CreateUnit, since Init sets one of its own.
		Unit* const unit =
		    CreateUnit(eUnitTeam::Enemy, enemy.unitID, enemy.position, nullptr, eUnitLevelType::Normal, enemy.unitJob);
		if (small)
			unit->SetOrgScale(0.9f);
	}
}

void UnitManager::CreateExplorationMonster() {
	for (const EnemyTeam::InfinityDungeonEnemyInfo& place : EnemyTeam::GetExplorationPlaces()) {
		eUnitID unitID{};
		// Draws again until the ID is not yet among the enemies, so no monster appears twice. This
		// ends only if the pool still holds an unused ID for each place.
		do
			unitID = place.level == eUnitLevelType::InfinityDungeonBoss ? EnemyTeam::GetRandomInfinityDungeonBoss()
			                                                            : EnemyTeam::GetRandomInfinityDungeonMonster();
		while (std::any_of(enemyList.begin(), enemyList.end(),
		                   [&](const Ref<Unit>& unit) { return unit->unitID == unitID; }));
		CreateUnit(eUnitTeam::Enemy, unitID, place.position, nullptr, place.level);
	}
}

void UnitManager::CreateTrainingEnemy() {
	const auto& places = BattleState::Current().trainingPlaces;
	// The places count from 0 but positions from 1: a set entry 0 puts a dummy at position value
	// 1. Unset entries leave gaps and don't move the others.
	for (size_t i = 0; i < places.size(); i++)
		if (places[i])
			CreateUnit(eUnitTeam::Enemy, eUnitID::Dummy, eUnitPosition(i + 1), nullptr, eUnitLevelType::Normal);
}

void UnitManager::CreateBosses() {
	const BattleState& battle = BattleState::Current();
	const eOpponents opponents = GameMode::Current().opponents;
	if (opponents == eOpponents::Dungeon) {
		// at(0) throws if no boss was chosen. Both scales are set after CreateUnit to replace what
		// Init chose.
		Unit* const boss =
		    CreateUnit(eUnitTeam::Enemy, battle.bosses.at(0), eUnitPosition::E, nullptr, eUnitLevelType::DungeonBoss);
		boss->SetOrgScale(Util::IsGoldDungeon() ? 0.9f : 1);
		boss->SetEffectScale(2);
		return;
	}
	constexpr eUnitPosition places[] = {eUnitPosition::B, eUnitPosition::D, eUnitPosition::F};
	constexpr int32_t depths[] = {100, 99, 101};
	// At most three bosses appear; further ones are ignored, and an empty list brings none.
	for (size_t i = 0; i < std::min(battle.bosses.size(), std::size(places)); i++) {
		Unit* const boss =
		    CreateUnit(eUnitTeam::Enemy, battle.bosses[i], places[i], nullptr, eUnitLevelType::PersonalBoss);
		// Replaces the depth from CreateUnit: the second boss gets the lowest and the third the
		// highest.
		boss->SetDepth(depths[i]);
		if (opponents == eOpponents::PersonalBoss)
			boss->SetOrgScale(2);
		else
			boss->SetEffectScale(2);
	}
}
