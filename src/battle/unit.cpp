// Who a unit is, and how it enters the field.
#include "battle/unit.h"

#include "battle/battle_signals.h"
#include "battle/battle_state.h"
#include "battle/bullet_info.h"
#include "battle/bullet_manager.h"
#include "battle/unit_bar.h"
#include "battle/unit_manager.h"
#include "data/game_mode.h"
#include "data/job_names.h"
#include "data/pooling_manager.h"
#include "engine/area.h"
#include "engine/clip.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "heroes/selected_hero.h"
#include "heroes/skill_data.h"
#include "heroes/user_character_info.h"

#include <algorithm>

// Sets a freshly created unit up, brings it onto the field and answers questions about its kind,
// health and effects. Init expects identity, team, level, hero and initPos to be filled in
// already; it wires up the child nodes, derives size, stats, health and speed, and then starts
// SpawnEffect, which shows the unit later and marks it ready. Health changes go through the
// setters here, which also refresh the bar. Effects at work on the unit sit in bulletList, and the
// lookups search it in order and take the first match.
Unit::Unit() = default;

Unit::~Unit() {
	Leave();
}

int32_t Unit::Id() const {
	return GetNode()->id;
}

// -- Set-up

void Unit::Init(eUnitJob job) {
	// May be Max, in which case GetJob falls back on the job of the unit's ID.
	unitJob = job;
	Util::SetLayer(GetNode(), eLayerType::Unit);
	model = GetNode()->Child("Model");
	Node* const character = model->Child("Character");
	headEffectContainer = GetNode()->Child("HeadEffectContainer");
	bodyEffectContainer = GetNode()->Child("BodyEffectContainer");
	hpBarPos = GetNode()->Child("HPBarPos");
	selectRing = GetNode()->Child("SelectRing");
	trail = model->Child("Trail");
	sprite = character->Get<WorldSprite>();
	circleCollider = character->Get<CircleArea>();
	animator = character->Get<ClipPlayer>();
	animator->event.Connect(this, &Unit::OnClipEvent);

	// Relies on the order of the levels: those above Elite count as bosses, except MaterialEnemy
	// and heroes. Bosses get twice the radius, 0.5 against 0.25.
	const bool boss =
	    unitLevelType > eUnitLevelType::Elite && !IsHero() && unitLevelType != eUnitLevelType::MaterialEnemy;
	circleCollider->radius = boss ? 0.5f : 0.25f;
	// The maker may be unset; then no bar is created here.
	if (UnitBar::make)
		hpBar = UnitBar::make(*this);
	trail->SetActive(false);
	selectRing->SetActive(false);

	const bool stageBoss = unitLevelType == eUnitLevelType::StageBoss;
	model->SetPosition({0, IsEnemy() && stageBoss ? -0.25f : 0});
	// Only enemies differ from 1.2. This is a starting value, which the code that creates the unit
	// may replace afterwards.
	float scale = 1.2f;
	if (IsEnemy() && (stageBoss || unitID == eUnitID::DarkMon18))
		scale = 0.9f;
	else if (IsEnemy() && unitID == eUnitID::DarkMon19)
		scale = 0.8f;
	SetOrgScale(scale);
	if (IsEnemy() && !IsHero())
		SetStat(false);
	if (unitLevelType == eUnitLevelType::Elite) {
		selectRingColor = Color::FromHex("FF6D6D");
		ShowSelected(true);
	} else if (IsAlly() && characterInfo) {
		// Rings the hero who is already selected, so the mark is there on a newly made unit too.
		ShowSelected(SelectedHero::Current().hero == characterInfo);
	}

	SetSkillList();
	// Health comes from the stamina stat, so a monster's SetStat has to run before this. It fills
	// current and maximum health alike.
	SetHP(GetStatLongValue(eStatType::Stamina));
	PlayAni(eUnitState::IDLE);
	animator->Resume();
	sprite->team = Color::FromHex(IsAlly() ? "2E6EDC" : "C81E1E");
	// Hidden until SpawnEffect has played its puff of smoke.
	SetShow(false);
	SetCurPos(initPos);
	SetFlip(IsEnemy());
	SetBaseAttackSpeed();
	UpdateJustHeadEffectPos();

	const BattleState& battle = BattleState::Current();
	Random& random = Game::Current().random;
	// Outside walk mode range and speed are fixed. In walk mode they are drawn for each unit, so
	// two of a kind differ a little; monsters there share one range, melee or not.
	if (!battle.IsWalkMode()) {
		defaultAttackRange = IsMelee() ? 1.2f : 20;
		velocity = 9;
	} else if (!IsHero()) {
		defaultAttackRange = 1.5f;
		velocity = random.Range(0.4f, 0.7f);
	} else {
		defaultAttackRange = IsMelee() ? random.Range(0.7f, 1.4f) : random.Range(2.5f, 3.1f);
		velocity = IsMelee() ? random.Range(0.8f, 1.5f) : random.Range(0.5f, 1.2f);
	}
	// Not awaited: Init returns without waiting for the unit to appear, so readyToBattle has to be
	// checked before it acts.
	SpawnEffect();
}

Task<> Unit::SpawnEffect() {
	const BattleState& battle = BattleState::Current();
	// Teams appear one after another, from the front to the back.
	co_await Seconds(battle.GetTime(float(unitPosition) * 0.07f) / battle.GetGameSpeed());
	Ref<PoolingObjectInfo> puff =
	    PoolingManager::Instance().GetPoolingObject(eGamePrefabType::Effect, "CFX3_Hit_SmokePuff");
	// The effect may be missing from the pool; the unit still appears after the same wait. At
	// double speed that wait is 0.35 / 2 = 0.175 seconds.
	if (puff)
		puff->SetParent(bodyEffectContainer.Get());
	co_await Seconds(0.35f / battle.GetGameSpeed());
	if (puff)
		puff->DoReturn();
	SetShow(true);
	readyToBattle = true;
}

// -- Names and kinds

eUnitJob Unit::GetJob() const {
	return unitJob == eUnitJob::Max ? Util::GetUnitJob(unitID) : unitJob;
}

UserData* Unit::GetUserData() const {
	return IsHero() && characterInfo ? characterInfo->userData.Get() : nullptr;
}

std::string Unit::GetUnitName() const {
	// Keyed by opponents and ID together, so the same monster in another mode goes by its job
	// name. The texts are translated at each call, not when the table is built.
	static const std::map<std::pair<eOpponents, eUnitID>, const char*> names = {
	    {{eOpponents::Dungeon, eUnitID::Flameheart}, "고대 용전사"},
	    {{eOpponents::Dungeon, eUnitID::DragonBoss}, "고대 드래곤"},
	    {{eOpponents::Dungeon, eUnitID::SeaserpentBoss}, "고대 해룡"},
	    {{eOpponents::Stage, eUnitID::StageGreenDragon}, "그린 드래곤"},
	    {{eOpponents::Stage, eUnitID::StageGoldDragon}, "골드 드래곤"},
	    {{eOpponents::Stage, eUnitID::StageIceDragon}, "아이스 드래곤"},
	    {{eOpponents::Stage, eUnitID::StageFireDragon}, "파이어 드래곤"},
	    {{eOpponents::Stage, eUnitID::StageDarkDragon}, "블랙 드래곤"},
	    {{eOpponents::Stage, eUnitID::StageLightDragon}, "신성 드래곤"},
	};
	if (IsHero())
		return characterInfo ? characterInfo->GetHeroName() : Util::GetJobName(GetJob());
	const eOpponents opponents = GameMode::Current().opponents;
	// Asked before the table, so all monsters of this mode share one name whatever their ID.
	if (opponents == eOpponents::Dummies)
		return Locale::Text("허수아비");
	if (const auto name = names.find({opponents, unitID}); name != names.end())
		return Locale::Text(name->second);
	const std::string job = Util::GetJobName(GetJob());
	return unitLevelType == eUnitLevelType::Elite ? Format("{0}({1})", job, Locale::Text("정예")) : job;
}

bool Unit::IsMine() const {
	return characterInfo && characterInfo->IsMine();
}

bool Unit::IsStageDragon() const {
	// Holds only while the stage dragons stand together in the enum, from green to light.
	return unitID >= eUnitID::StageGreenDragon && unitID <= eUnitID::StageLightDragon;
}

bool Unit::IsGoldGoblin() const {
	// Goes by side and dungeon, not by ID, so it is true for all enemies there.
	return IsEnemy() && Util::IsGoldDungeon();
}

bool Unit::IsInvincible() const {
	return IsGoldGoblin() || (IsEnemy() && GameMode::Current().opponents == eOpponents::Dummies);
}

bool Unit::IsWalkableUnit() const {
	return IsHero() || IsRaidBoss() || unitLevelType == eUnitLevelType::StageBoss;
}

bool Unit::CanStun() const {
	// Only raid bosses resist stuns, whereas CanBinding below spares every boss level it lists.
	return GameMode::Current().stuns && !IsRaidBoss();
}

bool Unit::CanBinding() const {
	switch (unitLevelType) {
	case eUnitLevelType::StageBoss:
	case eUnitLevelType::DungeonBoss:
	case eUnitLevelType::InfinityDungeonBoss:
	case eUnitLevelType::PersonalBoss:
	case eUnitLevelType::RaidBoss:
		return false;
	default:
		return GameMode::Current().stuns;
	}
}

// -- Health

float Unit::GetHPRatio() const {
	// The dead answer 0 before the division, as SetHP can leave maxHP at 0.
	return IsDead() ? 0 : float(curHP) / float(maxHP);
}

void Unit::SetHP(int64_t hp) {
	curHP = maxHP = std::max<int64_t>(hp, 0);
	UpdateHPBar(true);
}

void Unit::SetMaxHP(int64_t hp) {
	hp = std::max<int64_t>(hp, 1);
	// Keeps the share of health: 50 of 200 becomes 100 when the maximum rises to 400. A full unit
	// stays full, a living one keeps at least 1, and a dead one is not revived. maxHP must change
	// last, since these tests and the ratio need the old value.
	if (IsMaxHp())
		curHP = hp;
	else if (IsAlive())
		curHP = Util::Clamp(Util::ToLongMulti(hp, GetHPRatio()), 1, hp);
	maxHP = hp;
	UpdateHPBar(true);
}

void Unit::UpdateHp(int64_t increaseHp) {
	// Healing stops at the maximum: 80 plus 50 of 100 gives 100. There is no lower bound, so 30
	// minus 50 leaves -20.
	curHP = std::min(Util::SaturatedAdd(curHP, increaseHp), maxHP);
	UpdateHPBar(false);
}

void Unit::SetReviveHP(int64_t hp) {
	// Unlike SetHP, this leaves maxHP alone, so the bar shows a partly healed unit.
	curHP = std::max<int64_t>(hp, 0);
	UpdateHPBar(true);
	BattleSignals::Current().readySkillsChanged(*this);
}

// -- What works on it

void Unit::RemoveBullet(const BulletInfo* bullet) {
	// Changes bulletList, so it must not be called while looping over that list. The bullet itself
	// lives on while someone else shares it.
	std::erase_if(bulletList, [&](const std::shared_ptr<BulletInfo>& each) { return each.get() == bullet; });
}

std::shared_ptr<const BulletInfo> Unit::FindEffect(eSkillEffectType type) const {
	// Matches through Has, while IsExistEffect compares only the first effect type, so the two can
	// disagree about the same effect. Several effects of one type are not added up.
	for (const std::shared_ptr<BulletInfo>& effect : bulletList)
		if (effect->Has(type))
			return effect;
	return nullptr;
}

bool Unit::IsExistEffect(eSkillEffectType type) const {
	return std::any_of(bulletList.begin(), bulletList.end(),
	                   [&](const std::shared_ptr<BulletInfo>& effect) { return effect->skillEffectType == type; });
}

static float ValueOf(const BulletInfo& effect, eSkillEffectType type) {
	// The effect must have the type already: anything that isn't its first type is answered with
	// the second value.
	return effect.skillEffectType == type ? effect.skillEffectValue : effect.skillEffectValue2;
}

float Unit::GetEffectValue(eSkillEffectType type) const {
	const std::shared_ptr<const BulletInfo> effect = FindEffect(type);
	return effect ? ValueOf(*effect, type) : 0;
}

float Unit::GetEffectValue(eBuffType buffType, eSkillEffectType type) const {
	for (const std::shared_ptr<BulletInfo>& effect : bulletList)
		if (effect->buffType == buffType && effect->Has(type))
			return ValueOf(*effect, type);
	return 0;
}

// The pointer is borrowed from bulletList and is good only while the shield is held.
BulletInfo* Unit::GetShield(eEffectType type) const {
	for (const std::shared_ptr<BulletInfo>& effect : bulletList)
		if (effect->effectType == type)
			return effect.get();
	return nullptr;
}

bool Unit::HasShield() const {
	return GetShield(eEffectType::MysticalMelodyAllyShield) || GetShield(eEffectType::DissonanceAllyShield);
}

void Unit::RemoveTargetEffect(eEffectType type) {
	// Removal goes through the manager rather than erasing from bulletList directly.
	BulletManager::Instance().RemoveTargetEffect(*this, type);
}

void Unit::RemoveDebuff() {
	BulletManager::Instance().RemoveBullet(*this, eSkillType::Debuff);
}
