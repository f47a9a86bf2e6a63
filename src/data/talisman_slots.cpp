/*
 * Draws six frame colors so that the first four each appear at least once: two more are random,
 * and a shuffle mixes all six.
 */
#include "data/talisman_slots.h"

#include "engine/game.h"

#include <utility>

std::array<eTalismanColorType, 6> Util::GetRandomTalismanFrameColors() {
	Random& random = Game::Current().random;
	std::array<eTalismanColorType, 6> colors{};
	for (int32_t slot = 0; slot < 6; slot++)
		colors[size_t(slot)] = eTalismanColorType(slot < 4 ? slot : random.Range(0, 4));
	for (int32_t left = 6; left > 1; left--)
		std::swap(colors[size_t(random.Range(0, left))], colors[size_t(left - 1)]);
	return colors;
}
