/*
 * Fills a card with a hero's face, levels and stars. Init comes first, as UpdateInfo reads the
 * stored hero.
 */
#include "heroes/screens/hero_card_item.h"

#include "heroes/user_character_info.h"

void HeroCardItem::Init(UserCharacterInfo& shown) {
	hero = &shown;
	face->Show(shown);
	SetShowSelectedEffect(false);
	UpdateInfo();
}

void HeroCardItem::UpdateInfo() {
	Util::ShowLevels(*hero, *level, *reinforce);
	stars->SetGrade(hero->grade);
}
