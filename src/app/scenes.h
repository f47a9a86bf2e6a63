#pragma once

// The scenes of the game: the loading screen, and the game itself with its title.
namespace Scenes {

// Makes them known and opens the first one.
void Start();

} // namespace Scenes
