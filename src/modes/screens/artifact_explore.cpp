/*
 * Shows one spot of the artifact map and starts its battle or sweep. `Show` stores the spot and
 * fills what stays the same, then picks a difficulty. Each change of it goes through `SetLevel`,
 * which keeps it in range and lets `UpdateInfo` redraw what depends on it. A locked difficulty is
 * kept in the preferences for each spot and used at the next opening. A battle leaves the window
 * for the road registered here, which prepares it, books its result and returns to the map; a
 * sweep shows its rewards at once.
 */
#include "modes/screens/artifact_explore.h"

#include "battle/screens/dungeon_info_ui.h"
#include "battle/screens/give_up.h"
#include "battle/screens/mode_road.h"
#include "data/asset_names.h"
#include "data/my_player.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "items/artifact_data.h"
#include "modes/artifact_explorations.h"
#include "modes/ticket_manager.h"
#include "ui/doors/items.h"
#include "ui/doors/modes.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

#include <algorithm>
#include <cmath>

using ExtensionMethods::ToNumberFormat;

// Writes into the player's own record of spot 3-2 before opening the window, since `Show` reads
// the values only once. The tab is then pressed as a player would.
static void ShowSample(int tab) {
	UserArtifactMapInfo* const spot = Mine<UserArtifactMapData>().GetArtifactMapInfo(3, 2);
	spot->maxLevel = 12;
	spot->clearedCount = 11;
	Open::ArtifactExplore(nullptr, spot);
	Node* const window = MessageBoxManager::Instance().GetCurrentMessageBoxObject();
	window->GetInChildren<TabControl>()->tabItems.at(size_t(tab))->OnClick_Tab();
}

static const auto explore = WindowOf<ArtifactExplore>(Open::ArtifactExplore).Sample([] { ShowSample(0); });
static const bool rewardTab = Motifs::Add("ArtifactExploreRewards", &ShowSample, 1);

static const bool road =
    ModeRoad::Add({.type = eGameType::ArtifactExploration,
                   .returnsTo = eMainManu::Artifact,
                   .prepare = [] { Mine<ArtifactExplorations>().SetUpBattle(); },
                   .finished =
                       [](eBattleResult result) {
	                       // The result is booked first; the rewards are read after that.
	                       Mine<ArtifactExplorations>().Finish(result);
	                       DungeonInfoUI::Instance().Show(result, Mine<ArtifactExplorations>().GetRewards());
                       },
                   .leaveAsked = &GiveUp::Ask,
                   .returned = [] { MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::ArtifactMap); }});

// -- what there is to win

// "3~4", with what the placed artifacts add. The end of the draw itself never comes.
static std::string GetDropRange(const UserArtifactMapInfo& spot, int32_t difficulty) {
	// With a draw from 3 up to but not including 5, the text says "3~4".
	const int64_t least = spot.GetMinDropCount(difficulty), end = spot.GetMaxDropCount(difficulty);
	const int64_t plusLeast = spot.GetPlusDropCount(least), plusMost = spot.GetPlusDropCount(end);
	const int64_t most = end - 1;
	if (plusMost == 0)
		return Format("{0}~{1}", least, most);
	// The sums come first, then the added share in green. A least of 3 with 1 more and a most of 4
	// with 2 more give "4(+1)~6(+2)".
	return Format("{0}[00FF00](+{1})[-]~{2}[00FF00](+{3})[-]", least + plusLeast, plusLeast, most + plusMost, plusMost);
}

static void ShowArtifact(Sprite& icon, const UserArtifactMapInfo& spot) {
	icon.Set(std::string(spot.GetArtifact().atlas), std::string(spot.GetArtifact().icon));
}

// Both kinds of reward come without fail, so the chance is a fixed part of the text and only the
// amount differs.
void ArtifactExplorationRewardItem::Describe(const std::string& amount) {
	description->SetText(Format("{0}: 100%, {1}: {2}", Locale::Text("드롭 확률"), Locale::Text("드롭량"), amount));
}

// For the rewards that do not depend on the difficulty. `Show` fills these rows once.
void ArtifactExplorationRewardItem::Init(const AssetInfoClass& reward) {
	icon->Set(Util::GetAssetAtlas(reward.assetType), Util::GetAssetSprite(reward.assetType));
	title->SetText(Util::GetAssetString(reward.assetType));
	// Has to be switched off here, as the other `Init` may switch it on.
	randomClass->SetActive(false);
	std::string amount = Util::GetAssetAmountString(reward.amount, reward.assetType);
	if (reward.plusAmount > 0)
		amount += Format("[00FF00](+{0})[-]", ToNumberFormat(reward.plusAmount));
	Describe(amount);
}

// For the artifact, whose amount follows the difficulty, so `UpdateInfo` calls it again at each
// change.
void ArtifactExplorationRewardItem::Init(const UserArtifactMapInfo& spot, int32_t difficulty) {
	ShowArtifact(*icon, spot);
	title->SetText(Util::GetArtifactItemInfo(spot.artifactAbilityType).itemName);
	randomClass->SetActive(Util::IsRandomClassItem(spot.artifactAbilityType));
	Describe(GetDropRange(spot, difficulty));
}

// -- the window

void ArtifactExplore::Show(Ref<UserArtifactMapInfo> spot) {
	// Must come first: the keys of the preferences, `SetLevel` and `UpdateInfo` all read it.
	mapInfo = spot;
	title->SetText(Format("{0}({1}-{2})", spot->GetSpotName(), spot->area, spot->level));
	bg->SetName(std::string(spot->bg));
	curSpotLabel->SetText(spot->GetSpotName());
	// The last spot has no next one. Its label is emptied and the container hidden.
	nextSpotLabel->SetText(spot->nextSpot ? spot->nextSpot->GetSpotName() : std::string());
	spotInfoContainer->SetActive(spot->nextSpot);
	ticketIcon->Set("uiIcon", TicketManager::GetIcon(eTicketType::Expolration));

	const ArtifactItemInfo artifact = Util::GetArtifactItemInfo(spot->artifactAbilityType);
	ShowArtifact(*itemIcon, *spot);
	itemTitle->SetText(artifact.itemName);
	itemDesc->SetText(artifact.itemDesc);
	randomClass->SetActive(Util::IsRandomClassItem(spot->artifactAbilityType));

	// Shown for areas beyond the last open one, and for the last level of that area, after which
	// nothing more is open.
	lockedContainer->SetActive(spot->area > ArtifactExplorations::lastArea ||
	                           (spot->area == ArtifactExplorations::lastArea && spot->IsLastLevel()));
	const std::vector<AssetInfoClass> fixed = Mine<ArtifactExplorations>().GetFixedRewards();
	// Row 0 belongs to the artifact and is filled by `UpdateInfo`, so the fixed rewards start at
	// row 1. `at` throws if there are more of them than rows.
	for (size_t i = 0; i < fixed.size(); i++)
		rewardItems.at(i + 1)->Init(fixed[i]);
	// Limits the count so that the label never shows more wins than needed and the bar stays
	// between 0 and 1.
	const int32_t most = spot->GetMaximumClearedCount(), won = std::clamp(spot->clearedCount, 0, most);
	progressLabel->SetText(Format("{0} {1}/{2}", Locale::Text("전투 승리"), won, most));
	progress->SetValue(float(won) / float(most));

	// A lock that was never set does not read as 1, so the window opens at the highest level
	// reached.
	const bool locked = Preferences::GetInt(GetDifficultyLockTitle()) == 1;
	difficultyLock->Set(locked);
	// A stored level goes through the same limits as a pressed one, so it cannot exceed
	// `maxLevel`.
	SetLevel(locked ? Preferences::GetInt(GetDifficultyLockLevelTitle(), 1) : spot->maxLevel);
	tabControl->Init(this, 0);
	tabControl->SetLabel(0, Locale::Text("탐험 정보"));
	tabControl->SetLabel(1, Locale::Text("보상 정보"));
	tabControl->SetActiveTab(0);
	OnChangedTab(0, 0);
}

// Shows the content of the chosen tab and hides the others. The first argument is not needed for
// that.
void ArtifactExplore::OnChangedTab(int, int tabIndex) {
	for (size_t i = 0; i < tabContents.size(); i++)
		tabContents[i]->SetActive(int(i) == tabIndex);
}

void ArtifactExplore::UpdateInfo() {
	difficultyLabel->SetText(
	    Format("{0}: {1}", Locale::Text("난이도"), Format(Locale::Text("{0} 레벨"), currentLevel)));
	itemDropAmountLabel->SetText('x' + GetDropRange(*mapInfo, currentLevel));
	rewardItems.at(0)->Init(*mapInfo, currentLevel);
	// The same test decides in `OnClick_Battle`, so the label tells what a press will do.
	buttonLabel->SetText(Locale::Text(CanSweep() ? "소탕하기" : "탐험 시작"));
	// Each button goes dead at its end of the range, 1 or `maxLevel`.
	minusButton->SetInteractable(currentLevel > 1);
	plusButton->SetInteractable(currentLevel < mapInfo->maxLevel);
}

// -- the difficulty

std::string ArtifactExplore::GetDifficultyLockTitle() const {
	// One key for each server and spot; for spot 3-2 it ends in "DifficultyLock3_2". Changing the
	// format would lose the locks that players have set.
	return Format("{0}DifficultyLock{1}_{2}", Util::GetServerKey(), mapInfo->area, mapInfo->level);
}

// Holds the level, while the key above only holds whether the lock is on.
std::string ArtifactExplore::GetDifficultyLockLevelTitle() const {
	return Format("{0}DifficultyLockLevel{1}_{2}", Util::GetServerKey(), mapInfo->area, mapInfo->level);
}

void ArtifactExplore::SetLevel(int32_t level) {
	// Needs a `maxLevel` of at least 1, as `std::clamp` is undefined when the upper limit is below
	// the lower.
	currentLevel = std::clamp(level, 1, mapInfo->maxLevel);
	UpdateInfo();
}

// The stored level stays behind, but it is not read while the flag is 0.
void ArtifactExplore::Unlock() {
	Preferences::SetInt(GetDifficultyLockTitle(), 0);
	difficultyLock->Set(false);
}

void ArtifactExplore::OnClick_Minus() {
	// Choosing another level by hand ends the lock, or the next opening would go back to the old
	// level.
	Unlock();
	SetLevel(currentLevel - 1);
}

void ArtifactExplore::OnClick_Plus() {
	Unlock();
	SetLevel(currentLevel + 1);
}

void ArtifactExplore::OnClick_DifficultyLockToggle() {
	// The toggle has already changed when this runs, so its new state is stored.
	Preferences::SetInt(GetDifficultyLockTitle(), difficultyLock->IsOn());
	// The level is written only when locking, so it is the one on the screen at that moment.
	if (difficultyLock->IsOn())
		Preferences::SetInt(GetDifficultyLockLevelTitle(), currentLevel);
}

// -- off to it

void ArtifactExplore::OnClick_Battle() {
	ArtifactExplorations& explorations = Mine<ArtifactExplorations>();
	if (!CanSweep()) {
		// `CanStart` only asks whether a battle is possible; `TellOutcome` passes the answer to
		// the player and lets only a success go on.
		if (Util::TellOutcome(explorations.CanStart(*mapInfo), eToastType::CenterMessage))
			Fight();
	} else if (Util::TellOutcome(explorations.Sweep(*mapInfo, currentLevel), eToastType::CenterMessage)) {
		// Nothing was fought, so the result is given as a win and the panel is opened with
		// `justShow`.
		DungeonInfoUI::Instance().Show(eBattleResult::Win, explorations.GetRewards(), {.justShow = true});
	}
}

Task<> ArtifactExplore::Fight() {
	// Waits until the mode has been entered or refused. `CanStart` was asked earlier, so entering
	// can still fail, and the player is told.
	const bool in = co_await Mine<ArtifactExplorations>().Fight(mapInfo);
	if (!in)
		Toast::Instance().Show(eToastType::BottomMessage, eToastMessage::OccurError);
}

void ArtifactExplore::OnClick_ArtifactItem() {
	Open::ArtifactBookAllList(nullptr, mapInfo->artifactAbilityType);
}
