/*
 * Runs the hub's tab of matches between players: a row for each kind with place, remaining time
 * and search button, plus prediction pairs that can replace the rows. The rows only draw and
 * report presses; PvPMenu receives their signals, asks PvPMatches and redraws all rows in
 * OnRefreshed. Step repeats this on a timer, with separate clocks for the player's own places and
 * for the matches. The menu also scrolls to a row and asks for an arrow when the current mission
 * calls for it.
 */
#include "modes/screens/pvp_menu.h"

#include "data/asset_names.h"
#include "data/common_definition.h"
#include "data/data_manager.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/ranks.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "modes/common_data.h"
#include "modes/pvp_matches.h"
#include "modes/screens/pvp_search.h"
#include "modes/screens/pvp_ui.h"
#include "net/link.h"
#include "ui/doors/dialogs.h"
#include "ui/hub_tabs.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/sound_manager.h"
#include "ui/toast.h"

#include <algorithm>

using namespace CommonDefinition;
using enum ePvPType;

static const bool offered = HubTabs::Offer(ePvPMenu::PvP, "PvPMenu");

// The pictures know no server.
static void ShowSamplePairs(int) {
	MainMenu::Instance().ShowMenu(eMainManu::PvP, true, false);
	PvPUI::Instance().ShowTab(ePvPMenu::PvP);
	std::vector<VictoryPredictions::Pair> pairs;
	for (int32_t i = 0; i < 5; i++) {
		// Both sides of a pair carry the same result: 1 for the second pair, 2 for the third, 0
		// for the rest.
		const int32_t result = i == 1 || i == 2 ? i : 0;
		pairs.push_back({{1, i, "Wanderer" + std::to_string(i), 3 + i * 4, result},
		                 {1, i + 5, "Nightingale" + std::to_string(i), 5 + i * 4, result}});
	}
	PvPMenu& menu = *PvPUI::Instance().GetNode()->FindBelow("PvPMenu")->Get<PvPMenu>();
	SelectPvPVictoryPrediction& list = menu.ShowPredictions(true);
	list.ShowPairs(pairs);
	list.GetRow(0).SetLeftSelected();
}
static const bool pictured = Motifs::Add("SelectPvPVictoryPrediction", &ShowSamplePairs);

// -- a row

void PvPItem::Init(ePvPType shown, size_t place) {
	constexpr size_t lands = 6;
	type = shown;
	// Six lands are shared in turn while each place has its own champion: place 7 gets view_pvp2
	// and champion8.
	land->SetName(Format("view_pvp{0}", place % lands + 1));
	icon->SetName(Format("champion{0}", place + 1));
	// Matches of the whole world shine.
	frameBorder->SetActive(type == WorldBeginnerDaily || type == WorldNormal);
	UpdateText();
}

void PvPItem::UpdateText() {
	buttonLabel->SetText(Locale::Text("PvP 검색"));
	UpdateInfo();
}

// Draws what changes during play, from the player's saved data. It is called for each row about
// once every 60 frames, while the button's text waits for UpdateText and the land and champion
// stay as Init set them.
void PvPItem::UpdateInfo() {
	const UserSaveData& player = MyPlayer().userSaveData;
	const int32_t group = player.myPvPInfo.worldSeasonPvPserverGroup, place = player.GetRanking(type);
	std::string name = Util::GetPvPName(type);
	// The beginners' match adds the days left to its name, and the world season adds the group
	// once there is one.
	if (type == WorldBeginnerDaily)
		name = Format("{0}({1})", name, Format(Locale::Text("{0}일 남음"), Mine<PvPMatches>().GetRemainBeginnerDays()));
	else if (type == WorldSeasonPvP && group != 0)
		name = Format("{0}({1})", name, Format(Locale::Text("{0} 그룹"), group));
	title->SetText(name);
	badge->SetName(Util::GetRankIcon(player.GetRankGrade(type)));

	// In the world season a place counts only within a group, so with group 0 even a stored place
	// 12 reads as not taking part.
	const bool ranked = place > 0 && place != MyPvPInfoClass::notRanked && (type != WorldSeasonPvP || group != 0);
	std::string text = Format("{0}: {1}", Locale::Text("현재 내 순위"),
	                          ranked ? std::to_string(place) + Util::GetRankInfoName(place) : Locale::Text("미참여"));
	// The two normal kinds get no line for the remaining time.
	if (type != Normal && type != WorldNormal)
		text = Format("{0}\r\n{1}: {2}", text, Locale::Text("남은 시간"),
		              CommonData::Instance().pvpInfo.GetRemainTime(type));
	myRankLabel->SetText(text);
}

void PvPItem::UpdateButton(bool enable) {
	searchButton->SetInteractable(enable);
}

void PvPItem::OnClick_Refresh() {
	refreshAsked(*this);
}

// The row hands itself over without any test; OnSearchAsked decides whether a search may start.
void PvPItem::OnClick_SearchPvP() {
	searchAsked(*this);
}

// Limits and rewards are put in from the shared constants, so these texts follow when a constant
// changes. Neighbouring daily matches share a bound: INTERMEDIATE_MAX_STAGE closes one range and
// opens the next.
static std::string GetHelp(ePvPType type) {
	const auto number = [](int64_t value) { return ExtensionMethods::ToNumberFormat(value); };
	const std::string gold = Util::GetAssetString(eAssetType::Gold);
	switch (type) {
	case Normal:
		return Format(Locale::Text("일반 PvP 모드로 참여 제한이 없으며, 승리 시 {0}{1}를 획득 할 수 있습니다."),
		              NORMAL_PVP_WIN_GOLD_AMOUNT, gold);
	case WorldNormal:
		return Format(Locale::Text("통합 서버 PvP 모드로 참여 제한이 없으며, 승리 시 {0}{1}를 획득 할 수 있습니다."),
		              NORMAL_PVP_WIN_GOLD_AMOUNT, gold);
	case Season:
		return Locale::Text("시즌 PvP 모드로 참여 제한이 없으며, 7일간의 시즌 종료 후 순위에 따른 보상이 메일로 자동 "
		                    "지급됩니다.");
	case WorldSeasonPvP:
		return Locale::Text("통합 서버 시즌 PvP 모드로 참여 제한이 없으며, 4일 마다 시즌이 초기화 됩니다. 그리고 시즌 "
		                    "초기화 시 내가 속할 그룹이 매번 랜덤 배정 됩니다.");
	case BeginnerDaily:
		return Format(Locale::Text("초보자 PvP 모드로 최대 클리어 스테이지 기록이 {0} 스테이지 미만자만 참여가능하며, "
		                           "24시간 동안 진행됩니다. 순위에 따른 보상은 메일로 자동 지급됩니다."),
		              number(BEGINNER_MAX_STAGE));
	case IntermediateDaily:
		return Format(Locale::Text("중수 PvP 모드로 최대 클리어 스테이지 기록이 {0}~{1} 스테이지 미만자만 "
		                           "참여가능하며, 24시간 동안 진행됩니다. 순위에 따른 보상은 메일로 자동 지급됩니다."),
		              number(BEGINNER_MAX_STAGE), number(INTERMEDIATE_MAX_STAGE));
	case ExpertDaily:
		return Format(Locale::Text("숙련자 PvP 모드로 최대 클리어 스테이지 기록이 {0}~{1} 스테이지 미만자만 "
		                           "참여가능하며, 24시간 동안 진행됩니다. 순위에 따른 보상은 메일로 자동 지급됩니다."),
		              number(INTERMEDIATE_MAX_STAGE), number(EXPERT_MAX_STAGE));
	case MasterDaily:
		return Format(Locale::Text("마스터 PvP 모드로 최대 클리어 스테이지 기록이 {0}~{1} 스테이지 미만자만 "
		                           "참여가능하며, 24시간 동안 진행됩니다. 순위에 따른 보상은 메일로 자동 지급됩니다."),
		              number(EXPERT_MAX_STAGE), number(MASTER_MAX_STAGE));
	case ProDaily:
		return Format(Locale::Text("프로 PvP 모드로 최대 클리어 스테이지 기록이 {0} 스테이지 이상자만 참여가능하며, "
		                           "24시간 동안 진행됩니다. 순위에 따른 보상은 메일로 자동 지급됩니다."),
		              number(MASTER_MAX_STAGE));
	case WorldBeginnerDaily:
		return Format(Locale::Text("계정 생성일이 {0}일 미만 신규 유저만 참여가 가능하며, 24시간 동안 진행됩니다. "
		                           "순위에 따른 보상은 메일로 자동 지급됩니다."),
		              number(CAN_ENTER_WORLD_BEGINNER_DAYS));
	default:
		return {};
	}
}

void PvPItem::OnClick_Help() {
	Open::SimpleOK(this, GetHelp(type));
}

// OnSearchAsked opens the name window with this row as its owner, which is why the answer arrives
// here. A confirmed name only brings a message; the player has to press search again.
void PvPItem::OnResult(eMessageBoxType window, eMessageBoxResult result, Node*) {
	if (window == eMessageBoxType::SettingUserInfo && result == eMessageBoxResult::Confirm)
		Toast::Instance().Show(eToastType::BottomMessage, Locale::Text("PvP 참여가 가능합니다."));
}

// -- all of them

void PvPMenu::Made() {
	// Shown and Step leave by the same test, so without user data the rows are neither given a
	// kind nor drawn.
	if (!DataManager::Instance().userData)
		return;
	LocaleManager::Instance().Add(this);
	tickets->Init(eAssetType::PvPTicket);
	for (size_t i = 0; i < pvpItem.size(); i++) {
		// Rows take their kind by position in PvPMatches::offered, so the order of the bound rows
		// decides which match each one shows. There may be no more rows than offered kinds.
		pvpItem[i]->Init(PvPMatches::offered.at(i), i);
		pvpItem[i]->refreshAsked.Connect(this, &PvPMenu::OnRefreshAsked);
		pvpItem[i]->searchAsked.Connect(this, &PvPMenu::OnSearchAsked);
	}
	pvpVictoryPrediction->Init(PredictionLook::players);
	selectPrediction->Init(PredictionLook::players);
	// The pairs are made active before Show runs on them, and their closing brings the rows back.
	pvpVictoryPrediction->entered.Connect(this, [this] { ShowPredictions(true).Show(); });
	selectPrediction->closed.Connect(this, [this] { ShowPredictions(false); });
	Mine<PvPMatches>().refreshed.Connect(this, &PvPMenu::OnRefreshed);
	Mine<PvPMatches>().wins.lost.Connect(
	    this, [] { Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::ErrorWhenConnectToServer); });
	// The mission can change while the tab is open, so the arrow is tried here as well as at each
	// visit.
	GuideState::Current().changed.Connect(this, &PvPMenu::ShowQuestArrow);
}

void PvPMenu::Shown() {
	if (!DataManager::Instance().userData)
		return;
	ShowPredictions(false);
	UpdateItem();
	tickets->UpdateInfo();
	// The first visit starts at the top and later ones keep the scroll position, unless
	// ShowQuestArrow has set the flag again. This must precede ShowQuestArrow, whose scroll to the
	// meant row would otherwise be lost.
	if (std::exchange(toStart, false))
		panel->ToStart();
	ShowQuestArrow();
}

SelectPvPVictoryPrediction& PvPMenu::ShowPredictions(bool show) {
	list->SetActive(!show);
	selectPrediction->SetActive(show);
	PvPUI::Instance().SetShowTop(!show);
	return *selectPrediction;
}

void PvPMenu::DoUpdateLocale() {
	for (const Ref<PvPItem>& item : pvpItem)
		item->UpdateText();
}

void PvPMenu::UpdateItem() {
	for (const Ref<PvPItem>& item : pvpItem) {
		// Two separate answers: IsShown decides whether the row is there at all, IsOpen only
		// whether its search button can be pressed.
		item->SetActive(Mine<PvPMatches>().IsShown(item->GetType()));
		item->UpdateInfo();
		item->UpdateButton(Mine<PvPMatches>().IsOpen(item->GetType()));
	}
}

// Hidden rows don't count, so a match the player cannot see doesn't speed up the requests.
bool PvPMenu::HasEndedSeason() const {
	return std::ranges::any_of(pvpItem, [](const Ref<PvPItem>& item) {
		return item->Active() && !CommonData::Instance().pvpInfo.IsRemainTime(item->GetType());
	});
}

// The player's places change while others fight, and a season that has ended begins anew.
void PvPMenu::Step() {
	constexpr double standingPeriod = 30, refreshPeriod = 100, endedPeriod = 10;
	if (FrameNumber() % 60 != 0 || !DataManager::Instance().userData)
		return;
	UpdateItem();
	const double now = Game::Current().Time();
	// The player's own places are asked for at most every 30 seconds, independently of the matches
	// below.
	if (now >= nextStanding) {
		nextStanding = now + standingPeriod;
		MyPlayer().userSaveData.UpdateMyPvPInfo();
	}
	// Counts from the last timed request: after one at second 200 the next comes at 300, or at 210
	// while a visible season has run out, so that the new season appears soon. The initial minus
	// infinity makes the first pass ask at once.
	if (now >= lastRefresh + (HasEndedSeason() ? endedPeriod : refreshPeriod)) {
		lastRefresh = now;
		Mine<PvPMatches>().Refresh();
	}
}

// The row is ignored because one request covers all matches, and so all refresh buttons are locked
// together. Without a network nothing is locked, since no answer would come to unlock them.
void PvPMenu::OnRefreshAsked(PvPItem&) {
	if (!Util::IsNetworkReachable(true))
		return;
	for (const Ref<PvPItem>& item : pvpItem)
		item->SetRefreshButtonEnable(false);
	Mine<PvPMatches>().Refresh();
}

void PvPMenu::OnRefreshed(bool) {
	constexpr float pause = 5;
	UpdateItem();
	// Timed requests end here too. The buttons are unlocked five seconds after the answer, whether
	// it succeeded or not.
	Call(this, pause, &PvPMenu::EnableRefreshButton);
}

void PvPMenu::EnableRefreshButton() {
	for (const Ref<PvPItem>& item : pvpItem)
		item->SetRefreshButtonEnable(true);
}

// A player without a chosen name gets the name window and no search. Otherwise CanSearch decides,
// with the row passed on to TellOutcome, and only a good outcome starts the search.
void PvPMenu::OnSearchAsked(PvPItem& item) {
	// Others will read his name.
	if (!MyPlayer().userSaveData.settingNickname)
		MessageBoxManager::Instance().Show(&item, eMessageBoxType::SettingUserInfo);
	else if (Util::TellOutcome(Mine<PvPMatches>().CanSearch(item.GetType()), &item))
		PvPSearch::Instance().Search(item.GetType());
}

// The mission means the match for beginners or, for who has grown out of it, that of the whole world.
void PvPMenu::ShowQuestArrow() {
	GuideState& guide = GuideState::Current();
	// The guide's signal can arrive while the tab is hidden; the next Shown then calls this again.
	if (!Active() || guide.currentMission != eMissionID::BeginnerPvP)
		return;
	const ePvPType meant = Mine<PvPMatches>().IsShown(BeginnerDaily) ? BeginnerDaily : WorldBeginnerDaily;
	// Both kinds must be among the bound rows, as the result is dereferenced at once.
	const PvPItem& item = **std::ranges::find(pvpItem, meant, [](const Ref<PvPItem>& one) { return one->GetType(); });
	const auto& rows = item.GetNode()->Parent()->Children();
	// Hidden rows take no room in the panel, so only active siblings above are counted: with
	// sibling index 5 and two hidden before it, the panel goes to row 3.
	panel->ToRow(int(std::count_if(rows.begin(), rows.begin() + item.GetNode()->SiblingIndex(),
	                               [](const auto& row) { return row->ActiveSelf(); })));
	toStart = true; // the next visit has no mission, and shows that other matches stand above
	guide.arrowAsked(item.GetSearchButton().GetNode());
}
