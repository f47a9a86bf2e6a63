#pragma once

#include "engine/controls.h"
#include "items/screens/item.h"
#include "ui/message_box_manager.h"

// The rune slots of the active set. More of them can be bought. The bag holds this layout.
class RuneInventoryManager : public Component, public iMessageBox {
public:
	void Made() override;
	void OnClick_RuneInventoryColExpand();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;
	void Shown() override { ShowRunes(); }

private:
	void ShowRunes();
	void FitSlots(int32_t count);

	std::vector<Ref<Item>> slots; // as many as there can be
	Ref<Node> expandRuneButton;
	Ref<Label> amountForAddRuneSlot;
	BIND(RuneInventoryManager, slots, expandRuneButton, amountForAddRuneSlot)
	HANDLERS(RuneInventoryManager, OnClick_RuneInventoryColExpand)

	int32_t shownSet = 0;
};
