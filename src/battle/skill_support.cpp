// Skills that help the own side: shields, heals and songs, some of which hurt the others too.
#include "battle/bullet_manager.h"
#include "battle/skill_cast.h"
#include "foundation/game_option.h"
#include "heroes/skill_data.h"
#include "heroes/skill_definition.h"

namespace {

using Effect = eSkillEffectType;
using Look = eEffectType;
using Units = UnitManager::Units;

constexpr eBuffType buff = eBuffType::Buff;

// Puts the effect of the skill on everybody in the list.
void Bless(SkillCast& cast, Look look, const Units& units, float seconds, std::string_view sound) {
	// The caller passes the seconds because skills differ in their source: some use the fixed
	// duration of the definition, others the one that the skill works out. One sound covers the
	// whole list, and an empty list is silent.
	for (Unit* unit : units)
		cast.Fire(cast.EffectOn(look, *unit, buff, seconds));
	if (!units.empty())
		cast.Sound(sound);
}

// This and the next two functions are the ways to choose allies. They share the target count of
// the skill and differ only in the search they use.
Units FrontLine(SkillCast& cast) {
	return cast.units.GetFrontLineTeamUnitList(cast.caster.unitTeam, cast.skill.GetTargetCount());
}

Units Wounded(SkillCast& cast) {
	return cast.units.GetSortyMinHPSameTeamUnitList(cast.caster.unitTeam, cast.skill.GetTargetCount());
}

Units Anybody(SkillCast& cast) {
	return cast.units.GetRandomAlly(cast.caster.unitTeam, cast.skill.GetTargetCount());
}

// -- On the caster

void Gigantic(SkillCast& cast) {
	// The list holds just the caster, so it is never empty and the sound is always played.
	Bless(cast, Look::Gigantic, {&cast.caster}, cast.definition.durationTime, "DeBuff - Simple 4");
}

void SpikyAura(SkillCast& cast) {
	Bless(cast, Look::CFX_SpikyAura_Character, {&cast.caster}, cast.definition.durationTime, "DeBuff - Simple 4");
}

void RageOfBlood(SkillCast& cast) {
	Bless(cast, Look::RageOfBlood, {&cast.caster}, cast.skill.GetDurationTime(), "DeBuff - Simple 4");
}

void AttackSpeedBuff(SkillCast& cast) {
	Bless(cast, Look::VisionBuff, {&cast.caster}, cast.skill.GetDurationTime(),
	      "Fantasy_Game_Magic_Organic_Poof_Buff_Hit_6");
}

// -- On allies

void PhysicsShield(SkillCast& cast) {
	Bless(cast, Look::RedSparkleShield, Wounded(cast), cast.skill.GetDurationTime(), "magic-holy-3");
}

void MagicShield(SkillCast& cast) {
	Bless(cast, Look::BlueSparkleShield, Wounded(cast), cast.skill.GetDurationTime(), "magic-holy-3");
}

void GodShield(SkillCast& cast) {
	constexpr Look looks[] = {Look::GodShieldLow, Look::GodShieldMid, Look::GodShield};
	// The graphics option picks the look: 0 is low, 1 is middle, and any other value gives the
	// full one. Testing for 0 and 1 first also keeps an unexpected value, such as -1 or 7, from
	// reading outside the array.
	const int32_t graphics = GameOption::GetOptionValue(eOptionType::GameGraphics);
	Bless(cast, graphics == 0 || graphics == 1 ? looks[graphics] : looks[2], FrontLine(cast),
	      cast.skill.GetDurationTime(), "magic-holy-3");
}

void HolyDefense(SkillCast& cast) {
	Bless(cast, Look::HolyDefense, FrontLine(cast), cast.skill.GetDurationTime(), "magic-holy-1");
}

void Clean(SkillCast& cast) {
	Bless(cast, Look::HitCritical, Anybody(cast), cast.definition.durationTime, "DeBuff - Simple 4");
}

void BloodLust(SkillCast& cast) {
	Bless(cast, Look::BloodLust, Anybody(cast), cast.skill.GetDurationTime(),
	      "Fantasy_Game_Magic_Organic_Poof_Buff_Hit_2");
}

void ShoutOfBattleField(SkillCast& cast) {
	// Does not use Anybody, because the number of allies comes from the definition here and not
	// from the skill.
	Bless(cast, Look::StarEffect, cast.units.GetRandomAlly(cast.caster.unitTeam, cast.definition.targetCount),
	      cast.skill.GetDurationTime(), "Fantasy_Game_Magic_Water_Bolt_1");
}

// -- Heals

void MinorHeal(SkillCast& cast) {
	const Units wounded = Wounded(cast);
	for (Unit* unit : wounded) {
		BulletInfo heal = cast.Hit(Look::HealEffect1, *unit);
		heal.parentTransform = unit->GetEffectContainer(heal.containerType);
		// Two different times are in use: the picture of the heal lasts as long as the definition
		// says, and the buff left behind as long as the skill works out.
		heal.finishTime = cast.definition.durationTime;
		// The amount is the plain attack of the caster. The factor of the skill goes separately
		// into the effect value and is not multiplied in here.
		heal.healAmount = cast.caster.GetAttack();
		heal.skillEffectValue = cast.skill.GetDamageFactor();
		heal.afterDamageEffect = cast.Leaves(Look::WillpowerIncrease, Effect::MinorHealBuff,
		                                     cast.definition.skillEffectValue, cast.skill.GetDurationTime());
		cast.Fire(heal);
	}
	if (!wounded.empty())
		cast.Sound("magic-holy-2");
}

void DotHeal(SkillCast& cast) {
	const Units wounded = Wounded(cast);
	for (Unit* unit : wounded) {
		BulletInfo heal = cast.EffectOn(Look::DotHeal, *unit, buff, cast.definition.durationTime);
		// The value is a total for the whole duration and is turned into a rate: 60 over 6 seconds
		// becomes 10. The definition must therefore have a duration other than 0.
		heal.skillEffectValue /= cast.definition.durationTime;
		cast.Fire(heal);
	}
	if (!wounded.empty())
		cast.Sound("Nature Spell - Cast 1");
}

// The ground heals on where the wounded stood.
void Blessing(SkillCast& cast) {
	const Units wounded = Wounded(cast);
	for (Unit* unit : wounded) {
		BulletInfo area = cast.Hit(Look::Blessing, *unit);
		area.justEffect = true;
		// The area belongs to the ground, so it keeps no target. The wounded ally is only needed
		// to build the hit.
		area.target = nullptr;
		area.finishTime = -1;
		area.durationTime = cast.skill.GetDurationTime(2);
		area.tickTimeToEffect = cast.definition.tickTimeToEffect;
		area.skillEffectType = Effect::Blessing;
		area.skillEffectValue = cast.skill.GetSkillEffectValue();
		area.buffType = buff;
		area.addLayerOrder = false;
		cast.Fire(area);
	}
	if (!wounded.empty())
		cast.Sound("Nature Spell - Cast 1");
}

// -- The oath of a paladin, who takes a part of the damage of others

void WordofGlory(SkillCast& cast) {
	// Read once and used for all the effects below, so the caster and the allies get the same
	// length.
	const float seconds = cast.skill.GetDurationTime();
	cast.Sound("S_fullsight");
	cast.Fire(cast.EffectOn(Look::WordofGloryBuff, cast.caster, buff, seconds));
	cast.Sound("Buff 40");
	// The search gets the caster itself here, where Anybody passes only the team.
	const Units allies = cast.units.GetRandomAlly(cast.caster, cast.skill.GetTargetCount());
	for (Unit* unit : allies) {
		// Each ally gets two bullets. This one is only a picture: it has no buff mark, and its
		// effect type is cleared.
		BulletInfo sign = cast.EffectOn(Look::WordofGloryBuff, *unit, eBuffType::None, seconds);
		sign.skillEffectType = Effect::None;
		cast.Fire(sign);
		BulletInfo oath = cast.EffectOn(Look::WordofGloryBuffShieldEffect, *unit, buff, seconds);
		// This one carries the working part. Type and value replace those from EffectOn, since the
		// second value of the definition belongs to the allies' side of the oath.
		oath.skillEffectType = Effect::WordofGloryBuff;
		oath.skillEffectValue = cast.definition.skillEffectValue2;
		cast.Fire(oath);
	}
	if (!allies.empty())
		cast.Sound("DeBuff - Simple 1");
}

// -- Songs fly to each listener and work from there on. The singer hears the own one at once.

BulletInfo Shield(SkillCast& cast, Look look, Unit& on) {
	// The current amount and the starting amount are set together, so the shield begins full. Its
	// size is what the skill would deal as damage.
	BulletInfo shield = cast.EffectOn(look, on, buff, cast.definition.durationTime);
	shield.shieldAmount = shield.shieldStart = cast.skill.GetDamage();
	return shield;
}

// Builds the flying part only. What the listener gets on arrival has to be added with Arrive
// before the song is fired.
BulletInfo Song(SkillCast& cast, Look look, Unit& to) {
	BulletInfo song = cast.Hit(look, to);
	song.justEffectBullet = true;
	song.skillEffectType = cast.definition.skillEffectType;
	song.skillEffectValue = cast.skill.GetSkillEffectValue();
	song.velocity = 4;
	return song;
}

// The effect is taken by value and moved into a shared pointer of its own, so a caller can pass a
// temporary or keep its own copy. Several calls add up, in the order they are made.
void Arrive(BulletInfo& song, BulletInfo effect) {
	song.otherFinishEffectList.push_back(std::make_shared<BulletInfo>(std::move(effect)));
}

// A burst of notes where the song arrives.
BulletInfo Burst(SkillCast& cast, Look look, Unit& on) {
	// Only something to look at: it lasts 0 seconds and has its effect type cleared, so that the
	// effect of the skill is not applied a second time.
	BulletInfo burst = cast.EffectOn(look, on, eBuffType::None, 0);
	burst.skillEffectType = Effect::None;
	return burst;
}

void Dissonance(SkillCast& cast) {
	for (Unit* unit : Anybody(cast)) {
		// The shield is prepared before it is known how it will travel: the caster gets it
		// directly, and the others get it as cargo of the song.
		const BulletInfo shield = Shield(cast, Look::DissonanceAllyShield, *unit);
		// A song from the caster to itself would have no way to fly, so the shield is fired at
		// once and the rest of the loop is skipped.
		if (unit == &cast.caster) {
			cast.Fire(shield);
			continue;
		}
		BulletInfo song = Song(cast, Look::DissonanceAllyBullet, *unit);
		Arrive(song, Burst(cast, Look::DissonanceAllyHit, *unit));
		Arrive(song, shield);
		cast.Fire(song);
	}
	// The same count is used again for enemies. Their notes are real hits with damage, so they use
	// the plain finish effect and not the list that Arrive fills.
	for (Unit* unit : cast.units.GetRandomEnemies(cast.caster, cast.skill.GetTargetCount())) {
		BulletInfo shot = cast.Hit(Look::DissonanceEnemyBullet, *unit);
		shot.velocity = 4;
		shot.finishEffect = Look::DissonanceEnemyHit;
		cast.Fire(shot);
	}
	// Played once for both halves, whoever was found.
	cast.Sound("S_spell01");
}

void HymnOfValor(SkillCast& cast) {
	const float seconds = cast.skill.GetDurationTime();
	// Nothing flies here. The effects are put on both sides directly, with the same length, as a
	// buff for allies and a debuff for enemies.
	for (Unit* unit : Anybody(cast))
		cast.Fire(cast.EffectOn(Look::HymnOfValorAlly, *unit, buff, seconds));
	for (Unit* unit : cast.units.GetRandomEnemies(cast.caster, cast.skill.GetTargetCount()))
		cast.Fire(cast.EffectOn(Look::HymnOfValorEnemy, *unit, eBuffType::Debuff, seconds));
	cast.Sound("S_fullsight");
}

void MysticalMelody(SkillCast& cast) {
	const Units allies = Anybody(cast);
	for (Unit* unit : allies) {
		const BulletInfo shield = Shield(cast, Look::MysticalMelodyAllyShield, *unit);
		if (unit == &cast.caster) {
			cast.Fire(shield);
			continue;
		}
		BulletInfo song = Song(cast, Look::MysticalMelodyAllyBullet, *unit);
		// Three things arrive with one song, added in this order: the burst of notes, the shield,
		// and the buff of the melody. All must be in the list before the song is fired.
		Arrive(song, Burst(cast, Look::MysticalMelodyAllyHit, *unit));
		Arrive(song, shield);
		Arrive(song, cast.EffectOn(Look::MysticalMelodyAlly, *unit, buff, cast.definition.durationTime));
		cast.Fire(song);
	}
	if (!allies.empty())
		cast.Sound("S_spell03");
}

void SongOfFortune(SkillCast& cast) {
	const Units allies = Anybody(cast);
	for (Unit* unit : allies) {
		// There is no separate path for the caster here, so a singer who is among the chosen gets
		// a song like the others.
		BulletInfo song = Song(cast, Look::SongOfFortuneAllyBullet, *unit);
		Arrive(song, Burst(cast, Look::SongOfFortuneAllyHit, *unit));
		Arrive(song, cast.EffectOn(Look::SongOfFortune, *unit, buff, cast.definition.durationTime));
		cast.Fire(song);
	}
	if (!allies.empty())
		cast.Sound("S_divine");
}

// Connects ids with the functions above. A support skill that is missing here cannot be found by
// FindSupport.
constexpr SkillCastRow supports[] = {
    {eSkillID::Gigantic, &Gigantic},
    {eSkillID::SpikyAura, &SpikyAura},
    {eSkillID::RageOfBlood, &RageOfBlood},
    {eSkillID::AttackSpeedBuff, &AttackSpeedBuff},
    {eSkillID::PhysicsShield, &PhysicsShield},
    {eSkillID::MagicShield, &MagicShield},
    {eSkillID::GodShield, &GodShield},
    {eSkillID::HolyDefense, &HolyDefense},
    {eSkillID::Clean, &Clean},
    {eSkillID::BloodLust, &BloodLust},
    {eSkillID::ShoutOfBattleField, &ShoutOfBattleField},
    {eSkillID::MinorHeal, &MinorHeal},
    {eSkillID::DotHeal, &DotHeal},
    {eSkillID::Blessing, &Blessing},
    {eSkillID::WordofGlory, &WordofGlory},
    {eSkillID::Dissonance, &Dissonance},
    {eSkillID::HymnOfValor, &HymnOfValor},
    {eSkillID::MysticalMelody, &MysticalMelody},
    {eSkillID::SongOfFortune, &SongOfFortune},
};

} // namespace

// Covers the support skills only, as the counterpart of FindMissile and FindStrike.
SkillCast::Function SkillCast::FindSupport(eSkillID skillID) {
	return SkillCastRow::Find(supports, skillID);
}
