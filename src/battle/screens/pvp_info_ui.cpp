/*
 * Fills the plate with both sides and lets them slide towards each other while the sign between
 * them shrinks to its size. The version for two players only turns them into `Side` values and
 * hands these to the general one. What a tap on the opponent does is kept until the next `Show`
 * replaces it.
 */
#include "battle/screens/pvp_info_ui.h"

#include "data/my_player.h"
#include "engine/tween.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/social.h"
#include "ui/fitting.h"
#include "ui/motifs.h"
#include "ui/ui_manager.h"

static constexpr float plateTop = 68; // px, without a notch

void PvPInfoUI::Show(const Side& own, const Side& opponent) {
	ownPortrait->Set(own.atlas, own.icon);
	ownNickname->SetText(own.name);
	portrait->Set(opponent.atlas, opponent.icon);
	nickname->SetText(opponent.name);
	// Only the opponent's action is taken over; one given with the own side is not used.
	tapped = opponent.tapped;
	opponentContainer->SetActive(true);
	Util::StayBelowNotch(*opponentContainer->Get<Widget>(), plateTop);
	SlideIn(*ownSide, -360);
	SlideIn(*opponentSide, 360);
	Tween::Run(*versus, Tween::What::Scale, {2, 2, 1}, {1, 1, 1}, 0.5f, Curve::Out());
}

void PvPInfoUI::Show(const UserData& own, const UserData& opponent) {
	const auto look = [](const UserData& player) {
		return Side{"heroIcon", player.GetPortrait(), player.userSaveData.nickName};
	};
	Side other = look(opponent);
	// Number and server are copied into the action, so it does not need `opponent` after this
	// call.
	other.tapped = [this, no = opponent.userSaveData.no, server = opponent.userSaveData.server] {
		Open::ShowUserInfo(this, no, server, true);
	};
	Show(look(own), other);
}

void PvPInfoUI::SlideIn(Node& side, float from) {
	// Moves from the given x offset back to zero in 0.3 seconds; a negative offset comes from the
	// left.
	Tween::Run(side, Tween::What::Place, {from, 0, 0}, {}, 0.3f, Curve::Out());
}

void PvPInfoUI::OnClick_UserInfo() {
	if (tapped)
		tapped();
}

static void ShowSample(int) {
	const UserData& player = MyPlayer();
	DefaultUIManager::Instance().SetShowDefaultUIMenu(eDefaultUIMenu::Warfare);
	UIManager::Instance().ShowTopRightMenu(false);
	PvPInfoUI::Instance().Show(player, player);
}

static const bool pictured = Motifs::Add("PvPInfoUI", &ShowSample, 0, [] {
	// Undoes what the sample changed in the menu at the top right.
	UIManager::Instance().ShowTopRightMenu(true);
	PvPInfoUI::Instance().Hide();
});
