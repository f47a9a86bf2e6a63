/*
 * Small components that drive their own node or widget, mostly a little each frame. Breath, Hop
 * and Spinner take their phase from the game's clock and so keep step with one another, while
 * Blink and CustomUISprite count their own time. PerspectiveDepthByY and HolyShieldRot also look
 * at the state of the battle before they act. UICenterGrid does nothing by itself: its owner calls
 * it after the children have changed.
 */
#include "ui/behaviours.h"

#include "data/game_mode.h"
#include "engine/clip.h"
#include "engine/effects.h"
#include "engine/game.h"
#include "engine/panel.h"
#include "foundation/game_state.h"

#include <algorithm>
#include <cmath>
#include <numbers>

// -- lists

void FishEyeView::FixedStep() {
	const ScrollView* const list = GetNode()->GetInParents<ScrollView>();
	if (!list)
		return;
	// The distance is measured in the space of the list, from the middle of its bounds. With the
	// default values a cell is 96 wide in the middle, 79 at half a cell's width from it, and 62
	// from a whole width on.
	const Rect room = list->Bounds();
	const float place = list->GetNode()->ToLocal(GetNode()->WorldPosition()).x - (room.x + room.width / 2);
	const float width = std::nearbyint(cellWidth - std::min(std::abs(place), cellWidth) * downScale);
	// The width is rounded to whole pixels, so a slow scroll seldom gets past here to a new
	// layout.
	if (widget->layout.width == width)
		return;
	widget->layout.width = width;
	widget->Invalidate();
}

void UICenterGrid::CenterChildren() {
	std::vector<Node*> cells;
	for (const auto& child : GetNode()->Children())
		if (!child->Dying() && (child->ActiveSelf() || !hideInactive))
			cells.push_back(child.get());
	const int count = int(cells.size());
	if (count == 0)
		return;
	// With 5 cells and 3 per line there are 2 rows, the last holds 2 and misses 1. Its cells then
	// start at -100 and 0 for a width of 100, and the rows lie at 50 and -50 for a height of 100.
	const int perLine = maxPerLine > 0 ? maxPerLine : count;
	const int rows = (count + perLine - 1) / perLine;
	const int last = count - (rows - 1) * perLine;
	for (int i = 0; i < count; i++) {
		const int row = i / perLine;
		const float missing = row == rows - 1 ? float(perLine - last) : 0;
		Node& cell = *cells[size_t(i)];
		// A cell hangs from the middle of its left edge.
		if (Widget* const widget = cell.Get<Widget>()) {
			// Free of the layout, or it would compete with the position set below.
			widget->layout.free = true;
			widget->SetPivot({0, 0.5f});
		}
		cell.SetPosition({cellWidth * (float(i % perLine) + missing / 2 - float(perLine) / 2),
		                  cellHeight * (float(rows - 1) / 2 - float(row)), cell.Position().z});
	}
}

// -- the battle

void PerspectiveDepthByY::LateStep() {
	if (!GameState::Current().inited)
		return;
	Place(*GetNode());
}

// Sets the parent first and then the children, because moving a parent carries its children along
// in depth.
void PerspectiveDepthByY::Place(Node& target) const {
	const bool wide = GameMode::Current().wideField;
	const float near = wide ? -5 : zNear, far = wide ? 3 : zFar;
	const Vector3 place = target.WorldPosition();
	if (!onlySorting) {
		// Heights outside the range take the depth of its nearer end. With the default values y =
		// 0 gives a share of 0.5 and a depth of -2.5. An empty range gives `near` instead of a
		// division by zero.
		const float share = yMax == yMin ? 0 : (std::clamp(place.y, yMin, yMax) - yMin) / (yMax - yMin);
		target.SetWorldPosition({place.x, place.y, Lerp(near, far, share)});
	}
	if (includeChildren)
		for (const auto& child : target.Children())
			Place(*child);
	if (!updateSortingOrder)
		return;
	// Lower means a higher order: at 100 per unit, y = -2 gives 200 and y = 1.5 gives -150.
	const int order = baseOrder + int(std::nearbyint(-place.y * float(pixelsPerUnitOrder)));
	if (WorldSprite* const sprite = target.Get<WorldSprite>())
		sprite->sortingOrder = order;
	else if (Particles* const particles = target.Get<Particles>())
		particles->SetSortingOrder(order);
}

void HolyShieldRot::Step() {
	if (!GameState::Current().IsPause())
		GetNode()->Turn(speed * FrameTime());
}

// -- light

void Breath::Started() {
	// The alpha of the layout is kept, since ClipStep overwrites it. At 0 s the light has all of
	// it, at 1.5 s 0.6 of it.
	strength = Get<Widget>()->color.a;
}

void Breath::ClipStep() {
	constexpr double length = 3; // seconds
	constexpr float palest = 0.6f;
	const double wave = std::cos(Game::Current().Time() / length * 2 * std::numbers::pi);
	Get<Widget>()->color.a = strength * Lerp(palest, 1, float(wave + 1) / 2);
}

// The effect is made on the first showing and restarted on later ones. If none could be made, the
// next showing tries again.
void Air::Shown() {
	if (!particles)
		particles = Effects::Current().Make(effect, GetNode());
	if (particles)
		particles->Restart();
}

void Air::Hidden() {
	if (particles)
		particles->Stop(true);
}

void Hop::ClipStep() {
	constexpr double every = 3, length = 0.35; // seconds
	constexpr double height = 10;              // px
	// The added period keeps the phase from being negative early in the game, which would pass for
	// a hop. With a delay of 1 the hops begin at 1, 4, 7 s and are highest, 10 px, after 0.175 s.
	const double time = std::fmod(Game::Current().Time() + every - delay, every);
	GetNode()->SetPosition({0, hops && time < length ? float(height * std::sin(time / length * std::numbers::pi)) : 0});
}

void Blink::Shown() {
	time = 0;
	Get<Widget>()->color.a = 0;
}

void Blink::ClipStep() {
	time += FrameTime();
	Get<Widget>()->color.a = (1 - std::cos(time * 2 * std::numbers::pi_v<float>)) / 2;
}

void Spinner::Step() {
	// At 0.3 s into a second 3.6 is cut to 3 steps, a turn of 90 degrees.
	const float turn = std::floor(float(std::fmod(Game::Current().Time(), 1.0)) * 12) * 30;
	GetNode()->SetAngles({0, 0, -turn});
}

void CustomUISprite::Step() {
	// The clamp lands exactly on 0 or 1, so the comparison below can be exact when it reverses the
	// direction.
	glowIntensity = std::clamp(glowIntensity + (increasing ? FrameTime() : -FrameTime()), 0.0f, 1.0f);
	if (glowIntensity == (increasing ? 1 : 0))
		increasing = !increasing;
	if (Sprite* const sprite = Get<Sprite>())
		sprite->glow = glowIntensity;
}
