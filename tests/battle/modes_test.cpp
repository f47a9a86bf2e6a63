/*
 * Starts battles of many game types on one battle object and checks the sizes of the teams and the
 * number of results. Begin resets what the last battle left behind and makes the teams, and then
 * the game runs until the fight should be over. Other tests cover fights that must not end,
 * damaged hero records and the limit on guild teams.
 */
#include "tests/battle/test_battle.h"

#include "foundation/game_state.h"

namespace {

struct Mode {
	eGameType type;
	size_t allies;
	size_t enemies;
	// Empty for the modes that need no boss named from outside.
	std::vector<eUnitID> bosses{};
};

using enum eGameType;
const std::vector<eUnitID> dragons = {eUnitID::StageIceDragon, eUnitID::StageGreenDragon, eUnitID::StageGoldDragon};

const Mode modes[] = {
    {Stage, 6, 3},
    {PvP, 6, 6},
    {Dungeon, 6, 1, {eUnitID::DragonBoss}},
    {TestMatch, 6, 6},
    {ArtifactExploration, 6, 9},
    {PersonalBoss, 6, 3, dragons},
    {GuildRepBattle, 3, 2},
    {PersonalRaid, 77, 3, dragons},
    {TopPlayerPvP, 6, 6},
    {TopGuildBattle, 3, 2},
};

} // namespace

struct ModesTest : BattleTest {
	ModesTest() {
		DataManager& data = DataManager::Instance();
		data.otherUserData = std::make_unique<UserData>();
		data.otherUserData2 = std::make_unique<UserData>();
		for (UserCharacterInfo& hero : heroes.characterList)
			hero.SetPurchased(true);
	}

	// The old result, time and finished flag must go before the teams are made, or the next battle
	// would count as over already.
	void Begin(eGameType type, const std::vector<eUnitID>& bosses) {
		GameState::Current().gameType = type;
		battle.finishedBattle = false;
		battle.battleTime = 0;
		battle.bosses = bosses;
		results.clear();
		DataManager& data = DataManager::Instance();
		if (type == GuildRepBattle || type == TopGuildBattle || type == GuildGoblinBattle)
			units.CreateTeams({&player, &members[0], nullptr, &members[1]}, {&members[2], data.otherUserData.get()});
		else
			units.CreateTeams();
	}

	UserData members[3];
};

TEST_F(ModesTest, EveryModeFieldsBothSidesAndEndsOnce) {
	for (const Mode& mode : modes) {
		SCOPED_TRACE(EnumName(mode.type));
		Begin(mode.type, mode.bosses);
		EXPECT_EQ(units.allyList.size(), mode.allies);
		EXPECT_EQ(units.enemyList.size(), mode.enemies);
		Fight(600);
		// Runs on after the end, so that a second result would be noticed.
		game.Run(3);
		EXPECT_EQ(results.size(), 1u);
	}
}

TEST_F(ModesTest, DummiesAndTheGoldenGoblinOutlastEverything) {
	// Places are counted from 0, so index 4 is position E.
	battle.trainingPlaces[4] = battle.trainingPlaces[8] = true;
	Begin(Training, {});
	ASSERT_EQ(units.enemyList.size(), 2u);
	EXPECT_EQ(units.enemyList[0]->unitPosition, eUnitPosition::E);
	game.Run(60);
	EXPECT_EQ(units.enemyList.size(), 2u);

	int64_t gold = 0;
	BattleSignals::Current().goldGoblinHit.Connect(&units, [&](int64_t damage, Vector2, bool) { gold += damage; });
	Begin(GuildGoblinBattle, {eUnitID::Goblin});
	game.Run(60);
	ASSERT_EQ(units.enemyList.size(), 1u);
	EXPECT_GT(gold, 0);
	EXPECT_TRUE(results.empty());
}

TEST_F(ModesTest, BadHeroesOfOtherPlayersStayAway) {
	UserData& other = *DataManager::Instance().otherUserData;
	UserCharacterData& opponents = other.Get<UserCharacterData>();
	const auto placed = opponents.GetAllocatedCharacterList(0);
	UserCharacterInfoClass record = placed.front()->ToRecord();
	// This hero has no usable position, grade or skill and is left out of the team. The last hero
	// has just a bad skill level and still fights, so the team is one short.
	record.position.fill(eUnitPosition(77));
	record.grade = -5;
	record.skillDataList.resize(1);
	record.skillDataList[0].skillID = eSkillID(900);
	placed.front()->FromRecord(record);
	record = placed.back()->ToRecord();
	record.skillDataList[0].skillLevel = -3;
	placed.back()->FromRecord(record);
	Begin(PvP, {});
	EXPECT_EQ(units.enemyList.size(), placed.size() - 1);
	Fight(600);
	EXPECT_EQ(results.size(), 1u);
}

TEST_F(ModesTest, AGuildFieldsTwentyMembers) {
	GameState::Current().gameType = GuildRepBattle;
	// Five more than a side can hold, and the surplus is dropped.
	units.CreateTeams(std::vector(25, &members[0]), {&members[1]});
	EXPECT_EQ(units.allyList.size(), 20u);
}
