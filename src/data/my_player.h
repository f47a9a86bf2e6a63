#pragma once

#include "data/user_data.h"

// The player on this device, and one of his parts: `Mine<InventoryManager>().GetRune()`. They are there once his data
// is being loaded. Screens ask for them; rules reach their player by their owner.
UserData& MyPlayer();

template<class Part>
Part& Mine() {
	return MyPlayer().Get<Part>();
}

// Calls a part of the player on this device, for the places of the game's course:
//
//     flow.start.Fill("TicketManager", OfPlayer(&TicketManager::Init));
//
// A method of its base needs the part's name: `OfPlayer<ShoesManager>(&ShoesManager::Init)`.
template<class Named = void, class Part, class Result>
auto OfPlayer(Result (Part::*method)()) {
	using Whole = std::conditional_t<std::is_void_v<Named>, Part, Named>;
	return [method] { return (Mine<Whole>().*method)(); };
}
