/*
 * Moves one sprite at a time along an arc, into the hands as `before` and out of them as `after`.
 */
#include "ui/things_at_work.h"

#include "engine/game.h"

#include <cmath>

void ThingsAtWork::Step() {
	constexpr Vector2 heap{232, -76}, hands{0, -50}; // px beside the middle; they come from the other side
	constexpr float height = 90, length = 1.2f;      // px, seconds
	// The whole part of `way` picks the sprite, the rest its place. With two things, 2.25 means
	// before[1], a quarter of the way in, at an arc of 90 * 4 * 0.25 * 0.75 = 67.5 px.
	way = std::fmod(way + FrameTime() * speed / length, 2 * float(before.size()));
	const size_t now = size_t(way);
	const float share = way - float(now);
	const float arc = height * 4 * share * (1 - share);
	for (size_t i = 0; i < before.size(); i++) {
		before[i]->SetActive(now == 2 * i);
		after[i]->SetActive(now == 2 * i + 1);
	}
	if (now % 2 == 0)
		before[now / 2]->GetNode()->SetPosition(Lerp({-heap.x, heap.y}, hands, share) + Vector2{0, arc});
	else
		after[now / 2]->GetNode()->SetPosition(Lerp(hands, heap, share) + Vector2{0, arc});
}
