#pragma once

#include "engine/controls.h"
#include "engine/task.h"
#include "engine/window.h"
#include "items/cube_run.h"
#include "items/screens/item.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"

// A recipe that can be chosen.
class MagicCubeProductItem : public Component {
public:
	void Init(const MagicCubeInfo& shown);
	const MagicCubeInfo& GetInfo() const { return *info; }
	void SetSelect(bool select) { selectedFrame->SetActive(select); }

	void OnClick_SetSelect() { clicked(*this); }
	Signal<MagicCubeProductItem&> clicked;
	// Back in its pool nobody hears from it.
	void Forget() { clicked.DisconnectAll(); }

private:
	Ref<Node> selectedFrame;
	Ref<Sprite> icon;
	Ref<Label> title;
	BIND(MagicCubeProductItem, selectedFrame, icon, title)
	HANDLERS(MagicCubeProductItem, OnClick_SetSelect)

	const MagicCubeInfo* info = nullptr;
};

// A place of the cube. A tap on an empty one asks for an item; one that is there can be taken out again.
class MagicCubeProductMaterialItem : public Component {
public:
	void SetItem(ItemInfo* shown, bool canRemove);
	// What will come out.
	void SetResult(std::optional<ItemInfo> result);
	// 0 in its place, 1 inside of the cube.
	void SetWay(float share, Vector3 cube);

	void OnClick_Item() { clicked(*this); }
	Signal<MagicCubeProductMaterialItem&> clicked;
	Signal<MagicCubeProductMaterialItem&> removed;
	// Back in its pool nobody hears from it.
	void Forget() {
		clicked.DisconnectAll();
		removed.DisconnectAll();
	}

	void Made() override;

private:
	Ref<Node> plus;
	Ref<Node> flying;
	Ref<Item> item;
	BIND(MagicCubeProductMaterialItem, plus, flying, item)
	HANDLERS(MagicCubeProductMaterialItem, OnClick_Item)
};

// Turns items of the bag into others, by seven recipes. The battle stands still meanwhile.
class MagicCube : public Window, public iMessageBox {
public:
	void Show();
	void SetSelected(const MagicCubeInfo& recipe);

	void OnClick_Run();
	void OnClick_AutoSelectMaterial();
	void OnClick_ProductDesc();

	void Made() override;
	void Hidden() override;
	void FixedStep() override;
	void ClipStep() override;
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

private:
	void Watch(MagicCubeProductMaterialItem& slot, size_t place);
	void SetItem(size_t place, ItemInfo* item);
	void OnClick_Place(size_t place);
	void UpdateInfo();
	void SetBusy(bool busy);
	void RestCube();
	Task<> Spin();
	void TakeResult(const Outcome& outcome, const ItemInfo* result);
	MagicCubeProductMaterialItem& GetSlot(size_t place) const;
	bool IsDraw() const { return run.recipe->magicCubeItemType == eMagicCubeItemType::Normal; }

	std::vector<Ref<Node>> productUI; // for draws, and for what works on items that stay
	Ref<Node> circle;
	Ref<Node> cube;
	Ref<Node> flash;
	std::vector<Ref<Label>> productTitle;
	std::vector<Ref<Label>> productDescript;
	Ref<Node> materialGrid;
	Ref<Button> autoSelect;
	std::vector<Ref<MagicCubeProductMaterialItem>> fixedSlots; // the last is the result
	std::vector<Ref<Label>> slotTitle;
	Ref<Sprite> firstSign;
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	Ref<Button> runButton;
	Ref<Sprite> assetIcon;
	Ref<Label> assetAmount;
	BIND(MagicCube, productUI, circle, cube, flash, productTitle, productDescript, materialGrid, autoSelect, fixedSlots,
	     slotTitle, firstSign, scrollView, grid, runButton, assetIcon, assetAmount)
	HANDLERS(MagicCube, OnClick_Run, OnClick_AutoSelectMaterial, OnClick_ProductDesc)

	CellList<MagicCubeProductItem> productList{"MagicCubeProductItem"};
	CellList<MagicCubeProductMaterialItem> materialList{"MagicCubeProductMaterialItem"};
	CubeRun run{GetMagicCubeList()[0]};
	size_t chosenPlace = 0; // that an item is looked for
	bool isBusy = false;    // the server has been asked
	Task<> spinning;
	std::optional<Outcome> answer;
	std::optional<ItemInfo> result;
};
