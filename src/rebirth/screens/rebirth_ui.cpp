/*
 * Keeps the small sign beside the stages that tells how many points a rebirth would bring now.
 * Init hangs it under the stage signs and connects it to the game's signals. A new record stage
 * starts a short count-up, and otherwise the number is read afresh about once in 60 frames. While
 * the count-up runs, the regular refreshes hold back, since both write the same label.
 */
#include "rebirth/screens/rebirth_ui.h"

#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/signals.h"
#include "data/stages.h"
#include "engine/curve.h"
#include "foundation/amount_text.h"
#include "foundation/game_state.h"
#include "foundation/numbers.h"
#include "rebirth/rebirth_manager.h"
#include "ui/motifs.h"
#include "ui/ui_manager.h"

static const bool joins = GameFlow::Add("RebirthUI", &RebirthUI::Join);

static const bool pictured = Motifs::Add("RebirthUI", [](int) { RebirthUI::Instance().Init(); });

void RebirthUI::Join(GameFlow& flow) {
	flow.signs.Fill("RebirthUI", [] { Instance().Init(); });
}

void RebirthUI::Init() {
	GetNode()->SetParentAndReset(UIManager::Instance().stageSigns.Get());
	GameFlow& flow = GameFlow::Current();
	flow.stageStarted.Connect(this, [this](int32_t stage) {
		// A dragon has the whole screen.
		SetActive(GameState::Current().InStages() && !Util::IsDragonBossStage(stage));
		if (ieUpdateAmount.Done())
			UpdateInfo();
	});
	flow.gameTypeChanged.Connect(this, [this](eGameType) {
		if (!GameState::Current().InStages())
			SetActive(false);
	});
	// It also comes after a loss, and then nothing is new.
	PlayerSignals::Current().stageCleared.Connect(this, [this](const StageCleared& cleared) {
		// Only a new record in the present region counts. With an old maximum of 120, clearing 121
		// passes and clearing 90 does not.
		if (cleared.stage <= cleared.oldCurrentMax || cleared.region != MyPlayer().userSaveData.currentStageMode)
			return;
		const RebirthManager& rebirths = Mine<RebirthManager>();
		// An earlier count-up must end first, or two of them would write to the label in turn.
		ieUpdateAmount.Stop();
		ieUpdateAmount =
		    CountUp(rebirths.GetRebirthAmount(cleared.oldCurrentMax, 1), rebirths.GetRebirthAmount(cleared.stage, 1));
	});
	SetActive(true);
	UpdateInfo();
}

void RebirthUI::UpdateInfo() {
	amount->SetText(ExtensionMethods::ToAbbFormat(Mine<RebirthManager>().GetRebirthAmount()));
	plusContainer->SetActive(RebirthManager::GetBonusStage() == MyPlayer().userSaveData.currentStageMode);
}

void RebirthUI::Step() {
	// The bonus region changes with time and without a signal here, so the sign has to look for
	// itself.
	if (FrameNumber() % 60 == 0 && ieUpdateAmount.Done())
		UpdateInfo();
}

Task<> RebirthUI::CountUp(int64_t from, int64_t to) {
	constexpr float length = 0.5f;
	for (float time = 0; time < length; time += FrameTime()) {
		// The curve gives the share of the gain. From 1000 to 1200, a share of 0.5 shows 1100.
		const int64_t gained = Util::ToLong(Curve::Ease().At(time / length) * float(to - from));
		amount->SetText(ExtensionMethods::ToAbbFormat(from + gained));
		co_await NextFrame();
	}
	// The loop ends without a frame at exactly full time, so the exact end value is set here.
	amount->SetText(ExtensionMethods::ToAbbFormat(to));
}

void RebirthUI::OnClick_Rebirth() {
	if (GameState::Current().InStages())
		UIManager::Instance().ShowRebirthMap();
}
