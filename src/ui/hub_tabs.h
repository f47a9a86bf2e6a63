#pragma once

#include "foundation/enum.h"

#include <string>

ENUM(ePvPMenu, Dungeon, PvP, GuildBattle, SingleWorldBoss, SingleRaid, Max)

// The tabs of the battle modes' page, `PvPUI`. A feature offers the content of its own by the name of a layout, which
// is made when the page is first opened, and shown and hidden with its tab:
//
//     static const bool offered = HubTabs::Offer(ePvPMenu::GuildBattle, "GuildBattleMenu");
class HubTabs {
public:
	static bool Offer(ePvPMenu menu, std::string layout);

protected:
	static const std::string& GetLayout(ePvPMenu menu); // empty without one
};
