/*
 * Chooses the top edge of the bar anew in each step from what is shown above it, less the offset
 * of the top menu, and lays the bar out again only when that edge has moved.
 */
#include "guide/screens/stage_task_place.h"

#include "battle/screens/timer_ui.h"
#include "ui/default_ui_manager.h"
#include "ui/ui_manager.h"

static float GetTop() {
	const DefaultUIManager& screen = DefaultUIManager::Instance();
	if (!screen.IsShow() || screen.defaultUIMenu->GetCurrentMenu() != eDefaultUIMenu::Village)
		return 74;
	return TimerUI::Exists() && TimerUI::Instance().IsShow() ? 234 : 150;
}

void StageTaskPlace::Step() {
	Widget& bar = *Get<Widget>();
	const float top = GetTop() - UIManager::Instance().topMenuOffset;
	if (bar.layout.top == top)
		return;
	bar.layout.top = top;
	bar.Invalidate();
}
