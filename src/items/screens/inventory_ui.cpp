/*
 * Shows the player's bag as a grid of cells and leads to the windows that work on it. Signals
 * about items change single cells where that is possible, and otherwise mark the grid as stale, to
 * be built again by JustShow. Changes to gear only set a flag, which Step turns into one signal
 * for the marks on the heroes. A tapped item hides the main panel and opens in full, while the bag
 * itself stays active behind it. Windows opened from here report back through OnResult, which
 * refreshes what they may have changed.
 */
#include "items/screens/inventory_ui.h"

#include "data/boosts.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "data/server_prefab_data.h"
#include "data/signals.h"
#include "foundation/locale.h"
#include "heroes/user_character_data.h"
#include "items/inventory_manager.h"
#include "items/screens/character_inventory_ui.h"
#include "items/screens/detail_item_info.h"
#include "items/user_rune_inventory_data.h"
#include "ui/asset_ui.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/dialogs.h"
#include "ui/fitting.h"
#include "ui/one_by_one.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

namespace {

const bool offered = MainMenu::Offer(eMainManu::Inventory, []() -> iMenu& { return InventoryUI::Instance(); });
const bool joins = GameFlow::Add("InventoryUI", [](GameFlow& flow) {
	// Connected here and not in Made, so the mark on the main menu does not depend on the bag
	// having been built.
	flow.inited.Connect(Game::Current().Root(), [] {
		MainMenu& menu = MainMenu::Instance();
		PlayerSignals::Current().dropLost.Connect(&menu, [&menu] { menu.SetShowNew(eMainManu::Inventory, true); });
	});
});

} // namespace

// An option reads -1 while nothing is stored for it, so a 0 that the player chose survives. Made
// ends hidden; the bag appears with Show.
void InventoryUI::Made() {
	// Until the player decides, the heroes show themselves together with the bag and with each piece of equipment.
	for (const char* option : {"ShowHeroInventoryWhenOpenBag", "ShowHeroInventory"})
		if (ServerPrefabData::GetInt(option, -1) == -1)
			ServerPrefabData::SetInt(option, 1);

	for (size_t i = 0; i < runeSlotFrame.size(); i++)
		runeSlotFrame[i]->Init(std::to_string(i + 1));
	LocaleManager::Instance().Add(this);

	PlayerSignals& signals = PlayerSignals::Current();
	signals.itemAdded.Connect(this, &InventoryUI::OnAdded);
	signals.itemChanged.Connect(this, &InventoryUI::OnChanged);
	signals.itemRemoved.Connect(this, &InventoryUI::OnRemoved);
	signals.itemsSorted.Connect(this, &InventoryUI::OnSorted);
	signals.runesChanged.Connect(this, &InventoryUI::UpdateSlotButton);
	gearChanged.Connect(this, &InventoryUI::CheckExistNewEquip);
	GuideState::Current().changed.Connect(this, [this] { ShowQuestArrow(); });
	UIManager::Instance().ScreenSizeChangeEvent.Connect(this, &InventoryUI::UpdatePanelSize);
	// CheckExistNewEquip animates the icon only when it was hidden before.
	newIcon->SetActive(false);
	CharacterInventoryUI::Instance(); // which opens with the bag
	Hide();
}

void InventoryUI::DoUpdateLocale() {
	Util::ShareByWords(*menu);
}

// The argument is ignored: whether the grid is built again depends on isStale alone.
void InventoryUI::Show(bool) {
	SetActive(true);
	Util::ShareByWords(*menu);
	AssetUI::Instance().bar->ClearAddedAsset();
	AssetUI::Instance().bar->AddAsset({eAssetType::DungeonTicket, eAssetType::PvPTicket, eAssetType::Silver});
	JustShow(true);
	UpdateSlotButton();
	UpdateAutoExtract();
	isGearStale = true;
	ShowQuestArrow();
}

// Cells are built again only if they are stale, so coming back from one item is cheap. Without
// resetView the player finds the grid scrolled as it was.
void InventoryUI::JustShow(bool resetView) {
	main->SetActive(true);
	UpdatePanelSize();
	if (isStale)
		ShowItemSlot();
	if (resetView)
		scrollView->ToStart();
}

// It ends where the bottom bar begins, which stands higher on some phones.
void InventoryUI::UpdatePanelSize() {
	main->layout.bottom = DefaultUIManager::Instance().commonContentFrame->layout.bottom;
	main->Invalidate();
}

void InventoryUI::Step() {
	// Comes before the gear check, because OnHeroesShown sets isGearStale and the marks then
	// follow in the same frame.
	if (const bool shown = UIManager::Instance().characterInventoryShown; shown != heroesShown)
		OnHeroesShown(shown);
	// The flag is cleared before the handlers run, so one that sets it again is served in the next
	// frame. However many items changed, the signal fires once.
	if (std::exchange(isGearStale, false))
		gearChanged();
	// The boost is polled, at 60 frames a second twice a second, so the effect follows it even
	// when no window has closed.
	if (FrameNumber() % 30 == 0)
		UpdateAutoExtract();
}

// -- the items

// A loaded bag can hold more than there is room for.
void InventoryUI::ShowItemSlot() {
	isStale = false;
	std::vector<ItemInfo*> places;
	for (const std::unique_ptr<ItemInfo>& item : Mine<InventoryManager>().GetItemDataList())
		places.push_back(item.get());
	// With 12 items and 40 slots this adds 28 null places, which become empty cells; with 43 items
	// and 40 slots there are 43 places, and no item is cut off.
	places.resize(std::max(places.size(), size_t(Mine<InventoryManager>().GetAllSlotCount())));
	slotList.Show(grid.Get(), places, [this](Item& cell, ItemInfo* item) {
		// Drops the tap handler and the item of the last filling before new ones come.
		cell.Forget();
		if (item)
			cell.SetItem(*item);
		// The item is looked up at the tap and not captured, since OnAdded and OnRemoved change
		// what a cell holds without connecting it again.
		cell.clicked.Connect(this, [this](Item& tapped) {
			if (ItemInfo* const chosen = tapped.GetItem())
				ShowItemInfo(*chosen);
		});
	});
	CheckExpandButton();
}

// Null finds the first empty cell, which OnAdded relies on; for an item without a cell the answer
// is null.
Item* InventoryUI::FindCell(const ItemInfo* item) const {
	for (size_t i = 0; i < slotList.size(); i++)
		if (slotList[i].GetItem() == item)
			return &slotList[i];
	return nullptr;
}

static bool IsGear(const ItemInfo& item) {
	return item.IsHeroEquipmentItem() || item.IsTalisman();
}

void InventoryUI::OnAdded(const ItemInfo& item) {
	isGearStale |= IsGear(item);
	// A stale grid is left alone, as the rebuild reads the whole bag anyway. When no cell is free,
	// the item likewise waits for the next rebuild.
	Item* const cell = Active() && !isStale ? FindCell(nullptr) : nullptr;
	if (!cell) {
		isStale = true;
		return;
	}
	// The cell hands its item on to ShowItemInfo, which needs it mutable.
	cell->SetItem(const_cast<ItemInfo&>(item));
	cell->PopIn();
}

void InventoryUI::OnChanged(const ItemInfo& item) {
	isGearStale |= IsGear(item);
	if (Item* const cell = FindCell(&item))
		cell->UpdateInfo();
}

// Also runs while the bag is closed, since its cells keep their items. The gap stays where it is
// and does not make the grid stale.
void InventoryUI::OnRemoved(const ItemInfo& item) {
	isGearStale |= IsGear(item);
	if (Item* const cell = FindCell(&item))
		cell->SetEmpty();
}

void InventoryUI::OnSorted() {
	isStale = true;
	// Asks for the main panel and not the whole bag: behind an item shown in full the rebuild can
	// wait for JustShow.
	if (main->Active())
		ShowItemSlot();
}

void InventoryUI::ShowItemInfo(ItemInfo& item) {
	// Only the panel is hidden. The bag stays active, so Step goes on and new items still find
	// their cells.
	main->SetActive(false);
	DetailItemInfo::Instance().Show(item);
}

void InventoryUI::CheckExpandButton() {
	expandInventoryButton->SetActive(Mine<InventoryManager>().CanExpand());
	amountForAddInventorySlot->SetText(std::to_string(MyPlayer().GetAmountForExpandInventorySlot()));
}

// Only asks; the row is added in OnResult once the player confirms.
void InventoryUI::OnClick_InventoryRowExpand() {
	if (Util::TellOutcome(GuideState::Current().completedAllMission ? eOutcome::Done : eOutcome::AllMissionsFirst,
	                      eToastType::CenterMessage))
		Open::NeedAssetQuestion(this, eAssetType::Jewel, MyPlayer().GetAmountForExpandInventorySlot(),
		                        Locale::Text("인벤토리 슬롯 확장"), Locale::Text("인벤토리 슬롯을 확장할까요?"),
		                        Locale::Text("취소"), Locale::Text("슬롯 확장"));
}

// -- the buttons

void InventoryUI::OpenGated(eMessageBoxType window) {
	if (GuideState::Current().completedAllMission)
		Open(window);
	else
		Util::TellOutcome(eOutcome::AllMissionsFirst, eToastType::CenterMessage);
}

void InventoryUI::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	// The expansion is the only question of this type that the bag opens, so the type is enough to
	// tell what was confirmed.
	if (type == eMessageBoxType::NeedAssetQuestion && result == eMessageBoxResult::Confirm) {
		Mine<InventoryManager>().AddRow();
		// The new row needs empty cells before the view can scroll down to it.
		ShowItemSlot();
		scrollView->ToEnd();
	}
	// The alarms of the heroes may be set differently now, so their marks are looked at again.
	if (type == eMessageBoxType::SettingHeroInventory)
		isGearStale = true;
	UpdateAutoExtract();
	ShowQuestArrow();
}

void InventoryUI::UpdateAutoExtract() {
	const Boosts* const boosts = MyPlayer().Find<Boosts>();
	autoSellEffect->SetActive(boosts && boosts->IsAutoDismantling());
}

void InventoryUI::OnClick_RuneSlot1() {
	Mine<UserRuneInventoryData>().SetActiveRuneSlot(0);
}

// Unlike the first slot, this one stays shut until the beginner's missions are done.
void InventoryUI::OnClick_RuneSlot2() {
	if (GuideState::Current().completedAllMission)
		Mine<UserRuneInventoryData>().SetActiveRuneSlot(1);
	else
		Util::TellOutcome(eOutcome::AllMissionsFirst, eToastType::CenterMessage);
}

void InventoryUI::UpdateSlotButton() {
	const int32_t active = Mine<UserRuneInventoryData>().GetActiveRuneSlot();
	for (size_t i = 0; i < runeSlotFrame.size(); i++)
		runeSlotFrame[i]->SetSelect(int32_t(i) == active);
}

// -- the heroes and their gear

void InventoryUI::OnClick_OpenCharacterInventory() {
	// Does not touch the buttons of the bag; Step notices the change and calls OnHeroesShown.
	CharacterInventoryUI::Instance().ShowOrHide();
}

// What would cover them is out of reach while they are there.
void InventoryUI::OnHeroesShown(bool shown) {
	heroesShown = shown;
	for (const Ref<Button>& button : blockedByHeroes)
		button->SetInteractable(!shown);
	isGearStale = true;
	ShowQuestArrow();
}

// While the heroes are there, each has a mark of his own.
void InventoryUI::CheckExistNewEquip() {
	const auto canWearMore = [](const UserCharacterInfo* hero) {
		return Mine<InventoryManager>().IsExistAutoAllEquipItemForNewIcon(*hero);
	};
	const bool isNew =
	    !heroesShown && std::ranges::any_of(Mine<UserCharacterData>().GetPurchasedCharacterList(true, -1), canWearMore);
	// The old state must be read before SetActive below, or the animation would never play or
	// would play at each check.
	if (isNew && !newIcon->ActiveSelf())
		OneByOne::Play(*characterInventoryMenu, {newIcon});
	newIcon->SetActive(isNew);
}

// Looks for the item or button of the mission first, then falls back on the heroes or the button
// that opens them. While an item is shown in full, the bag points at nothing.
bool InventoryUI::ShowQuestArrow() {
	if (!main->Active())
		return false;
	// Null goes in when the bag lacks the item and comes out when no cell shows it, and both lead
	// to the fallback below.
	const auto cellOf = [this](const ItemInfo* item) -> Node* {
		Item* const cell = item ? FindCell(item) : nullptr;
		if (!cell)
			return nullptr;
		// What the player sees stays where it is.
		const auto corners = cell->Get<Widget>()->Corners();
		// If either corner is out of view, the grid scrolls to the cell's row, which is its index
		// divided by the cells in a row: with 5 to a row, cell 12 would be in row 2, counted from
		// 0.
		if (!scrollView->Covers(corners[0]) || !scrollView->Covers(corners[2]))
			scrollView->ToRow(cell->GetNode()->SiblingIndex() / InventoryManager::DEFAULT_COL_COUNT);
		return cell->GetNode();
	};
	const eMissionID mission = GuideState::Current().currentMission;
	Node* target = nullptr;
	switch (mission) {
	case eMissionID::RuneEquip:
		target = cellOf(Mine<InventoryManager>().GetRune());
		break;
	case eMissionID::ItemExtract:
		target = itemExtractMenu.Get();
		break;
	case eMissionID::ItemReinforce:
		target = cellOf(Mine<InventoryManager>().GetEquipmentItem(eItemQuality::C, eEquipmentType::Weapon, 0));
		break;
	// AutoEquipItem has no target of its own and relies on the fallback.
	default:
		break;
	}
	// A hero may wear the weapon already.
	if (const CharacterInventoryUI& heroes = CharacterInventoryUI::Instance(); !target && heroes.IsShow())
		target = heroes.GetTask();
	else if (!target && (mission == eMissionID::AutoEquipItem || mission == eMissionID::ItemReinforce))
		target = characterInventoryMenu.Get();
	if (target)
		GuideState::Current().arrowAsked(target);
	return target;
}
