/*
 * Lets the player choose a gem for the socket of an item. Show fills the list view with the gems
 * that the inventory returns for this item, and the view's signal closes the window with a yes.
 */
#include "items/screens/socket_item_select.h"

#include "data/my_player.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "items/inventory_manager.h"
#include "items/screens/item_samples.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/items.h"
#include "ui/motifs.h"

namespace {

const auto window = WindowOf<SocketItemSelect>(Open::SocketItemSelect).Sample([] {
	ItemSamples::PutGems();
	Open::SocketItemSelect(nullptr, &ItemSamples::Weapon());
});

// A new view starts with rows, so one click on its view button turns it to tiles.
const bool asTiles = Motifs::Add("SocketItemSelectTiles", [](int) {
	ItemSamples::PutGems();
	Open::SocketItemSelect(nullptr, &ItemSamples::Weapon());
	MessageBoxManager::Instance()
	    .GetCurrentMessageBoxObject()
	    ->FindBelow("selectItemListView")
	    ->Get<SelectItemListView>()
	    ->OnClick_ViewType();
});

} // namespace

void SocketItemSelect::Made() {
	// The signal comes after any question has been answered with a yes, so the window can close at
	// once.
	selectItemListView->chosen.Connect(this, [this] { OnClick_Confirm(); });
}

void SocketItemSelect::Show(Ref<ItemInfo> baseItem) {
	selectItemListView->Init(Mine<InventoryManager>().GetJewelryItemList(*baseItem),
	                         Locale::Text("보석 아이템이 인벤토리에 없습니다."), true);
}

void SocketItemSelect::OnClick_Help() {
	Open::SimpleOK(nullptr,
	               Format("{0}\r\n{1}",
	                      Locale::Text("무기류에만 공격력, 크리티컬 확률 속성의 소켓 보석을 장착할 수 있습니다."),
	                      Locale::Text("S급 보석의 경우는 장착 시 귀속되어 경매장에서 거래할 수 없습니다.")));
}
