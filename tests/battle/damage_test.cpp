/*
 * Measures what a single hit or heal does to a unit's HP once effects, armour, shields and the
 * rules of some skills have had their say. A test puts effects on the striker or the victim,
 * builds a DamageInfo with Hit and gets the HP lost from Strike. Both units live through a whole
 * test, so their effects and HP carry over from one strike to the next unless the test resets
 * them. The last tests read the records that the damage log makes of such hits.
 */
#include "battle/bullet_info.h"
#include "battle/damage_info.h"
#include "battle/dps_log_manager.h"
#include "foundation/game_state.h"
#include "tests/battle/test_battle.h"

using Effect = eSkillEffectType;
using enum eDamageType;

namespace {

// Two units of the first stage, whose own rates are next to nothing, and whose armour has been taken away.
struct DamageTest : BattleTest {
	DamageTest() {
		// The battle stands still, so that HP changes through the strikes of the test alone.
		GameState::Current().pause = true;
		striker = Stand(eUnitTeam::Ally, eUnitPosition::A);
		victim = Stand(eUnitTeam::Enemy, eUnitPosition::A);
		Put(*victim, Effect::DefenceAndCoolTimeReduce, 1);
	}

	Unit* Stand(eUnitTeam team, eUnitPosition position) {
		Unit* const unit =
		    units.CreateUnit(team, eUnitID::ForestMon1, position, nullptr, eUnitLevelType::Normal, eUnitJob::Tank);
		unit->SetHP(100'000);
		return unit;
	}

	// The unit's list owns the effect. Use the returned reference only while the effect is still
	// in that list, as pop_back or clear may end it.
	static BulletInfo& Put(Unit& unit, Effect type, float value, eBuffType buff = eBuffType::Buff) {
		const auto effect = std::make_shared<BulletInfo>();
		effect->skillEffectType = type;
		effect->skillEffectValue = value;
		effect->buffType = buff;
		effect->skillName = EnumName(type);
		effect->target = &unit;
		unit.bulletList.push_back(effect);
		return *effect;
	}

	// The default of 100 lets a loss be read as a percentage.
	DamageInfo Hit(eDamageType type = PhysicsDamage, int64_t damage = 100) {
		DamageInfo info;
		info.attacker = striker;
		info.target = victim;
		info.damageType = type;
		info.damage = damage;
		return info;
	}

	// What the victim loses.
	int64_t Strike(const DamageInfo& info) {
		const int64_t before = victim->curHP;
		victim->SetDamage(info);
		// A heal raises curHP, so it comes out negative here.
		return before - victim->curHP;
	}

	Unit* striker;
	Unit* victim;
};

struct LogView : Component, DamageLogView {
	bool CanAddLog() const override { return true; }
	void AddItem(std::shared_ptr<DamageInfo> record) override { records.push_back(std::move(record)); }
	std::vector<std::shared_ptr<DamageInfo>> records;
};

} // namespace

TEST_F(DamageTest, EffectsOfBothSidesChangeAHit) {
	struct Case {
		eDamageType type;
		Effect ofStriker;
		float strength;
		Effect ofVictim;
		float resistance;
		int64_t lost;
	};
	constexpr Effect hymn = Effect::AllyAllDamageIncreaseEnemyAllDamageDecrease;
	// Rates of both sides are added before they are applied: 0.2 and 0.3 leave 50 of 100, where
	// multiplying 0.8 by 0.7 would leave 56. A reduction of 0.99 would leave 1, yet 5 still get
	// through.
	constexpr Case cases[] = {
	    {PhysicsDamage, Effect::None, 0, Effect::None, 0, 100},
	    {PhysicsDamage, hymn, 0.5f, Effect::None, 0, 150},
	    {PhysicsDamage, Effect::ReduceDamage, 0.2f, Effect::AllDamageReduce, 0.3f, 50},
	    {PhysicsDamage, Effect::None, 0, Effect::Gigantic, 0.25f, 75},
	    {PhysicsDamage, Effect::None, 0, Effect::AllDamageReduce, 0.99f, 5}, // the least
	    {PhysicsDamage, Effect::None, 0, Effect::MagicDamageRateIncrease, 0.5f, 100},
	    {MagicDamage, Effect::None, 0, Effect::MagicDamageRateIncrease, 0.5f, 150},
	    {MagicDamage, Effect::None, 0, Effect::InvinciblePhysics, 1, 100},
	    {MagicDamage, Effect::None, 0, Effect::InvincibleMagic, 1, 0},
	    {PhysicsDamage, Effect::None, 0, Effect::InvincibleAll, 1, 0},
	};
	for (const Case& one : cases) {
		Put(*striker, one.ofStriker, one.strength);
		Put(*victim, one.ofVictim, one.resistance);
		EXPECT_EQ(Strike(Hit(one.type)), one.lost) << EnumName(one.ofStriker) << ", " << EnumName(one.ofVictim);
		// Takes off just this case's effects. The one that removes the victim's armour lies below
		// them and has to stay for the next case.
		striker->bulletList.pop_back();
		victim->bulletList.pop_back();
	}
	// As a debuff the same effect turns round and takes half away instead of adding it.
	Put(*striker, hymn, 0.5f, eBuffType::Debuff);
	EXPECT_EQ(Strike(Hit()), 50);
}

TEST_F(DamageTest, ArmourTakesFourFifthsAtMost) {
	// Drops the effect from the constructor that removes the armour, since this test needs it.
	victim->bulletList.clear();
	Put(*victim, Effect::AttackAndDefenceIncrease, 100);
	const int64_t armour = victim->GetStatLongValue(eStatType::Defence);
	ASSERT_GT(armour, 100);
	// Defence is subtracted from the damage. With a defence of 500, a hit of 1000 costs 500. A hit
	// of 500 would cost nothing, but defence may take 400 at most, so 100 remain.
	EXPECT_EQ(Strike(Hit(PhysicsDamage, armour * 2)), armour);
	EXPECT_EQ(Strike(Hit(PhysicsDamage, armour)), armour - std::lround(0.8 * double(armour)));
	DamageInfo piercing = Hit(PhysicsDamage, armour * 2);
	piercing.ignoreArmorRate = 1;
	EXPECT_EQ(Strike(piercing), armour * 2);
}

TEST_F(DamageTest, SomeHitsHaveARuleOfTheirOwn) {
	DamageInfo splash = Hit();
	splash.skillID = eSkillID::Meteo;
	splash.splashDamageType = eSplashDamageType::SkillSplash;
	splash.splashRate = 0.3f;
	EXPECT_EQ(Strike(splash), 30);

	DamageInfo fixed = Hit();
	fixed.fixedDamageRate = 0.01f;
	// Worked out before the strike, which lowers curHP. The splash has left 99,970, so the share
	// is 1000 and the loss 1100.
	const int64_t share = std::lround(0.01 * double(victim->curHP));
	EXPECT_EQ(Strike(fixed), 100 + share);

	DamageInfo lastHit = Hit();
	lastHit.skillEffectType = Effect::LastHit;
	lastHit.skillEffectValue = 0.3f;
	// Exactly 30% of the HP is not yet low enough; the damage doubles only below that.
	victim->curHP = 30'000;
	EXPECT_EQ(Strike(lastHit), 100);
	victim->curHP = 25'000;
	EXPECT_EQ(Strike(lastHit), 200);

	DamageInfo poison = Hit();
	poison.skillEffectType = Effect::PoisonCloud;
	poison.skillEffectValue = 0.1f;
	victim->curHP = 50'000;
	// A tenth of the current 50,000 HP is lost, and the 100 of the hit play no part.
	EXPECT_EQ(Strike(poison), 5000);

	// This comes last because the game type stays changed. A long PvP battle raises the damage:
	// nothing is added at 90 seconds, and it has doubled at 120.
	GameState::Current().gameType = eGameType::PvP;
	battle.battleTime = 90;
	EXPECT_EQ(Strike(Hit()), 100);
	battle.battleTime = 120;
	EXPECT_EQ(Strike(Hit()), 200);
}

TEST_F(DamageTest, AShieldTakesTheHitsOfItsKind) {
	BulletInfo& shield = Put(*victim, Effect::None, 0);
	// This shield lets magic damage through and takes physical damage. Its 130 swallow the first
	// 100, and the remaining 30 leave 70 of the next hit.
	shield.effectType = eEffectType::MysticalMelodyAllyShield;
	shield.shieldAmount = 130;
	EXPECT_EQ(Strike(Hit(MagicDamage)), 100);
	EXPECT_EQ(Strike(Hit()), 0);
	EXPECT_EQ(shield.shieldAmount, 30);
	EXPECT_EQ(Strike(Hit()), 70);
}

// Two paladins who guard each other share a hit once.
TEST_F(DamageTest, AnOathPassesAHitOnOnce) {
	Unit* const other = Stand(eUnitTeam::Enemy, eUnitPosition::B);
	Put(*other, Effect::DefenceAndCoolTimeReduce, 1);
	// Each unit names the other as the source of its effect, so a share passed on could come
	// straight back. The victim keeps 50 and the other takes 50, and there it ends.
	Put(*victim, Effect::WordofGloryBuff, 0.5f).attacker = other;
	Put(*other, Effect::WordofGloryBuff, 0.5f).attacker = victim;
	EXPECT_EQ(Strike(Hit()), 50);
	EXPECT_EQ(other->curHP, 99'950);
}

TEST_F(DamageTest, AHitIsAnsweredAndFeedsTheStriker) {
	victim->bulletList.clear();
	Put(*victim, Effect::AttackAndDefenceIncrease, 100);
	const int64_t armour = victim->GetStatLongValue(eStatType::Defence);
	Put(*victim, Effect::DamageReflect, 0.5f);
	Strike(Hit());
	// What goes back is half of the victim's defence, not half of the 100 that struck.
	EXPECT_EQ(striker->curHP, 100'000 - std::lround(0.5 * double(armour)));

	victim->bulletList.clear();
	// Without armour the hit deals its full 100, so the striker regains 40.
	Put(*victim, Effect::DefenceAndCoolTimeReduce, 1);
	DamageInfo steal = Hit();
	steal.skillEffectType = Effect::HPSteel;
	steal.skillEffectValue = 0.4f;
	striker->curHP = 50'000;
	Strike(steal);
	EXPECT_EQ(striker->curHP, 50'040);
}

TEST_F(DamageTest, TheStrongestBlowStrikesToo) {
	// Rates applied to the largest int64_t must not overflow into a negative loss. The victim
	// loses the HP it has and no more.
	EXPECT_EQ(Strike(Hit(PhysicsDamage, std::numeric_limits<int64_t>::max())), 100'000);
}

TEST_F(DamageTest, HealsStopAtTheTopAndSpareTheDead) {
	DamageInfo heal = Hit(Heal);
	heal.healType = eHealType::BasedOnTargetMaxHP;
	heal.skillEffectValue = 0.1f;
	victim->curHP = 50'000;
	EXPECT_EQ(Strike(heal), -10'000);
	Put(*victim, Effect::HealEffectRateReduce, 0.5f);
	EXPECT_EQ(Strike(heal), -5000);
	victim->curHP = 99'000;
	// The halved heal is worth 5000, but only 1000 are missing.
	EXPECT_EQ(Strike(heal), -1000);
	victim->curHP = 0;
	EXPECT_EQ(Strike(heal), 0);

	heal.healType = eHealType::BasedOnShieldRemainAmount;
	heal.skillEffectValue = 1000; // what is left of the shield
	EXPECT_EQ(heal.GetHealAmount(), 150);
}

TEST_F(DamageTest, TheLogExplainsAHit) {
	DPSLogManager& logs = DPSLogManager::Instance();
	LogView& view = *game.Root()->Add<LogView>();
	Strike(Hit());
	// Nothing is recorded until a view has been opened.
	EXPECT_TRUE(view.records.empty());
	logs.Open(&view);
	Put(*victim, Effect::AllDamageReduce, 0.5f);
	Strike(Hit());
	ASSERT_EQ(view.records.size(), 1u);
	const DamageInfo& record = *view.records[0];
	EXPECT_EQ(record.GetSummaryInfo(), "50(물리 데미지)의 피해 받음");
	EXPECT_FALSE(record.IsAlly());
	// The hit took 50 of about 100,000 HP, far less than one percent, and is still given as 1.
	EXPECT_EQ(record.GetDefenderChangedHPPercentage(), 1);
	const auto has = [&](std::string_view text) { return record.GetDetailInfo().find(text) != std::string::npos; };
	EXPECT_TRUE(has("[물리 데미지 감소율 계산]")) << record.GetDetailInfo();
	EXPECT_TRUE(has("크리티컬 미적용"));
	EXPECT_TRUE(has("데미지 50 = 현재 생명력")) << record.GetDetailInfo();

	// With just heals chosen, the next hit leaves no record.
	logs.SetOptions(int32_t(eDamageInfoType::Healed));
	Strike(Hit());
	EXPECT_EQ(view.records.size(), 1u);
	DamageInfo heal = Hit(Heal);
	const auto song = std::make_shared<BulletInfo>();
	song->skillName = "Song";
	heal.cause = song;
	heal.healType = eHealType::BasedOnSpellPower;
	heal.healAmount = 200;
	heal.skillEffectValue = 0.5f;
	Strike(heal);
	ASSERT_EQ(view.records.size(), 2u);
	EXPECT_EQ(view.records[1]->GetSummaryInfo(), "힐량: 시전자 주문력 200의 50% 힐링 -> 100");
}

TEST_F(DamageTest, TheLogNamesThrownBackDamageOnceItHits) {
	LogView& view = *game.Root()->Add<LogView>();
	DPSLogManager::Instance().Open(&view);
	Put(*victim, Effect::AttackAndDefenceIncrease, 100);
	Put(*victim, Effect::DamageReflect, 0.5f);
	// Thrown-back damage can be evaded. Thirty strikes give both outcomes a chance to occur, and
	// the test needs each at least once.
	Put(*striker, Effect::HitRateAndEvade, 1);
	int32_t hits = 0, evaded = 0;
	for (int i = 0; i < 30; i++)
		Strike(Hit());
	for (const std::shared_ptr<DamageInfo>& record : view.records) {
		if (record->skillEffectType != Effect::DamageReflect)
			continue;
		const std::string text = record->GetDetailInfo();
		const size_t lands = text.find("회피 실패"), pure = text.find("순수 물리 데미지");
		(lands == text.npos ? evaded : hits)++;
		// The damage may be explained only when the blow lands, and after the line that says so.
		// npos is the largest size_t, so the second check also holds when both texts are absent.
		EXPECT_EQ(pure == text.npos, lands == text.npos) << text;
		EXPECT_GE(pure, lands) << text;
	}
	EXPECT_GT(hits, 0);
	EXPECT_GT(evaded, 0);
}
