// How a unit dies and leaves the field.
#include "battle/unit.h"

#include "battle/battle_state.h"
#include "battle/bullet_info.h"
#include "battle/bullet_manager.h"
#include "battle/unit_bar.h"
#include "battle/unit_manager.h"
#include "data/pooling_manager.h"
#include "engine/clip.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "heroes/skill_data.h"
#include "heroes/user_character_info.h"

#include <algorithm>

// Only the first call gets past the guard: the state becomes DIE here at once, while Die() needs
// many frames to reach DEAD.
void Unit::ProcessDie() {
	if (IsInvincible() || unitState == eUnitState::DIE || unitState == eUnitState::DEAD)
		return;
	UpdateHPBar(false);
	HeroPassives::NotifyDeath(*this);
	SetCurState(eUnitState::DIE);
	DoStopMySpecialSkill();
	UnitManager& units = UnitManager::Instance();
	// The dying unit is still listed, so it is left out of the count. Zero means the last of its
	// team has fallen, and then the units of both teams stop their special skills.
	if (units.GetAliveUnitCount(unitTeam, this) == 0)
		units.DoStopSpecialSkill();
	trail->SetActive(false);
	Die();
}

Task<> Unit::Die() {
	const BattleState& battle = BattleState::Current();
	const Vector2 place = GetCurPos();
	constexpr float nudgeTime = 0.3f, nudge = 0.07f;
	for (float time = 0; time < nudgeTime;) {
		// While no battle time passes the place is not written. Otherwise the unit jumps up to
		// 0.07 to the right and slides back to where it stood.
		if (const float step = battle.GetDeltaTime(); step > 0) {
			time = std::min(time + step, nudgeTime);
			SetCurPos({place.x + (1 - Curve::Ease().At(time / nudgeTime)) * nudge, place.y});
		}
		co_await NextFrame();
	}
	ShowSelected(false);
	BulletManager::Instance().RemoveBullet(*this);

	// At game speed 2 the fade lasts 0.25 and the wait after it 0.1.
	const float fadeTime = 0.5f / battle.GetGameSpeed();
	for (float time = 0; time < fadeTime;) {
		time = std::min(time + battle.GetDeltaTime(), fadeTime);
		sprite->color = Color().WithAlpha(1 - Curve::Ease().At(time / fadeTime));
		co_await NextFrame();
	}
	if (hpBar)
		hpBar->Place();
	co_await Seconds(0.2f / battle.GetGameSpeed());
	// A pause holds back the removal and the reward until play goes on.
	while (GameState::Current().IsPause())
		co_await NextFrame();

	SetCurState(eUnitState::DEAD);
	SetShow(false);
	// Soul and reward come before Remove(), while the unit still has its target and its place.
	if (IsEnemy() && !IsHero() && GameState::Current().InStages()) {
		ReleaseSoul();
		DoReward();
	}
	Remove();
}

void Unit::ReleaseSoul() const {
	BulletInfo soul = EffectManager::GetBulletInfo(eEffectType::CFX2_Soul_Red3);
	soul.attacker = target;
	soul.justEffect = true;
	soul.simulationSpeed = BattleState::Current().GetGameSpeed() <= 2 ? 1.5f : 2;
	soul.initPos = GetCurPos();
	BulletManager::Instance().CreateBullet(soul);
}

// Skips the nudge, the fade, the soul and the reward, and is done when it returns.
void Unit::ProcessDieImmediately() {
	if (IsDead())
		HeroPassives::NotifyDeath(*this);
	else
		passiveState.ClearOnDeath();
	unitState = eUnitState::DEAD;
	SetShow(false);
	Remove();
}

void Unit::Remove() {
	if (hpBar)
		hpBar->Remove();
	BulletManager::Instance().RemoveBullet(*this);
	UnitManager::Instance().RemoveUnit(this);
	if (nickname)
		Destroy(nickname->GetNode());
	ClearReadySkill();
	for (const Ref<SkillData>& skill : skillList)
		if (skill) {
			// The skill data may live longer than the unit, so it must not keep a pointer to it.
			// The caster is cleared only if it is still this unit.
			skill->skillReadyEvent.Disconnect(this);
			if (skill->caster == this)
				skill->caster = nullptr;
		}
	animator->event.Disconnect(this);
	StopAllTasks(this);
	Destroy(this);
	poi->DoReturn();
}
