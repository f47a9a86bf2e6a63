#pragma once

#include <string>
#include <string_view>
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

// Windows, pages and menus are motifs by themselves. Anything else that is worth a picture becomes one by a line beside
// its own code:
//
//     static const bool pictured = Motifs::Add("Busy", &ShowBusy);
//
// What neither closes with the windows nor with a page says how it hides.
bool Add(std::string_view name, void (*show)(int which), int which = 0, void (*hide)() = nullptr);

// Those of the features in the order of their names, then the others.
std::vector<Motif> All();

} // namespace Motifs
