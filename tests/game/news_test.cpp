/*
 * Checks the small signs on the main screen: icons rising from a building, the alarm switches with
 * their list, and the marks on mail and auction. The fixture builds the sample screens, marks the
 * game as running and lets one short moment pass. Offers to the alarm manager are static, so the
 * destructor replaces them with empty ones before the game itself is destroyed.
 */
#include "data/mail_data.h"
#include "data/my_player.h"
#include "net/signals.h"
#include "tests/running_game.h"
#include "tools/sample_game.h"
#include "ui/alarms.h"
#include "ui/default_ui_manager.h"
#include "ui/getting_items.h"
#include "ui/ui_manager.h"

#include <gtest/gtest.h>

// What the main screen tells the player of the buildings, the mailbox and all that waits for him.
class NewsTest : public testing::Test {
protected:
	NewsTest() {
		SampleGame::Build();
		Destroy(game.Root()->Child("VillageAtWork")); // whose loads rise, too
		SetGameRunning();
		game.Run(0.1f);
	}
	~NewsTest() override {
		// An offer can hold a lambda that refers to a test's local variables. It must not outlast
		// that test.
		for (int type = 0; type < int(eAlarmType::Max); type++)
			ToDoAlarmManager::Offer(eAlarmType(type), {});
	}

	// One digit for each alarm.
	static std::string Switches() {
		// The digits follow the order of eAlarmType, so a digit's place is the alarm's number.
		std::string text;
		for (int type = 0; type < int(eAlarmType::Max); type++)
			text += Util::GetAlarmKeyOption(eAlarmType(type)) ? '1' : '0';
		return text;
	}

	Game game;
};

TEST_F(NewsTest, IconsOfOneBuildingRiseInTurn) {
	const iDefaultUIMenu& village = *DefaultUIManager::Instance().defaultUIMenu->GetPage(eDefaultUIMenu::Village);
	const Node& building = *village.GetBuilding(eDefaultUIMenu::Mine);
	Node& mine = *game.Root()->AddChild("mine");
	// Icons that still wait for their turn already exist with their content hidden. Counting with
	// and without them tells the shown from the waiting.
	const auto count = [](const Node& place, bool onlyShown) {
		const std::vector<GettingItem*> items = place.GetAllInChildren<GettingItem>();
		return std::ranges::count_if(items, [&](const GettingItem* item) {
			return !onlyShown || item->GetNode()->FindBelow("content")->ActiveSelf();
		});
	};
	for (int i = 0; i < 40; i++)
		GettingItemEffectManager::Instance().Show(eDefaultUIMenu::Mine, &mine, {}, "itemIcon", "ore1", 3);
	EXPECT_EQ(count(mine, true), 40);
	EXPECT_EQ(count(building, true), 1);
	// All 40 appear at once at the mine, but at the building one is shown, nine wait and the other
	// 30 are left out.
	EXPECT_EQ(count(building, false), 10) << "nothing waits for more than ten seconds";
	game.Run(1.3f);
	EXPECT_EQ(count(building, true), 2);
	// This outlasts the longest wait of ten seconds and the rise of the last icon.
	game.Run(15);
	EXPECT_EQ(count(mine, false) + count(building, false), 0);
}

TEST_F(NewsTest, TheTwoAlarmsOfTheMineExcludeEachOther) {
	int opened = 0;
	// This alarm has a condition but no action, while the next one counts how often its action is
	// called.
	ToDoAlarmManager::Offer(eAlarmType::MineDropAssetEach, {[] { return true; }, nullptr});
	ToDoAlarmManager::Offer(eAlarmType::HeroSummonAD, {[] { return true; }, [&](iMessageBox*) { opened++; }});
	ToDoAlarmManager& alarms = ToDoAlarmManager::Instance();
	const Node& mark = *alarms.GetNode()->FindBelow("newIcon");
	alarms.Init();
	EXPECT_EQ(Switches(), "00001") << "as the first start sets them";
	EXPECT_TRUE(mark.ActiveSelf());

	alarms.OnClick_AlarmList();
	const std::vector<ShowAlarmListItem*> items = MessageBoxManager::Instance()
	                                                  .GetPopupObject(eMessageBoxType::ShowAlarmList)
	                                                  ->GetAllInChildren<ShowAlarmListItem>();
	// Clicking the button of an alarm that is off switches it on. Here the fourth digit rises and
	// the fifth falls.
	items[3]->OnClick_Off();
	EXPECT_EQ(Switches(), "00010");
	items[3]->OnClick_On();
	// With the fourth alarm switched off again, the first can be switched on alone.
	items[0]->OnClick_Off();
	EXPECT_EQ(Switches(), "10000");
	items[0]->OnClick_Go();
	EXPECT_EQ(opened, 1);

	items[0]->OnClick_On();
	MessageBoxManager::Instance().CloseMessageBox();
	EXPECT_FALSE(mark.ActiveSelf()) << "all are off";
	// A second Init must not bring back the setting of the first start.
	alarms.Init();
	EXPECT_EQ(Switches(), "00000") << "the choice stays";
}

TEST_F(NewsTest, MailMarksItsIconUntilThePlayerTapsIt) {
	// The icons are picked by their enum value, which relies on the tree holding them in that
	// order. A missing one makes at() throw.
	const std::vector<AlramIcon*> icons = AlramManager::Instance().GetNode()->GetAllInChildren<AlramIcon>();
	AlramIcon& mail = *icons.at(size_t(eAlramType::Mail));
	EXPECT_TRUE(mail.IsNew()) << "some waited already";
	// While the character inventory is shown, a tap must not clear the mark.
	UIManager::Instance().characterInventoryShown = true;
	mail.OnClick_Icon();
	EXPECT_TRUE(mail.IsNew());
	UIManager::Instance().characterInventoryShown = false;
	mail.OnClick_Icon();
	EXPECT_FALSE(mail.IsNew());
	Util::SendMail(MyPlayer(), "a gift", {});
	// The mark returns straight away, without a frame in between.
	EXPECT_TRUE(mail.IsNew());

	LinkSignals::Current().auctionNews();
	EXPECT_TRUE(icons.at(size_t(eAlramType::Auction))->IsNew());
}
