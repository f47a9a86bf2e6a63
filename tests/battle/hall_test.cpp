/*
 * Drives the panels shown beside a battle: the skill buttons, the damage graph and the damage log.
 * Each test loads a panel from its layout, feeds it through the meter, the log or touch signals,
 * and reads the labels or the game state that result. The battle itself is paused, so numbers
 * change only when a test changes them. The log tests follow uiPause, the flag by which a reader
 * holds up the fight.
 */
#include "battle/damage_info.h"
#include "battle/dps_manager.h"
#include "battle/screens/village_hall_of_warfare.h"
#include "engine/camera.h"
#include "engine/layouts.h"
#include "engine/preferences.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "heroes/skill_data.h"
#include "tests/battle/test_battle.h"
#include "ui/ui_manager.h"

namespace {

struct HallTest : BattleTest {
	HallTest() {
		Node* const screen = game.Root()->AddChild("UI Root");
		screen->Add<ScreenRoot>();
		screen->layer = Layers::interface;
		GameOption::Init();
		UIManager::Instance();
		units.CreateTeams();
		GameState::Current().pause = true;
		frame = screen;
	}

	// T has to sit on the top node of the layout, as it is looked up there.
	template<class T>
	T& Make(std::string_view layout) {
		Node* const made = Layouts::Load(std::string(layout), frame);
		made->SetActive(true);
		return *made->Get<T>();
	}

	// As the battle hands it over.
	std::shared_ptr<DamageInfo> MakeBlow() {
		const auto record = std::make_shared<DamageInfo>();
		record->attacker = units.enemyList.front();
		record->target = units.allyList.front();
		record->damage = 10;
		// Fills targetInfo from the target, so it comes after the target is set and before curHP
		// is read. Half of that HP makes the log show -50%.
		record->SetInitInfo();
		record->defenderUpdatedHP = record->targetInfo.curHP / 2;
		return record;
	}

	Node* frame;
};

std::string TextOf(const Component& owner, std::string_view name) {
	return owner.GetNode()->FindBelow(name)->Get<Label>()->Text();
}

} // namespace

TEST_F(HallTest, SkillsThatThePlayerCastsComeFirst) {
	SkillData& skill = *units.allyList.back()->characterInfo->GetSkillList().front();
	// Has to happen before the page is made, which puts skills cast by hand in its first cells.
	skill.SetAuto(false);
	auto& page = Make<VillageHallOfWarfareAllSkills>("VillageHallOfWarfareAllSkills");
	const auto& cells = page.GetNode()->FindBelow("grid")->Children();
	ASSERT_GT(cells.size(), 9u);
	// The page learns in its next update that the skill is ready to be cast.
	skill.SetReadySkill();
	page.BattleUpdate();

	// A swipe from it casts it as well.
	TouchArea& first = *cells.front()->Get<TouchArea>();
	first.pressed();
	first.dragStarted();
	first.released();
	const Unit& hero = *units.allyList.back();
	// Press, drag and release together must queue the skill once, neither losing it nor casting it
	// twice.
	ASSERT_EQ(hero.skillQueue.size(), 1u);
	EXPECT_EQ(hero.skillQueue.front().Get(), &skill);
}

TEST_F(HallTest, TheStrongestStandsOnTop) {
	DPSManager& meter = DPSManager::Instance();
	DPSGraph& graph = Make<DPSGraph>("DPSGraph");
	graph.UpdateList(eGameType::Dungeon);
	const auto rows = graph.GetNode()->GetAllInChildren<DPSItem>();
	ASSERT_EQ(rows.size(), heroes.GetAllocatedCharacterList(-1).size());
	graph.BattleUpdate();

	// Damage from PersonalBoss shows in a graph opened for Dungeon, while the larger amount from
	// Stage stays out of it.
	meter.AddDamage(eGameType::PersonalBoss, rows[2]->GetHero(), eDamageType::MagicDamage, 30);
	meter.AddDamage(eGameType::Stage, rows[1]->GetHero(), eDamageType::MagicDamage, 90);
	meter.SetNeedUpdate();
	graph.BattleUpdate();
	EXPECT_EQ(TextOf(*rows[2], "rank"), "1");
	EXPECT_EQ(TextOf(*rows[2], "magicDamageAmount"), "30(100%)");
	// Neither of the other two rows has damage here, and the earlier one keeps the better rank.
	EXPECT_EQ(TextOf(*rows[0], "rank"), "2");
	EXPECT_EQ(TextOf(*rows[1], "damage"), "0(0%)") << "that was in a stage";
	// Rows glide to their new places, so the top is reached only after a while.
	game.Run(2);
	EXPECT_EQ(rows[2]->Get<Widget>()->layout.top, 0.0f);

	// While the meter is hidden the graph is not refreshed, so even clearing leaves the old text.
	meter.SetShown(false);
	meter.DoClear();
	graph.BattleUpdate();
	EXPECT_EQ(TextOf(*rows[2], "damage"), "30(100%)") << "it stands still";
}

TEST_F(HallTest, WhoWatchesAMatchSeesBothTeams) {
	DataManager& data = DataManager::Instance();
	// Both players of the watched match have to exist before the teams are made.
	data.otherUserData = std::make_unique<UserData>();
	data.otherUserData2 = std::make_unique<UserData>();
	constexpr eGameType mode = eGameType::TopPlayerPvP;
	GameState::Current().gameType = mode;
	DPSManager::Instance().DoClear(mode);
	units.CreateTeams();
	DPSGraph& graph = Make<DPSGraph>("DPSGraph");
	graph.UpdateList(mode);
	const auto rows = graph.GetNode()->GetAllInChildren<DPSItem>();
	ASSERT_EQ(rows.size(), units.unitList.size());
	for (const DPSItem* row : rows)
		EXPECT_TRUE(units.GetHero(row->GetHero()));
	// In a watched match the damage of the enemy side is counted as well.
	DPSManager::Instance().AddDamage(mode, units.enemyList.front()->characterInfo.Get(), eDamageType::MagicDamage, 30);
	graph.BattleUpdate();
	EXPECT_EQ(DPSManager::Instance().GetStrongest(mode), units.enemyList.front()->characterInfo.Get());

	size_t skills = 0;
	for (const Ref<Unit>& unit : units.unitList)
		skills += unit->characterInfo->GetSkillList().size();
	const auto& page = Make<VillageHallOfWarfareAllSkills>("VillageHallOfWarfareAllSkills");
	const auto& cells = page.GetNode()->FindBelow("grid")->Children();
	EXPECT_EQ(cells.size(), skills);
	// A press that is held for about a second opens the description of the skill. The controls
	// meant for the hero's owner stay hidden there.
	cells.front()->Get<TouchArea>()->pressed();
	game.Run(1.1f);
	const Node& info = *MessageBoxManager::Instance().GetPopupObject(eMessageBoxType::SkillInfo);
	EXPECT_TRUE(info.Active());
	for (const char* const forOwner : {"buttonContainer", "autoSkillContainer"})
		EXPECT_FALSE(info.FindBelow(forOwner)->Active()) << forOwner;
}

TEST_F(HallTest, TheLogHoldsThreeHundredLines) {
	DPSLog& log = Make<DPSLog>("DPSLog");
	const auto count = [&] { return log.GetNode()->GetAllInChildren<DPSLogItem>().size(); };
	for (int i = 0; i < 301; i++)
		log.AddItem(MakeBlow());
	// The log is not trimmed line by line. It takes 301 lines, and the next one clears them and
	// stands alone.
	EXPECT_EQ(count(), 301u);
	log.AddItem(MakeBlow());
	EXPECT_EQ(count(), 1u);
	EXPECT_EQ(TextOf(log, "changedBarLabel"), "-50%");
}

TEST_F(HallTest, TheFightGoesOnOnceNobodyReads) {
	// A reference, so that each check reads the flag as it is at that moment.
	const bool& waits = GameState::Current().uiPause;
	DPSLog& log = Make<DPSLog>("DPSLog");
	log.AddItem(MakeBlow());
	for (const bool follows : {true, false})
		for (const eMessageBoxResult answer : {eMessageBoxResult::Confirm, eMessageBoxResult::Close}) {
			SCOPED_TRACE(std::to_string(follows) + std::to_string(int(answer)));
			log.Clear();
			if (!follows)
				log.OnClick_AutoPosition();
			log.OnClick_Settings();
			// Longer than the twenty seconds or so that a drag can hold up the fight: an open
			// window has no such limit.
			game.Run(25);
			EXPECT_TRUE(waits) << "the filter is open";
			MessageBoxManager::Instance().CloseMessageBox(answer);
			game.Run(0.1f);
			EXPECT_FALSE(waits);
		}
	log.AddItem(MakeBlow());
	log.GetNode()->GetInChildren<DPSLogItem>()->OnClick_Text();
	game.Run(1);
	EXPECT_TRUE(waits);
	MessageBoxManager::Instance().CloseAll();
	game.Run(21);
	EXPECT_FALSE(waits) << "the fight may end meanwhile, which closes all windows";
}

TEST_F(HallTest, TheFightWaitsForAReader) {
	GameState& state = GameState::Current();
	DPSLog& log = Make<DPSLog>("DPSLog");
	ScrollView& list = *log.GetNode()->GetInChildren<ScrollView>();
	const bool& waits = state.uiPause;
	list.dragStarted();
	EXPECT_TRUE(waits);
	// The pause caused by a drag ends between 19 and 21 seconds after it.
	game.Run(19);
	EXPECT_TRUE(waits);
	game.Run(2);
	EXPECT_FALSE(waits) << "but not for ever";

	list.dragStarted();
	// Without automatic scrolling new lines no longer move the list, so the pause ends at once and
	// further drags cause none. The second click below turns the scrolling on again.
	log.OnClick_AutoPosition();
	EXPECT_FALSE(waits);
	list.dragStarted();
	EXPECT_FALSE(waits) << "nothing runs away from him now";

	log.OnClick_AutoPosition();
	list.dragStarted();
	log.SetActive(false);
	EXPECT_FALSE(waits) << "the log is closed";
}
