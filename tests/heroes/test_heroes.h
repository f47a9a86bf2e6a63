/*
 * Gives tests short access to heroes and cards of the player from PlayerTest; both helpers
 * dereference, so the unit must exist.
 */
#pragma once

#include "heroes/card_data.h"
#include "heroes/user_character_data.h"
#include "tests/data/test_player.h"

// A new player's heroes and their cards.
struct HeroTest : PlayerTest {
	UserCharacterInfo& Hero(eUnitID unitID) { return *heroes.GetHero(unitID); }
	iCardInfo& Card(eUnitID unitID) { return *heroCards.GetCard(int32_t(unitID)); }

	UserCharacterData& heroes = player.Get<UserCharacterData>();
	HeroCardData& heroCards = player.Get<HeroCardData>();
};
