/*
 * Shows the ally heroes as cards ranked by damage, and makes room for them by hiding the bottom
 * menu. SetShow opens or closes the screen and empties the list; UpdateDPSList then has to be
 * called before Step does any work. It resets the damage meter, enters the heroes and asks for a
 * first ranking. From then on Step refills the cards in the meter's new order whenever that needs
 * an update, and MoveCards lets them slide to their places.
 */
#include "battle/screens/large_fight_ui.h"

#include "battle/dps_manager.h"
#include "battle/screens/timer_ui.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "data/game_mode.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "ui/fitting.h"
#include "ui/main_menu.h"
#include "ui/ui_manager.h"

#include <algorithm>
#include <cmath>

// px, where the system keeps nothing for itself
static constexpr float timerTop = 138;
static constexpr float closeTop = 72;
static constexpr float closeBelowHead = 184;
static constexpr float cardsHeight = 266;
static constexpr float cardWidth = 154; // px, with the gap beside it
static constexpr float moveLength = 0.2f;

void LargeFightUI::SetShow(bool show, bool hasHead) {
	container->SetActive(show);
	MainMenu::Instance().SetShowBottomMenu(!show);
	// Stops Step until the list is filled again; `moved` still has the length of the old list.
	updatedDPSItem = false;
	dpsItemList.Clear();
	if (!show)
		return;
	TimerUI::Instance().SetTop(timerTop);
	Util::StayBelowNotch(*topAnchor, hasHead ? closeBelowHead : closeTop);
	bottomAnchor->layout.height = cardsHeight + UIManager::Instance().bottomUIOffsetY;
	bottomAnchor->Invalidate();
}

void LargeFightUI::UpdateDPSList() {
	const eGameType mode = GameState::Current().gameType;
	DPSManager& meter = DPSManager::Instance();
	if (GameMode::Current().damageMeter == eDamageMeter::Guild)
		meter.DoResetGuildData();
	else
		meter.DoReset();
	std::vector<UserCharacterInfo*> heroes;
	for (const Ref<Unit>& unit : UnitManager::Instance().allyList)
		if (unit && unit->characterInfo)
			heroes.push_back(unit->characterInfo.Get());
	int32_t place = 0;
	dpsItemList.Show(grid.Get(), heroes, [&](GuildBattleDPSItem& cell, UserCharacterInfo* hero) {
		cell.Init(*hero, mode, ++place);
		meter.AddHero(*hero);
	});
	// One entry for each card, as MoveCards reads both by the same index.
	moved.assign(heroes.size(), 0);
	meter.SetNeedUpdate();
	updatedDPSItem = true;
	scrollView->ToStart();
}

void LargeFightUI::Step() {
	if (!updatedDPSItem)
		return;
	const eGameType mode = GameState::Current().gameType;
	const eGameType meterType = DPSManager::GetGameTypeForDPS(mode);
	if (DPSManager& meter = DPSManager::Instance(); meter.IsNeedUpdate(meterType)) {
		// Who stood on which card must be noted before the cards are refilled, or the way each
		// hero came could not be told.
		std::vector<UserCharacterInfo*> before;
		for (size_t i = 0; i < dpsItemList.size(); i++)
			before.push_back(dpsItemList[i].GetHero());
		const std::vector<DPSInfo> list = meter.SetUpdate(meterType);
		for (size_t i = 0; i < std::min(list.size(), dpsItemList.size()); i++) {
			if (!list[i].hero)
				continue;
			dpsItemList[i].UpdateInfo(*list[i].hero, mode, int32_t(i) + 1, &list[i]);
			if (const auto old = std::ranges::find(before, list[i].hero.Get()); old != before.end())
				// From far away it comes only the last step, or many would fly across each other.
				moved[i] = std::clamp(moved[i] + float(old - before.begin()) - float(i), -1.0f, 1.0f);
		}
	}
	MoveCards();
}

// Cards that change places slide past each other.
void LargeFightUI::MoveCards() {
	for (size_t i = 0; i < dpsItemList.size(); i++) {
		if (moved[i] == 0)
			continue;
		// At 60 frames a second about 0.83 of the distance remains after each frame. The lower
		// bound keeps a frame longer than 0.1 s from throwing the card past its place.
		moved[i] *= std::max(1 - FrameTime() / moveLength * 2, 0.0f);
		// Shrinking alone would never reach 0. The position is still set once with 0 before the
		// card is skipped.
		if (std::abs(moved[i]) < 0.02f)
			moved[i] = 0;
		// The child moves and not the cell, whose own place in the grid stays as it is.
		dpsItemList[i].GetNode()->Child(size_t(0))->SetPosition({moved[i] * cardWidth, 0});
	}
}
