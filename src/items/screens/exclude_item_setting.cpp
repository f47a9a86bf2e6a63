/*
 * Lets the player choose which kinds of items dismantling passes over, in two lists fed from the
 * same items. Choosing a tab in the catalog fires its signal, which fills both lists with the
 * items of that kind and grade, and then one list hides each cell that the other shows. A tap on a
 * cell's button changes the shared exclusion list, saves it and repeats only this last step, so
 * cells change sides without being filled again. The texts on the tabs are counted anew at the
 * same time.
 */
#include "engine/window.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "items/item_data.h"
#include "items/item_filters.h"
#include "items/item_names.h"
#include "items/screens/item.h"
#include "items/screens/item_catalog.h"
#include "ui/cell_list.h"
#include "ui/window_entry.h"

namespace {

bool IsExcluded(const ItemInfo& item) {
	return Util::IsExcludeItem(int32_t(item.row->itemID), int32_t(item.itemQuality));
}

} // namespace

// A kind of item with the button that moves it to the other list.
class ExcludeItemSettingItem : public Component {
public:
	void Init(const ItemInfo& shown, bool isExcluded) {
		// A cell that is filled again still has the listener of its last filling; with a second
		// one a single tap could count twice.
		Forget();
		// The temporary copy picks the overload that keeps the item inside the cell, so the cell
		// does not depend on the item it was made from.
		item->SetItem(ItemInfo(shown));
		title->SetText(Util::GetItemNameBBCode(shown));
		add->SetActive(!isExcluded);
		sub->SetActive(isExcluded);
	}
	// Only valid between Init and Forget: an emptied cell has no item, and this would dereference
	// null.
	const ItemInfo& GetItem() const { return *item->GetItem(); }
	void PopIn() { item->PopIn(); }

	void OnClick_Add() { moved(GetItem(), true); }
	void OnClick_Sub() { moved(GetItem(), false); }
	Signal<const ItemInfo&, bool> moved;

	void Forget() {
		moved.DisconnectAll();
		item->Forget();
	}

private:
	Ref<Item> item;
	Ref<Label> title;
	Ref<Node> add;
	Ref<Node> sub;
	BIND(ExcludeItemSettingItem, item, title, add, sub)
	HANDLERS(ExcludeItemSettingItem, OnClick_Add, OnClick_Sub)
};

// What dismantling takes stands on the left, what it never takes on the right. Every change counts at once.
class ExcludeItemSetting : public Window {
public:
	void Made() override {
		// GetAllItem has no case of its own for All and would answer with materials.
		catalog->kindTabs.at(ItemCatalog::All)->SetActive(false);
		catalog->changed.Connect(this, &ExcludeItemSetting::ShowItem);
	}
	// Choose fires the signal even if nothing changes, so this alone fills the lists, provided
	// Made has connected it.
	void Show() { catalog->Choose(ItemCatalog::Weapon, eItemQuality::C); }

private:
	static std::vector<const ItemInfo*> GetAllItem(ItemCatalog::Kind kind) {
		using enum eEquipmentCategoryType;
		switch (kind) {
		case ItemCatalog::Weapon:
			return ItemData::GetSellExcludeAllItem(eItemType::Equipment, Weapon);
		case ItemCatalog::Armor:
			return ItemData::GetSellExcludeAllItem(eItemType::Equipment, Armor);
		case ItemCatalog::Accessory:
			return ItemData::GetSellExcludeAllItem(eItemType::Equipment, Accessory);
		default:
			return ItemData::GetSellExcludeAllItem(eItemType::Material, Weapon);
		}
	}

	// Each item stands in both lists, and shows in one.
	void ShowItem() {
		std::vector<const ItemInfo*> items = GetAllItem(catalog->kind);
		std::erase_if(items, [this](const ItemInfo* item) { return item->itemQuality != catalog->itemQuality; });
		// Side 0 is the left list and side 1 the right; the same index picks the list, its grid
		// and its scroll view.
		for (size_t side = 0; side < lists.size(); side++) {
			lists[side].Show(grid.at(side).Get(), items, [&](ExcludeItemSettingItem& cell, const ItemInfo* item) {
				cell.Init(*item, side == 1);
				cell.moved.Connect(this, &ExcludeItemSetting::Move);
			});
			scrollView.at(side)->ToStart();
		}
		UpdateItemList();
	}

	// The item is the cell's own copy, and the cell's signal is still running. Filling the lists
	// again from here would destroy the one and disconnect the other.
	void Move(const ItemInfo& item, bool exclude) {
		SafeList<ExcludeItemInfo>& excluded = Util::ExcludeItemList();
		const ExcludeItemInfo entry{int32_t(item.row->itemID), int32_t(item.itemQuality)};
		const auto isSame = [&](const ExcludeItemInfo& other) {
			return other.itemID == entry.itemID && other.itemQuality == entry.itemQuality;
		};
		// The add button shows only on items that are not listed yet, so no entry comes twice.
		// This matters because removing takes out just the first match.
		if (exclude)
			excluded.push_back(entry);
		else if (const auto found = std::ranges::find_if(excluded, isSame); found != excluded.end())
			excluded.erase(found);
		Util::SaveExcludeItemList();
		UpdateItemList();
	}

	void UpdateItemList() {
		bool anyExcluded = false;
		for (size_t side = 0; side < lists.size(); side++)
			for (size_t i = 0; i < lists[side].size(); i++) {
				ExcludeItemSettingItem& cell = lists[side][i];
				// An excluded item gives true == false on side 0, so it hides there, and true ==
				// true on side 1, so it shows.
				const bool isExcluded = IsExcluded(cell.GetItem()), shows = isExcluded == (side == 1);
				anyExcluded |= isExcluded;
				// Has to be asked before SetActive below, or no cell would look newly arrived.
				if (shows && !cell.GetNode()->ActiveSelf())
					cell.PopIn();
				cell.SetActive(shows);
			}
		// Tells about the chosen kind and grade only; exclusions under other tabs do not count
		// here.
		nothing->SetActive(!anyExcluded);
		UpdateLabel();
	}

	// A tab tells how many of its items are left out.
	void UpdateLabel() {
		// Both arrays are read by enum value, so their order must follow the kinds of the catalog
		// and the grades. With three weapons excluded the tab reads "무기(3)", with none just "무기",
		// each in the player's language.
		static constexpr const char* kinds[] = {"전체", "무기", "방어구", "장신구", "재료"};
		static constexpr const char* qualities[] = {"C 등급", "B 등급", "A 등급", "S 등급"};
		const auto label = [](const char* name, ptrdiff_t count) {
			return count > 0 ? Format("{0}({1})", Locale::Text(name), count) : Locale::Text(name);
		};
		const auto isExcluded = [](const ItemInfo* item) { return IsExcluded(*item); };
		for (const ItemCatalog::Kind each :
		     {ItemCatalog::Weapon, ItemCatalog::Armor, ItemCatalog::Accessory, ItemCatalog::Material})
			catalog->kindTabs[each]->Init(label(kinds[each], std::ranges::count_if(GetAllItem(each), isExcluded)));
		// The kind tabs above count across the grades, while the grade tabs count only within the
		// chosen kind.
		std::vector<const ItemInfo*> excluded = GetAllItem(catalog->kind);
		std::erase_if(excluded, std::not_fn(isExcluded));
		for (size_t i = 0; i < catalog->tabs.size(); i++)
			catalog->tabs[i]->Init(
			    label(qualities[i], std::ranges::count(excluded, eItemQuality(i), &ItemInfo::itemQuality)));
	}

	Ref<ItemCatalog> catalog;
	std::vector<Ref<ScrollView>> scrollView;
	std::vector<Ref<Node>> grid;
	Ref<Node> nothing;
	BIND(ExcludeItemSetting, catalog, scrollView, grid, nothing)

	std::array<CellList<ExcludeItemSettingItem>, 2> lists{CellList<ExcludeItemSettingItem>("ExcludeItemSettingItem"),
	                                                      CellList<ExcludeItemSettingItem>("ExcludeItemSettingItem")};
};

static const auto entry = WindowOf<ExcludeItemSetting>(eMessageBoxType::ExcludeItemSetting);
