/*
 * Takes a sample player through a rebirth on the world map and checks what it leaves behind. The
 * fixture sets the Forest stage to 842, opens the map and stands in for the stage control, so that
 * no real stage has to be restarted. A click only starts the rebirth, so the tests let the game
 * run on before they look at the outcome. Where they read the Forest stage, 0 means that the
 * rebirth took place and 842 that it did not.
 */
#include "data/ad_delays.h"
#include "data/game_flow.h"
#include "data/macro_check.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "engine/http.h"
#include "engine/preferences.h"
#include "foundation/amount_text.h"
#include "foundation/game_state.h"
#include "heroes/user_character_data.h"
#include "items/screens/item.h"
#include "rebirth/rebirth_upgrades.h"
#include "rebirth/screens/rebirth_result_window.h"
#include "rebirth/screens/rebirth_world_map.h"
#include "tools/sample_game.h"
#include "ui/doors/rebirth.h"
#include "ui/held_buttons.h"

#include <gtest/gtest.h>

namespace {

using Type = eMessageBoxType;

// The course of the game, as far as a rebirth asks for it.
struct Course : Object, StageControl {
	// GameFlow keeps a bare pointer to this object, so the destructor has to take it back before
	// the object is gone.
	Course() { GameFlow::Current().control = this; }
	~Course() override { GameFlow::Current().control = nullptr; }

	void RestartStage(bool) override {}
	void StopStartCoroutine() override {}
	void StopStage() override {}
	// The one order here that leaves a trace: it writes the region into the save, where the first
	// test looks for the chosen spot.
	void SetCurrentStageMode(eStageMode region, bool) override { MyPlayer().userSaveData.currentStageMode = region; }
	// Gives up one frame, so whoever awaits it is really suspended once.
	Task<> LoadBG() override { co_await NextFrame(); }
	void LoadBG(eGameType, int32_t, std::function<void(bool)>) override {}
	void SetBg(eBGMode, int32_t) override {}
	void ActiveRandomEnv() override {}
	void SetPause(bool) override {}
	void ForceSave() override {}
	void Quit() override {}
};

struct OpenMap : testing::Test {
	OpenMap() {
		SampleGame::Build();
		GameState::Current().allInited = true;
		UserSaveData& save = MyPlayer().userSaveData;
		// Index 0 is the region that the tests read back as Forest.
		save.ms[0] = save.rs[0] = 842;
		Preferences::SetInt("ShowRebirthResult", 1);
		Util::SetMacroCheckedDate();
		Open();
	}
	void Open() {
		windows().Show(nullptr, Type::RebirthWorldMap);
		game.Run(0.2f);
	}
	static MessageBoxManager& windows() { return MessageBoxManager::Instance(); }
	// Looked up afresh on each call, because a test may close the map and open a new one. The map
	// has to be open at that moment.
	RebirthWorldMap& Map() { return *windows().GetPopupObject(Type::RebirthWorldMap)->Get<RebirthWorldMap>(); }
	bool Shows(const char* name) { return Map().GetNode()->FindBelow(name)->ActiveSelf(); }

	Game game;
};

struct RebirthMapTest : OpenMap {
	// Built after the base class has opened the map, and destroyed before the game that the base
	// class owns.
	Course course;
	UserData& player = MyPlayer();
};

} // namespace

TEST_F(RebirthMapTest, LeadsToTheResultWhoseHeldButtonSpendsThePoints) {
	const int64_t before = player.GetAssetAmount(eAssetType::RebirthPoint);
	Map().SetSelectSpot(eStageMode::Desert);
	Map().OnClick_Rebirth();
	// The click returns before the rebirth is through; the result window takes the map's place
	// only while the game runs.
	EXPECT_TRUE(windows().IsShowMessageBox(Type::RebirthWorldMap)) << "it waits";
	game.Run(2);
	ASSERT_TRUE(windows().IsShowMessageBox(Type::RebirthResultWindow));
	EXPECT_EQ(player.userSaveData.currentStageMode, eStageMode::Desert);
	const int64_t points = player.GetAssetAmount(eAssetType::RebirthPoint);
	EXPECT_GT(points, before);

	// Row 0 and hero 0 have to be the same hero, or the price and the level below would belong to
	// different ones.
	Node* const row = windows().GetCurrentMessageBoxObject()->GetAllInChildren<RebirthHeroItem>().at(0)->GetNode();
	const UserCharacterInfo& hero = *player.Get<UserCharacterData>().GetAllocatedCharacterList(-1).at(0);
	EXPECT_EQ(row->FindBelow("amount")->Get<Label>()->Text(),
	          ExtensionMethods::ToAbbFormat(hero.GetAmountHonorForReinforce(1)));
	TouchArea* const touch = row->FindBelow("button")->Get<TouchArea>();
	const int32_t level = hero.reinforceLevel;
	touch->pressed();
	// A hold of 0.4 must count as one tap: exactly one level, with no repeat yet.
	game.Run(0.4f);
	touch->released();
	EXPECT_EQ(hero.reinforceLevel, level + 1) << "a calm tap";
	touch->pressed();
	game.Run(1);
	touch->released();
	const int64_t left = player.GetAssetAmount(eAssetType::RebirthPoint);
	EXPECT_LT(left, points);
	// Nothing is pressed any more, so the points must stand still. A repeat that outlived the
	// release would show here.
	game.Run(1);
	EXPECT_EQ(player.GetAssetAmount(eAssetType::RebirthPoint), left);
}

TEST_F(RebirthMapTest, AnAdvertHasToWaitAlsoAfterARestart) {
	EXPECT_FALSE(Shows("adDelayContainer"));
	// The delay is stored under the map's own key, not in the window, so it has to be there when a
	// new window opens.
	Util::SetADDelay(Map().GetADKey());
	windows().CloseMessageBox();
	Open();
	EXPECT_TRUE(Shows("adDelayContainer"));
	// While the delay lasts, this click must start nothing, and the stage is still 842 after the
	// run.
	Map().OnClick_DoubleRebirth();
	game.Run(2);
	EXPECT_EQ(player.GetCurrentMaxStage(eStageMode::Forest), 842);
}

TEST_F(RebirthMapTest, WithoutANetworkTheFreeRebirthStays) {
	// An advert that is shown now never reports back, so a rebirth can't come from one that was
	// watched.
	ADPlace::Current().show = [](const Ref<iShowAD>&) {};
	Http::SetNetworkReachable(false);
	Map().OnClick_DoubleRebirth();
	// The network state is global, so it is put back before the free button is tried.
	Http::SetNetworkReachable(true);
	Map().GetNode()->FindBelow("buttons")->Get<Button>()->Click();
	game.Run(2);
	EXPECT_EQ(player.GetCurrentMaxStage(eStageMode::Forest), 0);
}

TEST_F(RebirthMapTest, WhoLeavesAnAdvertIsRebornWithoutIt) {
	ADPlace::Current().show = [](const Ref<iShowAD>&) {};
	Map().OnClick_DoubleRebirth();
	game.Run(0.1f);
	// The advert is still open without an answer. The plain button must work all the same and not
	// wait for it.
	Map().GetNode()->FindBelow("buttons")->Get<Button>()->Click();
	game.Run(2);
	EXPECT_EQ(player.GetCurrentMaxStage(eStageMode::Forest), 0);
}

TEST_F(RebirthMapTest, TellsItsNumbersInFull) {
	Map().OnClick_Icon();
	const std::string text = windows().GetCurrentMessageBoxObject()->FindBelow("message")->Get<Label>()->Text();
	// The message has to give the full number with its separators in brackets, not just the
	// shortened form.
	EXPECT_NE(text.find("(19,"), std::string::npos) << "behind the short form: " << text;
	windows().CloseMessageBox();
	Open::RebirthStageModeInfo(nullptr, eStageMode::Heaven);
	const auto stones = windows().GetCurrentMessageBoxObject()->GetAllInChildren<Item>();
	EXPECT_TRUE(stones.at(0)->GetNode()->FindBelow("number")->Get<Label>()->Text().ends_with("/80"));
	EXPECT_TRUE(stones.at(1)->GetNode()->FindBelow("number")->Get<Label>()->Text().ends_with("/100"));
}

TEST_F(RebirthMapTest, WithoutTheResultANoticeTellsThePoints) {
	// Overrides the 1 from the fixture: the rebirth still happens, but no window may be left open
	// at the end.
	Preferences::SetInt("ShowRebirthResult", 0);
	Map().OnClick_Rebirth();
	game.Run(2);
	EXPECT_FALSE(windows().IsActiveMessageBox());
	EXPECT_EQ(player.GetCurrentMaxStage(eStageMode::Forest), 0);
}

TEST_F(RebirthMapTest, NowAndThenAPlayerHasToShowThatHeIsThere) {
	Util::TakeWrongMacroAnswer();
	// Closing the question drops the rebirth, so the second round has to ask for it again.
	// Confirming goes on with the rebirth that waits, which is why no further click follows the
	// loop.
	for (const auto answer : {&MessageBoxManager::OnClick_Close, &MessageBoxManager::OnClick_Confirm}) {
		Map().OnClick_Rebirth();
		ASSERT_TRUE(windows().IsShowMessageBox(Type::MacroConfirm));
		EXPECT_EQ(player.GetCurrentMaxStage(eStageMode::Forest), 842);
		(windows().*answer)();
	}
	game.Run(2);
	EXPECT_EQ(player.GetCurrentMaxStage(eStageMode::Forest), 0);
}
