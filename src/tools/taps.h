#pragma once

#include <string_view>

class Node;

// Plays the game from outside, by the buttons that a player would touch.
namespace Taps {

// Waits until the node of this name is shown and taps it. Throws when it does not come within a minute of game time.
void Tap(std::string_view name);
// One after the other, with commas between the names.
void TapAll(std::string_view names);

// Where a finger on the middle of the node would mean it.
bool TryTap(const Node& node);

} // namespace Taps
