#pragma once

#include "tools/battle_run.h"

#include <string>

// A battlefield with a main screen and a window, made of everything the engine has: to look at, and to measure.
namespace SampleGame {

BattleRun& Build(const BattleSetup& battle = {});
// Throws when there is no such window.
void Open(const std::string& window);

} // namespace SampleGame
