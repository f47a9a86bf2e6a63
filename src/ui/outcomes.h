#pragma once

#include <cstdint>

struct Outcome;
enum class eToastType : int32_t;
class iMessageBox;

namespace Util {

// Whether a press did what it was for. If not, the player reads why.
bool TellOutcome(const Outcome& outcome);
bool TellOutcome(const Outcome& outcome, eToastType place);
// What is short gets a window, which shows how much of it there is and the way to more.
bool TellOutcome(const Outcome& outcome, iMessageBox* caller);

} // namespace Util
