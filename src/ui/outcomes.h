#pragma once

#include <cstdint>

struct Outcome;
enum class eToastType : int32_t;

namespace Util {

// Whether a press did what it was for. If not, the player reads why.
bool TellOutcome(const Outcome& outcome);
bool TellOutcome(const Outcome& outcome, eToastType place);

} // namespace Util
