/*
 * Puts a button on the main screen that opens the special shop window, and marks it while a free
 * jewel can be had. Init places the button and sets the mark, then Step keeps the mark current.
 */
#include "shop/screens/jewel_event.h"

#include "data/game_flow.h"
#include "data/my_player.h"
#include "engine/controls.h"
#include "shop/special_shop_manager.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"
#include "ui/ui_manager.h"

void JewelEvent::Join(GameFlow& flow) {
	flow.firstStage.Fill("JewelEvent", [] { Instance().Init(); });
}

static const bool joins = GameFlow::Add("JewelEvent", &JewelEvent::Join);
static const bool pictured = Motifs::Add("JewelEvent", [](int) { JewelEvent::Instance().Init(); });

void JewelEvent::Init() {
	GetNode()->SetParentAndReset(UIManager::Instance().iconMenuContainer.Get());
	Get<Button>()->Invalidate();
	UpdateInfo();
}

void JewelEvent::UpdateInfo() {
	// The mark shows at 0 seconds left; with 1 second left it is still hidden.
	newIcon->SetActive(Mine<SpecialShopManager>().GetDiffSecForFreeJewel() < 1);
}

void JewelEvent::Step() {
	if (FrameNumber() % 180 == 0)
		UpdateInfo();
}

void JewelEvent::OnClick_JewelEvent() {
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::JewelEventWindow);
}
