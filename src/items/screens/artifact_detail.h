/*
 * The window of one artifact and the cells for what its next level takes. Show has to give the
 * window its artifact before any update or button runs, since they read artifactInfo without a
 * test. A cell reports back through changed, and the picker of the other job calls
 * SetSynsisTargetItem. Each update method redraws its section from the present state and may be
 * called again at any time.
 */
#pragma once

#include "engine/controls.h"
#include "engine/task.h"
#include "engine/window.h"
#include "items/inventory_manager.h"
#include "items/screens/artifact_cell.h"
#include "ui/message_box_manager.h"
#include "ui/star_row.h"

#include <optional>
#include <vector>

// What the next level takes: a material, or copies of the artifact itself.
class ArtifactLevelUpMaterialItem : public Component, public iMessageBox {
public:
	// Each Init replaces what the other one set, so a cell can turn from copies into a material.
	void Init(const ItemCost& material);
	void Init(UserArtifactInfo& artifact);

	void OnClick_ItemInfo();
	void OnClick_Plus();
	// Takes any answer of any box, even a refusal; that costs no more than one extra recount.
	void OnResult(eMessageBoxType, eMessageBoxResult, Node*) override { changed(); }
	Signal<> changed;

private:
	void ShowAmounts(int64_t held);

	Ref<Sprite> frameBorder;
	Ref<Sprite> icon;
	Ref<Node> plusContainer;
	Ref<Label> itemName;
	Ref<Label> needAmountLabel;
	BIND(ArtifactLevelUpMaterialItem, frameBorder, icon, plusContainer, itemName, needAmountLabel)
	HANDLERS(ArtifactLevelUpMaterialItem, OnClick_ItemInfo, OnClick_Plus)

	std::optional<ItemInfo> itemInfo;
	// Null while itemInfo is set.
	Ref<UserArtifactInfo> artifactInfo;
	// Both amounts are those of the last Init or recount and don't follow the inventory by
	// themselves.
	int64_t needAmount = 0;
	int64_t haveAmount = 0;
};

// One artifact: what it does now and at the next level, and all that can be made of it.
class ArtifactBookDetailInfo : public Window, public iMessageBox {
public:
	void Made() override;
	// May be called again for another artifact: it stops a running flight and looks up the stored
	// target anew.
	void Show(Ref<UserArtifactInfo> artifact);
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;
	// The artifact that gets the copy; the picker chooses it.
	void SetSynsisTargetItem(UserArtifactInfo* target);
	const UserArtifactInfo* GetArtifactInfo() const { return artifactInfo.Get(); }

	void OnClick_Purchase();
	void OnClick_Equip();
	void OnClick_LevelUp();
	void OnClick_Reset();
	void OnClick_PurchaseMaterials();
	void OnClick_PromoteButton1() { DoPromote(1); }
	// The count is read at the tap, not taken from the last drawing.
	void OnClick_PromoteButton2() { DoPromote(artifactInfo->GetTotalPromoteCount()); }
	void OnClick_SelectSynsisItem();
	void OnClick_ResetSynsisTargetItem() { SetSynsisTargetItem(nullptr); }
	void OnClick_Synsis();

private:
	void UpdateInfo();
	void UpdateMaterials();
	void UpdatePromotion();
	void UpdateSynthesis();
	void ShowStoredTarget();
	void DoEquip();
	void DoPromote(int64_t times);
	void ShowQuestArrow();
	std::string GetTargetKey() const;
	// Reads artifactInfo only before its first wait, but the positions of both places again for
	// each copy.
	Task<> Fly(int32_t copies);

	Ref<Sprite> item;
	Ref<Node> dust;
	Ref<StarRow> stars;
	Ref<Label> title;
	Ref<Label> desc;
	Ref<Button> purchaseButton;
	Ref<Label> purchaseAmountLabel;
	Ref<Button> equipButton;
	Ref<Label> equipLabel;
	Ref<Button> resetButton;
	std::vector<Ref<Node>> lockContainers; // of the levels, the next grade and the other jobs
	// An exploration artifact needs one cell more than it has materials, for its own copies.
	std::vector<Ref<ArtifactLevelUpMaterialItem>> levelUpMaterialItems;
	Ref<Button> levelUpButton;
	Ref<Button> purchaseMaterialsButton;
	std::vector<Ref<Node>> assets; // gold and jewels
	// Goes with assets by index, so it must be at least as long.
	std::vector<Ref<Label>> assetAmounts;
	Ref<ArtifactPlace> currentItem;
	Ref<ProgressBar> progressBar;
	Ref<Label> progressLabel;
	Ref<Sprite> flying;
	Ref<ArtifactPlace> nextItem;
	// Index 0 promotes once and index 1 as often as possible; the two lists of labels follow the
	// same order.
	std::vector<Ref<Button>> buttons;
	std::vector<Ref<Label>> buttonLabels;
	std::vector<Ref<Label>> amountLabels;
	Ref<ArtifactPlace> synsisSourceItem;
	Ref<ArtifactPlace> synsisTargetItem;
	Ref<Node> synsisSelectContainer;
	Ref<Node> synsisResetContainer;
	Ref<Button> synsisButton;
	Ref<Label> synsisGoldAmountLabel;
	BIND(ArtifactBookDetailInfo, item, dust, stars, title, desc, purchaseButton, purchaseAmountLabel, equipButton,
	     equipLabel, resetButton, lockContainers, levelUpMaterialItems, levelUpButton, purchaseMaterialsButton, assets,
	     assetAmounts, currentItem, progressBar, progressLabel, flying, nextItem, buttons, buttonLabels, amountLabels,
	     synsisSourceItem, synsisTargetItem, synsisSelectContainer, synsisResetContainer, synsisButton,
	     synsisGoldAmountLabel)
	HANDLERS(ArtifactBookDetailInfo, OnClick_Purchase, OnClick_Equip, OnClick_LevelUp, OnClick_Reset,
	         OnClick_PurchaseMaterials, OnClick_PromoteButton1, OnClick_PromoteButton2, OnClick_SelectSynsisItem,
	         OnClick_ResetSynsisTargetItem, OnClick_Synsis)

	Ref<UserArtifactInfo> artifactInfo;
	// Null while no target is chosen.
	Ref<UserArtifactInfo> synsisTarget;
	// Kept so that Show or a new promotion can stop it.
	Task<> flight;
};
