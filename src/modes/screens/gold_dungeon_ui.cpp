/*
 * Shows the gold won in a fight as a number that runs up to its new value, and drops coins where
 * the goblin is hit. SetShow resets the count and starts or stops listening to hits. The two
 * effects are separate: OnHit only drops coins, while Step polls GoldHunt for the amount and
 * animates the number.
 */
#include "modes/screens/gold_dungeon_ui.h"

#include "battle/battle_signals.h"
#include "battle/screens/gold_drop_effect.h"
#include "battle/screens/timer_ui.h"
#include "data/my_player.h"
#include "engine/curve.h"
#include "engine/effects.h"
#include "engine/game.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "modes/gold_hunt.h"
#include "ui/fitting.h"
#include "ui/motifs.h"
#include "ui/tool_tip.h"

#include <algorithm>
#include <cmath>
#include <numbers>

static constexpr float countLength = 0.5f;
static constexpr float swellLength = 0.2f;
static constexpr int64_t swellStep = 10'000; // of gold
static constexpr float plateTop = 60;        // px, without a notch
static constexpr float timerBelowIt = 190;

void GoldDungeonUI::SetShow(bool show) {
	GetNode()->SetActive(show);
	GoldDropEffectManager::Instance().SetShow(show);
	// Disconnected in either case, so that showing twice in a row doesn't connect twice and drop
	// coins twice for one hit.
	BattleSignals::Current().goldGoblinHit.Disconnect(this);
	from = shown = target = 0;
	time = swelling = 0;
	amount->SetText("0");
	if (show) {
		BattleSignals::Current().goldGoblinHit.Connect(this, &GoldDungeonUI::OnHit);
		TimerUI::Instance().SetTop(timerBelowIt);
		Util::StayBelowNotch(*container->Get<Widget>(), plateTop);
	} else {
		GoldDropEffectManager::Instance().DoDestory();
	}
}

void GoldDungeonUI::OnHit(int64_t, Vector2 place, bool critical) {
	GoldDropEffectManager::Instance().DoDrop(place, critical);
}

void GoldDungeonUI::Step() {
	// A rise restarts the count from the number now on screen, so it never jumps. If 1,000 becomes
	// 1,500 while 400 is shown, it runs on from 400 to 1,500.
	if (const int64_t now = Mine<GoldHunt>().GetRewardAmount(); now > target) {
		from = shown;
		target = now;
		time = 0;
	}
	const int64_t before = shown;
	time = std::min(time + FrameTime(), countLength);
	const double share = Curve::Out().At(time / countLength);
	// At the end the target itself is taken, so no rounding of the share can leave the number
	// short.
	shown = time >= countLength ? target : from + Util::ToLong(double(target - from) * share);
	if (shown != before)
		amount->SetText(ExtensionMethods::ToNumberFormat(shown));
	// Whole division finds a crossed step: from 9,990 to 10,020 the quotient goes from 0 to 1.
	// Crossing several steps in one frame still gives one burst, and none starts while the last
	// swelling runs.
	if (shown / swellStep > before / swellStep && swelling <= 0) {
		swelling = swellLength;
		Effects::Current().Make("CoinGlitter", coins.Get());
	}
	swelling = std::max(swelling - FrameTime(), 0.0f);
	// As swelling falls from 0.2 to 0, the sine rises from 0 to 1 and returns, so the scale peaks
	// at 1.04 halfway.
	container->SetScale(1 + 0.04f * float(std::sin(swelling / swellLength * std::numbers::pi)));
}

void GoldDungeonUI::OnClick_Gold() {
	ToolTip::Instance().Show(
	    container.Get(),
	    Format(
	        "{0}\r\n\r\n{1}: {2}\r\n{3}: {4}",
	        Locale::Text("전투 종료 시 누적되어 있는 골드가 지급되며, 골드 고블린의 능력치는 유저의 전투력 등에 따라 "
	                     "설정 됩니다."),
	        Locale::Text("누적 골드"), ExtensionMethods::ToAbbFormat(Mine<GoldHunt>().GetRewardAmount()),
	        Locale::Text("최대 골드"), ExtensionMethods::ToAbbFormat(GoldHunt::mostGold)));
}
