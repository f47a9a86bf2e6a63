#pragma once

#include "engine/component.h"
#include "engine/math.h"
#include "engine/widget.h"

#include <cstdint>
#include <optional>

// The layers whose number means something to the engine itself.
namespace Layers {

constexpr int count = 32;
constexpr int interface = 5;
constexpr int windows = 10;
constexpr int systemPopup = 11;
constexpr int powerSaving = 23;

// What moves an object to another layer leaves these alone. An object on them is drawn and touched like its parent.
constexpr bool IsSticky(int layer) {
	return layer >= 20 && layer <= 22;
}

// The layer on which a node is drawn and touched.
int Of(const Node& node);

// Layers are drawn in groups, lower ones first: the background, the battle, the main screen, what lies over that, the
// windows, effects over them, the system popup, power saving. Cameras can stand between them.
float PlaceOf(int layer);

} // namespace Layers

// How a camera brings units onto the screen.
struct Projection {
	float scale = 0; // pixels of a unit; 0: no camera shows it
	Vector2 origin;  // where the world's origin lies, in pixels from the bottom left
	float place = 0; // among all that is drawn, lower ones first
	bool takesTouches = false;

	Vector2 ToScreen(Vector3 world) const { return {origin.x + world.x * scale, origin.y + world.y * scale}; }
	Vector2 ToWorld(Vector2 screen) const {
		return scale > 0 ? Vector2{(screen.x - origin.x) / scale, (screen.y - origin.y) / scale} : Vector2();
	}
};

// Shows some layers of the world on the screen. All cameras look straight ahead. A layer is drawn once, by the first
// camera that has it; one that no camera was ever made for has a standard camera.
class Camera : public Component {
public:
	void Made() override;

	// Screen points are pixels from the bottom left; the depth is kept one way and used the other.
	Vector3 ToScreen(Vector3 world) const;
	Vector3 ToWorld(Vector3 screen) const;
	bool Shows(int layer) const { return layers >> layer & 1; }
	Projection GetProjection() const;

	// How a layer is shown at present.
	static Projection Of(int layer);

	float size = 1; // half of the visible height in units
	uint32_t layers = 0;
	// Where its layers are drawn: 0 with the main screen, 1 below the windows, 2 above them. None: each in its own
	// place.
	std::optional<float> order;
	// Its layers take touches, whatever is routed.
	bool takesTouches = false;
	float fieldOfView = 60;
};

// The root of the interface: as wide as the screen at 720 px, and scaled so that the screen is 2 units high.
class ScreenRoot : public Box {
public:
	ScreenRoot() : Box(Direction::Layers) {}
	void Made() override { Fit(); }
	void Step() override { Fit(); }
	// Follows a new size of the screen at once.
	void Fit();
};
