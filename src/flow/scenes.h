#pragma once

// The scenes of the game: the loading screen, and the game itself with its title.
namespace Scenes {

// Makes them known and opens the first one.
void Start();
// Straight to the main screen, with a player who has just begun. Nobody signs in, and nothing is saved. Without the
// guide everything is open to him.
void StartWithNewPlayer(bool guided = false);

} // namespace Scenes
