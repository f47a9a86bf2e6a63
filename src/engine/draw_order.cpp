/*
 * Walks the node tree of the running game and turns it into a flat list from back to front. Visit
 * hands its Above down by value, so what a panel or widget changes there holds for its own subtree
 * and not for its siblings. Add stores a sort key beside each entry, and Update sorts the keys and
 * puts the entries in their order. Views and screens have to be filled before the walk, because
 * Visit, Add and InSight read them.
 */
#include "engine/draw_order.h"

#include "engine/clip.h"
#include "engine/controls.h"
#include "engine/game.h"
#include "engine/panel.h"
#include "engine/particles.h"

#include <algorithm>
#include <bit>

namespace {

// Shadows and glows reach this far beyond a widget, in units of the interface.
constexpr float overhang = 0.08f;
constexpr float nearlyNothing = 1.0f / 512;

// Flips the sign bit, so that comparing as unsigned keeps the signed order: -1 becomes 0x7FFFFFFF,
// 0 becomes 0x80000000.
uint32_t Ordered(int32_t value) {
	return uint32_t(value) ^ 0x80000000u;
}

// Gives unsigned numbers in the order of the floats. Negative ones grow in their bits as they
// fall, so they are inverted: -1 gives 0x407FFFFF, 1 gives 0xBF800000. Adding 0.0f turns -0 into
// 0, otherwise the two would sort apart.
uint32_t Ordered(float value) {
	const auto bits = std::bit_cast<uint32_t>(value + 0.0f);
	return bits & 0x80000000u ? ~bits : bits | 0x80000000u;
}

Rect Common(const Rect& a, const Rect& b) {
	const float left = std::max(a.x, b.x), right = std::min(a.x + a.width, b.x + b.width);
	// Without an overlap the sides become 0 instead of negative, which InSight takes as a closed
	// clip.
	const float bottom = std::max(a.y, b.y), top = std::min(a.y + a.height, b.y + b.height);
	return {left, bottom, std::max(0.0f, right - left), std::max(0.0f, top - bottom)};
}

// Where a rectangle of a node lies, in units.
Rect InWorld(const Node& node, const Rect& bounds) {
	// Three corners are enough for the upright box around a turned rectangle. For one of 2 by 1
	// turned by 90 degrees, across is (0, 2) and up is (-1, 0), so the box starts 1 left of the
	// corner and measures 1 by 2.
	const Vector3 corner = node.ToWorld({bounds.x, bounds.y});
	const Vector3 across = node.ToWorld({bounds.x + bounds.width, bounds.y}) - corner;
	const Vector3 up = node.ToWorld({bounds.x, bounds.y + bounds.height}) - corner;
	const float left = corner.x + std::min(across.x, 0.0f) + std::min(up.x, 0.0f);
	const float bottom = corner.y + std::min(across.y, 0.0f) + std::min(up.y, 0.0f);
	return {left, bottom, std::abs(across.x) + std::abs(up.x), std::abs(across.y) + std::abs(up.y)};
}

} // namespace

void DrawOrder::Update() {
	const Game& game = Game::Current();
	for (int layer = 0; layer < Layers::count; layer++) {
		Projection& view = views[size_t(layer)];
		view = Camera::Of(layer);
		const Vector2 low = view.ToWorld({0, 0});
		const Vector2 high = view.ToWorld({float(game.screen.width), float(game.screen.height)});
		screens[size_t(layer)] = {low.x, low.y, high.x - low.x, high.y - low.y};
	}
	found.clear();
	keys.clear();
	clips.clear();
	used = 0;
	Visit(*game.Root(), Above());

	// The walk often meets things in drawing order already. Then the lists just change places, and
	// both keep their memory.
	if (std::is_sorted(keys.begin(), keys.end())) {
		std::swap(found, sorted);
		return;
	}
	// The lower half of `low` is the index into `found`. It settles ties by the place in the tree
	// and leads from the key back to its entry.
	std::sort(keys.begin(), keys.end());
	sorted.clear();
	for (const Key& key : keys)
		sorted.push_back(found[uint32_t(key.low)]);
}

void DrawOrder::Visit(const Node& node, Above above) {
	if (!node.Active() || (what == Of::Touches && !node.takesTouches))
		return;
	// A node with a sticky layer stays on the layer of what is above it.
	if (!Layers::IsSticky(node.layer))
		above.layer = uint8_t(std::clamp(node.layer, 0, Layers::count - 1));

	// A panel cuts what lies below its node, not the frame that it stands in.
	int16_t inner = above.clip;
	// The first round only looks for the panel and the widget. Components can stand in any order,
	// and the second round needs the panel's sorting order, depth and alpha for each of them.
	const Widget* widget = nullptr;
	for (const auto& component : node.Components()) {
		if (component->look == Look::None || component->Dying())
			continue;
		used |= 1u << above.layer;
		if (component->look == Look::Panel) {
			const auto& panel = static_cast<const Panel&>(*component);
			// A panel that is off or does not draw takes its whole subtree out of the list.
			if (!panel.Enabled() || !panel.draws)
				return;
			inner = Enter(panel, above);
		} else if (IsWidget(component->look) && component->Enabled()) {
			widget = static_cast<const Widget*>(component.get());
		}
	}

	const bool touches = what == Of::Touches;
	// A layer without a scale gets no entries, but the walk goes on, since a child can stand on
	// another layer.
	const bool shown = views[above.layer].scale > 0;
	const float depth = widget ? float(widget->depth) : 0;
	for (const auto& component : node.Components()) {
		if (!shown || component->look == Look::None || !component->Enabled() || component->Dying())
			continue;
		switch (component->look) {
		case Look::Touch:
			if (const auto& area = static_cast<const TouchArea&>(*component);
			    touches && area.takesTouches && !area.disabled)
				Add(area, above, above.sortingOrder, depth);
			break;
		case Look::Window:
			// Below all that is in it.
			if (touches)
				Add(*component, above, above.sortingOrder, -1e9f);
			break;
		case Look::WorldSprite:
			if (!touches) {
				// Things in the world are not tested against the screen. Their own sorting order
				// wins unless it is 0, and the negated z puts those with a larger z further back.
				const auto& sprite = static_cast<const WorldSprite&>(*component);
				if (sprite.color.a * above.alpha > nearlyNothing)
					Add(sprite, above, sprite.sortingOrder ? sprite.sortingOrder : above.sortingOrder,
					    -node.WorldPosition().z);
			}
			break;
		case Look::Particles:
			if (!touches) {
				const auto& particles = static_cast<const Particles&>(*component);
				if (!particles.All().empty())
					Add(particles, above, particles.SortingOrder() ? particles.SortingOrder() : above.sortingOrder,
					    -node.WorldPosition().z);
			}
			break;
		case Look::Trail:
			if (!touches) {
				const auto& trail = static_cast<const Trail&>(*component);
				if (trail.Points().size() > 1)
					Add(trail, above, trail.sortingOrder ? trail.sortingOrder : above.sortingOrder,
					    -node.WorldPosition().z);
			}
			break;
		default:
			break;
		}
	}

	if (widget && what == Of::Looks) {
		if (widget->look == Look::Button)
			above.button = static_cast<const Button*>(widget);
		const bool plain = widget->look == Look::Frame && widget->frame.empty();
		// The entry gets the alpha from above without the widget's own colour. Only what lies
		// below the widget inherits the product, which is why `above.alpha` changes after Add.
		const float alpha = above.alpha * widget->color.a;
		if (shown && widget->visible && !plain && alpha > nearlyNothing && InSight(node, widget->Bounds(), above))
			Add(*widget, above, above.sortingOrder, depth);
		above.alpha = alpha;
	}
	// What is cut away or faded out hides everything below it.
	if (what == Of::Looks && above.alpha <= nearlyNothing)
		return;
	above.clip = inner;
	for (const auto& child : node.Children())
		Visit(*child, above);
}

// A depth or sorting order of 0 means that the one from outside stays. Alphas multiply: 0.5 within
// 0.5 leaves 0.25.
int16_t DrawOrder::Enter(const Panel& panel, Above& above) {
	above.depth = panel.depth ? panel.depth : above.depth;
	above.sortingOrder = panel.sortingOrder ? panel.sortingOrder : above.sortingOrder;
	above.alpha *= panel.alpha;
	if (panel.clipping == Clipping::None)
		return above.clip;
	Rect region = InWorld(*panel.GetNode(), panel.ClipRegion());
	// Cutting by the outer region here means that a single region holds the limits of the whole
	// chain.
	if (above.clip >= 0)
		region = Common(region, clips[size_t(above.clip)].region);
	clips.push_back({region, &panel, above.clip});
	return int16_t(clips.size() - 1);
}

void DrawOrder::Add(const Component& component, const Above& above, int32_t sortingOrder, float inner) {
	constexpr int32_t most = (1 << 23) - 1;
	// The place takes the top 8 bits in quarter steps, so 1.5 becomes 134. The sorting order takes
	// the 24 bits below, moved up so that `-most` becomes 0 and `most` becomes 16777214. Without
	// the clamps a large value would spill into its neighbour.
	const auto place = uint64_t(std::clamp(views[above.layer].place * 4 + 128, 0.0f, 255.0f));
	const auto order = uint64_t(std::clamp(sortingOrder, -most, most) + most);
	// The key has to be made before the entry is appended, while the size of `found` is still the
	// index of that entry.
	keys.push_back(
	    {place << 56 | order << 32 | Ordered(above.depth), uint64_t(Ordered(inner)) << 32 | uint64_t(found.size())});
	found.push_back({&component, component.look, above.layer, above.clip, above.alpha, above.button});
}

bool DrawOrder::InSight(const Node& node, const Rect& bounds, const Above& above) const {
	const Rect place = InWorld(node, bounds);
	// A widget that has a width but is scaled down to nothing is left out. One without a width of
	// its own goes on to the test below.
	if (place.width <= 0 && place.height <= 0 && bounds.width > 0)
		return false;
	// The margin is a share of half the screen's height: 0.08 units when the screen is 2 units
	// high. A closed clip shows nothing, although the margin alone would let things near it pass.
	const Rect& room = above.clip >= 0 ? clips[size_t(above.clip)].region : screens[above.layer];
	const float edge = overhang * screens[above.layer].height / 2;
	return place.x <= room.x + room.width + edge && place.x + place.width >= room.x - edge &&
	       place.y <= room.y + room.height + edge && place.y + place.height >= room.y - edge &&
	       (above.clip < 0 || (room.width > 0 && room.height > 0));
}
