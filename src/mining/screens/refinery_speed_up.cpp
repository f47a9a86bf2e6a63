/*
 * Sets up two windows that sell refinery time, one for double speed and one for automatic
 * refining, and runs the advert button that both contain. The constructors hand texts, prices and
 * purchase calls to the base classes. Each Show lets its base fill the window, then gives the
 * button an advert key and a reward. A tap passes the button itself to ADPlace, and DoRewardForAD
 * later calls that reward.
 */
#include "mining/screens/refinery_speed_up.h"

#include "data/ad_delays.h"
#include "data/my_player.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "mining/refinery_boosts.h"
#include "mining/user_village_data.h"

#include <utility>

static const auto refinerySpeedUp = WindowOf<RefinerySpeedUp>(eMessageBoxType::RefinerySpeedUp);
static const auto autoRefine = WindowOf<AutoRefine>(eMessageBoxType::AutoRefine);

using Village = UserVillageData;

// Sales are counted in steps and shown in minutes: if a step were 30 minutes, 2 steps would read
// 60.
static std::string GetTime(int32_t steps) {
	return Format("{0} {1}", ExtensionMethods::ToNumberFormat(steps * Village::minutesOfBoostStep), Locale::Text("분"));
}

// -- a step for an advert

void StepForAD::Offer(std::string newKey, std::function<void()> newReward) {
	key = std::move(newKey);
	reward = std::move(newReward);
	adTitle->SetText(Format(Locale::Text("{0}분 가속(광고)"), Village::minutesOfBoostStep));
	adWait->Follow(key, adTitle->Text());
}

void StepForAD::OnClick_AD() {
	if (Util::CanShowAD(key))
		ADPlace::Current().Show(*this);
}

// Offer must have run before, since calling an empty std::function throws. The wait is followed
// again after the reward, with the same key and title.
void StepForAD::DoRewardForAD() {
	reward();
	adWait->Follow(key, adTitle->Text());
}

// -- twice as fast

RefinerySpeedUp::RefinerySpeedUp()
    : TimeForSale({
          .light = 'l',
          .explanation =
              "정제기 가속은 광물 정제에 걸리는 시간을 절반으로 줄여, 보다 빠르게 작업을 완료할 수 있습니다.",
          .start = "정제기 가속 시작",
          .more = "정제기 가속 시간 추가",
          .started = "정제기 가속이 활성화 되었습니다.",
          .place = eToastType::CenterMessage,
          .getMaxCount = [] { return Village::maxBoostSteps; },
          .getTime = &GetTime,
          .getPrice = &Village::GetNeedAmountJewelForSpeedUp,
          .buy = [](int32_t steps) { return Mine<Village>().BuySpeedUp(steps); },
          .getRemainSecs = &Util::GetRemainSecsOfRefinerySpeedUp,
      }) {}

void RefinerySpeedUp::Show() {
	TimeForSale::Show();
	// The reward captures this window, so it must not be called once the window is gone.
	stepForAD->Offer(Util::refinerySpeedUpAD, [this] {
		Mine<Village>().SpeedUpForAD();
		TellStart();
		UpdateInfo();
	});
}

void RefinerySpeedUp::UpdateInfo() {
	TimeForSale::UpdateInfo();
	// The things move at double pace while the boost lasts. The reward calls UpdateInfo too, so an
	// advert's boost shows without reopening the window.
	things->speed = Util::IsEnabledSpeedUpRefinener() ? 2 : 1;
}

// -- by itself

AutoRefine::AutoRefine()
    : WorkForSale({
          .light = 'l',
          .explanation =
              "자동 정제는 온라인 시에만 보유중인 광물을 순차적으로 정제 대기열에 추가해 자동으로 정제 작업을 "
              "할 수 있으며, 오프라인 시 시간이 차감됩니다.",
          .start = "자동 정제 시작",
          .more = "자동 정제 시간 추가",
          .started = "자동 정제가 활성화 되었습니다.",
          .place = eToastType::CenterMessage,
          .getMaxCount = [] { return Village::maxBoostSteps; },
          .getTime = &GetTime,
          .getPrice = &Village::GetNeedAmountJewelForAutoRefine,
          .buy = [](int32_t steps) { return Mine<Village>().BuyAutoRefine(steps); },
          .getRemainSecs = &Util::GetRemainSecsOfAutoRefine,
          .resume = "자동 정제 재개",
          .isOn = &Util::IsAutoRefineSwitchedOn,
          .turn = &Util::SwitchAutoRefine,
      }) {}

void AutoRefine::Show() {
	// Comes before the base's Show, so that the window is filled after the switch has been
	// settled.
	Util::SwitchOnAutoRefineAtFirst();
	WorkForSale::Show();
	stepForAD->Offer(Util::autoRefineAD, [this] {
		Mine<Village>().AutoRefineForAD();
		TellStart();
		UpdateInfo();
	});
}
