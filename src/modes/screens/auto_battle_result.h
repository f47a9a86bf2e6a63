/*
 * Declares the window that shows offline rewards and takes the player's choices about them. Its
 * handlers pass claims to the reward manager, while OnResult receives the answers to questions
 * that the window has opened. ShowChest and UpdateItems redraw the two halves separately.
 */
#pragma once

#include "engine/controls.h"
#include "engine/window.h"
#include "items/screens/item.h"
#include "modes/screens/offline_amount.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"

class OfflineBattleManager;

// What an absence has brought: four amounts, and a small bag of finds.
class AutoBattleResult : public Window, public iMessageBox {
public:
	void Made() override;
	void Show();

	void OnClick_ClaimAssets();
	void OnClick_ClaimItems();
	void OnClick_DropItems();
	void OnClick_ExpandSlot();
	void OnClick_Help();
	void OnClick_Calc();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

private:
	void ShowChest();
	void UpdateItems();

	Ref<Node> rays;
	Ref<Node> fullChest;
	Ref<Node> emptyChest;
	Ref<Label> lastOfflineInfo;
	// In the order of OfflineBattleManager::assets, by whose index they are filled; reordering
	// them in the layout would put amounts under the wrong kind.
	std::vector<Ref<OfflineAmount>> amounts;
	Ref<Button> claimAssetButton;
	Ref<ScrollView> scrollView;
	Ref<Grid> grid;
	Ref<Button> dropItemsButton;
	Ref<Button> expandSlot;
	Ref<Label> expanSlotLabel;
	Ref<Label> slotInfoLabel;
	Ref<Button> claimItemButton;
	BIND(AutoBattleResult, rays, fullChest, emptyChest, lastOfflineInfo, amounts, claimAssetButton, scrollView, grid,
	     dropItemsButton, expandSlot, expanSlotLabel, slotInfoLabel, claimItemButton)
	HANDLERS(AutoBattleResult, OnClick_ClaimAssets, OnClick_ClaimItems, OnClick_DropItems, OnClick_ExpandSlot,
	         OnClick_Help, OnClick_Calc)

	CellList<Item> cells{"Item"};
};
