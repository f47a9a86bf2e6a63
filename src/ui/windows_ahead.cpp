#include "ui/windows_ahead.h"

#include "engine/ahead.h"
#include "engine/game.h"
#include "engine/input.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"

// Nothing when all windows that this part of the screen leads to are there.
static Node* MakeNext(const Node& shown, MessageBoxManager& windows) {
	const WayTo* const way = shown.Get<WayTo>();
	if (way && !windows.GetNode()->Child(way->window))
		return windows.GetPopupObject(EnumValue<eMessageBoxType>(way->window).value_or(eMessageBoxType::None));
	for (const auto& child : shown.Children())
		if (child->ActiveSelf())
			if (Node* const window = MakeNext(*child, windows))
				return window;
	return nullptr;
}

void MakeWindowAhead(MessageBoxManager& windows) {
	const Game& game = Game::Current();
	Ahead& ahead = Game::Current().Slot<Ahead>();
	if (!ahead.hasTime || game.input.Held())
		return;
	const Node* const top = windows.GetCurrentMessageBoxObject();
	Node* window = !top && MainMenu::Exists() ? MainMenu::Instance().MakeNext() : nullptr;
	if (!window)
		window = MakeNext(top ? *top : *game.Root(), windows);
	if (!window)
		return;
	// As large as the box around it will make it.
	const Widget& room = *windows.GetNode()->Get<Widget>();
	Box& whole = *window->Get<Box>();
	whole.SetSize(room.Width(), room.Height());
	whole.PlaceNow();
	ahead.hidden = window;
}
