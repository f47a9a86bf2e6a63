#pragma once

#include "battle/bullet_info.h"
#include "engine/component.h"
#include "engine/task.h"

#include <memory>
#include <vector>

class ClipPlayer;
class PoolingObjectInfo;
struct DamageInfo;

// One shot, area or effect on the field, driven by its own copy of the description: it waits, flies, hits, leaves
// something behind and returns to its pool. A hit can end the very shot that makes it, and its object may serve another
// one at once: so whatever hits keeps the description, and looks whether it is still that of the shot.
class Bullet : public Component {
public:
	using Info = std::shared_ptr<BulletInfo>;

	~Bullet() override;

	Info bi; // nothing while it waits in its pool
	Ref<PoolingObjectInfo> poi;

	void Init(Info info);
	void BattleUpdate();
	// What lasts for good ends only by force.
	void DoDestroy(bool force);
	void SetPause(bool pause);

private:
	bool IsSprite() const { return bi->gpt == eGamePrefabType::Bullet; }
	bool IsArea() const;

	Vector2 GetCurPos() const;
	void SetCurPos(Vector2 place);
	Vector2 GetTargetPos() const;
	Vector2 GetGoalPos() const;
	void Rotate();
	void ShowEffect();

	void StartFire();
	void UpdateBullet(float step);
	void UpdateEffect(float step);
	void FlyBulletToGoal(float step);
	void FlyEffectToGoal(float step);
	void FlyToDirection(float step);
	bool FlyCurve(float step); // tells whether it has arrived
	void DamagePassed();
	void OnClipEnd();

	void SetDamageByBullet();
	void SetDamageByEffect();
	void SetDamageByBox();
	void SetDamageAround(const Info& shot, bool withFixedDamage);
	void SetDamage(const Info& shot, DamageInfo hit);
	void ShowHPBar();

	void RunFinishEffect(const Info& shot, eUnitTeam team);
	void RunAfterDamageEffect(const Info& shot, Unit& damaged);

	Task<> RunArea(Info shot);
	void HitArea(const Info& shot, float range);
	Task<> RunBarrage(Info shot);
	void FireVolley(const Info& shot, Vector2 from);

	Ref<ClipPlayer> animator;
	std::vector<Ref<Unit>> damagedUnit; // one flight hits each unit once
	Vector2 firedPos;
	Vector2 goalPos; // where the target was when it started
	bool fired = false;
	bool hitted = false;
	bool playedBulletAni = false;
	float autoDestroyTime = 0; // 0: none
	float sumTimeForDelayFire = 0;
	float sumTimeForCurve = 0;
};
