#include "tools/newcomer.h"

#include "engine/controls.h"
#include "engine/game.h"
#include "engine/input.h"
#include "foundation/preference_keys.h"
#include "guide/mission_data.h"
#include "guide/screens/guide_manager.h"
#include "guide/screens/mission_manager.h"
#include "guide/screens/select_arrow.h"
#include "tools/taps.h"
#include "ui/getting_asset.h"
#include "ui/message_box_manager.h"
#include "ui/ui_manager.h"

void Newcomer::Look() {
	const bool windows = MessageBoxManager::Instance().IsActiveMessageBox();
	if (GettingAsset::Instance().IsShow()) {
		GettingAsset::Instance().OnClick_Close();
		return;
	}
	if (!windows && GuideManager::Instance().IsShow()) {
		GuideManager::Instance().OnClick_Guide();
		return;
	}
	if (const Node* const target = SelectArrow::Instance().GetTarget(); target && Taps::TryTap(*target)) {
		looksAtWindow = 0;
		return;
	}
	if (windows) {
		LeaveWindow();
		return;
	}
	// The gear of the heroes and the formation lie over the whole screen.
	if (const UIManager& ui = UIManager::Instance(); ui.characterInventoryShown || ui.teamManagementShown)
		return Game::Current().input.PressBack();
	const GuideState& guide = GuideState::Current();
	if (guide.currentMissionInAll != eMissionID::None && guide.currentMission == eMissionID::None)
		Taps::TryTap(*MissionManager::Instance().GetNode()->FindBelow("bar"));
}

// Some come with an arrow a little later. One that stays needs an answer: a name, or the button that shines.
void Newcomer::LeaveWindow() {
	constexpr int patience = 3;
	Node& window = *MessageBoxManager::Instance().GetCurrentMessageBoxObject();
	TextField* const field = window.GetInChildren<TextField>();
	const bool asksForName = field && field->Text().empty();
	if (asksForName)
		field->SetText("P" + std::to_string(Util::GetUserNo()));
	else if (++looksAtWindow < patience)
		return;
	else if (looksAtWindow < patience + 3) // the key also takes a notice away
		return Game::Current().input.PressBack();
	const Button* shining = nullptr;
	window.ForEach<Button>([&](const Button& button) {
		if (!shining && button.Active() && button.IsEnabled() && button.style == "primary")
			shining = &button;
	});
	if (shining)
		Taps::TryTap(*shining->GetNode());
	looksAtWindow = 0;
}
