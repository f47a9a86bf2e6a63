#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "foundation/singleton.h"

struct GameFlow;

// What a rebirth would bring now, beside the stages. It counts up with each new one, and a tap opens the map.
class RebirthUI : public SingletonMono_Destroyable<RebirthUI> {
public:
	static void Join(GameFlow& flow);

	void Init();
	void Made() override { SetActive(false); }
	void Step() override;
	void OnClick_Rebirth();

private:
	void UpdateInfo();
	Task<> CountUp(int64_t from, int64_t to);

	Ref<Label> amount;
	Ref<Node> plusContainer;
	BIND(RebirthUI, amount, plusContainer)
	HANDLERS(RebirthUI, OnClick_Rebirth)

	Task<> ieUpdateAmount;
};
