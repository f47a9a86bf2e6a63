/*
 * Turns touches and typing into what the controls do. Read puts attributes straight into the
 * fields; Made then finds or builds the parts below the node and connects to the signals of the
 * node's touch area. Setters called from code stay silent, while taps, drags and typing raise the
 * controls' own signals. A text field leaves the focus to the game's input and brings its labels
 * up to date in Show.
 */
#include "engine/controls.h"

#include "engine/attributes.h"
#include "engine/binding.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/panel.h"
#include "engine/utf8.h"

#include <algorithm>
#include <cmath>

// -- touch areas

bool TouchArea::Covers(Vector3 worldPoint) const {
	// A zero scale squeezes the node to nothing, and no way leads back from the world into its own
	// px.
	const Vector3 scale = GetNode()->WorldScale();
	if (scale.x == 0 || scale.y == 0)
		return false;
	const Vector2 point = Flat(GetNode()->ToLocal(worldPoint));
	const Widget* widget = Get<Widget>();
	const Rect bounds = widget ? widget->Bounds() : Rect();
	if (radius > 0)
		return Length(point - Vector2{bounds.x + bounds.width / 2, bounds.y + bounds.height / 2}) <= radius;
	return Rect{bounds.x - margin, bounds.y - margin, bounds.width + 2 * margin, bounds.height + 2 * margin}.Contains(
	    point);
}

bool TouchArea::Reaches(Vector3 worldPoint) const {
	const Widget* widget = Get<Widget>();
	const Vector3 scale = GetNode()->WorldScale();
	if (!widget || radius > 0 || scale.x == 0 || scale.y == 0)
		return false;
	const Vector2 point = Flat(GetNode()->ToLocal(worldPoint));
	const Rect bounds = widget->Bounds();
	// Each side is widened only as far as it falls short of a fingertip: a width of 40 px gets (76
	// - 40) / 2 = 18 px left and right, one of 100 px gets none.
	const float x = std::max(0.0f, fingertip - bounds.width) / 2, y = std::max(0.0f, fingertip - bounds.height) / 2;
	return Rect{bounds.x - x, bounds.y - y, bounds.width + 2 * x, bounds.height + 2 * y}.Contains(point);
}

Vector2 TouchArea::Point() const {
	return Flat(GetNode()->ToLocal(Game::Current().input.WorldPoint(Layers::Of(*GetNode()))));
}

void TouchArea::Relink(Binder& binder) {
	binder.Field("scroll", scroll);
}

// -- buttons

void Button::Made() {
	// A copy takes over these fields from its original, which may have been pressed at that
	// moment.
	held = over = false;
	touch = GetNode()->GetOrAdd<TouchArea>();
	touch->pressed.Connect(this, &Button::OnPressed);
	touch->released.Connect(this, &Button::OnReleased);
	touch->entered.Connect(this, &Button::OnEntered);
	touch->left.Connect(this, &Button::OnLeft);
	// Click is virtual, so a tap on a Toggle lands in Toggle::Click through this same connection.
	touch->clicked.Connect(this, &Button::Click);
	Refresh();
}

// The picture found earlier is remembered; in a copy it has to lead to the copy's own sprite, not
// to that of the original.
void Button::Relink(Binder& binder) {
	binder.Field("picture", picture);
}

void Button::Hidden() {
	held = over = false;
	Refresh();
}

void Button::SetInteractable(bool on) {
	interactable = on;
	if (!on)
		held = false;
	Refresh();
}

void Button::Refresh() {
	state = !interactable ? ButtonState::Disabled
	        : held        ? ButtonState::Pressed
	        : over        ? ButtonState::Hover
	                      : ButtonState::Normal;
	// There is no touch area before Made, whose own Refresh then passes the switch on.
	if (touch)
		touch->disabled = !interactable;
}

Sprite* Button::Picture() const {
	if (!picture && style.empty())
		picture = GetNode()->GetInChildren<Sprite>();
	return picture.Get();
}

float Button::Light() const {
	switch (state) {
	case ButtonState::Pressed:
		return 0.85f;
	case ButtonState::Disabled:
		return neverDims ? 1 : 0.5f;
	default:
		return 1;
	}
}

void Button::Click() {
	if (!interactable)
		return;
	Sound();
	clicked();
}

void Button::Sound() const {
	if (!quiet)
		Game::Current().input.buttonUsed();
}

void Button::OnPressed() {
	held = true;
	Refresh();
}

void Button::OnReleased() {
	held = false;
	Refresh();
}

void Button::OnEntered() {
	over = true;
	Refresh();
}

void Button::OnLeft() {
	// A finger that slides off lets go of the button, so coming back shows Hover and not Pressed.
	over = held = false;
	Refresh();
}

void Button::Read(Attributes& attributes) {
	Box::Read(attributes);
	attributes.Get("style", style);
	if (const std::function<void()> handler = attributes.Handler("click"))
		clicked.Connect(attributes.HandlerOwner(), handler);
	attributes.Get("enabled", interactable);
	attributes.Get("quiet", quiet);
	attributes.Get("flips", flips);
}

// -- toggles

void Toggle::Made() {
	Button::Made();
	mark = GetNode()->FindBelow("Mark");
	if (mark)
		mark->SetActive(on);
}

// Neither raises changed nor switches off the others of its group; Click does both.
void Toggle::Set(bool newOn) {
	on = newOn;
	if (mark)
		mark->SetActive(on);
}

void Toggle::Click() {
	if (!IsEnabled())
		return;
	Sound();
	if (group == 0) {
		Set(!on);
		changed(on);
	} else if (!on) {
		// This one is on before the others are told that they are off, so their handlers find it
		// already switched. Tapping the one that is on raises only clicked.
		Set(true);
		for (const auto& sibling : GetNode()->Parent()->Children()) {
			Toggle* other = sibling->Get<Toggle>();
			if (!other || other == this || other->group != group || !other->on)
				continue;
			other->Set(false);
			other->changed(false);
		}
		changed(true);
	}
	clicked();
}

void Toggle::Read(Attributes& attributes) {
	Button::Read(attributes);
	attributes.Get("on", on);
	attributes.Get("group", group);
	if (const std::function<void()> handler = attributes.Handler("change"))
		changed.Connect(attributes.HandlerOwner(), [handler](bool) { handler(); });
}

// -- bars

// Also for what is no number.
static float Share(float value) {
	return value > 0 ? std::min(value, 1.0f) : 0;
}

void ProgressBar::SetValue(float newValue) {
	value = Share(newValue);
}

void ProgressBar::Read(Attributes& attributes) {
	Widget::Read(attributes);
	attributes.Get("style", style);
	attributes.Get("value", value);
	attributes.Get("downwards", downwards);
	attributes.Get("leftwards", leftwards);
}

void Slider::Made() {
	touch = GetNode()->GetOrAdd<TouchArea>();
	touch->keepsDrag = true;
	touch->pressed.Connect(this, &Slider::Follow);
	touch->dragged.Connect(this, &Slider::OnDragged);
}

void Slider::SetValue(float newValue) {
	value = Share(newValue);
	// The steps are the gaps, not the stops: with 4 of them, 0.6 becomes round(2.4) / 4 = 0.5.
	if (steps > 0)
		value = std::round(value * float(steps)) / float(steps);
}

// Works from where the finger is, not from how far it has moved, so no error adds up over a long
// drag. With bounds from -100 and 200 px wide, a finger at 50 gives 150 / 200 = 0.75. With steps,
// changed stays silent until another stop is reached.
void Slider::Follow() {
	const Rect bounds = Bounds();
	const float old = value;
	if (bounds.width > 0)
		SetValue((touch->Point().x - bounds.x) / bounds.width);
	if (value != old)
		changed(value);
}

void Slider::Read(Attributes& attributes) {
	Widget::Read(attributes);
	attributes.Get("style", style);
	attributes.Get("steps", steps);
	attributes.Get("value", value);
	if (const std::function<void()> handler = attributes.Handler("change"))
		changed.Connect(attributes.HandlerOwner(), [handler](float) { handler(); });
}

// -- text fields

void TextField::Made() {
	touch = GetNode()->GetOrAdd<TouchArea>();
	touch->clicked.Connect(this, &TextField::Focus);
	composing.clear();

	// The text is cut at the inner edge, the frame is not.
	if (Node* copied = GetNode()->Child("Text"))
		Destroy(copied);
	// The labels are built afresh, since the references in a copied field still lead to those of
	// its original.
	Node* room = GetNode()->AddChild("Text");
	Box* box = room->Add<Box>(Direction::Layers);
	box->layout.across = Place::Fill;
	room->Add<Panel>()->clipping = Clipping::Rectangle;
	const auto add = [&](const char* name) {
		Label* added = room->AddChild(name)->Add<Label>();
		added->layout.left = 0;
		added->layout.top = manyLines ? std::optional<float>(0) : std::nullopt;
		added->SetMarkup(false);
		added->SetStyle(textStyle);
		added->SetAlign(TextAlign::Left);
		if (manyLines) {
			added->layout.right = 0;
			added->SetRoom(TextRoom::Down);
		}
		return added;
	};
	label = add("Label");
	hintLabel = add("Hint");
	hintLabel->color.a = 0.5f;
	hintLabel->SetLayoutText(hint);
	Show();
}

void TextField::Hidden() {
	Unfocus();
}

bool TextField::Focused() const {
	return Game::Current().input.Field() == this;
}

void TextField::Focus() {
	if (!Focused())
		Game::Current().input.SetField(this);
	selected = number && !text.empty();
}

void TextField::Unfocus() {
	if (!Focused())
		return;
	// The focus goes first, so a handler of changed that calls Unfocus again returns at once.
	Game::Current().input.SetField(nullptr);
	// A syllable that is still being composed belongs to the text.
	Type(std::exchange(composing, {}));
	selected = false;
}

void TextField::SetText(std::string newText) {
	text = std::move(newText);
	composing.clear();
	caret = text.size();
	selected = false;
	Show();
}

// Puts the accepted signs in at the caret one by one and raises changed at most once, at the end.
// With a limit of 3, the text "ab" and "cde" typed after it, the count starts at 2, c brings it to
// 3, and d and e are dropped.
void TextField::Type(const std::string& typed) {
	composing.clear();
	const std::string old = text;
	std::string_view rest = typed;
	int count = limit > 0 && !selected ? Utf8::Count(text) : 0;
	while (!rest.empty() && (limit <= 0 || count < limit)) {
		const std::string_view before = rest;
		const char32_t sign = Utf8::Take(rest);
		const bool breaks = sign == '\n' && manyLines;
		if ((sign < ' ' && !breaks) || sign == 0x7F || sign == 0xFFFD || (number && (sign < '0' || sign > '9')))
			continue;
		// Only an accepted sign removes the selected text, so a letter typed into a number field
		// leaves it whole.
		if (std::exchange(selected, false)) {
			text.clear();
			caret = 0;
		}
		const size_t length = before.size() - rest.size();
		text.insert(caret, before.substr(0, length));
		// The text is judged with the new sign already in it; on a refusal the sign comes out
		// again and the rest of the input is dropped.
		if (fits && !fits(text)) {
			text.erase(caret, length);
			break;
		}
		caret += length;
		count++;
	}
	Show();
	if (text != old)
		changed();
}

void TextField::Compose(std::string unfinished) {
	composing = std::move(unfinished);
	Show();
}

void TextField::PressKey(const std::string& key) {
	const std::string_view whole = text;
	// Lengths in bytes of the signs on both sides of the caret, which keep it between whole signs.
	const size_t before = Utf8::Last(whole.substr(0, caret));
	const size_t after = Utf8::First(whole.substr(caret));
	// Any key ends the selection, but only these two take the text with it.
	if (std::exchange(selected, false) && (key == "Backspace" || key == "Delete")) {
		text.clear();
		caret = 0;
		changed();
	} else if (key == "Left") {
		caret -= before;
	} else if (key == "Right") {
		caret += after;
	} else if (key == "Home") {
		caret = 0;
	} else if (key == "End") {
		caret = text.size();
	} else if (key == "Backspace" && before > 0) {
		caret -= before;
		text.erase(caret, before);
		changed();
	} else if (key == "Delete" && after > 0) {
		text.erase(caret, after);
		changed();
	} else if (key == "Return") {
		if (manyLines) {
			Type("\n");
			return;
		}
		// This moves a half-composed syllable into the text before the handlers of submitted read
		// it.
		Unfocus();
		submitted();
	}
	Show();
}

int TextField::Caret() const {
	return Utf8::Count(std::string_view(text).substr(0, caret)) + Utf8::Count(composing);
}

void TextField::Show() {
	// The text may be set before Made has built the labels; the Show at its end catches up.
	if (!label)
		return;
	std::string shown = text;
	shown.insert(caret, composing);
	std::string beforeCaret = shown.substr(0, caret + composing.size());
	if (secret) {
		const auto hide = [](std::string& letters) {
			const int count = Utf8::Count(letters);
			letters.clear();
			for (int i = 0; i < count; i++)
				letters += "•";
		};
		// Both are hidden alike, so that the width measured up to the caret is that of the dots on
		// the screen.
		hide(shown);
		hide(beforeCaret);
	}
	hintLabel->SetActive(shown.empty());
	label->SetText(shown);
	if (manyLines)
		return;
	// A long line moves to the left, so that the caret stays in sight.
	TextBlock block = label->Block();
	block.text = std::move(beforeCaret);
	const float place = Game::Current().fonts->Measure(block).width;
	const float room = Width() - padding.left - padding.right;
	// With 200 px of room and 260 px before the caret the label moves to -60; with 120 px before
	// it, it stays at 0.
	const float shift = room > 0 ? std::min(0.0f, room - place) : 0;
	if (label->layout.left != shift) {
		label->layout.left = shift;
		label->Invalidate();
	}
}

void TextField::Read(Attributes& attributes) {
	Box::Read(attributes);
	attributes.Get("text", text);
	caret = text.size();
	attributes.Get("hint", hint);
	attributes.Get("limit", limit);
	attributes.Get("number", number);
	attributes.Get("manyLines", manyLines);
	attributes.Get("secret", secret);
	attributes.Get("textStyle", textStyle);
	if (const std::function<void()> handler = attributes.Handler("change"))
		changed.Connect(attributes.HandlerOwner(), handler);
	if (const std::function<void()> handler = attributes.Handler("submit"))
		submitted.Connect(attributes.HandlerOwner(), handler);
}
