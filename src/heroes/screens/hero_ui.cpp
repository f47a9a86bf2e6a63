/*
 * Runs the hero page, a scrolling list of the team's heroes on which silver or rebirth points buy
 * levels. Static registrations tie it to the battle loop and the main menu. The open tab is kept
 * here and handed to the rows by ShowTab, while the selected hero is shared through SelectedHero,
 * whose signal leads back to OnSelected. Made connects the signals and leaves the page hidden;
 * Show then fills and activates it. ShowQuestArrow runs again when the tab or the mission changes
 * or a message box closes, since its target may have moved.
 */
#include "heroes/screens/hero_ui.h"

#include "data/boosts.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "data/signals.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/seeded_random.h"
#include "foundation/time.h"
#include "heroes/auto_leveling.h"
#include "heroes/card_data.h"
#include "heroes/screens/hero_info_ui.h"
#include "heroes/screens/team_management_ui.h"
#include "heroes/selected_hero.h"
#include "heroes/user_character_data.h"
#include "ui/asset_ui.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/heroes.h"
#include "ui/fitting.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/tool_tip.h"
#include "ui/ui_manager.h"

namespace {

// Both run during static initialisation, which is all the two bools are for. The menu gets a
// function instead of the page, so Instance() is not called until the menu asks for it.
const bool joins = GameFlow::Add("HeroUI", &HeroUI::Join);
const bool offered = MainMenu::Offer(eMainManu::Hero, []() -> iMenu& { return HeroUI::Instance(); });

// In the bar at the top, beside jewels and gold.
void ShowAssets(const std::vector<eAssetType>& types) {
	// Cleared first, or the assets of the screen before would stay beside the new ones.
	AssetUI::Instance().bar->ClearAddedAsset();
	AssetUI::Instance().bar->AddAsset(types);
}

// The other mode, and a row that has just sold a level.
void ShowRow(int type) {
	MainMenu::Instance().ShowMenu(eMainManu::Hero, true, false);
	HeroUI::Instance().ShowTab(eHeroUILevelUpType(type));
	// An empty team has no row, hence the check before the button is pressed.
	if (HeroItem* const row = HeroUI::Instance().GetNode()->GetInChildren<HeroItem>())
		row->OnClick_Button1();
}
const bool reinforce = Motifs::Add("HeroReinforce", &ShowRow, int(eHeroUILevelUpType::RebirthPointReinforce));
const bool levelUp = Motifs::Add("HeroLevelUp", &ShowRow, int(eHeroUILevelUpType::SilverLevelUp));

// Whether the beginner's missions have come to this one. If not, the player reads of it.
bool IsOpen(eMissionID from) {
	// Missions are compared by their order in the enum. The mission `from` itself already counts
	// as open, only earlier ones are turned away. TellOutcome gives back whether the outcome was a
	// success, which the handlers below use as their condition.
	return Util::TellOutcome(GuideState::Current().currentMissionInAll < from ? eOutcome::MissionsFirst
	                                                                          : eOutcome::Done);
}

} // namespace

// The page exists once it has been opened, the levels rise from the first stage on.
void HeroUI::Join(GameFlow& flow) {
	flow.battle.Fill("HeroUI", [] {
		// Asked first, so that the battle does not call Instance() for a page that nobody has
		// opened.
		if (Exists())
			Instance().BattleUpdate();
		// Stands outside the check, so heroes go on levelling by themselves without the page.
		Mine<AutoLeveling>().BattleUpdate();
	});
}

void HeroUI::Made() {
	LocaleManager::Instance().Add(this);
	PlayerSignals::Current().teamApplied.Connect(this, [this](int32_t) { UpdateHeroList(); });
	SelectedHero::Current().changed.Connect(this, &HeroUI::OnSelected);
	GuideState::Current().changed.Connect(this, [this] { ShowQuestArrow(); });
	UIManager::Instance().ScreenSizeChangeEvent.Connect(this, &HeroUI::UpdatePanelSize);
	// Hidden before the texts are written, so DoUpdateLocale skips the tip here. ShowTab writes it
	// when the page is shown.
	Hide();
	DoUpdateLocale();
}

void HeroUI::Show(bool reload) {
	// Has to come first, because ShowQuestArrow gives up on a page that is not active.
	SetActive(true);
	UpdatePanelSize();
	Util::ShareByWords(*menu);
	ShowAssets({eAssetType::RebirthPoint, eAssetType::Silver});
	// Rows of an earlier visit are kept unless a reload is asked for. ShowTab initialises them
	// again in either case.
	if (reload || heroList.size() == 0)
		UpdateHeroList();
	ShowTab(currentLevelUpType);
	UpdateAutoLevelUpEffect();
	// During the missions the first hero is selected, as some arrows point into the row of the
	// selected hero. The arrow is therefore asked for once more after this.
	if (!GuideState::Current().completedAllMission && heroList.size() > 0)
		SelectedHero::Current().Select(heroList[0].GetHero());
	ShowQuestArrow();
}

void HeroUI::DoUpdateLocale() {
	Util::ShareByWords(*menu);
	// Index 0 is reinforcing and index 1 levelling up. ShowTab and ShowQuestArrow count on the
	// same order.
	tabButtons[0]->Init(Locale::Text("강화"));
	tabButtons[1]->Init(Locale::Text("레벨업"));
	for (size_t i = 0; i < heroList.size(); i++)
		heroList[i].UpdateText();
	if (Active())
		UpdateTip();
}

void HeroUI::OnResult(eMessageBoxType type, eMessageBoxResult, Node*) {
	// The result is not looked at: the page is refreshed in the same way whatever the player
	// answered.
	ShowQuestArrow();
	UpdateAutoLevelUpEffect();
	BattleUpdate(); // a promotion shows in a paused game, too
	// Gives auto levelling its turn at once, without waiting for the next call from the battle.
	if (type == eMessageBoxType::AutoLevelUp)
		Mine<AutoLeveling>().BattleUpdate();
}

// It ends where the bottom bar begins, which stands higher on some phones.
void HeroUI::UpdatePanelSize() {
	// The layout is written directly, so Invalidate has to follow for the panel to take its new
	// size.
	main->layout.bottom = DefaultUIManager::Instance().commonContentFrame->layout.bottom;
	main->Invalidate();
}

// -- the rows

void HeroUI::UpdateHeroList() {
	heroList.Show(scrollView->GetNode(), Mine<UserCharacterData>().GetAllocatedCharacterList(-1),
	              [this](HeroItem& row, UserCharacterInfo* hero) {
		              // A row can be filled more than once, so its old listeners go first. With
		              // two of them, one tap would run OnClick_Hero twice: the first call would
		              // select the hero and the second would open his info.
		              row.Forget();
		              row.Init(*hero, currentLevelUpType);
		              row.clicked.Connect(this, &HeroUI::OnClick_Hero);
		              // The others have less to spend now, and only one row at a time offers more levels at once.
		              row.bought.Connect(this, [this](HeroItem& buyer) {
			              for (size_t i = 0; i < heroList.size(); i++)
				              if (&heroList[i] != &buyer) {
					              // The buyer is left out, so its own offer of several levels
					              // stays open.
					              heroList[i].ShowOtherButton(false);
					              heroList[i].UpdateButton();
				              }
		              });
	              });
	scrollView->ToStart();
	// A rebuilt list raises no `changed` signal, so the selection is marked by hand.
	OnSelected();
}

void HeroUI::OnSelected() {
	for (size_t i = 0; i < heroList.size(); i++)
		heroList[i].SetSelect(heroList[i].GetHero() == SelectedHero::Current().hero.Get());
}

void HeroUI::OnClick_Hero(HeroItem& row) {
	// The first tap on a row selects its hero, a second one on the same row opens his info.
	if (SelectedHero::Current().hero.Get() == row.GetHero())
		ShowHeroInfo(*row.GetHero());
	else
		SelectedHero::Current().Select(row.GetHero());
}

void HeroUI::ShowHeroInfo(UserCharacterInfo& hero) {
	Hide();
	HeroInfoUI::Instance().Show(&hero, true);
	// Replaces the two assets that Show has put into the bar. They come back when the page is
	// shown again.
	ShowAssets({eAssetType::HonorPoint, eAssetType::RebirthPoint, eAssetType::Silver});
}

void HeroUI::ShowTab(eHeroUILevelUpType levelUpType) {
	currentLevelUpType = levelUpType;
	for (size_t i = 0; i < tabButtons.size(); i++)
		tabButtons[i]->SetSelect(i == size_t(levelUpType));
	for (size_t i = 0; i < heroList.size(); i++)
		heroList[i].Init(*heroList[i].GetHero(), levelUpType);
	UpdateTip();
	ShowQuestArrow();
}

void HeroUI::BattleUpdate() {
	if (!Active())
		return;
	for (size_t i = 0; i < heroList.size(); i++)
		heroList[i].BattleUpdate();
	// Polled on frames 0, 30, 60 and so on, as no signal connected here tells when the boost
	// begins or ends.
	if (FrameNumber() % 30 == 0)
		UpdateAutoLevelUpEffect();
}

void HeroUI::UpdateAutoLevelUpEffect() {
	const Boosts* const boosts = MyPlayer().Find<Boosts>();
	// A player without Boosts gets a null pointer, which counts as no auto levelling.
	autoLevelUpEffect->SetActive(boosts && boosts->IsAutoLevelingUp());
}

// -- the tip

// Who has come some way gets another one each minute.
static std::string GetTip(eHeroUILevelUpType type) {
	constexpr int32_t stageOfBeginners = 20;
	// Below stage 20 of the forest the tip explains the open tab. From stage 20 on the tab no
	// longer matters.
	if (MyPlayer().GetRealMaxStage(eStageMode::Forest) < stageOfBeginners)
		return Locale::Text(type == eHeroUILevelUpType::SilverLevelUp
		                        ? "실버를 이용한 레벨업은 환생 후 초기화 됩니다."
		                        : "환생 포인트를 이용한 강화는 영웅을 영구적으로 강화합니다.");
	// The minute is the seed, so repeated calls within a minute agree on the tip. A result of 1
	// gives the advice on rebirth, any other the one on promotion.
	if (Util::GetRandom(Util::GetNowMin(), 0, 2) == 1)
		return Locale::Text("스테이지를 더 이상 클리어 할 수 없을때는 환생을 통해 환생 포인트로 영웅을 강화해 보세요.");
	return Format(Locale::Text("[{0}]은 영웅의 능력치를 대폭 향상 시킵니다."), Locale::Text("영웅 승급"));
}

void HeroUI::UpdateTip() {
	infoLabel->SetText(GetTip(currentLevelUpType));
}

void HeroUI::OnClick_Tip() {
	// Takes the text from the label instead of calling GetTip again, which could give another tip
	// if the minute has changed since.
	ToolTip::Instance().Show(infoContainer.Get(), infoLabel->Text());
}

// -- what leads on

void HeroUI::OnClick_ShowHeroCards() {
	if (IsOpen(eMissionID::SummoningHero))
		Open::ShowCards(this, eCardType::Hero);
}

void HeroUI::OnClick_TabReinforce() {
	if (IsOpen(eMissionID::HeroReinforce))
		ShowTab(eHeroUILevelUpType::RebirthPointReinforce);
}

void HeroUI::OnClick_OpenAllHeroList() {
	if (GuideState::Current().completedAllMission)
		MessageBoxManager::Instance().Show(this, eMessageBoxType::AllHeroList);
	else
		Util::TellOutcome(eOutcome::AllMissionsFirst);
}

void HeroUI::OnClick_OpenTeamManagement() {
	if (IsOpen(eMissionID::PlacingHero))
		TeamManagementUI::Instance().Init(eTeamType::Normal);
}

void HeroUI::OnClick_OpenDPS() {
	// OfferDamage has to have run before this, as `showDamage` starts out as null.
	if (GuideState::Current().completedAllMission)
		showDamage();
	else
		Util::TellOutcome(eOutcome::AllMissionsFirst);
}

void HeroUI::OnClick_Rebirth() {
	if (GameState::Current().InStages())
		UIManager::Instance().ShowRebirthMap();
}

void HeroUI::OnClick_AutoLevelUp() {
	if (IsOpen(eMissionID::HeroAutoLevelUp))
		MessageBoxManager::Instance().Show(this, eMessageBoxType::AutoLevelUp);
}

bool HeroUI::ShowQuestArrow() {
	if (!Active())
		return false;
	const bool silver = currentLevelUpType == eHeroUILevelUpType::SilverLevelUp;
	HeroItem* selected = nullptr;
	// Stays null if the selected hero has no row. Missions that need his row then have no target.
	for (size_t i = 0; i < heroList.size(); i++)
		if (heroList[i].GetHero() == SelectedHero::Current().hero.Get())
			selected = &heroList[i];
	Node* target = nullptr;
	switch (GuideState::Current().currentMission) {
	case eMissionID::HeroSkillLevelUp:
		target = selected ? selected->GetFace() : nullptr;
		break;
	case eMissionID::Rebirth:
		target = rebirthFrame.Get();
		break;
	case eMissionID::SummoningHero:
		target = allHeroFrame.Get();
		break;
	case eMissionID::PlacingHero:
		target = formationFrame.Get();
		break;
	case eMissionID::HeroReinforce:
		// Leads in two steps. From the silver tab the arrow points at the reinforce tab; once that
		// is open, ShowTab asks again and the arrow moves to the button of the first row. The two
		// level-up missions below work the other way round.
		target = silver ? tabButtons[0]->GetNode() : heroList.size() > 0 ? heroList[0].GetButton() : nullptr;
		break;
	case eMissionID::HeroAutoLevelUp:
		target = silver ? autoLevelUpIcon.Get() : tabButtons[1]->GetNode();
		break;
	case eMissionID::HeroLevelUp:
		target = !silver ? tabButtons[1]->GetNode() : selected ? selected->GetButton() : nullptr;
		break;
	default:
		break;
	}
	// Without a target the guide is not asked, and the null pointer is returned as false.
	if (target)
		GuideState::Current().arrowAsked(target);
	return target;
}
