/*
 * Drives the skill bar of one hero by raising the touch signals of its buttons. The fixture builds
 * a screen, creates the teams and binds a HeroSkillUI to the first ally; the tests then compare
 * the bar's rows with the lists of that unit.
 */
#include "battle/screens/hero_skill_ui.h"
#include "engine/camera.h"
#include "engine/layouts.h"
#include "engine/panel.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "heroes/selected_hero.h"
#include "heroes/skill_data.h"
#include "tests/battle/test_battle.h"

namespace {

struct SkillBarTest : BattleTest {
	SkillBarTest() {
		Node* const screen = game.Root()->AddChild("UI Root");
		screen->Add<ScreenRoot>();
		screen->layer = Layers::interface;
		GameOption::Init();
		units.CreateTeams();
		unit = units.allyList.front().Get();
		hero = unit->characterInfo.Get();
		bar = Layouts::Load("HeroSkillUI", screen)->Get<HeroSkillUI>();
		bar->SetHero(hero);
		game.Run(0.1f);
	}

	// Returns the live children of the row, so each call sees what the bar holds at that moment.
	const std::vector<std::unique_ptr<Node>>& Row(std::string_view name) {
		return bar->GetNode()->FindBelow(name)->Children();
	}
	TouchArea& TouchOf(size_t skill) { return *Row("haveSkills")[skill]->Get<TouchArea>(); }

	// These pointers own nothing; the bar, for one, lives in the node tree under the screen.
	Unit* unit;
	UserCharacterInfo* hero;
	HeroSkillUI* bar;
};

} // namespace

TEST_F(SkillBarTest, ATapCastsAReadySkillOnce) {
	SkillData& skill = *unit->skillList[0];
	skill.SetAuto(false);
	TouchArea& touch = TouchOf(1); // behind the passive
	const auto tap = [&] {
		touch.pressed();
		touch.released();
	};
	GameState::Current().pause = true;
	tap();
	EXPECT_TRUE(unit->readySkillList.empty()) << "it still cools down";
	// From here on the cooldown no longer stands in the way, so the empty list after the next
	// touch is due to the drag alone.
	skill.SetReadySkill();
	touch.pressed();
	touch.dragStarted();
	touch.released();
	EXPECT_TRUE(unit->readySkillList.empty());
	tap();
	// The second tap adds nothing, as the skill is already waiting.
	tap();
	ASSERT_EQ(unit->readySkillList.size(), 1u);
	EXPECT_EQ(Row("readySkills").size(), 1u);

	// Showing another hero empties the row, but the first unit keeps its queued skill.
	bar->SetHero(units.allyList[1]->characterInfo.Get());
	EXPECT_TRUE(Row("readySkills").empty());
	EXPECT_EQ(unit->skillQueue.size(), 1u);
}

TEST_F(SkillBarTest, HoldingASkillAsksForItsWindow) {
	int asked = 0;
	MessageBoxManager& windows = MessageBoxManager::Instance();
	windows.opened.Connect(bar, [&](eMessageBoxType type) { asked += type == eMessageBoxType::SkillInfo; });
	TouchArea& touch = TouchOf(1);
	touch.pressed();
	// The window opens between 0.9 and 1.2 seconds of holding. The release after that must not ask
	// again.
	game.Run(0.9f);
	EXPECT_EQ(asked, 0);
	game.Run(0.3f);
	touch.released();
	EXPECT_EQ(asked, 1);
	windows.CloseAll();
	TouchOf(0).pressed();
	TouchOf(0).released();
	EXPECT_EQ(asked, 2) << "a passive has nothing else to do";
}

TEST_F(SkillBarTest, APromotionOpensASkill) {
	hero->grade = 2;
	// The bar takes up the new grade in BattleUpdate, called here directly instead of through a
	// run of the game.
	bar->BattleUpdate();
	EXPECT_EQ(Row("haveSkills").size(), 3u);
	hero->grade = 8;
	bar->BattleUpdate();
	EXPECT_EQ(Row("haveSkills").size(), 6u);
}
