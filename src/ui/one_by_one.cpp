/*
 * Grows nodes from nothing to full size, each starting a little after the one before, by a
 * component kept on the list's node.
 */
#include "ui/one_by_one.h"

#include "engine/curve.h"
#include "engine/game.h"
#include "engine/node.h"

void OneByOne::Play(Node& list, std::vector<Ref<Node>> things, float between) {
	OneByOne& run = *list.GetOrAdd<OneByOne>();
	run.Finish();
	run.things = std::move(things);
	run.between = between;
	run.time = 0;
	for (const Ref<Node>& thing : run.things)
		thing->SetScale(0);
}

void OneByOne::ClipStep() {
	constexpr float length = 0.18f;
	if (things.empty())
		return;
	time += FrameTime();
	// Ten things 0.025 s apart: the last starts at 0.225 s and is full at 0.405 s, and the run
	// ends at 0.43 s.
	if (time >= length + between * float(things.size()))
		return Finish();
	for (size_t i = 0; i < things.size(); i++)
		if (things[i])
			things[i]->SetScale(Curve::Pop().At((time - between * float(i)) / length));
}

void OneByOne::Finish() {
	for (const Ref<Node>& thing : things)
		if (thing)
			thing->SetScale(1);
	things.clear();
}
