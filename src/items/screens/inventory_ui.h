#pragma once

#include "items/screens/item.h"
#include "ui/busy_indicator.h"
#include "ui/cell_list.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"
#include "ui/tabs.h"

// The bag: all that the player has found, and the way to whatever can be done with it.
class InventoryUI : public SingletonMono_Destroyable<InventoryUI>,
                    public iMenu,
                    public iMessageBox,
                    public iLocaleUpdate {
public:
	void Made() override;
	void Step() override;
	void Show(bool reload) override;
	void Hide() override { SetActive(false); }
	bool PointAtTask() override { return ShowQuestArrow(); }
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;
	void DoUpdateLocale() override;

	// Gives way to one item in full, and takes the screen back.
	void ShowItemInfo(ItemInfo& item);
	void JustShow(bool resetView);

	void OnClick_OpenCharacterInventory();
	void OnClick_Sort() { Open(eMessageBoxType::ItemSortOption); }
	void OnClick_Sell() { Open(eMessageBoxType::ItemSell); }
	void OnClick_HelpRune() { Open(eMessageBoxType::RuneStatInfo); }
	void OnClick_MagicCube() { OpenGated(eMessageBoxType::MagicCube); }
	void OnClick_ItemConvert() { OpenGated(eMessageBoxType::ItemConvert); }
	void OnClick_MaterialStore() { OpenGated(eMessageBoxType::ItemShop); }
	void OnClick_AllEquipment() { OpenGated(eMessageBoxType::AllEquipment); }
	void OnClick_AutoSell() { OpenGated(eMessageBoxType::AutoExtract); }
	void OnClick_HeroInventoryOption() { OpenGated(eMessageBoxType::SettingHeroInventory); }
	void OnClick_InventoryRowExpand();
	void OnClick_RuneSlot1();
	void OnClick_RuneSlot2();

	// What heroes could wear has come or gone, or their alarms have changed: marks are looked at again. At most once a
	// frame, and only while the bag is open.
	Signal<> gearChanged;

private:
	void Open(eMessageBoxType window) { MessageBoxManager::Instance().Show(this, window); }
	void OpenGated(eMessageBoxType window);

	void ShowItemSlot();
	void OnAdded(const ItemInfo& item);
	void OnChanged(const ItemInfo& item);
	void OnRemoved(const ItemInfo& item);
	void OnSorted();
	Item* FindCell(const ItemInfo* item) const;

	void UpdatePanelSize();
	void UpdateAutoExtract();
	void UpdateSlotButton();
	void CheckExpandButton();
	void CheckExistNewEquip();
	void OnHeroesShown(bool shown);
	// Asks the guide to point at what the beginner's mission needs. Tells whether there is something.
	bool ShowQuestArrow();

	Ref<Widget> main;
	Ref<Box> menu;
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	std::vector<Ref<TabItem>> runeSlotFrame;
	Ref<Node> expandInventoryButton;
	Ref<Label> amountForAddInventorySlot;
	Ref<Node> characterInventoryMenu;
	Ref<Node> newIcon;
	Ref<Node> itemExtractMenu;
	Ref<Node> autoSellEffect;
	std::vector<Ref<Button>> blockedByHeroes;
	BIND(InventoryUI, main, menu, scrollView, grid, runeSlotFrame, expandInventoryButton, amountForAddInventorySlot,
	     characterInventoryMenu, newIcon, itemExtractMenu, autoSellEffect, blockedByHeroes)
	HANDLERS(InventoryUI, OnClick_OpenCharacterInventory, OnClick_Sort, OnClick_Sell, OnClick_HelpRune,
	         OnClick_MagicCube, OnClick_ItemConvert, OnClick_MaterialStore, OnClick_AllEquipment, OnClick_AutoSell,
	         OnClick_HeroInventoryOption, OnClick_InventoryRowExpand, OnClick_RuneSlot1, OnClick_RuneSlot2)

	CellList<Item> slotList{"Item"}; // in the order of the bag when it was last sorted; new items take the first gap
	bool isStale = true;             // something has happened while the bag was closed
	bool isGearStale = false;
	bool heroesShown = false;
};
