#include "items/screens/item_upgrade_info.h"

#include "engine/game.h"
#include "foundation/format.h"
#include "items/item_names.h"
#include "items/item_tooltip.h"
#include "items/item_upgrades.h"
#include "items/random_items.h"
#include "items/screens/item_samples.h"
#include "ui/doors/items.h"
#include "ui/motifs.h"
#include "ui/window_entry.h"

static const auto entry = WindowOf<ItemUpgradeInfo>(Open::ItemUpgradeInfo).Sample([] {
	Open::ItemUpgradeInfo(nullptr, ItemSamples::Put(ItemInfo(eItemID::Sword, eItemQuality::A), 10));
});
static const bool ofGem = Motifs::Add("ItemUpgradeInfoGem", [](int) {
	Open::ItemUpgradeInfo(nullptr, ItemData::GetRandomJewel(Game::Current().random, eItemQuality::S));
});
static const bool ofRune = Motifs::Add("ItemUpgradeInfoRune", [](int) {
	Open::ItemUpgradeInfo(nullptr, ItemData::GetRandomRune(Game::Current().random, eItemQuality::S));
});

void ItemUpgradeInfoItem::Init(ItemInfo item, bool isToday) {
	selectFrame->SetActive(isToday);
	const std::string name = Util::GetItemNameBBCode(item);
	title->SetText(item.reinforceLevel > 0 ? Format("{0} +{1}", name, item.reinforceLevel) : name);
	// Gear has many short lines: in two columns, so that more levels are in view.
	const std::string stats = Util::GetItemStatInfo(item);
	const size_t half = item.IsHeroEquipmentItem() ? stats.find('\n', stats.find('\n') + 1) : stats.npos;
	statInfo.at(1)->SetActive(item.IsHeroEquipmentItem());
	statInfo.at(0)->SetText(stats.substr(0, half));
	statInfo.at(1)->SetText(half == stats.npos ? "" : stats.substr(half + 1));
	icon->SetItem(std::move(item));
}

void ItemUpgradeInfo::Show(const ItemInfo& shown) {
	item = shown;
	item->SetEmptySocketItem();
	item->itemAbility = eItemAbility::None;
	ShowTab(item->itemQuality);
}

// A gem never changes its grade.
bool ItemUpgradeInfo::CanReach(eItemQuality quality) const {
	return item->IsJewel() ? quality == item->itemQuality : quality >= item->row->upgradeRange;
}

std::vector<ItemInfo> ItemUpgradeInfo::GetLevels(eItemQuality quality) const {
	constexpr int32_t highestBelowS = 10;
	ItemInfo one = *item;
	while (one.IsRune() && one.itemQuality < quality) // another rune in each grade
		Util::Promote(one);
	one.itemQuality = quality;
	const int32_t highest = quality == eItemQuality::S ? one.GetReinforceMaxLevelForUpgrade(quality) : highestBelowS;
	std::vector<ItemInfo> levels;
	for (one.reinforceLevel = 0; one.reinforceLevel <= highest; one.reinforceLevel++) {
		one.SetData();
		levels.push_back(one);
	}
	return levels;
}

void ItemUpgradeInfo::Choose(eItemQuality quality) {
	if (!tabs.at(size_t(quality))->IsSelected())
		ShowTab(quality);
}

void ItemUpgradeInfo::ShowTab(eItemQuality quality) {
	for (size_t i = 0; i < tabs.size(); i++) {
		tabs[i]->SetSelect(i == size_t(quality));
		tabs[i]->Get<Button>()->SetInteractable(CanReach(eItemQuality(i)));
	}
	const bool isToday = quality == item->itemQuality;
	itemList.Show(grid.Get(), GetLevels(quality), [&](ItemUpgradeInfoItem& row, const ItemInfo& level) {
		row.Init(level, isToday && level.reinforceLevel == item->reinforceLevel);
	});
	scrollView->ToStart();
	if (isToday)
		scrollView->ToRow(item->reinforceLevel);
}
