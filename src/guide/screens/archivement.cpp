/*
 * Fills the achievements window: a tab for each ladder, and in it a row for each region with the
 * next step and its reward. A change of tab gives the rows their ladder and region; after that
 * they are refreshed every 60 frames and on a claim. The progress itself stays in
 * `ArchivementData` and is asked for anew at each refresh. While the window is closed, the data's
 * `waiting` signal sets the alarm mark instead, and `Show` takes it away.
 */
#include "guide/screens/archivement.h"

#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/place_names.h"
#include "engine/game.h"
#include "engine/tween.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "guide/screens/claimed.h"
#include "ui/alarms.h"
#include "ui/motifs.h"
#include "ui/window_entry.h"

#include <cmath>
#include <numbers>

using enum eArchivementLadder;

namespace {

const auto entry = WindowOf<Archivement>(eMessageBoxType::Archivement);
const bool joins = GameFlow::Add("Archivement", &Archivement::Join);
const bool pictured = Motifs::Add("ArchivementDragons", [](int) {
	MessageBoxManager& windows = MessageBoxManager::Instance();
	windows.Show(nullptr, eMessageBoxType::Archivement);
	windows.GetCurrentMessageBoxObject()->GetAllInChildren<TabControlItem>().at(1)->OnClick_Tab();
});

bool CanClaim(eArchivementLadder ladder) {
	return std::ranges::any_of(NamesOf(eStageMode()).Entries(), [ladder](const EnumNames::Entry& region) {
		return Mine<ArchivementData>().CanClaim(ladder, eStageMode(region.value));
	});
}

} // namespace

// -- the reward

void ArchivementRewardItem::Show(bool canClaim) {
	frameBorder->SetName(canClaim ? "icon_frame_b7" : "icon_frame_b2");
	shine->SetActive(canClaim);
	rewardAmount->SetText(ExtensionMethods::ToAbbFormat(ArchivementData::rewardAmount));
	lockContainer->SetActive(!canClaim);
	touchHere->SetActive(canClaim);
	// `ClipStep` reads this state back from the button to know whether to pulse.
	Get<Button>()->SetInteractable(canClaim);
}

void ArchivementRewardItem::ClipStep() {
	constexpr float length = 1.6f, larger = 0.06f, turn = 12;
	const bool canClaim = Get<Button>()->IsEnabled();
	// Goes from 0 to 2 and back in 1.6 seconds: halfway, at 0.8, the cosine is -1 and the scale
	// below becomes 1 + 0.06 * 2 / 2 = 1.06. The clock is the game's, so rewards side by side
	// pulse in step.
	const float wave =
	    1 - std::cos(float(std::fmod(Game::Current().Time(), length)) / length * 2 * std::numbers::pi_v<float>);
	GetNode()->SetScale(canClaim ? 1 + larger * wave / 2 : 1);
	shine->GetNode()->Turn({0, 0, turn * FrameTime()});
}

// -- a land

void StageArchivementItem::Init(eArchivementLadder newLadder, eStageMode newRegion) {
	constexpr const char* glows[] = {"glow_b", "glow_g", "glow_m", "glow_l", "glow_s", "glow_c"};
	ladder = newLadder;
	region = newRegion;
	const auto number = size_t(region);
	bg->SetName("band_" + std::string(EnumName(region)));
	glow->SetActive(ladder == DragonKill);
	// The table has six names, so the number of the region must stay below 6.
	glow->SetName(glows[number]);
	dragonIcon->SetActive(ladder == DragonKill);
	dragonIcon->SetName("ruler" + std::to_string(number + 1));
	title->SetText(Util::GetStageModeTitle(region));
	// The row is set up again on each change of tab; without this the connections would pile up
	// and one tap could claim more than once.
	reward->clicked.DisconnectAll();
	reward->clicked.Connect(this, &StageArchivementItem::Claim);
	UpdateInfo();
}

void StageArchivementItem::UpdateInfo() {
	// Empty once the ladder has no further step here: then the reward goes away and the text says
	// that it is done.
	const std::optional<int32_t> stage = Mine<ArchivementData>().GetNeedStage(ladder, region);
	reward->SetActive(stage.has_value());
	reward->Show(Mine<ArchivementData>().CanClaim(ladder, region));
	const char* const step = ladder == StageClear ? "{0} 스테이지 클리어" : "{0} 스테이지 드래곤 처치";
	clearStage->SetText(stage ? Format(Locale::Text(step), ExtensionMethods::ToNumberFormat(*stage))
	                          : Locale::Text("완료"));
}

void StageArchivementItem::Claim() {
	if (!Util::ShowClaimed(Mine<ArchivementData>().Claim(ladder, region)))
		return;
	UpdateInfo();
	Tween::Run(*clearStage->GetNode(), Tween::What::Scale, {1.2f, 1.2f, 1}, {1, 1, 1}, 0.25f, Curve::Out());
}

// -- all of them

void Archivement::Join(GameFlow& flow) {
	flow.inited.Connect(Game::Current().Root(), [] {
		AlramManager& alarms = AlramManager::Instance();
		Mine<ArchivementData>().waiting.Connect(&alarms, [&alarms] {
			// An open window marks its own tabs, so the alarm is for the closed one.
			if (!MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::Archivement))
				alarms.SetShowNew(eAlramType::Archivement, true);
		});
	});
}

void Archivement::Made() {
	tabControl->Init(this, 0);
}

void Archivement::Show() {
	AlramManager::Instance().SetShowNew(eAlramType::Archivement, false);
	tabControl->SetLabel(int(StageClear), Locale::Text("스테이지 클리어"));
	tabControl->SetLabel(int(DragonKill), Locale::Text("드래곤 처치"));
	tabControl->SetActiveTab(0, true, true);
}

void Archivement::OnChangedTab(int, int tabIndex) {
	// Has to come before `UpdateNew`, which leaves the open tab out.
	currentTabIndex = tabIndex;
	// The place in the list is the region, so the rows must stand in the order of `eStageMode`.
	for (size_t region = 0; region < archivementList.size(); region++)
		archivementList[region]->Init(eArchivementLadder(tabIndex), eStageMode(region));
	scrollView->ToStart();
	UpdateNew();
}

void Archivement::Step() {
	if (FrameNumber() % 60 != 0)
		return;
	for (const Ref<StageArchivementItem>& land : archivementList)
		land->UpdateInfo();
	UpdateNew();
}

void Archivement::UpdateNew() {
	for (int tab = 0; tab < int(tabControl->tabItems.size()); tab++)
		tabControl->tabItems[size_t(tab)]->SetShowNew(tab != currentTabIndex && CanClaim(eArchivementLadder(tab)));
}
