/*
 * Fills a window about one hero and pauses the fight, if there is one to pause. `Show` keeps the
 * hero first, because the lists for skills, equipment and talismans all read him from there, also
 * later when the player changes the tab. Soul equipment and talismans share one scroll view, so
 * `ShowTab` empties it before it fills it again. The chosen tab is stored and opens first the next
 * time.
 */
#include "battle/screens/show_hero_info.h"

#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "engine/preferences.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "heroes/skill_data.h"
#include "heroes/user_character_data.h"
#include "ui/doors/heroes.h"

static const auto showHeroInfo = WindowOf<ShowHeroInfo>(Open::ShowHeroInfo).Sample([] {
	Open::ShowHeroInfo(nullptr, Mine<UserCharacterData>().GetHeadHero());
});

// Under which the player's choice of the tab is kept, for all such windows.
static std::string KeyOfTab() {
	return Util::GetServerKey("ShowUserInfoSoulEquipmentAndTalismanTab");
}

void ShowHeroInfo::Show(const Ref<UserCharacterInfo>& shown) {
	// Has to come before the lists are filled, since they take everything from `hero`.
	hero = shown;
	if (StageControl* const control = GameFlow::Current().control)
		control->SetPause(true);

	characterInfoItem->SetHero(*hero);
	silverLevel->SetText(Format("{0} Lv", ExtensionMethods::ToAbbFormat(hero->silverLevel)));
	// Level 0 leaves the label empty; level 3 reads "+3".
	reinforceLevel->SetText(hero->reinforceLevel > 0 ? '+' + ExtensionMethods::ToAbbFormat(hero->reinforceLevel) : "");
	buffList->Init(*hero);
	AddSkill();

	// Whatever else is stored, or nothing at all, leads to soul equipment, so the index is one of
	// the two tabs.
	const int tab = Preferences::GetInt(KeyOfTab()) == Talismans ? Talismans : SoulEquipment;
	soulEquipmentAndTalismanTabControl->Init(this, 0);
	soulEquipmentAndTalismanTabControl->SetLabel(SoulEquipment, Locale::Text("영혼 장비"));
	soulEquipmentAndTalismanTabControl->SetLabel(Talismans, Locale::Text("부적"));
	soulEquipmentAndTalismanTabControl->SetActiveTab(tab);
	ShowTab(tab);

	// While the guide's mission is to place a hero, its arrow is asked for at the close button,
	// which leads the player back.
	GuideState& guide = GuideState::Current();
	if (guide.currentMission == eMissionID::PlacingHero)
		guide.arrowAsked(closeButton.Get());
}

void ShowHeroInfo::AddSkill() {
	heroSkillItemList.Show(skillScrollView->GetNode(), hero->GetDisplaySkillList(false),
	                       [this](ShowUseInfoSkillItem& cell, SkillData* skill) {
		                       cell.Forget();
		                       // The skill is asked of the cell at the time of the tap, so the
		                       // handler need not hold a pointer to it.
		                       cell.Clicked().Connect(
		                           this, [this](SkillItem& item) { Open::SkillInfo(this, item.GetSkill(), false); });
		                       cell.Init(*skill);
	                       });
	skillScrollView->ToStart();
}

void ShowHeroInfo::AddSoulEquipment() {
	std::vector<SoulItemInfo> items;
	// Goes through the slots by name and uses each value as an index. The size check keeps slots
	// out for which this hero's list has no place; slots with nothing in them are skipped too.
	for (const EnumNames::Entry& slot : NamesOf(eSoulItemEquipSlotType()).Entries())
		if (size_t(slot.value) < hero->soulItemList.size())
			if (const SoulItemInfoClass* const worn = hero->GetSoulItem(eSoulItemEquipSlotType(slot.value)))
				items.emplace_back(eSoulItemEquipSlotType(slot.value), *worn);
	heroSoulEquipmentItemList.Show(
	    equipmentScrollView->GetNode(), items,
	    [](ShowUseInfoSoulEquipmentItem& cell, const SoulItemInfo& item) { cell.Init(item); });
}

void ShowHeroInfo::AddTalisman() {
	std::vector<ItemInfo*> items;
	// Empty places are left out. The list gets plain pointers to items that the hero's places
	// hold, and `hero` keeps him for the window.
	for (const UserCharacterInfo::ItemPlace& place : hero->GetActiveSlotTalismanItemList())
		if (place)
			items.push_back(place.get());
	heroTalismanItemList.Show(equipmentScrollView->GetNode(), items,
	                          [](Item& cell, ItemInfo* item) { cell.SetItem(*item); });
}

void ShowHeroInfo::ShowTab(int tab) {
	// Both lists are cleared whichever tab comes, or the cells of the other tab would stay in the
	// shared scroll view.
	heroSoulEquipmentItemList.Clear();
	heroTalismanItemList.Clear();
	if (tab == SoulEquipment)
		AddSoulEquipment();
	else
		AddTalisman();
	equipmentScrollView->ToStart();
	// One of the two lists has just been cleared and not filled, so the sum is the number of cells
	// in the open tab.
	const bool empty = heroSoulEquipmentItemList.size() + heroTalismanItemList.size() == 0;
	emptyInfo->SetActive(empty);
	emptyInfo->SetText(
	    Locale::Text(tab == SoulEquipment ? "착용 중인 영혼의 장비가 없습니다." : "장착된 부적이 없습니다."));
}

void ShowHeroInfo::OnChangedTab(int, int tabIndex) {
	Preferences::SetInt(KeyOfTab(), tabIndex);
	ShowTab(tabIndex);
}
