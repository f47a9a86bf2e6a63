#pragma once

#include "items/screens/character_info_item.h"
#include "ui/busy_indicator.h"
#include "ui/cell_list.h"
#include "ui/device_signals.h"
#include "ui/hero_face.h"
#include "ui/tabs.h"

struct GameFlow;

// A hero in the list beside his gear.
class CharacterInventoryItem : public Component {
public:
	void Init(UserCharacterInfo& shown);
	UserCharacterInfo* GetHero() const { return hero.Get(); }
	void SetSelect(bool select) { selectEffect->SetActive(select); }
	// Something better waits for him in the bag.
	void UpdateNewIcon();

	void OnClick_Item() { clicked(*this); }
	Signal<CharacterInventoryItem&> clicked;
	// Back in its pool nobody hears from it.
	void Forget() { clicked.DisconnectAll(); }

private:
	Ref<HeroFace> face;
	Ref<Node> selectEffect;
	Ref<Node> allocatedFrame;
	Ref<Node> newIcon;
	BIND(CharacterInventoryItem, face, selectEffect, allocatedFrame, newIcon)
	HANDLERS(CharacterInventoryItem, OnClick_Item)

	Ref<UserCharacterInfo> hero;
};

// Each hero with his gear, above the bag: one of two sets of equipment, or the talismans of that set. It opens with the
// bag, or when an item that somebody could wear is looked at.
class CharacterInventoryUI : public SingletonMono_Destroyable<CharacterInventoryUI>,
                             public iMessageBox,
                             public iLocaleUpdate {
public:
	static void Join(GameFlow& flow);

	void Show();
	void Hide();
	void ShowOrHide();
	bool IsShow() const { return Active(); }
	void SetInvenMode(bool showTalismans);
	// What the beginner's mission asks for here.
	Node* GetTask() const;

	void OnClick_Slot1() { ShowSet(0); }
	void OnClick_Slot2();
	void OnClick_SwitchInven();
	void OnClick_AllUnEquip();
	void OnClick_AutoEquip();
	void OnClick_Prev() { ShowNeighbour(-1); }
	void OnClick_Next() { ShowNeighbour(1); }
	void OnClick_Setting();
	void OnClick_Hide() { Hide(); }

	void Made() override;
	void Step() override;
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;
	void DoUpdateLocale() override;

private:
	void UpdateHeroList();
	bool IsListed(const std::vector<UserCharacterInfo*>& heroes) const;
	void SetHero(UserCharacterInfo* shown);
	UserCharacterInfo* GetNeighbour(int way) const;
	void ShowNeighbour(int way);
	void ShowSet(int32_t set);
	void OnWiped(eSwipeDirection direction);
	void UpdateMarks();

	Ref<Widget> shelf;
	Ref<CharacterInfoItem> characterInfoItem;
	Ref<ScrollView> characterInventoryList;
	Ref<Button> prev;
	Ref<Button> next;
	std::vector<Ref<TabItem>> slotFrame;
	Ref<Node> switchButton;
	Ref<Label> switchButtonLabel;
	Ref<Node> switchNewContainer;
	Ref<Label> allUnEquipLabel;
	Ref<Button> autoEquip;
	Ref<Node> closeButton;
	BIND(CharacterInventoryUI, shelf, characterInfoItem, characterInventoryList, prev, next, slotFrame, switchButton,
	     switchButtonLabel, switchNewContainer, allUnEquipLabel, autoEquip, closeButton)
	HANDLERS(CharacterInventoryUI, OnClick_Slot1, OnClick_Slot2, OnClick_SwitchInven, OnClick_AllUnEquip,
	         OnClick_AutoEquip, OnClick_Prev, OnClick_Next, OnClick_Setting, OnClick_Hide)

	CellList<CharacterInventoryItem> heroList{"CharacterInventoryItem"};
	bool isStale = false; // the shown hero may have changed
};
