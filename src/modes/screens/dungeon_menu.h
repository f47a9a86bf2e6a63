#pragma once

#include "modes/screens/dungeon_item.h"
#include "modes/screens/select_dungeon_level.h"
#include "modes/screens/ticket_line.h"
#include "ui/busy_indicator.h"
#include "ui/message_box_manager.h"

// The dungeons, and the levels of the one that the player has chosen.
class DungeonMenu : public Component, public iMessageBox, public iLocaleUpdate {
public:
	void Made() override;
	void Shown() override;
	void DoUpdateLocale() override;
	void OnResult(eMessageBoxType, eMessageBoxResult, Node*) override { tickets->UpdateInfo(); }

	// Of the dungeon at this place of the list.
	void ShowLevels(size_t place);

	void OnClick_PurchaseTicket();

private:
	void ShowQuestArrow() const;
	void ShowList(bool show);

	Ref<Node> list;
	Ref<ScrollView> scrollView;
	std::vector<Ref<DungeonItem>> dungeonList;
	Ref<TicketLine> tickets;
	Ref<SelectDungeonLevel> selectDungeonLevel;
	BIND(DungeonMenu, list, scrollView, dungeonList, tickets, selectDungeonLevel)
	HANDLERS(DungeonMenu, OnClick_PurchaseTicket)
};
