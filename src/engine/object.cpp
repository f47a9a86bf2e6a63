/*
 * Ends an object's tasks and empties its Refs, leaving the shared block alive while anything still
 * counts it.
 */
#include "engine/ref.h"
#include "engine/task.h"

Object::~Object() {
	Leave();
}

void Object::Leave() {
	if (hasTasks) {
		hasTasks = false;
		ForgetTasks(this);
	}
	if (block) {
		block->object = nullptr;
		if (block->count == 0)
			delete block;
		block = nullptr;
	}
}

RefBlock* Object::Block() {
	if (!block)
		block = new RefBlock{this, 0};
	return block;
}
