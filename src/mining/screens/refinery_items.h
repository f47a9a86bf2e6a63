#pragma once

#include "engine/controls.h"
#include "engine/sprite.h"
#include "mining/mine_items.h"
#include "ui/message_box_manager.h"

// A machine of the refinery: what it works on, or a lock. The next one that can be bought shows its price.
class RefineryItem : public Component, public iMessageBox {
public:
	void Show(int32_t newMachine);
	// Between two looks at the clock the metal rises by itself.
	void Step() override;

	void OnClick_Item();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

private:
	void UpdateTime();
	std::string GetToolTip() const;

	Ref<Node> itemContainer;
	Ref<Sprite> itemIcon;
	Ref<Sprite> itemProgress;
	Ref<Label> itemCount;
	Ref<Label> remainTime;
	Ref<Node> lockContainer;
	Ref<Node> purchaseContainer;
	Ref<Label> priceLabel;
	BIND(RefineryItem, itemContainer, itemIcon, itemProgress, itemCount, remainTime, lockContainer, purchaseContainer,
	     priceLabel)
	HANDLERS(RefineryItem, OnClick_Item)

	int32_t machine = 0;
	float rise = 0; // of the metal in a second
};

// A place in the queue before the machines. A tap puts its batch back into the bag.
class RefineryPendingItem : public Component, public iMessageBox {
public:
	void Show(int32_t newSlot);

	void OnClick_Item();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

private:
	void DoRemoveItem() const;

	Ref<Node> itemContainer;
	Ref<Sprite> itemIcon;
	Ref<Label> itemCount;
	Ref<Label> itemTime;
	Ref<Node> lockContainer;
	Ref<Node> purchaseContainer;
	Ref<Label> priceLabel;
	BIND(RefineryPendingItem, itemContainer, itemIcon, itemCount, itemTime, lockContainer, purchaseContainer,
	     priceLabel)
	HANDLERS(RefineryPendingItem, OnClick_Item)

	int32_t slot = 0;
	MineItemInfo item;
	MineItemInfo toRemoveItem; // as it was shown when the question came
};
