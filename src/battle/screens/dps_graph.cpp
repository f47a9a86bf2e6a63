/*
 * Keeps a list of heroes ranked by damage. UpdateList builds the rows and sets them in place at
 * once; BattleUpdate later hands each row its new rank and figures, and the row glides there by
 * itself.
 */
#include "battle/screens/dps_graph.h"

#include "battle/dps_manager.h"

void DPSGraph::UpdateList(eGameType newGameType) {
	gameType = newGameType;
	DPSManager& meter = DPSManager::Instance();
	int32_t place = 0;
	dpsItemList.Show(grid->GetNode(), DPSManager::GetHeroes(gameType), [&](DPSItem& row, UserCharacterInfo* hero) {
		meter.AddHero(*hero);
		row.Init(*hero, gameType, ++place);
		row.PutInPlace();
	});
	grid->layout.height = float(place) * (DPSItem::height + DPSItem::gap);
	grid->Invalidate();
	scrollView->ToStart();
	// Makes the next BattleUpdate fill the new rows without waiting for a blow.
	meter.SetNeedUpdate();
}

void DPSGraph::BattleUpdate() {
	DPSManager& meter = DPSManager::Instance();
	if (!Active() || dpsItemList.size() == 0 || !meter.IsShown() || !meter.IsNeedUpdate(gameType))
		return;
	// Rises only when a record meets its row, so heroes without a row leave no gap.
	int32_t place = 0;
	for (const DPSInfo& info : meter.SetUpdate(gameType))
		for (size_t i = 0; i < dpsItemList.size(); i++)
			if (info.hero && dpsItemList[i].GetHero() == info.hero.Get())
				dpsItemList[i].UpdateInfo(*info.hero, gameType, ++place, &info);
}
