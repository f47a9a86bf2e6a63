/*
 * Turns queued touches, wheel turns and keys into presses, drags, taps, hovering and typed text
 * for the controls. The calls from outside only append events; Step drains them through Handle,
 * which moves the point and runs OnPress, OnMove or OnRelease. These ask Find for the area under
 * the finger and keep it, with its list, from press to release. Guards are patches of the screen
 * where Find returns nothing for a while. Handlers may remove controls, so areas and lists are
 * held as Ref and tested again before the next use.
 */
#include "engine/input.h"

#include "engine/controls.h"
#include "engine/game.h"
#include "engine/panel.h"

#include <cmath>
#include <utility>

// Counted in px of the 720 px wide interface: on a screen of 360 x 640 the scale in OnMove is 2,
// so 6 screen pixels start a drag.
constexpr float dragStart = 12;   // px
constexpr float lineOfWheel = 90; // px
constexpr double guardTime = 0.3, longestGuard = 1;

void Input::Press(Vector2 where) {
	events.push_back({Event::Press, where, {}});
}
void Input::Move(Vector2 where) {
	events.push_back({Event::Move, where, {}});
}
void Input::Release(Vector2 where) {
	events.push_back({Event::Release, where, {}});
}
void Input::Tap(const Node& node) {
	const Widget* widget = node.Get<Widget>();
	const Rect bounds = widget ? widget->Bounds() : Rect();
	const Vector3 middle = node.ToWorld({bounds.x + bounds.width / 2, bounds.y + bounds.height / 2});
	const Vector2 where = Camera::Of(Layers::Of(node)).ToScreen(middle);
	Press(where);
	Release(where);
}
void Input::Scroll(float lines) {
	events.push_back({Event::Scroll, {0, lines}, {}});
}
void Input::PressBack() {
	events.push_back({Event::Back, {}, {}});
}
void Input::Type(std::string text) {
	events.push_back({Event::Type, {}, std::move(text)});
}
void Input::Compose(std::string text) {
	events.push_back({Event::Compose, {}, std::move(text)});
}
void Input::PressKey(std::string keyName) {
	events.push_back({Event::Key, {}, std::move(keyName)});
}

// -- the frame

void Input::Step() {
	pressed = released = back = tapping = false;
	const Vector2 before = point;
	bool jumped = false;
	while (!events.empty()) {
		// A quick tap takes two frames, so that rules that look at the pointer see it held.
		const Event::Kind next = events.front().kind;
		// What stays in the queue opens the next frame. Press, release and press queued together
		// take three frames, so Pressed and Released are never both true.
		if ((next == Event::Release && pressed) || (next == Event::Press && released))
			break;
		Event event = std::move(events.front());
		events.pop_front();
		// No way is lost by skipping, because Handle measures from the old point.
		if (next == Event::Move && !events.empty() && events.front().kind == Event::Move)
			continue;
		jumped |= next == Event::Press;
		Handle(event);
	}
	delta = jumped ? point - pressPoint : point - before;
}

void Input::Handle(Event& event) {
	// Noted even when a guard swallows the press, because Opens needs the place where the finger
	// really was.
	if (event.kind == Event::Press || event.kind == Event::Release)
		lastTouch = event.point;
	switch (event.kind) {
	case Event::Press:
		if (IsGuarded(event.point)) {
			ProlongGuards(event.point, true);
			break;
		}
		point = pressPoint = event.point;
		held = pressed = true;
		OnPress();
		break;
	case Event::Move: {
		const Vector2 way = event.point - point;
		point = event.point;
		OnMove(way);
		break;
	}
	case Event::Release:
		// Comes before the test of held: the finger of a swallowed press must restart the pause
		// too when it lifts.
		ProlongGuards(event.point, false);
		if (!held)
			break;
		// The release can lie beyond the last move. Taken as a move first, a fast swipe becomes a
		// drag and not a tap.
		if (const Vector2 way = event.point - point; way != Vector2()) {
			point = event.point;
			OnMove(way);
		}
		// Cleared before OnRelease, where a click may call Opens: with held still set, the new
		// guard would wait for a lift that has already been handled, and last until atLatest.
		held = false;
		released = true;
		OnRelease();
		break;
	case Event::Scroll:
		if (TouchArea* area = Find(point)) {
			ScrollView* below = area->scroll ? area->scroll.Get() : area->GetNode()->GetInParents<ScrollView>();
			const float way = event.point.y * lineOfWheel;
			if (below)
				below->Scroll(below->vertical ? Vector2{0, -way} : Vector2{way, 0});
		}
		break;
	case Event::Back:
		back = true;
		break;
	case Event::Type:
		if (field)
			field->Type(event.text);
		break;
	case Event::Compose:
		if (field)
			field->Compose(std::move(event.text));
		break;
	case Event::Key:
		if (field)
			field->PressKey(event.text);
		break;
	}
}

Vector3 Input::WorldPoint(int layer) const {
	return Camera::Of(layer).ToWorld(point);
}

void Input::SetField(TextField* newField) {
	field = newField;
}

// -- who is touched

bool Input::Takes(const Drawn& drawn) const {
	if (order.Uses(Layers::systemPopup))
		return drawn.layer == Layers::systemPopup;
	if (order.Uses(Layers::powerSaving))
		return drawn.layer == Layers::powerSaving;
	if (Game::Current().SceneName() == "Start" || drawn.layer == Layers::windows)
		return true;
	if (drawn.layer == Layers::interface)
		return routing >> Layers::interface & 1;
	return order.ViewOf(drawn).takesTouches;
}

void Input::AddGuard(Rect place) {
	const double now = Game::Current().Time();
	// Expired guards are removed only here, so the other methods compare `until` with the time
	// themselves.
	std::erase_if(guards, [=](const Guard& guard) { return guard.until <= now; });
	guards.push_back({place, now + guardTime, now + longestGuard, guardTime});
}

void Input::AddGuard(Vector2 finger) {
	const Screen& screen = Game::Current().screen;
	const float reach = TouchArea::fingertip * float(screen.height) / screen.ActiveHeight();
	AddGuard({finger.x - reach, finger.y - reach, 2 * reach, 2 * reach});
}

bool Input::IsGuarded(Vector2 where) const {
	const double now = Game::Current().Time();
	return std::ranges::any_of(guards,
	                           [&](const Guard& guard) { return guard.until > now && guard.place.Contains(where); });
}

// `rests` is true for a press that a guard swallowed and false for a lift. An ordinary guard made
// at 0 s and hit at 0.2 s lasts until 0.5 s, and further hits stretch it to 1 s at most. A new one
// runs to atLatest while the finger rests in it, then for one pause after the lift.
void Input::ProlongGuards(Vector2 finger, bool rests) {
	const double now = Game::Current().Time();
	for (Guard& guard : guards) {
		if (guard.until <= now)
			continue;
		const double soon = std::min(now + guard.pause, guard.atLatest);
		if (guard.place.Contains(finger) && (rests || guard.isNew))
			guard.until = rests && guard.isNew ? guard.atLatest : soon;
		else if (!rests) // the finger has moved away
			guard.until = std::min(guard.until, soon);
	}
}

// With a pause of 0.6 at 0 s, a held finger is guarded against until 3 s; lifting it at 1 s brings
// that down to 1.6 s.
void Input::Opens(double pause) {
	constexpr double longest = 5; // times as long, for somebody who never stops
	AddGuard(lastTouch);
	Guard& guard = guards.back();
	const double now = Game::Current().Time();
	guard.isNew = true;
	guard.pause = pause;
	guard.atLatest = now + longest * pause;
	guard.until = held ? guard.atLatest : now + pause;
}

// Call it while the panel is still active, since the places are read from its live buttons.
void Input::Closes(const Node& panel) {
	if (tapping || !panel.Active())
		return;
	const float widest = float(Game::Current().screen.width) * 0.95f;
	panel.ForEach<Button>([&](const Button& button) {
		if (!button.Active() || !button.IsEnabled())
			return;
		const std::array<Vector3, 4> corners = button.Corners();
		const Projection view = Camera::Of(Layers::Of(*button.GetNode()));
		const Vector2 low = view.ToScreen(corners[0]), high = view.ToScreen(corners[2]);
		// What lies behind a window only closes it.
		if (high.x - low.x < widest)
			AddGuard({low.x, low.y, high.x - low.x, high.y - low.y});
	});
}

TouchArea* Input::Find(Vector2 where) {
	if (IsGuarded(where))
		return nullptr;
	order.Update();
	const std::vector<Drawn>& all = order.All();
	const TouchArea* missed = nullptr; // by a little; what lies behind it leaves the touch to it, other buttons do not
	for (size_t i = all.size(); i-- > 0;) {
		const Drawn& drawn = all[i];
		if (!Takes(drawn))
			continue;
		// An open window swallows what misses its content.
		if (drawn.look == Look::Window)
			break;
		const Vector3 place = order.ViewOf(drawn).ToWorld(where);
		const auto& area = drawn.As<TouchArea>();
		if (drawn.clip >= 0 && !order.Clips()[size_t(drawn.clip)].region.Contains(Flat(place)))
			continue;
		// Meeting an area of the unseen window ends the search even if the point lies outside that
		// area.
		if (unseen && area.GetNode()->IsBelow(unseen.Get()))
			return nullptr;
		// A touch just beside a button and on a list behind it goes to the button. If another
		// button covers the point, that one gets it.
		if (area.Covers(place))
			return const_cast<TouchArea*>(missed && !area.Get<Button>() ? missed : &area);
		if (!missed && area.Reaches(place))
			missed = &area;
	}
	// Also reached when a window ended the walk: an area above it that was narrowly missed still
	// gets the touch.
	return const_cast<TouchArea*>(missed);
}

void Input::Hover(TouchArea* area) {
	if (hovered == area)
		return;
	const Ref<TouchArea> next = area;
	if (const Ref<TouchArea> old = std::exchange(hovered, next))
		old->left();
	if (next)
		next->entered();
}

void Input::OnPress() {
	dragging = tapEnded = false;
	list = nullptr;
	touched = Find(point);
	if (field && (!touched || touched->GetNode()->GetInParents<TextField>() != field.Get()))
		field->Unfocus();
	Hover(touched.Get());
	if (!touched)
		return;
	if (!touched->keepsDrag) {
		list = touched->scroll ? touched->scroll : Ref(touched->GetNode()->GetInParents<ScrollView>());
		if (list)
			list->Hold();
	}
	if (touched)
		touched->pressed();
}

void Input::StartDrag(Vector2 way) {
	dragging = true;
	// A row of cards in a list scrolls sideways, and the list around it up and down.
	const bool sideways = std::abs(way.x) > std::abs(way.y);
	const auto follows = [&](const ScrollView& view) { return sideways ? view.horizontal : view.vertical; };
	// Decided once for each drag. The nearest outer list that scrolls this way takes over; if
	// there is none, the first list keeps the drag.
	if (list && !follows(*list))
		for (const Node* node = list->GetNode()->Parent(); node; node = node->Parent())
			if (ScrollView* outer = node->Get<ScrollView>(); outer && follows(*outer)) {
				list->LetGo();
				list = outer;
				list->Hold();
				break;
			}
	if (touched)
		touched->dragStarted();
	if (list)
		list->dragStarted();
}

void Input::OnMove(Vector2 way) {
	// A finger that is down belongs to the area that it touched first.
	TouchArea* below = Find(point);
	Hover(!held || touched == below ? below : nullptr);
	if (!held)
		return;
	const Screen& screen = Game::Current().screen;
	const float scale = screen.ActiveHeight() / float(screen.height);
	const Vector2 whole = (point - pressPoint) * scale;
	if (!dragging && Length(whole) >= dragStart)
		StartDrag(whole);
	if (!dragging)
		return;
	// Gets only the newest step: after moves of 5, 5 and 5 px the third starts the drag and passes
	// on 5, not 15.
	if (touched)
		touched->dragged(way * scale);
	if (list)
		list->Drag(way * scale);
}

void Input::Click(TouchArea& area) {
	if (const Button* const button = area.Get<Button>(); button && button->flips) {
		const double now = Game::Current().Time();
		// An ignored tap restarts the time too: of taps at 0, 0.2 and 0.4 s only the first counts,
		// and one at 0.8 s counts again.
		const bool again = flipped == &area && now < flippedTime + guardTime;
		flipped = &area;
		flippedTime = now;
		if (again)
			return;
	}
	tapping = true;
	area.clicked();
	tapping = false;
}

void Input::OnRelease() {
	const Ref<TouchArea> area = std::exchange(touched, nullptr);
	const Ref<ScrollView> scrolled = std::exchange(list, nullptr);
	if (scrolled)
		scrolled->LetGo();
	if (!area)
		return;
	if (area->Active()) {
		if (dragging)
			area->dragEnded();
		if (area)
			area->released();
	}
	if (dragging)
		return;
	// Find is asked anew, so a finger that slid off the area, or a guard that a handler has just
	// set there, prevents the click.
	if (!tapEnded && area && area->Active() && area == Find(point))
		Click(*area);
	// A window that closes, a hint that hides, an item that leaves its slot: something else lies there now.
	if (!area || !area->Active())
		AddGuard(point);
}
