#pragma once

#include "engine/window.h"
#include "items/screens/item.h"
#include "ui/cell_list.h"
#include "ui/tabs.h"

// The item as it would be at one level.
class ItemUpgradeInfoItem : public Component {
public:
	void Init(ItemInfo item, bool isToday);

private:
	Ref<Node> selectFrame;
	Ref<Item> icon;
	Ref<Label> title;
	std::vector<Ref<Label>> statInfo;
	BIND(ItemUpgradeInfoItem, selectFrame, icon, title, statInfo)
};

// What an item would be at every level of every grade that it can reach.
class ItemUpgradeInfo : public Window {
public:
	void Show(const ItemInfo& shown);

	void OnClick_Tab1() { Choose(eItemQuality::C); }
	void OnClick_Tab2() { Choose(eItemQuality::B); }
	void OnClick_Tab3() { Choose(eItemQuality::A); }
	void OnClick_Tab4() { Choose(eItemQuality::S); }

private:
	void Choose(eItemQuality quality);
	void ShowTab(eItemQuality quality);
	bool CanReach(eItemQuality quality) const;
	std::vector<ItemInfo> GetLevels(eItemQuality quality) const;

	std::vector<Ref<TabItem>> tabs; // by quality
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(ItemUpgradeInfo, tabs, scrollView, grid)
	HANDLERS(ItemUpgradeInfo, OnClick_Tab1, OnClick_Tab2, OnClick_Tab3, OnClick_Tab4)

	CellList<ItemUpgradeInfoItem> itemList{"ItemUpgradeInfoItem"};
	std::optional<ItemInfo> item;
};
