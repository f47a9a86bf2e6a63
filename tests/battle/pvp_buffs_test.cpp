/*
 * Checks which buff signs show in a battle and what their labels say. Each row sets the game
 * state, lets PvPBuffs show a sign, and compares the label text that Shown gathers from the active
 * buttons. The signs keep their state between rows, so they have to be hidden each time.
 */
#include "battle/screens/pvp_buffs.h"

#include "data/game_flow.h"
#include "foundation/game_state.h"
#include "tests/battle/test_battle.h"
#include "ui/tool_tip.h"

namespace {

struct PvPBuffsTest : BattleTest {
	// The text of the one sign that shows; empty without one.
	std::string Shown() const {
		// Texts of several active signs are joined, so one sign too many makes the comparison
		// fail.
		std::string text;
		for (const Button* sign : signs.GetNode()->GetAllInChildren<Button>())
			if (sign->Active())
				text += sign->GetNode()->GetInChildren<Label>()->Text();
		return text;
	}

	PvPBuffs& signs = PvPBuffs::Instance();
};

} // namespace

TEST_F(PvPBuffsTest, LongFightsStrengthenAllAttacks) {
	// The PvP and TestMatch rows fit ten percent for each begun half minute after the first sixty
	// seconds: 121 is 61 seconds past, three begun steps, +30%. The last two game types show
	// nothing even at 300.
	const struct {
		eGameType type;
		float time;
		std::string_view shown;
	} rows[] = {{eGameType::PvP, 59, ""},       {eGameType::PvP, 60, "+0%"},         {eGameType::PvP, 75, "+10%"},
	            {eGameType::PvP, 120, "+20%"},  {eGameType::TestMatch, 121, "+30%"}, {eGameType::PvP, 271, "+80%"},
	            {eGameType::Training, 300, ""}, {eGameType::TopPlayerPvP, 300, ""}};
	for (const auto& row : rows) {
		GameState::Current().gameType = row.type;
		battle.battleTime = row.time;
		// Without this, a sign from the row before would still show in a row that expects none.
		signs.HideAllBuffInfo();
		signs.CheckNeedToShowAllHeroAttackBuff();
		EXPECT_EQ(Shown(), row.shown) << EnumName(row.type) << row.time;
	}
}

TEST_F(PvPBuffsTest, EachSignTellsItsEffect) {
	const struct {
		eBuffInfo sign;
		int32_t stage;
		std::string_view shown;
	} rows[] = {{eBuffInfo::PvPStamina, 1, "+100%"},
	            {eBuffInfo::GuildResearchRankPenalty, 1, "-0%"},
	            {eBuffInfo::AliveAllyCountPenalty, 1, "-60%"},
	            {eBuffInfo::EnemyHeroStatBuff, 3, "-60%"},
	            {eBuffInfo::EnemyHeroStatBuff, 30, "+20%"}};
	for (const auto& row : rows) {
		GameState::Current().stage = row.stage;
		signs.ShowBuffInfo(row.sign);
		EXPECT_EQ(Shown(), row.shown);
		signs.HideBuffInfo(row.sign);
	}
	GameState::Current().gameType = eGameType::PvP;
	signs.ShowBuffInfo(eBuffInfo::EnemyHeroStatBuff);
	signs.OnClick_EnemyHeroBuff();
	EXPECT_TRUE(ToolTip::Instance().IsShow());
}
