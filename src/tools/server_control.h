#pragma once

#include <string>
#include <string_view>

// What the runs without a player ask of the local server's control page.
namespace ServerControl {

// Carries out a command such as "clock" with its JSON. Throws when the server refuses it.
void Do(std::string_view command, const std::string& json);
// The server lives by the machine's time, which is slower than that of such a run.
void MoveClock(int64_t seconds);

} // namespace ServerControl
