#pragma once

#include <string>
#include <vector>

// What the game can show at present, each thing by itself: every window, the main screen on each of its pages and with
// each of its menus, and all that appears over them. Pictures and tests go through the same list.
struct Motif {
	std::string name;
	void (*show)(int which) = nullptr;
	int which = 0;

	// Back to the bare main screen, then to this, until it has come in.
	void Show(float seconds = 1.2f) const;
};

namespace Motifs {

// The main screen has to stand.
std::vector<Motif> All();
// Writes each of them as NAME.png into the folder, on a window of this size, and prints which names of pictures, clips
// and sounds the art list does not know.
void TakePictures(const std::string& folder, int width, int height);

} // namespace Motifs
