#include "mining/screens/refinery_speed_up.h"

#include "data/ad_delays.h"
#include "data/outcome.h"
#include "engine/game.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/time.h"
#include "mining/refinery_boosts.h"
#include "mining/user_village_data.h"
#include "ui/held_buttons.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

#include <algorithm>
#include <cmath>

static const auto refinerySpeedUp = WindowOf<RefinerySpeedUp>(eMessageBoxType::RefinerySpeedUp);

static void TellStart() {
	Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("정제기 가속이 활성화 되었습니다."));
}

void RefinerySpeedUp::Show() {
	stage->SetName("stage_l");
	rays->SetName("beams_l");
	glow->SetName("glow_l");
	assetTitle->SetText(Format("{0}:", Locale::Text("필요 보석")));
	adTitle->SetText(Format(Locale::Text("{0}분 가속(광고)"), UserVillageData::minutesOfSpeedUpStep));
	SetCount(1);
	UpdateInfo();
}

void RefinerySpeedUp::SetCount(int32_t newCount) {
	count = std::clamp(newCount, 1, UserVillageData::maxSpeedUpSteps);
	minus->SetInteractable(count > 1);
	plus->SetInteractable(count < UserVillageData::maxSpeedUpSteps);
	time->SetText(Format("{0} {1}", ExtensionMethods::ToNumberFormat(count * UserVillageData::minutesOfSpeedUpStep),
	                     Locale::Text("분")));
	assetAmount->SetText(ExtensionMethods::ToNumberFormat(UserVillageData::GetNeedAmountJewelForSpeedUp(count)));
}

void RefinerySpeedUp::UpdateInfo() {
	const int64_t left = Util::GetRemainSecsOfRefinerySpeedUp();
	std::string text =
	    "★\u00A0" +
	    Locale::Text("정제기 가속은 광물 정제에 걸리는 시간을 절반으로 줄여, 보다 빠르게 작업을 완료할 수 있습니다.");
	if (left > 0)
		text += Format("({0}: {1})", Locale::Text("남은 시간"), Util::GetRemainTimeInfoTextType2(left));
	desc->SetText(std::move(text));
	button->SetText(Locale::Text(left > 0 ? "정제기 가속 시간 추가" : "정제기 가속 시작"));
	adDelayContainer->SetActive(!Util::CanShowAD(GetADKey()));
	UpdateADProgress();
}

void RefinerySpeedUp::UpdateADProgress() {
	delayProgress->SetValue(1 - Util::GetProgressForAD(GetADKey()));
	delayInfo->SetText(Util::GetRemainTimeInfoForSummonAD(GetADKey()));
}

// Into the fire, and out of it as an ingot; twice as fast while the speed-up runs.
void RefinerySpeedUp::MoveOre() {
	constexpr Vector2 heap{232, -76}, fire{0, -50}; // px beside the middle; the ore's heap lies on the other side
	constexpr float height = 90, length = 2.4f;
	way = std::fmod(way + FrameTime() / (Util::IsEnabledSpeedUpRefinener() ? length / 2 : length), 1.0f);
	const auto fly = [](Sprite& thing, Vector2 from, Vector2 to, float share) {
		thing.GetNode()->SetPosition(Lerp(from, to, share) + Vector2{0, height * 4 * share * (1 - share)});
	};
	const float share = way * 2;
	ore->SetActive(share < 1);
	ingot->SetActive(share >= 1);
	if (share < 1)
		fly(*ore, {-heap.x, heap.y}, fire, share);
	else
		fly(*ingot, fire, heap, share - 1);
}

void RefinerySpeedUp::Step() {
	MoveOre();
	if (FrameNumber() % 60 == 0)
		UpdateInfo();
}

void RefinerySpeedUp::OnClick_Start() {
	if (!Util::TellOutcome(UserVillageData::Own().BuySpeedUp(count), this))
		return;
	TellStart();
	OnClick_Confirm();
}

void RefinerySpeedUp::OnClick_AD() {
	if (Util::CanShowAD(GetADKey()))
		ADPlace::Current().Show(*this);
}

void RefinerySpeedUp::DoRewardForAD() {
	UserVillageData::Own().SpeedUpForAD();
	TellStart();
	UpdateInfo();
}

void RefinerySpeedUp::OnClick_DelayInfo() {
	ToolTip::Instance().Show(adDelayContainer.Get(), Util::GetDelayTimeInfoForSummonAD(GetADKey()));
}
