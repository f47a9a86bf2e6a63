/*
 * Offers items for one choice, as rows or as tiles. Init takes the items and opens the choice,
 * ShowItems fills the grid in use, and a tap goes through Choose, with a question where needed, to
 * SetSelectItem, which raises the signal. From then on isOpen keeps further taps out until the
 * next Init.
 */
#include "items/screens/select_item_list_view.h"

#include "foundation/format.h"
#include "foundation/locale.h"
#include "ui/doors/dialogs.h"

void SelectItemListView::Init(std::vector<ItemInfo*> items, std::string infoText, bool confirmToSelect) {
	itemList.assign(items.begin(), items.end());
	info->SetText(std::move(infoText));
	info->SetActive(items.empty());
	confirms = confirmToSelect;
	selectedItem = nullptr;
	isOpen = true;
	ShowItems();
}

void SelectItemListView::ShowItems() {
	icon->SetName(showsTiles ? "btn_icon_list_1" : "btn_icon_menu_1");
	// Items that are gone leave empty references, which fill would dereference.
	std::erase_if(itemList, [](const Ref<ItemInfo>& item) { return !item; });
	const auto fill = [this](auto& cell, const Ref<ItemInfo>& item) {
		cell.Forget();
		cell.Init(*item);
		cell.clicked.Connect(this, [this](SelectItemListViewCell& tapped) { Choose(tapped.GetItem()); });
	};
	const std::vector<Ref<ItemInfo>> none;
	grids.at(0)->SetActive(!showsTiles);
	grids.at(1)->SetActive(showsTiles);
	// The grid out of sight gets an empty list, so the items have cells in one grid at a time.
	rows.Show(grids[0].Get(), showsTiles ? none : itemList, fill);
	tiles.Show(grids[1].Get(), showsTiles ? itemList : none, fill);
	scrollView->ToStart();
}

void SelectItemListView::OnClick_ViewType() {
	showsTiles = !showsTiles;
	ShowItems();
}

void SelectItemListView::Choose(ItemInfo* item) {
	if (!item || !isOpen)
		return;
	selectedItem = item;
	// Of the items that bind when equipped, a talisman is always asked about, but another item
	// only while it is not yet bound.
	if (confirms && item->IsBindsWhenEquipped() && (item->IsTalisman() || !item->isBinded))
		Open::SimpleConfirm(
		    this, Format("{0}\r\n\r\n{1}",
		                 Locale::Text(item->IsTalisman()
		                                  ? "한 번 장착하면 재사용 할 수 없습니다."
		                                  : "S급 보석의 경우는 장착 시 귀속되어 경매장에서 거래할 수 없습니다."),
		                 Locale::Text("그래도 장착할까요?")));
	else
		SetSelectItem();
}

void SelectItemListView::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	if (type == eMessageBoxType::SimpleConfirm && result == eMessageBoxResult::Confirm)
		SetSelectItem();
}

void SelectItemListView::SetSelectItem() {
	// The item may have gone while the question was open. The list is then shown without it, and
	// isOpen stays true for another choice.
	if (!selectedItem)
		return ShowItems();
	isOpen = false;
	chosen();
}
