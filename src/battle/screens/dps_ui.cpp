/*
 * Switches between the damage graph and the battle log, with one tab for each of four mode
 * families. Show reads the stored choice of view, and ShowTab then brings the visible view, its
 * icon and the graph's list in line with dpsType and the tab. OnClick_LogType stores a new choice,
 * while changing the tab goes back to the graph without storing anything. The page hides itself
 * whenever the main menu signals that it is hiding.
 */
#include "battle/screens/dps_ui.h"

#include "battle/dps_manager.h"
#include "data/game_flow.h"
#include "engine/preferences.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "heroes/screens/hero_ui.h"
#include "ui/default_ui_manager.h"
#include "ui/motifs.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

namespace {

const bool joins = GameFlow::Add("DPSUI", &DPSUI::Join);
const bool offered = HeroUI::OfferDamage([] { DPSUI::Instance().Show(); });

std::string GetTypeKey() {
	return Util::GetServerKey("DPSType");
}

// By tab: each stands for its family.
constexpr eGameType families[] = {eGameType::Stage, eGameType::PvP, eGameType::Dungeon, eGameType::GuildRepBattle};

// After some blows.
void ShowView(int type) {
	// Show reads this key, so it has to be written before the page opens. The numbers are those of
	// eDPSType: 0 for the log, 1 for the graph. The key is deleted at the end so that the picture
	// leaves no stored choice behind.
	Preferences::SetInt(GetTypeKey(), type);
	MainMenu::Instance().ShowMenu(eMainManu::Hero, false, false);
	HeroUI::Instance().OnClick_OpenDPS();
	Game::Current().Run(4);
	Preferences::Delete(GetTypeKey());
}
const bool graph = Motifs::Add("HeroDamageGraph", &ShowView, 1);
const bool log = Motifs::Add("HeroDamageLog", &ShowView, 0);

} // namespace

void DPSUI::Join(GameFlow& flow) {
	flow.backKey.Fill("HeroDamage", [] {
		// Noted before closing, since afterwards the page may be hidden and the answer would be
		// wrong. False means that the key was not used here.
		const bool shown = Exists() && Instance().IsShow();
		if (shown)
			Instance().OnClick_Close();
		return shown;
	});
}

void DPSUI::Made() {
	LocaleManager::Instance().Add(this);
	tabControl->Init(this, 0);
	DoUpdateLocale();
	UIManager::Instance().ScreenSizeChangeEvent.Connect(this, &DPSUI::UpdatePanelSize);
	MainMenu::Instance().hiding.Connect(this, [this](eMainManu) { Hide(); });
	Hide();
}

void DPSUI::DoUpdateLocale() {
	// The order must match the families above, because the index of a tab picks its entry there.
	const char* const tabs[] = {"스테이지", "PvP", "던젼", "길드전"};
	for (int i = 0; i < int(std::size(tabs)); i++)
		tabControl->SetLabel(i, Locale::Text(tabs[i]));
}

// It ends where the bottom bar begins, which stands higher on some phones.
void DPSUI::UpdatePanelSize() {
	frame->layout.bottom = DefaultUIManager::Instance().commonContentFrame->layout.bottom;
	frame->Invalidate();
}

void DPSUI::Show() {
	// The menus are put away before the page is activated: a hiding signal raised after that would
	// close it again, by the handler connected in Made.
	MainMenu::Instance().HideAllMenu(eMainManu::Hero);
	MainMenu::Instance().GetButton(eMainManu::Hero)->SetOpen(true);
	SetActive(true);
	UpdatePanelSize();
	// Whatever is stored, a value other than Log opens the graph, as does a missing one.
	dpsType = Preferences::GetInt(GetTypeKey(), Graph) == Log ? Log : Graph;
	pauseIcon->SetName(DPSManager::Instance().IsShown() ? "pause" : "play");
	tabControl->SetActiveTab(0);
	ShowTab(0);
}

void DPSUI::OnChangedTab(int, int tabIndex) {
	dpsType = Graph; // not what the player chose for the next time
	ShowTab(tabIndex);
}

void DPSUI::ShowTab(int index) {
	UpdateLogType();
	// The list is updated even while the log is in front, so the graph already has the right
	// family when the player switches over.
	dpsGraph->UpdateList(families[index]);
}

void DPSUI::UpdateLogType() {
	logTypeIcon->SetName(dpsType == Graph ? "btn_icon_list_1" : "btn_icon_graph");
	dpsGraph->SetActive(dpsType == Graph);
	dpsLog->SetActive(dpsType == Log);
}

void DPSUI::Step() {
	dpsGraph->BattleUpdate();
}

void DPSUI::OnClick_Close() {
	if (GameState::Current().InStages())
		MainMenu::Instance().ShowMenu(eMainManu::Hero, false, false);
	else
		GameFlow::Current().modes->AskToLeave();
}

void DPSUI::OnClick_LogType() {
	dpsType = dpsType == Graph ? Log : Graph;
	Preferences::SetInt(GetTypeKey(), dpsType);
	ShowTab(tabControl->GetActivedIndex());
}

void DPSUI::OnClick_Clear() {
	// Only the view in front is emptied; the other keeps what it has.
	if (dpsType == Graph)
		DPSManager::Instance().DoClear();
	else
		dpsLog->Clear();
}

void DPSUI::OnClick_Pause() {
	DPSManager& meter = DPSManager::Instance();
	meter.SetShown(!meter.IsShown());
	pauseIcon->SetName(meter.IsShown() ? "pause" : "play");
	Toast::Instance().Show(
	    eToastType::NormalMessage,
	    Locale::Text(meter.IsShown() ? "DPS 보기가 활성화 되었습니다." : "DPS 보기가 비활성화 되었습니다."));
}
