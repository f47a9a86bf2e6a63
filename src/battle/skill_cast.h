#pragma once

#include "battle/bullet_info.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"

#include <string>
#include <string_view>
#include <vector>

class SkillData;
struct SkillDefinition;

// One cast of a skill: who casts it at whom, and what all that it fires has in common. Each skill is a function that
// picks its targets and fires.
class SkillCast {
public:
	using Function = void (*)(SkillCast& cast);

	SkillCast(SkillData& skill, Unit& caster);

	// Fires the skill, and its cooldown begins anew. Without a target it waits for the next one.
	static void Use(SkillData& skill, Unit& caster);

	SkillData& skill;
	Unit& caster;
	const SkillDefinition& definition;
	const UnitManager& units;
	Unit& target; // the caster's

	// A blow or a missile with the skill's damage.
	BulletInfo Hit(eEffectType effect, Unit& at) const;
	// Something that works on a unit for a while and sits on it; `seconds` -1 is for good.
	BulletInfo EffectOn(eEffectType effect, Unit& on, eBuffType buff, float seconds) const;
	// A stun that comes along with a hit.
	std::shared_ptr<BulletInfo> StunOn(Unit& on) const;
	// What a hit leaves on everybody that it hurts.
	std::shared_ptr<AfterDamageEffectInfo> Leaves(eEffectType effect, eSkillEffectType kind, float value,
	                                              float seconds) const;

	void Fire(const BulletInfo& shot);
	void Sound(std::string_view name) const;

	// For the log: whom the last shot was for, and whether it heals.
	Ref<Unit> lastTarget;
	bool heals = false;

	// The functions of all skills, by their kind.
	static Function FindStrike(eSkillID skillID);
	static Function FindMissile(eSkillID skillID);
	static Function FindSupport(eSkillID skillID);

private:
	BulletInfo Describe(eEffectType effect) const;

	std::string name; // with the level
	std::string text;
};

// The row of a table of functions.
struct SkillCastRow {
	eSkillID skillID;
	SkillCast::Function cast;

	template<size_t N>
	static SkillCast::Function Find(const SkillCastRow (&rows)[N], eSkillID skillID) {
		for (const SkillCastRow& row : rows)
			if (row.skillID == skillID)
				return row.cast;
		return nullptr;
	}
};
