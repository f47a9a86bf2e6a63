/*
 * Plays fights in a simulated game and checks units, stage teams, stats, skill levels and the
 * rewards for kills. The tests place units through the unit manager, put effects straight into a
 * unit's bullet list, let game time pass and then read the units again. Stage, region and game
 * type sit in the global game state, so a test sets them before it creates the units or draws the
 * team that depend on them. Quests and drops are observed through the player's signals, which
 * count into local variables of the test.
 */
#include "battle/battle_sources.h"
#include "battle/bullet_info.h"
#include "battle/enemy_team.h"
#include "battle/stage_jewels.h"
#include "data/mail_data.h"
#include "data/signals.h"
#include "foundation/game_state.h"
#include "heroes/skill_data.h"
#include "items/inventory_manager.h"
#include "items/random_items.h"
#include "tests/battle/test_battle.h"

#include <set>

using Effect = eSkillEffectType;

namespace {

// Allies get so much health here that they outlast long runs, while monsters keep the health their
// stage gives them unless a test raises it.
struct UnitsTest : BattleTest {
	Unit* Stand(eUnitTeam team, eUnitPosition place, eUnitLevelType level = eUnitLevelType::Normal,
	            eUnitID unitID = eUnitID::Adept, eUnitJob job = eUnitJob::Tank) {
		Unit* const unit = units.CreateUnit(team, unitID, place, nullptr, level, job);
		if (team == eUnitTeam::Ally)
			unit->SetHP(1'000'000'000'000);
		return unit;
	}

	// Gives a unit an effect without any skill being cast. The unit's list shares ownership, so a
	// caller may ignore the result, or keep it to change the strength, which starts at 1, or to
	// remove the effect later.
	static std::shared_ptr<BulletInfo> Put(Unit& unit, Effect type) {
		const auto effect = std::make_shared<BulletInfo>();
		effect->skillEffectType = type;
		effect->skillEffectValue = 1;
		unit.bulletList.push_back(effect);
		return effect;
	}

	// Sets the health to zero instead of dealing damage, so the death is handled by the frames
	// that follow. Callers read counters and goods only after these two seconds.
	void KillMonster() {
		game.Run(0.5f);
		Stand(eUnitTeam::Enemy, eUnitPosition::A)->curHP = 0;
		game.Run(2);
	}
};

// A boost that is always on.
struct DismantlingBoost : UserPart, Boosts {
	using UserPart::UserPart;
	bool IsSpeedBoosted() const override { return false; }
	bool IsAutoDismantling() const override { return true; }
	bool IsAutoLevelingUp() const override { return false; }
};

struct WithDismantling {
	const RegisterPart<DismantlingBoost> part;
};
// Bases are built from left to right, so the boost is registered before BattleTest creates the
// player. With the order turned round, the player would be made first.
struct DismantlingTest : WithDismantling, UnitsTest {};

using enum eUnitPosition;

} // namespace

// -- The cycle of a skill

TEST_F(UnitsTest, ASkillCoolsDownWaitsAndIsCast) {
	Unit* const monster = Stand(eUnitTeam::Enemy, A);
	monster->SetHP(1'000'000'000'000);
	Stand(eUnitTeam::Ally, A);
	SkillData& skill = *monster->skillList[0];
	EXPECT_EQ(skill.skillID, eSkillID::Blow);
	// After 16 seconds at most 2 are left of the cooldown, so 5 more cover the rest and the cast.
	// A ratio below 0.3 then means that the next cooldown has begun.
	game.Run(16);
	EXPECT_FALSE(skill.IsReady());
	EXPECT_LE(skill.GetRemainTimeForCurrentSkillCoolTime(), 2);
	game.Run(5);
	EXPECT_LT(skill.GetCurrentSkillCoolTimeRatio(), 0.3f) << "it has been cast";

	const auto interrupt = Put(*monster, Effect::InterruptSkillCasting);
	// The effect gets half a second to take hold before the remaining time is noted. From then on
	// the cooldown must stand still, not just slow down.
	game.Run(0.5f);
	const int32_t left = skill.GetRemainTimeForCurrentSkillCoolTime();
	game.Run(5);
	EXPECT_EQ(skill.GetRemainTimeForCurrentSkillCoolTime(), left);
	monster->RemoveBullet(interrupt.get());
	game.Run(5);
	// Five seconds have passed, but a fall of more than three is enough, because the remaining
	// time is a whole number and the cooldown needs some frames to go on.
	EXPECT_LT(skill.GetRemainTimeForCurrentSkillCoolTime(), left - 3);
}

TEST_F(UnitsTest, AStunnedUnitDoesNothing) {
	GameState::Current().stage = 700;
	Unit* const hero = Stand(eUnitTeam::Ally, A);
	Unit* const monster = Stand(eUnitTeam::Enemy, A);
	// The monster has to survive the hero's blows through both runs, or nobody would be left to
	// strike at the end.
	monster->SetHP(1'000'000'000'000);
	game.Run(1);
	const auto stun = Put(*monster, Effect::Stun);
	game.Run(10);
	// The stun must stop attacks and movement alike: the hero is unhurt and the monster has not
	// left its starting place. The run after the removal shows that the hero could be hurt all
	// along.
	EXPECT_EQ(hero->curHP, hero->maxHP);
	EXPECT_TRUE(monster->IsInitPos());
	monster->RemoveBullet(stun.get());
	game.Run(10);
	EXPECT_LT(hero->curHP, hero->maxHP);
}

TEST_F(UnitsTest, ChillSlowsAndHasteQuickensAttacks) {
	Unit* const unit = Stand(eUnitTeam::Ally, A);
	// The value is the time an attack takes, so a larger one is slower. Effects add up before they
	// are applied: 3 * (1 + 0.5) = 4.5 with the chill, and 3 * (1 + 0.5 - 1) = 1.5 with both.
	EXPECT_FLOAT_EQ(unit->GetAttackSpeed(), 3);
	Put(*unit, Effect::Chilling)->skillEffectValue = 0.5f;
	EXPECT_FLOAT_EQ(unit->GetAttackSpeed(), 4.5f);
	Put(*unit, Effect::AttackSpeedUp)->skillEffectValue = 1;
	EXPECT_FLOAT_EQ(unit->GetAttackSpeed(), 1.5f);
}

// -- Who stands where

TEST_F(UnitsTest, QueriesKeepTheirBorders) {
	Unit* const searcher = Stand(eUnitTeam::Ally, A);
	Unit* const near = Stand(eUnitTeam::Enemy, A);
	Unit* const far = Stand(eUnitTeam::Enemy, B);
	searcher->SetCurPos({0, 0});
	near->SetCurPos({3, 0});
	far->SetCurPos({500, 0});
	EXPECT_EQ(units.GetNearestEnemy(*searcher), near);
	// The monster stands at a distance of exactly 3, and the queries treat that border
	// differently. The nearest enemy and the same-team query leave it out, the enemy-team query
	// takes it in.
	EXPECT_EQ(units.GetNearestEnemy(*searcher, 3), nullptr);
	EXPECT_EQ(units.GetInRangeEnemyTeamUnit(*searcher, {}, 3).size(), 1u);
	EXPECT_TRUE(units.GetInRangeSameTeamUnit(eUnitTeam::Enemy, {}, 3).empty());
	near->curHP = 0;
	EXPECT_EQ(units.GetNearestEnemy(*searcher), far);
	// This query includes the border and also units without health, so callers that want living
	// targets have to sort out the dead themselves.
	EXPECT_EQ(units.GetRangeInUnit({}, 3, eUnitTeam::Enemy).size(), 1u) << "the dead count there";
	// Without a given range the search still ends somewhere: 500 was found above, 1000 is not.
	far->SetCurPos({1000, 0});
	EXPECT_EQ(units.GetNearestEnemy(*searcher), nullptr);
	EXPECT_TRUE(units.GetNearestEnemies(*searcher, 0).empty());
	// Asking for more enemies than there are gives a shorter list, with no repeats to fill it up.
	EXPECT_EQ(units.GetRandomEnemies(*searcher, 5).size(), 1u);
}

TEST_F(UnitsTest, TheMostWoundedComeFirst) {
	std::vector<Unit*> allies;
	for (const eUnitPosition place : {G, A, D})
		allies.push_back(Stand(eUnitTeam::Ally, place));
	// The units were created in the order G, A, D, but the front line goes by place: A is
	// allies[1] and D is allies[2].
	EXPECT_EQ(units.GetFrontLineTeamUnitList(eUnitTeam::Ally, 2), (std::vector{allies[1], allies[2]}));
	std::set<Unit*> chosen;
	// With equal health the choice is random. If the draws are even, the chance that 50 of them
	// miss one of the three allies is about 3 * (2/3)^50, some five in a billion.
	for (int i = 0; i < 50; i++)
		chosen.insert(units.GetSortyMinHPSameTeamUnitList(eUnitTeam::Ally, 1).at(0));
	EXPECT_EQ(chosen.size(), 3u) << "nobody is hurt";
	// One ally at half health ends the random choice, so each of the ten calls must name the same
	// unit.
	allies[2]->curHP /= 2;
	for (int i = 0; i < 10; i++)
		EXPECT_EQ(units.GetSortyMinHPSameTeamUnitList(eUnitTeam::Ally, 1).at(0), allies[2]);
}

// -- Teams and places

TEST_F(UnitsTest, AStageDrawsItsTeam) {
	// The slots are the letters of the occupied places in the order of the drawn list, so "BDF"
	// means three enemies at B, D and F.
	struct Case {
		eStageMode region;
		int32_t stage;
		std::string_view slots;
	};
	// The Forest cases stand around the stages where its team grows, from three places at stage 9
	// to all nine at 201. The other regions fill every place from their first stage.
	constexpr Case cases[] = {
	    {eStageMode::Forest, 9, "BDF"},           {eStageMode::Forest, 10, "BDEF"},
	    {eStageMode::Forest, 25, "BDEFH"},        {eStageMode::Forest, 199, "ABCDEFHI"},
	    {eStageMode::Forest, 201, "ABCDEFGHI"},   {eStageMode::Desert, 1, "ABCDEFGHI"},
	    {eStageMode::IceKingdom, 1, "ABCDEFGHI"}, {eStageMode::Hellfire, 1, "ABCDEFGHI"},
	    {eStageMode::Dark, 1, "ABCDEFGHI"},       {eStageMode::Heaven, 1, "ABCDEFGHI"},
	};
	GameState& state = GameState::Current();
	for (const Case& one : cases) {
		state.stageMode = one.region;
		state.stage = one.stage;
		// The draw is random, so it is repeated: the places must stay the same whichever monsters
		// come.
		for (int i = 0; i < 20; i++) {
			std::string slots;
			std::set<eUnitID> drawn;
			for (const EnemyTeam::CreateEnemyInfo& enemy : EnemyTeam::DrawStageTeam()) {
				slots += char('A' + int(enemy.position) - int(A));
				drawn.insert(enemy.unitID);
				EXPECT_FALSE(EnemyTeam::IsSpecialEnemy(enemy.unitID));
			}
			EXPECT_EQ(slots, one.slots);
			// As many different monsters as places means that no monster appears twice in a team.
			EXPECT_EQ(drawn.size(), one.slots.size());
		}
	}
	// The region is still Heaven from the last case. This stage brings a single dragon at a place
	// of its own instead of a drawn team.
	state.stage = 40;
	units.CreateStageEnemies();
	ASSERT_EQ(units.enemyList.size(), 1u);
	EXPECT_EQ(units.enemyList[0]->unitID, eUnitID::StageLightDragon);
	EXPECT_EQ(units.enemyList[0]->initPos, (Vector2{1.9f, 1.2f}));
}

// -- Stats

TEST_F(UnitsTest, MonstersGrowWithStageRegionAndLevel) {
	GameState& state = GameState::Current();
	int64_t power = 0;
	for (const eStageMode region : {eStageMode::Forest, eStageMode::Desert, eStageMode::IceKingdom,
	                                eStageMode::Hellfire, eStageMode::Dark, eStageMode::Heaven})
		for (const int32_t stage : {5, 15, 25, 105}) {
			state.stageMode = region;
			state.stage = stage;
			const int64_t next = Stand(eUnitTeam::Enemy, A)->GetBattlePower();
			// Power has to rise from stage to stage within a region. Stage 5 is exempt because it
			// follows stage 105 of the region before and may be weaker.
			EXPECT_TRUE(stage == 5 || next > power) << EnumName(region) << " " << stage;
			power = next;
		}

	using Level = eUnitLevelType;
	constexpr std::pair<eGameType, Level> modes[] = {{eGameType::Dungeon, Level::DungeonBoss},
	                                                 {eGameType::ArtifactExploration, Level::Elite},
	                                                 {eGameType::PersonalBoss, Level::PersonalBoss},
	                                                 {eGameType::PersonalRaid, Level::PersonalBoss}};
	for (const auto& [gameType, level] : modes) {
		state.gameType = gameType;
		int64_t last = 0;
		for (const int32_t grown : {0, 10, 1000, 1'000'000}) {
			// Each mode reads its own level, so all four are set and the loop need not know which
			// one counts.
			battle.dungeonLevel = battle.explorationLevel = battle.personalBossLevel = battle.personalRaidLevel = grown;
			Unit* const unit = Stand(eUnitTeam::Enemy, A, level);
			// A product that overflows at a level of a million would show here as health of zero
			// or less. Power may stay equal between levels but must not fall.
			EXPECT_GT(unit->curHP, 0) << EnumName(gameType) << " " << grown;
			EXPECT_GE(unit->GetBattlePower(), last) << EnumName(gameType) << " " << grown;
			last = unit->GetBattlePower();
		}
	}
}

// A fallen hero makes the enemies stronger, also the last one.
TEST_F(UnitsTest, EnemiesGrowWithEachFallenAlly) {
	GameState::Current().stage = 700;
	Stand(eUnitTeam::Ally, A);
	Stand(eUnitTeam::Ally, B);
	Unit* const enemy = Stand(eUnitTeam::Enemy, A);
	const int64_t before = enemy->GetAttack();
	units.allyList[0]->ProcessDieImmediately();
	const int64_t after = enemy->GetAttack();
	EXPECT_GT(after, before);
	units.allyList[0]->ProcessDieImmediately();
	// The last death need not add more attack, but it must not take away what the first one gave.
	EXPECT_GE(enemy->GetAttack(), after);
}

TEST_F(UnitsTest, GearChangesTheHealthOfAFighter) {
	Unit* const unit = Stand(eUnitTeam::Ally, A);
	unit->SetHP(1000);
	unit->curHP = 500;
	unit->SetMaxHP(2000);
	// A new maximum keeps the share of health: 500 of 1000 becomes 1000 of 2000. Half of a maximum
	// of 1 would round down to zero and kill the unit, so 1 is the least that remains.
	EXPECT_EQ(unit->curHP, 1000);
	unit->SetMaxHP(1);
	EXPECT_EQ(unit->curHP, 1);
}

// -- Levels and prices

TEST_F(UnitsTest, SkillsGrowAndCostWithTheirLevel) {
	UserCharacterInfo& hero = *heroes.GetHero(eUnitID::NewArcher1);
	SkillData& shots = *hero.skillDataList[1];
	ASSERT_EQ(shots.skillID, eSkillID::MultiShot);
	EXPECT_EQ(shots.GetTargetCount(), 4);
	EXPECT_EQ(shots.GetNeedToClearedStage(), 100);
	shots.SetSkillLevel(149);
	EXPECT_EQ(shots.GetTargetCount(), 6);
	EXPECT_EQ(shots.GetNeedToClearedStage(), 2000);
	shots.SetSkillLevel(1000);
	// Setting a level beyond the highest is cut down to 600, not refused.
	EXPECT_EQ(shots.GetCurrentSkillLevel(), 600);
	EXPECT_EQ(shots.GetTargetCount(), 9);

	shots.SetSkillLevel(5);
	// Level 1 is free, so a skill at level 5 gives back the prices of levels 2 to 5. GetCost takes
	// the level to be reached, while GetLevelUpCost takes the number of levels to climb from the
	// present one.
	EXPECT_EQ(shots.GetRefundAmount(), shots.GetCost(2) + shots.GetCost(3) + shots.GetCost(4) + shots.GetCost(5));
	EXPECT_EQ(shots.GetLevelUpCost(2), shots.GetCost(6) + shots.GetCost(7));
	int32_t counted = 0;
	PlayerSignals::Current().questCounted.Connect(&units, [&](eQuestID, int64_t count) { counted += int32_t(count); });
	shots.DoIncreaseLevel(2);
	EXPECT_EQ(shots.GetCurrentSkillLevel(), 7);
	// The quest counts levels, not calls: one step of two levels adds 2.
	EXPECT_EQ(counted, 2);

	SkillData& haste = *hero.skillDataList[2]; // has a highest level
	haste.SetSkillLevel(599);
	EXPECT_TRUE(haste.CanLevelUp(1));
	EXPECT_FALSE(haste.CanLevelUp(2));
	// From 599 one level fits below the limit of 600 and two do not. The whole step is then
	// refused, without climbing the one level that would fit.
	haste.DoIncreaseLevel(2);
	EXPECT_EQ(haste.GetCurrentSkillLevel(), 599);
}

// -- Rewards

TEST_F(UnitsTest, AMonsterOfTheStageLeavesItsReward) {
	GameState::Current().stage = 100;
	int32_t killed = 0, dropped = 0;
	PlayerSignals::Current().questCounted.Connect(&units, [&](eQuestID, int64_t) { killed++; });
	PlayerSignals::Current().itemDropped.Connect(&units, [&](const AssetInfoClass&) { dropped++; });
	Stand(eUnitTeam::Ally, A);
	const int64_t silver = player.GetAssetAmount(eAssetType::Silver);
	KillMonster();
	EXPECT_EQ(killed, 1);
	EXPECT_EQ(player.GetAssetAmount(eAssetType::Silver) - silver, 36);
	// Drops are random, so monsters are killed until the first one comes, within a limit on kills.
	// The check after it also shows that this kill dropped no more than one item.
	while (dropped == 0 && killed < 500)
		KillMonster();
	EXPECT_EQ(dropped, 1);

	// What finds no place is lost without a notice, and the fight goes on.
	int32_t notices = 0, lost = 0;
	PlayerSignals::Current().bagFull.Connect(&units, [&] { notices++; });
	PlayerSignals::Current().dropLost.Connect(&units, [&] { lost++; });
	InventoryManager& bag = player.Get<InventoryManager>();
	while (!bag.IsFullInventory())
		bag.AddItem(ItemData::GetRandomItem(game.random, player, 100));
	const size_t items = bag.GetItemDataList().size();
	// But a stone waits in the mailbox, and counts for the day.
	StageJewelData& today = player.Get<StageJewelManager>().GetStageJewelData();
	// Stones that dropped earlier in this test may have been counted already. After the reset the
	// day's amount belongs to the mailed stone alone.
	today.DoReset();
	const MailData& mails = player.Get<MailData>();
	for (int i = 0; i < 500 && mails.GetSortedMailList().empty(); i++)
		KillMonster();
	EXPECT_EQ(notices, 0);
	// The stone may come before any ordinary item is lost, so the fight goes on until one is. The
	// bag must still hold the same number of items afterwards.
	while (lost == 0 && killed < 2000)
		KillMonster();
	EXPECT_GE(lost, 1) << "the bag is marked";
	EXPECT_EQ(bag.GetItemDataList().size(), items);
	ASSERT_EQ(mails.GetSortedMailList().size(), 1u);
	const MailInfo& mail = *mails.GetSortedMailList().front();
	ASSERT_EQ(mail.assetList.size(), 1u);
	EXPECT_EQ(today.GetAmount(eItemID(mail.assetList[0].itemID)), 1);

	GameState::Current().gameType = eGameType::ArtifactExploration;
	const int32_t before = killed;
	KillMonster();
	// Outside the stage mode a kill does not count for the quest.
	EXPECT_EQ(killed, before);
}

TEST_F(DismantlingTest, DropsAreTakenApartAndMakeRoomInAFullBag) {
	GameState::Current().stage = 100;
	Stand(eUnitTeam::Ally, A);
	InventoryManager& bag = player.Get<InventoryManager>();
	const ItemInfo sword(eItemID::Sword), essence(eItemID::Essence);
	while (!bag.IsFullInventory())
		bag.AddItem(sword);
	// In a full bag a drop makes room by taking swords apart, which leaves essence. The loop runs
	// until no sword is left, so the bag must end up with free space.
	for (int i = 0; i < 500 && bag.GetItemCount(sword) > 0; i++)
		KillMonster();
	EXPECT_EQ(bag.GetItemCount(sword), 0);
	EXPECT_GT(bag.GetItemCount(essence), 0);
	EXPECT_FALSE(bag.IsFullInventory());
}
