#pragma once

#include "engine/window.h"
#include "heroes/screens/stat_graph.h"
#include "heroes/user_character_info.h"
#include "ui/message_box_manager.h"

// Sells a hero the best basic stats of his tier: those of today above, the best ones below.
class HeroMaxStat : public Window, public iMessageBox {
public:
	void Show(Ref<UserCharacterInfo> shown);

	void OnClick_Max();
	void OnClick_Help();

private:
	Ref<StatGraph> statCurrent;
	Ref<StatGraph> statMax;
	Ref<Label> info;
	Ref<Label> needAmountLabel;
	Ref<Button> buttonMax;
	BIND(HeroMaxStat, statCurrent, statMax, info, needAmountLabel, buttonMax)
	HANDLERS(HeroMaxStat, OnClick_Max, OnClick_Help)

	Ref<UserCharacterInfo> hero;
	std::unique_ptr<UserCharacterInfo> heroMax; // the same hero at his best
};
