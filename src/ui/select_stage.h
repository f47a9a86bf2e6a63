#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "foundation/game_kinds.h"

// One of the regions to choose from, as a small picture of its land. The choice is remembered.
class SelectStage : public Component {
public:
	// The region that was chosen last on this server.
	static eStageMode GetLast();

	void Init(eStageMode shown);
	eStageMode GetRegion() const { return region; }
	// With its name beside it when the player is to be told.
	void SetSelected(bool isSelected, bool showTooltip);
	void SetEnable(bool enable);
	bool IsSelected() const { return selected->ActiveSelf(); }

	// For the window, which selects this one and takes the choice from the others.
	Signal<SelectStage&> chosen;

	void OnClick_Select();

private:
	Ref<Sprite> icon;
	Ref<Node> selected;
	BIND(SelectStage, icon, selected)
	HANDLERS(SelectStage, OnClick_Select)

	eStageMode region = eStageMode::Forest;
};
