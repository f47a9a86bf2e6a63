/*
 * Shows the chest for offline rewards, full or empty as OfflineBattleManager reports it. Made
 * keeps it hidden until Init, registered through GameFlow, puts it among the stage signs and
 * listens for new rewards.
 */
#include "modes/screens/offline_reward_icon.h"

#include "data/game_flow.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "modes/offline_battle_manager.h"
#include "ui/message_box_manager.h"
#include "ui/ui_manager.h"

void OfflineRewardIcon::Join(GameFlow& flow) {
	flow.signs.Fill("OfflineRewardIcon", [] { Instance().Init(); });
}

static const bool joins = GameFlow::Add("OfflineRewardIcon", &OfflineRewardIcon::Join);

void OfflineRewardIcon::Made() {
	SetActive(false);
	tooltipContainer->SetActive(false);
}

void OfflineRewardIcon::Init() {
	GetNode()->SetParentAndReset(UIManager::Instance().stageSigns.Get());
	SetActive(true);
	Mine<OfflineBattleManager>().rewardAdded.Connect(this, [this](int32_t) {
		// Opened before UpdateIcon, which closes it again if the manager turns out to be empty.
		tooltipContainer->SetActive(true);
		UpdateIcon();
	});
	UpdateIcon();
}

// A claim and a rebirth take from it, too.
void OfflineRewardIcon::Step() {
	if (FrameNumber() % 60 == 0)
		UpdateIcon();
}

void OfflineRewardIcon::UpdateIcon() {
	const bool full = !Mine<OfflineBattleManager>().IsEmptyRewardAssets();
	icon->SetName(full ? "shome_sub_icon_chest2" : "shome_sub_icon_chest1");
	shine->SetActive(full);
	// A full chest leaves the tooltip as it is, so one that the player has dismissed stays closed
	// until another reward arrives.
	if (!full)
		tooltipContainer->SetActive(false);
}

void OfflineRewardIcon::OnClick_Reward() {
	tooltipContainer->SetActive(false);
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::AutoBattleResult);
}
