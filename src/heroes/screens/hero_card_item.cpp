#include "heroes/screens/hero_card_item.h"

#include "foundation/amount_text.h"
#include "heroes/user_character_info.h"

void HeroCardItem::Init(UserCharacterInfo& shown) {
	hero = &shown;
	face->Show(shown);
	SetShowSelectedEffect(false);
	UpdateInfo();
}

void HeroCardItem::UpdateInfo() {
	level->SetText("Lv." + std::to_string(hero->silverLevel));
	reinforce->SetText(hero->reinforceLevel > 0 ? '+' + ExtensionMethods::ToAbbFormat(hero->reinforceLevel) : "");
	stars->SetGrade(hero->grade);
}
