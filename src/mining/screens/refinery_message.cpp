/*
 * Runs the refinery banner: Made hides it and registers it with the MessageManager, and SetShow
 * switches it and has the banners placed anew.
 */
#include "mining/screens/refinery_message.h"

#include "engine/curve.h"
#include "foundation/game_state.h"
#include "ui/busy_indicator.h"
#include "ui/default_ui_manager.h"
#include "ui/motifs.h"

#include <cmath>

static const bool pictured = Motifs::Add("RefineryMessage", [](int) { RefineryMessage::Instance().Show(); });

void RefineryMessage::Made() {
	main->SetActive(false);
	MessageManager::Instance().Add(eBanner::Refinery, *main);
}

void RefineryMessage::SetShow(bool show) {
	// A repeated call stops here, so it neither restarts the fade nor moves the banners.
	if (main->ActiveSelf() == show)
		return;
	sumTime = 0;
	main->SetActive(show);
	MessageManager::Instance().UpdatePos();
}

void RefineryMessage::Show() {
	if (GameState::Current().inited)
		SetShow(true);
}

void RefineryMessage::Hide() {
	SetShow(false);
}

// Its icon fades and comes back, a second for both.
void RefineryMessage::FixedStep() {
	const GameState& game = GameState::Current();
	if (!main->Active() || game.IsPause() || game.powerSaving)
		return;
	// The remainder keeps sumTime below 1. The curve is then read at 1 for time 0, at 0 for 0.5
	// and at 0.5 for 0.75, so the icon fades out and back without a jump.
	sumTime = std::fmod(sumTime + FrameTime(), 1.0f);
	icon->color.a = Curve::Ease().At(std::abs(1 - 2 * sumTime));
}

void RefineryMessage::OnClick_Item() {
	DefaultUIManager::Instance().SetShowDefaultUIMenu(eDefaultUIMenu::Refinery);
	Hide();
}
