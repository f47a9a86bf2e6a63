#pragma once

#include "data/chat_record.h"
#include "engine/game.h"
#include "engine/signal.h"

// What others have to say in the message bar of the main screen. It does not know them, nor they it.
struct MessageBar {
	static MessageBar& Current() { return Game::Current().Slot<MessageBar>(); }

	// Somebody has written while the chat is closed. Name and line are as he typed them, so they are shown without
	// markup.
	Signal<eChatType, const std::string& /*nickname*/, const std::string& /*line*/> chatLine;
	// Something stands there, on the lower edge of the battle.
	bool shown = false;
};
