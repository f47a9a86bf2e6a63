/*
 * Builds heroes with known bonuses and compares their stats with hand-worked totals, from the
 * defaults of job and tier up to the text that explains a total. A stub part, registered for
 * players of a test, answers for runes, artifacts, master effects and guild research with plain
 * fields, so a test sets a number and reads the result from the hero. The game type and the inited
 * flag in GameState are shared and decide what counts, so they are set before a total is read.
 * Totals come first, and the breakdown texts are then held against them.
 */
#include "data/guild_research.h"
#include "foundation/amount_text.h"
#include "foundation/game_state.h"
#include "heroes/stat_texts.h"
#include "items/hero_bonuses.h"
#include "tests/heroes/test_heroes.h"

using enum eUnitID;

namespace {

// Everything that other parts of a player add.
struct TestBonuses : UserPart, RuneStats, ArtifactStats, GuildResearch {
	using UserPart::UserPart;

	// The stat is ignored, so one number serves Attack, Stamina and the others alike.
	int64_t GetStatLongValue(eStatType) const override { return runes; }
	// In percent points: 10 adds 10 to a rate such as Critical.
	float GetStatFloatValue(eStatType) const override { return runeRate; }
	// A fraction, unlike runeRate: 0.5 raises a plain value by half, and 0.2 adds 20 points to a
	// rate.
	float GetFloatStatValue(eStatType, eUnitJob) const override { return artifacts; }
	float GetMasterEffectValue(eMasterResearchType) const override { return 0; }
	// Whole percents: 100 for stages doubles the attack there, and 200 for dungeons triples it.
	// Other types give 0 and leave the stat alone.
	int32_t GetUserResearchValue(eUserResearchType type) const override {
		return type == eUserResearchType::StageAttack ? 100 : type == eUserResearchType::DungeonAttack ? 200 : 0;
	}

	int64_t runes = 0;
	float runeRate = 0;
	float artifacts = 0;
};

struct HeroStatsTest : HeroTest {
	HeroStatsTest() {
		// Members are initialised before this body runs, so bonusesPart is already registered when
		// the player is made and its TestBonuses is looked up.
		DataManager::Instance().userData = std::make_unique<UserData>();
		owner = DataManager::Instance().userData.get();
		bonuses = &owner->Get<TestBonuses>();
		hero = owner->Get<UserCharacterData>().GetHero(NewTanker1);
		// Far above the hero's own attack of 4, so that percentages show clearly in whole numbers.
		bonuses->runes = 10'000;
	}

	const RegisterPart<TestBonuses> bonusesPart{1, PartOwners::Everybody}; // before the player's own runes
	UserData* owner;
	TestBonuses* bonuses;
	UserCharacterInfo* hero;
};

} // namespace

TEST_F(HeroTest, DefaultStatsComeFromJobAndTier) {
	const std::array<int32_t, 14> berserker{6, 6, 6, 5, 0, 0, 5, 5, 2, 0, 0, 2, 0, 0};
	EXPECT_EQ(UserCharacterData::GetBaseStat(eUnitJob::Berserker, 4), berserker);
	// Max is no job, and must give zeros instead of values from beyond the last job.
	EXPECT_EQ(UserCharacterData::GetBaseStat(eUnitJob::Max, 4), (std::array<int32_t, 14>{}));

	const UserCharacterInfo& hero = Hero(NewTanker1);
	const std::tuple<eStatType, float> stats[] = {
	    {eStatType::Attack, 3},         {eStatType::Stamina, 50},  {eStatType::Defence, 10},
	    {eStatType::MagicDefence, 4},   {eStatType::Haste, 0.02f}, {eStatType::Cooltime, 0.01f},
	    {eStatType::CriticalDamage, 0},
	};
	for (const auto& [stat, value] : stats)
		EXPECT_FLOAT_EQ(hero.GetDefaultStatFloatValue(stat), value) << EnumName(stat);
	// The whole-number getter scales the plain value by a factor of the stat: 4.2 ends as 4.
	EXPECT_EQ(hero.GetDefaultStatLongValue(eStatType::Attack), 4);    // 1.4 * 3
	EXPECT_EQ(hero.GetDefaultStatLongValue(eStatType::Stamina), 210); // 4.2 * 50
}

TEST_F(HeroTest, PromotionsRaiseAllStats) {
	const UserCharacterInfo& low = Hero(NewTanker1);
	// Grade 1 gives 0.05 and grade 5 five times that, but the sixth alone adds 0.1, so the curve
	// is not a straight line.
	EXPECT_FLOAT_EQ(low.GetGradePower(1), 0.05f);
	EXPECT_FLOAT_EQ(low.GetGradePower(5), 0.25f);
	EXPECT_FLOAT_EQ(low.GetGradePower(6), 0.35f);
	EXPECT_FLOAT_EQ(low.GetGradePower(35), 7);
	// Past the last grade the power is 0, not more than at 35.
	EXPECT_FLOAT_EQ(low.GetGradePower(36), 0);
	// The same grade is worth more to a higher hero: 224 is 32 times the 7 above.
	EXPECT_FLOAT_EQ(Hero(NewTanker7).GetGradePower(35), 224);

	// A higher hero absorbs a share of the lower ones that are owned.
	UserCharacterInfo& high = Hero(NewTanker4);
	// Two ways to own a hero are tried, a purchase and a single card. NewTanker1 counts with
	// neither.
	Hero(NewTanker2).SetPurchased(true);
	Card(NewTanker3).SetCount(1);
	// The rate is kept in a field, and this call works it out from the heroes owned now: 0.01 +
	// 0.03 + 0.06 = 0.1.
	high.UpdateTotalAbsorbRate();
	EXPECT_FLOAT_EQ(high.totalAbsorbRate, 0.05f * 0.2f + 0.1f * 0.3f + 0.15f * 0.4f);
	EXPECT_TRUE(low.GetAbsorbIncreaseStatInfo(high.quality).starts_with("[BD00FF]에픽 등급 영웅[-]"))
	    << low.GetAbsorbIncreaseStatInfo(high.quality);
}

TEST_F(HeroStatsTest, BonusesRaiseEachOther) {
	using enum eGameType;
	// Runes join the hero's own 4 before the 5% of grade 1 is applied, so they are raised too:
	// 10'004 * 1.05 = 10'504.2, rounded to 10'504.
	const int64_t basic = std::lround(1.05f * float(10'000 + 4));
	GameState::Current().inited = false;
	EXPECT_EQ(hero->GetTotalStatLongValue(eStatType::Attack), basic);
	GameState::Current().inited = true;
	bonuses->artifacts = 0.5f;
	// The factor is 1 plus the research rate, so where the stub has no research it stays 1.
	const std::tuple<eGameType, int64_t> research[] = {{Stage, 2}, {Dungeon, 3}, {PvP, 1}, {ArtifactExploration, 1}};
	for (const auto& [type, factor] : research) {
		GameState::Current().gameType = type;
		// Artifacts raise what the research has already raised. In a stage 10'504 becomes 21'008,
		// and half of that on top makes 31'512; in PvP it is 10'504 + 5'252 = 15'756.
		const int64_t raised = basic * factor;
		EXPECT_EQ(hero->GetTotalStatLongValue(eStatType::Attack), raised + std::llrint(0.5f * float(raised)))
		    << EnumName(type);
	}
	// The loop ends in a mode without research; before and after the sword the mode must be the
	// same.
	GameState::Current().gameType = Stage;
	ItemInfo sword(eItemID::Sword);
	sword.itemAbility = eItemAbility::Splash3;
	const int64_t before = hero->GetTotalStatLongValue(eStatType::Attack);
	// False does not mean that the sword was refused, as the checks below find its effect.
	EXPECT_FALSE(hero->EquipItem(sword, eEquipSlotType::Weapon));
	EXPECT_GT(hero->GetWeaponAbilityValue(), 0);
	EXPECT_GT(hero->GetTotalStatLongValue(eStatType::Attack),
	          before + hero->GetEquipItemStatLongValue(eStatType::Attack));
}

TEST_F(HeroStatsTest, OnlyGuildMatesShareTheResearch) {
	// Made without a player, so there is no guild to ask, and the rate must be 0.
	UserCharacterInfo preview(NewTanker1);
	EXPECT_EQ(preview.GetGuildBonusEffectRate(eStatType::Attack), 0);
	UserData other;
	const UserCharacterInfo& foreign = *other.Get<UserCharacterData>().GetHero(NewTanker1);
	EXPECT_EQ(foreign.GetGuildBonusEffectRate(eStatType::Attack), 0);
	// The shared number is what makes them mates. The rate is a fraction: research of 100 gives 1.
	other.userSaveData.guildNo = owner->userSaveData.guildNo = 7;
	EXPECT_EQ(foreign.GetGuildBonusEffectRate(eStatType::Attack), 1);
}

TEST_F(HeroStatsTest, RatesStayWithinTheirCaps) {
	// The limits must hold with inited off as well as on.
	for (const bool inited : {false, true}) {
		GameState::Current().inited = inited;
		bonuses->runeRate = 500;
		EXPECT_FLOAT_EQ(hero->GetTotalStatFloatValuePercent(eStatType::Haste), 95);
		bonuses->runeRate = -500;
		EXPECT_FLOAT_EQ(hero->GetTotalStatFloatValuePercent(eStatType::Haste), 0);
	}
	bonuses->runeRate = 10;
	bonuses->artifacts = 0.2f;
	// All three sources are added as points: the hero's own 2, 10 from runes, and 0.2 * 100 from
	// artifacts.
	EXPECT_FLOAT_EQ(hero->GetTotalStatFloatValuePercent(eStatType::Critical), 2 + 10 + 20);
	// Far over the cap, so that the result is the cap itself and the artifacts left from above
	// don't matter.
	bonuses->runeRate = 200;
	owner->userSaveData.myPvPInfo.ranking[size_t(ePvPType::WorldStage)] = 1;
	EXPECT_FLOAT_EQ(hero->GetTotalStatFloatValuePercent(eStatType::Cooltime), 87) << "the best player has a higher cap";
}

// A rate for a whole number counts through the abilities alone, a plain value through the gear.
TEST_F(HeroStatsTest, TalismansRaiseTheirStatOnce) {
	// The slots get their colour first, so that the red talisman finds one that fits.
	hero->talismanSlots[0].fill(eTalismanColorType::Red);
	const int64_t basic = hero->GetTotalStatLongValue(eStatType::Stamina);
	ItemInfo talisman(eItemID::TalisMan1Red);
	talisman.itemSpecialAbility = eItemSpecialAbility::IncreaseHP;
	// A fixed seed makes the strength of the ability known: 500 gives half of the basic stamina
	// here. SetData has to follow a change of these fields, since it derives the item's values
	// from them.
	talisman.randomSeed = 500;
	talisman.SetData();
	EXPECT_TRUE(hero->EquipTalismanItem(talisman));
	// The gear must report nothing, or the same half would enter the total a second time.
	EXPECT_EQ(hero->GetEquipItemStatLongValue(eStatType::Stamina), 0);
	EXPECT_EQ(hero->GetTotalStatLongValue(eStatType::Stamina), basic + std::llrint(0.5f * float(basic)));

	const float critical = hero->GetTotalStatFloatValuePercent(eStatType::CriticalDamage);
	talisman.itemSpecialAbility = eItemSpecialAbility::IncreaseCriticalDamage;
	talisman.SetData();
	EXPECT_TRUE(hero->EquipTalismanItem(talisman));
	// The gain is about 50 points, with room for a small difference in the roll.
	EXPECT_NEAR(hero->GetTotalStatFloatValuePercent(eStatType::CriticalDamage), critical + 50, 1);
	// Still the hero's own 0.01, shown as 1 percent: the talismans leave other stats alone.
	EXPECT_FLOAT_EQ(hero->GetTotalStatFloatValuePercent(eStatType::Cooltime), 1);
}

TEST_F(HeroStatsTest, TheBreakdownOfABareHeroHasTwoLines) {
	// Runes, guild and artifacts would each add a line, so all of them are kept out.
	bonuses->runes = 0;
	GameState::Current().gameType = eGameType::PvP; // where the guild does not help
	for (const eStatType stat : {eStatType::Attack, eStatType::Stamina, eStatType::Defence, eStatType::MagicDefence}) {
		const EffectValueInfo info = Util::GetStatEffectInfo(*hero, stat, false);
		// Plain digits are enough for the small totals of a bare hero; larger ones are
		// abbreviated, as in the next test.
		EXPECT_NE(info.title.find(std::to_string(hero->GetTotalStatLongValue(stat))), std::string::npos) << info.title;
		// Stops here if a line is missing, since the next check reads the second one.
		ASSERT_EQ(info.detailInfoList.size(), 2u) << info.GetDetails();
		EXPECT_NE(info.detailInfoList[1].find("[기본 스텟]"), std::string::npos) << info.detailInfoList[1];
	}
	EXPECT_TRUE(Util::GetStatEffectInfo(*hero, eStatType::Resist, false).title.empty()) << "it has none";
	const EffectValueInfo critical = Util::GetStatEffectInfo(*hero, eStatType::CriticalDamage, false);
	// A bare hero does have 200% critical damage, but with nothing added to it there is no
	// breakdown.
	EXPECT_TRUE(critical.title.empty());
	// Goes through the names of the enum, so a newly named effect is checked without a change
	// here.
	for (const EnumNames::Entry& type : NamesOf(eApplyEffectTypeForHero()).Entries())
		EXPECT_TRUE(Util::GetEffectInfo(*hero, eApplyEffectTypeForHero(type.value)).title.empty()) << type.name;
}

TEST_F(HeroStatsTest, TheBreakdownNamesEverySource) {
	bonuses->artifacts = 0.5f;
	bonuses->runeRate = 10;
	ItemInfo sword(eItemID::Sword, eItemQuality::S);
	sword.itemAbility = eItemAbility::Splash3;
	EXPECT_FALSE(hero->EquipItem(sword, eEquipSlotType::Weapon));
	// Set directly, in place of owning lower heroes; UpdateTotalAbsorbRate would overwrite it.
	hero->totalAbsorbRate = 0.25f;

	const auto total = [](int64_t value) { return "[00FF00]" + ExtensionMethods::ToWithAbbFormat(value) + "[-]"; };
	EffectValueInfo info = Util::GetStatEffectInfo(*hero, eStatType::Attack, false);
	EXPECT_TRUE(info.title.ends_with(total(hero->GetTotalStatLongValue(eStatType::Attack)))) << info.title;
	EXPECT_EQ(info.detailInfoList.size(), 7u) << info.GetDetails(); // without soul items and abilities
	const int64_t withRunes = hero->GetTotalStatLongValue(eStatType::Attack);
	// Built while the player still has 10'000 runes. Only afterwards are they set to 0, so the
	// equal totals below prove that the last argument left them out.
	info = Util::GetStatEffectInfo(*hero, eStatType::Attack, true);
	EXPECT_EQ(info.detailInfoList.size(), 6u) << "runes don't count on an island";
	bonuses->runes = 0;
	EXPECT_LT(hero->GetTotalStatLongValue(eStatType::Attack), withRunes);
	EXPECT_TRUE(info.title.ends_with(total(hero->GetTotalStatLongValue(eStatType::Attack)))) << info.title;

	bonuses->artifacts = 0;
	info = Util::GetStatEffectInfo(*hero, eStatType::CriticalDamage, false);
	// The hero's getter leaves out the base of 200, while the title includes it.
	const float critical = 200 + hero->GetTotalStatFloatValuePercent(eStatType::CriticalDamage);
	EXPECT_TRUE(info.title.ends_with(ExtensionMethods::ToDecimalPointFormat(critical, 2) + "%[-]")) << info.title;
	bonuses->runeRate = 500;
	info = Util::GetStatEffectInfo(*hero, eStatType::Haste, false);
	// The title gives the capped rate, followed by a negative figure in brackets.
	EXPECT_NE(info.title.find("95.00%(-"), std::string::npos) << info.title;
	EXPECT_EQ(info.detailInfoList.size(), 3u) << "own, runes, and that there is a cap";
}
