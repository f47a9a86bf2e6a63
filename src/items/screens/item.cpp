/*
 * Paints one cell, which holds an item, a currency or nothing. The item is either borrowed from
 * its owner or kept in the cell's own copy, and the rest of the code reads both through the same
 * pointer. UpdateInfo paints the item and ShowMarks the extras, which must also be cleared when a
 * cell changes its use. A tap goes to the listeners, or without them to a tooltip.
 */
#include "items/screens/item.h"

#include "data/asset_names.h"
#include "data/job_names.h"
#include "data/qualities.h"
#include "engine/layouts.h"
#include "items/item_abilities.h"
#include "items/item_names.h"
#include "items/item_tooltip.h"
#include "ui/icons.h"
#include "ui/one_by_one.h"
#include "ui/tool_tip.h"

// Does not reset own, because the other overload passes in that very copy. The cell does not copy
// the item here, so later changes to it show after UpdateInfo.
void Item::SetItem(ItemInfo& shown) {
	itemInfo = &shown;
	assetType = eAssetType::Item;
	slot->SetActive(true);
	emptyIcon->SetActive(false);
	UpdateInfo();
}

void Item::SetItem(ItemInfo&& shown) {
	SetItem(own.emplace(std::move(shown)));
}

void Item::SetAsset(eAssetType type) {
	// Must come first, since it sets the asset type back to Item.
	SetEmpty();
	assetType = type;
	slot->SetActive(true);
	// Null switches off the marks that an earlier item may have left.
	ShowMarks(nullptr);
	quality->SetName("item_c");
	Util::SetAssetIcon(type, *icon);
	number->SetText("");
}

void Item::SetEmpty(std::string belongs) {
	itemInfo = nullptr;
	own.reset();
	assetType = eAssetType::Item;
	slot->SetActive(false);
	// Asked before the text is moved away in the next line.
	emptyIcon->SetActive(!belongs.empty());
	emptyIcon->SetName(std::move(belongs));
	SetShowRemoveIcon(false);
}

void Item::UpdateInfo() {
	if (!itemInfo)
		return;
	const ItemInfo& item = *itemInfo;
	quality->SetName(Util::GetItemGround(item.itemQuality));
	icon->Set(Util::GetAtlas(item), Util::GetSprite(item));
	// Gear at level 3 shows "+3" and at level 0 nothing; other items show their count only if they
	// can stack.
	const int32_t level = item.GetTotalReinforceLevel(true);
	if (item.IsEquipmentItem())
		number->SetText(level > 0 ? "+" + std::to_string(level) : "");
	else
		number->SetText(item.row->CanStack() ? Util::GetCountText(item.itemCount) : "");
	ShowMarks(&item);
}

// What only some items have.
void Item::ShowMarks(const ItemInfo* item) {
	lockItem->SetActive(item && item->itemLock);
	rating->SetText(item && item->IsJewel() ? item->GetStatAllRatingString() : "");

	const ItemInfo* const gem = item && item->HasSocketItem() ? item->GetSocketItem() : nullptr;
	socketContainer->SetActive(item && item->HasSocket());
	socketIcon->SetActive(gem);
	if (gem)
		socketIcon->Set(Util::GetAtlas(*gem), Util::GetTransparentSprite(*gem));
	socketReinforce->SetText(gem && showsGemLevel && gem->reinforceLevel > 0 ? "+" + std::to_string(gem->reinforceLevel)
	                                                                         : "");

	// Max stands for no job, and hides the job mark.
	const eUnitJob job =
	    item && item->IsTalisman() ? Util::GetTalismanExclusiveJob(item->itemSpecialAbility) : eUnitJob::Max;
	classContainer->SetActive(job != eUnitJob::Max);
	classIcon->Set("uiIcon", Util::GetJobIcon(job));
}

void Item::PopIn() {
	OneByOne::Play(*GetNode(), {slot});
}

// Lasts until the next UpdateInfo, which writes the item's own number again.
void Item::SetItemCount(int64_t count) {
	number->SetText(Util::GetCountText(count));
}

void Item::SetEnable(bool enable) {
	icon->color = enable ? Color() : Color::FromHex("4B4B4B");
}

void Item::SetShowRemoveIcon(bool show) {
	// The mark is loaded at its first use. It hangs beside the slot and not in it, so hiding the
	// slot leaves it visible and SetEmpty has to hide it.
	if (!removeIcon && show) {
		removeIcon = Layouts::Load("parts/RemoveMark", slot->Parent());
		removeIcon->Get<Button>()->clicked.Connect(this, &Item::OnClick_Empty);
	}
	if (removeIcon)
		removeIcon->SetActive(show);
}

void Item::OnClick_Item() {
	if (clicked.HasHandlers())
		clicked(*this);
	else
		Explain();
}

void Item::Explain() {
	if (itemInfo)
		ToolTip::Instance().Show(icon->GetNode(), Util::GetItemToolTip(*itemInfo));
	else if (assetType != eAssetType::Item)
		ToolTip::Instance().Show(icon->GetNode(), Util::GetAssetString(assetType));
}

void Item::OnClick_Empty() {
	// Listeners find the cell already empty, so GetItem gives them null.
	SetEmpty();
	removed(*this);
}

void Item::Forget() {
	clicked.DisconnectAll();
	removed.DisconnectAll();
	// SetEmpty leaves the colour alone, so a darkened icon would stay dark for the next item.
	SetEnable(true);
	SetEmpty();
}
