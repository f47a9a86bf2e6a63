#pragma once

#include "modes/screens/ticket_line.h"
#include "ui/message_box_manager.h"

// The keys on the map: how many there are, the way to more, and whether the game tells of new ones.
class ExplorationTicket : public Component, public iMessageBox {
public:
	void Made() override;
	void UpdateTicketInfo() { tickets->UpdateInfo(); }
	void OnResult(eMessageBoxType, eMessageBoxResult, Node*) override { UpdateTicketInfo(); }

	void OnClick_TicketPurchase();
	void OnClick_AlramSetting();

private:
	Ref<TicketLine> tickets;
	BIND(ExplorationTicket, tickets)
	HANDLERS(ExplorationTicket, OnClick_TicketPurchase, OnClick_AlramSetting)
};
