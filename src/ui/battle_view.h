#pragma once

#include "engine/camera.h"
#include "engine/game.h"
#include "engine/node.h"

// Where the battle is seen. Who draws it puts its nodes here; the main screen moves them with its pages.
struct BattleView {
	static BattleView& Current() { return Game::Current().Slot<BattleView>(); }

	Ref<Node> land;    // its middle, in px of the interface
	Ref<Node> cameras; // at 0 they show the middle of the field
	Ref<Camera> skillEffects;
	std::vector<Ref<Camera>> toHideCameras; // while power is saved
	Signal<> resized;                       // the screen has another shape
};
