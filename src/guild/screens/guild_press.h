#pragma once

#include "guild/guild_membership.h"

class Window;
class iMessageBox;

// What all presses of the guild's windows share.
namespace Util {

// The player waits for the server, then reads what has come of it. `then` hears of a good end, while its window is
// there.
GuildMembership::Answer WaitForGuild(Window& window, std::function<void()> then);
// Tells why a press has not begun.
void BeginGuildPress(const Outcome& begun, iMessageBox* caller = nullptr);

// Others have to know whom they take in: who has no name yet is asked for one.
bool HasNickname();

} // namespace Util
