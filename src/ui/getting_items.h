#pragma once

#include "data/asset_record.h"
#include "data/pooling_manager.h"
#include "engine/binding.h"
#include "engine/panel.h"
#include "foundation/singleton.h"
#include "ui/default_ui_menu.h"

#include <array>
#include <string>
#include <vector>

// An icon with its count that rises where something was made.
class GettingItem : public Component {
public:
	void Init(PoolingObjectInfo& pooled, const std::string& atlas, const std::string& spriteName, int64_t shownCount,
	          int depth, float delay);
	void BattleLateUpdate();
	bool IsGone() const { return !poi; }

private:
	Ref<Node> content;
	Ref<Sprite> icon;
	Ref<Label> count;
	BIND(GettingItem, content, icon, count)

	Ref<PoolingObjectInfo> poi;
	Vector3 initPos;
	float delayTime = 0;
	float sumTime = 0;
};

// What the buildings make rises twice: where it was made, and over the building in the village, there one after the
// other.
class GettingItemEffectManager : public SingletonMono_Destroyable<GettingItemEffectManager> {
public:
	// The menu is the page of the building; the place is where the first icon starts, in units of the interface.
	// Without a container the place is out of view, and only the building shows it.
	void Show(eDefaultUIMenu menu, Node* container, Vector2 startPos, const std::string& atlas,
	          const std::string& spriteName, int64_t count);

	void LateStep() override;

private:
	void AddItem(Node& container, Vector2 startPos, const std::string& atlas, const std::string& spriteName,
	             int64_t count, float xOffset, float delay);
	BIND(GettingItemEffectManager)

	std::vector<Ref<GettingItem>> itemList;
	std::array<float, size_t(eDefaultUIMenu::Max)> delayTimes{}; // until the next icon of a building may start at once
	int depth = 0;
};

// Coins that burst from a place and fly into the cell of their currency. The amount is given when they arrive.
class GettingAssetEffect : public Component {
public:
	void StartAni(PoolingObjectInfo& pooled, eAssetType type, int64_t amount);

private:
	Task<> Fly(eAssetType type, int64_t amount);
	void Move(Node& coin, Vector3 to, float seconds) const;

	std::vector<Ref<Sprite>> coins;
	BIND(GettingAssetEffect, coins)

	Ref<PoolingObjectInfo> poi;
};
