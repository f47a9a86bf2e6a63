#pragma once

// Tells the rules that the game runs, as its start does at its end.
void SetGameRunning();
