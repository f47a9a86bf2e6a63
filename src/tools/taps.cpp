/*
 * Finds nodes by name in the running game and taps them, provided that the touch would reach them.
 * Tap steps the game until that is so, TapAll does this for a list, and TryTap tests a given node
 * once without waiting.
 */
#include "tools/taps.h"

#include "engine/camera.h"
#include "engine/controls.h"
#include "engine/game.h"
#include "engine/input.h"

#include <stdexcept>

namespace {

constexpr float frame = 1.0f / 60;
constexpr float patience = 60;

// Depth first: the first match in the order of the children wins. An inactive node hides all that
// is below it, and the starting node itself is not compared.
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

// Whether a finger on the middle of the node would mean it, and not what lies over it.
bool TakesTouch(const Node& node) {
	const Widget* const widget = node.Get<Widget>();
	const Vector3 middle = widget ? Lerp(widget->Corners()[0], widget->Corners()[2], 0.5f) : node.WorldPosition();
	const TouchArea* const area = Game::Current().input.Find(Flat(Camera::Of(Layers::Of(node)).ToScreen(middle)));
	// The touch area may sit on a parent or a child of the node, so both directions count.
	return area && (area->GetNode()->IsBelow(&node) || node.IsBelow(area->GetNode()));
}

} // namespace

void Taps::Tap(std::string_view name) {
	Game& game = Game::Current();
	for (float waited = 0; waited < patience; waited += frame) {
		game.Step(frame);
		if (Node* node = FindShown(*game.Root(), name); node && TakesTouch(*node)) {
			game.input.Tap(*node);
			// Two more frames let the game answer the tap before the next one is looked for.
			game.Run(2 * frame);
			return;
		}
	}
	throw std::runtime_error("there is nothing to tap called " + std::string(name));
}

bool Taps::TryTap(const Node& node) {
	if (!TakesTouch(node))
		return false;
	Game::Current().input.Tap(node);
	return true;
}

void Taps::TapAll(std::string_view names) {
	while (!names.empty()) {
		// "A,B" gives end 1: A is tapped and two signs go, the comma with it. For B the end is the
		// size, and the second min keeps the removal within the text.
		const size_t end = std::min(names.find(','), names.size());
		Tap(names.substr(0, end));
		names.remove_prefix(std::min(end + 1, names.size()));
	}
}
