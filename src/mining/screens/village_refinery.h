/*
 * Declares the refinery page, which the default menu shows and hides and which opens the windows
 * for boosts and levelling up. The click handlers only open windows or leave the page, while the
 * private updates follow the mining signals. It also listens for language changes, because its
 * title is put together in code.
 */
#pragma once

#include "engine/controls.h"
#include "engine/panel.h"
#include "mining/screens/furnace.h"
#include "mining/screens/mine_bag.h"
#include "mining/screens/refinery_items.h"
#include "ui/busy_indicator.h"
#include "ui/default_ui_menu.h"
#include "ui/message_box_manager.h"
#include "ui/progress_bars.h"

// The page of the refinery: the queue, the machines and the bag.
class VillageRefinery : public Component, public iDefaultUIMenu, public iMessageBox, public iLocaleUpdate {
public:
	void Init(DefaultUIMenu& menu) override;
	void SetShow(bool show) override;
	void UIUpdate() override;
	eDefaultUIMenu GetMenu() const override { return eDefaultUIMenu::Refinery; }
	void DoUpdateLocale() override;
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void OnClick_AutoRefine();
	void OnClick_SpeedUp();
	void OnClick_Setting();
	void OnClick_Exit();

private:
	// Redraws the queue and the machines and ends with UpdateInfo, so a caller needs no second
	// call for the progress and smoke.
	void UpdateRefinerys();
	void UpdateBag();
	void UpdateInfo();
	// Shows which boosts are running. It is no part of UpdateRefinerys and has to be called
	// separately.
	void UpdateEffect();
	void ShowGuideArrow();
	void OpenBoost(eMessageBoxType window);
	void OnRefined(const MineItemInfo& ingots, int32_t machine);
	void OnDone();

	Ref<Label> title;
	Ref<ProgressBarAni> progress;
	Ref<Label> progressLabel;
	Ref<Furnace> refinery;
	Ref<Node> smokeContainer;
	Ref<ScrollView> queueView;
	Ref<Node> queueGrid;
	Ref<Node> machineGrid;
	Ref<MineBag> bag;
	Ref<Node> exitIcon;
	Ref<Node> autoRefineEffect;
	Ref<Node> speedUpEffect;
	// Finished ingots are shown through this node, and it is also their starting point while the
	// page is hidden.
	Ref<Node> gettingItemContainer;
	BIND(VillageRefinery, title, progress, progressLabel, refinery, smokeContainer, queueView, queueGrid, machineGrid,
	     bag, exitIcon, autoRefineEffect, speedUpEffect, gettingItemContainer)
	HANDLERS(VillageRefinery, OnClick_AutoRefine, OnClick_SpeedUp, OnClick_Setting, OnClick_Exit)

	Ref<DefaultUIMenu> parent;
	// The index of a cell is its machine number, and OnRefined relies on that to find where ingots
	// come from.
	CellList<RefineryItem> machines{"RefineryItem"};
	CellList<RefineryPendingItem> queue{"RefineryPendingItem"};
};
