#pragma once

#include "engine/binding.h"
#include "engine/sprite.h"

#include <vector>

// One to five stars: how far a hero or miner is promoted, or how rare an artifact is. Layouts use it as "parts/Stars".
class StarRow : public Component {
public:
	// Of a hero, a miner or a card. Every five grades the stars begin anew, in a finer kind.
	void SetGrade(int32_t grade);
	// Of an artifact, which has none to three.
	void SetArtifact(int32_t count);
	// They jump up one after the other.
	void PopIn();

private:
	void Show(int32_t kind, int32_t count);

	std::vector<Ref<Sprite>> star;
	BIND(StarRow, star)
};
