/*
 * Declares the window in which a hero's levels or caps are given up, and the one in which the
 * receiver of a cap is picked. Four tab handlers feed one private method with different kinds, and
 * `kind` and `hero` hold what the window works on. In the picking window each cell reports a tap
 * through `clicked` and passes itself along, so a listener can ask it for its hero. The choice is
 * then read through GetChosen.
 */
#pragma once

#include "engine/window.h"
#include "heroes/oblivion.h"
#include "ui/cell_list.h"
#include "ui/hero_face.h"
#include "ui/message_box_manager.h"
#include "ui/star_row.h"
#include "ui/tabs.h"

// Pays a hero's levels back, or hands one of his caps on to another hero of his job. Each costs an oblivion bead.
class HeroReset : public Window, public iMessageBox {
public:
	void Show(Ref<UserCharacterInfo> shown);
	// The type tells which message box has answered, so one handler can serve several of them.
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	// Handlers bound by name take no argument, so each tab has its own, which adds the kind and
	// passes it to the shared OnClick_Tab.
	void OnClick_Tab1() { OnClick_Tab(eOblivion::ReinforceLevel); }
	void OnClick_Tab2() { OnClick_Tab(eOblivion::SkillLevel); }
	void OnClick_Tab3() { OnClick_Tab(eOblivion::MaxSilverLevel); }
	void OnClick_Tab4() { OnClick_Tab(eOblivion::MaxReinforceLevel); }
	void OnClick_NormalReset();
	void OnClick_TransferMaxLevel();
	void OnClick_SelectTransferTarget();
	void OnClick_HelpTransferMaxLevel();
	void OnClick_RefundItem();
	void OnClick_NeedItem();
	void OnClick_Plus();

private:
	void OnClick_Tab(eOblivion tapped);
	void ShowTab(eOblivion shown);
	void SetTransferTargetHero(UserCharacterInfo* target);
	void UpdateInfo();

	std::vector<Ref<TabItem>> tab; // by `eOblivion`
	Ref<Node> normalResetContainer;
	Ref<Sprite> portrait;
	Ref<Label> refundTitle;
	Ref<Label> refundAmountLabel;
	Ref<Sprite> refundItemIcon;
	Ref<Label> resetInfoLabel;
	Ref<Button> resetButton;
	Ref<Node> transferMaxLevelContainer;
	Ref<HeroFace> face;
	Ref<Node> transferTargetContainer;
	Ref<HeroFace> transferTarget;
	Ref<Label> transferAmountTitle;
	Ref<Label> transferAmountInfo;
	Ref<Button> transferButton;
	Ref<Node> needItemIcon;
	BIND(HeroReset, tab, normalResetContainer, portrait, refundTitle, refundAmountLabel, refundItemIcon, resetInfoLabel,
	     resetButton, transferMaxLevelContainer, face, transferTargetContainer, transferTarget, transferAmountTitle,
	     transferAmountInfo, transferButton, needItemIcon)
	HANDLERS(HeroReset, OnClick_Tab1, OnClick_Tab2, OnClick_Tab3, OnClick_Tab4, OnClick_NormalReset,
	         OnClick_TransferMaxLevel, OnClick_SelectTransferTarget, OnClick_HelpTransferMaxLevel, OnClick_RefundItem,
	         OnClick_NeedItem, OnClick_Plus)

	Ref<UserCharacterInfo> hero;
	Ref<UserCharacterInfo> transferTargetHero;
	// Starts with the kind that OnClick_Tab1 passes.
	eOblivion kind = eOblivion::ReinforceLevel;
};

// A hero who could take the cap over.
class SelectTransferTargetHeroItem : public Component {
public:
	// The kind is needed beside the hero because a hero has two caps, silver and reinforce, and
	// `maxLevel` is a single label.
	void Init(UserCharacterInfo& shown, eOblivion kind);
	UserCharacterInfo* GetHero() const { return hero.Get(); }

	void OnClick_Select() { clicked(*this); }
	Signal<SelectTransferTargetHeroItem&> clicked;
	// Has to run before a cell that is filled again gets a new listener. Otherwise the old one
	// would stay connected and a single tap would be reported twice.
	void Forget() { clicked.DisconnectAll(); }

private:
	Ref<Sprite> ground;
	Ref<HeroFace> face;
	Ref<StarRow> stars;
	Ref<Label> heroName;
	Ref<Label> maxLevel;
	BIND(SelectTransferTargetHeroItem, ground, face, stars, heroName, maxLevel)
	HANDLERS(SelectTransferTargetHeroItem, OnClick_Select)

	Ref<UserCharacterInfo> hero;
};

// The other heroes of the job, the highest tier first.
class SelectTransferTargetHero : public Window {
public:
	void Show(Ref<UserCharacterInfo> giver, eOblivion kind);
	// Whom the player took, once the window has closed with a yes.
	UserCharacterInfo* GetChosen() const { return chosen.Get(); }

private:
	Ref<ScrollView> scrollView;
	Ref<Label> info;
	BIND(SelectTransferTargetHero, scrollView, info)

	CellList<SelectTransferTargetHeroItem> itemList{"SelectTransferTargetHeroItem"};
	Ref<UserCharacterInfo> chosen;
};
