#pragma once

class MessageBoxManager;

// While nothing else happens, makes the next window that a button on the screen leads to, hidden and with its pictures:
// first those of the bottom bar.
// It would stay after its first visit anyway.
void MakeWindowAhead(MessageBoxManager& windows);
