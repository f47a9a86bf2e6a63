#pragma once

#include <string>
#include <string_view>

// What the game asks of the system around it. The view carries it out.
namespace Device {

// Opens a page outside of the game. Refuses all but http, https and mailto.
bool OpenLink(std::string_view address);
// The link that waits to be opened; empty when there is none.
std::string TakeLink();

void CopyToClipboard(std::string_view text);
// The text that waits for the clipboard; empty when there is none.
std::string TakeCopied();

} // namespace Device
