#pragma once

#include "engine/binding.h"
#include "engine/clip.h"
#include "engine/controls.h"
#include "engine/panel.h"
#include "engine/task.h"
#include "mining/screens/hero_soul_item_slot.h"
#include "mining/screens/smithy_material_item.h"
#include "ui/cell_list.h"
#include "ui/default_ui_menu.h"
#include "ui/message_box_manager.h"
#include "ui/progress_bars.h"

class SoulItemInfo;

// What is over the anvil: the item that has just been forged, in the light of its grade, or a hammer that invites the
// player to forge one.
class BlackSmithProductItem : public Component {
public:
	void ShowItem(const SoulItemInfo& item);
	void Hide();
	// The smith needs nobody who presses while he works by himself.
	void SetInvites(bool wanted);

private:
	Task<> Rise();

	Ref<Node> hammer;
	Ref<Node> container;
	Ref<Sprite> rays;
	Ref<Sprite> light;
	Ref<Sprite> itemQualityBorder;
	Ref<Sprite> icons;
	Ref<Label> levels;
	BIND(BlackSmithProductItem, hammer, container, rays, light, itemQualityBorder, icons, levels)

	Task<> rising;
	bool invites = true;
};

// The glass of souls, whose level follows the stock.
class VillageSmithySoulCapsule : public Component {
public:
	void Step() override;
	void OnClick_Item();

private:
	Ref<ProgressBar> progressBar;
	Ref<Label> info;
	BIND(VillageSmithySoulCapsule, progressBar, info)
	HANDLERS(VillageSmithySoulCapsule, OnClick_Item)

	float shownSoul = 0;
	float speed = 0; // litres a second, on the way to `target`
	int32_t target = -1;
	int32_t capacity = 0;
};

// The soul smithy: the anvil between the ten slots of the selected hero, what a forge costs, and the ways to forge.
// What is forged by itself goes on while other pages show.
class VillageSmithy : public Component, public iDefaultUIMenu, public iMessageBox {
public:
	void Init(DefaultUIMenu& menu) override;
	void SetShow(bool show) override;
	void UIUpdate() override;
	void UpdateMenuContent() override;
	eDefaultUIMenu GetMenu() const override { return eDefaultUIMenu::Smithy; }
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void OnClick_TouchHere();
	void OnClick_SoulInfo();
	void OnClick_Help();
	void OnClick_Auto();
	void OnClick_OneSet();
	void OnClick_Exit();
	void OnClick_Setting();

private:
	void Work();
	void UpdateAll();
	void UpdateSlots();
	void UpdateMaterials();
	void UpdateInfo();
	void UpdateAutoMode();
	void OnForged();
	void OnDecided();
	void OnClipEvent(std::string event);
	void EndSparks();
	void ShowLater(eMessageBoxType type); // what is for players who have finished the missions
	void PointAtTask();
	void TellFree() const;

	Ref<Node> touchHere;
	Ref<Node> autoGlow;
	Ref<Node> autoEffect;
	Ref<Node> sparks;
	Ref<ClipSprite> smith;
	Ref<BlackSmithProductItem> productItem;
	std::vector<Ref<HeroSoulItemSlot>> slots;
	Ref<Node> freeContainer;
	Ref<Label> freeInfo;
	Ref<Node> soulIcon;
	Ref<Label> soulCost;
	Ref<Node> grid;
	Ref<ProgressBarAni> progress;
	Ref<Label> progressLabel;
	Ref<Node> exitIcon;
	BIND(VillageSmithy, touchHere, autoGlow, autoEffect, sparks, smith, productItem, slots, freeContainer, freeInfo,
	     soulIcon, soulCost, grid, progress, progressLabel, exitIcon)
	HANDLERS(VillageSmithy, OnClick_TouchHere, OnClick_SoulInfo, OnClick_Help, OnClick_Auto, OnClick_OneSet,
	         OnClick_Exit, OnClick_Setting)

	Ref<DefaultUIMenu> parent;
	Ref<ClipPlayer> player;
	CellList<SmithyMaterialItem> materials{"SmithyMaterialItem"};
};
