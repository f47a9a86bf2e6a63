#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/panel.h"
#include "mining/screens/smithy_material_item.h"
#include "mining/soul_smithy.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"

// One thing to buy, and its price.
class PurchaseSoulItemMaterialsItem : public Component {
public:
	void Init(const PurchaseSoulItemMaterialInfo& newInfo);
	void OnClick_Item();

private:
	Ref<Sprite> itemIcon;
	Ref<Label> needCount;
	Ref<Label> assetAmount;
	BIND(PurchaseSoulItemMaterialsItem, itemIcon, needCount, assetAmount)
	HANDLERS(PurchaseSoulItemMaterialsItem, OnClick_Item)

	PurchaseSoulItemMaterialInfo info{};
};

// Asks whether to buy what a set lacks. The player can silence it for a day.
class PurchaseSoulItemMaterialsConfirmToday : public Window {
public:
	// Under this name the answer is kept.
	static constexpr const char* question = "ProductOneSet";

	void Show(const std::vector<PurchaseSoulItemMaterialInfo>& missing);
	void OnClick_OK();

private:
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	Ref<Toggle> toggle;
	Ref<Label> totalAmount;
	BIND(PurchaseSoulItemMaterialsConfirmToday, scrollView, grid, toggle, totalAmount)
	HANDLERS(PurchaseSoulItemMaterialsConfirmToday, OnClick_OK)

	CellList<PurchaseSoulItemMaterialsItem> rows{"PurchaseSoulItemMaterialsItem"};
	int64_t gold = 0;
};

// Ten soul items in one go: what a set takes, what of it has to be bought, and the forge.
class ProductOneSet : public Window, public iMessageBox {
public:
	void Made() override;
	void Show();
	void OnClick_SoulInfo();
	void OnClick_PurchaseMaterials();
	void OnClick_BuyAutoMaterials();
	void OnClick_Product();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

private:
	void Update();
	void Buy(bool tells);
	void SetAutoBuy(bool on);

	Ref<Node> grid;
	Ref<ScrollView> scrollView;
	Ref<Label> soulCost;
	Ref<Node> freeContainer;
	Ref<Label> freeInfo;
	Ref<Button> purchaseButton;
	Ref<Label> purchaseAmount;
	Ref<Toggle> autoToggle;
	Ref<Button> productButton;
	Ref<Label> jewelAmount;
	BIND(ProductOneSet, grid, scrollView, soulCost, freeContainer, freeInfo, purchaseButton, purchaseAmount, autoToggle,
	     productButton, jewelAmount)
	HANDLERS(ProductOneSet, OnClick_SoulInfo, OnClick_PurchaseMaterials, OnClick_BuyAutoMaterials, OnClick_Product)

	CellList<SmithyMaterialItem> materials{"SmithyMaterialItem"};
	bool wasLastFree = false; // the set that was forged here last
};
