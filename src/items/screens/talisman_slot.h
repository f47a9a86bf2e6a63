#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "items/screens/item.h"
#include "ui/message_box_manager.h"

class UserCharacterInfo;

// A place for a talisman of one colour. What goes in stays, until the player destroys it.
class TalismanSlot : public Component, public iMessageBox {
public:
	// Of the hero's active set. Elsewhere than beside the bag it only shows what it holds.
	void Init(UserCharacterInfo& shown, int32_t shownSlot, bool canChange);

	void OnClick_Slot();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void Made() override;

private:
	void AskToDelete(Item&);

	Ref<Widget> frameBorder;
	Ref<Sprite> addIcon;
	Ref<Item> item;
	Ref<Node> lockContainer;
	Ref<Label> lockGrade;
	BIND(TalismanSlot, frameBorder, addIcon, item, lockContainer, lockGrade)
	HANDLERS(TalismanSlot, OnClick_Slot)

	Ref<UserCharacterInfo> hero;
	int32_t slot = 0;
	bool changes = false;
};
