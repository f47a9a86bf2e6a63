#pragma once

#include "engine/clip.h"
#include "engine/task.h"
#include "ui/pooling_manager.h"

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
