#pragma once

#include "engine/window.h"
#include "items/screens/select_item_list_view.h"

enum class eTalismanColorType : int32_t;
class UserCharacterInfo;

// The talismans of the bag that fit a slot of a hero. Whoever opens it attaches the chosen one.
class SelectTalismanItem : public Window {
public:
	void Made() override;
	void Show(const Ref<UserCharacterInfo>& hero, eTalismanColorType color);
	// Once the window has closed with a yes.
	ItemInfo* GetSelectedItem() const { return selectItemListView->GetSelectedItem(); }

private:
	Ref<Label> color;
	Ref<SelectItemListView> selectItemListView;
	BIND(SelectTalismanItem, color, selectItemListView)
};
