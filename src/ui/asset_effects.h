#pragma once

#include "data/asset_record.h"
#include "data/pooling_manager.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/panel.h"
#include "engine/task.h"
#include "foundation/singleton.h"
#include "ui/busy_indicator.h"

#include <deque>
#include <vector>

struct AssetChange;

// A line that tells of one gain. It grows in, is pushed up by newer ones, and fades when none has come for a while.
class AssetLogItem : public Component {
public:
	void Init(PoolingObjectInfo* pooled, const AssetInfoClass& gain);
	void SetScale(float scale);
	void SetYPos(float height, bool stopAppearing);
	float GetScale() const { return goalScale; }
	float GetFrameHeight() const { return frame->Height() - 5; }
	float GetTop() const;
	void FadeAway();

	void Step() override;
	void DoDestroy();

private:
	Task<> Appear();
	Task<> ScaleTo(float scale);
	Task<> MoveTo(float height);
	Task<> Disappear();

	Ref<Sprite> icon;
	Ref<Label> amount;
	Ref<Widget> frame;
	Ref<Widget> whole;
	BIND(AssetLogItem, icon, amount, frame, whole)

	Ref<PoolingObjectInfo> poi;
	float goalScale = 1;
	float sumTime = 0;
	bool inited = false;
	Task<> appearing, scaling, moving, disappearing;
};

// Lists the gains of a stage battle, one line after the other.
class AssetLogManager : public SingletonMono_Destroyable<AssetLogManager>, public iLocaleUpdate {
public:
	// Lines only enter in the stage, and when the player wants to see them.
	void Init() { inited = true; }
	void ShowLog(const AssetInfoClass& gain);
	void RemoveItem(AssetLogItem* line);
	void DoUpdateLocale() override; // what was written goes

	void Made() override;
	void Step() override;

private:
	void OnAssetChanged(const AssetChange& change);
	void PlaceAboveMenus();
	void Arrange();
	void StayBelowBanners();

	Ref<Node> container;
	BIND(AssetLogManager, container)

	std::deque<AssetInfoClass> waiting;
	std::vector<Ref<AssetLogItem>> logList; // the oldest first
	float pause = 0;                        // until the next line may enter
	bool inited = false;
};

// A small icon with the change that floats away from its cell.
class AssetUpdateEffect : public Component {
public:
	Task<> Show(Ref<PoolingObjectInfo> pooled, Vector3 place, AssetInfoClass asset, int64_t change);

private:
	Ref<Sprite> icon;
	Ref<Label> amount;
	BIND(AssetUpdateEffect, icon, amount)
};

class AssetUpdateEffectManager : public SingletonMono_Destroyable<AssetUpdateEffectManager> {
public:
	void Show(Vector3 place, const AssetInfoClass& asset, int64_t change);
};
