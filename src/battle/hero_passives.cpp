// The rules of the passives.
#include "battle/hero_passives.h"

#include "battle/bullet_info.h"
#include "battle/damage_info.h"
#include "battle/damage_log.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "foundation/locale.h"
#include "heroes/user_character_info.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int32_t mostStacks = 5;    // of basic attacks and kills
// Also the time a gunner waits before a change of target gives the extra critical chance again.
constexpr float stackSeconds = 6;    // between two basic attacks
constexpr float killSeconds = 8;     // after the last kill
constexpr float shownSeconds = 0.8f; // how long the badge shines

int32_t ValueAt(const std::map<int32_t, int32_t>& stacks, int32_t unit) {
	const auto found = stacks.find(unit);
	return found == stacks.end() ? 0 : found->second;
}

bool IsFront(const Unit& unit) {
	return unit.unitPosition >= eUnitPosition::A && unit.unitPosition <= eUnitPosition::C;
}

bool IsBack(const Unit& unit) {
	return unit.unitPosition >= eUnitPosition::G && unit.unitPosition <= eUnitPosition::I;
}

// Tells bosses by what they are not, so a level added to the enum counts as a boss until it is
// listed here.
bool IsBoss(eUnitLevelType level) {
	return level != eUnitLevelType::Normal && level != eUnitLevelType::Elite && level != eUnitLevelType::Hero &&
	       level != eUnitLevelType::MaterialEnemy;
}

// A heal that one of the own side has cast.
bool IsSkillHeal(const Unit& recipient, const DamageInfo& info) {
	return info.skillID != eSkillID::None && info.itemSpecialAbility == eItemSpecialAbility{} &&
	       info.attacker->unitTeam == recipient.unitTeam;
}

} // namespace

// -- What a unit remembers

int32_t HeroPassiveAction::GetHealStacks(int32_t recipient) const {
	return ValueAt(capturedHealStacks, recipient);
}

void HeroPassiveState::Activate() {
	activationUntil = std::max(activationUntil, time + shownSeconds);
}

// Does not look at the job; Haste and Critical do that when they read the values. Stacks survive
// only if the same target is struck again within 6 seconds. A new target, even the first of a
// fight, earns 2% critical chance unless the last such bonus was given less than 6 seconds ago.
std::shared_ptr<HeroPassiveAction> HeroPassiveState::BeginBasic(int32_t nextTarget) {
	const auto action = std::make_shared<HeroPassiveAction>();
	if (nextTarget == target) {
		if (time - lastBasic >= stackSeconds)
			basicStacks = 0;
	} else {
		basicStacks = 0;
		if (time >= switchReadyAt) {
			switchReadyAt = time + stackSeconds;
			action->switchedCrit = 0.02f;
		}
	}
	target = nextTarget;
	lastBasic = time;
	action->basic = true;
	action->generation = generation;
	action->primary = target;
	action->basicStacks = basicStacks;
	return action;
}

// Settles a basic attack once, at the first result for its primary target. Later hits, hits on
// others and attacks begun before the unit's death change nothing. A miss settles it too, but adds
// no stack.
void HeroPassiveState::ResolveBasic(HeroPassiveAction& action, int32_t victim, bool landed) {
	if (action.generation != generation || !action.basic || action.basicResolved || victim != action.primary)
		return;
	action.basicResolved = true;
	// The unit may have turned to another target while the shot was on its way, and the stacks
	// then belong to the new one.
	if (landed && victim == target)
		basicStacks = std::min(basicStacks + 1, mostStacks);
}

std::shared_ptr<HeroPassiveAction> HeroPassiveState::BeginCast(bool heals) {
	const auto action = std::make_shared<HeroPassiveAction>();
	action->generation = generation;
	action->healing = heals;
	// A copy, so that each heal of this cast reckons with the stacks from before it and the first
	// does not strengthen the second.
	action->capturedHealStacks = healStacks;
	if (heals)
		latestHealingAction = action;
	return action;
}

void HeroPassiveState::FinishCast(const std::shared_ptr<HeroPassiveAction>& action) {
	if (!action || !action->healing)
		return;
	latestHealingAction = action;
	// Whoever this cast did not aim at loses his stacks. PrepareBullet collects the targets, so it
	// must have seen the cast's shots before this runs.
	std::erase_if(healStacks, [&](const auto& entry) { return !action->targetIds.contains(entry.first); });
}

// Counts one stack per cast and recipient, and only for the latest healing cast. It adds to the
// captured number: with 1 at the beginning, three heals of one cast leave 2, not 4. Three is the
// most.
void HeroPassiveState::Healed(const std::shared_ptr<HeroPassiveAction>& action, int32_t recipient) {
	if (!action || !action->healing || action->generation != generation ||
	    (latestHealingAction && latestHealingAction != action) || !action->healedIds.insert(recipient).second)
		return;
	healStacks[recipient] = std::min(action->GetHealStacks(recipient) + 1, 3);
}

int32_t HeroPassiveState::HealingStacks(int32_t recipient) const {
	return ValueAt(healStacks, recipient);
}

void HeroPassiveState::EnemyDied() {
	// Reads through KillStacks, so that a count whose 8 seconds have run out begins at 1 again.
	kills = std::min(KillStacks() + 1, mostStacks);
	killExpiresAt = time + killSeconds;
	Activate();
}

void HeroPassiveState::ClearOnDeath() {
	target = 0;
	basicStacks = 0;
	kills = 0;
	killExpiresAt = -1;
	activationUntil = -1;
	healStacks.clear();
	latestHealingAction = nullptr;
	// Attacks and casts still under way carry the old number, by which ResolveBasic, Healed and
	// Critical know to ignore them.
	generation++;
}

int32_t HeroPassiveState::KillStacks() const {
	return time < killExpiresAt ? kills : 0;
}

// -- Who has one, and who stands where

bool HeroPassives::Has(const Unit* unit, eUnitJob job) {
	// Null is allowed and gives false. The dead have no passive, so a party bonus ends with its
	// last living provider.
	return unit && unit->IsHero() && unit->IsAlive() && unit->GetJob() == job;
}

int32_t HeroPassives::Backline(const Unit& owner) {
	int32_t count = 0;
	for (const Ref<Unit>& unit : UnitManager::Instance().GetTeam(owner.unitTeam))
		count += unit->IsAlive() && IsBack(*unit);
	return count;
}

// A fraction, so 0.02 means 2%. The first living provider settles it: two bards help no more than
// one.
float HeroPassives::Party(const Unit& target, eUnitJob provider) {
	for (const Ref<Unit>& unit : UnitManager::Instance().GetTeam(target.unitTeam))
		if (Has(unit.Get(), provider))
			return provider == eUnitJob::Tank ? 0.015f : 0.02f;
	return 0;
}

// -- What they change

float HeroPassives::Haste(const Unit& unit) {
	const HeroPassiveState& state = unit.passiveState;
	// The stacks were earned on state.target, so they count only while the unit still aims at it
	// and its last attack began less than 6 seconds ago. Three stacks give 0.03.
	const bool goesOn = Has(&unit, eUnitJob::Berserker) && unit.target && unit.target->Id() == state.target &&
	                    state.time - state.lastBasic < stackSeconds;
	return goesOn ? float(state.basicStacks) * 0.01f : 0;
}

float HeroPassives::Hit(const Unit& unit) {
	return Has(&unit, eUnitJob::Archer) ? 0.02f : 0;
}

// Must be asked before AfterDamage, which marks the action as resolved and so ends the bonus. Only
// the primary target counts; neighbours hit by the same attack get nothing extra.
float HeroPassives::Critical(const DamageInfo& info, const Unit& victim) {
	const HeroPassiveAction* const action = info.passiveAction.get();
	const bool switched = action && Has(info.attacker.Get(), eUnitJob::Gunner) && action->basic &&
	                      !action->basicResolved && action->generation == info.attacker->passiveState.generation &&
	                      action->primary == victim.Id();
	return switched ? action->switchedCrit : 0;
}

float HeroPassives::Outgoing(const DamageInfo& info, const Unit& victim) {
	if (info.skillEffectType == eSkillEffectType::PoisonCloud ||
	    info.skillEffectType == eSkillEffectType::DamageReflect)
		return 0;
	const Unit& attacker = *info.attacker;
	float more = Party(attacker, eUnitJob::Bard);
	// The parts add up: an assassin with a living bard in the team deals 0.02 + 0.08 = 0.1 more to
	// a victim at 95% health, but only 0.02 more once it is below 90%.
	if (Has(&attacker, eUnitJob::Assassin) && victim.GetHPRatio() >= 0.9f)
		more += 0.08f;
	if (Has(&attacker, eUnitJob::DarkMage) && info.damageType == eDamageType::MagicDamage)
		more += float(attacker.passiveState.KillStacks()) * 0.01f;
	return more;
}

float HeroPassives::Reduction(const Unit& victim) {
	// Needs at least two living units in the back row. A paladin in the front row with a living
	// tank in the team then takes 0.05 + 0.015 = 0.065 less.
	float less = Has(&victim, eUnitJob::Paladin) && Backline(victim) > 1 ? 0.05f : 0;
	if (IsFront(victim))
		less += Party(victim, eUnitJob::Tank);
	return less;
}

float HeroPassives::HealBonus(const Unit& recipient, const DamageInfo& info) {
	if (!IsSkillHeal(recipient, info))
		return 0;
	const int32_t stacks = Has(info.attacker.Get(), eUnitJob::Healer) && info.passiveAction
	                           ? info.passiveAction->GetHealStacks(recipient.Id())
	                           : 0;
	return std::min(float(std::min(stacks, 3)) * 0.02f + Party(recipient, eUnitJob::Buffer), 0.12f);
}

// -- What the log says of it

static std::string NameOf(eUnitJob job) {
	const HeroPassiveDefinition* const passive = HeroPassives::Get(job);
	return passive ? passive->Name() : Locale::Text("파티 효과");
}

void HeroPassives::Log(const DamageInfo& info, const Unit& source, std::string_view operation, double before,
                       double after) {
	if (info.log && before != after)
		DamageLog::Passive(info, NameOf(source.IsHero() ? source.GetJob() : eUnitJob::Max), operation, before, after);
}

void HeroPassives::LogApplied(const DamageInfo& info, const Unit& recipient, std::string_view operation, int64_t before,
                              int64_t after) {
	using enum eUnitJob;
	if (!info.log || before == after)
		return;
	const Unit& attacker = *info.attacker;
	std::string names;
	const auto add = [&](bool helps, eUnitJob job) {
		if (helps)
			names += (names.empty() ? "" : " + ") + NameOf(job);
	};
	// The Korean text decides which passives are asked: damage increase, damage reduction, and
	// anything else is taken for a heal. Callers must pass exactly these words.
	if (operation == "피해 증가") {
		// Works the bonus out anew, so the log must be written before the victim's health or the
		// stacks change. What goes beyond the bard's share is the attacker's own.
		add(Outgoing(info, recipient) > Party(attacker, Bard), attacker.GetJob());
		add(Party(attacker, Bard) > 0, Bard);
	} else if (operation == "피해 감소") {
		add(Has(&recipient, Paladin) && Backline(recipient) > 1, Paladin);
		add(IsFront(recipient) && Party(recipient, Tank) > 0, Tank);
	} else {
		add(Has(&attacker, Healer) && info.passiveAction && info.passiveAction->GetHealStacks(recipient.Id()) > 0,
		    Healer);
		add(Party(recipient, Buffer) > 0, Buffer);
	}
	DamageLog::Passive(info, names, operation, double(before), double(after));
}

// -- What happens to them

void HeroPassives::AfterHeal(Unit& recipient, const DamageInfo& info, int64_t actual) {
	if (actual <= 0 || !IsSkillHeal(recipient, info) || !Has(info.attacker.Get(), eUnitJob::Healer))
		return;
	info.attacker->passiveState.Healed(info.passiveAction, recipient.Id());
	info.attacker->passiveState.Activate();
}

void HeroPassives::AfterDamage(Unit& victim, const DamageInfo& info, int64_t actual) {
	Unit& attacker = *info.attacker;
	HeroPassiveAction* const action = info.passiveAction.get();
	// Read before ResolveBasic, which sets basicResolved and would make this false.
	const bool primary = action && action->basic && !action->basicResolved && action->primary == victim.Id();
	if (action)
		attacker.passiveState.ResolveBasic(*action, victim.Id(), actual >= 1 && attacker.target == &victim);
	if (actual <= 0)
		return;
	if (primary && (Has(&attacker, eUnitJob::Berserker) || Has(&attacker, eUnitJob::Gunner)))
		attacker.passiveState.Activate();
	if (victim.IsDead())
		NotifyDeath(victim);
}

// Each living dark mage of the other side gains a kill, whoever struck the blow. The flag lets a
// death count once even if several hits report it.
void HeroPassives::NotifyDeath(Unit& victim) {
	if (victim.passiveState.deathNotified)
		return;
	victim.passiveState.deathNotified = true;
	for (const Ref<Unit>& unit : UnitManager::Instance().GetTeam(victim.GetEnemyTeam()))
		if (Has(unit.Get(), eUnitJob::DarkMage))
			unit->passiveState.EnemyDied();
	victim.passiveState.ClearOnDeath();
}

void HeroPassives::PrepareBullet(BulletInfo& bullet) {
	if (!bullet.attacker)
		return;
	const Unit& attacker = *bullet.attacker;
	// An action already on the bullet stays. Otherwise passiveBasicEmission tells whether the shot
	// belongs to the basic attack or to the cast.
	if (!bullet.passiveAction)
		bullet.passiveAction =
		    attacker.passiveBasicEmission ? attacker.passiveAttackAction : attacker.passiveCastingAction;
	if (bullet.passiveAction && bullet.target && bullet.target->IsAlive())
		bullet.passiveAction->targetIds.insert(bullet.target->Id());
}

// White mages slow a little more.
void HeroPassives::PrepareEffect(BulletInfo& bullet) {
	if (bullet.passiveEffectPrepared || !bullet.target || !bullet.attacker)
		return;
	// Set whatever the attacker's job, so that a second call for the same bullet cannot strengthen
	// its effect twice.
	bullet.passiveEffectPrepared = true;
	if (!Has(bullet.attacker.Get(), eUnitJob::WhiteMage) || bullet.buffType != eBuffType::Debuff ||
	    IsBoss(bullet.target->unitLevelType))
		return;
	const auto strengthen = [&](eSkillEffectType type, float& value) {
		if (type != eSkillEffectType::Chilling && type != eSkillEffectType::AttackSpeedDecrease)
			return;
		// Adds 5% of the value but at most 0.02, up to 0.95 in all: 0.3 becomes 0.315, and 0.6
		// becomes 0.62 instead of 0.63.
		const float stronger = std::min(std::min(value * 0.05f, 0.02f) + value, 0.95f);
		if (stronger != value)
			bullet.attacker->passiveState.Activate();
		value = stronger;
	};
	strengthen(bullet.skillEffectType, bullet.skillEffectValue);
	strengthen(bullet.skillEffectType2, bullet.skillEffectValue2);
}

// -- For the skill bar

HeroPassiveStatus HeroPassives::Status(const Unit& unit) {
	if (!unit.IsHero() || unit.IsDead())
		return {};
	const HeroPassiveState& state = unit.passiveState;
	const bool shines = state.time < state.activationUntil;
	const auto stacked = [](int32_t stacks) { return HeroPassiveStatus{.active = stacks > 0, .stacks = stacks}; };
	switch (unit.GetJob()) {
	case eUnitJob::Berserker:
		// Rounded, since 0.01f is not exact and cutting off the fraction could lose a stack.
		return stacked(int32_t(std::lround(Haste(unit) * 100)));
	case eUnitJob::Assassin:
		return {.active = unit.target && unit.target->IsAlive() && unit.target->unitTeam != unit.unitTeam &&
		                  unit.target->GetHPRatio() >= 0.9f};
	case eUnitJob::WhiteMage:
		return {.active = shines};
	case eUnitJob::DarkMage:
		return stacked(state.KillStacks());
	case eUnitJob::Healer: {
		// Stacks are kept for each recipient, so the bar shows the highest number among the living
		// allies.
		int32_t most = 0;
		for (const Ref<Unit>& ally : UnitManager::Instance().GetTeam(unit.unitTeam))
			if (ally->IsAlive())
				most = std::max(most, state.HealingStacks(ally->Id()));
		return stacked(most);
	}
	case eUnitJob::Paladin:
		return {.active = Backline(unit) > 1};
	case eUnitJob::Gunner:
		return {.active = shines,
		        .cooldownRemaining = std::max(state.switchReadyAt - state.time, 0.0f),
		        .cooldownDuration = stackSeconds};
	default:
		return {.active = true};
	}
}
