/*
 * Runs the page on which the player arranges a team. Init makes a fresh TeamFormation, and places,
 * list and battle power are all drawn from it; changes go into that object until OnClick_Apply
 * hands them over. Control runs from SetTeamType through SetPosition to UpdateHeroList and
 * UpdateInfo, each redrawing less than the one before. A tap on a hero selects him, and a tap on a
 * place then puts him there, or empties the place if nobody is selected.
 */
#include "heroes/screens/team_management_ui.h"

#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/heroes.h"
#include "ui/fitting.h"
#include "ui/main_menu.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

#include <algorithm>

namespace {

constexpr int32_t island = int32_t(eFormation::Island);

void ShowPage(int type) {
	DefaultUIManager::Instance().SetShowDefaultUI(false, false);
	TeamManagementUI::Instance().Init(eTeamType(type));
}

// All places wait for a hero who is not in the team.
void ShowPlaces(int) {
	ShowPage(int(eTeamType::Normal));
	// Taps the first hero who may be placed and stops there, so that the places light up.
	for (TeamManagementItem* const cell :
	     TeamManagementUI::Instance().GetNode()->GetAllInChildren<TeamManagementItem>())
		if (!cell->GetHero()->IsInFormation(-1))
			return cell->OnClick_Item();
}

const bool pictured[] = {
    Motifs::Add("TeamManagementUI", &ShowPage),
    Motifs::Add("TeamManagementUIIsland", &ShowPage, int(eTeamType::Island)),
    Motifs::Add("TeamManagementUIPlaces", &ShowPlaces),
};

const bool joins = GameFlow::Add("TeamManagementUI", &TeamManagementUI::Join);

} // namespace

// -- a hero of the list

void TeamManagementItem::Init(UserCharacterInfo& shown) {
	hero = &shown;
	face->Show(shown);
	stars->SetGrade(shown.grade);
	heroName->SetText(shown.GetHeroName());
	Util::ShowLevels(shown, *level, *reinforce);
}

void TeamManagementItem::SetPlacedType(ePlacedType type) {
	// Indexed by the value of ePlacedType, so the texts must keep its order, here and in
	// OnClick_Item.
	constexpr const char* reasons[] = {"", "일반 배치중", "자원섬 배치중", "동일 영웅 배치중"};
	placedType = type;
	unavailabel->SetActive(type != ePlacedType::None);
	unavailabelLabel->SetText(Locale::Text(reasons[size_t(type)]));
}

void TeamManagementItem::OnClick_Item() {
	constexpr const char* reasons[] = {"", "일반에 배치중입니다.", "자원섬에 배치중입니다.",
	                                   "동일한 영웅을 이미 배치중입니다."};
	// Only a free hero reaches the page as a choice; for others the toast gives the reason.
	if (placedType == ePlacedType::None)
		clicked(*this);
	else
		Toast::Instance().Show(eToastType::BottomMessage, Locale::Text(reasons[size_t(placedType)]));
}

void TeamManagementItem::OnClick_HeroInfo() {
	Open::ShowHeroInfo(this, hero);
}

// -- the page

void TeamManagementUI::Join(GameFlow& flow) {
	flow.backKey.Fill("TeamManagement", [] {
		// Exists comes first, so that a page which is not there is not asked for. The state is
		// kept before closing, and returning it tells whether the back key was used here.
		const bool shown = Exists() && Instance().IsShow();
		if (shown)
			Instance().OnClick_Close();
		return shown;
	});
}

void TeamManagementUI::Made() {
	Util::StayBelowNotch(*shelf);
	// Formations count from 0, their labels from 1.
	for (size_t i = 0; i < positionFrames.size(); i++)
		positionFrames[i]->Init(std::to_string(i + 1));
	ShowTypes();
	position->clicked.Connect(this, &TeamManagementUI::OnClick_Place);
	// The places shine for the dragged hero now, and no longer for the chosen one.
	position->dragStarted.Connect(this, [this] { SetSelect(nullptr); });
	// The page goes away whenever the menu hides its pages.
	MainMenu::Instance().hiding.Connect(this, [this](eMainManu) { SetActive(false); });
	UIManager::Instance().ScreenSizeChangeEvent.Connect(this, &TeamManagementUI::UpdatePanelSize);
	GuideState::Current().changed.Connect(this, &TeamManagementUI::ShowQuestArrow);
	LocaleManager::Instance().Add(this);
	SetActive(false);
}

void TeamManagementUI::Shown() {
	UIManager::Instance().teamManagementShown = true;
}

void TeamManagementUI::Hidden() {
	// The manager may already be gone when the page is hidden for the last time.
	if (UIManager::Exists())
		UIManager::Instance().teamManagementShown = false;
}

void TeamManagementUI::Init(eTeamType type) {
	MainMenu& menu = MainMenu::Instance();
	menu.HideAllMenu(eMainManu::Hero);
	menu.GetButton(eMainManu::Hero)->SetOpen(true);
	// Comes after HideAllMenu, because the page turns itself off on the menu's hiding signal.
	SetActive(true);
	UpdatePanelSize();
	guildRepHeroItem->Init();
	touchedAutoPosition = false;
	// Must exist before SetTeamType, which uses it at once through SetPosition. What an earlier
	// visit arranged without applying is dropped with the old object.
	team = std::make_unique<TeamFormation>(Mine<UserCharacterData>());
	SetTeamType(type);
	ShowQuestArrow();
}

// Its buttons stand above the bottom menu, which lies higher on some phones.
void TeamManagementUI::UpdatePanelSize() {
	constexpr float menu = 104;
	// An offset of 20 puts the lower edge at 124.
	main->layout.bottom = menu + UIManager::Instance().bottomUIOffsetY;
	main->Invalidate();
}

void TeamManagementUI::Hide() {
	MainMenu::Instance().ShowMenu(eMainManu::Hero, false, false);
}

void TeamManagementUI::ShowTypes() {
	const char* const types[] = {"일반", "자원섬"};
	for (size_t i = 0; i < teamTypeButton.size(); i++)
		teamTypeButton[i]->Init(Locale::Text(types[i]));
}

void TeamManagementUI::DoUpdateLocale() {
	ShowTypes();
	// The guard matters before the first Init, too: until then there is no team to build a list
	// from.
	if (IsShow())
		UpdateHeroList();
}

void TeamManagementUI::OnClick_Close() {
	Hide();
}

// -- which team

void TeamManagementUI::SetTeamType(eTeamType type) {
	// Set first, since the calls below end in GetPlacedType, which reads it.
	currentTeamType = type;
	const bool normal = type == eTeamType::Normal;
	slotButtons->SetActive(normal);
	guildRepHeroItem->SetActive(normal);
	for (size_t i = 0; i < teamTypeButton.size(); i++)
		teamTypeButton[i]->SetSelect(i == size_t(type));
	// The normal team opens with the formation saved for the player; the island has just the one.
	SetPosition(normal ? Mine<UserCharacterData>().owner.userSaveData.teamFormatinoIndex : island);
}

void TeamManagementUI::SetPosition(int32_t formation) {
	for (size_t i = 0; i < positionFrames.size(); i++)
		positionFrames[i]->SetSelect(int32_t(i) == formation);
	// The team has to switch before the places and the list are drawn, as both are drawn from it.
	team->SetPosition(formation);
	position->SetTeam(*team);
	UpdateHeroList();
}

void TeamManagementUI::OnClick_Position(int32_t formation) {
	// Choosing the current formation again would only scroll the list back and drop the selection.
	if (formation != team->GetCurrentFormation())
		SetPosition(formation);
}

void TeamManagementUI::OnClick_TeamTypeNormal() {
	SetTeamType(eTeamType::Normal);
}

// Nothing leads there yet.
void TeamManagementUI::OnClick_TeamTypeIsland() {
	Toast::Instance().Show(eToastType::NormalMessage,
	                       Format("{0}({1})", Locale::Text("오픈 준비 중 입니다."), Locale::Text("자원섬")));
}

// -- who stands in it

void TeamManagementUI::OnClick_Place(eUnitPosition place) {
	// With no hero selected, a tap on a place clears it.
	if (selectedHero)
		team->Place(*selectedHero, place);
	else
		team->SetEmpty(place);
	SetSelect(nullptr);
	UpdateInfo();
}

void TeamManagementUI::OnClick_AutoPosition() {
	// Moves the guide arrow from the auto button to the apply button.
	touchedAutoPosition = true;
	team->SetAutoPosition(Game::Current().random);
	SetSelect(nullptr);
	UpdateInfo();
	ShowQuestArrow();
}

void TeamManagementUI::OnClick_Apply() {
	const Outcome outcome = team->Apply();
	// After a failure the arrangement stays on the page, so the player can change it and try
	// again.
	if (!Util::TellOutcome(outcome, eToastType::CenterMessage))
		return;
	Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("팀 편성이 적용되었습니다."));
	touchedAutoPosition = false;
	// Redraws everything from the applied state, starting with the saved formation.
	SetTeamType(currentTeamType);
}

void TeamManagementUI::OnClick_BattlePower() {
	Open::SimpleOK(
	    this, Format("{0}: {1}\r\n\r\n{2}", Locale::Text("팀 전투력"),
	                 ExtensionMethods::ToWithAbbFormat(team->GetBattlePower()),
	                 Locale::Text("팀 전투력은 배치 중인 모든 영웅들의 공격력, 체력, 방어력이 합산된 수치 입니다.")));
}

// -- the list

void TeamManagementUI::UpdateHeroList() {
	cells.Show(grid.Get(), Mine<UserCharacterData>().GetPurchasedCharacterListOrderByGrade(team->GetCurrentFormation()),
	           [this](TeamManagementItem& cell, UserCharacterInfo* hero) {
		           // Cells are used again for other heroes, and old connections would answer one
		           // tap several times.
		           cell.Forget();
		           cell.clicked.Connect(this, [this](TeamManagementItem& chosen) { SetSelect(&chosen); });
		           cell.closed.Connect(this, &TeamManagementUI::ShowQuestArrow);
		           cell.Init(*hero);
	           });
	scrollView->ToStart();
	// Clears the selection before the redraw, so that no cell keeps the mark of the hero it showed
	// before.
	SetSelect(nullptr);
	UpdateInfo();
}

// The places wait for whoever was chosen.
void TeamManagementUI::SetSelect(TeamManagementItem* chosen) {
	// Remembers the hero rather than the cell, as the cell may show someone else after the next
	// rebuild. Null clears the selection and the light on the places.
	selectedHero = chosen ? chosen->GetHero() : nullptr;
	for (size_t i = 0; i < cells.size(); i++)
		cells[i].SetSelect(&cells[i] == chosen);
	position->SetShowActiveEffect(chosen != nullptr);
}

void TeamManagementUI::UpdateInfo() {
	position->UpdateHeroes();
	battlePower->SetText("B.P: " + ExtensionMethods::ToAbbFormat(team->GetBattlePower()));
	for (size_t i = 0; i < cells.size(); i++) {
		const UserCharacterInfo& hero = *cells[i].GetHero();
		// Two separate marks: the frame shows who stands in this team, the placed type who cannot
		// be chosen and why.
		cells[i].SetShowActiveFrame(team->IsHeroInPosition(hero));
		cells[i].SetPlacedType(GetPlacedType(hero));
	}
}

ePlacedType TeamManagementUI::GetPlacedType(const UserCharacterInfo& hero) const {
	const TeamFormation::HeroList placed = team->GetAllocatedHeroList();
	// Checked first, so it outranks a placing in the other team. The hero himself does not count:
	// with one Assassin placed, another Assassin gets SameJob, while the placed one can still be
	// chosen.
	if (std::any_of(placed.begin(), placed.end(),
	                [&](const UserCharacterInfo* other) { return other != &hero && other->GetJob() == hero.GetJob(); }))
		return ePlacedType::SameJob;
	if (currentTeamType == eTeamType::Normal)
		return hero.IsInFormation(island) ? ePlacedType::Island : ePlacedType::None;
	return hero.IsInFormation(-1) ? ePlacedType::Normal : ePlacedType::None;
}

// The mission asks first for the team, then for its use. Others lead back to the hero page.
void TeamManagementUI::ShowQuestArrow() {
	using enum eMissionID;
	// The guide also reports changes while the page is closed, and its buttons must not get the
	// arrow then.
	if (!IsShow())
		return;
	const GuideState& guide = GuideState::Current();
	if (guide.currentMission == PlacingHero) {
		// The arrow stays on the auto button until it has been pressed; applying the team resets
		// that.
		GuideState::Current().arrowAsked(touchedAutoPosition ? applyFrame.Get() : autoPositionFrame.Get());
		return;
	}
	if (guide.currentMission == None && !guide.completedAllMission) {
		GuideState::Current().arrowAsked(closeButton.Get()); // the reward waits below
		return;
	}
	constexpr eMissionID ofHeroPage[] = {HeroLevelUp, HeroAutoLevelUp, SummoningHero,
	                                     Rebirth,     HeroReinforce,   HeroSkillLevelUp};
	if (std::find(std::begin(ofHeroPage), std::end(ofHeroPage), guide.currentMission) != std::end(ofHeroPage))
		MainMenu::Instance().ShowArrow(eMainManu::Hero);
}
