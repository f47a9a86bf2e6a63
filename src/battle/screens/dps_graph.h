#pragma once

#include "battle/screens/dps_item.h"
#include "engine/panel.h"
#include "ui/cell_list.h"

// The placed heroes by the damage that they have dealt in one family of modes, the strongest first.
class DPSGraph : public Component {
public:
	// Anew, for the heroes who are placed now. One game type stands for its family.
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
