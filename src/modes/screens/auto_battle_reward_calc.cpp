/*
 * Works out what an absence of a chosen length would bring. Show places the slider at the length
 * of the last absence and then calls UpdateInfo, which turns the slider back into minutes and asks
 * OfflineBattleManager for the three amounts. The boosts are read from the player at each update,
 * and the marks beside the amounts show which of them went into the sum.
 */
#include "modes/screens/auto_battle_reward_calc.h"

#include "data/common_definition.h"
#include "data/my_player.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "modes/offline_battle_manager.h"
#include "ui/doors/dialogs.h"
#include "ui/window_entry.h"

#include <algorithm>
#include <cmath>

static const auto calc = WindowOf<AutoBattleRewardCalc>(eMessageBoxType::AutoBattleRewardCalc);

namespace {

// Both ends are in minutes. The slider runs from 0 to 1 between them, and Show and UpdateInfo must
// use the same pair to undo each other.
constexpr int32_t minValue = 10;
constexpr int32_t maxValue = CommonDefinition::MAX_OFFLINE_HOURS * 60;

// A green check for a boost that runs, a pale minus for one that does not.
void Mark(Sprite& sprite, bool running) {
	sprite.SetName(running ? "btn_icon_check" : "btn_icon_minus");
	sprite.color = Color::FromHex(running ? "00FF1C" : "FFEBAF");
}

} // namespace

void AutoBattleRewardCalc::Show() {
	const int32_t last = Mine<OfflineBattleManager>().GetOfflineRewardInfo().lastOfflineMinutes;
	// With a limit of 12 hours the range is 10 to 720, and a last absence of 365 minutes gives 355
	// / 710 = 0.5. An absence under ten minutes would fall below 0 and is held there. The slider
	// has to be set before UpdateInfo reads it.
	slider->SetValue(std::clamp(float(last - minValue) / float(maxValue - minValue), 0.0f, 1.0f));
	minValueLabel->SetText(Format(Locale::Text("{0}분"), minValue));
	maxValueLabel->SetText(Format(Locale::Text("{0}시간"), CommonDefinition::MAX_OFFLINE_HOURS));
	info->SetText("* " + Locale::Text("내 최대 스테이지 기준"));
	UpdateInfo();
}

void AutoBattleRewardCalc::UpdateInfo() {
	UserData& player = MyPlayer();
	const OfflineBattleManager& rewards = player.Get<OfflineBattleManager>();
	const bool goldBoost = player.userSaveData.IsRemainGoldBuffTime();
	const bool speedBoost = player.userSaveData.IsRemainSpeedTime();
	// Rounded up to whole minutes: in a range of 710, the value 0.5 gives 10 + 355 = 365, and
	// 0.001 gives 10 + 1 = 11.
	const int32_t minutes = minValue + int32_t(std::ceil(slider->Value() * float(maxValue - minValue)));
	time->SetText(OfflineBattleManager::GetTimeText(minutes));
	// Jewels depend on the time alone, gold on both boosts, rebirth points on speed alone. The
	// marks below follow the same split, so a change to one calls for a change to the other.
	amounts[0]->Show(eAssetType::Jewel, OfflineBattleManager::GetOfflineJewelAmount(minutes));
	amounts[1]->Show(eAssetType::Gold, rewards.GetTotalOfflineGoldAmount(minutes, goldBoost, speedBoost));
	amounts[2]->Show(eAssetType::RebirthPoint, rewards.GetOfflineRebirthAmount(minutes, speedBoost));
	Mark(*goldAssetGoldBuffIcon, goldBoost);
	Mark(*goldAssetSpeedBuffIcon, speedBoost);
	Mark(*rebirthAssetSpeedBuffIcon, speedBoost);
}

// The 50% is part of the text and not computed here; should the formula in the manager change, the
// sentence has to be changed by hand.
void AutoBattleRewardCalc::OnClick_GoldBuffInfo() {
	Open::SimpleOK(nullptr, Format("{0}\r\n\r\n{1}\r\n\r\n{2}",
	                               Locale::Text("골드 버프는 게임 접속 시 오프라인 보상을 계산하는 시점에 활성화가 "
	                                            "되어 있어야 적용됩니다."),
	                               Locale::Text("골드 버프가 적용되면 오프라인 골드 보상량이 50% 증가 됩니다."),
	                               Locale::Text("보상량 계산에서는 현재 골드 버프가 활성화 여부에 따라 보상량에 적용 "
	                                            "됩니다.")));
}

// The same goes for the 50% at triple speed and the 20% at double speed.
void AutoBattleRewardCalc::OnClick_SpeedBuffInfo() {
	Open::SimpleOK(nullptr,
	               Format("{0}\r\n\r\n{1}\r\n\r\n{2}\r\n\r\n{3}",
	                      Locale::Text("게임 속도 버프는 게임 접속 시 오프라인 보상을 계산하는 시점에 활성화가 되어 "
	                                   "있어야 적용됩니다."),
	                      Locale::Text("게임 속도 3배속 버프가 적용되면 오프라인 골드 보상량과 환생 포인트가 50% 증가 "
	                                   "됩니다."),
	                      Locale::Text("만약 게임 속도 3배속 버프가 비활성되어있고, 대신 2배속 버프가 활성화 "
	                                   "되어있다면 오프라인 골드 보상량과 환생 포인트가 20% 증가 됩니다."),
	                      Locale::Text("보상량 계산에서는 현재 게임 속도 버프가 활성화 여부에 따라 보상량에 적용 "
	                                   "됩니다.")));
}
