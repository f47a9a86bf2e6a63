#pragma once

#include <string_view>

class UserData;

// The player of the pictures and of the tests that look at them: he has something of everything that can be shown. Each
// feature gives him its part, by a line beside its own code:
//
//     static const bool shown = SamplePlayer::Add("Guild", [](UserData& player) { ... });
namespace SamplePlayer {

bool Add(std::string_view name, void (*give)(UserData& player));
// In the order of the names.
void Fill(UserData& player);

} // namespace SamplePlayer
