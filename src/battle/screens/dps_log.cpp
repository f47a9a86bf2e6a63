/*
 * Shows battle events as a list of pooled lines, keeps the newest in view and holds the fight
 * while the player reads. The list registers with DPSLogManager in Shown and leaves it in Hidden,
 * and records come in through AddItem. Wait begins a pause with a countdown, Step lets it run
 * down, and GoOn ends both. What Step does depends on three shared values: whether the list
 * follows, the seconds left and whether this log has paused the fight.
 */
#include "battle/screens/dps_log.h"

#include "battle/damage_info.h"
#include "battle/dps_manager.h"
#include "engine/camera.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "heroes/user_character_info.h"
#include "ui/doors/battle.h"
#include "ui/doors/heroes.h"
#include "ui/icons.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

#include <cmath>

static constexpr float secondsToRead = 20;
static constexpr size_t mostLines = 300;

// -- a line

static std::string_view ColorOf(eDamageInfoType kind) {
	if (kind == eDamageInfoType::Evaded)
		return "857301";
	return kind == eDamageInfoType::Healed ? "1D6100" : "000000";
}

void DPSLogItem::Init(DPSLog& list, std::shared_ptr<DamageInfo> shown) {
	log = &list;
	damageInfo = std::move(shown);
	UpdateText();
}

void DPSLogItem::UpdateText() {
	const DamageInfo& record = *damageInfo;
	const eDamageInfoType kind = record.damageInfoType;
	Util::SetSheetPortrait(record.IsAlly(), *portrait, "unitIcon", record.GetShownUnit().unitIcon, 60);
	deadContainer->SetActive(record.IsDead());
	message->SetText(Format("[{0}]{1}[-]", ColorOf(kind), record.GetSummaryInfo()));
	// Who only begins something is told apart from the health of the one it is meant for.
	const bool begins =
	    kind != eDamageInfoType::Damaged && kind != eDamageInfoType::Evaded && kind != eDamageInfoType::Healed;
	// The second argument is true only for a finished event (damage, evasion or healing) whose
	// record does not heal the attacker. For an event that merely begins, the text returned here
	// is dropped and the label gets the target's health instead.
	const std::string change = health->Show(record, !begins && !record.HealsAttacker());
	// Rounded up, so a target with a sliver of health never reads as 0%: a ratio of 0.004 gives
	// 1%.
	changedBarLabel->SetText(begins ? Format("{0}%", int32_t(std::ceil(record.targetInfo.hpRatio * 100))) : change);
}

void DPSLogItem::OnClick_Portrait() {
	const DamageInfo& record = *damageInfo;
	UserCharacterInfo* const hero = record.GetShownUnit().hero.Get();
	log->Wait();
	if (hero)
		Open::ShowHeroInfo(log.Get(), hero);
	else
		Toast::Instance().Show(eToastType::BottomMessage, Locale::Text("적 상세 정보는 제공하고 있지 않습니다."));
}

void DPSLogItem::OnClick_Text() {
	log->Wait();
	// Wait does nothing while following is switched off, so the pause is set here as well. In that
	// case no countdown runs, and the first Step after the detail window has closed lets the fight
	// go on.
	log->SetPause(true);
	Open::DPSDetailLog(log.Get(), *damageInfo);
}

// -- the list

void DPSLog::Made() {
	LocaleManager::Instance().Add(this);
	scrollView->dragStarted.Connect(this, &DPSLog::Wait);
}

// The text of a line is composed once, when it is filled, so lines already in the list have to be
// written again in the new language.
void DPSLog::DoUpdateLocale() {
	for (const Ref<PoolingObjectInfo>& line : dPSLogItemList)
		line->go->Get<DPSLogItem>()->UpdateText();
}

void DPSLog::Shown() {
	const GameState& game = GameState::Current();
	// Clear lifts a pause only if this log has set it. One that already stands in the stages is
	// therefore lifted here directly.
	if (game.uiPause && game.InStages())
		SetPause(false);
	Clear();
	DPSLogManager::Instance().Open(this);
}

void DPSLog::Hidden() {
	DPSLogManager::Instance().Close(this);
	GoOn();
}

bool DPSLog::CanAddLog() const {
	return Active() && DPSManager::Instance().IsShown();
}

void DPSLog::AddItem(std::shared_ptr<DamageInfo> record) {
	if (record->GetShownUnit().unitIcon.empty())
		return;
	// Checked before adding, so the list can reach 301 lines. The next record empties it and
	// becomes the first line of a new list, which also ends a running wait and turns following on.
	if (dPSLogItemList.size() > mostLines)
		Clear();
	PoolingObjectInfo* const line = PoolingManager::Instance().GetPoolingObject(
	    eGamePrefabType::UI, record->IsAlly() ? "AllyDPSLogItem" : "EnemyDPSLogItem");
	line->Init(container.Get());
	Util::SetLayer(line->go.Get(), eLayerType(Layers::Of(*container)));
	// The record is moved away here, so whatever has to be read from it, such as the side that
	// picks the prefab, must be read before.
	line->go->Get<DPSLogItem>()->Init(*this, std::move(record));
	dPSLogItemList.emplace_back(line);
	infoLabel->SetActive(false);
}

void DPSLog::Clear() {
	for (const Ref<PoolingObjectInfo>& line : dPSLogItemList)
		line->DoReturn();
	dPSLogItemList.clear();
	infoLabel->SetActive(true);
	enableAutoPositionToBottom = true;
	GoOn();
}

// -- following the newest line

void DPSLog::Step() {
	const MessageBoxManager& windows = MessageBoxManager::Instance();
	if (windows.IsShowInAllMessageBox(eMessageBoxType::DPSDetailLog) ||
	    windows.IsShowInAllMessageBox(eMessageBoxType::SettingDPSLog))
		return;
	// The time stands still while one of the two windows is open, because Step has returned above.
	// When less than a frame is left, the next branch calls GoOn, which sets the rest to zero and
	// ends the pause.
	if (reaminTimeForResetToTop > FrameTime()) {
		reaminTimeForResetToTop -= FrameTime();
		ShowCountdown();
	} else if (pause) {
		GoOn();
	} else if (enableAutoPositionToBottom) {
		FollowNewest();
	}
}

// A new line rises from below. Many at once need no show.
void DPSLog::FollowNewest() {
	constexpr float farAway = 400;
	// Each frame covers a share of the remaining way that depends on the frame time: at 60 frames
	// a second about 28%, so 100 px shrink to about 72. Such a curve never quite arrives, hence
	// the jump for the last pixel.
	const float way = scrollView->Limit().y - scrollView->Offset().y;
	if (way > 0)
		scrollView->Scroll({0, way < 1 || way > farAway ? way : way * (1 - std::exp(-FrameTime() * 20))});
}

void DPSLog::ShowCountdown() {
	countdown->SetActive(reaminTimeForResetToTop > 0);
	progressFrame->fill = reaminTimeForResetToTop / secondsToRead;
	remainTimeLabel->SetText(Format("{0}s", int32_t(std::ceil(reaminTimeForResetToTop))));
}

void DPSLog::SetPause(bool newPause) {
	pause = newPause;
	UIManager::Instance().SetPauseByIcon(pause, true);
}

void DPSLog::Wait() {
	// With following switched off the list does not move by itself, so scrolling it need not stop
	// the fight.
	if (!enableAutoPositionToBottom)
		return;
	SetPause(true);
	reaminTimeForResetToTop = secondsToRead;
	ShowCountdown();
}

void DPSLog::GoOn() {
	reaminTimeForResetToTop = 0;
	ShowCountdown();
	effectFrame->SetActive(enableAutoPositionToBottom);
	// A pause that this log did not set is left as it is.
	if (pause)
		SetPause(false);
}

void DPSLog::OnClick_AutoPosition() {
	enableAutoPositionToBottom = !enableAutoPositionToBottom;
	GoOn();
}

// Whoever comes back from there is done with reading.
void DPSLog::OnClick_Settings() {
	GoOn();
	SetPause(true);
	MessageBoxManager::Instance().Show(this, eMessageBoxType::SettingDPSLog);
}

void DPSLog::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	if (type == eMessageBoxType::SettingDPSLog && result == eMessageBoxResult::Confirm)
		Clear();
}
