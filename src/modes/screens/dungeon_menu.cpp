/*
 * Switches between the list of dungeons and the levels of one of them. Made wires the signals: a
 * card's entered leads to ShowLevels, which hides the list and opens the level panel, and the
 * panel's closed leads back to ShowList(true). That call also refreshes the tickets, the timers
 * and the quest arrow.
 */
#include "modes/screens/dungeon_menu.h"

#include "data/data_manager.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "modes/dungeon_data.h"
#include "modes/screens/pvp_ui.h"
#include "ui/motifs.h"

static const bool offered = PvPUI::Offer(ePvPMenu::Dungeon, "DungeonMenu");
static const bool pictured = Motifs::Add("SelectDungeonLevel", [](int) {
	MainMenu::Instance().ShowMenu(eMainManu::PvP, true, false);
	PvPUI::Instance().ShowTab(ePvPMenu::Dungeon);
	PvPUI::Instance().GetNode()->FindBelow("DungeonMenu")->Get<DungeonMenu>()->ShowLevels(1);
});

void DungeonMenu::Made() {
	// Without user data nothing is wired or filled; Shown has the same guard.
	if (!DataManager::Instance().userData)
		return;
	LocaleManager::Instance().Add(this);
	tickets->Init(eAssetType::DungeonTicket);
	const DungeonData& dungeons = Mine<DungeonData>();
	// The place in this array is the index used throughout: 1 is Swamp for ShowLevels(1) and the
	// quest arrow. dungeonList must not be longer than this array.
	constexpr eDungeonType order[] = {eDungeonType::GoldDungeon, eDungeonType::Swamp, eDungeonType::DragonLair,
	                                  eDungeonType::Hell};
	for (size_t i = 0; i < dungeonList.size(); i++) {
		dungeonList[i]->Init(dungeons.GetDungeon(order[i]));
		dungeonList[i]->entered.Connect(this, [this, i] { ShowLevels(i); });
	}
	selectDungeonLevel->closed.Connect(this, [this] { ShowList(true); });
	GuideState::Current().changed.Connect(this, [this] { ShowQuestArrow(); });
}

void DungeonMenu::Shown() {
	if (!DataManager::Instance().userData)
		return;
	ShowList(true);
	scrollView->ToStart();
}

void DungeonMenu::ShowList(bool show) {
	list->SetActive(show);
	if (show)
		selectDungeonLevel->SetActive(false);
	PvPUI::Instance().SetShowTop(show);
	if (!show)
		return;
	tickets->UpdateInfo();
	for (const Ref<DungeonItem>& item : dungeonList)
		item->UpdateTime();
	ShowQuestArrow();
}

// The first dungeon that has levels.
void DungeonMenu::ShowQuestArrow() const {
	GuideState& guide = GuideState::Current();
	// The guide can change while the menu is hidden or the levels are open, and then the button
	// must not get the arrow.
	if (Active() && list->ActiveSelf() && guide.currentMission == eMissionID::DungeonClear)
		guide.arrowAsked(dungeonList.at(1)->GetEnterButton());
}

void DungeonMenu::DoUpdateLocale() {
	for (const Ref<DungeonItem>& item : dungeonList)
		item->UpdateText();
}

void DungeonMenu::ShowLevels(size_t place) {
	ShowList(false);
	selectDungeonLevel->Show(dungeonList.at(place)->GetDungeon());
}

void DungeonMenu::OnClick_PurchaseTicket() {
	MessageBoxManager::Instance().Show(this, eMessageBoxType::PurchaseDungeonTicket);
}
