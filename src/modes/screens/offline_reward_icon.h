#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "foundation/singleton.h"

struct GameFlow;

// The chest that holds what absences have brought. When there is more in it, it says so until somebody opens it.
class OfflineRewardIcon : public SingletonMono_Destroyable<OfflineRewardIcon> {
public:
	static void Join(GameFlow& flow);

	void Init();
	void OnClick_Reward();

	void Made() override;
	void Step() override;

private:
	void UpdateIcon();

	Ref<Sprite> icon;
	Ref<Node> shine;
	Ref<Node> tooltipContainer;
	BIND(OfflineRewardIcon, icon, shine, tooltipContainer)
	HANDLERS(OfflineRewardIcon, OnClick_Reward)
};
