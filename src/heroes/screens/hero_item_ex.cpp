/*
 * Keeps three buy buttons in step with a hero's reinforce level and the player's rebirth points.
 * Init must supply the hero before a click, since the handlers dereference it; Step alone checks
 * for a missing one. Each click ends in UpdateInfo, whether or not anything was bought.
 */
#include "heroes/screens/hero_item_ex.h"

#include "data/my_player.h"
#include "data/outcome.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/user_character_info.h"
#include "ui/doors/heroes.h"
#include "ui/held_buttons.h"
#include "ui/outcomes.h"

namespace {

constexpr int32_t levelsOfButton[] = {1, 10, 100};

} // namespace

void HeroItemEx::Made() {
	for (const Ref<Button>& one : button)
		one->GetNode()->GetOrAdd<ButtonAutoPress>();
}

void HeroItemEx::Init(UserCharacterInfo& shown) {
	hero = &shown;
	UpdateInfo();
}

bool HeroItemEx::IsAtCap() const {
	return hero->reinforceLevel >= hero->GetLimitReinforceMaxLevel();
}

// Ten levels at once are for those who have more than ten before them.
void HeroItemEx::UpdateInfo() {
	const UserData& player = MyPlayer();
	for (size_t i = 0; i < button.size(); i++) {
		const int32_t levels = levelsOfButton[i];
		if (IsAtCap()) {
			buttonLabel[i]->SetText(
			    hero->IsLastReinforceMaxLevel() ? "MAX" : Locale::Text(i == 0 ? "업그레이드" : "최대 레벨"));
			amount[i]->SetText("-");
			button[i]->SetInteractable(i == 0);
			continue;
		}
		const int64_t price = hero->GetAmountHonorForReinforce(levels);
		buttonLabel[i]->SetText(Format(Locale::Text("+{0} 강화"), levels));
		amount[i]->SetText(ExtensionMethods::ToAbbFormat(price));
		// One level needs only its price, while a larger step must also end below the cap: with a
		// cap of 100, ten levels can be bought at 89 but not at 90.
		button[i]->SetInteractable((levels == 1 || hero->reinforceLevel + levels < hero->GetLimitReinforceMaxLevel()) &&
		                           player.IsEnoughAsset(eAssetType::RebirthPoint, price));
	}
}

void HeroItemEx::Step() {
	if (hero && FrameNumber() % 30 == 0)
		UpdateInfo();
}

void HeroItemEx::DoReinforce(size_t which) {
	if (IsAtCap()) {
		// Otherwise a button still held down would go on pressing behind the new window.
		button[which]->Get<ButtonAutoPress>()->SetRelease();
		Open::MaxReinforceLevelUp(this, hero);
	} else if (Util::TellOutcome(hero->BuyReinforceLevels(levelsOfButton[which]), this)) {
		reinforced();
	}
	UpdateInfo();
}
