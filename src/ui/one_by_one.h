#pragma once

#include "engine/component.h"

#include <vector>

// Lets things jump up one after the other: the stars of a promotion, the cells of a list that has just come.
class OneByOne : public Component {
public:
	// Below the node that shows them; a new run ends the one before.
	static void Play(Node& list, std::vector<Ref<Node>> things, float between = 0.025f);
	void ClipStep() override;
	void Hidden() override { Finish(); }

private:
	void Finish();

	std::vector<Ref<Node>> things;
	float between = 0;
	float time = 0;
};
