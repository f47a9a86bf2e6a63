#pragma once

#include "battle/screens/guild_battle_dps_item.h"
#include "data/game_flow.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/panel.h"
#include "foundation/singleton.h"
#include "ui/cell_list.h"

#include <vector>

// What stands around raids and battles of guilds: the heroes by their damage, and the way out. The main menu has no use
// there.
class LargeFightUI : public SingletonMono_Destroyable<LargeFightUI> {
public:
	// `hasHead`: the names of both sides, or the gold, stand above the fight.
	void SetShow(bool show, bool hasHead = false);
	// Once the heroes stand on the field.
	void UpdateDPSList();

	void Made() override { SetShow(false); }
	void Step() override;

	void OnClick_Close() { GameFlow::Current().modes->AskToLeave(); }

private:
	void MoveCards();

	Ref<Node> container;
	Ref<Widget> topAnchor;
	Ref<Widget> bottomAnchor;
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(LargeFightUI, container, topAnchor, bottomAnchor, scrollView, grid)
	HANDLERS(LargeFightUI, OnClick_Close)

	CellList<GuildBattleDPSItem> dpsItemList{"GuildBattleDPSItem"}; // by rank
	std::vector<float> moved;                                       // how many places each card still is from its own
	bool updatedDPSItem = false;
};
