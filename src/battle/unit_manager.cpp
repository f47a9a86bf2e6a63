/*
 * Steps the units of a battle, decides when it is won or lost, and passes healing, stamina
 * changes, hero selection and taps on to the units concerned. A unit stands in unitList and in the
 * list of its team, and RemoveUnit() takes it out of all of them. Unit::Remove() calls that, so
 * the lists can shrink while a loop is running over them. BattleUpdate() does nothing until every
 * listed unit is ready.
 */
#include "battle/unit_manager.h"

#include "battle/battle_signals.h"
#include "battle/battle_sources.h"
#include "battle/battle_state.h"
#include "battle/bullet_manager.h"
#include "battle/damage_info.h"
#include "battle/unit.h"
#include "data/game_mode.h"
#include "data/signals.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "foundation/preference_keys.h"
#include "heroes/selected_hero.h"
#include "heroes/user_character_info.h"
#include "items/artifact_data.h"

#include <algorithm>
#include <cmath>
#include <tuple>

void UnitManager::Made() {
	allyContainer = GetNode()->AddChild("Allies");
	enemyContainer = GetNode()->AddChild("Enemies");
	PlayerSignals::Current().heroStaminaChanged.Connect(this, &UnitManager::OnStaminaChanged);
	SelectedHero::Current().changed.Connect(this, &UnitManager::OnHeroSelected);
}

void UnitManager::Step() {
	sumTimeForPicking += FrameTime();
}

// -- The battle

void UnitManager::BattleUpdate() {
	if (!GameState::Current().inited || !IsAllReadyToBattle())
		return;
	// Whoever leaves during its own step moves the others up.
	for (size_t i = 0; i < unitList.size(); i++)
		unitList[i]->BattleUpdate();
	BattleState& battle = BattleState::Current();
	// The allies are checked first, so if both teams are gone the battle is lost.
	if (!battle.finishedBattle) {
		if (GetAliveUnitCount(eUnitTeam::Ally) == 0)
			battle.FinishBattle(eBattleResult::Lose);
		else if (GetAliveUnitCount(eUnitTeam::Enemy) == 0)
			battle.FinishBattle(eBattleResult::Win);
	}
	if (GameMode::Current().allHeroes && FrameNumber() % 60 == 0)
		SetUnitDepth();
}

bool UnitManager::IsAllReadyToBattle() const {
	// One unit that is not ready holds up the whole battle; an empty list counts as ready.
	return std::all_of(unitList.begin(), unitList.end(), [](const Ref<Unit>& unit) { return unit->readyToBattle; });
}

int32_t UnitManager::GetAliveUnitCount(eUnitTeam team, const Unit* excludeUnit) const {
	const auto& units = GetTeam(team);
	// Goes by IsCompletedDead(), not by IsAlive(). ProcessDie() passes the dying unit as
	// excludeUnit to learn whether others remain.
	return int32_t(std::count_if(units.begin(), units.end(), [&](const Ref<Unit>& unit) {
		return unit != excludeUnit && !unit->IsCompletedDead();
	}));
}

void UnitManager::DoStopSpecialSkill() {
	for (const Ref<Unit>& unit : unitList)
		unit->DoStopMySpecialSkill();
}

void UnitManager::ResetAllUnitAttackSumTime() {
	for (const Ref<Unit>& unit : unitList)
		unit->sumTimeForAttack = 0;
}

void UnitManager::SetPauseAni(bool pause) {
	for (const Ref<Unit>& unit : unitList)
		unit->SetPauseAni(pause);
}

void UnitManager::DoHealAliveHero() {
	const float share = Util::GetArtifactAbility(eArtifactAbilityType::HPRecoveryWhenStageClear);
	if (share <= 0)
		return;
	for (const Ref<Unit>& unit : allyList) {
		DamageInfo heal;
		// Each ally is both healer and healed, so the share is taken from its own maximum HP.
		heal.attacker = heal.target = unit;
		heal.damageType = eDamageType::Heal;
		heal.healType = eHealType::BasedOnMyMaxHP;
		heal.skillEffectType = eSkillEffectType::HPRecoveryWhenStageClear;
		heal.skillEffectValue = share;
		unit->SetDamage(std::move(heal));
	}
}

// In the raid everybody moves: who stands further right is drawn over the others, then who stands lower.
void UnitManager::SetUnitDepth() {
	// A smaller key means further in front, so x is negated. Places are compared in whole
	// thousandths, and the id settles ties so that no two allies get the same depth. The foremost
	// of three gets 100, the next 99 and the last 98.
	const auto key = [](const Ref<Unit>& unit) {
		const Vector2 place = unit->GetCurPos();
		return std::tuple(-int32_t(place.x * 1000), int32_t(place.y * 1000), unit->Id());
	};
	for (const Ref<Unit>& unit : allyList)
		if (unit->IsAlive())
			unit->SetDepth(100 - int32_t(std::ranges::count_if(allyList, [&](const Ref<Unit>& other) {
				               return other->IsAlive() && key(other) < key(unit);
			               })));
}

// -- Its units

Unit* UnitManager::GetHero(const UserCharacterInfo* hero) const {
	for (const Ref<Unit>& unit : unitList)
		if (unit->IsHero() && unit->characterInfo == hero)
			return unit.Get();
	return nullptr;
}

UserCharacterInfo* UnitManager::GetMineHero() const {
	for (const Ref<Unit>& unit : allyList)
		if (unit->characterInfo && unit->characterInfo->userNo == Util::GetUserNo())
			return unit->characterInfo.Get();
	return nullptr;
}

void UnitManager::OnHeroSelected() {
	// Only the player's own heroes are touched; the rings of other allies stay as they are.
	for (const Ref<Unit>& unit : allyList)
		if (unit->IsMine())
			unit->ShowSelected(unit->characterInfo == SelectedHero::Current().hero);
}

void UnitManager::OnStaminaChanged(const StaminaChange& change) {
	for (const Ref<Unit>& unit : unitList) {
		if (!unit->IsMine() || unit->unitID != change.hero || unit->IsDead())
			continue;
		// Gear changes the maximum itself. Other reasons pass on just the difference: from 80 to
		// 65 the unit gets -15.
		if (change.reason == eStaminaChange::Gear)
			unit->SetMaxHP(change.now);
		else
			unit->UpdateHp(change.now - change.before);
	}
}

void UnitManager::RemoveUnit(Unit* unit) {
	// The unit leaves the lists before SetStat() runs, so the fallen is no longer among the allies
	// by then. It must outlive this call, as it is still read after the erasing.
	std::erase(unitList, unit);
	std::erase(allyList, unit);
	std::erase(enemyList, unit);
	// The enemies grow with each hero that falls.
	if (unit->IsAlly())
		for (const Ref<Unit>& enemy : enemyList)
			if (!enemy->IsHero())
				enemy->SetStat(true);
}

void UnitManager::DestroyTeam(eUnitTeam team) {
	// Works on a copy, because each death erases the unit from the team's own list during the
	// loop. The copied references also hold the units until the loop is over.
	const std::vector<Ref<Unit>> units = GetTeam(team);
	for (auto unit = units.rbegin(); unit != units.rend(); ++unit)
		(*unit)->ProcessDieImmediately();
}

void UnitManager::DestroyAll() {
	DestroyTeam(eUnitTeam::Ally);
	DestroyTeam(eUnitTeam::Enemy);
	BulletManager::Instance().DestroyAll();
}

// -- Taps

void UnitManager::PickUnit(Vector2 point) {
	// Taps within 0.2 of the last accepted one are dropped. An accepted tap restarts the time even
	// if it hits nobody.
	if (sumTimeForPicking < 0.2f)
		return;
	sumTimeForPicking = 0;
	Unit* nearest = nullptr;
	// Also the reach of a tap: a unit 0.5 or further away is not picked. At equal distance the
	// earlier one in the list wins.
	float best = 0.5f;
	for (const Ref<Unit>& unit : unitList)
		if (const float distance = Length(unit->GetHitPos() - point); distance < best) {
			best = distance;
			nearest = unit.Get();
		}
	if (!nearest || !nearest->characterInfo)
		return;
	BattleSignals& signals = BattleSignals::Current();
	// In the stages only allies answer a tap. Elsewhere enemies with character info do too, and an
	// ally sends both signals.
	if (nearest->IsAlly())
		signals.heroPicked(*nearest->characterInfo);
	if (!GameState::Current().InStages())
		signals.heroInfoWanted(*nearest->characterInfo);
}
