#pragma once

#include "data/asset_record.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/sprite.h"

#include <variant>

enum class eTicketType : int32_t;

// The tickets of a mode, and when the next one comes; a tap explains them. Layouts use it as "parts/Tickets".
class TicketLine : public Component {
public:
	// A kind of `TicketManager`, or an amount of the player: that of dungeons or matches.
	void Init(std::variant<eTicketType, eAssetType> ticket);
	void UpdateInfo();
	void OnClick_Ticket();

	void Step() override;

private:
	Ref<Sprite> ticketIcon;
	Ref<Sprite> ticketIconProgress;
	Ref<Label> ticketCount;
	Ref<Label> ticketCreateTime;
	BIND(TicketLine, ticketIcon, ticketIconProgress, ticketCount, ticketCreateTime)
	HANDLERS(TicketLine, OnClick_Ticket)

	std::variant<eTicketType, eAssetType> kind;
	bool inited = false;
};
