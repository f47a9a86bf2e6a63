/*
 * Drives the map on which the player ends a run, chooses where the next begins and picks one of
 * three ways to pay. Show pauses the battle and fills the spots, and tapping an open spot leads
 * through its info window to SetSelectSpot. Free and jewel rebirths pass AskForRebirth, which may
 * first put a check to the player, while an advert leads straight to DoRebirth. The manager's
 * begun and finished signals then lock the buttons, close the windows and report the points. The
 * points shown follow the region being left, the upgrades the region chosen.
 */
#include "rebirth/screens/rebirth_world_map.h"

#include "data/ad_delays.h"
#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/macro_check.h"
#include "data/my_player.h"
#include "data/place_names.h"
#include "data/stages.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/preferences.h"
#include "engine/tween.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "net/link.h"
#include "rebirth/rebirth_upgrades.h"
#include "rebirth/screens/rebirth_result_window.h"
#include "ui/alarms.h"
#include "ui/busy_indicator.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/rebirth.h"
#include "ui/doors/social.h"
#include "ui/fitting.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

using namespace ExtensionMethods;

namespace {

// A stored setting. Where it is read the default is 1, so the result window appears until the
// player turns it off.
constexpr const char* showsResult = "ShowRebirthResult";
constexpr const char* adKey = RebirthManager::adKey;
// Used for texts only, the points themselves come from the manager's factors. RebirthStageModeInfo
// writes the same 50 by itself, so the two have to change together.
constexpr int32_t bonusPercent = 50;

const auto entry = WindowOf<RebirthWorldMap>(eMessageBoxType::RebirthWorldMap)
                       .Manners({.hidesAssets = true, .hidesNews = true})
                       .Sample([] {
	                       UserSaveData& save = MyPlayer().userSaveData;
	                       save.ms[0] = save.rs[0] = save.rs[1] = 842;
	                       save.rs[2] = 300;
	                       MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::RebirthWorldMap);
                       });
// Asks the same question, with the same key, as the advert button does before it shows one.
const bool alarm = ToDoAlarmManager::Offer(eAlarmType::RebirthAD, {[] { return Util::CanShowAD(adKey); }, nullptr});

eStageMode CurrentRegion() {
	return MyPlayer().userSaveData.currentStageMode;
}

void Tell(std::string text) {
	Toast::Instance().Show(eToastType::CenterMessage, std::move(text));
}

} // namespace

// -- a region

void RebirthWorldMapSpot::Init(RebirthWorldMap& map, eStageMode region) {
	parent = &map;
	stageMode = region;
	title->SetText(Util::GetStageModeTitle(region));
	// The sprite names count from 1, so region 0 takes ruler1.
	unlockIcon->SetName(Format("ruler{0}", int32_t(region) + 1));
	plusText->SetText(Format("+{0}%", bonusPercent));
	const bool open = Util::CanEnterStageMode(MyPlayer(), stageMode);
	lockIcon->SetActive(!open);
	// A locked region keeps its picture, but tinted almost black.
	unlockIcon->color = open ? Color() : Color::FromHex("1A1A22");
}

// Its dragon rises.
void RebirthWorldMapSpot::SetSelected(bool selected) {
	unlockFrame->SetActive(selected);
	tag->frame = selected ? "nameTagChosen" : "nameTag";
	// The scale starts from 1 in both cases. A chosen spot grows to 1.08 within 0.2 seconds, and
	// one no longer chosen is back at its normal size at once.
	Tween::Run(*position->GetNode(), Tween::What::Scale, {1, 1, 1}, {selected ? 1.08f : 1, selected ? 1.08f : 1, 1},
	           0.2f);
}

void RebirthWorldMapSpot::SetShowPlusContainer(bool show) {
	plusContainer->SetActive(show);
	plusProgress->fill = RebirthManager::GetRemainTimeProgress();
}

void RebirthWorldMapSpot::OnClick_Item() {
	if (Util::CanEnterStageMode(MyPlayer(), stageMode))
		Open::RebirthStageModeInfo(this, stageMode);
	else
		Tell(Format(Locale::Text("{0} {1} 스테이지를 클리어해야 합니다."),
		            Util::GetStageModeTitle(eStageMode(int32_t(stageMode) - 1)),
		            ToNumberFormat(Util::GetRequireStageToEnter(stageMode))));
}

void RebirthWorldMapSpot::OnClick_PlusInfo() {
	std::string more = Locale::Text("환생 보너스 {0} 증가");
	// The two hours and the six regions are written into this text, so a new bonus schedule means
	// changing it here as well.
	Tell(Format("{0}\r\n\r\n{1}\r\n{2}: {3}", Format(more, Format("[00FF00]{0}%[-]", bonusPercent)),
	            Format(Locale::Text("{0}에서 환생 시 추가 환생 보너스가 적용 되며, {1}시간 마다 보너스 스테이지가 6개 "
	                                "지역 중 한 곳으로 변경 됩니다."),
	                   Util::GetStageModeTitle(stageMode), 2),
	            Locale::Text("남은 시간"), RebirthManager::GetRemainTimeInfo()));
}

void RebirthWorldMapSpot::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	// The info window was opened with this spot as its listener, so its confirm arrives here and
	// is passed on to the map.
	if (type == eMessageBoxType::RebirthStageModeInfo && result == eMessageBoxResult::Confirm)
		parent->SetSelectSpot(stageMode);
}

// -- the map

void RebirthWorldMap::Made() {
	showResultToggle->changed.Connect(this, [](bool on) { Preferences::SetInt(showsResult, on); });
	shoesToggle->changed.Connect(this, [](bool on) { Mine<ShoesManager>().SetEnabled(on); });
	// The arrow may have to move while the map is open, whenever the guide's state changes.
	GuideState::Current().changed.Connect(this, &RebirthWorldMap::ShowRebirthQuestArrow);
}

void RebirthWorldMap::Show() {
	room->layout.bottom = UIManager::Instance().bottomUIOffsetY;
	Util::StayBelowNotch(*room, 0);
	// Runs Join on the first Show only. A second connection would make one rebirth report its
	// result twice.
	if (!std::exchange(inited, true))
		Join();
	// There may be no stage running, and then there is nothing to pause.
	if (StageControl* const control = GameFlow::Current().control)
		control->SetPause(true);
	adLabel->SetText(Format(Locale::Text("{0}배 받기(광고)"), "1.2"));
	doublePrice->SetText(ToNumberFormat(MyPlayer().GetAmountJewelForDoubleRebirthPoint()));
	showResultToggle->Set(Preferences::GetInt(showsResult, 1) != 0);
	SetEnable(true);
	adWait->Follow(adKey, adLabel->Text());
	for (size_t i = 0; i < worldMapSpots.size(); i++)
		worldMapSpots[i]->Init(*this, eStageMode(i));
	// The next run begins in the present region unless the player picks another.
	SetSelectSpot(CurrentRegion());
	// An empty value differs from any region, so the call below works out the points anew at each
	// opening, even if the bonus has not moved.
	prevBonusStage.reset();
	UpdateBonusStage();
	ShowRebirthQuestArrow();
}

// Once there is a player.
void RebirthWorldMap::Join() {
	Mine<RebirthManager>().begun.Connect(this, [this] {
		LoadingIndicatorManager::Instance().SetShow(true);
		// This includes the way out. OnClick_Close refuses as well while the rebirth is running.
		SetEnable(false);
	});
	Mine<RebirthManager>().finished.Connect(this, &RebirthWorldMap::OnFinished);
}

void RebirthWorldMap::ShowRebirthQuestArrow() {
	// Points at the free rebirth, or at the way out while that button is off. The guide can also
	// change while the map is closed, hence the check for Active.
	if (Active() && GuideState::Current().currentMission == eMissionID::Rebirth)
		GuideState::Current().arrowAsked(buttons.at(buttons.at(0)->IsEnabled() ? 0 : 3)->GetNode());
}

void RebirthWorldMap::SetSelectSpot(eStageMode region) {
	selectedStageMode = region;
	for (const Ref<RebirthWorldMapSpot>& spot : worldMapSpots)
		spot->SetSelected(spot->GetStageMode() == region);
	// Both upgrades differ by region, so their numbers have to follow the choice.
	UpdateUpgrades();
}

// Blessing and shoes, in the chosen region.
void RebirthWorldMap::UpdateUpgrades() {
	const ShoesManager& shoes = Mine<ShoesManager>();
	const RebirthGodManager& blessing = Mine<RebirthGodManager>();
	shoesToggle->Set(shoes.IsEnabled());
	shoesLevel->SetText(Format("+{0}", shoes.GetStageSkipCount(selectedStageMode)));
	godTitle->SetText(Format(
	    Locale::Text("환생 포인트 {0} 증가"),
	    Format("[00FF00]+{0}%[-]", int32_t(std::lround(blessing.GetRebirhPointBonus(selectedStageMode) * 100)))));
	godLevel->SetText(Format("{0} Lv", blessing.GetLevel()));
}

void RebirthWorldMap::SetEnable(bool enable) {
	for (const Ref<Button>& button : buttons)
		button->SetInteractable(enable);
}

void RebirthWorldMap::Step() {
	TakeBackAdvert();
	// Also moves the progress of the remaining time, not just the bonus mark.
	if (FrameNumber() % 60 == 0)
		UpdateBonusStage();
}

// Its question, the spinner and the advert lie above the map. Who left one of them can be reborn without it.
void RebirthWorldMap::TakeBackAdvert() {
	// A disabled free button is the sign that something was begun. The buttons come back only when
	// no rebirth runs, the spinner is gone and the map is showing. Without the check for a running
	// rebirth, a second one could be started on top of it.
	if (buttons.at(0)->IsEnabled() || Mine<RebirthManager>().IsRunning() ||
	    LoadingIndicatorManager::Instance().IsShow() ||
	    !MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::RebirthWorldMap))
		return;
	SetEnable(true);
	ShowRebirthQuestArrow();
}

void RebirthWorldMap::UpdateBonusStage() {
	const eStageMode bonus = RebirthManager::GetBonusStage();
	// The points are worked out again only when the bonus region changes, as it may raise or lower
	// them.
	if (prevBonusStage != bonus)
		UpdateRebirthPointInfo();
	prevBonusStage = bonus;
	for (const Ref<RebirthWorldMapSpot>& spot : worldMapSpots)
		spot->SetShowPlusContainer(spot->GetStageMode() == bonus);
}

// They follow the region that the player leaves.
void RebirthWorldMap::UpdateRebirthPointInfo() {
	const int64_t base = MyPlayer().GetAmountRebirthPoint(MyPlayer().GetCurrentMaxStage(CurrentRegion()), 1);
	// The factors add up to a multiplier, so 1 is taken off to get the extra. With a base of 1000
	// and a sum of 1.5, the extra is 500 and the label shows 1500 in all.
	const int64_t extra = Util::ToLong((Mine<RebirthManager>().GetFactors().Sum() - 1) * float(base));
	assetAmount->SetText(
	    Format("{0}[00FF00](+{1})[-]", ToAbbFormat(Util::SaturatedAdd(base, extra)), ToAbbFormat(extra)));
}

// -- the three ways

std::string RebirthWorldMap::GetADKey() const {
	return adKey;
}

void RebirthWorldMap::DoRebirth(eRebirthPayment payment) {
	// Buttons are given back only on refusal. After a start they stay off until OnFinished closes
	// the map.
	if (!Util::TellOutcome(Mine<RebirthManager>().DoRebirth(payment, selectedStageMode), this))
		SetEnable(true);
}

// Now and then the player first has to show that he is there. A mission leads him here himself.
void RebirthWorldMap::AskForRebirth(eRebirthPayment newPayment) {
	// Kept because the answer to the check comes later, in OnResult, and does not say which way of
	// paying was chosen.
	payment = newPayment;
	if (GuideState::Current().currentMission != eMissionID::Rebirth && Util::IsMacroCheckNeeded(MyPlayer())) {
		Open::MacroConfirm(this, eMacroConfirmType::Rebirth);
		return;
	}
	// Notes where the pointer was for this press, before the rebirth starts.
	Util::SetRebirthPos(MyPlayer(), Game::Current().input.Point());
	DoRebirth(payment);
}

void RebirthWorldMap::OnClick_Rebirth() {
	AskForRebirth(eRebirthPayment::Free);
}

// Both buttons stay off until the advert is over or was left.
void RebirthWorldMap::OnClick_DoubleRebirth() {
	if (!Util::CanShowAD(adKey) || !Util::IsNetworkReachable(true))
		return;
	buttons.at(0)->SetInteractable(false);
	buttons.at(1)->SetInteractable(false);
	// With the free button off, the arrow moves on to the way out.
	ShowRebirthQuestArrow();
	// The map itself is handed over. It names the advert by GetADKey and gets the reward through
	// DoRewardForAD.
	ADPlace::Current().Show(*this);
}

void RebirthWorldMap::DoRewardForAD() {
	// The arrow is taken away first, as the rebirth it asked for is about to happen.
	GuideState::Current().arrowAsked(nullptr);
	DoRebirth(eRebirthPayment::AD);
}

void RebirthWorldMap::ShowConfirmDoubleRebirth() {
	// The answer comes to OnResult, and jewels are used only after a confirm there.
	Open::SimpleConfirm(this, Locale::Text("보석을 사용해 환생할까요?"));
}

void RebirthWorldMap::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	// A confirmed purchase may still meet the player check. A confirmed check goes on with the
	// stored payment and is not asked again.
	if (type == eMessageBoxType::SimpleConfirm && result == eMessageBoxResult::Confirm)
		AskForRebirth(eRebirthPayment::Jewel);
	else if (type == eMessageBoxType::MacroConfirm && result == eMessageBoxResult::Confirm)
		DoRebirth(payment);
	// The two upgrade windows also report here when they end, and a level may have been gained in
	// them.
	UpdateUpgrades();
}

void RebirthWorldMap::OnFinished(const RebirthResult& result) {
	LoadingIndicatorManager::Instance().SetShow(false);
	// Closes the map too, so it has to come before the result window opens, or that one would be
	// closed with it.
	MessageBoxManager::Instance().CloseAll();
	// Without points there is nothing to report, and the map simply closes.
	if (result.points <= 0)
		return;
	if (Preferences::GetInt(showsResult, 1) != 0)
		Open::RebirthResultWindow(nullptr, result.points);
	else
		Toast::Instance().Show(eToastType::NormalMessage,
		                       Format(Locale::Text("{0} {1}을 획득했습니다"), Locale::Text("환생 포인트"),
		                              Format(Locale::Text("{0}점"), ToNumberFormat(result.points))));
}

void RebirthWorldMap::OnClick_Close() {
	if (!Mine<RebirthManager>().IsRunning())
		Window::OnClick_Close();
}

// -- what explains it

void RebirthWorldMap::OnClick_Icon() {
	// Brings the number on the map up to date, so that it agrees with the breakdown that follows.
	UpdateRebirthPointInfo();
	const int32_t stage = MyPlayer().GetCurrentMaxStage(CurrentRegion());
	// Without a cleared stage there are no points to explain.
	if (stage == 0)
		return;
	const RebirthFactors factors = Mine<RebirthManager>().GetFactors();
	const int64_t base = MyPlayer().GetAmountRebirthPoint(stage, 1);
	const int64_t total = Util::ToLong((factors.Sum() - 1) * float(base) + float(base));
	const std::string region = Util::GetStageModeTitle(CurrentRegion());
	std::string lines;
	// Adds a line for a factor above zero and leaves out the others, so the list names only what
	// really helps.
	const auto add = [&](float factor, const std::string& what, int decimals) {
		if (factor > 0)
			lines += Format("+ {0}: {1}%\r\n", what, ToDecimalPointFormat(factor * 100, decimals));
	};
	if (CurrentRegion() != eStageMode::Forest)
		add(factors.region - 1, Format(Locale::Text("{0} 스테이지 효과"), region), 0);
	add(factors.bonus, Locale::Text("랜덤 환생 점수 보너스 스테이지 효과"), 0);
	add(factors.blessing, Locale::Text("천사의 축복 효과"), 0);
	add(factors.guild, Locale::Text("길드 버프 효과"), 1);
	Open::SimpleOK(this,
	               Format("{0}: {1}\r\n{2}{3}: {4}\r\n{5}: {6}({7})", Locale::Text("환생 포인트"),
	                      ToWithAbbFormat(base), lines.empty() ? "" : "\r\n" + lines + "\r\n", Locale::Text("합계"),
	                      ToWithAbbFormat(total), Locale::Text("최대 스테이지"), ToNumberFormat(stage), region));
}

void RebirthWorldMap::OnClick_Help() {
	Open::SimpleOK(
	    this,
	    Format(
	        "{0}\r\n\r\n{1}\r\n\r\n{2}",
	        Format(Locale::Text("환생은 {0} 스테이지 이상에서만 가능하며 영웅들이 빠르게 성장할 수 있는 지름길입니다."),
	               1),
	        Locale::Text("환생을하면 1스테이지에서 다시 시작하고, 클리어한 최대 스테이지 기준으로 환생 포인트를 얻지만 "
	                     "실버를 통해 올린 영웅들의 레벨업 능력치와 퀘스트 데이터는 초기화 됩니다."),
	        Locale::Text("환생 후 얻은 환생 포인트로는 영웅들의 능력치를 영구적으로 강화할 수 있습니다.")));
}

void RebirthWorldMap::OnClick_Shoes() {
	// Tells of the region chosen on the map, which need not be the one the player is in.
	Tell(Format(Locale::Text("{0}에서 환생 시 {1} 스테이지를 건너 뛸 수 있습니다."),
	            Util::GetStageModeTitle(selectedStageMode), Mine<ShoesManager>().GetStageSkipCount(selectedStageMode)));
}

void RebirthWorldMap::OnClick_ShoesSetting() {
	// Passing the map as listener lets OnResult refresh the levels shown once the window ends.
	MessageBoxManager::Instance().Show(this, eMessageBoxType::ShoesLevelUp);
}

void RebirthWorldMap::OnClick_GodSetting() {
	MessageBoxManager::Instance().Show(this, eMessageBoxType::RebirthGodLevelUp);
}
