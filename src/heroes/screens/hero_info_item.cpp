#include "heroes/screens/hero_info_item.h"

#include "heroes/user_character_info.h"

void HeroInfoItem::Init(UserCharacterInfo& shown) {
	hero = &shown;
	face->Show(shown);
	// Heroes on the island are busy, too.
	allocatedFrame->SetActive(shown.IsInFormation(-1) || shown.IsInFormation(int32_t(eFormation::Island)));
}
