#pragma once

#include "battle/screens/hero_info_buff_list.h"
#include "engine/window.h"
#include "heroes/screens/show_use_info_items.h"
#include "items/screens/character_info_item.h"
#include "ui/message_box_manager.h"
#include "ui/tabs.h"

// Any hero of any player: his stats and levels, what works on him, what he can do and what he wears. The fight waits
// until the player has seen enough.
class ShowHeroInfo : public Window, public iMessageBox, public iTabControl {
public:
	void Show(const Ref<UserCharacterInfo>& shown);
	void OnChangedTab(int tabControlIndex, int tabIndex) override;

private:
	enum Tab { SoulEquipment, Talismans };

	void AddSkill();
	void AddSoulEquipment();
	void AddTalisman();
	void ShowTab(int tab);

	Ref<CharacterInfoItem> characterInfoItem;
	Ref<Label> silverLevel;
	Ref<Label> reinforceLevel;
	Ref<HeroInfoBuffList> buffList;
	Ref<ScrollView> skillScrollView;
	Ref<TabControl> soulEquipmentAndTalismanTabControl;
	Ref<ScrollView> equipmentScrollView;
	Ref<Label> emptyInfo;
	Ref<Node> closeButton;
	BIND(ShowHeroInfo, characterInfoItem, silverLevel, reinforceLevel, buffList, skillScrollView,
	     soulEquipmentAndTalismanTabControl, equipmentScrollView, emptyInfo, closeButton)

	CellList<ShowUseInfoSkillItem> heroSkillItemList{"ShowUseInfoSkillItem"};
	CellList<ShowUseInfoSoulEquipmentItem> heroSoulEquipmentItemList{"ShowUseInfoSoulEquipmentItem"};
	CellList<Item> heroTalismanItemList{"Item"};
	Ref<UserCharacterInfo> hero;
};
