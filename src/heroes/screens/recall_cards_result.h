#pragma once

#include "data/common_definition.h"
#include "engine/panel.h"
#include "engine/task.h"
#include "engine/window.h"
#include "heroes/card_data.h"
#include "ui/cell_list.h"
#include "ui/held_buttons.h"
#include "ui/hero_face.h"
#include "ui/message_box_manager.h"

#include <vector>

class Particles;

// A card of the summon: its back, and once it has turned over, who came. The best ones stand in light.
class RecallCardItem : public Component {
public:
	void Init(const RecallCardInfo& shown);
	// Narrow until nothing is left of it, then the face in a flash.
	void TurnOver();
	void ShowFront();
	bool IsOpen() const { return !back->GetNode()->ActiveSelf(); }
	// Larger than the others and above them.
	void SetRaised(bool raised);
	eCardQuality GetQuality() const { return cardInfo->GetQuality(); }

	void OnClick_Item();

private:
	Task<> Turn();
	void SetBackShare(float share);

	Ref<Box> back;
	Ref<Node> emblem;
	Ref<Node> front;
	Ref<HeroFace> face;
	Ref<Label> countLabel;
	Ref<Node> flash;
	Ref<Node> flare;
	Ref<Node> halo;
	BIND(RecallCardItem, back, emblem, front, face, countLabel, flash, flare, halo)
	HANDLERS(RecallCardItem, OnClick_Item)

	Ref<iCardInfo> cardInfo;
	Task<> turning;
};

// Reveals the cards of a summon: they fly out of a light in the middle, then they turn over in order. The next summon
// starts right here, and a tap during the reveal shows everything at once.
class RecallCardsResult : public Window, public iMessageBox {
public:
	void Show(eCardType type, const RecallResult& result);
	// Whether a reveal was running. It ends now, once the cards lie there; without `showResult` those that had no
	// place yet stay hidden, and can be shown again.
	bool IsSummoningItems(bool showResult);
	// Whether a tap on a card means that card. During the reveal it shows everything at once, and who hurries goes on
	// tapping for a moment.
	bool TakesTap();

	void OnClick_DoRecallJewelA() { PressRecall(CommonDefinition::SUMMON_A_COUNT); }
	void OnClick_DoRecallJewelB() { PressRecall(CommonDefinition::SUMMON_B_COUNT); }
	void OnClick_DoRecallJewelC();
	void OnClick_ShowRecallResultAgain();
	void OnClick_Close() override;
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void Made() override;
	void Hidden() override;

private:
	void PressRecall(int32_t count);
	void DoRecall(int32_t count);
	void StartReveal();
	Task<> Reveal();
	void PutInPlace();
	void SetFinish(bool showResult);
	void SetShowRecallResultAgainContainer() { showRecallResultAgainContainer->SetActive(true); }
	void ReleaseAutoPress();
	Task<> Celebrate(Ref<RecallCardItem> item);

	Ref<Panel> panel;
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	Ref<Label> recallALabel;
	Ref<Label> recallBLabel;
	std::vector<Ref<Label>> assetAmounts;
	std::vector<Ref<Button>> recallButtons; // they repeat while they are held
	Ref<Node> showRecallResultAgainContainer;
	BIND(RecallCardsResult, panel, scrollView, grid, recallALabel, recallBLabel, assetAmounts, recallButtons,
	     showRecallResultAgainContainer)
	HANDLERS(RecallCardsResult, OnClick_DoRecallJewelA, OnClick_DoRecallJewelB, OnClick_DoRecallJewelC,
	         OnClick_ShowRecallResultAgain)

	eCardType cardType = eCardType::Hero;
	std::vector<RecallCardInfo> list;
	CellList<RecallCardItem> recallItems{"RecallCardItem"};
	Ref<Particles> burst; // over one of the rarest cards
	Task<> revealing;
	bool canStop = false;
	double restsUntil = 0; // from then on a card can be tapped
};
