#pragma once

#include "engine/game.h"
#include "heroes/user_character_info.h"

// The hero whose gear lies open beside the bag. The hero window writes it; the bag and the page of an item follow.
struct OpenGear {
	static OpenGear& Current() { return Game::Current().Slot<OpenGear>(); }

	Ref<UserCharacterInfo> hero; // nothing while the window is closed
	bool talismans = false;      // they show instead of his equipment
	Signal<> changed;            // another hero, the other side, opened or closed
	Signal<bool> asked;          // to open at his equipment, or at his talismans
};
