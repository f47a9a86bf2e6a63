/*
 * Shows one item and starts what can be done with it. Show stores the item and draws it, and
 * signals about that same object redraw the page or end it. Buttons either act at once through
 * Workbench or Wardrobe, or open a window whose answer comes back to OnResult, where its type and
 * the item decide what is done. Close ends the page alone, while Leave first closes the windows
 * opened over it, for when the item has gone or moved.
 */
#include "items/screens/detail_item_info.h"

#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/server_prefab_data.h"
#include "data/signals.h"
#include "engine/tween.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/open_gear.h"
#include "heroes/selected_hero.h"
#include "heroes/wardrobe.h"
#include "heroes/workbench.h"
#include "items/item_names.h"
#include "items/item_tooltip.h"
#include "items/item_upgrades.h"
#include "items/screens/inventory_ui.h"
#include "items/screens/item_samples.h"
#include "items/screens/socket_item_select.h"
#include "items/user_rune_inventory_data.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/auction.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/items.h"
#include "ui/icons.h"
#include "ui/main_menu.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

namespace {

const bool joins = GameFlow::Add("DetailItemInfo", &DetailItemInfo::Join);

// The Korean wording is itself what Locale::Text is asked with, so an edit here changes the lookup
// too.
void Tell(std::string_view korean) {
	Toast::Instance().Show(eToastType::BottomMessage, Locale::Text(korean));
}

// Level 3 gives "+3"; 0 gives an empty text, so that no "+0" appears.
std::string Level(int32_t level) {
	return level > 0 ? Format("+{0}", level) : "";
}

} // namespace

void DetailItemInfo::Join(GameFlow& flow) {
	flow.backKey.Fill("ItemDetail", [] {
		const bool shown = Exists() && Instance().IsShow();
		if (shown)
			Instance().Close();
		return shown;
	});
}

void DetailItemInfo::Made() {
	LocaleManager::Instance().Add(this);
	UIManager::Instance().ScreenSizeChangeEvent.Connect(this, &DetailItemInfo::UpdatePanelSize);
	// Just hides the page; unlike Close it leaves the arrow and the bag alone.
	MainMenu::Instance().hiding.Connect(this, [this](eMainManu) { SetActive(false); });
	OpenGear::Current().changed.Connect(this, &DetailItemInfo::UpdateInfo);
	GuideState::Current().changed.Connect(this, &DetailItemInfo::ShowQuestArrow);
	PlayerSignals& signals = PlayerSignals::Current();
	signals.itemChanged.Connect(this, [this](const ItemInfo& changed) {
		// Compared by address, so a change to another item of the same kind redraws nothing.
		if (&changed == item.Get())
			UpdateInfo();
	});
	signals.itemRemoved.Connect(this, [this](const ItemInfo& removed) {
		if (&removed == item.Get())
			Leave();
	});
	SetActive(false);
}

// It ends where the bottom bar begins, which stands higher on some phones.
void DetailItemInfo::UpdatePanelSize() {
	// The value is copied, so it is fetched again whenever the page is shown or the screen changes
	// size.
	window->layout.bottom = DefaultUIManager::Instance().commonContentFrame->layout.bottom;
	window->Invalidate();
}

void DetailItemInfo::Show(ItemInfo& shown) {
	// Item and activity come first, since UpdateInfo and ShowQuestArrow return at once without
	// either.
	item = &shown;
	SetActive(true);
	UpdatePanelSize();
	UpdateInfo();
	scrollView->ToStart();
	ShowQuestArrow();

	// The hero beside it shows where the item belongs.
	OpenGear& gear = OpenGear::Current();
	// For the case that no hero's gear is open: it is opened for an unworn item that the selected
	// hero could wear, if the server setting allows it.
	const UserCharacterInfo* const hero = SelectedHero::Current().hero.Get();
	const bool opens = ServerPrefabData::GetInt("ShowHeroInventory") != 0 && !item->IsEquipped() && hero &&
	                   hero->CanEquipmentItem(*item);
	// With gear open, the other side is asked for when the item belongs there: a talisman looked
	// at beside equipment sends true. Gems and materials switch nothing.
	if (gear.hero ? (item->IsHeroEquipmentItem() || item->IsTalisman()) && gear.talismans != item->IsTalisman() : opens)
		gear.asked(item->IsTalisman());
}

void DetailItemInfo::Close() {
	// Closing a hidden page would take away an arrow that somebody else had asked for.
	if (!IsShow())
		return;
	SetActive(false);
	item = nullptr;
	GuideState::Current().arrowAsked(nullptr);
	InventoryUI::Instance().JustShow(false);
	// After the arrow was cleared, so that one set here stays.
	InventoryUI::Instance().PointAtTask();
}

void DetailItemInfo::Step() {
	// The reference can turn null while the page is open. After an ordinary Close it is null too,
	// but then Leave finds the page hidden and does nothing.
	if (!item)
		Leave();
}

void DetailItemInfo::Leave() {
	using enum eMessageBoxType;
	if (!IsShow())
		return;
	// These windows work on the item of this page and must not outlast it. A new window opened
	// from here belongs in the list too.
	for (const eMessageBoxType opened :
	     {SimpleConfirm, SimpleConfirmToday, SimpleOK, NeedAssetQuestion, ItemShopSetting, ItemShop, ItemUpgradeInfo,
	      ItemReinforce, ItemPromotion, SocketItemSelect, SelectEnchantScroll, SingleItemSell, RecentlyAuctionHouse})
		if (MessageBoxManager::Instance().IsShowInAllMessageBox(opened))
			MessageBoxManager::Instance().Close(opened);
	Close();
}

// -- what it shows

void DetailItemInfo::UpdateInfo() {
	// Signals also arrive while the page is hidden or has no item.
	if (!IsShow() || !item)
		return;
	light->Show(item->itemQuality);
	// The quality is an index into the letters: 0 gives "itemRim_c" and 3 gives "itemRim_s". It
	// has to stay below 4 and in this order.
	qualityFrame->SetName(std::string("itemRim_") + "cbas"[size_t(item->itemQuality)]);
	icon->Set(Util::GetAtlas(*item), Util::GetSprite(*item));
	// The same label carries the level of equipment and the count of anything else.
	reinforce->SetText(item->IsEquipmentItem() ? Level(item->GetTotalReinforceLevel(true))
	                                           : Util::GetCountText(item->itemCount));
	rating->SetText(item->IsJewel() ? item->GetStatAllRatingString() : "");
	ShowGem(item->HasSocketItem() ? item->GetSocketItem() : nullptr);
	const std::string name = Util::GetItemNameBBCode(*item);
	title->SetText(item->row->CanStack() ? Format("{0}({1})", name, Format(Locale::Text("{0}개"), item->itemCount))
	                                     : name);
	ShowContent(Util::GetItemContent(*item));
	// The sockets that a gem fits.
	const std::string note = item->IsJewel() ? "\r\n\r\n" + item->GetTooltip() : "";
	statInfo->SetText(Util::GetItemStatInfo(*item) + note);
	lockIcon->SetName(item->itemLock ? "icon_rock_on1" : "icon_rock_off1");
	ShowButtons();
}

// From the top on; only a long one shrinks.
void DetailItemInfo::ShowContent(const std::string& text) {
	constexpr float line = 28, most = 146; // px
	content->SetText(text);
	// Lines are counted by their breaks: two breaks make 3 × 28 = 84 px, while five would make 168
	// and are held at 146.
	content->layout.height = std::min(most, line * float(1 + std::ranges::count(text, '\n')));
	content->Invalidate();
}

// A null gem means an empty socket or none; whether there is a socket is asked of the item itself.
void DetailItemInfo::ShowGem(const ItemInfo* gem) {
	socketContainer->SetActive(item->HasSocket());
	socketIcon->SetActive(gem);
	if (gem)
		socketIcon->Set(Util::GetAtlas(*gem), Util::GetTransparentSprite(*gem));
	socketReinforce->SetText(gem ? Level(gem->reinforceLevel) : "");
	// An item that can have a socket shows either this button or the next one, and one that can't
	// have any shows neither unless it has a socket already.
	itemSocketCreateButton->SetActive(item->CanHasSocket() && !item->HasSocket());
	itemSocketEquipButton->SetActive(item->HasSocket());
	socketEquipLabel->SetText(Locale::Text(gem ? "장착 보석 해제" : "보석 장착"));
	itemReinforceJewelryButton->SetActive(gem);
	// The gem is tested first, so that null is never dereferenced.
	itemReinforceJewelryButton->SetInteractable(gem && Util::CanReinforce(*gem));
}

// What makes the item better stands at its side, what becomes of it below.
void DetailItemInfo::ShowButtons() {
	// Worn runes are looked up separately, in the player's rune inventory.
	const bool isGear = item->IsEquipmentItem(), isWorn = item->IsEquipped() || IsWornRune();
	grid->SetActive(isGear && !item->IsTalisman());
	buttonUpgradeFrame->SetActive(isGear && !item->IsTalisman());
	itemReinforceButton->SetInteractable(Util::CanReinforce(*item));
	itemPromotionButton->SetActive(!item->IsJewel());
	itemPromotionButton->SetInteractable(Util::CanPromote(*item));
	auctionLogContainer->SetActive(item->IsBindsWhenEquipped());

	button1->SetActive(isGear);
	// What is worn has to come off before it can be sold.
	button1->SetInteractable(!isWorn);
	button3->SetActive(item->IsWeapon());
	// Hidden for gems, which go into sockets instead, and for a worn talisman, which this page
	// does not take off.
	button2->SetActive(!item->IsJewel() && !(item->IsTalisman() && isWorn));
	// The hero matters just for unworn gear. A helmet with no hero open gives false: the button
	// goes dead and the one that explains why appears.
	const bool canUse = !isGear || isWorn || CanEquip();
	button2->SetInteractable(canUse);
	whyNotEquip->SetActive(!canUse);
	button2->style = isGear ? "primary" : "danger";
	// The four wordings follow the branches of OnClick_Button2; change them together.
	button2Label->SetText(Locale::Text(isGear                     ? isWorn ? "장착 해제" : "장착"
	                                   : Util::CanSellItem(*item) ? "분해"
	                                                              : "버리기"));
}

bool DetailItemInfo::IsWornRune() const {
	const auto runes = Mine<UserRuneInventoryData>().GetItemList();
	// The list owns its runes through unique_ptr, so the search compares the bare addresses.
	return std::ranges::find(runes, item.Get(), &std::unique_ptr<ItemInfo>::get) != runes.end();
}

bool DetailItemInfo::CanEquip() const {
	const OpenGear& gear = OpenGear::Current();
	// One return for two cases: a rune needs no hero and gives true, anything else without a hero
	// gives false.
	if (item->IsRune() || !gear.hero)
		return item->IsRune();
	// The side that is open chooses the test, so a talisman is measured as equipment while
	// equipment is shown.
	return gear.talismans ? gear.hero->CanEquipmentTalismanItem(*item) : gear.hero->CanEquipmentItem(*item);
}

void DetailItemInfo::ShowQuestArrow() {
	if (!IsShow() || !item)
		return;
	const eMissionID mission = GuideState::Current().currentMission;
	// Other items leave the arrow where it is.
	if (mission == eMissionID::RuneEquip && item->IsRune())
		GuideState::Current().arrowAsked(button2->GetNode());
	else if (mission == eMissionID::ItemReinforce)
		GuideState::Current().arrowAsked(itemReinforceButton->GetNode());
}

// -- what makes it better

void DetailItemInfo::OpenReinforce(bool gem) {
	// With gem set, the socket must hold one; ShowGem keeps that button dead otherwise. The window
	// gets the carrying item and the flag, not the gem.
	const ItemInfo& target = gem ? *item->GetSocketItem() : *item;
	if (target.GetTotalReinforceLevel(true) < target.GetReinforceMaxLevelForUpgrade())
		Open::ItemReinforce(this, item, gem);
	else // talismans of the hero may fill what is left
		Tell(Util::CanReinforce(target)
		         ? "강화 레벨이 최대치입니다."
		         : "강화 레벨이 최대치입니다.\r\n승급 혹은 합성을 통해 다음 등급으로 업그레이드하세요.");
}

void DetailItemInfo::OnClick_Reinforce() {
	OpenReinforce(false);
}

void DetailItemInfo::OnClick_ReinforceJewelry() {
	OpenReinforce(true);
}

void DetailItemInfo::OnClick_Promote() {
	// The result of TellOutcome is the gate: a refusal is told and the window stays shut.
	if (const Outcome can = Workbench::CanPromote(*item); Util::TellOutcome(can, eToastType::BottomMessage))
		Open::ItemPromotion(this, item);
}

// Just asks. The socket is made in OnResult once the price is confirmed.
void DetailItemInfo::OnClick_CreateSocket() {
	Open::NeedAssetQuestion(
	    this, eAssetType::Jewel, Workbench::socketPrice, Locale::Text("소켓 생성"),
	    Format("{0}\r\n\r\n{1}",
	           Locale::Text("아이템에 소켓을 생성하면 장착 가능한 소켓 보석 아이템을 착용해 아이템의 성능을 더 강화할 "
	                        "수 있습니다."),
	           Locale::Text("해당 아이템에 소켓을 생성할까요?")),
	    Locale::Text("취소"), Locale::Text("소켓 생성"));
}

// Taking a gem out happens at once, while putting one in needs a choice first and ends in
// OnResult.
void DetailItemInfo::OnClick_EquipSocket() {
	if (item->HasSocketItem())
		Util::TellOutcome(Workbench::TakeGem(MyPlayer(), *item), eToastType::CenterMessage);
	else
		Open::SocketItemSelect(this, item);
}

void DetailItemInfo::OnClick_Enchant() {
	Open::SelectEnchantScroll(this, item);
}

void DetailItemInfo::OnClick_UpgradeInfo() {
	// Remembers which question is open, because discarding an item and wearing a talisman also use
	// SimpleConfirm. Here yes means the item itself and cancel means its gem.
	upgradeInfoConfirm = item->HasSocketItem();
	if (upgradeInfoConfirm)
		Open::SimpleConfirm(this, Locale::Text("어떤 아이템의 업그레이드 정보를 볼까요?"), Locale::Text("주 아이템"),
		                    Locale::Text("소켓 보석 아이템"));
	else
		Open::ItemUpgradeInfo(this, *item);
}

void DetailItemInfo::OnClick_AuctionLog() {
	Open::RecentlyAuctionHouse(this, *item);
}

void DetailItemInfo::OnClick_ItemLock() {
	Workbench::SetLock(MyPlayer(), *item, !item->itemLock);
	// It snaps.
	Tween::Run(*lockIcon->GetNode(), Tween::What::Scale, {1.35f, 1.35f, 1}, {1, 1, 1}, 0.15f);
}

// -- what becomes of it

void DetailItemInfo::OnClick_Button1() {
	// A locked item is refused before the sale window opens.
	if (item->itemLock)
		Tell("잠금을 해제해야 판매할 수 있습니다.");
	else
		Open::SingleItemSell(this, item);
}

void DetailItemInfo::OnClick_Button2() {
	// The order matters: runes are settled before IsEquipped is asked, and a talisman gets its
	// warning just when it isn't worn yet.
	if (!item->IsEquipmentItem()) {
		if (Util::CanSellItem(*item))
			Open::SingleItemSell(this, item);
		else
			Open::SimpleConfirm(this, Locale::Text("아이템을 버리면 복구할 수 없습니다.\r\n아이템을 정말 버릴까요?"));
	} else if (item->IsRune()) {
		EquipRune();
	} else if (item->IsEquipped()) {
		DoUnequipItem();
	} else if (item->IsTalisman()) {
		Open::SimpleConfirm(this, Format("{0}\r\n\r\n{1}",
		                                 Locale::Text("부적 아이템은 한 번 장착하면 재사용 할 수 없습니다."),
		                                 Locale::Text("그래도 장착할까요?")));
	} else {
		DoEquipItem();
	}
}

void DetailItemInfo::OnClick_WhyNotEquip() {
	Tell("영웅 인벤에서 이 아이템을 착용할 수 있는 영웅을 선택해 주세요.");
}

void DetailItemInfo::EquipRune() {
	// Read before the call, which changes it; the message needs the former state.
	const bool wasWorn = IsWornRune();
	const Outcome outcome =
	    wasWorn ? Workbench::UnequipRune(MyPlayer(), item.Get()) : Workbench::EquipRune(MyPlayer(), item.Get());
	if (!Util::TellOutcome(outcome, eToastType::BottomMessage))
		return;
	Tell(wasWorn ? "룬을 장착 해제 했습니다." : "룬을 장착 했습니다.");
	Leave();
}

// An item that moves ends this page by itself.
void DetailItemInfo::DoEquipItem() {
	UserCharacterInfo* const hero = OpenGear::Current().hero.Get();
	if (hero && Util::TellOutcome(Wardrobe::Equip(*hero, item.Get()), eToastType::BottomMessage))
		Tell("아이템을 장착 했습니다.");
	InventoryUI::Instance().PointAtTask(); // which may be on the hero now
}

void DetailItemInfo::DoUnequipItem() {
	// Taken from the item and not from OpenGear, so it comes off its real wearer even while
	// another hero is shown. The cast gives null when nobody wears it.
	auto* const hero = dynamic_cast<UserCharacterInfo*>(item->equippedHero.Get());
	if (!hero || !Util::TellOutcome(Wardrobe::UnEquip(*hero, item.Get()), eToastType::BottomMessage))
		return;
	Tell("아이템을 장착 해제 했습니다.");
	Leave();
}

void DetailItemInfo::OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) {
	// The item may have gone while the window was open.
	if (!item)
		return;
	const bool yes = result == eMessageBoxResult::Confirm;
	// The type is tested first, so answers from other windows leave the flag alone. Once read it
	// is cleared even if nothing was chosen, or the next SimpleConfirm would be taken for this
	// question.
	if (type == eMessageBoxType::SimpleConfirm && std::exchange(upgradeInfoConfirm, false)) {
		if (yes)
			Open::ItemUpgradeInfo(this, *item);
		else if (result == eMessageBoxResult::Cancel && item->HasSocketItem())
			Open::ItemUpgradeInfo(this, *item->GetSocketItem());
	} else if (type == eMessageBoxType::SimpleConfirm && yes) {
		// Two questions are left, and the item tells them apart: talismans are asked about
		// wearing, the others about being thrown away.
		if (item->IsTalisman())
			DoEquipItem();
		else
			Mine<InventoryManager>().RemoveItem(item.Get());
	} else if (type == eMessageBoxType::NeedAssetQuestion && yes) {
		Workbench::MakeSocket(MyPlayer(), *item);
	} else if (type == eMessageBoxType::SocketItemSelect && yes) {
		// The choice lives in the window, so it is fetched from there while handling its answer.
		Workbench::SetGem(MyPlayer(), *item, window->Get<SocketItemSelect>()->GetSelectedItem());
	} else if (type == eMessageBoxType::ItemReinforce) {
		// Whatever the answer was, the mission may still need its arrow.
		ShowQuestArrow();
	}
}

// -- pictures

static void ShowDetail(int which) {
	// The numbers in pictures below index this array, so both must keep the same order: 1 is the
	// hat, 4 the material.
	ItemInfo* const shown[] = {
	    &ItemSamples::Weapon(),
	    &ItemSamples::Put(ItemInfo(eItemID::PlateHat, eItemQuality::B), 10),
	    &ItemSamples::Gem(),
	    &ItemSamples::Talisman(),
	    &ItemSamples::Put(ItemInfo(eItemID::DragonTeeth, eItemQuality::B)),
	};
	// The menu comes first, since a menu that hides would take the page with it.
	MainMenu::Instance().ShowMenu(eMainManu::Inventory, false, false);
	InventoryUI::Instance().ShowItemInfo(*shown[which]);
}

static const bool pictures[] = {
    Motifs::Add("DetailItemInfo", &ShowDetail, 0),         Motifs::Add("DetailItemInfoArmor", &ShowDetail, 1),
    Motifs::Add("DetailItemInfoGem", &ShowDetail, 2),      Motifs::Add("DetailItemInfoTalisman", &ShowDetail, 3),
    Motifs::Add("DetailItemInfoMaterial", &ShowDetail, 4),
};
