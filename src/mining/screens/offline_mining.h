#pragma once

#include "engine/controls.h"
#include "engine/window.h"
#include "mining/mine_items.h"

#include <optional>
#include <vector>

// One kind of ore in the chest.
class OfflineMiningItem : public Component {
public:
	// Nothing empties the place.
	void SetItem(std::optional<MineItemInfo> item);
	void OnClick_Item();

private:
	Ref<Node> itemContainer;
	Ref<Sprite> icon;
	Ref<Label> count;
	BIND(OfflineMiningItem, itemContainer, icon, count)
	HANDLERS(OfflineMiningItem, OnClick_Item)

	std::optional<MineItemInfo> mineItem;
};

// What the miners have dug while the player was away. It goes into the bag of the mines, as far as there is room.
class OfflineMining : public Window {
public:
	void Show();
	void OnClick_Claim();

private:
	void UpdateItemList();
	void FillChest();
	void EmptyChest();

	std::vector<Vector3> heapPlaces; // in the full chest; none before it was emptied once

	Ref<Sprite> stage;
	Ref<Sprite> rays;
	Ref<Sprite> glow;
	Ref<Node> chest;
	std::vector<Ref<Sprite>> heap;
	Ref<Label> lastOfflineInfo;
	std::vector<Ref<OfflineMiningItem>> offlineMiningItems;
	Ref<Button> claimButton;
	BIND(OfflineMining, stage, rays, glow, chest, heap, lastOfflineInfo, offlineMiningItems, claimButton)
	HANDLERS(OfflineMining, OnClick_Claim)
};
