#pragma once

#include "engine/window.h"
#include "heroes/workbench.h"
#include "items/screens/upgrade_stage.h"
#include "ui/message_box_manager.h"

// A jewel that a level takes, and how many the player has.
class ItemReinforceMaterialItem : public Component {
public:
	void SetItem(const ItemCost& cost);
	void OnClick_Item();

private:
	Ref<Sprite> icon;
	Ref<Label> countLabel;
	Ref<Label> needAmountLabel;
	BIND(ItemReinforceMaterialItem, icon, countLabel, needAmountLabel)
	HANDLERS(ItemReinforceMaterialItem, OnClick_Item)

	std::optional<ItemInfo> item;
};

// Gives an item, or the gem in its socket, one more level with each tap: for essences and a material, or for the jewels
// of the regions. It closes at the highest level.
class ItemReinforce : public Window, public iMessageBox {
public:
	void Made() override;
	void Show(Ref<ItemInfo> shown) { Show(shown, false); }
	void Show(Ref<ItemInfo> shown, bool gem);
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void OnClick_Reinforce();
	void OnClick_Reinforce2();
	void OnClick_PurchaseMaterials();
	void OnClick_MaterialPlus1() { OpenShop(0); }
	void OnClick_MaterialPlus2() { OpenShop(1); }
	void OnClick_MoreInfo();

private:
	void Reinforce(Workbench::Way way);
	ItemInfo& GetReinforceItem() const;
	ItemInfo GetNext() const;
	void SetMaterial();
	void UpdateCount();
	void ShowQuestArrow();
	void DoPurchaseMaterials();
	void OpenShop(size_t material);

	Ref<UpgradeStage> stageContainer;
	std::vector<Ref<Item>> materials; // essences, then what the item is made of
	std::vector<Ref<Label>> materialAmounts;
	Ref<Button> purchaseMaterialsButton;
	Ref<Label> assetAmount;
	std::vector<Ref<Button>> reinforceButtons; // by `Workbench::Way`
	std::vector<Ref<ItemReinforceMaterialItem>> reinforceMaterialItems;
	std::vector<Ref<Node>> plusObjects;
	Ref<Node> shadowContainer;
	BIND(ItemReinforce, stageContainer, materials, materialAmounts, purchaseMaterialsButton, assetAmount,
	     reinforceButtons, reinforceMaterialItems, plusObjects, shadowContainer)
	HANDLERS(ItemReinforce, OnClick_Reinforce, OnClick_Reinforce2, OnClick_PurchaseMaterials, OnClick_MaterialPlus1,
	         OnClick_MaterialPlus2, OnClick_MoreInfo)

	Ref<ItemInfo> item;
	bool reinforceSocket = false;
};
