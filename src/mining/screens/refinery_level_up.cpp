/*
 * Compares the refinery's present level with the next, shows the price and carries out the
 * level-up. Show writes the titles that stay the same and leaves the rest to UpdateInfo, which
 * runs again after a successful level-up. The alarm switch is independent of this: it is read from
 * ServerPrefabData in Show and written back when it changes.
 */
#include "mining/screens/refinery_level_up.h"

#include "data/my_player.h"
#include "data/outcome.h"
#include "data/server_prefab_data.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "mining/user_village_data.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/ui_effects.h"
#include "ui/window_entry.h"

static const auto refineryLevelUp = WindowOf<RefineryLevelUp>(eMessageBoxType::RefineryLevelUp);

void RefineryLevelUp::Show() {
	levelUpTitle->SetText(Format("- {0}", Locale::Text("레벨업 시")));
	materialTitle->SetText(Format("- {0}", Locale::Text("레벨업 필요 재료")));
	rateTitle->SetText(Format("{0}[u][?][/u]:", Locale::Text("정제율")));
	countTitle->SetText(Format("{0}[u][?][/u]:", Locale::Text("작업 광물 수")));
	alarmToggle->Set(ServerPrefabData::GetInt("RefineryAlarm") != 0);
	UpdateInfo();
}

void RefineryLevelUp::UpdateInfo() {
	const UserVillageData& village = Mine<UserVillageData>();
	// This helper and the two below take the number of levels to add, so 0 gives the present value
	// and 1 the next. At level 4 the line shows 4 and 5.
	const auto level = [&](int32_t plus) {
		return Format(Locale::Text("{0} 레벨"), village.GetRefineryLevel() + plus);
	};
	const auto rate = [&](int32_t plus) { return ExtensionMethods::ToPercent(village.GetRefiningRate(plus), 0); };
	const auto count = [&](int32_t plus) { return Format(Locale::Text("{0}개"), village.GetRefiningOreCount(plus)); };
	levelValue->SetText(Format("{0} → {1}", level(0), level(1)));
	rateValue->SetText(Format("{0}% → {1}%", rate(0), rate(1)));
	countValue->SetText(Format("{0} → {1}", count(0), count(1)));
	jewelAmount->SetText(ExtensionMethods::ToAbbFormat(village.GetNeedAmountJewelForRefineryLevelUp()));
	goldAmount->SetText(ExtensionMethods::ToAbbFormat(village.GetNeedAmountGoldForRefineryLevelUp()));
	// An outcome that converts to true means nothing stands in the way. The same value therefore
	// hides the notice and enables the button, so the two cannot disagree.
	const Outcome obstacle = village.FindObstacleToRefineryLevelUp();
	noticeContainer->SetActive(!obstacle);
	notice->SetText(obstacle.notice);
	levelUpButton->SetInteractable(bool(obstacle));
}

void RefineryLevelUp::OnClick_LevelUp() {
	if (!Util::TellOutcome(Mine<UserVillageData>().LevelUpRefinery(), eToastType::CenterMessage))
		return;
	UIEffectManager::Instance().ShowEffect(*levelValue, "LevelUpBurst", 1.5f);
	UpdateInfo();
	// The earlier animation is stopped first, or two of them would set the scale of the same label
	// after a quick second level-up.
	jumping.Stop();
	jumping = Jump();
}

// The new numbers show that they are new.
Task<> RefineryLevelUp::Jump() {
	constexpr float length = 0.4f, higher = 0.3f;
	for (float time = 0; time < length; time += FrameTime()) {
		// The label starts up to 0.3 larger and shrinks as the curve rises. After 0.2 of the 0.4
		// seconds the curve is read at 0.5.
		levelValue->GetNode()->SetScale(1 + higher * (1 - Curve::Ease().At(time / length)));
		co_await NextFrame();
	}
	// The loop ends without a step at exactly the full length, so the normal size is set here.
	levelValue->GetNode()->SetScale(1);
}

void RefineryLevelUp::OnValue_Changed() {
	ServerPrefabData::SetInt("RefineryAlarm", alarmToggle->IsOn() ? 1 : 0);
}

void RefineryLevelUp::OnClick_RefiningRateInfo() {
	Toast::Instance().Show(eToastType::CenterMessage,
	                       Format("{0}\r\n({1})", Locale::Text("정제율이 높을 수록 정제된 광석을 더 많이 획득합니다."),
	                              Locale::Text("정제된 광석량 = 광석량 X 정제율 X 광석의 기본 정제율")));
}

void RefineryLevelUp::OnClick_RefiningCountInfo() {
	Toast::Instance().Show(eToastType::CenterMessage,
	                       Locale::Text("정제소의 레벨이 높을 수록 한 번에 더 많은 광물을 정제할 수 있습니다."));
}
