#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "foundation/singleton.h"

#include <cstdint>

// The gold that the blows at the golden goblin have brought. It counts up, and coins burst from him.
class GoldDungeonUI : public SingletonMono_Destroyable<GoldDungeonUI> {
public:
	void SetShow(bool show);

	void Made() override { SetShow(false); }
	void Step() override;

	void OnClick_Gold();

private:
	void OnHit(int64_t damage, Vector2 place, bool critical);

	Ref<Node> container;
	Ref<Label> amount;
	Ref<Node> coins;
	BIND(GoldDungeonUI, container, amount, coins)
	HANDLERS(GoldDungeonUI, OnClick_Gold)

	// From which amount to which it counts, and for how long already.
	int64_t from = 0;
	int64_t shown = 0;
	int64_t target = 0;
	float time = 0;
	float swelling = 0;
};
