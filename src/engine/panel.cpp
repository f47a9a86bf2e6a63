/*
 * Works out the clip region of panels and moves the content of scroll views. The offset runs from
 * 0 to limit on each axis; Arrange finds the limit and places the items anew, while MoveTo only
 * shifts them by the difference. Hold, Drag and LetGo follow the finger and gather speed, and
 * ClipStep then carries on the momentum or the spring-back. A runTime or springTime below 0 means
 * that this motion is not under way.
 */
#include "engine/panel.h"

#include "engine/attributes.h"
#include "engine/curve.h"
#include "engine/game.h"

#include <algorithm>
#include <cmath>

Rect Panel::ClipRegion() const {
	const Widget* widget = Get<Widget>();
	Rect clip = region ? *region : widget ? widget->Bounds() : Rect();
	clip.x += clipOffset.x;
	clip.y += clipOffset.y;
	return clip;
}

void Panel::Read(Attributes& attributes) {
	static const std::pair<std::string_view, Clipping> clippings[] = {
	    {"none", Clipping::None}, {"rectangle", Clipping::Rectangle}, {"picture", Clipping::Picture}};

	attributes.Get("depth", depth);
	attributes.Get("alpha", alpha);
	attributes.Get("sortingOrder", sortingOrder);
	attributes.Get("draws", draws);
	attributes.Get("clipping", clipping, clippings);
	attributes.Get("softness", softness);
	attributes.Get("mask", mask);
	// The widget beside it has read the same two, but they count for the whole panel.
	if (Widget* widget = Get<Widget>()) {
		widget->depth = 0;
		widget->color.a = 1;
	}
}

// -- scroll views

constexpr float momentumTime = 0.5f;
constexpr float springBackTime = 0.3f;

ScrollView::ScrollView() : Box(Direction::Column) {}

void ScrollView::Made() {
	Panel* panel = GetNode()->GetOrAdd<Panel>();
	// Only a missing clipping is replaced; one that was set before, such as a picture, stays.
	if (panel->clipping == Clipping::None)
		panel->clipping = Clipping::Rectangle;
	GetNode()->GetOrAdd<TouchArea>()->scroll = this;
}

void ScrollView::Read(Attributes& attributes) {
	Box::Read(attributes);
	attributes.Get("horizontal", horizontal);
	// The default is the opposite of horizontal, so it must be set between the two reads. With
	// both on, the direction is a column.
	vertical = !horizontal;
	attributes.Get("vertical", vertical);
	direction = horizontal && !vertical ? Direction::Row : Direction::Column;
	attributes.Get("scrolls", scrolls);
	attributes.Get("momentum", momentum);
	attributes.Get("springs", springs);
}

// Never smaller than the view along a scrolling axis, so limit does not go below 0 and the clamps
// keep a valid range.
Vector2 ScrollView::ContentSize() const {
	const Vector2 natural = Box::Natural(horizontal ? 0 : width);
	return {horizontal ? std::max(natural.x, width) : width, vertical ? std::max(natural.y, height) : height};
}

Vector2 ScrollView::Natural(float room) const {
	// Along the way that it scrolls, it takes the room that it is given.
	const Vector2 natural = Box::Natural(room);
	return {horizontal ? 0 : natural.x, vertical ? 0 : natural.y};
}

// Content moves by whole pixels of the screen. Else its pictures would change their size by one and be made anew while
// it moves.
static Vector2 OnPixels(Vector2 offset) {
	const Screen& screen = Game::Current().screen;
	// With 1080 pixels for an active height of 720, density is 1.5: an offset of 10.5 is 15.75
	// pixels, rounds to 16 and becomes 10.67.
	const float density = float(screen.height) / screen.ActiveHeight();
	return {std::round(offset.x * density) / density, std::round(offset.y * density) / density};
}

void ScrollView::Arrange() {
	// The content is placed like that of any box, but in a box of its own size.
	const Vector2 view{width, height};
	const Vector2 content = ContentSize();
	width = content.x;
	height = content.y;
	Box::Arrange();
	width = view.x;
	height = view.y;

	limit = content - view;
	// While held or springing back, the content may lie beyond its ends, so it is left there.
	if (!held && springTime < 0)
		offset = {std::clamp(offset.x, 0.0f, limit.x), std::clamp(offset.y, 0.0f, limit.y)};
	const Vector2 moved = OnPixels(offset);
	// Makes up for the larger box growing around its pivot: with pivot 0.5 and limit 200, offset 0
	// shifts the items by 100 to the right and 100 down, which joins the starting edges.
	const Vector2 shift{pivot.x * limit.x - moved.x, (pivot.y - 1) * limit.y + moved.y};
	for (Widget* item : Items()) {
		const Vector3 place = item->GetNode()->Position();
		item->GetNode()->SetPosition({place.x + shift.x, place.y + shift.y, place.z});
	}
}

void ScrollView::MoveTo(Vector2 newOffset) {
	// The rounded offsets are subtracted, not the difference rounded, so slow steps add up in
	// offset until they reach a pixel.
	const Vector2 way = OnPixels(newOffset) - OnPixels(offset);
	offset = newOffset;
	if (way == Vector2())
		return;
	for (Widget* item : Items()) {
		const Vector3 place = item->GetNode()->Position();
		item->GetNode()->SetPosition({place.x - way.x, place.y + way.y, place.z});
	}
}

void ScrollView::ToStart() {
	Stop();
	MoveTo({});
}

void ScrollView::ToEnd() {
	Stop();
	// Brings limit up to date first, as the content may have changed since.
	Arrange();
	MoveTo(limit);
}

void ScrollView::ToRow(int row) {
	Stop();
	Arrange();
	// The rows are the content itself or, when that is a single list or begins with a grid, the lines of that.
	const std::vector<Widget*> items = Items();
	if (items.empty())
		return;
	const Rect first = Bounds();
	const Vector2 corner{first.x, first.y + first.height};
	const bool isList = items.size() == 1 || items[0]->GetNode()->Get<Grid>();
	const Node* list = isList ? items[0]->GetNode() : GetNode();
	int index = std::max(row, 0);
	// Row 2 of a grid with 3 to a line begins at child 6.
	if (const Grid* grid = list->Get<Grid>())
		index *= std::max(1, grid->LineLength());
	const Node* target = nullptr;
	// A row past the end leaves the last usable child as the target.
	for (const auto& child : list->Children())
		if (child->ActiveSelf() && !child->Dying() && child->Get<Widget>()) {
			target = child.get();
			if (index-- == 0)
				break;
		}
	if (!target)
		return;
	const Rect bounds = target->Get<Widget>()->Bounds();
	const Vector3 place = target->Position() + (list == GetNode() ? Vector3() : list->Position());
	MoveTo({std::clamp(offset.x + place.x + bounds.x - corner.x, 0.0f, limit.x),
	        std::clamp(offset.y + corner.y - place.y - bounds.y - bounds.height, 0.0f, limit.y)});
}

// Leaves the offset alone; if it lies beyond an end, ClipStep springs it back once nothing holds
// it.
void ScrollView::Stop() {
	speed = {};
	runTime = springTime = -1;
}

void ScrollView::Scroll(Vector2 way) {
	if (!scrolls)
		return;
	Stop();
	MoveTo({std::clamp(offset.x - (horizontal ? way.x : 0), 0.0f, limit.x),
	        std::clamp(offset.y + (vertical ? way.y : 0), 0.0f, limit.y)});
}

void ScrollView::Hold() {
	Stop();
	held = true;
	pressed();
}

void ScrollView::Drag(Vector2 way) {
	if (!scrolls || !held)
		return;
	const auto pull = [&](float from, float distance, float end) {
		// Content that fits in the view cannot be pulled.
		if (end <= 0)
			return from;
		const float to = from + distance;
		// Beyond its end the content follows at half the way.
		const bool beyond = to < 0 || to > end;
		// A pull of 20 past the start from offset 0 gives -10 with springs and 0 without.
		return !beyond ? to : springs ? from + distance / 2 : std::clamp(to, 0.0f, end);
	};
	MoveTo({horizontal ? pull(offset.x, -way.x, limit.x) : offset.x,
	        vertical ? pull(offset.y, way.y, limit.y) : offset.y});
	const float time = std::max(FrameTime(), 0.001f);
	const Vector2 now{horizontal ? -way.x / time : 0, vertical ? way.y / time : 0};
	// Smoothed over frames: a steady 100 from rest gives 60, then 84.
	speed = speed * 0.4f + now * 0.6f;
	moved = true;
}

void ScrollView::LetGo() {
	if (!held)
		return;
	held = false;
	runTime = momentum && scrolls ? 0.0f : -1.0f;
	released();
}

// Put back within its ends at once rather than by springing.
void ScrollView::Hidden() {
	held = false;
	Stop();
	MoveTo({std::clamp(offset.x, 0.0f, limit.x), std::clamp(offset.y, 0.0f, limit.y)});
}

void ScrollView::ClipStep() {
	if (held) {
		// A finger that rests gives no momentum.
		if (!std::exchange(moved, false))
			speed = speed * 0.5f;
		return;
	}
	const Vector2 inside{std::clamp(offset.x, 0.0f, limit.x), std::clamp(offset.y, 0.0f, limit.y)};
	if (runTime >= 0) {
		runTime += FrameTime();
		// Falls from 1 to 0 over momentumTime and is squared below: halfway through, a quarter of
		// the speed is left.
		const float rest = 1 - runTime / momentumTime;
		// Past an end the run stops and the spring-back below takes over in the same frame.
		if (rest <= 0 || Length(speed) < 10 || offset != inside) {
			runTime = -1;
		} else {
			const Vector2 next = offset + speed * (rest * rest * FrameTime());
			MoveTo(springs ? next : Vector2{std::clamp(next.x, 0.0f, limit.x), std::clamp(next.y, 0.0f, limit.y)});
			return;
		}
	}
	if (inside == offset) {
		springTime = -1;
		return;
	}
	if (springTime < 0) {
		// Start and time are noted once, so that each step is measured from the same point.
		springTime = 0;
		springFrom = offset;
	}
	springTime += FrameTime();
	const float share = Curve::Out().At(springTime / springBackTime);
	// At full time the offset is set to exactly inside, so the next step finds them equal and ends
	// the spring-back.
	MoveTo(springTime >= springBackTime ? inside : springFrom + (inside - springFrom) * share);
}
