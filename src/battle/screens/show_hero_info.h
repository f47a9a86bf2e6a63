#pragma once

#include "battle/screens/hero_info_buff_list.h"
#include "engine/window.h"
#include "heroes/screens/hero_info_ability.h"
#include "heroes/screens/show_use_info_items.h"
#include "items/screens/item.h"
#include "ui/hero_stage.h"
#include "ui/message_box_manager.h"
#include "ui/star_row.h"
#include "ui/tabs.h"

// Any hero of any player: his stats and levels, what works on him, what he can do and what he wears. The fight waits
// until the player has seen enough.
class ShowHeroInfo : public Window, public iMessageBox, public iTabControl {
public:
	void Show(const Ref<UserCharacterInfo>& shown);
	void OnChangedTab(int tabControlIndex, int tabIndex) override;
	void OnClick_ClassInfo();

private:
	enum Tab { SoulEquipment, Talismans };

	void AddSkill();
	void AddSoulEquipment();
	void AddTalisman();
	void ShowTab(int tab);

	Ref<HeroStage> heroStage;
	Ref<Label> heroName;
	Ref<Sprite> classIcon;
	Ref<StarRow> stars;
	Ref<Label> silverLevel;
	Ref<Label> reinforceLevel;
	Ref<HeroInfoAbility> heroInfoAbility;
	Ref<HeroInfoBuffList> buffList;
	Ref<ScrollView> skillScrollView;
	Ref<TabControl> soulEquipmentAndTalismanTabControl;
	Ref<ScrollView> equipmentScrollView;
	Ref<Label> emptyInfo;
	Ref<Node> closeButton;
	BIND(ShowHeroInfo, heroStage, heroName, classIcon, stars, silverLevel, reinforceLevel, heroInfoAbility, buffList,
	     skillScrollView, soulEquipmentAndTalismanTabControl, equipmentScrollView, emptyInfo, closeButton)
	HANDLERS(ShowHeroInfo, OnClick_ClassInfo)

	CellList<ShowUseInfoSkillItem> heroSkillItemList{"ShowUseInfoSkillItem"};
	CellList<ShowUseInfoSoulEquipmentItem> heroSoulEquipmentItemList{"ShowUseInfoSoulEquipmentItem"};
	CellList<Item> heroTalismanItemList{"Item"};
	Ref<UserCharacterInfo> hero;
};
