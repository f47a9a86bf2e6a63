/*
 * A row reports its tap through a signal that carries the row itself, so one handler can serve the
 * whole list and rows need no pointer to the window. The window holds the dungeon it was shown for
 * and the rows, and a change of language goes through UpdateInfo. Asking the server, taking its
 * answer and fighting are private steps of the window.
 */
#pragma once

#include "modes/screens/dungeon_item.h"
#include "modes/screens/ticket_line.h"
#include "net/requests.h"
#include "ui/busy_indicator.h"
#include "ui/message_box_manager.h"

// A level of a dungeon: what it gives, and the way in.
class SelectDungeonLevelItem : public DungeonDrops {
public:
	void Init(const DungeonInfo& dungeon, int32_t shownLevel);
	// Reaches through the bound button, so the layout has to be bound before this is called.
	void SetEnableButton(bool enable) { enterButton->SetInteractable(enable); }
	int32_t GetLevel() const { return level; }
	Node* GetEnterButton() const { return enterButton->GetNode(); }
	// What came out of the sweep jumps.
	Task<> ShowSwept(std::vector<int32_t> itemIDs);

	// Hands over `*this`: the listener can read GetLevel and GetEnterButton straight from the
	// argument, without searching the list for the row that was tapped.
	void OnClick_Enter() { entered(*this); }
	Signal<SelectDungeonLevelItem&> entered;

private:
	Ref<Sprite> land;
	Ref<Sprite> icon;
	Ref<Label> title;
	Ref<Label> dropRateTitle;
	std::vector<Ref<Label>> dropRateLabel;
	Ref<Button> enterButton;
	Ref<Label> button;
	Ref<Sprite> ticketIcon;
	Ref<Label> ticketAmount;
	BIND(SelectDungeonLevelItem, land, icon, title, dropRateTitle, dropRateLabel, enterButton, button, ticketIcon,
	     ticketAmount)
	HANDLERS(SelectDungeonLevelItem, OnClick_Enter)

	int32_t level = 1;
};

// The two highest levels of a dungeon. The first is fought, the one below it swept.
class SelectDungeonLevel : public Component, public iMessageBox, public iLocaleUpdate {
public:
	void Made() override;
	void Show(DungeonInfo& shown);
	void SetEnableButton(bool enable);
	void DoUpdateLocale() override { UpdateInfo(); }
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void OnClick_Close();
	void OnClick_LevelDown();

	Signal<> closed;

private:
	void UpdateInfo();
	void OnEntered(SelectDungeonLevelItem& item);
	void AskServer();
	void TakeAnswer(const ReplyUnread* answer);
	Task<> Fight();

	Ref<Sprite> land;
	Ref<Sprite> boss;
	Ref<Sprite> icon;
	Ref<Label> title;
	Ref<TicketLine> tickets;
	Ref<ScrollView> scrollView;
	std::vector<Ref<SelectDungeonLevelItem>> list;
	BIND(SelectDungeonLevel, land, boss, icon, title, tickets, scrollView, list)
	HANDLERS(SelectDungeonLevel, OnClick_Close, OnClick_LevelDown)

	Ref<DungeonInfo> dungeon;
	bool enabled = true;
};
