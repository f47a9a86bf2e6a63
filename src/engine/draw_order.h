#pragma once

#include "engine/camera.h"
#include "engine/component.h"
#include "engine/math.h"

#include <array>
#include <cstdint>
#include <vector>

class Button;
class Panel;

// One thing to draw.
struct Drawn {
	const Component* component;
	Look look;
	uint8_t layer;
	int16_t clip;         // of `DrawOrder::Clips`; below 0: none
	float alpha;          // of everything above it; its own colour comes on top
	const Button* button; // the one that it belongs to, whose state tints and moves it

	template<class T>
	const T& As() const {
		return static_cast<const T&>(*component);
	}
};

// The region that a panel leaves open, already cut by those around it.
struct DrawnClip {
	Rect region; // in units
	const Panel* panel;
	int16_t above; // the clip around it; below 0: none
};

// Lists what shows now, from the back to the front. The view draws it; the touches search their own from its end, so
// that a finger meets what lies on top. Whoever uses one keeps it from frame to frame, then it allocates nothing:
//
//     order.Update();
//     for (const Drawn& drawn : order.All()) {
//         const Projection& view = order.ViewOf(drawn); // from units to pixels
//         switch (drawn.look) {
//         case Look::Label:
//             Draw(drawn.As<Label>(), view, drawn.alpha);
//
// Every widget can have a `frame` behind it. Widgets beyond the screen or their clip are left out.
class DrawOrder {
public:
	enum class Of { Looks, Touches };
	explicit DrawOrder(Of what = Of::Looks) : what(what) {}

	void Update();

	const std::vector<Drawn>& All() const { return sorted; }
	const std::vector<DrawnClip>& Clips() const { return clips; }
	const Projection& ViewOf(const Drawn& drawn) const { return views[drawn.layer]; }
	// Whether anything active stands on a layer.
	bool Uses(int layer) const { return used >> layer & 1; }

private:
	// What holds for everything below a node.
	struct Above {
		int32_t sortingOrder = 0;
		int32_t depth = 0;
		float alpha = 1;
		int16_t clip = -1;
		uint8_t layer = 0;
		const Button* button = nullptr;
	};
	struct Key {
		uint64_t high; // camera or group, sorting order, depth of the panel
		uint64_t low;  // depth of the widget or distance of the sprite, place in the tree
		bool operator<(const Key& other) const { return high != other.high ? high < other.high : low < other.low; }
	};

	void Visit(const Node& node, Above above);
	int16_t Enter(const Panel& panel, Above& above); // gives the clip for what lies below
	void Add(const Component& component, const Above& above, int32_t sortingOrder, float inner);
	bool InSight(const Node& node, const Rect& bounds, const Above& above) const;

	const Of what;
	std::array<Projection, Layers::count> views;
	std::array<Rect, Layers::count> screens; // in units
	std::vector<Drawn> found;
	std::vector<Drawn> sorted;
	std::vector<Key> keys;
	std::vector<DrawnClip> clips;
	uint32_t used = 0;
};
