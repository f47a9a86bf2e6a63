/*
 * Lets the player pick an item from the inventory to put up for auction. Show fills the list from
 * InventoryManager, a choice in it confirms the window at once, and the opener then reads the item
 * through GetSelectedItem.
 */
#include "auction/screens/select_auction_item.h"

#include "data/my_player.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "items/inventory_manager.h"
#include "ui/doors/dialogs.h"
#include "ui/window_entry.h"

static const auto entry = WindowOf<SelectAuctionItem>(eMessageBoxType::SelectAuctionItem);

void SelectAuctionItem::Made() {
	selectItemListView->chosen.Connect(this, [this] { OnClick_Confirm(); });
}

void SelectAuctionItem::Show() {
	// Handed to the list for the case that the inventory holds nothing to sell. It names the kinds
	// that qualify, so that an empty window explains itself.
	const std::string nothing =
	    Format("{0}\r\n({1}: {2}, {3})", Locale::Text("경매 대상 아이템이 인벤토리에 없습니다."),
	           Locale::Text("경매 대상 아이템"), Locale::Text("S급 소켓 보석"), Locale::Text("S급 부적"));
	selectItemListView->Init(Mine<InventoryManager>().GetAuctionItemListForCreateAuction(), nothing, false);
}

void SelectAuctionItem::OnClick_Help() {
	Open::SimpleOK(nullptr,
	               Format("{0}\r\n- {1}\r\n- {2}", Locale::Text("경매장에서는 아래의 아이템만 거래가능합니다."),
	                      Locale::Text("S급 소켓 보석"), Locale::Text("S급 부적")));
}
