/*
 * Taps on interface nodes by name, stepping the game until they appear.
 */
#include "app/taps.h"

#include "engine/controls.h"
#include "engine/game.h"
#include "engine/input.h"

#include <stdexcept>

namespace {

constexpr float frame = 1.0f / 60;
constexpr float patience = 60;

// Searches depth first and returns the first match in child order. An inactive node hides its
// whole subtree; the starting node itself is not compared.
Node* FindShown(const Node& from, std::string_view name) {
	for (const auto& child : from.Children()) {
		if (!child->Active())
			continue;
		if (child->name == name)
			return child.get();
		if (Node* found = FindShown(*child, name))
			return found;
	}
	return nullptr;
}

} // namespace

void Taps::Tap(std::string_view name) {
	Game& game = Game::Current();
	// Waits up to 60 seconds of game time, about 3,600 steps, then throws.
	for (float waited = 0; waited < patience; waited += frame) {
		game.Step(frame);
		if (Node* node = FindShown(*game.Root(), name)) {
			game.input.Tap(*node);
			game.Run(2 * frame);
			return;
		}
	}
	throw std::runtime_error("there is nothing to tap called " + std::string(name));
}

void Taps::TapAll(std::string_view names) {
	while (!names.empty()) {
		// For "A,B" this taps A, drops two characters, taps B and ends with nothing left.
		const size_t end = std::min(names.find(','), names.size());
		Tap(names.substr(0, end));
		names.remove_prefix(std::min(end + 1, names.size()));
	}
}
