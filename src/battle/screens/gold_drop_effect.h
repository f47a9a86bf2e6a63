#pragma once

#include "data/pooling_manager.h"
#include "engine/clip.h"
#include "engine/task.h"
#include "foundation/singleton.h"

#include <vector>

// Coins that burst from the golden goblin, bounce and fade.
class GoldDropEffect : public Component {
public:
	void DropGold(PoolingObjectInfo& pooled, Vector2 pos);
	void DoDestory();

	// Its time is over; whoever keeps it takes it back.
	Signal<GoldDropEffect&> finished;

private:
	Task<> CoAnimateGold(Vector2 startPos);

	Ref<PoolingObjectInfo> poi;
	Ref<WorldSprite> sprite;
	Task<> falling;
};

// The coins of the modes in which each blow is worth gold.
class GoldDropEffectManager : public SingletonMono_Destroyable<GoldDropEffectManager> {
public:
	// Only such a mode shows them.
	void SetShow(bool show) { SetActive(show); }
	// At a place of the field; a critical blow brings twice as many.
	void DoDrop(Vector2 place, bool isCritical);
	void DoDestory(); // all of them

	void Made() override;

private:
	void OnFinished(GoldDropEffect& coin);

	std::vector<Ref<GoldDropEffect>> effectList;
};
