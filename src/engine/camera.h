#pragma once

#include "engine/component.h"
#include "engine/math.h"

#include <cstdint>

// Shows some layers of the world on the screen. All cameras look straight ahead.
class Camera : public Component {
public:
	// Screen points are pixels from the bottom left; the depth is kept one way and used the other.
	Vector3 ToScreen(Vector3 world) const;
	Vector3 ToWorld(Vector3 screen) const;
	bool Shows(int layer) const { return layers >> layer & 1; }

	float size = 1; // half of the visible height in units
	uint32_t layers = 0;
	float order = 0; // higher ones draw later
	float fieldOfView = 60;
};
