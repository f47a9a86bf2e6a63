/*
 * Finds the shown circles that touch a circle or a box. A circle joins a list in the current game
 * when it is shown and leaves it when hidden; both searches go through that list with Select,
 * which drops dying circles and other layers before it measures.
 */
#include "engine/area.h"

#include "engine/game.h"

#include <algorithm>
#include <cmath>

namespace {

// The shown circles, in the order in which they came.
struct Circles {
	std::vector<CircleArea*> all;
};

template<class F>
std::vector<CircleArea*> Select(uint32_t layers, const F& touches) {
	std::vector<CircleArea*> result;
	for (CircleArea* circle : Game::Current().Slot<Circles>().all)
		if (layers >> circle->GetNode()->layer & 1 && !circle->Dying() && touches(*circle))
			result.push_back(circle);
	return result;
}

} // namespace

void CircleArea::Shown() {
	Game::Current().Slot<Circles>().all.push_back(this);
}

void CircleArea::Hidden() {
	std::erase(Game::Current().Slot<Circles>().all, this);
}

float CircleArea::WorldRadius() const {
	const Vector3 scale = GetNode()->WorldScale();
	// The larger scale counts, so the shape stays round: radius 0.25 at scale (2, -3) gives 0.75.
	return radius * std::max(std::abs(scale.x), std::abs(scale.y));
}

bool CircleArea::Contains(Vector3 worldPoint, float beyond) const {
	return Length(Flat(worldPoint) - Flat(GetNode()->WorldPosition())) <= WorldRadius() + beyond;
}

std::vector<CircleArea*> CircleArea::InCircle(Vector2 center, float radius, uint32_t layers) {
	return Select(layers, [&](const CircleArea& circle) { return circle.Contains(center, radius); });
}

float BoxArea::Distance(Vector3 worldPoint) const {
	const Vector3 scale = GetNode()->WorldScale();
	// In the node's own space a turned box lies straight. Each axis is then scaled back: 0.5
	// beyond the edge at scale 3 is 1.5 in the world.
	const Vector2 point = Flat(GetNode()->ToLocal(worldPoint)) - center;
	const float x = std::max(0.0f, std::abs(point.x) - size.x / 2) * std::abs(scale.x);
	const float y = std::max(0.0f, std::abs(point.y) - size.y / 2) * std::abs(scale.y);
	return Length(Vector2{x, y});
}

std::vector<CircleArea*> BoxArea::Touched(uint32_t layers) const {
	return Select(layers, [&](const CircleArea& circle) {
		return Distance(circle.GetNode()->WorldPosition()) <= circle.WorldRadius();
	});
}
