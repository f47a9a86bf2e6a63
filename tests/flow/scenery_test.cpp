/*
 * Moves the scenery by simulated frames and checks where the land stands, which layers and themes
 * are shown, what is in the air and how large the cameras are. The scenery takes its place from
 * the shared GameState and BattleState, so the tests set the game type, region or dungeon there
 * first and then walk, call SetBg or ask for the theme. Most walks need no heroes, because the
 * fixture declares the next battle ready.
 */
#include "flow/scenery.h"

#include "battle/battle_state.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "data/data_manager.h"
#include "engine/assets.h"
#include "engine/camera.h"
#include "engine/game.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"

#include <gtest/gtest.h>

namespace {

struct SceneryTest : testing::Test {
	SceneryTest() {
		state.inited = true;
		scenery.readyToNextBattle = true;
		// Level 1 lets things appear in the air, while level 0 would leave it empty and spoil the
		// counts.
		GameOption::SetOptionValue(eOptionType::GameGraphics, 1);
	}

	// Walks on or back by one screen, as the flow of the stages asks for it.
	void Walk(bool next) {
		scenery.coChangeBG(0, next);
		// At most 600 frames, or ten seconds, so a walk that never ends fails the test instead of
		// hanging it. coChangeBG has to lower the flag itself, or no frame would run.
		for (int frame = 0; frame < 600 && !scenery.finishedChangeBG; frame++)
			game.Step(1.0f / 60);
		EXPECT_TRUE(scenery.finishedChangeBG);
	}

	// How many things move in the air.
	int64_t CountAir() const {
		const auto& all = scenery.GetNode()->Children();
		return std::count_if(all.begin(), all.end(), [](const auto& air) { return air->ActiveSelf(); });
	}

	Game game;
	GameState& state = GameState::Current();
	BattleState& battle = BattleState::Current();
	BGLayerManager& land = BGLayerManager::Instance();
	Scenery& scenery = Scenery::Instance();
};

TEST_F(SceneryTest, TheLandScrollsByScreensAndBeginsAnewAfterItsLast) {
	Walk(false);
	EXPECT_EQ(land.GetCurPosX(), 0) << "there is nothing to go back to";
	const int32_t screens = land.GetBGCount();
	ASSERT_GT(screens, 1);
	for (int32_t screen = 1; screen < screens; screen++) {
		Walk(true);
		// Each screen is 720 wide and the land moves left, so the third screen stands at -1440.
		EXPECT_EQ(land.GetCurPosX(), -720 * float(screen));
		EXPECT_EQ(land.GetCurPos().x, land.GetCurPosX());
	}
	Walk(false);
	// The loop ended on the last screen, so one step back is screens - 2. Of the two steps on that
	// follow, the first returns to the last screen and the second wraps round to 0.
	EXPECT_EQ(land.GetCurPosX(), -720 * float(screens - 2));
	Walk(true);
	Walk(true);
	EXPECT_EQ(land.GetCurPosX(), 0);
}

TEST_F(SceneryTest, EveryLandIsWholeAtEachOfItsScreens) {
	for (const eGameType type : {eGameType::Stage, eGameType::Dungeon}) {
		state.gameType = type;
		EXPECT_EQ(land.GetBGLayers().size(), type == eGameType::Stage ? 6u : 12u);
		// Each strip holds one piece more than the land has screens, so three screens need four
		// pieces.
		for (const Ref<BGLayer>& background : land.GetBGLayers())
			for (const auto& strip : background->GetNode()->Children())
				EXPECT_EQ(strip->ChildCount(), background->GetBGCount() + 1);
	}
}

TEST_F(SceneryTest, TheWalkWaitsForTheHeroesAndLeavesTheBattleToTheStage) {
	DataManager::Instance().userData = std::make_unique<UserData>();
	UnitManager& units = UnitManager::Instance();
	units.CreateTeams();
	game.Run(2);
	state.stopBattle = true;
	// The walk is asked for but held back: three seconds pass without movement until the flag is
	// raised.
	scenery.readyToNextBattle = false;
	scenery.coChangeBG(0, true);
	game.Run(3);
	EXPECT_EQ(land.GetCurPosX(), 0);
	scenery.readyToNextBattle = true;
	game.Run(1);
	EXPECT_LT(land.GetCurPosX(), 0);
	EXPECT_FALSE(scenery.finishedChangeBG);
	// The walk has to finish although its units are gone. It leaves stopBattle set, since in a
	// stage the walk does not release the battle.
	units.DestroyAll(); // a restart in the middle of the walk
	game.Run(3);
	EXPECT_TRUE(scenery.finishedChangeBG);
	EXPECT_TRUE(state.stopBattle);

	// In training the walk itself lets the battle go on, unlike in a stage.
	state.gameType = eGameType::Training;
	Walk(true);
	game.Run(1);
	EXPECT_FALSE(state.stopBattle);
}

TEST_F(SceneryTest, ANewRegionShowsItsOwnLandFromTheStart) {
	Walk(true);
	state.stageMode = eStageMode::Dark;
	// The earlier walk had moved the land, and setting a background brings it back to 0. Exactly
	// one layer may stay active, the one at the index of the stage mode.
	land.SetBg(eBGMode::StageBattle, -1);
	EXPECT_EQ(land.GetCurPosX(), 0);
	for (size_t i = 0; i < land.GetBGLayers().size(); i++)
		EXPECT_EQ(land.GetBGLayers()[i]->Active(), i == size_t(eStageMode::Dark));

	state.gameType = eGameType::PersonalBoss;
	land.SetBg(eBGMode::OtherBattle, -1);
	// With -1 the manager picks the layer itself, and the pick has to lie among the first three.
	// The index is then used directly, so it must not be negative either.
	EXPECT_LE(land.GetCurrentIndex(), 2);
	EXPECT_TRUE(land.GetBGLayers()[size_t(land.GetCurrentIndex())]->Active());
	// A number beyond the end shows the last layer.
	land.SetBg(eBGMode::OtherBattle, 99);
	EXPECT_TRUE(land.GetBGLayers().back()->Active());
}

TEST_F(SceneryTest, ALandThatCannotBeLoadedDoesNotStopTheGame) {
	std::optional<bool> loaded;
	const auto load = [&](eGameType type, int32_t background) {
		loaded.reset();
		land.LoadBG(type, background, [&](bool result) { loaded = result; });
		game.Run(1);
		// Throws if no answer came within the second, so a missing callback is not mistaken for a
		// failed load.
		return loaded.value();
	};
	EXPECT_TRUE(load(eGameType::Stage, 0));
	EXPECT_EQ(land.GetCurTextureName(), "Forest");
	EXPECT_TRUE(load(eGameType::PvP, 0));
	// From here on every asset request is refused. The dungeon reports the failure, the personal
	// boss succeeds because it asks for nothing, and Init still has to finish.
	Assets::AnswerWith([](std::string_view) { return false; });
	EXPECT_FALSE(load(eGameType::Dungeon, 1));
	EXPECT_TRUE(load(eGameType::PersonalBoss, 1)) << "it has none of its own";
	land.Init();
	game.Run(1);
	EXPECT_TRUE(land.finishedLoading);
}

TEST_F(SceneryTest, EachPlaceHasItsTheme) {
	const struct {
		eGameType type;
		int32_t place; // the region or the dungeon
		eBGTheme theme;
	} rows[] = {
	    {eGameType::Stage, 0, eBGTheme::Forest},        {eGameType::Stage, 1, eBGTheme::Desert},
	    {eGameType::Stage, 2, eBGTheme::Winter},        {eGameType::Stage, 3, eBGTheme::RockArea},
	    {eGameType::Stage, 4, eBGTheme::RockArea},      {eGameType::Stage, 5, eBGTheme::Desert},
	    {eGameType::PvP, 0, eBGTheme::Arena},           {eGameType::TestMatch, 0, eBGTheme::Arena},
	    {eGameType::Training, 0, eBGTheme::Arena},      {eGameType::TopPlayerPvP, 0, eBGTheme::Forest},
	    {eGameType::Dungeon, 0, eBGTheme::Forest},      {eGameType::Dungeon, 1, eBGTheme::Desert},
	    {eGameType::Dungeon, 2, eBGTheme::Desert},      {eGameType::Dungeon, 3, eBGTheme::Forest},
	    {eGameType::Dungeon, 4, eBGTheme::RockArea},    {eGameType::Dungeon, 5, eBGTheme::Forest},
	    {eGameType::PersonalRaid, 1, eBGTheme::Forest},
	};
	for (const auto& row : rows) {
		state.gameType = row.type;
		state.stageMode = eStageMode(row.place);
		// The same number goes into region and dungeon, and the type decides which one counts: 3
		// is RockArea as a stage but Forest as a dungeon.
		battle.dungeonID = row.place;
		EXPECT_EQ(scenery.GetTheme(), row.theme) << EnumName(row.type) << row.place;
		scenery.ActiveRandomEnv();
		// The rows run on one scenery, so each call must also clear what the row before left in
		// the air.
		EXPECT_EQ(CountAir(), row.theme == eBGTheme::Arena ? 0 : 1) << EnumName(row.type) << row.place;
	}
}

TEST_F(SceneryTest, LowGraphicsAndPowerSavingLeaveTheAirEmpty) {
	Walk(true);
	EXPECT_EQ(CountAir(), 1);
	GameOption::SetOptionValue(eOptionType::GameGraphics, 0);
	// A changed graphics option takes effect with the next walk.
	Walk(true);
	EXPECT_EQ(CountAir(), 0);
	GameOption::SetOptionValue(eOptionType::GameGraphics, 2);
	state.powerSaving = true;
	// Power saving wins even over the highest graphics level used here.
	scenery.ActiveRandomEnv();
	EXPECT_EQ(CountAir(), 0);
}

TEST_F(SceneryTest, TheCamerasShowMoreOnHighScreens) {
	const Camera& camera = *scenery.GetUnitCamera();
	EXPECT_FLOAT_EQ(camera.size, 6.7f);
	EXPECT_EQ(scenery.GetBattleCameraOffsetY(), 0);
	game.screen.Resize(1080, 2340);
	scenery.ChangeCameraSize();
	// Size and height follow the same surplus of 130: the size grows by about 1.07 to 7.77, and
	// the camera sinks by about 0.53.
	EXPECT_FLOAT_EQ(camera.size, 6.7f + 130 * 0.008265306f);
	EXPECT_FLOAT_EQ(camera.GetNode()->Position().y, -130 * 0.0040816325f);
	scenery.SetMainCameraSize(8);
	// The surplus is added to the new base as well, giving about 9.07, for all cameras under the
	// same parent.
	for (const Camera* other : camera.GetNode()->Parent()->GetAllInChildren<Camera>())
		EXPECT_FLOAT_EQ(other->size, 8 + 130 * 0.008265306f);
}

} // namespace
