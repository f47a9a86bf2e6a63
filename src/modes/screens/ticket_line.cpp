/*
 * Shows a count of tickets, the most there can be and the time to the next one, for two sources:
 * kinds kept by TicketManager and assets kept in the player's save data. Init stores which one in
 * a variant; UpdateInfo and OnClick_Ticket branch on it. Step repeats UpdateInfo so the clock
 * keeps moving.
 */
#include "modes/screens/ticket_line.h"

#include "data/asset_names.h"
#include "data/data_manager.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "modes/ticket_manager.h"
#include "ui/doors/dialogs.h"
#include "ui/tool_tip.h"

#include <algorithm>

void TicketLine::Init(std::variant<eTicketType, eAssetType> ticket) {
	kind = ticket;
	// Until Init the variant holds ticket type 0, so Step must not draw from it before this is
	// set.
	inited = true;
	const auto* const type = std::get_if<eTicketType>(&kind);
	const std::string icon = type ? TicketManager::GetIcon(*type) : Util::GetAssetSprite(std::get<eAssetType>(kind));
	// Both sprites carry the same icon; the fill of the second one shows how far the next ticket
	// is.
	for (Sprite* const sprite : {ticketIcon.Get(), ticketIconProgress.Get()})
		sprite->SetName(icon);
	UpdateInfo();
}

void TicketLine::UpdateInfo() {
	// Comes before MyPlayer(), since the line can be stepped while no user data is loaded.
	if (!DataManager::Instance().userData)
		return;
	UserData& player = MyPlayer();
	if (const auto* const type = std::get_if<eTicketType>(&kind)) {
		const TicketManager& tickets = player.Get<TicketManager>();
		ticketIconProgress->fill = tickets.GetProgressForRefill(*type);
		ticketCount->SetText(Format("{0}/{1}", tickets.GetTicketCount(*type), tickets.GetMaxTicketCount(*type)));
		ticketCreateTime->SetText(tickets.GetRemainTimeToCreateTicket(*type));
		return;
	}
	const eAssetType asset = std::get<eAssetType>(kind);
	const int64_t most = player.userSaveData.GetMaxTicketCount(asset);
	ticketIconProgress->fill = player.userSaveData.GetProgressToCreateTicket(asset);
	// An amount above the limit is shown as the limit: 7 with a limit of 5 reads 5/5.
	ticketCount->SetText(Format("{0}/{1}", std::min(player.GetAssetAmount(asset), most), most));
	ticketCreateTime->SetText(player.userSaveData.GetRemainTimeToCreateTicket(asset));
}

void TicketLine::Step() {
	// Every 20 frames, a third of a second at 60 frames a second, is enough for a clock in
	// seconds.
	if (inited && FrameNumber() % 20 == 0)
		UpdateInfo();
}

void TicketLine::OnClick_Ticket() {
	const UserData& player = MyPlayer();
	if (const auto* const type = std::get_if<eTicketType>(&kind)) {
		const TicketManager& tickets = player.Get<TicketManager>();
		// A kind that is sped up is explained in a dialog, the others in a tooltip at the icon.
		if (tickets.IsSpedUp(*type))
			Open::SimpleOK(nullptr, tickets.GetTicketInfo(*type));
		else
			ToolTip::Instance().Show(ticketIcon->GetNode(), tickets.GetTicketInfo(*type));
		return;
	}
	const eAssetType asset = std::get<eAssetType>(kind);
	// The count is taken from the label, so the tooltip says the same as the line beneath it.
	ToolTip::Instance().Show(ticketIcon->GetNode(),
	                         Format("[FFEBABFF]{0}[-]\r\n{1}: {2}\r\n{3}", Util::GetAssetString(asset),
	                                Locale::Text("보유량"), ticketCount->Text(),
	                                Format(Locale::Text("{0} 마다 자동으로 티켓 한 장이 리필 됩니다."),
	                                       UserSaveData::GetTimeToCreateTicketTimeInfo())));
}
