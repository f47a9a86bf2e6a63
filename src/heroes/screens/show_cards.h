#pragma once

#include "engine/panel.h"
#include "engine/window.h"
#include "heroes/card_data.h"
#include "heroes/screens/card_item.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"

// All cards of one type: a line for each job, a column for each tier. From here the player summons, and promotes
// whatever can be promoted.
class ShowCards : public Window, public iMessageBox {
public:
	void Show(eCardType type);
	void UpdateInfo();

	void OnClick_Recall();
	void OnClick_Promote();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void Made() override;

private:
	CardData& GetCards() const;
	void PromoteAll();
	void ShowGuideArrow();

	Ref<Label> title;
	Ref<ScrollView> scrollView;
	Ref<Grid> grid;
	Ref<Label> recallLabel;
	Ref<Button> promoteButton;
	BIND(ShowCards, title, scrollView, grid, recallLabel, promoteButton)
	HANDLERS(ShowCards, OnClick_Recall, OnClick_Promote)

	eCardType cardType = eCardType::Hero;
	CellList<CardItem> cardItemList{"CardItem"};
};

// A card before and after its promotions, and how many grades it has gained.
class PromotionAllResultItem : public Component {
public:
	void Init(const CardPromoteInfo& info);

private:
	Ref<CardItem> beforeItem;
	Ref<CardItem> currentItem;
	Ref<Label> plusLabel;
	BIND(PromotionAllResultItem, beforeItem, currentItem, plusLabel)
};

// What a promotion of all cards has changed.
class CardPromotionAllResult : public Window {
public:
	void Show(eCardType type, const std::vector<CardPromoteInfo>& promoted);

private:
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(CardPromotionAllResult, scrollView, grid)

	CellList<PromotionAllResultItem> resultItems{"HeroPromotionAllResultItem"};
};
