#pragma once

#include "heroes/skill_data.h"
#include "items/screens/item.h"

#include <memory>

// An item with its name and its stats, and the way to more about gems and skills. Each layout places the parts as it
// needs them.
class ItemSummary : public Component {
public:
	// One that somebody has, or one that is only shown.
	void Show(ItemInfo& item);
	void Show(ItemInfo&& item);
	void Clear(std::string belongs = {});

	Item& GetSlot() const { return *itemSlot; }
	void OnClick_MoreInfo();

private:
	void ShowTexts(const ItemInfo& item);

	Ref<Item> itemSlot;
	Ref<Label> itemName;
	Ref<Label> itemStats;
	Ref<Node> infoButton;
	std::string nameColor; // empty for that of the grade
	BIND(ItemSummary, itemSlot, itemName, itemStats, infoButton, nameColor)
	HANDLERS(ItemSummary, OnClick_MoreInfo)

	std::unique_ptr<SkillData> skill; // that a talisman raises
};
