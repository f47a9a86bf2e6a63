#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "mining/mine_items.h"

// What one forge takes of an ingot, and what the player has.
class SmithyMaterialItem : public Component {
public:
	void SetItem(const MineItemInfo& need);
	void UpdateInfo();
	void OnClick_Item();

private:
	Ref<Sprite> itemIcon;
	Ref<Label> itemCount;
	Ref<Label> needCount;
	BIND(SmithyMaterialItem, itemIcon, itemCount, needCount)
	HANDLERS(SmithyMaterialItem, OnClick_Item)

	MineItemInfo item;
};
