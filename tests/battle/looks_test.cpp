/*
 * Looks up the art for units, effects, skills and passives by the names the game builds for them,
 * so that a missing picture or clip fails here and not on the screen. Enum values are walked in
 * loops, so a new entry is checked without touching the tests. Failures print the name that was
 * not found.
 */
#include "battle/bullet_info.h"
#include "battle/hero_passives.h"
#include "battle/skill_cast.h"
#include "data/unit_names.h"
#include "engine/art.h"
#include "engine/effects.h"
#include "heroes/skill_data.h"
#include "tests/battle/test_battle.h"

namespace {

struct LooksTest : BattleTest {
	static bool HasPicture(const std::string& atlas, const std::string& name) {
		// A lookup returns a picture even when none was drawn, so its kind has to be checked.
		return Art::Current().Picture(atlas, name).kind == ArtPicture::Kind::Drawn;
	}

	void ExpectClips(const std::string& name, std::initializer_list<const char*> clips) {
		for (const char* clip : clips)
			EXPECT_TRUE(Art::Current().FindClip({}, name + clip)) << name << clip;
	}
};

} // namespace

TEST_F(LooksTest, EveryUnitHasItsClips) {
	constexpr int32_t firstMonster = 340, lastMonster = 907;
	for (int32_t id = firstMonster; id <= lastMonster; id++) {
		const std::string name(EnumName(eUnitID(id)));
		// Names that end this way get no clips, so they are passed over.
		if (!name.ends_with("Start") && !name.ends_with("End"))
			ExpectClips(name, {"Idle", "AttackSE", "Hit"});
	}
	for (const eUnitID boss : {eUnitID::StageGreenDragon, eUnitID::StageLightDragon})
		ExpectClips(std::string(EnumName(boss)), {"Walk"});
	for (const UserCharacterInfo& hero : heroes.characterList) {
		ExpectClips(hero.GetAniName(), {"Idle", "Walk", "AttackSE", "Hit", "Skill1"});
		EXPECT_TRUE(HasPicture({}, hero.GetPortrait())) << hero.GetPortrait();
	}
}

TEST_F(LooksTest, EveryEffectAndSkillCanBeSeen) {
	// The values below 2 have no effect to be found.
	for (int32_t type = 2; type < int32_t(eEffectType::Max); type++)
		EXPECT_TRUE(Effects::Current().Find(EnumName(eEffectType(type)))) << EnumName(eEffectType(type));
	for (const char* shot : {"ArrowN", "MissileN", "MissileFireN", "Magicball2", "MagicballEnd", "Fireball",
	                         "FireballEnd", "Firebreath", "Fireburst"})
		ExpectClips(shot, {""});
	for (const EnumNames::Entry& entry : NamesOf(eSkillID()).Entries()) {
		const auto id = eSkillID(entry.value);
		const SkillData skill(nullptr, id, 0);
		// These three are not cast by heroes. They must have neither an icon nor an entry in the
		// tables of strikes, missiles and supports, and the others need both.
		const bool cast = id != eSkillID::None && id != eSkillID::Smoke && id != eSkillID::MindControl;
		const bool fires = SkillCast::FindStrike(id) || SkillCast::FindMissile(id) || SkillCast::FindSupport(id);
		EXPECT_EQ(HasPicture(skill.GetAtlas(), skill.GetIcon()), cast) << entry.name;
		EXPECT_EQ(fires, cast) << entry.name;
		EXPECT_TRUE(!cast || !skill.GetSkillName().empty()) << entry.name;
	}
	for (int32_t job = 0; job < int32_t(eUnitJob::Max); job++) {
		const HeroPassiveDefinition* const passive = HeroPassives::Get(eUnitJob(job));
		// The Knight is the one job without a passive, and an entry for him would fail as well.
		EXPECT_EQ(passive == nullptr, eUnitJob(job) == eUnitJob::Knight);
		EXPECT_TRUE(!passive || HasPicture("heroPassive", passive->unitId)) << job;
	}
	BulletInfo effect;
	for (int32_t type = 0; type < int32_t(eEffectType::Max); type++) {
		effect.effectType = eEffectType(type);
		const std::string icon = effect.GetEffectIcon();
		// An effect may go without an icon, but one that it names has to exist.
		EXPECT_TRUE(icon.empty() || HasPicture(effect.GetEffectAtlas(), icon)) << icon;
	}
}
