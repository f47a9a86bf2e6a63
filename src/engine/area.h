#pragma once

#include "engine/component.h"
#include "engine/math.h"

#include <cstdint>
#include <vector>

// The body of a unit or a thing in the world: a circle round its node, in units, that others can look for.
class CircleArea : public Component {
public:
	void Shown() override;
	void Hidden() override;
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	// As the node's scale makes it.
	float WorldRadius() const;
	// Whether a point lies in it, or at most this much beyond its edge; z is left out.
	bool Contains(Vector3 worldPoint, float beyond = 0) const;

	float radius = 0.25f;

	// Those shown that touch a circle, one bit for each layer that counts.
	static std::vector<CircleArea*> InCircle(Vector2 center, float radius, uint32_t layers);
};

// A box that moves and turns with its node.
class BoxArea : public Component {
public:
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	bool Contains(Vector3 worldPoint) const { return Distance(worldPoint) <= 0; }
	// The bodies that it touches.
	std::vector<CircleArea*> Touched(uint32_t layers) const;

	Vector2 center;
	Vector2 size{1, 1};

private:
	float Distance(Vector3 worldPoint) const;
};
