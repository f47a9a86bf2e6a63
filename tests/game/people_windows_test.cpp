/*
 * Opens the windows that deal with other players, namely ladders, profiles, the block list and
 * guild applicants, against a server with prepared answers. A test lays its answers ready, opens a
 * window, lets the game run so that the reply can arrive, and then reads labels, buttons and saved
 * rankings. The number of requests sent shows what was asked and how often. LadderOf builds the
 * ladders that the ranking tests use.
 */
#include "data/my_player.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/preferences.h"
#include "engine/sprite.h"
#include "foundation/preference_keys.h"
#include "guild/guild_requests.h"
#include "guild/user_guild_data.h"
#include "modes/common_data.h"
#include "social/block_list_manager.h"
#include "social/ranking_records.h"
#include "tests/modes/match_server.h"
#include "tools/sample_game.h"
#include "ui/doors/social.h"
#include "ui/message_box_manager.h"
#include "ui/select_ui.h"
#include "ui/tabs.h"

#include <gtest/gtest.h>

namespace {

// Ladders and profiles.
struct PeopleWindowsTest : testing::Test {
	PeopleWindowsTest() { SampleGame::Build(); }

	// Places from the first on; the player has one of them.
	static std::string LadderOf(int32_t count, int32_t own) {
		// The page size is 30, so shorter ladders have no further page. The player's own entry is
		// filled only if own lies between 1 and count.
		RankingDataClass ladder;
		ladder.paging = 30;
		for (int32_t i = 1; i <= count; i++) {
			RankingInfoClass place;
			place.mainServer = i == own ? Util::GetMainServerNo() : 7;
			// Strangers of other servers can have the player's number.
			place.userNo = i % 2 == 0 ? Util::GetUserNo() : 1000 + i;
			place.nickName = "Player" + std::to_string(i);
			place.ranking = i;
			place.portraitIndex = i;
			place.rating = 5000 - i;
			if (i == own) {
				// An odd place would otherwise carry a stranger's number, so the player's own is
				// written here.
				place.userNo = Util::GetUserNo();
				ladder.myRanking = place;
			}
			ladder.rankingList.push_back(place);
		}
		return Util::Serialize(ladder);
	}
	static MessageBoxManager& Windows() { return MessageBoxManager::Instance(); }
	void Open(eMessageBoxType type) {
		// The time lets the window open and the prepared reply come in.
		Windows().Show(nullptr, type);
		game.Run(0.8f);
	}
	Node& Window() { return *Windows().GetCurrentMessageBoxObject(); }
	// Rows are plain pointers into the open window and must not be used once it has been closed or
	// refilled.
	std::vector<Node*> Rows() {
		std::vector<Node*> rows;
		for (const auto& row : Window().FindBelow("scrollView")->FindBelow("grid")->Children())
			rows.push_back(row.get());
		return rows;
	}
	static UserSaveData& Player() { return MyPlayer().userSaveData; }
	static std::string Text(const Node& row, const char* label) { return row.FindBelow(label)->Get<Label>()->Text(); }

	Game game;
	MatchServer server;
};

} // namespace

TEST_F(PeopleWindowsTest, ALadderHasThePlayerInGoldAndTheOthersOnce) {
	// The saved choice decides which ladder the window opens with: 0 leads to the stage ladder
	// here, 1 to that of the world.
	Preferences::SetInt(SelectUI::GetKey(), 0);
	server.answers[eServerAPIType::StageClearRankingList] = LadderOf(8, 5);
	Open(eMessageBoxType::Ranking);
	EXPECT_EQ(Text(*Window().FindBelow("myRanking"), "rank"), "5");
	EXPECT_EQ(Text(*Window().FindBelow("best"), "nickname"), "Player1");
	std::string places;
	for (const Node* row : Rows())
		places += Text(*row, "rank") + ' ';
	// Places 1 to 3 stand apart as the best and place 5 is the player's own row, so four of the
	// eight remain.
	EXPECT_EQ(places, "4 6 7 8 ");
	EXPECT_EQ(Player().GetRanking(ePvPType::Max), 5);
	EXPECT_FALSE(Window().FindBelow("nextButton")->Get<Button>()->IsEnabled());
}

TEST_F(PeopleWindowsTest, APlaceThatCannotBeReadHidesNoFurtherPage) {
	Preferences::SetInt(SelectUI::GetKey(), 0);
	std::string ladder = LadderOf(29, 5);
	// Puts a bare number in front of the first entry. With the 29 real places the page then has 30
	// entries, so it counts as full although one cannot be read.
	ladder.insert(ladder.find("[{") + 1, "7,");
	server.answers[eServerAPIType::StageClearRankingList] = ladder;
	Open(eMessageBoxType::Ranking);
	EXPECT_TRUE(Window().FindBelow("nextButton")->Get<Button>()->IsEnabled());
}

TEST_F(PeopleWindowsTest, TheTenBestOfTheWorldWearCrowns) {
	Preferences::SetInt(SelectUI::GetKey(), 1);
	server.answers[eServerAPIType::RankingList] = LadderOf(12, 12);
	Open(eMessageBoxType::Ranking);
	const std::vector<Node*> rows = Rows();
	// Of twelve places the first three and the player's twelfth are shown elsewhere, which leaves
	// 4 to 11. Index 6 is therefore place 10 and index 7 is place 11.
	ASSERT_EQ(rows.size(), 8);
	EXPECT_TRUE(rows[6]->FindBelow("crown")->ActiveSelf()) << "the tenth";
	EXPECT_FALSE(rows[7]->FindBelow("crown")->ActiveSelf()) << "the eleventh";
	EXPECT_EQ(Player().GetRanking(ePvPType::WorldStage), 12);
}

TEST_F(PeopleWindowsTest, AnOldSeasonLeavesThePresentStanding) {
	CommonData::Instance().pvpInfo.maxServerGroup = 0;
	// The array starts at the type's value less one. Several seasons are needed so that an older
	// one can be chosen.
	CommonData::Instance().pvpInfo.seasonCount[size_t(ePvPType::Season) - 1] = 3;
	Preferences::SetInt(SelectUI::GetKey(), 5);
	server.answers[eServerAPIType::RankingList] = LadderOf(4, 4);
	Open(eMessageBoxType::Ranking);
	EXPECT_EQ(Player().GetRanking(ePvPType::Season), 4);
	// The answer is exchanged before the older season is chosen, so the window shows place 1 while
	// the saved ranking must stay at 4.
	server.answers[eServerAPIType::RankingList] = LadderOf(4, 1);
	SelectUI& seasons = *Window().FindBelow("selectSeason")->Get<SelectUI>();
	seasons.SetSelect(*seasons.GetSItem(1));
	game.Run(0.2f);
	EXPECT_EQ(Text(*Window().FindBelow("myRanking"), "rank"), "1");
	EXPECT_EQ(Player().GetRanking(ePvPType::Season), 4);
}

TEST_F(PeopleWindowsTest, OnlyOthersAreAskedFor) {
	// Before :: only namespaces, types and templates are looked up, so this is not the fixture's
	// own Open function.
	Open::ShowUserInfo(nullptr, Util::GetUserNo());
	EXPECT_EQ(server.sent[eServerAPIType::GetUserInfo], 0);
	EXPECT_TRUE(Window().FindBelow("ownButtons")->ActiveSelf());
	EXPECT_FALSE(Window().FindBelow("buttonTestMatch")->Get<Button>()->IsEnabled());
	Windows().CloseAll();

	// The same number on another server is somebody else.
	Player().nickName = "Aldric";
	server.answers[eServerAPIType::GetUserInfo] = Util::Serialize(MatchServer::OwnBundle());
	Open::ShowUserInfo(nullptr, Util::GetUserNo(), Util::GetMainServerNo() + 1, eUserInfoType::Normal);
	EXPECT_EQ(server.sent[eServerAPIType::GetUserInfo], 1);
	// The request has gone out but no frame has run, so the content must still be hidden.
	EXPECT_FALSE(Window().FindBelow("content")->ActiveSelf());
	game.Run(0.2f);
	EXPECT_EQ(Text(Window(), "nickname"), "Aldric");
	EXPECT_TRUE(Window().FindBelow("otherButtons")->ActiveSelf());
	EXPECT_TRUE(Window().FindBelow("buttonTestMatch")->Get<Button>()->IsEnabled());
}

TEST_F(PeopleWindowsTest, AProfileThatFailsCanBeAskedForAgain) {
	Log::SetPrinting(false);
	// No answer is prepared for this request, so the window must offer another try.
	Open::ShowUserInfo(nullptr, 77, 3, eUserInfoType::Normal);
	game.Run(0.2f);
	EXPECT_TRUE(Window().FindBelow("failed")->ActiveSelf());
	// The outer text is valid JSON, but the text inside it is not. The retry therefore gets a
	// reply that fails only when the inner part is read.
	server.answers[eServerAPIType::GetUserInfo] = "{\"0\":\"{]\"}";
	Window().FindBelow("failed")->GetInChildren<Button>()->Click();
	game.Run(0.5f);
	EXPECT_FALSE(Windows().IsActiveMessageBox()) << "it makes no sense";
	Log::SetPrinting(true);
}

TEST_F(PeopleWindowsTest, ASecondQuickTapMeansNobodyWhoHasMovedUp) {
	// Taps the last button of the first row twice, 0.14 seconds apart. The row is looked up anew
	// each time, so the second tap lands on whoever has moved up.
	const auto tapTwice = [this](const char* list) {
		for (int tap = 0; tap < 2; tap++) {
			const Node& first = *Window().FindBelow(list)->Children().front();
			game.input.Tap(*first.GetAllInChildren<Button>().back()->GetNode());
			game.Run(0.14f);
		}
	};
	BlockListManager& blocked = BlockListManager::Instance();
	for (int32_t number = 1; number <= 3; number++)
		blocked.AddBlockList({7, number}, "Player", 5);
	Open(eMessageBoxType::ChatBlockList);
	tapTwice("grid");
	// One of three is gone; the second tap must not have unblocked the next person.
	EXPECT_EQ(blocked.GetBlockList().size(), 2u);
	Windows().CloseAll();

	UserGuildData& guild = Mine<UserGuildData>();
	// The player becomes master before the window opens, as it is the master who decides on
	// applicants here.
	guild.SetMaster({Util::GetMainServerNo(), Util::GetUserNo()});
	GuildRequestJoinListClass applicants;
	for (int32_t number = 1; number <= 3; number++)
		applicants.userList.push_back({number, 7, number, "Player", 1, 0, "us", 1, 0, {}});
	server.answers[eServerAPIType::RequestGuildRequestJoinList] = Util::Serialize(applicants);
	server.answers[eServerAPIType::RequestGuildRequestJoinDecision] = R"({"1":1})";
	Open(eMessageBoxType::GuildManage);
	Window().GetAllInChildren<TabControlItem>().at(2)->OnClick_Tab();
	game.Run(0.5f);
	tapTwice("requestGrid");
	EXPECT_EQ(server.sent[eServerAPIType::RequestGuildRequestJoinDecision], 1);
}
