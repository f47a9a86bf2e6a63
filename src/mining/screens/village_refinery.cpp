/*
 * Runs the refinery page: the queue, four machines, the bag and the boosts. Signals from the
 * mining data call the matching update, and those that redraw cells skip a hidden page, so SetShow
 * refreshes everything when it opens. While the page is active, UIUpdate moves the progress bar on
 * each call and renews states without a signal of their own about once in 60 frames. Finished
 * ingots and the end of all work are handled even when the page is hidden.
 */
#include "mining/screens/village_refinery.h"

#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "data/server_prefab_data.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "mining/mining_signals.h"
#include "mining/refinery_boosts.h"
#include "mining/screens/refinery_message.h"
#include "mining/user_village_data.h"
#include "ui/getting_items.h"
#include "ui/outcomes.h"
#include "ui/toast.h"

#include <algorithm>
#include <numeric>

static const bool offered = DefaultUIMenu::Offer(eDefaultUIMenu::Refinery, "VillageRefinery");

void VillageRefinery::Init(DefaultUIMenu& menu) {
	parent = &menu;
	LocaleManager::Instance().Add(this);
	MiningSignals& signals = MiningSignals::Current();
	signals.refineryChanged.Connect(this, &VillageRefinery::UpdateRefinerys);
	signals.bagChanged.Connect(this, &VillageRefinery::UpdateBag);
	// The title holds the level, so a new level takes the same path as a new language, which also
	// redraws the cells.
	signals.levelChanged.Connect(this, &VillageRefinery::DoUpdateLocale);
	signals.batchRefined.Connect(this, &VillageRefinery::OnRefined);
	signals.refineryDone.Connect(this, &VillageRefinery::OnDone);
	GuideState::Current().changed.Connect(this, &VillageRefinery::ShowGuideArrow);
}

void VillageRefinery::SetShow(bool show) {
	// This comes first, because UpdateRefinerys returns at once while the node is inactive.
	SetActive(show);
	if (!show)
		return;
	RefineryMessage::Instance().Hide();
	progress->SetProgress(Mine<UserVillageData>().GetRefineryProgress());
	DoUpdateLocale();
	UpdateEffect();
	bag->Show();
	// The oldest batch is the last cell, so scrolling to the end brings it into view.
	queueView->ToEnd();
	ShowGuideArrow();
}

void VillageRefinery::DoUpdateLocale() {
	title->SetText(Format("{0} {1}", Locale::Text("정제소"),
	                      Format(Locale::Text("{0} 레벨"), Mine<UserVillageData>().GetRefineryLevel())));
	UpdateRefinerys();
}

// The oldest batch stands at the bottom. Above the open places stands the one to buy next, and one lock for the rest.
void VillageRefinery::UpdateRefinerys() {
	if (!GetNode()->ActiveSelf())
		return;
	// Two places are added to the open ones, for the purchase and the lock, up to ten beyond the
	// maximum. With 3 open places 5 are shown.
	const int32_t shown =
	    std::min(Mine<UserVillageData>().GetOpenedPendingSlotCount() + 2, UserVillageData::maxPendingSlots + 10);
	std::vector<int32_t> places(size_t(shown), 0);
	// Counting from the back gives 4, 3, 2, 1, 0 for five places, which puts slot 0 at the bottom.
	std::iota(places.rbegin(), places.rend(), 0);
	queue.Show(queueGrid.Get(), places, [](RefineryPendingItem& cell, int32_t slot) { cell.Show(slot); });
	constexpr int32_t allMachines[] = {0, 1, 2, 3};
	machines.Show(machineGrid.Get(), allMachines, [](RefineryItem& cell, int32_t machine) { cell.Show(machine); });
	UpdateInfo();
}

void VillageRefinery::UpdateBag() {
	if (GetNode()->ActiveSelf())
		bag->UpdateItems();
}

void VillageRefinery::UpdateInfo() {
	const bool working = !Mine<UserVillageData>().IsAllEmptyRefiningSlots();
	refinery->SetWorking(working);
	smokeContainer->SetActive(working);
	progress->UpdateInfo(Mine<UserVillageData>().GetRefineryProgress());
	progressLabel->SetText(Mine<UserVillageData>().GetRefineryProgressInfo());
}

void VillageRefinery::UpdateEffect() {
	// Boosts are read again here and in the regular update, so an effect goes out soon after its
	// boost has ended.
	autoRefineEffect->SetActive(Util::IsAllEnabledAutoRefine());
	speedUpEffect->SetActive(Util::IsEnabledSpeedUpRefinener());
}

void VillageRefinery::UIUpdate() {
	if (!Active())
		return;
	progress->UIUpdate();
	if (FrameNumber() % 60 == 0) {
		UpdateInfo();
		UpdateEffect();
		ShowGuideArrow();
	}
}

void VillageRefinery::ShowGuideArrow() {
	// No arrow is asked for while a message box is open; OnResult asks again when one answers.
	if (!Active() || MessageBoxManager::Instance().IsActiveMessageBox())
		return;
	bag->ShowGuideArrow();
	const eMissionID mission = GuideState::Current().currentMission;
	// The early missions are done on other pages, so the arrow points at the exit. During
	// RefiningOre it is left to the bag.
	if (mission <= eMissionID::ProductSoulItem2 && mission != eMissionID::RefiningOre)
		GuideState::Current().arrowAsked(exitIcon.Get());
}

// -- what the machines bring

void VillageRefinery::OnRefined(const MineItemInfo& ingots, int32_t machine) {
	// On a hidden page the flight starts at the container itself instead of the machine's cell.
	// The machine number is the index of its cell, which holds because the cells are filled in the
	// order 0 to 3.
	const Node& from = Active() ? *machines[size_t(machine)].GetNode() : *gettingItemContainer;
	GettingItemEffectManager::Instance().Show(eDefaultUIMenu::Refinery, gettingItemContainer.Get(),
	                                          Flat(from.WorldPosition()), ingots.GetAtlas(), ingots.GetIcon(),
	                                          ingots.count);
}

void VillageRefinery::OnDone() {
	// The message is for players on another page, and a server setting of 0 turns it off.
	if (!Active() && ServerPrefabData::GetInt("RefineryAlarm") != 0)
		RefineryMessage::Instance().Show();
}

// -- presses

void VillageRefinery::OpenBoost(eMessageBoxType window) {
	// Both boosts stay closed until all guide missions are done; before that the player is told
	// why.
	if (GuideState::Current().completedAllMission)
		MessageBoxManager::Instance().Show(this, window);
	else
		Util::TellOutcome(eOutcome::AllMissionsFirst, eToastType::BottomMessage);
}

void VillageRefinery::OnClick_AutoRefine() {
	OpenBoost(eMessageBoxType::AutoRefine);
}

void VillageRefinery::OnClick_SpeedUp() {
	OpenBoost(eMessageBoxType::RefinerySpeedUp);
}

void VillageRefinery::OnClick_Setting() {
	MessageBoxManager::Instance().Show(this, eMessageBoxType::RefineryLevelUp);
}

void VillageRefinery::OnClick_Exit() {
	parent->ShowMenu(eDefaultUIMenu::Village);
}

// Any window may have changed a boost or covered the arrow, so neither its type nor its result
// matters.
void VillageRefinery::OnResult(eMessageBoxType, eMessageBoxResult, Node*) {
	UpdateEffect();
	ShowGuideArrow();
}
