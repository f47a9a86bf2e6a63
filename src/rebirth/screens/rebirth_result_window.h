#pragma once

#include "engine/window.h"
#include "heroes/user_character_info.h"
#include "ui/cell_list.h"
#include "ui/hero_face.h"
#include "ui/message_box_manager.h"

// A hero of the team. Each press of his button is a level, and so is each moment that it is held.
class RebirthHeroItem : public Component, public iMessageBox {
public:
	void Made() override;
	void Init(UserCharacterInfo& shown, ScrollView& list);
	void UpdateInfo();
	void UpdateButton();
	void OnResult(eMessageBoxType, eMessageBoxResult, Node*) override { UpdateInfo(); }

	Signal<> bought;
	void Forget() { bought.DisconnectAll(); }

private:
	void OnHoldLevelUp();
	bool IsAtLimit() const;

	Ref<Sprite> ground;
	Ref<HeroFace> face;
	Ref<Label> reinforceLevel;
	Ref<Sprite> attackIcon;
	std::vector<Ref<Label>> stats; // attack, both defences, health
	Ref<Button> button;
	Ref<Label> buttonLabel;
	Ref<Node> priceContainer;
	Ref<Label> amount;
	BIND(RebirthHeroItem, ground, face, reinforceLevel, attackIcon, stats, button, buttonLabel, priceContainer, amount)

	Ref<UserCharacterInfo> hero;
};

// The points that a rebirth has brought, and the team that can use them at once.
class RebirthResultWindow : public Window {
public:
	void Show(int64_t points);
	void Hidden() override;

private:
	void UpdateInfo();
	Task<> Open();

	Ref<Widget> room; // below the notch
	Ref<Label> plusPoint;
	Ref<Label> ownPoint;
	Ref<Node> opening;
	Ref<ScrollView> scrollRect;
	BIND(RebirthResultWindow, room, plusPoint, ownPoint, opening, scrollRect)

	CellList<RebirthHeroItem> rebirthHeroItems{"RebirthHeroItem"};
	Task<> coming;
};
