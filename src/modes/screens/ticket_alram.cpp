/*
 * Lets the player switch the news of a ticket kind on or off, and separately marks the bottom bar
 * when tickets refill. The window keeps the kind alone; the answer lives in GameOption, is read
 * from there for each drawing and written back on a tap. The marking is hooked into the game flow
 * and does not consult that option here.
 */
#include "data/game_flow.h"
#include "data/my_player.h"
#include "engine/controls.h"
#include "engine/game.h"
#include "engine/sprite.h"
#include "engine/window.h"
#include "foundation/game_option.h"
#include "modes/ticket_manager.h"
#include "ui/doors/modes.h"
#include "ui/main_menu.h"
#include "ui/window_entry.h"

// Asks whether the game tells of new tickets. Some kinds share the answer.
class TicketAlram : public Window {
public:
	void Show(eTicketType type);
	void OnClick_Button();

private:
	void UpdateAlarmOnOff();
	// Read from the option each time, so kinds that share an option show the same answer.
	bool IsOn() const { return GameOption::GetOptionValue(TicketManager::GetOptionType(ticketType)) != 0; }

	Ref<Sprite> stage, rays, glow;
	Ref<Sprite> icon;
	Ref<Label> ticketName;
	Ref<Label> onOff;
	BIND(TicketAlram, stage, rays, glow, icon, ticketName, onOff)
	HANDLERS(TicketAlram, OnClick_Button)

	eTicketType ticketType{};
};

static const auto entry =
    WindowOf<TicketAlram>(Open::TicketAlram).Sample([] { Open::TicketAlram(nullptr, eTicketType::Expolration); });

// New keys and tickets of the bosses are news at the bottom bar.
static const bool joins = GameFlow::Add("TicketAlram", [](GameFlow& flow) {
	// Menu and ticket manager are fetched when `inited` fires, not while static objects are being
	// set up.
	flow.inited.Connect(Game::Current().Root(), [] {
		MainMenu& menu = MainMenu::Instance();
		Mine<TicketManager>().refilled.Connect(&menu, [&menu](eTicketType type) {
			// Exploration tickets belong to the Artifact entry; the other kinds all land on PvP.
			const eMainManu place = type == eTicketType::Expolration ? eMainManu::Artifact : eMainManu::PvP;
			menu.SetShowNew(place, true);
			if (place == eMainManu::Artifact)
				menu.newTicket(place, 0);
		});
	});
});

void TicketAlram::Show(eTicketType type) {
	ticketType = type;
	icon->SetName(TicketManager::GetIcon(type));
	ticketName->SetText(TicketManager::GetTicketName(type));
	UpdateAlarmOnOff();
}

void TicketAlram::UpdateAlarmOnOff() {
	// One letter picks the matching set of sprites, such as "stage_g" for on and "stage_c" for
	// off.
	const char light = IsOn() ? 'g' : 'c';
	stage->SetName(std::string("stage_") + light);
	rays->SetName(std::string("beams_") + light);
	rays->SetActive(IsOn());
	glow->SetName(std::string("glow_") + light);
	onOff->SetText(IsOn() ? "ON" : "OFF");
}

void TicketAlram::OnClick_Button() {
	GameOption::SetOptionValue(TicketManager::GetOptionType(ticketType), IsOn() ? 0 : 1);
	// Draws from the stored option again, so the window shows what was really saved.
	UpdateAlarmOnOff();
}
