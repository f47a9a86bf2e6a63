/*
 * Registers the hero window, with a sample that opens it on one of the player's own heroes.
 */
#include "heroes/screens/hero_info.h"

#include "data/my_player.h"
#include "heroes/user_character_data.h"
#include "ui/doors/heroes.h"
#include "ui/window_entry.h"

static const auto heroInfo = WindowOf<HeroInfo>(Open::HeroInfo).Sample([] {
	Open::HeroInfo(nullptr, Mine<UserCharacterData>().GetHero(eUnitID::NewPaladin4));
});
