/*
 * Shows a hero at the place read from his position[0]. Init fixes the place; SetHero swaps the
 * hero but keeps the place and its title.
 */
#include "heroes/screens/hero_position_item.h"

#include "foundation/locale.h"
#include "heroes/user_character_info.h"
#include "ui/doors/heroes.h"

void HeroPositionItem::Init(UserCharacterInfo& shown) {
	// Must precede SetHero, which picks the title by it.
	position = shown.position[0];
	SetShowActiveEffect(false);
	SetHero(shown);
}

void HeroPositionItem::SetHero(UserCharacterInfo& shown) {
	constexpr std::pair<eUnitPosition, const char*> titles[] = {{eUnitPosition::B, "선봉장"},
	                                                            {eUnitPosition::D, "궁수"},
	                                                            {eUnitPosition::F, "마법사"},
	                                                            {eUnitPosition::H, "치료사"}};
	hero = &shown;
	face->Show(shown);
	for (const auto& [place, name] : titles)
		if (place == position)
			title->SetText(Locale::Text(name));
}

void HeroPositionItem::DoApply() {
	// Only here does the hero shown take the place; SetHero leaves his position alone.
	hero->position[0] = position;
}

void HeroPositionItem::OnClick_Item() {
	if (clicked.HasHandlers())
		clicked(*this);
	else if (hero)
		Open::HeroInfo(nullptr, hero);
}
