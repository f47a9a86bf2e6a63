#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "foundation/singleton.h"

struct GameFlow;

// How many stones of the running region the player got today. Its picture empties towards midnight.
class StageJewelUI : public SingletonMono_Destroyable<StageJewelUI> {
public:
	static void Join(GameFlow& flow);

	void Init();
	void UpdateInfo();
	void OnClick_Item();

	void Made() override { SetActive(false); }
	void Step() override;

private:
	std::vector<Ref<Sprite>> icon; // the empty one and the full one
	Ref<Label> amount;
	BIND(StageJewelUI, icon, amount)
	HANDLERS(StageJewelUI, OnClick_Item)
};
