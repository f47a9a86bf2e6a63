/*
 * Keeps one hero, held in OpenGear, in step across the list, the set tabs, the arrows and the
 * marks. A pick from the list, an arrow, a swipe or a change of set ends in SetHero, which stores
 * him first, redraws from there and then fires changed for other pages. Signals about runes,
 * artifacts, stamina or gear set isStale instead, and the next Step redraws him once however many
 * came. Show must activate the panel before it fills it, because UpdateMarks and part of
 * SetInvenMode do nothing while it is hidden.
 */
#include "items/screens/character_inventory_ui.h"

#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/server_prefab_data.h"
#include "data/signals.h"
#include "engine/camera.h"
#include "foundation/format.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "heroes/open_gear.h"
#include "heroes/user_character_data.h"
#include "heroes/wardrobe.h"
#include "items/screens/detail_item_info.h"
#include "items/screens/inventory_ui.h"
#include "ui/device_manager.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/items.h"
#include "ui/fitting.h"
#include "ui/main_menu.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

namespace {

// The initialiser does the work: Join is registered while statics are set up, before any panel
// exists.
const bool joins = GameFlow::Add("CharacterInventoryUI", &CharacterInventoryUI::Join);

// Show ends in equipment mode, so the switch to talismans has to follow the menu, which may open
// the panel.
void ShowTalismans(int) {
	MainMenu::Instance().ShowMenu(eMainManu::Inventory, true, false);
	CharacterInventoryUI::Instance().SetInvenMode(true);
}

const bool pictured = Motifs::Add("CharacterInventoryTalismans", &ShowTalismans);

// Filling the list and checking it for changes both ask here, so they compare the same selection.
UserCharacterData::HeroList GetListedHeroes() {
	return Mine<UserCharacterData>().GetAllPurchasedCharacterListForCharacterInventoryUI();
}

bool HasAlarm(eOptionType option) {
	return GameOption::GetOptionValue(option) != 0;
}

} // namespace

// -- a hero of the list

void CharacterInventoryItem::Init(UserCharacterInfo& shown) {
	// Stored first, since UpdateNewIcon dereferences it.
	hero = &shown;
	face->Show(shown);
	allocatedFrame->SetActive(shown.IsInFormation(-1) || shown.IsInFormation(int32_t(eFormation::Island)));
	UpdateNewIcon();
}

void CharacterInventoryItem::UpdateNewIcon() {
	newIcon->SetActive(Mine<InventoryManager>().IsExistAutoAllEquipItemForNewIcon(*hero));
}

// -- opening and closing

void CharacterInventoryUI::Join(GameFlow& flow) {
	flow.backKey.Fill("CharacterInventory", [] {
		// Read before Hide, because afterwards IsShow would be false and the key would pass as
		// unused.
		const bool shown = Exists() && Instance().IsShow();
		if (shown)
			Instance().Hide();
		return shown;
	});
}

void CharacterInventoryUI::Made() {
	Util::StayBelowNotch(*shelf);
	characterInfoItem->changesTalismans = true;
	characterInfoItem->itemClicked.Connect(this, [](ItemInfo& item) { InventoryUI::Instance().ShowItemInfo(item); });
	// The tabs are labelled from 1 while sets count from 0: the tab that reads "1" stands for
	// activeSlotIndex 0.
	for (size_t i = 0; i < slotFrame.size(); i++)
		slotFrame[i]->Init(std::to_string(i + 1));
	LocaleManager::Instance().Add(this);

	MainMenu& menus = MainMenu::Instance();
	menus.hiding.Connect(this, [this](eMainManu) { Hide(); });
	menus.shown.Connect(this, [this](eMainManu menu) {
		if (menu == eMainManu::Inventory && ServerPrefabData::GetInt("ShowHeroInventoryWhenOpenBag") != 0)
			Show();
	});
	// Show resets to equipment, so the side that was asked for is set after it.
	OpenGear::Current().asked.Connect(this, [this](bool talismans) {
		if (!IsShow())
			Show();
		SetInvenMode(talismans);
	});
	DeviceSignals::Current().wiped.Connect(this, &CharacterInventoryUI::OnWiped);

	PlayerSignals& signals = PlayerSignals::Current();
	signals.runesChanged.Connect(this, [this] { isStale = true; });
	signals.artifactsChanged.Connect(this, [this] { isStale = true; });
	signals.heroStaminaChanged.Connect(this, [this](const StaminaChange& change) {
		const Ref<UserCharacterInfo>& hero = OpenGear::Current().hero;
		// The |= keeps a mark that is already set; a change of some other hero must not clear it.
		isStale |= hero && hero->unitID == change.hero;
	});
	// The list is refilled just when its heroes or their order differ, since a refill scrolls to
	// the start and picks the first hero again.
	InventoryUI::Instance().gearChanged.Connect(this, [this] {
		isStale = true;
		if (IsShow() && !IsListed(GetListedHeroes()))
			UpdateHeroList();
		UpdateMarks();
	});
	// Plain SetActive, because Hide would also release the pause and clear the hero in OpenGear.
	SetActive(false);
}

void CharacterInventoryUI::Show() {
	SetActive(true);
	UIManager::Instance().characterInventoryShown = true;
	UIManager::Instance().ShowTopRightMenu(false); // it would lie below
	DeviceManager::Instance().SetShowFPS();
	UpdateHeroList();
	SetInvenMode(false);
}

void CharacterInventoryUI::Hide() {
	// The hiding signal of the main menu lands here for any menu. Without this check a closed
	// panel would still unpause the stage and clear the hero.
	if (!IsShow())
		return;
	if (StageControl* const control = GameFlow::Current().control)
		control->SetPause(false);
	SetActive(false);
	UIManager::Instance().characterInventoryShown = false;
	UIManager::Instance().ShowTopRightMenu(GameState::Current().InStages());
	DeviceManager::Instance().SetShowFPS();
	// Cleared before changed fires, so listeners already find no hero; the item page then offers
	// no equipping of unworn gear other than runes.
	OpenGear::Current().hero = nullptr;
	OpenGear::Current().changed();
	if (GuideState::Current().currentMission == eMissionID::None)
		GuideState::Current().arrowAsked(nullptr); // it led the way out
}

void CharacterInventoryUI::ShowOrHide() {
	// Cleared before Show, which ends in PointAtTask; clearing later would wipe an arrow set by
	// that call.
	if (GuideState::Current().currentMission == eMissionID::AutoEquipItem)
		GuideState::Current().arrowAsked(nullptr);
	if (IsShow())
		Hide();
	else
		Show();
}

// Setting the same mode again looks its labels up in the new language. The hero's own texts follow
// with the next Step.
void CharacterInventoryUI::DoUpdateLocale() {
	SetInvenMode(OpenGear::Current().talismans);
	isStale = true;
}

void CharacterInventoryUI::Step() {
	// The mark is cleared before the redraw, so one that is set during UpdateInfo survives until
	// the next Step.
	if (std::exchange(isStale, false))
		characterInfoItem->UpdateInfo();
}

// -- whose gear it is

// The settings of the list have changed, when not.
bool CharacterInventoryUI::IsListed(const std::vector<UserCharacterInfo*>& heroes) const {
	// Sizes come first, so that the index below stays inside heroList. After that the same heroes
	// in another order also count as a change.
	if (heroes.size() != heroList.size())
		return false;
	for (size_t i = 0; i < heroes.size(); i++)
		if (heroes[i] != heroList[i].GetHero())
			return false;
	return true;
}

void CharacterInventoryUI::UpdateHeroList() {
	UserCharacterData::HeroList heroes = GetListedHeroes();
	heroList.Show(characterInventoryList->GetNode(), heroes,
	              [this](CharacterInventoryItem& cell, UserCharacterInfo* hero) {
		              // A reused cell still carries its old connection; without this one tap would
		              // call SetHero several times.
		              cell.Forget();
		              cell.Init(*hero);
		              cell.clicked.Connect(this, [this](CharacterInventoryItem& tapped) { SetHero(tapped.GetHero()); });
	              });
	characterInventoryList->ToStart();
	// The player may have hidden everybody.
	if (heroes.empty())
		heroes = Mine<UserCharacterData>().GetAllPurchasedCharacterListForCharacterInventory(true, false);
	// The first hero is taken whoever was shown before. at throws on an empty list, so the player
	// must own at least one hero by now.
	SetHero(heroes.at(0));
}

// Expects a hero, never null. OpenGear is written first because GetNeighbour and UpdateMarks read
// him from there, and changed comes last, when this panel is already up to date.
void CharacterInventoryUI::SetHero(UserCharacterInfo* shown) {
	OpenGear& gear = OpenGear::Current();
	gear.hero = shown;
	characterInfoItem->SetHero(*shown);
	// He was redrawn just now, so a pending mark would merely repeat the work.
	isStale = false;
	// A hero reached by the arrows may be missing from the list; then no cell is selected.
	for (size_t i = 0; i < heroList.size(); i++)
		heroList[i].SetSelect(heroList[i].GetHero() == shown);
	for (size_t i = 0; i < slotFrame.size(); i++)
		slotFrame[i]->SetSelect(int32_t(i) == shown->activeSlotIndex);
	// The pointer serves as a yes or no: at either end of the row it is null and the arrow goes
	// dead.
	prev->SetInteractable(GetNeighbour(-1));
	next->SetInteractable(GetNeighbour(1));
	// What the hero before wore is none of this one's business.
	if (DetailItemInfo::Exists())
		if (const ItemInfo* const item = DetailItemInfo::Instance().GetItem(); item && item->IsEquipped())
			DetailItemInfo::Instance().Close();
	UpdateMarks();
	gear.changed();
}

// Also those that the list hides.
UserCharacterInfo* CharacterInventoryUI::GetNeighbour(int way) const {
	const UserCharacterData::HeroList heroes =
	    Mine<UserCharacterData>().GetAllPurchasedCharacterListForCharacterInventory(true, true);
	const auto found = std::ranges::find(heroes, OpenGear::Current().hero.Get());
	// Signed, so that a step back from the first hero gives -1 and not a huge number. With three
	// heroes and the last one shown, 2 + 1 = 3 is past the end and yields null. A hero that isn't
	// found is caught by the comparison with end.
	const ptrdiff_t place = found - heroes.begin() + way;
	return found == heroes.end() || place < 0 || place >= ptrdiff_t(heroes.size()) ? nullptr : heroes[size_t(place)];
}

// An open window blocks the change, because OnResult applies its answer to the hero in OpenGear,
// who would then be another one.
void CharacterInventoryUI::ShowNeighbour(int way) {
	if (UserCharacterInfo* const hero = GetNeighbour(way); hero && !MessageBoxManager::Instance().IsActiveMessageBox())
		SetHero(hero);
}

void CharacterInventoryUI::OnWiped(eSwipeDirection direction) {
	if (!IsShow() || direction == eSwipeDirection::Up || direction == eSwipeDirection::Down)
		return;
	// What counts is where the finger went down, not where it ended, turned into world coordinates
	// by the camera of this panel's layer.
	const Vector2 begin = Camera::Of(Layers::Of(*GetNode())).ToWorld(DeviceManager::Instance().lastTouchDownPos);
	const auto isOver = [&](const Widget* list) { return list && list->Covers({begin.x, begin.y}); };
	const Node* const runes = InventoryUI::Instance().GetNode()->FindBelow("runes");
	// A swipe that began on the hero list or on visible runes is left to them.
	if (!isOver(characterInventoryList.Get()) && !(runes && runes->Active() && isOver(runes->Get<Widget>())))
		ShowNeighbour(direction == eSwipeDirection::Right ? 1 : -1);
}

// -- what he wears

void CharacterInventoryUI::ShowSet(int32_t set) {
	UserCharacterInfo* const hero = OpenGear::Current().hero.Get();
	hero->SetActiveSlotIndex(set);
	// Goes through SetHero although the hero is the same, so that tabs, marks and listeners follow
	// the new set.
	SetHero(hero);
}

// The second set waits for the missions; the first has no such condition.
void CharacterInventoryUI::OnClick_Slot2() {
	if (GuideState::Current().completedAllMission)
		ShowSet(1);
	else
		Util::TellOutcome(eOutcome::AllMissionsFirst, eToastType::CenterMessage);
}

void CharacterInventoryUI::OnClick_SwitchInven() {
	if (GuideState::Current().completedAllMission)
		SetInvenMode(!OpenGear::Current().talismans);
	else
		Util::TellOutcome(eOutcome::AllMissionsFirst, eToastType::CenterMessage);
}

void CharacterInventoryUI::SetInvenMode(bool showTalismans) {
	OpenGear& gear = OpenGear::Current();
	gear.talismans = showTalismans;
	characterInfoItem->SetInvenMode(showTalismans);
	// The switch names the side it leads to: while talismans are shown it reads equipment.
	switchButtonLabel->SetText(Locale::Text(showTalismans ? "장비" : "부적"));
	allUnEquipLabel->SetText(Locale::Text(showTalismans ? "초기화" : "장착 해제"));
	autoEquip->SetActive(!showTalismans);
	// The mode and labels above are kept even while hidden, as a change of language gets here with
	// the panel closed.
	if (!IsShow())
		return;
	UpdateMarks();
	InventoryUI::Instance().PointAtTask();
	gear.changed();
}

void CharacterInventoryUI::OnClick_AllUnEquip() {
	// The page may show an item that is about to come off or be deleted.
	if (DetailItemInfo::Exists())
		DetailItemInfo::Instance().Close();
	// Equipment comes off at once. Talismans would be destroyed and the reset costs jewels, so it
	// is just asked here and carried out in OnResult.
	if (!OpenGear::Current().talismans) {
		Util::TellOutcome(Wardrobe::UnEquipAll(*OpenGear::Current().hero), eToastType::NormalMessage);
		return;
	}
	Open::NeedAssetQuestion(
	    this, eAssetType::Jewel, Wardrobe::resetPrice, Locale::Text("부적 슬롯 초기화"),
	    Format(
	        "{0}\r\n\r\n{1}",
	        Locale::Text("부적 슬롯을 초기화 하면 장착 중인 [b]모든 부적이 영구 삭제[/b]되고, 부적 슬롯 색상이 재할당 "
	                     "됩니다."),
	        Locale::Text("그래도 부적 슬롯을 초기화 할까요?")),
	    Locale::Text("취소"), Locale::Text("초기화"));
}

void CharacterInventoryUI::OnClick_AutoEquip() {
	if (DetailItemInfo::Exists())
		DetailItemInfo::Instance().Close();
	const std::vector<SelectItemInfo> better =
	    Mine<InventoryManager>().GetEquipAbleItemInfoList(*OpenGear::Current().hero);
	if (!better.empty())
		Open::AutoEquipItem(this, better);
}

void CharacterInventoryUI::OnClick_Setting() {
	MessageBoxManager::Instance().Show(this, eMessageBoxType::HeroInventorySetting);
}

void CharacterInventoryUI::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	// Hide clears the hero, so he may be gone by the time an answer arrives.
	UserCharacterInfo* const hero = OpenGear::Current().hero.Get();
	if (type == eMessageBoxType::NeedAssetQuestion && result == eMessageBoxResult::Confirm && hero)
		Util::TellOutcome(Wardrobe::ResetTalismans(*hero));
	// Done for any window and any answer, since equipping or settings may have changed what is
	// shown.
	isStale = true;
	UpdateMarks();
	InventoryUI::Instance().PointAtTask();
}

// -- what waits for him

// The switch tells of the other side only.
void CharacterInventoryUI::UpdateMarks() {
	const OpenGear& gear = OpenGear::Current();
	if (!IsShow() || !gear.hero)
		return;
	for (size_t i = 0; i < heroList.size(); i++)
		heroList[i].UpdateNewIcon();
	const bool items = Mine<InventoryManager>().ExistAutoEquipEquipmentItem(*gear.hero);
	const bool talismans = Mine<InventoryManager>().IsExistAutoEquipTalismanItem(*gear.hero);
	autoEquip->SetInteractable(items);
	// With talismans open the mark stands for better equipment, and the other way round. The alarm
	// option silences the mark but leaves the automatic equip button usable.
	switchNewContainer->SetActive(gear.talismans ? items && HasAlarm(eOptionType::AutoEquipEquipmentAlarm)
	                                             : talismans && HasAlarm(eOptionType::AutoEquipTalismanAlarm));
}

Node* CharacterInventoryUI::GetTask() const {
	const GuideState& guide = GuideState::Current();
	switch (guide.currentMission) {
	case eMissionID::AutoEquipItem:
		// SetInvenMode hides the automatic equip button beside talismans, so the way leads over
		// the switch first.
		return OpenGear::Current().talismans ? switchButton.Get() : autoEquip->GetNode();
	case eMissionID::ItemReinforce:
		// Null when he wears no weapon.
		return characterInfoItem->GetWorn(eEquipSlotType::Weapon);
	case eMissionID::None: // the reward waits below
		return guide.completedAllMission ? nullptr : closeButton.Get();
	default:
		return nullptr;
	}
}
