#pragma once

#include "engine/node.h"

#include <string>

// What may be shown next is made while nothing else happens. The view tells when it has time, and makes the pictures of
// a hidden node that somebody puts here. Without a window there is never time.
struct Ahead {
	bool hasTime = false;
	Ref<Node> hidden;
};

// On a button whose layout names the window that it `opens`: what a tap usually leads to.
class WayTo : public Component {
public:
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	std::string window;
};
