/*
 * Lets the player pick the hero and the lowest quality for automatic forging, and starts or stops
 * that mode. A tapped hero goes to SoulSmithy at once, while the quality is taken from the toggles
 * only after the mode has started. Cancelling stops the mode, even one that was running when the
 * window opened.
 */
#include "mining/screens/setting_auto_product_item.h"

#include "data/my_player.h"
#include "data/qualities.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/selected_hero.h"
#include "heroes/user_character_data.h"
#include "mining/screens/smithy_look.h"
#include "mining/soul_smithy.h"
#include "mining/user_village_data.h"
#include "ui/outcomes.h"
#include "ui/window_entry.h"

static const auto setting = WindowOf<SettingAutoProductItem>(eMessageBoxType::SettingAutoProductItem);

void SettingAutoProductHeroItem::Init(UserCharacterInfo& shown) {
	hero = &shown;
	face->Show(shown);
	SetShowSelectedEffect(false);
}

void SettingAutoProductItem::Made() {
	// The index doubles as the quality, so the toggles and the pictures beside them must stand in
	// the order of eVillageItemQuality.
	for (size_t i = 0; i < toggles.size(); i++) {
		const auto quality = eVillageItemQuality(i);
		const SoulItemInfo item(eSoulItemEquipSlotType::Weapon, quality, 2);
		Util::SetGradeLight(*stage.at(i), *rays.at(i), *glow.at(i), quality);
		sample.at(i)->Set(item.GetAtlas(), item.GetIcon());
	}
}

void SettingAutoProductItem::Show() {
	ShowOptions();
	heroes.Clear();
	heroes.Show(grid.Get(), Mine<UserCharacterData>().GetAllocatedCharacterList(-1),
	            [this](SettingAutoProductHeroItem& cell, UserCharacterInfo* hero) {
		            cell.Init(*hero);
		            cell.chosen.Connect(this, [this, hero] { SetSelectHero(hero); });
	            });
	scrollView->ToStart();
	// A running mode keeps its hero; otherwise the hero selected elsewhere is proposed.
	if (!Mine<SoulSmithy>().IsAutoMode())
		Mine<SoulSmithy>().SetAutoHero(SelectedHero::Current().hero.Get());
	UserCharacterInfo* const hero = Mine<SoulSmithy>().GetAutoHero();
	// If the smithy has no hero, the first in the list is taken, and null is passed on only when
	// the list is empty.
	SetSelectHero(hero || heroes.size() == 0 ? hero : heroes[0].GetHero());
}

// What the smithy cannot forge yet is faint.
void SettingAutoProductItem::ShowOptions() {
	constexpr float faint = 0.5f;
	const int32_t highest = Mine<UserVillageData>().GetSmithyLevel();
	for (size_t i = 0; i < toggles.size(); i++) {
		const auto quality = eVillageItemQuality(i);
		// At smithy level 2 the qualities 0, 1 and 2 can be chosen.
		const bool isOpen = int32_t(i) <= highest;
		toggles[i]->SetInteractable(isOpen);
		toggles[i]->color.a = isOpen ? 1 : faint;
		toggles[i]->Set(quality == Mine<SoulSmithy>().GetLowestShownQuality());
		toggleLabels[i]->SetText(
		    Format(Locale::Text("{0} 이상일 경우"),
		           Format("{0}{1}[-]", Util::GetItemQualityColorCode(quality), Util::GetItemQualityName(quality))));
	}
}

void SettingAutoProductItem::SetSelectHero(UserCharacterInfo* hero) {
	Mine<SoulSmithy>().SetAutoHero(hero);
	// Every cell is set anew, which also clears the mark of the hero chosen before.
	for (size_t i = 0; i < heroes.size(); i++)
		heroes[i].SetShowSelectedEffect(heroes[i].GetHero() == hero);
}

void SettingAutoProductItem::OnClick_Cancel() {
	Mine<SoulSmithy>().StopAutoMode();
	Window::OnClick_Cancel();
}

void SettingAutoProductItem::OnClick_Ok() {
	// If the start is refused, the window stays open and the lowest quality is not changed.
	if (!Util::TellOutcome(Mine<SoulSmithy>().StartAutoMode()))
		return;
	for (size_t i = 0; i < toggles.size(); i++)
		if (toggles[i]->IsOn())
			Mine<SoulSmithy>().SetLowestShownQuality(eVillageItemQuality(i));
	OnClick_Confirm();
}
