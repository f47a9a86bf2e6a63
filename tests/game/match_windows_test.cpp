/*
 * Checks the windows around matches between players: battle logs, an opponent's profile, the PvP
 * page and the rewards. A MatchServer takes the place of the real one. A test puts its answers in
 * place first, opens a window or page, lets the game run until the answer has arrived, and then
 * reads the labels and counts the requests sent. What the windows show thus depends on the order
 * of answers, clicks and runs.
 */
#include "battle/screens/pvp_info_ui.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "engine/input.h"
#include "foundation/time.h"
#include "modes/common_data.h"
#include "modes/screens/pvp_ui.h"
#include "tests/modes/match_server.h"
#include "tools/sample_game.h"
#include "ui/message_box_manager.h"
#include "ui/tabs.h"

#include <gtest/gtest.h>

namespace {

struct MatchWindowsTest : testing::Test {
	MatchWindowsTest() { SampleGame::Build(); }

	// The run gives the window time to ask the server and get its answer. It must still be open
	// afterwards, as the current box is dereferenced.
	Node& Open(eMessageBoxType type) {
		windows.Show(nullptr, type);
		game.Run(0.2f);
		return *windows.GetCurrentMessageBoxObject();
	}

	Game game;
	MatchServer server;
	MessageBoxManager& windows = MessageBoxManager::Instance();
};

} // namespace

TEST_F(MatchWindowsTest, TheLogTellsHowManyAttacksWereWon) {
	BattleLogDataClass log;
	for (const int32_t result : {1, 0, 1}) {
		BattleLogInfoClass match;
		match.nickname = "[b]Aldric";
		match.result = result;
		log.battleLogList.push_back(match);
	}
	// Set before the window opens, because opening it sends the request.
	server.answers[eServerAPIType::BattleLogList] = Util::Serialize(log);
	Node& window = Open(eMessageBoxType::BattleLog);
	const std::vector<TabControlItem*> tabs = window.GetAllInChildren<TabControlItem>();
	const auto label = [&](size_t tab) { return tabs.at(tab)->GetNode()->FindBelow("label")->Get<Label>()->Text(); };
	// Two of three attacks were won, which is 66.67 percent and is cut to 66, not rounded up. The
	// other tab has no share yet, since its log was not asked for.
	EXPECT_TRUE(label(0).ends_with(": 66%)")) << label(0);
	EXPECT_EQ(label(1).find('%'), std::string::npos);
	EXPECT_FALSE(window.FindBelow("info")->Active());

	tabs[0]->OnClick_Tab();
	EXPECT_EQ(server.sent[eServerAPIType::BattleLogList], 1) << "it is open already";
	// The answer about the defence comes after the player has gone back to his attacks.
	tabs[1]->OnClick_Tab();
	// From here on the log is empty. The late answer must not put a share on the tab of the
	// defence, and the attacks, asked for again, now show the line that says there is nothing.
	server.answers[eServerAPIType::BattleLogList] = Util::Serialize(BattleLogDataClass());
	tabs[0]->OnClick_Tab();
	game.Run(0.2f);
	EXPECT_EQ(label(1).find('%'), std::string::npos);
	EXPECT_TRUE(window.FindBelow("info")->Active());
}

TEST_F(MatchWindowsTest, ALogIsCalledEmptyOnlyByTheServer) {
	const std::pair<eMessageBoxType, eServerAPIType> logs[] = {
	    {eMessageBoxType::BattleLog, eServerAPIType::BattleLogList},
	    {eMessageBoxType::GuildBattleLog, eServerAPIType::GuildBattleLogList}};
	for (const auto& [type, request] : logs) {
		// Opened while no answer comes, so the window can't know yet whether the log is empty and
		// must not say so.
		server.silent = true;
		Node& window = Open(type);
		Label& info = *window.FindBelow("info")->Get<Label>();
		EXPECT_FALSE(info.Active()) << "the answer is still to come";
		server.silent = false;
		const std::vector<TabControlItem*> tabs = window.GetAllInChildren<TabControlItem>();
		const auto textOf = [&](size_t tab) {
			tabs.at(tab)->OnClick_Tab();
			game.Run(0.2f);
			return info.Active() ? info.Text() : "";
		};
		// Starts with the second tab, as a click on the open one sends no request. No answer is
		// set for it yet, so this is the text of a failure. The first tab then gets a valid but
		// empty log, and the two texts must differ.
		const std::string failed = textOf(1);
		server.answers[request] = "{}";
		const std::string empty = textOf(0);
		EXPECT_TRUE(empty.ends_with("로그가 없습니다.")) << empty;
		EXPECT_FALSE(failed.empty() || failed == empty) << failed;
		windows.CloseAll();
		game.Run(0.5f);
	}
}

TEST_F(MatchWindowsTest, TheNameAndTheFaceOfAnOpponentOpenHisProfile) {
	const UserData& player = MyPlayer();
	PvPInfoUI::Instance().Show(player, player);
	game.Run(0.5f);
	for (const char* const part : {"nickname", "portrait"}) {
		game.input.Tap(*PvPInfoUI::Instance().GetNode()->FindBelow(part));
		game.Run(0.5f);
		EXPECT_TRUE(windows.IsShowMessageBox(eMessageBoxType::ShowUserInfo)) << part;
		// Closed between the two taps, so that the portrait has to open the profile by itself.
		windows.CloseAll();
		game.Run(0.5f);
	}
}

TEST_F(MatchWindowsTest, ASeasonThatEndsIsAskedForAtOnce) {
	// The dates are stored at one less than the value of the enum. Both references follow their
	// values, so end can be set later and asked counts along.
	std::optional<std::string>& end = CommonData::Instance().pvpInfo.seasonFinishDate[size_t(ePvPType::ProDaily) - 1];
	const int& asked = server.sent[eServerAPIType::GetPvPInfo];
	game.clock.MoveByHand(1'800'000'000);
	server.answers[eServerAPIType::GetPvPInfo] = Util::Serialize(PvPInfoClass());
	const auto askedWithin = [&](float seconds) {
		const int before = asked;
		game.Run(seconds);
		return asked - before;
	};
	MainMenu::Instance().ShowMenu(eMainManu::PvP, true, false);
	PvPUI::Instance().ShowTab(ePvPMenu::PvP);
	// Opening the page may send requests of its own. They are over before the counting starts.
	game.Run(2);
	// The season ends after 15 seconds: nothing is asked in the first 14, one request falls
	// between 14 and 18, and none follows in the next 30.
	end = Util::ToTimeText(Util::GetNowDateTime() + std::chrono::seconds(15));
	EXPECT_EQ(askedWithin(14), 0);
	EXPECT_EQ(askedWithin(4), 1);
	EXPECT_EQ(askedWithin(30), 0) << "the next one has begun";
}

TEST_F(MatchWindowsTest, AMissionMovesTheListForOneVisitAlone) {
	const auto visit = [this](eMissionID mission) {
		GuideState::Current().currentMission = mission;
		MainMenu::Instance().ShowMenu(eMainManu::PvP, true, false);
		PvPUI::Instance().ShowTab(ePvPMenu::PvP);
		game.Run(1);
		const float offset =
		    PvPUI::Instance().GetNode()->FindBelow("PvPMenu")->FindBelow("panel")->Get<ScrollView>()->Offset().y;
		// The page is left after each visit, so the next one opens it afresh. The third visit must
		// find the list where the first did, with nothing kept from the mission in between.
		MainMenu::Instance().ShowMenu(eMainManu::DefaultUI, false, false);
		game.Run(1);
		return offset;
	};
	const eMissionID other = GuideState::Current().currentMission;
	const float top = visit(other);
	EXPECT_NE(visit(eMissionID::BeginnerPvP), top);
	EXPECT_EQ(visit(other), top);
}

TEST_F(MatchWindowsTest, RewardsThatNobodyKnowsCloseTheirWindow) {
	std::vector<PvPRewardRanking>& ladders = CommonData::Instance().pvpRewardInfo.rankingList;
	ladders.clear();
	// Open() can't be used here, as the window closes itself and there would be no current box to
	// return.
	windows.Show(nullptr, eMessageBoxType::PvPReward);
	game.Run(0.2f);
	EXPECT_FALSE(windows.IsActiveMessageBox());

	// Twelve ladders with one reward each. Assets and amounts belong together by position: 1000
	// jewels and 400 honor points.
	ladders.assign(12, {{{.tier = 1, .asset = {eAssetType::Jewel, eAssetType::HonorPoint}, .amount = {1000, 400}}}});
	EXPECT_TRUE(Open(eMessageBoxType::PvPReward).FindBelow("PvPRewardItem"));
}
