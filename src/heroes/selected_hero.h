#pragma once

#include "engine/game.h"
#include "heroes/user_character_info.h"

// The hero that the player chose last: the hero window shows it, and it has a ring in battle.
struct SelectedHero {
	static SelectedHero& Current() { return Game::Current().Slot<SelectedHero>(); }

	void Select(UserCharacterInfo* chosen) {
		hero = chosen;
		changed();
	}

	Ref<UserCharacterInfo> hero;
	Signal<> changed;
};
