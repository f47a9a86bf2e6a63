/*
 * Shows a book of equipment, one cell for each piece of the chosen quality and kind. The catalog
 * holds that choice and its changed signal runs ShowItem, which filters the table's pieces and
 * fills the grid; a tap on a cell opens the upgrade window for its item.
 */
#include "engine/window.h"
#include "items/item_data.h"
#include "items/item_names.h"
#include "items/screens/item.h"
#include "items/screens/item_catalog.h"
#include "ui/cell_list.h"
#include "ui/doors/items.h"
#include "ui/window_entry.h"

// One piece of equipment in the book. A tap tells what it can become.
class AllEquipmentItem : public Component {
public:
	void Init(const ItemInfo& shown) {
		// A cell can be filled again for another piece, so the old item is let go before the tap
		// is connected.
		Forget();
		item->SetItem(ItemInfo(shown));
		item->clicked.Connect(this, [](Item& tapped) { Open::ItemUpgradeInfo(nullptr, *tapped.GetItem()); });
		title->SetText(Util::GetItemNameBBCode(shown));
	}
	void Forget() { item->Forget(); }

private:
	Ref<Item> item;
	Ref<Label> title;
	BIND(AllEquipmentItem, item, title)
};

// The book of all equipment that heroes can find. It opens where it was closed.
class AllEquipment : public Window {
public:
	void Made() override {
		catalog->kindTabs.at(ItemCatalog::Material)->SetActive(false);
		catalog->changed.Connect(this, &AllEquipment::ShowItem);
	}
	void Show() { catalog->Choose(catalog->kind, catalog->itemQuality); }

private:
	void ShowItem() {
		using enum ItemCatalog::Kind;
		std::vector<const ItemInfo*> items = ItemData::GetEquipmentItem(catalog->itemQuality);
		// A kind other than these three removes nothing and so shows the whole quality.
		std::erase_if(items, [kind = catalog->kind](const ItemInfo* item) {
			return (kind == Weapon && !item->IsWeapon()) || (kind == Armor && !item->IsArmor()) ||
			       (kind == Accessory && !item->IsAccessory());
		});
		itemList.Show(grid.Get(), items, [](AllEquipmentItem& cell, const ItemInfo* item) { cell.Init(*item); });
		scrollView->ToStart();
	}

	Ref<ItemCatalog> catalog;
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(AllEquipment, catalog, scrollView, grid)

	CellList<AllEquipmentItem> itemList{"AllEquipmentItem"};
};

static const auto entry = WindowOf<AllEquipment>(eMessageBoxType::AllEquipment);
