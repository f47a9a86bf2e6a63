#pragma once

#include "battle/screens/dps_item.h"
#include "engine/panel.h"
#include "ui/cell_list.h"

// The heroes by the damage that they have dealt in one family of modes, the strongest first.
class DPSGraph : public Component {
public:
	// Anew, for the heroes who are placed now.
	void UpdateList(eGameType newGameType);
	// Each frame. Nothing is drawn anew without a blow.
	void BattleUpdate();

private:
	Ref<ScrollView> scrollView;
	Ref<Widget> grid;
	BIND(DPSGraph, scrollView, grid)

	CellList<DPSItem> dpsItemList{"DPSItem"};
	eGameType gameType{};
};
