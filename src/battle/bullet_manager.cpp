/*
 * Turns records into pooled objects, steps them and ends them on demand. CreateBullet prepares a
 * copy of the record, and FireBullet gives each object its own record, entered both in bulletList
 * and in its target's list; Forget takes out both entries. Since bulletList can shrink while it is
 * being walked, the loops that end bullets hold their own Ref, go backwards or use a copy.
 */
#include "battle/bullet_manager.h"

#include "battle/bullet.h"
#include "battle/unit.h"
#include "data/pooling_manager.h"
#include "engine/game.h"

#include <algorithm>

void BulletManager::Made() {
	bulletContainer = GetNode()->AddChild("Bullets");
}

void BulletManager::BattleUpdate() {
	// Whatever ends during its own step moves the others up.
	for (size_t i = 0; i < bulletList.size(); i++)
		bulletList[i]->BattleUpdate();
}

// -- Firing

void BulletManager::CreateBullet(const BulletInfo& info) {
	BulletInfo shot = info;
	HeroPassives::PrepareBullet(shot);
	// Copying a BulletInfo still shares what it points to, so a follow-up needs a fresh record
	// before its passiveAction is set; otherwise the caller's record would change.
	const auto follow = [&](const BulletInfo& next) {
		const auto copy = std::make_shared<BulletInfo>(next);
		copy->passiveAction = shot.passiveAction;
		return copy;
	};
	if (shot.finishBulletInfo)
		shot.finishBulletInfo = follow(*shot.finishBulletInfo);
	FireBullet(shot);
	// The companion skips PrepareBullet but still gets PrepareEffect inside FireBullet. A
	// multiBulletInfo of its own is not fired.
	if (info.multiBulletInfo)
		FireBullet(*follow(*info.multiBulletInfo));
}

void BulletManager::FireBullet(BulletInfo& info) {
	HeroPassives::PrepareEffect(info);
	PoolingManager& pools = PoolingManager::Instance();
	for (int32_t i = 0; i < info.bulletCount; i++) {
		PoolingObjectInfo* const poi = pools.GetPoolingObject(info.gpt, EnumName(info.effectType));
		if (!poi)
			return;
		// The older effect has to go before the new one is listed: RemoveTargetEffect takes the
		// newest match, which would then be the new one itself.
		if (info.parentTransform) {
			if (info.target)
				RemoveTargetEffect(*info.target, info.effectType);
			poi->SetParent(info.parentTransform.Get());
		} else {
			poi->SetParent(bulletContainer.Get());
		}
		Bullet* const bullet = poi->go->GetOrAdd<Bullet>();
		bullet->poi = poi;
		// Each object changes its record while it runs, so none may share one. The delay replaces
		// any that the record came with: a delayPerBullet of 0.5 and three bullets give 0, 0.5 and
		// 1.
		const auto own = std::make_shared<BulletInfo>(info);
		own->startDelayTime = info.delayPerBullet * float(i);
		bullet->Init(own);
		bulletList.emplace_back(bullet);
		if (own->target) {
			// The unit gets the same record, not a copy, because Forget names it by its address.
			own->target->bulletList.push_back(own);
			own->target->UpdateHeadEffectPos();
		}
	}
}

// -- Ending

void BulletManager::Forget(Bullet& bullet, const BulletInfo& info) {
	std::erase(bulletList, &bullet);
	if (info.target) {
		info.target->RemoveBullet(&info);
		info.target->UpdateHeadEffectPos();
	}
}

void BulletManager::RemoveBullet(const Unit& carrier) {
	// Goes from the last child down, so that one leaving doesn't shift those still to come. The
	// signed index lets an empty container start at -1 and skip the loop.
	for (const Ref<Node>& container : {carrier.headEffectContainer, carrier.bodyEffectContainer})
		for (int i = container->ChildCount() - 1; i >= 0; i--)
			if (Bullet* const bullet = container->Child(size_t(i))->Get<Bullet>())
				bullet->DoDestroy(true);
}

template<class Condition>
void BulletManager::DestroyFirst(Condition condition) {
	const auto found = std::find_if(bulletList.begin(), bulletList.end(),
	                                [&](const Ref<Bullet>& bullet) { return condition(*bullet->bi); });
	// The copied Ref stays valid when DoDestroy erases the list's own entry.
	if (found != bulletList.end())
		Ref<Bullet>(*found)->DoDestroy(true);
}

void BulletManager::RemoveBullet(const Unit& attacker, eSkillID skillID) {
	DestroyFirst([&](const BulletInfo& info) { return info.attacker == &attacker && info.skillID == skillID; });
}

void BulletManager::RemoveBullet(const Unit& attacker, eSkillType skillType) {
	DestroyFirst([&](const BulletInfo& info) { return info.attacker == &attacker && info.skillType == skillType; });
}

void BulletManager::RemoveTargetEffect(Unit& target, eEffectType type) {
	for (size_t i = bulletList.size(); i-- > 0;)
		if (const BulletInfo& info = *bulletList[i]->bi; info.effectType == type && info.target == &target) {
			// Nothing may read info after this call, as its record may be gone; hence the
			// immediate return.
			Ref<Bullet>(bulletList[i])->DoDestroy(true);
			return;
		}
}

void BulletManager::DestroyAll() {
	// Ends only because a forced DoDestroy takes its bullet off the list; an unforced one could
	// leave lasting effects there and loop on.
	while (!bulletList.empty())
		Ref<Bullet>(bulletList.back())->DoDestroy(true);
}

void BulletManager::DestroyDebuffEffect() {
	// Ending one bullet may end others, so this walks a copy of the list and skips those that have
	// lost their record meanwhile. Plain shots, whose buffType is None, end too.
	const std::vector<Ref<Bullet>> bullets = bulletList;
	for (auto bullet = bullets.rbegin(); bullet != bullets.rend(); ++bullet)
		if ((*bullet)->bi && (*bullet)->bi->buffType != eBuffType::Buff)
			(*bullet)->DoDestroy(true);
}

void BulletManager::SetPause(bool pause) {
	for (const Ref<Bullet>& bullet : bulletList)
		bullet->SetPause(pause);
}

// -- What effects are like

namespace {

using Fx = eEffectType;

// clang-format off
constexpr Fx flying[] = {
    Fx::ArcaneFlash2, Fx::FireballFlash, Fx::GreenfireFlash, Fx::CFX3_IceBall_A, Fx::CFX3_LightBall_A,
    Fx::ArcaneFlash, Fx::ArrowFX_Fire, Fx::Arrow1, Fx::BlueLaserObj, Fx::WaterMissle, Fx::PoisonMissile,
    Fx::DissonanceAllyBullet, Fx::DissonanceEnemyBullet, Fx::MysticalMelodyAllyBullet, Fx::SongOfFortuneAllyBullet,
    Fx::CFX4_PlasmaBall, Fx::Bomb, Fx::Bolt, Fx::ElvenArrow, Fx::MagicMissile, Fx::RainbowBall, Fx::BigFireBall,
    Fx::Meteo, Fx::FireRock, Fx::DarkSoulMissile, Fx::SkullMissile, Fx::DarknessArrow, Fx::HeavenlyPunishment,
    Fx::GunnerBullet, Fx::GunnerBullet2
};
// clang-format on
constexpr Fx passing[] = {Fx::MagicArrow,       Fx::LightningBall,     Fx::Spear,
                          Fx::FireHorseMassive, Fx::WaterHorseMassive, Fx::IceHammer};
// clang-format off
constexpr Fx overHead[] = {
    Fx::StunEffect, Fx::Electricity, Fx::VisionBuff, Fx::Blind, Fx::HealEffectReduce, Fx::WillpowerIncrease,
    Fx::SongOfFortune, Fx::HitCritical, Fx::StarEffect, Fx::FearEffect, Fx::InterruptSkillCasting, Fx::MelodyOfFocus,
    Fx::MysticalMelodyAlly, Fx::SongOfFortuneEnemy, Fx::HymnOfValorAlly, Fx::HymnOfValorEnemy, Fx::WordofGloryBuff
};
// clang-format on

template<size_t N>
bool Holds(const eEffectType (&list)[N], eEffectType type) {
	return std::find(std::begin(list), std::end(list), type) != std::end(list);
}

} // namespace

BulletInfo EffectManager::GetBulletInfo(eEffectType type, BulletInfo parent) {
	parent.gpt = eGamePrefabType::Effect;
	parent.effectType = type;
	parent.containerType = Holds(overHead, type) ? eEffectContainerType::Head : eEffectContainerType::Body;
	// The first list that holds the type decides, and what is in none becomes Direct. Spear, for
	// one, is only in passing: it flies in one direction and sits on the body.
	parent.bulletType = Holds(flying, type)                ? eBulletType::FlyToGoal
	                    : Holds(passing, type)             ? eBulletType::FlyToDirection
	                    : type == eEffectType::RadiantTune ? eBulletType::DirectFire
	                                                       : eBulletType::Direct;
	return parent;
}

BulletInfo EffectManager::GetBulletInfo(eEffectType type) {
	return GetBulletInfo(type, BulletInfo());
}
