/*
 * Runs the store page: three tabs of products, their cells and what a tap on one leads to. ShowTab
 * remembers the tab and rebuilds the cells from the store data, and each cell then refreshes
 * itself while shown. A tap goes from the cell to StoreUI::Take, which chooses between an advert,
 * a free claim and one of the purchase windows. Free and advertised goods come back through
 * ShowGoods, while a purchase window reports to OnResult; both build the list again.
 */
#include "shop/screens/store_ui.h"

#include "data/asset_names.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "data/server_prefab_data.h"
#include "engine/preferences.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "items/item_rewards.h"
#include "shop/ad_vip.h"
#include "shop/store.h"
#include "ui/asset_ui.h"
#include "ui/behaviours.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/items.h"
#include "ui/doors/shop.h"
#include "ui/getting_asset.h"
#include "ui/icons.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/tool_tip.h"
#include "ui/ui_manager.h"

#include <algorithm>

namespace {

const bool offered = MainMenu::Offer(eMainManu::Store, []() -> iMenu& { return StoreUI::Instance(); });

void ShowPictureOfTab(int tab) {
	MainMenu::Instance().ShowMenu(eMainManu::Store, false, false);
	StoreUI::Instance().ShowTab(eStoreType(tab));
}
const bool free = Motifs::Add("StoreFree", &ShowPictureOfTab, int(eStoreType::FreeShop));
const bool honor = Motifs::Add("StoreHonor", &ShowPictureOfTab, int(eStoreType::HonorShop));
const bool jewels = Motifs::Add("StoreJewels", &ShowPictureOfTab, int(eStoreType::JewelShop));

constexpr const char* lastTab = "StoreTabIndex";

// Whether the player wants to hear of a free product.
std::string GetNoticeKey(const StoreInfo& product) {
	// The key is made for the server, so the choice on one server doesn't change another.
	return Util::GetServerUniqueKey(EnumName(product.storeItemID));
}

bool IsNoticed(const StoreInfo& product) {
	// Without a stored choice the default 1 counts as wanting the notice.
	return Preferences::GetInt(GetNoticeKey(product), 1) != 0;
}

bool HasFreeNews() {
	return std::ranges::any_of(Mine<StoreData>().GetItemList(eStoreType::FreeShop),
	                           [](StoreInfo* product) { return IsNoticed(*product) && product->CanUse(); });
}

} // namespace

// -- a product

void StoreItem::Init(StoreInfo& shown, int32_t before) {
	item = &shown;
	// Each cell starts hopping a little after the one before it: the third has two before it and
	// waits 0.5.
	icon->Get<Hop>()->delay = 0.25f * float(before);
	icon->Set(item->GetAtlasForReturn(), item->GetSpriteForReturn());
	Util::SetAssetIcon(item->GetNeedAsset(), *assetIcon);
	// A free product shows its remaining time and a bell in place of a price.
	assetIcon->SetActive(!item->IsFree());
	assetAmount->SetActive(!item->IsFree());
	cashAmount->SetActive(item->IsFree());
	alram->SetActive(item->IsFree());
	UpdateInfo();
}

void StoreItem::UpdateInfo() {
	std::string name = item->GetItemTitle();
	// Only the first ": " is replaced, so "Box: Sword" becomes "Box:" with "Sword" beneath it.
	if (const size_t colon = name.find(": "); colon != std::string::npos)
		name.replace(colon, 2, ":\n"); // what is in a box has a line of its own
	title->SetText(std::move(name));
	// A bell that is switched off stays visible but pale.
	alramBell->color = IsNoticed(*item) ? Color() : Color::FromHex("FFFFFF50");
	ribonContainer->SetActive(item->IsLimitPurchaseCount());
	ribonText->SetText(Format(Locale::Text("{0}회 한정"), item->GetRemainCanPurchaseCount()));
	if (item->IsFree()) {
		const bool canUse = item->CanUse();
		cashAmount->SetText(item->GetRemainTime());
		button->style = item->IsAdvertised() ? "special" : "primary";
		button->SetInteractable(canUse);
		// A free product shines only when it can be taken without an advert. The hopping below
		// follows the shine, so both stop together.
		shine->SetActive(canUse && !item->IsAdvertised());
	} else {
		assetAmount->SetText(ExtensionMethods::ToNumberFormat(item->GetNeedAmount()));
		button->style = "secondary";
		button->SetInteractable(true);
		shine->SetActive(false);
	}
	icon->Get<Hop>()->hops = shine->ActiveSelf();
}

void StoreItem::Step() {
	if (FrameNumber() % 20 == 0)
		UpdateInfo();
}

void StoreItem::OnClick_Item() {
	ToolTip::Instance().Show(icon->GetNode(), item->GetDetail() + item->GetToolTip());
}

void StoreItem::OnClick_Purchase() {
	StoreUI::Instance().Take(*item);
}

void StoreItem::OnClick_Alram() {
	// Stores the opposite of the present choice, as 0 or 1. Bell and tooltip are updated
	// afterwards and so show the new one.
	Preferences::SetInt(GetNoticeKey(*item), !IsNoticed(*item));
	UpdateInfo();
	ToolTip::Instance().Show(alram.Get(), Format("{0}: {1}", Locale::Text("알림"), IsNoticed(*item) ? "ON" : "OFF"));
}

// -- the page

void StoreUI::Join(GameFlow& flow) {
	// Free boxes begin with a full wait, whether somebody looks at them or not.
	flow.firstStage.Fill("StoreData", [] {
		StoreData& store = Mine<StoreData>();
		store.UpdateStoreData();
		// Called for its effect on the product; the returned text is not needed here.
		for (StoreInfo* const product : store.GetItemList(eStoreType::FreeShop))
			product->GetRemainTime();
	});
	flow.inited.Connect(Game::Current().Root(), [] {
		MainMenu::Instance().freeProductReady.Connect(&MainMenu::Instance(),
		                                              [](bool& ready) { ready |= HasFreeNews(); });
	});
}

static const bool joins = GameFlow::Add("StoreUI", &StoreUI::Join);

void StoreUI::Made() {
	LocaleManager::Instance().Add(this);
	UIManager::Instance().ScreenSizeChangeEvent.Connect(this, &StoreUI::UpdatePanelSize);
	tabControl->Init(this, 0);
	for (const auto& [tab, asset] :
	     {std::pair(eStoreType::HonorShop, eAssetType::HonorPoint), {eStoreType::JewelShop, eAssetType::Jewel}}) {
		// The value of the store type is also the position of its tab, here and in ShowTab.
		TabControlItem& item = *tabControl->tabItems.at(size_t(tab));
		item.SetIcon(Util::GetAssetSprite(asset));
		item.SetShowIcon(true);
	}
	// A new account on this device begins with what is free.
	if (ServerPrefabData::GetInt("GuildGiftX", -1) < 0) {
		// A missing entry reads as -1. Writing 1 makes sure that the remembered tab is reset only
		// once.
		ServerPrefabData::SetInt("GuildGiftX", 1);
		Preferences::SetInt(lastTab, 0);
	}
	DoUpdateLocale();
	Hide();
}

void StoreUI::DoUpdateLocale() {
	// The order must match the tabs. Cells already made are refreshed too, since their texts
	// depend on the language.
	const char* const names[] = {"무료", "명예", "보석"};
	for (int tab = 0; tab < 3; tab++)
		tabControl->SetLabel(tab, Locale::Text(names[tab]));
	for (size_t i = 0; i < storeItem.size(); i++)
		storeItem[i].UpdateInfo();
}

void StoreUI::Show(bool) {
	SetActive(true);
	UpdatePanelSize();
	AssetBar& bar = *AssetUI::Instance().bar;
	bar.ClearAddedAsset();
	bar.AddAsset({eAssetType::HonorPoint});
	// The data is renewed before ShowTab builds cells from it. A remembered tab outside the range
	// is brought back into it, so 7 opens tab 2.
	Mine<StoreData>().UpdateStoreData();
	ShowTab(eStoreType(std::clamp(Preferences::GetInt(lastTab), 0, 2)));
}

// It ends where the bottom bar begins, which stands higher on some phones.
void StoreUI::UpdatePanelSize() {
	main->layout.bottom = DefaultUIManager::Instance().commonContentFrame->layout.bottom;
	main->Invalidate();
}

void StoreUI::ShowTab(eStoreType tab) {
	currentTab = tab;
	Preferences::SetInt(lastTab, int32_t(tab));
	tabControl->SetActiveTab(int(tab));
	// The VIP part needs both the free tab and VIP data.
	adVipContent->SetActive(tab == eStoreType::FreeShop && Mine<ADVIP>().GetVIPData());
	UpdateNew();
	UpdateItems();
	panel->ToStart();
}

void StoreUI::OnChangedTab(int, int tabIndex) {
	ShowTab(eStoreType(tabIndex));
}

void StoreUI::UpdateItems() {
	std::vector<StoreInfo*> products = Mine<StoreData>().GetItemList(currentTab);
	// Works on a copy of the list, so products that can't be bought vanish from the page but stay
	// in the store data.
	std::erase_if(products, [](const StoreInfo* product) { return !product->CanPurchase(); });
	int32_t before = 0;
	// The running number gives each cell its place in the line of hops.
	storeItem.Show(grid.Get(), products, [&](StoreItem& cell, StoreInfo* product) { cell.Init(*product, before++); });
}

void StoreUI::UpdateNew() {
	// No mark while the free tab is open, as the player already sees the products there.
	tabControl->tabItems.front()->SetShowNew(currentTab != eStoreType::FreeShop && HasFreeNews());
}

void StoreUI::Step() {
	if (FrameNumber() % 60 == 0)
		UpdateNew();
}

// -- what a tap on a product does

void StoreUI::Take(StoreInfo& product) {
	// Comes before the test for free, because an advertised product can be free as well and must
	// not be given without its advert.
	if (product.IsAdvertised()) {
		// Remembered until DoRewardForAD, which is told no product.
		advertised = &product;
		ADPlace::Current().Show(*this);
	} else if (product.IsFree()) {
		// The product is held by reference and must live until the answer comes; the page itself
		// may be gone by then.
		Store::Claim(MyPlayer(), product, [page = Ref(this), &product](const Outcome& outcome, const auto& given) {
			if (page && Util::TellOutcome(outcome))
				page->ShowGoods(product, given);
		});
	} else if (product.GetReturnAsset() == eAssetType::RandomBox) {
		Open::PurchaseRandomItem(this, &product);
	} else if (Store::GetMaxCount(product) > 1) {
		Open::PurchaseAsset(this, &product);
	} else {
		Open::PurchaseConfirm(this, &product);
	}
}

void StoreUI::ShowGoods(const StoreInfo& product, const std::vector<AssetInfoClass>& given) {
	// Comes first, so that the list behind the reward already lacks a product that is used up.
	UpdateItems();
	std::vector<ItemInfo> items;
	for (const AssetInfoClass& reward : given)
		if (const std::optional<ItemInfo> item = Util::ToItem(reward); item && reward.assetType == eAssetType::Item)
			items.push_back(*item);
	// A random box must have yielded at least one item, as at() throws otherwise. Other goods with
	// items open the material window, and those without go to the general reward window.
	if (product.GetReturnAsset() == eAssetType::RandomBox)
		Open::RandomBoxOpen(nullptr, items.at(0), true);
	else if (!items.empty())
		Open::RandomMaterialBoxOpen(nullptr, items);
	else
		GettingAsset::Instance().Show({}, false, given);
}

void StoreUI::DoRewardForAD() {
	// The product is paid out first, and the goods are shown only if that worked.
	if (advertised && Util::TellOutcome(Store::PayAdvert(MyPlayer(), *advertised)))
		ShowGoods(*advertised, {advertised->GetReturnAssetInfo()});
}

// What has reached its limit goes.
void StoreUI::OnResult(eMessageBoxType, eMessageBoxResult result, Node*) {
	// A cancelled purchase changes nothing in the list.
	if (result == eMessageBoxResult::Confirm)
		UpdateItems();
}
