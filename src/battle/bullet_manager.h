#pragma once

#include "battle/battle_kinds.h"
#include "data/skill_record.h"
#include "foundation/singleton.h"

#include <memory>
#include <vector>

class Bullet;
class Unit;
struct BulletInfo;

// Owns all shots, areas and effects that are on the field or on a unit: fires them, steps them and ends them.
class BulletManager : public SingletonMono_Destroyable<BulletManager> {
public:
	std::vector<Ref<Bullet>> bulletList; // in the order of firing

	void Made() override;
	void BattleUpdate();

	// Fires what the record describes; the record stays the caller's. On a unit, the newer effect of a type replaces
	// the older.
	void CreateBullet(const BulletInfo& info);

	// Those on the unit itself.
	void RemoveBullet(const Unit& carrier);
	// The oldest one that the attacker has fired.
	void RemoveBullet(const Unit& attacker, eSkillID skillID);
	void RemoveBullet(const Unit& attacker, eSkillType skillType);
	// The newest one of its type at this target.
	void RemoveTargetEffect(Unit& target, eEffectType type);
	// One that is ending.
	void Forget(Bullet& bullet, const BulletInfo& info);

	void DestroyAll();
	// Everything but buffs, before the next stage.
	void DestroyDebuffEffect();
	void SetPause(bool pause);

private:
	template<class Condition>
	void DestroyFirst(Condition condition);
	void FireBullet(BulletInfo& info);

	Ref<Node> bulletContainer;
};

namespace EffectManager {

// Describes an effect of this type: how it travels, and where it sits on a unit.
BulletInfo GetBulletInfo(eEffectType type);
// All else as the given one has it.
BulletInfo GetBulletInfo(eEffectType type, BulletInfo parent);

} // namespace EffectManager
