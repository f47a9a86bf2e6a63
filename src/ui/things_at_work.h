#pragma once

#include "engine/binding.h"
#include "engine/sprite.h"

#include <vector>

// Things that fly into somebody's hands, one after the other, and leave them as something else.
class ThingsAtWork : public Component {
public:
	void Step() override;

	float speed = 1;

private:
	std::vector<Ref<Sprite>> before;
	std::vector<Ref<Sprite>> after;
	BIND(ThingsAtWork, before, after)

	float way = 0; // 0 to 1 in, to 2 out, and so on with the next thing
};
