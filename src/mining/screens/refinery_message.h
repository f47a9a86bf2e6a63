#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/sprite.h"
#include "foundation/singleton.h"

// The banner that all ore is refined, for a player who looks at something else. A tap leads to the refinery.
class RefineryMessage : public SingletonMono_Destroyable<RefineryMessage> {
public:
	void Show();
	void Hide();

	void Made() override;
	void FixedStep() override;
	void OnClick_Item();

private:
	void SetShow(bool show);

	Ref<Node> main;
	Ref<Sprite> icon;
	BIND(RefineryMessage, main, icon)
	HANDLERS(RefineryMessage, OnClick_Item)

	float sumTime = 0;
};
