/*
 * Checks the quest page of the sample player: levelling quests with silver, claiming daily goals,
 * marks on the tabs and the steps of achievements. The tests change the player's data directly or
 * press the page's buttons, then compare the data with what the page shows. Data written directly
 * does not always announce itself, so some tests refresh a button, send the changed signal or let
 * the game run before they look.
 */
#include "data/guide_state.h"
#include "data/my_player.h"
#include "foundation/time.h"
#include "guide/screens/archivement.h"
#include "guide/screens/quest_ui.h"
#include "tests/running_game.h"
#include "tools/sample_game.h"
#include "ui/getting_asset.h"
#include "ui/message_box_manager.h"

#include <gtest/gtest.h>

namespace {

// The sample player's quests and goals.
class QuestPageTest : public testing::Test {
protected:
	QuestPageTest() {
		SampleGame::Build();
		SetGameRunning();
		page.Show(true);
		game.Run(0.2f);
	}

	static int64_t Jewels() { return MyPlayer().GetAssetAmount(eAssetType::Jewel); }
	static DailyQuestList& Day() { return Mine<DailyQuestData>().dailyQuestList; }
	QuestItem& Row(size_t quest) { return *page.GetNode()->GetAllInChildren<QuestItem>().at(quest); }
	static Button& ButtonOf(const QuestItem& row) { return *row.GetNode()->FindBelow("button")->Get<Button>(); }
	// The goals that are still in the list.
	int CountGoals() {
		// A claimed goal stays in the tree but is switched off, so the active ones are counted.
		int count = 0;
		for (const DailyQuestItem* const goal : page.GetNode()->GetAllInChildren<DailyQuestItem>())
			count += goal->GetNode()->Active();
		return count;
	}
	Node& Below(const char* panel, const char* name) { return *page.GetNode()->FindBelow(panel)->FindBelow(name); }

	Game game;
	QuestUI& page = QuestUI::Instance();
};

} // namespace

TEST_F(QuestPageTest, AHeldButtonStopsWhenTheSilverIsSpent) {
	QuestInfo& quest = Row(0).GetQuestInfo();
	const int32_t level = quest.level;
	// Gives exactly the price of three levels. The amount is written past the usual methods, so
	// the button is refreshed by hand afterwards.
	MyPlayer().userSaveData.asset[size_t(eAssetType::Silver)] = quest.GetLevlUpNeedAmount(3);
	Row(0).UpdateButton();
	// Sends the press without a release, which the button takes as being held.
	ButtonOf(Row(0)).Touch()->pressed();
	game.Run(3);
	EXPECT_EQ(quest.level, level + 3);
	EXPECT_FALSE(ButtonOf(Row(0)).IsEnabled());
	EXPECT_FALSE(ButtonOf(Row(1)).IsEnabled()) << "it costs silver as well";
}

TEST_F(QuestPageTest, QuestsOpenOneAfterTheOther) {
	EXPECT_TRUE(ButtonOf(Row(4)).IsEnabled());
	EXPECT_FALSE(ButtonOf(Row(5)).IsEnabled());
	// The press opens the quest, and the level-up call follows at once as part of the same touch.
	// The level must still be 1 two seconds later.
	ButtonOf(Row(4)).Touch()->pressed();
	Row(4).OnClick_LevelUp1();
	game.Run(2);
	EXPECT_EQ(Row(4).GetQuestInfo().level, 1) << "who opens a quest has not asked for its levels";
	EXPECT_TRUE(ButtonOf(Row(4)).IsEnabled());
}

TEST_F(QuestPageTest, ClaimedGoalsLeaveTheListUntilTheNextDay) {
	page.ShowTab(eQuestTab::Daily);
	ASSERT_EQ(CountGoals(), 21);
	int64_t reward = 0, reached = 0;
	// The expected sum is taken before claiming, since claimed goals no longer count as claimable.
	for (const DailyQuestInfo& goal : Day().goals)
		if (goal.CanClaim()) {
			reward += goal.rewardAmount;
			reached++;
		}
	const int64_t before = Jewels();
	Below("dailyQuest", "claimAllButton").Get<Button>()->Click();
	EXPECT_TRUE(GettingAsset::Instance().IsShow());
	// The jewels are there at once, while the list is checked after a second.
	EXPECT_EQ(Jewels(), before + reward) << "once";
	game.Run(1);
	EXPECT_EQ(CountGoals(), 21 - reached);
	EXPECT_FALSE(Below("dailyQuest", "claimAllButton").Get<Button>()->IsEnabled());

	for (DailyQuestInfo& goal : Day().goals) {
		// Marks all goals as reached and claimed, so the list must empty and show the info
		// instead.
		goal.count = goal.maxCount;
		goal.claimed = true;
	}
	game.Run(2);
	EXPECT_EQ(CountGoals(), 0);
	EXPECT_TRUE(Below("dailyQuest", "info").Active());
	// Moves the server's clock on by a day. Begin then has to refill the list without a frame
	// passing.
	ServerClock::Current().Set(ServerClock::Current().Now() + std::chrono::hours(24));
	Day().Begin();
	EXPECT_EQ(CountGoals(), 21);
	EXPECT_FALSE(Below("dailyQuest", "info").Active());
}

TEST_F(QuestPageTest, BeginnersHaveNoGoalsYet) {
	GuideState::Current().completedAllMission = false;
	page.OnClick_Tab2();
	// The first tab's row is still active, so the request for the second tab was refused.
	EXPECT_TRUE(Row(0).Active());
	GuideState::Current().completedAllMission = true;
	page.OnClick_Tab2();
	EXPECT_FALSE(Row(0).Active());
}

TEST_F(QuestPageTest, OnlyOtherTabsHaveNews) {
	const auto isNew = [this](eQuestTab tab) {
		// Collects the marks in tree order and takes the tab's number as the index, so there must
		// be one for each tab, in the order of the enum.
		std::vector<Ref<Node>> marks;
		page.GetNode()->ForEach<Sprite>([&](const Sprite& sprite) {
			if (sprite.GetNode()->name == "newIcon")
				marks.emplace_back(sprite.GetNode());
		});
		return marks.at(size_t(tab))->ActiveSelf();
	};
	QuestUI::SetShowNew(eQuestTab::Silver, true);
	QuestUI::SetShowNew(eQuestTab::Daily, true);
	// Silver is the tab being shown, so its mark stays hidden although it was set.
	EXPECT_FALSE(isNew(eQuestTab::Silver));
	EXPECT_TRUE(isNew(eQuestTab::Daily));
	GuideState::Current().completedAllMission = false;
	// Assigning the flag tells nobody, so the signal is sent by hand to make the page look again.
	GuideState::Current().changed();
	EXPECT_FALSE(isNew(eQuestTab::Daily)) << "nobody could follow it";
	GuideState::Current().completedAllMission = true;
	GuideState::Current().changed();
	EXPECT_TRUE(isNew(eQuestTab::Daily));
	page.ShowTab(eQuestTab::Daily);
	EXPECT_FALSE(isNew(eQuestTab::Daily));
}

TEST_F(QuestPageTest, AchievementsAreClaimedStepByStep) {
	// Stage 25 lies past the steps at 10 and 20 but before the next one.
	MyPlayer().userSaveData.rs[size_t(eStageMode::Forest)] = 25;
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::Archivement);
	const Node& window = *MessageBoxManager::Instance().GetCurrentMessageBoxObject();
	Button& reward = *window.GetAllInChildren<ArchivementRewardItem>().at(0)->Get<Button>();
	const int64_t before = Jewels();
	// Two of the four clicks find a reward, 40 jewels together, and the other two must change
	// nothing.
	for (int tap = 0; tap < 4; tap++)
		reward.Click();
	EXPECT_EQ(Jewels(), before + 40) << "for stages 10 and 20";
	EXPECT_FALSE(reward.IsEnabled());
}
