#pragma once

#include "engine/math.h"

#include <cstdint>

class UserData;

// What keeps automatic clickers from rebirths and chests: now and then the player has to find a number. Who fails again
// and again waits at the next start. The count of that follows the account.
namespace Util {

// Whether the next rebirth or chest asks for it.
bool IsMacroCheckNeeded(const UserData& player);
// What an answer leaves behind; a right one works off old faults.
void SetMacroCheckedDate();
void TakeRightMacroAnswer();
void TakeWrongMacroAnswer();
// Seconds that the title holds the player; 0 for most.
int32_t GetMacroDelay();

// Where on the screen a rebirth was touched. Who always hits the same point is marked for the server.
void SetRebirthPos(UserData& player, Vector2 place);

} // namespace Util
