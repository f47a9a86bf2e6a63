#include "heroes/screens/hero_info.h"

#include "data/data_manager.h"
#include "heroes/user_character_data.h"
#include "ui/doors/heroes.h"
#include "ui/window_entry.h"

static const auto heroInfo = WindowOf<HeroInfo>(Open::HeroInfo).Sample([] {
	Open::HeroInfo(nullptr, DataManager::Instance().userData->Get<UserCharacterData>().GetHero(eUnitID::NewPaladin4));
});
