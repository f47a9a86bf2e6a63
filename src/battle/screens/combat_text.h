#pragma once

#include "battle/battle_signals.h"
#include "data/pooling_manager.h"
#include "engine/binding.h"
#include "engine/label.h"
#include "engine/task.h"
#include "foundation/singleton.h"

#include <vector>

// One number over a unit. It pops up, rises and fades, and follows the unit as long as that lives.
class CombatText : public Component {
public:
	void Show(PoolingObjectInfo& pooled, eCombatTextType type, eDamageType damageType, Unit& unit, int64_t amount);
	void BattleUpdate();
	void DoDestroy();

	eCombatTextType GetCombatTextType() const { return combatTextType; }
	Unit* GetTarget() const { return target.Get(); }

private:
	void Write(eDamageType damageType, int64_t amount);
	void UpdateHeight();
	void Follow(const Unit& unit);
	Task<> CriticalEffect();
	Task<> NormalEffect();

	Ref<Label> text;
	BIND(CombatText, text)

	Ref<PoolingObjectInfo> poi;
	Ref<Unit> target;
	eCombatTextType combatTextType = eCombatTextType::CriticalDamage;
	Vector2 lastPos; // of the unit's head
	float offsetY = 0;
	Task<> effect;
};

// The numbers over the heads, as far as the player's options let them through.
class CombatTextManager : public SingletonMono_Destroyable<CombatTextManager> {
public:
	void Show(eCombatTextType type, eDamageType damageType, Unit& unit, int64_t amount);
	void Step() override { BattleUpdate(); }
	void BattleUpdate();
	void Remove(const Unit& unit, eCombatTextType type);
	void Remove(const CombatText& text);
	void DestroyAll();

	// How many texts of the same unit there are from the newest to this one, up to 10.
	int32_t GetOffset(const CombatText& text) const;
	int32_t GetCount(const CombatText& text) const;
	int32_t GetDepth() const { return currentDepth; }

	std::vector<Ref<CombatText>> list; // the oldest first

private:
	static bool CanShow(eDamageType damageType, const Unit& unit);

	int32_t currentDepth = 0; // of critical numbers, so that a newer one covers the others
};
