#pragma once

#include "engine/controls.h"
#include "engine/panel.h"
#include "mining/mines.h"
#include "mining/screens/mine_list_item.h"
#include "ui/busy_indicator.h"
#include "ui/default_ui_menu.h"
#include "ui/message_box_manager.h"

#include <vector>

struct MineItemInfo;

// The page of the mine: its floors one below the other, and what the player does for all of them.
class MineMenu : public Component, public iDefaultUIMenu, public iMessageBox, public iLocaleUpdate {
public:
	void Init(DefaultUIMenu& menu) override;
	void SetShow(bool show) override;
	void UIUpdate() override;
	eDefaultUIMenu GetMenu() const override { return eDefaultUIMenu::Mine; }
	// A drag over the floors collects what lies there.
	bool TakesSwipes() const override;
	void DoUpdateLocale() override { UpdateInfo(); }
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* box) override;

	void OnClick_Recall();
	void OnClick_SweepingAssets();
	void OnClick_OfflineReward();
	void OnClick_Back();

private:
	// A piece on its way to the player's purse.
	struct Flight {
		const MinePiece* piece;
		const MineListItem* floor;
	};

	void UpdateInfo();
	void UpdateOfflineIcon();
	void UpdateSweepingButton();
	void ShowGuideArrow() const;
	void CollectUnderFinger();
	void ShowFlights();
	void Fly(AssetFragment& cell, const Flight& flight) const;

	void OnStruck(eMineType mine);
	void OnDelivered(eMineType mine, const MineItemInfo& load);
	void OnPieceTaken(eMineType mine);

	Ref<ScrollView> scrollView;
	std::vector<Ref<MineListItem>> mineList; // in the order of the mines
	Ref<Node> exitIcon;
	Ref<Sprite> offlineRewardIcon;
	Ref<Button> sweepingAssetsButton;
	Ref<Node> summonMinerIcon;
	Ref<Node> gettingOreContainer;
	Ref<Node> droppedAssetEffectContainer;
	BIND(MineMenu, scrollView, mineList, exitIcon, offlineRewardIcon, sweepingAssetsButton, summonMinerIcon,
	     gettingOreContainer, droppedAssetEffectContainer)
	HANDLERS(MineMenu, OnClick_Recall, OnClick_SweepingAssets, OnClick_OfflineReward, OnClick_Back)

	Ref<DefaultUIMenu> parent;
	CellList<AssetFragment> flyingCells{"AssetFragment"};
	std::vector<Flight> flights;
	float delayForCheckSweeping = 0;
};
