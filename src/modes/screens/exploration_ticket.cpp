/*
 * Ties the ticket line to the exploration type and passes itself to both windows that its buttons
 * open.
 */
#include "modes/screens/exploration_ticket.h"

#include "modes/ticket_manager.h"
#include "ui/doors/modes.h"

void ExplorationTicket::Made() {
	tickets->Init(eTicketType::Expolration);
}

void ExplorationTicket::OnClick_TicketPurchase() {
	Open::PurchaseTicket(this, eTicketType::Expolration);
}

void ExplorationTicket::OnClick_AlramSetting() {
	Open::TicketAlram(this, eTicketType::Expolration);
}
