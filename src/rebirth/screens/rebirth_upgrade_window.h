/*
 * Declares a window that raises an upgrade by one level, together with its two kinds of rows: one
 * for what each region gains, one for what the level costs. The window hands data down to the rows
 * in Show, and the rows keep what they need for later taps. Two small subclasses choose which
 * upgrade the shared window works on.
 */
#pragma once

#include "engine/window.h"
#include "rebirth/rebirth_upgrades.h"
#include "ui/message_box_manager.h"

// Its body is in the source file, so this header can use it only by pointer or reference.
struct UpgradeLook;

// What an upgrade does in one region. The region that grows next shines.
class ShoesLevelUpEffectItem : public Component {
public:
	void Show(eStageMode region, const UpgradeLook& look, const RebirthUpgrade& upgrade);
	void Flash();
	void OnClick_Item();

private:
	Ref<Sprite> land;
	Ref<Sprite> frame;
	Ref<Label> title;
	Ref<Label> value;
	BIND(ShoesLevelUpEffectItem, land, frame, title, value)
	HANDLERS(ShoesLevelUpEffectItem, OnClick_Item)

	std::string info;
};

// A material of the next level: needed, and there.
class ShoesLevelUpMaterialItem : public Component {
public:
	void Init(const ItemCost& cost);
	// Reads the held amount again, while the cost stays as Init stored it.
	void UpdateInfo();

	void OnClick_ItemInfo();
	void OnClick_Plus();

private:
	Ref<Sprite> icon;
	Ref<Label> itemName;
	Ref<Label> needAmountLabel;
	Ref<Label> haveAmountLabel;
	BIND(ShoesLevelUpMaterialItem, icon, itemName, needAmountLabel, haveAmountLabel)
	HANDLERS(ShoesLevelUpMaterialItem, OnClick_ItemInfo, OnClick_Plus)

	std::optional<ItemCost> material;
};

// One more level of what no rebirth takes away, for materials and jewels or honour points.
class RebirthUpgradeWindow : public Window {
public:
	void Made() override;
	void Show();

	void OnClick_JewelLevelUp() { LevelUp(eAssetType::Jewel); }
	void OnClick_HonorLevelUp() { LevelUp(eAssetType::HonorPoint); }

protected:
	// Set by the subclass constructors and not owned. Show and LevelUp follow it unchecked, so a
	// new subclass has to set it too.
	const UpgradeLook* look = nullptr;

private:
	void LevelUp(eAssetType currency);

	Ref<Label> itemName;
	Ref<Label> materialTitle;
	Ref<Label> needJewelAmount;
	Ref<Label> needHonorAmount;
	Ref<Node> maxLevelContainer;
	Ref<Label> maxLevelInfo;
	std::vector<Ref<ShoesLevelUpEffectItem>> levelUpEffectItems; // by region
	// Filled by position from the upgrade's own list of materials.
	std::vector<Ref<ShoesLevelUpMaterialItem>> levelUpMaterialItems;
	BIND(RebirthUpgradeWindow, itemName, materialTitle, needJewelAmount, needHonorAmount, maxLevelContainer,
	     maxLevelInfo, levelUpEffectItems, levelUpMaterialItems)
	HANDLERS(RebirthUpgradeWindow, OnClick_JewelLevelUp, OnClick_HonorLevelUp)
};

class RebirthGodLevelUp : public RebirthUpgradeWindow {
public:
	RebirthGodLevelUp();
	BIND(RebirthGodLevelUp)
};

class ShoesLevelUp : public RebirthUpgradeWindow {
public:
	ShoesLevelUp();
	BIND(ShoesLevelUp)
};
