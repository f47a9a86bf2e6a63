#pragma once

#include "battle/battle_kinds.h"
#include "data/unit_kinds.h"
#include "engine/math.h"
#include "foundation/singleton.h"

#include <cstdint>
#include <string>
#include <vector>

class Unit;
class UserCharacterInfo;
class UserData;
struct StaminaChange;

// Owns the units of the battle: creates the teams of every mode, steps them, answers who stands where, and tells the
// result. Lists are in the order of creation; only the manager changes them.
class UnitManager : public SingletonMono_Destroyable<UnitManager> {
public:
	std::vector<Ref<Unit>> unitList;
	std::vector<Ref<Unit>> allyList;
	std::vector<Ref<Unit>> enemyList;

	void Made() override;
	void Step() override;

	// -- The battle

	// Steps everybody once all have appeared, then looks whether a side has won.
	void BattleUpdate();
	bool IsAllReadyToBattle() const;
	// Whoever is dying still counts.
	int32_t GetAliveUnitCount(eUnitTeam team, const Unit* excludeUnit = nullptr) const;
	void DoStopSpecialSkill();
	void ResetAllUnitAttackSumTime();
	// The health that an artifact gives back after a stage.
	void DoHealAliveHero();
	void SetPauseAni(bool pause);

	const std::vector<Ref<Unit>>& GetTeam(eUnitTeam team) const {
		return team == eUnitTeam::Ally ? allyList : enemyList;
	}
	Unit* GetHero(const UserCharacterInfo* hero) const;
	UserCharacterInfo* GetMineHero() const;

	void RemoveUnit(Unit* unit);
	void DestroyTeam(eUnitTeam team);
	// Also all shots.
	void DestroyAll();

	// -- Creation; the mode's values stand in `BattleState`

	// Without a job it has that of its id.
	Unit* CreateUnit(eUnitTeam team, eUnitID unitID, eUnitPosition position, UserCharacterInfo* hero,
	                 eUnitLevelType level, eUnitJob job = eUnitJob::Max);
	// Both sides as the running game type wants them. Guild battles name their members.
	void CreateTeams();
	void CreateTeams(const std::vector<UserData*>& allies, const std::vector<UserData*>& enemies);
	// The next team of a stage.
	void CreateStageEnemies();
	// Brings back the player's fallen heroes, with a tenth of their health.
	void ReviveHero();

	// -- Who stands where. Dead units count only where it is said.

	Unit* GetNearestEnemy(const Unit& searcher, float searchRange = 0) const; // 0: at any distance
	Unit* GetNearestUnit(const Unit& searcher, float searchRange = 0) const;  // of the same side
	Unit* GetRandomEnemy(const Unit& searcher) const;
	Unit* GetRandomEnemyForBoss(const Unit& searcher) const; // who stands higher is met more often
	Unit* GetLowHPRatioEnemy(const Unit& searcher) const;
	Unit* GetLowMaxHPEnemy(const Unit& searcher) const;

	using Units = std::vector<Unit*>;

	Units GetEnemies(const Unit& searcher) const;
	Units GetNearestEnemies(const Unit& searcher, int32_t count) const; // nearest first
	Units GetRandomEnemies(const Unit& searcher, int32_t count) const;
	Units GetHighMaxHPEnemyList(const Unit& searcher) const;
	Units GetRandomAlly(const Unit& searcher, int32_t count) const; // without the searcher
	Units GetRandomAlly(eUnitTeam team, int32_t count) const;
	Units GetFrontLineTeamUnitList(eUnitTeam team, int32_t count) const;
	Units GetSortyMinHPSameTeamUnitList(eUnitTeam team, int32_t count) const; // lowest share of health first

	// Up to the border and including it. One unit can be left out.
	Units GetInRangeEnemyTeamUnit(const Unit& searcher, Vector2 pivot, float range,
	                              const Unit* without = nullptr) const;
	// The border is left out.
	Units GetInRangeSameTeamUnit(eUnitTeam team, Vector2 pivot, float range) const;
	Units GetInRangeSameTeamUnit(const Unit& pivotUnit, float range) const; // without the pivot itself
	// The dead too.
	Units GetRangeInUnit(Vector2 pivot, float range, eUnitTeam team) const;

	// A tap on the field, in its units.
	void PickUnit(Vector2 point);

private:
	void OnHeroSelected();
	void OnStaminaChanged(const StaminaChange& change);
	void SetUnitDepth();
	Vector2 GetHomeOf(const Unit& unit) const;

	void CreateHeroes(eUnitTeam team, UserData* player);
	void CreateAllHeroes();
	void CreateGuildHeroes(eUnitTeam team, const std::vector<UserData*>& members);
	void CreateEnemies();
	void CreateBosses();
	void CreateExplorationMonster();
	void CreateTrainingEnemy();

	Ref<Node> allyContainer;
	Ref<Node> enemyContainer;
	float sumTimeForPicking = 0.2f;
};
